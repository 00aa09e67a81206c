// What the user can do while a coefficient file is missing, or empty as after a copy that broke off. The tests keep
// their order: each is the first to need its file, as the process keeps what it has read.

#include <gtest/gtest.h>

#include <libconfig.h++>

#include "tests/support/files.h"
#include "tests/support/requests.h"
#include "tests/support/tab_cases.h"

namespace fs = boost::filesystem;
using Operation = QelOperationData;

namespace {

// The sample data without a file.
class IncompleteData {
  public:
    // Members are set up before this body runs, so the variable already points to the data folder
    // while the files are still being copied there. Nothing may read the data between those two
    // steps.
    explicit IncompleteData(std::string const& file) : m_file(file) {
        fs::copy(m_sampleData, m_directory / "data", fs::copy_options::recursive);
        fs::remove(m_directory / "data" / file);
    }
    // Puts content where the removed file was; an empty string leaves an existing file of no
    // length, which is the case of the broken copy.
    void write(std::string const& content) const { writeFile(m_directory / "data" / m_file, content); }
    void complete() const { write(readFile(m_sampleData / m_file)); }
    std::string message() const {
        return "Cannot read the coefficient file " + m_file +
               ", looked for in HUX_DATADIR: " + (m_directory / "data").string();
    }
    // Passes only if the action throws libconfig's file exception with exactly the expected text.
    // ADD_FAILURE does not throw, so an action that succeeds is recorded as a failure and the test
    // goes on. An exception of another type is not caught here and leaves the function.
    void expectFailure(std::function<void()> const& action) const {
        try {
            action();
            ADD_FAILURE() << "possible without " << m_file;
        } catch (libconfig::FileIOException const& error) {
            EXPECT_EQ(error.what(), message());
        }
    }

