/*
 * Checks how records become packets and come back, at three levels: the reader of single values,
 * the layout of each record, and the receiver that cuts a stream into packets. Layouts are
 * compared with fixed sizes and bytes, because the other side looks for values at those places.
 * Random and damaged packets are then written, read and written again for every record in
 * AllPackets. The receiver gets scrambled packets in pieces of any length and has to return them
 * whole and in order.
 */
#include "net/game/Packets.h"

#include <gtest/gtest.h>

#include <random>

#include "data/ZKStatusData.h"
#include "net/game/PacketStream.h"

using Bytes = std::vector<uint8_t>;

namespace {

// Calls the visitor once for each type. No argument carries the type, so it is named explicitly,
// and visitors are lambdas with a template parameter of their own. A record added to the list
// below also needs its number and size in the table of HaveTheirSizeAndNumber.
template <class... Records>
struct List {
    template <class Visit>
    static void ForEach(Visit visit) {
        (visit.template operator()<Records>(), ...);
    }
};
using AllPackets =
    List<MsgSC_AuthKeyNotify, MsgCS_LoginReq, MsgSC_LoginAns, MsgCS_LogoutReq, MsgSC_LogoutAns, MsgCS_GameCreateReq,
         MsgSC_GameCreateAns, MsgCS_GameJoinReq, MsgSC_GameJoinAns, MsgCS_GameLeaveReq, MsgSC_GameLeaveAns,
         MsgSC_GamePlayerJoinNotify, MsgSC_GamePlayerLeaveNotify, MsgCS_GameRoomUserTableReq,
         MsgSC_GameRoomUserTableAns, Msg_GamePing, MsgCS_GameSyncReq, MsgSC_GameSyncAns, MsgCS_GameReadyReq,
         MsgSC_GameReadyAns, MsgSC_GameReadyNotify, MsgCS_GameLoadingReq, MsgSC_GameLoadingAns, MsgSC_GameStartNotify,
         MsgCS_GameResultReq, Msg_GameCustom, MsgCS_TurnMsgReq, Msg_GameTurnMsg, MsgCS_ChangeTeamPosReq,
         MsgSC_ChangeTeamPosAns, MsgSC_ChangeTeamPosNotify, MsgCS_ChangeHeroReq, MsgSC_ChangeHeroAns, MsgCS_GiveUpReq,
         MsgSC_GiveUpAns, MsgCS_GiveUpVoteReq, MsgSC_GiveUpVoteAns, MsgCS_StorageReq, MsgSC_StorageAns,
         MsgCS_GameRoomStartReq, MsgCS_GameMatchReq, MsgSC_GameMatchAns, MsgCS_GameMatchPlayReq,
         MsgSC_GameMatchPlayAns>;

// The generator is passed by reference, so that each call goes on where the last one ended.
Bytes Random(std::mt19937& random, size_t size) {
    Bytes bytes(size);
    for (uint8_t& byte : bytes)
        byte = static_cast<uint8_t>(random());
    return bytes;
}

// Nothing is checked here: first and count together must stay within the bytes.
Bytes Part(const Bytes& bytes, size_t first, size_t count) {
    const auto begin = bytes.begin() + static_cast<ptrdiff_t>(first);
    return {begin, begin + static_cast<ptrdiff_t>(count)};
}

}  // namespace

TEST(DataTypeToByte, ReadsNothingOfAValueThatReachesBeyondTheEnd) {
    // The first four bytes, lowest first, are 0xFFFFFFFE, that is -2. Two are left, too few for
    // the next number, which keeps its 7.
    const Bytes bytes{0xFE, 0xFF, 0xFF, 0xFF, 0x01, 0x02};
    DataTypeToByte wire(bytes);
    int32_t number = 0, missing = 7;
    wire(number, missing);
    EXPECT_EQ(number, -2);
    EXPECT_EQ(missing, 7);
    EXPECT_EQ(wire.Left(), 2u);
    // One byte would fit into the two that are left, but after a failure nothing more is read.
    uint8_t left = 7;
    wire(left);
    EXPECT_EQ(left, 7) << "a damaged packet is given up";
}

