#include "lobby/modes/UILobbyCampaignMap.h"

#include <utility>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILevelUpPopup.h"
#include "match/DungeonManager.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// The campaign's map before a player who has come so far, with so many stars from every boss.
struct CampaignStand : LobbyStand {
    explicit CampaignStand(int won = 0, int stars = 3, ZKLocalization::Locale language = ZKLocalization::English)
        : LobbyStand(language) {
        // Drops the progress of the test before. The stages won are then entered before the lobby
        // opens. With won 5 and stars 2, stages 0 to 4 are won and stage 2, the only boss among
        // them, gets 2 stars.
        DungeonManager::Dispose();
        dungeons = DungeonManager::Singleton();
        dungeons->UpdateMaxStage(won);
        for (int i = 0; i < won; ++i)
            if (StageAt(i).isBoss) StageAt(i).clear[0] = stars;
        ZKGlobalData::Singleton()->isStartedFromIntro = true;  // else the match would choose its own team
        me.energy = 500;
        lobby = &Enter();
        // From here on Sent counts only what the test itself sets off.
        server.web.requestList.clear();  // what the lobby asks for when it opens
        map = lobby->campaignPanel;
        lobby->OnClickModeSelectCampaign();
        Run(0.3f);
    }
    // Index 20, for example, is stage 5 of dungeon 1.
    StageData& StageAt(int index) const {
        return dungeons->getDungeon(index / 15)->stageList[static_cast<size_t>(index % 15)];
    }
    Object* Part(const std::string& path) const { return map->object->Find(path); }
    bool Sees(const std::string& path) const { return Part(path)->Shown(); }
    std::string Says(const std::string& path) const { return Part(path)->Get<engine::Label>()->text; }
    Object* Anchor(int stage) const {  // from 0
        // Areas and stages are numbered from 1 in the layout: stage 17 gives area 2 and the path
        // WorldMap/Area2/203.
        const int area = stage / 15 + 1;
        return Part("WorldMap/Area" + engine::ToText(area) + "/" + engine::ToText(area * 100 + stage % 15 + 1));
    }
    bool IsLocked(int stage) const { return Anchor(stage)->Child(0)->Find("Lock")->Visible(); }
    void Press(const std::string& path) {
        EXPECT_TRUE(PressPart(Part(path))) << path;
        Run(0.3f);
    }
    void Tap(int stage) {
        EXPECT_TRUE(PressPart(Anchor(stage)->Child(0))) << stage;
        Run(0.3f);
    }
    void Elite() { Press("Navigator/LevelButton/Elite"); }
    void Look(const std::string& name) {
        // Checks the layout as well as keeping a picture. The language code in the name keeps the
        // languages from overwriting each other.
        EXPECT_EQ(LayoutFaults(lobby->object), "") << name;
        Keep("Campaign-" + name + "-" + ZKLocalization::LocaleCode());
    }
    /// What the open box says, which is then closed; empty without one.
    std::string Refusal() {
        const MessageBox* box = MessageBox::Current();
        if (!box) return "";
        // Copied before the box closes. As the box is gone afterwards, a second call returns an
        // empty text unless another one has opened.
        const std::string text = box->descLabel->text;
        MessageBox::Close();
        Run(0.1f);
        return text;
    }
    std::string Text(const char* key) const { return ZKLocalization::getString(key); }
    size_t Sent() const { return server.web.requestList.size(); }
    void Answer(const char* text) {
        // Takes the oldest request, so one must be waiting. The response is put in place before
        // the state tells the game that it has arrived.
        const auto packet = server.web.requestList.front();
        packet->response = *engine::Json::Parse(text);
        packet->state = 1;
        Run(0.1f);
    }

    // Members are set up before the constructor's body, so the server is there when the body
    // enters the lobby.
    WebServerStand server;
    MyInfo& me = *MyInfo::Singleton();
    DungeonManager* dungeons = nullptr;
    LobbyManager* lobby = nullptr;
    UILobbyCampaignMap* map = nullptr;
};

}  // namespace

