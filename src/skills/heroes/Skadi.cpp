/*
 * Plays out four frost skills that strike, slow and freeze: a breath in a fan, an iceberg that
 * bars the ground, a spear that splits on its first victim, and a storm in pulses. The slows all
 * come from one helper, while the freezes are a buff of their own. The iceberg lives in its own
 * coroutine and changes the tile map that everybody shares, so what it adds there it must take
 * away again. The spear only starts in its sequence; the hit is dealt with when the missile
 * reports whom it has met. RegisterSkadi ties the skills to their names and fields.
 */
#include "skills/heroes/Skadi.h"

#include <algorithm>
#include <cmath>

#include "combat/buffs/BuffSkadiFreeze.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKTileMapManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileObject.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// As long as the gap between two pulses of the storm, so one who stays inside is chilled anew
// about when the last slow ends.
static constexpr float Cold = 1;  // seconds that her slows last

// Makes a new buff at each call, so no two victims share one. Takes a positive percentage and
// turns it round: 30 becomes a speed change of -30. The time is left to Give.
static std::shared_ptr<ZKBuffMoveSpeed> Chill(float percent) {
    auto slow = std::make_shared<ZKBuffMoveSpeed>();
    slow->addSpeed = -percent;
    slow->customEffectName = "Hero_Skadi_Skill1_Slow";
    return slow;
}

// Frost breath -------------------------------------------------------------------------------------------------------

engine::Task Skadi_Skill1::OnSkillSequence(Cast cast) {
    // The angle is in radians, 25 degrees to either side.
    constexpr float reach = 7.5f, halfAngle = 0.43633231f;
    const ZKUnitEntity* unit = Unit();
    Begin(cast.dir, "Skill1");
    PlaySound("Skadi_Skill1");
    co_await WaitForSeconds{0.2f};
    ShowAt(unit->Position(), "Hero_Skadi_Skill1", 2, cast.dir);
    for (ZKUnitEntity* victim : EnemiesInFan(cast.dir, reach, halfAngle)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        Strike(victim, Magical, magicalDamage + unit->MagicalDamage() * apRate);
        // Comes after the blow, so that nobody who died of it is given a buff.
        if (Survives(victim)) Give(victim, Chill(slowPercent), slowDuration);
        Reveal(victim);
    }
    SetSkillProcess(false);
}

// Iceberg ------------------------------------------------------------------------------------------------------------

/// Bars a block of three by three tiles, or opens it again. What else bars them stays as it is.
static void Bar(ZKPointInt2 middle, int change) {
    // Tiles hold a sum, not a yes or no. Where two icebergs overlap the value rises by two, and
    // the first to melt leaves the tile barred for the other. Each call with 1 therefore needs one
    // with -1 for the same middle. Tiles beyond the edge of the map are skipped both times, so the
    // sums still match.
    ZKTileLayer* layer = ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_STRUCTURE);
    for (int x = middle.x - 1; x <= middle.x + 1; ++x)
        for (int y = middle.y - 1; y <= middle.y + 1; ++y)
            if (ZKTileMapBase::ValidTile_X(x) && ZKTileMapBase::ValidTile_Y(y))
                ZKTileUtil::AddValueToTile(*layer, x, y, change);
}

engine::Task Skadi_Skill2::OnSkillSequence(Cast cast) {
    constexpr float rise = 0.33f;  // seconds
    Begin(WayTo(cast.areaPos), "Skill2");
    PlaySound("Skadi_Skill2");
    MarkGround(cast.areaPos, areaRad, rise);
    co_await WaitForSeconds{rise};
    // The iceberg outlasts the cast, so it runs on its own and this sequence can end.
    ZKFixedUpdator::StartCoroutine(OnIceBerg(cast.areaPos));
}

engine::Task Skadi_Skill2::OnIceBerg(Vector3 point) {
    constexpr float interval = 1;  // seconds
    ZKPointInt2 tile;
    Vector3 center;
    // The chosen point is moved to the middle of its tile, so that ice, barred tiles and the
    // search for those inside all lie on the same block.
    ZKTileMapBase::GetTileIndexByRealPos(point, tile);
    ZKTileMapBase::GetCenterOfTile(tile, center);
    // Copied, so that a change of icebergTime does not alter an iceberg that already stands.
    const float duration = icebergTime;
    // Before PushOut: the search for open ground must already find these tiles barred, or it could
    // leave units where they stand.
    Bar(tile, 1);
    PushOut(center);
    // The effect exists for levels 1 to 4, so level 0 would show the first and level 5 the fourth.
    HeldEffect iceberg =
        ShowArea(center, "Hero_Skadi_Skill2_Lv" + engine::ToText(std::clamp(CurrentSkillLevel(), 1, 4)));
    // Starts full, so the first slow comes with the first step and not a second later.
    float sinceSlow = interval;
    for (float elapsed = 0; elapsed < duration; elapsed += Step) {
        if (sinceSlow >= interval) {
            sinceSlow = 0;
            SlowAroundEnemy(center);
        } else {
            sinceSlow += Step;
        }
        co_await NextStep{};
    }
    // Nothing in the loop may leave the coroutine early, or the block would stay barred for good.
    Bar(tile, -1);
    iceberg.Dispose();
}

/// Nobody stays in the ice, friend or foe: there is no way out of its middle.
void Skadi_Skill2::PushOut(Vector3 center) const {
    // One and a half tiles from the middle reach just to the edge of the three by three block.
    constexpr float half = 1.5f * ZKTileMapBase::SINGLE_TILE_SIZE;
    std::vector<ZKUnitEntity*> all = Enemies();
    const auto& friends = Unit()->TeamInfo()->ourUnitList;
    all.insert(all.end(), friends.begin(), friends.end());
    for (ZKUnitEntity* unit : all) {
        const Vector3 offset = unit->Position() - center;
        // Height does not count, and who stands exactly on the edge is moved too. The dead and the
        // buildings stay where they are.
        if (!unit->IsAlive() || unit->IsStructure() || std::abs(offset.x) > half || std::abs(offset.z) > half) continue;
        unit->SetPosition(ZKUtility::NearestOpenGround(unit->Position()));
    }
}

