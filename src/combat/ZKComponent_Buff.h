#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "combat/ZKBuffBase.h"
#include "sim/ZKComponentBase.h"

/// The timed buffs of a unit: one slot for each code, where a new buff replaces the old one.
class ZKComponent_Buff : public ZKComponentBase {
public:
    void SetType() override { type = BUFF; }
    void UpdateStep(float fixedTime) override;
    void OnEvent(ZKEventObject& event) override;

    /// Fill in duration and amounts before:
    ///     auto buff = std::make_shared<BuffStun>();
    ///     buff->totalDuration = 2;
    ///     target->Buff()->ApplyBuff(buff, 1, unit);
    void ApplyBuff(std::shared_ptr<ZKBuffBase> createdBuff, int8_t level, ZKUnitEntity* caster);
    void ApplyBuff(ZKBuffDefine::Code buffCode, int8_t level, ZKUnitEntity* caster);  // what the factory can build
    void RemoveBuff(ZKBuffDefine::Code buffCode);
    void BuffEnded(ZKBuffDefine::Code buffCode);  // the same without a trace line
    void RemoveAllBuff();

    void AttackBegins();  // or a skill: ends what lasts until then
    void DefaultAttackHits(ZKUnitEntity* target);
    float OnHit(const ZKUnitEntity* shooter, uint32_t result, float damage);  // what becomes of the damage
    DefaultAttackLook LookOfAttack() const;
    WalkLook LookOfWalk() const;

    bool IsBuffActive(ZKBuffDefine::Code buffCode) const { return Item(buffCode) != nullptr; }
    ZKBuffBase* Item(ZKBuffDefine::Code code) const {  // null: not on the unit
        return code >= 0 && size_t(code) < activeBuffArray.size() ? activeBuffArray[code].get() : nullptr;
    }
    template <class T>
    T* Item(ZKBuffDefine::Code code) const {  // null also when another class uses the slot
        return dynamic_cast<T*>(Item(code));
    }

    /// By code. It grows when a champion's own buff comes.
    std::vector<std::shared_ptr<ZKBuffBase>> activeBuffArray{size_t(ZKBuffDefine::MaxBuffCount)};
    int activeCount = 0;  // filled slots

private:
    bool IsRefused(const ZKUnitEntity* caster) const;
    void Put(const std::shared_ptr<ZKBuffBase>& buff, int8_t level, ZKUnitEntity* caster);
    void Fill(ZKBuffDefine::Code buffCode, const std::shared_ptr<ZKBuffBase>& buff);  // null empties the slot
    void TraceApplied(const ZKBuffBase& buff) const;
};
