/*
 * Translates between the workbook and the protobuf messages of the front end. On the way out
 * populate writes the status and then either the whole book as a tree of tabs or just the cells
 * due for a refresh, as QELECellStateMgr decides, and marks them as shown. On the way in absorb
 * looks up the cell of each packet and stores its value, stopping at the first packet it has to
 * refuse. The one global instance also keeps the saved flag, which reaches the front end with the
 * status.
 */
#include "engine/bridge/pb_helper.h"

#include <google/protobuf/util/json_util.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <ctime>
#include <iostream>

#include "engine/core/book.h"
#include "engine/core/debug_tab.h"
#include "engine/device/part_selection.h"
#include "engine/files/file_replacement.h"
#include "engine/project/project.h"
#include "engine/tabs/clock_tab.h"

namespace {

// Returned where a file name is expected, so callers can print the result without a test.
constexpr char NO_FILE[] = "Error: NoFileCreated";

template <typename Message>
void setSeverity(Message* message, QELETab* tab) {
    // Tabs of other classes leave the field unset.
    if (auto* debugTab = dynamic_cast<QELEDebugTab*>(tab)) message->set_severity(debugTab->getTabSeverity());
}

template <typename Packet, typename T>
void populateValue(Packet* packet, QELETemplateCell<T>& cell) {
    // A cell without a value leaves the field unset, which is also how store recognizes a blank
    // cell on the way back.
    if (T value; cell.getVal(value, true)) packet->set_value(value);
    // The choices of a text cell take another way, at the end of its case in populateCell.
    if constexpr (!std::is_same_v<T, std::string>) {
        auto const& list = cell.getDDVals();
        *packet->mutable_dropdown() = {list.begin(), list.end()};
    }
}

// The row is the one the front end counts, which can differ from the engine's row in uid; the cell
// id carries the engine's own number.
void populateCell(QelCellPacket* packet, QELEUID const& uid, int row) {
    QELECell& cell = *uid.cell();
    packet->set_rowindex(row);
    packet->set_column(uid.getIndex(QELEUID::AtomType::CELL));
    packet->set_cellid(uid.getNumber());
    packet->set_reserved(0);
    packet->set_editable(cell.m_isEditable);
    packet->set_background(cell.getBackground());
    switch (cell.getCellType()) {
        case QELECell::CellType::INT:
            // The casts here are unchecked and rely on the cell type matching the class of the
            // cell.
            return populateValue(packet->mutable_intpacket(), static_cast<QELEIntCell&>(cell));
        case QELECell::CellType::FLOAT:
            return populateValue(packet->mutable_floatpacket(), static_cast<QELEFloatCell&>(cell));
        case QELECell::CellType::STRING: {
            auto& text = static_cast<QELEStringCell&>(cell);
            populateValue(packet->mutable_stringpacket(), text);
            // The choices are added by field number to the cell packet, not to the text packet, as
            // fields already encoded; dumpJsonFromPB parses the message anew on their account.
            return text.getDDVals().addTo(packet, QelCellPacket::kStringPacketFieldNumber,
                                          StringPacket::kDropDownFieldNumber);
        }
        // Cells of other types are sent with position, background and editable flag, but without a
        // value.
        default:
            return;
    }
}

template <typename Packet>
void store(QELECell& cell, Packet const& packet) {
    bool blank = !packet.has_value();
    // A float that is infinite or not a number is stored as a blank, while 0 is an ordinary value.
    // The test is compiled for floats alone, as isfinite does not accept a text.
    if constexpr (std::is_same_v<Packet, FloatPacket>) blank = blank || !std::isfinite(packet.value());
    if (blank)
        cell.setBlankAndState(QELECell::CellState::DIRTY_CLEAN);
    else
        cell.setValAndState(packet.value(), QELECell::CellState::DIRTY_CLEAN);
}

using Indices = std::initializer_list<std::pair<char const*, std::int64_t>>;

// The default argument takes the line of the call, so the log tells which check refused. The
// result is false throughout, which lets absorb return the call directly. An index pair prints as
// "tabIndex , 3 , ".
bool refuse(char const* reason, Indices indices = {}, int line = __builtin_LINE()) {
    std::cout << "Error: " << reason << " (@Line:" << line << " - bool QELEPBHelper::absorb(const QelBookPacketData&))"
              << std::endl;
    for (auto const& [name, value] : indices) std::cout << name << " , " << value << " , ";
    if (indices.size() > 0) std::cout << std::endl;
    return false;
}

}  // namespace

QELEPBHelper& QELEPBHelper::getGlobal() {
    static QELEPBHelper helper;
    return helper;
}

