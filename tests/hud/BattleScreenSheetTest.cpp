/*
 * Plays matches and stages and saves pictures of them for people to look at; the tests themselves
 * expect no more than that each picture could be taken. Without SHOTS they skip, so an ordinary
 * run spends no time here. The first test leads one screen through its states: it switches a part
 * on, takes a picture and switches the part off again, because all parts share that screen. The
 * other two let a match and three stage scenes run and take pictures on the way.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "ai/ZKComponent_AI.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/draw/Shot.h"
#include "engine/scene/Scene.h"
#include "hud/PlayedMatch.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/input/ZKCameraManager.h"
#include "match/DungeonManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"

/// Pictures of the battle screen in all that it can show, for looking at: SHOTS=folder, SIZE="2340 1080", LOCALE=1
/// to 5.
TEST(BattleScreenSheet, Match) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    int width = 1280, height = 720;
    // sscanf writes just the numbers it can read, so a text that doesn't parse keeps the defaults
    // and "800" changes the width alone.
    if (const char* size = std::getenv("SIZE")) std::sscanf(size, "%d %d", &width, &height);

    const char* locale = std::getenv("LOCALE");
    // Comes before the match is built, so its texts are made in the chosen language.
    if (locale) ZKLocalization::SetLanguage(static_cast<ZKLocalization::Locale>(std::atoi(locale)));
    PlayedMatch match({.champions = {2, 1, 3, 4, 5, 6}});
    match.app.SetSize(width, height);
    // Lets the match run for a moment before the shot, so that a change made just before is laid
    // out and drawn.
    const auto keep = [&](const std::string& name, float seconds = 0.1f) {
        match.Run(seconds);
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png", width, height));
    };
    ZKUIEvent_GamePlay& screen = *ZKScene_GamePlay::Singleton()->uiEvent;
    const ZKGameWorld& world = *ZKGameWorld::Singleton();
    ZKUnitEntity* enemy = world.EnemyInfo()->contHero[0];
    using Message = ZKUILabel_PlayMessage::Type;
    for (const char* online : {"Start", "InfoBar/Ping"})
        screen.GetBattleUI()->Find(online)->SetVisible(true);
    keep("01 Start", 1);
    screen.GetBattleUI()->Find("Start")->SetVisible(false);
    screen.playMessageView->PlayMessage(Message::SpawnMinion);
    keep("02 Minions", 3);

    match.hero->Inventory()->AddMoney(3000);
    screen.OpenFeatureUpgradePopup(0);
    keep("03 Upgrades");
    screen.CloseFeatureUpgradePopup();
    // Changes the champion's upgrades; the slots on the screen follow with UpdateFeatureSlot()
    // below.
    match.hero->Feature()->SetFeature(0, 1, 2);
    match.hero->Feature()->SetFeature(0, 2, 3);
    match.hero->Feature()->SetFeature(0, 3, 1);
    match.hero->Feature()->SetFeature(1, 1, 0);
    screen.UpdateFeatureSlot(0);
    screen.UpdateFeatureSlot(1);

    // Set before the message, because the banner chooses its text and sound when the message is
    // queued.
    match.hero->Achievement()->comboKill = 2;
    screen.playMessageView->PlayMessage(Message::ChampionKill, {match.hero, enemy});
    screen.playMessageView->PlayMessage(Message::TowerDestroyed, {enemy});
    keep("04 DoubleKill", 1);
    // Messages play one after the other, so the tower's banner needs this extra time to follow the
    // kill.
    keep("05 Tower", 1.5f);

    screen.battleInfoPanel->SetVisible(true);
    keep("06 ScoreBoard");
    screen.battleInfoPanel->SetVisible(false);
    screen.skillInfo->SetVisible(true);
    keep("07 Skills");
    screen.skillInfo->SetVisible(false);
    screen.SetRecallCounter(true);
    screen.SetRecallTime(7);
    screen.SetRecallTime(4.2f);
    keep("08 Recall");
    screen.SetRecallCounter(false);
    screen.SetRespawnCounter(true);
    // The first value after opening counts as the whole time and the second as the rest: 12.5 of
    // 20 fills the bar to 0.625.
    screen.SetRespawnCoolTimeValue(20);
    screen.SetRespawnCoolTimeValue(12.5f);
    screen.PingMiniMap(enemy, UIButtonPing::Upo);
    keep("09 Respawn");
    screen.SetRespawnCounter(false);
    screen.votePopup->StartVote(false);
    keep("10 Vote");
    screen.votePopup->object->SetVisible(false);
    // Back opens the options when nothing else is left to close, so the panels above have to be
    // hidden by now.
    screen.OnClickBack();
    keep("11 Options");
    screen.OnClickBack();
    // ShowResult() is a task that advances with the frames, here those of the two seconds that
    // keep() runs.
    engine::Start(ZKScene_GamePlay::Singleton(), screen.ShowResult(1));
    keep("12 Victory", 2);
}

/// The champion fights by itself.
TEST(BattleScreenSheet, Fight) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    PlayedMatch match({.champions = {2, 1, 3, 4, 5, 6}});
    match.hero->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    ZKGameMissionBase::ChooseLane(*match.hero);
    // The champion walks about on his own, so the camera has to follow to keep him in the
    // pictures.
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    for (const char* minute : {"1", "2", "3", "4"}) {
        // Adds a minute per round, which puts the pictures at 1, 2, 3 and 4 minutes.
        match.Run(60);
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/30 Minute" + minute + ".png"));
    }
}

TEST(BattleScreenSheet, Stages) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    for (const char* scene : {"Campaign", "Challenge", "Arena"}) {
        engine::App app{{.headless = true}};
        // The rooms, the account, the champions and the dungeon are in place before LoadScene(),
        // because the scene starts from them.
        RegisterRooms();
        TrialMatch{}.PrepareAccount();
        GameInfo::Singleton()->champs = {2, 5, 8, 3, 4};
        DungeonManager::Singleton()->SetDungeon(DungeonManager::FirstChallenge);
        engine::LoadScene(scene);
        // 240 frames of 1/60 second let the stage play for four seconds before the picture.
        for (int i = 0; i < 240; ++i)
            app.Frame(1.0f / 60);
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/20 " + scene + ".png"));
    }
}