TEST(CampaignMap, ShowsTheWayThroughTheAreas) {
    {
        // Kept in a scope of its own, so that it is gone before the next stand fills the same
        // singletons.
        CampaignStand stand;
        EXPECT_EQ(stand.map->lastStage, 0);
        EXPECT_TRUE(stand.Anchor(0)->Find("GuideArrow"));
        EXPECT_FALSE(stand.IsLocked(0));
        EXPECT_TRUE(stand.IsLocked(1));
        EXPECT_FALSE(stand.Sees("Navigator/Prev"));
        EXPECT_TRUE(stand.Sees("Navigator/Next"));
        stand.Look("New");
        // A locked stage can be pressed but opens nothing.
        stand.Tap(1);
        EXPECT_FALSE(stand.Sees("StageInfo"));
        stand.Tap(0);
        EXPECT_FALSE(stand.Sees("StageInfo/StageInfo/ClearRate"));  // stars come from bosses
        stand.Look("NoBoss");
        stand.lobby->OnClickBack();
        stand.Run(0.2f);
        stand.Elite();  // not yet
        EXPECT_EQ(stand.map->level, 0);
        // Two clicks move the map by one area only, as the second comes during the move. After
        // five rounds it stands at the sixth and last area.
        for (int area = 1; area < 6; ++area) {
            stand.map->OnClickNext();
            stand.map->OnClickNext();  // ignored while it moves
            stand.Run(0.6f);
            EXPECT_EQ(stand.map->CurArea(), area);
            stand.Look("Area" + engine::ToText(area + 1));
        }
        EXPECT_FALSE(stand.Sees("Navigator/Next"));
        stand.map->OnClickPrev();
        // Prev has just set off for the fifth area. The change of level overrides that move, and
        // the map settles at the area of the next stage to play, here the first.
        stand.map->OnChangeLevel(stand.Part("Navigator/LevelButton/Normal"));  // ends the way there
        stand.Run(0.6f);
        EXPECT_EQ(stand.map->CurArea(), 0);
    }
    CampaignStand done(90);
    // All 90 stages are won, so lastStage is one past the last index, 89. There is no next stage
    // to point an arrow at, and the map falls back to the first area.
    EXPECT_EQ(done.map->lastStage, 90);
    EXPECT_EQ(done.map->CurArea(), 0);
    EXPECT_FALSE(done.Sees("WorldMap/GuideArrow"));
    done.Elite();
    EXPECT_EQ(done.map->lastStage, 2);  // the first boss
}

TEST(CampaignMap, EliteStagesFollowTheNormalOnes) {
    CampaignStand stand(20, 2);
    // The first area's 15 stages and five of the second are won, so the next is index 20, in area
    // 20 / 15 = 1.
    EXPECT_EQ(stand.map->lastStage, 20);
    EXPECT_EQ(stand.map->CurArea(), 1);
    stand.Look("Second");
    stand.Tap(18);  // won for good
    EXPECT_FALSE(stand.Sees("StageInfo"));
    stand.Elite();
    EXPECT_EQ(stand.map->lastStage, 2);
    EXPECT_EQ(stand.map->CurArea(), 0);
    // Only bosses take part on the elite level. Boss 2 is open, boss 5 waits for it, and stage 3
    // has no lock because it is no boss.
    EXPECT_FALSE(stand.IsLocked(2));
    EXPECT_TRUE(stand.IsLocked(5));
    EXPECT_FALSE(stand.IsLocked(3));
    EXPECT_FALSE(stand.Sees("Navigator/Next"));
    stand.Look("Elite");
    stand.Press("Navigator/LevelButton/Normal");
    EXPECT_TRUE(stand.IsLocked(30));
    EXPECT_EQ(stand.Anchor(30)->Child(0)->Find("Sprite")->Get<engine::Sprite>()->sprite, "map_stage");
    stand.Elite();
    // The first area's bosses are 2, 5, 8, 11 and 14; clear[1] holds their elite stars, clear[0]
    // the normal ones.
    for (int boss = 2; boss < 15; boss += 3)
        stand.StageAt(boss).clear[1] = 3;
    // Pressed again so that the map takes in the stars just set. The next boss would be 17, but
    // the normal level of its area is won only up to stage 19.
    stand.Elite();
    EXPECT_EQ(stand.map->lastStage, 14);  // the second area isn't won through
    EXPECT_TRUE(stand.IsLocked(17));
}

