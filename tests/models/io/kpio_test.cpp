/*
 * Checks the I/O pin model at three depths: the settings and multipliers of a pin, the power on
 * its supply rails, and the currents and levels of single I/O standards. A rail's power is built
 * from the currents of the selected input and output standard, multiplied by factors for
 * frequency, voltage, enable rate and buffer count. The last tests cover which cells get computed,
 * when absent coefficients are reported, and the list of I/O names. They share one coefficient
 * table, so changing an entry can move expected numbers in several tests.
 */
#include "models/io/kpio.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

using P = QELMKelvraKpioParams;

class Kpio : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        // Static, because this function runs once before the first test of the suite and the
        // object has to outlive it for the later ones.
        static CoefficientFiles files;
        // Both negative and absent entries matter here. A VCCINT_IO_DC of -1 is cut to 0 for
        // DIFF_SSTL12 but kept for MIPI_DPHY_ZTI_HS, and HSUL_12 must stay out of both buffer
        // tables for the test of absent coefficients.
        files.write("QELMKelvraKpioData", R"(
            MIPI_DATA = { MIPI_LP_DATARATE = 80; };
            CAP_DATA = { CIO_HP = 5; CPKG = 0.5; CPKG_LS = 1.5; };
            SIM_DATA = { SIM_VOLTAGE = 0.5; };
            OBUF = {
                SSTL12            = { VCCO = 1.2; PW = 0.5; VCCINT_IO_DC = 1; VCCINT_IO_AC = 0.01; VCCAUX_DC = 0.25;
                                      VCCAUX_AC = 0.5; VCCO_PREDRV_DC = 2; VCCO_PREDRV_AC = 0.05; VCCO_AC = 0.2;
                                      OBUF_LOAD = 5; };
                DIFF_SSTL12       = { VCCO = 1.2; PW = 0.5; VCCINT_IO_DC = -1; VCCAUX_DC = -1; VCCO_PREDRV_DC = -1; };
                SSTL15_VOH80      = { VCCO = 1.5; PW = 0.5; };
                DIFF_SSTL15_VOH80 = { VCCO = 1.5; PW = 0.5; };
                POD12             = { VCCO = 1.2; PW = 0.5; RDRV = 40; VCCO_AC = 2; OBUF_LOAD = 5; };
                LVSTL06_12        = { VCCO = 1.1; PW = 0.5; VCCO_PREDRV_AC = 1; VCCO_AC = 2; OBUF_LOAD = 5; };
                LVSTL_11_VOH33    = { VCCO = 1.1; PW = 0.5; VCCO_PREDRV_AC = 1; };
                LVSTL_11_VOH50    = { VCCO = 1.1; };
                LVCMOS15_12       = { VCCO_AC = 2; OBUF_LOAD = 5; };
                LVDS15            = { VCCO = 1.5; VCCO_DC = 6; VCCO_AC = 3; VCCO_PREDRV_DC = -1; };
                LVDS15_FIR        = { VCCO = 1.5; VCCO_DC = 6; VCCO_AC = 3; TERM = 100; };
                MIPI_DPHY_ZTI_HS  = { VCCO = 1.2; VCCO_DC = 2; VCCINT_IO_DC = -1; };
                MIPI_DPHY_LP      = { VCCINT_IO_DC = 1; VCCINT_IO_AC = 0.01; VCCAUX_DC = 0.25; };
            };
            IBUF = {
                SSTL12            = { VCCO = 1.2; PW = 0.5; VCCINT_IO_DC = 1; VCCINT_IO_AC = 0.01; VCCAUX_DC = 2;
                                      VCCAUX_AC = 0.05; VCCO_AC = 0.1; };
                DIFF_SSTL12       = { VCCO = 1.2; PW = 0.5; };
                DIFF_HSUL_12      = { VCCO = 1.2; PW = 0.5; };
                SSTL15_VOH75      = { VCCO = 1.5; };
                DIFF_SSTL15_VOH75 = { VCCO = 1.2; };
                SSTL15_VOH80      = { VCCO = 1.5; PW = 0.5; };
                DIFF_SSTL15_VOH80 = { VCCO = 1.5; PW = 0.5; };
                POD10             = { VCCO_AC = 2; };
                DIFF_POD10        = { VCCO = 1.5; VCCO_AC = 2; };
                POD12             = { VCCO = 1.2; PW = 0.5; };
                DIFF_POD12        = { VCCO = 1.2; PW = 0.5; };
                LVZTI_15          = { VCCO = 1.5; PW = 0.1; VCCINT_IO_AC = 1; VCCO_AC = 1; };
                LVSTL06_12        = { VCCO = 1.2; PW = 0.25; };
                LVSTL_11_VOH33    = { VCCO = 1.1; };
                LVDS15            = { DIFFTERM = 1.5; };
                MIPI_DPHY_ZTI_HS  = { VCCO = 1.2; VCCO_DC = 3; ODT = 100; };
                MIPI_DPHY_LP      = { VCCO = 1.2; VCCO_DC = 2; VCCINT_IO_AC = 1; VCCAUX_DC = 0.5; };
            };
            IO_LIST = { FIRST = { EXT_NAME = "SSTL 1.2V"; IBUF_INT_NAME = "SSTL12"; }; };
        )");
    }
};

