/*
 * Adds an import button to a block tab's message, builds the two small tables that such a tab
 * shares with others of its kind, and reads back what they and the workbook hold. The label in
 * FREQUENCY both fills the frequency row and finds it again, so addFrequencyTable and getFrequency
 * must keep using the same one.
 */
#include "engine/tabs/compiled_block_tab.h"

#include "engine/device/part_selection.h"
#include "engine/tabs/power_design_tab.h"
#include "models/noc/noc.h"
#include "platform/protocol.pb.h"

using namespace qelm;

namespace {

QELETitle const frequencyTable{"FREQUENCY"};
const std::string FREQUENCY = "Frequency (Mhz)";

}  // namespace

QELETitle const QELECompiledBlockTab::m_ModuleName{"MODULE_NAME", "Module Name", "name"};
QELETitle const QELECompiledBlockTab::m_DynamicPowerTable{"DYNAMIC_POWER"};
QELETitle const QELECompiledBlockTab::m_ValueColumn{"VALUE"};

// Puts the import button into the message before the base class adds its own content. Returns
// false for a null message without calling the base.
bool QELECompiledBlockTab::populate(QelBookBundleNodeData* message) {
    if (!message) return false;
    constexpr int IMPORT_A_FILE = 4;
    QelButtonData* button = message->add_buttons();
    button->set_description("Import Corvane " + getCompiler() + " Compiler power information file");
    button->set_setting1(1);
    button->set_identifier(0);
    button->set_kind(IMPORT_A_FILE);
    return QELEBlockTab::populate(message);
}

void QELECompiledBlockTab::addDynamicPowerTable(int gridColumn, Labels const& parts, Formulas const& formulas) {
    addTable(m_DynamicPowerTable, {.column = gridColumn}, 2,
             {{m_TypeColumn, Computed, "", parts}, {m_ValueColumn, Computed, 0.0f, formulas}});
}

void QELECompiledBlockTab::addFrequencyTable() {
    addTable(frequencyTable, {.row = 1}, 1,
             {{m_TypeColumn, Computed, "", Labels{FREQUENCY}}, {m_ValueColumn, Editable, 0.0f}});
}

float QELECompiledBlockTab::getFrequency(QELEUID const& uid) {
    // A tab without the frequency row and a blank cell end alike: the caller gets the unset value,
    // not 0 MHz.
    return valueOr<float>(uid.tab()->lookup(&frequencyTable, FREQUENCY, &m_TypeColumn, &m_ValueColumn),
                          unsetValue<float>);
}

std::string QELECompiledBlockTab::internalDevice(QELEUID const& uid) {
    using Design = QELEKelvraPowerDesignTab;
    const std::string device = Design::getSetting(*uid.book(), QELEPartSelection::m_devStr);
    // The name is looked up in capitals, whatever case the workbook holds. If the NoC data has no
    // name for the device, the design's own internal-device setting decides.
    const std::string name = QELMKelvraNocData::getGlobal().getDeviceIntNames(QELMHelperUtils::toUpper(device));
    return isUnset(name) ? Design::getSetting(*uid.book(), Design::m_intDeviceStr, "QT22K40") : name;
}
