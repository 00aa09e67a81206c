/*
 * Runs the parts model on a small catalogue and checks how device, package and support status
 * follow from a part name. One coefficient file serves the whole suite, while each test gets its
 * own empty store. The model reads its inputs from that store and writes defaults, intermediate
 * values and outputs back into it, so what one calculation leaves there is visible to the next.
 */
#include "models/catalogue/parts.h"

#include <gtest/gtest.h>

#include "tests/support/coefficient_files.h"

using namespace qelm;

using P = QELMKelvraPartsParams;
using Names = std::vector<std::string>;

namespace {

class Parts : public testing::Test {
  protected:
    // The files are static so that they outlive this function; gtest calls it before it builds the
    // first fixture, whose model member needs them.
    static void SetUpTestSuite() {
        static CoefficientFiles files;
        files.write("QELMKelvraPartsData", R"(
            DEVICE_TO_FAMILY_MAP = { KLAA = "Lumora Avoca Series"; };
            DEVICE_CORE_VOLTAGE_MAP = { LP = "0.70"; };
            FAMILY_TO_DEFAULT_DEVICE = { FAMILY_AVOCA_SERIES_DATA = "klaa2100_pkgb1400_1_LP_e_S_es1"; };
            DEVICE_DATA = {
                FAMILY_AVOCA_SERIES_DATA = { klaa2100_pkgb1400_1_LP_e_S_es1 = "Yes"; };
                FAMILY_ESTRA_SERIES_DATA = { klae1_p_1 = "Later"; };
            };
            RESOURCE_DATA = { klaa2100_pkgb1400 = { LUT = 900000; }; };
        )");
    }
    QELMKelvraPartsModel const& model = QELMKelvraPartsModel::getGlobal();
    P store;
};

TEST_F(Parts, DefaultsStayInTheStore) {
    model.calculate(store);
    EXPECT_EQ(store.reflect(),
              "DEVICE_FAMILY = Lumora Avoca Series\n"
              "PART_SELECTION = klaa2100_pkgb1400_1_LP_e_S_es1\n"
              "RESOURCE_TYPE = LUT\n"
              "DEVICE = klaa2100\n"
              "PACKAGE = pkgb1400\n"
              "RIGHT_OF_DEVICE = pkgb1400_1_LP_e_S_es1\n"
              "RESOURCE_COUNT = 900000\n"
              "DEVICE_PACKAGE = klaa2100_pkgb1400\n"
              "IS_PART_SUPPORTED = Yes\n");
}

TEST_F(Parts, NamesThatTheCatalogueLacks) {
    // The device ends at the first underscore and the package at the second; a missing underscore
    // leaves its piece empty. So klae1_p gives klae1 and an empty package, joined as "klae1_", and
    // klae1 gives a lone underscore.
    const struct {
        char const* family;
        char const* part;
        char const* tag;
        char const* supported;
    } cases[] = {
        {"Lumora Dorma Series", "klaa2100_pkgb1400_1_LP_e_S_es1", "klaa2100_pkgb1400", "No"},
        {"", "klae1_p_1", "klae1_p", "Later"},
        {"", "klae1_p", "klae1_", "No"},
        {"", "_p_1", "_p", "No"},
        {"", "klae1", "_", "No"},
    };
    for (auto const& c : cases) {
        store[P::DEVICE_FAMILY] = c.family;
        store[P::PART_SELECTION] = c.part;
        model.calculate(store);
        EXPECT_EQ(store[P::DEVICE_PACKAGE], c.tag);
        EXPECT_EQ(store[P::IS_PART_SUPPORTED], c.supported) << c.part;
    }
    // Checked for the last case: its tag has no entry in RESOURCE_DATA, which is reported as -1,
    // not as 0 or unset.
    EXPECT_EQ(store[P::RESOURCE_COUNT], -1);
}

TEST_F(Parts, ASlotIsItsOwnMemo) {
    // value() returns a slot that is already set as it stands, whereas calculate() works it out
    // again and overwrites it.
    store[P::IS_PART_SUPPORTED] = "by hand";
    EXPECT_EQ(model.value(P::IS_PART_SUPPORTED, store), "by hand");
    EXPECT_EQ(store[P::PART_SELECTION], "UninitializedString");  // nothing else was needed
    EXPECT_EQ(model.value(P::DEVICE, store), "klaa2100");
    model.calculate(store);
    EXPECT_EQ(store[P::IS_PART_SUPPORTED], "Yes");

    store.resetModelOutputs();
    EXPECT_EQ(store[P::RESOURCE_COUNT], unsetValue<int>);
    // DEVICE is neither a model output nor a user input, so it survives both resets.
    EXPECT_EQ(store[P::DEVICE], "klaa2100");
    EXPECT_EQ(store[P::RESOURCE_TYPE], "LUT");
    store.resetUserInputs();
    EXPECT_EQ(store[P::RESOURCE_TYPE], "UninitializedString");
    EXPECT_EQ(store[P::DEVICE], "klaa2100");
}

TEST_F(Parts, SlotsAreFoundByName) {
    EXPECT_EQ(P::string_to_int_enum("FirstMOInt"), 2u);
    EXPECT_EQ(P::string_to_int_enum("LastInt"), P::LastInt);
    // The match is exact: the leading blank makes the name unknown, and LastInt is the answer for
    // that.
    EXPECT_EQ(P::string_to_int_enum(" FirstMOInt"), P::LastInt);
    EXPECT_EQ(P::string_to_enum("RESOURCE_COUNT"), 3u);
    EXPECT_EQ(P::string_to_enum("FirstUIFloat"), 0u);
    EXPECT_EQ(P::string_to_enum("PACKAGE"), 11u);
    EXPECT_EQ(P::string_to_enum("NONE"), 4294967295u);
    EXPECT_EQ(P::enum_to_string(P::FirstUIInt), "FirstUIInt");
    EXPECT_EQ(P::enum_to_string(P::LastString), "StringError");

    Names names{"old"};
    P::getIntUserInputNames(names);
    // The getter replaces the list, so "old" is gone although there are no int inputs to add.
    EXPECT_EQ(names, Names());
    P::getStringUserInputNames(names);
    EXPECT_EQ(names, (Names{"DEVICE_FAMILY", "PART_SELECTION", "RESOURCE_TYPE"}));
    EXPECT_THROW(store[static_cast<P::FloatEnum>(6)], std::out_of_range);
}

}  // namespace
