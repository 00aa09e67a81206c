/*
 * Implements spreadsheet-style arithmetic and text functions, and the conversion between text and
 * numbers. Missing values travel as marker numbers: sums and averages skip them, and a parse that
 * fails returns one instead of throwing. Parsing uses one shared "C" locale and the character
 * tests are plain ASCII, so the locale of the process changes no result. The float formatter
 * parses each of its attempts back to measure the error.
 */
#include "models/framework/helper_utils.h"

#include <locale.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <iostream>
#include <numeric>
#include <unordered_set>

using namespace qelm;

namespace {

using Nine = std::array<float, 9>;

locale_t cLocale() {
    // Created on first use and kept for the whole run, since every parse shares it.
    static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
    return locale;
}

bool isSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }
char upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

float powerOfTen(unsigned exponent) { return static_cast<float>(std::pow(10.0, exponent)); }

template <typename T>
void unique(std::vector<T> const& input, std::vector<T>& output, bool keepBlanks) {
    std::unordered_set<T> seen;
    std::vector<T> result;
    for (T const& value : input) {
        // The insertion succeeds only for a value not seen before, which keeps first occurrences
        // in order.
        if ((keepBlanks || !isBlank(value)) && seen.insert(value).second) result.push_back(value);
    }
    // Assigned only after the loop, so input and output may be the same vector.
    output = std::move(result);
}

}  // namespace

float QELMHelperUtils::SUM(std::vector<float> const& values) {
    float sum = 0;
    for (float value : values) {
        if (!isBlank(value)) sum += value;
    }
    return sum;
}

int QELMHelperUtils::SUM(std::vector<int> const& values) {
    // The total is kept in 64 bits, so only the final sum is tested against the int range, not the
    // steps on the way.
    std::int64_t sum = 0;
    for (int value : values) {
        if (!isBlank(value)) sum += value;
    }
    return sum >= INT32_MIN && sum <= INT32_MAX ? static_cast<int>(sum) : toInt(sum);
}

std::string QELMHelperUtils::SUM(std::vector<std::string> const& values) {
    return std::accumulate(values.begin(), values.end(), std::string());
}

float QELMHelperUtils::AVERAGE(float a1, float a2, float a3, float a4, float a5, float a6, float a7, float a8,
                               float a9) {
    float sum = 0;
    int count = 0;
    for (float value : Nine{a1, a2, a3, a4, a5, a6, a7, a8, a9}) {
        // AVERAGE(2, 4) skips seven markers and gives 6 / 2 = 3; with no arguments the count stays
        // 0 and so does the result.
        if (value == OMITTED_AVERAGE) continue;
        sum += value;
        ++count;
    }
    return count == 0 ? 0 : sum / static_cast<float>(count);
}

float QELMHelperUtils::MIN(float a1, float a2, float a3, float a4, float a5, float a6, float a7, float a8, float a9) {
    // Omitted arguments equal this start value and never replace it, so a call without arguments
    // returns the unset value. A NaN fails the comparison and is passed over.
    float result = unsetValue<float>;
    for (float value : Nine{a9, a8, a7, a6, a5, a4, a3, a2, a1}) {
        if (value < result) result = value;
    }
    return result;
}

float QELMHelperUtils::MAX(float a1, float a2, float a3, float a4, float a5, float a6, float a7, float a8, float a9) {
    float result = -unsetValue<float>;
    for (float value : Nine{a9, a8, a7, a6, a5, a4, a3, a2, a1}) {
        if (value > result) result = value;
    }
    return result;
}

float QELMHelperUtils::ROUND(float value, unsigned decimals) {
    const float scale = powerOfTen(decimals);
    const float scaled = scale * value;
    // The half is added in double: 8388609 + 0.5 in float would round to 8388610. Halves go up for
    // negatives too: -2.5 becomes floor(-2.0) = -2.
    return static_cast<float>(std::floor(static_cast<double>(scaled) + 0.5) / static_cast<double>(scale));
}

float QELMHelperUtils::ROUNDUP(float value, unsigned decimals) {
    const float scale = powerOfTen(decimals);
    return std::ceil(scale * value) / scale;
}

// Refusing negative divisors as well as 0 also rules out INT32_MIN / -1, which overflows.
int QELMHelperUtils::QUOTIENT(int dividend, int divisor) { return divisor <= 0 ? 0 : dividend / divisor; }

double QELMHelperUtils::forecast(double x, double const* ys, double const* xs, int n) {
    if (n < 1) return 0;
    const double meanX = std::accumulate(xs, xs + n, 0.0) / n;
    const double meanY = std::accumulate(ys, ys + n, 0.0) / n;
    double products = 0;
    double squares = 0;
    for (int i = 0; i < n; ++i) {
        products += (xs[i] - meanX) * (ys[i] - meanY);
        squares += (xs[i] - meanX) * (xs[i] - meanX);
    }
    // The xs need at least two different values, since this divides by their spread. For xs 1, 2,
    // 3 and ys 2, 4, 6 the slope is 4 / 2 = 2, and x = 4 gives 8.
    const double slope = products / squares;
    return x * slope + (meanY - meanX * slope);
}

void QELMHelperUtils::reportBool() { std::cout << "Boolean error issues"; }

