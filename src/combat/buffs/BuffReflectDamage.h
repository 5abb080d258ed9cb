#pragma once

#include <functional>

#include "combat/ZKBuffBase.h"

/// Sends a part of every hit on its unit back to whoever dealt it. The unit takes the whole hit all the same.
class BuffReflectDamage : public ZKBuffBase {
public:
    enum class ReflectDamageType { All, SkillAttack, NormalAttack };
    using EndBuffCallBack = std::function<void()>;

    explicit BuffReflectDamage(float rate) : ZKBuffBase(ZKBuffDefine::ReflectDamage), reflectRate(rate) {}

    void OnBuffAffectEnd() override {
        if (callback) callback();
    }
    void ApplyAffect(float damage, ZKUnitEntity* target);

    float reflectRate;  // 1: all of it
    EndBuffCallBack callback;
    ReflectDamageType reflectType = ReflectDamageType::All;  // `SkillAttack` leaves default attacks alone
};
