/*
 * Answers one request at a time from the front end by driving the engine's global managers. A
 * single message, m_handshakeData, carries the traffic both ways: the size call parses the request
 * into it, the operation replaces that with a reply, and the array call then serializes the reply,
 * so the size has to be asked for first. Project operations run their step inside an Outcome,
 * which turns a failure into dialog text, then recalculate, write the workbook and add the dialog
 * last. Edits travel the other way: they are absorbed from the message before the reply overwrites
 * it.
 */
#include "engine/bridge/gui_interface.h"

#include <iostream>
#include <map>
#include <stdexcept>

#include "engine/bridge/pb_helper.h"
#include "engine/bridge/unit_test_helper.h"
#include "engine/core/book.h"
#include "engine/core/calculation_mgr.h"
#include "engine/device/part_selection.h"
#include "engine/files/failure.h"
#include "engine/import/xml_import.h"
#include "engine/project/project.h"
#include "engine/tabs/power_design_tab.h"

using Operation = QelOperationData;

namespace {

// The last argument of a type, or the empty text.
std::string argument(Operation const& operation, Operation::ArgumentType type) {
    std::string value;
    // There is no break on a match, so a repeated type overwrites the value: with two PROJECT_PATH
    // arguments "a" and "b" the result is "b".
    for (auto const& argument : operation.arguments())
        if (argument.type() == type) value = argument.value();
    return value;
}

void countAsUnsaved() {
    // Without an open project there is nothing to save, and the flag keeps its value.
    if (QELEPrjMgr::getGlobal().isOpen()) QELEPBHelper::getGlobal().setProjectSaved(false);
}

// The lists replace what does not fit the choices since they were last fetched.
void fetchLists() {
    // A true result means that the selection changed, which counts as a change of the open
    // project.
    if (QELEPartSelection::getGlobal()->fetchAllLists()) countAsUnsaved();
}

// What a project or an import had, and the selected part does not allow.
std::string takeReplacedVoltages() {
    QELETab* tab = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(QELEEnums::TabType::POWER_DESIGN);
    // The cast gives null both for a missing tab and for a tab of another class; either way there
    // is nothing to report.
    auto* supplies = dynamic_cast<QELEKelvraPowerDesignTab*>(tab);
    return supplies ? supplies->takeReplacedVoltages() : std::string();
}

}  // namespace

// An operation on the project: whether it succeeded, and what the user should know of it.
struct QELEGuiInterface::Outcome {
    // Stays false when the step throws, because the assignment in the constructor is then not
    // reached.
    bool m_succeeded = false;
    std::string m_message;

    // Runs the step at once. The text of an exception replaces whatever the step had written to
    // m_message; without one the step's own message stays, on success too.
    explicit Outcome(Step const& operation) {
        const std::string error = attempt([&] { m_succeeded = operation(m_message); });
        if (!error.empty()) m_message = error;
    }
    // The text of the dialog; none when there is nothing to say.
    std::string describe(std::string const& operation) const {
        // A success may have an empty text, which means no dialog, but a failure has at least its
        // first line. With the operation "open project" and the message "x" the text is "Errors
        // occured during open project operation", a line break and "x".
        if (m_succeeded) return m_message;
        return "Errors occured during " + operation + " operation" + (m_message.empty() ? "" : "\n" + m_message);
    }
};

QELEGuiInterface::QELEGuiInterface() {
    QELEUnitTestHelper::initTempTestTables();
    // A new front end holds nothing yet of a workbook that is still open: its first reply brings the whole book.
    QELECellStateMgr::getGlobal().requestGuiRedraw();
}

unsigned QELEGuiInterface::getQelHandshakeDataSize(unsigned char const* request, int length, bool unitTest,
                                                   bool dumpJson) {
    // Has to come before the parse: ParseFromArray clears the message first, so parsing even zero
    // bytes would wipe the former reply.
    if (length == 0) return 0;
    if (!m_handshakeData.ParseFromArray(request, length)) {
        // A failed parse can leave some fields filled in; clearing keeps a later fetch from
        // handing out fragments of the request as a reply.
        m_handshakeData.Clear();
        throw std::runtime_error("The request is damaged");
    }
    if (dumpJson) dump("GuiToEngineHandshake", 52);
    // A request without an operation is answered with itself, since nothing replaces the parsed
    // message.
    if (m_handshakeData.has_operation()) {
        // A copy, because the operation belongs to the message that the reply clears while the
        // handlers are still at work.
        const Operation operation = m_handshakeData.operation();
        if (unitTest)
            runDemonstration(operation.type());
        else
            runOperation(operation);
    }
    if (dumpJson) dump("EngineToGuiHandshake", 107);
    return static_cast<unsigned>(m_handshakeData.ByteSizeLong());
}

