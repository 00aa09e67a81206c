#pragma once

#include <string>

// The text of an XML file in UTF-8, whatever program wrote it. Its byte order mark or its declaration tells the
// encoding. Throws an XML error for an encoding that the system doesn't know, and for a text that is not in its own.
std::string toUtf8(std::string const& xml);
