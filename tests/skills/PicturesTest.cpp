/*
 * Checks what ends up on screen: sockets, drawn positions, shadows, sprite sheets, afterimages and
 * worn weapons. The tests build small object trees by hand or from XML, run frames where time
 * matters, and then read the objects back. Match state and picture are kept apart here: a unit's
 * Position() is where the match has it, while unit->object is what is drawn, and the two may
 * differ for a while or, in a crowd, for good.
 */
#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/scene/Scene.h"
#include "skills/CombineSkinedMesh.h"
#include "skills/RegisterSkills.h"
#include "skills/SnapShot.h"
#include "skills/ZKComponent_SocketBone.h"
#include "skills/ZKFakeShadow.h"
#include "skills/ZKUVAnimation.h"
#include "support/TestContent.h"
#include "support/TestWorld.h"

using namespace engine;

// Four objects carry the Socket_ prefix but two entries are expected. The Socket_Top directly
// under the unit must not displace the one below Head, and Socket_Tail must add nothing.
TEST(Pictures, SocketsAreFoundByTheNamesOfTheirBones) {
    TestWorld world;
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    Object* body = Object::Make("Body", unit->object);
    Object* head = Object::Make("Socket_Top", Object::Make("Head", body));
    Object::Make("Socket_Top", unit->object);
    Object::Make("Socket_Tail", body);
    Object* hand = Object::Make("Socket_Weapon1", body);
    unit->SocketBone()->Initialize();
    EXPECT_EQ(unit->SocketBone()->contSocketBone.size(), 2u);
    EXPECT_EQ(unit->Top(), head);
    EXPECT_EQ(unit->GetSocket(ZKGameDataDefine::SocketBoneType::Weapon1), hand);
}

TEST(Pictures, UnitsAreDrawnWhereTheyAre) {
    TestWorld world;
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    unit->SetPosition({3, 0, 4});
    // The height in the direction has to be dropped. A model tilted along (1, 5, 0) would give a
    // dot product with Right of about 0.2 instead of nearly 1.
    unit->SetFacingDirection({1, 5, 0});
    world.app.Run(30, 0.03f);
    EXPECT_LT(Distance(unit->object->Position(), {3, 0, 4}), 0.1f);
    EXPECT_GT(Dot(unit->object->Forward(), Right), 0.99f);  // upright
}

TEST(Pictures, WhoeverSharesASpotIsDrawnBesideTheOthers) {
    TestWorld world;
    ZKUnitEntity* own = world.Player();
    ZKUnitEntity* friends[] = {world.Hero(GameTerms::Blue), world.Hero(GameTerms::Blue)};
    const ZKUnitEntity* minion = world.Minion(GameTerms::Red);
    const ZKUnitEntity* tower = world.Structure(GameTerms::Red);
    const ZKUnitEntity* crowd[] = {own, friends[0], friends[1], minion};
    const auto shown = [](const ZKUnitEntity* unit) { return unit->object->Position(); };
    constexpr float frame = 0.03f;
    for (int i = 0; i < 120; ++i) {
        const Vector3 last = shown(friends[0]);
        world.app.Run(1, frame);
        // The picture may slide at 2.1 units a second at most, which is 0.063 in one frame of 0.03
        // s.
        ASSERT_LT(Distance(shown(friends[0]), last), 2.1f * frame) << "nobody jumps";
    }
    // The tower is left out of the crowd because it also stays on the spot, as the player's own
    // unit does; the others make room around them, no farther than about one unit.
    for (const ZKUnitEntity* unit : crowd) {
        EXPECT_LT(shown(unit).Length(), 1.01f);
        for (const ZKUnitEntity* other : crowd)
            EXPECT_TRUE(other == unit || Distance(shown(unit), shown(other)) > 0.7f);
    }
    EXPECT_EQ(shown(own), Zero) << "where the hand has put him";
    EXPECT_EQ(shown(tower), Zero);
    EXPECT_EQ(friends[0]->Position(), Zero) << "in the match nothing has changed";
    // The unit moves 0.1 a round in the match, with one step and one frame each, so the sideways
    // offset has to fade while he is walking and not only once he stands.
    for (int i = 0; i < 100; ++i) {  // walks off
        friends[0]->SetPosition({0, 0, static_cast<float>(i) * 0.1f});
        world.Step();
        world.app.Run(1, frame);
    }
    EXPECT_LT(std::abs(shown(friends[0]).x), 0.05f) << "back on his way";
}

