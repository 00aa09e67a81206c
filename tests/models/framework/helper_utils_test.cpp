/*
 * Checks the helper functions that imitate spreadsheet formulas and convert between text and
 * numbers. What they share is the treatment of special values: an unset number marks an error, a
 * blank one an empty cell. For floats one value serves as both, while ints have two, which is why
 * many cases come in pairs. Functions that could leave the int range stop short of it, at
 * 2147483645 in size.
 */
#include "models/framework/helper_utils.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cmath>

#include "tests/support/files.h"

using namespace qelm;

using U = QELMHelperUtils;
using Texts = std::vector<std::string>;

namespace {

constexpr float UNSET = unsetValue<float>;
constexpr int UNSET_INT = unsetValue<int>;
constexpr int BLANK_INT = blankValue<int>;

TEST(Spreadsheet, SumsSkipBlanksAndStayInRange) {
    EXPECT_EQ(U::SUM(std::vector{1.5f, UNSET, 2.0f}), 3.5f);
    EXPECT_EQ(U::SUM(std::vector{1, BLANK_INT, 2}), 3);
    // An unset int isn't blank, so it is added as a number: 2147483647 - 1. Sums that overflow are
    // held at 2147483645 instead, with either sign.
    EXPECT_EQ(U::SUM(std::vector{UNSET_INT, -1}), 2147483646);
    EXPECT_EQ(U::SUM(std::vector{2000000000, 2000000000}), 2147483645);
    EXPECT_EQ(U::SUM(std::vector{-2000000000, -2000000000}), -2147483645);
    EXPECT_EQ(U::SUM(Texts{"a", "", "b"}), "ab");
}

TEST(Spreadsheet, NineArgumentFunctionsIgnoreOmittedOnes) {
    EXPECT_EQ(U::AVERAGE(2, 4), 3);
    EXPECT_EQ(U::AVERAGE(), 0);
    EXPECT_EQ(U::MIN(5, 3), 3);
    EXPECT_EQ(U::MIN(), UNSET);
    // The minimum starts from the unset value, and neither NaN nor infinity is smaller than that.
    EXPECT_EQ(U::MIN(NAN, INFINITY), UNSET);
    EXPECT_EQ(U::MAX(5, 7), 7);
    EXPECT_EQ(U::MAX(), 1.17549435e-38f);
    // The maximum starts from the smallest positive normal float, so that is the result when no
    // argument exceeds it.
    EXPECT_EQ(U::MAX(-5, -3), 1.17549435e-38f);
}

TEST(Spreadsheet, Rounding) {
    EXPECT_EQ(U::ROUND(2.5f, 0), 3);
    // Halves go up, towards positive infinity, not away from zero; ROUNDUP of a negative number
    // also goes up.
    EXPECT_EQ(U::ROUND(-2.5f, 0), -2);
    // Depends on float arithmetic, in which 1.005 * 100 is 100.5.
    EXPECT_EQ(U::ROUND(1.005f, 2), 1.01f);
    EXPECT_EQ(U::ROUNDUP(2.1f, 0), 3);
    EXPECT_EQ(U::ROUNDUP(-2.1f, 0), -2);
    EXPECT_EQ(U::ROUNDUP(0.3f, 1), 0.3f);
    // The quotient is cut towards zero, and the divisors 0 and -2 below give 0.
    EXPECT_EQ(U::QUOTIENT(-7, 2), -3);
    EXPECT_EQ(U::QUOTIENT(7, 0), 0);
    EXPECT_EQ(U::QUOTIENT(7, -2), 0);
    const double ys[] = {2, 6};
    const double xs[] = {1, 3};
    // The line through (1, 2) and (3, 6) is y = 2x, so x = 2 gives 4; without points the result is
    // 0.
    EXPECT_EQ(U::forecast(2, ys, xs, 2), 4);
    EXPECT_EQ(U::forecast(2, ys, xs, 0), 0);
}

TEST(Spreadsheet, ErrorsAreUnsetValuesNotBlankOnes) {
    EXPECT_EQ(U::IFERROR(BLANK_INT, 0), BLANK_INT);
    EXPECT_EQ(U::IFERROR(UNSET_INT, 5), 5);
    EXPECT_EQ(U::IFERROR(UNSET, 0), 0.0f);
    EXPECT_TRUE(std::isnan(U::IFERROR(NAN, 0)));
    EXPECT_EQ(U::IFERROR(std::string("UninitializedString"), "No"), "No");
    EXPECT_EQ(U::IFERROR(std::string(), "No"), "");
    testing::internal::CaptureStdout();
    // For bool, false itself is the error, and each call prints its message without a line end.
    EXPECT_TRUE(U::ISERROR<bool>(false));
    EXPECT_FALSE(U::ISERROR(true));
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "Boolean error issuesBoolean error issues");
}

TEST(Spreadsheet, UniqueKeepsTheFirstOccurrence) {
    Texts texts{"b", "a", "b", "", "a"};
    Texts found;
    U::UNIQUE(texts, found, false);
    EXPECT_EQ(found, (Texts{"b", "a"}));
    // The last argument decides whether blanks are kept; the order is that of first occurrence.
    U::UNIQUE(texts, texts, true);  // a list may be its own result
    EXPECT_EQ(texts, (Texts{"b", "a", ""}));
    std::vector<int> ints;
    U::UNIQUE(std::vector{BLANK_INT, 1, UNSET_INT, 1}, ints, false);
    EXPECT_EQ(ints, (std::vector{1, UNSET_INT}));
}

