// Plays the front end over all tabs: it knows only what the replies brought. After each reply it must show what the
// engine holds, and a full calculation must change nothing. Nor must saving and opening, or another device and back.

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <boost/algorithm/string/replace.hpp>
#include <map>
#include <random>
#include <set>

#include "engine/bridge/pb_helper.h"
#include "engine/core/book.h"
#include "models/framework/helper_utils.h"
#include "tests/support/device_book.h"
#include "tests/support/files.h"
#include "tests/support/requests.h"
#include "tests/support/tab_cases.h"

namespace {

using Operation = QelOperationData;

// Where a cell stands: tab, table, row and column.
using Place = std::array<unsigned, 4>;

// The comparison covers the shown text, the choices in their order and whether the user may type.
// A reply with the right figure that forgets to close a cell fails just like one with a wrong
// figure.
struct Cell {
    std::string value;
    std::vector<std::string> choices;
    bool isEditable = false;

    bool operator==(Cell const&) const = default;
};

std::ostream& operator<<(std::ostream& out, Cell const& cell) {
    out << cell.value << (cell.isEditable ? " [editable]" : "");
    for (std::string const& choice : cell.choices) out << " | " << choice;
    return out;
}

template <typename List>
std::vector<std::string> textsOf(List const& list) {
    std::vector<std::string> texts;
    for (auto const& value : list) texts.push_back(QELMHelperUtils::ToString(value));
    return texts;
}

// The front end's copy of the book. A whole book fills it and packets change single cells, so what
// a reply leaves out keeps its old content here. That is how a forgotten update comes to light in
// the comparison with ofEngine().
class Screen {
  public:
    // A whole book replaces the copy before the packets of the same reply are laid over it; the
    // other way round their cells would be lost.
    void show(QelHandshakeData const& reply) {
        if (reply.has_bookbundle()) *this = Screen(reply.bookbundle());
        for (auto const& tab : reply.bookpacket().tabs()) {
            m_suffixes[tab.tabid()] = tab.labelsuffix();
            for (auto const& table : tab.tables()) {
                for (auto const& cell : table.cells()) {
                    // at() throws std::out_of_range for a place that no whole book has brought, so
                    // a packet for a cell the front end doesn't know ends the test instead of
                    // adding the cell unnoticed.
                    m_cells.at({tab.tabid(), table.tableid(), static_cast<unsigned>(cell.rowindex()), cell.column()}) =
                        read(cell);
                }
            }
        }
    }

    Screen() = default;
    explicit Screen(QelBookBundleData const& book) {
        for (auto const& tab : book.nodes()) add(tab);
    }

    // What a front end would show that had just started.
    static Screen ofEngine() {
        QelBookBundleData book;
        QELEPBHelper::getGlobal().populate(&book);
        EXPECT_TRUE(book.ParseFromString(book.SerializeAsString()));  // lists are encoded before they are sent
        return Screen(book);
    }

    std::map<Place, Cell> const& cells() const { return m_cells; }

    // Both maps are sorted by place, so walking them in step pairs equal places as long as sizes
    // and keys agree; the assertions end the walk where they don't. A failed ASSERT leaves just
    // this function, which is why the random test looks at HasFailure() after each action.
    void expectSame(Screen const& other) const {
        EXPECT_EQ(m_suffixes, other.m_suffixes);
        ASSERT_EQ(m_cells.size(), other.m_cells.size());
        for (auto mine = m_cells.begin(), its = other.m_cells.begin(); mine != m_cells.end(); ++mine, ++its) {
            ASSERT_EQ(mine->first, its->first);
            EXPECT_EQ(mine->second, its->second) << "at " << testing::PrintToString(mine->first);
        }
    }

