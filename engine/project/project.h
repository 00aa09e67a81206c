#pragma once

#include <boost/filesystem/path.hpp>
#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

// The user's saved estimate: one .qel file, an archive of the staging directory on which the engine works while the
// project is open. Operations answer false when they fail, with a message that tells why and what the user can do;
// errors of the file system and of XML files are thrown.
class QELEProject {
  public:
    QELEProject() = default;
    QELEProject(QELEProject const&) = delete;
    QELEProject& operator=(QELEProject const&) = delete;

    bool newProject(std::string& message, std::string const& path);  // the first save writes the file
    // Replaces the workbook. A file that cannot be read changes nothing. A message after success says what was
    // replaced.
    bool openProject(std::string& message, std::string const& path);
    // A message after success names files of the project that could not be saved with the workbook.
    bool saveProject(std::string& message);
    bool saveAsProject(std::string& message, std::string const& path);
    bool closeProject(std::string& message);  // always closes; false when the staging directory could not be deleted

    bool isOpen() const { return !m_path.empty(); }
    bool hasFile() const;  // as it was last read or written here
    std::string getProjectPath() const { return m_path.string(); }
    std::string getProjectFileName() const { return m_path.filename().string(); }
    std::string getProjectName() const { return m_path.stem().string(); }

  private:
    using Stamp = std::filesystem::file_time_type;
    static constexpr Stamp NO_FILE = Stamp::min();

    bool save(std::string& message, boost::filesystem::path path);
    std::vector<std::string> updateStagingDirectory();
    bool isChangedByAnother(boost::filesystem::path const& file) const;
    void remember(boost::filesystem::path const& file, Stamp stamp, std::vector<std::string> const& files);
    boost::system::error_code reset();  // deletes the staging directory

    boost::filesystem::path m_path;
    boost::filesystem::path m_stagingDirectory;
    std::mutex m_mutex;

    // The project file as it was last read or written here.
    Stamp m_stamp = NO_FILE;
    std::vector<std::string> m_files;  // in the archive; of a new project, the workbook
};

// The project of this process.
class QELEPrjMgr : public QELEProject {
  public:
    static QELEPrjMgr& getGlobal();
};
