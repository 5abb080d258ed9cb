/*
 * Plays squad battles through SquadBattle, either to their end in one call or frame by frame with
 * checks on the way. A test makes the battle for a mode, takes a squad, chooses dungeon and stage,
 * and then calls Play, or Open and runs the app itself; the arena fight needs neither squad nor
 * stage. Changes to tables and the tutorial flag come before Open, orders to units after it. The
 * outcome is read from singletons such as ZKGameWorld and ZKScene_GamePlay. Sheet checks nothing
 * and only draws pictures on demand.
 */
#include "engine/draw/Shot.h"
#include "match/SquadBattle.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "ai/ZKUnitBaseAI.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/ZKLocalization.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/system/Input.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "skills/Servants.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "tutorial/TutorialManager.h"

using Mode = GameTerms::Mode;
using Status = ZKGameMissionBase::Status;

namespace {

// Casting to a reference throws std::bad_cast if the mission is of another kind, so this serves
// only battles made with Mode::Campaign.
ZKGameMission_Campaign& Campaign() {
    return dynamic_cast<ZKGameMission_Campaign&>(*SquadBattle::Mission());
}

// Null stands both for a unit without a bar and for one whose bar is no boss's, so callers need a
// single test. The ZKComponent_InfoUI itself is not checked: the unit must have one.
const ZKWorldUI_StatusBar* BossBar(const ZKUnitEntity& enemy) {
    const auto& bar = enemy.object->Get<ZKComponent_InfoUI>()->statusBar;
    return bar && bar->IsOfBoss() ? bar.Get() : nullptr;
}

}  // namespace

TEST(SquadBattles, ChallengesAreFoughtToTheirEnd) {
    for (int dungeon : {7, 8})
        for (int stage : {0, 5}) {
            SquadBattle battle(Mode::Challenge);
            battle.TakeSquad({2, 5, 8, 13, 16}, 1);
            battle.Choose(dungeon, stage);
            EXPECT_EQ(battle.Play(), Status::Succeeded) << "dungeon " << dungeon << ", stage " << stage;
            EXPECT_EQ(DungeonManager::Singleton()->Result(), 1);
        }
}

TEST(SquadBattles, AnArenaFightHasAWinner) {
    SquadBattle battle(Mode::Arena);
    // Set after the battle is made and before Play, so it is Play that has to bring the rule back
    // to Normal.
    GameTerms::Current()->rule = GameTerms::RankSolo;  // of the match before
    const Status end = battle.Play();
    EXPECT_EQ(GameTerms::Current()->rule, GameTerms::Normal) << "champions are worth less in ranked matches";
    // Either side may win; what fails here is a fight that stops without a decision, with the
    // status still Accepted for instance.
    EXPECT_TRUE(end == Status::Succeeded || end == Status::Failed);
}

TEST(SquadBattles, TheMatchStandsStillWhileABossEnters) {
    SquadBattle battle(Mode::Campaign);
    battle.TakeSquad({2, 5, 8}, 1);
    battle.Choose(0, 14);
    battle.Open();
    const auto& enemies = ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Red)->ourUnitList;
    // Killing each wave as it appears brings the boss sooner than waiting would. The limit is 400
    // frames of 0.1 s, that is 40 s.
    for (int frame = 0; frame < 400 && !Campaign().IsBossScene; ++frame) {
        battle.app.Frame(0.1f);
        // Looked at again right after the frame, or the loop below would kill the boss who has
        // just entered.
        if (Campaign().IsBossScene) break;
        // Goes through a copy, because enemies refers to the live list, which may change while
        // units die.
        for (ZKUnitEntity* unit : std::vector(enemies))
            ZKGameWorldEvent::Die(unit, nullptr);
    }
    ASSERT_TRUE(Campaign().IsBossScene);
    // Time and camera are noted at the moment the scene begins; the checks below measure from
    // here.
    const float start = ZKFixedUpdator::currentTime();
    const engine::Vector3 place = engine::FindWithTag("MainCamera")->Position();
    float seconds = 0;
    for (; seconds < 20 && Campaign().IsBossScene; seconds += 0.1f) {
        // Frames go on but the clock of the match must not: it may run on by less than 0.2 s in
        // all.
        EXPECT_LT(ZKFixedUpdator::currentTime(), start + 0.2f);
        // An impatient finger takes the camera along neither now nor afterwards.
        const engine::Vector2 finger{300 + 300 * std::min(seconds, 2.0f), 300};
        // The first pass puts the finger down, the later ones drag it. Its x goes from 300 over
        // 600 after one second to 900 after two and stays there.
        seconds == 0 ? engine::Input::FeedTouchDown(0, finger) : engine::Input::FeedTouchMove(0, finger);
        battle.app.Frame(0.1f);
    }
    engine::Input::FeedTouchUp(0);
    // The scene has to last between 6.1 and 7.5 s of frame time; a scene that never ends would
    // show as about 20.
    EXPECT_NEAR(seconds, 6.8f, 0.7f);
    EXPECT_LT((engine::FindWithTag("MainCamera")->Position() - place).Length(), 3);
    // One more second of frames shows that the clock runs again and that the camera has not been
    // dragged along late.
    battle.app.Run(10, 0.1f);
    EXPECT_GT(ZKFixedUpdator::currentTime(), start + 0.5f);
    // The wait for the next wave has hardly begun, so the seconds of the scene were not taken from
    // it.
    EXPECT_GT(Campaign().nextWaveTime, start + 59);
}

