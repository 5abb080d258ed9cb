/*
 * Turns a champion's figure while the player drags, and frames it for the champion shown. Loaded()
 * finds model and camera by name, Frame() follows the finger, and CameraUpdate() sets size, place
 * and facing; a missing part is skipped.
 */
#include "lobby/champions/ModelViewControll.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "ui/ScreenParts.h"

using engine::Vector3;

void ModelViewControll::Loaded() {
    model = FindPart(object, "Model");
    modelCamera = FindPart<engine::Camera>(object, "Camera");
}

void ModelViewControll::Frame() {
    const engine::Input::Pressing finger = engine::Input::Primary();
    // Runs in frames without a drag too, so the first turn measures one frame's movement and the
    // figure doesn't jump. A move to the right gives a negative value.
    const float way = std::exchange(oldMousePosition, finger.position).x - finger.position.x;
    if (!isDrag) {
        isDrag = finger.down;
        return;
    }
    // Ten pixels to the left in a frame of 0.02 s at speed 1 turn it by 0.2.
    if (model) model->Turn({0, way * engine::Clock::FrameTime() * speed, 0});
    // Set after the turn, so the frame of release still counts.
    isDrag = !finger.up;
}

void ModelViewControll::CameraUpdate(uint32_t champId) {
    struct Framing {
        uint32_t champion;
        float size;
        Vector3 position;
    };
    const Framing framings[] = {
        {1, 1.8f, {0, 1.27f, -3}},
        {2, 1.8f, {0, 1.67f, -2.75f}},
        {4, 1.75f, defaultPos},
        {14, 1.85f, {0, 1.32f, -2.5f}},
    };
    // Champions without a row in the table keep this framing.
    Framing framing{champId, 1.8f, defaultPos};
    for (const Framing& each : framings)
        if (each.champion == champId) framing = each;
    if (modelCamera) {
        modelCamera->ortho = framing.size;
        modelCamera->object->SetLocalRotation({});
        modelCamera->object->SetLocalPosition(framing.position);
    }
    if (model) model->SetForward({0, 0, -1});
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterModelViewControll() {
    engine::Describe<ModelViewControll>("ModelViewControll")
        .Fields<&ModelViewControll::speed, &ModelViewControll::defaultPos>();
    engine::Describe<UILobby3DModel>("UILobby3DModel").Fields<&UILobby3DModel::mats>();
}
