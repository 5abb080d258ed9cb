/*
 * Feeds XML texts of units to two loaders, one filling the table of features and the other the
 * table of states, and compares what arrives in both. The fixture wraps the units in their root
 * element, loads them into emptied tables and keeps the last log line, which is where a refused
 * text explains itself. The tests then look units up by code. They cover a fully described hero,
 * the differences between kinds of unit, and the wording of errors.
 */
#include <gtest/gtest.h>

#include "data/AIFeature.h"
#include "data/RegisterData.h"
#include "data/SkillInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"

using Define = ZKGameDataDefine;

/// Both views of one text.
struct UnitTablesTest : testing::Test {
    // The members are built before this body, so the app already exists when RegisterData() runs.
    // Encryption is off because the tests hand over plain XML.
    UnitTablesTest() {
        ZKBuildOptionDefine::useEncrypt = false;
        RegisterData();
    }

    bool Load(const std::string& units) {
        const std::string text = "<ArrayOfUnitStatus>\n" + units + "</ArrayOfUnitStatus>";
        features.contResourceInfo.clear();
        states.contResourceInfo.clear();
        // The hook overwrites the line with each entry, so the last message of a load is what
        // remains.
        engine::Log::SetHook([this](const engine::LogEntry& entry) { line = entry.text; });
        const auto* loader = ZKResourceInfoLoader::Singleton();
        // The second loader does not run if the first one fails, so the states stay empty and the
        // line holds what the first loader said.
        const bool isLoaded = loader->infoLoader_UnitFeature.LoadWithTextAsset(text, &features) &&
                              loader->infoLoader_UnitStatus.LoadWithTextAsset(text, &states);
        // The hook captures this fixture and must not outlive it.
        engine::Log::SetHook(nullptr);
        return isLoaded;
    }
    // Writes a unit on a single line with its own line feed, so the nth unit of a text stands on
    // line n + 1 unless something else is put between. It has no name unless the fields bring one.
    static std::string Unit(int code, const std::string& type, const std::string& fields = "") {
        return "<UnitStatus><code>" + std::to_string(code) + "</code><type>" + type +
               "</type><formCode>Monster</formCode>" + fields + "</UnitStatus>\n";
    }

    engine::App app{{.headless = true}};
    ZKResInfoTable_UnitFeature features;
    ZKResInfoTable_UnitStatus states;
    std::string line;
};

