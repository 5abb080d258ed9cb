/*
 * Runs the tile search by itself, and then units that walk its paths among walls, buildings and
 * other units. A search leaves its result in a static list of ZKAStar, goal first, while a unit
 * keeps its own list from start to goal. The walking tests give an order, advance the world
 * through Walk and then look at the position, the state of the order and the count on the unit
 * layer. A world step is a thirtieth of a second and a tile is 0.75 wide, so speed 3 makes 0.1 a
 * step.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUtility.h"
#include "map/ZKAStar.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

using engine::Vector3;

namespace {

constexpr int Walls = ZKTileMapManager::LAYER_TERRAIN_WALL;

struct Path : testing::Test {
    TestWorld world;

    void Wall(int x, int fromY, int toY) {
        auto& map = world.world.TileMapManager()->GetTileMapByLayer(Walls)->map;
        for (int y = fromY; y <= toY; ++y)
            map[static_cast<size_t>(x)][static_cast<size_t>(y)] = 1;
    }
    static std::vector<ZKPointInt2> Search(ZKPointInt2 start, ZKPointInt2 end, int mask = Walls) {
        // True does not mean that the goal was reached: a blocked goal also yields a path, to the
        // closest tile. The points are copied, since the next search writes to the same list.
        EXPECT_TRUE(ZKAStar::AStarSearchLayer(start.x, start.y, end.x, end.y, mask, 250, 100));
        return {ZKAStar::pathList.begin(), ZKAStar::pathList.begin() + ZKAStar::totalLength};
    }
    // Looks at the tile and its eight neighbours. The edge of the map counts as something, and the
    // bounds are tested first so that no index leaves the layer.
    static bool TouchesSomething(ZKPointInt2 tile, int mask) {
        for (int x = tile.x - 1; x <= tile.x + 1; ++x)
            for (int y = tile.y - 1; y <= tile.y + 1; ++y)
                if (!ZKTileLayer::ValidTile_X(x) || !ZKTileLayer::ValidTile_Y(y) ||
                    ZKTileUtil::IsLayerValuePositive(mask, x, y))
                    return true;
        return false;
    }
    /// Steps with these units walking at that speed, whatever their stats say.
    void Walk(const std::vector<ZKUnitEntity*>& units, int steps, float speed = 3) {
        for (int i = 0; i < steps; ++i) {
            for (ZKUnitEntity* unit : units)
                unit->MoveControl()->walkSpeed = speed;
            world.Step();
        }
    }
    int UnitsOn(Vector3 position) {
        ZKPointInt2 tile;
        ZKTileLayer::GetTileIndexByRealPos(position, tile);
        return world.world.TileMapManager()
            ->GetTileMapByLayer(ZKTileMapManager::LAYER_UNIT)
            ->map[static_cast<size_t>(tile.x)][static_cast<size_t>(tile.y)];
    }
};

using Tiles = std::vector<ZKPointInt2>;

}  // namespace

TEST_F(Path, IsThinnedWhereNothingIsNear) {
    EXPECT_EQ(Search({20, 20}, {20, 20}), (Tiles{{20, 20}, {20, 20}}));
    EXPECT_EQ(Search({20, 20}, {21, 20}), (Tiles{{21, 20}, {20, 20}}));
    EXPECT_EQ(Search({20, 20}, {60, 40}), (Tiles{{60, 40}, {20, 20}}));
    Wall(38, 32, 32);  // on the straight line, far from the way
    // In row 32 the straight line is at 48 - 21 * 16 / 34, about column 38, where the wall stands,
    // so the path cannot shrink to its two ends and keeps a bend.
    EXPECT_EQ(Search({48, 16}, {27, 50}), (Tiles{{27, 50}, {44, 20}, {48, 16}}));
}

TEST_F(Path, GoesAroundWallsAndNeverBetweenTwoCorners) {
    Wall(30, 10, 30);
    const Tiles around = Search({25, 20}, {35, 20});
    EXPECT_EQ(around.front(), (ZKPointInt2{35, 20}));
    EXPECT_EQ(around.back(), (ZKPointInt2{25, 20}));
    for (const ZKPointInt2 tile : around)
        EXPECT_FALSE(tile.x == 30 && tile.y >= 10 && tile.y <= 30);

    // A closed ring with a gap that only a diagonal step could pass.
    Wall(100, 50, 50);
    Wall(101, 51, 51);
    Wall(99, 51, 51);
    Wall(100, 52, 52);
    EXPECT_EQ(Search({100, 51}, {105, 51}), (Tiles{{100, 51}}));  // hemmed in: its own tile is the closest
}

TEST_F(Path, IsTheSameOnEveryClient) {
    Wall(30, 18, 22);
    // The wall reaches two tiles to either side of row 20, so the ways round by row 17 and by row
    // 23 are equally long; the result pins which one the search takes. From (31, 22) to (30, 23)
    // the step passes a single wall corner, which is allowed.
    EXPECT_EQ(Search({28, 20}, {32, 20}), (Tiles{{32, 20}, {31, 22}, {30, 23}, {29, 22}, {28, 20}}));

    // Ways through scattered walls, units and structures, to open and to closed places, told by a sum over their
    // points.
    uint32_t number = 1;
    const auto next = [&number](uint32_t below) {
        // Unsigned arithmetic wraps alike everywhere, and the low eight bits, which repeat soonest
        // in such a generator, are dropped. Each draw moves the sequence on, so adding, removing
        // or reordering draws changes the sum.
        number = number * 1664525 + 1013904223;
        return static_cast<int>((number >> 8) % below);
    };
    uint32_t sum = 0;
    for (int field = 0; field < 10; ++field) {
        // Nothing is cleared between fields, so each adds to the last: the tenth has up to 9000
        // marks, spread over five layers.
        for (int i = 0; i < 900; ++i)
            world.world.TileMapManager()->GetTileMapByLayer(1 << next(5))->map[next(250)][next(100)] = 1;
        for (int i = 0; i < 20; ++i) {
            // Braces evaluate their parts from left to right, so column and row are drawn in a
            // fixed order.
            const ZKPointInt2 start{next(250), next(100)}, end{next(250), next(100)};
            const int mask = next(2) == 0 ? Walls : next(32);
            const Tiles way = Search(start, end, mask);
            // The two ends count in any case, and so does the whole path if it stops short of its
            // goal; other points count only beside something.
            for (size_t k = 0; k < way.size(); ++k)
                if (k == 0 || k + 1 == way.size() || !(way[0] == end) ||
                    TouchesSomething(way[k], mask))  // no mere bend
                    sum = sum * 31 + static_cast<uint32_t>(way[k].x * 100 + way[k].y);
        }
    }
    EXPECT_EQ(sum, 892338243u);
}

TEST_F(Path, LeadsToTheClosestTileOfWhatCannotBeReached) {
    Wall(40, 0, 99);
    const Tiles path = Search({30, 50}, {50, 50});
    EXPECT_EQ(path.front(), (ZKPointInt2{39, 50}));
    // Columns 30 to 39 make ten points; this path is not thinned, unlike the one over open ground
    // to (60, 40).
    EXPECT_EQ(path.size(), 10u);  // every tile of the way
}

TEST_F(Path, WalkerArrivesAndStandsOnItsTile) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0.4f, 0, -0.4f});
    world.Step(2);
    EXPECT_EQ(UnitsOn(hero->Position()), 1);
    hero->PathAISystem()->SetGoToDestination({6.4f, 0, -0.4f});
    Walk({hero}, 10);
    EXPECT_GT(hero->Position().x, 1.0f);
    EXPECT_EQ(UnitsOn(hero->Position()), 0);  // who walks stands nowhere
    Walk({hero}, 80);
    EXPECT_FALSE(hero->PathAISystem()->IsGoToDestination());
    EXPECT_NEAR(hero->Position().x, 6.375f, 0.21f);
    EXPECT_EQ(UnitsOn(hero->Position()), 1);
}

TEST_F(Path, ChaserFollowsATargetAndStopsBesideIt) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0, 0, 0});
    ZKUnitEntity* prey = world.Minion(GameTerms::Red, {5, 0, 0});
    world.Step(2);
    prey->PathAISystem()->SetGoToDestination({5, 0, 9});
    hero->PathAISystem()->SetChaseTarget(prey);
    Walk({hero, prey}, 300);
    EXPECT_FALSE(hero->PathAISystem()->IsFollowTarget());
    EXPECT_LT(engine::Distance(hero->Position(), prey->Position()), 1.6f);
}

TEST_F(Path, ChaserPlansAgainWhenTheTargetChangesItsTile) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0.375f, 0, -0.375f});
    ZKUnitEntity* prey = world.Minion(GameTerms::Red, {9.375f, 0, -0.375f});
    world.Step(2);
    ZKComponent_Pathfinder& feet = *hero->PathAISystem();
    feet.SetChaseTarget(nullptr);
    EXPECT_FALSE(feet.IsFollowTarget());
    feet.SetChaseTarget(prey);
    Walk({hero}, 20);
    // Point 0 is where the plan began, so it changes only if the unit plans anew from where it has
    // got to, by now about 2 farther on.
    const ZKPointInt2 start = feet.savedAStarPointList[0];
    prey->SetPosition({9.6f, 0, -0.2f});  // within its tile
    Walk({hero}, 1);
    EXPECT_EQ(feet.savedAStarPointList[0], start);
    prey->SetPosition({9.375f, 0, 5.6f});
    Walk({hero}, 1);
    EXPECT_FALSE(feet.savedAStarPointList[0] == start);
    EXPECT_EQ(feet.savedAStarPointList[static_cast<size_t>(feet.totalAStarCount - 1)], feet.savedDestinationTile);
}

TEST_F(Path, WalkersGoAroundUnitsAndBuildingsUnlessTheyAvoidCollisions) {
    for (const bool isBuilding : {false, true})
        for (const bool avoids : {false, true}) {
            ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0.375f, 0, -0.375f});
            const Vector3 between{3.375f, 0, -0.375f};
            ZKUnitEntity* other =
                isBuilding ? world.Structure(GameTerms::Red, between) : world.Minion(GameTerms::Red, between);
            world.Step(3);
            if (avoids) hero->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::AvoidColliding);
            hero->PathAISystem()->SetGoToDestination({7, 0, -0.375f});
            float aside = 0;
            // Ninety steps reach 9, enough for the 6.75 ahead and a detour. The largest distance
            // aside is kept, as the hero may be back on the line when he arrives.
            for (int i = 0; i < 90; ++i) {
                Walk({hero}, 1);
                aside = std::max(aside, std::abs(hero->Position().z + 0.375f));
            }
            EXPECT_NEAR(hero->Position().x, 7.125f, 0.21f);
            EXPECT_EQ(aside > 0.5f, !avoids) << aside << isBuilding;
            // Both leave the field, or their footprints would stand in the way of the next case.
            for (ZKUnitEntity* unit : {hero, other})
                unit->ChangeAliveState(false);
        }
}

TEST_F(Path, WhoIsSteeredRoundABuildingNeverStepsBack) {
    constexpr float speed = 4.2f;
    ZKUnitEntity* citadel = world.Structure(GameTerms::Blue, {0, 0, 0});
    citadel->SelfTileUpdator()->SetMarkAsWall(false);
    citadel->tileModelScale = 4;
    citadel->SelfTileUpdator()->SetMarkAsWall(true);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    for (int angle = 0; angle < 360; angle += 30)
        for (float aside = -1.5f; aside < 2; aside += 0.8f) {
            const Vector3 way = engine::Quaternion::FromEuler({0, static_cast<float>(angle), 0}) * engine::Forward;
            // The second vector is the way turned a quarter to the right: for (0, 0, 1) it is (1,
            // 0, 0). The starts lie 5 before the citadel and from 1.5 left to 1.7 right of its
            // middle.
            const Vector3 start = way * -5 + Vector3{way.z, 0, -way.x} * aside;
            // Ends the order of the run before, whose goal was still ahead; otherwise he would
            // walk off from the new start.
            hero->PathAISystem()->Stop();
            hero->SetPosition(start);
            world.Step(2);
            Vector3 last;
            for (int step = 0; step < 90; ++step) {
                const Vector3 before = hero->Position();
                // Six steps are 0.2 seconds and the goal is a full second ahead, so he does not
                // arrive and the next order meets him in the midst of his walk.
                if (step % 6 == 0) hero->PathAISystem()->SetGoToDestination(before + way * speed);  // once a turn
                Walk({hero}, 1, speed);
                const Vector3 moved = hero->Position() - before;
                // Compares the step with the one before. A turn by a right angle gives zero and
                // passes; going back as far as he came gives -1 times the square and fails, while
                // -0.2 leaves room for sharp bends.
                EXPECT_GE(engine::Dot(moved, last), -0.2f * moved.SqrLength()) << angle << ' ' << aside << ' ' << step;
                last = moved;
            }
            EXPECT_GT(engine::Dot(hero->Position() - start, way), 8) << angle << ' ' << aside;
        }
}

TEST_F(Path, WhoStandsInAnothersFootprintWalksOutOfIt) {
    ZKUnitEntity* golem = world.Minion(GameTerms::Red, {0.375f, 0, -0.375f});
    golem->tileModelScale = 5;
    world.Step(3);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0.375f, 0, -0.375f});
    // The case needs this: the search has to set out from a tile that is already occupied.
    ASSERT_GT(UnitsOn(hero->Position()), 0);
    hero->PathAISystem()->SetGoToDestination({7, 0, -0.375f});
    Walk({hero}, 90);
    EXPECT_NEAR(hero->Position().x, 7.125f, 0.21f);
}

TEST_F(Path, NoChampionWalksIntoAGiant) {
    ZKUnitEntity* golem = world.Minion(GameTerms::Red, {0.1f, 0, -0.6f});
    golem->SelfTileUpdator()->SetMarkAsWall(false);
    golem->tileModelScale = 3;
    golem->SelfTileUpdator()->SetMarkAsWall(true);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {9, 0, 0});
    hero->Combat()->SetCurrentAttackRealRange(1.4f);
    world.Step(3);
    for (const bool chases : {false, true})
        for (int angle = 0; angle < 360; angle += 20)
            for (float aside = -1.6f; aside < 2; aside += 0.8f) {
                const Vector3 way = engine::Quaternion::FromEuler({0, static_cast<float>(angle), 0}) * engine::Forward;
                // A chaser aims at the giant himself, and aside shifts only his start. One with a
                // place to go to is shifted at both ends, so his way runs parallel to the middle
                // line.
                const Vector3 goal = golem->Position() + Vector3{way.z, 0, -way.x} * (chases ? 0 : aside);
                hero->SetPosition(golem->Position() + way * -6 + Vector3{way.z, 0, -way.x} * aside);
                world.Step(2);
                // The hero is at least 6 away from the giant, so a count here can only be the
                // giant's.
                if (UnitsOn(goal) == 0) continue;  // beside him
                if (chases)
                    hero->PathAISystem()->SetChaseTarget(golem);
                else
                    hero->PathAISystem()->SetGoToDestination(goal);
                float walked = 0;
                for (int step = 0; step < 90; ++step) {
                    const Vector3 before = hero->Position();
                    Walk({hero}, 1, 4.5f);
                    walked += engine::Distance(before, hero->Position());
                }
                // A count of 2 would mean that he stands in the giant's footprint. He started at
                // least 6 from the giant's middle and may stop as soon as he is in range, so a
                // limit of 6.5 leaves little for detours or pacing.
                EXPECT_EQ(UnitsOn(hero->Position()), 1) << angle << ' ' << aside << ": his own alone";
                EXPECT_TRUE(ZKUtility::CheckTargetIsInRange(hero, golem, 1.4f)) << angle << ' ' << aside;
                EXPECT_LT(walked, 6.5f) << angle << ' ' << aside;
                EXPECT_FALSE(hero->PathAISystem()->IsFollowTarget() || hero->PathAISystem()->IsGoToDestination());
            }
}

TEST_F(Path, WhoIsSteeredPastAGiantIsNotHeldUp) {
    ZKUnitEntity* golem = world.Minion(GameTerms::Red, {0.1f, 0, -0.6f});
    golem->SelfTileUpdator()->SetMarkAsWall(false);
    golem->tileModelScale = 3;
    golem->SelfTileUpdator()->SetMarkAsWall(true);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    for (const float speed : {2.5f, 4.5f})  // slowed, too
        for (int angle = 0; angle < 360; angle += 40) {
            const Vector3 way = engine::Quaternion::FromEuler({0, static_cast<float>(angle), 0}) * engine::Forward;
            hero->PathAISystem()->Stop();
            hero->SetPosition(golem->Position() + way * -2.6f);  // he has just struck him
            world.Step(20);
            // Measures road instead of steps: step * speed / 30 stays below 10, so 120 steps at
            // 2.5 and 67 steps at 4.5 go about equally far.
            for (int step = 0; step * speed < 300; ++step) {
                if (step % 6 == 0) hero->PathAISystem()->SetGoToDestination(hero->Position() + way * speed);
                Walk({hero}, 1, speed);
            }
            EXPECT_GT(engine::Dot(hero->Position() - golem->Position(), way), 2) << speed << ' ' << angle;
        }
}

TEST_F(Path, WhoIsThereAlreadyStaysAndWhoDiesLeavesNoFootprint) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {0.1f, 0, -0.1f});
    world.Step(2);
    hero->PathAISystem()->SetGoToDestination({0.7f, 0, -0.7f});  // on its own tile
    Walk({hero}, 3);
    EXPECT_FALSE(hero->PathAISystem()->IsGoToDestination());
    EXPECT_EQ(hero->Position(), (Vector3{0.1f, 0, -0.1f}));
    EXPECT_EQ(UnitsOn(hero->Position()), 1);

    hero->PathAISystem()->SetGoToDestination({6, 0, 0});
    Walk({hero}, 10);
    hero->ChangeAliveState(false);
    // Stopping after death must not put a footprint down, or the tile would stay blocked by
    // nobody.
    hero->PathAISystem()->Stop();
    EXPECT_EQ(UnitsOn(hero->Position()), 0);
}

TEST_F(Path, LongWaysArePlannedAgainWhereTheyWereCut) {
    // A comb of walls: the way touches them all along and has far more points than a unit keeps.
    for (int x = 4; x < 60; x += 2)
        Wall(x, x % 4 == 0 ? 0 : 1, x % 4 == 0 ? 98 : 99);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {-93, 0, 37});
    Vector3 goal;
    ZKTileLayer::GetCenterOfTile(ZKPointInt2{13, 50}, goal);
    world.Step();
    hero->PathAISystem()->SetGoToDestination(goal);
    // The walls are open by turns in row 99 and in row 0, so the way to column 13 runs up and down
    // whole columns: some 450 to 550 tiles, at most about 410 in length. The 2500 steps at speed 6
    // reach 500.
    Walk({hero}, 2500, 6);
    EXPECT_FALSE(hero->PathAISystem()->IsGoToDestination());
    EXPECT_LT(engine::Distance(hero->Position(), goal), 0.3f);
}

TEST_F(Path, TwoCrowdsPassThroughEachOther) {
    Wall(110, 0, 46);
    Wall(110, 54, 99);  // a gate of seven tiles
    std::vector<ZKUnitEntity*> units;
    std::vector<float> goals;
    // Each side stands in rows of four, three deep. Its goals are the columns where the other side
    // began, so all 24 have to pass the gate against each other.
    for (int i = 0; i < 12; ++i) {
        const float z = -2.0f + static_cast<float>(i % 4), x = static_cast<float>(i / 4);
        units.push_back(world.Minion(GameTerms::Blue, {-20 - x, 0, z}));
        goals.push_back(-2 + x);
        units.push_back(world.Minion(GameTerms::Red, {-2 + x, 0, z}));
        goals.push_back(-20 - x);
    }
    world.Step(30);  // one unit a step comes to the field
    for (size_t i = 0; i < units.size(); ++i)
        units[i]->PathAISystem()->SetGoToDestination({goals[i], 0, units[i]->Position().z});
    Walk(units, 600);
    for (size_t i = 0; i < units.size(); ++i) {
        EXPECT_NEAR(units[i]->Position().x, goals[i], 3) << i;
        EXPECT_FALSE(units[i]->PathAISystem()->IsGoToDestination()) << i;
    }
}

TEST_F(Path, NobodyWalksToAndFroForEver) {
    struct Case {
        ZKPointInt2 large, small, start, goal;
        float left;  // of the way: the goal may lie under somebody
    };
    for (const Case& c :
         {Case{{184, 50}, {183, 54}, {160, 52}, {219, 49}, 0.3f}, Case{{20, 59}, {21, 55}, {40, 57}, {20, 58}, 3}}) {
        const auto stand = [this](ZKPointInt2 tile, int size) {
            Vector3 center;
            ZKTileLayer::GetCenterOfTile(tile, center);
            ZKUnitEntity* unit = world.Minion(GameTerms::Red, center);
            unit->SelfTileUpdator()->SetMarkAsWall(false);
            unit->tileModelScale = size;
            unit->SelfTileUpdator()->SetMarkAsWall(true);
            return unit;
        };
        // In the first case the large footprint ends in column 183 at row 51 and the small one
        // begins at row 53. Tile (183, 52) between them is a dead end in the walker's row: the
        // diagonal step on to (184, 53) would pass between two occupied corners.
        stand(c.large, 3);
        stand(c.small, 2);
        ZKUnitEntity* walker = stand(c.start, 1);
        world.Step(5);
        Vector3 goal;
        ZKTileLayer::GetCenterOfTile(c.goal, goal);
        walker->PathAISystem()->SetGoToDestination(goal);
        Walk({walker}, 900);
        EXPECT_FALSE(walker->PathAISystem()->IsGoToDestination());
        EXPECT_LT(engine::Distance(walker->Position(), goal), c.left);
    }
}

TEST_F(Path, PlanningTakesNoMemory) {
    // The first search may set up what the planner keeps for later ones, so only the second is
    // measured. That one is called directly, as Search would allocate the vector it returns.
    Search({10, 50}, {20, 50});
    EXPECT_EQ(AllocationsIn([] { ZKAStar::AStarSearchLayer(10, 50, 240, 50, Walls, 250, 100); }), 0);
}

TEST_F(Path, PausedUnitsTakeNoOrders) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    world.Step(2);
    ZKComponent_MoveControl& control = *hero->MoveControl();
    control.Move({5, 7, 0});
    Walk({hero}, 10);
    // The direction (5, 7, 0) loses its height and its length: ten steps at speed 3 make 1,
    // straight along x.
    EXPECT_NEAR(hero->Position().x, 1, 1e-4f);
    EXPECT_EQ(hero->Position().y, 0);
    control.Pause(true);
    control.Move({0, 0, 1});
    Walk({hero}, 5);
    EXPECT_NEAR(hero->Position().x, 1, 1e-4f);
    control.Pause(false);
    // The order given during the pause is dropped, not put off.
    EXPECT_EQ(control.CurrentStatus(), ZKComponent_MoveControl::Status::Stopped);

    control.Pause(true);
    hero->PathAISystem()->Stop();  // ends the pause too
    Walk({hero}, 1);
    EXPECT_EQ(control.CurrentStatus(), ZKComponent_MoveControl::Status::Stopped);
}

TEST_F(Path, DirectionsAreRelativeToWhereAUnitLooks) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    hero->SetFacingDirectionImm(engine::Right);
    const float half = std::sqrt(0.5f);
    // Indexes 0 to 3 are ahead, back, right and left; 4 to 7 are ahead right, ahead left, back
    // right and back left. For a unit that looks along x, the right hand is at -z.
    const Vector3 expected[] = {{1, 0, 0},        {-1, 0, 0},      {0, 0, -1},        {0, 0, 1},
                                {half, 0, -half}, {half, 0, half}, {-half, 0, -half}, {-half, 0, half}};
    for (int direction = 0; direction < 8; ++direction)
        EXPECT_LT(engine::Distance(hero->MoveControl()->GetLookAtToTargetDirection(direction), expected[direction]),
                  1e-4f)
            << direction;
    EXPECT_EQ(hero->MoveControl()->GetLookAtToTargetDirection(-1), engine::Zero);
    EXPECT_EQ(hero->MoveControl()->GetLookAtToTargetDirection(8), engine::Zero);
}
