#pragma once

#include "engine/tabs/block_tab.h"

class QELMKelvraPssParams;
class QELMKelvraSmxParams;

// The processing system with its low-power domain (LPD) and full-power domain (FPD), and the platform management
// controller (SMX).
class QELEKelvraPsTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraPsTab"; }
    std::string getPBTitle() const override { return "PS"; }
    void init() override;
    void adaptToDevice() override;

    // The power of each part in watts; 0 for a book without the tab.
    static float getLpdPower(QELEBook const& book);
    static float getFpdPower(QELEBook const& book);
    static float getSmxPower(QELEBook const& book);

    // Whether the design uses an interface, by the settings in the tab of the given cell.
    static bool isUSB0Used(QELEUID const& uid);
    static bool isSDUsed(QELEUID const& uid);
    static bool isOSPIUsed(QELEUID const& uid);
    static bool isQSPIUsed(QELEUID const& uid);
    static bool isI2CUsed(QELEUID const& uid);

    // In dumps.cpp. The row tells the block whose slots are printed.
    static void printLpdParams(QELEUID const& uid, QELMKelvraPssParams const& store);
    static void printFpdParams(QELEUID const& uid, QELMKelvraPssParams const& store);
    static void printSmxParams(QELEUID const& uid, QELMKelvraSmxParams const& store);

  private:
    // A row of the summary.
    template <auto getPower>
    static void update(QELEUID const& uid) {
        writeWatts(uid.cell(), getPower(*uid.book()));
    }

    // The I/O standard of a bank, by the voltage of its supply.
    struct IoStandard {
        char const* name;
        float voltage;
    };
    static IoStandard getIoStandard(float voltage);

    // Clocks faster than the part allows are reported, and stay.
    template <auto limit>
    static void checkClock(QELEUID const& uid);
    static void checkInterfaceClock(QELEUID const& uid);
    static void checkStandardBuffers(QELEUID const& uid);

    struct Clock {
        float frequency;
        float load;
    };
    static Clock readClock(QELEUID const& uid);
    static bool isFpdOn(QELEUID const& uid);
    static void updateLpdPower(QELEUID const& uid);
    static void updateFpdPower(QELEUID const& uid);
    static void updateInterfacePower(QELEUID const& uid);

    // The PLLs of both domains: what they draw together as the given powers.
    template <auto... powers>
    static float getPllPower(QELEUID const& uid);
    template <auto power>
    static void updatePll(QELEUID const& uid);

    // The sum of some rows of another table.
    template <QELETitle const& table, QELETitle const& column, unsigned... rows>
    static void updateRows(QELEUID const& uid);
    static void updateVccpslp(QELEUID const& uid);
    static void updateVccpsfp(QELEUID const& uid);
    static void updateVccaux(QELEUID const& uid);

    // The SMX, in ps_tab_smx.cpp.
    void addMioTable();
    void addSmxTables();
    static std::string getSetting(QELEUID const& uid, char const* name, char const* blank = "None");
    template <typename Store>
    static void readBanks(QELEUID const& uid, Store& store);
    static void updateMioPower(QELEUID const& uid);
    static void updateSmxPower(QELEUID const& uid);
    // Rows of the SMX's power table in watts, and the formula that adds some of them up.
    static float getSmxPart(QELEBook const& book, std::string const& name);
    template <Text... parts>
    static void updateSmx(QELEUID const& uid) {
        writeWatts(uid.cell(), (0.0f + ... + getSmxPart(*uid.book(), parts.m_text)));
    }
};
