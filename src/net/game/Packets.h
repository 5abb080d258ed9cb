#pragma once

#include <array>
#include <memory>
#include <optional>

#include "net/game/DataTypeToByte.h"

class ZKStatusData;

// What client and game server say to each other: one record for each packet, the same for both sides. `MakePacket`
// turns one into bytes, `ReadPacket` reads it back. Names that begin with MsgCS_ come from the client, with MsgSC_ from
// the server; others go both ways.

enum GUPackMsg : uint16_t {
#define ID(name, number) name = number,
#include "net/game/PacketIds.def"
#undef ID
};

static constexpr size_t PacketHead = 4;        // its number and its size, the head included
static constexpr size_t LargestPacket = 4096;  // bytes

std::string NameOf(GUPackMsg id);                                                      // its number when it has no name
GUPackMsg IdOf(std::span<const uint8_t> packet);                                       // 0 without a whole head
std::vector<std::span<const uint8_t>> SplitPackets(std::span<const uint8_t> packets);  // that stand side by side
std::vector<uint8_t> Headed(GUPackMsg id, DataTypeToByte wire);

template <class Record>
std::vector<uint8_t> MakePacket(Record record) {
    DataTypeToByte wire;
    wire(DataTypeToByte::Gap{PacketHead});
    record.Fields(wire);
    return Headed(Record::Id, std::move(wire));
}

/// None when the packet is another one, too short or damaged.
template <class Record>
std::optional<Record> ReadPacket(std::span<const uint8_t> packet) {
    Record record;
    DataTypeToByte wire(packet);
    wire(DataTypeToByte::Gap{PacketHead});
    record.Fields(wire);
    if (wire.IsBroken() || IdOf(packet) != Record::Id) return std::nullopt;
    return record;
}

/// A packet that says everything by its number.
template <GUPackMsg Number>
struct BarePacket {
    static constexpr GUPackMsg Id = Number;
    void Fields(DataTypeToByte&) {}
};

// Pieces of packets --------------------------------------------------------------------------------------------------

/// A champion as its player has chosen it.
struct HeroData {
    void Fields(DataTypeToByte& wire);     // grade and level in four bytes each
    void FewFields(DataTypeToByte& wire);  // in one

    int32_t hero = 0, skin = 0;
    int32_t grade = 0, level = 0;
    std::shared_ptr<ZKStatusData> status{};  // of its equipment; always there in one that has been read
};

struct RoomData {
    void Fields(DataTypeToByte& wire);

    int32_t iDataSize = 54;          // 0: no room, and nothing follows
    int32_t m_nRSN = 0, m_nCSN = 0;  // room and channel
    int32_t m_lCreatorUSN = 0;
    int32_t m_iCurrentPlayerCnt = 0, m_iMaxPlayerCnt = 0;
    bool m_bObservable = false;
    int32_t m_iCurrentObserverCnt = 0, m_iMaxObserverCnt = 0;
    int32_t m_iCurrentAdminCnt = 0, m_iMaxAdminCnt = 0;
    int32_t m_RoomState = 0;
    int32_t m_RoomAttrBit = 0;  // see stRoomAttr
    int32_t m_nDateTime = 0;    // when it was made
};

/// What everybody in a room hears of a player.
struct UserData {
    void Fields(DataTypeToByte& wire);

    int32_t iDataSize = 60;  // 0: nobody, and nothing follows
    uint32_t usn = 0;
    std::string name{};
    int32_t m_dwUserGrant = 0;
    int32_t m_nServerCode = 0;  // stays 0: the code signs its player in
    int32_t m_nBundleVersion = 0;
    int32_t level = 0;
    uint16_t icon = 0;
};

// Signing in and out -------------------------------------------------------------------------------------------------

/// The first packet of a connection. From the client's answer on, both sides use the key that it chooses; the server
/// says nothing in between.
struct MsgSC_AuthKeyNotify {
    static constexpr GUPackMsg Id = MsgSC_AuthKeyNotify_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_dwErrCode, m_nKeyIdx, DataTypeToByte::Gap{1}, m_wKeys); }
    int GetAuthKey() const { return m_nKeyIdx < m_wKeys.size() ? m_wKeys[m_nKeyIdx] : 0; }

    int32_t m_dwErrCode = 0;
    uint8_t m_nKeyIdx = 0;
    std::array<uint16_t, 32> m_wKeys{};
};

struct MsgCS_LoginReq {
    static constexpr GUPackMsg Id = MsgCS_LoginReq2_Tag;
    static constexpr int ERR_CODE_VERSION = 100, GAME_USER_VERSION = 15;
    void Fields(DataTypeToByte& wire) {
        wire(m_wErrCodeVersion, m_wGUPacketVersion, m_lUSN, m_dwServerCode, m_nCSN, m_nRSN, m_nLogId, m_nStartTurn);
        wire(m_wIcon, m_nDataTime, m_nRank, m_nSRank, m_nBundle, m_nGuild, m_nLevel, m_nRankPoint, m_nGRankPoint);
        wire(m_nSWin, m_nGWin, DataTypeToByte::Utf16{m_szUserNickname, 34});
    }

