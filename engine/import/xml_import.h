#pragma once

#include <string>

// Reads files of other tools into the current book. No importer is built in yet: every file is refused.
class QELEXmlImport {
  public:
    bool importZamFile(std::string path, bool unused);  // a spreadsheet export
    bool importBlockXmlFile(std::string path);          // a compiler's power report
};
