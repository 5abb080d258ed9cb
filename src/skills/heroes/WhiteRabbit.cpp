#include "skills/heroes/WhiteRabbit.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffAbsorbDamage.h"
#include "combat/buffs/BuffReflectDamage.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKTileMapManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMissileObject.h"

using engine::Quaternion;
using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// Three cards --------------------------------------------------------------------------------------------------------

engine::Task WhiteRabbit_Skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill1");
    co_await WaitForSeconds{0.2f};
    PlaySound("WhiteRabbit_Skill1");
    ShowAt(unit->Position(), "Hero_Rabbit_Skill1_Body", 2, cast.dir);
    for (const float angle : {-15.0f, 0.0f, 15.0f}) {
        if (IsUnitDeadOrStunned()) break;
        ShootAlong({.start = unit->WorldProjectileFirePos(),
                    .way = Quaternion::About(engine::Up, angle) * cast.dir.Normalized(),
                    .speed = 15,
                    .radius = 1,
                    .reach = 7.5f,
                    .effect = "Hero_Rabbit_Skill1_Card"});
        co_await WaitForSeconds{0.1f};
    }
    unit->MoveControl()->Pause(false);
}

void WhiteRabbit_Skill1::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    ZKUnitEntity* victim = FirstEntered(collector);
    if (!victim) return;
    Strike(victim, Magical, magicalDamage + Unit()->MagicalDamage() * apToDamageRatio);
    ShowOn(victim, Socket::HittedEffect, "Hero_Rabbit_Skill1_Hit", 2);
}

// Pocket watch -------------------------------------------------------------------------------------------------------

void WhiteRabbit_Skill2::InfoCollectingStage() {
    if (toggleState)
        JustUseSkillRightNow();
    else
        Toggled::InfoCollectingStage();
}

/// What a use changes counts at once: more orders may come in the same turn.
bool WhiteRabbit_Skill2::StartSkillProcessing() {
    if (!Toggled::StartSkillProcessing()) return false;
    watchThrew = toggleState;
    isEnable = !toggleState;  // not while the watch flies
    useType = toggleState ? SkillUseType::Self : SkillUseType::AreaSelecting;
    return true;
}

engine::Task WhiteRabbit_Skill2::SwitchOn(Cast cast) {
    ZKUnitEntity* unit = Unit();
    const int current = ++throws;
    Vector3 goal;
    ZKTileMapBase::GetCenterOfTile(cast.areaPos, goal);
    Begin(WayTo(goal), "Skill2");
    PlaySound("WhiteRabbit_Skill2");
    WhiteRabbit_Watch* watch = WhiteRabbit_Watch::Of(unit);
    if (watch && ZKUtility::IsPositionVisibleToCamera(unit->Position()))
        HeldEffect::On(unit, watch->socketEffect, "Hero_Rabbit_Skill2_Clock", 2);
    const Vector3 hand = unit->WorldProjectileFirePos(), start{hand.x, 0, hand.z};
    const auto arrive = [this, current, goal](ZKRangeChecker& end) {
        Dispose(end.GetParentMissileObject());
        if (watchThrew && throws == current) Arrive(goal);
    };
    const LineShot shot{.start = start,
                        .way = goal - start,
                        .speed = 25,
                        .radius = 1.5f,
                        .reach = std::max((goal - start).Length(), 0.01f),
                        .tolerance = 0.5f};
    const ZKMissileObject* missile = ShootAlong(shot, arrive);
    if (watch) watch->StartThrow(missile->object);
    for (float elapsed = 0; elapsed < window; elapsed += Step) {
        if (!watchThrew || throws != current) co_return;
        co_await NextStep{};
    }
    if (!watchThrew || throws != current) co_return;
    StartCoolTime();
    CloseWindow();
}

void WhiteRabbit_Skill2::Arrive(Vector3 goal) {
    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(goal, tile);
    constexpr int blocking = ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_STRUCTURE;
    if (ZKTileUtil::IsLayerValuePositive(blocking, tile.x, tile.y)) {
        StartCoolTime();
        return CloseWindow();
    }
    lying = goal;
    isEnable = true;
    if (WhiteRabbit_Watch* watch = WhiteRabbit_Watch::Of(Unit())) watch->SetStay(goal);
}

void WhiteRabbit_Skill2::CloseWindow() {
    toggleState = watchThrew = false;
    isEnable = true;
    useType = SkillUseType::AreaSelecting;
    lying.reset();
    if (WhiteRabbit_Watch* watch = WhiteRabbit_Watch::Of(Unit())) watch->EndThrow();
}

