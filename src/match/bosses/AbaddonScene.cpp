/*
 * Stages the entrance of a boss whose pieces, placed when the scene is first shown, play their
 * clip before a flash brings in the whole monster.
 */
#include "match/bosses/AbaddonScene.h"

#include "data/ZKLocalization.h"

void AbaddonScene::FirstShown() {
    abaddonPieces = MakeMonster("GolemAbaddonPiece", {}, 180);
}

std::string AbaddonScene::BannerName() const {
    return name + ZKLocalization::LocaleString();
}

engine::Task AbaddonScene::Play() {
    MakeEffect("Boss_Golem_Intro");
    BossScene::Play(abaddonPieces, "intro");
    Sound("Monster_Abaddon_Entry");
    co_await engine::WaitForSeconds{0.8f};
    View near = FirstView();  // his pieces lie farther apart than he is wide
    near.fov = 16;
    co_await Glide(FirstView(), near, 1);
    Flash();
    // Only this one goes into model, which StartIntro destroys at the end.
    model = MakeMonster("GolemAbaddon", {4.5f, 0, 2.7f}, 230);
    BossScene::Play(model, "intro");
    ShowBossName();
    co_await engine::WaitForSeconds{2.3f};
    Shake(1, 0.3f);
    co_await engine::WaitForSeconds{1.4f};
}
