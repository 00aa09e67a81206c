#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/protocol.pb.h"

// The front end's native peer: runs the operation of each request and keeps the reply until it is fetched. One caller
// at a time.
class QELEGuiInterface {
  public:
    using StringVector = std::vector<std::string>;

    QELEGuiInterface();

    // Answers a request; returns the size of the reply. An empty request leaves the former reply in place.
    unsigned getQelHandshakeDataSize(unsigned char const* request, int length, bool unitTest, bool dumpJson);
    void getQelHandshakeDataByteArray(unsigned char* buffer, int length) const;

    void resetDeviceSelectionDropDowns();
    void getDeviceSelectionDropDownsList(StringVector& names);
    int getDeviceSelectionDropDownValues(int index, StringVector& values);  // returns the position of the current one
    void setDeviceSelectionDropDownCurrentValue(int index, std::string const& value);
    std::string getSelectedDeviceName();

    std::string getProjectPath() const;
    std::string getProjectFileName() const;
    std::string getProjectName() const;

  private:
    void runOperation(QelOperationData const& operation);
    void runDemonstration(int operation);

    using Step = std::function<bool(std::string& message)>;  // returns whether it succeeded
    struct Outcome;
    void newProject(std::string const& path, std::string const& zamFile);
    void openProject(std::string const& path);
    // The reply to what has changed the project by now, whatever a formula throws. The operation is part of the
    // dialog's text.
    void finishProject(char const* title, char const* operation, Outcome const& outcome);
    void saveProject(char const* title, char const* operation, std::string const& path, Step const& save);
    void closeProject();
    void importXml(std::string const& path);

    void absorbEdits();
    enum class Calculation { Full, Incremental };
    void calculate(Calculation calculation);
    void replyWithResults(Calculation calculation);
    void replyWithWorkbook();
    void addDialog(char const* title, std::string const& message);
    void dump(char const* name, int line) const;

    QelHandshakeData m_handshakeData;  // the request, then the reply
};
