/*
 * Checks which cells of a small field each side sees and what follows for the units on it. The
 * fixture builds the fog, Reveal adds a source of sight, Judge lets the fog work once, and Seen
 * prints one side's view as rows that can be compared. Changes to revealers and units show only
 * after the next judging. The tests run one frame before they judge, and those with walls place
 * them before that frame. View 0 belongs to Blue and view 1 to Red.
 */
#include <gtest/gtest.h>

#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Physics.h"
#include "map/Component_Fog.h"
#include "map/FogViews.h"
#include "sim/ZKUnitEntity.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

using engine::Object;
using engine::Vector3;
using Checks = FOWSystem::LOSChecks;

namespace {

/// A match on a field of 16 x 16 cells, one unit each, around the origin: cell (8, 8) lies there.
struct Fog : testing::Test {
    TestWorld world;
    FOWSystem* fog = nullptr;

    Fog() {
        fog = Object::Make("Fog")->Add<FOWSystem>();
        fog->worldSizeX = fog->worldSizeY = fog->textureSize = 16;
        fog->worldSizeY = 8;  // rows 4 to 12 are swept
    }

    static void Wall(Vector3 place, Vector3 size) {
        Object* wall = Object::Make("Wall");
        wall->SetPosition(place);
        wall->Add<engine::BoxCollider>()->size = size;
    }
    // The revealer sees for Blue, so it appears in view 0. The fog goes on using it when the
    // caller drops the result; it ends with DeleteRevealer.
    static FOWSystem::RevealerRef Reveal(Checks los, Vector3 place, float radius, float inner = 1) {
        const auto revealer = FOWSystem::CreateRevealer();
        revealer->isActive = true;
        revealer->force = FOWSystem::Blue;
        revealer->los = los;
        revealer->pos = place;
        revealer->outer = radius;
        revealer->inner = inner;
        return revealer;
    }
    // Nine steps contain exactly one judging wherever the cycle stands, so callers need not know
    // the count.
    void Judge() { world.Step(9); }  // once in nine steps

    /// Rows from low z to high z, "#" where that side sees; only those with something in them.
    std::string Seen(int view = 0) const {
        std::string rows;
        for (int y = 0; y < 16; ++y) {
            std::string row;
            // Asks for the middle of each cell: x = 10 becomes place 2, and cell 8 becomes 0.
            for (int x = 0; x < 16; ++x)
                row += fog->IsVisible(view, {static_cast<float>(x - 8), 0, static_cast<float>(y - 8)}) ? '#' : '.';
            if (row.find('#') != std::string::npos) rows += std::to_string(y) + " " + row + "\n";
        }
        return rows;
    }
};

}  // namespace

TEST_F(Fog, EachWayOfSeeingLightsItsCells) {
    Wall({2, 1, 0}, {0.5f, 2, 0.5f});    // cell (10, 8)
    Wall({0, 0, -1}, {0.5f, 2, 0.5f});   // cell (8, 7), where lines downward begin
    // Cell (5, 8) behind this wall stays lit in the Fast case, so only walls at the height of the
    // viewer block the sight.
    Wall({-2, 20, 0}, {0.5f, 2, 0.5f});  // far above
    world.app.Frame(0.02f);
    const struct {
        Checks los;
        float radius, inner;
        const char* seen;
    } cases[] = {
        {Checks::None, 3.7f, 1,
         "5 ......#####.....\n6 .....#######....\n7 .....#######....\n8 .....#######....\n"
         "9 .....#######....\n10 .....#######....\n11 ......#####.....\n"},
        {Checks::Fast, 3.7f, 1,
         "5 ......#...#.....\n6 .....##...##....\n7 .....######.....\n8 .....######.....\n"
         "9 .....######.....\n10 .....#######....\n11 ......#####.....\n"},
        {Checks::EveryUpdate, 2.3f, 2,
         "6 ........#.......\n7 .......###......\n8 ......####......\n9 .......###......\n"},
    };
    // None ignores walls and gives the full disc: with 3.7 it reaches 3 x 3 + 2 x 2 = 13 but not 3
    // x 3 + 3 x 3 = 18. Fast lights the walls themselves and leaves what lies behind them dark:
    // cell (11, 8) behind (10, 8), and cells 7 to 9 in rows 5 and 6 behind (8, 7).
    for (const auto& each : cases) {
        const auto revealer = Reveal(each.los, {0, 0, 0}, each.radius, each.inner);
        Judge();
        EXPECT_EQ(Seen(), each.seen) << static_cast<int>(each.los);
        EXPECT_EQ(Seen(1), "");
        FOWSystem::DeleteRevealer(revealer);
        Judge();
        EXPECT_EQ(Seen(), "");
    }
}