    uint16_t m_wErrCodeVersion = ERR_CODE_VERSION, m_wGUPacketVersion = GAME_USER_VERSION;
    uint32_t m_lUSN = 0;
    int32_t m_dwServerCode = 0, m_nCSN = 0, m_nRSN = 0;
    uint32_t m_nLogId = 0;  // of the match to come back to
    int32_t m_nStartTurn = 0;
    uint16_t m_wIcon = 0;
    int32_t m_nDataTime = 0;  // when the room was made
    int32_t m_nRank = 1, m_nSRank = 1;
    int32_t m_nBundle = 0, m_nGuild = 0, m_nLevel = 0;
    int32_t m_nRankPoint = 1200, m_nGRankPoint = 1200;
    int32_t m_nSWin = 0, m_nGWin = 0;
    std::string m_szUserNickname{};
};

struct MsgSC_LoginAns {
    static constexpr GUPackMsg Id = MsgSC_LoginAns_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_byComeBack, DataTypeToByte::Gap{1}, m_dwErrCode, m_nServerCode, m_nCSN);
        m_stUserData.Fields(wire);
    }

    uint8_t m_byComeBack = 0;  // 1: the room that was asked for takes the player
    int32_t m_dwErrCode = 0;
    int32_t m_nServerCode = 0;  // never 0
    int32_t m_nCSN = 0;
    UserData m_stUserData{};
};

struct MsgCS_LogoutReq {
    static constexpr GUPackMsg Id = MsgCS_LogoutReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_dwReason); }

    int32_t m_dwReason = 0;
};

struct MsgSC_LogoutAns {
    static constexpr GUPackMsg Id = MsgSC_LogoutAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_dwReason); }

    int32_t m_dwReason = 0;
};

// Rooms --------------------------------------------------------------------------------------------------------------

struct MsgCS_GameCreateReq {
    static constexpr GUPackMsg Id = MsgCS_GameCreateReq_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_nReqChannel, m_nReqRSN, m_bAllowObserver, DataTypeToByte::Gap{1}, m_nRoomAttrBit);
    }

    int32_t m_nReqChannel = 0, m_nReqRSN = 0;
    bool m_bAllowObserver = false;
    int32_t m_nRoomAttrBit = 0;
};

struct MsgSC_GameCreateAns {
    static constexpr GUPackMsg Id = MsgSC_GameCreateAns_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_dwErrCode);
        m_stRoomData.Fields(wire);
    }

    int32_t m_dwErrCode = 0;
    RoomData m_stRoomData{};
};

struct MsgCS_GameJoinReq {
    static constexpr GUPackMsg Id = MsgCS_GameJoinReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nRSN, m_nLogId, m_nStartTurn, m_nDataTime); }

    int32_t m_nRSN = 0;
    uint32_t m_nLogId = 0;
    int32_t m_nStartTurn = 0, m_nDataTime = 0;
};

struct MsgSC_GameJoinAns {
    static constexpr GUPackMsg Id = MsgSC_GameJoinAns_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_dwErrCode, m_bAdmin, m_bObserver, m_iPlayerIdx);
        champ.Fields(wire);
        m_stRoomData.Fields(wire);
    }

    int32_t m_dwErrCode = 0;
    bool m_bAdmin = false, m_bObserver = false;
    int32_t m_iPlayerIdx = 0;
    HeroData champ{};
    RoomData m_stRoomData{};
};

struct MsgCS_GameLeaveReq {
    static constexpr GUPackMsg Id = MsgCS_GameLeaveReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bLeaveNow, DataTypeToByte::Gap{13}); }

    bool m_bLeaveNow = true;
};

struct MsgSC_GameLeaveAns {
    static constexpr GUPackMsg Id = MsgSC_GameLeaveAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_dwErrCode, m_dwReason); }

    int32_t m_dwErrCode = 0, m_dwReason = 0;
};

struct MsgSC_GamePlayerJoinNotify {
    static constexpr GUPackMsg Id = MsgSC_GamePlayerJoinNotify_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_bObserver, DataTypeToByte::Gap{1}, slot);
        champ.Fields(wire);
        user.Fields(wire);
    }

    bool m_bObserver = false;
    int32_t slot = 0;
    HeroData champ{};
    UserData user{};
};

