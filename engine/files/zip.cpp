/*
 * Packs the files of a directory into a zip archive, unpacks one and lists its paths. Packing
 * writes to the new file of a QELEFileReplacement, reads the result back in full and only then
 * commits it, so a failure before that leaves the old archive in place. Unpacking, listing and the
 * check after packing share forEachEntry(), which walks the archive and hands each entry to a
 * callback. Failures come back as false, with errno as the reason where the system gave one.
 */
#include "engine/files/zip.h"

#include <minizip/unzip.h>
#include <minizip/zip.h>

#include <algorithm>
#include <array>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/filesystem/operations.hpp>
#include <cerrno>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <memory>

namespace fs = boost::filesystem;

namespace {

using Buffer = std::array<char, 8192>;

constexpr char SEPARATORS[] = "\\,/";

bool store(zipFile archive, fs::path const& path, std::string const& name) {
    std::ifstream file(path.string(), std::ios::binary);
    if (!file || zipOpenNewFileInZip64(archive, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                                       Z_DEFAULT_COMPRESSION, 0) != ZIP_OK) {
        return false;
    }
    Buffer buffer;
    bool isStored = true;
    while (isStored && file) {
        file.read(buffer.data(), buffer.size());
        // The last read comes up short and ends the loop, but its bytes are still written here. An
        // empty file passes once with a count of 0.
        isStored = zipWriteInFileInZip(archive, buffer.data(), static_cast<unsigned>(file.gcount())) == ZIP_OK;
    }
    // Closing stands first so that the entry is closed also after a failed write. Reaching the end
    // sets the stream's fail state, so only bad() tells of a read error.
    return zipCloseFileInZip(archive) == ZIP_OK && isStored && !file.bad();
}

// The archive's present entry. The info may be used only when isValid is true, as it is left unset
// otherwise.
struct Entry {
    unz_file_info info;
    std::string name;
    bool isValid;

    // A zip header holds the length of a name in 16 bits, so 65535 bytes and the terminator always
    // fit.
    explicit Entry(unzFile archive) : name(UINT16_MAX + 1, '\0') {
        isValid = unzGetCurrentFileInfo(archive, &info, name.data(), name.size(), nullptr, 0, nullptr, 0) == UNZ_OK;
        name.resize(std::strlen(name.c_str()));
    }

    // Makes a relative path of the name: "/a\b/c.txt" gives a/b/c.txt, since the empty part before
    // the first slash adds nothing.
    fs::path path() const {
        std::vector<std::string> parts;
        boost::split(parts, name, boost::is_any_of(SEPARATORS));
        fs::path result;
        for (std::string const& part : parts) result /= part;
        return result;
    }
    bool isDirectory() const { return !name.empty() && std::strchr(SEPARATORS, name.back()) != nullptr; }
};

// Calls visit for every entry; false when the archive cannot be read to its end.
template <typename Visit>
bool forEachEntry(fs::path const& path, Visit visit) {
    boost::system::error_code error;
    if (!fs::is_regular_file(path, error)) return false;
    const std::unique_ptr<void, int (*)(unzFile)> archive(unzOpen64(path.c_str()), unzClose);
    if (!archive) return false;
    int status = UNZ_OK;
    // Opening already stands at the first entry, so visit runs once before any status is known.
    // Callbacks must therefore check isValid themselves, and they cannot stop the walk.
    for (; status == UNZ_OK; status = unzGoToNextFile(archive.get())) visit(archive.get(), Entry(archive.get()));
    return status == UNZ_END_OF_LIST_OF_FILE;
}

// Hands the content of the archive's present entry to a receiver. False unless all of it was read and taken.
template <typename Receive>
bool read(unzFile archive, Entry const& entry, Receive receive) {
    if (unzOpenCurrentFile(archive) != UNZ_OK) return false;
    Buffer buffer;
    std::uint64_t size = 0;
    int count = 0;
    bool isTaken = true;
    while (isTaken && (count = unzReadCurrentFile(archive, buffer.data(), buffer.size())) > 0) {
        isTaken = receive(buffer.data(), count);
        size += static_cast<std::uint64_t>(count);
    }
    const bool isIntact = unzCloseCurrentFile(archive) == UNZ_OK;  // compares the check value
    // A negative count is a read error. The check value is compared only after reading to the end,
    // so the size has to reveal content that stops early.
    return isIntact && isTaken && count == 0 && size == entry.info.uncompressed_size;
}

// The library does not notice every failed write.
bool isIntact(fs::path const& path) {
    bool isRead = true;
    const bool isComplete = forEachEntry(path, [&isRead](unzFile archive, Entry const& entry) {
        const auto ignore = [](char const*, int) { return true; };
        // Once something has failed, isRead stays false and the remaining entries are skipped
        // without reading.
        isRead = isRead && entry.isValid && read(archive, entry, ignore);
    });
    return isComplete && isRead;
}

bool extract(unzFile archive, Entry const& entry, fs::path const& directory) {
    const fs::path path = entry.path();
    errno = 0;
    // Refuses a name with ".." as a whole part, which could lead out of the directory, but takes
    // "a..b". errno stays 0, as the system has no part in this.
    if (!entry.isValid || std::find(path.begin(), path.end(), "..") != path.end()) return false;
    const fs::path target = directory / path;
    boost::system::error_code error;
    // An archive need not have entries for its directories, so the parent of a file is created
    // too.
    fs::create_directories(entry.isDirectory() ? target : target.parent_path(), error);
    errno = error.value();
    if (error || entry.isDirectory()) return !error;

    std::ofstream file(target.string(), std::ios::binary);
    const auto write = [&file](char const* data, int count) { return static_cast<bool>(file.write(data, count)); };
    const bool isRead = file && read(archive, entry, write);
    file.close();
    // Saved before remove() can change errno. When the file was written well but the entry is
    // damaged, the reason is 0.
    const int reason = file ? 0 : errno;
    const bool isWhole = isRead && file;
    if (!isWhole) fs::remove(target, error);
    errno = reason;
    return isWhole;
}

}  // namespace

