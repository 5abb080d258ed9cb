/*
 * Starts a special skill's sequence as a coroutine and holds the tools that sequences share.
 * StartSkillProcessing lets the base class accept the use, then hands the choices of that moment
 * to the derived OnSkillSequence. A sequence finds victims through Enemies and the filters built
 * on it, and hits them through Strike or StrikeAnyhow, which pass the damage to ZKAffect. Area
 * effects and those around the caster go through Marked, which colours them by team.
 */
#include "skills/SequenceSkill.h"

#include <algorithm>
#include <utility>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/draw/Effects.h"
#include "engine/scene/Clips.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectWrapper.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;

// Without a target isAtHome is false. It is read once here, so a target that enters or leaves the
// sanctuary later doesn't change it for this use.
SequenceSkill::Cast SequenceSkill::Chosen() const {
    return {target, areaPos, dir, target && ZKHealingZone::Shelters(*target)};
}

bool SequenceSkill::StartSkillProcessing() {
    // When the base class refuses the use, no sequence starts.
    if (!ZKSkillScriptBase::StartSkillProcessing()) return false;
    ZKFixedUpdator::StartCoroutine(OnSkillSequence(Chosen()));
    return true;
}

// Shapes -------------------------------------------------------------------------------------------------------------

std::vector<ZKUnitEntity*> SequenceSkill::Enemies() const {
    std::vector<ZKUnitEntity*> all;  // a copy: hits change the world's lists
    for (const auto& side : Unit()->GetEnemyList())
        all.insert(all.end(), side.begin(), side.end());
    return all;
}

// Compares squared lengths, which spares a root for each unit; a unit exactly at the radius is
// still inside.
std::vector<ZKUnitEntity*> SequenceSkill::EnemiesWithin(Vector3 center, float radius) const {
    std::vector<ZKUnitEntity*> found = Enemies();
    std::erase_if(found,
                  [&](const ZKUnitEntity* unit) { return (unit->Position() - center).SqrLength() > radius * radius; });
    return found;
}

std::vector<ZKUnitEntity*> SequenceSkill::EnemiesInFan(Vector3 facing, float radius, float halfAngle) const {
    return EnemiesInFan(Unit()->Position(), facing, radius, halfAngle);
}

// The angle is measured to each side of the facing, so a halfAngle of pi / 4 opens a fan of 90
// degrees in all. The facing may have any length but zero, since it is normalized here.
std::vector<ZKUnitEntity*> SequenceSkill::EnemiesInFan(Vector3 center, Vector3 facing, float radius,
                                                       float halfAngle) const {
    const Vector3 axis = facing.Normalized();
    std::vector<ZKUnitEntity*> found = EnemiesWithin(center, radius);
    std::erase_if(found, [&](const ZKUnitEntity* unit) {
        return engine::Acos(engine::Dot((unit->Position() - center).Normalized(), axis)) > halfAngle;
    });
    return found;
}

// The struck unit, the dead and structures drop out, and so does a unit exactly at the reach. The
// rest keep the order of the world's lists, not that of distance: minion A, hero B, minion C and
// hero D in reach give B, D, A.
std::vector<ZKUnitEntity*> SequenceSkill::NextOf(const ZKUnitEntity* struck, float reach) const {
    constexpr size_t most = 3;
    std::vector<ZKUnitEntity*> found = Enemies();
    std::erase_if(found, [&](const ZKUnitEntity* unit) {
        return unit == struck || !unit->IsAlive() || unit->IsStructure() ||
               (unit->Position() - struck->Position()).SqrLength() >= reach * reach;
    });
    // It must be stable and come before the cut: otherwise heroes late in the lists could be lost
    // to minions, and the order within each group would be arbitrary.
    std::ranges::stable_partition(found, &ZKUnitEntity::IsHero);
    if (found.size() > most) found.resize(most);
    return found;
}

// Hits ---------------------------------------------------------------------------------------------------------------

void SequenceSkill::Strike(ZKUnitEntity* victim, uint32_t resultBits, float damage) const {
    if (damage > 0) StrikeAnyhow(victim, resultBits, damage);
}
void SequenceSkill::StrikeAnyhow(ZKUnitEntity* victim, uint32_t resultBits, float damage) const {
    // The hit is booked under the name of the skill's object, with the caster as its source.
    ZKAffect::ApplyAffect(object->name, Unit(), victim, resultBits, damage);
}

void SequenceSkill::Reveal(ZKUnitEntity* victim) {
    if (victim->Buff()->IsBuffActive(ZKBuffDefine::Hide)) victim->Buff()->RemoveBuff(ZKBuffDefine::Hide);
}

void SequenceSkill::ChangeSpeed(ZKUnitEntity* unit, float percent, float seconds) const {
    // Each call makes a buff object of its own, so units that are slowed together don't share one.
    auto speed = std::make_shared<ZKBuffMoveSpeed>();
    speed->addSpeed = percent;
    Give(unit, std::move(speed), seconds);
}
void SequenceSkill::ChangeAttackSpeed(ZKUnitEntity* unit, float percent, float seconds) const {
    auto speed = std::make_shared<ZKBuffAttackSpeed>();
    speed->addSpeed = percent;
    speed->valueType = ZKBasisBuffDefine::ValueType::AddPercent;
    Give(unit, std::move(speed), seconds);
}

