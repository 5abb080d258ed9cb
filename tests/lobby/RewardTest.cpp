/*
 * Checks how the lobby hands out rewards: the common popup with a list or one large item, the
 * level popup with its energy, and the card that turns over. Popups are driven through the lobby's
 * own back click and the Enter key, and a counter in their callbacks shows when they really close.
 * Effects take time, so the seconds run between two clicks decide whether a click may close
 * anything.
 */
#include "account/MyInfo.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/UIRewardCard.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

namespace {

std::shared_ptr<ItemInfo> Make(ItemInfo::Type type, uint32_t code, int count = 1) {
    auto item = std::make_shared<ItemInfo>();
    item->type = type, item->code = code, item->count = count, item->level = 1;
    return item;
}

}  // namespace

TEST(Rewards, OneThingIsLargeAndSeveralAreALine) {
    LobbyStand stand;
    LobbyManager& lobby = stand.Enter();
    UILobbyCommonRewardPopup* popup = LobbyManager::GetCommonRewardPopup();
    ASSERT_TRUE(popup);
    int closed = 0;
    // Gives an empty text for a hidden label, so one comparison tests both whether a label is
    // shown and what it says.
    const auto text = [popup](const char* label) {
        const auto* part = FindPart<engine::Label>(popup->object, std::string("Board/") + label);
        return part->object->Shown() ? part->text : "";
    };
    // The null entry in the middle has to be skipped: three entries give two lines.
    lobby.ShowRewardPopup({Make(ItemInfo::Misc, ItemInfo::Coin, 1500), nullptr, Make(ItemInfo::Stone, 2, 5)},
                          [&closed] { ++closed; });
    stand.Run(0.2f);
    EXPECT_EQ(text("RewardDetails"), "Coins x1,500\nAgni Soul Stone x5");
    EXPECT_EQ(text("ItemName"), "");
    stand.Keep("Rewards");
    EXPECT_EQ(LayoutFaults(popup->object), "");
    lobby.OnClickBack();
    stand.Run(0.2f);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(popup->object->Shown());

    // A single item is named in ItemName instead of the list. Its callback raises the same
    // counter, which already stands at 1 from the first popup.
    lobby.ShowSummonEffect(Make(ItemInfo::Equipment, 1101), [&closed] { ++closed; });
    stand.Run(1);
    stand.Keep("Rewards called");
    lobby.OnClickBack();
    EXPECT_TRUE(popup->IsOpen()) << "the effect cannot be left";
    PressKey(engine::Key::Enter);
    EXPECT_TRUE(popup->IsOpen()) << "neither by Return";
    stand.Run(1.2f);
    EXPECT_NE(text("ItemName"), "");
    stand.Keep("Rewards large");
    EXPECT_EQ(LayoutFaults(popup->object), "");
    MessageBox::Create("", "", "", MessageBox::MB_OK);
    stand.Run(0.1f);
    PressKey(engine::Key::Enter);
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_EQ(closed, 1) << "the box above is answered first";
    PressKey(engine::Key::Enter);
    EXPECT_EQ(closed, 2);
}

TEST(Rewards, ALevelBringsItsEnergy) {
    LobbyStand stand;
    stand.Enter();
    // Among these levels the amount changes between 3 and 10 and again between 11 and 12.
    const struct { int level, energy; } cases[] = {{2, 10}, {3, 10}, {10, 50}, {11, 50}, {12, 60}, {30, 60}};
    for (const auto& each : cases) {
        MyInfo::Singleton()->user->level = each.level;
        EXPECT_EQ(UILevelUpPopup::GetAddBonusEnegy(), each.energy) << each.level;
    }
    UILevelUpPopup::Open();
    stand.Run(1);
    stand.Keep("Level");
    // Opened while the first popup is still there. If both were kept, the last OnClickBack of this
    // test would find one more to close and return true.
    UILevelUpPopup::Open();
    stand.Run(3);
    EXPECT_TRUE(UILevelUpPopup::OnClickBack()) << "not before all is said";
    EXPECT_TRUE(UILevelUpPopup::OnClickBack());
    stand.Run(2);
    stand.Keep("Level done");
    EXPECT_EQ(LayoutFaults(LobbyManager::Singleton()->object->Find("LevelUpPopup")), "");
    EXPECT_TRUE(UILevelUpPopup::OnClickBack());
    EXPECT_FALSE(UILevelUpPopup::OnClickBack()) << "the second one had taken the first one's place";
}

TEST(Rewards, ACardTurnsOverAfterItsDelay) {
    LobbyStand stand;
    auto* card = engine::Instantiate("Lobby/RewardCard", stand.Enter().object)->Get<UIRewardCard>();
    const auto width = [card](const char* side) {
        const engine::Object* part = card->object->Find(side);
        return part->Visible() ? part->LocalScale().x : 0;
    };
    const auto item = Make(ItemInfo::Equipment, 1301);
    item->setOption(0, 0, 320);
    card->Init(0.3f, item);
    // Uses up the delay exactly, so the back still has its full width. Each half of the turn takes
    // 0.25 s: after 0.125 s the back is at half width, 0.25 s later the front is, and 0.2 s more
    // passes the end at 0.5 s.
    card->Advance(0.3f);
    EXPECT_EQ(width("BackCard"), 1);
    card->Advance(0.125f);
    EXPECT_FLOAT_EQ(width("BackCard"), 0.5f);
    card->Advance(0.25f);
    EXPECT_FLOAT_EQ(width("Item"), 0.5f);
    card->Advance(0.2f);
    EXPECT_TRUE(card->isEnd);
    EXPECT_TRUE(card->object->Find("Item/SlotGold")->Visible());
    // The limit for the gold slot lies between 319 and 320. The card shares this item, and the
    // second Init judges it anew.
    item->value[0] = 319;
    card->Init(0, item);
    EXPECT_FALSE(card->object->Find("Item/SlotGold")->Visible());
}