TEST(CampaignMap, LeadsFromAStageIntoBattle) {
    // Settings outlast a test, so a team saved earlier must go first.
    for (int slot : {0, 1, 2})
        engine::Settings::Delete("CampaignChamp" + engine::ToText(slot));
    CampaignStand stand(5);
    // The team popup reads these when it opens. Champion 21 drops out, 5 moves up into his slot,
    // and the free last slot is filled with 1, which makes {2, 5, 1}. The result is saved again,
    // so slot 1 then holds 5.
    engine::Settings::SetInt("CampaignChamp0", 2);
    engine::Settings::SetInt("CampaignChamp1", 21);  // not his
    engine::Settings::SetInt("CampaignChamp2", 5);
    stand.Tap(5);
    EXPECT_EQ(stand.Says("StageInfo/StageInfo/Energy/Label"), engine::ToText(stand.StageAt(5).energy));
    EXPECT_FALSE(stand.Sees("StageInfo/StageInfo/ChancesLeft"));
    stand.Look("Stage");
    stand.me.energy = 1;
    stand.Press("StageInfo/ReadyButton");
    EXPECT_NE(stand.Refusal(), "");  // offers energy
    // The energy is still 1, yet the box is now about the bag: room in the bag is checked before
    // energy.
    const int room = std::exchange(stand.me.Inven->maxSize, 0);
    stand.Press("StageInfo/ReadyButton");
    EXPECT_EQ(stand.Refusal(), stand.Text("help28"));  // leads to the bag
    stand.me.Inven->maxSize = room;
    EXPECT_FALSE(stand.Sees("SelectChamp"));
    stand.me.energy = 50;
    stand.Press("StageInfo/ReadyButton");
    EXPECT_EQ(stand.map->curChamps.team, (std::vector<uint32_t>{2, 5, 1})) << "none stays free";
    EXPECT_EQ(engine::Settings::Int("CampaignChamp1"), 5);
    stand.Look("Team");

    // Pressing a champion in the team takes him out. With the first slot empty the start is
    // refused outright, whereas an empty third slot only brings up a question.
    stand.Press("SelectChamp/TeamInfo/Champ0");
    stand.Press("SelectChamp/StartButton");
    EXPECT_EQ(stand.Refusal(), stand.Text("PlzSelHero"));
    stand.Press("SelectChamp/ChampList/ScrollView/Table/3");
    EXPECT_EQ(stand.map->curChamps.team, (std::vector<uint32_t>{3, 5, 1}));
    stand.Press("SelectChamp/TeamInfo/Champ2");
    stand.Press("SelectChamp/StartButton");
    EXPECT_EQ(MessageBox::Current()->descLabel->text, stand.Text("PlzCheckHeroCnt"));
    EXPECT_EQ(stand.Sent(), 0u);
    // The second button goes on with the smaller team. Until then nothing has been sent.
    MessageBox::Current()->OnClickButton2();
    stand.Run(0.1f);
    ASSERT_EQ(stand.Sent(), 1u);
    // The lock keeps the player from pressing anything else until the reply is there.
    EXPECT_TRUE(MessageBox::IsLock());
    // A code other than 200 is shown as it came, and the team popup stays open for another try.
    stand.Answer(R"({"code": 57})");
    EXPECT_EQ(stand.Refusal(), "code : 57");
    EXPECT_TRUE(stand.Sees("SelectChamp"));

    stand.Press("SelectChamp/ChampList/ScrollView/Table/1");
    stand.Press("SelectChamp/StartButton");  // a full team asks nothing
    stand.Answer(R"({"code": 200, "gameid": "7"})");
    EXPECT_EQ(GameInfo::Singleton()->mode, GameInfo::Mode::Campaign);
    EXPECT_EQ(GameInfo::Singleton()->champs[2], 1u);
    // The lobby is gone once the match begins, so the stand's lobby and map must not be touched
    // after this.
    EXPECT_FALSE(LobbyManager::Singleton());
}

TEST(CampaignMap, ARetryLeadsToTheTeamAtOnce) {
    CampaignStand stand(3);
    // The stand has already opened the map. Going home first lets the retry be seen from a fresh
    // opening.
    stand.lobby->OnClickHome();
    stand.dungeons->SetStage(2);
    for (const int energy : {0, 50}) {
        stand.dungeons->SetIsRetry(true);
        stand.me.energy = energy;
        stand.lobby->OnClickModeSelectCampaign();
        stand.Run(0.3f);
        EXPECT_EQ(stand.Sees("SelectChamp"), energy > 0);
        // Refusal also closes the box, so the second round starts without one.
        EXPECT_EQ(stand.Refusal() != "", energy == 0);
        // The retry is used up even when the energy was too low, so a later visit to the map opens
        // as usual.
        EXPECT_FALSE(stand.dungeons->IsRetry());
        stand.lobby->OnClickHome();
    }
}

