/*
 * Goes through the screens for items: the list for a champion's equipment, the bag, the item's
 * popup, its magic, and the workshop with alchemy and craft. A stand supplies a lobby, an account
 * whose bag can be filled, and a server whose answers the tests write. One long test walks through
 * the states in each language for their layout; the others check counts, empty lists, locks and
 * grouped upgrades. Items go into the bag before a screen is opened or refreshed, and a request
 * must have been sent before it can be answered.
 */
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/items/UILobbyItemInfoSlot.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemMagicPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// The lobby, with a champion to equip and a bag that can be filled.
struct ItemStand : LobbyStand {
    // The members stand at the end of the struct but are ready before this body. The champion is
    // set without opening his panel, which is enough for the item list to know whom it equips.
    explicit ItemStand(ZKLocalization::Locale language = ZKLocalization::English) : LobbyStand(language) {
        lobby.champPanel->champ = me.getChamp(2);
    }
    /// The server's answer to the newest command, through the lobby's frame.
    void Tell(std::string_view answer) {
        // The packet is kept first, as the next line drops all older requests from the queue. At
        // least one must be open, and the answer must be valid JSON, because both are used
        // unchecked.
        const auto packet = server.web.requestList.back();
        server.web.requestList = {packet};
        packet->response = *engine::Json::Parse(answer);
        packet->state = 1;
        Run(0.1f);
    }
    std::shared_ptr<ItemInfo> Own(uint32_t code, int level = 1, int count = 1) {
        auto item = std::make_shared<ItemInfo>();
        // The bag is ordered by key, so one more than the last key is free: after 12 comes 13. The
        // bag must not be empty.
        item->key = me.Inven->items.rbegin()->first + 1;
        item->code = code, item->level = level, item->count = count;
        // Materials have no options. Other items get one for each grade: the first is 4 with 55,
        // the second 9 with 5, and all further ones 10 with 1.5.
        if (item->parts() != ItemInfo::Material)
            for (int slot = 0; slot < item->grade(); ++slot)
                item->setOption(slot, slot == 0 ? 4 : slot == 1 ? 9 : 10, slot == 0 ? 55.0f : slot == 1 ? 5.0f : 1.5f);
        me.Inven->InsertItem(item);
        return item;
    }
    Object* Part(const std::string& path) const { return lobby.object->Find(path); }
    void Click(const std::string& path) { EXPECT_TRUE(PressPart(Part(path))) << path; }
    // Follows the order in which the list shows its rows, so an index picks the row at that place
    // and not the child made at that time.
    static std::vector<UILobbyItemInfoSlot*> Rows(const UILobbyItemListPopup* list) {
        std::vector<UILobbyItemInfoSlot*> rows;
        for (const Object* row : list->itemTable->object->Get<engine::List>()->Ordered())
            rows.push_back(row->Get<UILobbyItemInfoSlot>());
        return rows;
    }
    /// Looks for faults in the window's shapes, and keeps pictures.
    void Look(const std::string& name) {
        for (const int width : {1280, 960}) {
            app.SetSize(width, 720);
            // Two frames at each width, so that the layout has taken in the new size before it is
            // judged.
            for (int frames = 0; frames < 2; ++frames)
                app.Frame(0.2f);
            EXPECT_EQ(LayoutFaults(lobby.object), "") << name << " " << width;
            if (const char* folder = std::getenv("SHOTS"))
                engine::Shot(std::string(folder) + "/" + name + "-" + ZKLocalization::LocaleCode() + "-" +
                                 std::to_string(width) + ".png",
                             width, 720);
        }
        // Back to the wide screen, with a frame to apply it, so the next press meets the usual
        // layout.
        app.SetSize(1280, 720);
        app.Frame(0.02f);
    }

    MyInfo& me = *MyInfo::Singleton();
    // Comes before the lobby, so the server is in place when the lobby is entered.
    WebServerStand server;
    LobbyManager& lobby = Enter();
};

}  // namespace

