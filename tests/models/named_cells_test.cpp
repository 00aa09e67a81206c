/*
 * Checks how single cells of the models behave when called by name instead of through a full
 * calculation. A cell that already holds a value returns it, which lets a caller fix intermediate
 * results and compute onward from them. The tests also cover the error for a slot that has no row,
 * and that a cell reads the table passed to it, not a global one.
 */
#include "models/clocking/zcm.h"
#include "models/dsp/slice.h"
#include "models/fabric/bram.h"
#include "models/fabric/lxe_logic.h"
#include "models/hardip/qsc.h"
#include "models/io/kpio.h"
#include "models/io/kpipe.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"
#include "models/static/static.h"
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqc.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

// Model is named by the caller, while the slot and member pointer types are deduced, so one helper
// serves cells of different result types.
template <typename Model, typename Cell, typename Slot>
void expectCellOf(Slot slot, Cell cell) {
    typename Model::P store;
    store[slot] = 7;  // a cell that holds a value reads nothing else
    // If the method belonged to another slot, it would not find the 7 and would compute a value of
    // its own from the empty arguments.
    EXPECT_EQ((Model::getGlobal().*cell)(store, {}), 7) << store.enum_to_string(slot);
}

TEST(NamedCells, BelongToTheirSlots) {
    using Bram = QELMKelvraBramModel;
    expectCellOf<Bram>(Bram::P::NUM_BRAMS, &Bram::getNumBrams);
    expectCellOf<Bram>(Bram::P::MOD, &Bram::calculateMod);
    expectCellOf<Bram>(Bram::P::BLKR18SDP_A_VCCINT_PWR, &Bram::calculateBlkr18SdpAVccintPwr);
    using Complex = QELMKelvraDspCplxModel;
    expectCellOf<Complex>(Complex::P::DYNAMIC_VCCINT_DSQ2C_POWER, &Complex::calculateDynamicVccintDsq2CPower);
    using Smx = QELMKelvraSmxModel;
    expectCellOf<Smx>(Smx::P::I2C_MIO_18_POWER, &Smx::calculateI2CMio18Power);
    using Qsc = QELMKelvraQscModel;  // shares this slot with other blocks
    expectCellOf<Qsc>(Qsc::P::VCCINT_POWER_CALC, &Qsc::calculateVccintPowerCalc);
}

// A caller may hold computed cells fixed. Only those follow that are made of them.
TEST(NamedCells, GoOnFromWhatACallerHasSet) {
    checkCells(QELMKelvraZcmModel::getGlobal(), R"(
        PFD_CLOCK=1                     -> FVCO=3200
        PFD_CLOCK=1                     -> CLOCKFBOUT=320
        CLKOUT2_DIVIDE=1 CLOCKOUT2=1000 -> VCCRAM_CLKOUT2_CURRENT=0
    )");
    // The read rate follows from the enable rates, 1 * (1 - 0.25) = 0.75, and not from the fixed
    // WRITE_RATE_A, as 1 - 0 would be 1.
    checkCells(QELMKelvraBramModel::getGlobal(),
               "PORT_A_ENABLE_RATE=1 PORT_A_WRITE_ENABLE=0.25 WRITE_RATE_A=0 -> READ_RATE_A=0.75");
    checkCells(QELMKelvraLxeLogicModel::getGlobal(),
               "INSTANCE_TYPE=LUT_LOGIC REG_CAP_FREQ=100 -> REG_INSTANCE_POWER=0");
    // The fixed current is multiplied by the fixed multiplier and the number of inputs: 2 * 1 * 4
    // = 8.
    checkCells(QELMKelvraKpioModel::getGlobal(), R"(
        INPUT_IO_STANDARD=SSTL12 IBUF_SSTL12_AC_VCCIO_CURRENT=2 IBUF_AC_VCCIO_MULTIPLIER=1 NUM_INPUTS=4
        -> IBUF_AC_VCCIO_POWER=8
    )");
    // A disabled block gives 0 even where the caller has fixed the power it is made of; the next
    // check does the same for an I/O bank.
    checkCells(QELMKelvraPssModel::getGlobal(),
               "LPD_GEM0_MODE=DISABLED LPD_GEM0_CORE_POWER=2 -> LPD_GEM0_DYNAMIC_VCCINT_POWER=0");
    checkCells(QELMKelvraSmxModel::getGlobal(),
               "SMX_IO_BANK0_USAGE=DISABLED SMX_BANK0_VCCAUXSMX_POWER=5 -> SMX_IO_BANK0_VCCAUX_POWER=0");
    checkCells(QELMKelvraTqaModel::getGlobal(), "QPLL0_RX=9 QPLL1_RX=-1 -> RX_VCO_LCPLL=9");
    // The mode decides which fixed frequency counts: a receiver takes 10 from RX and ignores the
    // 20 of TX.
    checkCells(QELMKelvraTqcModel::getGlobal(), R"(
        OPERATIONAL_MODE=TRANSMITTER RX_VCO_LCPLL=10                -> RX_INPUT_FREQUENCY=0
        OPERATIONAL_MODE=RECEIVER RX_VCO_LCPLL=10 TX_VCO_LCPLL=20   -> LCPLL_FREQUENCY=10
    )");
    checkCells(QELMKelvraStaticModel::getGlobal(), R"(
        ADCAVCC=1 COMMON_ADCAVCC_STATIC_CURRENT=1 ADC_CORE_ADCAVCC_STATIC_CURRENT=5 -> ADCAVCC_STATIC_CURRENT=6
        PROCESS=MAX USED_OCM2S_ACTIVE=-1 -> OCM2_ACTIVE_VCCPSLP_POWERUP_CURRENT=0
    )");
}

TEST(NamedCells, ASlotWithoutARowNamesItself) {
    QELMKelvraKpipeParams store;
    try {
        // FirstUIInt marks the start of an enum range and is no real cell, so asking for it must
        // throw.
        QELMKelvraKpipeModel::getGlobal().value(store.FirstUIInt, store, {});
        FAIL();
    } catch (std::logic_error const& error) {
        EXPECT_STREQ(error.what(), "no row for slot FirstUIInt");
    }
}

TEST(NamedCells, ComputeFromTheTableThatTheyAreGiven) {
    CoefficientFiles files;
    const auto write = [&](std::string const& milliwatts) {
        files.write("QELMKelvraKpipeData",
                    "POWER_DATA = { PCIE_A0_CH4_GEN4 = " + milliwatts + "; }; FACTORS = { VCCINT_SIM = 0.78; };");
    };
    write("10");
    // The table reads its file when it is constructed, so it must be created between the two
    // writes to keep the 10.
    const QELMKelvraKpipeData before;
    write("20");
    const QELMKelvraKpipeData after;
    for (auto const& [table, milliwatts] : {std::pair(&before, 10), std::pair(&after, 20)}) {
        // Each table needs a fresh store, since a filled cell would return the first result again.
        // The default VCCINT equals VCCINT_SIM here, so the power is the coefficient itself.
        QELMKelvraKpipeParams store;
        store[store.LINK_WIDTH] = 4;
        EXPECT_EQ(QELMKelvraKpipeModel::getGlobal().calculateVccintPower(store, *table), milliwatts);
        EXPECT_EQ(QELMKelvraKpipeModel::getGlobal().getLinkSpeed(store, *table), "GEN4");
    }
}
