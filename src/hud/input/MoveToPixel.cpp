/*
 * Takes the part's present screen depth and maps the pixels back to the world at it; does nothing
 * without part or camera.
 */
#include "hud/input/MoveToPixel.h"

#include "engine/draw/Camera.h"
#include "engine/interface/Touches.h"

void MoveToPixel(engine::Object* part, engine::Vector2 pixels) {
    const engine::Camera* camera = engine::Touches::LastCamera();
    if (part && camera) part->SetPosition(camera->ToWorld(pixels, camera->ToScreen(part->Position()).z));
}
