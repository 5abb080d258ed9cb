/*
 * Draws chosen figures in chosen poses, once for each entry of `Views`, for people to look at. The
 * test reads the environment and calls `Draw` for each view, which finds the prefabs with
 * `PathOf`, freezes them with `Strike` and saves one picture. Every view gets an `App` of its own,
 * so nothing of one picture is left in the next. Without a folder and figures the test passes
 * without doing anything.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Shot.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "skills/RegisterSkills.h"
#include "support/SheetStage.h"

using namespace engine;

namespace {

struct ViewPoint {
    const char* name;
    float pitch, turn;    // degrees; a figure that is turned by 180 looks at the camera
    float pixelsPerUnit;  // of a tall phone screen in a match, or larger
    float height;         // of a figure's cell as it is seen, in units
};
constexpr ViewPoint Views[] = {{"Battle", 50, 125, 80, 2.4f}, {"Near", 16, 150, 150, 2.7f}};

struct Pose {
    std::string clip;
    float time = 0;
};

// The first folder that has the file wins. A name found in none comes back as it is, so a whole
// path can be given too.
std::string PathOf(const std::string& name) {
    for (const char* folder : {"Player/Prefabs/", "NonPlayer/Prefabs/Minion/", "NonPlayer/Prefabs/Structure/",
                               "NonPlayer/Prefabs/Neutral/", "NonPlayer/Prefabs/Monster/"}) {
        const std::string path = std::string("Base/Character/") + folder + name;
        if (Resources::Bytes(path, {"xml"})) return path;
    }
    return name;
}

std::vector<Pose> PosesOf(const std::string& text) {  // "Idle@0;Run@0.2"
    std::vector<Pose> poses;
    for (const std::string& each : Split(text, ';')) {
        const size_t at = each.find('@');
        // Without an `@` the pose is the very beginning of the clip.
        poses.push_back({each.substr(0, at), at == each.npos ? 0 : std::stof(each.substr(at + 1))});
    }
    return poses;
}

void Strike(Object* figure, const Pose& pose) {
    auto* clips = figure->Get<Clips>();
    // Figures without clips, or without this one, are left as they are.
    if (ClipState* state = clips ? clips->State(pose.clip) : nullptr) {
        clips->Play(pose.clip);
        // Set after `Play`, so that the chosen moment stands; with speed 0 the frame before the
        // shot does not move it on.
        state->time = pose.time;
        state->speed = 0;
    }
}

void TellSize(const std::string& name, Object* figure) {
    size_t parts = 0, triangles = 0;
    for (Renderer* renderer : figure->GetAllBelow<Renderer>()) {
        const auto* mesh = dynamic_cast<const Mesh*>(renderer);
        // Other renderers and meshes without data are not counted.
        if (!mesh || !mesh->data) continue;
        ++parts;
        // Three entries make a triangle.
        triangles += mesh->data->triangles.size() / 3;
    }
    std::printf("%s: %zu parts, %zu triangles\n", name.c_str(), parts, triangles);
}

void Draw(const ViewPoint& view, const std::vector<std::string>& names, const std::vector<Pose>& poses, float space,
          const std::string& folder) {
    App app{{.headless = true}};
    RegisterPictures();
    const size_t cells = names.size() * poses.size();
    // Several poses give each figure a row of its own. With a single pose figures fill rows of up
    // to 7, so 9 of them need (9 + 6) / 7 = 2 rows. There has to be at least one figure and one
    // pose, as this is a divisor.
    const size_t columns = poses.size() > 1 ? poses.size() : std::min<size_t>(7, cells);
    const size_t rows = (cells + columns - 1) / columns;
    const float across = 2.4f * space, down = view.height * space;
    const float width = across * static_cast<float>(columns);
    const float depth = down * static_cast<float>(rows), pitch = view.pitch * DegreesToRadians;
    MakeStage({.width = width, .depth = depth, .strips = static_cast<int>(columns), .pitch = view.pitch});
    for (size_t cell = 0; cell < cells; ++cell) {
        const std::string& name = names[cell / poses.size()];
        Object* figure = Instantiate(PathOf(name));
        ASSERT_NE(figure, nullptr) << name;
        const auto column = static_cast<float>(cell % columns), row = static_cast<float>(cell / columns);
        // Puts the feet 82 percent down the cell, leaving most of it for the body.
        const float seen = depth / 2 - (row + 0.82f) * down;  // above the middle of the picture, 1 above the ground
        // Seen from above at this pitch, a ground point at z appears z * sin - cos above the
        // middle; this solves for z. In `Battle`, one row gives `seen` = 1.2 - 1.97 = -0.77 and z
        // = (-0.77 + 0.64) / 0.77 = -0.16.
        figure->SetPosition({(column + 0.5f) * across - width / 2, 0, (seen + std::cos(pitch)) / std::sin(pitch)});
        figure->SetLocalEuler({0, view.turn, 0});
        Strike(figure, poses[cell % poses.size()]);
        // Once per figure: only for its first pose, and only in the first view. The addresses can
        // be compared because `view` refers into `Views` itself.
        if (cell % poses.size() == 0 && &view == Views) TellSize(name, figure);
    }
    app.Frame(0.001f);
    // One figure in one pose makes 192 by 192 pixels in `Battle` and 360 by 405 in `Near`.
    EXPECT_TRUE(Shot(folder + "/Figures" + view.name + ".png", static_cast<int>(width * view.pixelsPerUnit),
                     static_cast<int>(depth * view.pixelsPerUnit)));
}

}  // namespace

/// For looking at figures: SHOTS=folder FIGURES="Agni;TurretBlue" POSES="Idle@0;Attack1@0.4" draws them as in a match
/// and near. SPACE=2 gives each twice as much room.
TEST(FigureSheet, ShowsFiguresInPoses) {
    const char *folder = std::getenv("SHOTS"), *names = std::getenv("FIGURES"), *poses = std::getenv("POSES"),
               *space = std::getenv("SPACE");
    // Has to come before the names are used, as `getenv` returns null for what is not set. The
    // other two have defaults.
    if (!folder || !names) return;
    for (const ViewPoint& view : Views)
        Draw(view, Split(names, ';'), PosesOf(poses ? poses : "Idle"), space ? std::stof(space) : 1, folder);
}
