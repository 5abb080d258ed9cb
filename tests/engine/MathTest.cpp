/*
 * Checks vectors, quaternions, matrices, planes and float-to-int conversion against values worked
 * out by hand. The tests share no state, so they can run in any order. Beside ordinary values they
 * pin down the degenerate ones: opposite or zero directions, a scale of zero, NaN and infinity.
 */
#include "engine/base/Math.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "support/ExpectNear.h"

using namespace engine;

namespace {

TEST(Math, TurnsTheWayThatLeftHandedAxesDo) {
    ExpectNear(Quaternion::About(Up, 90) * Forward, Right);
    ExpectNear(Quaternion::About(Right, 90) * Forward, -Up);
    ExpectNear(Quaternion::About(Forward, 90) * Right, Up);
    // about z, then x, then y
    ExpectNear(Quaternion::FromEuler({90, 90, 0}) * Forward, -Up);
    // The order shows here: z takes Right to Up, then x takes Up to Forward. With x first, Right
    // would stay put and end as Up.
    ExpectNear(Quaternion::FromEuler({90, 0, 90}) * Right, Forward);
    ExpectNear(Quaternion::FromEuler({0, 90, 90}) * Right, Up);
}

TEST(Math, EulerAnglesComeBackBetween0And360) {
    // Negative angles gain a full turn, so -10 gives 350. At a pitch of 90, y and z turn about the
    // same line, and the expected answer puts the whole turn into y.
    const Vector3 cases[][2] = {
        {{10, 20, 30}, {10, 20, 30}}, {{-10, 200, -60}, {350, 200, 300}}, {{0, 0, 0}, {0, 0, 0}},
        {{0, 180, 0}, {0, 180, 0}},   {{90, 40, 0}, {90, 40, 0}},         {{-90, 40, 0}, {270, 40, 0}},
        {{0, -90, 0}, {0, 270, 0}},   {{89, 10, 20}, {89, 10, 20}},
    };
    for (auto& [given, expected] : cases)
        ExpectNear(Quaternion::FromEuler(given).Euler(), expected, 0.01f);
}

TEST(Math, LookingAlongADirectionKeepsUpright) {
    // Straight up and straight down are the hard cases, because the world's up then gives no hint
    // for the roll.
    for (Vector3 way : {Vector3{1, 2, 3}, Vector3{0, 0, -5}, Vector3{-1, -4, 0}, Vector3{0, 1, 0}, Vector3{0, -1, 0}}) {
        Quaternion look = Quaternion::Look(way);
        ExpectNear(look * Forward, way.Normalized());
        EXPECT_GE((look * Up).y, -0.0001f);
    }
    // A zero direction hands back the second argument unchanged.
    Quaternion before = Quaternion::FromEuler({0, 50, 0});
    EXPECT_TRUE(Quaternion::Look(Zero, before) == before);
}

TEST(Math, TurnsFromOneDirectionToAnother) {
    // Opposite directions have a zero cross product, so the axis must come from elsewhere. Only
    // the place where from lands is checked, since many axes would do.
    const Vector3 cases[][2] = {{{1, 0, 0}, {0, 3, 1}},  {{0, 0, 2}, {0, 0, 5}},  {{1, 0, 0}, {-1, 0, 0}},
                                {{0, 1, 0}, {0, -1, 0}}, {{0, 0, 1}, {0, 0, -1}}, {{1, 2, 3}, {-1, -2, -3}}};
    for (auto& [from, to] : cases)
        ExpectNear(Quaternion::FromTo(from, to) * from.Normalized(), to.Normalized());
    EXPECT_TRUE(Quaternion::FromTo(Zero, Up) == Quaternion{});
}

TEST(Math, BlendsDirectionAndLengthApart) {
    // Length and direction blend separately: lengths 1 and 3 give 2, along the diagonal.
    ExpectNear(Slerp(Vector3{1, 0, 0}, Vector3{0, 0, 3}, 0.5f), Vector3{1, 0, 1}.Normalized() * 2);
    ExpectNear(Slerp(Vector3{1, 0, 0}, Vector3{0, 0, 3}, 7), {0, 0, 3});  // clamped
    // Opposite vectors go straight through the middle: 1 - 0.25 * 2 = 0.5.
    ExpectNear(Slerp(Vector3{1, 0, 0}, Vector3{-1, 0, 0}, 0.25f), {0.5f, 0, 0});
    ExpectNear(Slerp(Zero, Vector3{0, 2, 0}, 0.5f), {0, 1, 0});

    Quaternion from = Quaternion::FromEuler({0, 350, 0}), to = Quaternion::FromEuler({0, 30, 0});
    ExpectNear(Slerp(from, to, 0.5f).Euler(), {0, 10, 0}, 0.01f);  // the short way
    ExpectNear(Slerp(from, to, -1).Euler(), {0, 350, 0}, 0.01f);
}

TEST(Math, SmallVectorsHaveNoDirection) {
    // The limit lies between the two lengths. The tight tolerance matters, as an input handed back
    // as it is would otherwise pass for zero.
    ExpectNear(Vector3{0, 0, 0.00001f}.Normalized(), Zero, 1e-9f);
    ExpectNear(Vector3{0, 0, 0.00002f}.Normalized(), Forward);
    EXPECT_TRUE((Vector3{1, 2, 3} == Vector3{1, 2, 3.000001f}));
    EXPECT_FALSE((Vector3{1, 2, 3} == Vector3{1, 2, 3.0001f}));
}

TEST(Math, WholeNumbersRoundToEvenAndSaturate) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN(), inf = std::numeric_limits<float>::infinity();
    constexpr int most = std::numeric_limits<int>::max(), least = std::numeric_limits<int>::min();
    // Halves go to the even neighbour, so 1.5 and 2.5 both give 2. A plain cast of NaN or of a
    // value beyond int is undefined in C++, hence the fixed results.
    const std::pair<float, int> rounded[] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2},     {-0.5f, 0},    {-1.5f, -2},
                                             {2.6f, 3}, {nan, 0},  {1e20f, most}, {-inf, least}, {inf, most}};
    for (auto [given, expected] : rounded)
        EXPECT_EQ(RoundToInt(given), expected) << given;
    EXPECT_EQ(ToInt(-2.9f), -2);
    EXPECT_EQ(ToInt(nan), 0);
    EXPECT_EQ(ToInt(-1e20), least);
}

