/*
 * Makes the figures of units, champions and monsters and checks that they have the clips and
 * sockets listed for them, with each clip long enough for its blow. The units come from the
 * resource tables, which the fixture loads anew for each test. What champions and monsters need
 * stands in tables of Needs, which ExpectAll takes apart and compares with the instantiated
 * figure. Most checks only note a failure and go on, while a missing figure ends the test.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKResInfo_CachePrefab.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

/// What a figure lacks is passed over without a word in a match, so it is missed here.
class FiguresTest : public testing::Test {
protected:
    // The members app and tables are initialised before this body runs, although they are declared
    // at the end of the class, so the app already stands when the tables are loaded.
    FiguresTest() {
        RegisterRooms();
        ZKBuildOptionDefine::useEncrypt = false;
        tables.Initialize();
        tables.StartLoadResourceInfo();
    }
    // The socket may lie at any depth below the figure. "Weapon1" is looked for as
    // "Socket_Weapon1".
    void ExpectSocket(const Object* figure, const std::string& name) {
        EXPECT_TRUE(figure->FindDeep("Socket_" + name)) << figure->name << " has no socket " << name;
    }

    // Both lists are parted by semicolons, and sockets may be empty.
    struct Needs {
        const char *name, *clips, *sockets;  // a clip with the second at which its blow lands
    };
    // Throws when the figure is missing, because the fatal assertions of GoogleTest can't be used
    // in a function that returns a value. A caller can therefore use the result without a check
    // for null.
    const Object* ExpectAll(const std::string& folder, const Needs& needs) {
        SCOPED_TRACE(needs.name);
        const Object* figure = Instantiate(folder + needs.name);
        if (!figure) throw std::runtime_error("There is no figure " + folder + needs.name);
        for (const std::string& each : Split(needs.clips, ';')) {
            const auto parts = Split(each, '@');
            EXPECT_GT(figure->Get<Clips>()->Length(parts[0]), parts.size() > 1 ? std::stof(parts[1]) : 0) << parts[0];
        }
        for (const std::string& socket : Split(needs.sockets, ';'))
            if (!socket.empty()) ExpectSocket(figure, socket);
        return figure;
    }

    App app{{.headless = true}};
    ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
};

TEST_F(FiguresTest, UnitsHaveTheClipsAndSocketsOfEveryFight) {
    // With an empty table the loop would check nothing and the test would still pass.
    ASSERT_FALSE(tables.infoTable_UnitFeature->contResourceInfo.empty());
    for (const auto& [code, feature] : tables.infoTable_UnitFeature->contResourceInfo) {
        SCOPED_TRACE(feature->name);
        // The feature leads to the model through linkedPrefabID, while the unit's status is found
        // further down under the feature's own code.
        const auto model = tables.infoTable_CachePrefab->Find(feature->linkedPrefabID);
        ASSERT_TRUE(model) << "CachePrefab lacks " << feature->linkedPrefabID;
        Object* figure = Instantiate(model->filePath);
        ASSERT_TRUE(figure) << "There is no figure " << model->filePath;
        for (const char* socket : {"Center", "HittedEffect", "Top"})
            ExpectSocket(figure, socket);
        const auto* clips = figure->Get<Clips>();
        ASSERT_TRUE(clips);
        // A unit without a status or without skills needs no more than its model, the three
        // sockets and a Clips component.
        const auto unit = tables.infoTable_UnitStatus->Find(code);
        const SkillInfo* skills = unit ? unit->skillInfo.get() : nullptr;
        if (!skills) continue;
        std::vector<std::string> attacks;
        // If a unit has both kinds of attack, the names of the ranged one replace those of the
        // melee one.
        if (skills->defaultMelee) attacks = skills->defaultMelee->animationName;
        if (skills->defaultRange) attacks = skills->defaultRange->animationName;
        for (const std::string& attack : attacks)
            EXPECT_EQ(clips->Length(attack), 1) << attack;
        // A unit that doesn't attack isn't asked for the clips of standing, running and dying.
        if (attacks.empty()) continue;
        for (const char* clip : {"Idle", "Run", "Die"})
            EXPECT_GT(clips->Length(clip), 0) << clip;
        figure->Destroy();
    }
}

TEST_F(FiguresTest, ChampionsHaveWhatTheirSkillsPlay) {
    // The first row asks that Chiyou's Skill3 lasts longer than 0.53 s and that he has
    // Socket_Weapon1. Parts of a skill such as Skill3_A and Skill3_B are clips of their own, each
    // with its own moment or none.
    constexpr Needs all[] = {
        {"Chiyou", "Skill3@0.53", "Weapon1"},
        {"Agni", "Skill1@0.43;Skill2;Skill3@0.3;Skill4@0.8", ""},
        {"Robin", "Skill2;Skill3@0.43;Skill4@0.6", "AttackEffect;Weapon"},
        {"Isis", "Skill1;Skill2;Skill3", ""},
        {"Zhaoyun", "Skill1@0.36;Skill2@0.5;Skill3_A;Skill3_B;Skill3_C;Skill4_A@0.33;Skill4_B@0.33;Skill4_C@0.33", ""},
        {"Max", "Skill2@0.6;Skill4@1.13", "AttackEffect"},
        {"WhiteRabbit", "Skill1@0.2;Skill2;Skill3;Special@0.56", ""},
        {"SunWuKong", "Skill1@1.36;Skill2_A;Skill2_B;Skill3@0.7;Special@0.2", ""},
        {"Tao", "Skill1@0.2;Special", ""},
        {"MasterWong", "Skill3@0.6;Special@1.53", "Skill1;Skill2;Skill3;Skill4;Skill5"},
        {"Skadi", "Skill1@0.2;Skill2@0.33;Skill3@0.2;Special@3", ""},
        {"Hel", "Skill1@0.2;Skill2@0.3;Skill3_A@0.4;Skill3_B", "Skill3"},
        {"Xingtian", "Skill1@1.5;Skill2;Skill3@1;Skill4", "Weapon1"},
        {"HouYi", "Skill1@0.4;Skill4@1.4", "Weapon"},
        {"Jiknyeo", "Skill1;Skill2;Skill3;Skill4", ""},
        {"Hades", "Skill1;Skill2;Skill3;Skill4@0.6", ""},
        {"MiHo", "Skill1;Skill2;Special@0.8", "Skill1"},
        {"Medusa", "Attack2@0.4;Skill4@0.3", "Weapon1"},
        {"Selene", "Skill1@0.1;Skill2;Skill3@1.5;Skill4@0.5", ""},
        {"Ronin", "Skill1@0.1;Skill2;Skill3@0.3;Special@1.2", ""},
        {"Poseidon", "Skill1@0.45;Skill2_A;Skill2_B;Skill3", ""},
    };
    for (const Needs& needs : all) {
        const Object* figure = ExpectAll("Base/Character/Player/Prefabs/", needs);
        // Every champion needs this clip, so it is asked for here instead of in each row.
        EXPECT_GT(figure->Get<Clips>()->Length("Win"), 0);
    }
}

TEST_F(FiguresTest, MonstersHaveWhatTheirSkillsAndEntrancesPlay) {
    // Clip names are passed on as they are written, so "intro" and "_Intro" are different names.
    constexpr Needs all[] = {
        {"SwampSlime", "Skill1@1.5", ""},
        {"GolemMeth", "Skill1@1.43", ""},
        {"Cerberus", "Skill1", ""},
        {"Shaman", "Skill1@0.53", ""},
        {"GolemAbaddon", "Skill1@2.8;intro@2.3", ""},
        {"Yeti", "Skill1@2", ""},
        {"IceBird", "Skill1@6.2", ""},
        {"Gargoyle", "Skill1@1.83;intro@3.9", "Skill1"},
        {"SilverMane", "Skill2_Jump@2.7;Skill_Strike@0.8", ""},
        {"Khazhad", "Skill1@2;_Intro_Idle;_Intro@3.6", ""},
        {"Treant", "Skill1@1.95", ""},
    };
    const std::string folder = "Base/Character/NonPlayer/Prefabs/Monster/";
    for (const Needs& needs : all)
        ExpectAll(folder, needs);
    // This child has no "Socket_" before its name, so the list of sockets can't ask for it.
    EXPECT_TRUE(Instantiate(folder + "Gargoyle")->FindDeep("Bip001 Footsteps"));
}

}  // namespace
