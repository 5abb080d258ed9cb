/*
 * Plays matches from start to end and checks what a player would notice: walking, casting, the
 * camera, targets, and whether anything covers what it shouldn't. Each test opens its own match,
 * usually sets units directly where the case needs them, acts through taps, presses, the mouse or
 * orders, and lets time run before it looks. The match, world and camera are reached through
 * singletons, so a test reads the state that the game itself works on. Waiting times belong to the
 * cases: they let walks, casts and camera moves finish before the next step.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKMonsterAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "hud/PlayedMatch.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "net/Web.h"
#include "net/WebServerRequest.h"
#include "sim/Component_Feature.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/MessageBox.h"

using engine::Vector3;

TEST(PlayedMatchTest, TapsWalkAndAimedSkillsAreCast) {
    constexpr uint32_t Agni = 2;
    // The first champion in the list is the one the player leads; the others fill the remaining
    // places.
    PlayedMatch match({.champions = {Agni, 1, 3, 4, 5, 6}});
    EXPECT_EQ(ZKCameraManager::Singleton()->object->Position(), match.hero->position) << "the camera begins there";
    // The goal is about 5.1 units away. It counts as reached within 0.8.
    const Vector3 goal = match.hero->position + Vector3{5, 0, 1};
    match.Tap(goal);
    match.Run(2.5f);
    EXPECT_LT(engine::Distance(match.hero->position, goal), 0.8f);
    EXPECT_LT(engine::Distance(ZKCameraManager::Singleton()->object->Position(), match.hero->position), 0.5f)
        << "he doesn't walk out of his picture";

    ZKComponent_Skill* skills = match.hero->Skill();
    for (const int slot : {3, 4}) {  // a place, a direction
        const ZKSkillScriptBase* skill = skills->GetSkillBySlotType(slot);
        skills->IncreaseSkillLevel(slot);
        // This only begins the aiming. The cooldown is the sign of a real cast: it must still be
        // zero while the finger drags and run once the finger is lifted.
        ASSERT_TRUE(skills->TryUsingSkill(slot, false)) << slot;
        match.Down(match.PixelOf(match.hero->position + Vector3{1, 0, 0}));
        match.Move(match.PixelOf(match.hero->position + Vector3{3, 0, 2}));
        match.Run(0.1f);
        EXPECT_EQ(skill->RemainingCoolTime(), 0) << slot;
        match.Up();
        match.Run(0.1f);
        EXPECT_GT(skill->RemainingCoolTime(), 0) << slot;
        match.Run(3);
    }
}

TEST(PlayedMatchTest, HowItEndedIsShownBeforeTheServerAnswers) {
    PlayedScreen match;
    // The carrier drops every request, so no answer ever arrives. Whatever appears below was
    // decided by the game on its own.
    Web().carrier = [](const auto&) {};
    const engine::Object* pin = ZKClickLandAndMove::Singleton()->pointerObject;
    const Vector3 before = pin->Position();
    // The enemy's citadel falls by a direct event, with the hero as its killer, which ends the
    // match without a fight.
    ZKGameWorldEvent::Die(ZKGameWorld::Singleton()->EnemyInfo()->citadel, match.hero);
    const auto isWonShown = [&] { return match.Part("Result/Win")->Shown(); };
    // Looks once a second for at most eight seconds and stops early, so the test doesn't hang on
    // the exact length of the closing scene.
    for (int seconds = 0; seconds < 8 && !isWonShown(); ++seconds)
        match.Run(1);
    EXPECT_TRUE(isWonShown());
    // This is a tap on open ground, which would move the pin if walking orders were still taken.
    match.Tap(ZKCameraManager::Singleton()->object->Position());
    EXPECT_EQ(pin->Position(), before) << "nobody walks there any more";
    match.Run(4);
    EXPECT_TRUE(MessageBox::IsHeld()) << "the player sees that something is still to come";
    EXPECT_FALSE(match.app.Quitting());
}

/// How unevenly an object moves: the greatest difference between two frames that follow each other, as a share.
static float Jerk(PlayedMatch& match, const engine::Object& shown, int frames) {
    // A value of zero in before means there is no way to compare with, as on the first frame or
    // after one without movement. This also keeps the division below from meeting a zero.
    float worst = 0, before = 0;
    for (Vector3 place = shown.Position(); frames > 0; --frames) {
        match.Frames();
        const float way = engine::Distance(place, shown.Position());
        place = shown.Position();
        // Ways of 0.10 and then 0.12 give 0.2, and a sudden halt gives 1, as does a doubled step.
        // The callers allow 0.1.
        if (before > 0) worst = std::max(worst, std::abs(way / before - 1));
        before = way;
    }
    // Something that didn't move in the last frame counts as fully uneven. Without this an object
    // that never moved would return 0 and pass as perfectly smooth.
    return before > 0 ? worst : 1;
}

TEST(PlayedMatchTest, PicturesMoveEvenlyAndAppearWhereTheirUnitIsSet) {
    PlayedMatch match;
    match.Run(2);
    const Vector3 start = match.hero->position;
    const engine::Object &shown = *match.hero->object, &camera = *ZKCameraManager::Singleton()->object;
    match.Tap(start + Vector3{5, 0, 0});
    // The start of the walk is left out, so that the change from standing to walking isn't
    // measured as a jerk.
    match.Run(0.2f);
    EXPECT_LT(Jerk(match, shown, 15), 0.1f);
    match.Run(1);
    match.Tap(start);
    // The hero walks back while the camera follows him, so this time the evenness of the camera
    // itself is measured.
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    match.Run(0.2f);
    EXPECT_LT(Jerk(match, camera, 15), 0.1f);
    match.Run(1);

    ZKFixedUpdator::StartCoroutine(PushUnit(match.hero, engine::Right, 5, 8));
    match.Run(0.1f);
    EXPECT_LT(Jerk(match, shown, 20), 0.1f) << "pushed";
    match.Run(1);

    // Setting a position is no walk: the picture has to be at the new place after a single frame
    // instead of gliding there.
    match.hero->SetPosition(start);
    match.Frames();
    EXPECT_LT(engine::Distance(shown.Position(), match.hero->position), 0.3f) << "nobody slides over the map";
}

TEST(PlayedMatchTest, TheScreenAnswersFingers) {
    PlayedScreen match;
    match.Press("StatusButton");
    EXPECT_TRUE(match.Part("ScoreBoard")->Visible());
    match.Press("ScoreBoard");
    EXPECT_FALSE(match.Part("ScoreBoard")->Visible());

    match.Press("OptionButton");
    EXPECT_TRUE(match.Part("Option")->Visible());
    // Time is compared exactly on purpose: while the options are open not even one step of the
    // simulation may run.
    const float now = ZKFixedUpdator::currentTime();
    match.Run(1);
    EXPECT_EQ(ZKFixedUpdator::currentTime(), now) << "the match waits";
    match.Press("Option/Close");
    match.Run(1);
    EXPECT_GT(ZKFixedUpdator::currentTime(), now);

    // An upgrade takes two presses on the same entry, the first to choose and the second to buy.
    // Slot1 on the screen is step 0 in the feature.
    match.Press("TrainSlot/Slot1");
    match.Press("TrainSlot/UpgradePopup/List1");
    EXPECT_EQ(match.hero->Feature()->GetStep(0), 0) << "only chosen";
    match.Press("TrainSlot/UpgradePopup/List1");
    match.Run(0.5f);
    EXPECT_EQ(match.hero->Feature()->GetStep(0), 1);

    match.Press("Skillbuttons/SkillButton1/SkillUp");
    match.Run(0.5f);
    EXPECT_EQ(match.hero->Skill()->GetSkillBySlotType(1)->CurrentSkillLevel(), 1);
    // Points are handed out directly so that the last skill can be raised without playing up to
    // it. The frames after it let the buttons take notice.
    match.hero->Skill()->SetTotalSkillPoint(6);
    match.Run(0.1f);
    match.Press("Skillbuttons/SkillButton4/SkillUp");
    match.Run(0.5f);
    EXPECT_EQ(match.hero->Skill()->GetSkillBySlotType(4)->CurrentSkillLevel(), 1);

    const engine::Object* signs = match.Part("MiniMap/MinimapObjectList");
    // Counts the visible signs and not all children, since hidden ones may lie in the list as
    // well.
    const auto count = [signs] { return std::ranges::count(signs->Children(), true, &engine::Object::Visible); };
    const auto units = count();
    match.Press("MiniMap/Help");
    EXPECT_GT(count(), units) << "the call shows on the small map";

    // The position must stay exactly the same. Had the touch gone through the small map to the
    // ground behind it, he would have set off within the half second.
    const Vector3 place = match.hero->position;
    match.Press("MiniMap");
    match.Run(0.5f);
    EXPECT_EQ(match.hero->position, place) << "the ground under the screen's parts is out of reach";
}

TEST(PlayedMatchTest, SkillsAreDraggedFromTheirButtons) {
    PlayedScreen match;
    ZKComponent_Skill* skills = match.hero->Skill();
    const ZKSkillScriptBase *place = skills->GetSkillBySlotType(3), *way = skills->GetSkillBySlotType(4);
    skills->IncreaseSkillLevel(3);
    skills->IncreaseSkillLevel(4);
    match.Run(0.1f);

    // The finger goes down on the button and stays down, so the whole drag is one gesture that
    // begins at the skill and ends on the ground.
    match.Down(match.PixelOfPart(match.Part("Skillbuttons/SkillButton3")));
    for (const Vector3 step : {Vector3{1, 0, 0}, {2, 0, 1}, {3, 0, 2}})
        match.Move(match.PixelOf(match.hero->position + step));
    // Dragging has only aimed so far. The cast belongs to the lifting of the finger.
    EXPECT_EQ(place->RemainingCoolTime(), 0);
    match.Up();
    match.Run(0.1f);
    EXPECT_GT(place->RemainingCoolTime(), 0);
    // The skill must land where the finger was last, at (3, 0, 2) from the hero, and not at one of
    // the earlier steps.
    EXPECT_NEAR(engine::Distance(place->areaPos, match.hero->position + Vector3{3, 0, 2}), 0, 0.1f);
    match.Run(3);

    ZKUnitEntity* enemy = ZKGameWorld::Singleton()->EnemyInfo()->contHero[0];
    // From the hero the enemy stands at (-4, 3), five units away, so the direction expected below
    // is (-0.8, 0, 0.6).
    enemy->SetPosWithRenderer(match.hero->position + Vector3{-4, 0, 3});
    match.Run(0.1f);
    const auto point = [&](engine::Vector2 pixel) {
        // Two frames follow each movement, so that the game sees the pointer at every stop and not
        // just at the last one.
        engine::Input::FeedMouseMove(pixel);
        match.Frames(2);
    };
    point(match.PixelOfPart(match.Part("Skillbuttons/SkillButton4")));
    engine::Input::FeedMouseButton(0, true);
    point(match.PixelOfPart(match.Part("Skillbuttons/SkillButton4")));
    // On its way the pointer crosses the ground to the right of the hero. If that aim were kept,
    // the direction would be (1, 0, 0), nearly opposite to the enemy.
    point(match.PixelOf(match.hero->position + Vector3{3, 0, 0}));
    point(match.PixelOfPart(match.Part("EnemyInfo/Player1")));
    // Taken before the button is released, while both still stand where the aim was made.
    const Vector3 toEnemy = (enemy->position - match.hero->position).Normalized();
    engine::Input::FeedMouseButton(0, false);
    match.Run(0.1f);
    EXPECT_GT(way->RemainingCoolTime(), 0);
    EXPECT_NEAR(engine::Distance(way->dir, toEnemy), 0, 0.1f) << "with the mouse, at whose portrait it was let go";
}

TEST(PlayedMatchTest, OneThumbSteersWhileTheOtherAims) {
    PlayedScreen match;
    const ZKSkillScriptBase* skill = match.hero->Skill()->GetSkillBySlotType(4);
    match.hero->Skill()->IncreaseSkillLevel(4);
    // Finger 0 stays on the pad through the whole test, and finger 1 does everything that concerns
    // the skill.
    match.HoldPad({1, 0});
    match.Run(0.5f);
    // The first half second is for setting off; the distance is measured over the second.
    const float x = match.hero->position.x;
    match.Run(0.5f);
    EXPECT_GT(match.hero->position.x, x + 0.5f);

    const engine::Vector2 button = match.PixelOfPart(match.Part("Skillbuttons/SkillButton4"));
    match.Down(button, 1);
    match.Move(button - engine::Vector2{60, 0}, 1);
    match.Run(0.1f);
    // The hero has walked on meanwhile, so the pixel is worked out anew from where he is now. Four
    // units straight ahead make the z of the direction 1.
    match.Move(match.PixelOf(match.hero->position + Vector3{0, 0, 4}), 1);
    match.Up(1);
    match.Run(0.1f);
    EXPECT_GT(skill->RemainingCoolTime(), 0);
    EXPECT_NEAR(skill->dir.z, 1, 0.1f);

    // The cast may hold him up, so the walk is measured again only after two seconds.
    match.Run(2);
    const float after = match.hero->position.x;
    match.Run(0.5f);
    EXPECT_GT(match.hero->position.x, after + 0.5f) << "it still walks";
    match.Up(0);
    // He gets a moment to come to rest, after which the position may not change at all.
    match.Run(0.3f);
    const Vector3 stop = match.hero->position;
    match.Run(0.5f);
    EXPECT_EQ(match.hero->position, stop);
}

TEST(PlayedMatchTest, HoldingTheAttackGoesOnAttacking) {
    PlayedScreen match;
    DeviceOptions::Singleton()->virtualPad = true;
    // Far enough from everybody that a skill finds no target here, which the first half of the
    // test relies on.
    match.hero->SetPosWithRenderer({0, 0, 22});
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    match.hero->Skill()->IncreaseSkillLevel(4);
    match.Run(0.2f);
    EXPECT_FALSE(match.IsNoTargetShown());
    match.Press("Skillbuttons/SkillButton4");
    EXPECT_TRUE(match.IsNoTargetShown()) << "an aimed skill without anybody to aim at";
    match.Run(1);

    ZKGameWorld& world = *ZKGameWorld::Singleton();
    engine::Object *ownRing = engine::FindObject("OwnRing"), *ring = engine::FindObject("AttackedRing");
    // The search finds objects that are shown, so the ring of an attacked enemy must still be
    // missing here. It is looked up again in the loop once there is a target.
    ASSERT_TRUE(ownRing && !ring) << "found while they are shown";
    // Rings lie side by side under one parent, so the hero's own ring leads to all the others,
    // which are told apart by name.
    const auto shownRings = [&](std::string_view name) {
        return std::ranges::count_if(ownRing->Parent()->Children(), [name](const engine::Object* each) {
            return each->name == name && each->Shown();
        });
    };
    EXPECT_EQ(shownRings("AllyRing"), 2);
    EXPECT_EQ(shownRings("EnemyRing"), 0) << "nobody sees them yet";
    // The button is held from here until after the loop. Both enemies have to be found by this one
    // touch, with no new press.
    match.Down(match.PixelOfPart(match.Part("Skillbuttons/AttackButton")));
    match.Run(0.5f);
    EXPECT_EQ(world.Target, nullptr);
    for (const size_t next : {0, 1}) {
        ZKUnitEntity* enemy = world.EnemyInfo()->contHero[next];
        // A stunned enemy stays where it was put, so the target and the ring can be compared with
        // a fixed place.
        enemy->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
        enemy->SetPosWithRenderer(match.hero->position + Vector3{3, 0, 0});
        match.Run(2);
        EXPECT_EQ(world.Target, enemy) << "whoever comes near while it is held";
        ring = engine::FindObject("AttackedRing");
        ASSERT_TRUE(ring);
        EXPECT_LT(engine::Distance(ring->Position(), enemy->position), 0.3f);
        EXPECT_EQ(shownRings("EnemyRing"), 0) << "the broad one is enough";
        EXPECT_LT(enemy->LifePoint(), enemy->LifePointMax());
        // An order to his own position makes him break off the attack while the finger is still
        // down.
        PlayerOrder::Move(*match.hero, match.hero->position, true);
        match.Run(0.2f);
        // Life is filled up again so that any loss seen after this can come only from blows struck
        // after the walk.
        enemy->Combat()->SetCurrentLifePoint(enemy->LifePointMax());
        match.Run(3);
        EXPECT_LT(enemy->LifePoint(), enemy->LifePointMax()) << "again after a walk";
        // Only the first enemy dies, to make room for the second as target. The second has to live
        // on, because the rest of the test is about leaving him.
        if (next == 0) ZKGameWorldEvent::ForceDie(enemy, match.hero);
        match.Run(0.2f);
    }
    match.Up();

    // This is the second enemy, kept for comparison because the world's target changes from here
    // on.
    ZKUnitEntity* left = world.Target;
    PlayerOrder::Move(*match.hero, match.hero->position - Vector3{5, 0, 0});
    match.Run(0.5f);
    EXPECT_FALSE(ring->Visible()) << "he walks away";
    PlayerOrder::Move(*match.hero, match.hero->position, true);
    // The enemy stood 3 units to the right and the hero has already walked left, so after 10 more
    // they are over 13 apart. A new press must not pick him again merely because he was the last
    // target.
    match.hero->SetPosWithRenderer(match.hero->position - Vector3{10, 0, 0});
    match.Run(1);
    match.Press("Skillbuttons/AttackButton");
    EXPECT_NE(world.Target, left) << "he doesn't run back to whom he has left";
}

TEST(PlayedMatchTest, WhoIsSlowStillStandsInHisRing) {
    constexpr uint32_t Xingtian = 13, Chiyou = 1;
    for (const uint32_t champion : {Xingtian, Chiyou}) {  // larger than others, and as large
        PlayedMatch match({.champions = {champion, 2, 3, 4, 5, 6}});
        const auto slow = std::make_shared<ZKBuffMoveSpeed>();
        // The slowing effect has a light of its own on the ground, which appears in the same place
        // as the ring.
        slow->addSpeed = -30;
        match.hero->Buff()->ApplyBuff(slow, 1, match.hero);
        match.Run(0.5f);
        const engine::Object *ring = engine::FindObject("OwnRing"), *light = engine::FindObject("DebuffSlow");
        ASSERT_TRUE(ring && light);
        // Seen from above, the higher of the two covers the other, so the ring has to lie above
        // the light for either size of champion.
        EXPECT_GT(ring->Find("Bright")->Position().y, light->Find("All/Ground")->Position().y) << champion;
    }
}

TEST(PlayedMatchTest, TheAttackLeadsNobodyToMonstersOutOfHisWay) {
    PlayedScreen match(GameTerms::Bridge);
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    ZKGameWorld& world = *ZKGameWorld::Singleton();
    ZKUnitEntity* enemy = world.EnemyInfo()->contHero[0];
    const auto& monsters = world.NeutralTeamInfo()->ourUnitList;
    const auto elemental = std::ranges::find_if(
        monsters, [](const ZKUnitEntity* each) { return each->formCode == ZKGameDataDefine::Neutral_Elemental; });
    ASSERT_NE(elemental, monsters.end());
    // The elemental's place stands for the island, and 60 units to the side puts enemies out of
    // the way of every case.
    const Vector3 island = (*elemental)->position, away{60, 0, 0};
    const struct {
        const char* where;
        Vector3 hero, enemy;
        // Who is expected as target. Null also means that the sign for a missing target has to
        // appear.
        const ZKUnitEntity* target;
    } cases[] = {
        {"on the bridge beside the island", {0, 0, 5}, away, nullptr},
        {"on the lane below a camp", {-30, 0, 0}, away, nullptr},
        {"on the island", island + Vector3{4, 0, 0}, away, *elemental},
        {"there with an enemy", island + Vector3{4, 0, 0}, island + Vector3{9, 0, 0}, enemy},
    };
    for (const auto& each : cases) {
        // All enemy champions are placed anew each time, so that none is left over from the case
        // before.
        for (ZKUnitEntity* other : world.EnemyInfo()->contHero)
            other->SetPosWithRenderer(other == enemy ? each.enemy : away);
        match.hero->SetPosWithRenderer(each.hero);
        // Without this order he might still follow a path or an attack from the previous case and
        // leave the spot.
        PlayerOrder::Move(*match.hero, each.hero, true);
        match.Run(0.5f);
        // The target is cleared so that the press has to find it; an old one would otherwise pass
        // for the answer.
        world.Target = nullptr;
        match.Press("Skillbuttons/AttackButton");
        EXPECT_EQ(world.Target, each.target) << each.where;
        EXPECT_EQ(match.IsNoTargetShown(), !each.target) << each.where;
        // The sign needs time to go out, since the third case expects it hidden right after the
        // second has shown it.
        match.Run(1.5f);
    }
}

TEST(PlayedMatchTest, ATappedSkillFindsWhoIsNear) {
    PlayedScreen match;
    DeviceOptions::Singleton()->virtualPad = true;
    match.hero->SetPosWithRenderer({0, 0, 22});
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    match.hero->Skill()->IncreaseSkillLevel(4);
    ZKUnitEntity* enemy = ZKGameWorld::Singleton()->EnemyInfo()->contHero[0];
    // The place is the one where a skill finds nobody, now with one enemy 3 units away, so he
    // alone can be the answer.
    enemy->SetPosWithRenderer(match.hero->position + Vector3{3, 0, 0});
    match.Run(0.5f);
    ASSERT_EQ(ZKGameWorld::Singleton()->Target, nullptr) << "nobody has been attacked yet";
    // The button is pressed and released without a drag. The direction is left to the game, which
    // also makes the enemy found the target.
    match.Press("Skillbuttons/SkillButton4");
    match.Run(0.5f);
    EXPECT_EQ(ZKGameWorld::Singleton()->Target, enemy);
    EXPECT_GT(match.hero->Skill()->GetSkillBySlotType(4)->RemainingCoolTime(), 0);
}

TEST(PlayedMatchTest, WhoFallsInTheCampaignWatchesTheOthers) {
    PlayedMatch match({.area = 1});
    match.Run(1);
    const ZKCameraManager& camera = *ZKCameraManager::Singleton();
    EXPECT_EQ(camera.followingTarget, match.hero);
    // Two deaths in a row: first the hero's, then that of the ally the camera has turned to. The
    // target is read afresh in each round, because it changes with every fall.
    for (int left = 2; left > 0; --left) {
        ZKGameWorldEvent::ForceDie(camera.followingTarget, nullptr);
        // Noted after the death but before any frame, so a jump to the next one would show up in
        // the tenth of a second that follows.
        const Vector3 place = camera.object->Position();
        match.Run(0.1f);
        EXPECT_LT(engine::Distance(camera.object->Position(), place), 1) << "it glides";
        match.Run(2);
        ASSERT_TRUE(camera.followingTarget->IsAlive());
        EXPECT_TRUE(camera.followingTarget->IsMyTeam());
    }
    const engine::Object* screen = ZKScene_GamePlay::Singleton()->object_UIScreenSpace;
    // With the hero dead his skills can't be used, and their pictures lose their colour even while
    // the camera is with somebody else.
    EXPECT_TRUE(screen->Find("BattleUI/Skillbuttons/SkillButton1/Icon/Icon")->Get<engine::Picture>()->grey);
}

TEST(PlayedMatchTest, NoControlLiesUnderAnother) {
    PlayedScreen match;
    const auto* root = ZKScene_GamePlay::Singleton()->object_UIScreenSpace->Get<engine::Root>();
    const struct {
        int width, height;
        // The height of the layout in its own units. The 4:3 window gets 760 where the wider ones
        // get 720, so the parts stand differently to each other and each shape needs its own
        // check.
        float units;
    } screens[] = {{2340, 1080, 720}, {1024, 768, 760}, {1280, 720, 720}};
    for (const auto& [width, height, units] : screens) {
        match.app.SetSize(width, height);
        match.Run(0.1f);
        EXPECT_EQ(root->Height(), units) << "the window has changed during the match";
        for (const auto* control : match.Part("BattleUI")->GetAllBelow<engine::Button>()) {
            // Hidden controls can't be touched and may well lie beneath others.
            if (!control->object->Shown()) continue;
            const engine::Vector2 pixel = match.PixelOfPart(control->object);
            // Whatever answers a touch at a control's own place has to be that control. Anything
            // else lies over it and would take the press.
            const engine::Object* touched = engine::Touches::ObjectUnder(pixel);
            EXPECT_EQ(touched, control->object) << width << ": " << (touched ? touched->name : "nothing") << " covers "
                                                << control->object->Parent()->name << "/" << control->object->name;
        }
    }
}

TEST(PlayedMatchTest, NobodyWithinReachLiesUnderAControl) {
    constexpr uint32_t HouYi = 14;  // nobody strikes farther
    PlayedMatch match({.champions = {HouYi, 1, 3, 4, 5, 6}});
    ZKUnitEntity* enemy = ZKGameWorld::Singleton()->EnemyInfo()->contHero[0];
    // The enemy must neither walk nor strike back while he is moved around the hero.
    enemy->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    match.hero->SetPosWithRenderer({0, 0, 6});  // where one sees far
    // Attacks reach from edge to edge, so both radii are added to the range. This is the greatest
    // distance between the two at which he can still be hit.
    const float reach = match.hero->AttackRange() + match.hero->ModelRadius() + enemy->ModelRadius();
    for (const int width : {960, 1280, 1680}) {
        match.app.SetSize(width, 720);
        int seen = 0;
        for (int degrees = 0; degrees < 360; degrees += 45) {
            const Vector3 way = engine::Quaternion::FromEuler({0, static_cast<float>(degrees), 0}) * engine::Forward;
            // The hero may strike him during the waiting, so he gets his full life back before
            // every new place.
            enemy->Combat()->SetCurrentLifePoint(enemy->LifePointMax());
            enemy->SetPosWithRenderer(match.hero->position + way * reach);
            match.app.Run(15, 0.1f);  // until the camera rests
            // Directions in which he can't be seen are passed over. The count makes sure that at
            // least 6 of the 8 were really tested, so the loop can't pass by skipping.
            if (!enemy->isUIVisible) continue;
            ++seen;
            for (const engine::Object* part : {enemy->object, enemy->Center(), match.hero->object}) {
                const engine::Vector2 pixel = match.PixelOf(part->Position());
                const engine::Object* over = engine::Touches::ObjectUnder(pixel);
                // The message is put together only if the check fails, so over is never null when
                // its name is read.
                EXPECT_FALSE(over) << width << ": " << over->name << " covers " << part->name << " at " << degrees;
                // Besides being uncovered, the point has to lie inside the window, or a player
                // couldn't touch it.
                EXPECT_TRUE(pixel.x > 0 && pixel.x < static_cast<float>(width) && pixel.y > 0 && pixel.y < 720);
            }
        }
        EXPECT_GE(seen, 6) << width;
    }
}

TEST(PlayedMatchTest, UpgradesOpenBetweenTheChampionAndHisSkills) {
    PlayedScreen match;
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    match.hero->SetPosWithRenderer({0, 0, 6});
    ZKUnitEntity* enemy = ZKGameWorld::Singleton()->EnemyInfo()->contHero[0];
    enemy->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    const engine::Object* board = match.Part("TrainSlot/UpgradePopup");
    for (const int width : {960, 1280, 1680}) {
        match.app.SetSize(width, 720);
        match.Run(0.1f);
        // What a touch meets at each control is noted while the popup is closed. The same objects
        // must answer once it is open, whatever they are.
        std::vector<std::pair<engine::Vector2, engine::Object*>> controls;
        for (const char* name : {"SkillButton1", "SkillButton1/SkillUp", "SkillButton2", "SkillButton2/SkillUp",
                                 "SkillButton3", "SkillButton4", "AttackButton", "TargetButton1"}) {
            const engine::Vector2 pixel = match.PixelOfPart(match.Part("Skillbuttons/" + std::string(name)));
            controls.emplace_back(pixel, engine::Touches::ObjectUnder(pixel));
        }
        // The enemy stands once on each side, so the view is tried with a foe to the left and to
        // the right.
        for (const float way : {-7.0f, 7.0f}) {
            enemy->SetPosWithRenderer(match.hero->position + Vector3{way, 0, 0});
            // The camera isn't tied to the champion when the popup opens, and he still has to be
            // in free view two seconds later.
            ZKCameraManager::SetCameraType(ZKCameraManager::State::MoveWithDragging);
            match.Press("TrainSlot/Slot1");
            match.Run(2);
            ASSERT_TRUE(board->Shown());
            // Two points, 0.6 to either side of his middle, stand for the width of his body.
            // Nothing that takes touches may lie over them.
            for (const float side : {-0.6f, 0.6f}) {
                const Vector3 place = match.hero->Center()->Position() + Vector3{side, 0, 0};
                EXPECT_FALSE(engine::Touches::ObjectUnder(match.PixelOf(place))) << width << ", " << way;
            }
            for (const auto& [pixel, control] : controls)
                EXPECT_EQ(engine::Touches::ObjectUnder(pixel), control) << width << ": " << pixel.x << ", " << pixel.y;
            // Close has to be within reach itself. The next round also depends on it, as it starts
            // from a closed popup.
            EXPECT_TRUE(engine::Touches::ObjectUnder(match.PixelOfPart(board->Find("Close")))) << width;
            match.Press("TrainSlot/UpgradePopup/Close");
        }
    }
}

TEST(PlayedMatchTest, TheCameraLooksAtACampThatFights) {
    PlayedMatch match;
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    const auto& monsters = ZKGameWorld::Singleton()->NeutralTeamInfo()->ourUnitList;
    const auto elemental = std::ranges::find_if(
        monsters, [](const ZKUnitEntity* each) { return each->formCode == ZKGameDataDefine::Neutral_Elemental; });
    ASSERT_NE(elemental, monsters.end());
    match.hero->SetPosWithRenderer((*elemental)->position + Vector3{6, 0, 0});
    // He is told to stand where he was put, so that the distance to the camera isn't changed by a
    // walk.
    PlayerOrder::Move(*match.hero, match.hero->position, true);
    // Lets the camera settle for a second and a half before measuring, so each call also moves the
    // match on. The result is how far the picture's middle lies from the champion.
    const auto lead = [&] {
        match.Run(1.5f);
        return engine::Distance(ZKCameraManager::Singleton()->object->Position(), match.hero->position);
    };
    EXPECT_LT(lead(), 0.5f) << "it sleeps";
    (*elemental)->AI()->MonsterAI()->HittingGolem(match.hero);
    // The hit is reported straight to the monster's AI. Now that the camp fights, the camera has
    // to move more than a unit away from the hero, where it kept within half a unit before.
    EXPECT_GT(lead(), 1);
}

TEST(PlayedMatchTest, TheCameraDoesNotLookPastTheChampionAtACitadel) {
    PlayedMatch match;
    const ZKGamePlay_TeamInfo& enemies = *ZKGameWorld::Singleton()->EnemyInfo();
    // With the enemy champions dead none of them can draw the camera, which leaves the citadel as
    // the thing to test.
    for (ZKUnitEntity* each : enemies.contHero)
        ZKGameWorldEvent::ForceDie(each, nullptr);
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    // Six units is the distance at which the fighting camp did draw the view. Here the camera has
    // to stay within the half unit allowed for plain following.
    match.hero->SetPosWithRenderer(enemies.citadel->position + Vector3{0, 0, 6});
    match.Run(1.5f);
    EXPECT_LT(engine::Distance(ZKCameraManager::Singleton()->object->Position(), match.hero->position), 0.5f);
}