  private:
    // Calls itself for nested tabs. Rows and columns count from 0 by their position in the model,
    // and packets must use the same numbers, or show() would change the wrong cell.
    void add(QelBookBundleNodeData const& tab) {
        m_suffixes[tab.tabindex()] = tab.labelsuffix();
        for (auto const& grid : tab.grids()) {
            for (auto const& entry : grid.tables().tabs()) {
                for (auto const& table : entry.tables()) {
                    for (int row = 0; row < table.model().rows_size(); ++row) {
                        auto const& cells = table.model().rows(row).cells();
                        for (int column = 0; column < cells.size(); ++column) {
                            m_cells[{tab.tabindex(), table.tableindex(), static_cast<unsigned>(row),
                                     static_cast<unsigned>(column)}] = read(cells[column]);
                        }
                    }
                }
            }
        }
        for (auto const& child : tab.children()) add(child);
    }

    static Cell read(GenericTreeTableCellData const& cell) {
        auto const& value = cell.value();
        const std::string text = value.has_intvalue()     ? QELMHelperUtils::ToString(value.intvalue())
                                 : value.has_floatvalue() ? QELMHelperUtils::ToString(value.floatvalue())
                                                          : value.textvalue();
        return {text,
                value.intlist_size() > 0     ? textsOf(value.intlist())
                : value.floatlist_size() > 0 ? textsOf(value.floatlist())
                                             : textsOf(value.textlist()),
                cell.editable()};
    }
    // Packets carry the same content in another shape. A packet without a value is read as empty
    // text, because protobuf by default hands out 0 for an unset number, and an emptied cell would
    // look like one that holds 0.
    static Cell read(QelCellPacket const& cell) {
        const auto readPacket = [&](auto const& packet) -> Cell {
            return {packet.has_value() ? QELMHelperUtils::ToString(packet.value()) : "", textsOf(packet.dropdown()),
                    cell.editable()};
        };
        return cell.has_intpacket()     ? readPacket(cell.intpacket())
               : cell.has_floatpacket() ? readPacket(cell.floatpacket())
                                        : readPacket(cell.stringpacket());
    }

    std::map<Place, Cell> m_cells;
    std::map<unsigned, std::string> m_suffixes;
};

// One user at one front end, who acts at random. std::mt19937 yields the same numbers for the same
// seed, so the seed and the list of actions describe a failure.
class Session {
  public:
    explicit Session(unsigned seed) : m_random(seed) {
        QELEPartSelection::getGlobal()->fetchAllLists();
        request(Operation::CLOSE_PROJECT);  // an earlier session's
        request(Operation::NEW_PROJECT, m_project);
    }

    // Returns what it did.
    std::string act() {
        // Six of the 25 numbers lead to the special actions, one each, and the other 19 to a plain
        // edit, so about three actions in four are edits that pile up between the rarer events.
        switch (m_random() % 25) {
            case 0:
                return changeDevice();
            case 1:
                return request(Operation::FULL_CALCULATE), "full calculation\n";
            case 2: {
                const Screen before = m_screen;
                request(Operation::SAVE_PROJECT);
                request(Operation::OPEN_PROJECT, m_project);
                before.expectSame(m_screen);
                return "saved and opened\n";
            }
            case 3:
                return changeDeviceAndBack();
            case 4:
                return failForAWhile();
            case 5:
                return retuneAClock();
            default:
                return edit();
        }
    }

    void check() const { m_screen.expectSame(Screen::ofEngine()); }
    void checkFullCalculation() {
        // What the incremental calculations left on the screen is the expectation here. A formula
        // that was not run again when its input changed gives another figure now, and the
        // difference names its place.
        const Screen before = m_screen;
        request(Operation::FULL_CALCULATE);
        before.expectSame(m_screen);
    }

  private:
    // The list must not be empty, as % 0 is undefined. The result refers into the list: a
    // temporary list lives just until the end of the full expression, so a caller that needs the
    // element longer copies it.
    template <typename List>
    auto const& pick(List const& list) {
        return *std::next(list.begin(), static_cast<std::ptrdiff_t>(m_random() % list.size()));
    }

