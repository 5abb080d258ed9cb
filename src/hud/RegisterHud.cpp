#include "hud/RegisterHud.h"

#include "engine/Values.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKSkillUIManager.h"

using engine::Describe;

/// Touches on the battlefield, the camera and aiming.
static void DescribeTouches() {
    Describe<ZKCameraManager>("ZKCameraManager");
    Describe<ZKSkillUIManager>("ZKSkillUIManager").Field<&ZKSkillUIManager::templates>("templates");
}

/// What players press: skills, commands, portraits, pad.
static void DescribeButtons() {}

/// The battle screen with its map, score, bars and banners.
static void DescribeScreen() {}

/// Boxes over the match: upgrades, votes, options.
static void DescribeBoxes() {}

void RegisterHud() {
    DescribeTouches();
    DescribeButtons();
    DescribeScreen();
    DescribeBoxes();
}
