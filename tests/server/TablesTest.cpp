#include <gtest/gtest.h>

#include <cstdlib>

#include "Guest.h"
#include "RegisterRooms.h"
#include "account/AchieveManager.h"
#include "account/ChampSkinManager.h"
#include "account/CraftManager.h"
#include "account/ProductManager.h"
#include "account/QuestManager.h"
#include "data/ItemManager.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "match/DungeonManager.h"
#include "server/Commands.h"

/// Ends with the number of lines that the log has got meanwhile.
[[noreturn]] static void ReadTables() {
    const engine::App app{{.headless = true}};
    ZKBuildOptionDefine::useEncrypt = false;
    int lines = 0;
    engine::Log::SetHook([&lines](const engine::LogEntry& entry) { lines += entry.level != engine::LogLevel::Log; });
    RegisterRooms();
    LoadRules();
    ItemManager::Singleton();
    ChampSkinManager::Singleton();
    DungeonManager::Singleton();
    QuestManager::Singleton();
    AchieveManager::Singleton();
    ProductManager::Singleton();
    CraftManager::Singleton()->LoadData();

    // The server reads a table when somebody asks for what is in it.
    TestServer server;
    Guest guest(server);
    const std::pair<const char*, engine::Json::Entries> questions[] = {
        {"login_notice", {{"lang", "EN"}}},
        {"user_info_get", {}},  // whether he is blocked
        {"user_postbox_list", {}},
        {"user_event_list", {}},
        {"login_coupon", {{"coupon", "none"}}},
        {"item_shop_info", {{"shopkind", "N"}}},
        {"colosseum_list", {}},  // rivals
        {"chat_enter", {{"channel", 1}}},
    };
    for (const auto& [command, members] : questions)
        EXPECT_NE(guest.CodeOf(command, members), Refusal::BadMessage) << command;
    std::_Exit(lines + testing::Test::HasFailure());
}

/// Most are read only once, so it takes a process that has read none.
TEST(Tables, AreReadWithoutALineInTheLog) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(ReadTables(), testing::ExitedWithCode(0), "");
}
