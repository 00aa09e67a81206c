#include "engine/project/project.h"

#include <sys/stat.h>

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <boost/filesystem/operations.hpp>
#include <cerrno>
#include <fstream>
#include <functional>
#include <random>

#include "engine/core/book.h"
#include "engine/files/failure.h"
#include "engine/files/file_replacement.h"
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

// A new staging directory with its content: under the current directory or, where that fails, in the system's temporary
// one, for nobody else to read. When neither works out, the first reason counts.
fs::path createStagingDirectory(Fill const& fill) {
    std::exception_ptr reason;
    try {
        const fs::path parent = fs::current_path() / ".Qel";
        fs::create_directories(parent);
        return createDirectory(parent, 0777, fill);
    } catch (std::exception const&) {
        reason = std::current_exception();
    }
    try {
        return createDirectory(fs::temp_directory_path(), 0700, fill);
    } catch (std::exception const&) {
        std::rethrow_exception(reason);
    }
}

// Nothing else is opened: a named pipe would wait for a writer.
bool isFile(fs::path const& path) {
    boost::system::error_code error;
    return fs::is_regular_file(path, error);
}

// To the nanosecond, which boost::filesystem does not give. The lowest one when there is no file.
std::filesystem::file_time_type stampOf(fs::path const& file) {
    std::ifstream opened;  // before that, a network share may answer with an old time
    if (isFile(file)) opened.open(file.string());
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

using Files = std::vector<std::string>;

Files without(Files files, Files const& others) {
    std::erase_if(files, [&](std::string const& file) { return std::count(others.begin(), others.end(), file) > 0; });
    return files;
}

Files unreadable(Files files, fs::path const& directory) {
    std::erase_if(files, [&](std::string const& file) {
        return isFile(directory / file) && readWholeFile(directory / file).has_value();
    });
    return files;
}

std::string describeLost(Files const& files) { return "Lost with the working folder: " + boost::join(files, ", "); }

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
    remember(path, NO_FILE, {QELEVersion::PATH});
    return true;
}

bool QELEProject::openProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    if (!isProjectFile(path, message)) return false;
    try {
        const Stamp stamp = stampOf(path);
        QELEVersion version{fs::path()};
        Files files;
        const fs::path directory = createStagingDirectory([&](fs::path const& directory) {
            version = QELEVersion(directory);
            if (!unpack(path, directory) || !version.parse()) throw std::runtime_error("damaged, or no project");
            files = filesUnder(directory);
        });
        // The former project ends here. Until the values are in the workbook it belongs to no file.
        reset();
        m_stagingDirectory = directory;
        QELEBookMgr::getGlobal().closeProject();
        message = version.apply();
        remember(path, stamp, files);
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
    const std::string changed = path.string() + ": .qel file changed by another instance after opening it";
    if (isChangedByAnother(path)) return refuse(changed);
    const Files lost = updateStagingDirectory();
    if (!lost.empty()) {
        message = describeLost(lost);
        if (stampOf(path) != NO_FILE) return refuse(message);
    }
    Stamp stamp;
    Files files;
    Files missing;  // in the new file, from which the working folder may have been deleted meanwhile
    const auto canReplace = [&](fs::path newFile) {
        stamp = stampOf(newFile);  // afterwards, the file at the path may be another engine's
        QELEZip().getPathsInZip(newFile, files);
        if (files.empty()) return false;  // it cannot be read
        missing = without(without(m_files, lost), files);
        return missing.empty() && !isChangedByAnother(path);
    };
    if (!QELEZip().qelCompress(m_stagingDirectory, path, canReplace)) {
        const int error = errno;
        if (isChangedByAnother(path)) return refuse(changed);
        if (missing.empty()) missing = without(unreadable(m_files, m_stagingDirectory), lost);
        return refuse(missing.empty() ? describeFailure(path, error) : describeLost(missing));
    }
    remember(path, stamp, files);
    return true;
}

// Writes the workbook there. A directory that is damaged or cannot be written gives way to a new one, which takes over
// each file that can be read, and the others as they are in the project file. Returns those that are nowhere.
Files QELEProject::updateStagingDirectory() {
    const fs::path former = m_stagingDirectory;
    Files files = m_files;  // and what else is there
    const std::string writeError = attempt([&] {
        if (fs::is_directory(former)) write(former);
    });
    const std::string listError = attempt([&] {
        for (std::string const& file : without(filesUnder(former), m_files)) files.push_back(file);
    });
    if (writeError.empty() && listError.empty() && unreadable(files, former).empty()) return {};

    bool isTakenOver = listError.empty();
    m_stagingDirectory = createStagingDirectory([&](fs::path const& directory) {
        if (hasFile()) unpack(m_path, directory);
        for (std::string const& file : files) {
            if (!isFile(former / file)) continue;
            const auto content = readWholeFile(former / file);
            if (!content) {
                isTakenOver = false;
                continue;
            }
            fs::create_directories((directory / file).parent_path());
            if (!replaceFile(directory / file, *content)) throw failureOf(directory / file, errno);
        }
        write(directory);
    });
    if (isTakenOver) removeDirectory(former);
    return without(unreadable(m_files, m_stagingDirectory), {QELEVersion::PATH});  // no save does without the workbook
}

bool QELEProject::hasFile() const { return m_stamp != NO_FILE && stampOf(m_path) == m_stamp; }

// A file that is gone is not changed.
bool QELEProject::isChangedByAnother(fs::path const& file) const {
    const Stamp stamp = stampOf(file);
    return file == m_path && m_stamp != NO_FILE && stamp != NO_FILE && stamp != m_stamp;
}

void QELEProject::remember(fs::path const& file, Stamp stamp, Files const& files) {
    m_path = file;
    m_stamp = stamp;
    m_files = files;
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
    m_stagingDirectory.clear();
    remember({}, NO_FILE, {});
    return error;
}