TEST(Packets, HaveTheirSizeAndNumber) {
    // Keyed by number, so two records that shared one would leave a single entry and the
    // comparison would fail.
    std::map<int, size_t> sizes;
    AllPackets::ForEach([&]<class Record>() {
        const Bytes packet = MakePacket(Record());
        sizes[IdOf(packet)] = packet.size();
        // The size stands behind the number, low byte first, and includes the four bytes of the
        // head.
        EXPECT_EQ(packet[2] | packet[3] << 8, packet.size()) << NameOf(Record::Id);
    });
    // Two blocks that several packets contain. The answer to the sign-in, 20005, has 18 bytes and
    // a user, 78 in all.
    constexpr size_t room = 54, user = 60;
    const std::map<int, size_t> expected{
        {20002, 74},        {20004, 108}, {20005, 18 + user},  {20006, 8},  {20007, 8},  {21001, 18},
        {21002, 8 + room},  {21003, 20},  {21004, 194 + room}, {22001, 18}, {22002, 12}, {22003, 190 + user},
        {22004, 18 + user}, {22005, 4},   {22006, 194},        {22007, 4},  {22008, 12}, {22009, 10},
        {22010, 10},        {22011, 9},   {22012, 16},         {22013, 6},  {22014, 9},  {22015, 4},
        {22016, 4},         {22018, 12},  {22019, 5},          {22020, 8},  {22024, 20}, {22025, 20},
        {22026, 28},        {22027, 178}, {22028, 186},        {22029, 4},  {22030, 8},  {22031, 6},
        {22032, 10},        {22036, 8},   {22037, 10},         {22038, 6},  {23001, 10}, {23002, 50},
        {23003, 10},        {23004, 13}};
    EXPECT_EQ(sizes, expected);
}

TEST(Packets, HoldTheirValuesWhereTheOtherSideLooksForThem) {
    // Places count from the start of the packet. 258 is 0x0102 and so appears as 2, 1, 0, 0; the
    // name has two bytes for each character.
    const Bytes login = MakePacket(MsgCS_LoginReq{.m_lUSN = 258, .m_nLevel = 9, .m_szUserNickname = "Kim"});
    EXPECT_EQ(Part(login, 4, 8), (Bytes{100, 0, 15, 0, 2, 1, 0, 0}));
    EXPECT_EQ(Part(login, 54, 8), (Bytes{9, 0, 0, 0, 0xB0, 4, 0, 0}));
    EXPECT_EQ(Part(login, 74, 8), (Bytes{'K', 0, 'i', 0, 'm', 0, 0, 0}));

    // The size is 4 for the head, 2 for the type, 2 for the value, 4 for the count and 6 for the
    // data. Five bytes of data are filled up to six with a zero, and the count includes it.
    const Bytes chat = MakePacket(Msg_GameCustom{.type = 1, .value = 2, .data = {1, 2, 3, 4, 5}});
    EXPECT_EQ(chat, (Bytes{0x02, 0x56, 18, 0, 1, 0, 2, 0, 6, 0, 0, 0, 1, 2, 3, 4, 5, 0}));
    // Here the count takes one byte and nothing is filled up: 4 + 1 + 2 is 7.
    EXPECT_EQ(MakePacket(MsgCS_TurnMsgReq{{8, 9}}), (Bytes{0x03, 0x56, 7, 0, 2, 8, 9}));

    auto status = std::make_shared<ZKStatusData>();
    status->SetStatus(ZKStatusData::STATUSTYPEINDEX_LIFE, ZKStatusData::VALUETYPE_PERCENT, 1);
    // Hero and skin share one number, 7 * 100 + 2 = 702, which is 0xBE, 2. The last four bytes are
    // the percentage as a float, 1.0.
    const Bytes hero =
        MakePacket(MsgCS_ChangeHeroReq{{.hero = 7, .skin = 2, .grade = 3, .level = 4, .status = status}});
    EXPECT_EQ(Part(hero, 4, 14), (Bytes{0xBE, 2, 0, 0, 3, 4, 0, 0, 0, 0, 0, 0, 0x80, 0x3F}));

    const Bytes match = MakePacket(MsgSC_GameMatchAns{.adrress = "10.0.0.7", .port = 9000});
    // The address is plain text with one byte per character and a zero behind it. The port 9000 is
    // 0x2328, low byte first.
    EXPECT_EQ(Part(match, 8, 9), (Bytes{'1', '0', '.', '0', '.', '0', '.', '7', 0}));
    EXPECT_EQ(Part(match, 26, 2), (Bytes{0x28, 0x23}));
    EXPECT_EQ(ReadPacket<MsgSC_GameMatchAns>(match)->adrress, "10.0.0.7");
}