// The default SDR rate gives 1000 * 0.125 / 2 = 62.5 MHz. DDR drops the division by 2, Clock and
// Async take the clock as it is, and an unknown spelling such as ddr counts as SDR: 400 * 0.25 / 2
// = 50.
TEST_F(Kpio, Pin) {
    // The core rail scales by VCC_IO / SIM_VOLTAGE, 0.7 / 0.5 = 1.4, so the default multiplier is
    // 0.7 * 1.4 = 0.98. MIPI_DPHY_LP keeps its enable factor of 0.7 even if the caller sets
    // another IBUF_DISABLE. An empty direction counts one input and one output, yet TERM_DISABLE
    // has no effect on it.
    checkModel(QELMKelvraKpioModel::getGlobal(), R"(
        -> IO_DIRECTION=OUTPUT INPUT_IO_STANDARD=LVCMOS15 OUTPUT_IO_STANDARD=SSTL12 DATA_RATE=SDR PRE_EMPHASIS=unset
        -> VCC_IO=0.7 VCCAUX=1.5 VCCO15=1.5 CLOCK_FREQ=1000 TOGGLE_RATE=0.125 IBUF_DISABLE=0 TERM_DISABLE=0
        -> INPUT_TERMINATION=40 OFFCHIP_TERMINATION=60 OUTPUT_IMPEDANCE=50 OUTPUT_LOAD=1.5 OUTPUT_ENABLE=0
        -> NUM_INPUTS=0 NUM_OUTPUTS=1 IOB_FREQ=62.5 POWER_SCALING=1.4 IBUF_DC_VCCIO_MULTIPLIER=0.98
        -> VCCIO_POWER=0 VCCAUX_POWER=0.75 VCCO_POWER=0 OFFCHIP_POWER=0

        DATA_RATE=Clock CLOCK_FREQ=400 TOGGLE_RATE=0.25 -> IOB_FREQ=400
        DATA_RATE=Async CLOCK_FREQ=400 TOGGLE_RATE=0.25 -> IOB_FREQ=400
        DATA_RATE=DDR CLOCK_FREQ=400 TOGGLE_RATE=0.25   -> IOB_FREQ=100
        DATA_RATE=ddr CLOCK_FREQ=400 TOGGLE_RATE=0.25   -> IOB_FREQ=50

        INPUT_IO_STANDARD=MIPI_DPHY_LP                   -> IBUF_DISABLE=0.3 IBUF_ENABLE_FACTOR=0.7
        INPUT_IO_STANDARD=MIPI_DPHY_LP IBUF_DISABLE=0.75 -> IBUF_ENABLE_FACTOR=0.7
        INPUT_IO_STANDARD=SSTL12 IBUF_DISABLE=0.75       -> IBUF_ENABLE_FACTOR=0.25
        IO_DIRECTION=INPUT TERM_DISABLE=0.25 -> IBUF_DC_VCCO_MULTIPLIER=0.75 IBUF_OFFCHIP_MULTIPLIER=0.75
        IO_DIRECTION=BIDI_OUTPUT IBUF_DISABLE=0.5 -> NUM_INPUTS=0 NUM_OUTPUTS=1 IBUF_DC_VCCAUX_MULTIPLIER=1.5
        IO_DIRECTION=BIDI_INPUT IBUF_DISABLE=0.5  -> NUM_INPUTS=1 NUM_OUTPUTS=0 IBUF_DC_VCCAUX_MULTIPLIER=0.75
        IO_DIRECTION= TERM_DISABLE=0.25           -> NUM_INPUTS=1 NUM_OUTPUTS=1 IBUF_DC_VCCO_MULTIPLIER=1
    )");
}

