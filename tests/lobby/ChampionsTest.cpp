/*
 * Drives the lobby's champion screens and compares their widgets with the account data behind
 * them. A fixture enters the lobby, opens the card collection and gives short ways to a card, to
 * the detail panel and to a kept picture. The tests mostly write straight into the account's
 * objects, then refresh or reopen the screen and let some time run before they read it, because
 * these are plain field writes. From the collection the way leads into the detail panel and its
 * inner windows, and back out one step at a time.
 */
#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "net/WSRequest.h"
#include "net/Web.h"
#include "support/LayoutFaults.h"
#include "support/Pupil.h"
#include "ui/MessageBox.h"

namespace {

// Members are built in their written order: the stand, the account, the lobby that the stand
// enters, and last the number of champions. SetUp runs after all of them, so it only has to open
// the collection.
struct Champions : testing::Test {
    void SetUp() override {
        lobby.LeftMenuChampClick();
        stand.Run(0.6f);
    }
    // Dereferences at once, so the id must have a card; a test for an unknown id asks
    // GetChampCardObject itself.
    UILobbyChampSlot& Card(uint32_t id) { return *collection().GetChampCardObject(id)->Get<UILobbyChampSlot>(); }
    /// One champion in full, as the account has him.
    UILobbyChampPopup& Look(uint32_t id) {
        // The same panel is reused for each champion, so a reference from an earlier call shows
        // the new one afterwards.
        lobby.champPanel->Open(me.getChamp(id));
        stand.Run(0.1f);
        return *lobby.champPanel;
    }
    bool Seen(const std::string& path) { return Entrance::IsThere(lobby.champPanel->object->Find(path)); }
    void Check(const std::string& picture) {
        stand.Run(0.3f);
        // The faults come as text, and an empty one means none, so a failed comparison prints what
        // is wrong with the layout.
        EXPECT_EQ(LayoutFaults(lobby.object), "") << picture;
        stand.Keep("Champion-" + picture);
    }
    UILobbyChamp& collection() { return *lobby.champListPanel; }
    // A hidden gauge counts as empty text. That lets one string in the table of cases stand for
    // both the numbers and their absence.
    static std::string Stones(const UILobbyChampSlot& card) {
        return card.gauage->Visible() ? card.gauage->Find("Label - Percent")->Get<engine::Label>()->text : "";
    }

    LobbyStand stand;
    MyInfo& me = *MyInfo::Singleton();
    LobbyManager& lobby = stand.Enter();
    // Ids run from 1 without gaps, so the count is also the highest id, and one more names nobody.
    const uint32_t newest = static_cast<uint32_t>(me.champs.size());
};

}  // namespace

TEST_F(Champions, CardsTellWhatAChampionNeeds) {
    const struct {
        // Grade 0 is a champion not yet owned, who needs 10 stones; from grade 1 the next step
        // takes 30. At grade 5 there is no further goal, so 400 stones appear without a second
        // number.
        int grade, level, stone;
        const char* stones;  // none: he can be summoned
        // Growth means enough stones for the next grade or a level still to gain. At level 20 and
        // grade 1, 29 stones give no icon and 30 do; at grade 5 stones no longer help, but level
        // 19 does. A champion who can be summoned gets none.
        bool canGrow;
    } cases[] = {
        {0, 1, 9, "9/10", false},   {0, 1, 10, "", false},      {1, 20, 29, "29/30", false},
        {1, 20, 30, "30/30", true}, {5, 20, 400, "400", false}, {5, 19, 400, "400", true},
    };
    for (const auto& each : cases) {
        const auto champ = me.getChamp(21);
        champ->grade = each.grade, champ->level = each.level, champ->stone = each.stone;
        collection().Refresh();
        stand.Run(0.1f);
        const UILobbyChampSlot& card = Card(21);
        EXPECT_EQ(Stones(card), each.stones);
        // True for an empty string only: the summon button takes the gauge's place, and the two
        // are never expected together.
        EXPECT_EQ(card.gradeUpButton->Visible(), !*each.stones);
        EXPECT_EQ(card.SlotActivate(), each.grade > 0);
        EXPECT_EQ(card.object->Find("NewIcon")->Visible(), each.canGrow) << each.grade << " " << each.level;
    }
    EXPECT_EQ(collection().GetChampCardObject(newest + 1), nullptr);
}

