/*
 * Runs the static power model on the sample coefficients, first for gaps between the names in the
 * model and those in the files, then for plausible trends over device size, process and
 * temperature.
 */
#include <gtest/gtest.h>

#include "models/static/static.h"

using P = QELMKelvraStaticParams;

namespace {

// A key that the model spells in another way than the file would only be a block that leaks nothing.
TEST(StaticSampleData, CoversEveryBlock) {
    P store;
    store[P::VOLTAGE_GRADE] = "LP";
    store[P::POWER_SCREEN] = "LOW_POWER";
    QELMKelvraStaticModel::getGlobal().calculate(store);
    EXPECT_EQ(store[P::SKU_NAME], "LPL");  // where no factor is 1
    // The first enum value only marks the start of the range, so the loop begins one later. What
    // to expect of a cell is decided by the end of its name; cells with other endings are not
    // checked here, which is why two currents follow separately.
    for (unsigned i = P::FirstICFloat + 1; i < P::LastICFloat; ++i) {
        const auto slot = static_cast<P::FloatEnum>(i);
        const std::string name = P::enum_to_string(slot);
        if (name.starts_with("COMMON_")) continue;
        if (name.ends_with("_VT_LEAKAGE")) {
            EXPECT_GT(store[slot], 0) << name;
        } else if (name.ends_with("_VOLT_BINNING") || name.ends_with("_V_SCALING")) {
            EXPECT_NE(store[slot], 1) << name;
        }
    }
    EXPECT_GT(store[P::TQA_VCCINT_STATIC_CURRENT], 0);
    EXPECT_GT(store[P::TQC_VCCINT_STATIC_CURRENT], 0);
}

TEST(StaticSampleData, LargerAndHotterDevicesLeakMore) {
    const auto total = [](char const* device, char const* process, float temperature) {
        P store;
        store[P::DEVICE_NAME] = device;
        store[P::PROCESS] = process;
        store[P::JUNCTION_TEMPERATURE] = temperature;
        QELMKelvraStaticModel::getGlobal().calculate(store);
        return store[P::TOTAL_STATIC_POWER];
    };
    // Starts as a lower bound for the first device and then holds the previous device's result, so
    // the list must stay ordered from small to large.
    float smaller = 10;  // watts
    for (char const* device : {"KLAA1200", "KLAA2100", "KLAB3600"}) {
        const float hot = total(device, "MAX", 100);
        EXPECT_GT(hot, smaller) << device;
        EXPECT_LT(hot, 60) << device;
        // Cooling from 100 to 25 must cut the leakage to less than a third.
        EXPECT_LT(total(device, "MAX", 25), hot / 3) << device;
        EXPECT_LT(total(device, "TYP", 100), hot) << device;
        smaller = hot;
    }
}

}  // namespace