TEST(Packets, CutNamesBetweenTwoCharacters) {
    // There is room for 17 places of UTF-16. Sixteen digits and a character of two places would
    // need 18, so that character goes as a whole; with fifteen digits it just fits.
    const std::pair<const char*, const char*> names[] = {
        {"12345678901234567890", "12345678901234567"},
        {"1234567890123456\U0001F600", "1234567890123456"},  // needs two places
        {"123456789012345\U0001F600", "123456789012345\U0001F600"}};
    for (const auto& [given, kept] : names) {
        const Bytes packet = MakePacket(MsgSC_LoginAns{.m_stUserData = {.name = given}});
        EXPECT_EQ(ReadPacket<MsgSC_LoginAns>(packet)->m_stUserData.name, kept);
    }
}

TEST(Packets, LeaveOutWhatDoesNotApply) {
    // An answer with a code other than 0 ends behind hero and skin, at 16 bytes instead of 186.
    // The champion can still be told, but there is no status.
    const Bytes refusal = MakePacket(MsgSC_ChangeHeroAns{.m_nCode = 1, .champ = {.hero = 15, .skin = 3}});
    EXPECT_EQ(refusal.size(), 16u);
    const auto answer = ReadPacket<MsgSC_ChangeHeroAns>(refusal);
    EXPECT_EQ(answer->champ.hero * 10 + answer->champ.skin, 153);
    EXPECT_FALSE(answer->champ.status);

    using Row = MsgSC_GameRoomUserTableAns;
    // The user is written for a row of a member, so an End row is as long as a default one.
    EXPECT_EQ(MakePacket(Row{.m_dwOpcode = Row::End}).size(), 194u);
    EXPECT_EQ(ReadPacket<Row>(MakePacket(Row{.m_dwOpcode = Row::Member, .user = {.usn = 5}}))->user.usn, 5u);
    // Without data the room shrinks from 54 bytes to 4, and the packet from 62 to 12.
    EXPECT_EQ(MakePacket(MsgSC_GameCreateAns{.m_stRoomData = {.iDataSize = 0}}).size(), 12u);

    // The index chooses the key. One beyond the list gives 0 and must not read past its end.
    EXPECT_EQ((MsgSC_AuthKeyNotify{.m_nKeyIdx = 1, .m_wKeys = {3, 4}}.GetAuthKey()), 4);
    EXPECT_EQ((MsgSC_AuthKeyNotify{.m_nKeyIdx = 40, .m_wKeys = {3, 4}}.GetAuthKey()), 0);
}

