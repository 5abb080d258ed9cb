/*
 * Feeds keys, mouse moves and clicks to the developer tools and runs frames by hand to see how
 * they react. The fixture serves scenes and prefabs from strings; a test loads a scene, looks up
 * the component in question and then reads its public fields. Input is fed between frames, so
 * feeding and running alternate. The cheat tasks act on real units instead, so their test builds a
 * battle world and counts simulation steps.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "RegisterRooms.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "match/ZKGameManager.h"
#include "match/developer/AnimationTest.h"
#include "match/developer/Cheat.h"
#include "match/developer/Console.h"
#include "match/developer/EffectTestScene.h"
#include "sim/ZKUnitEntity.h"
#include "support/TestContent.h"
#include "support/TestWorld.h"

using engine::Input;

namespace {

// The ground is one unit thick and centred at -0.5, which puts its surface at height 0. The camera
// looks straight down, and 360 pixels of half height over 10 units give the 36 pixels per unit
// that Drag reckons with.
constexpr const char* Stage =
    "<Scene><Camera name='Eye' tag='MainCamera' pos='0,10,0' rot='90,0,0' ortho='10'/>"
    "<Object name='Ground' pos='0,-0.5,0'><BoxCollider size='40,1,40'/></Object>"
    "<Object name='Test'><EffectTestScene effectPrefabs='Spark'/></Object></Scene>";
constexpr const char* Clips =
    "<Clips><Clip name='Idle' length='1' wrap='loop'/><Clip name='Attack1' length='1'/><Clip name='Skill1' "
    "length='1'/></Clips>";

struct DeveloperTest : testing::Test {
    // The order of Spark's children matters: a childless object, a group, then the particles. The
    // tap test relies on the group coming before the particles.
    TestContent content{{"Scenes/Effects.xml", Stage},
                        {"Scenes/Clips.xml",
                         "<Scene><Object name='Rig' pos='0,0,-5'><Camera name='Eye'><AnimationTest "
                         "prefabs='One;Two'/></Camera></Object></Scene>"},
                        {"Spark.xml",
                         "<Object name='Spark'><Object name='Empty'/><Object name='Group'><Object name='Inner'/>"
                         "</Object><Particles name='Late'/></Object>"},
                        {"One.xml", "<Object name='One'><Clips file='OneClips'/></Object>"},
                        {"Two.xml", "<Object name='Two'><Clips file='TwoClips'/></Object>"},
                        {"OneClips.xml", Clips},
                        {"TwoClips.xml", "<Clips><Clip name='Special' length='1'/></Clips>"}};
    DeveloperTest() { RegisterRooms(); }
    // The flag is global and the console test turns it off. Setting it back here also covers a
    // test that ends early on a failed assertion.
    ~DeveloperTest() override { ZKBuildOptionDefine::useDebugLog = true; }

    void Frame() { content.app.Run(1, 1.0f / 60); }
    template <class T>
    T* Open(const char* scene) {
        engine::LoadScene(scene);
        Frame();
        Frame();
        return engine::FindFirst<T>();
    }
    /// One unit of the ground is 36 pixels; the middle of the screen is its origin.
    void Drag(float from, float to) {
        // Press, movement and release get a frame apiece, so that the scene meets them one after
        // another. Drag(2, 5) presses at x 712 and lets go at x 820.
        Input::FeedMouseMove({640 + from * 36, 360});
        Input::FeedMouseButton(0, true);
        Frame();
        Input::FeedMouseMove({640 + to * 36, 360});
        Frame();
        Input::FeedMouseButton(0, false);
        Frame();
    }
};

}  // namespace

TEST_F(DeveloperTest, ConsoleOpensOnlyWithDebugLinesAndClears) {
    ZKGameManager* root = ZKGameManager::Singleton();
    auto* console = root->Get<Console>();
    ASSERT_TRUE(console);
    const auto press = [&] {
        // Down and up are fed in separate frames, so that the next call is a new key press and not
        // the same one still held.
        Input::FeedKey(engine::Key::BackQuote, true);
        Frame();
        Input::FeedKey(engine::Key::BackQuote, false);
        Frame();
    };
    // Without debug lines neither the key nor a click may open the console.
    ZKBuildOptionDefine::useDebugLog = false;
    press();
    console->OnClick();
    EXPECT_FALSE(console->show);

    ZKBuildOptionDefine::useDebugLog = true;
    press();
    EXPECT_TRUE(console->show);
    press();
    // The entries are put in directly, so the list is long enough to scroll. For a hundred lines
    // the two bounds below allow between 10 and 40 units a line.
    root->debugMsgList.assign(100, {"a", "", {}});
    console->OnClick();
    Frame();
    Frame();
    EXPECT_GT(console->scrollPos.y, 1000);  // at the end of the hundred lines, not beyond
    EXPECT_LT(console->scrollPos.y, 4000);

    // Mouse positions count upwards from the bottom edge, so a small y is low on the screen.
    Input::FeedMouseMove({30, 20});  // "Clear" in the lower left corner
    Input::FeedMouseButton(0, true);
    Frame();
    Input::FeedMouseButton(0, false);
    Frame();
    EXPECT_TRUE(root->debugMsgList.empty());
}

TEST_F(DeveloperTest, TapsPlayAnEffectAndDragsLetItFly) {
    auto* scene = Open<EffectTestScene>("Effects");
    ASSERT_TRUE(scene);
    const auto shown = [] { return engine::FindObject("Spark"); };
    Drag(2, 2);
    EXPECT_FALSE(shown());  // nothing is chosen

    scene->selectPrefab = "Spark";
    scene->projectileSpeed = 10;
    // The ends are 0.9 units apart, so the speed of 10 set above must not apply and the effect has
    // to stay where it appeared.
    Drag(2, 2.9f);  // up to one unit is a tap
    ASSERT_TRUE(shown());
    EXPECT_FALSE(scene->curPS);  // the group before it ends the search
    const float tapped = shown()->Position().x;
    content.app.Run(60, 1.0f / 60);
    EXPECT_FLOAT_EQ(shown()->Position().x, tapped);
    // The effect outlives the first second and is gone after five more, and with it the flag that
    // says one is alive.
    content.app.Run(300, 1.0f / 60);
    EXPECT_FALSE(shown());
    EXPECT_FALSE(scene->isAliveObject);

    Drag(2, 5);
    content.app.Run(60, 1.0f / 60);
    ASSERT_TRUE(shown());
    // Three units of drag make a projectile. It starts at 2 and covers 10 units in one second,
    // hence 12; the tolerance leaves room for the odd frame of flight within Drag. It flies one
    // unit above the ground.
    EXPECT_NEAR(shown()->Position().x, 12, 0.5f);
    EXPECT_NEAR(shown()->Position().y, 1, 0.01f);
}

TEST_F(DeveloperTest, EachChampionShowsItsOwnClips) {
    auto* scene = Open<AnimationTest>("Clips");
    ASSERT_TRUE(scene);
    scene->unit = engine::Instantiate("One");
    // The unit is set by hand, so InitUnit has to be called to read its clips. It also spreads
    // them over layers, attacks on 1 and skills on 2.
    scene->InitUnit();
    EXPECT_EQ(scene->aniNameList, (std::vector<std::string>{"Idle", "Attack1", "Skill1"}));
    auto* clips = scene->unit->Get<engine::Clips>();
    EXPECT_EQ(clips->State("Attack1")->layer, 1);
    EXPECT_EQ(clips->State("Skill1")->layer, 2);
    Frame();
    scene->unit = engine::Instantiate("Two");
    scene->InitUnit();
    // The list is replaced and not extended: nothing of the first champion's clips may remain.
    EXPECT_EQ(scene->aniNameList, std::vector<std::string>{"Special"});
    Frame();
}

TEST(CheatTest, PanelIsNeverSeenAndItsTasksEndWhatTheyBegin) {
    TestWorld world;
    RegisterRooms();
    // The reference does not keep the panel alive; it turns false once the object is gone, which
    // happens within the first frame.
    engine::Ref<engine::Object> panel = engine::Object::Make("Cheat");
    panel->Add<Cheat>();
    world.app.Run(1, 1.0f / 60);
    EXPECT_FALSE(panel);

    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    const auto has = [&](ZKBasisBuffDefine::Type type) { return hero->BasisBuff()->IsBuffActive(type); };
    ZKFixedUpdator::StartCoroutine(Cheat::unitStun(hero));
    ZKFixedUpdator::StartCoroutine(Cheat::SilenceTime(hero, 3));
    // Thirty steps are one second. The checks fall after 1, 2.3 and 3.3 seconds, so the stun has
    // to end between the first two and the silence of 3 seconds between the last two.
    world.Step(30);
    EXPECT_TRUE(has(ZKBasisBuffDefine::Type::Stunned));
    EXPECT_TRUE(has(ZKBasisBuffDefine::Type::Silence));
    world.Step(40);
    EXPECT_FALSE(has(ZKBasisBuffDefine::Type::Stunned));
    EXPECT_TRUE(has(ZKBasisBuffDefine::Type::Silence));
    world.Step(30);
    EXPECT_FALSE(has(ZKBasisBuffDefine::Type::Silence));
}