struct MsgSC_GamePlayerLeaveNotify {
    static constexpr GUPackMsg Id = MsgSC_GamePlayerLeaveNotify_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_dwReason, m_bObserver, DataTypeToByte::Gap{1}, m_iPlayerIdx, turn);
        m_stUserData.Fields(wire);
    }

    static constexpr int32_t LineLost = 1,  // he may come back to the match
        SentAway = 2;                       // by the room's owner

    int32_t m_dwReason = 0;
    bool m_bObserver = false;
    int32_t m_iPlayerIdx = 0;
    int32_t turn = 0;  // the one at which he left
    UserData m_stUserData{};
};

struct MsgCS_GameRoomUserTableReq : BarePacket<MsgCS_GameRoomUserTableReq_Tag> {};

/// One line of the list of a room's members.
struct MsgSC_GameRoomUserTableAns {
    static constexpr GUPackMsg Id = MsgSC_GameRoomUserTableAns_Tag;
    enum Opcode : int32_t { Begin = 1, Member = 2, End = 3 };
    void Fields(DataTypeToByte& wire) {
        wire(m_dwOpcode, m_bObserver, DataTypeToByte::Gap{1}, slot);
        champ.Fields(wire);
        if (m_dwOpcode == Member) user.Fields(wire);
    }

    int32_t m_dwOpcode = Begin;
    bool m_bObserver = false;
    int32_t slot = 0;
    HeroData champ{};
    UserData user{};  // of a member
};

struct MsgCS_ChangeTeamPosReq {
    static constexpr GUPackMsg Id = MsgCS_ChangeTeamPosReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nUsn1, m_nUsn2, m_nSlot1, m_nSlot2); }

    int32_t m_nUsn1 = -1, m_nUsn2 = -1;  // -1: the slot is free
    int32_t m_nSlot1 = 0, m_nSlot2 = 0;
};

struct MsgSC_ChangeTeamPosAns {
    static constexpr GUPackMsg Id = MsgSC_ChangeTeamPosAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nUsn1, m_nUsn2, slot1, slot2); }

    int32_t m_nUsn1 = -1, m_nUsn2 = -1;
    int32_t slot1 = 0, slot2 = 0;
};

struct MsgSC_ChangeTeamPosNotify {
    static constexpr GUPackMsg Id = MsgSC_ChangeTeamPosNotify_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nUsn); }

    std::array<int32_t, 6> m_nUsn{-1, -1, -1, -1, -1, -1};  // by slot; negative: free
};

struct MsgCS_ChangeHeroReq {
    static constexpr GUPackMsg Id = MsgCS_ChangeHeroReq_Tag;
    void Fields(DataTypeToByte& wire) { champ.FewFields(wire); }

    HeroData champ{};
};

struct MsgSC_ChangeHeroAns {
    static constexpr GUPackMsg Id = MsgSC_ChangeHeroAns_Tag;
    void Fields(DataTypeToByte& wire);

    uint32_t usn = 0;
    int32_t m_nCode = 0;  // 0: accepted; else grade, level and stats are missing
    HeroData champ{};
};

struct MsgCS_GameReadyReq {
    static constexpr GUPackMsg Id = MsgCS_GameReadyReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bReady, DataTypeToByte::Gap{1}, m_nMaxUserCnt); }

    bool m_bReady = true;
    int32_t m_nMaxUserCnt = 0;  // players that the match waits for; 0 from all but the room's owner
};

struct MsgSC_GameReadyAns {
    static constexpr GUPackMsg Id = MsgSC_GameReadyAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(usn, isReady); }

    uint32_t usn = 0;
    bool isReady = false;
};

struct MsgCS_GameRoomStartReq {
    static constexpr GUPackMsg Id = MsgCS_RoomStart_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bReady, DataTypeToByte::Gap{1}); }

    bool m_bReady = true;
};

/// Something that the members of a room tell each other; the server passes it to all of them, the sender too.
struct Msg_GameCustom {
    static constexpr GUPackMsg Id = MsgCS_GameCustom_Tag;
    enum Type : uint16_t { Chat = 1, Matching, Cancel, Countdown, Kick, Destroy, Rule };
    void Fields(DataTypeToByte& wire);

    uint16_t type = 0, value = 0;
    std::vector<uint8_t> data{};
};

// Finding a match ----------------------------------------------------------------------------------------------------

struct MsgCS_GameMatchReq {
    static constexpr GUPackMsg Id = MsgCS_GameMatchReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nRoomAttrBit, m_bMatch, DataTypeToByte::Gap{1}); }

    int32_t m_nRoomAttrBit = 0;
    bool m_bMatch = true;  // false: no more
};

struct MsgSC_GameMatchAns {
    static constexpr GUPackMsg Id = MsgSC_GameMatchAns_Tag;
    void Fields(DataTypeToByte& wire) {
        wire(m_dwErrCode, DataTypeToByte::Ascii{adrress, 17}, DataTypeToByte::Gap{1});
        wire(port, code, usn, channel, room, players);
    }

