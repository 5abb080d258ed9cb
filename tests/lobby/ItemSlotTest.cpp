/*
 * Checks the item slot of the lobby: which frame, count and marks it shows for an item, and what a
 * tap or a press on it sets off. One slot object is filled again and again, so a case also shows
 * that nothing is left over from the one before it. Taps are observed from outside, through a
 * listener on the events of three state singletons.
 */
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbyItemSlot.h"

namespace {

struct ItemSlot : testing::Test {
    // Level is fixed at 1 and key and bind stay as ItemInfo sets them. A test that needs others
    // changes the shared item and fills the slot again.
    static UILobbyItemSlot::Item Make(ItemInfo::Type type, uint32_t code, int count = 1) {
        auto item = std::make_shared<ItemInfo>();
        item->type = type, item->code = code, item->count = count, item->level = 1;
        return item;
    }
    static bool Seen(const engine::Component* part) { return part->object->Visible(); }

    LobbyStand stand;
    // Has to stand after stand: members are built in the order of their declaration, and the slot
    // is made below the object of the entered lobby.
    UILobbyItemSlot& slot = *UILobbyItemSlot::GetInstance(stand.Enter().object);
};

}  // namespace

TEST_F(ItemSlot, EachKindHasItsFrameAndCount) {
    const struct {
        ItemInfo::Type type;
        uint32_t code;
        int count;
        const char *frame, *text;
    } cases[] = {
        {ItemInfo::Stone, 2, 5, "Ui_board_itemrank_soulstone", "x5"},
        {ItemInfo::Champ, 2, 1, "Ui_board_itemrank_hero", ""},
        {ItemInfo::Misc, ItemInfo::Coin, 1234, "Ui_board_itemrank_gray", "x1,234"},
        {ItemInfo::Equipment, 1101, 1, "Ui_board_itemrank_gray", ""},
        {ItemInfo::Equipment, 1201, 1, "Ui_board_itemrank_green", ""},
        {ItemInfo::Equipment, 1301, 1, "Ui_board_itemrank_blue", ""},
    };
    for (const auto& each : cases) {
        slot.Init(Make(each.type, each.code, each.count));
        EXPECT_EQ(slot.gradeSprite->sprite, each.frame) << each.code;
        // A hidden label counts as empty whatever its text is. The champion follows a stone that
        // showed "x5", so comparing the bare text could report a count that nobody sees.
        EXPECT_EQ(Seen(slot.countLabel) ? slot.countLabel->text : "", each.text) << each.code;
        EXPECT_TRUE(slot.iconSprite->texture) << each.code;
    }
    // An empty slot falls back to the gray frame and hides the count, although the last case was a
    // blue one.
    slot.Init(nullptr);
    EXPECT_EQ(slot.gradeSprite->sprite, "Ui_board_itemrank_gray");
    EXPECT_FALSE(Seen(slot.countLabel));
}

TEST_F(ItemSlot, MarksWhatIsNewAndWhatCouldBeRaised) {
    const auto item = Make(ItemInfo::Equipment, 1101);
    // An item whose key equals lastItem has been seen already; the next higher key counts as new.
    item->key = MyInfo::Singleton()->Inven->lastItem;
    slot.Init(item);
    EXPECT_FALSE(slot.newSprite->Visible());
    ++item->key;
    slot.Init(item);
    EXPECT_TRUE(slot.newSprite->Visible());
    item->bind = 2;
    // Bound to champion 2, the item is shown once with that champion's own level and once with 3.
    // The mark must appear for 3 only, so the account's champion 2 must not itself be at level 3.
    for (const int level : {MyInfo::Singleton()->getChamp(2)->level, 3}) {
        item->level = level;
        slot.InitWidthChampionEquip(item, 0);
        EXPECT_EQ(slot.upgrade->Visible(), level == 3);
    }
}

TEST_F(ItemSlot, ATapLeadsToWhatItsPlaceIsFor) {
    struct Listener : engine::Component {
        void Slot(UILobbyItemSlot*) { ++taps; }
        void List(int asked) { filter = asked; }
        // Showing adds 1 and hiding adds 10, so a single number tells both apart: 11 is one tip
        // shown and hidden again.
        void Tip(UILobbyItemSlot*, bool on) { tips += on ? 1 : 10; }
        int taps = 0, filter = 0, tips = 0;
    };
    auto* listener = engine::Object::Make("Listener")->Add<Listener>();
    InvenState::Singleton()->OnSelectItemSlot.Listen(listener, &Listener::Slot);
    ItemListState::Singleton()->OpenNormal.Listen(listener, &Listener::List);
    ItemState::Singleton()->ShowToolTip.Listen(listener, &Listener::Tip);

    slot.type = UILobbyItemSlot::UserInven;
    for (const auto& item : {UILobbyItemSlot::Item(), Make(ItemInfo::Equipment, 1101)}) {
        slot.Init(item);
        slot.OnClick();
    }
    EXPECT_EQ(listener->taps, 1) << "an empty place is none";
    // An empty equipment place asks for a list instead of a tap; the sum is the filter that place
    // 2 hands to OpenNormal.
    slot.InitWidthChampionEquip(nullptr, 2);
    slot.OnClick();
    EXPECT_EQ(listener->filter, 1024 + 2048 + 32);

    // Of these four only one may show a tip. If two did, the sum would be 22.
    for (const auto& item : {UILobbyItemSlot::Item(), Make(ItemInfo::Champ, 2), Make(ItemInfo::Misc, ItemInfo::Coin),
                             Make(ItemInfo::Equipment, 1101)}) {
        slot.InitWithGacharResult(item);
        slot.OnPress(true);
        slot.OnPress(false);
    }
    EXPECT_EQ(listener->tips, 11) << "only things have something to tell";
}
