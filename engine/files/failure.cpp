#include "engine/files/failure.h"

#include <boost/filesystem/exception.hpp>
#include <system_error>

namespace fs = boost::filesystem;

std::string describeFailure(fs::path const& file, int error) {
    return file.string() + ": " + std::generic_category().message(error);
}

std::string describeFailure(std::exception const& error) {
    auto const* ofFile = dynamic_cast<fs::filesystem_error const*>(&error);
    return ofFile ? describeFailure(ofFile->path1(), ofFile->code().value()) : error.what();
}
