/*
 * Estimates the power that cascaded JRAM blocks draw from VCCINT and VCCRAM. The constructor first
 * sets the defaults, then derives for each port its access rates and clock currents, and from
 * these the shares of time in which a block is active, on standby or asleep. Mean toggle rates of
 * the pins scale the data currents. The last rows weight all currents by those rates and shares,
 * convert the sum to the power of one block and multiply it by NUM_JRAMS.
 */
#include "models/fabric/jram.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraJramData)
QELM_GLOBAL_OBJECT(QELMKelvraJramModel)

namespace {

using P = QELMKelvraJramParams;
using Cells = QELMKelvraJramModel::Cells;

// Currents of a component, in mA at 1000 MHz.
float clockCurrent(Cells& c, char const* component) { return c.data.DynamicCurrents(component, "VCCINT_CLK"); }
float dataCurrent(Cells& c, char const* component) { return c.data.DynamicCurrents(component, "VCCINT_DATA"); }
float ramCurrent(Cells& c, char const* component) { return c.data.DynamicCurrents(component, "VCCRAM"); }

// The current of a component whose data path toggles at this rate; the coefficients hold for a quarter.
double toggling(Cells& c, char const* component, P::FloatEnum rate) {
    // A rate of 0.25 gives the table's current itself, 0.125 half of it.
    return c[rate] * dataCurrent(c, component) * 4.0;
}

double standbyCurrent(Cells& c, char const* component, P::FloatEnum toggleRate) {
    // The cascade scales the toggling part only; the clock part follows the widths of the ports
    // instead.
    const float scale = c[P::IS_CASCADED_SOFAR] == "YES" ? c[P::REG_CAS_SCALE_FACTOR] : 1;
    return toggling(c, component, toggleRate) * scale + c[P::PORT_WIDTH_SCALE] * clockCurrent(c, component);
}

// The mean over an idle period: a cycle of standby, two in which the block falls asleep and wakes, and the rest asleep.
double idleCurrent(Cells& c, float standby, float transition, float asleep) {
    // The weights add up to one: ten cycles give 0.1 for standby, 0.2 for the transitions and 0.7
    // for sleep. It takes at least three cycles to keep the last weight from going negative.
    const auto cycles = c[P::AVG_INACTIVE_CYCLES];
    return standby * ratioOf(1.0, cycles) + (transition + standby) * ratioOf(2.0, cycles) +
           asleep * (1 - ratioOf(3.0, cycles));
}

// Finds the slot of port B from that of port A, so it has to be given the slot of port A.
bool isEither(Cells& c, P::StringEnum portA) { return c[portA] == "YES" || c[nth(portA, 1)] == "YES"; }

// The data bits of the ports that read, or write, at all.
std::int64_t widthInUse(Cells& c, P::FloatEnum portA) {
    const float a = c[portA];
    const float b = c[nth(portA, 1)];
    if (a + b == 0) return 0;
    // A port with a rate of 0 adds no bits: if both are 72 bits wide and only A writes, the result
    // for WRITE_RATE_A is 72 and not 144.
    return (a == 0 ? 0 : c[P::DATA_WIDTH_A]) + (b == 0 ? 0 : c[P::DATA_WIDTH_B]);
}

// From mA at 1000 MHz to mW.
float powerOfCurrent(Cells& c, P::FloatEnum voltage, char const* rail) {
    const float simulated = c.data.ScaleFactors("SIM_VOLTAGE", rail);
    // The currents hold at the simulated voltage, so that is the base, and voltageScaling adjusts
    // it to the voltage that was set. A clock of 500 MHz counts half of the current.
    return c[P::CLOCK_FREQ] * (simulated * voltageScaling(c[voltage], simulated)) / 1000;
}

}  // namespace