TEST_F(UnitTablesTest, ReadsAHeroWithAllThatItHas) {
    ASSERT_TRUE(Load(R"(<UnitStatus>
        <formCode>Hero_Agni</formCode> <name>Agni</name> <code>50462720</code>
        <rewardExp>40</rewardExp> <rewardGold>300</rewardGold> <linkedPrefabID>20300200</linkedPrefabID>
        <status><Health>500</Health><AttackSpeed>0.6</AttackSpeed><MovementSpeed>3.5</MovementSpeed><Sight>2</Sight></status>
        <lvupStatus><Health>70</Health><MovementSpeed>1</MovementSpeed></lvupStatus> <levelAP>1.5</levelAP>
        <art><posProjectileLaunch><y>1.25</y><z>0.5</z></posProjectileLaunch><modelScale>2</modelScale></art>
        <ai><customAIName>Fire</customAIName></ai>
        <skillInfo>
            <defaultRange><animationName><string>Attack1</string><string>Attack2</string></animationName><speed>9</speed>
                <isLookAtTarget>true</isLookAtTarget></defaultRange>
            <passiveSkill><trigger>LevelUP</trigger><effect>BuffToMe</effect>
                <paramInt><int>14</int><int>2</int></paramInt><paramFloat><float>0.5</float></paramFloat></passiveSkill>
            <specialSkillList><SpecialSkillInfo><skillType>Agni_Skill1</skillType><levelInfoList>
                <LevelInfo><coolTime>8</coolTime></LevelInfo>
                <LevelInfo><coolTime>7.5</coolTime><propertyInfoList>
                    <PropertyInfo><name>damage</name><value>120</value></PropertyInfo></propertyInfoList></LevelInfo>
            </levelInfoList></SpecialSkillInfo></specialSkillList>
        </skillInfo>
        <aiFeature><featureList><FeatureData><level>3</level><feature>1</feature></FeatureData></featureList></aiFeature>
    </UnitStatus>)"))
        << line;

    const auto feature = features.Find(50462720);
    ASSERT_TRUE(feature);
    EXPECT_EQ(feature->formCode, Define::Hero_Agni);
    // The text names no type, and 0 is also the code of "Hero".
    EXPECT_EQ(feature->typeCode, 0u);
    EXPECT_EQ(feature->linkedPrefabID, 20300200);
    // The x that is left out stays 0, just as the shadow scale below keeps its default of 1 while
    // the model scale is read as 2.
    EXPECT_EQ(feature->artData.posProjectileLaunch, (engine::Vector3{0, 1.25f, 0.5f}));
    EXPECT_EQ(feature->artData.modelScale, 2);
    EXPECT_EQ(feature->artData.shadowScale, 1);
    EXPECT_EQ(feature->AIData.customAIName, "Fire");

    const auto state = states.Find(50462720);
    ASSERT_TRUE(state && state->skillInfo && state->aiFeatureBuild);
    EXPECT_EQ(state->Name, "Agni");
    // The gold of rewardGold arrives under another name here.
    EXPECT_EQ(state->compensationMoney, 300);
    EXPECT_EQ(state->levelAP, 1.5f);
    EXPECT_EQ(state->status.StatusLifeReal(0), 500);
    EXPECT_EQ(state->status.StatusMoveSpeedReal(0), 3.5f);
    // The text says 2, but a hero's sight is set by its kind.
    EXPECT_EQ(state->status.StatusSenseEnemyRangeReal(0), 9);
    EXPECT_EQ(state->lvUpStatus.StatusLifeReal(0), 70);
    // The text asks for 1 per level, yet growth of speed is dropped while the 70 health is kept.
    EXPECT_EQ(state->lvUpStatus.StatusMoveSpeedReal(0), 0) << "speed does not grow";
    EXPECT_EQ(state->aiFeatureBuild->featureList.at(0).level, 3);
    const SkillInfo& skills = *state->skillInfo;
    // A default attack that the text does not describe stays null; here just the ranged one is
    // given.
    EXPECT_FALSE(skills.defaultMelee);
    EXPECT_EQ(skills.defaultRange->animationName, (std::vector<std::string>{"Attack1", "Attack2"}));
    EXPECT_TRUE(skills.defaultRange->isLookAtTarget);
    EXPECT_EQ(skills.passiveSkill->effect, ZKSkillScriptDefine::SkillPassiveEffect::BuffToMe);
    EXPECT_EQ(skills.passiveSkill->paramInt, (std::vector<int>{14, 2}));
    EXPECT_EQ(skills.specialSkillList.at(0).levelInfoList.at(1).coolTime, 7.5f);
    // Property values stay text and are not turned into numbers.
    EXPECT_EQ(skills.specialSkillList[0].levelInfoList[1].propertyInfoList.at(0).value, "120");
}

TEST_F(UnitTablesTest, TheKindDecidesBitsSightAndWhatIsTaken) {
    constexpr uint32_t physical = Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
    // The order of the rows matters: the unit of row n, counted from 0, gets code n + 1 and must
    // come out with typeCode n. A new kind therefore belongs at the place of its type code. All
    // units get the same fields, so the differences in the last three columns come from the kind
    // alone.
    const struct {
        const char* type;
        uint32_t bits;
        float sight;
        bool isFull;
    } kinds[] = {
        {"Hero", Define::ENTITYTYPE_HERO | physical, 9, true},
        {"Minion", Define::ENTITYTYPE_MINION | physical, 6, true},
        {"Neutral", Define::ENTITYTYPE_NEUTRAL | physical, 9, true},
        {"Merchant", Define::ENTITYTYPE_HEROITEM_SELLER, 6, false},
        {"Crystal", Define::ENTITYTYPE_STRUCTURE, 6, false},
        {"Monster", Define::ENTITYTYPE_MINION | physical, 12, true},
        {"Nexus", Define::ENTITYTYPE_STRUCTURE | physical, 9, true},
        {"Tower", Define::ENTITYTYPE_STRUCTURE | physical, 9, true},
    };
    std::string units;
    int code = 0;
    for (const auto& kind : kinds)
        units += Unit(++code, kind.type,
                      "<status><Sight>12</Sight></status><lvupStatus><Health>5</Health></lvupStatus>"
                      "<levelHP>2</levelHP><aiFeature/>");
    ASSERT_TRUE(Load(units)) << line;
    code = 0;
    for (const auto& kind : kinds) {
        const auto state = states.Find(++code);
        EXPECT_EQ(features.Find(code)->typeCode, code - 1u) << kind.type;
        EXPECT_EQ(state->typeInfo, kind.bits) << kind.type;
        // Every unit asks for a sight of 12, but the Monster alone keeps it; the others get the 6
        // or 9 of their kind.
        EXPECT_EQ(state->status.StatusSenseEnemyRangeReal(0), kind.sight) << kind.type;
        // Merchant and Crystal, the two kinds without the physical attack bit, lose their growth
        // and get no skills, though the text gives them the same growth as the rest.
        EXPECT_EQ(state->lvUpStatus.StatusLifeReal(0), kind.isFull ? 5 : 0) << kind.type;
        EXPECT_EQ(state->levelHP, kind.isFull ? 2 : 0) << kind.type;
        EXPECT_EQ(state->skillInfo != nullptr, kind.isFull) << kind.type << ": skills, if only empty ones";
        // All eight units carry an aiFeature element, but it is built for the hero alone, which
        // has code 1.
        EXPECT_EQ(state->aiFeatureBuild != nullptr, code == 1) << kind.type;
    }
    // One of the eight units is a Hero.
    EXPECT_EQ(ZKGlobalData::Singleton()->maxChamp, 1);
}

TEST_F(UnitTablesTest, NamesThePlaceOfWhatIsWrong) {
    const struct {
        std::string units, line;
    } cases[] = {
        {Unit(1, "Hero") + Unit(2, "hero"), "UnitStatus3.xml: line 3: type cannot be \"hero\""},
        {Unit(1, "Hero", "<name>Hel</name>") + "<!-- Agni.xml:2 -->\n" + Unit(1, "Tower", "<name>Agni</name>"),
         "UnitStatus3/Agni.xml: line 3: Agni has the code of Hel"},
        {"<UnitStatus><name>Agni</name></UnitStatus>", "line 2: Agni has the formCode \"\", which is none"},
        {"<UnitStatus><formCode>hero_agni</formCode></UnitStatus>", "formCode \"hero_agni\", which is none"},
        {Unit(1, "Hero", "<rewardExp>12.5</rewardExp>"), "line 2: rewardExp cannot be \"12.5\""},
        {Unit(1, "Hero", "<skillInfo><passiveSkill><trigger>LevelUp</trigger></passiveSkill></skillInfo>"),
         "trigger cannot be \"LevelUp\""},
        {"<UnitStatus>", "element \"UnitStatus\" is not closed"},
    };
    for (const auto& each : cases) {
        EXPECT_FALSE(Load(each.units)) << each.line;
        // Searching for a part leaves the file name in front of the message open where a case does
        // not care about it.
        EXPECT_NE(line.find(each.line), line.npos) << line;
    }
}
