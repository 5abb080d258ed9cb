/*
 * Builds small scenes in a headless app, fills a frame from them and checks which steps it holds
 * and in what order. AddCamera and AddBox make the objects, and Steps refills the shared frame and
 * returns its steps as a short string, so a test can change the scene and ask again. What a test
 * reads from the frame itself dates from the latest call of Steps.
 */
#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Mesh.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"

using namespace engine;

class DrawOrderTest : public testing::Test {
protected:
    Camera* AddCamera(const char* tag, float depth) {
        Object* object = Object::Make("Camera");
        object->SetTag(tag);
        object->SetPosition({0, 0, -10});
        Camera* camera = object->Add<Camera>();
        camera->depth = depth;
        return camera;
    }
    Mesh* AddBox(Object* parent = nullptr) { return Object::Make("Box", parent)->Add<Mesh>(); }

    /// "W3" for a world camera that sees three parts, "F" for panels or an interface.
    std::string Steps() {
        frame.Fill(1280, 720);
        std::string text;
        for (const Frame::Step& step : frame.steps) {
            if (!text.empty()) text += " ";
            if (step.kind == Frame::Step::Flat) {
                text += "F";
                continue;
            }
            int parts = 0;
            for (const WorldList::Step& drawn : frame.SightAt(step.index).list.steps)
                parts += drawn.count;
            text += "W" + std::to_string(parts);
        }
        return text;
    }

    // Declared before frame, so it is built first and destroyed last.
    App app{{.headless = true}};
    Frame frame;
};

TEST_F(DrawOrderTest, CamerasByDepthAndBarsRightAfterTheirWorld) {
    AddBox();
    AddBox();
    // Two boxes without a camera give no step at all.
    EXPECT_EQ(Steps(), "");
    AddCamera("MainCamera", 0);
    EXPECT_EQ(Steps(), "W2 F");
    Object::Make("UI Root")->Add<Root>();
    Camera* interface = AddCamera("UICamera", 1);
    EXPECT_EQ(Steps(), "W2 F F");
    interface->depth = 2;
    AddCamera("", 1);  // looks at the winners and covers the battlefield with its status bars
    // By depth 0, 1 and 2: the new camera draws both boxes again, after the main camera's bars and
    // before the interface.
    EXPECT_EQ(Steps(), "W2 F W2 F");
}

TEST_F(DrawOrderTest, WorldCamerasLeaveOutWhatOthersShow) {
    AddCamera("MainCamera", 0);
    Object* root = Object::Make("UI Root");
    root->Add<Root>();
    AddBox(root);
    Object* hero = Object::Make("Hero");
    AddBox(hero);
    AddBox(hero);
    AddBox();
    // Four boxes exist, but the one below the UI root is left out of the world: 2 + 1 = 3.
    EXPECT_EQ(Steps(), "W3 F F");

    Camera* portrait = AddCamera("", 0);
    portrait->only = hero;
    // The hero's two boxes leave the main camera's list, 3 - 2 = 1, and come in the portrait's own
    // step.
    EXPECT_EQ(Steps(), "W1 F W2 F");
    Object* frameOfIt = Object::Make("Portrait", root);
    portrait->into = frameOfIt->Add<View>();
    EXPECT_EQ(Steps(), "W1 F F") << "now it draws into the widget";
    // A picture inside a widget is no step of the frame. The interface's layer refers to it by an
    // index, which has to be checked before SightAt takes it.
    const int sight = frame.LayerAt(frame.steps.back().index).sights.front();
    ASSERT_GE(sight, 0);
    EXPECT_EQ(frame.SightAt(sight).list.steps.at(0).count, 2);
    portrait->object->SetVisible(false);
    EXPECT_EQ(Steps(), "W1 F F") << "and stays out of the world while nobody looks";
}

TEST_F(DrawOrderTest, ClearThingsFromBackToFrontAndMarksOnTheGroundFirst) {
    AddCamera("MainCamera", 0);
    struct Case {
        const char* shape;
        Vector3 place;
    };
    // Behind each other as seen from z = -10; the mark lies on the ground in front of all.
    const Case cases[] = {{"ball", {0, 1, 2}}, {"box", {0, 1, 8}}, {"ring", {0, 0.1f, -3}}, {"cone", {0, 1, 5}}};
    for (const Case& each : cases) {
        Mesh* mesh = AddBox();
        mesh->object->SetPosition(each.place);
        mesh->shape = each.shape;
        mesh->look = "Transparent/Diffuse";
        mesh->Build();
    }
    AddBox();
    // Called just to fill the frame; the string isn't needed.
    Steps();
    std::string order;
    for (const WorldList::Step& drawn : frame.SightAt(0).list.steps)
        order += drawn.mesh->name + " ";
    // The plain box comes first, then the ring although it is nearest, then the others by falling
    // distance from z = -10: 18, 15 and 12.
    EXPECT_EQ(order, "box ring box cone ball ");
}
