/*
 * Writes and reads the parts of packets whose layout needs more than a plain list of values, and
 * handles the four-byte head of number and size. The same Fields code runs in both directions, so
 * some values are copied into locals, passed through the wire and copied back: when writing, this
 * changes nothing that fits; when reading, it stores the result. A length or code that decides
 * what follows therefore goes through the wire first.
 */
#include "net/game/Packets.h"

#include "data/ZKStatusData.h"

std::string NameOf(GUPackMsg id) {
    switch (id) {
#define ID(name, number) \
    case name:           \
        return #name;
#include "net/game/PacketIds.def"
#undef ID
    }
    return std::to_string(id);
}

GUPackMsg IdOf(std::span<const uint8_t> packet) {
    return static_cast<GUPackMsg>(packet.size() < PacketHead ? 0 : packet[0] | packet[1] << 8);
}

std::vector<std::span<const uint8_t>> SplitPackets(std::span<const uint8_t> packets) {
    std::vector<std::span<const uint8_t>> all;
    while (packets.size() >= PacketHead) {
        const size_t size = packets[2] | packets[3] << 8;
        // Stops at the first head whose size is impossible or exceeds the rest; packets before it
        // are kept. The spans point into the caller's bytes.
        if (size < PacketHead || size > packets.size()) break;
        all.push_back(packets.first(size));
        packets = packets.subspan(size);
    }
    return all;
}

std::vector<uint8_t> Headed(GUPackMsg id, DataTypeToByte wire) {
    DataTypeToByte head;
    auto number = static_cast<uint16_t>(id), size = static_cast<uint16_t>(wire.byData.size());
    head(number, size);
    // Overwrites the gap that MakePacket put in front, so the data must hold at least 4 bytes, and
    // its size already counts the head.
    std::copy(head.byData.begin(), head.byData.end(), wire.byData.begin());
    return std::move(wire.byData);
}

// Pieces of packets --------------------------------------------------------------------------------------------------

static void HeroCode(DataTypeToByte& wire, HeroData& champ) {
    constexpr int skins = 100;
    // Hero 12 with skin 3 travels as 1203 and is split again into 12 and 3. A skin must stay
    // within 0 to 99, or it spills into the hero.
    int32_t code = champ.hero * skins + champ.skin;
    wire(code);
    champ.hero = code / skins;
    champ.skin = code % skins;
}

/// Constant and percent of every stat. What is read is clamped to its bounds.
static void Status(DataTypeToByte& wire, HeroData& champ) {
    // Reading needs a new object: copies of a record share their status and would otherwise change
    // with it.
    if (!champ.status || wire.IsReading()) champ.status = std::make_shared<ZKStatusData>();
    for (int index = 0; index < ZKStatusData::STATUSTYPEINDEX_END; ++index)
        for (int part = 0; part < ZKStatusData::VALUETYPE_SIZE; ++part) {
            float value = champ.status->Item(index, part);
            wire(value);
            if (wire.IsReading()) champ.status->SetStatus(index, part, value);
        }
}

/// Grade, level and stats, the first two in so many bytes.
template <class Short>
static void Growth(DataTypeToByte& wire, HeroData& champ) {
    auto grade = static_cast<Short>(champ.grade), level = static_cast<Short>(champ.level);
    wire(grade, level);
    champ.grade = grade;
    champ.level = level;
    Status(wire, champ);
}

void HeroData::Fields(DataTypeToByte& wire) {
    HeroCode(wire, *this);
    Growth<int32_t>(wire, *this);
}

void HeroData::FewFields(DataTypeToByte& wire) {
    HeroCode(wire, *this);
    Growth<uint8_t>(wire, *this);
}

void RoomData::Fields(DataTypeToByte& wire) {
    wire(iDataSize);
    if (iDataSize == 0) return;
    wire(m_nRSN, m_nCSN, m_lCreatorUSN, m_iCurrentPlayerCnt, m_iMaxPlayerCnt, m_bObservable, DataTypeToByte::Gap{1});
    wire(m_iCurrentObserverCnt, m_iMaxObserverCnt, m_iCurrentAdminCnt, m_iMaxAdminCnt);
    wire(m_RoomState, m_RoomAttrBit, m_nDateTime);
}

void UserData::Fields(DataTypeToByte& wire) {
    wire(iDataSize);
    if (iDataSize == 0) return;
    wire(usn, DataTypeToByte::Utf16{name, 34}, m_dwUserGrant, m_nServerCode, m_nBundleVersion, level, icon);
}

// Packets ------------------------------------------------------------------------------------------------------------

void MsgSC_ChangeHeroAns::Fields(DataTypeToByte& wire) {
    wire(usn);
    HeroCode(wire, champ);
    wire(m_nCode);
    if (m_nCode == 0) Growth<uint8_t>(wire, champ);
}

void Msg_GameCustom::Fields(DataTypeToByte& wire) {
    // Rounded up to an even size: 5 bytes are sent as 6, the last one 0.
    auto size = static_cast<int32_t>(data.size() + data.size() % 2);
    wire(type, value, size);
    // A negative size would become a huge one in the cast below.
    if (size < 0) return wire.Break();
    wire.Bytes(data, static_cast<size_t>(size));
}

void MsgCS_TurnMsgReq::Fields(DataTypeToByte& wire) {
    auto size = static_cast<uint8_t>(data.size());
    wire(size);
    wire.Bytes(data, size);
}

void Msg_GameTurnMsg::Fields(DataTypeToByte& wire) {
    wire(turn);
    // No length is sent, so data must stay the last field.
    wire.Bytes(data, wire.IsReading() ? wire.Left() : data.size());
}