    void request(Operation::Type type, std::string const& project = {}) { m_screen.show(run(m_peer, type, project)); }

    // Setting a drop-down brings no reply by itself, so a request has to follow. Which one is
    // drawn too, because a calculation or a save has to bring the new device's figures just as a
    // device change does.
    std::string changeDevice() {
        const int dropDown = static_cast<int>(m_random() % 9);
        QELEGuiInterface::StringVector values;
        m_peer.getDeviceSelectionDropDownValues(dropDown, values);
        const std::string value = pick(values);
        m_peer.setDeviceSelectionDropDownCurrentValue(dropDown, value);
        request(pick(std::vector{Operation::DEVICE_CHANGE, Operation::INCREMENTAL_CALCULATE, Operation::SAVE_PROJECT}));
        return "device " + value + "\n";
    }

    std::string changeDeviceAndBack() {
        const Screen before = m_screen;
        // The former choices are kept as texts and not as indices, since a list may have other
        // entries once another device is chosen. getDeviceSelectionDropDownValues returns the
        // index of the present choice within the list it fills.
        std::vector<std::string> former(9);
        QELEGuiInterface::StringVector values;
        for (int i = 0; i < 9; ++i) {
            const int current = m_peer.getDeviceSelectionDropDownValues(i, values);
            former[i] = values.at(current);
        }
        const std::string actions = changeDevice() + changeDevice();
        // Goes from drop-down 0 upwards and fetches each list right after its choice, before the
        // next one is set. The series and the device, numbers 0 and 1, thus come before the
        // settings that depend on them.
        for (int i = 0; i < 9; ++i) {
            m_peer.setDeviceSelectionDropDownCurrentValue(i, former[i]);
            m_peer.getDeviceSelectionDropDownValues(i, values);
        }
        request(Operation::DEVICE_CHANGE);
        if (!m_dependsOnFormerDevices) before.expectSame(m_screen);
        return actions + "and back\n";
    }

    // What the user does while a formula throws must not be lost, nor leave the front end with old figures.
    std::string failForAWhile() {
        std::vector<QELECell*> cells;
        QELECellStateMgr::getGlobal().getAllCells(cells);
        std::erase_if(cells, [](QELECell const* cell) {
            return cell->m_formula == QELECell::NoFormula || cell->getRow()->getIndex() == 0;
        });
        QELECell* cell = pick(cells);
        std::string actions = "fails: " + QELEUID(cell).describe() + "\n";
        const QELEFormula_t formula = cell->m_formula;
        cell->m_formula = [](QELEUID const&) { throw std::runtime_error("a formula"); };
        // The formula throws for as long as these three actions take. An action may or may not
        // reach it, so both outcomes are accepted, but an exception of another type, such as that
        // of at() in show(), ends the test.
        for (auto const& action : {&Session::edit, &Session::changeDevice, &Session::edit}) {
            try {
                actions += (this->*action)();
            } catch (std::runtime_error const&) {
                actions += "an action that threw\n";
                // A save has to answer without throwing although the formula is still broken,
                // since an exception from here would leave act() and fail the test.
                request(Operation::SAVE_PROJECT);
            }
        }
        // The screen has missed the replies of the actions that threw. The request after this must
        // bring what they changed, which check() finds out once act() returns.
        cell->m_formula = formula;
        request(Operation::INCREMENTAL_CALCULATE);
        return actions + "works again\n";
    }

