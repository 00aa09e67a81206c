#pragma once

#include <string>

// Reads files of other tools into the current book. The caller calculates afterwards. A file that is no XML throws
// before anything has changed.
class QELEXmlImport {
  public:
    std::string className() const { return "QELEXmlImport"; }

    // Why the last file was refused, or what a successful import had to replace or leave out. Mostly there is nothing
    // to say.
    std::string const& getMessage() const { return m_message; }

    // An export of ZAM, the earlier spreadsheet: the device, its voltages and temperature, and all blocks. False for
    // any other file, and for a device that the catalogue lacks.
    bool isZamFile(std::string const& path);
    bool importZamFile(std::string path, bool unused);
    // A power report of the compiler for the array or for the network. False for any other file, and when the device
    // has no such block.
    bool importBlockXmlFile(std::string path);

  private:
    std::string m_message;
};
