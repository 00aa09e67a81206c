/*
 * Checks a device's static power model against a small coefficient table whose numbers can be
 * worked out by hand. The data and model are process-wide singletons, so the suite set-up writes
 * the table to disk before their first use, and each test then starts with a store of its own. A
 * test sets input slots, runs calculate, and reads results through value, which computes a slot
 * that is still unset and returns one that already holds a value. The cases follow a current from
 * leakage through voltage scaling and block counts to the rail, power-up and device totals.
 */
#include "models/static/static.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

using namespace qelm;

using P = QELMKelvraStaticParams;
using Names = std::vector<std::string>;

namespace {

class Static : public testing::Test {
  protected:
    // Runs before the first fixture object exists, and so before the member below asks for the
    // global model. The static local keeps the directory and the environment variable in place
    // until the process ends.
    static void SetUpTestSuite() {
        static CoefficientFiles files;
        // Most constants are 0.5, which a float holds exactly, so sums and small multiples stay
        // exact. The recurring 0.6931472 is ln 2: a scaling of C1 * exp(C2 * V) then doubles with
        // each volt. Changing a number here changes the expected values in several tests.
        files.write("QELMKelvraStaticData", R"(
            INT_TO_EXT_DEV_MAP = { QT22K40 = "KLAA2100"; QT12K20 = "KLAA1200"; };
            SKU_LIST = { SPEED_1 = { MP = { STANDARD = { INDUSTRIAL = { OD_NO = "MP"; }; }; }; }; };
            SUPPLY_LIST = { VCCRAM = { ALIASES = "VCCBRAM"; }; };
            VT_COEFFICIENT = {
                KLAA2100 = {
                    TYP = {
                        VCCSOC = { A = 1e-5; B = 2e-4; C = 3e-3; D = 0.04; E = 0.5; CONST = 6; };
                        VCCAUX = { CONST = 0.5; };
                        VCCOPMIO0 = { CONST = 0.5; };
                        VCCOPMIO1 = { CONST = 0.5; };
                    };
                    MAX = {
                        VCCSOC = { CONST = 0.5; };
                        VCCBATT = { CONST = 0.5; };
                        VCCINT = { CONST = 0.5; };
                        VCCINTQXM = { CONST = 0.5; };
                        VCCVZ = { CONST = 0.5; };
                    };
                };
                BRAM_CORE_ACTIVE = { TYP = { VCCINT = { CONST = 0.5; }; }; };
                PSS_BASE_CORE_RPU_TIEOFF_WRAPPER = { TYP = { VCCPSLP = { CONST = 0.5; }; }; };
                PSS_BASE_CORE_OCM_MEMORY = { TYP = { VCCPSLP = { CONST = 0.5; }; }; };
                ADC_CORE = { TYP = { VCCHSAMS = { CONST = 0.5; }; }; };
                TQA_QUAD_TOP_CORE = { TYP = { VCCINT = { CONST = 0.5; }; }; };
                TQB_QUAD_TOP_CORE = { MAX = { MTQAAVCC = { CONST = 0.5; }; }; };
                TQC_QUAD_TOP_CORE = { TYP = { VCCINT = { CONST = 0.5; }; }; };
                KPIOBANK = { MAX = { VCCO12 = { CONST = 0.5; }; }; };
                OCM2ISLAND = { MAX = { VCCPSLP = { CONST = 0.5; }; }; };
            };
            BINNING_FACTORS = { BRAM_CORE = { TYP = { VCCINT = { MP = 3; }; }; }; };
            VOLTAGE_SCALING = {
                KLAA2100 = {
                    TYP = {
                        VCCSOC = { C1 = 3; C2 = 0.6931472; };
                        VCCAUX = { C1 = 1; C2 = 0.6931472; C3 = 0.6931472; };
                        VCCINTIO = { C2 = 1; };
                    };
                };
                TQB_QUAD_TOP_CORE = { MAX = { MTQAAVCC = { C1 = 1; C2 = 0.6931472; }; }; };
            };
            VOLTAGE_RANGE = {
                MIN = { VCCSOC = { MP = 0.75; }; MTQAAVCC = { MP = 0.85; }; };
                NOM = { VCCSOC = { MP = 0.8; }; MTQAAVCC = { MP = 0.9; }; };
                MAX = { VCCSOC = { MP = 0.85; }; };
            };
            TOTAL_POWER_FACTORS = {
                KLAA2100 = {
                    VCCSOC = 2; VCCBATT = 2; VCCINT = 2; VCCINTQXM = 2; VCCVZ = 2; VCCO12 = 2; MTQAAVCC = 2; VCCPSLP = 2;
                };
            };
            GT_INFO = { KLAA2100 = { ANY = 1; }; };
            PART_STATUS = { KLAA2100 = { ANY = "ready"; }; };
            UNBONDED_GT_INFO = { KLAA2100 = { TQA = 11; TQC_56G = 15; }; };
            POWERUP_CURRENT = {
                KLAA2100 = {
                    VCCSOC = 250; VCCBATT = 250; VCCFUSE = 250; VCCVCUINT = 250; VCCINTQXM = 250; VCCO12 = 250;
                    MTQAAVCC = 250; VCCPSLP = 250;
                };
            };
        )");
    }
    QELMKelvraStaticModel const& model = QELMKelvraStaticModel::getGlobal();
    P store;
};

TEST_F(Static, NamesOfSlots) {
    // LastFloat is the end marker, and it is also what the lookup returns for an unknown name. If
    // two slots shared a name, the lookup could return only one of them and the other would fail
    // here.
    for (unsigned slot = 0; slot < P::LastFloat; ++slot) {
        EXPECT_EQ(P::string_to_float_enum(P::enum_to_string(static_cast<P::FloatEnum>(slot))), slot);  // no name twice
    }
    Names names;
    // The text outputs are asked for first because both calls use the same list: it has to be
    // empty here for the count below to cover float outputs alone.
    P::getStringModelOutputNames(names);
    EXPECT_EQ(names, Names());
    P::getFloatModelOutputNames(names);
    EXPECT_EQ(names.size(), 148u);
}

TEST_F(Static, Tables) {
    QELMKelvraStaticData const& data = QELMKelvraStaticData::getGlobal();
    EXPECT_EQ(data.getCfgKeys({}), (Names{"INT_TO_EXT_DEV_MAP", "SKU_LIST", "SUPPLY_LIST", "VT_COEFFICIENT",
                                          "BINNING_FACTORS", "VOLTAGE_SCALING", "VOLTAGE_RANGE", "TOTAL_POWER_FACTORS",
                                          "GT_INFO", "PART_STATUS", "UNBONDED_GT_INFO", "POWERUP_CURRENT"}));
    // Nested keys come back sorted, not in the order of the file, which lists QT22K40 first. The
    // top-level tables above keep their own order.
    EXPECT_EQ(data.getCfgKeys({"INT_TO_EXT_DEV_MAP"}), (Names{"QT12K20", "QT22K40"}));
    EXPECT_EQ(data.getIntToExtDevMap("QT22K40"), "KLAA2100");
    EXPECT_EQ(data.getSupplyList("VCCRAM", "ALIASES"), "VCCBRAM");
    // An absent entry is no error: a text lookup yields this marker, and a float lookup yields the
    // unset value, as for MTQAAVCC below, which the MAX voltages do not list.
    EXPECT_EQ(data.getSupplyList("VCCINT", "ALIASES"), "UninitializedString");
    EXPECT_EQ(data.getGtInfo("KLAA2100", "ANY"), 1);
    EXPECT_EQ(data.getPartStatus("KLAA2100", "ANY"), "ready");
    EXPECT_EQ(data.getVoltageRange("MAX", "MTQAAVCC", "MP"), unsetValue<float>);
}

TEST_F(Static, EverySlotHasARule) {
    model.calculate(store);
    std::map<std::string, int> unset;  // by the ending of the names
    // The end marker is passed as its enum type, so decltype can turn the counter back into an
    // int, float or text slot and select the matching overloads.
    const auto checkSlots = [&](auto end) {
        for (unsigned i = 0; i < end; ++i) {
            const auto slot = static_cast<decltype(end)>(i);
            const std::string name = P::enum_to_string(slot);
            // Only slots that calculate left unset go on from here. The First and Last names are
            // range markers, not values.
            if (!isUnset(store[slot]) || name.starts_with("First") || name.starts_with("Last")) continue;
            // Asking fills slots, so it is done on a copy. In the shared store, one request could
            // fill operands that later turns of the loop would then no longer count as unset.
            P asked = store;
            EXPECT_FALSE(isUnset(model.value(slot, asked))) << name;
            // The first matching ending wins because of the break. The empty one matches every
            // name, so it has to stay last as the catch-all.
            for (std::string ending : {"_VALID_MIN", "_VALID_MAX", "_VT_LEAKAGE_25", "_STATIC_POWER", ""}) {
                if (!name.ends_with(ending)) continue;
                ++unset[ending];
                break;
            }
        }
    };
    checkSlots(P::LastInt);
    checkSlots(P::LastFloat);
    checkSlots(P::LastString);
    // The last are GT_PACKAGE and what OCM2 would draw at power-up.
    EXPECT_EQ(unset,
              (std::map<std::string, int>{
                  {"_VALID_MIN", 51}, {"_VALID_MAX", 51}, {"_VT_LEAKAGE_25", 23}, {"_STATIC_POWER", 4}, {"", 4}}));
}

TEST_F(Static, BlocksInUseUnlessTheCallerCountsThem) {
    const std::map<std::string, int> defaults = {
        {"USED_BRAMS_ACTIVE", 500},    {"USED_JRAMS_ACTIVE", 500},   {"USED_PS_LPD_R5", 2},
        {"USED_PS_LPD_OCM", 4},        {"USED_PS_LPD_TCM", 2},       {"USED_PS_FPD_A72", 2},
        {"USED_PS_FPD_L2CACHE", 1},    {"USED_TQA_POWER_QUADS", 5},  {"USED_VCCO18_DNIO_BANKS", 2},
        {"USED_VCCO25_DNIO_BANKS", 2}, {"USED_VCCO33_DNIO_BANKS", 2}};
    // Nothing was set beforehand, so each count read below is a default: the listed number, or 0
    // for a block missing from the map.
    model.calculate(store);
    for (unsigned i = P::FirstUIInt + 1; i < P::LastUIInt; ++i) {
        const auto slot = static_cast<P::IntEnum>(i);
        const auto found = defaults.find(P::enum_to_string(slot));
        EXPECT_EQ(store[slot], found == defaults.end() ? 0 : found->second) << P::enum_to_string(slot);
    }
}

// One row of a table test: given sets the inputs in a new store, and expected pairs each slot with
// the value it must have afterwards.
struct Case {
    char const* what;
    std::function<void(P&)> given;
    std::vector<std::pair<P::FloatEnum, float>> expected;
};

void check(QELMKelvraStaticModel const& model, std::vector<Case> const& cases) {
    for (Case const& each : cases) {
        // A store per case, because values looked up or computed for one case would be taken as
        // given by the next.
        P store;
        each.given(store);
        model.calculate(store);
        for (auto const& [slot, value] : each.expected) {
            // Read through value rather than from the store, since calculate leaves some slots
            // unset until they are asked for, such as the valid voltage limits.
            EXPECT_FLOAT_EQ(model.value(slot, store), value) << each.what << ": " << P::enum_to_string(slot);
        }
    }
}

TEST_F(Static, ARail) {
    // Power-up current is leakage times the total power factor plus the file's milliamperes: 0.5 *
    // 2 + 250 / 1000 = 1.25 for VCCSOC. It is 0 unless PROCESS is MAX, and also for VCCHBM, which
    // has no data.
    const std::vector<Case> cases = {
        {"temperature and voltage",
         [](P& s) {
             // The leakage is a polynomial of fifth degree. At 10 degrees its terms are 1 + 2 + 3
             // + 4 + 5 + 6 = 21. The slot ending in 25 uses 25 degrees whatever the junction
             // temperature is, hence 266.15625.
             s[P::JUNCTION_TEMPERATURE] = 10;
             // Scaling is 3 * exp(0.6931472 * 1) = 6, so the current is 21 * 6 = 126, and at 1 V
             // the power is the same number.
             s[P::VCCSOC] = 1;
         },
         {{P::COMMON_VCCSOC_VT_LEAKAGE, 21},
          {P::COMMON_VCCSOC_VT_LEAKAGE_25, 266.15625f},
          {P::COMMON_VCCSOC_V_SCALING, 6},
          {P::COMMON_VCCSOC_VOLT_BINNING, 1},
          {P::VCCSOC_STATIC_CURRENT, 126},
          {P::NOC_STATIC_POWER, 126},
          {P::VCCSOC_POWERUP_CURRENT, 0}}},
        {"no voltage",
         [](P& s) {
             s[P::JUNCTION_TEMPERATURE] = 10;
             // At 0 V the scaling is still C1 = 3, so the common part stays at 21 * 3 = 63. The
             // rail itself is forced to 0, not the part.
             s[P::VCCSOC] = 0;
         },
         {{P::COMMON_VCCSOC_STATIC_CURRENT, 63}, {P::VCCSOC_STATIC_CURRENT, 0}, {P::VCCSOC_STATIC_POWER, 0}}},
        {"the file's voltages",
         [](P&) {},
         {{P::VCCSOC, 0.8f},
          {P::VCCSOC_VALID_MIN, 0.75f},
          {P::VCCSOC_VALID_MAX, 0.85f},
          {P::VCCINTIO, 0},
          {P::COMMON_VCCINTIO_V_SCALING, 1}}},
        {"an unknown SKU", [](P& s) { s[P::SPEED_GRADE] = "9"; }, {{P::VCCSOC, 0}}},
        {"power-up", [](P& s) { s[P::PROCESS] = "MAX"; }, {{P::VCCSOC_POWERUP_CURRENT, 1.25f}}},
        {"power-up without data",
         [](P& s) { s[P::PROCESS] = "MAX"; },
         {{P::COMMON_VCCHBM_POWERUP_CONST, 0},
          {P::COMMON_VCCHBM_TOTAL_POWER_FACTOR, 0},
          {P::VCCHBM_POWERUP_CURRENT, 0}}},
    };
    check(model, cases);
}

TEST_F(Static, ABlock) {
    // A block's current is its count times leakage, times a binning factor where the file has one:
    // 500 * 0.5 * 3 = 750 for the active BRAMs. The 15 TQC channels make three quads, 3 * 0.5 =
    // 1.5, and the VCCINT rail sums 750 + 1 + 1.5 = 752.5.
    const std::vector<Case> cases = {
        {"defaults",
         [](P& s) { s[P::VCCINT] = 1; },
         {{P::BRAM_ACTIVE_VCCINT_STATIC_CURRENT, 750},   // binned
          {P::RPU_ACTIVE_VCCPSLP_STATIC_CURRENT, 0.5f},  // once for both cores
          {P::OCM_ACTIVE_VCCPSLP_STATIC_CURRENT, 2},     // four memories
          {P::TQA_VCCINT_STATIC_CURRENT, 1},             // 11 channels are two quads
          {P::TQA_VCCINT_STATIC_POWER, 1},
          {P::TQC_VCCINT_STATIC_CURRENT, 1.5f},  // used or not
          {P::VCCINT_STATIC_CURRENT, 752.5f}}},
        {"counted",
         [](P& s) {
             // The switched-off rail reports 0 although its BRAM part still comes to 2 * 0.5 * 3 =
             // 3.
             s[P::VCCINT] = 0;
             s[P::VCCHSAMS] = 1;
             s[P::USED_BRAMS_ACTIVE] = 2;
             // An explicit 0 counts as given and is not replaced by the default of 2.
             s[P::USED_PS_LPD_R5] = 0;
             s[P::USED_PS_LPD_OCM] = 3;
             s[P::USED_ADC_CORE] = 3;
         },
         {{P::BRAM_ACTIVE_VCCINT_STATIC_CURRENT, 3},
          {P::VCCINT_STATIC_CURRENT, 0},
          {P::RPU_ACTIVE_VCCPSLP_STATIC_CURRENT, 0},
          {P::OCM_ACTIVE_VCCPSLP_STATIC_CURRENT, 1.5f},
          {P::ADC_CORE_VCCHSAMS_STATIC_CURRENT, 1.5f},
          {P::VCCHSAMS_STATIC_CURRENT, 1.5f}}},
        {"power-up",
         [](P& s) {
             s[P::PROCESS] = "MAX";
             s[P::VCCO12] = 1.2f;
             // Three banks give 3 * 0.5 * 2 + 0.25 = 3.25: the count multiplies the leakage, while
             // the power-up constant is added once.
             s[P::USED_VCCO12_KPIO_BANKS] = 3;
             s[P::USED_OCM2S_ACTIVE] = 1;
         },
         {{P::VCCO12_POWERUP_CURRENT, 3.25f},
          {P::OCM2_ACTIVE_VCCPSLP_POWERUP_CURRENT, 1.25f},
          {P::VCCPSLP_POWERUP_CURRENT, 0.25f}}},
        {"power-up without blocks",
         [](P& s) {
             s[P::PROCESS] = "MAX";
             // Without banks the result is 0, not the constant of 0.25 that can still be read.
             s[P::VCCO12] = 1.2f;
         },
         {{P::KPIOBANK_ACTIVE_VCCO12_POWERUP_CONST, 0.25f}, {P::VCCO12_POWERUP_CURRENT, 0}}},
    };
    check(model, cases);
    // A multiplier of 2 doubles the leakage part only: 0.5 * 2 * 2 + 0.25 = 2.25.
    checkCells(model, "PROCESS=MAX OCM2_ACTIVE_VCCPSLP_MULTIPLIER=2 -> OCM2_ACTIVE_VCCPSLP_POWERUP_CURRENT=2.25");
}

TEST_F(Static, RailsThatDiffer) {
    const std::vector<Case> cases = {
        {"VCCAUX also scales with VCCINT",
         [](P& s) {
             // Both voltages go into the exponent: 0.5 * exp(ln 2 * 1 + ln 2 * 2) = 0.5 * 8 = 4.
             s[P::VCCAUX] = 1;
             s[P::VCCINT] = 2;
         },
         {{P::VCCAUX_STATIC_CURRENT, 4}}},
        {"no SMX I/O",
         [](P& s) { s[P::VCCOPMIO0] = 1; },
         {{P::VCCOPMIO0_STATIC_CURRENT, 0}, {P::COMMON_VCCOPMIO1_STATIC_CURRENT, 0}}},
        {"SMX I/O",
         [](P& s) {
             s[P::VCCOPMIO0] = 1;
             // The flag gates both rails. Without it they are 0 even though the file has leakage
             // data for them and VCCOPMIO0 is powered.
             s[P::HAS_SMX_IO] = "YES";
         },
         {{P::VCCOPMIO0_STATIC_CURRENT, 0.5f}, {P::COMMON_VCCOPMIO1_STATIC_CURRENT, 0.5f}}},
        {"TQB quads have the data and the scaling of the TQA supplies",
         [](P& s) {
             s[P::PROCESS] = "MAX";
             // The scaling follows this 1 V, not the 0.9 V of MTQBAVCC: 2 quads * 0.5 * 2 = 2. The
             // power does use the rail's own voltage, 2 * 0.9 = 1.8, and power-up is 2 * 2 + 2 =
             // 6.
             s[P::MTQAAVCC] = 1;
             s[P::USED_TQB_POWER_QUADS] = 2;
         },
         {{P::MTQBAVCC, 0.9f},
          {P::MTQBAVCC_VALID_MIN, 0.85f},
          {P::MTQBAVCC_STATIC_CURRENT, 2},
          {P::MTQBAVCC_STATIC_POWER, 1.8f},
          {P::TQB_QUAD_MTQBAVCC_POWERUP_CONST, 2},
          {P::MTQBAVCC_POWERUP_CURRENT, 6}}},
        {"power-up",
         [](P& s) {
             s[P::PROCESS] = "MAX";
             // VCCINT takes in VCCINTQXM and VCCVZ, each 0.5 * 2 = 1 like its own leakage, which
             // makes 3. In the next case VCCINTQXM stays at 0 V and drops out, leaving 2.
             for (auto rail : {P::VCCBATT, P::VCCFUSE, P::VCCINTQXM}) s[rail] = 1;
         },
         {{P::VCCBATT_POWERUP_CURRENT, 1.25f},
          {P::VCCFUSE_POWERUP_CURRENT, 0},  // does not leak
          {P::VCCVCUINT_POWERUP_CURRENT, 0.25f},
          {P::VCCINTQXM_POWERUP_CURRENT, 1},  // without the file's constant
          {P::VCCINT_POWERUP_CURRENT, 3}}},
        {"power-up at 0 V",
         [](P& s) { s[P::PROCESS] = "MAX"; },
         {{P::COMMON_VCCBATT_POWERUP_CURRENT, 1.25f},
          {P::VCCBATT_POWERUP_CURRENT, 0},
          {P::VCCINTQXM_POWERUP_CURRENT, 0},
          {P::VCCINT_POWERUP_CURRENT, 2}}},
    };
    check(model, cases);
}

// The operands are written by hand: a slot that holds a value is not computed.
TEST_F(Static, TheDeviceCountsEachRailOnce) {
    Names rails;
    P::getFloatUserInputNames(rails);
    float expected = 0;
    for (unsigned i = 0; i < rails.size(); ++i) {
        const auto power = P::string_to_float_enum(rails[i] + "_STATIC_POWER");
        // Not every float input is a rail. An input without a matching power slot yields the end
        // marker, which must not be used as an index.
        if (power == P::LastFloat) continue;
        // Squares differ from rail to rail, so a rail that is dropped or counted twice shifts the
        // total. As small whole numbers they add up exactly in a float, which allows a comparison
        // without tolerance.
        store[power] = static_cast<float>(i * i);
        // The first two are parts of VCCINT, the others belong to no group.
        const Names left = {"VCCINTQXM", "VCCVZ", "VCCPSGTA", "VTTPSGTA", "VAUXPSGTA"};
        if (std::find(left.begin(), left.end(), rails[i]) == left.end()) expected += store[power];
    }
    // This has to come first: it also stores the group sums on which the next two checks rely.
    EXPECT_EQ(model.value(P::TOTAL_STATIC_POWER, store), expected);
    EXPECT_EQ(store[P::TOTAL_STATIC_POWER], store[P::PL_STATIC_POWER] + store[P::PS_SMX_STATIC_POWER] +
                                                store[P::NOC_STATIC_POWER] + store[P::VXL_STATIC_POWER] +
                                                store[P::GT_STATIC_POWER]);
    // VCCVZ is already contained in VCCINT and appears again as the VXL group. The expected total
    // leaves it out, so the other groups together must give up that amount.
    EXPECT_EQ(store[P::VXL_STATIC_POWER], store[P::VCCVZ_STATIC_POWER]);
}

TEST_F(Static, ARailAddsItsBlocks) {
    // The rail adds 0.5 + 0.1 + 0.2 + 0.3 + 0.4 = 1.5 A, and its power is 1.5 * 0.8 = 1.2 W.
    store[P::VCCRAM] = 0.8f;
    store[P::COMMON_VCCRAM_STATIC_CURRENT] = 0.5f;
    store[P::BRAM_SLEEP_VCCRAM_STATIC_CURRENT] = 0.1f;
    store[P::BRAM_ACTIVE_VCCRAM_STATIC_CURRENT] = 0.2f;
    store[P::JRAM_SLEEP_VCCRAM_STATIC_CURRENT] = 0.3f;
    store[P::JRAM_ACTIVE_VCCRAM_STATIC_CURRENT] = 0.4f;
    EXPECT_EQ(model.value(P::VCCRAM_STATIC_CURRENT, store), 1.5f);
    EXPECT_EQ(model.value(P::VCCRAM_STATIC_POWER, store), 1.2f);

    store[P::VCCINT] = 1;
    // The ten parts get 1, 2, 4 up to 512, so every subset has its own sum. Only all of them, once
    // each, reach 1023, and a wrong sum tells which part is missing.
    float current = 1;
    for (char const* part : {"COMMON_VCCINT", "BRAM_ACTIVE_VCCINT", "BRAM_SLEEP_VCCINT", "JRAM_ACTIVE_VCCINT",
                             "JRAM_SLEEP_VCCINT", "TQA_VCCINT", "TQB_VCCINT", "TQC_VCCINT", "VCCINTQXM", "VCCVZ"}) {
        store[P::string_to_float_enum(std::string(part) + "_STATIC_CURRENT")] = current;
        current *= 2;
    }
    EXPECT_EQ(model.value(P::VCCINT_STATIC_CURRENT, store), 1023);
}

TEST_F(Static, ASecondRunKeepsTheInputs) {
    model.calculate(store);
    const float total = store[P::TOTAL_STATIC_POWER];
    model.calculate(store);
    // The voltages and counts filled in by the first run are inputs to the second, and must lead
    // to the same total.
    EXPECT_EQ(store[P::TOTAL_STATIC_POWER], total);
    store[P::JUNCTION_TEMPERATURE] = 25;
    store[P::SPEED_GRADE] = "9";
    model.calculate(store);
    // Results, unlike inputs, are computed anew by calculate. Otherwise the old total would still
    // stand here.
    EXPECT_LT(store[P::TOTAL_STATIC_POWER], total);
    EXPECT_EQ(store[P::VCCSOC], 0.8f);  // once looked up, a voltage is an input
}

}  // namespace