engine::Task WhiteRabbit_Skill2::SwitchOff(Cast) {
    ZKUnitEntity* unit = Unit();
    const Vector3 goal = lying.value_or(unit->Position());
    engine::Object* model = unit->AnimComponent()->animationObject;
    TraceUse();
    ShowAt(unit->Position(), "Hero_Rabbit_Skill2_Teleport", 1);
    if (model) model->SetVisible(false);
    co_await WaitForSeconds{0.1f};
    if (model) model->SetVisible(true);
    unit->PathAISystem()->Stop();                                  // it would lead him back
    unit->SetPosWithRenderer(ZKUtility::NearestOpenGround(goal));  // something may stand there by now
    ShowAt(unit->Position(), "Hero_Rabbit_Skill2_Teleport", 1);
    if (!watchThrew) CloseWindow();
}

void WhiteRabbit_Skill2::OnUnitDeath() {
    if (watchThrew) CloseWindow();  // he has it back, and may throw it, when he lives again
}

float WhiteRabbit_Skill2::GetHitDamage() const {
    return magicalDamage + Unit()->PhysicalDamage() * adRatio + Unit()->MagicalDamage() * apRatio;
}

void WhiteRabbit_Skill2::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    ZKUnitEntity* victim = FirstEntered(collector);
    const float damage = GetHitDamage();
    if (!victim || damage <= 0) return;
    ShowOn(victim, Socket::HittedEffect, "Hero_Rabbit_NormalHit", 1);
    Strike(victim, Magical, damage);
    Reveal(victim);
}

// Looking glass ------------------------------------------------------------------------------------------------------

engine::Task WhiteRabbit_Skill3::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    CrossFade("Idle");
    CrossFade("Skill3");
    PlaySound("WhiteRabbit_Skill3");
    HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Rabbit_Skill3", skillTime);
    Give(unit, std::make_shared<BuffAbsorbDamage>(damageResist + unit->MagicPointMax() * mpRatio), skillTime);
    Give(unit, std::make_shared<BuffReflectDamage>(reflectDamageRatio), skillTime);
    co_return;
}

// Time zone ----------------------------------------------------------------------------------------------------------

Vector3 WhiteRabbit_Skill4::Center() const {
    const auto* thrown = dynamic_cast<const WhiteRabbit_Skill2*>(parent->GetSkillBySlotType(2));
    return (thrown ? thrown->WatchPlace() : std::nullopt).value_or(Unit()->Position());
}

bool WhiteRabbit_Skill4::MakesSenseNow() const {
    return IsTargetWorthIt() && (target->Position() - Center()).SqrLength() <= radius * radius;
}

engine::Task WhiteRabbit_Skill4::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    StopClips();
    CrossFade("Idle");
    CrossFade("Special");
    co_await WaitForSeconds{0.56f};
    const Vector3 center = Center();
    PlaySound("WhiteRabbit_Skill4");
    HeldEffect zone = ShowArea(center, "Hero_Rabbit_Special");
    if (zone) zone.Get()->SetNcCurveAnimationTime(static_cast<float>(buffTime));
    for (int pulse = 0; pulse < buffTime; ++pulse) {
        for (ZKUnitEntity* enemy : EnemiesWithin(center, radius))
            if (ZKUtility::IsSpecialMagicalAttackEffective(enemy)) SetBuff(enemy, -enemyBuff);
        for (ZKUnitEntity* friendly : unit->TeamInfo()->ourUnitList)
            if (!friendly->IsStructure() && (friendly->Position() - center).SqrLength() <= radius * radius)
                SetBuff(friendly, ourBuff);
        co_await WaitForSeconds{1};
    }
    zone.Dispose();
}

void WhiteRabbit_Skill4::SetBuff(ZKUnitEntity* unit, int percent) const {
    ChangeSpeed(unit, static_cast<float>(percent), 1);
    ChangeAttackSpeed(unit, static_cast<float>(percent), 1);
}

// The watch that one sees --------------------------------------------------------------------------------------------

WhiteRabbit_Watch* WhiteRabbit_Watch::Of(const ZKUnitEntity* rabbit) {
    const engine::Object* watch = rabbit->AnimComponent()->object->Find("Watch");
    return watch ? watch->Get<WhiteRabbit_Watch>() : nullptr;
}

/// Only in a match: elsewhere it stays where his model has it.
bool WhiteRabbit_Watch::Bind() {
    if (rabbit) return true;
    auto* animation = object->Parent() ? object->Parent()->Get<ZKComponent_Animation>() : nullptr;
    if (!animation || !animation->unitEntity || !weaponSocket1) return false;
    rabbit = animation->unitEntity;
    positionSelf = weaponSocket1->Position();
    rotateSelf = object->Rotation();
    animation->linkedAnimation.emplace_back([watch = engine::Ref(this)](std::string_view clip) {
        if (watch && clip == "Win") watch->SetWin();
    });
    SetStand();
    return true;
}

