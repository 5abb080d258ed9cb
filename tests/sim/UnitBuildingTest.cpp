/*
 * Builds units from table rows and checks what they are made of. SetUp registers a skill and fills
 * the feature and status tables for a champion, a minion and a turret; the game world then looks
 * up a unit's code there, numbers the unit and attaches its parts. The tests change the shared
 * skill description, the account, the match mode or the ID generator first and then look at the
 * next unit built.
 */
#include <gtest/gtest.h>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/RoomInfo.h"
#include "data/SkillInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKIDGenerator.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/scene/Values.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "net/game/Packets.h"
#include "sim/ZKComponent_Inventory.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "support/TestWorld.h"

using Define = ZKGameDataDefine;
using Mode = GameTerms::Mode;

namespace {

class TestSkill : public ZKSkillScriptBase {};

// The top byte tells the kind of unit and the next byte which one of that kind: this is
// 0x03070000, and its 7 is the hero number that SetUp gives the user.
constexpr uint32_t Champion = 3 << 24 | 7 << 16;
constexpr uint32_t Minion = 8 << 24;
constexpr uint32_t Turret = 15 << 24 | 2 << 16;

struct UnitBuildingTest : testing::Test {
    TestWorld fixture;
    ZKGameWorld& world = fixture.world;
    // The three status rows share this one object, so a change made in a test applies to whatever
    // is built after it.
    std::shared_ptr<SkillInfo> skills = std::make_shared<SkillInfo>();
    std::shared_ptr<UserInfo> user = std::make_shared<UserInfo>(1, "Mina");

    void SetUp() override {
        DescribeSkill<TestSkill>("TestSkill");
        skills->defaultMelee = std::make_shared<SkillInfo::DefaultMeleeInfo>();
        skills->passiveSkill = std::make_shared<SkillInfo::PassiveInfo>();
        skills->passiveSkill->paramInt = {47};
        // One more than a unit has slots for, to show that the surplus is dropped.
        skills->specialSkillList.assign(5, {"TestSkill", {}});
        AddRows(Champion, Define::ENTITYTYPE_HERO, Define::Hero_Agni);
        AddRows(Minion, Define::ENTITYTYPE_MINION, Define::Minion_Piker_Red);
        AddRows(Turret, Define::ENTITYTYPE_STRUCTURE, Define::Structure_Turret_Red);
        user->hero = 7;
    }
    // A unit needs a row in both tables under the same code: the form and scale come from the
    // feature, the name, type, reward and skills from the status.
    void AddRows(uint32_t code, uint32_t typeInfo, Define::EntityForm form) const {
        auto* tables = ResourceInfoManager::Singleton();
        auto feature = std::make_shared<ZKResInfo_UnitFeature>();
        feature->formCode = form;
        feature->artData.modelScale = 3;
        tables->infoTable_UnitFeature->Add(code, feature);
        auto status = std::make_shared<ZKResInfo_UnitStatus>();
        status->Name = "Unit";
        status->typeInfo = typeInfo;
        status->compensationMoney = 30;
        status->skillInfo = skills;
        tables->infoTable_UnitStatus->Add(code, status);
    }
};

}  // namespace

