#include <gtest/gtest.h>

#include "models/dsp/slice.h"
#include "models/fabric/bram.h"
#include "models/hardip/qsc.h"
#include "models/io/kpipe.h"
#include "models/ps/smx.h"
#include "tests/support/coefficient_files.h"

template <typename Model, typename Cell, typename Slot>
void expectCellOf(Slot slot, Cell cell) {
    typename Model::P store;
    store[slot] = 7;  // a cell that holds a value reads nothing else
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

TEST(NamedCells, ComputeFromTheTableThatTheyAreGiven) {
    CoefficientFiles files;
    const auto write = [&](std::string const& milliwatts) {
        files.write("QELMKelvraKpipeData",
                    "POWER_DATA = { PCIE_A0_CH4_GEN4 = " + milliwatts + "; }; FACTORS = { VCCINT_SIM = 0.78; };");
    };
    write("10");
    const QELMKelvraKpipeData before;
    write("20");
    const QELMKelvraKpipeData after;
    for (auto const& [table, milliwatts] : {std::pair(&before, 10), std::pair(&after, 20)}) {
        QELMKelvraKpipeParams store;
        store[store.LINK_WIDTH] = 4;
        EXPECT_EQ(QELMKelvraKpipeModel::getGlobal().calculateVccintPower(store, *table), milliwatts);
        EXPECT_EQ(QELMKelvraKpipeModel::getGlobal().getLinkSpeed(store, *table), "GEN4");
    }
}
