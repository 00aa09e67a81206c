/*
 * Checks packing a directory into a ZIP archive and unpacking it again, with source, archive and
 * target side by side in one temporary directory. Ordinary archives come from the class under
 * test; those with unusual names are written directly with minizip, and damaged ones by changing
 * bytes. Failure is a false result, and errno then tells an error of the system from an archive
 * that is merely unusable, for which it is 0. Counting the entries of the directory shows that
 * nothing was left behind or written beside the target.
 */
#include "engine/files/zip.h"

#include <gmock/gmock.h>
#include <minizip/zip.h>

#include "tests/support/files.h"

namespace fs = boost::filesystem;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Texts = std::vector<std::string>;

// Stands in for the system's function: a failure that the ZIP library does not notice.
static bool losesSeeks = false;
// Linked under the name that the library calls, this takes the place of the system's function. It
// forwards to fseeko, as calling its own name would recurse without end. While the flag is set it
// reports success without moving, so data meant for an earlier position land elsewhere.
extern "C" int fseeko64(FILE* file, off64_t offset, int origin) {
    return losesSeeks ? 0 : fseeko(file, offset, origin);
}

namespace {

struct Archive : testing::Test {
    TemporaryDirectory directory;
    fs::path source = directory / "source";
    fs::path archive = directory / "x.qel";
    fs::path target = directory / "target";
    QELEZip zip;

