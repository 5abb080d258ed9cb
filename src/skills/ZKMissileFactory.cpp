/*
 * Keeps the pool of missiles and drives those in flight. A request takes the first inactive
 * missile, or adds one when all are flying; giving it back makes it inactive and resets it for the
 * next request.
 */
#include "skills/ZKMissileFactory.h"

#include "engine/scene/Scene.h"
#include "match/Outside.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMissileObject.h"

static constexpr int FirstCount = 30;

ZKMissileFactory* ZKMissileFactory::Singleton() {
    return ZKGameWorld::Singleton()->MissileFactory();
}

ZKMissileFactory::ZKMissileFactory() = default;
ZKMissileFactory::~ZKMissileFactory() = default;

void ZKMissileFactory::Initialize() {
    selfTransform = engine::FindObject("MissileFactory");
    if (!selfTransform) selfTransform = engine::Object::Make("MissileFactory");  // a match without its scene
    for (int i = 0; i < FirstCount; ++i)
        AddMissile();
}

ZKMissileObject* ZKMissileFactory::AddMissile() {
    // The count before adding serves as the number: the first thirty are Missile_0 to Missile_29,
    // and the next is Missile_30.
    const std::string name = "Missile_" + std::to_string(missileStorage.size());
    auto* missile = engine::Object::Make(name, selfTransform)->Add<ZKMissileObject>();
    missile->typeCode = ZKGameDataDefine::ENTITYTYPE_MISSILE;
    return missileStorage.emplace_back(missile);
}

// The size is read anew on each turn, so a missile added during the step still gets its update in
// it. One reused from an earlier place in the list waits for the next step. Iterators would not
// survive the list growing.
void ZKMissileFactory::UpdateStep(float fixedTime) {
    // A missile may launch others, which may add to the list.
    for (size_t i = 0; i < missileStorage.size(); ++i)
        if (missileStorage[i]->active) missileStorage[i]->UpdateStep(fixedTime);
}

ZKMissileObject* ZKMissileFactory::GetNewMissile() {
    ZKMissileObject* free = nullptr;
    for (ZKMissileObject* missile : missileStorage) {
        if (missile->active) continue;
        free = missile;
        break;
    }
    if (!free) {
        free = AddMissile();
        // Reports the size after growing, so the first addition beyond the initial pool gives 31.
        Outside::ReportFault("Missile Add", std::to_string(missileStorage.size()));
    }
    free->OnActivate();
    return free;
}

void ZKMissileFactory::DisposeMissile(ZKMissileObject* missile) {
    // Must come before the reset, which drops the linked effect that `OnDeactivate` still has to
    // detach and give back.
    missile->OnDeactivate();
    missile->InitMissile();
}
