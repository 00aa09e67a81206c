/*
 * Checks how coefficient files are found, parsed and turned into maps from dotted keys to values.
 * A sample class with three tables stands for the real ones; its file is looked up in the roots
 * listed in HUX_DATADIR, and its tables are loaded when the object is constructed. The getters
 * then answer an absent key with an unset value, the formula functions with zero and a warning.
 * The helpers beneath are also tried on plain maps, without such a class.
 */
#include "models/framework/data.h"

#include <gtest/gtest.h>

#include <libconfig.h++>

#include "tests/support/coefficient_files.h"

using namespace qelm;

using Names = std::vector<std::string>;

namespace {

// The third table is absent from TABLES, which shows that the two before it are still loaded.
class QELMSampleData final : public QELMTables {
    QELM_TABLES(QELMSampleData)
    QELM_TABLE(float, Scaling, "SCALING")
    QELM_TABLE(std::string, Modes, "MODES")
    QELM_TABLE(int, Counts, "COUNTS")
};
QELM_GLOBAL_OBJECT(QELMSampleData)

constexpr char const* TABLES = R"(
    SCALING = { WIDE = { B = { LOW = 1; HIGH = 2.5; }; A = 0.5; ODD = "text"; LIST = [1, 2]; }; PLAIN = 3L; };
    MODES = { M1 = "fast"; M2 = 7; };
)";

// One test walks through the failures in order, because the global object is built just once:
// after the first success getGlobal() would no longer read the file.
TEST(CoefficientFile, LoadsTheTablesBeforeAMissingOne) {
    CoefficientFiles files;
    const std::string path = (files.root() / "powercfg/kelvra/QELMSampleData.cfg").string();
    std::string damaged = path;
    // Captures the path by reference, so that assigning damaged later changes which file the parse
    // error has to name. ParseException must be caught first, as it is itself a std::exception.
    const auto failure = [&damaged] {
        try {
            QELMSampleData::getGlobal();
            return std::string();
        } catch (libconfig::ParseException const& error) {
            EXPECT_STREQ(error.getFile(), damaged.c_str());
            return std::string(error.what());
        } catch (std::exception const& error) {
            return std::string(error.what());
        }
    };
    const std::string unreadable =
        "Cannot read the coefficient file powercfg/kelvra/QELMSampleData.cfg, looked for in HUX_DATADIR: ";
    EXPECT_EQ(failure(), unreadable + std::getenv("HUX_DATADIR"));
    boost::filesystem::create_symlink("/proc/self/mem", path);  // it can be opened, but not read
    EXPECT_EQ(failure(), unreadable + std::getenv("HUX_DATADIR"));
    // The link has to go before the next write, since opening the path would follow it.
    boost::filesystem::remove(path);
    files.write("QELMSampleData", "SCALING = ;");
    EXPECT_EQ(failure(), "Parse error at " + path + ":2 - syntax error");
    damaged = (files.root() / "scaling.cfg").string();
    writeFile(damaged, "SCALING = {\n\n;");
    files.write("QELMSampleData", "@include \"" + damaged + "\"\n");
    // The error names the included file and the line in it, not the file that includes it.
    EXPECT_EQ(failure(), "Parse error at " + damaged + ":3 - syntax error");

    files.write("QELMSampleData", TABLES);
    // LIST is an array and is reported on stdout, the missing COUNTS on stderr; neither stops the
    // construction.
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    QELMSampleData const& data = QELMSampleData::getGlobal();  // a failed first construction is tried again
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Error: QELMSampleData.cfg has no table COUNTS\n");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "Unsupported cfg file format error: to use loadCfgDataToVar function, cfg has to be a nested dictionary "
              "that does not contain any array or list.\n");

    EXPECT_EQ(data.getScaling("WIDE", "B", "HIGH"), 2.5f);
    // A key may come in parts or already joined by dots, and empty parts are left out.
    EXPECT_EQ(data.getScaling("WIDE", "B.LOW", "", ""), 1.0f);
    EXPECT_EQ(data.getScaling("PLAIN"), 3.0f);
    // An entry of another type counts as absent, but an integer such as LOW or PLAIN is accepted
    // in a float table.
    EXPECT_EQ(data.getScaling("WIDE", "ODD"), unsetValue<float>);
    EXPECT_EQ(data.getModes("M1"), "fast");
    EXPECT_EQ(data.getModes("M2"), "UninitializedString");
    EXPECT_EQ(data.getCounts("ANY"), unsetValue<int>);

    EXPECT_EQ(data.getCfgKeys({}), (Names{"SCALING", "MODES", "COUNTS"}));
    EXPECT_EQ(data.getCfgKeys({"SCALING", "WIDE"}), (Names{"A", "B"}));
    // With true the keys are full paths down to the values, otherwise just the next level. Both
    // are sorted, whatever the order in the file, and ODD and LIST were never loaded.
    EXPECT_EQ(data.getCfgKeys({"SCALING", "WIDE"}, true), (Names{"A", "B.HIGH", "B.LOW"}));
    EXPECT_EQ(data.getCfgKeys({"SCALING", "NONE"}), Names());
    EXPECT_EQ(data.getCfgKeys({"NONE"}), Names());
}

