/*
 * Builds the tab of the QXM module, with a row for each of its two controllers, and computes the
 * power of both at once. updatePower copies the inputs of each row into one store, writes the
 * row's throughput, and then asks the model for the powers. The second controller may be off while
 * the first runs; without the first, all powers are 0 and the model is not asked for them.
 */
#include "engine/tabs/qxm_tab.h"

#include "engine/tabs/pcie_tab.h"
#include "models/hardip/pcie.h"
#include "models/hardip/qxm.h"

using namespace qelm;

namespace {

QELETitle const name{"QXM_NAME", "QXM", "name"};

}  // namespace

QELETitle const QELEKelvraQxmTab::m_Configuration{"QXM_CONFIGURATION"};

void QELEKelvraQxmTab::init() {
    addPowerTable(
        {{"VCCINT", updateSum<m_Configuration, m_VccintPower>}, {"VCCAUX", updateSum<m_Configuration, m_VccauxPower>}});
    addBlockCount("QXM Blocks", updateBlockCount<m_Configuration, "QXM">);
    closeRows(addTable(m_Configuration, {.row = 1, .width = 2}, 2, getColumns()));
}

std::vector<QELETab::Column> QELEKelvraQxmTab::getColumns() {
    // The second controller lacks the modes QXM_stream_wDMA and QXM_PS.
    return makeColumns(
        name, ChoicesByRow{{"QXM_CCIX", "QXM_stream", "QXM_stream_wDMA", "QXM_PS"}, {"QXM_CCIX", "QXM_stream"}},
        Choices{"GEN1", "GEN2", "GEN3", "GEN4", "ESM20G", "ESM25G"}, m_VccintPower, updatePower);
}

void QELEKelvraQxmTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraQxmParams;
    P store;
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::VCCAUX] = railVoltage(uid, "VCCAUX");

    // Whether all three inputs of a controller are filled. Blank ones go in as such: the model's defaults are a link.
    const auto readController = [&](unsigned number, P::StringEnum mode, P::StringEnum speed, P::IntEnum width) {
        const QELEUID row = controller(uid, number);
        bool isSetUp = read(row, m_Mode, store[mode]);
        // Upper case alone would give QXM_STREAM_WDMA, while the model's name has one more
        // underscore.
        store[mode] = store[mode] == "QXM_stream_wDMA" ? "QXM_STREAM_W_DMA" : QELMHelperUtils::toUpper(store[mode]);
        // With &= the read runs even when the mode is blank, so the throughput below still gets
        // its speed.
        isSetUp &= read(row, m_LinkSpeed, store[speed]);
        read(row, m_LinkWidth, store[width], blankValue<int>);
        write(row, m_MaxThroughput, QELEKelvraPcieTab::getThroughput(store[speed], store[width]));
        if (isSetUp && isPcieLink(store[speed], "x" + std::to_string(store[width]))) {
            // To the model, a link that the file lacks is none: tell it here.
            const auto link = number == 0 ? P::CONFIG_TAG : P::CONFIG_TAG_A1;
            QELMKelvraQxmData::getGlobal().ConfigPowerData.getOrWarn(QELMKelvraQxmModel::getGlobal().value(link, store),
                                                                     "ARTERIS");
        }
        return isSetUp && !isBlank(store[width]);
    };
    const bool isUsed = readController(0, P::QXM_MODE_A0, P::LINK_SPEED_A0, P::LINK_WIDTH_A0);
    // A controller that is not completely set up has to be switched off by name, or the model
    // would count its default link.
    if (!readController(1, P::QXM_MODE_A1, P::LINK_SPEED_A1, P::LINK_WIDTH_A1)) store[P::QXM_MODE_A1] = "NONE";

    const auto power = [&](P::FloatEnum slot) { return QELMKelvraQxmModel::getGlobal().value(slot, store); };
    if (!isUsed) return writePowers(uid, m_VccintPower, 0, 0, 0);
    writePowers(uid, m_VccintPower, power(P::VCCINT_POWER_A0), power(P::VCCINT_POWER_A1), power(P::VCCAUX_POWER));
}
