#include "engine/project/project.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <boost/filesystem/operations.hpp>
#include <cerrno>
#include <functional>
#include <random>

#include "engine/core/book.h"
#include "engine/files/failure.h"
#include "engine/files/xml_read_write.h"
#include "engine/files/zip.h"
#include "engine/project/version.h"

namespace fs = boost::filesystem;

namespace {

bool isProjectFile(fs::path const& path, std::string& message) {
    if (path.extension() == ".qel") return true;
    message = describeFailure(path, "the name of a project ends in .qel");
    return false;
}

fs::filesystem_error failureOf(fs::path const& directory, int error) {
    return {"staging directory", directory, {error, boost::system::system_category()}};
}

boost::system::error_code removeDirectory(fs::path const& directory) {
    boost::system::error_code error;
    if (!directory.empty()) fs::remove_all(directory, error);
    return error;
}

using Fill = std::function<void(fs::path const& directory)>;

fs::path createDirectory(fs::path const& parent, mode_t mode, Fill const& fill) {
    std::random_device number;
    const auto newName = [&] { return parent / ("qel" + std::to_string(number())); };
    fs::path directory = newName();
    while (mkdir(directory.c_str(), mode) != 0) {
        if (errno != EEXIST) throw failureOf(parent, errno);
        directory = newName();
    }
    try {
        fill(directory);
    } catch (...) {
        removeDirectory(directory);
        throw;
    }
    return directory;
}

// The first directory that works out. When none does, the first reason counts.
fs::path firstOf(std::initializer_list<std::function<fs::path()>> const& attempts) {
    std::exception_ptr reason;
    for (auto const& attempt : attempts) {
        try {
            return attempt();
        } catch (std::exception const&) {
            if (!reason) reason = std::current_exception();
        }
    }
    std::rethrow_exception(reason);
}

// A new staging directory with its content: under the current directory or, where that fails, in the system's temporary
// one, for nobody else to read.
fs::path createStagingDirectory(Fill const& fill) {
    const auto underCurrent = [&] {
        const fs::path parent = fs::current_path() / ".Qel";
        fs::create_directories(parent);
        return createDirectory(parent, 0777, fill);
    };
    const auto inTemporary = [&] { return createDirectory(fs::temp_directory_path(), 0700, fill); };
    return firstOf({underCurrent, inTemporary});
}

// To the nanosecond, which boost::filesystem does not give. NO_FILE when there is none.
constexpr auto NO_FILE = std::filesystem::file_time_type::min();
std::filesystem::file_time_type stampOf(fs::path const& file) {
    std::error_code error;
    return std::filesystem::last_write_time(file.c_str(), error);
}

void write(fs::path const& stagingDirectory) {
    QELEVersion(stagingDirectory).write();
    boost::property_tree::ptree tree;
    tree.put("QEL.PROJECT", "prj01_27");
    QELEXmlReadWrite xml((stagingDirectory / "qel.xml").string());
    xml.setXmlTree(tree);
    xml.writeXml();
}

// False when the archive cannot be read. A directory that cannot be written is an error.
bool unpack(fs::path archive, fs::path directory) {
    const bool isUnpacked = QELEZip().qelUncompress(archive, directory);
    if (!isUnpacked && errno != 0) throw failureOf(directory, errno);
    return isUnpacked;
}

// All of them or, when one cannot be read, none.
bool copyFiles(fs::path from, fs::path to) try {
    fs::path archive = to / fs::unique_path();
    const bool isCopied = QELEZip().qelCompress(from, archive) && QELEZip().qelUncompress(archive, to);
    fs::remove(archive);
    return isCopied;
} catch (fs::filesystem_error const&) {
    return false;
}

}  // namespace

QELEPrjMgr& QELEPrjMgr::getGlobal() {
    static QELEPrjMgr manager;
    return manager;
}

bool QELEProject::newProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    if (!isProjectFile(path, message)) return false;
    const fs::path directory = createStagingDirectory([](fs::path const&) {});
    reset();
    m_stagingDirectory = directory;
    m_path = path;
    return true;
}

