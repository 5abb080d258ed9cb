/*
 * Stages the entrance of a boss who stands as a stone statue from the first showing on, until Play
 * destroys the stone under a flash and puts the live monster in its place.
 */
#include "match/bosses/GargoyleScene.h"

// Shared by statue and monster, so the swap happens on the spot.
static constexpr engine::Vector3 Pedestal{3.52f, 0, 1.86f};
static constexpr float GateFacing = 230;

void GargoyleScene::FirstShown() {
    gargoyleStone = MakeMonster("GargoyleStone", Pedestal, GateFacing);
}

engine::Task GargoyleScene::Play() {
    constexpr const char* feet = "Bip001 Footsteps";
    Sound("Monster_Gargoyle_Entry");
    MakeEffect("Boss_Gargoyle_Intro_1", {8.95f, 1.24f, 6.19f});
    co_await engine::WaitForSeconds{2};
    if (gargoyleStone) gargoyleStone->Destroy();
    Flash();
    model = MakeMonster("Gargoyle", Pedestal, GateFacing);
    BossScene::Play(model, "intro");
    co_await engine::WaitForSeconds{0.8f};
    Shake(0.3f, 0.3f);
    co_await engine::WaitForSeconds{2.07f};
    Hang(MakeEffect("Boss_Gargoyle_Intro_2"), model, feet, {-270, 0, 0});
    // With a limit of 0.5, x glides from -10 to about -11 and then jumps to -12.
    co_await Glide(FirstView(), {{-12, 12, -12}, {22.47f, 47.46f, 0}, 25}, 0.5f);
    co_await engine::WaitForSeconds{0.4f};
    Hang(MakeEffect("Boss_Gargoyle_Intro_3"), model, "Socket_Skill1", {});
    Shake(1.4f, 0.3f);
    Hang(MakeEffect("Boss_Gargoyle_Intro_3_1"), model, feet, {-270, 0, 0});
    ShowBossName();
    co_await engine::WaitForSeconds{3};
}
