/*
 * Formats a float through std::to_chars, which ignores the locale and writes no terminator, so the
 * end pointer sets the length.
 */
#include "models/framework/reflection.h"

#include <array>
#include <charconv>

std::string QELMReflection::toText(float value) {
    std::array<char, 32> digits;
    const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), static_cast<double>(value),
                                   std::chars_format::general, 6);
    return std::string(digits.data(), end.ptr);
}