TEST(Spreadsheet, PiecesOfText) {
    EXPECT_EQ(U::LEFT("abc", 3), "abc");
    // A count beyond the text gives an empty result, not the whole text.
    EXPECT_EQ(U::LEFT("abc", 4), "");
    EXPECT_EQ(U::LEFT("abc", -1), "");
    EXPECT_EQ(U::RIGHT("abc", 2), "bc");
    EXPECT_EQ(U::RIGHT("", 0), "");
    // Both the start and the result count from 0.
    EXPECT_EQ(U::FIND("b", "abcb", 2), 3u);
    EXPECT_EQ(U::FIND("a", "abcb", -1), std::string::npos);
    EXPECT_EQ(U::SUBSTITUTE("aXbX", "X", "Y"), "aYbX");
}

TEST(Conversion, TextToNumber) {
    // Conversion stops at the first character that doesn't fit: the float reads " +2.5W" as 2.5
    // and the int as 2. Floats out of range in either direction are unset, while the int reader
    // takes just the 1 of 1e39. 2147483647 is the unset int itself, and one more overflows to
    // blank.
    const struct {
        char const* text;
        float asFloat;
        int asInt;
    } cases[] = {
        {"", UNSET, BLANK_INT},
        {" +2.5W", 2.5f, 2},
        {"volt", UNSET, BLANK_INT},
        {"1e39", UNSET, 1},
        {"1e-50", UNSET, 1},
        {"nan", UNSET, BLANK_INT},
        {"-inf", UNSET, BLANK_INT},
        {"0x10", 16.0f, 0},
        {"2147483647", 2147483648.0f, UNSET_INT},
        {"2147483648", 2147483648.0f, BLANK_INT},
    };
    for (auto const& c : cases) {
        EXPECT_EQ(U::s2f(c.text), c.asFloat) << c.text;
        EXPECT_EQ(U::s2i(c.text), c.asInt) << c.text;
    }
}

TEST(Conversion, FloatToTheFewestDecimals) {
    // Decimals are dropped as far as the value allows, so 99.999 becomes 100, but whole digits
    // stay: 123456789 prints as its nearest float.
    const std::pair<float, char const*> cases[] = {
        {2.0f, "2"},
        {0.1f, "0.1"},
        {-0.5f, "-0.5"},
        {1234.5678f, "1234.6"},
        {3.1415927f, "3.1416"},
        {99.999f, "100"},
        {0.333333f, "0.3333"},
        {123456789.0f, "123456792"},
        {0.000001f, "0.00000"},
        {-0.0f, "-0"},
        {UNSET, ""},
        {INFINITY, "inf"},
    };
    for (auto const& [value, text] : cases) EXPECT_EQ(U::ToString(value), text);
    EXPECT_EQ(U::ToString(BLANK_INT), "");
    EXPECT_EQ(U::ToString(UNSET_INT), "2147483647");
    std::string kept = "kept";
    U::numToTightStr(1.5f, kept, 1000);
    EXPECT_EQ(kept, "kept");
}

TEST(Conversion, IgnoresTheLocaleOfTheProcess) {
    const TemporaryDirectory locales;
    setenv("LOCPATH", locales.path().c_str(), 1);
    // Compiles a locale with a decimal comma into the temporary directory, so the test doesn't
    // depend on those installed.
    ASSERT_EQ(std::system("localedef -i de_DE -f UTF-8 \"$LOCPATH/decimal_comma\""), 0);
    ASSERT_TRUE(std::setlocale(LC_ALL, "decimal_comma"));
    // Makes sure that the comma is in force; without it the checks below would prove nothing.
    ASSERT_EQ(std::strtof("0,5", nullptr), 0.5f);
    EXPECT_EQ(U::s2f("0.88"), 0.88f);
    EXPECT_EQ(U::ToString(0.88f), "0.88");
    std::setlocale(LC_ALL, "C");
}

TEST(Conversion, TextToText) {
    EXPECT_EQ(U::i2s(7, 3, '0'), "007");
    EXPECT_EQ(U::i2s(1234, 2, '0'), "1234");
    // The fill goes before the sign, and a number wider than the field isn't cut.
    EXPECT_EQ(U::i2s(-42, 5, '0'), "00-42");
    const std::pair<char const*, char const*> headings[] = {
        {"CLOCK_FREQ", "Clock Freq"}, {"A__B", "A _b"}, {"AB_", "Ab "}, {"A", "A"}, {"", ""}};
    for (auto [key, heading] : headings) {
        std::string text = key;
        U::convertToCamelString(text);
        EXPECT_EQ(text, heading);
    }
    std::string padded = "\ta b  ";
    U::trim(padded);
    EXPECT_EQ(padded, "a b");
    U::removeWhiteSpaces(padded);
    EXPECT_EQ(padded, "ab");
}

TEST(Conversion, AnyNumberToInt) {
    EXPECT_EQ(U::toInt(NAN), 0);
    EXPECT_EQ(U::toInt(UNSET), 2147483645);
    EXPECT_EQ(U::toInt(-INFINITY), -2147483645);
    // As a float this literal is 2147483648, so it is clamped as well; the result can't be
    // mistaken for the unset int.
    EXPECT_EQ(U::toInt(2147483645.0f), 2147483645);
    EXPECT_EQ(U::toInt(-2.9f), -2);
    EXPECT_EQ(U::toInt(5000000000LL), 2147483645);
    EXPECT_EQ(U::toInt(std::string("five").size()), 4);
}

}  // namespace