TEST(CampaignMap, EliteChancesCanBeBought) {
    CampaignStand stand(15);
    stand.Elite();
    StageData& stage = stand.StageAt(2);
    stage.restCount = 0;
    stand.Tap(2);
    // An elite stage costs twice the energy of the normal one.
    EXPECT_EQ(stand.Says("StageInfo/StageInfo/Energy/Label"), engine::ToText(2 * stage.energy));
    EXPECT_EQ(stand.Says("StageInfo/StageInfo/ChancesLeft/Label"), "0/3");
    stand.Look("NoChances");
    stand.Press("StageInfo/ReadyButton");
    EXPECT_EQ(stand.Refusal(), stand.Text("NoChances"));
    const int allowed = stand.me.getVipBenefit(MyInfo::Campaign);
    // One more than allowed and not just as many, so a check for equality alone would let it
    // through.
    stage.initCount = allowed + 1;  // his VIP level was higher
    stand.Press("StageInfo/StageInfo/ChancesLeft/BuyButton");
    EXPECT_EQ(stand.Refusal(), stand.Text("BuyCampaignChances2"));
    stage.initCount = 0;
    stand.me.vip = 10;
    stand.me.ruby = 20;
    stand.Press("StageInfo/StageInfo/ChancesLeft/BuyButton");
    MessageBox::Current()->OnClickButton3();
    stand.Run(0.1f);
    ASSERT_EQ(stand.Sent(), 1u);
    // The counts shown afterwards come from the reply: rest gives the chances left, and with all 3
    // back the button for buying disappears.
    stand.Answer(R"({"code": 200, "rest": 3, "init": 1})");
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_EQ(stand.Says("StageInfo/StageInfo/ChancesLeft/Label"), "3/3");
    EXPECT_FALSE(stand.Sees("StageInfo/StageInfo/ChancesLeft/BuyButton"));
}

TEST(CampaignMap, SweepsOnlyWhatWasBeatenWell) {
    CampaignStand stand(5, 2);
    StageData& stage = stand.StageAt(2);
    stand.me.vip = 3;
    stand.Tap(2);
    EXPECT_TRUE(stand.Sees("StageInfo/Sweep/1/ButtonSweep1/Lock"));
    stand.Press("StageInfo/Sweep/1/ButtonSweep1");
    EXPECT_EQ(stand.Refusal(), stand.Text("Clear3Star"));
    stage.clear[0] = 3;
    // Opened again because the third star was set behind the popup's back. One sweep is now free,
    // while ten still wait for the VIP level.
    stand.map->OpenStageInfo();
    EXPECT_FALSE(stand.Sees("StageInfo/Sweep/1/ButtonSweep1/Lock"));
    EXPECT_TRUE(stand.Sees("StageInfo/Sweep/10/ButtonSweep10/Lock"));
    stand.Press("StageInfo/Sweep/10/ButtonSweep10");
    EXPECT_EQ(stand.Refusal(), engine::Format(stand.Text("help29"), 4));
    // Each step from here mends only the last refusal, which brings out the order of the checks:
    // VIP level 4, then ten tickets, then ten times the stage's energy. One ticket or one point of
    // energy too few is refused, and nothing is sent until all three are met.
    stand.me.vip = 4;
    stand.me.Inven->FindItem(ItemInfo::Ticket)->count = 9;
    stand.Press("StageInfo/Sweep/10/ButtonSweep10");
    EXPECT_EQ(stand.Refusal(), stand.Text("shop5"));
    stand.me.Inven->FindItem(ItemInfo::Ticket)->count = 10;
    stand.me.energy = 10 * stage.energy - 1;
    stand.Press("StageInfo/Sweep/10/ButtonSweep10");
    EXPECT_NE(stand.Refusal(), "");
    EXPECT_EQ(stand.Sent(), 0u);
    stand.me.energy = 10 * stage.energy;
    stand.Press("StageInfo/Sweep/10/ButtonSweep10");
    ASSERT_EQ(stand.Sent(), 1u);
    const auto item = [](int id, int code, int count) {
        return engine::Format(R"({"itemid": {0}, "relicid": {1}, "cnt": {2}, "lv": 1, "exp": 0, "state": 0, "belong": 0,
            "gm": 0, "p1": 0, "p2": 0, "p3": 0, "p1v": 0, "p2v": 0, "p3v": 0})",
                              id, code, count);
    };
    // The reply has three drops, the middle one empty. The 3000 coins are shared among them, so a
    // slot shows 1,000.
    stand.Answer((R"({"code": 200, "coin": 3000, "exp": 600, "lvup": "N", "drop": [{"champ": 3, "relic": [)" +
                  item(1, 1, 90) + "," + item(777, 7101, 1) + "," + item(778, 1101, 1) +
                  R"(]}, {"champ": 0, "relic": []}, {"champ": 4, "relic": []}]})")
                     .c_str());
    EXPECT_TRUE(stand.map->isSweepProgress);
    stand.server.web.requestList.clear();  // the goblin's goods
    // While the results are still being shown, neither the back key nor the button closes them.
    stand.lobby->OnClickBack();
    stand.Press("SweepResult/OKButton");
    EXPECT_TRUE(stand.Sees("SweepResult"));
    stand.Run(1.5f);
    stand.Look("Sweeping");
    // Long enough for the last slot to appear, which ends the progress and frees the button.
    stand.Run(6);
    EXPECT_FALSE(stand.map->isSweepProgress);
    stand.Look("Swept");
    EXPECT_EQ(stand.Says("SweepResult/List/ScrollView/Table/SweepResultSlot/DefaultReward/gold"), "1,000");
    stand.Press("SweepResult/OKButton");
    EXPECT_FALSE(stand.Sees("SweepResult"));
    EXPECT_TRUE(stand.Sees("StageInfo"));

    stand.map->OpenSweepResult();
    stand.Run(8);
    // Both values are changed while the results are open. Closing them must bring the ticket label
    // up to date and open the level-up popup.
    stand.me.Inven->FindItem(ItemInfo::Ticket)->count = 3;
    GameInfo::Singleton()->result.isLevelup = true;
    stand.lobby->OnClickBack();  // does as the button
    stand.Run(0.3f);
    EXPECT_FALSE(stand.Sees("SweepResult"));
    EXPECT_EQ(stand.Says("StageInfo/Sweep/Ticket/Label"), "3");
    EXPECT_TRUE(UILevelUpPopup::IsOpen());

    stand.map->OpenSweepResult();
    EXPECT_TRUE(stand.map->isSweepProgress);
    // Leaves in the middle of the progress, which would otherwise still block the keys.
    stand.lobby->OnClickHome();
    stand.Run(0.5f);
    EXPECT_FALSE(stand.map->isSweepProgress) << "the home button leaves nothing locked";
}

