/*
 * Pins down the byte format of turn commands. Each sample event is encoded, compared with the
 * exact bytes expected and decoded again, so that both directions must agree. Damaged input has to
 * be refused by ToData.
 */
#include <gtest/gtest.h>

#include "sim/CTCTurnData.h"

using Bytes = std::vector<uint8_t>;

static CTCTurnData Event(ZKTurnEventDefine::TurnEvent code, uint8_t sender = 0) {
    CTCTurnData event;
    event.SetEvent(code);
    event.sender = sender;
    return event;
}

TEST(TurnData, TravelsAsFewBytes) {
    struct Case {
        CTCTurnData event;
        Bytes bytes;
    };
    std::vector<Case> cases(6);
    // Code, sender, then x and z as little-endian floats: 10.5 is 0x41280000 and -2 is 0xC0000000.
    // The height of 7 is not sent.
    cases[0] = {Event(ZKTurnEventDefine::MoveToDestination, 3), {2, 3, 0, 0, 0x28, 0x41, 0, 0, 0, 0xC0, 0}};
    cases[0].event.destnation = {10.5f, 7, -2};
    cases[1] = {Event(ZKTurnEventDefine::AttackTarget, 1), {5, 1, 0x3C}};
    cases[1].event.target = 60;
    cases[2] = {Event(ZKTurnEventDefine::TownPortalButtonPressed, 7), {0x0B, 7, 0}};
    cases[3] = {Event(ZKTurnEventDefine::Ping, 2), {0x10, 2, 4, 1, 0}};
    cases[3].event.target = 4;
    cases[3].event.slot = 1;
    cases[4] = {Event(ZKTurnEventDefine::UseSkillToDirection, 1), {9, 1, 3, 0, 0, 0x80, 0x3F, 0, 0, 0, 0xBF}};
    cases[4].event.skill = 3;
    cases[4].event.direction = {1, 0, -0.5f};
    // Without a valid code, a single byte is sent.
    cases[5] = {Event(ZKTurnEventDefine::Invalid), {0xFF}};

    for (Case& one : cases) {
        one.event.ToBytes();
        EXPECT_EQ(one.event.byteData, one.bytes);
        EXPECT_EQ(one.event.size, static_cast<int>(one.bytes.size()));

        CTCTurnData read;
        ASSERT_TRUE(read.ToData(one.bytes));
        // One byte carries the low eight bits of the code, so Invalid comes back as 255.
        EXPECT_EQ(read.eventCode, one.event.eventCode & 0xFF);
        EXPECT_EQ(read.sender, one.event.sender);
        EXPECT_EQ(read.target, one.event.target);
        EXPECT_EQ(read.skill, one.event.skill);
        EXPECT_EQ(read.slot, one.event.slot);
        // The height is lost on the way and reads as 0.
        EXPECT_EQ(read.destnation, engine::Vector3(one.event.destnation.x, 0, one.event.destnation.z));
        EXPECT_EQ(read.direction, one.event.direction);
    }
}

TEST(TurnData, DropsWhatIsDamaged) {
    // A full move command takes 11 bytes. The last two cases have their full length but hold
    // 0x7FC00000, a NaN, and 0xFF800000, minus infinity.
    const Bytes cases[] = {
        {},
        {5, 1},                                   // no target
        {2, 3, 0, 0, 0x28, 0x41, 0, 0, 0},        // half a point
        {2, 3, 0, 0, 0xC0, 0x7F, 0, 0, 0, 0, 0},  // not a number
        {8, 3, 1, 0, 0, 0, 0, 0, 0, 0x80, 0xFF},  // endless
    };
    for (const Bytes& bytes : cases)
        EXPECT_FALSE(CTCTurnData().ToData(bytes)) << bytes.size() << " bytes";
}