/// Every state of the item screens, in every language.
TEST(ItemScreens, CanBeReadInEveryState) {
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        ItemStand stand(static_cast<ZKLocalization::Locale>(language));
        const auto sword = stand.Own(1305, 20), other = stand.Own(1302, 7);
        // A second item of the same kind in a different state of binding, so the list has both to
        // show.
        other->bind = 2;
        // A slot made only to be clicked: it opens the list for the champion's first place, and it
        // is destroyed so that no picture shows it.
        auto* worn = UILobbyItemSlot::GetInstance(stand.lobby.object);
        worn->InitWidthChampionEquip(stand.me.getChamp(2)->getEquip(0), 0);
        worn->OnClick();
        worn->object->Destroy();
        stand.Look("Worn");
        stand.Rows(stand.lobby.itemListPopup)[0]->OnClick();
        stand.Look("Chosen");
        stand.Click("ItemSide/ItemPopup/Button");
        stand.Look("AskToBind");
        // The question is closed without an answer, so the item stays as it was for the magic.
        MessageBox::Close();
        stand.Click("ItemSide/ItemPopup/Frame/Magic");
        stand.Look("MagicStart");
        EXPECT_TRUE(PressPart(stand.Part("ItemMagic/Board/Option1")));
        // Sets the result by hand, which shows the finished state without a server.
        stand.lobby.itemMagicPopup->magicID = 5;
        stand.Look("MagicDone");
        stand.lobby.itemMagicPopup->OnClickClose();
        stand.lobby.itemListPopup->OnClickClose();

        stand.lobby.LeftMenuItemClick();
        stand.Run(0.1f);
        auto* bag = stand.lobby.invenPopup.Get();
        // Compares pointers, so exactly this sword is found even if another has the same code.
        for (const Object* slot : bag->itemTable->object->Children())
            if (slot->Get<UILobbyItemSlot>()->item == sword) slot->Get<UILobbyItemSlot>()->OnClick();
        stand.Look("BagSword");
        bag->itemtip->OnClickUpgrade();
        stand.Look("BagRaising");
        bag->OnClickClose();
        // Settles the upgrade's request, so that it isn't left open when the workshop begins to
        // send its own.
        stand.Tell(R"({"code": 200})");

        // Above the level at which the workshop opens.
        stand.me.user->level = 30;
        stand.lobby.LeftMenuBlacksmithClick();
        stand.Run(0.1f);
        // Spreads twelve items over several kinds. The remainders of 5 and 6 don't repeat together
        // within twelve steps, so each code is different: 0 gives 1101, 7 gives 2103 and 11 gives
        // 6102.
        for (int i = 0; i < 12; ++i)
            stand.Own(1101 + static_cast<uint32_t>(i % 5 + 1000 * (i % 6)));
        auto* workshop = stand.lobby.workshopPanel.Get();
        workshop->OnClickSelectArchemy();
        stand.Run(0.1f);
        workshop->OnClickSelectFiveItem();
        stand.Look("Alchemy");
        EXPECT_TRUE(PressPart(stand.Part("Workshop/Alchemy/ItemList/FilterToggle")));
        stand.Look("AlchemyFilter");
        stand.Click("Workshop/Alchemy/ItemList/FilterToggle/Menu/Outside");
        workshop->OnClickStartExtract();
        stand.Look("Extracting");
        stand.Tell(R"({"code": 200, "es": 34, "ses": 2, "mp": 15, "smp": 1, "extractcnt": 10})");
        stand.Run(1);
        stand.Look("Extracted");
        workshop->OnClickBack();
        workshop->OnClickBack();
        workshop->OnClickSelectCraft();
        stand.Look("Craft");
        stand.Rows(stand.Part("Workshop/Craft/ItemList")->Get<UILobbyItemListPopup>())[3]->OnClick();
        stand.Look("CraftChosen");
        auto* material = stand.Part("Workshop/Craft/RightPanel/Material4")->Get<UILobbyItemSlot>();
        // The material is described only while it is held, so the picture is taken between press
        // and release.
        material->OnPress(true);
        stand.Look("CraftMaterial");
        material->OnPress(false);
        // What the chosen recipe uses up: these four items, larger stacks of two materials, and
        // coins. The frame afterwards lets the screen take them in before the craft is started.
        for (const uint32_t code : {1204, 7302, 7302, 7302})
            stand.Own(code);
        stand.me.Inven->FindItem(2)->count = stand.me.Inven->FindItem(4)->count = 50;
        stand.me.coin = 500000;
        stand.Run(0.1f);
        workshop->OnClickStartCraft();
        stand.Look("Crafting");
        // The crafted item comes whole from the server, with its options as pairs: p1 names one
        // and p1v gives its value.
        stand.Tell(
            R"({"code": 200, "relic": {"itemid": 5000, "relicid": 1304, "cnt": 1, "lv": 1, "exp": 0, "state": 0, "belong": 0,
                "gm": 0, "p1": 12, "p2": 10, "p3": 11, "p1v": 2.5, "p2v": 5, "p3v": 1.5}})");
        stand.Run(1);
        stand.Look("Crafted");
    }
}