bool QELEPBHelper::populate(QelHandshakeData* data) {
    // The request is gone from here on, so edits must have been absorbed before.
    data->Clear();
    QELECellStateMgr& states = QELECellStateMgr::getGlobal();
    const bool status = populate(data->mutable_status());
    bool workbook = false;
    try {
        workbook = states.isGuiRedrawNeeded().first ? populate(data->mutable_bookbundle())
                                                    : populate(data->mutable_bookpacket());
    } catch (...) {
        // Some cells count as shown by now, but the front end will not see them.
        states.requestGuiRedraw();
        // Removes the half-filled workbook and keeps the status, so the reply can still be sent,
        // for instance with a dialog that tells of the failure.
        data->clear_bookbundle();
        data->clear_bookpacket();
        throw;
    }
    // Cells still waiting are just logged; they do not change the result.
    if (const auto [clean, count] = states.isGuiClean(); !clean)
        std::cout << "Error: Gui is not fully up-to-date for " << count << " cells at the end of handshake update"
                  << std::endl;
    return status && workbook;
}

bool QELEPBHelper::populate(QelStatusData* status) {
    if (!status) return false;
    status->set_projectopen(QELEPrjMgr::getGlobal().isOpen());
    status->set_projectsaved(m_projectSaved);
    // The device is named just when the book has a summary tab.
    if (QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(QELEEnums::TabType::SUMMARY))
        status->set_devicetext("Device: " + QELEPartSelection::getGlobal()->getSelectedDeviceName());
    return true;
}

bool QELEPBHelper::populate(QelBookBundleData* book) {
    if (!book) return false;
    book->Clear();
    QELEBook const& source = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    // The position of a name in this list is also the number of the tab type, and the markers
    // between the names describe the nesting.
    auto const& types = QELEEnums::names(QELEEnums::TabType{});
    std::vector<QelBookBundleNodeData*> nodes(types.size());
    std::vector<std::size_t> groups;  // the tabs whose groups are open
    bool complete = true;
    for (std::size_t i = 0; i < types.size(); ++i) {
        if (types[i].ends_with("_START")) {
            // A group belongs to the type just before its marker. With the names A, A_START, B,
            // A_END the marker at 1 pushes 0, B at 2 becomes a child of node 0, and the marker at
            // 3 closes the group.
            groups.push_back(i - 1);
        } else if (types[i].ends_with("_END")) {
            groups.pop_back();
        } else if (QELETab* tab = source.getTab(static_cast<unsigned>(i)); tab && tab->isEnabled()) {
            QelBookBundleNodeData* const parent = groups.empty() ? nullptr : nodes[groups.back()];
            // The parent has no node when its tab is missing or disabled; the child is then logged
            // and placed at the top level.
            if (!groups.empty() && !parent)
                std::cout << "Error: Parent Tab not enabled for type: " << types[i] << std::endl;
            nodes[i] = parent ? parent->add_children() : book->add_nodes();
            // A tab that fails makes the result false, but the tabs after it are still written.
            complete &= tab->populate(nodes[i]);
            setSeverity(nodes[i], tab);
        }
    }
    // The whole book counts as shown in one step, after the loop. If a tab throws, this is not
    // reached.
    QELECellStateMgr::getGlobal().markGuiClean();
    return complete;
}

bool QELEPBHelper::populate(QelBookPacketData* packet) {
    if (!packet) return false;
    packet->Clear();
    QELETab* tab = nullptr;
    QELETable* table = nullptr;
    QelTabPacket* tabPacket = nullptr;
    QelTablePacket* tablePacket = nullptr;
    for (QELEUID const& uid : QELECellStateMgr::getGlobal().getCellsForGuiRefresh()) {
        if (!uid.cell()) return false;
        // A new packet starts when the tab differs from that of the cell before, and likewise for
        // tables below. The cells should therefore come grouped: the order A, A, B makes two tab
        // packets, A, B, A makes three.
        if (tab != uid.tab()) {
            tab = uid.tab();
            tabPacket = packet->add_tabs();
            tabPacket->set_tabid(tab->getIndex());
            if (const std::string suffix = tab->getPBSuffix(); !suffix.empty()) tabPacket->set_labelsuffix(suffix);
            setSeverity(tabPacket, tab);
        }
        if (table != uid.table()) {
            table = uid.table();
            tablePacket = tabPacket->add_tables();
            tablePacket->set_tableid(table->getIndex());
        }
        // Marked before the test for visibility: a cell that is not shown would otherwise stay due
        // and come back with each refresh.
        uid.cell()->markGuiClean();
        const QELEIndex_t row = uid.getIndex(QELEUID::AtomType::ROW);
        const bool isShown = row < table->m_maxRows && uid.getIndex(QELEUID::AtomType::CELL) < table->m_maxColumns;
        // The front-end row is set by the conversion, which also tells whether the row has one; a
        // cell without it is left out.
        if (int guiRow; isShown && table->engineToGuiIndex(row, guiRow))
            populateCell(tablePacket->add_cells(), uid, guiRow);
    }
    return true;
}

