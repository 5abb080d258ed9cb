/*
 * Builds by hand what is needed to turn a pixel into a place or a unit: the tap limits, a floor to
 * hit, a tagged camera on a rig, a camera for the interface and the touch components. Finger
 * presses at pixels, the touch components work out what was meant, and a walk ends up as a command
 * in agent, where WasSent collects it.
 */
#pragma once

#include "RegisterRooms.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/DeviceOptions.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "hud/Finger.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKTouchMaster.h"
#include "support/TestWorld.h"

/// A match world with the camera, the floor and the touches of a match scene. A tap moves less than 30 pixels in less
/// than 0.4 seconds.
struct TouchedField : TestWorld, Finger {
    // Made before the constructor's body runs, so the body can already give it its AI.
    ZKUnitEntity* hero = Player();
    ZKPlayerControlAI* agent;
    ZKCameraManager* camera;
    ZKTouchMaster* touches;
    ZKClickLandAndMove* clicks;

    TouchedField() {
        RegisterRooms();
        DeviceOptions::Singleton()->virtualPad = false;
        ZKGameDataDefine::Settings settings;
        settings.tapSenseRangeLand = settings.tapSenseRangeObject = settings.tapSenseRangeScreen = 30;
        settings.checkTapJitterTimeLand = settings.checkTapJitterTimeObject = settings.checkTapJitterTimeScreen = 0.4f;
        settings.cameraToTargetLengthMin = 14;
        settings.cameraToTargetLengthMax = 22;
        // Fresh settings for each field, so limits set by another test do not carry over.
        ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);

        hero->AI()->SetAIType(ZKComponent_AI::AIType::Player);
        agent = hero->AI()->PlayerControlAI();
        engine::Object* floor = engine::Object::Make("Floor");
        floor->SetTag("Floor");
        // The box is 1 thick, so half a unit down puts its upper face at height 0, where the units
        // stand.
        floor->SetPosition({0, -0.5f, 0});
        floor->Add<engine::BoxCollider>()->size = {400, 1, 300};

        engine::Object* rig = engine::Object::Make("CameraRig");
        engine::Object* eye = engine::Object::Make("Camera", rig);
        eye->SetTag("MainCamera");
        // Pitched 50 degrees, the camera looks straight at the rig's origin: 14.14 times the
        // tangent of 50 degrees is 16.85. The distance comes to 22, the upper limit set above.
        eye->SetLocalPosition({0, 16.85f, -14.14f});
        eye->SetLocalEuler({50, 0, 0});
        eye->Add<engine::Camera>()->fov = 36;
        camera = rig->Add<ZKCameraManager>();
        engine::Object* flat = engine::Object::Make("InterfaceCamera");
        flat->SetTag("UICamera");
        flat->Add<engine::Camera>()->ortho = 1;
        touches = engine::Object::Make("Touches")->Add<ZKTouchMaster>();
        clicks = touches->object->Add<ZKClickLandAndMove>();
        Frames(3);  // until the engine's own tick has set everything up
    }

    /// Where the player has sent the champion since the last call; false when nowhere.
    bool WasSent(engine::Vector3& place) {
        // Filled in even when the answer is false, so the place means something only after true.
        // Any command is taken out, also one that is no Move.
        place = agent->commandDesValue;
        return std::exchange(agent->newCommand, ZKPlayerControlAI::Command::Invalid) ==
               ZKPlayerControlAI::Command::Move;
    }
    bool WasSent() {
        engine::Vector3 place;
        return WasSent(place);
    }
};