TEST(ItemScreens, OnlyWhatHasAPlaceIsOffered) {
    ItemStand stand;
    InvenInfo& bag = *stand.me.Inven;
    const int held = bag.Count();
    // Makes the bag overfull: with 12 held the limit is 10. One of them is then worn and takes no
    // place, which leaves 11, still more than fit.
    bag.maxSize = held - 2;
    const auto last = std::prev(bag.items.end())->second;
    last->equiped = true;  // takes no place
    auto* list = stand.lobby.itemListPopup.Get();
    list->Open();
    stand.Run(0.2f);
    // The list leaves out the worn item and nothing else.
    EXPECT_EQ(list->GetItemListMaxSize(), static_cast<int>(bag.items.size()) - 1);
    list->OnClickClose();

    stand.lobby.LeftMenuItemClick();
    stand.Look("BagOverfull");
    const auto places = stand.lobby.invenPopup->itemTable->object->Get<engine::List>()->Ordered();
    // For 12 held these are 11 places, the last of them the one that extends the bag.
    EXPECT_EQ(places.size(), static_cast<size_t>(held) - 1);
    EXPECT_EQ(places.back()->Get<UILobbyItemSlot>()->type, UILobbyItemSlot::ExtendInven);
    EXPECT_EQ(places[places.size() - 2]->Get<UILobbyItemSlot>()->type, UILobbyItemSlot::UserInven);

    stand.me.user->level = 5;
    stand.lobby.invenPopup->OnClickWeapon();
    stand.Look("BagOfABeginner");
    // With no items left there is nothing to describe, so the description must close together with
    // the last slot.
    bag.Clear();
    stand.lobby.invenPopup->OnClickAll();
    stand.Look("BagEmpty");
    EXPECT_FALSE(stand.lobby.invenPopup->itemtip->IsOpen());
    stand.lobby.invenPopup->OnClickClose();
    stand.me.user->level = 30;
    stand.lobby.LeftMenuBlacksmithClick();
    stand.lobby.workshopPanel->OnClickSelectArchemy();
    stand.Look("AlchemyEmpty");
    // A different text from the one for a filter that hides everything, which the next test looks
    // for.
    EXPECT_EQ(stand.Part("Workshop/Alchemy/ItemList/View/Empty")->Get<engine::Label>()->text,
              ZKLocalization::getString("items_none"));
}

