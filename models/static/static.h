/*
 * Describes how the leakage of a device is calculated: tables of coefficients looked up by string
 * keys, named slots for inputs, results and values in between, a store built on those slots, and a
 * sheet that binds store and tables together. Most slot names are pasted together by macros, so
 * that one rail name yields its currents, its power, its limits and a run of coefficients. The
 * macros are undefined after the slots, which keeps short names such as CHAIN and POWER out of the
 * files that include this header. The sheet takes in leakage rail by rail, each rail with a list
 * of sources.
 */
#pragma once

#include "models/framework/model.h"

// What a device leaks: the coefficients of each device, of the blocks on it, and the voltages that its rails allow.
class QELMKelvraStaticData final : public QELMTables {
    QELM_TABLES(QELMKelvraStaticData)

    using Key = std::string_view;

    // A Key is a view and owns no characters, so a string that a caller builds for it has to live
    // until the getter returns. Text comes back by value and does not depend on the table
    // afterwards.
    std::string getIntToExtDevMap(Key device) const { return m_IntToExtDevMap.get(device); }
    // All five keys have the same type, so arguments in the wrong order still compile and simply
    // look up something else.
    std::string getSkuList(Key speed, Key voltage, Key powerScreen, Key temperature, Key overDrive) const {
        return m_SkuList.get(speed, voltage, powerScreen, temperature, overDrive);
    }
    std::string getSupplyList(Key supply, Key kind) const { return m_SupplyList.get(supply, kind); }
    // The owner of a share of a rail's leakage is a device or a block.
    float getVtCoefficient(Key owner, Key process, Key rail, Key coefficient) const {
        // A block's share is found under the block's own name, so one rail can turn up under
        // several owners.
        return m_VtCoefficient.get(owner, process, rail, coefficient);
    }
    // The last key is a sku here, where the lookups before and after it end in a coefficient; the
    // compiler cannot tell the two apart.
    float getBinningFactors(Key owner, Key process, Key rail, Key sku) const {
        return m_BinningFactors.get(owner, process, rail, sku);
    }
    // Yields one coefficient for each call. The slots hold V_C1 and V_C2 for a chain, and a V_C3
    // for COMMON_VCCAUX alone.
    float getVoltageScaling(Key owner, Key process, Key rail, Key coefficient) const {
        return m_VoltageScaling.get(owner, process, rail, coefficient);
    }
    // Neither device nor process is a key. A call yields a single number, so a lower and an upper
    // limit take two lookups.
    float getVoltageRange(Key corner, Key rail, Key sku) const { return m_VoltageRange.get(corner, rail, sku); }
    float getTotalPowerFactors(Key device, Key rail) const { return m_TotalPowerFactors.get(device, rail); }
    int getGtInfo(Key device, Key type) const { return m_GtInfo.get(device, type); }
    std::string getPartStatus(Key device, Key part) const { return m_PartStatus.get(device, part); }
    // Takes the same keys as getGtInfo but reads a table of its own, so the two answers for one
    // device can differ.
    int getUnbondedGtInfo(Key device, Key type) const { return m_UnbondedGtInfo.get(device, type); }
    float getPowerupCurrent(Key device, Key rail) const { return m_PowerupCurrent.get(device, rail); }  // mA

  private:
    // These initialisers run in the order of declaration, after the base QELMTables is complete,
    // which is why *this can be handed to them. The strings are not tied to the member, so
    // renaming a member means changing its text by hand.
    Table<std::string> m_IntToExtDevMap{*this, "m_IntToExtDevMap", "INT_TO_EXT_DEV_MAP"};
    Table<std::string> m_SkuList{*this, "m_SkuList", "SKU_LIST"};
    Table<std::string> m_SupplyList{*this, "m_SupplyList", "SUPPLY_LIST"};
    // The element type has to agree with the return type of the getter. C++ would convert without
    // an error, and a coefficient of 0.7 returned as an int would become 0.
    Table<float> m_VtCoefficient{*this, "m_VtCoefficient", "VT_COEFFICIENT"};
    Table<float> m_BinningFactors{*this, "m_BinningFactors", "BINNING_FACTORS"};
    Table<float> m_VoltageScaling{*this, "m_VoltageScaling", "VOLTAGE_SCALING"};
    Table<float> m_VoltageRange{*this, "m_VoltageRange", "VOLTAGE_RANGE"};
    Table<float> m_TotalPowerFactors{*this, "m_TotalPowerFactors", "TOTAL_POWER_FACTORS"};
    Table<int> m_GtInfo{*this, "m_GtInfo", "GT_INFO"};
    Table<std::string> m_PartStatus{*this, "m_PartStatus", "PART_STATUS"};
    Table<int> m_UnbondedGtInfo{*this, "m_UnbondedGtInfo", "UNBONDED_GT_INFO"};
    Table<float> m_PowerupCurrent{*this, "m_PowerupCurrent", "POWERUP_CURRENT"};
};

