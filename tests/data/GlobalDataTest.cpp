/*
 * Checks the game-wide data: version comparison, the order of champions, the mission code of a
 * mode, and the record that lets a player return to a running online match. That record travels
 * from the server connection, MyInfo and GameTerms into Settings and back, and it is refused if it
 * belongs to another user or holds an impossible value. The last test writes the patch list as XML
 * and reads it again.
 */
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"

#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/AssetBundlePatchList.h"
#include "data/RegisterData.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/XmlRecord.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "support/TestContent.h"

using engine::Settings;

struct GlobalDataTest : testing::Test {
    TestContent content{};
    ZKGlobalData& data = *ZKGlobalData::Singleton();
    GameTerms& game = *GameTerms::Current();
};

TEST_F(GlobalDataTest, ComparesVersionsByMajorAndThenByMinorNumber) {
    // The lists below are chosen around this version and have to move with it.
    ASSERT_EQ(ZKBuildOptionDefine::version, "1.37");
    // Minor numbers are compared as numbers, not as text: 1.9 is older than 1.37 because 9 is less
    // than 37, and 1.100 is newer.
    for (const char* old : {"1.36", "1.37", "1.9", "0.99"})
        EXPECT_TRUE(data.checkVersion(old)) << old;
    for (const char* newer : {"1.38", "1.100", "2.0"})
        EXPECT_FALSE(data.checkVersion(newer)) << newer;
}

TEST_F(GlobalDataTest, OrdersChampionsOnceNewestFirst) {
    data.maxChamp = 3;
    EXPECT_EQ(data.GetChampSort(), (std::vector<uint32_t>{1, 2, 3}));
    // The order is built once and kept in champListSort. Clearing the list makes the next call
    // build it anew; the change to 25 further down has no effect because nothing clears it.
    data.champListSort.clear();
    data.maxChamp = 22;
    const std::vector<uint32_t> sorted = data.GetChampSort();
    // With 22 champions, 22 and 21 come first and 1 to 20 follow in rising order. With only three
    // the order is simply rising.
    EXPECT_EQ(std::vector(sorted.begin(), sorted.begin() + 4), (std::vector<uint32_t>{22, 21, 1, 2}));
    EXPECT_EQ(sorted.back(), 20u);
    data.maxChamp = 25;
    EXPECT_EQ(data.GetChampSort(), sorted);
}

TEST_F(GlobalDataTest, NamesTheMissionOfAMode) {
    using Mode = GameTerms::Mode;
    game.map = GameTerms::Bridge;
    // Four modes have no mission and give 0. The normal match has its own middle code, 11, while
    // ranked, PvE and custom matches share 2.
    const std::pair<Mode, uint32_t> missions[] = {{Mode::Campaign, 0},
                                                  {Mode::Arena, 0},
                                                  {Mode::Challenge, 0},
                                                  {Mode::None, 0},
                                                  {Mode::NormalMatch, ZKUniqueCodeInfo::MakeUniqueCode(11, 11, 2)},
                                                  {Mode::RankMatch, ZKUniqueCodeInfo::MakeUniqueCode(11, 2, 2)},
                                                  {Mode::PvE, ZKUniqueCodeInfo::MakeUniqueCode(11, 2, 2)},
                                                  {Mode::Custom, ZKUniqueCodeInfo::MakeUniqueCode(11, 2, 2)}};
    for (const auto& [mode, mission] : missions) {
        game.mode = mode;
        EXPECT_EQ(ZKGlobalData::ConvertGameModeToMission(), mission) << static_cast<int>(mode);
    }
}

