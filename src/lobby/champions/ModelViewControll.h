#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

/// A champion's figure before a camera of its own: whoever drags across the screen turns it.
class ModelViewControll : public engine::Component {
public:
    void Loaded() override;
    void Frame() override;
    void CameraUpdate(uint32_t champId);  // takes that champion into the picture, who turns to the front

    engine::Ref<engine::Object> model;
    engine::Ref<engine::Camera> modelCamera;
    float speed = 1;  // degrees a second for each pixel
    engine::Vector3 defaultPos{0, 1.22f, -2.5f};

private:
    bool isDrag = false;
    engine::Vector2 oldMousePosition;
};

/// The materials that such a view may give its figure.
class UILobby3DModel : public engine::Component {
public:
    std::vector<std::string> mats;
};

void RegisterModelViewControll();
