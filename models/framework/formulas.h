#pragma once

// What the formulas of several blocks share.

// Division and remainder, 0 for a divisor of 0.
template <typename Dividend, typename Divisor>
auto ratio(Dividend dividend, Divisor divisor) {
    return divisor == 0 ? decltype(dividend / divisor)() : dividend / divisor;
}
template <typename Int>
Int modulo(Int dividend, Int divisor) {
    return divisor == 0 ? 0 : dividend % divisor;
}

// The slot n places after the first of a family, such as the outputs of a clock manager.
template <typename Slot>
constexpr Slot nth(Slot first, unsigned n) {
    return static_cast<Slot>(first + n);
}
