/*
 * Carries the workbook to and from an XML file in the staging directory. Saving settles the
 * calculations, then turns each stored table into one attribute map per row. Loading takes two
 * calls in order: parse reads the file into m_tree and leaves the workbook alone, then apply
 * restores the device choices, writes the saved rows into the tables and returns the message about
 * the device. Saving does not use m_tree.
 */
#include "engine/project/version.h"

#include <array>
#include <boost/filesystem/operations.hpp>
#include <charconv>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/files/xml_read_write.h"
#include "engine/tabs/clock_tab.h"

namespace fs = boost::filesystem;
namespace pt = boost::property_tree;

namespace {

using Rows = std::vector<QELEXmlReadWrite::AttrMap>;
using TitleType = QELEEnums::TitleType;

// write and apply share this dotted path. With another one, apply would find no book in existing
// files and restore nothing.
constexpr char BOOK[] = "Version.Book";
constexpr char ROW[] = "params";

std::string valueOf(QELECell const& cell) {
    if (cell.getCellType() == QELEEnums::CellType::FLOAT) {
        float value;
        if (!cell.peek(value)) return {};
        std::array<char, 32> text;  // the shortest one that gives the same number back
        return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr};
    }
    std::string text;
    cell.peek(text);
    // XML 1.0 allows no NUL character, not even as an escape, so none may reach the file.
    std::erase(text, '\0');
    return text;
}

Rows rowsOf(QELETable const& table) {
    std::unordered_map<unsigned, std::string> tags;
    table.getHeaderRow()->populateIndexToTag(TitleType::QEL, tags);
    // Row 0 is the header, so table row 3 becomes rows[2]. A table without rows must not get here,
    // as the unsigned subtraction would wrap round to a huge size; write keeps those out with
    // isStored.
    Rows rows(table.getRowCount() - 1);
    for (unsigned index = 1; index < table.getRowCount(); ++index) {
        for (auto const& [column, tag] : tags) {
            QELECell* const cell = table.getCellAt(index, column);
            if (cell != nullptr && !tag.empty()) rows[index - 1][tag] = valueOf(*cell);
        }
    }
    return rows;
}

Rows rowsOf(pt::ptree& table) {
    Rows rows;
    QELEXmlReadWrite::getVectorOfAttrMap(ROW, rows, table);
    return rows;
}

// The front end's own grids have no cells here.
bool isStored(QELETable const& table) { return table.getTableTitle() != nullptr && table.getRowCount() != 0; }

// Another version may have had other names of rows.
bool isRestored(QELECell const& cell) {
    // False only for a fixed cell whose text can be read, so that a saved name does not replace
    // the present one.
    std::string value;
    return !cell.isFixed() || !cell.peek(value);
}

}  // namespace

QELEVersion::QELEVersion(fs::path const& stagingDirectory) : m_file(stagingDirectory / PATH) {}

void QELEVersion::write() {
    QELECalculationMgr::getGlobal().settle();  // a formula that throws must not cost the user the design
    QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    QELEXmlReadWrite xml(m_file.string());
    for (QELETable const* table : book.getTables()) {
        if (!isStored(*table)) continue;
        const std::string tag = table->getTableTitle()->getTag(TitleType::QEL);
        // The table Device on the tab POWER_DESIGN goes to
        // Version.Book.POWER_DESIGN.Device.params, where apply looks for the device choices.
        xml.addVectorOfAttrMap(std::string(BOOK) + "." + table->getTab()->getTypeAsStr() + "." + tag + "." + ROW,
                               rowsOf(*table));
    }
    xml.writeXml();
}

bool QELEVersion::parse() {
    if (!fs::is_regular_file(m_file)) return false;
    QELEXmlReadWrite xml(m_file.string());
    xml.parseXml();
    xml.getXmlTree(m_tree);
    // An empty tree passes as well; apply then finds no book and writes no rows.
    return m_tree.empty() || m_tree.count("Version") > 0;
}

std::string QELEVersion::apply() {
    // Stands in for a missing branch. savedTabs may refer to it, so it has to live as long.
    pt::ptree noBook;
    pt::ptree& savedTabs = m_tree.get_child(BOOK, noBook);

    // The device comes first: it decides which tabs there are.
    QELEPartSelection& selection = *QELEPartSelection::getGlobal();
    std::vector<std::pair<std::string, std::string>> choices;
    for (auto& row : rowsOf(savedTabs.get_child("POWER_DESIGN.Device", noBook))) {
        choices.emplace_back(row["Option"], row["Selection"]);
    }
    const std::string message = selection.restoreChoices(choices);
    selection.redrawTabs();

    QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    for (auto& [name, savedTables] : savedTabs) {
        QELEEnums::TabType type;
        QELEEnums::string_to_enum(name, type);
        // A tab that this device lacks keeps its values, hidden, for the next device that has it.
        const bool isHidden = book.getTab(type) == nullptr;
        // Asked after this call, getTab could find the tab just created, and isHidden would be
        // wrong.
        QELETab* const tab = book.getOrCreateTab(type);
        if (tab == nullptr) continue;
        for (auto& [tag, savedTable] : savedTables) {
            QELETable* const table = tab->getTable(TitleType::QEL, tag);
            // Starts at row 1, below the header, the counterpart of the index - 1 in rowsOf.
            if (table && isStored(*table)) table->writeRows(TitleType::QEL, rowsOf(savedTable), 1, isRestored);
        }
        if (isHidden) tab->setIsEnabled(false);
    }
    QELEKelvraClockTab::followClocks(book);  // older files hold rounded frequencies, which give other tags
    return message;
}
