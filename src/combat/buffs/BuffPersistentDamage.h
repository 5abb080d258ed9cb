#pragma once

#include "combat/ZKBuffBase.h"
#include "engine/scene/Object.h"
#include "ui/HeldEffect.h"

/// Hurts a unit at once and then again and again.
class BuffPersistentDamage : public ZKBuffBase {
public:
    enum class DemageType { MagicDemage, PhysicsDamage };

    BuffPersistentDamage(float damage, float interval, engine::Object* attachedTransfrom)
        : ZKBuffBase(ZKBuffDefine::PersistentDamage),
          Interval(interval),
          Damage(damage),
          attachedTransfrom(attachedTransfrom) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { heldEffect.Dispose(); }

    float Interval = 1;   // seconds
    float StartTime = 0;  // since the last hit
    float Damage = 0;
    std::string effect;
    float effectTime = 0;  // seconds until the effect ends by itself; 0: with the buff
    DemageType type = DemageType::MagicDemage;
    engine::Ref<engine::Object> attachedTransfrom;
    HeldEffect heldEffect;

private:
    void Hit();
};
