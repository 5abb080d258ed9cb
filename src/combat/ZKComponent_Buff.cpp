/*
 * Keeps the buffs of one unit in slots by code and passes steps, events and hits through them in
 * that order. A new buff goes through Put, which ends the holder of its slot, fills the slot and
 * then starts the newcomer; leaving runs through BuffEnded. Slots are written in Fill, which keeps
 * activeCount in line with them. A buff may end itself or bring another one during any of these
 * calls, and the walk and the slot changes are built to bear that.
 */
#include "combat/ZKComponent_Buff.h"

#include "combat/ZKBuffFactory.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

using Buff = std::shared_ptr<ZKBuffBase>;

/// Calls for each buff in the order of their codes, also for those that come meanwhile. Most units have none.
template <class Call>
static void ForEach(const ZKComponent_Buff& buffs, Call call) {
    if (buffs.activeCount == 0) return;
    // The size is read anew each round and slots are reached by index, because a call may add a
    // buff with a higher code and make the array grow, which would invalidate iterators.
    for (size_t code = 0; code < buffs.activeBuffArray.size(); ++code) {
        if (!buffs.activeBuffArray[code]) continue;
        const Buff buff = buffs.activeBuffArray[code];  // it may end itself
        call(*buff);
    }
}

void ZKComponent_Buff::UpdateStep(float) {
    ForEach(*this, [](ZKBuffBase& buff) { buff.Update(ZKFixedUpdator::currentStepDelta); });
}

void ZKComponent_Buff::OnEvent(ZKEventObject& event) {
    // Goes first, so the buff that is named here no longer gets the event below.
    if (event.eventType == ZKEventDefine::RemoveBuff) RemoveBuff(ZKBuffDefine::Code(event.intArg[0]));
    ForEach(*this, [&](ZKBuffBase& buff) { buff.OnEvent(event); });
}

void ZKComponent_Buff::AttackBegins() {
    ForEach(*this, [this](const ZKBuffBase& buff) {
        if (buff.EndsWithAttack()) RemoveBuff(buff.buffCode);
    });
}

void ZKComponent_Buff::DefaultAttackHits(ZKUnitEntity* target) {
    ForEach(*this, [target](ZKBuffBase& buff) { buff.OnDefaultAttack(target); });
}

float ZKComponent_Buff::OnHit(const ZKUnitEntity* shooter, uint32_t result, float damage) {
    // Each buff gets what the one before it left: if the first turns 100 into 60, the next starts
    // from 60. Without buffs the damage comes back unchanged.
    ForEach(*this, [&](ZKBuffBase& buff) { damage = buff.OnHit(shooter, result, damage); });
    return damage;
}

DefaultAttackLook ZKComponent_Buff::LookOfAttack() const {
    DefaultAttackLook look;
    ForEach(*this, [&look](const ZKBuffBase& buff) {
        const DefaultAttackLook own = buff.LookOfAttack();
        // The fields are taken one by one, so the result can mix several buffs; where two fill the
        // same field, the higher code wins.
        if (!own.projectile.empty()) look.projectile = own.projectile;
        if (!own.hitEffect.empty()) look.hitEffect = own.hitEffect;
        if (!own.hitSound.empty()) look.hitSound = own.hitSound;
    });
    return look;
}

WalkLook ZKComponent_Buff::LookOfWalk() const {
    WalkLook look;
    ForEach(*this, [&look](const ZKBuffBase& buff) {
        const WalkLook own = buff.LookOfWalk();
        if (!own.clip.empty()) look.clip = own.clip;
        // One buff is enough to set this, and a later one can't clear it again.
        look.goesOn |= own.goesOn;
    });
    return look;
}

// Coming -------------------------------------------------------------------------------------------------------------

void ZKComponent_Buff::ApplyBuff(Buff createdBuff, int8_t level, ZKUnitEntity* caster) {
    if (!createdBuff || createdBuff->buffCode < 0 || IsRefused(caster)) return;
    if (unitEntity->IsStructure() && !createdBuff->isForced) return;
    Put(createdBuff, level, caster);
    // Between heroes a buff also goes on record, as an assist from the same side and as an attack
    // from another. Without a caster there is nobody to record.
    if (caster && unitEntity->IsHero() && caster->IsHero()) {
        ZKComponent_Achievement* record = unitEntity->Achievement();
        caster->ForceCode() == unitEntity->ForceCode() ? record->setAssist(caster) : record->setAttack(caster);
    }
    // The pointer held here keeps the buff alive for the trace, even if it ended during its own
    // start.
    TraceApplied(*createdBuff);
}

void ZKComponent_Buff::ApplyBuff(ZKBuffDefine::Code buffCode, int8_t level, ZKUnitEntity* caster) {
    const Buff buff = ZKBuffFactory::CreateBuffWithCode(buffCode);
    if (!buff || IsRefused(caster)) return;
    Put(buff, level, caster);
    TraceApplied(*buff);
}

/// Others can do nothing to a unit that is invincible, its own side can.
bool ZKComponent_Buff::IsRefused(const ZKUnitEntity* caster) const {
    return caster && caster->ForceCode() != unitEntity->ForceCode() &&
           unitEntity->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible);
}

void ZKComponent_Buff::Put(const Buff& buff, int8_t level, ZKUnitEntity* caster) {
    buff->Initialize(this, level, caster, unitEntity);
    // The old buff stops before the new one starts, so what it takes back can't undo what the new
    // one sets up.
    BuffEnded(buff->buffCode);
    BuffEnded(buff->buffCode);  // the old one's end may have put another one there
    Fill(buff->buffCode, buff);
    buff->StartBuffing();
}

void ZKComponent_Buff::TraceApplied(const ZKBuffBase& buff) const {
    ZKDebugTracer::Trace("\nApplyBuff : {0}lv. {1}\n{2} => {3}", NameOf(buff.buffCode), int(buff.level),
                         buff.shooter ? buff.ShooterName() : "Unknown", buff.TargetName());
}

// Going --------------------------------------------------------------------------------------------------------------

void ZKComponent_Buff::RemoveBuff(ZKBuffDefine::Code buffCode) {
    if (!IsBuffActive(buffCode)) return;
    ZKDebugTracer::Trace("\nRemoveBuff : \nBuffCode : {0}\nTarget : {1}", NameOf(buffCode), unitEntity->object->name);
    BuffEnded(buffCode);
}

void ZKComponent_Buff::BuffEnded(ZKBuffDefine::Code buffCode) {
    if (!IsBuffActive(buffCode)) return;
    const Buff buff = activeBuffArray[buffCode];
    buff->StopBuffing();
    // The slot is emptied after StopBuffing, so the buff still counts as active while it stops. If
    // stopping put another buff under this code, that one stays.
    if (activeBuffArray[buffCode] == buff) Fill(buffCode, nullptr);
}

void ZKComponent_Buff::Fill(ZKBuffDefine::Code buffCode, const Buff& buff) {
    if (size_t(buffCode) >= activeBuffArray.size()) activeBuffArray.resize(size_t(buffCode) + 1);
    Buff& slot = activeBuffArray[buffCode];
    // Replacing a buff adds 1 - 1 = 0, filling an empty slot adds 1, and emptying a filled one
    // adds -1.
    activeCount += (buff != nullptr) - (slot != nullptr);
    slot = buff;
}

void ZKComponent_Buff::RemoveAllBuff() {
    ForEach(*this, [this](const ZKBuffBase& buff) { BuffEnded(buff.buffCode); });
}