// For SSTL12 as input, the 40 ohm termination acts as two 80 ohm halves between VCCO and ground.
// At levels of 0.36 V and 0.84 V they dissipate (0.36^2 + 0.84^2) / 80 = 10.44 mW. The supply
// delivers 7.5 mA * 1.2 V = 9 mW, so the off-chip share is 9 - 10.44 = -1.44. A negative off-chip
// power is therefore a valid result.
TEST_F(Kpio, Rails) {
    // Clock mode makes IOB_FREQ equal to CLOCK_FREQ, so an AC current per MHz is simply multiplied
    // by 100. The spaces at both ends keep the settings apart from the text joined to them.
    const std::string at100MHz = " VCC_IO=1 VCCO15=1.2 DATA_RATE=Clock CLOCK_FREQ=100 OUTPUT_IMPEDANCE=40 ";
    // An output driver's VCCAUX power is the plain sum 0.25 + 0.5 = 0.75, whatever the frequency
    // and enable rate. BIDI adds both directions: 17.64 + 16.92 = 34.56 on VCCO, and -1.44 + 1.08
    // off chip, given as a range because the difference of floats is inexact. The differential
    // output doubles its VCCO multipliers, 2 * 100 * 1.2 * 0.5 = 120. MIPI_DPHY_LP counts the time
    // when the output is not enabled, 1 * 2 * (1 - 0.25) = 1.5. The lower-case sstl12 adds nothing
    // to the rails, although the SSTL12 cells are still computed.
    checkModel(QELMKelvraKpioModel::getGlobal(),
               at100MHz + "IO_DIRECTION=INPUT INPUT_IO_STANDARD=SSTL12 IBUF_DISABLE=0.5" + R"(
        -> IBUF_DC_VCCIO_POWER=1 IBUF_AC_VCCIO_POWER=1 VCCIO_POWER=2
        -> IBUF_DC_VCCAUX_POWER=1.5 IBUF_AC_VCCAUX_POWER=3.75 VCCAUX_POWER=5.25
        -> IBUF_DC_VCCO_POWER=10.44 IBUF_AC_VCCO_POWER=7.2 VCCO_POWER=17.64 OFFCHIP_POWER=-1.44
    )" + at100MHz + "OUTPUT_ENABLE=0.5 OUTPUT_LOAD=4.5" +
                   R"(
        -> OBUF_DC_VCCIO_POWER=1 OBUF_AC_VCCIO_POWER=1 VCCIO_POWER=2 VCCAUX_POWER=0.75
        -> OBUF_DC_VCCO_PREDRV_POWER=1.2 OBUF_AC_VCCO_PREDRV_POWER=3 OBUF_DC_VCCO_POWER=0.72 OBUF_AC_VCCO_POWER=12
        -> VCCO_POWER=16.92 OBUF_OFFCHIP_POWER=1.08 OFFCHIP_POWER=1.08
    )" + at100MHz + "IO_DIRECTION=BIDI INPUT_IO_STANDARD=SSTL12 IBUF_DISABLE=0.5 OUTPUT_ENABLE=0.5 OUTPUT_LOAD=4.5" +
                   R"(
        -> VCCIO_POWER=4 VCCAUX_POWER=6 VCCO_POWER=34.56 OFFCHIP_POWER=-0.361..-0.359
    )" + at100MHz + "OUTPUT_IO_STANDARD=DIFF_SSTL12 OUTPUT_ENABLE=0.5" +
                   R"(
        -> OBUF_DC_VCCO_MULTIPLIER=1 OBUF_AC_VCCO_MULTIPLIER=120 OBUF_DC_VCCO_POWER=1.44 VCCAUX_POWER=-1
    )" + at100MHz + "OUTPUT_IO_STANDARD=MIPI_DPHY_LP OUTPUT_ENABLE=0.25" +
                   R"(
        -> OBUF_DC_VCCIO_POWER=1.5 OBUF_AC_VCCIO_POWER=0.6 VCCAUX_POWER=0.25
    )" + at100MHz + "IO_DIRECTION=BIDI INPUT_IO_STANDARD=sstl12 OUTPUT_IO_STANDARD=LVCMOS15 OUTPUT_ENABLE=1" +
                   R"(
        -> VCCIO_POWER=0 VCCAUX_POWER=0 VCCO_POWER=0 OFFCHIP_POWER=0 IBUF_SSTL12_AC_VCCO_CURRENT=0.12
    )");
}