/// Whoever is looked for stands whole in the window, on wide and narrow screens.
TEST_F(Champions, AreFoundByScrolling) {
    for (const int width : {1280, 960}) {
        stand.app.SetSize(width, 720);
        stand.Run(0.1f);
        // The ids jump down and up the list, so the scrolling is tried in both directions.
        for (const uint32_t id : {21u, 5u, 7u, 15u, 20u}) {
            collection().ScrollToChampion(id);
            stand.Run(0.6f);
            const engine::Object* card = collection().GetChampCardObject(id);
            const auto* list = card->GetAbove<engine::ScrollList>();
            // The card's position plus its parent's gives its centre in the terms of the list's
            // window. With 200 to each side, a card at 0 needs the window to reach at least from
            // -200 to 200.
            const float place = card->LocalPosition().y + card->Parent()->LocalPosition().y, half = 200;
            const engine::Rect window = list->Window();
            EXPECT_GE(place - half, window.y) << id;
            EXPECT_LE(place + half, window.y + window.height) << id;
            // Here the scroll position itself is pinned too, and it is the same at both widths.
            if (id == 7) {
                EXPECT_NEAR(list->object->LocalPosition().y, 380, 1);
            }
        }
        const auto* list = Card(1).object->GetAbove<engine::ScrollList>();
        const float before = list->object->LocalPosition().y;
        // An id without a card must leave the list where the last search put it.
        collection().ScrollToChampion(newest + 1);
        stand.Run(0.2f);
        EXPECT_EQ(list->object->LocalPosition().y, before);
    }
}

TEST_F(Champions, StepThroughAllAndRiseUpToThePlayersLevel) {
    UILobbyChampPopup& detail = Look(1);
    me.getChamp(1)->level = MyInfo::userMaxLevel;
    // The level was changed after the panel had opened, so the panel has to read it again.
    detail.Refresh();
    stand.Run(0.1f);
    EXPECT_FALSE(detail.levelUpBtn->usable);
    // Stepping is a ring: back from 1 comes to the highest id, and two steps forward from there
    // pass 1 and end at 2.
    detail.clickPrev();
    stand.Run(0.1f);
    EXPECT_EQ(detail.champ->id, newest);
    EXPECT_FALSE(detail.levelUpBtn->object->Visible()) << "not his yet";
    detail.clickNext();
    detail.clickNext();
    stand.Run(0.1f);
    EXPECT_EQ(detail.champ->id, 2u);
    EXPECT_TRUE(detail.levelUpBtn->usable);

    const struct {
        // The level the champion has once the answer is in. Another level is offered only after a
        // 200 and below 20, so 19 with a 400 gets no offer.
        int level, code;  // that the server answers
        bool isOffered;
    } answers[] = {{19, 200, true}, {20, 200, false}, {19, 400, false}};
    // A static needs no capture and outlives the test, so the carrier can read the code of the
    // current round whenever it is called.
    static int code;
    Web().carrier = [](const std::shared_ptr<WSRequest>& packet) {
        // Each request is answered on the spot, with nothing but a code.
        packet->response["code"] = code;
        packet->state = 1;
    };
    for (const auto& each : answers) {
        code = each.code;
        detail.champ->level = 18;
        detail.OnClickLevelUp();
        MessageBox::Current()->OnClickCoinOne();
        // The answer carries no level, so the test sets the one that the answer is meant to have
        // brought.
        detail.champ->level = each.level;
        stand.Run(0.1f);
        const MessageBox* box = MessageBox::Current();
        EXPECT_EQ(box && box->buttonMode == MessageBox::MB_LEVELUP, each.isOffered) << each.level << " " << each.code;
        // Without this the next round could take the old box for a new offer.
        MessageBox::Close();
    }
}