// Presentation -------------------------------------------------------------------------------------------------------

void SequenceSkill::StopClips() const {
    engine::Clips* clips = parent->SelfAnimation();
    if (!clips) return;
    // Has to be asked before Stop, which ends the walk along with everything else.
    const bool isWalking = clips->Playing("Run");
    clips->Stop();
    clips->CrossFade(isWalking ? "Run" : "Idle");
}
void SequenceSkill::StopClip(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Stop(clip);
}
void SequenceSkill::Play(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Play(clip);
}
void SequenceSkill::CrossFade(const std::string& clip) const {
    engine::Clips* clips = parent->SelfAnimation();
    // A request for the idle pose is dropped while the unit runs; otherwise a sequence that ends
    // would freeze the legs of a unit on the move.
    if (!clips || (clip == "Idle" && clips->Playing("Run"))) return;  // who halts stands by himself
    clips->CrossFade(clip);
}
void SequenceSkill::PlaySound(const std::string& name) const {
    ZKSoundContainer::PlaySound(name, Unit(), 0);
}

// The side is read now, not when the effect appears. An effect without a tinted part at "All/Mark"
// stays as it is.
HeldEffect SequenceSkill::Marked(HeldEffect effect) const {
    static constexpr engine::Color Ours{0x3F / 255.0f, 0xA7 / 255.0f, 1}, Theirs{1, 0x5A / 255.0f, 0x4D / 255.0f};
    return effect.Do([color = Unit()->IsMyTeam() ? Ours : Theirs](const ZKMeshEffectWrapper& shown) {
        const engine::Object* mark = shown.meshEffect->Find("All/Mark");
        auto* tint = mark ? mark->Get<engine::Tint>() : nullptr;
        if (!tint) return;
        tint->color = color;
        tint->Shown();
    });
}

HeldEffect SequenceSkill::Around(const std::string& effect, float seconds) const {
    const HeldEffect around = HeldEffect::On(Unit(), Unit()->GetRenderingTransform(), effect, seconds);
    return Marked(around.Do([unit = Unit()](ZKMeshEffectWrapper& shown) { shown.SetToGroundOf(unit, false); }));
}

void SequenceSkill::ShowAt(Vector3 point, const std::string& effect, float seconds, Vector3 way) const {
    // Only the place at the start is tested: an effect that begins out of view is never made, even
    // if the camera comes there while it would have lasted.
    if (ZKUtility::IsPositionVisibleToCamera(point)) ShowArea(point, effect, seconds, way);
}
HeldEffect SequenceSkill::ShowArea(Vector3 center, const std::string& effect, float seconds, Vector3 way) const {
    return Marked(HeldEffect::At(center, way, effect, seconds));
}
void SequenceSkill::ShowOn(const ZKUnitEntity* unit, ZKGameDataDefine::SocketBoneType point, const std::string& effect,
                           float seconds, Vector3 way) const {
    // A unit without that socket shows nothing. The effect stays at the point where the bone was
    // and doesn't follow it.
    if (const engine::Object* bone = ZKUtility::GetSocketBone(unit, point))
        ShowAt(bone->Position(), effect, seconds, way);
}

// The bolts form a chain: from A with the others B and C, they run from A to B and from B to C.
void SequenceSkill::ShowLeaps(const ZKUnitEntity* from, const std::vector<ZKUnitEntity*>& others,
                              const std::string& effect) {
    constexpr float lengthOfBolt = 0.3f;  // its scale for one unit
    constexpr auto middle = ZKGameDataDefine::SocketBoneType::HittedEffect;
    for (const ZKUnitEntity* to : others) {
        // The exchange moves the start on to this unit even if the bolt is then skipped. If B has
        // no socket, both A to B and B to C are left out.
        const engine::Object* start = ZKUtility::GetSocketBone(std::exchange(from, to), middle);
        const engine::Object* end = ZKUtility::GetSocketBone(to, middle);
        if (!start || !end) continue;
        const Vector3 way = end->Position() - start->Position();
        // The bolt sits halfway and is stretched along its own z axis, so it reaches equally far
        // to both ends: 5 units apart give a scale of 0.3 * 5 = 1.5.
        const HeldEffect bolt = HeldEffect::At(start->Position() + way * 0.5f, way, effect, 0.2f);
        if (bolt) bolt.Object()->SetLocalScale({1, 1, lengthOfBolt * way.Length()});
    }
}

static const char* RingOf(const ZKUnitEntity* user) {
    return user->IsMyTeam() ? "BlueCircle" : "RedCircle";
}
static HeldEffect Widened(const HeldEffect& ring, float radius) {
    // The scale is the diameter: a radius of 3 gives 6, which takes a ring that is one unit wide
    // at scale 1.
    return ring.Do(
        [radius](const ZKMeshEffectWrapper& shown) { shown.meshEffect->SetLocalScale(engine::One * (2 * radius)); });
}
HeldEffect SequenceSkill::MarkGround(Vector3 center, float radius, float seconds) const {
    return Widened(HeldEffect::At(center, RingOf(Unit()), seconds), radius);
}
// Unlike the mark at a place, this one is attached below the unit.
HeldEffect SequenceSkill::MarkGround(ZKUnitEntity* center, float radius, float seconds) const {
    return Widened(HeldEffect::Below(center, RingOf(Unit()), seconds), radius);
}
