#pragma once

#include <string>
#include <vector>

#include "platform/protocol.pb.h"

// The demonstration engine: answers the front end in its test mode with a small book of its own, without a device, a
// project or the workbook. Each operation turns the request in the message into the reply.
class QELEUnitTestHelper {
  public:
    static void initTempTestTables();

    static void handleNewProject(QelHandshakeData* data);
    static void handleOpenProject(QelHandshakeData* data);
    static void handleSaveProject(QelHandshakeData* data);
    static void handleSaveAsProject(QelHandshakeData* data);
    static void handleCloseProject(QelHandshakeData* data);
    static void handleImportXml(QelHandshakeData* data);
    static void handleImportZam(QelHandshakeData* data);
    static void handleExportXml(QelHandshakeData* data);
    static void handleDeviceChange(QelHandshakeData* data);
    static void handleRecalculate(QelHandshakeData* data);
    static void handleButtonClick(QelHandshakeData* data);

    static void absorbGuiToEngineData(QelHandshakeData* data);
    static void clearEngineToGuiData(QelHandshakeData* data);
    static void populateOutgoingProtobuf(QelHandshakeData* data);
    static unsigned getQelHandshakeDataSize(QelHandshakeData* data);  // fills in the whole demonstration book

    static void addIntColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addFloatColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addStringColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addBoolColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addStringDropDownColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addIntDropDownColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addFloatDropDownColumn(GenericTreeTableHeaderData* header, int index, std::string const& title);
    static void addRow(GenericTreeTableModelData* model, std::string const& text, float number);
    static void addRow(GenericTreeTableModelData* model, float number);
    static void createTable(GenericTreeTablesData* tables, std::string const& name, int rows, int columns);
    static void createTabTable(GenericTreeTablesTabData* tab, std::string const& title, int rows, int columns);
    static int search(std::vector<int> const& values, int value);  // -1 when there is none
};