// Input levels come from a voltage divider: for SSTL12, VOL is 0.6 * 60 / (60 + 40) = 0.36 and VOH
// is 0.6 + 0.6 * 40 / 100 = 0.84. The current averages both states, (0.84 / 80 + 0.36 / 80) / 2 =
// 7.5 mA, with PW as the share of time spent high. An INPUT_TERMINATION of 0 gives a current of 0
// instead of a division by zero. With a negative off-chip resistance, VOL stops at 0 for SSTL12
// but goes below it for DIFF_SSTL15_VOH75.
TEST_F(Kpio, Standards) {
    // Output AC current scales with capacitance, (CIO_HP + CPKG + OUTPUT_LOAD) / (CIO_HP +
    // OBUF_LOAD). For LVSTL06_12 that is (5 + 0.5 + 1.5) / 10 = 0.7, so 2 becomes 1.4. LVCMOS15_12
    // takes CPKG_LS instead and gets 1.6, and POD12 is also multiplied by RDRV / OUTPUT_IMPEDANCE,
    // 40 / 50, which leaves 1.12. MIPI_DPHY_LP runs at half its own data rate, so its input
    // current per MHz is rescaled by 40 / IOB_FREQ: 0.8 at 50 MHz, and 0 at 0 MHz.
    checkCells(QELMKelvraKpioModel::getGlobal(), R"(
        -> IBUF_POD10_AC_VCCO_CURRENT=1.86
        VCCO15=1.2 -> IBUF_DIFF_POD10_AC_VCCO_CURRENT=2.4
        -> IBUF_LVZTI_15_AC_VCCIO_CURRENT=0.93
        -> IBUF_LVZTI_15_AC_VCCO_CURRENT=1
        -> IBUF_LVZTI_15_PW=0.5
        IOB_FREQ=50 -> IBUF_MIPI_DPHY_LP_AC_VCCIO_CURRENT=0.8
        IOB_FREQ=0  -> IBUF_MIPI_DPHY_LP_AC_VCCIO_CURRENT=0
        VCCAUX=1    -> IBUF_MIPI_DPHY_LP_DC_VCCAUX_CURRENT=0.65
        VCCAUX=0    -> IBUF_MIPI_DPHY_LP_DC_VCCAUX_CURRENT=0.5

        -> IBUF_SSTL12_VOL=0.36
        -> IBUF_SSTL12_VOH=0.84
        -> IBUF_SSTL12_DC_VCCO_CURRENT=7.5
        -> IBUF_DIFF_SSTL12_DC_VCCO_CURRENT=15
        -> IBUF_DIFF_HSUL_12_DC_VCCO_CURRENT=7.5
        OFFCHIP_TERMINATION=0   -> IBUF_SSTL12_DC_VCCO_CURRENT=7.5
        OFFCHIP_TERMINATION=-10 -> IBUF_SSTL12_VOL=0
        OFFCHIP_TERMINATION=-10 -> IBUF_DIFF_SSTL15_VOH75_VOL=-0.2
        INPUT_TERMINATION=0     -> IBUF_SSTL12_VOH=0.6
        INPUT_TERMINATION=0     -> IBUF_SSTL12_DC_VCCO_CURRENT=0
        -> IBUF_SSTL15_VOH80_VOL=0.5
        -> IBUF_SSTL15_VOH80_VOH=1.3
        -> IBUF_SSTL15_VOH80_DC_VCCO_CURRENT=7.5
        -> IBUF_POD12_VOL=0.72
        -> IBUF_POD12_DC_VCCO_CURRENT=6
        -> IBUF_DIFF_POD12_DC_VCCO_CURRENT=12
        -> IBUF_LVSTL_11_VOH33_VOH=0.44
        -> IBUF_LVSTL06_12_VOH=0.24

        INPUT_TERMINATION=50 IBUF_SSTL15_VOH75_VOL=0.5 IBUF_SSTL15_VOH75_VOH=1.25 IBUF_SSTL15_VOH75_PW=0.25
        -> IBUF_SSTL15_VOH75_ONCHIP_POWER=13.4375
        INPUT_TERMINATION=50 IBUF_SSTL15_VOH80_VOL=0.5 IBUF_SSTL15_VOH80_VOH=1 -> IBUF_SSTL15_VOH80_ONCHIP_POWER=10.4166667
        INPUT_TERMINATION=50 IBUF_DIFF_SSTL15_VOH80_VOL=0.5 IBUF_DIFF_SSTL15_VOH80_VOH=1
        -> IBUF_DIFF_SSTL15_VOH80_ONCHIP_POWER=20.8333333
        INPUT_TERMINATION=50 IBUF_DIFF_POD10_VOL=1 IBUF_DIFF_POD10_PW=0.25 -> IBUF_DIFF_POD10_ONCHIP_POWER=7.5
        INPUT_TERMINATION=50 IBUF_LVSTL06_12_VOH=0.5 -> IBUF_LVSTL06_12_ONCHIP_POWER=3.75
        INPUT_TERMINATION=50 IBUF_LVSTL06_12_VOH=0.5 -> IBUF_LVSTL06_12_OFFCHIP_POWER=-3.75
        -> IBUF_LVDS15_OFFCHIP_POWER=-1.5
        -> IBUF_MIPI_DPHY_ZTI_HS_OFFCHIP_POWER=3.2
        -> IBUF_MIPI_DPHY_LP_OFFCHIP_POWER=-0.6

        -> OBUF_DIFF_SSTL12_DC_VCCIO_CURRENT=0
        -> OBUF_DIFF_SSTL12_DC_VCCAUX_CURRENT=-1
        -> OBUF_DIFF_SSTL12_DC_VCCO_PREDRV_CURRENT=0
        -> OBUF_MIPI_DPHY_ZTI_HS_DC_VCCIO_CURRENT=-1
        -> OBUF_LVDS15_DC_VCCO_PREDRV_CURRENT=-1
        -> OBUF_SSTL12_AC_VCCO_PREDRV_CURRENT=0.04
        OUTPUT_IMPEDANCE=0 -> OBUF_SSTL12_AC_VCCO_PREDRV_CURRENT=0
        OUTPUT_IMPEDANCE=0 -> OBUF_LVSTL06_12_AC_VCCO_PREDRV_CURRENT=0
        OUTPUT_IMPEDANCE=0 -> OBUF_LVSTL_11_VOH33_AC_VCCO_PREDRV_CURRENT=1
        OUTPUT_IMPEDANCE=0 -> OBUF_LVSTL06_12_AC_VCCO_CURRENT=0
        -> OBUF_LVSTL06_12_AC_VCCO_CURRENT=1.4
        -> OBUF_LVCMOS15_12_AC_VCCO_CURRENT=1.6
        -> OBUF_POD12_AC_VCCO_CURRENT=1.12
        -> OBUF_LVDS15_AC_VCCO_CURRENT=3
        VCCO15=0 -> OBUF_LVDS15_AC_VCCO_CURRENT=0
        -> OBUF_LVDS15_FIR_AC_VCCO_CURRENT=2

        -> OBUF_SSTL12_VOL=0.272727273
        -> OBUF_SSTL12_VOH=0.927272727
        -> OBUF_POD12_VOL=0.545454545
        -> OBUF_SSTL15_VOH80_VOL=0.520408163
        -> OBUF_SSTL15_VOH80_VOH=1.25510204
        -> OBUF_LVSTL06_12_VOH=0.275
        -> OBUF_LVSTL_11_VOH33_VOH=0.366666667
        -> OBUF_LVSTL_11_VOH50_VOH=0.55
        OUTPUT_IMPEDANCE=-60 -> OBUF_SSTL12_VOH=1.2

        -> OBUF_SSTL12_DC_VCCO_CURRENT=2.72727273
        OBUF_SSTL12_VOL=0.3 OBUF_SSTL12_VOH=0.9 -> OBUF_SSTL12_ONCHIP_POWER=1.8
        OBUF_SSTL12_VOL=0.3 OBUF_SSTL12_VOH=0.9 -> OBUF_SSTL12_OFFCHIP_POWER=1.47272727
        OBUF_POD12_ONCHIP_POWER=1.5 -> OBUF_POD12_OFFCHIP_POWER=-1.5
        -> OBUF_LVSTL_11_VOH33_DC_VCCO_CURRENT=5
        -> OBUF_LVSTL06_12_DC_VCCO_CURRENT=7.11764706
        OBUF_SSTL15_VOH80_PW=0 -> OBUF_SSTL15_VOH80_DC_VCCO_CURRENT=4.08163265
        OBUF_SSTL15_VOH80_PW=1 -> OBUF_SSTL15_VOH80_DC_VCCO_CURRENT=5.91836735
        OBUF_SSTL15_VOH80_VOL=0.3 OBUF_SSTL15_VOH80_VOH=1.2 -> OBUF_SSTL15_VOH80_ONCHIP_POWER=4.9875
        OBUF_DIFF_SSTL15_VOH80_VOL=0.3 OBUF_DIFF_SSTL15_VOH80_VOH=1.2 -> OBUF_DIFF_SSTL15_VOH80_ONCHIP_POWER=4.8
        OBUF_LVSTL_11_VOH33_VOL=0.1 OBUF_LVSTL_11_VOH33_VOH=0.44 -> OBUF_LVSTL_11_VOH33_ONCHIP_POWER=4.456
        OBUF_LVSTL06_12_VOL=0.1 OBUF_LVSTL06_12_VOH=0.44 -> OBUF_LVSTL06_12_ONCHIP_POWER=6.392
        -> OBUF_LVDS15_OFFCHIP_POWER=0.93636
        -> OBUF_LVDS15_ONCHIP_POWER=8.06364
        -> OBUF_LVDS15_FIR_OFFCHIP_POWER=0.9
        -> OBUF_MIPI_DPHY_ZTI_HS_ONCHIP_POWER=2
    )");
}

