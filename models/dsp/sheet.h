#pragma once

#include "models/framework/model.h"

class QELMDspTables : public QELMTables {
  public:
    QELM_TABLE(float, ScaleFactors, "SCALE_FACTORS")
    QELM_TABLE(std::string, OperationalModeMap, "OPERATIONAL_MODE_MAP")  // type of the slice, usage
    // type, operational mode, opmode usage (not for FP32), component, metric: mA per MHz
    QELM_TABLE(float, DynamicData, "DYNAMIC_DATA")
};

namespace qelm {

// What toggle rates are made of.
inline float capped(float rate) { return std::min(0.5f, rate); }
template <typename... Rates>
float average(Rates... rates) {
    return QELMHelperUtils::AVERAGE(rates...);
}
template <typename... Rates>
float peakedAverage(Rates... rates) {  // the highest counts twice
    return average(rates..., std::max({rates...}));
}
inline float busRate(float lines, float data, float control) { return capped((data * lines + control) / lines); }

}  // namespace qelm

// The sheet of a DSP slice of any type. A slice consists of components; each draws current by how often it toggles, and
// in each operational mode its toggle rate has a formula of its own. Only that of the mode in use is evaluated for a
// result: INT24_ALU_ONLY_MULT_TR, say, is the rate that MULT_TR takes in the mode ALU_ONLY.
template <typename P, typename Data>
class QELMDspSheet : public QELMSheet<P, Data> {
  public:
    using Cells = typename QELMSheet<P, Data>::Cells;

  protected:
    using FloatEnum = typename P::FloatEnum;
    using Formula = std::function<float(Cells&)>;

    struct Slice {
        std::string type;
        std::vector<std::string> modes;
        std::vector<std::pair<std::string, typename P::StringEnum>> usage;  // the flags that decide on the mode
        float complexShare = 0.5f;                                          // of the complex stages in AGGREGATED_TR
    };

    // The toggle rate of a component: a formula, or the slot that it equals.
    struct Rate {
        template <typename F>
        Rate(char const* component, F formula) : component(component), formula(formula) {}
        Rate(char const* component, FloatEnum slot)
            : component(component), formula([slot](Cells& c) { return c[slot]; }) {}

        char const* component;
        Formula formula;
    };

    explicit QELMDspSheet(Slice const& slice) : m_slice(slice) {
        this->rows({
            {P::NUM_DSP, 1},
            {P::VCCINT, 0.72f},
            {P::CLOCK_FREQ, 1000.0f},
            {P::GLOBAL_TR, 0.5f},
            {P::USE_GLOBAL_TR, "NO"},

            {P::DSP_USAGE,
             [usage = slice.usage](Cells& c) {
                 std::string key;
                 for (auto const& [name, flag] : usage) key += (key.empty() ? "" : "_") + name + "_" + c[flag];
                 return key;
             }},
            {P::OPERATIONAL_MODE,
             [type = slice.type](Cells& c) { return c.data.OperationalModeMap.getOrWarn(type, c[P::DSP_USAGE]); }},
            {P::VOLTAGE_SCALING,
             [](Cells& c) {
                 return qelm::voltageScaling(c[P::VCCINT], c.data.ScaleFactors("VCCINT_NORMALIZED"),
                                             c.data.ScaleFactors("CURRENT_VOLTAGE_EXPONENTIAL_FACTOR"));
             }},
        });

        struct Weight {
            Formula coefficient;
            FloatEnum rate;
            float share;
        };
        std::vector<Weight> weights;
        std::vector<FloatEnum> currents;
        for (std::string component : {"AB_DATA", "PREADD_DATA", "C_DATA", "ALUREG", "ALUMUX", "ALUADD", "PREADD",
                                      "MULT", "M_DATA", "PATDET", "FP_EXP", "FP_ADD", "FP_NORM", "OUTPUT", "OPTINV",
                                      "COMPLEX", "COMPLEX_STG0", "COMPLEX_STG1", "CASC_DELAY"}) {
            const auto rate = P::string_to_float_enum(component + "_TR");
            if (rate == P::LastFloat) continue;  // either COMPLEX or its two stages
            const auto current = this->floatSlot(component + "_CURRENT");
            const auto dynamic = coefficient(component, DYNAMIC);
            const auto off = coefficient(component, OFF);
            this->rows({
                {rate, rateInUse(component)},
                {current,
                 [=](Cells& c) {
                     const double toggling =
                         qelm::ratioOf(known(dynamic(c)) * c[rate], c.data.ScaleFactors("SIMULATED_TR"));
                     return (toggling * c[P::CLOCK_FREQ] + c[P::CLOCK_FREQ] * known(off(c))) * c[P::VOLTAGE_SCALING];
                 }},
            });
            weights.push_back({dynamic, rate, component.starts_with("COMPLEX") ? slice.complexShare : 1});
            if (!component.starts_with("COMPLEX_STG")) currents.push_back(current);
        }
        if constexpr (requires { P::WIDE_XOR_CURRENT; }) currents.push_back(P::WIDE_XOR_CURRENT);

        // what was measured beyond the sum of the components
        const auto measured = coefficient("TOTAL_MEASURED", DYNAMIC);
        const auto sum = coefficient("COMPONENT_SUM", DYNAMIC);
        this->row({P::TOTAL_COMPONENT_ADJ_CURRENT, [=](Cells& c) {
                       const float whole = measured(c);
                       const float parts = sum(c);
                       if (qelm::isUnset(whole) || qelm::isUnset(parts)) return 0.0f;
                       return (whole - parts) * c[P::CLOCK_FREQ] * c[P::VOLTAGE_SCALING];
                   }});

        currents.push_back(P::TOTAL_COMPONENT_ADJ_CURRENT);
        const auto sliceCurrent = QELMSheet<P, Data>::sum(currents);
        if constexpr (requires { P::DYNAMIC_VCCINT_CURRENT; }) {
            this->rows({
                {P::DYNAMIC_VCCINT_CURRENT, [=](Cells& c) { return sliceCurrent(c) * c[P::NUM_DSP]; }},
                {P::DYNAMIC_VCCINT_POWER, [](Cells& c) { return c[P::DYNAMIC_VCCINT_CURRENT] * c[P::VCCINT]; }},
            });
        } else {
            this->row({P::DYNAMIC_VCCINT_DSQ2C_POWER, [=](Cells& c) { return sliceCurrent(c) * c[P::VCCINT]; }});
        }

        // for callers that ask for them
        coefficient("TOTAL_MEASURED", OFF);
        coefficient("COMPONENT_SUM", OFF);
        this->onRequest({{P::AGGREGATED_TR, rateInUse("AGGREGATED")}});
        for (std::string const& mode : slice.modes) {
            this->onRequest({{rateSlot(mode, "AGGREGATED"), [=](Cells& c) {
                                  float total = 0;
                                  for (Weight const& weight : weights) {
                                      total += known(weight.coefficient(c)) * c[weight.rate] * weight.share;
                                  }
                                  return qelm::ratioOf(total, known(sum(c)));
                              }}});
        }
    }

