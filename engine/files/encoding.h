#pragma once

#include <string>

// The text of an XML file in UTF-8, whatever program wrote it. Where the declared encoding doesn't fit, one that does
// is taken: names may then look odd, but they are the same everywhere in the file. Throws an XML error for damaged
// UTF-16.
std::string toUtf8(std::string const& file);