    int32_t m_dwErrCode = 0;
    std::string adrress{};  // of the server that the match is played on
    int32_t port = 0, code = 0;
    uint32_t usn = 0;
    int32_t channel = 0, room = 0;
    int32_t players = 0;  // a size of stRoomAttr
};

struct MsgCS_GameMatchPlayReq {
    static constexpr GUPackMsg Id = MsgCS_GameMatchPlayReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(isPlay, DataTypeToByte::Gap{1}, attr); }

    bool isPlay = false;  // whether the player takes the match
    int32_t attr = 0;
};

struct MsgSC_GameMatchPlayAns {
    static constexpr GUPackMsg Id = MsgSC_GameMatchPlayAns_Tag;
    static constexpr uint32_t Everybody = 0xFFFFFFFF;
    void Fields(DataTypeToByte& wire) { wire(m_dwErrCode, usn, isPlay); }

    int32_t m_dwErrCode = 0;
    uint32_t usn = Everybody;
    bool isPlay = false;
};

// The match ----------------------------------------------------------------------------------------------------------

struct Msg_GamePing : BarePacket<MsgCS_GamePing_Tag> {};

struct MsgSC_GameReadyNotify {
    static constexpr GUPackMsg Id = MsgSC_GameReadyNotify_Tag;
    void Fields(DataTypeToByte& wire) { wire(logid, evalue); }

    uint32_t logid = 0;  // of the match
    double evalue = 0;   // for the web server
};

struct MsgCS_GameLoadingReq {
    static constexpr GUPackMsg Id = MsgCS_GameLoadingReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_Loading, DataTypeToByte::Gap{1}); }

    uint8_t m_Loading = 0;  // percent
};

struct MsgSC_GameLoadingAns {
    static constexpr GUPackMsg Id = MsgSC_GameLoadingAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(usn, loading); }

    uint32_t usn = 0;
    uint8_t loading = 0;  // percent
};

struct MsgSC_GameStartNotify : BarePacket<MsgSC_GameStartNotify_Tag> {};
struct MsgCS_GameResultReq : BarePacket<MsgCS_GameResultReq_Tag> {};

/// One command of a player, on its way to everybody.
struct MsgCS_TurnMsgReq {
    static constexpr GUPackMsg Id = MsgCS_TurnMsgReq_Tag;
    void Fields(DataTypeToByte& wire);

    std::vector<uint8_t> data{};  // at most 255 bytes
};

/// One turn with the commands of all players, in their order: each its length in one byte, then its bytes.
struct Msg_GameTurnMsg {
    static constexpr GUPackMsg Id = MsgSC_TurnMsgAns_Tag;
    void Fields(DataTypeToByte& wire);

    int32_t turn = -1;
    std::vector<uint8_t> data{};
};

struct MsgCS_GameSyncReq {
    static constexpr GUPackMsg Id = MsgCS_SyncCheckReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nTurn, m_nCheckSum); }

    int32_t m_nTurn = 0, m_nCheckSum = 0;
};

struct MsgSC_GameSyncAns {
    static constexpr GUPackMsg Id = MsgSC_SyncCheckAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bSync, DataTypeToByte::Gap{1}, m_nTurn); }

    bool m_bSync = false;  // everybody has the same checksum
    int32_t m_nTurn = 0;
};

struct MsgCS_GiveUpReq : BarePacket<MsgCS_GiveUpReq_Tag> {};

struct MsgSC_GiveUpAns {
    static constexpr GUPackMsg Id = MsgSC_GiveUpAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_nUsn); }

    uint32_t m_nUsn = 0;  // who asks his team
};

struct MsgCS_GiveUpVoteReq {
    static constexpr GUPackMsg Id = MsgCS_GiveUpVoteReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bGiveUp, DataTypeToByte::Gap{1}); }

    bool m_bGiveUp = false;
};

struct MsgSC_GiveUpVoteAns {
    static constexpr GUPackMsg Id = MsgSC_GiveUpVoteAns_Tag;
    static constexpr int Outcome = -1;
    void Fields(DataTypeToByte& wire) { wire(m_nUsn, m_bGiveUp, m_bRed); }

    int32_t m_nUsn = Outcome;  // else who has voted
    bool m_bGiveUp = false;
    bool m_bRed = false;  // the team that votes
};

struct MsgCS_StorageReq {
    static constexpr GUPackMsg Id = MsgCS_StorageReq_Tag;
    void Fields(DataTypeToByte& wire) { wire(DataTypeToByte::Gap{4}); }
};

/// Before and after the stored turns of a match that the player comes back to.
struct MsgSC_StorageAns {
    static constexpr GUPackMsg Id = MsgCS_StarageAns_Tag;
    void Fields(DataTypeToByte& wire) { wire(m_bStart, DataTypeToByte::Gap{1}, m_nLastTurn); }

    bool m_bStart = false;
    uint32_t m_nLastTurn = 0;
};