// Runs of rails that keep their order in every list.
#define MTQ_RAILS(S)                                                                                              \
    S(MTQCAVCC), S(MTQCAVTTRCAL), S(MTQCAVTT), S(MTQCVCCAUX), S(MTQAAVCC), S(MTQAAVTT), S(MTQBAVCC), S(MTQBAVTT), \
        S(MTQBVCCAUX), S(MTQAVCCAUX)
// A rail added here gains five floats (two currents, a power and two limits) and one string. Its
// voltage among the inputs and its COMMON_ chain are written out by hand in the slots, so they
// have to be added there as well.
#define VCC_RAILS(S)                                                                                                   \
    S(VAUXPSGTA), S(VCCAUXHBM), S(VCCAUXSMX), S(VCCAUXSMON), S(VCCAUX), S(VCCBATT), S(VCCQXM5), S(VCCFUSE), S(VCCHBM), \
        S(VCCHSAMS), S(VCCINTQXM), S(VCCINTGT), S(VCCINTIO), S(VCCINT), S(VCCIOHBM), S(VCCVZ)
// A rail added here gains six floats (voltage, two currents, power and two limits) and one string.
// The coefficients belong to the I/O banks that it feeds, KPIOBANK or DNIOBANK, and are listed
// separately.
#define VCCO_RAILS(S) S(VCCO10), S(VCCO11), S(VCCO12), S(VCCO135), S(VCCO15), S(VCCO18), S(VCCO25), S(VCCO33)
// These rails go through RAIL_CHAIN as well, so one more adds 23 floats: the voltage, two
// currents, 17 names of the chain, a power and two limits. It also adds one string.
#define SYSTEM_RAILS(S)                                                                                              \
    S(VCCOFIO), S(VCCOPMIO0), S(VCCOPMIO1), S(VCCOPMIO2), S(VCCSMX), S(VCCPSFP), S(VCCPSGTA), S(VCCPSLP), S(VCCRAM), \
        S(VCCSOC), S(VCCVCUINT)

// The slots that a name stands for.
#define NAME(n) n
// The argument is pasted as it is written: MULTIPLIER(BRAM_SLEEP_VCCRAM) gives
// BRAM_SLEEP_VCCRAM_MULTIPLIER.
#define MULTIPLIER(n) n##_MULTIPLIER
#define VR_STRING(n) n##_VR_STRING
#define CURRENT(n) n##_STATIC_CURRENT
#define POWER(n) n##_STATIC_POWER
// Hands the name on and leaves the pasting to the inner macros: CURRENT_POWER(TQA) gives
// TQA_STATIC_CURRENT and TQA_STATIC_POWER.
#define CURRENT_POWER(n) CURRENT(n), POWER(n)
// The plural puts a power-up current before the static one. Writing CURRENT for CURRENTS loses one
// slot, which the static_assert on the totals catches.
#define CURRENTS(n) n##_POWERUP_CURRENT, CURRENT(n)
#define CURRENTS_POWER(n) CURRENTS(n), POWER(n)
#define VALID(n) n##_VALID_MAX, n##_VALID_MIN
#define POWER_VALID(n) POWER(n), VALID(n)
// Eight names. They are kept apart from CHAIN because two users need a different ending:
// TQC_QUAD_VCCINT has no VT_LEAKAGE_25, and COMMON_VCCAUX has a V_C3 in addition.
#define COEFFICIENTS(n) n##_VOLT_BINNING, n##_VT_A, n##_VT_B, n##_VT_C, n##_VT_CONST, n##_VT_D, n##_VT_E, n##_VT_LEAKAGE
// Twelve names, the eight coefficients and four more, for a block on a rail.
#define CHAIN(n) COEFFICIENTS(n), n##_VT_LEAKAGE_25, n##_V_C1, n##_V_C2, n##_V_SCALING
#define CURRENT_CHAIN(n) CURRENT(n), CHAIN(n)
// Fourteen names and no current among them. The KPIO banks that use it keep their currents under a
// name without ACTIVE, such as KPIOBANK_VCCO10_STATIC_CURRENT.
#define POWERUP_CHAIN(n) n##_POWERUP_CONST, n##_TOTAL_POWER_FACTOR, CHAIN(n)
// Sixteen names: a chain with its power-up constant, both currents and the total power factor.
#define QUAD_CHAIN(n) n##_POWERUP_CONST, CURRENTS(n), n##_TOTAL_POWER_FACTOR, CHAIN(n)
// Also sixteen names, but the two currents end in _POWERUP and _STATIC, without the _CURRENT that
// QUAD_CHAIN gives them. Code that builds slot names from text has to tell the two forms apart.
#define DNIO_CHAIN(n) n##_POWERUP, n##_POWERUP_CONST, n##_STATIC, n##_TOTAL_POWER_FACTOR, CHAIN(n)
// The prefix is pasted on before the name is handed on, so RAIL_CHAIN(VCCRAM) yields
// COMMON_VCCRAM_MULTIPLIER and then the sixteen names of QUAD_CHAIN(COMMON_VCCRAM).
#define RAIL_CHAIN(n) COMMON_##n##_MULTIPLIER, QUAD_CHAIN(COMMON_##n)

