/*
 * Checks that new content is first written to a separate file and takes the target's place only at
 * the commit. Without a commit the target keeps its content and the separate file disappears. The
 * helper runs the whole sequence and returns false when the target is refused or the commit fails.
 */
#include "engine/files/file_replacement.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "tests/support/files.h"

namespace fs = boost::filesystem;

namespace {

struct Replacement : testing::Test {
    TemporaryDirectory directory;
    fs::path file = directory / "file";

    bool replace(fs::path const& target) {
        QELEFileReplacement replacement(target);
        if (replacement.newFile().empty()) return false;
        writeFile(replacement.newFile(), "new");
        return replacement.commit();
    }
};

TEST_F(Replacement, TakesTheTargetsPlaceOnlyAtTheCommit) {
    writeFile(file, "old");
    std::ignore = chown(file.c_str(), 1234, 5678);  // only the administrator can
    chmod(file.c_str(), 0640);
    struct stat former, current;
    stat(file.c_str(), &former);
    {
        QELEFileReplacement abandoned(file);
        writeFile(abandoned.newFile(), "new");
    }
    EXPECT_EQ(readFile(file), "old");
    EXPECT_TRUE(replace(file));
    EXPECT_EQ(readFile(file), "new");
    EXPECT_EQ(fileCount(directory.path()), 1u);
    stat(file.c_str(), &current);
    EXPECT_EQ(current.st_mode, former.st_mode);
    EXPECT_EQ(current.st_uid, former.st_uid);
    EXPECT_EQ(current.st_gid, former.st_gid);
}

TEST_F(Replacement, ANewFileGetsTheUsualMode) {
    // A new file gets 0666 without the bits of the mask, here 0640. The mask belongs to the whole
    // process, so it is put back before the permissions are checked.
    const mode_t formerMask = umask(027);
    EXPECT_TRUE(replace(file));
    umask(formerMask);
    EXPECT_EQ(fs::status(file).permissions(), 0640);
}

TEST_F(Replacement, ALinkStaysALink) {
    const fs::path link = directory / "link";
    const fs::path linkToLink = directory / "link to link";
    fs::create_directory(directory / "sub");
    fs::create_symlink("sub/real", link);
    fs::create_symlink("link", linkToLink);
    for (fs::path const& target : {link, linkToLink}) {  // the first time, the real file does not exist yet
        EXPECT_TRUE(replace(target));
        EXPECT_TRUE(fs::is_symlink(target));
        EXPECT_EQ(readFile(directory / "sub/real"), "new");
        writeFile(directory / "sub/real", "old");
    }
    EXPECT_EQ(fileCount(directory / "sub"), 1u);
}

TEST_F(Replacement, OnlyFilesAreReplaced) {
    fs::create_symlink("/dev/null", directory / "device");
    fs::create_symlink("loop", directory / "loop");
    EXPECT_FALSE(replace(directory / "device"));
    EXPECT_FALSE(replace(directory / "loop"));
    EXPECT_FALSE(replace(directory.path()));
    EXPECT_FALSE(replace(directory / "no directory/file"));
    EXPECT_TRUE(fs::is_other("/dev/null"));
}

TEST_F(Replacement, WhatIsReadOnlyStaysAsItIs) {
    writeFile(file, "old");
    fs::permissions(directory.path(), fs::perms(0755));
    fs::permissions(file, fs::perms(0666));
    {
        const OrdinaryUser user;
        if (!user.isOrdinary()) GTEST_SKIP() << "cannot become an ordinary user";
        // Mode 0755 keeps out a user who does not own the directory, but its owner could still
        // write there, so without root the write bit is removed as well. The file is 0666, which
        // leaves the directory as the obstacle.
        if (getuid() != 0) fs::permissions(directory.path(), fs::perms(0555));
        EXPECT_FALSE(replace(file)) << "a read-only directory";
    }
    // Now the directory is open to everyone and the file's own mode stands in the way. Renaming
    // over a file needs write permission for the directory alone, so the system by itself would
    // let this replacement through.
    fs::permissions(directory.path(), fs::perms(0777));
    fs::permissions(file, fs::perms(0444));
    {
        const OrdinaryUser user;
        EXPECT_FALSE(replace(file)) << "a read-only file";
    }
    EXPECT_EQ(readFile(file), "old");
    EXPECT_EQ(fileCount(directory.path()), 1u);
}

}  // namespace