void Skadi_Skill2::SlowAroundEnemy(Vector3 center) const {
    constexpr float radius = 5.5f;
    for (ZKUnitEntity* enemy : EnemiesWithin(center, radius))
        if (enemy->IsAlive()) Give(enemy, Chill(slowPercent), Cold);
}

// Ice spear ----------------------------------------------------------------------------------------------------------

engine::Task Skadi_Skill3::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill3");
    PlaySound("Skadi_Skill3");
    co_await WaitForSeconds{0.2f};
    // Fired after the wait, from where she holds her weapon by then, but in the direction chosen
    // at the cast.
    ShootAlong(
        {.start = unit->WorldProjectileFirePos(), .way = cast.dir, .speed = 15, .radius = 1.5f, .reach = distance})
        ->SetLinkedEffect("Hero_Skadi_Skill3_Spear", 0);
    unit->MoveControl()->Pause(false);
}

float Skadi_Skill3::GetHitDamage() const {
    // Worked out when the spear strikes, not when it leaves, and used for the victim and the
    // splash alike.
    return magicalDamage + Unit()->MagicalDamage() * apRate;
}

void Skadi_Skill3::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    ZKUnitEntity* victim = FirstEntered(collector);
    // Not every change brings a new victim; without one the spear flies on.
    if (!victim) return;
    if (const float damage = GetHitDamage(); damage > 0) {
        Strike(victim, Magical, damage);
        Reveal(victim);
    }
    // Outside the check for damage, so a spear that deals none still freezes.
    if (Survives(victim)) Give(victim, std::make_shared<BuffSkadiFreeze>(), freezeTime);
    ExplosionEffect(victim);
    // The spear ends with its first victim, and only after the splash has been dealt.
    Dispose(collector.GetParent());
}

void Skadi_Skill3::ExplosionEffect(const ZKUnitEntity* struck) const {
    constexpr float radius = 2;
    for (ZKUnitEntity* victim : EnemiesWithin(struck->Position(), radius)) {
        // The one who was struck has had the full damage and is left out here.
        if (victim == struck || !ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        // A percentage: a hit of 200 with 50 percent splashes for 100. Those around are hurt but
        // not frozen.
        StrikeAnyhow(victim, Magical, GetHitDamage() * splashDamagePercent * 0.01f);
        ShowOn(victim, Socket::HittedEffect, "Hero_Skadi_Skill3_Hit", 2);
        Reveal(victim);
    }
}

// Blizzard -----------------------------------------------------------------------------------------------------------

engine::Task Skadi_Skill4::OnSkillSequence(Cast cast) {
    constexpr int pulses = 3;
    TraceUse();
    // Cast on her own spot there is no direction to turn to, so she keeps the one she has.
    if (const Vector3 way = WayTo(cast.areaPos); !(way == engine::Zero)) Unit()->SetFacingDirectionImm(way);
    Play("Special");
    PlaySound("Skadi_Skill4");
    co_await WaitForSeconds{0.026f};
    HeldEffect storm = ShowArea(cast.areaPos, "Hero_Skadi_Special", 4);
    for (int pulse = 0; pulse < pulses; ++pulse) {
        // Asked before each pulse, so a stun or death during the pause stops the next one and
        // takes the storm away at once.
        if (IsUnitDeadOrStunned()) {
            SetSkillProcess(false);
            storm.Dispose();
            break;
        }
        Pulse(cast.areaPos);
        // Follows the last pulse as well: in a full storm the pulses come at 0, 1 and 2 seconds,
        // and the freeze at 3.
        co_await WaitForSeconds{1};
    }
    FreezeEnemy(cast.areaPos);
}

void Skadi_Skill4::Pulse(Vector3 center) const {
    for (ZKUnitEntity* victim : EnemiesWithin(center, radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        // Each pulse deals the whole: 80 + 100 * 0.4 = 120, or 360 for one who stays through
        // three.
        Strike(victim, Magical, magicalDamage + Unit()->MagicalDamage() * apRate);
        ShowOn(victim, Socket::HittedEffect, "Hero_Skadi_Skill3_Hit", 1);
        if (Survives(victim)) Give(victim, Chill(slowPercent), Cold);
    }
}

void Skadi_Skill4::FreezeEnemy(Vector3 center) const {
    // Searches again, so it takes those who stand there at the end, whether or not a pulse has
    // struck them.
    for (ZKUnitEntity* enemy : EnemiesWithin(center, radius))
        if (Survives(enemy)) Give(enemy, std::make_shared<BuffSkadiFreeze>(), freezeTime);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterSkadi() {
    using One = Skadi_Skill1;
    using Two = Skadi_Skill2;
    using Three = Skadi_Skill3;
    using Four = Skadi_Skill4;
    DescribeSkill<One>("Skadi_Skill1")
        .Fields<&One::magicalDamage, &One::apRate, &One::slowPercent, &One::slowDuration>();
    DescribeSkill<Two>("Skadi_Skill2").Fields<&Two::icebergTime, &Two::slowPercent>();
    DescribeSkill<Three>("Skadi_Skill3")
        .Fields<&Three::magicalDamage, &Three::splashDamagePercent, &Three::apRate, &Three::freezeTime>();
    DescribeSkill<Four>("Skadi_Skill4")
        .Fields<&Four::magicalDamage, &Four::slowPercent, &Four::apRate, &Four::freezeTime>();
}
