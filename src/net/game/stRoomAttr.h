#pragma once

#include <cstdint>

/// What a room is for, as one word of bits: kind, mode, number of players and map.
struct stRoomAttr {
    enum ROOM_ATTR_BIT : int32_t {
        ROOM_ATTR_NON = 0,

        ROOM_ATTR_BEGINNERS = 1,
        ROOM_ATTR_MIDDLE = 2,
        ROOM_ATTR_HIGH = 4,
        ROOM_ATTR_SPECIAL = 8,
        ROOM_ATTR_GENERAL = 16,
        ROOM_ATTR_RANK_PERSONAL = 32,
        ROOM_ATTR_RANK_TEAM = 64,
        ROOM_ATTR_RANK_GAME = 128,
        ROOM_ATTR_KIND_MASK = 255,

        ROOM_ATTR_TRAINING = 0x10000,
        ROOM_ATTR_CHALLENGE = 0x20000,
        ROOM_ATTR_PVP = 0x40000,
        ROOM_ATTR_CUSTOM = 0x80000,
        ROOM_ATTR_MODE_MASK = 0xF0000,

        ROOM_ATTR_USERCNT_2 = 0x100000,
        ROOM_ATTR_USERCNT_3 = 0x200000,
        ROOM_ATTR_USERCNT_4 = 0x400000,
        ROOM_ATTR_USERCNT_5 = 0x800000,
        ROOM_ATTR_USERCNT_6 = 0x1000000,
        ROOM_ATTR_USERCNT_MASK = 0xFF00000,

        ROOM_ATTR_ARENA = 0x10000000,
        ROOM_ATTR_BRIDGE = 0x20000000,
        ROOM_ATTR_MAP_MASK = static_cast<int32_t>(0xF0000000),

        ROOM_ATTR_MASK = 0x7FFFFFFF,
    };

    // Each takes the first member of its group that the argument holds; false when there is none.
    bool SetRoomAttrMode(int32_t emMode);
    bool SetRoomAttrKind(int32_t emKind);  // adds it to those that are set
    bool SetRoomAttrUserCnt(ROOM_ATTR_BIT emUserCnt);
    bool SetRoomAttrMap(int32_t emMap);
    void SetRoomAttrUserCnt(int sizes);  // by players a team: bits 1, 2 and 4 stand for one, two and three

    int32_t GetRoomAttrBit() const { return m_nRoomAttrBit; }
    bool SetRoomAttrBit(int32_t nRoomAttrBit);  // a whole word, from elsewhere; false when a group is missing

    int32_t m_nRoomAttrBit = 0;
};
