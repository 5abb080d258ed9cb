/*
 * Stages parts of the battle interface and whole fights, and writes pictures of them as PNG files
 * for a person to judge. The four tests read the target folder from SHOTS and skip themselves when
 * it is unset, so an ordinary run draws nothing here. A test builds its scene, changes it through
 * the same calls the game makes, lets frames pass so that the change reaches the screen, and then
 * calls engine::Shot. What they assert is that the scene came up and that Shot reports success,
 * not how the picture looks.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/draw/Shot.h"
#include "hud/BattleScreen.h"
#include "hud/PlayedMatch.h"
#include "hud/battle/UIButtonAttack.h"
#include "hud/battle/UIButtonPassive.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/input/ZKCameraManager.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"

/// Pictures of the popups, for looking at: SHOTS=folder.
TEST(BattleSheet, Popups) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    BattleScreen battle;
    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    // Draws a frame before the shot, so that whatever the test has just changed is in the picture.
    const auto keep = [&](const std::string& name) {
        battle.screen.Frame();
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png"));
    };

    battle.hero->Inventory()->SetMoneyReal(600);
    auto* upgrades = battle.Open<UIFeaturePopup>("UpgradePopup");
    // The last argument, 1, 3 or 4, is also the number in the picture's name.
    upgrades->OpenWithInitList(0, -1, 1);
    upgrades->OnClickList(1);
    keep("Upgrades1");
    upgrades->OpenWithInitList(0, 1, 3);
    keep("Upgrades3");
    upgrades->OpenWithInitList(0, 1, 4);
    keep("Upgrades4");
    // The popups share one screen, so this one is closed before the next opens; the options are
    // hidden below for the same reason.
    upgrades->ClosePopup();

    auto* options = battle.Open<UIOptionPopup>("OptionPopup");
    keep("Options");
    options->object->SetVisible(false);

    auto* vote = battle.Open<UIVotePopup>("VotePopup");
    // One popup goes through a whole vote, so the order counts: two others vote first, then the
    // player's own yes leads to the second picture, and the third builds on both.
    vote->StartVote(false);
    vote->Vote(1, true);
    vote->Vote(2, false);
    keep("Vote");
    vote->OnClickYes();
    keep("VoteMini");
    vote->TellOthersGiveUp();
    keep("VoteOthers");
}

/// The buttons around a real champion.
TEST(BattleSheet, Buttons) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    engine::App app{{.headless = true}};
    RegisterRooms();
    TrialMatch{}.Open();
    // The scene is tested before its champion, as neither need exist in the first frames after
    // Open().
    const auto isReady = [] { return ZKScene_GamePlay::Singleton() && ZKScene_GamePlay::Singleton()->myCharacter; };
    // Waits for at most 1000 frames of 0.033 s, about 33 s of game time. The assertion below then
    // ends the test rather than let it go on without a champion.
    for (int i = 0; i < 1000 && !isReady(); ++i)
        app.Frame(0.033f);
    ASSERT_TRUE(isReady());
    // About two more seconds, so that the pictures show a match under way rather than its first
    // frame.
    for (int i = 0; i < 60; ++i)
        app.Frame(0.033f);
    Screen screen{app};
    // The name is both the prefab's file and what Find looks for later; the place is local to the
    // screen's root.
    constexpr struct {
        const char* name;
        engine::Vector2 place;
    } parts[] = {{"SkillButton", {60, -260}},   {"FinalSkillButton", {170, -260}}, {"PassiveButton", {260, -260}},
                 {"AttackButton", {380, -260}}, {"TargetButton", {490, -260}},     {"ReturnButton", {-40, -260}},
                 {"AutoButton", {-130, -260}},  {"PingButton", {-210, -260}},      {"UpgradeSlot", {-290, -260}},
                 {"Portrait", {-380, -260}},    {"VirtualPad", {-400, -60}},       {"SkillInfo", {160, 60}}};
    for (const auto& part : parts) {
        engine::Object* object =
            engine::Instantiate(std::string("Base/UI/Prefabs/Battle/") + part.name, screen.root->object);
        object->SetLocalPosition({part.place.x, part.place.y, 0});
        object->SetVisible(true);
    }
    // The two prefabs are instantiated apart from each other, so the button is given its info view
    // by hand, before the first frame runs.
    screen.root->object->Find("PassiveButton")->Get<UIButtonPassive>()->InfoView =
        screen.root->object->Find("SkillInfo");
    for (int i = 0; i < 10; ++i)
        screen.Frame();
    // Clicked after ten frames and followed by five more, so that the picture catches the button's
    // answer to the click.
    screen.root->object->Find("AttackButton")->Get<UIButtonAttack>()->OnClick();
    for (int i = 0; i < 5; ++i)
        screen.Frame();
    EXPECT_TRUE(engine::Shot(std::string(folder) + "/Buttons.png"));
}

/// A champion before the enemy's turret in windows of three shapes, and the frames of a walk towards it.
TEST(BattleSheet, Fight) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    constexpr uint32_t Robin = 3;
    PlayedMatch match({.champions = {Robin, 1, 2, 4, 5, 6}});
    const ZKUnitEntity* turret = nullptr;
    // Keeps the structure with the smallest x: of two at 30 and 18, the one at 18 remains.
    for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->EnemyInfo()->ourUnitList)
        if (unit->IsStructure() && (!turret || unit->Position().x < turret->Position().x)) turret = unit;
    ASSERT_TRUE(turret);
    // The champion starts 12 before the turret and is later sent to 7.5 before it, which makes a
    // walk of 4.5 along x.
    match.hero->SetPosWithRenderer(turret->Position() - engine::Vector3{12, 0, 0});
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    ZKCameraManager::ViewCameraToTargetCharacter();
    match.Run(0.5f);
    // The width goes to Shot as well, so that a picture has the shape of the window it was taken
    // in.
    const auto keep = [&](const std::string& name, int width = 1280) {
        match.Frames();
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png", width));
    };
    match.Tap(turret->Position() - engine::Vector3{7.5f, 0, 0});
    // Counting from 10 gives Walk10 to Walk21, so the names sort in the order of the walk.
    for (int i = 0; i < 12; ++i)
        keep("Walk" + std::to_string(10 + i));
    // At a height of 720 these are the shapes 4:3, 16:9 and 7:3.
    for (const int width : {960, 1280, 1680}) {
        match.app.SetSize(width, 720);
        match.Run(1);
        keep("Fight" + std::to_string(width), width);
    }
}

/// A fight frame by frame: CHAMPION=number of the player's own, MINIONS=on each side, EVERY=so many frames, TEAM=2 for
/// the red side, GAP=between the sides, MAP=2 for the bridge, WIDTH=of the screen, which is 720 high, COUNT=of
/// pictures.
TEST(BattleSheet, Crowd) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    // An unset variable gives the default. Text that does not begin with a number makes stof
    // throw, which ends the test.
    const auto setting = [](const char* name, float otherwise) {
        const char* text = std::getenv(name);
        return text ? std::stof(text) : otherwise;
    };
    const bool isBridge = setting("MAP", 1) == 2;
    // The z around which both sides line up; it differs because the two maps have their ground in
    // different places.
    const float north = isBridge ? -2.0f : 20.0f;
    PlayedMatch match({.map = isBridge ? GameTerms::Bridge : GameTerms::Arena,
                       .champions = {static_cast<uint32_t>(setting("CHAMPION", 3)), 1, 2, 4, 5, 6},
                       .team = setting("TEAM", 1) == 2 ? GameTerms::Red : GameTerms::Blue});
    const int width = static_cast<int>(setting("WIDTH", 1280));
    match.app.SetSize(width, 720);
    ZKGameWorld& world = *ZKGameWorld::Singleton();
    match.hero->SetPosWithRenderer({0, 0, north + 2});
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    // Lines units up along z, two apart: with north at 20, three units stand at 20, 22 and 24.
    const auto place = [north](const std::vector<ZKUnitEntity*>& units, float x) {
        for (size_t i = 0; i < units.size(); ++i)
            units[i]->SetPosWithRenderer({x, 0, north + 2 * static_cast<float>(i)});
    };
    place(world.EnemyInfo()->contHero, setting("GAP", 3.5f));
    place({world.TeamInfo()->contHero[1], world.TeamInfo()->contHero[2]}, 1);
    // Minions stand by colour and not by whose side the player is on, so TEAM=2 leaves blue at 1.5
    // and red at 3. Five of them reach from z 18.5 to 24.9 when north is 20.
    for (const auto& [force, x] : {std::pair{GameTerms::Blue, 1.5f}, {GameTerms::Red, 3.0f}})
        for (int i = 0; i < static_cast<int>(setting("MINIONS", 5)); ++i) {
            constexpr uint32_t piker = 8 << 24 | 11 << 16;
            // The comparison adds 1 for red, so the two sides' minions have neighbouring numbers.
            ZKUnitEntity* minion = world.GenerateNonPlayerCharacter(piker + (force == GameTerms::Red), force);
            minion->SetPosWithRenderer({x, 0, north - 1.5f + 1.6f * static_cast<float>(i)});
            minion->Activate(ZKEntityObject::ActivationType::Activated);
        }
    match.Run(0.5f);
    world.AutoTarget = true;
    world.Attack(nullptr);
    match.Run(1);
    // By default 30 pictures two frames apart, Crowd10 to Crowd39. The names keep two digits, and
    // so their order, up to a COUNT of 90.
    for (int i = 0; i < static_cast<int>(setting("COUNT", 30)); ++i) {
        match.Frames(static_cast<int>(setting("EVERY", 2)));
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/Crowd" + std::to_string(10 + i) + ".png", width));
    }
}
