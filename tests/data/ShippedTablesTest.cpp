/*
 * Loads the shipped tables and checks that they fit together: codes, prefab ids, effect names,
 * skill names and text keys have to lead to something that exists. The fixture loads the plain
 * form in its constructor, so a test starts from complete tables; the first test then loads the
 * enciphered form over it. The others mostly walk units, features or missions and follow their
 * links. The encryption switch and the tables are shared by the process, which is why each fixture
 * sets them anew.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "data/AIFeature.h"
#include "data/FeatureInfo.h"
#include "data/GameTerms.h"
#include "data/RegisterData.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "skills/RegisterSkills.h"
#include "skills/SkillRegistry.h"
#include "support/Allocations.h"

using Define = ZKGameDataDefine;
// Used for the reach that an attacker needs: if the widest structure has 3 tiles, the least attack
// range is 0.375 * (3 - 1) + 0.1 = 0.85.
constexpr float TileRadius = 0.375f;

// The tables that the game is shipped with, as the build has made them.
struct ShippedTablesTest : testing::Test {
    ShippedTablesTest() {
        RegisterData();
        Load(false);
    }

    // May be called again: a second load has to replace the first. A failed ASSERT_EQ returns from
    // this function only, but googletest skips the body of a test whose fixture constructor left a
    // fatal failure, so the tests may rely on complete tables.
    void Load(bool enciphered) {
        ZKBuildOptionDefine::useEncrypt = enciphered;
        tables.Initialize();
        tables.StartLoadResourceInfo();
        ASSERT_EQ(tables.LoadingStatus(), ZKResourceInfoDefine::DataLoadStatus::Complete);
    }
    float Stat(const ZKResInfo_UnitStatus& unit, int stat) { return unit.status.Item(stat, 0); }

    engine::App app{{.headless = true}};
    ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
};

TEST_F(ShippedTablesTest, BothFormsGiveTheSame) {
    for (const char* name : {"GlobalSettings", "CachePrefab", "TerrainMap", "UnitStatus3", "Mission2", "FeatureData"}) {
        ZKBuildOptionDefine::useEncrypt = false;
        // ReadText follows the switch and gives the deciphered text, so both forms must come out
        // the same to the byte.
        const auto plain = ZKResourceInfoDefine::ReadText(name);
        ZKBuildOptionDefine::useEncrypt = true;
        EXPECT_EQ(ZKResourceInfoDefine::ReadText(name), plain) << name;
    }
    // A copy of the container, so that the old units are still at hand after the second load has
    // replaced them.
    const auto before = tables.infoTable_UnitStatus->contResourceInfo;
    Load(true);
    ASSERT_EQ(tables.infoTable_UnitStatus->contResourceInfo.size(), before.size()) << "replaced, not doubled";
    for (const auto& [code, unit] : before) {
        ZKStatusData old = unit->status;
        EXPECT_EQ(ZKStatusData(tables.infoTable_UnitStatus->Find(code)->status).ToString(), old.ToString());
    }
    EXPECT_TRUE(tables.featureInfo);
    // The check inside the lambda is counted too, so it must not allocate either when it passes.
    EXPECT_EQ(AllocationsIn([&] { EXPECT_TRUE(tables.infoTable_UnitStatus->Find(before.begin()->first)); }), 0);
}

TEST_F(ShippedTablesTest, ChampionsAreComplete) {
    constexpr int first = 21;  // later ones need no form of their own
    const int champions = ZKGlobalData::Singleton()->maxChamp;
    EXPECT_GE(champions, first);
    for (int champ = 1; champ <= champions; ++champ) {
        const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(3, champ, 0);
        const auto unit = tables.infoTable_UnitStatus->Find(code);
        ASSERT_TRUE(unit) << champ;
        // The first 21 champions have a form code of their own, so champion 7 has Hero_Start + 7;
        // from 22 on they share Hero.
        EXPECT_EQ(tables.infoTable_UnitFeature->Find(code)->formCode,
                  champ <= first ? champ + Define::Hero_Start : Define::Hero)
            << unit->Name;
        ASSERT_TRUE(unit->skillInfo->passiveSkill) << unit->Name;
        EXPECT_TRUE(unit->skillInfo->defaultMelee || unit->skillInfo->defaultRange) << unit->Name;
        std::vector<std::string> texts{"champName" + engine::ToText(champ), "champDesc" + engine::ToText(champ)};
        // Five skills per champion, numbered from ten times its own number: champion 7 has 70 to
        // 74. With name and description for each, that makes 12 texts in all.
        for (int skill = champ * 10; skill <= champ * 10 + 4; ++skill)
            for (const char* key : {"skillName", "skillDesc"})
                texts.push_back(key + engine::ToText(skill));
        for (const std::string& text : texts)
            EXPECT_TRUE(ZKLocalization::Contains(text)) << unit->Name << " lacks the text " << text;
        const auto& [might, magic, toughness, kind] = unit->summary;
        for (const int rating : {might, magic, toughness})
            EXPECT_TRUE(rating >= 1 && rating <= 5) << unit->Name;
        EXPECT_TRUE(ZKLocalization::Contains("ChampFeature" + engine::ToText(kind))) << unit->Name;
    }
}

TEST_F(ShippedTablesTest, UnitsHaveAModelAndSeeFartherThanTheyReach) {
    int widest = 0;  // structure, in tiles
    for (const auto& [code, feature] : tables.infoTable_UnitFeature->contResourceInfo) {
        EXPECT_TRUE(tables.infoTable_CachePrefab->Find(feature->linkedPrefabID))
            << feature->name << " has no model: CachePrefab lacks " << feature->linkedPrefabID;
        // Form codes up to Structure_Turret_Red are taken as structures, so one numbered beyond it
        // wouldn't count here. This loop has to finish before the ranges are checked, since they
        // are measured against the widest structure.
        if (feature->formCode <= Define::Structure_Turret_Red) widest = std::max(widest, feature->artData.modelScale);
    }
    for (const auto& [code, unit] : tables.infoTable_UnitStatus->contResourceInfo) {
        const float range = Stat(*unit, ZKStatusData::STATUSTYPEINDEX_ATTACK_RANGE);
        // Sight must exceed reach by at least 1, even for units that have no default attack.
        EXPECT_GE(Stat(*unit, ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE), range + 1) << unit->Name;
        const SkillInfo& skills = *unit->skillInfo;
        if (!skills.defaultMelee && !skills.defaultRange) continue;
        EXPECT_GT(Stat(*unit, ZKStatusData::STATUSTYPEINDEX_ATTACK_SPEED), 0) << unit->Name;
        // Whoever stands right beside the footprint of a structure must reach it.
        EXPECT_GE(range, TileRadius * static_cast<float>(widest - 1) + 0.1f) << unit->Name;
    }
}

TEST_F(ShippedTablesTest, DefaultAttacksHaveTheirEffects) {
    // An empty list fails as well, so an attack without hit effects isn't passed over.
    const auto expectAll = [](const std::vector<std::string>& names) {
        EXPECT_FALSE(names.empty());
        for (const std::string& name : names)
            EXPECT_TRUE(engine::TemplateExists("Base/Effect/MeshPrefabs/" + name)) << name;
    };
    for (const auto& [code, unit] : tables.infoTable_UnitStatus->contResourceInfo) {
        SCOPED_TRACE(unit->Name);
        if (const auto& melee = unit->skillInfo->defaultMelee) expectAll(melee->hitEffect);
        if (const auto& range = unit->skillInfo->defaultRange) {
            expectAll(range->hitEffect);
            expectAll({range->projectileName});
        }
    }
}

/// Damage, penetration, ... that a passive skill reads from its lists must stand there.
TEST_F(ShippedTablesTest, PassivesHaveTheirParameters) {
    using Effect = ZKSkillScriptDefine::SkillPassiveEffect;
    RegisterHeroSkills();
    for (const auto& [code, unit] : tables.infoTable_UnitStatus->contResourceInfo) {
        const auto& passive = unit->skillInfo->passiveSkill;
        if (!passive || passive->effect == Effect::Custom) continue;  // these know their numbers themselves
        // What the lists must hold depends on the effect. ChangeStatus takes three whole numbers,
        // the first of them a status index below STATUSTYPEINDEX_END, and two fractions; DefToAD
        // takes a single fraction.
        if (passive->effect == Effect::ChangeStatus) {
            ASSERT_EQ(passive->paramInt.size(), 3u) << unit->Name;
            EXPECT_LT(passive->paramInt[0], ZKStatusData::STATUSTYPEINDEX_END) << unit->Name;
            EXPECT_EQ(passive->paramFloat.size(), 2u) << unit->Name;
        } else if (passive->effect == Effect::DefToAD) {
            EXPECT_EQ(passive->paramFloat.size(), 1u) << unit->Name;
        } else {
            ASSERT_EQ(passive->paramInt.size(), 1u) << unit->Name;
            // For the remaining effects the one whole number is a buff code. The passive found
            // under it tells how many fractions it reads; where none is found, the list has to be
            // empty.
            const PassiveGift* gift = FindPassive(ZKBuffDefine::Code(passive->paramInt[0]));
            EXPECT_EQ(passive->paramFloat.size(), gift ? gift->numbers : 0) << unit->Name;
        }
    }
}

/// A figure that a skill doesn't know is passed over in a match, with a line in the log.
TEST_F(ShippedTablesTest, SkillsKnowTheirFigures) {
    RegisterSkills();
    engine::Object* object = engine::Object::Make("Skills");
    for (const auto& [code, unit] : tables.infoTable_UnitStatus->contResourceInfo)
        for (const auto& row : unit->skillInfo->specialSkillList) {
            // An unknown skill name gives null, and the test stops there, as there would be
            // nothing to set the fields on.
            ZKSkillScriptBase* skill = AddSkill(object, row.skillType);
            ASSERT_TRUE(skill) << unit->Name << ": there is no skill " << row.skillType;
            // All levels are tried, since a misspelt field may stand in just one of them.
            for (const auto& level : row.levelInfoList)
                for (const auto& [name, value] : level.propertyInfoList)
                    EXPECT_TRUE(SetSkillField(*skill, name, value)) << row.skillType << " can't take " << name;
        }
}

TEST_F(ShippedTablesTest, EveryLaneMatchCanBeSetUp) {
    // Four missions in all, numbers 1 and 2 of both modes. The maps of number 1 have two routes
    // per side, those of number 2 a single one.
    for (const int mode : {ZKUniqueCodeDefine::MiddleCode_Mission_PvP, ZKUniqueCodeDefine::MiddleCode_Mission_Skirmish})
        for (const int number : {1, 2}) {
            const auto mission = tables.infoTable_Mission->Find(ZKUniqueCodeInfo::MakeUniqueCode(11, mode, number));
            ASSERT_TRUE(mission) << mode << number;
            const auto map = tables.infoTable_TerrainMap->Find(mission->linkedMapCode);
            ASSERT_TRUE(map) << mission->MapName;
            for (const GameTerms::Team side : {GameTerms::Blue, GameTerms::Red}) {
                const ZKResInfo_TerrainMap::Base* base = map->GetBaseInfo(side);
                ASSERT_TRUE(base && !base->posHeroName.empty() && !base->posCitadelName.empty());
                EXPECT_EQ(map->GetRouteSize(side), number == 1 ? 2 : 1);
                // There is one place for minions per route, and each place has to point to a route
                // of its own side.
                EXPECT_EQ(base->contSpawnMinionInfo.size(), map->GetRouteList(side).size());
                for (const auto& point : base->contSpawnMinionInfo)
                    EXPECT_TRUE(point && map->GetRoute(side, point->idxTargetRoute)) << mission->MapName;

                const ZKResInfo_Mission::Spawning& spawning = mission->GetSpawningInfo(side);
                for (const auto& wave : {spawning.oddWaveList, spawning.evenWaveList}) {
                    EXPECT_TRUE(!wave.empty() && wave.size() <= 6) << "their numbers are limited";
                    for (const uint32_t code : wave)
                        EXPECT_TRUE(tables.infoTable_UnitStatus->Find(code)) << code;
                }
                const auto& turrets = spawning.turretArrangementInfo;
                EXPECT_EQ(turrets.contArrangementInfo.size(), base->contSpawnTurretInfo.size());
                // With a citadelTier of 3, the tiers 0, 1 and 2 each need at least one turret.
                for (int tier = 0; tier < turrets.citadelTier; ++tier)  // a gap would keep the citadel safe for ever
                    EXPECT_TRUE(std::ranges::count(turrets.contArrangementInfo, tier,
                                                   &ZKResInfo_Mission::TurretArrangement::Info::tier));
                for (const auto& turret : turrets.contArrangementInfo) {
                    EXPECT_TRUE(tables.infoTable_UnitStatus->Find(turret.entityCode)) << turret.entityCode;
                    // A negative index becomes huge in the cast and so fails here too.
                    EXPECT_LT(static_cast<size_t>(turret.idxPosition), base->contSpawnTurretInfo.size());
                }
            }
            for (const auto& monster : mission->contNeutralUnit) {
                EXPECT_TRUE(tables.infoTable_UnitStatus->Find(monster.entityCode)) << monster.entityCode;
                EXPECT_LT(static_cast<size_t>(monster.idxPositionObject), map->contNeutralUnitInfo.size());
            }
        }
}

TEST_F(ShippedTablesTest, UpgradesCostAndGiveSomething) {
    const FeatureInfo& upgrades = *tables.featureInfo;
    for (int step = 1; step <= 3; ++step)
        for (int first = 0; first < 5; ++first)
            for (int i = 0; i < 5; ++i) {
                const FeatureInfo::Item& item = *upgrades.GetItem(step, first, i);
                EXPECT_TRUE(item.value > 0 && item.cost > 0) << step << first << i;
                // Types count from 0 and their texts from 1, so type 0 needs featureinfo1.
                EXPECT_TRUE(ZKLocalization::Contains("featureinfo" + engine::ToText(static_cast<int>(item.type) + 1)));
            }
    // A step below 1 or above 3 gives the item of step 3. Comparing addresses shows that it is the
    // very same entry and not just an equal one.
    for (const int step : {0, 4})
        EXPECT_EQ(upgrades.GetItem(step, 2, 4), &upgrades.step3[2].item[4]);
    for (const auto& [code, unit] : tables.infoTable_UnitStatus->contResourceInfo) {
        if (!unit->aiFeatureBuild) continue;
        std::map<int, int> steps;  // by slot
        for (const auto& choice : unit->aiFeatureBuild->featureList) {
            // The slot is counted only once it is known to be 0 to 4. A third choice for a slot
            // brings its count to 3 and passes; a fourth fails, as there are only three steps of
            // upgrades.
            EXPECT_TRUE(choice.slot >= 0 && choice.slot < 5 && ++steps[choice.slot] <= 3) << unit->Name;
            EXPECT_TRUE(choice.feature >= 0 && choice.feature < FeatureInfo::MAX_TYPE) << unit->Name;
            EXPECT_TRUE(choice.level >= 1 && choice.level <= ZKResInfo_UnitStatus::MaxLevel) << unit->Name;
        }
    }
}
