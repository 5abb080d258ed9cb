/*
 * Draws a picture of chosen effects, a row for each and a column for each age, for people to look
 * at. `RowsOf` reads the names and heights, and `Draw` sets up the stage, runs one common
 * countdown and takes a single shot at its end. Effects start at different moments of the
 * countdown, so that each has just reached its column's age when the picture is taken. Without the
 * two environment variables it needs, the test passes without doing anything.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Text.h"
#include "engine/draw/Shot.h"
#include "engine/draw/Skin.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "skills/RegisterSkills.h"
#include "support/SheetStage.h"

using namespace engine;

namespace {

constexpr const char* Folder = "Base/Effect/MeshPrefabs/";
// `Draw` counts down from the last one, so it has to stay the greatest.
constexpr float Ages[] = {0.05f, 0.15f, 0.3f, 0.5f, 0.8f, 1.3f};  // seconds, a column each
constexpr float PixelsPerUnit = 52;                               // as far away as in a match
constexpr float FlightSpeed = 15;

/// One effect at several moments, each on a figure of a champion's size.
struct Row {
    std::string name;
    float height = 0;  // of the point that it is attached to
    std::vector<Object*> effects{};
    // Goes by the name alone: such effects get no figure and are moved towards their place.
    bool Flies() const { return name.find("Missile") != std::string::npos; }
};

void MakeFigure(Vector3 place) {
    Object* figure = Object::Make("Figure");
    figure->SetPosition(place);
    // 0.55 is half of 1.1, so the body stands on the ground.
    MakePart(figure, {0, 0.55f, 0}, {0.7f, 1.1f, 0.6f}, {0.45f, 0.35f, 0.55f, 1});
    MakePart(figure, {0, 1.45f, 0}, {0.65f, 0.65f, 0.65f}, {0.9f, 0.72f, 0.56f, 1}, "ball");
    figure->Add<Skin>();
}

std::vector<Row> RowsOf(const std::string& names) {  // "HitBlue@1;Heal"
    std::vector<Row> rows;
    for (const std::string& each : Split(names, ';')) {
        const size_t at = each.find('@');
        // Without an `@` the whole text is the name and the height is 0. `std::stof` throws if
        // what follows is no number.
        rows.push_back({each.substr(0, at), at == each.npos ? 0 : std::stof(each.substr(at + 1))});
    }
    return rows;
}

/// `space`: how many figures would fit around one, side by side.
void Draw(std::vector<Row> rows, float space, const std::string& file) {
    constexpr int columns = std::size(Ages);
    // With one row and `space` 1 the stage is 6 * 3.4 = 20.4 wide and (4.2 + 1) * 0.77 = 4.0 deep,
    // a picture of 1060 by 208 pixels.
    const float across = 3.4f * space, down = 4.2f * space;
    const float width = across * columns, depth = (down * static_cast<float>(rows.size()) + 1) * 0.77f;
    MakeStage({.width = width, .depth = depth, .strips = columns});
    const auto placeOf = [&](size_t row, int column) {
        // Centres the grid: columns run from -8.5 to 8.5 at `space` 1, and the first row lies
        // farthest back.
        return Vector3{(static_cast<float>(column) + 0.5f) * across - width / 2, 0,
                       (static_cast<float>(rows.size()) / 2 - static_cast<float>(row) - 0.5f) * down - 0.4f};
    };
    for (size_t row = 0; row < rows.size(); ++row) {
        for (int column = 0; column < columns; ++column) {
            if (!rows[row].Flies()) MakeFigure(placeOf(row, column));
            Object* effect = Instantiate(Folder + rows[row].name);
            ASSERT_NE(effect, nullptr) << rows[row].name;
            for (Label* label : effect->GetAllBelow<Label>())
                label->text = "128";
            // Stays hidden until the countdown reaches its age.
            effect->SetVisible(false);
            rows[row].effects.push_back(effect);
        }
    }
    constexpr float step = 1.0f / 60;
    // `left` is the time until the picture. The column for 0.3 is skipped until 0.3 seconds
    // remain, while the one for 1.3 runs from the start.
    for (float left = Ages[columns - 1]; left > 0; left -= step) {
        for (size_t row = 0; row < rows.size(); ++row) {
            for (int column = 0; column < columns; ++column) {
                if (left > Ages[column]) continue;
                Object* effect = rows[row].effects[static_cast<size_t>(column)];
                // A missile is set back by what it still has to fly, 4.5 units at 0.3 seconds, and
                // so nears its place as the picture is taken.
                effect->SetPosition(placeOf(row, column) + Up * rows[row].height -
                                    Right * (rows[row].Flies() ? left * FlightSpeed : 0));
                if (rows[row].Flies()) effect->SetForward(Right);
                effect->SetVisible(true);
            }
        }
        App::Current()->Frame(step);
    }
    EXPECT_TRUE(Shot(file, static_cast<int>(width * PixelsPerUnit), static_cast<int>(depth * PixelsPerUnit)));
}

}  // namespace

/// For looking at effects: SHOTS=folder EFFECTS="HitDmg@2;Coin" draws each at several moments, a row each. SPACE=3
/// leaves three times as much room around them.
TEST(EffectSheet, ShowsEffectsAtSeveralMoments) {
    const char *folder = std::getenv("SHOTS"), *names = std::getenv("EFFECTS"), *space = std::getenv("SPACE");
    if (!folder || !names) return;
    // Has to exist before the pictures are registered, and as long as `Draw` runs its frames.
    App app{{.headless = true}};
    RegisterPictures();
    Draw(RowsOf(names), space ? std::stof(space) : 1, std::string(folder) + "/Effects.png");
}
