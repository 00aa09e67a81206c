/*
 * Checks how a project is created, saved, opened, moved to another name and closed on a real disk,
 * also when saves fail midway or several processes share the file. A test enters text in one cell
 * of the global workbook, lets a QELEProject pack it into a .qel archive, and reads it back
 * through a second QELEProject. While a project is open its loose files lie in a staging
 * directory, normally below .Qel, and many tests damage that directory or the archive before the
 * next save. Since the workbook is shared, reading a file back also replaces what was entered.
 */
#include "engine/project/project.h"

#include <gmock/gmock.h>
#include <sys/inotify.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <functional>

#include "engine/core/debug_tab.h"
#include "engine/device/part_selection.h"
#include "engine/files/zip.h"
#include "tests/support/files.h"
#include "tests/support/test_book.h"

namespace fs = boost::filesystem;
using testing::UnorderedElementsAre;

namespace {

// Runs in a process of its own, as another engine would. True when it ended by itself.
bool inAnotherProcess(std::function<void()> const& run) {
    // The child starts with a copy of this process's memory, the global workbook and the captured
    // variables included. What it changes there is lost when it ends, so only its files and its
    // exit status reach the parent.
    const pid_t child = fork();
    if (child == 0) {
        run();
        // _exit skips destructors and exit handlers, so the child does not clean up the test's
        // directory or go on with the remaining tests. A callback that wants to report failure
        // calls _exit with another status itself.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // A process that a signal ended has no exit status, so it counts as false, like one that exits
    // with 1.
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

// The order of the members matters: path is built from directory, and since destruction runs
// backwards, project is gone before the directory it worked in.
struct Project : testing::Test {
    WorkingDirectory directory;
    std::string const path = (directory / "x.qel").string();
    QELEProject project;
    std::string message;

    // The workbook outlives a test, so each one first closes what an earlier test may have left.
    Project() { QELEBookMgr::getGlobal().closeProject(); }

    // What the user entered, in the one cell of the workbook that these tests need.
    static QELECell* cell() {
        // Looked up at each call and not kept, because opening a project discards the former book
        // and its tabs, which would leave an old pointer dangling.
        QELETab* const tab =
            QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getOrCreateTab(QELEEnums::TabType::DEBUG);
        return tab->getTable(&QELEDebugTab::m_APIDemoTable)->getCellAt(1, 0);
    }
    static void enter(std::string const& text) { cell()->setValAndMarkEngineClean(text); }
    static std::string entered() { return valueOf<std::string>(cell()); }

    // The value in a project file; empty when the file does not open.
    static std::string savedIn(std::string const& path) {
        // A reader of its own leaves the fixture's project with its path and staging directory,
        // but loads the file into the shared workbook. The value is still there after
        // closeProject, which is why entered() can come last.
        QELEProject reader;
        std::string message;
        if (!reader.openProject(message, path)) return {};
        reader.closeProject(message);
        return entered();
    }
    static bool saveNew(std::string const& path, std::string const& text) {
        QELEProject writer;
        std::string message;
        // The text is entered only once newProject has succeeded, and a failure of either step
        // gives false. A file that is already at the path gets replaced, which the tests with
        // several writers rely on.
        const bool isSaved = writer.newProject(message, path) && (enter(text), writer.saveProject(message));
        writer.closeProject(message);
        return isSaved;
    }
    static std::vector<std::string> filesIn(fs::path archive) {
        std::vector<std::string> files;
        QELEZip().getPathsInZip(archive, files);
        return files;
    }
    std::size_t stagingDirectories() const { return fileCount(directory / ".Qel"); }
    // Takes the first entry of .Qel, so it is meaningful only while exactly one staging directory
    // is there. With none, there is no entry to dereference.
    fs::path stagingDirectory() const { return fs::directory_iterator(directory / ".Qel")->path(); }
};

// A new project has an empty staging directory and no .qel file. The first save writes the parts
// into the directory and packs them from there; closing removes the directory and leaves the
// archive.
TEST_F(Project, LivesInItsStagingDirectoryUntilItIsSaved) {
    EXPECT_FALSE(project.isOpen());
    ASSERT_TRUE(project.newProject(message, path));
    EXPECT_TRUE(project.isOpen());
    EXPECT_EQ(project.getProjectPath(), path);
    EXPECT_EQ(project.getProjectFileName(), "x.qel");
    EXPECT_EQ(project.getProjectName(), "x");
    EXPECT_TRUE(fs::is_empty(stagingDirectory()));
    EXPECT_FALSE(fs::exists(path));

    enter("LUT");
    ASSERT_TRUE(project.saveProject(message));
    EXPECT_THAT(filesIn(path), UnorderedElementsAre("qel.xml", "versions/topVersion/version.xml"));
    EXPECT_EQ(readFile(stagingDirectory() / "qel.xml"),
              "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<QEL>\n   <PROJECT>prj01_27</PROJECT>\n</QEL>\n");

    EXPECT_TRUE(project.closeProject(message));
    EXPECT_FALSE(project.isOpen());
    EXPECT_EQ(project.getProjectFileName(), "");
    EXPECT_EQ(stagingDirectories(), 0u);
    EXPECT_FALSE(project.saveProject(message));
    EXPECT_FALSE(project.saveAsProject(message, path)) << "there is no project";

    // Differs from what was saved, so that "LUT" below can only come from the file and not from
    // the workbook left in memory.
    enter("FF");
    ASSERT_TRUE(project.openProject(message, path));
    EXPECT_EQ(entered(), "LUT");
    EXPECT_EQ(message, "");
}

TEST_F(Project, OtherNamesAreRefused) {
    ASSERT_TRUE(project.newProject(message, path));
    // The name must end in exactly ".qel", in lower case. It has to be checked before the current
    // project is given up, since after each refusal that project keeps its path and its single
    // staging directory.
    for (std::string const other : {"", "x", "x.QEL", "x.qel.zip"}) {
        EXPECT_FALSE(project.newProject(message, other)) << other;
        EXPECT_FALSE(project.openProject(message, other)) << other;
        EXPECT_FALSE(project.saveAsProject(message, other)) << other;
        EXPECT_EQ(project.getProjectPath(), path);
    }
    EXPECT_EQ(stagingDirectories(), 1u);
}

TEST_F(Project, AFileThatDoesNotOpenChangesNothing) {
    const std::string bad = (directory / "bad.qel").string();
    // Makes a well-formed archive with one file in it and returns its bytes. The source folder is
    // emptied first, or the file of the former call would be packed too.
    const auto pack = [&](std::string const& name, std::string const& content) {
        fs::path source = directory / "source";
        fs::path archive = bad;
        fs::remove_all(source);
        writeFile(source / name, content);
        QELEZip().qelCompress(source, archive);
        return readFile(bad);
    };
    ASSERT_TRUE(saveNew(path, "LUT"));
    const std::string good = readFile(path);
    const std::string version = "versions/topVersion/version.xml";

    ASSERT_TRUE(project.openProject(message, path));
    enter("unsaved");
    // The contents range from no archive at all, through a good one that lacks its last 10 bytes
    // or all but its first 100, to whole archives with no version file, with XML that breaks off,
    // or with another root element. The list is complete before the loop starts, so the pack
    // calls, which also write to bad, do not disturb the rounds.
    for (std::string const& content :
         {std::string(), std::string("not an archive"), good.substr(0, good.size() - 10), good.substr(0, 100),
          pack("qel.xml", "<QEL/>"), pack(version, "<Version><Book>"), pack(version, "<POWERDATA/>")}) {
        writeFile(bad, content);
        // The new file has to be read and judged before anything of the open project is dropped,
        // or the unsaved text would be gone here.
        EXPECT_FALSE(project.openProject(message, bad));
        EXPECT_EQ(project.getProjectPath(), path);
        EXPECT_EQ(entered(), "unsaved");
        EXPECT_EQ(stagingDirectories(), 1u);
    }
    EXPECT_FALSE(project.openProject(message, (directory / "missing.qel").string()));
    // The comma creates the folder first, so that a directory with a valid project name is tried.
    EXPECT_FALSE(project.openProject(message, (fs::create_directory("folder.qel"), "folder.qel")));
    EXPECT_TRUE(project.saveProject(message));
    EXPECT_EQ(savedIn(path), "unsaved");

    // The same failure with no project open: bad still holds the last content of the loop, and the
    // project must not end up half open.
    QELEProject none;
    EXPECT_FALSE(none.openProject(message, bad));
    EXPECT_FALSE(none.isOpen());
}

TEST_F(Project, SaveAsMovesToTheNewFileOnlyWhenItIsWritten) {
    const std::string other = (directory / "other.qel").string();
    ASSERT_TRUE(saveNew(path, "LUT"));
    ASSERT_TRUE(project.openProject(message, path));
    enter("FF");
    // The folder "missing" does not exist, so nothing can be written. The path must stay as it
    // was, or the next plain save would go to a file that never came to be.
    EXPECT_FALSE(project.saveAsProject(message, (directory / "missing/other.qel").string()));
    EXPECT_EQ(project.getProjectPath(), path);
    EXPECT_TRUE(project.saveAsProject(message, other));
    EXPECT_EQ(project.getProjectPath(), other);
    EXPECT_EQ(savedIn(path), "LUT");
    EXPECT_EQ(savedIn(other), "FF");
}

TEST_F(Project, AnotherEnginesChangeIsNotOverwritten) {
    // Static, so that the formula further down, a lambda without captures, can call it.
    static std::function<void(std::string const&)> savedByAnother;
    savedByAnother = [&](std::string const& text) {
        EXPECT_TRUE(inAnotherProcess([&] { _exit(saveNew(path, text) ? 0 : 1); }));
    };
    ASSERT_TRUE(project.newProject(message, path));
    enter("mine");
    ASSERT_TRUE(project.saveProject(message));
    // Saved twice in a row, because the project's own save also changes the file and must not
    // count as another engine's.
    ASSERT_TRUE(project.saveProject(message));
    savedByAnother("theirs");
    const std::string refusal = path + ": .qel file changed by another instance after opening it. " +
                                "Save the project in another folder or under a new name.";
    EXPECT_FALSE(project.saveProject(message));
    EXPECT_EQ(message, refusal);
    EXPECT_TRUE(project.saveAsProject(message, (directory / "mine.qel").string()));

    ASSERT_TRUE(project.openProject(message, path));
    EXPECT_EQ(entered(), "theirs");
    savedByAnother("theirs again");
    // Write permission only: the file could be overwritten but not examined. The change must still
    // be noticed, and the test becomes an ordinary user for it because root may read the file
    // regardless.
    fs::permissions(path, fs::perms(0200));
    {
        const OrdinaryUser user;
        EXPECT_FALSE(project.saveProject(message));
        EXPECT_EQ(message, refusal) << "though it cannot be read";
    }
    fs::permissions(path, fs::perms(0644));
    EXPECT_EQ(savedIn(path), "theirs again");

    // during the save, which calculates what it writes
    ASSERT_TRUE(project.openProject(message, path));
    ASSERT_TRUE(project.saveProject(message));
    // The formula runs inside saveProject and lets a second process write the file midway. A check
    // made only when the save begins would pass and "theirs at last" would be overwritten, so the
    // file has to be checked again after the calculation.
    cell()->m_formula = [](QELEUID const& uid) {
        savedByAnother("theirs at last");
        uid.cell()->markEngineClean();
    };
    edit(cell(), "mine");
    EXPECT_FALSE(project.saveProject(message));
    EXPECT_EQ(savedIn(path), "theirs at last");
}

// Until then, a network share may answer with an old time.
TEST_F(Project, OpensItsFileToAskForTheTime) {
    ASSERT_TRUE(project.newProject(message, path));
    ASSERT_TRUE(project.saveProject(message));
    // Non-blocking, so that read returns -1 when no event came and the test fails instead of
    // hanging. The watch is set after the save, so that only the opening by hasFile can be seen.
    const int watch = inotify_init1(IN_NONBLOCK);
    ASSERT_GE(inotify_add_watch(watch, path.c_str(), IN_OPEN), 0);
    EXPECT_TRUE(project.hasFile());
    inotify_event event;
    // An event for a watched file, unlike one for a directory's entry, carries no name and is
    // exactly as long as the structure.
    EXPECT_EQ(read(watch, &event, sizeof event), static_cast<ssize_t>(sizeof event));
    close(watch);
}

TEST_F(Project, EnginesThatSaveAtTheSameTimeLeaveAWholeFile) {
    ASSERT_TRUE(saveNew(path, "0"));
    std::vector<pid_t> writers;
    for (std::string const text : {"1", "2"}) {
        writers.push_back(fork());
        if (writers.back() == 0) {
            bool isSaved = true;
            // saveNew stands before isSaved, so all 20 saves are made even after one has failed.
            for (int i = 0; i < 20; ++i) isSaved = saveNew(path, text) && isSaved;
            _exit(isSaved ? 0 : 1);
        }
    }
    // savedIn gives an empty string when the file does not open, and the values written are "0",
    // "1" and "2". Each read during the writing must therefore find a complete archive, old or
    // new.
    for (int i = 0; i < 20; ++i) EXPECT_NE(savedIn(path), "");
    for (pid_t writer : writers) {
        // Starts as a failure, so that a waitpid that does not fill it in is noticed.
        int status = 1;
        waitpid(writer, &status, 0);
        EXPECT_EQ(status, 0);
    }
    EXPECT_EQ(fileCount(directory.path()), 2u) << "the project and .Qel";
}

// Wherever a save is, the disk is full once, and once the process ends.
TEST_F(Project, AnInterruptedSaveKeepsTheOldFile) {
    project.newProject(message, path);
    enter("old");
    QELEPartSelection::getGlobal()->redrawTabs();
    ASSERT_TRUE(project.saveProject(message));
    const std::string old = readFile(path);
    // A tenth more than the largest file is expected to need, so that the last limits of the loop
    // let a save succeed.
    const rlim_t enough = fs::file_size(stagingDirectory() / "versions/topVersion/version.xml") * 11 / 10;
    project.closeProject(message);
    unsigned saved = 0;
    // Tries about 15 limits from zero upwards. With enough at 3000 the step is 201 and the limits
    // are 0, 201 and so on to 2814, which is above the 2727 bytes that 3000 was derived from. The
    // added 1 keeps the step from being zero.
    for (rlim_t bytes = 0; bytes < enough; bytes += enough / 15 + 1) {
        const bool isSaved = inAnotherProcess([&] {
            const FullDisk disk(bytes);
            try {
                _exit(saveNew(path, "new") ? 0 : 1);
            } catch (std::exception const&) {
                // A save that throws counts as not saved. Without the catch the exception would
                // leave the child's callback and never reach the _exit calls.
                _exit(1);
            }
        });
        const bool isCompleted = inAnotherProcess([&] {
            const FullDisk disk(bytes);
            // By default this signal, sent for a write beyond the size limit, kills the process in
            // the middle of the save, with no chance to tidy up. inAnotherProcess then returns
            // false.
            std::signal(SIGXFSZ, SIG_DFL);  // what ends the process
            const rlimit noCoreFile{0, 0};
            setrlimit(RLIMIT_CORE, &noCoreFile);
            _exit(saveNew(path, "new") ? 0 : 1);
        });
        // Both children must agree, and the file must be either wholly new or byte for byte the
        // old one. As the limits grow, no save may fail after one has succeeded, for savedIn would
        // then find "new" where "old" is expected.
        ASSERT_EQ(isSaved, isCompleted) << bytes;
        ASSERT_EQ(savedIn(path), isSaved ? "new" : "old") << bytes;
        ASSERT_EQ(readFile(path) == old, !isSaved) << bytes;
        saved += isSaved;
    }
    // Without one success the loop would have shown only that failing saves do no harm.
    EXPECT_GT(saved, 0u);
}

TEST_F(Project, AnotherProjectTakesTheStagingDirectoryAway) {
    ASSERT_TRUE(saveNew(path, "LUT"));
    // The first round creates a project with none open and then opens another over it. Only the
    // second round creates one while an opened project is there to be replaced.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(project.newProject(message, (directory / "y.qel").string()));
        EXPECT_EQ(stagingDirectories(), 1u);
        ASSERT_TRUE(project.openProject(message, path));
        EXPECT_EQ(stagingDirectories(), 1u);
    }
}

// A save finds another place for the working folder, and the other files of the project come with it.
TEST_F(Project, ALostStagingDirectoryIsReplaced) {
    const fs::path temporary = directory / "tmp";
    const fs::path parent = directory / ".Qel";
    fs::create_directory(temporary);
    // Where a staging directory goes when .Qel cannot take one.
    const EnvironmentVariable folder("TMPDIR", temporary.string());
    const fs::path version = "versions/topVersion/version.xml";
    // Puts a directory where the design's file belongs, so that it cannot be written there. In a
    // new project this also creates the parent folders.
    const auto blockVersion = [&] {
        const fs::path file = stagingDirectory() / version;
        fs::remove(file);
        fs::create_directories(file);
    };
    const auto replaceNotes = [&](std::function<void(char const* file)> const& create) {
        const fs::path file = stagingDirectory() / "notes/a.txt";
        fs::remove(file);
        create(file.c_str());
    };
    // Saves, checks that the notes came along, and closes. inTemporary is the number of staging
    // directories expected in TMPDIR while the project is open; after closing there must be none.
    const auto expectSaved = [&](std::string const& text, std::size_t inTemporary) {
        EXPECT_TRUE(project.saveProject(message)) << message;
        EXPECT_EQ(message, "");
        EXPECT_THAT(filesIn(path), UnorderedElementsAre("qel.xml", version, "notes/a.txt"));
        EXPECT_EQ(fileCount(temporary), inTemporary);
        for (fs::path const& only : fs::directory_iterator(temporary)) {
            // Other users may share a temporary directory, so the working folder there is open to
            // its owner alone.
            EXPECT_EQ(fs::status(only).permissions(), 0700);
        }
        EXPECT_TRUE(project.closeProject(message));
        EXPECT_EQ(fileCount(temporary), 0u);
        EXPECT_EQ(savedIn(path), text);
    };

    ASSERT_TRUE(project.newProject(message, path));
    writeFile(stagingDirectory() / "notes/a.txt", "notes");
    // This project has never been saved, so the notes can only be fetched from the blocked
    // directory itself. In the cases below, an archive has them too.
    blockVersion();
    enter("new");
    expectSaved("new", 0);
    EXPECT_EQ(stagingDirectories(), 0u);

    // Order matters. "unreadable" leaves its directory behind, after which stagingDirectory()
    // could pick the wrong one, so only the last case may follow it, which does not ask for it.
    // That case turns .Qel into a file, which makes TMPDIR the only place left. The pipe is there
    // because opening one to read it would wait for a writer.
    const std::pair<std::string, std::function<void()>> damages[] = {
        {"blocked", blockVersion},
        {"gone", [&] { fs::remove_all(stagingDirectory()); }},
        {"partly gone", [&] { fs::remove_all(stagingDirectory() / "notes"); }},
        {"a pipe", [&] { replaceNotes([](char const* file) { mkfifo(file, 0666); }); }},
        {"unreadable", [&] { replaceNotes([](char const* file) { fs::create_symlink("/proc/self/mem", file); }); }},
        {"no place for another", [&] { fs::remove_all(parent), writeFile(parent, ""); }},
    };
    for (auto const& [name, damage] : damages) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(project.openProject(message, path));
        enter(name);
        damage();
        expectSaved(name, fs::is_directory(parent) ? 0 : 1);
        // what could not be read stays for somebody else
        if (fs::is_directory(parent)) {
            EXPECT_EQ(stagingDirectories(), name == "unreadable" ? 1u : 0u);
        }
    }
    ASSERT_TRUE(project.openProject(message, path)) << "in the temporary directory";
    EXPECT_EQ(fileCount(temporary), 1u);
    // .Qel is still a file, so with TMPDIR gone as well there is nowhere to put a working folder.
    // Saving throws, and savedIn cannot open the file for the same reason.
    fs::remove_all(temporary);
    EXPECT_THROW(project.saveProject(message), fs::filesystem_error);
    EXPECT_EQ(savedIn(path), "") << "nor can it be opened";
}

// The design is saved even then, but not over the file that may still have them.
TEST_F(Project, FilesThatAreLostAreNamed) {
    const std::string lost = "Lost with the working folder: notes/a.txt";
    project.newProject(message, path);
    writeFile(stagingDirectory() / "notes/a.txt", "notes");
    ASSERT_TRUE(project.saveProject(message));
    // With its former time put back, the damaged file does not pass for another engine's change.
    // The refusal is then about the lost notes, which neither the folder nor the archive can
    // supply any more.
    const auto stamp = std::filesystem::last_write_time(path);
    writeFile(path, "damaged");
    std::filesystem::last_write_time(path, stamp);
    fs::remove_all(stagingDirectory());
    enter("LUT");
    // Twice, because the first refusal must not make the project forget what it lost; the second
    // save would otherwise overwrite the file.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(project.saveProject(message));
        EXPECT_EQ(message, lost + ". Save the project in another folder or under a new name.");
        EXPECT_EQ(readFile(path), "damaged");
        EXPECT_EQ(stagingDirectories(), 1u);
    }
    const std::string other = (directory / "other.qel").string();
    // A new file replaces nothing that might still hold the notes, so this save succeeds and only
    // names them in the message.
    EXPECT_TRUE(project.saveAsProject(message, other));
    EXPECT_EQ(message, lost);
    EXPECT_EQ(savedIn(other), "LUT");
    message.clear();
    EXPECT_TRUE(project.saveProject(message));
    EXPECT_EQ(message, "") << "it is said once";
}

