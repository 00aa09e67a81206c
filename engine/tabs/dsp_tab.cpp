/*
 * Estimates the VCCINT power of DSP slices, one table row at a time. The configuration text chosen
 * in a row is turned into a key of the coefficient data, and the properties under that key fill
 * the mode, multiplier, pre-adder and register cells. updatePower then picks a model by mode and
 * text, and getPower fills that model's parameters from the same cells. The device use and the
 * rail total are sums over the rows.
 */
#include "engine/tabs/dsp_tab.h"

#include <map>

#include "engine/tabs/clock_tab.h"
#include "models/dsp/config.h"
#include "models/dsp/slice.h"

using namespace qelm;

namespace {

QELETitle const table{"DSP_CONFIGURATION", "DSP"};
QELETitle const configuration{"CONFIGURATION", "Configuration", "config"};
QELETitle const count{"DSQ2_SLICES", "DSQ2 Slices", "count"};
QELETitle const mode{"MODE"};
QELETitle const multUsed{"MULT_USED", "Mult Used ?"};
QELETitle const mregUsed{"MREG_USED", "Multiplier Pipeline Used ?", "mregUsed"};
QELETitle const preaddUsed{"PREADD_USED", "Pre-add Used ?"};
QELETitle const adregUsed{"ADREG_USED", "AD Reg Used ?", "inputPipelineUsed"};
QELETitle const vccintPower{"VCCINT_POWER", "Power(W)"};

std::string const usualConfiguration = "27x24 + 58";

// From the text that the user sees to the configuration's key. Throws while the coefficient file cannot be read, and
// then tries again.
std::map<std::string, std::string> const& getConfigurations() {
    static const auto configurations = [] {
        auto const& data = QELMKelvraDspConfigData::getGlobal();
        std::map<std::string, std::string> keys;
        // Turns the file's map around, from key to text into text to key. If two keys share a
        // text, the later one wins.
        for (std::string const& key : data.getCfgKeys({"DSP_CONFIG_MAP"})) keys[data.getDspConfigMap(key)] = key;
        return keys;
    }();
    return configurations;
}

bool contains(std::string const& text, char const* part) { return text.find(part) != text.npos; }

}  // namespace

void QELEKelvraDspTab::init() {
    addPowerTable({{"VCCINT", updateSum<table, vccintPower>}});
    addDeviceUseTable({"DSQ2"}, updateUse);
    addTable(table, {.row = 1, .width = 3, .weight = 1}, 500,
             {{m_Name, Editable, ""},
              {configuration, Editable, usualConfiguration, DropDown, updateConfigurations},
              {count, Editable, blankValue<int>},
              {m_Clock, Editable, "", DropDown, QELEKelvraClockTab::updateClocks},
              {m_ToggleRate, Editable, 0.125f},
              {mode, Computed, "INT24", updateProperty<"MODE">},
              {multUsed, Computed, "Yes", updateProperty<"MULT">},
              {mregUsed, Editable, "Yes", DropDown, updateChoices<"MULTIPLIER">},
              {preaddUsed, Computed, "No", updateProperty<"PREADD">},
              {adregUsed, Editable, "No", DropDown, updateChoices<"INPUT_PIPELINE">},
              {vccintPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""}});
}

std::string QELEKelvraDspTab::getProperty(QELEUID const& uid, char const* property) {
    auto const& configurations = getConfigurations();
    auto found = configurations.find(get<std::string>(uid, configuration));
    // A text that the file does not know is treated as the usual configuration. If the file lacks
    // that one too, its text itself serves as the key, and the lookup below then decides what
    // comes back.
    if (found == configurations.end()) found = configurations.find(usualConfiguration);
    std::string const& key = found == configurations.end() ? usualConfiguration : found->second;
    // Rows without slices do not ask for a warning, so that the many empty rows stay quiet about
    // properties that the file lacks.
    const bool isUsed = get<int>(uid, count, 0) > 0;
    const std::string value = QELMKelvraDspConfigData::getGlobal().DspConfigData.getOrWarnIf(isUsed, key, property);
    return isUnset(value) ? "" : value;
}

void QELEKelvraDspTab::readRegister(QELEUID const& uid, QELETitle const& column, char const* property,
                                    std::string& slot) {
    readInUpperCase(uid, column, slot);
    // Only a plain yes or no from the file overrides the cell. With "X" or a blank, the slot keeps
    // what readInUpperCase took from the cell, the same cases in which updateChoices offers both
    // answers.
    const std::string fixed = QELMHelperUtils::toUpper(getProperty(uid, property));
    if (fixed == "YES" || fixed == "NO") slot = fixed;  // the cell may hold a choice made before
}

