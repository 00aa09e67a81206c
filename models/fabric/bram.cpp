/*
 * Estimates the power that a row of equal block RAMs draws from VCCINT and VCCRAM. The constructor
 * fills the sheet with defaults and with formulas that read other cells. MODE and the port widths
 * select a primitive; its table currents are weighted by the shares of cycles in which a port
 * reads, writes or stands by, and clock, voltage and the number of active blocks turn them into a
 * power for each port. At the end each rail adds its two ports and adjusts the sum to the supply
 * voltage that was set.
 */
#include "models/fabric/bram.h"

#include <map>

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraBramData)
QELM_GLOBAL_OBJECT(QELMKelvraBramModel)

namespace {

using P = QELMKelvraBramParams;
using Cells = QELMKelvraBramModel::Cells;
using CurrentTable = decltype(&QELMKelvraBramData::DynamicCurrentVccint);

// All of these names begin slot names such as BLKR36_A_VCCINT_PWR, so a new mode also needs power
// slots for both ports and both rails.
char const* const modes[] = {"BLKR18",
                             "BLKR18SDP",
                             "BLKR36",
                             "BLKR36SDP",
                             "BLKR36SDP_ECC",
                             "BLKR36SDP_ECC_ENCODE_ONLY",
                             "BLKR36SDP_ECC_DECODE_ONLY"};
constexpr std::pair<std::string_view, char const*> writeModes[] = {
    {"READ_FIRST", "RF_"}, {"WRITE_FIRST", "WF_"}, {"NO_CHANGE", "NC_"}};

// The reads or the writes of a port. Port A reads and port B writes in every mode; the other way round only in the
// modes with two full ports.
struct Access {
    // Alone it is a key of PerTrCurrent; behind the prefix of a write mode it is a key of the
    // dynamic currents, as "WF_" and "R" give "WF_R".
    char const* letter;
    bool inEveryMode;
};

bool isOn(Cells& c, Access access) { return access.inEveryMode || c[P::MODE] == "BLKR18" || c[P::MODE] == "BLKR36"; }

// The primitive under which the coefficients stand. Unknown modes and pairs of widths have none and draw nothing.
std::string_view primitive(Cells& c) {
    const auto a = c[P::PORT_A_BIT_WIDTH];
    const auto b = c[P::PORT_B_BIT_WIDTH];
    if (c[P::MODE] == "BLKR18SDP") {
        if (a == 36 && b == 36) return "BLKR18SDP_36_36";
        // A narrow port takes the coefficients of 18 bits, so 36 by 9 gives BLKR18SDP_36_18.
        // Widths from 19 to 35 match no branch, and neither do two narrow ports.
        if (a == 36 && b <= 18) return "BLKR18SDP_36_18";
        if (a <= 18 && b == 36) return "BLKR18SDP_18_36";
        return "";
    }
    if (c[P::MODE] == "BLKR36SDP") {
        if (a == 72 && b == 72) return "BLKR36SDP_72_72";
        if (a == 72 && b <= 36) return "BLKR36SDP_72_36";
        if (a <= 36 && b == 72) return "BLKR36SDP_36_72";
        return "";
    }
    // For the other modes the widths play no part. The cell holds a std::string, so the names are
    // compared by content and not by pointer.
    const auto mode = std::find(std::begin(modes), std::end(modes), c[P::MODE]);
    return mode == std::end(modes) ? "" : *mode;
}

float standbyCurrent(Cells& c) {
    const auto key = primitive(c);
    return key.empty() ? 0 : c.data.StandbyCurrent(key);
}

float toggleCurrent(Cells& c, Access access, float toggleRate) {
    const auto key = primitive(c);
    if (key.empty() || !isOn(c, access)) return 0;
    // The dynamic currents already hold a toggle rate of 25 per cent, and this is only the
    // difference from it: a rate of 0.5 adds 25 times the coefficient, 0.25 adds nothing, and
    // 0.125 takes 12.5 times the coefficient away.
    return c.data.PerTrCurrent(key, access.letter) * (toggleRate * 100 - 25);
}

float accessCurrent(Cells& c, Access access, std::string const& writeMode, CurrentTable table) {
    const auto key = primitive(c);
    const auto mode = std::find_if(std::begin(writeModes), std::end(writeModes),
                                   [&](auto const& candidate) { return candidate.first == writeMode; });
    // The write mode is part of the key for reads too, so an unknown one stops both kinds of
    // access. The tables are not consulted in any of these cases.
    if (key.empty() || mode == std::end(writeModes) || !isOn(c, access)) return 0;
    return (c.data.*table)(key, std::string(mode->second) + access.letter);
}

}  // namespace