TEST(CoefficientFile, FormulasCountAnAbsentKeyAsZeroAndReportItOnce) {
    CoefficientFiles files;
    files.write("QELMSampleData", TABLES);
    // Constructed before the capture starts, so the message about LIST isn't part of the expected
    // text.
    const QELMSampleData data;
    testing::internal::CaptureStdout();
    EXPECT_EQ(data.Scaling("WIDE", "C"), 0.0f);
    EXPECT_EQ(data.Scaling("WIDE", "C"), 0.0f);
    EXPECT_EQ(data.Modes("M3"), "");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "Warning: no coefficient QELMSampleData SCALING WIDE.C\n"
              "Warning: no coefficient QELMSampleData MODES M3\n");
}

TEST(CoefficientFile, IsTakenFromTheFirstRootThatHasIt) {
    CoefficientFiles first;
    CoefficientFiles second;
    second.write("QELMSampleData", TABLES);
    // Empty entries between the colons are skipped, and a root is returned as it is spelled, here
    // with its slash.
    const std::string roots = first.root().string() + "::" + second.root().string() + "/:";
    ::setenv("HUX_DATADIR", roots.c_str(), 1);
    EXPECT_EQ(QELMData::getHUXDataDir("powercfg/kelvra"), first.root().string());
    EXPECT_EQ(QELMData::getHUXDataDir("powercfg/kelvra/QELMSampleData.cfg"), second.root().string() + "/");
    EXPECT_EQ(QELMData::getHUXDataDir("powercfg/none"), "");
    EXPECT_FALSE(QELMData::readFile(nullptr, "kelvra/QELMSampleData.cfg"));

    first.write("QELMSampleData", "");
    // A root that can't be entered must be passed over like one without the file. The superuser
    // ignores permissions, so the look-up runs as an ordinary user.
    boost::filesystem::permissions(first.root(), boost::filesystem::no_perms);
    {
        const OrdinaryUser user;
        if (!user.isOrdinary()) GTEST_SKIP() << "cannot become an ordinary user";
        EXPECT_EQ(QELMData::getHUXDataDir("powercfg/kelvra/QELMSampleData.cfg"), second.root().string() + "/");
    }
    // Done after the block, once the ordinary user is gone, so that the directory can be entered
    // again.
    boost::filesystem::permissions(first.root(), boost::filesystem::owner_all);
}

// Programs of others hold their tables in plain maps, and may load a part of a table.
template <typename T>
std::unordered_map<std::string, T> load(Names const& path, bool isOutermost = true) {
    libconfig::Config config;
    config.readString(std::string("FILE = {") + TABLES + "FLAGS = { ON = true; COUNT = 1; }; };");
    std::unordered_map<std::string, T> map;
    EXPECT_TRUE(QELMHelperUtils::loadCfgDataToVar(&config, path, map, isOutermost));
    EXPECT_FALSE(config.getAutoConvert());
    EXPECT_FALSE(QELMHelperUtils::loadCfgDataToVar<T>(&config, {"FILE", "NONE"}, map, isOutermost));
    return map;
}

TEST(CoefficientMap, MayBeAPlainOne) {
    EXPECT_EQ(load<bool>({"FILE", "FLAGS"}), (std::unordered_map<std::string, bool>{{"ON", true}}));
    EXPECT_EQ(load<int>({"FILE", "FLAGS"}), (std::unordered_map<std::string, int>{{"COUNT", 1}}));
    EXPECT_EQ(load<std::string>({"FILE", "MODES", "M1"}),
              (std::unordered_map<std::string, std::string>{{"M1", "fast"}}));
    EXPECT_EQ(load<float>({"FILE", "SCALING", "WIDE", "B"}, false),
              (std::unordered_map<std::string, float>{{"WIDE.B.HIGH", 2.5f}}));  // 1 is an int, and isn't converted

    // As an outermost call this converts integers, so LOW is found here, unlike in the nested call
    // above.
    auto map = load<float>({"FILE", "SCALING", "WIDE", "B"});
    Names path{"WIDE", "B", "LOW"};
    const std::string none;
    EXPECT_EQ(QELMHelperUtils::getCfgDataFromVar(map, path), 1.0f);
    EXPECT_EQ(
        QELMHelperUtils::getCfgDataFromVar<float>(map, none, "WIDE", "B.LOW", none, none, none, none, none, none, none),
        1.0f);
    // WIDE is a group and has no value of its own.
    EXPECT_EQ(QELMHelperUtils::getCfgDataFromVar<float>(map, "WIDE"), unsetValue<float>);
    path.pop_back();
    EXPECT_EQ(QELMHelperUtils::getCfgKeyVectorFromVar(map, path, false), (Names{"HIGH", "LOW"}));
}

TEST(Reflection, PrintsAMapWithItsEntries) {
    QELMReflection reflection;
    reflection.map("m_Scaling", QELMHelperUtils::CfgMap<float>{{"A.B", 0.1f}});
    reflection.map("m_Counts", QELMHelperUtils::CfgMap<int>{});
    EXPECT_EQ(reflection.text(),
              "m_Scaling ( Container with 1 elements )\n"
              "\tm_Scaling[0] ( Tuple with 2 elements )\n"
              "\t\tm_Scaling[0][0] = A.B\n"
              "\t\tm_Scaling[0][1] = 0.1\n"
              "m_Counts ( Container with 0 elements )\n");
}

}  // namespace
