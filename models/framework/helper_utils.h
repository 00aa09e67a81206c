#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "models/framework/unset.h"

namespace libconfig {
class Config;
}

// Spreadsheet functions, coefficient maps, and the conversion between text and numbers, which ignores the process's
// locale.
class QELMHelperUtils {
  public:
    // Spreadsheet functions. Omitted arguments take the markers given here.
    static constexpr float OMITTED_MIN = qelm::unsetValue<float>;
    static constexpr float OMITTED_AVERAGE = -qelm::unsetValue<float>;
    static constexpr float OMITTED_MAX = std::numeric_limits<float>::min();

    // Blank elements are skipped. An int sum outside the int range is clamped to toInt's bounds.
    static float SUM(std::vector<float> const& values);
    static int SUM(std::vector<int> const& values);
    static std::string SUM(std::vector<std::string> const& values);

    static float AVERAGE(float a1 = OMITTED_AVERAGE, float a2 = OMITTED_AVERAGE, float a3 = OMITTED_AVERAGE,
                         float a4 = OMITTED_AVERAGE, float a5 = OMITTED_AVERAGE, float a6 = OMITTED_AVERAGE,
                         float a7 = OMITTED_AVERAGE, float a8 = OMITTED_AVERAGE, float a9 = OMITTED_AVERAGE);
    // in brackets, as <sys/param.h> has macros of these names
    static float(MIN)(float a1 = OMITTED_MIN, float a2 = OMITTED_MIN, float a3 = OMITTED_MIN, float a4 = OMITTED_MIN,
                      float a5 = OMITTED_MIN, float a6 = OMITTED_MIN, float a7 = OMITTED_MIN, float a8 = OMITTED_MIN,
                      float a9 = OMITTED_MIN);
    static float(MAX)(float a1 = OMITTED_MAX, float a2 = OMITTED_MAX, float a3 = OMITTED_MAX, float a4 = OMITTED_MAX,
                      float a5 = OMITTED_MAX, float a6 = OMITTED_MAX, float a7 = OMITTED_MAX, float a8 = OMITTED_MAX,
                      float a9 = OMITTED_MAX);

    static float ROUND(float value, unsigned decimals);    // halves go up
    static float ROUNDUP(float value, unsigned decimals);  // towards plus infinity
    static int QUOTIENT(int dividend, int divisor);        // 0 for a divisor below 1
    // The value at x of the least-squares line through n points.
    static double forecast(double x, double const* ys, double const* xs, int n);

    template <typename T, typename Fallback>
    static T IFERROR(T const& value, Fallback const& fallback) {
        return ISERROR(value) ? static_cast<T>(fallback) : value;
    }
    // A bool has no marker: false counts as the error, and a message says so.
    template <typename T>
    static bool ISERROR(T const& value) {
        if constexpr (std::is_same_v<T, bool>) reportBool();
        return qelm::isUnset(value);
    }

    // Each distinct value once, in the order of its first occurrence.
    static void UNIQUE(std::vector<int> const& input, std::vector<int>& output, bool keepBlanks);
    static void UNIQUE(std::vector<float> const& input, std::vector<float>& output, bool keepBlanks);
    static void UNIQUE(std::vector<std::string> const& input, std::vector<std::string>& output, bool keepBlanks);

    static int LEN(std::string_view text) { return static_cast<int>(text.size()); }
    static std::size_t FIND(std::string_view needle, std::string_view text, int start = 0);
    static std::string LEFT(std::string_view text, int count);
    static std::string RIGHT(std::string_view text, int count);
    static std::string SUBSTITUTE(std::string text, std::string_view from, std::string_view to);

    // Text and numbers.
    static float s2f(std::string const& text);  // unset when there is no finite number
    static int s2i(std::string const& text);    // blank when there is no int
    static std::string ToString(int value);
    static std::string ToString(float value);  // the fewest decimals that come within 0.01 per cent
    static std::string ToString(std::string text) { return text; }
    static void numToTightStr(float value, std::string& text, float tolerancePercent);
    static std::string i2s(int value, int width, char fill);
    static void ltrim(std::string& text);
    static void rtrim(std::string& text);
    static void trim(std::string& text);
    static void removeWhiteSpaces(std::string& text);     // spaces only
    static void convertToCamelString(std::string& text);  // CLOCK_FREQ becomes Clock Freq
    static std::string toUpper(std::string text);

    // Any number to int: not a number gives 0, the rest is clamped so that no result is a marker.
    static int toInt(double value) {
        constexpr double limit = qelm::unsetValue<int> - 2;
        return value != value ? 0 : static_cast<int>(std::clamp(value, -limit, limit));
    }

    // Coefficient maps: from the dotted path of a leaf below its table's group to its value. A map with this hash takes
    // keys of any text type; std::unordered_map<std::string, T> will do too.
    struct TextHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    template <typename T, typename Hash = TextHash, typename Equal = std::equal_to<>>
    using CfgMap = std::unordered_map<std::string, T, Hash, Equal>;
    using Texts = std::vector<std::string>;

    // Joins the parts that are not empty.
    static std::string mergeStrVect(Texts const& parts, unsigned start, std::string const& separator);
    // Loads the settings below a path (the file's group, the table's, and any below it). False when there are none.
    // An inner call leaves it to the caller whether libconfig converts numbers.
    template <typename T, typename Hash, typename Equal>
    static bool loadCfgDataToVar(libconfig::Config* config, Texts path, CfgMap<T, Hash, Equal>& map,
                                 bool isOutermost = true);
    // The value under the joined parts, the unset value when there is none.
    template <typename T, typename Hash, typename Equal>
    static T getCfgDataFromVar(CfgMap<T, Hash, Equal> const& map, Texts const& path) {
        return find(map, mergeStrVect(path, 0, "."));
    }
    template <typename T, typename Hash, typename Equal, std::convertible_to<std::string_view>... Parts>
    static T getCfgDataFromVar(CfgMap<T, Hash, Equal> const& map, Parts const&... parts) {
        char memory[256];  // no text is built: a model looks up hundreds of keys
        std::string longer;
        const std::size_t room = (std::string_view(parts).size() + ... + sizeof...(parts));
        if (room > sizeof memory) longer.resize(room);
        char* const key = longer.empty() ? memory : longer.data();
        char* end = key;
        ((end = appendPart(key, end, parts)), ...);
        return find(map, std::string_view(key, end));
    }
    // The sorted keys below a prefix: the next level only, or all that remains of them.
    template <typename T, typename Hash, typename Equal>
    static Texts getCfgKeyVectorFromVar(CfgMap<T, Hash, Equal> const& map, Texts const& prefix, bool wholeKeys);

  private:
    static void reportBool();
    static char* appendPart(char const* key, char* end, std::string_view part) {
        if (!part.empty() && end != key) *end++ = '.';
        return std::copy(part.begin(), part.end(), end);
    }
    template <typename T, typename Hash, typename Equal>
    static T find(CfgMap<T, Hash, Equal> const& map, std::string_view key) {
        const auto found = [&] {
            if constexpr (requires { map.find(key); }) {
                return map.find(key);
            } else {
                return map.find(std::string(key));
            }
        }();
        if (found != map.end()) return found->second;
        if constexpr (std::is_same_v<T, bool>) reportBool();
        return qelm::unsetValue<T>;
    }
};
