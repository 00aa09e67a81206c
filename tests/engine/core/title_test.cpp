/*
 * Checks how enum values turn into names and numbers and back, and how a title derives the tags it
 * was not given. Conversions and steps that leave an enum's range must end at a boundary value,
 * with a report on standard error, so those cases run from a table of expected results and
 * reports. The last test fixes the HTML of column headers.
 */
#include "engine/core/title.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using TabType = QELEEnums::TabType;
using TitleType = QELEEnums::TitleType;
using testing::internal::CaptureStderr;
using testing::internal::GetCapturedStderr;

// NumItems follows the last real type, so this is the first number that names no tab.
constexpr auto TAB_TYPES = static_cast<unsigned short>(TabType::NumItems);

TEST(Enums, NamesAreKeysOfFiles) {
    std::string name;
    QELEEnums::enum_to_string(QELEEnums::Unit::FIXED_Mbps_SHOW, name);
    EXPECT_EQ(name, "FIXED_Mbps_SHOW");
    QELEEnums::enum_to_string(TabType::NumItems, name);
    EXPECT_EQ(name, "");

    for (TabType type = TabType::SUMMARY; type != TabType::NumItems; ++type) {
        TabType back;
        QELEEnums::enum_to_string(type, name);
        QELEEnums::string_to_enum(name, back);
        EXPECT_EQ(back, type) << name;
    }
}

TEST(Enums, WhatIsOutOfBoundsIsReportedAndClamped) {
    // NumItems is accepted as a number but not as a name, and DEBUG steps to it without a report,
    // which lets loops end there. A step beyond either end leaves the value where it is: SUMMARY
    // stays SUMMARY.
    struct {
        std::function<void(TabType&)> operation;
        TabType start;
        TabType result;
        std::string report;
    } const cases[] = {
        {[](TabType& t) { QELEEnums::string_to_enum("bram", t); }, TabType::PS, TabType::NumItems,
         "Out of bounds string_to_enum conversion for string bram\n"},
        {[](TabType& t) { QELEEnums::string_to_enum("NumItems", t); }, TabType::PS, TabType::NumItems,
         "Out of bounds string_to_enum conversion for string NumItems\n"},
        {[](TabType& t) { QELEEnums::ushort_to_enum(TAB_TYPES, t); }, TabType::PS, TabType::NumItems, ""},
        {[](TabType& t) { QELEEnums::ushort_to_enum(TAB_TYPES + 1, t); }, TabType::PS, TabType::NumItems,
         "Out of bounds ushort_to_enum conversion for ushort " + std::to_string(TAB_TYPES + 1) + "\n"},
        {[](TabType& t) { ++t; }, TabType::DEBUG, TabType::NumItems, ""},
        {[](TabType& t) { ++t; }, TabType::NumItems, TabType::NumItems,
         "Out of bounds prefix increment operator used.\n"},
        {[](TabType& t) { t--; }, TabType::NumItems, TabType::DEBUG, ""},
        {[](TabType& t) { --t; }, TabType::SUMMARY, TabType::SUMMARY,
         "Out of bounds prefix decrement operator used.\n"},
    };
    for (auto const& test : cases) {
        TabType type = test.start;
        CaptureStderr();
        test.operation(type);
        EXPECT_EQ(GetCapturedStderr(), test.report);
        EXPECT_EQ(type, test.result) << test.report;
    }
}

TEST(Title, TagsFollowFromTheSoftwareTag) {
    const QELETitle tagOnly("ACTIVE_POWER");
    EXPECT_EQ(tagOnly.getTag(TitleType::DISPLAY), "Active Power");
    EXPECT_EQ(tagOnly.getTag(TitleType::ZAM), "ActivePower");

    // The three texts are the software, display and ZAM tags. The QEL tag is still built from the
    // first, so API_DEMO becomes ApiDemo while the display keeps its capitals.
    const QELETitle given("API_DEMO", "API Demo", "demo");
    EXPECT_EQ(given.getDisplayTag(false), "API Demo");
    EXPECT_EQ(given.getTag(TitleType::SW), "API_DEMO");
    EXPECT_EQ(given.getTag(TitleType::ZAM), "demo");
    // the column's name in project files never depends on what is displayed
    EXPECT_EQ(given.getTag(TitleType::QEL), "ApiDemo");
    EXPECT_EQ(given.getTag(TitleType::NumItems), "");

    // The ZAM tag is missing here and is derived from MODE, not from the given Kind.
    const QELETitle fromMap({{TitleType::SW, "MODE"}, {TitleType::QEL, "Kind"}});
    EXPECT_EQ(fromMap.getTag(TitleType::QEL), "Kind");
    EXPECT_EQ(fromMap.getTag(TitleType::ZAM), "Mode");
}

TEST(Title, HeadersBreakAfterEachWord) {
    const auto blanks = [](int count) {
        std::string text;
        while (count-- > 0) text += "&nbsp;";
        return text;
    };
    // "Port A" stays on one line although it is two words. Short headers are padded with blanks:
    // Name gets 15 and Clock Tag 25, while the longer Port A Clock gets none.
    const std::pair<char const*, std::string> cases[] = {
        {"Frequency (Mhz)", "Frequency<br>(Mhz)"},
        {"Port A Clock", "Port A<br>Clock"},
        {"Clock Tag", "Clock<br>Tag" + blanks(25)},
        {"Name", "Name" + blanks(15)},
        {"", ""},
    };
    for (auto const& [display, html] : cases) {
        EXPECT_EQ(QELETitle("TAG", display).getDisplayTag(true), "<html>" + html + "</html>");
    }
}

}  // namespace
