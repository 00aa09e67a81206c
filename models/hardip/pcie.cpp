/*
 * Computes the power of both PCIe blocks with one sheet. Speed and width join into a tag, "GEN1x1"
 * by default, which finds a current in the block's own table, and scaledPower turns that into
 * power.
 */
#include "models/hardip/pcie.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraPciebData)
QELM_GLOBAL_OBJECT(QELMKelvraPcieb5Data)
QELM_GLOBAL_OBJECT(QELMKelvraPciebModel)
QELM_GLOBAL_OBJECT(QELMKelvraPcieb5Model)

template <typename P, typename Data>
QELMPcieSheet<P, Data>::QELMPcieSheet() {
    using Cells = typename QELMSheet<P, Data>::Cells;
    this->rows({
        {P::VCCINT, 0.72f},
        {P::LINK_SPEED, "GEN1"},
        {P::LINK_WIDTH, "x1"},

        {P::DATA_TAG, [](Cells& c) { return c[P::LINK_SPEED] + c[P::LINK_WIDTH]; }},
        {P::CURRENT,
         [](Cells& c) {
             const bool isLink = isPcieLink(c[P::LINK_SPEED], c[P::LINK_WIDTH]);
             return c.data.DynamicCurrents.getOrWarnIf(isLink, c[P::DATA_TAG], "AVG_CURRENT_A");
         }},
        {P::POWER, [](Cells& c) { return scaledPower(c.data, c[P::CURRENT], c[P::VCCINT]); }},
    });
}

// Defined here because the body of the sheet's constructor template is visible only in this file.
QELMKelvraPciebModel::QELMKelvraPciebModel() = default;
QELMKelvraPcieb5Model::QELMKelvraPcieb5Model() = default;