void WhiteRabbit_Watch::LateFrame() {
    if (!Bind()) return;
    if (state == State::Win) return Place(weaponSocket1->Position(), rabbit->GetRenderingTransform()->Rotation());
    if (!rabbit->IsAlive() && state != State::Die) SetDead();
    if (rabbit->IsAlive() && state == State::Die) {
        SetStand();
        positionSelf = weaponSocket1->Position();
    }
    if (state == State::Fly && missileTransform)
        Place(missileTransform->Position(), missileTransform->Rotation());
    else if (state == State::Idle)
        Follow(engine::Clock::FrameTime());
    else
        Place(positionSelf, rotateSelf);
}

void WhiteRabbit_Watch::Follow(float seconds) {
    constexpr float haste = 2.5f, turning = 10, rest = 0.001f;
    const Vector3 way = weaponSocket1->Position() - positionSelf;
    const bool isLate = way.Length() > rest;
    Place(positionSelf + way * (haste * seconds),
          isLate ? Slerp(rotateSelf, Quaternion::Look(way, rotateSelf), seconds * turning) : rotateSelf);
    if (auto* clips = object->GetBelow<engine::Clips>()) clips->CrossFade(isLate ? "Run" : "Idle");
}

void WhiteRabbit_Watch::Place(Vector3 position, Quaternion turn) {
    positionSelf = position;
    rotateSelf = turn;
    object->SetPosition(position);
    object->SetRotation(turn);
}

void WhiteRabbit_Watch::Enter(State next, const char* clip) {
    state = next;
    missileTransform = nullptr;
    if (auto* clips = object->GetBelow<engine::Clips>()) clips->CrossFade(clip);
}

void WhiteRabbit_Watch::StartThrow(engine::Object* missile) {
    Enter(State::Fly, "Skill2");
    missileTransform = missile;
}
void WhiteRabbit_Watch::EndThrow() {
    if (state != State::Win) state = State::Idle;
}
void WhiteRabbit_Watch::SetStand() {
    Enter(State::Idle, "Idle");
}
void WhiteRabbit_Watch::SetStay(Vector3 position) {
    if (state == State::Win) return;
    Enter(State::Stay, "Lobby");
    positionSelf = position;
}
void WhiteRabbit_Watch::SetDead() {
    Enter(State::Die, "Die");
}
void WhiteRabbit_Watch::SetWin() {
    constexpr int aboveAll = 5;
    auto* clips = object->GetBelow<engine::Clips>();
    if (engine::ClipState* win = clips ? clips->State("Win") : nullptr) win->layer = aboveAll;
    Enter(State::Win, "Win");
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffWhiteRabbitJockerCard::OnDefaultAttack(ZKUnitEntity* target) {
    if (target->IsStructure() || !ZKUtility::IsNormalPhysicalAttackEffective(target)) return;
    Stun(target, stunTime);
    parent->RemoveBuff(buffCode);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// From time to time he has a joker up his sleeve.
static void WhiteRabbit_Passive(SkillPassiveDefault& passive, ZKUnitEntity&) {
    auto joker = std::make_shared<BuffWhiteRabbitJockerCard>();
    joker->stunTime = passive.paramFloat[0];
    passive.Give(passive.Unit(), std::move(joker));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterWhiteRabbit() {
    using One = WhiteRabbit_Skill1;
    using Two = WhiteRabbit_Skill2;
    using Three = WhiteRabbit_Skill3;
    using Four = WhiteRabbit_Skill4;
    DescribeSkill<One>("WhiteRabbit_Skill1").Fields<&One::magicalDamage, &One::apToDamageRatio>();
    DescribeSkill<Two>("WhiteRabbit_Skill2").Fields<&Two::magicalDamage, &Two::adRatio, &Two::apRatio, &Two::window>();
    DescribeSkill<Three>("WhiteRabbit_Skill3")
        .Fields<&Three::damageResist, &Three::mpRatio, &Three::reflectDamageRatio, &Three::skillTime>();
    DescribeSkill<Four>("WhiteRabbit_Skill4").Fields<&Four::enemyBuff, &Four::ourBuff, &Four::buffTime>();
    engine::Describe<WhiteRabbit_Watch>("WhiteRabbit_Watch")
        .Fields<&WhiteRabbit_Watch::weaponSocket1, &WhiteRabbit_Watch::socketEffect>();
    DescribePassive(ZKBuffDefine::WhiteRabbit_JokerCard, WhiteRabbit_Passive, 1);
}