TEST(Math, MatricesUndoWhatTheyDo) {
    Matrix place = Matrix::Of({1, 2, 3}, Quaternion::FromEuler({10, 20, 30}), {2, 3, -4});
    ExpectNear(place.Inverse().Point(place.Point({5, 6, 7})), {5, 6, 7});
    ExpectNear((place * place.Inverse()).Point({5, 6, 7}), {5, 6, 7});
    // A direction takes the turn and the scale of 3 along y, but not the position.
    ExpectNear(place.Direction(Up), Quaternion::FromEuler({10, 20, 30}) * Up * 3);
    // A scale of zero has no inverse. Summing the coordinates lets one check find a NaN in any of
    // them.
    Vector3 flat = Matrix::Of({1, 2, 3}, {}, {1, 0, 1}).Inverse().Point({5, 6, 7});
    EXPECT_FALSE(std::isnan(flat.x + flat.y + flat.z));
}

TEST(Math, RaysMeetPlanesInFrontOfThem) {
    Plane ground{Up, 1};
    float distance = 0;
    EXPECT_TRUE(ground.Hit({{0, 5, 0}, -Up}, distance));
    EXPECT_FLOAT_EQ(distance, 4);
    EXPECT_FALSE(ground.Hit({{0, 5, 0}, Up}, distance));
    EXPECT_FALSE(ground.Hit({{0, 5, 0}, Right}, distance));
}

}  // namespace
