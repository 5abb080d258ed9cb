/*
 * Makes a flat shadow for a unit and lets it follow on the ground. CreateShadow has to come first;
 * until it succeeds, `shadow` is null and the other methods do nothing.
 */
#include "skills/ZKFakeShadow.h"

#include "engine/scene/Scene.h"
#include "sim/ZKUnitEntity.h"

static constexpr float HeightAboveGround = 0.02f;

/// Where the shadows of a match lie. The search goes through the whole battlefield, so it is done once.
static engine::Object* Ground() {
    static engine::Single<engine::Ref<engine::Object>> ground;
    if (!*ground) *ground = engine::FindObject("FieldEffectObjects");
    return *ground;
}

void ZKFakeShadow::CreateShadow() {
    unitEntity = object->Get<ZKUnitEntity>();
    constexpr const char* shadowTemplate = "Base/Effect/MeshPrefabs/FakeShadow";
    // Past this point `unitEntity` is known to exist, and Frame relies on that whenever there is a
    // shadow.
    if (!unitEntity || !engine::TemplateExists(shadowTemplate)) return;
    unitEntity->fakeShadow = this;
    shadow = engine::Instantiate(shadowTemplate, {100, 100, 100}, {}, Ground());
    shadow->SetLocalScale(engine::One * unitEntity->shadowScale);
    shadow->Turn({90, 0, 0});  // the template stands upright
}

void ZKFakeShadow::Frame() {
    if (!shadow) return;
    const bool shows = unitEntity->IsAlive() && unitEntity->VisibleToCamera() && unitEntity->isUIVisible;
    shadow->SetVisible(shows);
    // Only x and z follow the unit; the height stays fixed even when it leaps.
    const engine::Vector3 place = object->Position();
    shadow->SetPosition(shows ? engine::Vector3{place.x, HeightAboveGround, place.z} : engine::Vector3{100, 0, 0});
}

void ZKFakeShadow::Hidden() {
    if (shadow) shadow->SetVisible(false);
}

// The shadow hangs under Ground(), not under the unit, so it wouldn't vanish along with it.
void ZKFakeShadow::Destroyed() {
    if (shadow) shadow->Destroy();
}
