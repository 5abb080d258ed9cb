#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <span>

#include "engine/draw/Shot.h"
#include "skills/ChampionWorld.h"
#include "skills/ZKMeshEffectContainer.h"
#include "support/SheetStage.h"

using engine::Vector3;

static int Setting(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

/// For looking at skills: SHOTS=folder CHAMPION=2 uses each of the champion's skills on a group of others and draws it
/// at several moments; an ally stands behind him. With ATTACK=1 he stands beside them and goes on with his blows or
/// shots. FIRST=1 uses his first skill before each, for those that build on it; OTHERS=3 leaves one of the four out.
/// The pictures are named after skill and step: Agni_Skill1_020.png.
TEST(SkillSheet, ShowsAChampionsSkills) {
    constexpr int moments[] = {5, 10, 15, 20, 25, 30, 40, 50, 65, 90, 120};
    constexpr std::pair<uint32_t, Vector3> others[] = {
        {1, {4, 0, 0}}, {5, {5, 0, 2}}, {16, {6, 0, -1}}, {20, {3, 0, -2}}};
    const char* folder = std::getenv("SHOTS");
    const int number = Setting("CHAMPION", 0), first = Setting("FIRST", 0);
    const auto count = static_cast<size_t>(std::clamp(Setting("OTHERS", 4), 1, 4));
    const bool attacks = std::getenv("ATTACK");
    if (!folder || !number) return;
    for (int slot = 1; slot <= 4; ++slot) {
        ChampionWorld world(static_cast<uint32_t>(number));
        ZKSkillScriptBase* skill = world.champion->Skill()->GetSkillBySlotType(slot);
        if (!skill) continue;
        MakeStage({.width = 16, .depth = 9});
        engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
        ZKUnitEntity* target = nullptr;
        for (const auto& [other, place] : std::span(others).first(count)) {
            ZKUnitEntity* enemy = world.Champion(other, GameTerms::Red, place);
            enemy->SetFacingDirectionImm(engine::Right * -1);
            if (!target) target = enemy;
        }
        ZKSkillScriptBase& attack = *world.champion->Skill()->normalAttack;
        if (attacks) attack.target = target;
        world.Champion(3, GameTerms::Blue, {-3.5f, 0, -1})->SetFacingDirectionImm(engine::Right);
        world.champion->SetPosWithRenderer({attacks ? 2.7f : 4 - std::clamp(skill->distance, 2.0f, 5.0f), 0, 0});
        world.champion->SetFacingDirectionImm(engine::Right);
        const auto use = [&](ZKSkillScriptBase& used) {
            used.target = target;
            used.areaPos = target->Position();
            used.dir = engine::Right;
            EXPECT_TRUE(world.Use(used)) << used.object->name;
        };
        const auto step = [&] {
            if (attacks) attack.StartSkillProcessing();
            world.Step();
            world.app.Frame(ZKFixedUpdator::currentStepDelta);
        };
        world.Step(3);
        if (first) {
            use(*world.champion->Skill()->GetSkillBySlotType(first));
            for (int i = 0; i < 45; ++i)
                step();
        }
        use(*skill);
        int steps = 0;
        for (const int moment : moments) {
            for (; steps < moment; ++steps)
                step();
            const std::string file = engine::Format("{0}/{1}_{2:D3}.png", folder, skill->object->name, moment);
            EXPECT_TRUE(engine::Shot(file, 960, 540));
        }
    }
}