/// Whatever arrives: a packet is refused, or read so that writing it again keeps all that was understood.
TEST(Packets, RandomAndDamagedOnesAreReadSafely) {
    static std::mt19937 random(1);  // goes on when the test is repeated
    int understood = 0;
    AllPackets::ForEach([&]<class Record>() {
        const Bytes sound = MakePacket(Record());
        for (int i = 0; i < 300; ++i) {
            Bytes packet = sound;
            // Odd rounds take random contents behind the right number. Even ones change one byte
            // of a sound packet and, one time in four, also cut off its last, which keeps them
            // close to valid.
            if (i % 2) {
                packet = Random(random, PacketHead + random() % 300);
                packet[0] = sound[0], packet[1] = sound[1];
            } else if (packet.size() > PacketHead) {
                // Packets that are nothing but a head were excluded above, as the remainder by 0
                // is undefined.
                packet[PacketHead + random() % (packet.size() - PacketHead)] = static_cast<uint8_t>(random());
                packet.resize(packet.size() - (random() % 4 == 0));
            }
            const auto record = ReadPacket<Record>(packet);
            if (!record) continue;
            ++understood;
            // Compared with a second writing and not with the packet that arrived, because the
            // first writing may already drop or correct parts of that one.
            const Bytes once = MakePacket(*record);
            ASSERT_EQ(MakePacket(*ReadPacket<Record>(once)), once) << NameOf(Record::Id);
        }
    });
    // If nearly all were refused, the loop would have tested little.
    EXPECT_GT(understood, 1000);
    // One byte is too short even for a number; the other packet is sound but has the number of
    // another record.
    EXPECT_FALSE(ReadPacket<Msg_GamePing>(Bytes{0xF7}));
    EXPECT_FALSE(ReadPacket<Msg_GamePing>(MakePacket(MsgCS_GiveUpReq())));
}

// The stream ---------------------------------------------------------------------------------------------------------

TEST(PacketReceiver, PutsPacketsTogetherHoweverTheyArrive) {
    std::mt19937 random(2);
    PacketKey key;
    PacketReceiver receiver;
    // Both sides start from the same number, and the packets are scrambled in the order in which
    // they are sent.
    key.Set(0xAB12), receiver.key.Set(0xAB12);
    std::vector<Bytes> sent, received;
    Bytes stream;
    for (int i = 0; i < 300; ++i) {
        // Packet 7 has the greatest size allowed: 8 bytes before the data and 4088 of data make
        // 4096.
        sent.push_back(MakePacket(Msg_GameTurnMsg{.turn = i, .data = Random(random, i == 7 ? 4088 : random() % 40)}));
        Bytes scrambled = sent.back();
        key.Scramble(scrambled);
        stream.insert(stream.end(), scrambled.begin(), scrambled.end());
    }
    const std::string_view all(reinterpret_cast<const char*>(stream.data()), stream.size());
    for (size_t at = 0, size = 0; at < all.size(); at += size) {
        // Three pieces out of four have 1 to 6 bytes and often cut through a head; the others have
        // up to 2000 and can hold many packets.
        size = 1 + random() % (random() % 4 ? 6 : 2000);
        ASSERT_TRUE(receiver.Add(all.substr(at, size)));
        // One piece may complete several packets, so they are taken out until an empty one says
        // that no whole packet is left.
        for (Bytes packet = receiver.Next(); !packet.empty(); packet = receiver.Next())
            received.push_back(std::move(packet));
    }
    EXPECT_EQ(received, sent);
}

TEST(PacketReceiver, RefusesImpossibleSizes) {
    // A size includes the head, so less than 4 is impossible, and 4097 is one more than the limit.
    // The receiver has to refuse on the head alone, without waiting for contents.
    for (const int size : {0, 3, 4097, 65535}) {
        Bytes head{1, 0, static_cast<uint8_t>(size), static_cast<uint8_t>(size >> 8)};
        // Scrambled with a fresh key, as the fresh receiver will undo it with its own.
        PacketKey().Scramble(head);
        EXPECT_FALSE(PacketReceiver().Add({reinterpret_cast<const char*>(head.data()), head.size()})) << size;
    }
}
