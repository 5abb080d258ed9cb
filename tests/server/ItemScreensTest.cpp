/*
 * Drives the item list, the popups, the bag and the workshop as a player would, while the server's
 * own code answers in the same process. A test saves its items with Own and only then calls Enter,
 * because the client learns of them as it enters. Taps leave requests in client.web; Serve carries
 * them over one at a time while frames run. Agree then compares the client's coins and items with
 * the database, so a step is usually tap, Serve, look, Agree.
 */
#include <algorithm>

#include "LobbyGuest.h"
#include "account/ChampInfo.h"
#include "account/CraftManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/items/UILobbyItemInfoSlot.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemMagicPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "server/Goods.h"
#include "ui/MessageBox.h"

using engine::Object;

/// A player before the item screens, whose commands the game's own server answers.
struct ItemScreensOnline : LobbyGuest {
    ItemScreensOnline() {
        account.coin = 1'000'000;
        account.ruby = 1000;
        account.level = 40;
        account.inven = 80;
        account.tutorial = TutorialStep::Done;
        server.database.Save(account);
        Champion champion{.usn = account.usn, .id = 1, .grade = 3, .level = 15};
        server.database.Save(champion);
        // Only the first pair names its type and the braces after it follow, so the codes are int
        // and need the cast. The five stacks take five places of the bag: with three more items
        // its label reads 8/80.
        for (const auto& [code, count] : {std::pair(1, 300), {2, 30}, {3, 40}, {4, 10}, {5, 7}})
            Own(static_cast<uint32_t>(code), count);
    }
    uint32_t Own(uint32_t code, int count = 1) {
        Item item{.usn = account.usn, .code = code, .count = count};
        if (item.Parts() != ItemInfo::Material)
            for (int slot = 0; slot < item.Grade(); ++slot)
                item.DrawOption(slot);
        server.database.Save(item);
        return item.id;
    }
    // The account is fetched before the scene is loaded, so the lobby starts with a filled MyInfo.
    // The closing Agree makes sure that a later difference comes from the test's own steps.
    void Enter() {
        client.web.UserInfo();
        Talk();
        engine::LoadScene("Lobby2020");
        Serve();
        Serve();
        lobby().champPanel->champ = me.getChamp(1);
        Agree("at the beginning");
    }
    static LobbyManager& lobby() { return *LobbyManager::Singleton(); }

    /// Carries everything over and back, some frames long. How often something was done with items.
    int Serve(float seconds = 0.1f) {
        int asked = 0;
        // The time is a minimum: 0.1 gives two frames of 0.05, but the loop goes on as long as a
        // request is left. One that never leaves the list would keep it here for good.
        for (float left = seconds; left > 0 || !client.web.requestList.empty(); left -= 0.05f) {
            const auto packet = client.web.requestList.empty() ? nullptr : client.web.requestList.front();
            // Only the front request is answered, and only in state 0, so none is carried twice
            // before a frame takes it off the list. The wait counts frames: latency 0 answers in
            // the first, latency 2 in the third.
            if (packet && packet->state == 0 && ++waited > latency) {
                waited = 0;
                packet->response = Carry(*packet);
                packet->state = 1;
                // The count is of commands sent, refused ones too; requests with other names don't
                // disturb it.
                if (WebServerRequest::NameOf(packet->command).starts_with("item_")) ++asked;
            }
            app.Frame(0.05f);
        }
        return asked;
    }
    // With a number of its own a request can be carried twice as the same one, which the crafting
    // test does after a lost answer. Serve leaves it at 0.
    engine::Json Carry(const WSRequest& packet, int64_t number = 0) {
        return guest.Ask(std::string(WebServerRequest::NameOf(packet.command)), packet.request.Members(), number);
    }