TEST_F(UnitBuildingTest, AChampionComesWithItsSkills) {
    // No skill is registered under this name. Its slot stays null while the others keep their
    // places, so whoever walks the slots has to allow for null.
    skills->specialSkillList[1].skillType = "NoSuchSkill";
    ZKUnitEntity* hero = world.GenerateUserHero(user, GameTerms::Blue);
    ASSERT_NE(hero, nullptr);
    // Made up of the user's name and the instance ID, 0 for the first unit.
    EXPECT_EQ(hero->object->name, "Hero_Mina_0");
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_TRUE(hero->Is(Define::ENTITYTYPE_PLAYER_CHARACTER));
    EXPECT_EQ(hero->formCode, Define::Hero_Agni);
    EXPECT_EQ(hero->tileModelScale, 3);
    EXPECT_EQ(hero->compensation_Money, 30);
    EXPECT_EQ(world.EntityManager()->GetEntityByID(0), hero);
    EXPECT_EQ(hero->TeamInfo()->ourUnitList, std::vector{hero});

    const ZKComponent_Skill& skill = *hero->Skill();
    EXPECT_NE(skill.normalAttack, nullptr);
    EXPECT_EQ(skill.passiveSkill->paramInt, std::vector{47});
    ASSERT_EQ(skill.specialAttack.size(), 4u);  // a fifth is one too many
    EXPECT_EQ(skill.specialAttack[0]->skillInfoData->skillType, "TestSkill");
    EXPECT_EQ(skill.specialAttack[1], nullptr);
    // Both slots name the same skill type, yet each gets an object of its own.
    EXPECT_NE(skill.specialAttack[2], skill.specialAttack[0]);
    EXPECT_NE(hero->object->Find("Skills/TestSkill"), nullptr);
    EXPECT_NE(hero->object->Find("AnimationModel"), nullptr);
}

TEST_F(UnitBuildingTest, AUnitWithoutDefaultAttackHasNoSkills) {
    skills->defaultMelee = nullptr;
    ZKUnitEntity* minion = world.GenerateNonPlayerCharacter(Minion, GameTerms::Red);
    EXPECT_EQ(minion->Skill(), nullptr);
    EXPECT_EQ(minion->Inventory(), nullptr);
    // The same description without a default attack still gives a champion its skill component.
    EXPECT_NE(world.GenerateUserHero(user, GameTerms::Blue)->Skill(), nullptr);
    // Six steps are a whole turn, in which the update has to cope with the minion that has no
    // skills.
    fixture.Step(6);
}

TEST_F(UnitBuildingTest, TheDeadAreCalledAgain) {
    auto call = [&] { return world.GenerateNonPlayerCharacter(Minion, GameTerms::Red); };
    ZKUnitEntity* first = call();
    ZKUnitEntity* second = call();
    // They fall in reverse order on purpose: the calls below return first before second, so the
    // order of death does not decide.
    for (ZKUnitEntity* unit : {second, first}) {
        unit->ChangeAliveState(false);
        world.EntityManager()->DeactivateEntity(unit);
    }
    first->level = 4;
    // A fallen Red minion is not reused for Blue.
    EXPECT_NE(world.GenerateNonPlayerCharacter(Minion, GameTerms::Blue), first);
    EXPECT_EQ(call(), first);
    EXPECT_EQ(call(), second);
    // Both fallen ones are back in use by now, so another unit has to be made.
    EXPECT_NE(call(), second);
    EXPECT_TRUE(first->IsAlive());
    // Coming back does not reset the level.
    EXPECT_EQ(first->level, 4);
    EXPECT_EQ(world.GenerateNonPlayerCharacter(nullptr), nullptr);
}

TEST_F(UnitBuildingTest, WhatCannotBeNumberedIsNotBuilt) {
    EXPECT_EQ(world.GenerateNonPlayerCharacter(12345, GameTerms::Red), nullptr);
    // 263 is 0x107. Shifted by 16 and merged with the champion's 3 << 24 it would give 0x03070000
    // again, the code of hero 7, so a number beyond one byte has to be refused.
    user->hero = 7 + 256;
    EXPECT_EQ(world.GenerateAIHero(user, GameTerms::Blue), nullptr);

    auto* numbers = ZKIDGenerator::Singleton();
    // The next minion gets 199, the last ID open to minions.
    numbers->allocatedLastID_Minion = 198;
    EXPECT_NE(world.GenerateNonPlayerCharacter(Minion, GameTerms::Red), nullptr);
    EXPECT_EQ(world.GenerateNonPlayerCharacter(Minion, GameTerms::Red), nullptr);  // 200 would be a structure
    // Once given back, 60 goes to the next unit built, even to a structure.
    numbers->WasteID(60);
    EXPECT_EQ(world.GenerateNonPlayerCharacter(Turret, GameTerms::Red)->instanceID, 60);
    // With the count at its maximum, nothing more is built.
    numbers->currGeneratedCount = ZKIDGenerator::GENERATE_COUNT_MAX;
    EXPECT_EQ(world.GenerateNonPlayerCharacter(Turret, GameTerms::Red), nullptr);
}