QELMKelvraJramModel::QELMKelvraJramModel() {
    // A group of 4 has a LATENCY of 4 / 3 rounded up, which is 2. AVG_INACTIVE_CYCLES stays at 10
    // until a group has more than 12 blocks.
    rows({
        {P::NUM_JRAMS, 1},
        {P::MODE, "JRAM288"},
        {P::VCCINT, 0.72f},
        {P::VCCRAM, 0.72f},
        {P::CLOCK_FREQ, 500.0f},
        {P::INPUT_TOGGLE_RATE, 0.125f},
        {P::OUTPUT_TOGGLE_RATE, 0.125f},
        {P::CASCADE_GROUP_SIZE, 1},
        {P::LATENCY, [](Cells& c) { return QELMHelperUtils::ROUNDUP(c[P::CASCADE_GROUP_SIZE] / 3.0f, 0); }},
        {P::IS_CASCADED_SOFAR, [](Cells& c) { return c[P::LATENCY] > 0 ? "YES" : "NO"; }},
        {P::AUTO_SLEEP_ENABLED, "NO"},
        {P::AUTO_SLEEP_LATENCY, 8},
        {P::AVG_INACTIVE_CYCLES, [](Cells& c) { return QELMHelperUtils::MAX(10, c[P::CASCADE_GROUP_SIZE] - 2); }},
        {P::SLEEP_RATE, 0.0f},
    });
    // From a slot of port A, nth gives that of port A for 0 and of port B for 1, so one set of
    // formulas serves both ports.
    for (unsigned port : {0, 1}) {
        const auto dataWidth = nth(P::DATA_WIDTH_A, port);
        const auto matrixSize = nth(P::MATRIX_SIZE_A, port);
        const auto enableRate = nth(P::ENABLE_RATE_A, port);
        const auto writeEnable = nth(P::WRITE_ENABLE_A, port);
        const auto registers = nth(P::REG_CAS_USED_A, port);
        const auto writeRate = [=](Cells& c) { return QELMHelperUtils::MIN(c[enableRate], c[writeEnable]); };
        // At least 1, so that a matrix size of 0 does not make the rates divide by zero.
        const auto blocks = [=](Cells& c) { return QELMHelperUtils::MAX(1, c[matrixSize]); };
        const auto inputRegister = [=](Cells& c) {
            // The input register counts only where the port's matrix is a single block. The clock
            // currents for reads and for writes both include it.
            return c[matrixSize] == 1 ? c[registers] * clockCurrent(c, "PIREG_PRE") : 0;
        };
        // The mode switches encoding and decoding together and for both ports; the default JRAM288
        // leaves them off.
        const auto ecc = [](Cells& c) { return c[P::MODE].ends_with("ECC") ? "YES" : "NO"; };
        // With the default rates and a matrix of 4 blocks, a block sees 0.125 / 4 = 0.03125 reads
        // per cycle and as many writes.
        rows({
            {dataWidth, 72},
            {nth(P::PORT_WIDTH_A, port),
             [=](Cells& c) {
                 const auto width = c[dataWidth];
                 // Rounds up to the next width of a port: 20 bits take 36 and 40 take 72. The
                 // formulas further down only ask whether the result is above 36.
                 return width > 36 ? 72 : width > 18 ? 36 : width > 9 ? 18 : 9;
             }},
            {matrixSize, P::CASCADE_GROUP_SIZE},
            {enableRate, 0.25f},
            {writeEnable, 0.125f},
            {registers, [](Cells& c) { return quotient(c[P::LATENCY], c[P::CASCADE_GROUP_SIZE]); }},
            {nth(P::ECC_RD_ENABLE_A, port), ecc},
            {nth(P::ECC_WR_ENABLE_A, port), ecc},

            // the accesses of a port are spread over the blocks of its group
            {nth(P::READ_RATE_A, port), [=](Cells& c) { return (c[enableRate] - writeRate(c)) / blocks(c); }},
            {nth(P::WRITE_RATE_A, port), [=](Cells& c) { return writeRate(c) / blocks(c); }},
            {nth(P::PRD1_CLK_VCCINT_A, port),
             [=](Cells& c) { return clockCurrent(c, "PRD1_BASE") + clockCurrent(c, "POREG_ECC") + inputRegister(c); }},
            {nth(P::PWR1_CLK_VCCINT_A, port),
             [=](Cells& c) { return clockCurrent(c, "PWR1_BASE") + inputRegister(c); }},
        });
    }
    rows({
        // how the time is spent
        {P::SLEEP_RATE_FINAL,
         [](Cells& c) {
             // SLEEP_RATE counts only while automatic sleep is off.
             if (c[P::AUTO_SLEEP_ENABLED] != "YES") return c[P::SLEEP_RATE];
             // Idle periods shorter than the latency never let the block fall asleep; an equal
             // length is enough.
             if (c[P::AVG_INACTIVE_CYCLES] < c[P::AUTO_SLEEP_LATENCY]) return 0.0f;
             const double idle = 1.0 - ratioOf(c[P::ENABLE_RATE_A], c[P::MATRIX_SIZE_A]);
             // Two ports enabled in 0.25 of the cycles, each on one block, leave 1 - 0.25 - 0.25 =
             // 0.5 for sleep. Busier ports could push this below zero, hence the lower limit.
             return QELMHelperUtils::MAX(idle - ratioOf(c[P::ENABLE_RATE_B], c[P::MATRIX_SIZE_B]), 0);
         }},
        {P::ACTIVE_RATE,
         [](Cells& c) {
             const float accesses = c[P::READ_RATE_A] + c[P::WRITE_RATE_A] + c[P::READ_RATE_B] + c[P::WRITE_RATE_B];
             // Accesses of both ports are added as if they never shared a cycle, so the sum may
             // exceed the time that sleep leaves and is cut to it. STBY_RATE then takes the
             // remainder.
             return QELMHelperUtils::MIN(1 - c[P::SLEEP_RATE_FINAL], accesses);
         }},
        {P::STBY_RATE,
         [](Cells& c) { return QELMHelperUtils::MAX(0, 1 - c[P::ACTIVE_RATE] - c[P::SLEEP_RATE_FINAL]); }},

        // the mean toggle rates of all input pins, 52 of them for addresses, and of all output pins
        {P::TR_ADDR, P::INPUT_TOGGLE_RATE},
        {P::TRI_FINAL,
         [](Cells& c) {
             // The divisor is 144 data bits and 52 address bits. If both ports write 72 bits and
             // everything toggles at 0.125, this is (18 + 6.5) / 196 = 0.125; if only one writes,
             // it falls to about 0.079.
             return (widthInUse(c, P::WRITE_RATE_A) * c[P::INPUT_TOGGLE_RATE] + 52 * c[P::TR_ADDR]) / 196;
         }},
        {P::TRO_FINAL, [](Cells& c) { return widthInUse(c, P::READ_RATE_A) * c[P::OUTPUT_TOGGLE_RATE] / 144; }},
        {P::TR_STDBY, P::TRI_FINAL},

        {P::PORT_WIDTH_SCALE,
         [](Cells& c) {
             const int wide = (c[P::PORT_WIDTH_A] > 36) + (c[P::PORT_WIDTH_B] > 36);
             // The full scale of 1 belongs to two ports wider than 36 bits; the table supplies the
             // factor for one such port or none.
             return wide == 2 ? 1 : c.data.ScaleFactors(wide == 1 ? "PSTBY_PORT_SCALE2" : "PSTBY_PORT_SCALE1");
         }},
        {P::REG_CAS_SCALE_FACTOR,
         [](Cells& c) { return c[P::IS_CASCADED_SOFAR] == "YES" ? c.data.ScaleFactors("REG_CAS_SCALE") : 1; }},

        {P::PSTBYPG_VCCINT, [](Cells& c) { return standbyCurrent(c, "PSTBYPG", P::TR_STDBY); }},
        {P::PSTBY_VCCINT, [](Cells& c) { return standbyCurrent(c, "PSTBY", P::TR_STDBY); }},
        {P::PSTBY_RW_VCCINT, [](Cells& c) { return standbyCurrent(c, "PSTBY", P::TRI_FINAL); }},
        {P::PSLP_VCCINT,
         [](Cells& c) { return idleCurrent(c, c[P::PSTBY_VCCINT], dataCurrent(c, "PSLPT"), c[P::PSTBYPG_VCCINT]); }},
        {P::PSLP_VBRAM, [](Cells& c) { return idleCurrent(c, ramCurrent(c, "PSTBY"), ramCurrent(c, "PSLPT"), 0); }},

        // from block to block of a cascade, with and without a register on the way
        {P::PCAS_IN_VCCINT, [](Cells& c) { return toggling(c, "PCAS_IN", P::TRI_FINAL); }},
        {P::PCAS_RDOUT_VCCINT, [](Cells& c) { return toggling(c, "PCAS_RDOUT", P::TRO_FINAL); }},
        {P::PCASPIPE_IN_VCCINT,
         [](Cells& c) { return toggling(c, "PCASPIPE_IN", P::TRI_FINAL) + clockCurrent(c, "PCASPIPE_IN"); }},
        {P::PCASPIPE_RDOUT_VCCINT,
         [](Cells& c) { return toggling(c, "PCASPIPE_RDOUT", P::TRO_FINAL) + clockCurrent(c, "PCASPIPE_RDOUT"); }},

        {P::PRW1_DATA_VCCINT,
         [](Cells& c) {
             const auto size = c[P::CASCADE_GROUP_SIZE];
             double read = toggling(c, "PRD1_BASE", P::TRO_FINAL) + toggling(c, "POREG_ECC", P::TRO_FINAL);
             double write = toggling(c, "PWR1_BASE", P::TRI_FINAL);
             // Decoding belongs to reads and toggles with the outputs, encoding belongs to writes
             // and toggles with the inputs. One port that uses it is enough, and a second adds
             // nothing.
             if (isEither(c, P::ECC_RD_ENABLE_A)) read += toggling(c, "PECC_DEC", P::TRO_FINAL);
             if (isEither(c, P::ECC_WR_ENABLE_A)) write += toggling(c, "PECC_ENC", P::TRI_FINAL);
             // This is the data part of the input register, whose clock part is in the clock
             // currents of the ports. It too counts only for a block on its own.
             if (size == 1 && (c[P::REG_CAS_USED_A] == 1 || c[P::REG_CAS_USED_B] == 1)) {
                 write += toggling(c, "PIREG_PRE", P::TRI_FINAL);
             }
             // The read current is shared among the blocks of the group, the write current counts
             // in full for each block.
             return ratioOf(read, size) + write;
         }},

        {P::VCCINT_ACTIVE_POWER,
         [](Cells& c) {
             float current = 0;
             for (unsigned port : {0, 1}) {
                 const float reads = c[nth(P::READ_RATE_A, port)] * c[nth(P::PRD1_CLK_VCCINT_A, port)];
                 const float writes = c[nth(P::WRITE_RATE_A, port)] * c[nth(P::PWR1_CLK_VCCINT_A, port)];
                 const bool isWide = c[nth(P::PORT_WIDTH_A, port)] > 36;
                 // The clock currents hold for a port wider than 36 bits; a narrower one is scaled
                 // by the table's factor.
                 current += (reads + writes) * (isWide ? 1 : c.data.ScaleFactors("CLK_PORT_SCALE"));
             }
             // Each state has its own standby current, weighted by its share of the time.
             // PSTBY_RW_VCCINT and PSTBY_VCCINT differ only once TR_STDBY is set apart from
             // TRI_FINAL.
             current += c[P::ACTIVE_RATE] * c[P::PSTBY_RW_VCCINT] + c[P::SLEEP_RATE_FINAL] * c[P::PSLP_VCCINT] +
                        c[P::STBY_RATE] * c[P::PSTBY_VCCINT] + 2 * c[P::PRW1_DATA_VCCINT];
             // A block on its own has no neighbour to pass data to.
             if (c[P::CASCADE_GROUP_SIZE] > 1) {
                 const float registers = c[P::REG_CAS_USED_A] + c[P::REG_CAS_USED_B];
                 // The flags of the two ports are taken as 0 or 1, so their sum splits two shares:
                 // one port with a register gives one share without and one with the register's
                 // currents.
                 current += (2 - registers) * (c[P::PCAS_RDOUT_VCCINT] + c[P::PCAS_IN_VCCINT]) +
                            registers * (c[P::PCASPIPE_IN_VCCINT] + c[P::PCASPIPE_RDOUT_VCCINT]);
             }
             return current * powerOfCurrent(c, P::VCCINT, "VCCINT");
         }},
        {P::VCCRAM_ACTIVE_POWER,
         [](Cells& c) {
             const float reads = (c[P::READ_RATE_A] + c[P::READ_RATE_B]) * ramCurrent(c, "PRD1_BASE");
             const float writes = (c[P::WRITE_RATE_A] + c[P::WRITE_RATE_B]) * ramCurrent(c, "PWR1_BASE");
             // Standby current flows in active cycles as well, and reads and writes come on top of
             // it. The time asleep is left to PSLP_VBRAM, which for ten idle cycles is 0.3 of the
             // standby and 0.2 of the transition current, as sleep itself draws nothing here.
             const float standby = (c[P::ACTIVE_RATE] + c[P::STBY_RATE]) * ramCurrent(c, "PSTBY");
             return (reads + writes + standby + c[P::SLEEP_RATE_FINAL] * c[P::PSLP_VBRAM]) *
                    powerOfCurrent(c, P::VCCRAM, "VCCRAM");
         }},
        {P::VCCINT_PWR_N_JRAMS, [](Cells& c) { return c[P::VCCINT_ACTIVE_POWER] * c[P::NUM_JRAMS]; }},
        {P::VCCRAM_PWR_N_JRAMS, [](Cells& c) { return c[P::VCCRAM_ACTIVE_POWER] * c[P::NUM_JRAMS]; }},
    });
}