void QELEGuiInterface::getQelHandshakeDataByteArray(unsigned char* buffer, int length) const {
    // Serializing fails when the reply needs more than length bytes, say 120 bytes for an array of
    // 100. A longer array is fine: the bytes after the reply are not touched. With length 0
    // nothing is written and nothing is thrown.
    if (length != 0 && !m_handshakeData.SerializeToArray(buffer, length))
        throw std::length_error("The reply does not fit into the array");
}

void QELEGuiInterface::dump(char const* name, int line) const {
    // The last argument asks for a time in front of the file name, so dumps from different seconds
    // do not replace one another. If no file could be written, the error text of the helper is
    // printed in place of the name.
    std::cout << QELEPBHelper::getGlobal().dumpJsonFromPB(&m_handshakeData, name, true)
              << " file written (@Line:" << line
              << " - unsigned int QELEGuiInterface::getQelHandshakeDataSize(unsigned char*, int, bool, bool))"
              << std::endl;
}

// Each case ends in a function that replaces the request in m_handshakeData with a reply. A type
// without a case leaves the parsed request there.
void QELEGuiInterface::runOperation(Operation const& operation) {
    attempt(fetchLists);  // without a catalogue the operation itself says so, if it needs one
    QELEPrjMgr& projects = QELEPrjMgr::getGlobal();
    const std::string path = argument(operation, Operation::PROJECT_PATH);
    switch (operation.type()) {
        case Operation::NEW_PROJECT:
            return newProject(path, argument(operation, Operation::ZAM_FILE));
        case Operation::OPEN_PROJECT:
            return openProject(path);
        case Operation::SAVE_PROJECT:
            // The project's own path goes along so that a failed save is recognized as one that
            // concerns the project's own file.
            return saveProject("Save Project", "save project", projects.getProjectPath(),
                               [&](std::string& message) { return projects.saveProject(message); });
        case Operation::SAVE_AS_PROJECT:
            return saveProject("Save As Project", "save as project", path,
                               [&](std::string& message) { return projects.saveAsProject(message, path); });
        case Operation::CLOSE_PROJECT:
            return closeProject();
        case Operation::IMPORT_XML:
            return importXml(argument(operation, Operation::POWER_REPORT));
        case Operation::DEVICE_CHANGE:
            // A device change takes no cells from the request, unlike the two calculations below,
            // so it sets the flag itself; absorbEdits does that for them.
            QELEPBHelper::getGlobal().setProjectSaved(false);
            return replyWithResults(Calculation::Full);
        case Operation::INCREMENTAL_CALCULATE:
            // The edits must be taken in before replyWithResults, which clears the message that
            // holds them.
            absorbEdits();
            return replyWithResults(Calculation::Incremental);
        case Operation::FULL_CALCULATE:
            absorbEdits();
            return replyWithResults(Calculation::Full);
    }
}

// Goes around runOperation: the helper's functions get the message itself, request and reply in
// one, and write their answer into it. A type that is neither in the table nor a calculation
// leaves the message unchanged.
void QELEGuiInterface::runDemonstration(int operation) {
    using Demonstration = QELEUnitTestHelper;
    static std::map<int, void (*)(QelHandshakeData*)> const answers{
        {Operation::NEW_PROJECT, Demonstration::handleNewProject},
        {Operation::OPEN_PROJECT, Demonstration::handleOpenProject},
        {Operation::SAVE_PROJECT, Demonstration::handleSaveProject},
        {Operation::SAVE_AS_PROJECT, Demonstration::handleSaveAsProject},
        {Operation::CLOSE_PROJECT, Demonstration::handleCloseProject},
        {Operation::IMPORT_XML, Demonstration::handleImportXml},
        {Operation::EXPORT_XML, Demonstration::handleExportXml},
        {Operation::DEVICE_CHANGE, Demonstration::handleDeviceChange},
        {Operation::BUTTON_CLICK, Demonstration::handleButtonClick},
    };
    if (const auto answer = answers.find(operation); answer != answers.end()) {
        answer->second(&m_handshakeData);
    } else if (operation == Operation::INCREMENTAL_CALCULATE || operation == Operation::FULL_CALCULATE) {
        // The cells must be absorbed before Clear, which discards them together with the rest of
        // the request.
        if (m_handshakeData.has_bookpacket()) Demonstration::absorbGuiToEngineData(&m_handshakeData);
        m_handshakeData.Clear();
        QELEPBHelper::getGlobal().setProjectSaved(false);
        Demonstration::populateOutgoingProtobuf(&m_handshakeData);
    }
}

