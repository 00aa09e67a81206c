#pragma once

#include <boost/filesystem/path.hpp>
#include <string>
#include <vector>

#include "engine/files/file_replacement.h"

// The regular files of a directory tree, each by its path below the directory.
std::vector<std::string> filesUnder(boost::filesystem::path const& directory);

// A directory tree as one ZIP archive and back. On failure errno tells why the target cannot be written; it is 0 when
// an archive cannot be read.
class QELEZip {
  public:
    // Replaces the archive only when every file of the directory is stored, and the condition holds.
    bool qelCompress(boost::filesystem::path& directory, boost::filesystem::path& archive,
                     QELEFileReplacement::Condition const& condition = {});
    // True when every entry is extracted whole; the others leave no file. No entry lands outside the directory.
    bool qelUncompress(boost::filesystem::path& archive, boost::filesystem::path& directory);
    void getPathsInZip(boost::filesystem::path& archive, std::vector<std::string>& paths);
};
