/*
 * Loads the status bar that suits a unit and keeps it above the unit's head. LoadStatusBar creates
 * the bar, and Reset gives it owner, length and parent, so a newly loaded bar needs both;
 * BecomeBoss repeats them with the boss's template. Each late frame moves the bar to the top
 * socket. Signs beside the bar share a counter that Frame sets back to 0.
 */
#include "hud/battle/ZKComponent_InfoUI.h"

#include <utility>

#include "engine/base/Log.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"
#include "match/ZKGameManager.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_SocketBone.h"
#include "skills/ZKCustomBillboard.h"

static constexpr float BarSize = 0.02f;

static int TemplateOf(const ZKUnitEntity& unit, bool isBoss) {
    // The order matters: a boss gets his own bar whatever else he is, and a Neutral_SoulEnt gets
    // its own before team and kind are asked.
    if (isBoss) return 60050006;
    if (unit.formCode == ZKGameDataDefine::Neutral_SoulEnt) return 60050005;
    if (unit.IsMyTeam()) return unit.IsHero() ? 60050001 : 60050002;
    return unit.IsHero() ? 60050003 : 60050004;
}

/// Minions come in crowds, so their bars are the smallest.
static float SizeOf(const ZKUnitEntity& unit) {
    if (unit.IsHero() || unit.IsMinion() || unit.formCode == ZKGameDataDefine::Neutral_SoulEnt) return 1;
    return unit.IsStructure() ? 2.2f : 1.4f;
}

bool ZKComponent_InfoUI::Initialize() {
    // The bar follows a socket, so nothing is loaded until the bones are prepared.
    if (!unitEntity->SocketBone()->isPrepared || !LoadStatusBar()) return false;
    Reset();
    return true;
}

bool ZKComponent_InfoUI::LoadStatusBar() {
    ZKGameManager* root = ZKGameManager::Singleton();
    const int code = TemplateOf(*unitEntity, isBoss);
    statusBarObject = root ? root->LoadPrefab(code) : nullptr;
    if (!statusBarObject) return false;
    statusBarObject->Add<ZKCustomBillboard>();
    statusBar = statusBarObject->Get<ZKWorldUI_StatusBar>();
    if (!statusBar) {
        if (engine::Log::DebugLines()) engine::Log::Warning("생명력 바가 없다! : {0}", code);
        return false;
    }
    statusBar->SetOwner(unitEntity);
    // The whole object is scaled to 0.02 and only its "ProgressBar" part by kind: a structure's
    // comes to 0.02 * 2.2 = 0.044. A boss keeps 1, as he has a template of his own.
    statusBarObject->SetLocalScale(engine::One * BarSize);
    if (engine::Object* parts = statusBarObject->Find("ProgressBar"))
        parts->SetLocalScale(engine::One * (isBoss ? 1 : SizeOf(*unitEntity)));
    return true;
}

void ZKComponent_InfoUI::Reset() {
    if (!statusBar) return;
    statusBar->SetOwner(unitEntity);
    statusBar->SetScale(lengthScale);
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    if (screen && screen->worldUIObjectsContainer) statusBarObject->SetParent(screen->statusBarContainer);
}

void ZKComponent_InfoUI::BecomeBoss() {
    // The flag is set even when there is no bar yet, so that one loaded later is the boss's. A
    // second call changes nothing.
    if (std::exchange(isBoss, true) || !statusBarObject) return;
    statusBarObject->Destroy();
    if (LoadStatusBar()) Reset();
}

void ZKComponent_InfoUI::Frame() {
    signs = 0;
    UpdateVisibility();
}

void ZKComponent_InfoUI::UpdateVisibility() {
    if (statusBar) statusBar->UpdateVisibility();
}
void ZKComponent_InfoUI::SyncToTopSocket() {
    if (!statusBar) return;
    const engine::Object* top = unitEntity->Top();
    const engine::Object* model = unitEntity->AnimComponent() ? unitEntity->AnimComponent()->animationObject : nullptr;
    if (!top) return;
    engine::Vector3 place = top->Position();
    if (model && model->Parent()) {  // the model leans when it is hit: its bar stays
        const engine::Quaternion stands = model->Parent()->Rotation(), leans = model->Rotation();
        // Takes the socket's offset from the model, undoes the model's rotation and applies that
        // of its parent. A head 2 above the origin of a model that leans by 30 degrees thus counts
        // as 2 straight above it.
        place = model->Position() + stands * (leans.Inverse() * (place - model->Position()));
    }
    statusBarObject->SetPosition(place);
}

bool ZKComponent_InfoUI::TakePlaceOfSign(engine::Vector3& place) {
    constexpr float champion = 38, boss = 62, other = 20;  // from the middle of a bar to its end
    constexpr float beside = 11, apart = 21;
    const engine::Object* parts = statusBarObject ? statusBarObject->Find("ProgressBar") : nullptr;
    // Without a bar `place` stays as it was and no place is used up.
    if (!parts) return false;
    const float end = (isBoss ? boss : unitEntity->IsHero() ? champion : other) * parts->LocalScale().x;
    // In the bar's own units: a champion's first sign is at x = -38 - 11 = -49, his second at the
    // same x but 21 higher. For a structure the end is 20 * 2.2 = 44, which gives -55.
    const engine::Vector3 there{-end - beside, parts->LocalPosition().y + apart * static_cast<float>(signs++), 0};
    // The bar's rotation keeps the sign at its left end as the bar turns; at a scale of 0.02 those
    // 49 units become 0.98 in the world.
    place = statusBarObject->Position() + statusBarObject->Rotation() * there * statusBarObject->LocalScale().x;
    return true;
}
