#pragma once

#include <boost/filesystem/path.hpp>
#include <exception>
#include <string>

// What to tell of a file that cannot be read or written: which one, and why in the system's words. The error is a value
// of errno.
std::string describeFailure(boost::filesystem::path const& file, int error);
std::string describeFailure(std::exception const& error);
