/*
 * Builds messages of the form "path: reason" for failed file operations. An errno value or a
 * filesystem exception is first turned into the system's text, while other exceptions speak for
 * themselves through what().
 */
#include "engine/files/failure.h"

#include <fcntl.h>
#include <unistd.h>

#include <boost/filesystem/exception.hpp>
#include <cerrno>
#include <system_error>

namespace fs = boost::filesystem;

std::string describeFailure(fs::path const& file, int error) {
    return describeFailure(file, std::generic_category().message(error));
}

std::string describeFailure(fs::path const& file, std::string const& reason) {
    return file.empty() ? "No path was given" : file.string() + ": " + reason;
}

std::string describeFailure(std::exception const& error) {
    auto const* ofFile = dynamic_cast<fs::filesystem_error const*>(&error);
    if (!ofFile) return error.what();
    const bool hasPath = !ofFile->path1().empty();  // none where the system was asked for the working folder
    return describeFailure(hasPath ? ofFile->path1() : "The working folder", ofFile->code().value());
}

std::string describeRefusal(std::string const& file, std::string const& reason) {
    // without opening it: a named pipe would wait for a writer
    const bool isReadable = faccessat(AT_FDCWD, file.c_str(), R_OK, AT_EACCESS) == 0;
    // errno still holds what faccessat() left, so no call may come between the two. A readable
    // file gets the given reason instead.
    return isReadable ? describeFailure(file, reason) : describeFailure(file, errno);
}
