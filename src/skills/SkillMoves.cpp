/*
 * Moves, stuns and summons units for many skills. The tasks advance once a step and hold their
 * state in locals, so several can run on one unit: a push writes only x and z, a throw only the
 * height, and together they make an arc. A stun or silence remembers the id of its own buff and
 * removes just that one.
 */
#include "skills/SkillMoves.h"

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

bool Survives(const ZKUnitEntity* victim) {
    return victim->IsAlive() && victim->LifePoint() > 0;
}

engine::Task PushUnit(ZKUnitEntity* unit, Vector3 way, float distance, float speed) {
    const Vector3 start = unit->Position();
    const auto slide = [unit](Vector3 to) { unit->SetPosition({to.x, unit->Position().y, to.z}); };
    way.y = 0;  // who is in the air comes down meanwhile
    Vector3 stop;
    bool isBlocked = false;
    // From here on the way may be shorter than asked for, and the time is taken from what is left:
    // 3 free units at speed 10 take 0.3 s, a wall after 1 unit makes it 0.1 s.
    ZKUtility::CalcBlockingPoint(start, start + way.Normalized() * distance, stop, isBlocked);
    stop.y = start.y;
    const float arrival = (stop - start).Length() / speed;
    // Already against a wall, or no way to go: the division by arrival below would have no
    // meaning.
    if (arrival == 0) co_return;
    for (float elapsed = 0; elapsed <= arrival; elapsed += Step) {
        slide(engine::Lerp(start, stop, elapsed / arrival));
        co_await engine::NextFrame{};
    }
    // The last step of the loop mostly falls short of the arrival time, so the end is set exactly.
    slide(stop);
}

engine::Task ThrowUnitUp(ZKUnitEntity* unit, float upSpeed, bool stuns) {
    constexpr float fall = 9.8f;
    const int stun = stuns ? unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned) : -1;
    if (stuns) PlayIdle(unit);
    const auto lift = [unit](float height) { unit->SetPosition({unit->Position().x, height, unit->Position().z}); };
    const float start = std::max(unit->Position().y, 0.0f);  // an earlier throw ends below the ground
    float height = start;
    // The height follows start + upSpeed * t - 9.8 * t * t. From the ground with 4.9, the top is
    // 0.61 at 0.25 s and the unit is down again at 0.5 s.
    for (float time = 0; height >= 0; time += Step) {
        height = start + upSpeed * time - fall * time * time;
        lift(height);
        co_await engine::NextFrame{};
    }
    // The loop ends with a height below zero, which is already applied; this puts the unit back on
    // the floor.
    lift(0);
    unit->BasisBuff()->RemoveBuff(stun);
}

RestsOnOpenGround::RestsOnOpenGround(ZKUnitEntity* unit) : unit(unit) {}
RestsOnOpenGround::~RestsOnOpenGround() {
    if (unit) unit->SetPosition(ZKUtility::NearestOpenGround(unit->Position()));
}

engine::Task StunUnit(ZKUnitEntity* unit, float seconds, bool showsStars) {
    const int stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    PlayIdle(unit);
    HeldEffect stars;
    if (showsStars) stars = HeldEffect::On(nullptr, unit->Top(), "DebuffStun");
    co_await engine::WaitForSeconds{seconds};
    unit->BasisBuff()->RemoveBuff(stun);
    stars.Dispose();
}

engine::Task SilenceUnit(ZKUnitEntity* unit, float seconds) {
    const int silence = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);
    HeldEffect sign = HeldEffect::On(unit, unit->Top(), "DebuffSilence");
    co_await engine::WaitForSeconds{seconds};
    unit->BasisBuff()->RemoveBuff(silence);
    sign.Dispose();
}

// Unlike CallServant, this sets no Summoner on the unit.
ZKUnitEntity* SummonUnit(const ZKUnitEntity& summoner, uint32_t entityCode, Vector3 position, int level) {
    ZKUnitEntity* unit = ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(entityCode, summoner.ForceCode());
    if (!unit) return nullptr;
    unit->UnhideEntity();
    unit->AI()->SetAIType(ZKComponent_AI::AIType::Minion, false);
    unit->SetPosWithRenderer(ZKUtility::NearestOpenGround(position));
    unit->level = static_cast<int8_t>(level);
    unit->Combat()->SetUnitStatus(unit->level);
    return unit;
}

// A maximum of 1000 counts as lacking below 800; exactly 800 is enough.
bool NeedsHealing(const ZKUnitEntity* unit) {
    constexpr float enough = 0.8f;
    return Survives(unit) && unit->LifePoint() < unit->LifePointMax() * enough;
}

// Gives the first turret in the list that fits, not the nearest. With a range of 8 and a margin of
// 2, a point 10 away still counts.
ZKUnitEntity* EnemyTurretNear(const ZKUnitEntity& unit, Vector3 point, float margin) {
    const ZKGamePlay_TeamInfo* enemies = unit.EnemyInfo();
    if (!enemies) return nullptr;
    for (ZKUnitEntity* turret : enemies->contTurret)
        if (engine::Distance(turret->Position(), point) <= turret->AttackRange() + margin) return turret;
    return nullptr;
}

engine::Clips* ClipsOf(const ZKUnitEntity* unit) {
    return unit->Skill() ? unit->Skill()->SelfAnimation() : nullptr;
}

void PlayIdle(const ZKUnitEntity* unit) {
    engine::Clips* clips = ClipsOf(unit);
    if (!clips) return;
    // Everything is stopped first, so no clip of a skill or walk goes on over the idle pose.
    clips->Stop();
    clips->Play("Idle");
}
