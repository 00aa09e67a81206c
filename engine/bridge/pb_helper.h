#pragma once

#include <string>

#include "platform/protocol.pb.h"

// Carries the workbook into replies and the front end's edits into the workbook.
class QELEPBHelper {
  public:
    static QELEPBHelper& getGlobal();

    std::string className() const { return "QELEPBHelper"; }
    void setProjectSaved(bool saved) { m_projectSaved = saved; }

    // Rebuilds the message as a reply: the status, and the whole book or only the changed cells.
    bool populate(QelHandshakeData* data);
    bool populate(QelStatusData* status);
    bool populate(QelBookBundleData* book);
    bool populate(QelBookPacketData* packet);

    // Stores the edits of a request. Stops at the first one that has no place in the workbook.
    bool absorb(QelHandshakeData const* data);
    bool absorb(QelBookPacketData const& packet);

    // Writes a message to name.json in the current directory, with the local time in front of the name if wanted.
    // Returns the name of the file, or "Error: NoFileCreated".
    std::string dumpJsonFromPB(google::protobuf::Message const* message, std::string const& name, bool timePrefix);

  private:
    QELEPBHelper() = default;

    bool m_projectSaved = true;
};
