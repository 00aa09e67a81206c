#include "engine/project/project.h"

#include <boost/filesystem/operations.hpp>
#include <cerrno>

#include "engine/core/book.h"
#include "engine/files/failure.h"
#include "engine/files/xml_read_write.h"
#include "engine/files/zip.h"
#include "engine/project/version.h"

namespace fs = boost::filesystem;

namespace {

bool isProjectFile(fs::path const& path, std::string& message) {
    if (path.extension() == ".qel") return true;
    message = path.string() + ": the name of a project ends in .qel";
    return false;
}

boost::system::error_code removeDirectory(fs::path const& directory) {
    boost::system::error_code error;
    if (!directory.empty()) fs::remove_all(directory, error);
    return error;
}

// To the nanosecond, which boost::filesystem does not give. NO_FILE when there is none.
constexpr auto NO_FILE = std::filesystem::file_time_type::min();
std::filesystem::file_time_type stampOf(fs::path const& file) {
    std::error_code error;
    return std::filesystem::last_write_time(file.c_str(), error);
}

void writeMarker(fs::path const& stagingDirectory) {
    boost::property_tree::ptree tree;
    tree.put("QEL.PROJECT", "prj01_27");
    QELEXmlReadWrite xml((stagingDirectory / "qel.xml").string());
    xml.setXmlTree(tree);
    xml.writeXml();
}

}  // namespace

QELEPrjMgr& QELEPrjMgr::getGlobal() {
    static QELEPrjMgr manager;
    return manager;
}

bool QELEProject::newProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    if (!isProjectFile(path, message)) return false;
    m_stagingDirectory = createStagingDirectory();
    m_path = path;
    return true;
}

bool QELEProject::openProject(std::string& message, std::string const& path) {
    const std::lock_guard lock(m_mutex);
    if (!isProjectFile(path, message)) return false;
    fs::path file = path;
    fs::path directory;
    try {
        const auto stamp = stampOf(file);
        directory = createStagingDirectory();
        QELEVersion version(directory);
        const bool isUnpacked = QELEZip().qelUncompress(file, directory);
        const int error = errno;
        if (isUnpacked && version.parse()) {
            // The former project ends here. Until the values are in the workbook it belongs to no file.
            reset();
            QELEBookMgr::getGlobal().closeProject();
            message = version.apply();
            m_path = m_stampedPath = file;
            m_stamp = stamp;
            m_stagingDirectory = directory;
            return true;
        }
        message = error != 0 ? describeFailure(directory, error) : describeRefusal(path, "damaged, or no project");
    } catch (std::exception const& error) {
        message = path + ": " + describeFailure(error);
    }
    removeDirectory(directory);
    return false;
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
        message = reason + ". Save the project under a new name.";
        return false;
    };
    const auto isOurs = [&] {
        const auto stamp = stampOf(path);
        if (path != m_stampedPath || stamp == NO_FILE || stamp == m_stamp) return true;
        return refuse(path.string() + ": .qel file changed by another instance after opening it");
    };
    if (!isOurs()) return false;
    if (stampOf(path) != NO_FILE && !fs::exists(m_stagingDirectory)) {
        return refuse(describeFailure(m_stagingDirectory, ENOENT));
    }
    QELEVersion(m_stagingDirectory).write();
    writeMarker(m_stagingDirectory);
    std::filesystem::file_time_type stamp;
    const auto canReplace = [&](fs::path const& newFile) {
        stamp = stampOf(newFile);  // afterwards, the file at the path may be another engine's
        return isOurs();
    };
    if (!QELEZip().qelCompress(m_stagingDirectory, path, canReplace)) {
        const int error = errno;
        return isOurs() && refuse(describeFailure(path, error));
    }
    m_stamp = stamp;
    m_path = m_stampedPath = path;
    return true;
}

bool QELEProject::closeProject(std::string& message) {
    const std::lock_guard lock(m_mutex);
    const boost::system::error_code error = removeDirectory(m_stagingDirectory);
    if (error) message = describeFailure(m_stagingDirectory, error.value());
    reset();
    return !error;
}

void QELEProject::reset() {
    m_path.clear();
    m_stagingDirectory.clear();
    m_stampedPath.clear();
}

fs::path QELEProject::createStagingDirectory() {
    const fs::path parent = fs::current_path() / ".Qel";
    fs::create_directories(parent);
    fs::path directory;
    do {
        directory = parent / ("qel" + std::to_string(m_stagingNumbers()));
    } while (!fs::create_directory(directory));
    return directory;
}
