/*
 * Checks decode and encode on bodies written out as hex, at the level of single bytes of the wire
 * format. Intact bodies are read and written again, and the order of the bytes tells which fields
 * were understood. Damaged bodies must fail, leave the message empty and log one line, while a
 * body that merely lacks required fields is still accepted, with a line in the log.
 */
#include "ProtocolMsg/Codec.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "LogLines.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMFight.pb.h"
#include "msg/KqMPushRedDotStatus.pb.h"
#include "msg/KqMRandomEvent.pb.h"
#include "vo/KqVGenSoul.pb.h"

namespace pb = google::protobuf;

namespace {

// Takes two digits and skips the space after them, hence the step of 3. An empty text gives an
// empty body.
std::string fromHex(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i + 1 < hex.size(); i += 3) {
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

std::string toHex(std::string_view bytes) {
    std::string hex;
    char text[4];
    for (const char byte : bytes) {
        // Without the cast a byte from 80 up would be negative where char is signed and print as
        // FFFFFF.., cut off by the buffer, which holds two digits, a space and the final zero.
        snprintf(text, sizeof text, "%02X ", static_cast<unsigned char>(byte));
        hex += text;
    }
    if (!hex.empty()) hex.pop_back();
    return hex;
}

}  // namespace

// What a body turns into when it is read and written again shows how it was read: known fields first, in
// their order, then the bytes that meant nothing to the reader.
TEST(Codec, KeepsWhatItDoesNotKnowApart) {
    // In the second row A2 06 is the tag 802, field 100 with a length (100 * 8 + 2). VSimpleGen
    // knows neither that field nor 08 07, so 10 65 moves to the front and the other two follow in
    // the order they came. In the packed enumeration 1 and 15 are known, while 16 and 0 go behind
    // them.
    struct {
        const char* what;
        std::string_view in, out;
        std::unique_ptr<pb::MessageLite> message;
    } cases[] = {
        {"empty body", "", "", std::make_unique<RespEnterGameMsg>()},
        {"unknown field between known ones", "08 07 A2 06 01 41 10 65", "10 65 08 07 A2 06 01 41",
         std::make_unique<VSimpleGen>()},
        {"text where a number belongs", "12 02 41 41 18 03", "18 03 12 02 41 41",
         std::make_unique<VSimpleGen>()},
        {"value outside its enumeration", "08 05 10 05 18 03", "08 05 10 05 18 03",
         std::make_unique<VGenSoul>()},
        {"the same deeper down", "1A 06 42 04 08 09 10 05", "1A 06 42 04 10 05 08 09",
         std::make_unique<RespThanksElderMsg>()},
        {"lowest value of an enumeration", "10 00", "10 00", std::make_unique<Army>()},
        {"packed run", "BA 01 03 01 02 03", "B8 01 01 B8 01 02 B8 01 03",
         std::make_unique<RespEnterGameMsg>()},
        {"packed enumeration", "0A 04 01 10 00 0F", "08 01 08 0F 08 10 08 00",
         std::make_unique<RespPushRedDotStatus>()},
        {"number given twice", "10 01 10 02", "10 02", std::make_unique<VSimpleGen>()},
        {"message given twice", "12 02 08 01 12 02 30 05", "12 04 08 01 30 05",
         std::make_unique<RespEnterGameMsg>()},
        {"minus one", "10 FF FF FF FF FF FF FF FF FF 01", "10 FF FF FF FF FF FF FF FF FF 01",
         std::make_unique<VSimpleGen>()},
        {"more than 32 bits in an int32", "10 81 80 80 80 10", "10 01", std::make_unique<VSimpleGen>()},
        {"required field missing", "0A 02 08 01", "0A 02 08 01", std::make_unique<RespActivityListMsg>()},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        EXPECT_TRUE(decode(*row.message, fromHex(row.in)));
        EXPECT_EQ(toHex(encode(*row.message)), row.out);
    }
}

TEST(Codec, NothingOfADamagedBodyIsUsed) {
    // A3 06 opens a group in field 100, and nothing closes it. A reader that recursed without a
    // limit would go a thousand levels deep here.
    std::string nested = "08 01 ";
    for (int i = 0; i < 1000; ++i) nested += "A3 06 ";
    const struct {
        const char* what;
        std::string hex;
    } cases[] = {
        {"end of a group that never began", "08 02 0C"},
        {"cut off in a number", "08 02 20 80"},
        {"cut off in a message", "08 02 12 05 08 01"},
        {"length past the end", "08 02 FA 01 7F 41"},
        {"length of two gigabytes", "08 02 FA 01 FF FF FF FF 07 41"},
        {"negative length", "08 02 FA 01 FF FF FF FF FF FF FF FF FF 01 41"},
        {"number without end", "08 02 20 FF FF FF FF FF FF FF FF FF FF 01"},
        {"message that runs over its length", "08 02 12 03 08 01 22 04 41 41 41 41"},
        {"groups nested without end", nested},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        LogLines log;
        RespEnterGameMsg message;
        // A value from before must vanish as well, and so must the 08 02 or 08 01 that can still
        // be read ahead of the damage. The empty encoding below proves both.
        message.set_relogincode("from before");
        EXPECT_FALSE(decode(message, fromHex(row.hex)));
        EXPECT_EQ(encode(message), "");
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_NE(log.lines[0].find("RespEnterGameMsg"), std::string::npos);
    }
}

TEST(Codec, TellsWhatAnIncompleteBodyLacks) {
    LogLines log;
    RespActivityListMsg message;
    // The outer length 0C covers all twelve bytes that follow. Its last part, 2A 02 08 05, is a
    // nested message whose field 1 is the 5 read below, so what did arrive stays usable.
    EXPECT_TRUE(decode(message, fromHex("0A 0C 08 01 12 01 41 1A 01 42 2A 02 08 05")));
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_NE(log.lines[0].find("RespActivityListMsg"), std::string::npos);
    EXPECT_EQ(message.activitylist(0).taskinfolist(0).taskid(), 5);
}

TEST(Codec, AbsentFieldsReadTheirFirstValue) {
    EXPECT_EQ(FightMsg().status(), FightMsg::SUCC);
    EXPECT_EQ(Army().pos(), 1);
    EXPECT_EQ(VGuildSkill().type(), 3);
    EXPECT_EQ(VRole().country(), 0);
    EXPECT_FALSE(VItem().has_equipment());
    // Reading a message field that is absent gives a default instance and not null, so the getters
    // can be chained without asking has_equipment first.
    EXPECT_EQ(VItem().equipment().stronglevel(), 0);
}