// The paths are relative to the directory: "a/b.txt" for out/a/b.txt under out. Empty directories
// leave no trace, and a link to a regular file counts as a file.
std::vector<std::string> filesUnder(fs::path const& directory) {
    std::vector<std::string> files;
    for (fs::directory_entry const& entry : fs::recursive_directory_iterator(directory)) {
        if (fs::is_regular_file(entry.status())) files.push_back(entry.path().lexically_relative(directory).string());
    }
    return files;
}

bool QELEZip::qelCompress(fs::path& directory, fs::path& archive, QELEFileReplacement::Condition const& condition) {
    if (archive.empty() || !fs::is_directory(directory)) return false;
    // Listed before the replacement creates its new file, which would otherwise be packed into
    // itself when the archive lies in this directory.
    const std::vector<std::string> files = filesUnder(directory);
    if (files.empty()) return false;
    QELEFileReplacement replacement(archive);
    if (replacement.newFile().empty()) return false;
    const zipFile zip = zipOpen64(replacement.newFile().c_str(), APPEND_STATUS_CREATE);
    if (zip == nullptr) return false;
    const bool isStored = std::all_of(files.begin(), files.end(),
                                      [&](std::string const& file) { return store(zip, directory / file, file); });
    // Closes the archive in either case, since zipClose() comes first. On return the replacement
    // deletes the unfinished file.
    if (zipClose(zip, nullptr) != ZIP_OK || !isStored) return false;
    // A damaged archive sets no errno of its own, so this is the reason that remains when
    // isIntact() fails.
    errno = EIO;
    return isIntact(replacement.newFile()) && replacement.commit(condition);
}

bool QELEZip::qelUncompress(fs::path& archive, fs::path& directory) {
    if (directory.empty()) return false;
    bool isExtracted = true;
    int error = 0;
    const bool isComplete = forEachEntry(archive, [&](unzFile zip, Entry const& entry) {
        // extract() stands before the && so that one failed entry doesn't keep the later ones from
        // being unpacked. What was extracted stays, even when the result is false.
        isExtracted = extract(zip, entry, directory) && isExtracted;
        // Keeps the first reason, as extract() sets errno anew for each entry.
        if (error == 0) error = errno;
    });
    errno = error;
    return isComplete && isExtracted;
}

void QELEZip::getPathsInZip(fs::path& archive, std::vector<std::string>& paths) {
    // Appends to the list without clearing it. The result is dropped, so a damaged archive gives
    // the paths up to the damage.
    forEachEntry(archive, [&](unzFile, Entry const& entry) {
        if (entry.isValid) paths.push_back(entry.path().string());
    });
}