TEST_F(Fog, HalvesRoundToEvenCells) {
    world.app.Frame(0.02f);
    // Neighbours at distance 1 stay dark, so the single lit cell shows which way both halves were
    // rounded.
    Reveal(Checks::None, {0.5f, 0, 1.5f}, 1.2f);  // between cells 8 and 9 (8 counts), between 9 and 10 (10 counts)
    Judge();
    EXPECT_EQ(Seen(), "10 ........#.......\n");
}

TEST_F(Fog, AtTheEdgeOnlyCellsInsideAreLit) {
    world.app.Frame(0.02f);
    // Place -9 is cell -1, just outside. With radius 3, cells 0 and 1 lie one and two away and are
    // lit, while cell 2 is three away and stays dark. All four ways must cope with a centre
    // outside the field.
    for (const Checks los : {Checks::None, Checks::Fast, Checks::EveryUpdate, Checks::OnlyOnce})
        Reveal(los, {-9, 0, 0}, 3);
    Judge();
    EXPECT_EQ(Seen(),
              "6 ##..............\n7 ##..............\n8 ##..............\n9 ##..............\n10 ##..............\n");
    EXPECT_TRUE(fog->IsVisible(0, {-500, 0, 0}));  // counts as the cell at the edge
}

TEST_F(Fog, StructuresKeepWhatTheySawAtFirst) {
    world.app.Frame(0.02f);
    ZKUnitEntity* tower = world.Structure(GameTerms::Red, {3, 0, 0});
    tower->Fog()->range = 1.6f;
    Judge();
    Judge();
    const std::string first = "7 ..........###...\n8 ..........###...\n9 ..........###...\n";
    EXPECT_EQ(Seen(1), first);
    // The tower moves from cell 11 to cell 5, but its view stays where it was first judged. Only
    // stopping and restarting makes it look again, and then from the new place.
    tower->SetPosition({-3, 0, 0});
    Judge();
    EXPECT_EQ(Seen(1), first);
    tower->Fog()->StopRevealer();
    Judge();
    EXPECT_EQ(Seen(1), "");
    tower->Fog()->RestartRevealer();
    Judge();
    EXPECT_EQ(Seen(1), "7 ....###.........\n8 ....###.........\n9 ....###.........\n");
    EXPECT_TRUE(tower->Fog()->IsVisible(GameTerms::Blue)) << "towers are always visible";
}

TEST_F(Fog, UnitsAreVisibleToWhoeverLightsTheirPlace) {
    // The wall runs along the whole field at x = 0, so the hero on the left and the minion on the
    // right cannot light each other's place. The monster stands on the hero's side.
    Wall({0, 1, 0}, {0.5f, 2, 16});
    world.app.Frame(0.02f);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {-3, 0, 0});
    ZKUnitEntity* minion = world.Minion(GameTerms::Red, {3, 0, 0});
    ZKUnitEntity* monster = world.Monster({-5, 0, 0});
    // Twenty steps hold at least two judgings.
    world.Step(20);
    EXPECT_TRUE(hero->Fog()->IsVisible(FOWSystem::Blue));
    EXPECT_FALSE(hero->Fog()->IsVisible(GameTerms::Red));
    EXPECT_FALSE(minion->Fog()->IsVisible(GameTerms::Blue));
    EXPECT_TRUE(monster->Fog()->IsVisible(GameTerms::Blue));
    EXPECT_FALSE(monster->Fog()->IsVisible(GameTerms::Neutral));

    // The minion's own light now counts for Blue too. It lights the place it stands on, and so it
    // gives itself away.
    minion->Fog()->SetRevealForceMode(Component_Fog::RevealForceMode::AddBlue);
    world.Step(20);
    EXPECT_TRUE(minion->Fog()->IsVisible(GameTerms::Blue));
    minion->Fog()->StopRevealer();  // dead units keep their last answer and light nothing
    world.Step(20);
    EXPECT_TRUE(minion->Fog()->IsVisible(GameTerms::Blue));
    // The fog itself is dark there again; only the unit's kept answer still says visible.
    EXPECT_FALSE(fog->IsVisible(0, minion->Position()));
    minion->Fog()->RestartRevealer();
    world.Step(20);
    EXPECT_FALSE(minion->Fog()->IsVisible(GameTerms::Blue)) << "sees for its own side again";

    // Works within a single step, without waiting for the next judging.
    fog->forceShowAll = true;
    world.Step(1);
    EXPECT_TRUE(minion->Fog()->IsVisible(GameTerms::Blue));
    fog->object->Destroy();
    // Far outside the field, which no longer matters once the fog is gone.
    minion->SetPosition({100, 0, 100});
    world.Step(1);
    EXPECT_TRUE(hero->Fog()->IsVisible(GameTerms::Red)) << "without fog everybody sees everything";
}