TEST_F(Project, AnotherEnginesFilesStayInItsProject) {
    ASSERT_TRUE(project.newProject(message, path));
    for (char const* name : {"a.txt", "b.txt"}) writeFile(stagingDirectory() / name, "mine");
    ASSERT_TRUE(project.saveProject(message));
    fs::path theirs = directory / "theirs";
    fs::create_directory(theirs);
    for (char const* name : {"a.txt", "b.txt"}) writeFile(theirs / name, "theirs");
    fs::path archive = path;
    ASSERT_TRUE(QELEZip().qelCompress(theirs, archive));

    // The archive at path does have an a.txt, but it is the other engine's. It must be reported as
    // lost, not taken from there.
    fs::remove(stagingDirectory() / "a.txt");
    EXPECT_TRUE(project.saveAsProject(message, (directory / "y.qel").string()));
    EXPECT_EQ(message, "Lost with the working folder: a.txt");
    EXPECT_EQ(readFile(stagingDirectory() / "b.txt"), "mine");
}

TEST_F(Project, EachFileThatCanBeReadIsNewerThanTheProjectFile) {
    ASSERT_TRUE(project.newProject(message, path));
    for (char const* name : {"a.txt", "b.txt"}) writeFile(stagingDirectory() / name, "old");
    ASSERT_TRUE(project.saveProject(message));
    // a.txt can now come only from the project file, while b.txt is in both places and the copy in
    // the staging directory is the later one.
    fs::remove(stagingDirectory() / "a.txt");
    writeFile(stagingDirectory() / "b.txt", "new");
    ASSERT_TRUE(project.saveProject(message)) << message;
    EXPECT_EQ(readFile(stagingDirectory() / "a.txt"), "old");
    EXPECT_EQ(readFile(stagingDirectory() / "b.txt"), "new");
}

