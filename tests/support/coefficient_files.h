#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// A data root of a test's own. Coefficient files are read once per process, so it has to stand before their first use:
// make it in the test's main fixture or as a static object.
class CoefficientFiles {
  public:
    CoefficientFiles() {
        std::string name = (std::filesystem::temp_directory_path() / "qel-data-XXXXXX").string();
        m_root = ::mkdtemp(name.data());
        std::filesystem::create_directories(m_root / "powercfg/kelvra");
        ::setenv("HUX_DATADIR", m_root.c_str(), 1);
    }
    ~CoefficientFiles() { std::filesystem::remove_all(m_root); }
    CoefficientFiles(CoefficientFiles const&) = delete;
    CoefficientFiles& operator=(CoefficientFiles const&) = delete;

    // Writes the file of a class; the text holds its tables.
    CoefficientFiles& write(std::string const& className, std::string const& tables) {
        std::ofstream(m_root / "powercfg/kelvra" / (className + ".cfg")) << className << " = {\n" << tables << "};\n";
        return *this;
    }

    std::filesystem::path const& root() const { return m_root; }

  private:
    std::filesystem::path m_root;
};
