#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/bridge/pb_helper.h"
#include "engine/core/cell.h"
#include "platform/protocol.pb.h"

namespace {

namespace fs = std::filesystem;

class JsonDump : public testing::Test {
  protected:
    JsonDump() {
        std::string name = (fs::temp_directory_path() / "qel-dump-XXXXXX").string();
        fs::current_path(::mkdtemp(name.data()));
        message.mutable_status()->set_devicetext("Device: KV10");
    }
    ~JsonDump() override {
        const fs::path folder = fs::current_path();
        fs::current_path(former);
        fs::remove_all(folder);
    }
    static std::string contentOf(std::string const& file) {
        std::ostringstream content;
        content << std::ifstream(file).rdbuf();
        return content.str();
    }
    const fs::path former = fs::current_path();
    QELEPBHelper& helper = QELEPBHelper::getGlobal();
    QelHandshakeData message;
    const std::string error = "Error: NoFileCreated";
};

TEST_F(JsonDump, WritesReadableText) {
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "Reply", false), "Reply.json");
    EXPECT_EQ(contentOf("Reply.json"), "{\n \"status\": {\n  \"deviceText\": \"Device: KV10\"\n }\n}\n\n");
    const std::string timed = helper.dumpJsonFromPB(&message, "Reply", true);
    EXPECT_THAT(timed,
                testing::MatchesRegex("[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-"
                                      "Reply.json"));
    EXPECT_TRUE(fs::exists(timed));
}

TEST_F(JsonDump, ShowsTheListsOfReplies) {
    QelCellPacket cell;
    cell.mutable_stringpacket()->set_value("x");
    QELETextList({"x", "y"}).addTo(&cell, QelCellPacket::kStringPacketFieldNumber, StringPacket::kDropDownFieldNumber);
    EXPECT_EQ(helper.dumpJsonFromPB(&cell, "Cell", false), "Cell.json");
    EXPECT_THAT(contentOf("Cell.json"), testing::ContainsRegex("\"dropDown\": \\[[ \n]*\"x\",[ \n]*\"y\""));
}

TEST_F(JsonDump, ReportsWhatItCouldNotWrite) {
    std::ofstream("Reply.json") << "former";
    EXPECT_EQ(helper.dumpJsonFromPB(nullptr, "Reply", false), error);
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "missing/Reply", false), error);

    // a full disk
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former;
    getrlimit(RLIMIT_FSIZE, &former);
    const rlimit none{0, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "Reply", false), error);
    setrlimit(RLIMIT_FSIZE, &former);
    EXPECT_EQ(contentOf("Reply.json"), "former");
}

}  // namespace