TEST_F(GlobalDataTest, KeepsARecordOfTheRunningOnlineMatch) {
    // This stores the time alone. DeleteRoomInfo acts only if a match was recorded, so the time
    // has to survive the call.
    data.SaveGameTime();
    data.DeleteRoomInfo();
    EXPECT_TRUE(Settings::Has("time")) << "without a record nothing is deleted";

    GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    server.address = "10.0.0.7";
    server.port = 9000, server.serverCode = 3, server.channel = 4, server.room = 5, server.roomtime = 6;
    NetworkManager::Singleton()->webServer->GameID = "g-1";
    MyInfo::Singleton()->user->usn = 77;
    game.room->gameid = 8;
    game.mode = GameTerms::Mode::RankMatch;
    game.rule = GameTerms::RankSolo, game.map = GameTerms::Bridge, game.match = GameTerms::Three;
    data.SaveRoomInfo();

    // Modes, rules, maps and sizes are stored as plain numbers, for instance RankMatch as 4 and
    // Bridge as 2. Renumbering one of these enums would change the meaning of records already
    // saved.
    const std::pair<const char*, int> numbers[] = {
        {"GameRoom", 1},      {"GameRoom_USN", 77},    {"GameRoom_Port", 9000}, {"GameRoom_Code", 3},
        {"GameRoom_Room", 5}, {"GameRoom_Channel", 4}, {"GameRoom_LOGID", 8},   {"GameRoom_RoomTime", 6},
        {"GameRoom_Mode", 4}, {"GameRoom_Rule", 1},    {"GameRoom_Map", 2},     {"GameRoom_Match", 4}};
    for (const auto& [key, value] : numbers)
        EXPECT_EQ(Settings::Int(key), value) << key;
    EXPECT_EQ(Settings::Text("GameRoom_Address"), "10.0.0.7");
    EXPECT_EQ(Settings::Text("GameRoom_GameID"), "g-1");
    // The value depends on the clock, so only its length of 19 characters is compared.
    EXPECT_EQ(Settings::Text("time").size(), std::string_view("yyyy-MM-dd HH:mm:ss").size());

    // Server and mode are emptied first, so that whatever is found in them later must come from
    // the record.
    server.Reset();
    game.mode = GameTerms::Mode::None;
    MyInfo::Singleton()->user->usn = 78;
    EXPECT_FALSE(data.LoadRoomInfo()) << "somebody else's match";
    MyInfo::Singleton()->user->usn = 77;
    Settings::SetInt("GameRoom_Rule", 9);
    EXPECT_FALSE(data.LoadRoomInfo()) << "no such rule";
    // A refused record must not be half applied: the address is still empty after both attempts.
    EXPECT_EQ(server.address, "");
    Settings::SetInt("GameRoom_Rule", 1);
    ASSERT_TRUE(data.LoadRoomInfo());
    EXPECT_EQ(server.address + "/" + std::to_string(server.channel) + "/" + std::to_string(server.room),
              "10.0.0.7/4/5");
    EXPECT_EQ(game.mode, GameTerms::Mode::RankMatch);

    // This time a match is on record, and deleting it takes the time along with the other keys.
    data.DeleteRoomInfo();
    EXPECT_FALSE(data.LoadRoomInfo());
    for (const auto& [key, value] : numbers)
        EXPECT_FALSE(Settings::Has(key)) << key;
    for (const char* key : {"GameRoom_Address", "GameRoom_GameID", "time"})
        EXPECT_FALSE(Settings::Has(key)) << key;
}

TEST(PatchList, IsWrittenAndReadWithItsNames) {
    RegisterData();
    // The checksum of 4,000,000,000 is beyond a signed 32-bit number, which ends at 2,147,483,647,
    // so it has to be written and read as unsigned.
    AssetBundlePatchList list{7, "31", "_Android", {{"GameData", 2, 4'000'000'000u, 1234}, {"Sound", 1, 5, 6}}};
    const std::string document = engine::WriteRecord(list);
    EXPECT_NE(document.find("<patchList>\n        <PatchInfo>\n            <name>GameData</name>"), document.npos)
        << document;

    AssetBundlePatchList read;
    ASSERT_TRUE(engine::ReadRecord(document, read));
    EXPECT_EQ(read.patchVersion, 7);
    ASSERT_EQ(read.patchList.size(), 2u);
    EXPECT_EQ(read.patchList[0].crc, 4'000'000'000u);
    // Writing the list that was read must give the same document, which covers the fields not
    // compared one by one.
    EXPECT_EQ(engine::WriteRecord(read), document);
}