// Its files are not those of the project that was read.
TEST_F(Project, AnotherEngineMaySaveWhileTheProjectIsOpened) {
    static std::function<void()> whenTheFormerProjectEnds;
    // Opening a project discards the former workbook and this tab with it, so the destructor runs
    // in the middle of openProject and puts another archive at the path.
    struct ClosingTab : TestTab {
        using TestTab::TestTab;
        ~ClosingTab() { whenTheFormerProjectEnds(); }
    };
    ASSERT_TRUE(saveNew(path, "mine"));
    fs::path theirs = directory / "theirs";
    writeFile(theirs / "theirs.txt", "");
    whenTheFormerProjectEnds = [&, archive = fs::path(path)]() mutable { QELEZip().qelCompress(theirs, archive); };
    newTestBook<ClosingTab>().getOrCreateTab(QELEEnums::TabType::SUMMARY);
    ASSERT_TRUE(project.openProject(message, path));
    // Makes sure that the exchange did happen, without which the rest would prove nothing.
    ASSERT_EQ(filesIn(path), std::vector<std::string>{"theirs.txt"});
    EXPECT_TRUE(project.saveAsProject(message, (directory / "mine.qel").string()));
    EXPECT_EQ(message, "");
    EXPECT_EQ(entered(), "mine");
}