TEST(Pictures, ShadowsLieUnderUnitsThatAreSeen) {
    TestWorld world;
    Object* eye = Object::Make("Camera");
    eye->SetTag("MainCamera");
    eye->Add<Camera>();
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue, {3, 1, 4});
    auto* shadow = unit->object->Add<ZKFakeShadow>();
    shadow->CreateShadow();
    world.app.Run(1, 0.03f);
    ASSERT_TRUE(shadow->shadow && shadow->shadow->Shown());
    // The unit stands at height 1, yet the shadow keeps to the ground at 0.02 and takes only x and
    // z from him.
    EXPECT_EQ(shadow->shadow->Position(), (Vector3{3, 0.02f, 4}));
    EXPECT_EQ(shadow->shadow->Find("Spot")->Up(), Up);

    unit->isUIVisible = false;
    world.app.Run(1, 0.03f);
    EXPECT_FALSE(shadow->shadow->Shown());
    // Visibility is given back first, so that death alone can be what hides the shadow in the next
    // check.
    unit->isUIVisible = true;
    unit->ChangeAliveState(false);
    world.app.Run(1, 0.03f);
    EXPECT_FALSE(shadow->shadow->Shown());
}

TEST(Pictures, SheetsShowTheirFramesInOrder) {
    using Loop = ZKUVAnimation::LoopType;
    struct Case {
        Loop loop;
        int start, end, loops;
        std::vector<int> frames;
        bool shownAfterwards;
    };
    // endFrame is exclusive: 0 to 3 shows 0, 1, 2. Clamp is expected to begin at 0 even with
    // startFrame 1, and it alone leaves the mesh enabled. Pingpong shows its turning frame twice
    // and stops before it is back at 0.
    const Case cases[] = {
        {Loop::Normal, 0, 3, 2, {0, 1, 2, 0, 1, 2}, false},
        {Loop::Clamp, 1, 3, 1, {0, 1, 2}, true},
        {Loop::Pingpong, 0, 4, 1, {0, 1, 2, 3, 3, 2, 1}, false},
    };
    for (const Case& each : cases) {
        App app{{.headless = true}};
        Object* object = Object::Make("Sheet");
        object->SetVisible(false);
        auto* mesh = object->Add<Mesh>();
        auto* sheet = object->Add<ZKUVAnimation>();
        sheet->currentLoopType = each.loop;
        sheet->startFrame = each.start;
        sheet->endFrame = each.end;
        sheet->loopCount = each.loops;
        sheet->fps = 10;
        object->SetVisible(true);
        std::vector<int> frames;
        for (int i = 0; i < 20; ++i) {
            // At 10 fps a picture lasts 0.1 s, so a frame of 0.11 s moves on by one picture.
            // Twenty frames outlast the longest case of seven, and the isPlaying check keeps the
            // rest out of the list.
            app.Frame(0.11f);
            if (sheet->isPlaying) frames.push_back(sheet->currentFrame);
        }
        EXPECT_EQ(frames, each.frames);
        EXPECT_EQ(mesh->Enabled(), each.shownAfterwards);
    }
}

TEST(Pictures, DashesLeaveAfterimages) {
    App app{{.headless = true}};
    Object* figure = Object::Make("Figure");
    Object::Make("Body", figure)->Add<Mesh>();
    figure->Add<Skin>();
    auto* dash = figure->Add<SnapShot>();
    app.Run(10, 0.05f);
    EXPECT_GE(dash->m_SnapShotList.size(), 2u);
    EXPECT_LE(dash->m_SnapShotList.size(), 4u);
    // A Ref turns false once its object is destroyed, so it can be tested after the image has
    // faded, when a plain pointer would dangle.
    const Ref<Object> last = dash->m_SnapShotList.back().objs[0];
    EXPECT_FALSE(last->Get<Mesh>()->data->points.empty());
    dash->SetCanBirth(false);
    app.Run(10, 0.05f);
    EXPECT_FALSE(last);

    // With neither mesh nor skin there is nothing to copy, and the component is expected to take
    // itself off the object.
    Object* empty = Object::Make("Empty");
    empty->Add<SnapShot>();
    EXPECT_EQ(empty->Get<SnapShot>(), nullptr);
}

TEST(Pictures, WeaponsMoveWithTheirModel) {
    RegisterPictures();
    TestContent content{{"Model.xml", R"(<Object name="Model">
                           <Object name="Arm"><Object name="Socket_Weapon1"/></Object>
                           <Skin name="Axe"><Mesh name="Arm"/></Skin>
                           <CombineSkinedMesh weapon="Axe"/>
                         </Object>)"}};
    Object* model = Instantiate("Model");
    auto* hand = model->Get<CombineSkinedMesh>();
    // The component hangs a separate weapon on the hand socket and hides the one from the file.
    // The worn skin must be bound to this model's own Arm, or it would not follow the arm's
    // movement.
    ASSERT_TRUE(hand->shortyOnceWorn);
    EXPECT_EQ(hand->shortyOnceWorn->Parent(), model->FindDeep("Socket_Weapon1"));
    EXPECT_EQ(hand->shortyOnceWorn->Get<Skin>()->bones[0], model->Find("Arm"));
    EXPECT_FALSE(hand->weapon->Visible());
}