QELMKelvraBramModel::QELMKelvraBramModel() {
    // With 102 blocks in groups of 4, MOD is 2, BRAM_MOD 100 and BRAM_IN_CASC 25, which leaves 77
    // on standby, the two of the incomplete group among them. MOD_STDBY_CURRENT reads the port
    // widths, whose rows are added only in the loop below, so the formulas must not run before the
    // constructor is done.
    rows({
        {P::VCCINT, 0.88f},
        {P::VCCRAM, 0.88f},
        {P::NUM_BRAMS, 100},
        {P::CASCADE_GROUP_SIZE, 4},
        {P::MODE, "BLKR18"},

        // one block of each whole cascade group is active, the others stand by
        {P::MOD, [](Cells& c) { return modulo(c[P::NUM_BRAMS], c[P::CASCADE_GROUP_SIZE]); }},
        {P::BRAM_MOD, [](Cells& c) { return c[P::NUM_BRAMS] - c[P::MOD]; }},
        {P::BRAM_IN_CASC, [](Cells& c) { return quotient(c[P::BRAM_MOD], c[P::CASCADE_GROUP_SIZE]); }},
        {P::UNUSED_BRAM_STDBY, [](Cells& c) { return c[P::NUM_BRAMS] - c[P::BRAM_IN_CASC]; }},
        {P::MOD_STDBY_CURRENT, standbyCurrent},
    });

    for (std::string port : {"A", "B"}) {
        const Access read{"R", port == "A"};
        const Access write{"W", port == "B"};
        // The formulas outlive this loop, so they capture the slots by value; references would
        // dangle.
        const auto clock = floatSlot("PORT_" + port + "_CLOCK");
        const auto enableRate = floatSlot("PORT_" + port + "_ENABLE_RATE");
        const auto writeEnable = floatSlot("PORT_" + port + "_WRITE_ENABLE");
        const auto writeMode = stringSlot("PORT_" + port + "_WRITE_MODE");
        const auto toggleRate = floatSlot("TOGGLE_RATE_" + port);
        const auto readRate = floatSlot("READ_RATE_" + port);
        const auto writeRate = floatSlot("WRITE_RATE_" + port);
        const auto toggleRead = floatSlot("TR_CALC_READ_" + port);
        const auto toggleWrite = floatSlot("TR_CALC_WRITE_" + port);
        const auto standby = floatSlot("STDBY_CALC_" + port);
        const auto unused = floatSlot("UNUSED_BRAM_CALC_" + port);
        // With the default rates a port is enabled in 0.25 of the cycles, writes in 0.125 and
        // reads in the remaining 0.125. In BLKR18SDP port A cannot write, so all of its 0.25 goes
        // to reads, while port B writes in 0.125 and reads nothing.
        const auto writes = [=](Cells& c) {
            return isOn(c, write) ? QELMHelperUtils::MIN(c[enableRate], c[writeEnable]) : 0;
        };
        rows({
            {clock, 300.0f},
            {enableRate, 0.25f},
            {writeEnable, 0.125f},
            {writeMode, "WRITE_FIRST"},
            {toggleRate, 0.5f},
            {intSlot("PORT_" + port + "_BIT_WIDTH"), 18},

            {writeRate, writes},
            {readRate, [=](Cells& c) { return isOn(c, read) ? c[enableRate] - writes(c) : 0; }},
            {toggleRead, [=](Cells& c) { return toggleCurrent(c, read, c[toggleRate]); }},
            {toggleWrite, [=](Cells& c) { return toggleCurrent(c, write, c[toggleRate]); }},
            {standby, [=](Cells& c) { return c[P::MOD_STDBY_CURRENT] * (1 - c[enableRate]); }},
            {unused,
             [=](Cells& c) {
                 // Each port adds this term at its own clock, so the blocks on standby count once
                 // for port A and once for port B.
                 return c[clock] * c.data.SimVoltage("VCCINT") * 0.001 * c[P::UNUSED_BRAM_STDBY] *
                        c[P::MOD_STDBY_CURRENT];
             }},
        });
        for (std::string rail : {"VCCINT", "VCCRAM"}) {
            const auto table = rail == "VCCINT" ? &QELMKelvraBramData::DynamicCurrentVccint
                                                : &QELMKelvraBramData::DynamicCurrentVccram;
            const auto activity = floatSlot("ACTIVITY_" + port + "_" + rail);
            const auto readCurrent = floatSlot("READ_CURRENT_" + port + "_" + rail);
            const auto writeCurrent = floatSlot("WRITE_CURRENT_" + port + "_" + rail);
            // A clock of 300 and 25 active blocks give 300 * 0.001 * 25 = 7.5 times the simulated
            // voltage.
            rows({
                {activity, [=](Cells& c) { return c[clock] * c.data.SimVoltage(rail) * 0.001 * c[P::BRAM_IN_CASC]; }},
                {readCurrent, [=](Cells& c) { return accessCurrent(c, read, c[writeMode], table); }},
                {writeCurrent, [=](Cells& c) { return accessCurrent(c, write, c[writeMode], table); }},
            });
            const auto power = [=](Cells& c) {
                // VCCRAM pays for reads and writes only. Standby, the correction for toggling and
                // the unused blocks are charged to VCCINT.
                if (rail == "VCCRAM") {
                    return (c[writeCurrent] * c[writeRate] + c[readRate] * c[readCurrent]) * c[activity];
                }
                const float active =
                    c[readRate] * (c[toggleRead] + c[readCurrent]) + (c[toggleWrite] + c[writeCurrent]) * c[writeRate];
                return c[unused] + c[activity] * (c[standby] + active);
            };
            // The formula follows the MODE cell and not the mode in the slot's name, so the slots
            // of all modes get the same value and the sum below picks the pair of the current
            // mode.
            for (std::string mode : modes) row({floatSlot(mode + "_" + port + "_" + rail + "_PWR"), power});
        }
    }

    for (std::string rail : {"VCCINT", "VCCRAM"}) {
        std::map<std::string, std::pair<P::FloatEnum, P::FloatEnum>> ports;
        for (std::string mode : modes) {
            ports[mode] = {floatSlot(mode + "_A_" + rail + "_PWR"), floatSlot(mode + "_B_" + rail + "_PWR")};
        }
        row({floatSlot(rail + "_POWER"), [=, voltage = floatSlot(rail)](Cells& c) {
                 const auto mode = ports.find(c[P::MODE]);
                 // The lambda deduces its type from both returns, which must agree, hence 0.0 and
                 // not 0.
                 if (mode == ports.end()) return 0.0;
                 const float sum = c[mode->second.first] + c[mode->second.second];
                 // The currents were multiplied by the simulated voltage in the activity, so the
                 // voltage that was set comes in only here.
                 return sum * voltageScaling(c[voltage], c.data.SimVoltage(rail));
             }});
    }
}
