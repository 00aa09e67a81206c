#pragma once

#include <boost/algorithm/string/replace.hpp>
#include <regex>

#include "tests/support/files.h"

// A data root of a test's own. Coefficient files are read once per process, so it has to stand before their first use:
// make it in the test's main fixture or as a static object.
class CoefficientFiles {
  public:
    // Files that the test does not write are taken from the other root.
    explicit CoefficientFiles(std::string const& otherRoot = {})
        : m_roots("HUX_DATADIR", root().string() + ":" + otherRoot) {
        boost::filesystem::create_directories(root() / "powercfg/kelvra");
    }

    // Writes the file of a class; the text holds its tables.
    CoefficientFiles& write(std::string const& className, std::string const& tables) {
        writeFile(root() / "powercfg/kelvra" / (className + ".cfg"), className + " = {\n" + tables + "};\n");
        return *this;
    }

    boost::filesystem::path const& root() const { return m_directory.path(); }

  private:
    const TemporaryDirectory m_directory;
    const EnvironmentVariable m_roots;
};

// The sample data with other texts in the file of a class, while this lives. Between words stands one blank, however
// the file aligns them.
template <typename Data>
class ChangedCoefficients {
  public:
    explicit ChangedCoefficients(std::initializer_list<std::pair<char const*, char const*>> changes) {
        const std::string file = "powercfg/kelvra/" + Data::getGlobal().className() + ".cfg";
        std::string text = std::regex_replace(readFile(m_sampleData + "/" + file), std::regex(" +"), " ");
        for (auto const& [from, to] : changes) boost::replace_all(text, from, to);
        writeFile(m_directory / file, text);
        read(m_directory.path().string() + ":" + m_sampleData);
    }
    ~ChangedCoefficients() { read(m_sampleData); }
    ChangedCoefficients(ChangedCoefficients const&) = delete;
    ChangedCoefficients& operator=(ChangedCoefficients const&) = delete;

  private:
    static void read(std::string const& roots) {
        setenv("HUX_DATADIR", roots.c_str(), 1);
        Data::getMutableGlobal().reset();
    }

    const TemporaryDirectory m_directory;
    const std::string m_sampleData = std::getenv("HUX_DATADIR");
};
