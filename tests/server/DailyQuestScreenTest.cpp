/*
 * Plays the lobby's daily quest popup as a guest client against a test server, with the clock set
 * by hand. A test first fixes what the server knows, by changing the account or saving a Diary,
 * then enters the lobby, opens the popup and presses its rows and chests. Results are read back
 * from the visible objects and from MyInfo. Answers and animations need time, so a Run stands
 * between an action and what is expected of it.
 */
#include "LobbyGuest.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "engine/base/Clock.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyQuestSlot.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "match/DungeonManager.h"
#include "server/Diary.h"
#include "ui/MessageBox.h"

using QuestStep = QuestData::STATE;

namespace {

struct DailyQuestScreen : LobbyGuest {
    DailyQuestScreen() {
        account.level = 20;
        // Two in the afternoon is well past five, when the server's day begins, so the diary's
        // morning falls on this same date.
        At(engine::Date(2026, 3, 4, 14));
    }
    void At(engine::Date now) { engine::Clock::SetNow(now.ticks); }

    /// Opens the coins' book for a free card.
    void Summon() {
        client.web.ItemGachar(700);
        EXPECT_EQ(Talk(), 200);
    }
    /// What the server has counted today.
    void Write(std::initializer_list<std::pair<int, int>> steps, int keys = 0, int chests = 0) {
        // The diary belongs to the morning of the current clock, so the clock must be set before
        // Write. Once a test passes the next five o'clock, this record is yesterday's.
        Diary diary{
            .usn = account.usn, .day = ServerClock::Morning(engine::Date::Now()), .keys = keys, .chests = chests};
        for (const auto& [quest, count] : steps)
            diary.steps[static_cast<size_t>(quest)] = count;
        server.database.Save(diary);
        // Become comes last, so a test changes its account fields before it calls Write.
        Become();
    }
    UILobbyDailyQuestPopup& Open() {
        Enter().RightMenuQuest();
        Run(0.5f);
        return *LobbyManager::GetQuestPopup();
    }
    static UILobbyQuestSlot* Row(int id) {
        // A slot may have no quest yet and a hidden one doesn't count, so nullptr also stands for
        // a quest that has left the list.
        for (auto* row : LobbyManager::Singleton()->object->GetAllBelow<UILobbyQuestSlot>())
            if (row->quest && row->quest->id == id && row->object->Visible()) return row;
        return nullptr;
    }
    static bool IsMainThere() { return Entrance::IsThere(LobbyManager::Singleton()->mainPanel->object); }
    // One letter for each chest from left to right: o is opened, w waits to be opened, - still
    // lacks keys. An opened chest is o whatever its effect shows. On the way it checks that a
    // button can be pressed just while its chest waits.
    static std::string Chests() {
        std::string all;
        for (const char* name : {"Chest1", "Chest2", "Chest3"}) {
            const engine::Object* chest =
                LobbyManager::Singleton()->object->Find(std::string("DailyQuest/Board/Keys/") + name);
            const bool isOpen = chest->Find("RewardOK")->Visible(), waits = chest->Find("Effect")->Visible();
            EXPECT_EQ(chest->Find("Button")->Get<engine::Button>()->usable, waits);
            all += isOpen ? 'o' : waits ? 'w' : '-';
        }
        return all;
    }
};

}  // namespace

