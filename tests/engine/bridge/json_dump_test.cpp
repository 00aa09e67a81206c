/*
 * Checks that dumping a protobuf message writes it as indented JSON into the working directory and
 * returns the file's name, or one fixed error text when nothing was written. Since the helper is
 * global, the fixture gives each test its own directory and message. Failures are told only by the
 * returned text, so the tests also look at the files themselves.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/bridge/pb_helper.h"
#include "engine/core/cell.h"
#include "platform/protocol.pb.h"
#include "tests/support/files.h"

namespace {

class JsonDump : public testing::Test {
  protected:
    JsonDump() { message.mutable_status()->set_devicetext("Device: KV10"); }

    // Relative names such as Reply.json resolve in this directory, so it must exist before a test
    // dumps anything.
    const WorkingDirectory directory;
    QELEPBHelper& helper = QELEPBHelper::getGlobal();
    QelHandshakeData message;
    const std::string error = "Error: NoFileCreated";
};

TEST_F(JsonDump, WritesReadableText) {
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "Reply", false), "Reply.json");
    EXPECT_EQ(readFile("Reply.json"), "{\n \"status\": {\n  \"deviceText\": \"Device: KV10\"\n }\n}\n\n");
    const std::string timed = helper.dumpJsonFromPB(&message, "Reply", true);
    // MatchesRegex has to match the whole name, so the time stands in front as six groups of
    // digits, each followed by a dash.
    EXPECT_THAT(timed,
                testing::MatchesRegex("[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-[0-9][0-9]-"
                                      "Reply.json"));
    EXPECT_TRUE(boost::filesystem::exists(timed));
}

TEST_F(JsonDump, ShowsTheListsOfReplies) {
    QelCellPacket cell;
    cell.mutable_stringpacket()->set_value("x");
    QELETextList({"x", "y"}).addTo(&cell, QelCellPacket::kStringPacketFieldNumber, StringPacket::kDropDownFieldNumber);
    EXPECT_EQ(helper.dumpJsonFromPB(&cell, "Cell", false), "Cell.json");
    // The pattern allows any spaces and line breaks between the entries, so only their order and
    // quoting count.
    EXPECT_THAT(readFile("Cell.json"), testing::ContainsRegex("\"dropDown\": \\[[ \n]*\"x\",[ \n]*\"y\""));
}

TEST_F(JsonDump, ReportsWhatItCouldNotWrite) {
    // The old content serves as a marker: it must outlive all three failed dumps below.
    writeFile(directory / "Reply.json", "former");
    EXPECT_EQ(helper.dumpJsonFromPB(nullptr, "Reply", false), error);
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "missing/Reply", false), error);
    {
        // The block ends the life of the disk object before the file is read back and the folder
        // removed.
        const FullDisk disk(0);
        EXPECT_EQ(helper.dumpJsonFromPB(&message, "Reply", false), error);
    }
    EXPECT_EQ(readFile("Reply.json"), "former");
    boost::filesystem::remove_all(directory.path());
    EXPECT_EQ(helper.dumpJsonFromPB(&message, "Reply", false), error) << "no working folder";
}

}  // namespace
