#pragma once

#include "tests/support/files.h"

// A data root of a test's own. Coefficient files are read once per process, so it has to stand before their first use:
// make it in the test's main fixture or as a static object.
class CoefficientFiles {
  public:
    CoefficientFiles() {
        boost::filesystem::create_directories(root() / "powercfg/kelvra");
        setenv("HUX_DATADIR", root().c_str(), 1);
    }

    // Writes the file of a class; the text holds its tables.
    CoefficientFiles& write(std::string const& className, std::string const& tables) {
        writeFile(root() / "powercfg/kelvra" / (className + ".cfg"), className + " = {\n" + tables + "};\n");
        return *this;
    }

    boost::filesystem::path const& root() const { return m_directory.path(); }

  private:
    const TemporaryDirectory m_directory;
};
