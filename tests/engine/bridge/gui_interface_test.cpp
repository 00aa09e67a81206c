/*
 * Sends requests to the engine as the front end does and checks what the replies say: the device
 * text, whether the project is open and saved, the dialog, and whether the whole book comes along.
 * The engine keeps its part selection, book, cells and open project in global objects that outlive
 * a test, so a test that needs a known start closes the project, selects a device or puts in a
 * small test book first. Two kinds of test tabs fail on demand through static flags, to show what
 * a reply owes the front end after an error.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include "models/static/static.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/device_book.h"
#include "tests/support/files.h"
#include "tests/support/requests.h"
#include "tests/support/tab_cases.h"

using enum QELEEnums::TabType;

namespace {

const QELETitle resources("RESOURCES", "Resources"), available("AVAILABLE", "Available");

// The formula of the test cells. Its result depends on nothing but the selected device and the
// tab, so a stale figure shows that the device was not taken up.
void updateAvailable(QELEUID const& uid) {
    uid.cell()->setValAndMarkEngineClean(QELEPartSelection::getGlobal()->getAvailResources(uid.tab()->getTypeAsStr()));
}

// A tab on which a reply can fail.
struct SuffixTab : TestTab {
    using TestTab::TestTab;
    // Static, so that a test reaches the tabs that newTestBook made for it without looking them
    // up.
    static inline bool s_fails = false;
    std::string getPBSuffix() override { return s_fails ? throw std::runtime_error("no suffix") : ""; }
};

// Tabs whose rows come from a coefficient file, which the clock tab may lack.
struct AdaptingTab : TestTab {
    using TestTab::TestTab;
    static inline bool s_fails = false;
    void init() override { addTable(resources, {}, 0, {{available, Editable, 1}}); }
    void adaptToDevice() override {
        if (s_fails && getType() == CLOCK) throw std::runtime_error("no file");
        getTable(&resources)->getOrCreateRow(2);
    }
};

// More than a look at the lists: fetching may correct a choice that does not fit the others, so
// calling this between a choice and a request changes what is tested.
void fetchDropDowns(QELEGuiInterface& peer) {
    for (int i = 0; i < 9; ++i) {
        QELEGuiInterface::StringVector values;
        peer.getDeviceSelectionDropDownValues(i, values);
    }
}

// The tabs follow the selected device before anything is calculated, so that the reply shows the new device.
TEST(GuiInterface, RepliesShowTheSelectedDevice) {
    QELEBook& book = newTestBook();
    std::map<QELEEnums::TabType, QELECell*> counts;
    for (QELEEnums::TabType type : {BRAM, QSC})
        counts[type] = testTab(book, type)
                           .addTable(resources, {}, 1, {{available, TestTab::Computed, -1, updateAvailable}})
                           ->getCellAt(1, 0);
    QELEGuiInterface peer;
    selectDevice("klaa2100");
    constexpr int device = 1;

    peer.setDeviceSelectionDropDownCurrentValue(device, "klaa1200");
    fetchDropDowns(peer);
    QelHandshakeData reply = run(peer, QelOperationData::DEVICE_CHANGE);
    EXPECT_EQ(reply.status().devicetext().rfind("Device: klaa1200-pkgb1400-", 0), 0u) << reply.status().devicetext();
    // The klaa1200 offers 600 here, while the klab3600 below offers 2400. It has nothing for the
    // QSC tab, which must be disabled by the time the reply is there.
    EXPECT_EQ(valueOf<int>(counts[BRAM]), 600);
    EXPECT_FALSE(book.getTab(QSC)->isEnabled());

    // a device that does not come in the present package
    peer.setDeviceSelectionDropDownCurrentValue(device, "klab3600");
    // The series is set after the device and no list is fetched in between, so the request itself
    // has to settle the package: pkgb1400 becomes pkga3100.
    peer.setDeviceSelectionDropDownCurrentValue(0, "Lumora Brevo Series");
    reply = run(peer, QelOperationData::DEVICE_CHANGE);
    EXPECT_EQ(reply.status().devicetext().rfind("Device: klab3600-pkga3100-", 0), 0u) << reply.status().devicetext();
    EXPECT_EQ(valueOf<int>(counts[BRAM]), 2400);
    EXPECT_EQ(valueOf<int>(counts[QSC]), 4);
    EXPECT_TRUE(reply.has_bookbundle());
    for (auto const& [type, cell] : counts) EXPECT_EQ(cell->getState(), QELECell::CellState::CLEAN_CLEAN);

    // the lists may correct the package at any time
    peer.setDeviceSelectionDropDownCurrentValue(0, "Lumora Avoca Series");
    peer.setDeviceSelectionDropDownCurrentValue(device, "klaa1200");
    // Here the lists are fetched before the request, which then finds the package already
    // corrected and still has to notice the change. An incremental calculation must do so just as
    // a device change does.
    fetchDropDowns(peer);
    reply = run(peer, QelOperationData::INCREMENTAL_CALCULATE);
    EXPECT_EQ(reply.status().devicetext().rfind("Device: klaa1200-pkgb1400-", 0), 0u) << reply.status().devicetext();
    EXPECT_EQ(valueOf<int>(counts[BRAM]), 600);
}

TEST(GuiInterface, AReplyThatFailsIsMadeUpFor) {
    const WorkingDirectory directory;
    QELEBook& book = newTestBook<SuffixTab>();
    QELECell* const cell =
        testTab(book, LOGIC).addTable(resources, {}, 1, {{available, TestTab::Editable, 1}})->getCellAt(1, 0);
    QELEGuiInterface peer;
    run(peer, QelOperationData::NEW_PROJECT, "x.qel");
    EXPECT_FALSE(run(peer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());

    edit(cell, 2);
    // The reply breaks off, so the front end does not get the edited value. The next reply can't
    // build on what the front end holds and must bring the whole book.
    SuffixTab::s_fails = true;
    EXPECT_THROW(run(peer, QelOperationData::INCREMENTAL_CALCULATE), std::runtime_error);
    SuffixTab::s_fails = false;
    EXPECT_TRUE(run(peer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());

    edit(cell, 3);
    SuffixTab::s_fails = true;
    // A save that has written the file must say so even if the figures can't be sent. The reply
    // therefore holds the status without book, packet or dialog, and the whole book is still owed
    // to the next request.
    const QelHandshakeData saved = run(peer, QelOperationData::SAVE_PROJECT);
    SuffixTab::s_fails = false;
    EXPECT_TRUE(saved.status().projectsaved());
    EXPECT_FALSE(saved.has_messagedialog() || saved.has_bookbundle() || saved.has_bookpacket());
    EXPECT_TRUE(run(peer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());
    run(peer, QelOperationData::CLOSE_PROJECT);
}

TEST(GuiInterface, TabsAdaptToTheDeviceAsSoonAsTheyCan) {
    const WorkingDirectory directory;
    QELEBook& book = newTestBook<AdaptingTab>();
    QELEGuiInterface peer;
    // Set before the new project, so the clock tab fails in its first adaptation. The project
    // opens nevertheless, and the dialog passes on the text of the exception.
    AdaptingTab::s_fails = true;
    QelHandshakeData reply = run(peer, QelOperationData::NEW_PROJECT, "x.qel");
    EXPECT_TRUE(reply.status().projectopen() && reply.has_bookbundle());
    EXPECT_EQ(reply.messagedialog().message(), "no file");
    EXPECT_TRUE(book.getTab(PS)) << "the other tabs are there";
    // Until the tab can be adapted a calculation throws, while a save goes through, so the user's
    // work can still be kept.
    EXPECT_THROW(run(peer, QelOperationData::INCREMENTAL_CALCULATE), std::runtime_error);
    EXPECT_TRUE(run(peer, QelOperationData::SAVE_PROJECT).status().projectsaved());

    AdaptingTab::s_fails = false;
    // The adaptation is tried again with the next request, without a new project or another choice
    // of device. The clock table then has row 0 and the two rows up to getOrCreateRow(2), three in
    // all.
    EXPECT_TRUE(run(peer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());
    EXPECT_EQ(book.getTab(CLOCK)->getTable(&resources)->getRowCount(), 3u);
    run(peer, QelOperationData::CLOSE_PROJECT);
}

// A project of a device that is no longer sold, or of a newer catalogue.
TEST(GuiInterface, NamesWhatAProjectIsMissing) {
    const WorkingDirectory directory;
    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    run(peer, QelOperationData::NEW_PROJECT, "x.qel");
    fetchDropDowns(peer);
    std::string message;
    // The lists are not fetched again and the engine is called directly, past the peer, so that
    // the unknown name reaches the file before a request can replace it.
    peer.setDeviceSelectionDropDownCurrentValue(1, "klaa9999");
    QELECalculationMgr::getGlobal().fullCalculate();
    EXPECT_TRUE(QELEPrjMgr::getGlobal().saveProject(message));

    const QelHandshakeData opened = run(peer, QelOperationData::OPEN_PROJECT, "x.qel");
    EXPECT_TRUE(opened.status().projectopen());
    EXPECT_TRUE(opened.has_bookbundle());
    EXPECT_EQ(opened.messagedialog().title(), "Open Project");
    const std::string reason = opened.messagedialog().message();  // the new device may lack the package, too
    EXPECT_TRUE(reason.starts_with("Not in the device catalogue, and replaced: Device klaa9999")) << reason;
    // The replacement goes into the file, so the message comes once and not with each opening.
    run(peer, QelOperationData::SAVE_PROJECT);
    EXPECT_FALSE(run(peer, QelOperationData::OPEN_PROJECT, "x.qel").has_messagedialog());

    // as the import of a spreadsheet export once wrote them
    peer.setDeviceSelectionDropDownCurrentValue(5, "E");
    QELEPartSelection::getGlobal()->restoreSetting(QELEPartSelection::m_coreVoltageStr, "0.70");
    run(peer, QelOperationData::SAVE_PROJECT);
    EXPECT_FALSE(run(peer, QelOperationData::OPEN_PROJECT, "x.qel").has_messagedialog());
    run(peer, QelOperationData::CLOSE_PROJECT);
}

TEST(GuiInterface, NamesTheVoltagesThatNewerCoefficientsDoNotAllow) {
    const WorkingDirectory directory;
    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    selectDevice("klaa1200");
    run(peer, QelOperationData::NEW_PROJECT, "x.qel");
    const auto enter = [](std::string const& supply, float voltage) {
        findCell("POWER_DESIGN.POWER_DESIGN[" + supply + "]", "VOLTAGE")->setValAndMarkEngineClean(voltage);
    };
    enter("VCCINT", 0.72f);
    enter("MTQCAVCC", 0.9f);  // of transceivers that the device lacks
    run(peer, QelOperationData::SAVE_PROJECT);
    EXPECT_FALSE(run(peer, QelOperationData::OPEN_PROJECT, "x.qel").has_messagedialog());
    {
        // Other limits hold for the length of this block. The 0.72 V lie below 0.725 but above
        // 0.71, and the 0.9 V below 0.905 but above 0.89, so both entries exceed the new numbers.
        // The message names VCCINT alone, as the device lacks the transceivers of the other
        // supply.
        const ChangedCoefficients<QELMKelvraStaticData> data({{"VCCINT = { LP = 0.725;", "VCCINT = { LP = 0.71;"},
                                                              {"MTQCAVCC = { LP = 0.905;", "MTQCAVCC = { LP = 0.89;"}});
        EXPECT_EQ(run(peer, QelOperationData::OPEN_PROJECT, "x.qel").messagedialog().message(),
                  "Not allowed for the part, and replaced: VCCINT 0.72 V by 0.7 V");
        run(peer, QelOperationData::SAVE_PROJECT);
        EXPECT_FALSE(run(peer, QelOperationData::OPEN_PROJECT, "x.qel").has_messagedialog());
        // The same 0.72 V is entered again, this time in the open project. A new project must not
        // report it, since the message is about what a file held.
        enter("VCCINT", 0.72f);
        EXPECT_FALSE(run(peer, QelOperationData::NEW_PROJECT, "y.qel").has_messagedialog()) << "an edit";
    }
    run(peer, QelOperationData::CLOSE_PROJECT);
}

TEST(GuiInterface, OnlyAnotherPartLeavesAProjectUnsaved) {
    const WorkingDirectory directory;
    QELEGuiInterface peer;
    run(peer, QelOperationData::NEW_PROJECT, "x.qel");
    constexpr int speedGrade = 3;
    peer.setDeviceSelectionDropDownCurrentValue(speedGrade, "1");
    EXPECT_TRUE(run(peer, QelOperationData::SAVE_PROJECT).status().projectsaved());
    // Opening a missing file is refused and leaves the project alone, so its reply serves to read
    // the saved flag after the choices.
    const auto isSavedAfter = [&](std::initializer_list<char const*> choices) {
        for (char const* choice : choices) peer.setDeviceSelectionDropDownCurrentValue(speedGrade, choice);
        return run(peer, QelOperationData::OPEN_PROJECT, "missing.qel").status().projectsaved();
    };
    EXPECT_TRUE(isSavedAfter({"1"}));
    // No request comes between the two choices, so just the part that stands at the end is
    // compared with the saved one. Going to 2 and back to 1 changes nothing, while staying at 2
    // does.
    EXPECT_TRUE(isSavedAfter({"2", "1"}));
    EXPECT_FALSE(isSavedAfter({"2"}));
    EXPECT_TRUE(run(peer, QelOperationData::SAVE_PROJECT).status().projectsaved());
    EXPECT_TRUE(isSavedAfter({}));
    run(peer, QelOperationData::CLOSE_PROJECT);
}

// The front end has not fetched a list yet.
TEST(GuiInterface, TheFirstRequestFindsADevice) {
    const Arguments report{
        {QelOperationData::POWER_REPORT, std::string(std::getenv("HUX_DATADIR")) + "/imports/array_compiler.xml"}};
    for (bool isReset : {false, true}) {
        *QELEPartSelection::getGlobal() = {};
        QELEBookMgr::getGlobal().closeProject();
        QELEGuiInterface peer;
        if (isReset) peer.resetDeviceSelectionDropDowns();
        // The second round starts after the project was closed, with the selection left by the
        // first, and must give the same part and again no message.
        for (int round = 0; round < 2; ++round) {
            const QelHandshakeData reply = run(peer, QelOperationData::IMPORT_XML, report);
            EXPECT_EQ(reply.messagedialog().message(), "");
            EXPECT_EQ(reply.status().devicetext(), "Device: klaa2100-pkgb1400-1LP-e-S-es1");
            for (char const* row : {"Vexel", "PL"}) {  // what the report brings, and leakage
                EXPECT_GT(valueOf<float>(findCell("SUMMARY.ONCHIP_HEADER[" + std::string(row) + "]", "POWER_W")), 0.1);
            }
            run(peer, QelOperationData::CLOSE_PROJECT);
        }
    }
}

TEST(GuiInterface, TheFirstChoiceCounts) {
    for (bool isReset : {false, true}) {
        *QELEPartSelection::getGlobal() = {};
        QELEGuiInterface peer;
        if (isReset) peer.resetDeviceSelectionDropDowns();
        // The device is chosen before a list was fetched. The choice must survive while the
        // settings that are still empty are filled in, so the text differs from that of the test
        // above just in the device's name.
        peer.setDeviceSelectionDropDownCurrentValue(1, "klaa1200");
        EXPECT_EQ(run(peer, QelOperationData::DEVICE_CHANGE).status().devicetext(),
                  "Device: klaa1200-pkgb1400-1LP-e-S-es1");
    }
}

TEST(GuiInterface, ARefusalSaysWhy) {
    using Operation = QelOperationData;
    const WorkingDirectory directory;
    const boost::filesystem::path workingFolder = directory / "work";
    boost::filesystem::create_directory(workingFolder);
    boost::filesystem::current_path(workingFolder);
    // An empty name stays empty, as the cases without a path need it; joined to the directory it
    // would name the directory.
    const auto pathOf = [&](std::string const& name) { return name.empty() ? "" : (directory / name).string(); };
    // Named pipes without a writer: opening one for reading in the usual way waits for a writer,
    // so code that doesn't look at the kind of file first would hang here instead of refusing it.
    for (char const* pipe : {"pipe", "pipe.qel"}) mkfifo(pathOf(pipe).c_str(), 0666);
    writeFile(pathOf("list.xml"), "<LIST/>");
    writeFile(pathOf("broken.xml"), "<LIST>\n<A></LIST>");
    writeFile(pathOf("unknown.xml"), R"(<POWERDATA><ENVIRONMENT><DEVICE part="KLZZ9" package="PKGA3100"/></ENVIRONMENT>
                                        </POWERDATA>)");
    writeFile(pathOf("array.xml"), R"(<POWERDATA data="Vexel Compiler"/>)");
    writeFile(pathOf("damaged.qel"), "x");

    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    selectDevice("klab3600");  // has no array
    run(peer, Operation::NEW_PROJECT, pathOf("x.qel"));
    run(peer, Operation::SAVE_PROJECT);

    const std::string longName = std::string(300, 'n') + ".qel";
    const std::string newName = ". Save the project in another folder or under a new name.";
    struct Case {
        Operation::Type type;
        Operation::ArgumentType kind;
        std::string file;
        std::string reason;
    };
    for (Case const& c :
         {Case{Operation::NEW_PROJECT, Operation::ZAM_FILE, "list.xml", ": no ZAM export"},
          {Operation::NEW_PROJECT, Operation::ZAM_FILE, "missing", ": No such file or directory"},
          {Operation::NEW_PROJECT, Operation::ZAM_FILE, "broken.xml", "(2): unexpected end of data"},
          {Operation::NEW_PROJECT, Operation::ZAM_FILE, "unknown.xml", ": not in the device catalogue: KLZZ9"},
          {Operation::NEW_PROJECT, Operation::ZAM_FILE, "pipe", ": no ZAM export"},
          {Operation::NEW_PROJECT, Operation::PROJECT_PATH, "", "No path was given"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, "", "No path was given"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, "pipe.qel", ": damaged, or no project"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, "missing.qel", ": No such file or directory"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, "list.xml", ": the name of a project ends in .qel"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, "damaged.qel", ": damaged, or no project"},
          {Operation::OPEN_PROJECT, Operation::PROJECT_PATH, longName, ": File name too long"},
          {Operation::IMPORT_XML, Operation::POWER_REPORT, "", "No path was given"},
          {Operation::IMPORT_XML, Operation::POWER_REPORT, "pipe", ": no power report of a compiler"},
          {Operation::IMPORT_XML, Operation::POWER_REPORT, "list.xml", ": no power report of a compiler"},
          {Operation::IMPORT_XML, Operation::POWER_REPORT, "array.xml", ": the device klab3600 has no such block"},
          {Operation::SAVE_AS_PROJECT, Operation::PROJECT_PATH, "", "No path was given"},
          {Operation::SAVE_AS_PROJECT, Operation::PROJECT_PATH, "pipe.qel", ": File exists" + newName},
          {Operation::SAVE_AS_PROJECT, Operation::PROJECT_PATH, "missing/y.qel",
           ": No such file or directory" + newName},
          {Operation::SAVE_AS_PROJECT, Operation::PROJECT_PATH, longName, ": File name too long" + newName}}) {
        // The project x.qel goes along with each case. If the case is about the project path
        // itself, its own entry comes second and is the one that the message has to name.
        const Arguments arguments{{Operation::PROJECT_PATH, "x.qel"}, {c.kind, pathOf(c.file)}};
        const std::string message = run(peer, c.type, arguments).messagedialog().message();
        EXPECT_TRUE(message.starts_with("Errors occured during ")) << message;
        // The first line says what was attempted, the rest is the path and the reason. An empty
        // path adds nothing, which leaves "No path was given" alone.
        EXPECT_EQ(message.substr(message.find('\n') + 1), pathOf(c.file) + c.reason);
    }
    EXPECT_EQ(peer.getProjectPath(), pathOf("x.qel"));

    const std::string saveError = "Errors occured during save project operation\n";
    const std::string openError = "Errors occured during open project operation\n" + pathOf("x.qel") + ": ";
    const std::string folders = (workingFolder / ".Qel").string();
    {
        // Opening writes to the working folder just as saving does, so both must fail here, and
        // the message has to name the place in that folder.
        const FullDisk disk(1000);
        std::string message = run(peer, Operation::SAVE_PROJECT).messagedialog().message();
        EXPECT_TRUE(message.starts_with(saveError + folders)) << message;
        EXPECT_TRUE(message.ends_with(": File too large")) << message;
        message = run(peer, Operation::OPEN_PROJECT, pathOf("x.qel")).messagedialog().message();
        EXPECT_TRUE(message.starts_with(openError + folders)) << message;
        EXPECT_TRUE(message.ends_with(": File too large")) << message;
    }
    // The process now stands in a folder that no longer exists, and in the next block TMPDIR names
    // it too, so no working folder can be made.
    boost::filesystem::remove_all(workingFolder);
    {
        const EnvironmentVariable none("TMPDIR", workingFolder.string());
        EXPECT_EQ(run(peer, Operation::OPEN_PROJECT, pathOf("x.qel")).messagedialog().message(),
                  openError + "The working folder: No such file or directory");
        EXPECT_EQ(run(peer, Operation::SAVE_PROJECT).messagedialog().message(),
                  saveError + "The working folder: No such file or directory");
    }
    EXPECT_TRUE(run(peer, Operation::SAVE_PROJECT).status().projectsaved());
    EXPECT_FALSE(run(peer, Operation::OPEN_PROJECT, pathOf("x.qel")).has_messagedialog());
    EXPECT_FALSE(boost::filesystem::exists(workingFolder));
    run(peer, Operation::CLOSE_PROJECT);
}

// Otherwise the front end would close without asking.
TEST(GuiInterface, ARefusedSaveLeavesTheProjectUnsaved) {
    using Operation = QelOperationData;
    const WorkingDirectory directory;
    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    // Each kind of damage returns what has to stay alive during the request: the full disk lasts
    // as long as its object, while the other two are done at once and return null.
    const auto full = [] { return std::make_unique<FullDisk>(1000); };
    const auto changed = [&] { return writeFile(directory / "x.qel", "another engine's"), nullptr; };
    const auto gone = [] { return boost::filesystem::remove("x.qel"), nullptr; };
    const struct {
        std::function<std::unique_ptr<FullDisk>()> damage;
        Operation::Type type;
        std::string path;
        // Tells whether a file still holds the project. A failed save as y.qel leaves x.qel as it
        // was, hence true; writing to x.qel itself on a full disk, or finding it changed or gone,
        // leaves no file to rely on.
        bool isSaved;
    } cases[] = {
        {full, Operation::SAVE_PROJECT, "", false},
        {full, Operation::SAVE_AS_PROJECT, "x.qel", false},
        {full, Operation::SAVE_AS_PROJECT, "y.qel", true},
        {changed, Operation::SAVE_PROJECT, "", false},
        {changed, Operation::SAVE_AS_PROJECT, "x.qel", false},
        {changed, Operation::SAVE_AS_PROJECT, "missing/y.qel", false},
        {gone, Operation::SAVE_AS_PROJECT, "missing/y.qel", false},
    };
    for (auto const& [damage, type, path, isSaved] : cases) {
        SCOPED_TRACE(Operation::Type_Name(type) + " " + path);
        run(peer, Operation::NEW_PROJECT, "x.qel");
        EXPECT_TRUE(run(peer, Operation::SAVE_PROJECT).status().projectsaved());
        // Held until the end of the round, so that the damage covers the request and is over
        // before the next project is created.
        const auto disk = damage();
        const QelHandshakeData reply = run(peer, type, path);
        EXPECT_TRUE(reply.has_messagedialog() && reply.status().projectopen());
        EXPECT_EQ(reply.status().projectsaved(), isSaved);
    }
    run(peer, Operation::CLOSE_PROJECT);
    EXPECT_TRUE(run(peer, Operation::SAVE_PROJECT).status().projectsaved()) << "there is nothing to save";
    peer.setDeviceSelectionDropDownCurrentValue(1, "klaa1200");
    EXPECT_TRUE(run(peer, Operation::OPEN_PROJECT, "missing.qel").status().projectsaved()) << "nor with another device";
}

// The design is there, but its figures are those of another part.
TEST(GuiInterface, SaysThatAnImportEndsWithAnotherPart) {
    const WorkingDirectory directory;
    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    const auto importPart = [&](std::string const& grade) {
        writeFile(directory / "design.xml", R"(<POWERDATA><ENVIRONMENT><DEVICE part="KLAB3600" package="PKGA3100"
            grade="Extended" )" + grade + "/></ENVIRONMENT></POWERDATA>");
        const Arguments arguments{{QelOperationData::PROJECT_PATH, "x.qel"},
                                  {QelOperationData::ZAM_FILE, "design.xml"}};
        const QelHandshakeData reply = run(peer, QelOperationData::NEW_PROJECT, arguments);
        EXPECT_TRUE(reply.status().projectopen());
        return reply.messagedialog().message();
    };
    EXPECT_EQ(importPart(R"(deviceGrade="-1HS")"),
              "Not in the device catalogue, and replaced: Temp Grade E, Static Screen S, Voltage Range HP");
    EXPECT_EQ(importPart(R"(deviceGrade="-2MS")"), "");
    EXPECT_EQ(importPart(""), "") << "what the export leaves out";
    run(peer, QelOperationData::CLOSE_PROJECT);
}

TEST(GuiInterface, BringsTheWholeBookToWhoeverHasNone) {
    QELEGuiInterface peer;
    run(peer, QelOperationData::CLOSE_PROJECT);
    EXPECT_TRUE(run(peer, QelOperationData::DEVICE_CHANGE).has_bookbundle()) << "the device is the former project's";
    QELECellStateMgr::getGlobal().markBothDirty();  // as a calculation that failed leaves them
    // A second peer on the same engine has received nothing, whatever the first one got. An
    // incremental calculation has to bring it the whole book, even with the cells left dirty.
    QELEGuiInterface newPeer;
    EXPECT_TRUE(run(newPeer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());
}

}  // namespace