  private:
    const WorkingDirectory m_directory;
    // Has to stay above m_roots: members are initialised in the order of declaration, and m_roots
    // points the same variable to the copy. Read later, this would name the copy itself as the
    // source. The variable must be set before the tests start.
    const fs::path m_sampleData = std::getenv("HUX_DATADIR");
    const EnvironmentVariable m_roots{"HUX_DATADIR", (m_directory / "data").string()};
    const std::string m_file;
};

TEST(MissingFile, ChoosingADeviceIsNoError) {
    const IncompleteData data("powercfg/kelvra/QELMKelvraPartsData.cfg");
    QELEGuiInterface peer;
    for (int list = 0; list < 9; ++list) {
        // Setting a choice must work for all nine lists, 0 to 8, without the parts file. Only
        // asking for the values of a list or carrying out the device change, below, needs it.
        EXPECT_NO_THROW(peer.setDeviceSelectionDropDownCurrentValue(list, "klaa1200"));
    }
    QELEGuiInterface::StringVector values;
    data.expectFailure([&] { peer.getDeviceSelectionDropDownValues(1, values); });
    data.expectFailure([&] { run(peer, Operation::DEVICE_CHANGE); });
}

// A table of the processing system's tab lists what stands in the file.
TEST(MissingFile, TheWorkbookIsBuiltAllTheSame) {
    const IncompleteData data("powercfg/kelvra/QELMKelvraPssData.cfg");
    // Finds the cell again at each call instead of keeping it, so the same check works after the
    // project has been opened anew.
    const auto smxPower = [] { return valueOf<float>(findCell("SUMMARY.ONCHIP_HEADER[SMX]", "POWER_W")); };

    QELEGuiInterface peer;
    const Arguments report{{Operation::POWER_REPORT, "data/imports/array_compiler.xml"}};
    // Here the failure comes back as a dialog in the reply and not as an exception, and the
    // operation is still carried out: the imported count of 3 cores is in the book afterwards.
    EXPECT_EQ(run(peer, Operation::IMPORT_XML, report).messagedialog().message(), data.message());
    EXPECT_EQ(valueOf<int>(findCell("VXL.VXL_ENGINE[1]", "CORES")), 3) << "imported all the same";
    EXPECT_EQ(run(peer, Operation::NEW_PROJECT, "x.qel").messagedialog().message(), data.message());
    // The edit is made while the file is missing. It has to survive saving and opening in that
    // state, and come back as the same text, "400.0".
    edit(findCell("PS.SMX_HEADER[4]", "SMX_POWER_MODE_VALUE"), "400.0");
    // No path is given, yet x.qel holds the edit when it is opened next, so saving goes to the
    // path named when the project was made.
    EXPECT_TRUE(run(peer, Operation::SAVE_PROJECT).status().projectsaved());
    EXPECT_EQ(run(peer, Operation::OPEN_PROJECT, "x.qel").messagedialog().message(), data.message());
    EXPECT_EQ(valueOf<std::string>(findCell("PS.SMX_HEADER[4]", "SMX_POWER_MODE_VALUE")), "400.0");

    // A failed read must not be remembered: once the file is there, the next calculation in the
    // same process has to pick it up.
    data.complete();
    run(peer, Operation::INCREMENTAL_CALCULATE);
    EXPECT_EQ(valueOf<int>(findCell("PS.MIO_DISTRIBUTION[SMX_GEM1]", "INPUTS")), 3);
    // Kept from before the project is opened again, so that the freshly opened book can be
    // compared with it. The comparison is exact, without a tolerance.
    const float power = smxPower();
    EXPECT_FALSE(run(peer, Operation::OPEN_PROJECT, "x.qel").has_messagedialog());
    EXPECT_GT(power, 0.1);
    EXPECT_EQ(smxPower(), power);
    run(peer, Operation::CLOSE_PROJECT);
}

TEST(MissingFile, TheDesignIsSavedAndOpenedAllTheSame) {
    const IncompleteData data("powercfg/kelvra/QELMKelvraQscData.cfg");

    QELEGuiInterface peer;
    // Unlike the file of the test before, this one is not needed to make a new project, so no
    // dialog is expected. The calculation after the edits is what needs it.
    EXPECT_FALSE(run(peer, Operation::NEW_PROJECT, "x.qel").has_messagedialog());
    edit(findCell("BRAM.BRAM_CONFIGURATION[1]", "BRAM_COUNT"), 7);
    edit(findCell("QSC.QSC_CONFIGURATION[1]", "MODE"), "Normal");
    const auto calculate = [&] { run(peer, Operation::INCREMENTAL_CALCULATE); };
    data.expectFailure(calculate);
    // An empty file has to give the same message as a missing one, although it can be opened.
    data.write("");
    data.expectFailure(calculate);
    // The first pair fixes the element type, which lets the second be a plain braced list. Neither
    // way of saving may show a dialog, even though the calculation just before failed.
    for (auto [operation, path] : {std::pair(Operation::SAVE_PROJECT, ""), {Operation::SAVE_AS_PROJECT, "y.qel"}}) {
        const QelHandshakeData saved = run(peer, operation, path);
        EXPECT_TRUE(saved.status().projectsaved());
        EXPECT_FALSE(saved.has_messagedialog());
    }
    data.expectFailure(calculate);  // goes on to say so
    run(peer, Operation::CLOSE_PROJECT);

    // The second project is opened while the first is still open. Each opening reports the missing
    // data in a dialog but still sends the whole book, with the edits 7 and "Normal" in place.
    for (char const* project : {"x.qel", "y.qel"}) {
        const QelHandshakeData opened = run(peer, Operation::OPEN_PROJECT, project);
        EXPECT_TRUE(opened.status().projectopen());
        EXPECT_TRUE(opened.has_bookbundle());
        EXPECT_EQ(opened.messagedialog().message(), data.message());
        EXPECT_EQ(valueOf<int>(findCell("BRAM.BRAM_CONFIGURATION[1]", "BRAM_COUNT")), 7);
        EXPECT_EQ(valueOf<std::string>(findCell("QSC.QSC_CONFIGURATION[1]", "MODE")), "Normal");
    }

    data.complete();
    run(peer, Operation::INCREMENTAL_CALCULATE);
    // A power above zero shows that the completed file was used, after the failures with no file
    // and with an empty one.
    EXPECT_GT(valueOf<float>(findCell("QSC.QSC_CONFIGURATION[1]", "POWER")), 0);
    run(peer, Operation::CLOSE_PROJECT);
}

}  // namespace
