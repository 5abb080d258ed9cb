/*
 * Checks what the battle screen sends when the match is played online, where a tap or a push of
 * the stick becomes an event for the server and changes nothing by itself. The fixture puts a
 * client in place that collects events, the tests work the controls, and Taken hands over what has
 * been collected and empties it. Each check therefore sees only what was sent since the one
 * before.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_Combat.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIButtonPing.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/ZKUIButton_TownPortal.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKSlaveTurnClient.h"

using Event = ZKTurnEventDefine;

namespace {

/// Keeps what would go to the server.
struct SentTurns : ZKSlaveTurnClient {
    void SendTurnEvent(CTCTurnData& event) override { sent.push_back(event); }
    std::vector<CTCTurnData> sent;
};

/// Online nothing happens at once: the player's commands travel with the turns.
struct OnlineCommandTest : testing::Test, BattleScreen {
    SentTurns client;

    // The number 7 is given to the hero here and comes back as the sender in Taken.
    OnlineCommandTest() {
        GameTerms::Current()->mode = GameTerms::Mode::PvE;
        engine::Clock::SetTickTime(100);
        hero->instanceID = 7;
        client.currentTurn = 25;
    }
    /// The one command since the last call; an empty one when there were none or several.
    CTCTurnData Taken() {
        // The exchange empties the list even when the result is dropped, so a surplus command
        // can't leak into the next check.
        const std::vector<CTCTurnData> taken = std::exchange(client.sent, {});
        if (taken.size() != 1) return {};
        EXPECT_EQ(taken[0].sender, 7);
        return taken[0];
    }
};

}  // namespace

TEST_F(OnlineCommandTest, ThePadMovesOnceATurnAfterTheCountdown) {
    auto* pad = Open<UIJoystick>("VirtualPad");
    ZKInputEvent_GamePlay input(scene);
    input.VirtualPad = pad;
    // Sets the turn for client and match alike, runs one fixed step and writes the event as code,
    // x and z. An empty event reads "-1 0,0".
    const auto step = [&](int turn, engine::Vector2 way) {
        client.currentTurn = match.updator.currentTurn = turn;
        pad->position = way;
        input.FixedStep();
        const CTCTurnData sent = Taken();
        return engine::Format("{0} {1:F0},{2:F0}", static_cast<int>(sent.eventCode), sent.destnation.x,
                              sent.destnation.z);
    };
    const std::string none = "-1 0,0";
    EXPECT_EQ(step(23, {0, 1}), none);
    EXPECT_EQ(step(24, {}), none) << "there is nothing to stop yet";
    // A stick pushed fully up asks for a place three units ahead, hence 0,3; pushed to the right
    // it gives 3,0.
    EXPECT_EQ(step(25, {0, 1}), "2 0,3");
    EXPECT_EQ(step(25, {1, 0}), none) << "the same turn";
    EXPECT_EQ(step(25, {}), "3 0,0") << "a stop doesn't wait";
    EXPECT_EQ(step(26, {}), none);

    EXPECT_EQ(step(27, {0, 1}), "2 0,3");
    // Holds the stick back for one turn only: 28 sends nothing, 29 sends again.
    input.LetSkillBegin();
    EXPECT_EQ(step(28, {1, 0}), none) << "it would call off a skill whose target has left its reach";
    EXPECT_EQ(step(29, {1, 0}), "2 3,0");
}

TEST_F(OnlineCommandTest, ButtonsSendWhatTheyMean) {
    Skill(1)->currentSkillLevel = 0;
    auto* skill = Open<UIButtonSkill>("SkillButton");
    screen.Frame();
    screen.Tap({-24, 46});
    CTCTurnData sent = Taken();
    EXPECT_EQ(sent.eventCode, Event::SkillUpButtonPressed);
    EXPECT_EQ(sent.skill, 1);
    match.Step(2);
    EXPECT_EQ(skill->skillData->CurrentSkillLevel(), 0) << "not before the turn comes back";
    skill->object->Destroy();

    // A target is set first, so that the tap on the portal can be seen to clear it.
    match.world.Target = match.Hero(GameTerms::Red);
    auto* portal = Open<ZKUIButton_TownPortal>("ReturnButton");
    screen.Tap({0, 0});
    EXPECT_EQ(Taken().eventCode, Event::TownPortalButtonPressed);
    EXPECT_EQ(match.world.Target, nullptr);
    ZKGlobalData::Singleton()->isRejoining = true;
    screen.Tap({0, 0});
    ZKGlobalData::Singleton()->isRejoining = false;
    EXPECT_EQ(Taken().eventCode, Event::Invalid) << "old turns are played again";
    portal->object->Destroy();
}

TEST_F(OnlineCommandTest, PingsNameTheAllyWhomTheCameraFollows) {
    engine::Object::Make("Rig")->Add<ZKCameraManager>();
    ZKUnitEntity* ally = match.Hero(GameTerms::Blue);
    ally->instanceID = 9;
    engine::Object* object = engine::Instantiate("Base/UI/Prefabs/Battle/Portrait", screen.root->object);
    object->SetLocalPosition({200, 0, 0});
    object->Get<UIButton_Player>()->slot = 1;
    Open<UIButtonPing>("PingButton")->type = UIButtonPing::Help;

    screen.Tap({0, 0});
    CTCTurnData sent = Taken();
    EXPECT_EQ(sent.eventCode, Event::Ping);
    EXPECT_EQ(sent.slot, UIButtonPing::Help);
    EXPECT_EQ(sent.target, 7) << "nobody is followed: the player itself";

    engine::Clock::SetTickTime(110);
    screen.Tap({200, 0});
    // Taken accepts exactly one event, so this also shows that the tap on the portrait sends none.
    screen.Tap({0, 0});
    EXPECT_EQ(Taken().target, 9);
}