// The names of the values in the store, by type, with three lists for each type. The static_assert
// at the end pins the last number of each type, so a change to a list or a macro has to change the
// totals too: one more rail in VCCO_RAILS moves 1500 to 1506 and 69 to 70.
struct QELMKelvraStaticSlots {
    // The counts of blocks in use come first, the multipliers last, and the middle list is empty.
    // Banks on VCCO18, VCCO25 and VCCO33 are counted as DNIO and those on the lower voltages as
    // KPIO, which the multipliers repeat.
    QELM_SLOTS(Int,
               (USED_ADC_CORE, USED_BRAMS_ACTIVE, USED_BRAMS_SLEEP, USED_DAC_CORE, USED_TQC_POWER_QUADS,
                USED_TQB_POWER_QUADS, USED_TQA_POWER_QUADS, USED_OCM2S_ACTIVE, USED_PS_FPD_A72, USED_PS_FPD_L2CACHE,
                USED_PS_LPD_OCM, USED_PS_LPD_R5, USED_PS_LPD_TCM, USED_JRAMS_ACTIVE, USED_JRAMS_SLEEP,
                USED_VCCO10_KPIO_BANKS, USED_VCCO11_KPIO_BANKS, USED_VCCO12_KPIO_BANKS, USED_VCCO135_KPIO_BANKS,
                USED_VCCO15_KPIO_BANKS, USED_VCCO18_DNIO_BANKS, USED_VCCO25_DNIO_BANKS, USED_VCCO33_DNIO_BANKS),
               (),
               (MULTIPLIER(ADC_CORE_ACTIVE_ADCAVCCAUX), MULTIPLIER(ADC_CORE_ACTIVE_ADCAVCC),
                MULTIPLIER(ADC_CORE_ACTIVE_VCCHSAMS), AVAILABLE_TQC_QUADS, AVAILABLE_TQA_QUADS,
                MULTIPLIER(BRAM_ACTIVE_VCCINT), MULTIPLIER(BRAM_ACTIVE_VCCRAM), MULTIPLIER(BRAM_SLEEP_VCCINT),
                MULTIPLIER(BRAM_SLEEP_VCCRAM), MULTIPLIER(CPU_ACTIVE_VCCPSFP), MULTIPLIER(DAC_CORE_ACTIVE_DACAVCCAUX),
                MULTIPLIER(DAC_CORE_ACTIVE_DACAVCC), MULTIPLIER(DAC_CORE_ACTIVE_DACAVTT),
                MULTIPLIER(DAC_CORE_ACTIVE_VCCHSAMS), MULTIPLIER(TQC_QUAD_MTQCAVCC), MULTIPLIER(TQC_QUAD_MTQCAVTTRCAL),
                MULTIPLIER(TQC_QUAD_MTQCAVTT), MULTIPLIER(TQC_QUAD_MTQCVCCAUX), MULTIPLIER(TQC_QUAD_VCCINTGT),
                MULTIPLIER(TQC_QUAD_VCCINT), MULTIPLIER(TQB_QUAD_MTQBAVCC), MULTIPLIER(TQB_QUAD_MTQBAVTT),
                MULTIPLIER(TQB_QUAD_MTQBVCCAUX), MULTIPLIER(TQB_QUAD_VCCINT), MULTIPLIER(TQA_QUAD_MTQAAVCC),
                MULTIPLIER(TQA_QUAD_MTQAAVTT), MULTIPLIER(TQA_QUAD_MTQAVCCAUX), MULTIPLIER(TQA_QUAD_TOP_CORE_VCCINT),
                MULTIPLIER(DNIOBANK_ACTIVE_VCCO18), MULTIPLIER(DNIOBANK_ACTIVE_VCCO25),
                MULTIPLIER(DNIOBANK_ACTIVE_VCCO33), MULTIPLIER(L2_MEMORY_ACTIVE_VCCPSFP),
                MULTIPLIER(OCM2_ACTIVE_VCCPSLP), MULTIPLIER(OCM_ACTIVE_VCCPSLP), MULTIPLIER(RPU_ACTIVE_VCCPSLP),
                MULTIPLIER(TCM_ACTIVE_VCCPSLP), MULTIPLIER(JRAM_ACTIVE_VCCINT), MULTIPLIER(JRAM_ACTIVE_VCCRAM),
                MULTIPLIER(JRAM_SLEEP_VCCINT), MULTIPLIER(JRAM_SLEEP_VCCRAM), MULTIPLIER(KPIOBANK_ACTIVE_VCCO10),
                MULTIPLIER(KPIOBANK_ACTIVE_VCCO11), MULTIPLIER(KPIOBANK_ACTIVE_VCCO12),
                MULTIPLIER(KPIOBANK_ACTIVE_VCCO135), MULTIPLIER(KPIOBANK_ACTIVE_VCCO15)))