    // Every cell that offers the clock takes it, and follows it.
    std::string retuneAClock() {
        // Row 0 of the front end is row 1 of the engine in this table, hence the 0 for a cell that
        // findCell knows as [1]. The column number is the same on both sides.
        const auto placeOf = [](std::string const& column) {
            const QELEUID uid(findCell("CLOCK.CLOCK_CONFIGURATION[1]", column));
            return Place{uid.tab()->getIndex(), uid.table()->getIndex(), 0, uid.cell()->getIndex()};
        };
        const Place name = placeOf("NAME"), frequency = placeOf("CLOCK_FREQUENCY"), tag = placeOf("CLOCK_TAG");
        // The random number makes the tag unlike that of other clocks, so that looking for the tag
        // among the choices finds the cells that offer this clock.
        enter(name, "clk" + std::to_string(m_random()));
        enter(frequency, "100");
        // A copy, as entering values changes m_screen while the loops still need the old tag and
        // places. With the name clk5, for instance, the tag reads "100 MHz (clk5)" here and "200
        // MHz (clk5)" after the second frequency.
        const Screen before = m_screen;
        std::vector<Place> followers;
        for (auto const& [place, cell] : before.cells()) {
            const bool isOffered =
                std::count(cell.choices.begin(), cell.choices.end(), before.cells().at(tag).value) > 0;
            if (isOffered && place[2] < 4) followers.push_back(place);
        }
        for (Place const& place : followers) enter(place, before.cells().at(tag).value);
        enter(frequency, "200");
        // Without followers the loop below would check nothing and pass.
        EXPECT_FALSE(followers.empty());
        for (Place const& place : followers) {
            EXPECT_EQ(m_screen.cells().at(place).value, m_screen.cells().at(tag).value)
                << testing::PrintToString(place);
        }
        return "retuned a clock\n";
    }

    // Takes a choice of any cell, or types anything. Few rows of the long tables, so that the edits meet often.
    std::string edit() {
        static const std::vector<std::string> values{"", "0", "1", "3", "0.5", "100", "400", "-7", "2147483647", "x"};
        // A table is drawn first and then a cell in it. Drawn from one long list, the cells of big
        // tables would crowd out those of small ones.
        std::map<std::pair<unsigned, unsigned>, std::vector<Place>> inputs;  // by table
        for (auto const& [place, cell] : m_screen.cells()) {
            if (cell.isEditable && place[2] < 4) inputs[{place[0], place[1]}].push_back(place);
        }
        const Place place = pick(pick(inputs).second);
        Cell const& cell = m_screen.cells().at(place);
        const std::string value = pick(cell.choices.empty() ? values : cell.choices);
        using enum QELEEnums::TabType;
        for (auto tab : {DEBUG, POWER_DESIGN}) {
            m_dependsOnFormerDevices |= place[0] == static_cast<unsigned>(tab);
        }
        return enter(place, value);
    }

    // The cell is named by tab, table, row and column, as the front end knows it, and the value
    // goes as text whatever the cell's type. If the engine throws, show() isn't reached and the
    // screen keeps the old figures, so a later reply has to make up for it.
    std::string enter(Place const& place, std::string const& value) {
        QelHandshakeData request;
        request.mutable_operation()->set_type(Operation::INCREMENTAL_CALCULATE);
        QelCellPacket& cell = addEdit(request, place[0], place[1]);
        cell.set_rowindex(static_cast<int>(place[2]));
        cell.set_column(place[3]);
        cell.mutable_stringpacket()->set_value(value);
        m_screen.show(run(m_peer, request));
        return testing::PrintToString(place) + " = " + value + "\n";
    }

