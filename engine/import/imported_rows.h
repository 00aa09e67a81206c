#pragma once

#include <string>
#include <vector>

#include "engine/core/enums.h"
#include "engine/files/xml_read_write.h"

class QELETable;

// What the importers share. A row is a list of texts by the attribute names of the table's columns.
namespace imported {

using Row = QELEXmlReadWrite::AttrMap;
using Rows = std::vector<Row>;

boost::property_tree::ptree readFile(std::string const& path);
Row attributesOf(boost::property_tree::ptree& element, std::string const& path = {});
Rows childrenOf(boost::property_tree::ptree& element, std::string const& path);  // those that have attributes

// A table of the present device, by its tag; null when the device has no such block.
QELETable* findTable(QELEEnums::TabType tab, std::string const& tag);
// Gives the rows to the first data rows of a table; without the table nothing happens.
void write(QELEEnums::TabType tab, std::string const& tag, Rows const& rows);

float toFloat(std::string const& text);  // 0 for a text that is no number
int toCount(std::string const& text);
std::string toText(float value);  // six decimals

}  // namespace imported
