/*
 * Turns a player's command into a short row of bytes and back. Both directions follow the same
 * table, which names for each event code the fields that travel and their order, so ToBytes and
 * ToData can't drift apart. The first byte is the code, and it picks the row for the rest. Writing
 * appends to `byteData`; reading moves `offset` through it and gives up at the first missing byte.
 */
#include "sim/CTCTurnData.h"

#include <bit>
#include <cmath>
#include <iterator>

#include "engine/base/Log.h"

using engine::Vector3;
using Data = CTCTurnData;

/// What follows the code of an event: bytes, then a point or direction on the ground.
struct EventForm {
    // Unused places are null and are skipped by both directions.
    uint8_t Data::*bytes[3];
    Vector3 Data::*vector;
};
// The code is the index, so the rows must stand in the order of the enum's values.
static constexpr EventForm forms[] = {
    /* DoingNothing */ {{}, nullptr},
    /* TranlateToDestination */ {{&Data::sender}, &Data::destnation},
    /* MoveToDestination */ {{&Data::sender}, &Data::destnation},
    /* StopMoving */ {{&Data::sender}, &Data::destnation},
    /* AttackToDestination */ {{&Data::sender}, &Data::destnation},
    /* AttackTarget */ {{&Data::sender, &Data::target}, nullptr},
    /* UseSkillOnSelf */ {{&Data::sender, &Data::skill}, nullptr},
    /* UseSkillOnTarget */ {{&Data::sender, &Data::skill, &Data::target}, nullptr},
    /* UseSkillOnGround */ {{&Data::sender, &Data::skill}, &Data::destnation},
    /* UseSkillToDirection */ {{&Data::sender, &Data::skill}, &Data::direction},
    /* SkillUpButtonPressed */ {{&Data::sender, &Data::skill}, nullptr},
    /* TownPortalButtonPressed */ {{&Data::sender}, nullptr},
    /* ForceKill */ {{}, nullptr},
    /* GameEndedDueToVote */ {{}, nullptr},
    /* UpgradeFeature */ {{&Data::sender, &Data::slot, &Data::feature}, nullptr},
    /* ResetFeature */ {{&Data::sender, &Data::slot}, nullptr},
    /* Ping */ {{&Data::sender, &Data::target, &Data::slot}, nullptr},
};

static const EventForm& FormOf(int code) {
    // A code outside the table gets the first row, which has no fields, so the array is never
    // left.
    return forms[code >= 0 && code < static_cast<int>(std::size(forms)) ? code : 0];
}

void CTCTurnData::ToBytes() {
    if (eventCode == ZKTurnEventDefine::Invalid) engine::Log::Warning("TurnEventCode is invalid!");
    byteData.clear();
    setData(static_cast<uint8_t>(eventCode));
    const EventForm& form = FormOf(eventCode);
    for (const auto field : form.bytes)
        if (field) setData(this->*field);
    if (form.vector) setData(this->*form.vector);
    // MoveToDestination has 1 byte of code, 1 of sender and 8 of coordinates, 10 in all, and is
    // filled up to 11; AttackTarget has 3 and stays. The type is spelled out because a plain 0
    // would fit several overloads.
    if (byteData.size() % 2 == 0) setData(uint8_t{0});  // always an odd length
    size = static_cast<int>(byteData.size());
}

bool CTCTurnData::ToData(const std::vector<uint8_t>& bytes) {
    byteData = bytes;
    size = static_cast<int>(bytes.size());
    offset = 0;
    uint8_t code = 0;
    if (!getData(code)) return false;
    eventCode = static_cast<ZKTurnEventDefine::TurnEvent>(code);
    const EventForm& form = FormOf(eventCode);
    // Fields read before a failure keep their new values, so the event is of use only if the
    // result is true. Bytes left over, such as the filler, are ignored.
    for (const auto field : form.bytes)
        if (field && !getData(this->*field)) return false;
    return !form.vector || getData(this->*form.vector);
}

// Floats travel as their bits, the lowest byte first.

void CTCTurnData::setData(float value) {
    const auto bits = std::bit_cast<uint32_t>(value);
    // 1.0f has the bits 0x3F800000 and goes out as 00, 00, 80, 3F.
    for (int shift = 0; shift < 32; shift += 8)
        setData(static_cast<uint8_t>(bits >> shift));
}
void CTCTurnData::setData(Vector3 value) {
    setData(value.x);
    setData(value.z);
}

bool CTCTurnData::getData(uint8_t& value) {
    if (offset >= size) return false;
    value = byteData[static_cast<size_t>(offset++)];
    return true;
}
bool CTCTurnData::getData(float& value) {
    uint32_t bits = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        uint8_t byte = 0;
        if (!getData(byte)) return false;
        bits |= static_cast<uint32_t>(byte) << shift;
    }
    value = std::bit_cast<float>(bits);
    // Infinity and NaN count as damage, which keeps them out of the simulation's positions.
    return std::isfinite(value);
}
bool CTCTurnData::getData(Vector3& value) {
    // Height is not sent, so it is set to 0 and not left over from an earlier event.
    value.y = 0;
    return getData(value.x) && getData(value.z);
}