// A tab reads a few results for each pin: they may not cost the cells of all standards.
TEST_F(Kpio, ComputesTheStandardsOfThePinUnlessAllAreAskedFor) {
    // Counts the float cells that hold a value; the loop's index has to be cast back to the enum
    // to select a cell.
    const auto filled = [](P const& store) {
        int count = 0;
        for (unsigned i = P::FirstICFloat; i < P::LastICFloat; ++i)
            count += !isUnset(store[static_cast<P::FloatEnum>(i)]);
        return count;
    };
    P store;
    store[P::IO_DIRECTION] = "BIDI";
    store[P::INPUT_IO_STANDARD] = "SSTL12";
    // Asking for one result leaves its intermediate cells filled in the store, and that is what
    // the next line counts.
    const float power = QELMKelvraKpioModel::getGlobal().value(P::VCCO_POWER, store);
    EXPECT_LT(filled(store), 25);
    // Runs on the same store, so the cells that are already filled must agree with a full
    // calculation.
    QELMKelvraKpioModel::getGlobal().calculate(store);
    EXPECT_EQ(store[P::VCCO_POWER], power);
    EXPECT_EQ(filled(store), 889 - 92);  // without the levels that no power needs
}

TEST_F(Kpio, ReportsAbsentCoefficientsOfBuffersInUse) {
    // HSUL_12 has no coefficients, but SSTL12 has a full output row. A warning can thus come only
    // from the input side, and only the direction differs between the two calls.
    const auto output = [](std::string const& direction) {
        P store;
        store[P::IO_DIRECTION] = direction;
        store[P::INPUT_IO_STANDARD] = "HSUL_12";
        store[P::OUTPUT_IO_STANDARD] = "SSTL12";
        // Only one capture of stdout can be open at a time, so each call has to end it by fetching
        // the text.
        testing::internal::CaptureStdout();
        QELMKelvraKpioModel::getGlobal().calculate(store);
        EXPECT_EQ(store[P::IBUF_HSUL_12_DC_VCCIO_CURRENT], 0);
        EXPECT_EQ(store[P::OBUF_HSUL_12_PW], unsetValue<float>);
        return testing::internal::GetCapturedStdout();
    };
    // With direction OUTPUT the input buffer is idle: its absent coefficients still give a current
    // of 0, but no message.
    EXPECT_EQ(output("OUTPUT"), "");
    EXPECT_NE(output("INPUT").find("Warning: no coefficient QELMKelvraKpioData IBUF HSUL_12.VCCINT_IO_DC"),
              std::string::npos);
}

TEST_F(Kpio, IoList) {
    auto const& data = QELMKelvraKpioData::getGlobal();
    EXPECT_EQ(data.getCfgKeys({"IO_LIST"}), std::vector<std::string>{"FIRST"});
    EXPECT_EQ(data.getIoList("FIRST", "IBUF_INT_NAME"), "SSTL12");
    // A field that the entry lacks comes back as unset, not as an error.
    EXPECT_TRUE(isUnset(data.getIoList("FIRST", "OBUF_INT_NAME")));
}
