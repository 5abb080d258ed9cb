#include <gtest/gtest.h>

#include "net/game/stRoomAttr.h"

using Room = stRoomAttr;

TEST(RoomAttributes, EachGroupTakesItsOwnBits) {
    Room room;
    room.SetRoomAttrUserCnt(4);
    EXPECT_EQ(room.GetRoomAttrBit(), Room::ROOM_ATTR_USERCNT_6);
    room.SetRoomAttrUserCnt(3);
    EXPECT_EQ(room.GetRoomAttrBit(), Room::ROOM_ATTR_USERCNT_2 | Room::ROOM_ATTR_USERCNT_4);
    EXPECT_TRUE(room.SetRoomAttrUserCnt(Room::ROOM_ATTR_USERCNT_5));
    EXPECT_TRUE(room.SetRoomAttrKind(Room::ROOM_ATTR_MIDDLE | Room::ROOM_ATTR_HIGH));
    EXPECT_TRUE(room.SetRoomAttrMap(Room::ROOM_ATTR_BRIDGE));
    EXPECT_TRUE(room.SetRoomAttrMap(Room::ROOM_ATTR_BRIDGE | Room::ROOM_ATTR_ARENA));
    EXPECT_EQ(room.GetRoomAttrBit(), Room::ROOM_ATTR_USERCNT_5 | Room::ROOM_ATTR_MIDDLE | Room::ROOM_ATTR_ARENA);
    EXPECT_FALSE(room.SetRoomAttrMode(0));
}

TEST(RoomAttributes, AWholeWordNeedsEveryGroup) {
    const int32_t whole =
        Room::ROOM_ATTR_PVP | Room::ROOM_ATTR_ARENA | Room::ROOM_ATTR_GENERAL | Room::ROOM_ATTR_USERCNT_2;
    Room room;
    EXPECT_TRUE(room.SetRoomAttrBit(whole));
    EXPECT_EQ(room.GetRoomAttrBit(), whole);
    for (const int32_t missing :
         {Room::ROOM_ATTR_MODE_MASK, Room::ROOM_ATTR_MAP_MASK, Room::ROOM_ATTR_KIND_MASK, Room::ROOM_ATTR_USERCNT_MASK})
        EXPECT_FALSE(room.SetRoomAttrBit(whole & ~missing)) << missing;
}
