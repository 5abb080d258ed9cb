#include "engine/draw/Sharpness.h"

#include <gtest/gtest.h>

using engine::Sharpness;

namespace {

constexpr float Quick = 1.0f / 60, Slow = 0.04f;

/// Draws for so many seconds, slowly at levels below `bearable`; tells for how many of them.
float Draw(Sharpness& sharpness, float seconds, int bearable) {
    float slow = 0;
    for (float time = 0; time < seconds;) {
        const float frame = sharpness.Level() < bearable ? Slow : Quick;
        if (frame == Slow) slow += frame;
        time += frame;
        sharpness.Took(frame);
    }
    return slow;
}

}  // namespace

TEST(Sharpness, ComesBackAfterAStutter) {
    Sharpness sharpness;
    for (int i = 0; i < 10; ++i)  // a few long frames are no reason
        sharpness.Took(0.3f);
    EXPECT_EQ(sharpness.Level(), 0);
    Draw(sharpness, 5, Sharpness::Levels);
    EXPECT_GT(sharpness.Level(), 1);
    Draw(sharpness, 60, 0);
    EXPECT_EQ(sharpness.Level(), 0);
}

TEST(Sharpness, StaysWhereTheMachineIsQuickEnough) {
    Sharpness sharpness;
    Draw(sharpness, 60, 3);
    EXPECT_LT(Draw(sharpness, 1200, 3), 6) << "seconds of jerks in twenty minutes";
    EXPECT_GE(sharpness.Level(), 3);
    Draw(sharpness, 600, 0);  // whatever slowed it down is gone
    EXPECT_EQ(sharpness.Level(), 0);
}
