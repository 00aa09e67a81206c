// What the user can do while a coefficient file is missing.

#include <libconfig.h++>

#include "tests/support/files.h"
#include "tests/support/requests.h"
#include "tests/support/tab_cases.h"

namespace fs = boost::filesystem;
using Operation = QelOperationData;

namespace {

void expectFailure(QELEGuiInterface& peer, std::string const& file) {
    try {
        run(peer, Operation::INCREMENTAL_CALCULATE);
        ADD_FAILURE() << "calculated without " << file;
    } catch (libconfig::FileIOException const& error) {
        EXPECT_EQ(error.what(), "Cannot read the coefficient file " + file);
    }
}

TEST(MissingFile, TheDesignIsSavedAndOpenedAllTheSame) {
    const WorkingDirectory directory;
    const std::string name = "powercfg/kelvra/QELMKelvraQscData.cfg";
    const fs::path sampleData = std::getenv("HUX_DATADIR");
    fs::copy(sampleData, directory / "data", fs::copy_options::recursive);
    fs::remove(directory / "data" / name);
    setenv("HUX_DATADIR", (directory / "data").c_str(), 1);

    QELEGuiInterface peer;
    EXPECT_FALSE(run(peer, Operation::NEW_PROJECT, "x.qel").has_messagedialog());
    edit(findCell("BRAM.BRAM_CONFIGURATION[1]", "BRAM_COUNT"), 7);
    edit(findCell("QSC.QSC_CONFIGURATION[1]", "MODE"), "Normal");
    expectFailure(peer, name);
    for (auto [operation, path] : {std::pair(Operation::SAVE_PROJECT, ""), {Operation::SAVE_AS_PROJECT, "y.qel"}}) {
        const QelHandshakeData saved = run(peer, operation, path);
        EXPECT_TRUE(saved.status().projectsaved());
        EXPECT_FALSE(saved.has_messagedialog());
    }
    expectFailure(peer, name);  // goes on to say so
    run(peer, Operation::CLOSE_PROJECT);

    for (char const* project : {"x.qel", "y.qel"}) {
        const QelHandshakeData opened = run(peer, Operation::OPEN_PROJECT, project);
        EXPECT_TRUE(opened.status().projectopen());
        EXPECT_TRUE(opened.has_bookbundle());
        EXPECT_EQ(opened.messagedialog().message(), "Cannot read the coefficient file " + name);
        EXPECT_EQ(valueOf<int>(findCell("BRAM.BRAM_CONFIGURATION[1]", "BRAM_COUNT")), 7);
        EXPECT_EQ(valueOf<std::string>(findCell("QSC.QSC_CONFIGURATION[1]", "MODE")), "Normal");
    }

    fs::copy_file(sampleData / name, directory / "data" / name);
    run(peer, Operation::INCREMENTAL_CALCULATE);
    EXPECT_GT(valueOf<float>(findCell("QSC.QSC_CONFIGURATION[1]", "POWER")), 0);
    run(peer, Operation::CLOSE_PROJECT);
}

}  // namespace
