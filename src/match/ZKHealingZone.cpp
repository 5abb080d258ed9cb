/*
 * A zone looks at the heroes from time to time: living ones of its own side that have come in get
 * a buff, living enemies inside die, and own heroes that have left are taken off the list.
 * UpdateStep counts the time and runs these parts in that order. They share enterUnitList, which
 * keeps a hero from being buffed anew at each look and tells SeeOff whom to check. Initialize must
 * come first, as it sets the collider and the side that the others read.
 */
#include "match/ZKHealingZone.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffHealingZone.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/scene/Physics.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"

void ZKHealingZone::Initialize(engine::Object* area, GameTerms::Team force) {
    constexpr int bridge = 101;
    selfTransform = area;
    healingZone = area ? area->Get<engine::BoxCollider>() : nullptr;
    currentDelay = 0;
    forceCode = force;
    enterUnitList.clear();
    const ZKTerrainMap* terrain = ZKGameWorld::Singleton()->TerrainMap();
    buffEnable = !terrain || !terrain->mapInformation || terrain->mapInformation->code != bridge;
}

bool ZKHealingZone::IsInSantuaryArea(engine::Vector3 point) const {
    // Without a collider no point is inside, so such a zone neither welcomes nor kills.
    return healingZone && healingZone->WorldBounds().Contains(point);
}

bool ZKHealingZone::Shelters(const ZKUnitEntity& unit) {
    return std::ranges::any_of(ZKGameWorld::Singleton()->healingZones, [&](const auto& zone) {
        return zone && zone->forceCode == unit.forceCode && zone->IsInSantuaryArea(unit.Position());
    });
}

void ZKHealingZone::UpdateStep(float) {
    if (currentDelay <= DELAY_TIME) {
        currentDelay += ZKFixedUpdator::currentStepDelta;
        return;
    }
    // This step already counts toward the next look. With steps of 0.25 s the counter climbs from
    // 0.25 to 1.25 in four steps and the fifth one looks, so looks are 1.25 s apart.
    currentDelay = ZKFixedUpdator::currentStepDelta;
    for (ZKUnitEntity* hero : ZKGameWorld::Singleton()->GetTeamInfoByForce(forceCode)->contHero) {
        const bool isListed = std::find(enterUnitList.begin(), enterUnitList.end(), hero) != enterUnitList.end();
        if (hero && !isListed && hero->IsAlive() && IsInSantuaryArea(hero->Position())) Welcome(*hero);
    }
    PunishIntruders();
    SeeOff();
}

void ZKHealingZone::Welcome(ZKUnitEntity& hero) {
    enterUnitList.push_back(&hero);
    auto buff = std::make_shared<BuffHealingZone>();
    buff->NoSpeedBuff(!buffEnable);
    hero.Buff()->ApplyBuff(buff, 1, &hero);
    hero.isInSantuaryArea = true;
}

void ZKHealingZone::PunishIntruders() const {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKUnitEntity* citadel = world->GetTeamInfoByForce(forceCode)->citadel;
    for (ZKUnitEntity* hero : world->GetTeamInfoByForce(ZKGlobalData::GetEnemyForce(forceCode))->contHero)
        if (hero && hero->IsAlive() && IsInSantuaryArea(hero->Position())) ZKGameWorldEvent::ForceDie(hero, citadel);
}

void ZKHealingZone::SeeOff() {
    std::erase_if(enterUnitList, [this](ZKUnitEntity* hero) {
        // Being alive is not asked here: a hero who died inside stays listed, and keeps his flag,
        // until his position is outside.
        if (IsInSantuaryArea(hero->Position())) return false;
        if (auto* buff = hero->Buff()->Item<BuffHealingZone>(ZKBuffDefine::HealingZone)) buff->StartMoveSpeedTime();
        hero->isInSantuaryArea = false;
        return true;
    });
}