bool QELEProject::openProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    if (!isProjectFile(path, message)) return false;
    try {
        const auto stamp = stampOf(path);
        QELEVersion version{fs::path()};
        const fs::path directory = createStagingDirectory([&](fs::path const& directory) {
            version = QELEVersion(directory);
            if (!unpack(path, directory) || !version.parse()) throw std::runtime_error("damaged, or no project");
        });
        // The former project ends here. Until the values are in the workbook it belongs to no file.
        reset();
        m_stagingDirectory = directory;
        QELEBookMgr::getGlobal().closeProject();
        message = version.apply();
        remember(path, stamp);
        return true;
    } catch (std::exception const& error) {
        message = describeRefusal(path, describeFailure(error));
        return false;
    }
}

bool QELEProject::saveProject(std::string& message) {
    const std::lock_guard lock(m_mutex);
    return save(message, m_path);
}

bool QELEProject::saveAsProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    return isProjectFile(path, message) && save(message, path);
}

bool QELEProject::save(std::string& message, fs::path path) {
    if (!isOpen()) {
        message = "No project is open";
        return false;
    }
    const auto refuse = [&message](std::string const& reason) {
        message = reason + ". Save the project in another folder or under a new name.";
        return false;
    };
    const auto isOurs = [&] {
        const auto stamp = stampOf(path);
        if (path != m_stampedPath || stamp == NO_FILE || stamp == m_stamp) return true;
        return refuse(path.string() + ": .qel file changed by another instance after opening it");
    };
    if (!isOurs()) return false;
    updateStagingDirectory();
    if (const std::string files = missingFiles(m_stagingDirectory); !files.empty()) {
        message = "Lost with the working folder: " + files;
        if (stampOf(path) != NO_FILE) return refuse(message);
    }
    std::filesystem::file_time_type stamp;
    const auto canReplace = [&](fs::path const& newFile) {
        stamp = stampOf(newFile);  // afterwards, the file at the path may be another engine's
        return isOurs();
    };
    if (!QELEZip().qelCompress(m_stagingDirectory, path, canReplace)) {
        const int error = errno;
        return isOurs() && refuse(describeFailure(path, error));
    }
    remember(path, stamp);
    return true;
}

// Writes the workbook there. A directory that is damaged or cannot be written gives way to a new one, which takes over
// the other files or, when they cannot be read, those of the project file.
void QELEProject::updateStagingDirectory() {
    const auto update = [&] {
        const bool isThere = fs::is_directory(m_stagingDirectory);
        if (!isThere || !missingFiles(m_stagingDirectory).empty()) throw failureOf(m_stagingDirectory, ENOENT);
        write(m_stagingDirectory);
        return m_stagingDirectory;
    };
    bool isCopied = false;
    const auto replace = [&] {
        return createStagingDirectory([&](fs::path const& directory) {
            isCopied = copyFiles(m_stagingDirectory, directory);
            const bool isWhole = isCopied && missingFiles(directory).empty();
            const bool isOurs = stampOf(m_stampedPath) == m_stamp;  // not another engine's by now
            if (!isWhole && isOurs) unpack(m_stampedPath, directory);
            write(directory);
        });
    };
    const fs::path directory = firstOf({update, replace});
    if (directory == m_stagingDirectory) return;
    if (isCopied || missingFiles(directory).empty()) removeDirectory(m_stagingDirectory);
    m_stagingDirectory = directory;
}

std::string QELEProject::missingFiles(fs::path const& directory) const {
    std::string files;
    for (std::string const& file : m_files) {
        if (faccessat(AT_FDCWD, (directory / file).c_str(), R_OK, AT_EACCESS) == 0) continue;
        files += (files.empty() ? "" : ", ") + file;
    }
    return files;
}

void QELEProject::remember(fs::path const& file, std::filesystem::file_time_type stamp) {
    m_path = m_stampedPath = file;
    m_stamp = stamp;
    m_files.clear();
    QELEZip().getPathsInZip(m_path, m_files);
}

bool QELEProject::closeProject(std::string& message) {
    const std::lock_guard lock(m_mutex);
    const fs::path directory = m_stagingDirectory;
    const boost::system::error_code error = reset();
    if (error) message = describeFailure(directory, error.value());
    return !error;
}

boost::system::error_code QELEProject::reset() {
    const boost::system::error_code error = removeDirectory(m_stagingDirectory);
    m_path.clear();
    m_stagingDirectory.clear();
    m_stampedPath.clear();
    m_files.clear();
    return error;
}