TEST(CampaignMap, TheBackKeyClosesOnePopupAfterTheOther) {
    CampaignStand stand(2);
    stand.Tap(2);
    stand.Press("StageInfo/ReadyButton");
    // The team popup lies over the stage's, so it has to close first. Only with both gone does the
    // back key leave the map for the main panel.
    for (const char* popup : {"SelectChamp", "StageInfo"}) {
        EXPECT_TRUE(stand.Sees(popup));
        stand.lobby->OnClickBack();
        stand.Run(0.2f);
        EXPECT_FALSE(stand.Sees(popup));
    }
    EXPECT_TRUE(stand.map->IsOpen());
    stand.lobby->OnClickBack();
    EXPECT_TRUE(stand.lobby->mainPanel->IsOpen());
}

TEST(CampaignMap, AsksOnceForTheGoblin) {
    CampaignStand stand;
    CampaignState::Singleton()->goblinCheck = true;
    // One short of the ten completed stages at which the server is asked.
    GameInfo::Singleton()->campainCompleteCount = 9;
    stand.Run(0.1f);
    EXPECT_EQ(stand.Sent(), 0u);
    GameInfo::Singleton()->campainCompleteCount = 10;
    // The tenth is reached while a box is open. The request and its lock have to wait, or they
    // would replace a message the player has not yet read.
    MessageBox::Create("Notice", "Notice", "", MessageBox::MB_OK);
    stand.Run(0.1f);
    EXPECT_FALSE(MessageBox::IsLock()) << "an open box stays";
    MessageBox::Close();
    // Many frames pass here with the count still at 10, yet only one request goes out.
    stand.Run(0.3f);
    EXPECT_EQ(stand.Sent(), 1u);
    EXPECT_TRUE(MessageBox::IsLock());
}

/// The popups in every language, for the longest texts.
TEST(CampaignMap, PopupsFitInAllLanguages) {
    // Counts through the enumerators as numbers, so the languages must follow one another without
    // gaps between these two.
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        CampaignStand stand(15, 3, static_cast<ZKLocalization::Locale>(language));
        stand.Elite();
        stand.StageAt(2).restCount = 2;
        // Four to three leaves less width for the texts than a wide screen. The size changes after
        // the map has opened, so the popups open into the new shape.
        stand.app.SetSize(960, 720);
        stand.Tap(2);
        stand.Look("Elite960");
        stand.Press("StageInfo/ReadyButton");
        stand.Look("Team960");
    }
}
