#pragma once

#include <boost/filesystem/path.hpp>
#include <exception>
#include <string>

// What to tell of a file that cannot be read or written: which one, and why in the system's words. The error is a value
// of errno.
std::string describeFailure(boost::filesystem::path const& file, int error);
std::string describeFailure(boost::filesystem::path const& file, std::string const& reason);
std::string describeFailure(std::exception const& error);
// The same of a file that is not what it should be: the reason given, or why it cannot be read at all.
std::string describeRefusal(std::string const& file, std::string const& reason);

// Runs a step that must not undo the operation around it. Returns what went wrong.
template <typename Step>
std::string attempt(Step step) try {
    step();
    return {};
} catch (std::exception const& error) {
    return describeFailure(error);
}
