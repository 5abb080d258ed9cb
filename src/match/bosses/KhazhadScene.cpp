/*
 * Stages the entrance of a boss who is placed with a flash and idles while the camera approaches;
 * Play then blends him into his intro clip and adds effect, shaking and banner.
 */
#include "match/bosses/KhazhadScene.h"

#include "engine/scene/Clips.h"

static constexpr engine::Vector3 Throne{12.23f, 0, 12.87f};
static constexpr float ThroneFacing = 220;

static void CrossFade(const engine::Object* model, const char* clip) {
    engine::Clips* clips = model ? model->GetBelow<engine::Clips>() : nullptr;
    if (clips) clips->CrossFade(clip);
}

void KhazhadScene::Open() {
    Flash();
    model = MakeMonster("Khazhad", Throne, ThroneFacing);
    CrossFade(model, "_Intro_Idle");
}

engine::Task KhazhadScene::Play() {
    Sound("Monster_Khazhad_Entry");
    co_await engine::WaitForSeconds{0.5f};
    effect_1 = MakeEffect("Boss_Khazhad_Intro", Throne, ThroneFacing);
    if (effect_1 && model) effect_1->SetParent(model);
    CrossFade(model, "_Intro");
    co_await engine::WaitForSeconds{1.4f};
    Shake(0.7f, 0.5f);
    // The way is covered at 1; the last 0.2 keep the camera still.
    co_await Glide(FirstView(), {{-3.33f, 9.11f, -2.72f}, {25.59f, 44.89f, 0}, 28}, 1.2f);
    Shake(0.3f, 0.3f);
    co_await engine::WaitForSeconds{1};
    Shake(1.4f, 0.3f);
    ShowBossName();
    co_await engine::WaitForSeconds{2};
    // The model itself stays until StartIntro has brought the camera back.
    if (effect_1) effect_1->Destroy();
}