    QELM_SLOTS(Float,
               (ADCAVCC, ADCAVCCAUX, DACAVCC, DACAVCCAUX, DACAVTT, JUNCTION_TEMPERATURE, MTQCAVCC, MTQCAVTT,
                MTQCAVTTRCAL, MTQCVCCAUX, MTQAAVCC, MTQAAVTT, MTQBAVCC, MTQBAVTT, MTQBVCCAUX, MTQAVCCAUX, VAUXPSGTA,
                VCCAUX, VCCAUXHBM, VCCAUXSMX, VCCAUXSMON, VCCBATT, VCCQXM5, VCCFUSE, VCCHBM, VCCHSAMS, VCCINT,
                VCCINTQXM, VCCINTGT, VCCINTIO, VCCIOHBM, VCCVZ, VCCO_RAILS(NAME), SYSTEM_RAILS(NAME), VTTPSGTA),

               (CURRENTS(ADCAVCCAUX), CURRENTS(ADCAVCC), CURRENT(ADC_CORE_ADCAVCCAUX), CURRENT(ADC_CORE_ADCAVCC),
                CURRENT(ADC_CORE_VCCHSAMS), POWER(VXL), CURRENT(BRAM_ACTIVE_VCCINT), CURRENT(BRAM_ACTIVE_VCCRAM),
                CURRENT(BRAM_SLEEP_VCCINT), CURRENT(BRAM_SLEEP_VCCRAM), CURRENT(CPU_ACTIVE_VCCPSFP),
                CURRENTS(DACAVCCAUX), CURRENTS(DACAVCC), CURRENTS(DACAVTT), CURRENT(DAC_CORE_DACAVCCAUX),
                CURRENT(DAC_CORE_DACAVCC), CURRENT(DAC_CORE_DACAVTT), CURRENT(DAC_CORE_VCCHSAMS), CURRENT(TQC),
                CURRENT_POWER(TQC_VCCINT), CURRENT(TQB), CURRENT_POWER(TQB_VCCINT), CURRENT_POWER(TQA),
                CURRENT_POWER(TQA_VCCINT), POWER(GT), CURRENT(L2_ACTIVE_VCCPSFP), MTQ_RAILS(CURRENTS), POWER(NOC),
                CURRENT_POWER(OCM2_VCCPSLP), CURRENT(OCM_ACTIVE_VCCPSLP), POWER(PL), POWER(PS_SMX),
                CURRENT(RPU_ACTIVE_VCCPSLP), CURRENT(TCM_ACTIVE_VCCPSLP), POWER(TOTAL), CURRENT(JRAM_ACTIVE_VCCINT),
                CURRENT(JRAM_ACTIVE_VCCRAM), CURRENT(JRAM_SLEEP_VCCINT), CURRENT(JRAM_SLEEP_VCCRAM),
                VCC_RAILS(CURRENTS), VCCO_RAILS(CURRENTS_POWER), SYSTEM_RAILS(CURRENTS), CURRENTS(VTTPSGTA)),

               (POWER_VALID(ADCAVCCAUX), POWER_VALID(ADCAVCC), CURRENT_CHAIN(ADC_CORE_ACTIVE_ADCAVCCAUX),
                CURRENT_CHAIN(ADC_CORE_ACTIVE_ADCAVCC), CURRENT_CHAIN(ADC_CORE_ACTIVE_VCCHSAMS),
                CHAIN(BRAM_ACTIVE_VCCINT), CHAIN(BRAM_ACTIVE_VCCRAM), CHAIN(BRAM_SLEEP_VCCINT),
                CHAIN(BRAM_SLEEP_VCCRAM), RAIL_CHAIN(ADCAVCCAUX), RAIL_CHAIN(ADCAVCC), RAIL_CHAIN(DACAVCCAUX),
                RAIL_CHAIN(DACAVCC), RAIL_CHAIN(DACAVTT), RAIL_CHAIN(VAUXPSGTA), RAIL_CHAIN(VCCAUXHBM),
                RAIL_CHAIN(VCCAUXSMX), RAIL_CHAIN(VCCAUXSMON), COMMON_VCCAUX_MULTIPLIER, COMMON_VCCAUX_POWERUP_CONST,
                CURRENTS(COMMON_VCCAUX), COMMON_VCCAUX_TOTAL_POWER_FACTOR, COEFFICIENTS(COMMON_VCCAUX),
                COMMON_VCCAUX_VT_LEAKAGE_25, COMMON_VCCAUX_V_C1, COMMON_VCCAUX_V_C2, COMMON_VCCAUX_V_C3,
                COMMON_VCCAUX_V_SCALING, RAIL_CHAIN(VCCBATT), RAIL_CHAIN(VCCQXM5), RAIL_CHAIN(VCCFUSE),
                RAIL_CHAIN(VCCHBM), RAIL_CHAIN(VCCHSAMS), RAIL_CHAIN(VCCINTQXM), RAIL_CHAIN(VCCINTIO),
                RAIL_CHAIN(VCCINT), RAIL_CHAIN(VCCIOHBM), RAIL_CHAIN(VCCVZ), SYSTEM_RAILS(RAIL_CHAIN),
                RAIL_CHAIN(VTTPSGTA), CHAIN(CPU_ACTIVE_VCCPSFP), POWER_VALID(DACAVCCAUX), POWER_VALID(DACAVCC),
                POWER_VALID(DACAVTT), CURRENT_CHAIN(DAC_CORE_ACTIVE_DACAVCCAUX), CURRENT_CHAIN(DAC_CORE_ACTIVE_DACAVCC),
                CURRENT_CHAIN(DAC_CORE_ACTIVE_DACAVTT), CURRENT_CHAIN(DAC_CORE_ACTIVE_VCCHSAMS),
                QUAD_CHAIN(TQC_QUAD_MTQCAVCC), QUAD_CHAIN(TQC_QUAD_MTQCAVTTRCAL), QUAD_CHAIN(TQC_QUAD_MTQCAVTT),
                QUAD_CHAIN(TQC_QUAD_MTQCVCCAUX), QUAD_CHAIN(TQC_QUAD_VCCINTGT), COEFFICIENTS(TQC_QUAD_VCCINT),
                TQC_QUAD_VCCINT_V_C1, TQC_QUAD_VCCINT_V_C2, TQC_QUAD_VCCINT_V_SCALING, QUAD_CHAIN(TQB_QUAD_MTQBAVCC),
                QUAD_CHAIN(TQB_QUAD_MTQBAVTT), QUAD_CHAIN(TQB_QUAD_MTQBVCCAUX), CHAIN(TQB_QUAD_VCCINT),
                QUAD_CHAIN(TQA_QUAD_MTQAAVCC), QUAD_CHAIN(TQA_QUAD_MTQAAVTT), QUAD_CHAIN(TQA_QUAD_MTQAVCCAUX),
                CHAIN(TQA_QUAD_TOP_CORE_VCCINT), DNIO_CHAIN(DNIOBANK_ACTIVE_VCCO18), DNIO_CHAIN(DNIOBANK_ACTIVE_VCCO25),
                DNIO_CHAIN(DNIOBANK_ACTIVE_VCCO33), CHAIN(L2_MEMORY_ACTIVE_VCCPSFP), MTQ_RAILS(POWER_VALID),
                QUAD_CHAIN(OCM2_ACTIVE_VCCPSLP), CHAIN(OCM_ACTIVE_VCCPSLP), POWER(SMX), POWER(PS),
                CHAIN(RPU_ACTIVE_VCCPSLP), CHAIN(TCM_ACTIVE_VCCPSLP), CHAIN(JRAM_ACTIVE_VCCINT),
                CHAIN(JRAM_ACTIVE_VCCRAM), CHAIN(JRAM_SLEEP_VCCINT), CHAIN(JRAM_SLEEP_VCCRAM), VCC_RAILS(POWER_VALID),
                VCCO_RAILS(VALID), SYSTEM_RAILS(POWER_VALID), POWER_VALID(VTTPSGTA),
                POWERUP_CHAIN(KPIOBANK_ACTIVE_VCCO10), POWERUP_CHAIN(KPIOBANK_ACTIVE_VCCO11),
                POWERUP_CHAIN(KPIOBANK_ACTIVE_VCCO12), POWERUP_CHAIN(KPIOBANK_ACTIVE_VCCO135),
                POWERUP_CHAIN(KPIOBANK_ACTIVE_VCCO15), CURRENTS(KPIOBANK_VCCO10), CURRENTS(KPIOBANK_VCCO11),
                CURRENTS(KPIOBANK_VCCO12), CURRENTS(KPIOBANK_VCCO135), CURRENTS(KPIOBANK_VCCO15)))

