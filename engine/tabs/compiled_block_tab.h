#pragma once

#include "engine/tabs/block_tab.h"

// The frame of the blocks that a compiler of their own lays out: the vector array and the network on chip. Such a block
// runs at one clock, and the user can import what its compiler reports.
class QELECompiledBlockTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    bool populate(QelBookBundleNodeData* message) override;

  protected:
    static QELETitle const m_ModuleName;
    static QELETitle const m_DynamicPowerTable;
    static QELETitle const m_ValueColumn;  // its watts, and the frequency

    virtual std::string getCompiler() const = 0;

    // The watts of the block's two parts, with a formula for each.
    void addDynamicPowerTable(int gridColumn, Labels const& parts, Formulas const& formulas);
    void addFrequencyTable();

    // In MHz; unset while it is blank, so that a model takes its own.
    static float getFrequency(QELEUID const& uid);
    // The selected device as the coefficient files of the two blocks name it: a device may have several internal names.
    static std::string internalDevice(QELEUID const& uid);
};
