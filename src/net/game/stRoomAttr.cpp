/*
 * Builds and checks the word that describes a room. Each setter narrows its argument to one bit of
 * its group through First, and Replace swaps that bit in, while a kind is only added. A whole word
 * goes through the same setters one group at a time, so stray bits don't come along.
 */
#include "net/game/stRoomAttr.h"

#include "engine/base/Log.h"

/// The lowest bit of the group that the word holds; 0 for none.
static int32_t First(int32_t word, int32_t group) {
    const int32_t held = word & group;
    return held & -held;
}

static bool Replace(int32_t& word, int32_t with, int32_t group) {
    const int32_t bit = First(with, group);
    word = (word & ~group) | bit;
    return bit != 0;
}

static constexpr int32_t Maps = stRoomAttr::ROOM_ATTR_ARENA | stRoomAttr::ROOM_ATTR_BRIDGE;
static constexpr int32_t Sizes = stRoomAttr::ROOM_ATTR_USERCNT_2 | stRoomAttr::ROOM_ATTR_USERCNT_3 |
                                 stRoomAttr::ROOM_ATTR_USERCNT_4 | stRoomAttr::ROOM_ATTR_USERCNT_5 |
                                 stRoomAttr::ROOM_ATTR_USERCNT_6;

bool stRoomAttr::SetRoomAttrMode(int32_t emMode) {
    return Replace(m_nRoomAttrBit, emMode, ROOM_ATTR_MODE_MASK);
}

bool stRoomAttr::SetRoomAttrKind(int32_t emKind) {
    const int32_t kind = First(emKind, ROOM_ATTR_KIND_MASK);
    m_nRoomAttrBit |= kind;
    return kind != 0;
}

bool stRoomAttr::SetRoomAttrUserCnt(ROOM_ATTR_BIT emUserCnt) {
    // Sizes names five of the eight bits in the mask, so the other three have to be cleared here;
    // Replace would leave them.
    m_nRoomAttrBit &= ~ROOM_ATTR_USERCNT_MASK;
    return Replace(m_nRoomAttrBit, emUserCnt, Sizes);
}

bool stRoomAttr::SetRoomAttrMap(int32_t emMap) {
    m_nRoomAttrBit &= ~ROOM_ATTR_MAP_MASK;
    return Replace(m_nRoomAttrBit, emMap, Maps);
}

void stRoomAttr::SetRoomAttrUserCnt(int sizes) {
    // Sizes may be combined: 3 sets 0x500000.
    m_nRoomAttrBit &= ~ROOM_ATTR_USERCNT_MASK;
    if (sizes & 1) m_nRoomAttrBit |= ROOM_ATTR_USERCNT_2;
    if (sizes & 2) m_nRoomAttrBit |= ROOM_ATTR_USERCNT_4;
    if (sizes & 4) m_nRoomAttrBit |= ROOM_ATTR_USERCNT_6;
}

bool stRoomAttr::SetRoomAttrBit(int32_t nRoomAttrBit) {
    // Kinds add up, so the word starts from 0. On false the old word is gone, and the groups
    // before the missing one stay set.
    m_nRoomAttrBit = 0;
    const auto size = static_cast<ROOM_ATTR_BIT>(nRoomAttrBit & ROOM_ATTR_USERCNT_MASK);
    if (SetRoomAttrMode(nRoomAttrBit) && SetRoomAttrMap(nRoomAttrBit) && SetRoomAttrKind(nRoomAttrBit) &&
        SetRoomAttrUserCnt(size))
        return true;
    engine::Log::Debug("Error !!! {0} is no room", nRoomAttrBit);
    return false;
}
