/*
 * Checks the popup that presents an obtained champion: several queued at once are shown one after
 * the other, and each process ends only when its own champion has been closed. A new champion gets
 * his details, one already owned gets the stones he turns into. A last champion is tapped through
 * quickly.
 */
#include "lobby/shop/UILobbyGetChampEffectPopup.h"

#include "lobby/LobbyStand.h"
#include "support/LayoutFaults.h"
#include "ui/ScreenParts.h"

// The item is held by value, so it lives as long as the coroutine. The counter rises only after
// the popup's process has ended, and it must outlive the coroutine.
static engine::Task Welcome(std::shared_ptr<ItemInfo> champion, int* ended) {
    co_await UILobbyGetChampEffectPopup::GetChampEffectProcess(champion);
    ++*ended;
}

TEST(ChampionObtained, ShowsWhoIsNewAndWhatAnOldFriendLeaves) {
    LobbyStand stand;
    LobbyManager& lobby = stand.Enter();
    UILobbyGetChampEffectPopup* popup = LobbyManager::GetChampEffectPopup();
    const auto there = [popup](const char* part) { return popup->object->Find(part)->Shown(); };
    const struct {
        uint32_t champion;
        int grade;
        bool isOwned;
        // A part of the text to look for: the name of a new champion, or the number of stones,
        // which goes with the grade: 105 for grade 5 and 7 for grade 1.
        const char* text;
    } cases[] = {{3, 3, false, "Robin"}, {17, 5, true, "105"}, {11, 1, true, "7"}};
    int ended = 0;
    for (const auto& each : cases) {  // all at once: one comes after the other
        auto item = std::make_shared<ItemInfo>();
        item->type = ItemInfo::Champ;
        item->code = each.champion;
        item->level = each.grade;
        item->equiped = each.isOwned;
        LobbyManager::Run(Welcome(item, &ended));
    }
    int shown = 0;
    for (const auto& each : cases) {
        stand.Run(0.7f);
        EXPECT_TRUE(there("ChampCard"));
        stand.Keep("Champion card " + std::to_string(shown));
        // This first step back doesn't close the popup, it only moves on from the card.
        lobby.OnClickBack();
        stand.Run(1.5f);
        EXPECT_TRUE(popup->IsOpen()) << "not before all is shown";
        stand.Run(1.5f);
        EXPECT_EQ(there("ChampDetail"), !each.isOwned);
        const char* label = each.isOwned ? "ChangeStone/Line/Message" : "ChampDetail/Bottom/Name";
        EXPECT_NE(FindPart<engine::Label>(popup, label)->text.find(each.text), std::string::npos);
        EXPECT_EQ(LayoutFaults(popup->object), "");
        stand.Keep("Champion " + std::to_string(shown));
        EXPECT_EQ(ended, shown);
        lobby.OnClickBack();
        stand.Run(0.1f);
        // The count rises within the comparison: before the click as many had ended as were shown
        // earlier, after it exactly one more.
        EXPECT_EQ(ended, ++shown);
    }
    stand.Run(0.2f);
    EXPECT_FALSE(popup->IsOpen());

    auto item = std::make_shared<ItemInfo>();
    item->type = ItemInfo::Champ;
    item->code = 1;
    item->level = 2;
    LobbyManager::Run(UILobbyGetChampEffectPopup::GetChampEffectProcess(item));
    // Four taps and the last wait make 0.6 seconds, where the untapped show above was given 3.7.
    for (int tap = 0; tap < 4; ++tap) {
        stand.Run(0.1f);
        popup->OnClickCloseSoulstone();
    }
    stand.Run(0.2f);
    EXPECT_FALSE(popup->IsOpen()) << "taps hurry it";
}
