#pragma once

#include <array>
#include <string>

// What the platform management controller (SMX) and the processing system share. Each has a table of its own with the
// same coefficients, in mW or in mW for each MHz.

namespace qelm {

// What a block draws for its clock, and on top of it for its load.
template <typename Table>
float blockPower(Table const& table, char const* clockKey, char const* loadKey, float frequency, float load) {
    return table(clockKey) * frequency + table(loadKey) * frequency * load;
}

// The keys of what a PLL draws on a supply at two frequencies; it follows the straight line through them.
struct PllKeys {
    char const* at2160MHz;
    char const* at4320MHz;
};
inline constexpr PllKeys PLL_VCCINT{"PLL_DYNAMIC_POWER_2160MHZ_VCCINT", "PLL_DYNAMIC_POWER_4320MHZ_VCCINT"};
inline constexpr PllKeys PLL_VCCAUX{"PLL_DYNAMIC_POWER_2160MHZ_VCCAUX", "PLL_DYNAMIC_POWER_4320MHZ_VCCAUX"};

template <typename Table>
float pllPower(Table const& table, PllKeys keys, float frequency) {
    const float slow = table(keys.at2160MHz);
    const float fast = table(keys.at4320MHz);
    return (frequency - 2160) * ((fast - slow) / 2160) + slow;
}

// The keys of an I/O buffer at a supply of 1.8, 2.5 or 3.3 V. Slots name the voltage by its digits.
struct BufferKeys {
    explicit BufferKeys(std::string const& digits)
        : digits(digits),
          volts{digits[0], 'V', digits[1]},
          receiver("MIO_IOB_VCCO_PMIO_" + volts + "_RX_DYNAMIC"),
          driver4mA("MIO_IOB_VCCO_PMIO_" + volts + "_TX_4MA_F_DYNAMIC"),
          driver12mA("MIO_IOB_VCCO_PMIO_" + volts + "_TX_12MA_F_DYNAMIC"),
          loadScale("MIO_IOB_" + volts + "_TX_12MA_CLOAD_SCALE_FACTOR"),
          bias("MIO_BIAS_VCCO_PMIO_" + volts + "_STATIC") {}

    std::string digits;
    std::string volts;
    std::string receiver;
    std::string driver4mA;
    std::string driver12mA;
    std::string loadScale;
    std::string bias;
};
inline std::array<BufferKeys, 3> bufferKeys() { return {BufferKeys("18"), BufferKeys("25"), BufferKeys("33")}; }

// How the power of a driver grows with the capacitance that it drives; it is given for 5 pF.
inline float loadFactor(float capacitance, float scale) { return (capacitance / 5 - 1) * scale + 1; }

}  // namespace qelm
