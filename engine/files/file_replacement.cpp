#include "engine/files/file_replacement.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <boost/filesystem/operations.hpp>
#include <cerrno>
#include <cstdio>
#include <fstream>
#include <tuple>

namespace fs = boost::filesystem;

namespace {

constexpr int MOST_LINKS = 40;

// The file that a link stands for, whether or not it exists.
fs::path followLinks(fs::path file) {
    if (file.is_relative()) file = fs::absolute(file);  // which fails without a working folder
    boost::system::error_code error;
    for (int links = 0; links < MOST_LINKS && fs::is_symlink(fs::symlink_status(file, error)); ++links) {
        file = fs::absolute(fs::read_symlink(file), file.parent_path());
    }
    return file;
}

// A new name in a directory reaches the disk only with the directory; not every file system can be asked for that.
void syncDirectory(fs::path const& directory) {
    const int descriptor = open(directory.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return;
    fsync(descriptor);
    close(descriptor);
}

// Leaves the new file to those who could use the old one, as far as this user may give it away.
bool inheritAccess(int descriptor, struct stat const& oldFile) {
    if (fchown(descriptor, oldFile.st_uid, oldFile.st_gid) != 0) std::ignore = fchown(descriptor, -1, oldFile.st_gid);
    struct stat newFile;
    if (fstat(descriptor, &newFile) != 0) return false;
    // a file system without modes gives every file the same and refuses to set one
    return newFile.st_mode == oldFile.st_mode || fchmod(descriptor, oldFile.st_mode & 07777) == 0;
}

}  // namespace

QELEFileReplacement::QELEFileReplacement(fs::path const& target) : m_target(followLinks(target)) {
    boost::system::error_code error;
    const fs::file_status status = fs::status(m_target, error);
    if (status.type() != fs::file_not_found) {
        errno = error ? error.value() : fs::is_directory(status) ? EISDIR : EEXIST;
        if (!fs::is_regular_file(status) || faccessat(AT_FDCWD, m_target.c_str(), W_OK, AT_EACCESS) != 0) return;
    }
    const fs::path newFile = m_target.parent_path() / fs::unique_path(".qel-%%%%-%%%%-%%%%-%%%%.tmp");
    m_descriptor = open(newFile.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (m_descriptor >= 0) m_newFile = newFile;
}

QELEFileReplacement::~QELEFileReplacement() {
    if (m_descriptor >= 0) close(m_descriptor);
    if (!m_newFile.empty()) unlink(m_newFile.c_str());
}

bool QELEFileReplacement::commit(Condition const& condition) {
    if (m_newFile.empty()) return false;
    struct stat oldFile;
    const bool isAccessible = stat(m_target.c_str(), &oldFile) != 0 || inheritAccess(m_descriptor, oldFile);
    const bool isOnDisk = fsync(m_descriptor) == 0;
    const bool isClosed = close(m_descriptor) == 0;
    m_descriptor = -1;
    if (!isAccessible || !isOnDisk || !isClosed || (condition && !condition(m_newFile))) return false;
    if (std::rename(m_newFile.c_str(), m_target.c_str()) != 0) return false;
    m_newFile.clear();
    syncDirectory(m_target.parent_path());
    return true;
}

bool replaceFile(fs::path const& target, std::string_view content) {
    QELEFileReplacement replacement(target);
    if (replacement.newFile().empty()) return false;
    std::ofstream file(replacement.newFile().string(), std::ios::binary);
    file << content;
    file.close();
    return file && replacement.commit();
}

std::optional<std::string> readWholeFile(fs::path const& path) {
    std::ifstream file(path.string(), std::ios::binary);
    std::string content;
    std::array<char, 8192> buffer;
    do {
        file.read(buffer.data(), buffer.size());
        content.append(buffer.data(), static_cast<std::size_t>(file.gcount()));
    } while (file);
    if (!file.eof()) return std::nullopt;
    return content;
}
