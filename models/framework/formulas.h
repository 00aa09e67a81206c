#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string_view>

// What the formulas of several blocks share.

namespace qelm {

// Divisions that give 0 for a divisor of 0. Two ints have a quotient and a remainder; a ratio has a fraction.
template <typename Dividend, typename Divisor>
requires std::floating_point<Dividend> || std::floating_point<Divisor>
auto ratioOf(Dividend dividend, Divisor divisor) {
    return divisor == 0 ? decltype(dividend / divisor)() : dividend / divisor;
}
inline std::int64_t quotient(std::int64_t dividend, std::int64_t divisor) {
    return divisor == 0 ? 0 : dividend / divisor;
}
inline std::int64_t modulo(std::int64_t dividend, std::int64_t divisor) {
    return divisor == 0 ? 0 : dividend % divisor;
}

// How a power or current follows its voltage, from the one at which it was characterised; 0 below 0 V.
template <typename T>
double voltageScaling(float voltage, T characterised, double exponent = 2.3) {
    const double scale = ratioOf(voltage, characterised);
    return scale < 0 ? 0 : std::pow(scale, exponent);
}

// The slot n places after the first of a family, such as the outputs of a clock manager.
template <typename Slot>
constexpr Slot nth(Slot first, unsigned n) {
    return static_cast<Slot>(first + n);
}

inline bool isOneOf(std::string_view text, std::initializer_list<std::string_view> list) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

}  // namespace qelm
