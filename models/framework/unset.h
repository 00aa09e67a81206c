#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// Here stands what the models' headers declare outside their classes, so that an application's own functions keep their
// names. Sources of the project say "using namespace qelm;" after their includes.
namespace qelm {

// The markers of a missing value: an unset slot is not yet known, a blank cell was left empty by the user.
template <typename T>
inline constexpr T unsetValue = std::numeric_limits<T>::max();
template <>
inline constexpr bool unsetValue<bool> = false;  // a bool has no marker
template <>
inline constexpr std::int64_t unsetValue<std::int64_t> = unsetValue<int>;  // an int slot as formulas read it
template <>
inline constexpr char const* unsetValue<std::string> = "UninitializedString";

template <typename T>
inline constexpr T blankValue = unsetValue<T>;  // one value for floats
template <>
inline constexpr int blankValue<int> = unsetValue<int> - 1;
template <>
inline constexpr std::int64_t blankValue<std::int64_t> = blankValue<int>;
template <>
inline constexpr char const* blankValue<std::string> = "";

template <typename T>
bool isUnset(T const& value) {
    return value == unsetValue<T>;
}

inline bool isUnset(std::string const& value) { return value == std::string_view(unsetValue<std::string>); }

template <typename T>
bool isBlank(T const& value) {
    return value == blankValue<T>;
}

}  // namespace qelm
