/*
 * Checks how one word holds the mode, map, kind and user count of a room in separate groups of
 * bits. The setter of a group replaces the bits of that group and leaves the others, while
 * SetRoomAttrBit takes a whole word at once.
 */
#include <gtest/gtest.h>

#include "net/game/stRoomAttr.h"

using Attributes = stRoomAttr;

TEST(RoomAttributes, EachGroupTakesItsOwnBits) {
    Attributes room;
    // The argument is a set of bits and not a number of players: 4 comes out as USERCNT_6, and 3 =
    // 1 + 2 as USERCNT_2 with USERCNT_4.
    room.SetRoomAttrUserCnt(4);
    EXPECT_EQ(room.GetRoomAttrBit(), Attributes::ROOM_ATTR_USERCNT_6);
    room.SetRoomAttrUserCnt(3);
    EXPECT_EQ(room.GetRoomAttrBit(), Attributes::ROOM_ATTR_USERCNT_2 | Attributes::ROOM_ATTR_USERCNT_4);
    EXPECT_TRUE(room.SetRoomAttrUserCnt(Attributes::ROOM_ATTR_USERCNT_5));
    EXPECT_TRUE(room.SetRoomAttrKind(Attributes::ROOM_ATTR_MIDDLE | Attributes::ROOM_ATTR_HIGH));
    EXPECT_TRUE(room.SetRoomAttrMap(Attributes::ROOM_ATTR_BRIDGE));
    // Two of a group are accepted, yet one remains: ARENA here, and MIDDLE of MIDDLE and HIGH.
    EXPECT_TRUE(room.SetRoomAttrMap(Attributes::ROOM_ATTR_BRIDGE | Attributes::ROOM_ATTR_ARENA));
    EXPECT_EQ(room.GetRoomAttrBit(), Attributes::ROOM_ATTR_USERCNT_5 | Attributes::ROOM_ATTR_MIDDLE | Attributes::ROOM_ATTR_ARENA);
    EXPECT_FALSE(room.SetRoomAttrMode(0));
}

TEST(RoomAttributes, AWholeWordNeedsEveryGroup) {
    const int32_t whole =
        Attributes::ROOM_ATTR_PVP | Attributes::ROOM_ATTR_ARENA | Attributes::ROOM_ATTR_GENERAL | Attributes::ROOM_ATTR_USERCNT_2;
    Attributes room;
    EXPECT_TRUE(room.SetRoomAttrBit(whole));
    EXPECT_EQ(room.GetRoomAttrBit(), whole);
    // Takes one group out of the sound word at a time, so a refusal can only come from that gap.
    for (const int32_t missing :
         {Attributes::ROOM_ATTR_MODE_MASK, Attributes::ROOM_ATTR_MAP_MASK, Attributes::ROOM_ATTR_KIND_MASK, Attributes::ROOM_ATTR_USERCNT_MASK})
        EXPECT_FALSE(room.SetRoomAttrBit(whole & ~missing)) << missing;
}