TEST(SquadBattles, TheFirstBattleEndsWithABossThatIsTooStrong) {
    SquadBattle battle(Mode::Campaign);
    battle.TakeSquad({5}, 0);
    battle.Choose(6, 0);
    TutorialManager::isPlayTutorial() = true;
    battle.Open();
    battle.app.Run(30, 0.1f);
    // A wave of -1 means that none has come yet.
    EXPECT_EQ(Campaign().wave, -1);  // the lesson calls them
    // The argument is the index of the wave to create, here the first and further down the third.
    Campaign().CreateMonsterForTutorial(0);
    battle.app.Run(2, 0.1f);
    EXPECT_GE(Campaign().RedCount, 3);
    Campaign().CreateMonsterForTutorial(2);
    const ZKUnitEntity* own = ZKScene_GamePlay::Singleton()->myCharacter;
    // No input is fed in this test, so the AI has to lead the champion into the fight.
    own->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    // Stops at his death or after 900 frames, which are 90 s.
    for (int frame = 0; frame < 900 && own->IsAlive(); ++frame)
        battle.app.Frame(0.1f);
    EXPECT_FALSE(own->IsAlive());
    // The whole squad has fallen, yet this battle is not counted as lost.
    EXPECT_EQ(Campaign().CurrentStatus(), Status::Accepted);
}

TEST(SquadBattles, ABossHasALargeBarWithHisName) {
    SquadBattle battle(Mode::Campaign);
    battle.TakeSquad({2, 5, 8}, 1);
    battle.Choose(0, 2);
    TutorialManager::isPlayTutorial() = true;
    battle.Open();
    battle.app.Run(30, 0.1f);
    Campaign().CreateMonsterForTutorial(2);
    battle.app.Run(5, 0.1f);
    std::vector<std::string> names;
    for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Red)->ourUnitList)
        if (const ZKWorldUI_StatusBar* bar = BossBar(*enemy)) names.push_back(bar->nickName->text);
    // Comparing the whole list checks two things at once: there is exactly one boss bar, and it
    // bears this name.
    EXPECT_EQ(names, std::vector<std::string>{ZKLocalization::getString("bossName5")});
}

TEST(SquadBattles, ABossShowsHisSkillBeforeHeFalls) {
    const struct {
        int dungeon, stage;
        float way;
    } battles[] = {{0, 5, 0.1f}, {3, 11, 0.5f}, {4, 14, 0.6f}};  // those whom blows bring to it
    for (const auto& [dungeon, stage, way] : battles) {
        SquadBattle battle(Mode::Campaign);
        battle.TakeSquad({2, 5, 8}, way);
        battle.Choose(dungeon, stage);
        battle.Open();
        TrialMatch::LeaveToComputer();
        bool isShown = false;
        // A skill is in process only for a while, so the callback looks again and again during the
        // battle, and the flag once set stays set.
        battle.PlayOn([&isShown] {
            for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Red)->ourUnitList)
                if (BossBar(*enemy)) isShown |= enemy->Skill()->IsSkillInProcess();
        });
        EXPECT_TRUE(isShown) << "dungeon " << dungeon << ", stage " << stage;
    }
}