void QELEGuiInterface::newProject(std::string const& path, std::string const& zamFile) {
    QELEXmlImport import;
    Outcome outcome([&](std::string& message) {
        // The file is examined before the project is created, so an unsuitable one leaves the
        // current project alone. An empty name means that no import is wanted.
        const bool isImportable = zamFile.empty() || import.isZamFile(zamFile);
        message = import.getMessage();
        return isImportable && QELEPrjMgr::getGlobal().newProject(message, path);
    });
    // Set before the import, so the new project counts as unsaved even if the import then fails.
    if (outcome.m_succeeded) QELEPBHelper::getGlobal().setProjectSaved(false);
    if (outcome.m_succeeded && !zamFile.empty()) {
        QELEBookMgr::getGlobal().closeProject();  // what the old workbook has below the imported rows would count
        // From here on the outcome is that of the import. If it fails, the dialog reports an error
        // although the project has been created, and the reply shows the project as open.
        outcome = Outcome([&](std::string& message) {
            const bool isImported = import.importZamFile(zamFile, false);
            message = import.getMessage();
            return isImported;
        });
    }
    finishProject("Create Project", "new project", outcome);
}

void QELEGuiInterface::openProject(std::string const& path) {
    const Outcome outcome([&](std::string& message) { return QELEPrjMgr::getGlobal().openProject(message, path); });
    // The flag has to be set before finishProject, because the reply copies it into its status.
    if (outcome.m_succeeded) QELEPBHelper::getGlobal().setProjectSaved(false);
    finishProject("Open Project", "open project", outcome);
}

void QELEGuiInterface::finishProject(char const* title, char const* operation, Outcome const& outcome) {
    std::string message = outcome.describe(operation);
    // The elements of a braced list are evaluated from left to right: calculate, then reply, then
    // collect the replaced voltages. Each attempt catches for itself, so the workbook is sent even
    // when the calculation throws, and the texts of both failures reach the dialog.
    for (std::string const& news : {attempt([this] { calculate(Calculation::Full); }),
                                    attempt([this] { replyWithWorkbook(); }), takeReplacedVoltages()}) {
        // Finding an empty text succeeds at position 0, so a step without news is skipped here as
        // well. With the message "A", the news "A" is dropped and the news "B" is appended on a
        // line of its own.
        if (message.find(news) != message.npos) continue;  // said already
        message += (message.empty() ? "" : "\n") + news;
    }
    // The dialog goes in after the workbook, because populating the reply clears the whole message
    // and would take the dialog with it.
    if (!message.empty()) addDialog(title, message);
}

void QELEGuiInterface::saveProject(char const* title, char const* operation, std::string const& path,
                                   Step const& save) {
    // Brings the results up to date before the save step runs. A failure is ignored here, so a
    // formula that throws does not keep the user from saving.
    attempt([this] { calculate(Calculation::Incremental); });
    const Outcome outcome(save);
    QELEPrjMgr const& projects = QELEPrjMgr::getGlobal();
    // The flag is settled before the reply, whose status carries it. If saving a project that has
    // a file under another path fails, the flag keeps its value.
    if (outcome.m_succeeded) {
        QELEPBHelper::getGlobal().setProjectSaved(true);
    } else if (path == projects.getProjectPath() || !projects.hasFile()) {  // otherwise the old file holds the design
        countAsUnsaved();
    }
    attempt([this] { replyWithWorkbook(); });
    const std::string message = outcome.describe(operation);
    if (!message.empty()) addDialog(title, message);
}

void QELEGuiInterface::closeProject() {
    const Outcome outcome([](std::string& message) { return QELEPrjMgr::getGlobal().closeProject(message); });
    QELEBookMgr::getGlobal().closeProject();  // the project is closed even when its working directory stays
    // If closing failed, the flag keeps its former value.
    if (outcome.m_succeeded) QELEPBHelper::getGlobal().setProjectSaved(true);
    replyWithWorkbook();
    // The message of a successful close is not shown, unlike that of the other project operations.
    if (!outcome.m_succeeded) addDialog("Close Project", outcome.describe("close project"));
}