TEST_F(UnitBuildingTest, ChampionsBringTheirAccountAlong) {
    auto equipment = std::make_shared<ZKStatusData>();
    user->cGrade = 3;
    user->cLevel = 22;
    user->status = equipment;
    GameTerms::Current()->mode = Mode::RankMatch;
    ZKUnitEntity* hero = world.GenerateUserHero(user, GameTerms::Blue);
    EXPECT_EQ(hero->cGrade, 3);
    EXPECT_EQ(hero->cLevel, 22);
    // Compares pointers: the inventory shares the account's status object and does not copy it.
    EXPECT_EQ(hero->Inventory()->itemStatus, equipment);

    GameTerms::Current()->mode = Mode::NormalMatch;
    // In a normal match the grade comes from the player's own champions and not from user, whose 3
    // is ignored here. Without such a champion it is 1.
    hero = world.GenerateUserHero(user, GameTerms::Blue);  // the account does not own it
    EXPECT_EQ(hero->cGrade, 1);
    auto own = std::make_shared<ChampInfo>(7);
    own->grade = 5;
    own->level = 40;
    // Makes room for seven champions before number 7 is stored.
    MyInfo::Singleton()->champs.resize(7);
    MyInfo::Singleton()->setChamp(own);
    hero = world.GenerateUserHero(user, GameTerms::Blue);
    EXPECT_EQ(hero->cGrade, 5);
    EXPECT_EQ(hero->cLevel, 40);
    EXPECT_EQ(hero->Inventory()->itemStatus, own->statusItems);
}

/// In an online match all clients find the level that the game server has told of the players: what an account has
/// become since then, only its owner knows.
TEST_F(UnitBuildingTest, ComputerChampionsKeepUpWithThePlayers) {
    UserInfo& me = *MyInfo::Singleton()->user;
    me.usn = 1;
    auto& room = GameTerms::Current()->room;
    // Without members the player's own level counts, otherwise the highest level in the room. In
    // the fourth row the room has told 9, which wins over the player's own 10. The grades fit
    // level / 10 + 1: 9 gives 1, 37 gives 4 and 45 gives 5. In the arena both stay 0.
    for (const auto& [mode, ownLevel, members, level, grade] :
         {std::tuple(Mode::NormalMatch, 37, std::vector<int>(), 37, 4),
          {Mode::PvE, 9, {}, 9, 1},
          {Mode::PvE, 12, {12, 45}, 45, 5},
          {Mode::PvE, 10, {9, 8}, 9, 1},
          {Mode::Arena, 37, {}, 0, 0}}) {
        GameTerms::Current()->mode = mode;
        me.level = ownLevel;
        room = std::make_unique<RoomInfo>();
        // The room gets its info only if it has members, so the rows without any test a room that
        // was never filled.
        if (!members.empty()) room->SetInfo({});
        for (size_t i = 0; i < members.size(); ++i)
            room->AddUser(static_cast<int>(2 * i), {.usn = static_cast<uint32_t>(i + 1), .level = members[i]}, {});
        const ZKUnitEntity* hero = world.GenerateAIHero(user, GameTerms::Red);
        EXPECT_EQ(hero->cLevel, level);
        EXPECT_EQ(hero->cGrade, grade);
        // Building the champion must not write into the player's account.
        EXPECT_EQ(me.level, ownLevel);
    }
}
