/*
 * Checks that the mode in use is the one chosen, even an empty one, and otherwise the default.
 */
#include "models/dsp/config.h"

#include "tests/support/model_cases.h"

TEST(DspConfig, IsTheChosenOneOrTheUsualOne) {
    using P = QELMKelvraDspConfigParams;
    // The default contains blanks, which separate the entries of a row, so it is compared in the
    // returned store.
    const P store = checkModel(QELMKelvraDspConfigModel::getGlobal(), "->");
    EXPECT_EQ(store[P::DSP_MODE], "27x24 + 58");
    EXPECT_EQ(store[P::DSP_MODE_USED], "27x24 + 58");
    checkModel(QELMKelvraDspConfigModel::getGlobal(), R"(
        DSP_MODE=  -> DSP_MODE_USED=
        DSP_MODE=A -> DSP_MODE_USED=A
    )");
}
