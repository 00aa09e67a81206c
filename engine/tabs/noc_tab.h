/*
 * Declares a tab whose formulas are static functions that get everything from the id of a cell, so
 * that the tables built in init can refer to them. Two helpers return a filled store of the
 * network's model, one for the device alone and one with the clock.
 */
#pragma once

#include "engine/tabs/compiled_block_tab.h"
#include "models/noc/noc.h"

// The network on chip, and the DDR memory controllers that it reaches.
class QELEKelvraNocDdrmcTab : public QELECompiledBlockTab {
  public:
    using QELECompiledBlockTab::QELECompiledBlockTab;
    std::string className() const override { return "QELEKelvraNocDdrmcTab"; }
    std::string getPBTitle() const override { return "Noc_DDRMC"; }
    std::string getTabDescription() override { return "Use this tab to analyze NOC-DDRMC Power."; }
    void init() override;

    // The memory controllers in use: those that have a standard.
    static int getControllerCount(QELEBook const& book);

  private:
    std::string getCompiler() const override { return "NoC"; }

    static void updateControllerUse(QELEUID const& uid);
    static void updateBufferUse(QELEUID const& uid);
    static void updateNetworkPower(QELEUID const& uid);
    static void updateDataPaths(QELEUID const& uid);
    template <QELETitle const& column>
    static void updateBandWidth(QELEUID const& uid);
    // The column to write and the data field to read are fixed at compile time, so one function
    // serves both counts.
    template <QELETitle const& column, Text field>
    static void updateCount(QELEUID const& uid);
    static void updatePathPower(QELEUID const& uid);
    static void updateControllerPower(QELEUID const& uid);

    static QELMKelvraNocParams readDevice(QELEUID const& uid);
    static QELMKelvraNocParams readClock(QELEUID const& uid);
};