/// What units see decides whom they attack: a turned phone must not see earlier than the others.
TEST_F(Fog, ViewsAreJudgedAtTheSameStepsWhateverTheScreenDoes) {
    // Lists the steps at which the view changed. The revealer moves at each step, so a judging
    // shows up as a change, and the list gives the rhythm of the judgings.
    const auto stepsOfChange = [this](bool turn) {
        std::string changes;
        const auto revealer = Reveal(Checks::None, {}, 2);
        for (int step = 0; step < 36; ++step) {
            const std::string before = Seen();
            revealer->pos.x = static_cast<float>(step % 8);
            // The height differs each time, so it is a real change of size at every fifth step.
            if (turn && step % 5 == 0) world.app.SetSize(640, 300 + step);
            world.Step(1);
            if (Seen() != before) changes += std::to_string(step) + " ";
        }
        FOWSystem::DeleteRevealer(revealer);
        // Clears the view for the next run and completes the cycle: 36 + 9 = 45 steps are five
        // times nine, so both runs start at the same point of it.
        Judge();
        return changes;
    };
    world.app.Frame(0.02f);
    const std::string steady = stepsOfChange(false);
    EXPECT_FALSE(steady.empty());
    EXPECT_EQ(stepsOfChange(true), steady);
}

TEST_F(Fog, TextureShowsTheRawViewFirstAndThenTheSmoothOne) {
    world.app.Frame(0.02f);
    // Reads the lowest byte of a pixel; the rows of the texture are 16 wide.
    const auto red = [this](size_t x, size_t y) { return fog->texture0()->pixels[y * 16 + x] & 255; };
    Reveal(Checks::None, {0, 0, 0}, 1);  // one cell
    Judge();
    // The one lit cell is spread evenly over the 3 x 3 cells around it: 255 / 9 = 28 in each. Cell
    // (6, 8) is two away and gets nothing.
    EXPECT_EQ(red(8, 8), 255u / 9);
    EXPECT_EQ(red(7, 9), 255u / 9);
    EXPECT_EQ(red(6, 8), 0u);
    world.app.SetSize(640, 333);
    // The first judging after a change of size shows the view without that spreading: 255 in the
    // cell itself and 0 beside it.
    Judge();
    EXPECT_EQ(red(8, 8), 255u);
    EXPECT_EQ(red(7, 9), 0u);
}

TEST_F(Fog, JudgingTakesNoMemory) {
    world.app.Frame(0.02f);
    for (const Checks los : {Checks::None, Checks::Fast, Checks::EveryUpdate, Checks::OnlyOnce})
        Reveal(los, {1, 0, 0}, 5);
    // The first judging may still reserve memory and does the work that is needed only once. The
    // one counted after it must manage without.
    Judge();
    EXPECT_EQ(AllocationsIn([this] { Judge(); }), 0);
}

TEST(MinimapFog, PlaneHasWholeStepsAndTheUpperSideOutside) {
    // Width 5 in 2 parts would be 2.5 each, but the step is cut to 2, so the points lie at -2.5,
    // -0.5 and 1.5 and not at the right edge. Two rows of three points make the six, and point 4
    // is the middle of the upper row.
    const auto mesh = MinimapFog::CreatePlaneMesh("Fog", 2, 0, 5, 10, false);
    EXPECT_EQ(mesh->points.size(), 6u);
    EXPECT_EQ(mesh->points[5], (Vector3{1.5f, 0, 5}));  // 2 x 2 - 2.5
    EXPECT_EQ(mesh->uv[4].x, 0.5f);
    EXPECT_EQ(mesh->triangles, (std::vector<int>{0, 3, 1, 3, 4, 1, 1, 4, 2, 4, 5, 2}));
    EXPECT_EQ(mesh->normals[0], engine::Up);
}