TEST(ItemScreens, AListSaysWhenOnlyItsFilterHidesEverything) {
    ItemStand stand;
    // At level 20 the alchemy's filter hides each of them, though the bag is far from empty.
    for (const auto& [key, held] : stand.me.Inven->items)
        held->level = 20;
    stand.me.user->level = 30;
    stand.lobby.LeftMenuBlacksmithClick();
    stand.Run(0.5f);
    stand.Click("Workshop/SelectMenu/ButtonAlchemy");
    stand.Look("AlchemyHidden");
    const Object* empty = stand.Part("Workshop/Alchemy/ItemList/View/Empty");
    EXPECT_TRUE(empty->Shown());
    EXPECT_EQ(empty->Get<engine::Label>()->text, ZKLocalization::getString("items_hidden"));
    // Lifting the filter brings the items back, and the message has to go.
    stand.Click("Workshop/Alchemy/RightPanel/DitchableCheck");
    stand.Run(0.1f);
    EXPECT_FALSE(empty->Shown());
    stand.Click("Workshop/Alchemy/ItemList/FilterToggle");
    PressKey(engine::Key::Escape);
    EXPECT_FALSE(stand.Part("Workshop/Alchemy/ItemList/FilterToggle/Menu")->Visible());
    EXPECT_TRUE(stand.Part("Workshop/Alchemy")->Visible()) << "the back key has closed the choice alone";
}

TEST(ItemScreens, LocksTakeTheTapsOfWhatTheyLieOver) {
    ItemStand stand;
    stand.Own(1305, 20);
    LobbyManager& lobby = stand.lobby;
    const struct {
        const char* name;
        int level;
        // How many locks can be reached on that screen at that level. The workshop is tried at 9,
        // where it opens but still holds one lock.
        size_t locks;
        std::function<void()> open;
    } screens[] = {{"LocksLobby", 1, 8, [&] { lobby.OnLobbyMain(); }},
                   {"LocksBag", 1, 2, [&] { lobby.LeftMenuItemClick(), lobby.invenPopup->OnClickWeapon(); }},
                   {"LocksWorkshop", 9, 1, [&] { lobby.LeftMenuBlacksmithClick(); }}};
    for (const auto& screen : screens) {
        stand.me.user->level = screen.level;
        screen.open();
        stand.Look(screen.name);
        size_t tapped = 0;
        // Collects the locks of the whole lobby, including those below the open screen; these
        // refuse the press and aren't counted.
        for (const LockIcon* lock : lobby.object->GetAllBelow<LockIcon>()) {
            if (!PressPart(lock->object)) continue;  // covered by the open screen
            ++tapped;
            // Stops here without a box, since the next line would read from null.
            ASSERT_TRUE(MessageBox::Current()) << screen.name;
            EXPECT_EQ(MessageBox::Current()->descLabel->text,
                      "Opens at level " + std::to_string(lock->openLevel()) + ".");
            MessageBox::Close();
            stand.Run(0.5f);
        }
        EXPECT_EQ(tapped, screen.locks) << screen.name;
        // An open bag would cover the locks of the next screen.
        if (lobby.invenPopup->IsOpen()) lobby.invenPopup->OnClickClose();
    }
}

TEST(ItemScreens, TapsAreCountedAgainstTheStonesThatAreLeft) {
    ItemStand stand;
    const auto blade = stand.Own(1101, 8);
    // Nine stones: the first tap takes 1 and the second 5, which leaves 3. The third would need 5
    // and isn't counted, so the label reads 3/5.
    stand.me.Inven->FindItem(ItemInfo::EnchantStone)->count = 9;
    auto* popup = stand.lobby.itemPopup.Get();
    popup->Open(blade, UILobbyItemPopup::ChampionEquip);
    stand.Run(0.05f);
    for (int tap = 0; tap < 3; ++tap)
        popup->OnClickUpgrade();  // 1, 5, and 5 that aren't there
    EXPECT_EQ(popup->estoneLabel->text, "3/5");
    // Taps are gathered for a short while and sent together. After 0.45 seconds the wait still
    // runs; 0.2 later the request is out.
    stand.Run(0.4f);
    EXPECT_FALSE(MessageBox::IsLock()) << "more may follow";
    stand.Run(0.2f);
    // The blade began at 8 and two taps counted, so a single request asks for level 10.
    EXPECT_EQ(stand.server.Sent()["lv"].Text(), "10");
    EXPECT_FALSE(MessageBox::IsLock()) << "even now";
    popup->OnClickClose();
    // Waiting for the answer blocks nothing while the popup is open; once it is closed, the lobby
    // is locked until the answer comes.
    EXPECT_TRUE(MessageBox::IsLock());
}
