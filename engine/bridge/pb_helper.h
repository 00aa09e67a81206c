#pragma once

#include <string>

namespace google::protobuf {
class Message;
}

// Translates between the workbook and the front end's messages.
class QELEPBHelper {
  public:
    static QELEPBHelper& getGlobal();

    // Writes a message to name.json in the current directory, with the local time in front of the name if wanted.
    // Returns the name of the file, or "Error: NoFileCreated".
    std::string dumpJsonFromPB(google::protobuf::Message const* message, std::string const& name, bool timePrefix);
};
