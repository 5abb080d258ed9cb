/*
 * Plays the arena in the lobby: choosing a rival, arranging teams, fighting, and what the player
 * sees when something is refused. Open() leads to the panel, Click() taps objects by their path,
 * and Team() and Said() read back the formation and the message. ArenaInfo in MyInfo is the state
 * that the panel and the tests share; some tests change it, or the server's database, by hand to
 * reach a rare situation.
 */
#include "LobbyGuest.h"

#include <algorithm>
#include <cstdlib>

#include "account/AdmobManager.h"
#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/system/Settings.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "lobby/ArenaResult.h"
#include "lobby/modes/UILobbyArena.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "ui/MessageBox.h"

namespace {

struct ArenaScreen : LobbyGuest {
    ArenaScreen() {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        account.level = 20;
        account.ruby = 1000;
        // Saved before Become() takes the account over. Level 15 is what the rivals on offer are
        // measured against, and having just 1 to 7 makes champion 9 a stranger in the attack team
        // stored below.
        for (uint32_t id = 1; id <= 7; ++id) {
            Champion champion{.usn = account.usn, .id = id, .grade = 2, .level = 15};
            server.database.Save(champion);
        }
        Become();
    }
    UILobbyArena& Open() {
        LobbyManager& lobby = Enter();
        lobby.OnClickModeSelectArena();
        Run(0.5f);
        return *lobby.arenaPanel;
    }
    static std::string Team(int row) { return MyInfo::Singleton()->arena->getFormation(row); }
    static std::string Said() { return MessageBox::Current() ? MessageBox::Current()->descLabel->text : ""; }
};

}  // namespace

TEST_F(ArenaScreen, LeadsFromTheLobbyIntoAFightAndBack) {
    Open();
    // This reference is used again after the battle, so it relies on the arena data outliving the
    // change from lobby to fight and back.
    const ArenaInfo& arena = *MyInfo::Singleton()->arena;
    EXPECT_EQ(Team(ArenaInfo::Defence), "2:1,5:2,8:3");
    EXPECT_EQ(Team(ArenaInfo::Attack), "2:1,5:2,8:3");
    for (const ArenaInfo::Opponent& opponent : arena.opponents)
        EXPECT_NE(opponent.usn, 0u);
    EXPECT_TRUE(std::ranges::any_of(arena.opponents, [](const ArenaInfo::Opponent& opponent) {
        return std::abs(opponent.level - 15) <= 2;
    })) << "somebody like his champions";
    Look("Arena");
    Click("Arena/Opponents/2");
    EXPECT_EQ(arena.index, 1);
    EXPECT_GT(arena.opponents[1].power, 0);
    Look("ArenaVersus");
    Click("Arena/Formation/Board/Battle");
    // A full count is 3, and starting the battle has used one.
    EXPECT_EQ(arena.count, 2);
    for (int i = 0; i < 200 && !ZKScene_GamePlay::Singleton(); ++i)
        Run(0.05f);
    ASSERT_TRUE(ZKScene_GamePlay::Singleton());
    // Asks the server's row and not the fixture's account, which is a copy from before the fight;
    // so the result must have arrived there.
    const auto isOver = [this] { return server.database.Find<Account>(account.usn)->colosseum > 0; };
    for (int second = 0; second < 110 && !isOver(); ++second)
        Run(1);
    EXPECT_TRUE(isOver());

    Run(15);  // the board is complete
    ZKScene_GamePlay::Screen()->resultUI->Get<ArenaResult>()->OnClickNext();
    Run(1);
    ASSERT_TRUE(LobbyManager::Singleton());
    EXPECT_TRUE(LobbyManager::Singleton()->arenaPanel->IsOpen());
    Click("Arena/Past");
    Look("ArenaPast");
    EXPECT_EQ(arena.historyList.size(), 1u);
    LobbyManager::Singleton()->OnClickBack();
    LobbyManager::Singleton()->OnClickBack();
    EXPECT_TRUE(LobbyManager::Singleton()->mainPanel->IsOpen());
}