TEST_F(Champions, TheWayToEachIsShown) {
    const struct {
        uint32_t id;
        bool isInCampaign;
        // Heights of the rows for gacha and shop. Without the campaign they stand at 378 and 247;
        // with it the campaign's row comes in above and each moves one place down, so gacha lands
        // on the 247 that the shop had.
        float gacha, shop;
    } cases[] = {{12, false, 378, 247}, {18, true, 247, 115}};
    for (const auto& each : cases) {
        Look(each.id).OpenHowToChamp();
        stand.Run(0.2f);
        const auto place = [&](const char* row) {
            return lobby.champPanel->object->Find(std::string("HowTo/Panel/") + row)->LocalPosition().y;
        };
        EXPECT_EQ(Seen("HowTo/Panel/Slot1"), each.isInCampaign);
        EXPECT_EQ(place("Slot2"), each.gacha);
        EXPECT_EQ(place("Slot3"), each.shop);
        Check(each.isInCampaign ? "Ways" : "WaysWithoutCampaign");
        lobby.OnClickBack();
        EXPECT_FALSE(Seen("HowTo/Panel"));
    }
    // Opening another champion afterwards must not bring the window back.
    Look(2);
    EXPECT_FALSE(Seen("HowTo"));
}

TEST_F(Champions, TheIconsOfSkillsTellWhatTheyDo) {
    // This window hangs below the lobby and not below the champion panel, so Seen can't be used
    // for it.
    const engine::Object* skills = lobby.object->Find("Skills");
    const auto text = [skills](const char* path) { return skills->Find(path)->Get<engine::Label>()->text; };
    Look(3);
    stand.Run(0.5f);
    Pupil::Tap(Pupil::PixelOf(lobby.champPanel->object->Find("Side/Skill1")));
    Check("Skills");
    EXPECT_EQ(text("Scroll View/Title"), ZKHeroDataDefine::HeroName(3));
    // The second icon was tapped, yet the window also describes skill 4: it lists more than the
    // tapped one.
    EXPECT_EQ(text("Scroll View/List/Table/Slot4/Label - Desc"), ZKHeroDataDefine::HeroSkillDesc(3, 4));
    lobby.OnClickBack();
    EXPECT_FALSE(Entrance::IsThere(skills));

    Pupil::Tap(Pupil::PixelOf(lobby.champPanel->object->Find("Side/Equip/Slot0")));
    stand.Run(0.3f);
    // The rest is about two windows lying over each other and means nothing unless the list is
    // open.
    ASSERT_TRUE(lobby.itemListPopup->IsOpen());
    Pupil::Tap(Pupil::PixelOf(lobby.champPanel->object->Find("Side/Skill0")));
    Check("SkillsOverItems");
    lobby.OnClickBack();
    EXPECT_FALSE(Entrance::IsThere(skills));
    EXPECT_TRUE(lobby.itemListPopup->IsOpen()) << "it lay below";
}

TEST_F(Champions, TheBackKeyClosesTheInnermostFirst) {
    Look(2).OnClickIllustView();
    EXPECT_FALSE(lobby.topMenu->Visible());
    lobby.OnClickBack();
    EXPECT_FALSE(Seen("IllustView"));
    EXPECT_TRUE(lobby.topMenu->Visible());
    lobby.champPanel->OnClickStatePopup();
    lobby.OnClickBack();
    EXPECT_FALSE(lobby.champStatePopup->IsOpen());
    EXPECT_TRUE(lobby.champPanel->IsOpen());
    lobby.OnClickBack();
    EXPECT_TRUE(collection().IsOpen());
    lobby.OnClickBack();
    EXPECT_TRUE(lobby.mainPanel->IsOpen());

    lobby.LeftMenuChampClick();
    Look(2).OnClickIllustView();
    // Home leaves the picture without passing its back step, so the menu has to be restored on
    // this way as well.
    lobby.OnClickHome();
    EXPECT_TRUE(lobby.topMenu->Visible()) << "it comes back on every way out";
}

