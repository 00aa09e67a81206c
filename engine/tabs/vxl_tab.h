/*
 * Declares a tab whose private static functions serve as formulas of its cells, or as helpers to
 * them; they get the calling cell's uid and find the tab through it, having no object of their
 * own.
 */
#pragma once

#include "engine/tabs/compiled_block_tab.h"
#include "models/noc/vxl.h"

// The array of vector processors: its kernels, and its interfaces to the programmable logic and the network on chip.
class QELEKelvraVxlTab : public QELECompiledBlockTab {
  public:
    using QELECompiledBlockTab::QELECompiledBlockTab;
    std::string className() const override { return "QELEKelvraVxlTab"; }
    std::string getPBTitle() const override { return "Vexel"; }
    std::string getTabDescription() override { return "Use this tab to analyze VXL Power."; }
    void init() override;

    static void printParams(QELEUID const& uid, QELMKelvraVxlParams const& store);  // in dumps.cpp

  private:
    static QELETitle const m_Cores;

    std::string getCompiler() const override { return "Vexel"; }

    static void updateVccint(QELEUID const& uid);
    static void updateUse(QELEUID const& uid);
    static void updateOtherPower(QELEUID const& uid);
    // The slot is a template parameter because a formula receives only a uid.
    template <QELMKelvraVxlParams::FloatEnum slot>
    static void updateArrayPower(QELEUID const& uid);
    static void updateTiles(QELEUID const& uid);
    static void updateInterconnectLoad(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);

    // Takes the row's label, "PL" or "NoC".
    static int getStreams(QELEUID const& uid, std::string const& interface);
    static float getArrayPower(QELEUID const& uid, QELMKelvraVxlParams::FloatEnum slot);
    // Gives 0 while the kernels have no cores.
    static float getTopPower(QELEUID const& uid);
};