void QELEKelvraDspTab::updateConfigurations(QELEUID const& uid) {
    // The list is built once and shared by the cells of the column, instead of being copied for
    // each row.
    static const auto choices = [] {
        auto texts = std::make_shared<QELETextList>();
        for (auto const& [text, key] : getConfigurations()) texts->push_back(text);
        return texts;
    }();
    uid.cell()->setDDValsAndMarkEngineClean(choices);
}

void QELEKelvraDspTab::updateUse(QELEUID const& uid) {
    // Adds up the slices of all rows, whatever their mode, and sets them against the device's DSP
    // count.
    writeDeviceUse(uid, sum<int>(uid, table, count), available(uid, "DSP"));
}

void QELEKelvraDspTab::updatePower(QELEUID const& uid) {
    if (get<int>(uid, count, 0) == 0) return writeWatts(uid, vccintPower, 0);  // most rows are empty

    const auto type = get<std::string>(uid, mode);
    const auto text = get<std::string>(uid, configuration);
    // Stays 0 for a mode that no branch below handles.
    float power = 0;
    // Must come before the plain INT24 branch, which would take these rows too. "27x24 + 58" has
    // no "48" in it and so goes on to the INT24 model.
    if (type == "INT24" && contains(text, "48")) {  // the width of the previous generation's adder
        power = getPower<QELMKelvraDspLegacyModel, QELMKelvraDspLegacyParams>(uid);
    } else if (type == "INT24") {
        power = getPower<QELMKelvraDspInt24Model, QELMKelvraDspInt24Params>(uid);
    } else if (type == "INT8") {
        power = getPower<QELMKelvraDspInt8Model, QELMKelvraDspInt8Params>(uid);
    } else if (type == "CINT18") {
        power = getPower<QELMKelvraDspCplxModel, QELMKelvraDspCplxParams>(uid) / 2;  // each multiplier is two slices
    } else if (type == "FP32") {
        power = getPower<QELMKelvraDspFp32Model, QELMKelvraDspFp32Params>(uid);
    }
    writeMilliwatts(uid, vccintPower, power);
}

// Fills one parameter store from the row and asks the model for its dynamic VCCINT power, in mW.
// The parameter types do not share all their slots; the constexpr branches keep slots that a type
// may lack from being compiled for it.
template <typename Model, typename P>
float QELEKelvraDspTab::getPower(QELEUID const& uid) {
    constexpr bool isFloat = std::is_same_v<P, QELMKelvraDspFp32Params>;
    constexpr bool isComplex = std::is_same_v<P, QELMKelvraDspCplxParams>;
    constexpr bool isInt24 = std::is_same_v<P, QELMKelvraDspInt24Params>;

    P store;
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::CLOCK_FREQ] = QELEKelvraClockTab::getFrequency(uid, m_Clock);
    store[P::USE_GLOBAL_TR] = "YES";
    // A blank toggle rate means 0 for the other models, but stays unset for the complex one.
    read(uid, m_ToggleRate, store[P::GLOBAL_TR], isComplex ? unsetValue<float> : 0);
    read(uid, count, store[P::NUM_DSP]);
    if constexpr (isFloat) {
        readInUpperCase(uid, multUsed, store[P::MULT_USED]);
        readRegister(uid, mregUsed, "MULTIPLIER", store[P::FPMPIPEREG_USED]);
        // These two properties have no column in the table, so they come straight from the
        // configuration. If the file is silent, the slot is left untouched.
        for (auto const& [slot, property] : {std::pair(P::B16_USED, "FPB16"), {P::ADD_USED, "FP_ADD"}}) {
            const std::string flag = getProperty(uid, property);
            if (!flag.empty()) store[slot] = QELMHelperUtils::toUpper(flag);
        }
    } else {
        const std::string text = QELMHelperUtils::toUpper(get<std::string>(uid, configuration));
        store[P::OPMODE_USAGE] = contains(text, "DYNAMIC") ? "DYNAMIC" : "CONST";
        readRegister(uid, mregUsed, "MULTIPLIER", store[P::MREG_USED]);
        // Has to follow readRegister, since it overrules both the file and the user: an INT24
        // configuration with ALU in its text counts as having no multiplier register.
        if (isInt24 && contains(text, "ALU")) store[P::MREG_USED] = "NO";
        readRegister(uid, adregUsed, "INPUT_PIPELINE", store[P::ADREG_USED]);
        if constexpr (!isComplex) {
            readInUpperCase(uid, multUsed, store[P::MULT_USED]);
            readInUpperCase(uid, preaddUsed, store[P::PREADD_USED]);
        }
    }
    return Model::getGlobal().value(P::DYNAMIC_VCCINT_POWER, store);
}