    // Takes the toggle rates of components in the modes whose names begin like this. Later ones replace earlier ones.
    auto ratesIn(std::string const& modes) {
        return [=, this](std::initializer_list<Rate> rates) {
            for (std::string const& mode : m_slice.modes) {
                if (mode.starts_with(modes)) setRates(mode, rates);
            }
        };
    }

    // The toggle rate of a component in the mode in use, 0 without a mode.
    Formula rateInUse(std::string const& component) const {
        std::vector<std::pair<std::string, FloatEnum>> rates;
        for (std::string const& mode : m_slice.modes) rates.emplace_back(mode, rateSlot(mode, component));
        return [rates](Cells& c) {
            std::string const& inUse = c[P::OPERATIONAL_MODE];
            for (auto const& [mode, rate] : rates) {
                if (mode == inUse) return c[rate];
            }
            return 0.0f;
        };
    }

    static bool isDynamic(Cells& c) { return c[P::OPMODE_USAGE] == "DYNAMIC"; }

  private:
    void setRates(std::string const& mode, std::initializer_list<Rate> rates) {
        for (Rate const& rate : rates) {
            this->row({rateSlot(mode, rate.component), [formula = rate.formula](Cells& c) {
                           return c[P::USE_GLOBAL_TR] == "YES" ? c[P::GLOBAL_TR] : formula(c);
                       }});
        }
    }

    FloatEnum rateSlot(std::string const& mode, std::string const& component) const {
        return this->floatSlot(m_slice.type + "_" + mode + "_" + component + "_TR");
    }

    struct Metric {
        char const* key;
        char const* slot;
    };
    static constexpr Metric DYNAMIC{"DYNAMIC_MA_MHZ", "_DYNAMIC_CURRENT"};
    static constexpr Metric OFF{"OFF_CURRENT_MA", "_OFF_CURRENT"};  // what does not toggle still follows the clock

    // A coefficient of the mode in use, unset when the file has none. All stores but that of FP32 have a slot for it.
    Formula coefficient(std::string const& component, Metric const& metric) {
        const auto lookUp = [=, type = m_slice.type, metric = std::string(metric.key)](Cells& c) {
            std::string const& mode = c[P::OPERATIONAL_MODE];
            if (qelm::isUnset(mode)) return qelm::unsetValue<float>;
            if constexpr (requires { P::OPMODE_USAGE; }) {
                return c.data.DynamicData.getOrWarn(type, mode, c[P::OPMODE_USAGE], component, metric);
            } else {
                return c.data.DynamicData.getOrWarn(type, mode, component, metric);
            }
        };
        const auto slot = P::string_to_float_enum(component + metric.slot);
        if (slot == P::LastFloat) return lookUp;
        this->onRequest({{slot, lookUp}});
        return [slot](Cells& c) { return c[slot]; };
    }
    static float known(float coefficient) { return QELMHelperUtils::IFERROR(coefficient, 0); }

    const Slice m_slice;
};