TEST_F(Champions, WearWhatIsOwnedAndAreOfferedTheRest) {
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    // The names checked below end in 0_0 for a look that isn't being viewed, 0_1 for one viewed
    // but not owned, and 1_0 for one viewed and owned.
    const auto sprite = [&](int i) {
        return lobby.champPanel->object->Find("Skin/SkinButton" + std::to_string(i))->Get<engine::Sprite>()->sprite;
    };
    Look(18);  // not his: even the first look is only looked at
    EXPECT_EQ(sprite(0), "Ui_button_skin0_1");
    EXPECT_FALSE(Seen("Skin/BuySkin"));

    Look(2).SelectSkinButton(1);
    EXPECT_EQ(sprite(0), "Ui_button_skin0_0");
    EXPECT_EQ(sprite(1), "Ui_button_skin0_1");
    EXPECT_TRUE(Seen("Skin/BuySkin"));
    // Looking at a skin that isn't owned must not put it on.
    EXPECT_EQ(skins.GetSelectedSkin(2), 0);
    Check("Offer");
    lobby.champPanel->OnClickIllustView();
    Check("Picture");
    lobby.OnClickBack();

    // Ownership is written in directly, in place of a purchase; the button is then pressed again,
    // and this time it dresses him.
    skins.skinInfoDic[2][1] = true;
    lobby.champPanel->SelectSkinButton(1);
    EXPECT_EQ(sprite(1), "Ui_button_skin1_0");
    EXPECT_FALSE(Seen("Skin/BuySkin"));
    EXPECT_EQ(skins.GetSelectedSkin(2), 1);
    lobby.OnClickBack();
    stand.Run(1.5f);
    EXPECT_EQ(Card(2).portrait->texture, ZKHeroDataDefine::HeroIllust(2, 1));
}

TEST_F(Champions, ValuesAreComparedWithTheChosenItem) {
    const auto worn = std::make_shared<ItemInfo>(), better = std::make_shared<ItemInfo>();
    for (const auto& item : {worn, better})
        item->type = ItemInfo::Equipment, item->code = 1101;  // a weapon
    worn->key = 9001;
    worn->status.SetLife(0, 50);
    better->key = 9002;
    better->status.SetAttackSpeed(0, 0.25f);
    me.Inven->InsertItem(worn);
    // The champion refers to his item by key, so the item has to be in the bag before the key can
    // lead to it.
    me.getChamp(3)->items[0] = worn->key;
    Look(3).OnClickStatePopup();
    stand.Run(0.1f);
    UILobbyChampState& state = *lobby.champStatePopup;
    const auto lines = [](const engine::Label& column) { return std::ranges::count(column.text, '\n'); };
    // The column still holds its line breaks, which keep it level with the other two.
    EXPECT_EQ(state.desc3->text.find_first_not_of('\n'), std::string::npos) << "nothing is chosen";

    // A row made by hand serves as the list's selection, so the list needn't be opened and the
    // better item needn't be in the bag.
    engine::Object* place = engine::Object::Make("Chosen", lobby.object);
    auto* row = place->Add<UILobbyItemInfoSlot>();
    row->item = better;
    lobby.itemListPopup->selectSlot = row;
    state.Refresh();
    stand.Run(0.1f);
    EXPECT_EQ(state.desc3->text.find("[FF0000]"), 0u) << "less life";
    // One bracket for each coloured value: life falls by 50 and attack speed rises by 0.25, and
    // unchanged values carry no colour.
    EXPECT_EQ(std::ranges::count(state.desc3->text, '['), 2);
    EXPECT_NE(state.desc3->text.find("[00FF00]"), std::string::npos) << "more attack speed";
    for (const auto& column : {state.desc2, state.desc3})
        EXPECT_EQ(lines(*column), lines(*state.desc1));
    Check("Values");
}