    // An archive as other tools may write it.
    void write(std::vector<std::pair<std::string, std::string>> const& entries) {
        // Creating replaces an earlier archive, so a test may call this repeatedly.
        const zipFile file = zipOpen64(archive.c_str(), APPEND_STATUS_CREATE);
        for (auto const& [name, content] : entries) {
            // Method 0 stores the content unpacked. The name is passed on as it is, which lets
            // tests use backslashes, leading slashes and "..".
            zipOpenNewFileInZip64(file, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, 0, 0, 0);
            zipWriteInFileInZip(file, content.data(), static_cast<unsigned>(content.size()));
            zipCloseFileInZip(file);
        }
        zipClose(file, nullptr);
    }
    Texts names() {
        Texts result;
        zip.getPathsInZip(archive, result);
        return result;
    }
};

TEST_F(Archive, HoldsEveryFileOfADirectory) {
    const std::string large(100000, 'x');
    // The length is given because the text begins with a null byte, at which a plain literal would
    // end.
    const std::string binary("\0\xff\r\n", 4);
    writeFile(source / "top.xml", large);
    writeFile(source / "a/b/c.xml", binary);
    writeFile(source / "empty", "");
    fs::create_directory(source / "no files");
    writeFile(archive, "an old file");

    ASSERT_TRUE(zip.qelCompress(source, archive));
    EXPECT_THAT(names(), UnorderedElementsAre("top.xml", "a/b/c.xml", "empty"));
    ASSERT_TRUE(zip.qelUncompress(archive, target));
    EXPECT_EQ(readFile(target / "top.xml"), large);
    EXPECT_EQ(readFile(target / "a/b/c.xml"), binary);
    EXPECT_TRUE(fs::exists(target / "empty"));
    EXPECT_FALSE(fs::exists(target / "no files"));
}

TEST_F(Archive, NothingToStoreMakesNoArchive) {
    // The directory exists but holds just an empty folder, which counts as nothing to store.
    fs::create_directories(source / "sub");
    fs::path none;
    fs::path missing = directory / "missing";
    EXPECT_FALSE(zip.qelCompress(source, archive));
    EXPECT_FALSE(zip.qelCompress(missing, archive));
    EXPECT_FALSE(zip.qelCompress(none, archive));
    EXPECT_FALSE(zip.qelCompress(source, none));
    EXPECT_FALSE(fs::exists(archive));
    EXPECT_FALSE(zip.qelUncompress(archive, target));
    // Opening a missing file would leave an error of the system in errno, so 0 shows that it was
    // reset.
    EXPECT_EQ(errno, 0);
    EXPECT_FALSE(zip.qelUncompress(none, target));
    EXPECT_FALSE(zip.qelUncompress(source, target));
}

TEST_F(Archive, ADamagedOneReplacesNothing) {
    writeFile(source / "a.xml", "new");
    writeFile(archive, "old");
    losesSeeks = true;
    EXPECT_FALSE(zip.qelCompress(source, archive));
    // The library has reported success throughout, so the loss must be noticed by a check of
    // qelCompress itself.
    EXPECT_EQ(errno, EIO);
    // The flag is global and would spoil the archives of later tests.
    losesSeeks = false;
    EXPECT_EQ(readFile(archive), "old");
    // The two entries are the source folder and the old archive; a leftover temporary file would
    // be a third.
    EXPECT_EQ(fileCount(directory.path()), 2u);
}

TEST_F(Archive, EntriesOfOtherTools) {
    write({{"a\\b\\c.xml", "1"}, {"a,b.xml", "2"}, {"/abs.xml", "3"}, {"folder/", ""}, {"folder/d.xml", "4"}});
    // Backslashes and commas count as separators, and slashes at either end are dropped. The entry
    // "folder/" must become a directory, or folder/d.xml could not be created below it.
    EXPECT_THAT(names(), ElementsAre("a/b/c.xml", "a/b.xml", "abs.xml", "folder", "folder/d.xml"));
    ASSERT_TRUE(zip.qelUncompress(archive, target));
    EXPECT_EQ(readFile(target / "a/b/c.xml"), "1");
    EXPECT_EQ(readFile(target / "a/b.xml"), "2");
    EXPECT_EQ(readFile(target / "abs.xml"), "3");
    EXPECT_EQ(readFile(target / "folder/d.xml"), "4");
}

TEST_F(Archive, NoEntryLandsOutsideTheDirectory) {
    // The second name goes down one level and up two. In the fourth the comma becomes a slash,
    // which makes it "../out.xml".
    for (std::string const name : {"../out.xml", "a/../../out.xml", "a\\..\\..\\out.xml", "..,out.xml", "../out/"}) {
        write({{name, "x"}, {"good.xml", "y"}});
        EXPECT_FALSE(zip.qelUncompress(archive, target)) << name;
        // A refused name makes the result false but does not stop the entries after it.
        EXPECT_EQ(readFile(target / "good.xml"), "y") << name;
        // Archive and target are the two entries; anything that escaped would be a third.
        EXPECT_EQ(fileCount(directory.path()), 2u) << name;
        fs::remove_all(target);
    }
}

TEST_F(Archive, LongNamesAreWholeOrAFailure) {
    // The whole path is over 400 characters long, yet each part stays below the 255 that file
    // systems commonly allow. The single name of 300 further down does not, and has to fail
    // instead of being cut.
    const std::string folder(200, 'f');
    write({{folder + "/" + folder + ".xml", "x"}});
    ASSERT_TRUE(zip.qelUncompress(archive, target));
    EXPECT_EQ(readFile(target / folder / (folder + ".xml")), "x");
    write({{std::string(300, 'n'), "x"}});
    EXPECT_FALSE(zip.qelUncompress(archive, target));
}

TEST_F(Archive, DamageIsAFailure) {
    writeFile(source / "a.xml", "the content of a file, which is long enough to be packed, packed, packed");
    ASSERT_TRUE(zip.qelCompress(source, archive));
    const std::string good = readFile(archive);
    const std::size_t data = 30 + 5;  // the local header and the name
    std::string damaged = good;
    // One flipped bit in the packed data, which begin at byte 35.
    damaged[data + 10] ^= 1;
    std::string endsEarly = good;  // both headers promise more than the data hold
    // The unpacked size starts at byte 22 of the local header and at byte 24 of the central one,
    // lowest byte first. Raising the second byte adds 256 in both, so the headers still agree with
    // each other.
    ++endsEarly[22 + 1];
    ++endsEarly[good.find("PK\x01\x02") + 24 + 1];
    for (std::string const& bytes : {std::string(), std::string("PK"), std::string(5000, 'x'), damaged, endsEarly,
                                     good.substr(0, good.size() / 2), good.substr(0, good.size() - 30)}) {
        writeFile(archive, bytes);
        EXPECT_FALSE(zip.qelUncompress(archive, target));
        EXPECT_EQ(errno, 0);
    }
    // An intact archive without entries is a failure too.
    write({});
    EXPECT_FALSE(zip.qelUncompress(archive, target));
}

// Whatever the byte at which the disk is full: success means that the new archive is whole, failure keeps the old one.
TEST_F(Archive, AFullDiskKeepsTheOldArchive) {
    writeFile(source / "a.xml", "some text");
    writeFile(source / "b/b.xml", std::string(3000, 'b'));
    ASSERT_TRUE(zip.qelCompress(source, archive));
    const fs::path reference = directory / "reference.qel";
    fs::rename(archive, reference);
    const rlim_t size = fs::file_size(reference);
    // The last round leaves exactly as many bytes as the archive needs and is the one that must
    // succeed.
    for (rlim_t bytesLeft = 0; bytesLeft <= size; ++bytesLeft) {
        writeFile(archive, "old");
        bool isStored = false;
        {
            // The inner block ends the full disk before the old archive is written and files are
            // read again.
            const FullDisk disk(bytesLeft);
            isStored = zip.qelCompress(source, archive);
            ASSERT_TRUE(isStored || errno == EFBIG) << bytesLeft;
        }
        ASSERT_EQ(isStored, bytesLeft == size) << bytesLeft << " of " << size << " bytes left";
        ASSERT_EQ(readFile(archive), isStored ? readFile(reference) : "old");
        ASSERT_EQ(fileCount(directory.path()), 3u);
    }
    // The last round has left a complete archive here. The 9 bytes of a.xml fit into the limit,
    // the 3000 of b/b.xml do not, and its beginning must be removed again.
    const FullDisk disk(1000);
    EXPECT_FALSE(zip.qelUncompress(archive, target));
    EXPECT_EQ(errno, EFBIG);
    EXPECT_TRUE(fs::exists(target / "a.xml"));
    EXPECT_FALSE(fs::exists(target / "b/b.xml")) << "part of a file";
}

}  // namespace