void QELEGuiInterface::importXml(std::string const& path) {
    attempt([] { QELEPartSelection::getGlobal()->redrawTabsAfterDeviceChange(); });  // the report needs its block's tab
    const Outcome outcome([&](std::string& message) {
        QELEXmlImport import;
        const bool isImported = import.importBlockXmlFile(path);
        message = import.getMessage();
        return isImported;
    });
    if (outcome.m_succeeded) QELEPBHelper::getGlobal().setProjectSaved(false);
    finishProject("Import XML", "import xml", outcome);
}

void QELEGuiInterface::absorbEdits() {
    // Set even if absorbing is refused below: absorb stops at the first cell it cannot place, and
    // the cells before it have been stored by then.
    QELEPBHelper::getGlobal().setProjectSaved(false);
    if (QELEPBHelper::getGlobal().absorb(&m_handshakeData)) return;
    std::cout << "Error occured in absorbing data from GUI to Engine" << std::endl;
    // The front end shows edits that were not taken: send everything back.
    QELECellStateMgr::getGlobal().markBothDirty();
}

// A calculation that returns false is just logged, and the caller goes on to reply with the
// workbook as it is. An exception passes through: finishProject and saveProject catch it,
// replyWithResults does not.
void QELEGuiInterface::calculate(Calculation calculation) {
    // Comes first, so that the calculation works on the tabs of the device now selected.
    QELEPartSelection::getGlobal()->redrawTabsAfterDeviceChange();
    QELECalculationMgr& manager = QELECalculationMgr::getGlobal();
    const bool full = calculation == Calculation::Full;
    if (!(full ? manager.fullCalculate() : manager.incrCalculate()))
        std::cout << "Error occured in " << (full ? "full" : "incremental") << "-calculation for GUI Update"
                  << std::endl;
}

// Nothing is caught here. If the calculation throws, no reply is written, the message still holds
// the request, and the exception goes on to the caller.
void QELEGuiInterface::replyWithResults(Calculation calculation) {
    calculate(calculation);
    replyWithWorkbook();
}

void QELEGuiInterface::replyWithWorkbook() {
    // Has to precede populate, which marks the cells it handles as shown; what changes after that
    // waits for the next reply.
    QELECalculationMgr::getGlobal().settle();
    if (!QELEPBHelper::getGlobal().populate(&m_handshakeData))
        std::cout << "Error occured in populating data for GUI Update" << std::endl;
}

void QELEGuiInterface::addDialog(char const* title, std::string const& message) {
    // The reply has room for one dialog, and a second call would overwrite the first;
    // finishProject therefore joins its texts beforehand.
    auto* dialog = m_handshakeData.mutable_messagedialog();
    dialog->set_title(title);
    dialog->set_message(message);
    dialog->set_setting1(3);
    dialog->set_setting3(3);
}

void QELEGuiInterface::resetDeviceSelectionDropDowns() {
    QELEPartSelection::getGlobal()->resetDeviceSelectionToDefault();
}

void QELEGuiInterface::getDeviceSelectionDropDownsList(StringVector& names) {
    QELEPartSelection::getGlobal()->getDeviceSelectionList(names);
}

int QELEGuiInterface::getDeviceSelectionDropDownValues(int index, StringVector& values) {
    return QELEPartSelection::getGlobal()->getDeviceSelectionValues(index, values);
}

void QELEGuiInterface::setDeviceSelectionDropDownCurrentValue(int index, std::string const& value) {
    attempt([&] {  // without a catalogue the next list says so
        QELEPartSelection& selection = *QELEPartSelection::getGlobal();
        // The lists are fetched just when the choice is refused, and the choice is then tried once
        // more. A second refusal is not reported.
        if (selection.setDeviceSelectionCurrentValue(index, value)) return;
        fetchLists();  // a drop-down takes no choice before
        selection.setDeviceSelectionCurrentValue(index, value);
    });
}

std::string QELEGuiInterface::getSelectedDeviceName() {
    return QELEPartSelection::getGlobal()->getSelectedDeviceName();
}

std::string QELEGuiInterface::getProjectPath() const { return QELEPrjMgr::getGlobal().getProjectPath(); }
std::string QELEGuiInterface::getProjectFileName() const { return QELEPrjMgr::getGlobal().getProjectFileName(); }
std::string QELEGuiInterface::getProjectName() const { return QELEPrjMgr::getGlobal().getProjectName(); }