    /// What the client believes is what the server holds, and nothing is locked.
    void Agree(const std::string& when) {
        EXPECT_FALSE(MessageBox::IsLock()) << when;
        const Account held = *server.database.Find<Account>(account.usn);
        EXPECT_EQ(me.coin, held.coin) << when;
        std::string mine, theirs;
        const auto tell = [](std::string& all, const ItemInfo& item) {
            all +=
                engine::Format("{0}: {1} x{2} level {3} of {4}, {5} {6} {7} {8}\n", item.key, item.code, item.count,
                               item.level, item.bind, item.magic, item.equiped, item.getOption(1), item.getOption(2));
        };
        for (const auto& item : me.Inven->getItems())
            tell(mine, *item);
        // Everything is compared as one text, so the order counts: getItems has to give the items
        // by rising id. Used up rows with a count of 0 are left out, as the client shouldn't hold
        // them.
        for (const Item& item : server.database.All<Item>("WHERE usn = ? AND count > 0 ORDER BY id", account.usn))
            tell(theirs, ItemInfo(item.Tell()));
        EXPECT_EQ(mine, theirs) << when;
    }
    static std::vector<UILobbyItemInfoSlot*> Rows(const UILobbyItemListPopup* list) {
        std::vector<UILobbyItemInfoSlot*> rows;
        for (const Object* row : list->itemTable->object->Get<engine::List>()->Ordered())
            rows.push_back(row->Get<UILobbyItemInfoSlot>());
        return rows;
    }
    static UILobbyItemInfoSlot* RowOf(const UILobbyItemListPopup* list, uint32_t key) {
        const auto rows = Rows(list);
        const auto row = std::ranges::find_if(rows, [key](auto* each) { return each->item->key == key; });
        return row == rows.end() ? nullptr : *row;
    }
    // Visibility is asked before the item's key, so hidden places don't count. Null is how the
    // tests see that an item was sold.
    UILobbyItemSlot* PlaceOf(uint32_t key) {
        for (const Object* place : lobby().invenPopup->itemTable->object->Children())
            if (auto* slot = place->Get<UILobbyItemSlot>(); place->Visible() && slot->item->key == key) return slot;
        return nullptr;
    }
    // Yes is the second button, no closes the box. Without a box the assertion leaves only this
    // method; the test itself runs on.
    void Answer(int yes) {
        ASSERT_TRUE(MessageBox::Current());
        yes ? MessageBox::Current()->OnClickButton2() : MessageBox::Current()->OnClickClose();
    }

    MyInfo& me = *MyInfo::Singleton();
    int latency = 0, waited = 0;  // frames until an answer
};

TEST_F(ItemScreensOnline, APieceIsChosenWornRaisedAndTakenOff) {
    const uint32_t sword = Own(1301), plain = Own(1101);
    Enter();
    ItemListState::Singleton()->OpenNormal(ItemListState::Champ | ItemListState::EquipmentOnly |
                                           ItemListState::PartsWeapon);
    Serve();
    auto* list = lobby().itemListPopup.Get();
    auto* popup = lobby().itemPopup.Get();
    ASSERT_EQ(Rows(list).size(), 2u);
    EXPECT_EQ(Rows(list)[0]->item->key, sword) << "the finer one first";
    RowOf(list, sword)->OnClick();
    popup->OnClickEquip();
    popup->OnClickEquip();  // a second tap asks again, and nothing else
    Answer(1);
    popup->OnClickEquip();
    // Two taps, the yes and a tap after it come to one command, as the last tap comes before any
    // answer.
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(me.getChamp(1)->items[0], sword);
    EXPECT_TRUE(popup->item->equiped);
    Agree("worn");

    // The piece starts at level 1 and its wearer is at 15, so 14 of the 20 taps count and six come
    // to nothing.
    for (int tap = 0; tap < 20; ++tap)
        popup->OnClickUpgrade();
    EXPECT_TRUE(popup->OnClickBack());
    EXPECT_TRUE(popup->IsOpen()) << "not before the taps are sent";
    EXPECT_EQ(Serve(1), 1);
    EXPECT_EQ(popup->item->level, 15) << "as high as the champion, in one command";
    popup->Open(popup->item, UILobbyItemPopup::UserInven);
    popup->OnClickUpgrade();
    EXPECT_EQ(Serve(1), 0) << "nor from the bag, where its wearer isn't shown";
    Agree("raised");

    // Taps belong to the item that they were made for.
    RowOf(list, plain)->OnClick();
    popup->OnClickUpgrade();
    RowOf(list, sword)->OnClick();
    EXPECT_EQ(Serve(1), 1);
    EXPECT_EQ(me.Inven->GetItem(plain)->level, 2);
    RowOf(list, plain)->OnClick();
    popup->OnClickUpgrade();
    list->OnClickClose();
    EXPECT_EQ(Serve(1), 1);
    EXPECT_EQ(me.Inven->GetItem(plain)->level, 3);
    Agree("raised and closed");

    ItemState::Singleton()->Open(me.getChamp(1)->getEquip(0), 0);
    ItemListState::Singleton()->OpenNormal(ItemListState::Champ | ItemListState::PartsWeapon);
    Serve();
    ASSERT_TRUE(popup->IsOpen());
    EXPECT_EQ(list->selectSlot->item->key, sword);
    lobby().champPanel->champ = me.getChamp(2);  // somebody else is looked at: the wearer takes it off
    popup->OnClickEquip();
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(me.getChamp(1)->items[0], 0u);
    EXPECT_FALSE(popup->IsOpen());
    Agree("taken off");
}