    std::mt19937 m_random;
    const WorkingDirectory m_directory;
    const std::string m_project = (m_directory / "session.qel").string();
    QELEGuiInterface m_peer;
    Screen m_screen;
    // A voltage is lost on a device that does not allow it. The debug tab keeps the count of a type that the device
    // lacks.
    bool m_dependsOnFormerDevices = false;
};

// Adds an edit of a cell to a request. The caller says its value.
QelCellPacket& addEdit(QelHandshakeData& request, QELECell* cell) {
    const QELEUID uid(cell);
    QelCellPacket& packet = addEdit(request, uid.tab()->getIndex(), uid.table()->getIndex());
    packet.set_cellid(uid.getNumber());
    return packet;
}

// Formulas find their rows by texts, and clocks by their former tags. A front end that writes over what it can't enter
// gets it back.
TEST(FrontEnd, WhatTakesNoInputStays) {
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    run(peer, Operation::NEW_PROJECT, (directory / "x.qel").string());
    std::vector<QELECell*> cells;
    QELECellStateMgr::getGlobal().getAllCells(cells);
    std::erase_if(cells, [](QELECell const* cell) {
        QELERow const* row = cell->getRow();
        return cell->m_isEditable || !cell->isEnabled() || row->getIndex() == 0 ||
               row->getTable()->getTab()->getType() == QELEEnums::TabType::VXL;  // see below
    });
    ASSERT_GT(cells.size(), 10000u);

    QelHandshakeData request;
    request.mutable_operation()->set_type(Operation::INCREMENTAL_CALCULATE);
    std::map<QELECell*, std::string> texts;
    for (QELECell* cell : cells) {
        cell->peek(texts[cell]);
        addEdit(request, cell).mutable_stringpacket()->set_value("7");
    }
    QELECell* input = findCell("LOGIC.LOGIC_CONFIGURATION[1]", "NAME");
    addEdit(request, input).mutable_stringpacket()->set_value("7");
    const QelHandshakeData reply = run(peer, request);

    std::set<std::uint64_t> sentBack;
    for (auto const& tab : reply.bookpacket().tabs()) {
        for (auto const& table : tab.tables()) {
            for (auto const& cell : table.cells()) sentBack.insert(cell.cellid());
        }
    }
    for (auto const& [cell, text] : texts) {
        const QELEUID uid(cell);
        std::string now;
        cell->peek(now);
        EXPECT_EQ(now, text) << uid.describe();
        QELETable const& table = *uid.table();
        const QELEIndex_t row = cell->getRow()->getIndex();
        int guiRow = 0;
        // A refused value must come back so that the front end drops what was typed, but just for
        // cells it can show: within the table's row and column limits and in a row that has a
        // place in the front end. A hidden cell must not be sent.
        const bool isShown =
            row < table.m_maxRows && cell->getIndex() < table.m_maxColumns && table.engineToGuiIndex(row, guiRow);
        EXPECT_EQ(sentBack.contains(uid.getNumber()), isShown) << uid.describe();
    }
    EXPECT_EQ(valueOf<std::string>(input), "7") << "the rest of the request is stored";
    run(peer, Operation::CLOSE_PROJECT);
}

// Adds a row as it is now to a request, closed cells included, to be written to the same or another place.
void addRow(QelHandshakeData& request, QELETable const& table, unsigned from, unsigned to) {
    // getCellAt returns null past the last column, which ends the loop. The values are read while
    // the request is built, so later changes of the row do not reach it.
    for (unsigned column = 0; QELECell const* cell = table.getCellAt(from, column); ++column) {
        QelCellPacket& packet = addEdit(request, table.getCellAt(to, column));
        // A float cell is sent as a number, or as a packet without a value if it holds none. Other
        // cells are sent as text, where an empty text is still a value.
        if (float number; cell->getCellType() == QELECell::CellType::FLOAT) {
            FloatPacket& value = *packet.mutable_floatpacket();
            if (cell->peek(number)) value.set_value(number);
        } else {
            cell->peek(*packet.mutable_stringpacket()->mutable_value());
        }
    }
}

TEST(FrontEnd, RowsThatAreFilledDownCanBePutBack) {
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    Screen screen;
    const std::string design = std::string(std::getenv("HUX_DATADIR")) + "/imports/radio_unit.xml";
    screen.show(run(peer, Operation::NEW_PROJECT,
                    {{Operation::PROJECT_PATH, (directory / "x.qel").string()}, {Operation::ZAM_FILE, design}}));
    const Screen before = screen;

    QELECell* name = findCell("CLOCK.CLOCK_CONFIGURATION[1]", "NAME");
    QELECell* frequency = findCell("CLOCK.CLOCK_CONFIGURATION[1]", "CLOCK_FREQUENCY");
    QELECell* block = findCell("LOGIC.LOGIC_CONFIGURATION[1]", "CLOCK");
    QELECell* sleepRate = findCell("JRAM.JRAM_CONFIGURATION[1]", "SLEEP_RATE");
    QELETable const& clocks = *name->getRow()->getTable();
    QELETable const& jrams = *sleepRate->getRow()->getTable();
    // The requests are complete before the first one runs, so undo holds the imported content of
    // the rows however the others change them.
    QelHandshakeData rename, retune, fillDown, undo;
    for (QelHandshakeData* request : {&rename, &retune, &fillDown, &undo}) {
        request->mutable_operation()->set_type(Operation::INCREMENTAL_CALCULATE);
    }
    addEdit(rename, name).mutable_stringpacket()->set_value("rf");
    addEdit(retune, frequency).mutable_floatpacket()->set_value(600);
    for (unsigned row = 1; row <= 5; ++row) {
        addRow(fillDown, clocks, 1, row);
        addRow(undo, clocks, row, row);
    }
    addRow(fillDown, jrams, 2, 1);  // "Auto Sleep" opens "Sleep Rate"
    addRow(undo, jrams, 1, 1);

    // The block in LOGIC uses the clock "491.5 MHz (radio)". Renaming changes the part in brackets
    // and retuning the number, while filling down repeats the row and must leave the block's tag
    // as it is.
    for (auto const& [request, clock] :
         {std::pair(&rename, "491.5 MHz (rf)"), {&retune, "600 MHz (radio)"}, {&fillDown, "491.5 MHz (radio)"}}) {
        screen.show(run(peer, *request));
        screen.expectSame(Screen::ofEngine());
        EXPECT_EQ(valueOf<std::string>(block), clock);
        EXPECT_EQ(valueOf<std::string>(sleepRate) == "0.5", request == &fillDown);
        screen.show(run(peer, undo));
        screen.expectSame(before);
    }
    run(peer, Operation::CLOSE_PROJECT);
}

// The load of the interconnect is closed too, but only an import knows it.
TEST(FrontEnd, VexelRowsTakeTheirLoadAlong) {
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    selectDevice("klaa2100");  // has the array
    const std::string design = (directory / "a.xml").string();
    writeFile(design, R"(<POWERDATA><BLOCKDETAILS><BYTYPE><BLOCKTYPE name="VXL">
        <VXL_MODULE clk_freq="1000" num_cores="40" numMemBanks="320" InterconnectLoad="0.6"/>
        </BLOCKTYPE></BYTYPE></BLOCKDETAILS></POWERDATA>)");
    run(peer, Operation::NEW_PROJECT,
        {{Operation::PROJECT_PATH, (directory / "x.qel").string()}, {Operation::ZAM_FILE, design}});
    QELETable const& kernels = *findCell("VXL.VXL_ENGINE[1]", "CORES")->getRow()->getTable();
    const auto power = valueOf<float>(findCell("VXL.VXL_ENGINE[1]", "VCCINT_POWER"));
    const std::string filled = " -> INTERCONNECT_LOAD=0.6 VCCINT_POWER=" + std::to_string(power);
    checkLines("VXL.VXL_ENGINE[1]" + filled, true);
    // Both rows are read while the request is built, when row 1 is filled and row 2 is not. So the
    // second addRow still carries the empty row 2, and the request swaps the rows, although it
    // writes to row 2 first.
    QelHandshakeData exchange;
    exchange.mutable_operation()->set_type(Operation::INCREMENTAL_CALCULATE);
    addRow(exchange, kernels, 1, 2);
    addRow(exchange, kernels, 2, 1);
    run(peer, exchange);
    checkLines("VXL.VXL_ENGINE[2]" + filled, true);
    checkLines("VXL.VXL_ENGINE[1] -> VXL_TILES=''", true);
    run(peer, Operation::CLOSE_PROJECT);
}

// Whatever request follows a choice answers as it does after a "device change".
TEST(FrontEnd, ADeviceChoiceCountsFromTheNextRequestOn) {
    using Request = std::pair<Operation::Type, Arguments>;
    const WorkingDirectory directory;
    const std::string imports = std::string(std::getenv("HUX_DATADIR")) + "/imports/";
    writeFile(directory / "array.xml",
              boost::replace_all_copy(readFile(imports + "radio_unit.xml"), "KLAB3600", "KLAA2100"));
    writeFile(directory / "blocks.xml", R"(<POWERDATA><BLOCKDETAILS><BYTYPE><BLOCKTYPE name="QSC"><QSC mode="Normal"/>
                                           </BLOCKTYPE></BYTYPE></BLOCKDETAILS></POWERDATA>)");
    const auto to = [](std::string const& project) { return std::pair(Operation::PROJECT_PATH, project); };
    const auto from = [](std::string const& design) { return std::pair(Operation::ZAM_FILE, design); };
    const auto reportOf = [&](std::string const& compiler) {
        return Request{Operation::IMPORT_XML, {{Operation::POWER_REPORT, imports + compiler + "_compiler.xml"}}};
    };
    QELEGuiInterface peer;
    run(peer, Operation::NEW_PROJECT, {to("x.qel"), from("array.xml")});
    run(peer, Operation::SAVE_PROJECT);
    // Kept in memory, because some requests below save over x.qel; choose() writes it back so that
    // each run starts from the same project.
    const std::string design = readFile("x.qel");

    const auto shownBook = [] {
        QelBookBundleData book;
        QELEPBHelper::getGlobal().populate(&book);
        return book.SerializeAsString();
    };
    // Equal bytes are the quick way out. Different bytes prove nothing, as protobuf may encode
    // equal content differently, so then the screens decide and name the cells that differ.
    const auto expectSame = [](std::string const& book, std::string const& expected) {
        if (book == expected) return;
        QelBookBundleData books[2];
        EXPECT_TRUE(books[0].ParseFromString(book) && books[1].ParseFromString(expected));
        Screen(books[0]).expectSame(Screen(books[1]));
    };
    struct Answer {
        std::string m_part;
        std::string m_dialog;
        std::string m_book;
    };
    using Choice = std::pair<int, std::string>;
    // Opens the original project, makes the choice and sends the requests in order. Part and
    // dialog come from the last reply alone, so the reply to a device change sent before it is
    // dropped.
    const auto choose = [&](Choice const& choice, std::vector<Request> const& requests) {
        writeFile(directory / "x.qel", design);
        run(peer, Operation::OPEN_PROJECT, "x.qel");
        peer.setDeviceSelectionDropDownCurrentValue(choice.first, choice.second);
        QelHandshakeData reply;
        for (auto const& [type, arguments] : requests) reply = run(peer, type, arguments);
        return Answer{reply.status().devicetext(), reply.messagedialog().message(), shownBook()};
    };
    const Choice speed{3, "3"}, family{0, "Lumora Brevo Series"};
    // The save of x.qel has to stay last: the lines after the loop open what it wrote.
    for (auto const& [choice, request] : {std::pair(speed, Request{Operation::INCREMENTAL_CALCULATE, {}}),
                                          {family, {Operation::FULL_CALCULATE, {}}},
                                          {family, {Operation::SAVE_AS_PROJECT, {to("y.qel")}}},
                                          {family, {Operation::NEW_PROJECT, {to("y.qel")}}},
                                          {family, {Operation::NEW_PROJECT, {to("y.qel"), from("blocks.xml")}}},
                                          {family, {Operation::OPEN_PROJECT, {to("missing.qel")}}},
                                          {speed, reportOf("array")},
                                          {family, reportOf("array")},
                                          {family, reportOf("network")},
                                          {speed, {Operation::SAVE_PROJECT, {}}}}) {
        SCOPED_TRACE(choice.second + ", then " + Operation::Type_Name(request.first));
        const Answer expected = choose(choice, {{Operation::DEVICE_CHANGE, {}}, request});
        const Answer answer = choose(choice, {request});
        EXPECT_EQ(answer.m_part, expected.m_part);
        EXPECT_EQ(answer.m_dialog, expected.m_dialog);
        expectSame(answer.m_book, expected.m_book);
    }
    const std::string saved = shownBook();
    EXPECT_EQ(run(peer, Operation::OPEN_PROJECT, "x.qel").messagedialog().message(), "") << "a part that exists";
    expectSame(shownBook(), saved);
    run(peer, Operation::CLOSE_PROJECT);
}

TEST(FrontEnd, ARefusedSaveShowsTheNewPartsFigures) {
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    Screen screen;
    screen.show(run(peer, Operation::NEW_PROJECT, "x.qel"));
    constexpr int device = 1, speed = 3;
    // The folder "missing" does not exist, so each save is refused, but the reply still has to
    // carry the figures for the new part. The device is changed on top of speed grade 2 from the
    // first round.
    for (auto const& [dropDown, value] : {std::pair(speed, "2"), {device, "klaa1200"}}) {
        peer.setDeviceSelectionDropDownCurrentValue(dropDown, value);
        screen.show(run(peer, Operation::SAVE_AS_PROJECT, "missing/x.qel"));
        screen.expectSame(Screen::ofEngine());
    }
    run(peer, Operation::CLOSE_PROJECT);
}

TEST(FrontEnd, AnImportLeavesNothingOfTheFormerDesign) {
    const WorkingDirectory directory;
    writeFile(directory / "small.xml", R"(<POWERDATA>
        <ENVIRONMENT><DEVICE part="KLAB3600" package="PKGA3100" deviceGrade="-1MS" grade="Extended"/></ENVIRONMENT>
        <BLOCKDETAILS><BYTYPE><BLOCKTYPE name="LOGIC"><LOGIC name="core" lut="100"/></BLOCKTYPE></BYTYPE></BLOCKDETAILS>
        </POWERDATA>)");
    const std::string large = std::string(std::getenv("HUX_DATADIR")) + "/imports/radio_unit.xml";
    QELEGuiInterface peer;
    Screen screen;
    const auto import = [&](std::string const& design) {
        const Arguments arguments{{Operation::PROJECT_PATH, "x.qel"}, {Operation::ZAM_FILE, design}};
        screen.show(run(peer, Operation::NEW_PROJECT, arguments));
        return screen;
    };
    run(peer, Operation::CLOSE_PROJECT);
    // The expectation comes from an import into an engine without a project. The large design in
    // between must leave no rows, names or figures behind when the small one is imported again.
    const Screen alone = import("small.xml");
    import(large);
    import("small.xml").expectSame(alone);
    run(peer, Operation::CLOSE_PROJECT);
}

// Three sessions of 60 actions, checked after each action, so a failure is found at the action
// that brought it to light, and the printed list ends there.
TEST(FrontEnd, ShowsWhatTheEngineHolds) {
    for (unsigned seed = 1; seed <= 3; ++seed) {
        Session session(seed);
        std::string actions;
        for (unsigned i = 0; i < 60; ++i) {
            actions += session.act();
            session.check();
            ASSERT_FALSE(testing::Test::HasFailure()) << "seed " << seed << "\n" << actions;
        }
        session.checkFullCalculation();
        ASSERT_FALSE(testing::Test::HasFailure()) << "full calculation, seed " << seed << "\n" << actions;
    }
}

}  // namespace