TEST_F(DailyQuestScreen, AQuestIsClaimedAndItsKeysOpenAChestUntilTheNextMorning) {
    // With 30 keys no chest waits yet. The summoning quest adds 10, which makes the 40 that the
    // first chest needs.
    Write({{QuestData::ItemExtract, 5}}, 30);
    QuestManager::Singleton()->Check();
    Summon();
    UILobbyDailyQuestPopup& popup = Open();
    EXPECT_FALSE(IsMainThere());
    EXPECT_EQ(popup.questTable->Child(0)->Get<UILobbyQuestSlot>()->quest->id, QuestData::Gachar);
    EXPECT_EQ(Chests(), "---");
    Look("Quests");

    MyInfo& me = *MyInfo::Singleton();
    // Taken before any claim. The coins are compared only after the chest, so the 50,000 must come
    // from quest and chest together.
    const int coins = me.coin, tickets = me.Inven->GetCount(ItemInfo::Ticket);
    // While refusal is set the claim fails, which must open no gift and must leave the row there
    // for the second try. The message box has to be closed before that.
    refusal = 500;
    Row(QuestData::Gachar)->OnClickReward();
    Run(0.3f);
    EXPECT_FALSE(LobbyManager::GetCommonRewardPopup()->IsOpen());
    MessageBox::Close();
    refusal = 0;
    Row(QuestData::Gachar)->OnClickReward();
    Run(0.3f);
    EXPECT_TRUE(LobbyManager::GetCommonRewardPopup()->IsOpen());
    Look("QuestsReward");
    EXPECT_EQ(me.Inven->GetCount(ItemInfo::Ticket), tickets + 1);
    // Back closes the reward alone; the quest popup stays open beneath it.
    LobbyManager::Singleton()->OnClickBack();
    Run(0.3f);
    EXPECT_EQ(Row(QuestData::Gachar), nullptr);
    EXPECT_EQ(Chests(), "w--");

    refusal = 500;
    Click("DailyQuest/Board/Keys/Chest1/Button");
    EXPECT_EQ(Chests(), "w--") << "it can be tried again";
    MessageBox::Close();
    refusal = 0;
    Click("DailyQuest/Board/Keys/Chest1/Button");
    EXPECT_EQ(Chests(), "o--");
    EXPECT_EQ(me.coin, coins + 50'000);
    LobbyManager::Singleton()->OnClickBack();
    Run(0.3f);
    EXPECT_TRUE(popup.IsOpen());

    // Ten seconds before and ten seconds after five, with the popup left open, so it has to notice
    // the change by itself.
    At(engine::Date(2026, 3, 5, 4, 59, 50));
    Run(0.2f);
    EXPECT_EQ(Chests(), "o--") << "the day ends at five";
    At(engine::Date(2026, 3, 5, 5, 0, 10));
    Run(0.2f);
    EXPECT_EQ(Chests(), "---");
    // Both rows must be back at zero: the one that was claimed and hidden, and the one that had
    // five steps in the diary.
    for (const int quest : {QuestData::Gachar, QuestData::ItemExtract}) {
        ASSERT_NE(Row(quest), nullptr) << quest;
        EXPECT_EQ(Row(quest)->progressLabel->text[0], '0') << quest;
    }
    Summon();
    Run(0.2f);
    Row(QuestData::Gachar)->OnClickReward();
    Run(0.3f);
    // One claim gives 10. Had the server kept yesterday's keys, there would be more.
    EXPECT_EQ(me.mkey, 10) << "the server has a new day too";
    // The first step back closes the reward, the second one the popup itself, which brings the
    // main panel back.
    LobbyManager::Singleton()->OnClickBack();
    Run(0.3f);
    LobbyManager::Singleton()->OnClickBack();
    Run(0.3f);
    EXPECT_FALSE(popup.IsOpen());
    EXPECT_TRUE(IsMainThere());
}

TEST_F(DailyQuestScreen, ChestsOpenByTheirKeys) {
    Become();
    Open();
    // The pairs 39 and 40, and 109 and 110, stand on both sides of the first and the third chest's
    // price. The opened chests are bits: 5 is 1 + 4, the first and the third, so with 120 keys
    // only the second still waits.
    const struct {
        int keys, opened;
        const char* chests;
    } cases[] = {{39, 0, "---"}, {40, 0, "w--"}, {109, 0, "ww-"}, {110, 0, "www"}, {120, 5, "owo"}};
    for (const auto& each : cases) {
        // Set in the client alone and shown by checkKeyReward, so no server answer is involved.
        MyInfo::Singleton()->mkey = each.keys;
        MyInfo::Singleton()->mkrewad = each.opened;
        LobbyManager::GetQuestPopup()->checkKeyReward();
        EXPECT_EQ(Chests(), each.chests) << each.keys;
    }
    Run(0.3f);
    Look("QuestsChests");
}

TEST_F(DailyQuestScreen, ExperienceIsPaidInStonesFromLevelFiftyOn) {
    account.level = 50;
    account.vip = 5;
    account.dailyRuby2 = account.dailyRuby3 = engine::Date(2026, 4, 4);
    Write({{QuestData::ItemMagic, 1}, {QuestData::Arena, 1}});
    UILobbyDailyQuestPopup& popup = Open();
    Look("QuestsRich");
    const UILobbyQuestSlot* arena = Row(QuestData::Arena);
    EXPECT_EQ(arena->value2->text, "4");
    EXPECT_TRUE(arena->value2->object->Parent()->Find("Stone")->Visible());
    const auto held = [](uint32_t code) { return MyInfo::Singleton()->Inven->GetCount(code); };
    const int stones = held(1), powder = held(3);
    Row(QuestData::ItemMagic)->OnClickReward();
    Run(0.3f);
    const auto& shown = LobbyManager::GetCommonRewardPopup()->rewardItems;
    // An assertion, since the lines below read the second element. The list belongs to the popup
    // and is read before the reward is closed.
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[1]->code, uint32_t{ItemInfo::EnchantStone});
    EXPECT_EQ(shown[1]->count, 2);
    EXPECT_EQ(held(1), stones + 2);
    EXPECT_EQ(held(3), powder + 5);
    popup.OnClickRewardClose();
}

TEST_F(DailyQuestScreen, LeadsOnOrBackToTheMainPanel) {
    Become();
    UILobbyDailyQuestPopup& popup = Open();
    // The id is taken from the fourth row, so there is a slot to scroll to whatever the order of
    // the quests.
    popup.ScrollToSlot(popup.questTable->Child(3)->Get<UILobbyQuestSlot>()->quest->id);
    Run(1);
    popup.GoToCompleteQuest(QuestData::CampaignElite);
    Run(0.3f);
    EXPECT_FALSE(popup.IsOpen());
    EXPECT_TRUE(IsMainThere()) << "nothing opens before the first area is done";
    LobbyManager::Singleton()->RightMenuQuest();
    Run(0.3f);
    // This quest hasn't been done, so the same button leads to the place where it can be: the
    // quick match panel.
    Row(QuestData::NormalMatchArena)->OnClickReward();
    Run(0.3f);
    EXPECT_FALSE(popup.IsOpen());
    EXPECT_FALSE(IsMainThere());
    EXPECT_EQ(LobbyManager::Singleton()->curPanel, LobbyManager::Singleton()->quickMatchPanel.Get());
}
