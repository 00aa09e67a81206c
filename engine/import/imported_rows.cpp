/*
 * Turns XML elements into rows of texts and puts such rows into the tables of the current book.
 * The importers read a file into a tree, take rows from it by path, and hand them to write, which
 * finds the table anew each time. The number helpers turn blank values into 0, so importers can
 * calculate without testing for them.
 */
#include "engine/import/imported_rows.h"

#include <array>
#include <charconv>

#include "engine/core/book.h"
#include "engine/files/encoding.h"
#include "models/framework/helper_utils.h"

using namespace qelm;

namespace imported {

boost::property_tree::ptree readFile(std::string const& path) {
    QELEXmlReadWrite file(path);
    file.parseXml(toUtf8);
    boost::property_tree::ptree document;
    file.getXmlTree(document);
    return document;
}

Row attributesOf(boost::property_tree::ptree& element, std::string const& path) {
    Row row;
    QELEXmlReadWrite::getAttrMap(path, row, element);
    return row;
}

Rows childrenOf(boost::property_tree::ptree& element, std::string const& path) {
    Rows rows;
    QELEXmlReadWrite::getVectorOfAttrMap(path, rows, element);
    return rows;
}

QELETable* findTable(QELEEnums::TabType type, std::string const& tag) {
    QELETab const* tab = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(type);
    // A tab that exists but is disabled counts as missing, so write passes over it.
    return tab && tab->isEnabled() ? tab->getTable(QELEEnums::TitleType::SW, tag) : nullptr;
}

void write(QELEEnums::TabType tab, std::string const& tag, Rows const& rows) {
    if (QELETable* table = findTable(tab, tag)) table->writeRows(QELEEnums::TitleType::ZAM, rows);
}

float toFloat(std::string const& text) {
    const float value = QELMHelperUtils::s2f(text);
    return isUnset(value) ? 0 : value;
}

int toCount(std::string const& text) {
    const int count = QELMHelperUtils::s2i(text);
    return isBlank(count) ? 0 : count;
}

std::string toText(float value) {
    // The buffer is large enough for any float: the largest has 39 digits before the point, and
    // with sign, point and six decimals that makes 47 characters.
    std::array<char, 64> text;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed, 6);
    return {text.data(), end.ptr};
}

}  // namespace imported