    QELM_SLOTS(String,
               (DEVICE_NAME, GT_PACKAGE, HAS_SMX_IO, OVER_DRIVE, POWER_SCREEN, PROCESS, SPEED_GRADE, TEMP_GRADE,
                VOLTAGE_GRADE),
               (),
               (VR_STRING(ADCAVCCAUX), VR_STRING(ADCAVCC), VR_STRING(DACAVCCAUX), VR_STRING(DACAVCC),
                VR_STRING(DACAVTT), MTQ_RAILS(VR_STRING), SKU_NAME, SPEED_GRADE_STR, VCC_RAILS(VR_STRING),
                VCCO_RAILS(VR_STRING), SYSTEM_RAILS(VR_STRING), VOLTAGE_CORNER, VR_STRING(VTTPSGTA)))

    static_assert(LastInt == 74 && LastFloat == 1500 && LastString == 69);
};

#undef MTQ_RAILS
#undef VCC_RAILS
#undef VCCO_RAILS
#undef SYSTEM_RAILS
#undef NAME
#undef MULTIPLIER
#undef VR_STRING
#undef CURRENT
#undef POWER
#undef CURRENT_POWER
#undef CURRENTS
#undef CURRENTS_POWER
#undef VALID
#undef POWER_VALID
#undef COEFFICIENTS
#undef CHAIN
#undef CURRENT_CHAIN
#undef POWERUP_CHAIN
#undef QUAD_CHAIN
#undef DNIO_CHAIN
#undef RAIL_CHAIN

class QELMKelvraStaticParams final : public QELMStore<QELMKelvraStaticSlots> {
  public:
    // The text is typed by hand, so renaming the class means changing it here too.
    std::string className() const override { return "QELMKelvraStaticParams"; }
};

// The leakage of every rail, of the blocks on it and of the whole device, and what the rails draw at power-up.
class QELMKelvraStaticModel final : public QELMSheet<QELMKelvraStaticParams, QELMKelvraStaticData> {
    QELM_MODEL(QELMKelvraStaticModel)

    struct Source;
    // Source is only declared here, which is enough for references to it; code that fills the
    // vector needs the full definition.
    void addRail(std::string const& rail, std::vector<Source> const& sources);
    void addSource(Source const& source, std::string const& rail);
};
