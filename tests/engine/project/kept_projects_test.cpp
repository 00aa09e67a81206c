#include "tests/support/files.h"
#include "tests/support/requests.h"
#include "tests/support/tab_cases.h"

namespace {

using Operation = QelOperationData;

// What designers have saved must come back in each later version, so the projects in the folder stay as they are. Each
// was made from the export beside it, which also serves as a report of the network's compiler, and from what was typed.
// Where a new default or nominal voltage changes the power, the export gets the former one.
void openKept(std::string const& name, std::string const& typed) {
    const std::string path = std::string(std::getenv("HUX_DATADIR")) + "/../tests/engine/project/kept/" + name;
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    const auto start = [&peer](std::string const& zamFile) {
        run(peer, Operation::CLOSE_PROJECT);
        run(peer, Operation::NEW_PROJECT, {{Operation::PROJECT_PATH, "x.qel"}, {Operation::ZAM_FILE, zamFile}});
    };
    start(path + ".xml");
    run(peer, Operation::IMPORT_XML, {{Operation::POWER_REPORT, path + ".xml"}});
    checkLines(typed, false);
    const auto expected = describeCells();
    start("");
    auto empty = describeCells();
    run(peer, Operation::OPEN_PROJECT, path + ".qel");
    auto opened = describeCells();
    for (auto const& [number, text] : expected) {
        QELECell* const cell = QELEUID(number, QELEUID::AtomType::CELL).cell();
        // defaults, and rows that nobody sees, may be others by now
        if (text == empty[number] && (cell->takesInput() || !cell->isEnabled())) continue;
        EXPECT_EQ(opened[number], text);
        const auto value = valueOf<std::string>(cell);
        std::vector<std::string> choices;
        const bool isChoice = !value.empty() && cell->getDDVals(choices);
        EXPECT_TRUE(!isChoice || std::count(choices.begin(), choices.end(), value) > 0) << "not offered: " << text;
    }
}

TEST(KeptProjects, RadioUnit) {
    openKept("radio_unit", R"(
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.82         ->
        CLOCK.CLOCK_CONFIGURATION[1] FANOUT=900000             ->
        LOGIC.LOGIC_CONFIGURATION[1] USER_COMMENTS='two bands' ->
        IO.IO_SETTINGS[1] CLOCK='400 MHz (memory)'             ->
        TQC.TQC_CONFIGURATION[1] HARD_IP=KXMAC                 ->
        NOC_DDRMC.FREQUENCY[1] VALUE=960                       ->
    )");
}

TEST(KeptProjects, Camera) {
    openKept("camera", R"(
        VXL.VXL_ENGINE[2] INTERCONNECT_LOAD=0.3 ->
        PS.PS_STATE[2] VALUE='Power Off'        ->
    )");
}

}  // namespace