bool QELEPBHelper::absorb(QelHandshakeData const* data) {
    auto const& tabs = data->bookpacket().tabs();
    const bool accepted = absorb(data->bookpacket());
    const bool hasClocks = std::any_of(tabs.begin(), tabs.end(), [](QelTabPacket const& tab) {
        return tab.tabid() == static_cast<unsigned>(QELEEnums::TabType::CLOCK);
    });
    // Runs after the cells are stored, and also when absorb has refused, since clock cells ahead
    // of the refused one have been stored.
    if (hasClocks) QELEKelvraClockTab::followClocks(*QELEBookMgr::getGlobal().getOrCreateCurrentBook());
    return accepted;
}

// Not all or nothing: a refusal ends the loop, but cells stored before it keep their new values.
// absorbEdits then has everything sent back.
bool QELEPBHelper::absorb(QelBookPacketData const& packet) {
    QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    for (QelTabPacket const& tp : packet.tabs()) {
        QELETab const* const tab = book.getTab(tp.tabid());
        if (!tab) return refuse("TabNotFound", {{"tabIndex", tp.tabid()}});
        for (QelTablePacket const& tbp : tp.tables()) {
            QELETable const* const table = tab->getTable(tbp.tableid());
            if (!table) return refuse("TableNotFound", {{"tabIndex", tp.tabid()}, {"tableIndex", tbp.tableid()}});
            for (QelCellPacket const& cp : tbp.cells()) {
                QELECell* cell = nullptr;
                // A cell is found by row and column first, and by its id if those are missing or
                // the column has no cell. A row that cannot be found is refused at once, without
                // trying the id.
                if (cp.has_rowindex() && cp.has_column()) {
                    QELEIndex_t index;
                    QELERow* const row = table->guiToEngineIndex(cp.rowindex(), index) ? table->getRow(index) : nullptr;
                    if (!row || index == 0)
                        return refuse("RowNotFound", {{"tabIndex", tp.tabid()},
                                                      {"tableIndex", tbp.tableid()},
                                                      {"cp.rowindex()", cp.rowindex()}});
                    cell = row->getChild(cp.column());
                }
                if (!cell && cp.has_cellid()) {
                    const QELEUID uid(cp.cellid(), QELEUID::AtomType::CELL);
                    // Row 0 is closed to edits by either way of addressing.
                    if (uid.getIndex(QELEUID::AtomType::ROW) != 0) cell = uid.cell();
                }
                if (!cell || !cell->isEnabled()) return refuse("CellNotFound");
                // Not a refusal: the value is dropped, the cell is marked so that the front end
                // gets the engine's value again, and the loop goes on.
                if (!cell->takesInput()) {
                    cell->markBothDirty();  // sent back
                    continue;
                }
                switch (cp.value_case()) {
                    case QelCellPacket::kIntPacket:
                        store(*cell, cp.intpacket());
                        break;
                    case QelCellPacket::kFloatPacket:
                        store(*cell, cp.floatpacket());
                        break;
                    case QelCellPacket::kStringPacket:
                        store(*cell, cp.stringpacket());
                        break;
                    default:
                        // Even a blank needs a packet of the right type, with its value left out;
                        // a cell packet with none at all is refused.
                        return refuse("PB Value not set properly by GUI");
                }
            }
        }
    }
    return true;
}

std::string QELEPBHelper::dumpJsonFromPB(google::protobuf::Message const* message, std::string const& name,
                                         bool timePrefix) try {
    std::string fileName = name + ".json";
    if (timePrefix) {
        std::array<char, 120> prefix;
        const std::time_t now = std::time(nullptr);
        std::tm local;
        localtime_r(&now, &local);
        // strftime returns the number of characters it wrote, and just that many are inserted. If
        // the text did not fit it would return 0, and the name would stay without a prefix.
        fileName.insert(0, prefix.data(), std::strftime(prefix.data(), prefix.size(), "%Y-%m-%d-%H-%M-%S-", &local));
    }

    google::protobuf::util::JsonPrintOptions options;
    options.add_whitespace = true;
    std::string json;
    if (!message) return NO_FILE;
    // a reply holds fields that are already encoded
    const std::unique_ptr<google::protobuf::Message> parsed(message->New());
    // New makes an empty message of the same concrete type. The partial variants accept messages
    // that lack required fields, so an incomplete one can be dumped too.
    parsed->ParsePartialFromString(message->SerializePartialAsString());
    if (!google::protobuf::util::MessageToJsonString(*parsed, &json, options).ok()) return NO_FILE;
    return replaceFile(fileName, json + "\n") ? fileName : NO_FILE;
} catch (std::exception const&) {  // no working folder
    return NO_FILE;
}