void QELMHelperUtils::UNIQUE(std::vector<int> const& input, std::vector<int>& output, bool keepBlanks) {
    unique(input, output, keepBlanks);
}

void QELMHelperUtils::UNIQUE(std::vector<float> const& input, std::vector<float>& output, bool keepBlanks) {
    unique(input, output, keepBlanks);
}

void QELMHelperUtils::UNIQUE(std::vector<std::string> const& input, std::vector<std::string>& output, bool keepBlanks) {
    unique(input, output, keepBlanks);
}

std::size_t QELMHelperUtils::FIND(std::string_view needle, std::string_view text, int start) {
    return text.find(needle, static_cast<std::size_t>(start));
}

std::string QELMHelperUtils::LEFT(std::string_view text, int count) {
    // A negative count turns into a huge length, and any length beyond the text gives an empty
    // string, not the whole text.
    const auto length = static_cast<std::size_t>(count);
    return std::string(length > text.size() ? std::string_view() : text.substr(0, length));
}

std::string QELMHelperUtils::RIGHT(std::string_view text, int count) {
    const auto length = static_cast<std::size_t>(count);
    // The length test must come first, or the subtraction would wrap below 0.
    return std::string(length > text.size() ? std::string_view() : text.substr(text.size() - length));
}

std::string QELMHelperUtils::SUBSTITUTE(std::string text, std::string_view from, std::string_view to) {
    // Only the first occurrence is replaced: "a_b_c" with "-" for "_" becomes "a-b_c".
    const std::size_t position = text.find(from);
    return position == std::string::npos ? text : text.replace(position, from.size(), to);
}

float QELMHelperUtils::s2f(std::string const& text) {
    char* end = nullptr;
    // strtof_l leaves errno alone on success, so an old ERANGE would otherwise reject a good
    // number.
    errno = 0;
    const float value = strtof_l(text.c_str(), &end, cLocale());
    // Text after the number is ignored: "12ms" gives 12. The finite test catches a written "inf"
    // or "nan", which sets no error.
    return end == text.c_str() || errno == ERANGE || !std::isfinite(value) ? unsetValue<float> : value;
}

int QELMHelperUtils::s2i(std::string const& text) {
    char* end = nullptr;
    errno = 0;
    const long value = strtol_l(text.c_str(), &end, 10, cLocale());
    // The bounds matter where long is wider than int: there 3000000000 parses without an error.
    const bool isInt = end != text.c_str() && errno == 0 && value >= INT32_MIN && value <= INT32_MAX;
    return isInt ? static_cast<int>(value) : blankValue<int>;
}

std::string QELMHelperUtils::ToString(int value) { return isBlank(value) ? std::string() : std::to_string(value); }

std::string QELMHelperUtils::ToString(float value) {
    std::string text;
    if (!isUnset(value)) numToTightStr(value, text, 0.01f);
    return text;
}

void QELMHelperUtils::numToTightStr(float value, std::string& text, float tolerancePercent) {
    // Written as a negation so that a NaN tolerance returns too; text then keeps its old content.
    if (!(tolerancePercent < 1000)) return;
    for (int decimals = 0; decimals <= 5; ++decimals) {
        // The longest float needs 46 characters: a sign, 39 digits, the point and 5 decimals.
        std::array<char, 64> digits;
        const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), static_cast<double>(value),
                                       std::chars_format::fixed, decimals);
        text.assign(digits.data(), end.ptr);
        // At a tolerance of 0.01, 0.125 fails as "0", "0.1" and "0.12" and ends as "0.125". If
        // five decimals are still too coarse, that last text stays.
        const float error = value == 0 ? 0 : std::fabs((s2f(text) - value) / value * 100);
        if (!(error > tolerancePercent)) return;  // also ends on a value that is not finite
    }
}

std::string QELMHelperUtils::i2s(int value, int width, char fill) {
    const std::string digits = std::to_string(value);
    const int missing = width - LEN(digits);
    // A number wider than the width is kept whole; without the max, a negative count would become
    // a huge size.
    return std::string(static_cast<std::size_t>(std::max(missing, 0)), fill) + digits;
}

void QELMHelperUtils::ltrim(std::string& text) {
    text.erase(text.begin(), std::find_if_not(text.begin(), text.end(), isSpace));
}

void QELMHelperUtils::rtrim(std::string& text) {
    // base() points just past the last character that is not a space, so text of nothing but
    // spaces is erased entirely.
    text.erase(std::find_if_not(text.rbegin(), text.rend(), isSpace).base(), text.end());
}

void QELMHelperUtils::trim(std::string& text) {
    ltrim(text);
    rtrim(text);
}

void QELMHelperUtils::removeWhiteSpaces(std::string& text) { std::erase(text, ' '); }

void QELMHelperUtils::convertToCamelString(std::string& text) {
    for (std::size_t i = 1; i < text.size(); ++i) {
        if (text[i] == '_') {
            // This increment and the loop's own step over the letter after the underscore, which
            // so keeps its capital.
            text[i++] = ' ';
        } else {
            text[i] = lower(text[i]);
        }
    }
}

std::string QELMHelperUtils::toUpper(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(), upper);
    return text;
}
