/*
 * Gives tests private files and temporary changes to the state of the process, along with small
 * helpers to read, write and count files. The classes make their change in the constructor and
 * undo it in the destructor, so a test that returns early also leaves things as they were. Working
 * directory, environment, limits, signals and user belong to the whole process, so nested objects
 * have to end in reverse order.
 */
#pragma once

#include <sys/resource.h>
#include <unistd.h>

#include <boost/filesystem.hpp>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <optional>
#include <string>

// A directory of the test's own, removed at its end.
class TemporaryDirectory {
  public:
    // Symbolic links are resolved first, so that the path equals what the system reports as the
    // current directory.
    TemporaryDirectory() : m_path(boost::filesystem::canonical(boost::filesystem::temp_directory_path())) {
        m_path /= boost::filesystem::unique_path("qel-test-%%%%-%%%%-%%%%");
        boost::filesystem::create_directory(m_path);
    }
    ~TemporaryDirectory() { boost::filesystem::remove_all(m_path); }
    TemporaryDirectory(TemporaryDirectory const&) = delete;
    TemporaryDirectory& operator=(TemporaryDirectory const&) = delete;

    boost::filesystem::path const& path() const { return m_path; }
    boost::filesystem::path operator/(std::string const& name) const { return m_path / name; }

  private:
    boost::filesystem::path m_path;
};

// The same as the current directory, in which projects are unpacked.
class WorkingDirectory : public TemporaryDirectory {
  public:
    WorkingDirectory() { boost::filesystem::current_path(path()); }
    ~WorkingDirectory() { boost::filesystem::current_path(m_former); }

  private:
    // Initialised before the constructor's body changes directory. The destructor goes back before
    // the base class removes the directory.
    boost::filesystem::path const m_former = boost::filesystem::current_path();
};

// An environment variable has another value while this lives.
class EnvironmentVariable {
  public:
    EnvironmentVariable(char const* name, std::string const& value) : m_name(name) {
        // Copied, because setenv may invalidate the pointer from getenv. An empty optional means
        // the variable did not exist and is to be unset again.
        if (char const* former = std::getenv(name)) m_former = former;
        setenv(name, value.c_str(), 1);
    }
    ~EnvironmentVariable() { m_former ? setenv(m_name, m_former->c_str(), 1) : unsetenv(m_name); }
    EnvironmentVariable(EnvironmentVariable const&) = delete;
    EnvironmentVariable& operator=(EnvironmentVariable const&) = delete;

  private:
    char const* const m_name;
    std::optional<std::string> m_former;
};

// No file can grow beyond the limit while this lives: what a full disk looks like to a program.
class FullDisk {
  public:
    // With the signal ignored, a write beyond the limit fails with an error instead of ending the
    // process.
    explicit FullDisk(rlim_t bytesLeft) : m_formerHandler(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &m_formerLimit);
        // Only the soft limit drops. The hard one stays, as an ordinary process could not raise it
        // again.
        const rlimit limit{bytesLeft, m_formerLimit.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_formerLimit);
        std::signal(SIGXFSZ, m_formerHandler);
    }
    FullDisk(FullDisk const&) = delete;
    FullDisk& operator=(FullDisk const&) = delete;

  private:
    void (*m_formerHandler)(int);
    rlimit m_formerLimit;
};

// The administrator may write everywhere, so a test of permissions runs as somebody else.
class OrdinaryUser {
  public:
    // Only the effective user changes, so the way back to root stays open.
    OrdinaryUser() : m_formerUser(geteuid()) { m_isOrdinary = m_formerUser != 0 || seteuid(65534) == 0; }
    ~OrdinaryUser() {
        if (seteuid(m_formerUser) != 0) std::abort();
    }
    OrdinaryUser(OrdinaryUser const&) = delete;
    OrdinaryUser& operator=(OrdinaryUser const&) = delete;
    bool isOrdinary() const { return m_isOrdinary; }

  private:
    uid_t m_formerUser;
    bool m_isOrdinary;
};

inline std::string readFile(boost::filesystem::path const& path) {
    // A file that cannot be opened reads as an empty string.
    std::ifstream file(path.string(), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

inline void writeFile(boost::filesystem::path const& path, std::string const& content) {
    boost::filesystem::create_directories(path.parent_path());
    std::ofstream(path.string(), std::ios::binary) << content;
}

inline std::size_t fileCount(boost::filesystem::path const& directory) {
    return static_cast<std::size_t>(
        std::distance(boost::filesystem::directory_iterator(directory), boost::filesystem::directory_iterator()));
}