// As when somebody deletes the working folder while it is packed.
TEST_F(Project, AnArchiveWithoutTheDesignIsNotSaved) {
    ASSERT_TRUE(saveNew(path, "old"));
    ASSERT_TRUE(project.openProject(message, path));
    enter("new");
    fs::rename(stagingDirectory() / "versions", directory / "elsewhere");
    // The design can still be written through the link, but packing leaves out what lies behind
    // it. The archive's contents must therefore be checked before it takes the place of a project
    // file. Unlike lost notes, a lost design also stops a save under a new name.
    fs::create_directory_symlink(directory / "elsewhere", stagingDirectory() / "versions");  // it is not followed
    const std::string other = (directory / "y.qel").string();
    for (std::string const& file : {path, other}) {
        EXPECT_FALSE(project.saveAsProject(message, file));
        EXPECT_EQ(message,
                  "Lost with the working folder: versions/topVersion/version.xml. "
                  "Save the project in another folder or under a new name.");
    }
    EXPECT_EQ(savedIn(path), "old");
    EXPECT_FALSE(fs::exists(other));
}

TEST_F(Project, ALinkIsSavedToItsFile) {
    const fs::path real = directory / "real/x.qel";
    fs::create_directory(directory / "real");
    // The link points to a file that does not exist yet: the first save has to create it and the
    // second to replace it. Replacing the path itself would turn the link into an ordinary file.
    fs::create_symlink("real/x.qel", path);
    ASSERT_TRUE(saveNew(path, "LUT"));
    ASSERT_TRUE(saveNew(path, "FF"));
    EXPECT_TRUE(fs::is_symlink(path));
    EXPECT_EQ(savedIn(real.string()), "FF");
}