TEST_F(ItemScreensOnline, OptionsAreDrawnAnewAndBroughtBack) {
    const uint32_t sword = Own(1301);
    Enter();
    auto* magic = lobby().itemMagicPopup.Get();
    magic->Open(me.Inven->GetItem(sword));
    Serve();
    magic->OnClickMagic();
    EXPECT_EQ(Serve(), 0) << "nothing is chosen";
    const auto choose = [&](int option) {
        lobby().object->Find("ItemMagic/Board/Option" + std::to_string(option))->Get<engine::Toggle>()->OnClick({});
        Serve();
    };
    choose(2);
    EXPECT_EQ(magic->slot, 2);
    // Both are kept before the draw: the undo has to bring back this very text, and two taps may
    // cost only one draw, so 1,000,000 coins become 970,000.
    const int coins = me.coin;
    const std::string before = magic->item->getOption(2);
    magic->OnClickMagic();
    magic->OnClickMagic();
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(me.coin, coins - 30'000);
    // Other than 0 it means that a draw can still be undone. Undoing sets it to 0, and so does a
    // change of option.
    EXPECT_NE(magic->magicID, 0);
    Agree("drawn anew");
    magic->OnClickUndo();
    magic->OnClickUndo();
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(magic->item->getOption(2), before);
    EXPECT_EQ(magic->magicID, 0);
    Agree("brought back");

    magic->OnClickMagic();
    Serve();
    choose(1);
    choose(2);
    EXPECT_EQ(magic->magicID, 0) << "another option forgets what could be undone";
    // Only the client's purse is emptied and the server still has plenty, so it wouldn't refuse
    // for want of coins. The empty list below shows that the client itself stopped before asking.
    me.coin = 10;
    magic->OnClickMagic();
    EXPECT_TRUE(MessageBox::Current()) << "leads to more coins";
    EXPECT_TRUE(client.web.requestList.empty());
}

TEST_F(ItemScreensOnline, TheSecondOfTwoQuickTapsSellsAndBuysNothing) {
    const uint32_t chosen = Own(1101), next = Own(2101), sword = Own(1301);
    Enter();
    Greeted().LeftMenuItemClick();
    Serve();
    const auto tapTwice = [this](const Object* button) {
        // The place is taken once, before the first tap. The second touch then lands on the same
        // pixel, whatever has come to lie there in the meantime, such as the button of the next
        // item.
        const engine::Vector2 place = PixelOf(button);
        // Three readings: before, after the first tap and after the second. The first two must
        // differ and the last two be equal, so one tap did its work and the other nothing.
        std::vector<int> coins{me.coin};
        for (int taps = 0; taps < 2; ++taps) {
            engine::Input::FeedTouchDown(0, place);
            app.Frame(0.01f);
            engine::Input::FeedTouchUp(0);
            Serve();
            coins.push_back(me.coin);
        }
        EXPECT_NE(coins[0], coins[1]);
        EXPECT_EQ(coins[1], coins[2]);
    };
    PlaceOf(chosen)->OnClick();
    tapTwice(lobby().invenPopup->itemtip->actionBtn->object);
    EXPECT_NE(PlaceOf(next), nullptr);
    lobby().OnClickShopCoin();
    tapTwice(MessageBox::Current()->BtnOne);
    MessageBox::Close();
    lobby().itemMagicPopup->Open(me.Inven->GetItem(sword));
    lobby().object->Find("ItemMagic/Board/Option2")->Get<engine::Toggle>()->OnClick({});
    Serve(0.3f);
    tapTwice(lobby().object->Find("ItemMagic/Board/Magic"));
}

TEST_F(ItemScreensOnline, EveryTapOnEnhanceCountsAtAnyPace) {
    const uint32_t sword = Own(1301);
    Own(ItemInfo::EnchantStone, 100);
    Enter();
    Greeted().LeftMenuItemClick();
    Serve();
    PlaceOf(sword)->OnClick();
    Serve();
    const engine::Vector2 place = PixelOf(lobby().invenPopup->itemtip->upgradeBtn->object);
    // Set only after the lobby has been entered. Answers now come in the third frame, so taps also
    // fall between a command and its answer.
    latency = 2;
    // Counts along with the taps: five pauses of three taps raise it from 1 to 16. The piece isn't
    // worn, so the champion's level 15 doesn't hold it back.
    int level = 1;
    for (const float pause : {0.4f, 0.45f, 0.5f, 0.55f, 0.6f})  // the taps before are sent, or answered, meanwhile
        for (int tap = 0; tap < 3; ++tap, ++level) {
            engine::Input::FeedTouchDown(0, place);
            Serve(0.1f);
            engine::Input::FeedTouchUp(0);
            Serve(pause);
        }
    Serve(1);
    EXPECT_EQ(me.Inven->GetItem(sword)->level, level);
    const auto* mark = FindPart<engine::Label>(PlaceOf(sword)->object, "Info");
    EXPECT_EQ(mark->text, "Lv." + std::to_string(level)) << "in its place, too";
    Agree("raised");
}

TEST_F(ItemScreensOnline, ThePlayerGoesHomeFromAPieceThatIsBeingRaised) {
    const uint32_t sword = Own(1301);
    Enter();
    Greeted().champPanel->Open(me.getChamp(1));
    ItemListState::Singleton()->OpenNormal(ItemListState::Champ | ItemListState::PartsWeapon);
    Serve(0.5f);
    RowOf(lobby().itemListPopup, sword)->OnClick();
    Serve(0.5f);
    // No Serve lies between the two presses, so the raise may still be waiting when the player
    // goes home. Level 2 afterwards shows that the tap wasn't lost.
    ASSERT_TRUE(PressPart(lobby().itemPopup->upgradeBtn->object));
    ASSERT_TRUE(PressPart(lobby().homeButton));
    Serve(0.5f);
    EXPECT_FALSE(lobby().itemPopup->IsOpen() || lobby().itemListPopup->IsOpen());
    EXPECT_EQ(me.Inven->GetItem(sword)->level, 2);
    Agree("at home");
}

TEST_F(ItemScreensOnline, WhatIsSoldIsGoneOnceAndTheNextOneIsShown) {
    const uint32_t plain = Own(1101), fine = Own(1301), ore = Own(7101);
    Enter();
    lobby().LeftMenuItemClick();
    Serve();
    auto* bag = lobby().invenPopup.Get();
    EXPECT_EQ(bag->labelSlotNum->text, "8/80");
    const int coins = me.coin;
    PlaceOf(plain)->OnClick();
    bag->itemtip->OnClickEquip();  // a plain piece goes without a question
    bag->itemtip->OnClickEquip();
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(me.coin, coins + 200);
    EXPECT_EQ(PlaceOf(plain), nullptr);
    EXPECT_TRUE(bag->itemtip->IsOpen());
    Agree("sold");

    PlaceOf(fine)->OnClick();
    bag->itemtip->OnClickEquip();
    Answer(0);
    EXPECT_EQ(Serve(), 0) << "not that one";
    EXPECT_NE(PlaceOf(fine), nullptr);

    const uint32_t powder = me.Inven->FindItem(3)->key;
    PlaceOf(powder)->OnClick();
    bag->itemtip->OnClickEquip();
    // The amount starts at 1 and each press that is let go adds 1, so four make it 5. Of 40 pieces
    // of powder 35 stay, and the stack keeps its place.
    for (int i = 0; i < 4; ++i) {
        MessageBox::Current()->OnClickNext();
        MessageBox::Current()->OnReleaseNext();
    }
    Answer(1);
    EXPECT_EQ(Serve(), 1);
    EXPECT_EQ(me.Inven->GetCount(3), 35);
    EXPECT_EQ(bag->curSelectItem->item->key, powder) << "some are left";
    Agree("some sold");

    // The row goes behind the client's back, so the server has to refuse a sale that the client
    // thinks possible. Agree can't be used from here on, since the client still holds the ore.
    server.database.Run("DELETE FROM items WHERE id = ?", ore);
    PlaceOf(ore)->OnClick();
    bag->itemtip->OnClickEquip();
    Serve();
    EXPECT_NE(PlaceOf(ore), nullptr) << "a refusal changes nothing";
    ASSERT_TRUE(MessageBox::Current());
    EXPECT_FALSE(MessageBox::IsLock());
    MessageBox::Close();

    bag->OnClickExpand();
    Answer(1);
    Serve();
    EXPECT_EQ(me.Inven->maxSize, 90);
    EXPECT_EQ(bag->labelSlotNum->text, "7/90");
}

TEST_F(ItemScreensOnline, AlchemyTakesWhatIsTickedAndNothingElse) {
    std::vector<uint32_t> plain;
    for (int i = 0; i < 12; ++i)
        plain.push_back(Own(1101));
    const uint32_t fine = Own(1301), ore = Own(7101);
    Item cared{.usn = account.usn, .code = 2101, .level = 5};
    server.database.Save(cared);
    Enter();
    Greeted().LeftMenuBlacksmithClick();
    auto* workshop = lobby().workshopPanel.Get();
    auto* list = lobby().object->Find("Workshop/Alchemy/ItemList")->Get<UILobbyItemListPopup>();
    workshop->OnClickSelectArchemy();
    Serve();
    EXPECT_EQ(Rows(list).size(), 13u) << "neither materials nor what was raised";
    RowOf(list, fine)->OnClick();
    RowOf(list, plain[0])->OnClick();
    RowOf(list, plain[1])->OnClick();
    // Two plain pieces and the fine one cost 6000. Without the fine one 1000 are left, so a plain
    // one costs 500 and the fine one 5000.
    EXPECT_EQ(workshop->curCost, 6000);
    RowOf(list, fine)->OnClick();
    EXPECT_EQ(workshop->curCost, 1000);
    const auto spare = [&] {
        lobby().object->Find("Workshop/Alchemy/RightPanel/DitchableCheck")->Get<engine::Toggle>()->OnClick({});
        Serve();
    };
    spare();
    ASSERT_NE(RowOf(list, cared.id), nullptr);
    RowOf(list, cared.id)->OnClick();
    spare();
    EXPECT_EQ(list->selectedItemList.size(), 2u) << "what is spared again loses its tick";

    const int coins = me.coin;
    workshop->OnClickStartExtract();
    workshop->OnClickStartExtract();
    EXPECT_EQ(Serve(), 1);
    EXPECT_TRUE(MessageBox::IsLock()) << "the work goes on";
    // The effect runs on after the answer has come and holds the lock. Agree wants it released, so
    // its time has to pass first.
    Serve(1.6f);
    EXPECT_EQ(me.coin, coins - 1000);
    Agree("extracted");
    EXPECT_TRUE(workshop->OnClickBack()) << "closes the result";
    EXPECT_TRUE(list->selectedItemList.empty());
    EXPECT_EQ(Rows(list).size(), 11u);

    // One call ticks ten, whatever its name says, and ten is also the most: a second call neither
    // adds nor removes any.
    for (int times = 0; times < 2; ++times) {
        workshop->OnClickSelectFiveItem();
        EXPECT_EQ(list->selectedItemList.size(), 10u);
        EXPECT_TRUE(RowOf(list, fine)->IsChecked()) << "the first ones of the list";
    }
    Rows(list).back()->OnClick();
    EXPECT_FALSE(Rows(list).back()->IsChecked()) << "an eleventh";

    const Object* extract = workshop->object->Find("Alchemy/RightPanel/Button - Extract");
    EXPECT_TRUE(PressPart(extract));
    EXPECT_EQ(Serve(0.3f), 0) << "an epic one is among them";
    Answer(0);
    // Only the server loses the piece, so it must refuse the whole lot. None of the ten may lose
    // its tick and no coins may go.
    server.database.Run("DELETE FROM items WHERE id = ?", fine);
    EXPECT_TRUE(PressPart(extract));
    EXPECT_TRUE(PressPart(MessageBox::Current()->button2->object));
    Serve(2);
    MessageBox::Close();
    EXPECT_EQ(list->selectedItemList.size(), 10u) << "refused: as it was";
    EXPECT_EQ(me.coin, coins - 1000);
    EXPECT_NE(me.Inven->GetItem(ore), nullptr);

    RowOf(list, fine)->OnClick();
    EXPECT_TRUE(PressPart(extract));
    EXPECT_EQ(Serve(), 1) << "the plain ones go without a question";
    EXPECT_TRUE(MessageBox::IsLock());
    lobby().OnClickHome();
    EXPECT_FALSE(MessageBox::IsLock()) << "nobody waits for the effect any more";
    EXPECT_TRUE(lobby().topMenu->Find("UserInfo")->Visible());
}

TEST_F(ItemScreensOnline, CraftingPaysOnceEvenWhenTheLineIsLost) {
    const RecipeInfo& recipe = *CraftManager::Singleton()->GetRecipe(1101);
    // Enough for two pieces is owned. Materials 1 to 5 are already in the fixture's stacks, and
    // the others are saved one by one, each as an item of its own.
    for (const auto& material : recipe.materials)
        for (uint32_t i = 0; material.id > 5 && i < 2 * material.count; ++i)
            Own(material.id);
    Enter();
    lobby().LeftMenuBlacksmithClick();
    auto* workshop = lobby().workshopPanel.Get();
    auto* list = lobby().object->Find("Workshop/Craft/ItemList")->Get<UILobbyItemListPopup>();
    workshop->OnClickSelectCraft();
    Serve();
    EXPECT_EQ(Rows(list).size(), CraftManager::Singleton()->GetRecipes().size());
    const auto choose = [&] {
        const auto rows = Rows(list);
        (*std::ranges::find_if(rows, [](auto* row) { return row->item->code == 1101; }))->OnClick();
    };
    choose();
    ASSERT_TRUE(workshop->isEnableCraft);
    const int coins = me.coin, price = static_cast<int>(recipe.price);
    workshop->OnClickStartCraft();
    workshop->OnClickStartCraft();
    ASSERT_EQ(client.web.requestList.size(), 1u);

    // The server has heard it, and its answer is lost.
    const auto packet = client.web.requestList.front();
    // Takes the next number from the guest's count. Both carries below use it, by which the server
    // can know the second as a repeat and not a new order.
    const int64_t number = ++guest.lastNumber;
    Carry(*packet, number);
    // State -1 tells the client that the line failed. It tries again by itself until it shows a
    // box that isn't locked; after 20 rounds the assertion below fails instead of the test
    // hanging.
    for (int tries = 0; tries < 20 && (!MessageBox::Current() || MessageBox::IsLock()); ++tries) {
        packet->state = -1;
        app.Frame(0.3f);
    }
    ASSERT_FALSE(MessageBox::IsLock()) << "the player is asked";
    Answer(1);
    EXPECT_TRUE(MessageBox::IsLock()) << "nobody buys twice";
    packet->response = Carry(*packet, number);
    packet->state = 1;
    Serve(2);
    EXPECT_EQ(me.coin, coins - price);
    Agree("made");
    Serve(2.5f);

    choose();
    EXPECT_TRUE(workshop->isEnableCraft) << "there was enough for two";
    workshop->OnClickStartCraft();
    Serve(4.5f);
    choose();
    EXPECT_FALSE(workshop->isEnableCraft);
    Agree("made again");
}
