#pragma once

#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class View;

enum class Clear { Color, Depth, None };

/// Sees a part of the world, or an interface. Cameras with a low depth draw first, of equal ones the older.
class Camera : public Component {
public:
    static constexpr float Near = 0.3f, Far = 1000;  // an `ortho` one also sees what is as far behind it

    Camera();
    ~Camera() override;
    static const std::vector<Camera*>& All();  // the older first, hidden ones too; gaps are null
    static std::vector<Camera*> InOrder();     // the shown ones as they draw
    static Camera* Main();                     // the first shown one tagged "MainCamera", or null
    static Camera* Interface();                // the first shown one tagged "UICamera", or null

    Vector3 ToScreen(Vector3 world) const;  // pixels from the bottom left, z the distance; far outside if behind
    bool Shows(Vector3 world, float margin = 0) const;  // on the screen, or so many pixels beside it
    Ray ThroughScreen(Vector2 pixels) const;            // also outside the screen
    Vector3 ToWorld(Vector2 pixels, float distance) const;
    Matrix Projection(float aspect) const;
    Matrix ViewMatrix() const;
    bool Sees(const Bounds& bounds) const;

    float fov = 60;   // vertical, degrees
    float ortho = 0;  // half the height in world units; 0: in perspective
    float depth = 0;  // world cameras 0, interface cameras 1
    Clear clear = Clear::Color;
    Color background{0.08f, 0.1f, 0.18f, 1};
    bool grey = false;  // everything that it draws, in shades of grey
    Ref<Object> only;   // draws that tree alone,
    Ref<View> into;     // into this widget
};

/// One directional light, found by its tag.
class Light : public Component {
public:
    Light();
    ~Light() override;
    static Light* First();  // the oldest shown one, or null

    Color color{1, 0.96f, 0.88f, 1};
    float strength = 1;
    bool shadows = false;  // kept; blobs are the only shadows here
};

/// A colour over the whole screen that comes or goes; touches pass.
void FadeScreen(Color color, float from, float to, float seconds, float delay = 0);
Color FadeNow();  // moves on with the frame's time; clear when there is none

}  // namespace engine