TEST_F(ArenaScreen, TeamsAreMadeOfOwnChampionsOnOpenPlaces) {
    // The stored attack team has the player's number in its key, so the client gets the number,
    // and the setting its text, before the arena opens.
    MyInfo::Singleton()->user->usn = account.usn;
    engine::Settings::SetText("AttackFomation" + guest.usn, "1:4,2:9,5:4,8:4");  // closed, not his, twice
    UILobbyArena& screen = Open();
    ArenaInfo& arena = *MyInfo::Singleton()->arena;
    EXPECT_EQ(Team(ArenaInfo::Attack), "5:4");
    const std::string champs = "Arena/Formation/Board/Champs/View/List/", blue = "Arena/Formation/Board/Blue/";

    Click("Arena/Own/Set");
    EXPECT_EQ(screen.selectSlot, 2);
    Look("ArenaDefence");
    // The taps build on one another, starting with place 2 selected. Champion 3 already stands on
    // 8, so nothing changes; 4 replaces 1 on place 2; tapping place 5 empties and selects it;
    // champion 5 fills it and, tapped again, leaves it; then 1, free since the second tap, moves
    // in.
    const struct {
        std::string tapped;
        const char* team;
    } taps[] = {
        {champs + "3", "2:1,5:2,8:3"},  // stands elsewhere
        {champs + "4", "2:4,5:2,8:3"},  // in his place
        {blue + "5", "2:4,8:3"},       {champs + "5", "2:4,5:5,8:3"},
        {champs + "5", "2:4,8:3"},     {champs + "1", "2:4,5:1,8:3"},
    };
    for (const auto& tap : taps) {
        Click(tap.tapped);
        EXPECT_EQ(Team(ArenaInfo::Defence), tap.team) << tap.tapped;
    }
    LobbyManager::Singleton()->OnClickBack();
    EXPECT_EQ(Team(ArenaInfo::Defence), "2:1,5:2,8:3") << "not saved";

    Click("Arena/Own/Set");
    Click(blue + "6");
    // Place 6 is still closed, so a tap offers it for sale; it costs 300 of the 1000 rubies.
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_BUY);
    MessageBox::Current()->OnClickButton3();
    Run(0.3f);
    EXPECT_EQ(screen.selectSlot, 6);
    EXPECT_EQ(MyInfo::Singleton()->ruby, 700);
    Click(champs + "7");
    refusal = 500;
    Click("Arena/Formation/Board/Save");
    EXPECT_EQ(Team(ArenaInfo::Defence), "2:1,5:2,8:3") << "the server keeps the old one";
    EXPECT_TRUE(MessageBox::Current()) << "and the player is told";
    MessageBox::Close();
    refusal = 0;
    Click("Arena/Own/Set");
    // The place stays bought although the team was refused, so this time the tap selects it
    // without a purchase.
    Click(blue + "6");
    Click(champs + "7");
    Click("Arena/Formation/Board/Save");
    EXPECT_EQ(guest.Ask("colosseum_myinfo")["slot"].Text(), "2:1,5:2,6:7,8:3");

    arena.slot = 511;
    Click("Arena/Opponents/1");
    Click("Arena/Formation/Board/Setting");
    // Champion 4 already stands on place 5, so place 4 is given champion 5 instead. That makes
    // five: 1:1, 2:2, 3:3, 4:5 and 5:4. The tap on place 6 is then ignored and 4 stays selected,
    // so champion 6 lands there and replaces 5, which gives 4:6.
    for (const char* slot : {"1", "2", "3", "4", "6"}) {
        Click(blue + slot);
        Click(champs + std::to_string(std::atoi(slot) == 4 ? 5 : std::atoi(slot)));
    }
    EXPECT_EQ(Team(ArenaInfo::Attack), "1:1,2:2,3:3,4:6,5:4");
    EXPECT_EQ(screen.selectSlot, 4) << "a sixth place can't be chosen";
    Look("ArenaAttack");
    screen.OnClickClosePopup();
    EXPECT_EQ(Team(ArenaInfo::Attack), "5:4");
    EXPECT_EQ(screen.mode, UILobbyArena::Versus);
}

TEST_F(ArenaScreen, AFailedQuestionIsAskedAgainAndTheHomeButtonKeepsTheDefence) {
    LobbyManager& lobby = Enter();
    refusal = 500;
    lobby.OnClickModeSelectArena();
    Run(0.3f);
    MessageBox::Close();
    EXPECT_TRUE(lobby.arenaPanel->nobody->Visible());
    refusal = 0;
    // Leaving and coming in again is what repeats the question; the panel doesn't stay with the
    // empty list.
    lobby.OnClickHome();
    lobby.OnClickModeSelectArena();
    Run(0.5f);
    EXPECT_TRUE(lobby.arenaPanel->opponents->Visible());
    Click("Arena/Own/Set");
    Click("Arena/Formation/Board/Blue/5");
    EXPECT_EQ(Team(ArenaInfo::Defence), "2:1,8:3");
    lobby.OnClickHome();
    EXPECT_EQ(Team(ArenaInfo::Defence), "2:1,5:2,8:3");
}

TEST_F(ArenaScreen, EveryRefusalIsSaidAndLeavesAWay) {
    UILobbyArena& screen = Open();
    ArenaInfo& arena = *MyInfo::Singleton()->arena;
    Click("Arena/Opponents/1");
    const ArenaInfo::Formation met = arena.getOpponent().formation;
    // Changes what the client believes, which has the same effect as a rival who has rearranged
    // his team: the two sides no longer agree. The copy in met is put back afterwards, so that the
    // next failure comes from the refusal alone.
    arena.getOpponent().formation = {0, 5};  // has changed since
    Click("Arena/Formation/Board/Battle");
    EXPECT_EQ(Said(), ZKLocalization::getString("Arena30"));
    MessageBox::Close();
    arena.getOpponent().formation = met;
    refusal = 500;
    Click("Arena/Formation/Board/Battle");
    EXPECT_TRUE(MessageBox::Current() && !MessageBox::IsLock());
    MessageBox::Close();
    refusal = 0;
    LobbyManager::Singleton()->OnClickBack();

    // Read afresh because the server has written to this row since the fixture saved it; saving
    // the old copy would undo that.
    account = *server.database.Find<Account>(account.usn);
    account.arenaLeft = 0;
    server.database.Save(account);
    // The client keeps its own count, so it is emptied along with the server's.
    arena.count = 0;
    screen.Refresh();
    Run(0.1f);
    Click("Arena/Opponents/1");
    EXPECT_FALSE(screen.formationPopup->Visible());
    Look("ArenaNoFights");
    NetworkManager::Singleton()->webServer->ArenaInit();  // the advert was watched
    Run(0.2f);
    EXPECT_EQ(arena.count, 3);
    EXPECT_FALSE(screen.chargeButton->Visible());

    Run(31);
    Click("Arena/Refresh");
    EXPECT_FALSE(screen.refreshButton->Visible());
}
