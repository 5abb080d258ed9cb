/*
 * Fills the arena account with wide values, then walks one lobby per language through the arena
 * and challenge panels and expects an empty report from LayoutFaults at each stop. The states
 * build on one another, so the order of the clicks matters, and some steps need ClosePanel first.
 * With SHOTS set in the environment, the same states are also saved as pictures.
 */
#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "lobby/LobbyStand.h"
#include "lobby/modes/UILobbyArena.h"
#include "lobby/modes/UILobbyChallengeMode.h"
#include "match/DungeonManager.h"
#include "support/LayoutFaults.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

/// What opens within the arena and the challenges, with all champions, long names and numbers, in the narrowest window.
TEST(ModeLayout, BoardsWithinThePanelsHoldLongNamesAndFullLists) {
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        LobbyStand stand(static_cast<ZKLocalization::Locale>(language));
        WebServerStand server;
        ArenaInfo& arena = *MyInfo::Singleton()->arena;
        MyInfo::Singleton()->user->nickname = "WWWWWWWW";
        arena.rank = arena.recode = 123456;
        arena.slot = 511;
        arena.count = 0;
        for (ArenaInfo::Opponent& opponent : arena.opponents) {
            opponent = {};
            opponent.usn = 7;
            opponent.level = 60;
            opponent.rank = 123455;
            opponent.icon = 3;
            opponent.name = "WWWWWWWWWWWW";
            opponent.setFormation("1:1,3:3,5:2021,7:14,9:9");
            opponent.power = 1234567;
        }
        ArenaInfo::History fight;
        fight.result = 1;
        fight.rank = 12345;
        fight.power = {1234567, 1234567};
        fight.level = 60;
        fight.team = {{{1, 2, 3, 4, 5}, {6, 7, 8, 9, 10}}};
        fight.name = "WWWWWWWWWWWW";
        // Twenty equal fights make the history a long list without describing more than one.
        arena.historyList.assign(20, fight);
        LobbyManager& lobby = stand.Enter();
        // Comes after Enter, so the lobby that is already open has to adapt to 4:3; the frames run
        // in look give it time for that.
        stand.app.SetSize(960, 720);

        // Measures the whole lobby rather than the panel just opened, so leftovers of an earlier
        // state count too. The language code in the name keeps the pictures of different languages
        // apart.
        const auto look = [&](const std::string& state) {
            MessageBox::Unlock();
            stand.Run(0.3f);
            const std::string name = state + "-" + ZKLocalization::LocaleCode();
            EXPECT_EQ(LayoutFaults(lobby.object), "") << name;
            if (const char* folder = std::getenv("SHOTS"))
                engine::Shot(std::string(folder) + "/" + name + ".png", 960, 720);
        };
        lobby.OnClickModeSelectArena();
        look("FullArena");
        UILobbyArena& screen = *lobby.arenaPanel;
        screen.OnClickSetFormation();
        look("FullDefence");
        screen.OpenBattlePopup();
        look("FullVersus");
        screen.ClosePanel(true);
        screen.OnClickHistory();
        look("FullPast");
        screen.ClosePanel(true);
        screen.OnClickHelp();
        look("FullRules");

        lobby.OnClickHome();
        lobby.OnClickModeSelectChallenge();
        UILobbyChallengeMode& challenge = *lobby.challengePanel;
        challenge.OpenSelectMode(1, 0);
        look("FullChallenge");
        // No click picks a dungeon here, so it is set by hand before the level popup opens.
        DungeonManager::Singleton()->SetDungeon(DungeonManager::FirstChallenge);
        challenge.OpenLevelPopup();
        look("FullLevel");
        challenge.OpenSelectChamp();
        look("FullTeam");
        challenge.ClosePanel(true);
        challenge.OnClickHelp();
        look("FullChallengeRules");
    }
}
