#include "engine/files/failure.h"

#include <boost/filesystem/exception.hpp>
#include <cerrno>
#include <fstream>
#include <system_error>

namespace fs = boost::filesystem;

std::string describeFailure(fs::path const& file, int error) {
    return file.string() + ": " + std::generic_category().message(error);
}

std::string describeFailure(std::exception const& error) {
    auto const* ofFile = dynamic_cast<fs::filesystem_error const*>(&error);
    if (!ofFile) return error.what();
    const bool hasPath = !ofFile->path1().empty();  // none where the system was asked for the working folder
    return describeFailure(hasPath ? ofFile->path1() : "The working folder", ofFile->code().value());
}

std::string describeRefusal(std::string const& file, std::string const& reason) {
    return std::ifstream(file) ? file + ": " + reason : describeFailure(file, errno);
}
