#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Object.h"

/// Shows the clips of champions to those who make them. Sits on the camera, whose rig it turns about the champion.
class AnimationTest : public engine::Component {
public:
    void Frame() override;
    void DebugGui() override;
    void InitUnit();  // prepares the clips of a new unit

    engine::Ref<engine::Object> unit;
    std::vector<std::string> prefabs;      // templates to choose from
    std::vector<std::string> aniNameList;  // clips of the unit
    bool clicked = false;                  // the pointer turns the rig
    engine::Vector2 oldPos;                // of the pointer, one frame ago
    std::string selectChamp = "Select Champ";
    bool openPopup = false;  // the list of templates is open
    bool showDetail = false;

private:
    bool DrawPicker();  // true when another unit was chosen
    void DrawClip(const std::string& name);
};

void RegisterAnimationTest();