TEST(SquadBattles, AMonsterUsesWhateverSkillItsRowNames) {
    SquadBattle battle(Mode::Campaign);
    auto& rows = ResourceInfoManager::Singleton()->infoTable_UnitStatus->contResourceInfo;
    // A reference to the pointer inside the table, so that the assignment to it below replaces the
    // row itself.
    auto& goblin = rows.at(ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, 1, 0));
    const auto& boar = rows.at(ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, 5, 1));
    // Row and skill info are both copied before they are changed; whoever else holds the old ones
    // sees no difference.
    auto skills = std::make_shared<SkillInfo>(*goblin->skillInfo);
    skills->specialSkillList = boar->skillInfo->specialSkillList;
    auto changed = std::make_shared<ZKResInfo_UnitStatus>(*goblin);
    changed->skillInfo = skills;
    goblin = changed;

    battle.TakeSquad({2, 5, 8}, 0);
    battle.Choose(0, 0);
    battle.Open();
    TrialMatch::LeaveToComputer();
    bool isUsed = false;
    battle.PlayOn([&] {
        // Only enemies made from the changed row count; the skills of others prove nothing here.
        for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Red)->ourUnitList)
            isUsed |= enemy->entityCode == changed->entityCode && enemy->Skill()->IsSkillInProcess();
    });
    EXPECT_TRUE(isUsed);
}

TEST(SquadBattles, AServantIsNoWallAgainstMonsters) {
    SquadBattle battle(Mode::Campaign);
    battle.TakeSquad({21, 5, 8}, 1);
    battle.Choose(0, 0);
    battle.Open();
    battle.app.Run(40, 0.1f);
    ASSERT_EQ(Campaign().wave, 0);
    ZKUnitEntity* own = ZKScene_GamePlay::Singleton()->myCharacter;
    const ZKUnitEntity* monster = ZKGameWorld::Singleton()->GetTeamInfoByForce(GameInfo::Red)->ourUnitList.front();
    // The champion stands 1 away from the monster and the servant 5, both well within the 20 asked
    // for below. No frame runs in between, so nobody has moved when the monster chooses.
    own->SetPosition(monster->Position() + engine::Vector3{1, 0, 0});
    const ZKUnitEntity* servant = CallServant(*own, own->entityCode, monster->Position() + engine::Vector3{5, 0, 0}, 1);
    ASSERT_TRUE(servant);
    EXPECT_EQ(monster->AI()->UnitAI()->GetHeroLast(20), own);
}

/// To look at battles: SHOTS=folder takes a picture of the last stage of every dungeon after AT (10) seconds.
TEST(SquadBattles, Sheet) {
    // Without SHOTS the pointer is null, the loop never starts and the test passes at once.
    const char *folder = std::getenv("SHOTS"), *at = std::getenv("AT");
    for (int dungeon = 0; folder && dungeon < 9; ++dungeon) {
        SquadBattle battle(dungeon < 7 ? Mode::Campaign : Mode::Challenge);
        battle.TakeSquad(dungeon < 7 ? std::vector<uint32_t>{2, 5, 8} : std::vector<uint32_t>{2, 5, 8, 13, 16}, 1);
        // Stage 14 for dungeons 0 to 5, stage 0 for dungeon 6, and stage 5 for the challenges 7
        // and 8.
        battle.Choose(dungeon, dungeon < 6 ? 14 : dungeon > 6 ? 5 : 0);
        battle.Open();
        ZKScene_GamePlay::Singleton()->myCharacter->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
        // Seconds become frames of 1/30 s: 300 without AT, 75 for AT=2.5. Text that is no number
        // makes std::stof throw.
        battle.app.Run(static_cast<int>((at ? std::stof(at) : 10) * 30), 1.0f / 30);
        engine::Shot(engine::Format("{0}/Battle{1}.png", folder, dungeon), 1280, 720);
    }
}
