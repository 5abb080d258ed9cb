/*
 * Checks what a turret shows the player: a warning circle as he comes near, and ruins after its
 * fall. Each test adds a ZKTowerEvent to a turret of one side, moves the player and runs single
 * frames, since circle, alpha and models are looked at only after a frame.
 */
#include "match/ZKTowerEvent.h"

#include <gtest/gtest.h>

#include "combat/ZKComponent_Combat.h"
#include "match/Battlefield.h"

namespace {

struct TowerEventTest : testing::Test {
    using Color = ZKTowerEvent::CircleColor;

    // Declared before the two below, which are taken from it. The player starts 60 away, too far
    // for any warning.
    Battlefield field;
    TestWorld& fixture = field.fixture;
    ZKUnitEntity* player = fixture.Player({60, 0, 0});

    ZKTowerEvent& AddTurret(GameTerms::Team force) {
        // Blue's turret has the code Battlefield::Turret itself, Red's the one after it.
        const uint32_t side = force == GameTerms::Red ? 1 : 0;
        ZKUnitEntity* turret = field.World().GenerateNonPlayerCharacter(Battlefield::Turret + side, force);
        return *turret->object->Add<ZKTowerEvent>();
    }
    void Frame(float seconds = 0.02f) { fixture.app.Run(1, seconds); }
};

}  // namespace

TEST_F(TowerEventTest, TheWarningFadesInTowardsTheRange) {
    ZKTowerEvent& tower = AddTurret(GameTerms::Red);
    Frame();
    EXPECT_EQ(tower.curCircleColor, Color::none);
    float last = 0;
    // From far to near, so the alpha has to grow each time; starting from 0, the first must
    // already be visible.
    for (float distance : {11.5f, 10.5f, 9.6f}) {
        player->SetPosWithRenderer({distance, 0, 0});
        Frame();
        EXPECT_EQ(tower.curCircleColor, Color::yellow);
        EXPECT_GT(tower.curCircelAlpha, last);
        EXPECT_TRUE(tower.yellowCircle->Visible());
        EXPECT_FALSE(tower.redCircle->Visible() || tower.greenCircle->Visible());
        last = tower.curCircelAlpha;
    }
    player->SetPosWithRenderer({3, 0, 0});  // inside the range of a turret that aims at nobody nothing changes
    Frame();
    EXPECT_EQ(tower.curCircelAlpha, last);
}

TEST_F(TowerEventTest, TheOwnSidesTurretsWarnOfNothing) {
    ZKTowerEvent& tower = AddTurret(GameTerms::Blue);
    // The same distance at which a turret of Red shows its yellow circle, so only the side makes
    // the difference.
    player->SetPosWithRenderer({10.5f, 0, 0});
    Frame();
    EXPECT_EQ(tower.curCircleColor, Color::none);
}

TEST_F(TowerEventTest, RuinsShowASecondAfterTheFall) {
    ZKTowerEvent& tower = AddTurret(GameTerms::Red);
    player->SetPosWithRenderer({10.5f, 0, 0});
    Frame();
    EXPECT_TRUE(tower.aliveModel->Visible());
    EXPECT_FALSE(tower.deadModel->Visible());

    tower.owner->Combat()->SetCurrentLifePoint(0);
    Frame(0.2f);
    EXPECT_EQ(tower.curCircleColor, Color::none);
    // Four more frames make 0.96 s since the fall, just short of the second. The two after them
    // bring it to 1.36 s.
    for (int i = 0; i < 4; ++i)
        Frame(0.19f);
    EXPECT_TRUE(tower.aliveModel->Visible());
    Frame(0.2f);
    Frame(0.2f);
    EXPECT_FALSE(tower.aliveModel->Visible());
    EXPECT_TRUE(tower.deadModel->Visible());
}