TEST_F(Project, AReadOnlyFolder) {
    const fs::path folder = directory / "folder";
    const std::string file = (folder / "x.qel").string();
    fs::create_directory(folder);
    ASSERT_TRUE(saveNew(file, "LUT"));
    fs::permissions(directory.path(), fs::perms(0777));
    // The staging directory is in the working directory, not beside the project file, so a project
    // in a read-only folder can still be opened.
    fs::permissions(directory / ".Qel", fs::perms(0777));
    fs::permissions(folder, fs::perms(0555));
    {
        const OrdinaryUser user;
        // Root is not held back by permission bits, so the test means something only as an
        // ordinary user.
        if (!user.isOrdinary()) GTEST_SKIP() << "cannot become an ordinary user";
        ASSERT_TRUE(project.openProject(message, file));
        enter("FF");
        EXPECT_FALSE(project.saveProject(message));
        writeFile(stagingDirectory() / "notes.txt", "notes");
        EXPECT_TRUE(project.saveAsProject(message, path));
    }
    EXPECT_EQ(savedIn(file), "LUT");
    EXPECT_EQ(savedIn(path), "FF");

    // With 0555 the notes can still be read from the directory, though nothing can be written
    // there; with 0000 they have to come from the project file.
    for (int rights : {0555, 0000}) {  // of the staging directory
        const fs::path former = stagingDirectory();
        fs::permissions(former, fs::perms(rights));
        {
            const OrdinaryUser user;
            EXPECT_TRUE(project.saveProject(message));
        }
        EXPECT_THAT(filesIn(path), UnorderedElementsAre("qel.xml", "versions/topVersion/version.xml", "notes.txt"));
        fs::permissions(former, fs::perms(0755));
        // remove_all returns how many entries it deleted, so a result above zero shows that the
        // former directory was still there. Removing it also leaves one staging directory for the
        // next round to find.
        EXPECT_TRUE(fs::remove_all(former)) << "another one was used";
    }

    const fs::path staging = stagingDirectory();
    fs::permissions(directory / ".Qel", fs::perms(0555));
    {
        const OrdinaryUser user;
        // The directory cannot be removed, which closeProject reports by its result and message.
        // The project is closed all the same.
        EXPECT_FALSE(project.closeProject(message));
        EXPECT_EQ(message, staging.string() + ": Permission denied");
    }
    EXPECT_FALSE(project.isOpen());
    fs::permissions(directory / ".Qel", fs::perms(0755));
    fs::permissions(folder, fs::perms(0755));
}

}  // namespace
