/*
 * Checks how a figure plays its clips and changes its look. Most of it runs on a small figure
 * described in XML within the fixture, so clip names, lengths and materials are known exactly. One
 * test sorts clips into layers and plays them over each other, another switches looks and reads
 * the outline back from the material. The last takes real champions, since the outline there
 * depends on who else is in the world.
 */
#include <gtest/gtest.h>

#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Skin.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "skills/ChampionWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

struct Animation : testing::Test {
    TestContent content{{"Figure.xml", R"(<Skin name="Figure">
                           <Clips file="Figure_Clips"/>
                           <Mesh name="Body"/>
                           <Mesh name="Glow" look="Additive"/>
                         </Skin>)"},
                        {"Figure_Clips.xml", R"(<Clips>
                           <Clip name="Idle" length="1" wrap="loop"/>
                           <Clip name="Run" length="1" wrap="loop"/>
                           <Clip name="Attack01" length="0.8"/>
                           <Clip name="Attack_Stance" length="1"/>
                           <Clip name="AttackSkill" length="1"/>
                           <Clip name="Skill1_Cast" length="1"/>
                           <Clip name="SpecialMove" length="1"/>
                           <Clip name="Die" length="1" wrap="hold"/>
                           <Clip name="Win" length="1"/>
                         </Clips>)"}};
    // Members are initialised in the order of their declaration: the content has to be there
    // before the figure is made from it, and the figure before its components are fetched.
    Object* model = Instantiate("Figure");
    Clips& clips = *model->Get<Clips>();
    ZKComponent_Animation& animation = *model->Add<ZKComponent_Animation>();

    Animation() { animation.Initialize(); }
};

}  // namespace

TEST_F(Animation, AttacksAndSkillsPlayOverTheBasePoses) {
    // Layer 0 holds the base poses, 1 the attacks and 2 the skills. The beginning of a name
    // doesn't settle it: Attack_Stance is a base pose, while AttackSkill is an attack.
    const std::pair<const char*, int> layers[] = {{"Attack01", 1},    {"Attack_Stance", 0}, {"AttackSkill", 1},
                                                  {"Skill1_Cast", 2}, {"SpecialMove", 2},   {"Idle", 0}};
    for (const auto& [clip, layer] : layers)
        EXPECT_EQ(clips.State(clip)->layer, layer) << clip;

    std::vector<std::string> mirrored;
    // Linked listeners hear of each clip that is played, a repeated one included, but not of a
    // clip that the figure lacks.
    animation.linkedAnimation.emplace_back([&](std::string_view clip) { mirrored.emplace_back(clip); });
    animation.PlayAnimation("Run");
    animation.PlayAnimation("Attack01", 2);
    animation.PlayAnimation("Run");  // goes on, and so does the attack
    animation.PlayAnimation("Unknown");
    EXPECT_TRUE(clips.Playing("Run") && clips.Playing("Attack01"));
    EXPECT_EQ(clips.State("Run")->weight, 1);
    EXPECT_EQ(clips.State("Attack01")->speed, 2);
    EXPECT_EQ(mirrored, (std::vector<std::string>{"Run", "Attack01", "Run"}));

    // Dying clears the other layers too: Run is on the base layer and Attack01 above it, and both
    // end.
    animation.PlayAnimation("Die");
    EXPECT_FALSE(clips.Playing("Run") || clips.Playing("Attack01"));
    animation.PlayAnimation("Win");
    // Nobody asked for Idle; it comes along with Win to give it a base pose.
    EXPECT_TRUE(clips.Playing("Win") && clips.Playing("Idle"));
    EXPECT_FLOAT_EQ(animation.ClipLength("Attack01"), 0.8f);
    EXPECT_EQ(animation.ClipLength("Unknown"), 0);
}

TEST_F(Animation, LooksReplaceEachOther) {
    // One reference serves for the whole test, so the looks have to change this material in place.
    const Material& figure = *model->Get<Skin>()->FirstMaterial();
    auto* glow = model->Find("Glow")->Get<Mesh>();
    const Color black{0, 0, 0, 1}, green{0, 1, 0, 1};
    EXPECT_EQ(animation.renderObjectList.size(), 2u);  // the body is part of the skin

    animation.SetTransparent();
    EXPECT_EQ(figure.GetColor("_OutlineColor"), green);
    animation.SetSeleted();
    EXPECT_NE(figure.GetColor("_OutlineColor"), green);
    EXPECT_FLOAT_EQ(figure.GetNumber("_Outline"), 0.003f);
    // Being selected changes the outline of the figure but leaves the glow its own way of drawing.
    EXPECT_EQ(glow->FirstMaterial()->look, "Additive");

    animation.SetInvisible();
    EXPECT_FALSE(model->Get<Skin>()->Enabled() || glow->Enabled());
    animation.ResetRenderState();
    EXPECT_TRUE(model->Get<Skin>()->Enabled() && glow->Enabled());
    EXPECT_EQ(figure.GetColor("_OutlineColor"), black);
    EXPECT_FLOAT_EQ(figure.GetNumber("_Outline"), 0.00075f);
}

TEST(ChampionLooks, ThoseOfOneKindOnBothSidesAreToldApart) {
    constexpr uint32_t chiyou = 1, agni = 2;
    ChampionWorld world(agni);
    const auto edge = [](const ZKUnitEntity* unit) {
        const auto& parts = unit->AnimComponent()->renderObjectList;
        EXPECT_FALSE(parts.empty());
        // A failed expectation doesn't end the lambda, so an empty list must not be indexed; it
        // yields a default colour instead.
        return parts.empty() ? Color() : parts[0].renderer->FirstMaterial()->GetColor("_OutlineColor");
    };
    const ZKUnitEntity* other = world.Champion(chiyou, GameTerms::Red, {5, 0, 0});
    const Color plain = edge(other);
    EXPECT_EQ(edge(world.champion), plain);
    // The second of a kind also changes the one who was there before: both edges differ from the
    // plain one and from each other, while the champion of another kind keeps his.
    const ZKUnitEntity* twin = world.Champion(agni, GameTerms::Red, {8, 0, 0});
    EXPECT_NE(edge(twin), plain);
    EXPECT_NE(edge(world.champion), plain);
    EXPECT_NE(edge(world.champion), edge(twin));
    EXPECT_EQ(edge(other), plain);
    twin->AnimComponent()->SetSeleted();
    // Resetting has to return to the twin's own edge, not to the plain one that the figure above
    // goes back to.
    twin->AnimComponent()->ResetRenderState();
    EXPECT_NE(edge(twin), plain) << "it keeps it";
}
