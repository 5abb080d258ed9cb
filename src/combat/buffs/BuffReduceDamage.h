#pragma once

#include <functional>

#include "combat/ZKBuffBase.h"

/// Takes a share off every hit on its unit. A share of 100 takes the whole of one hit and is used up by it.
class BuffReduceDamage : public ZKBuffBase {
public:
    enum class ReduceDamageType { All, SkillAttack, NormalAttack };
    using callback = std::function<void()>;

    explicit BuffReduceDamage(float reduceDamageRatio)
        : ZKBuffBase(ZKBuffDefine::ReduceDamage), reduceDamageRatio(reduceDamageRatio) {}

    void OnBuffAffectEnd() override {
        if (callback_func) callback_func();
    }

    float ReduceDamageRatio() const { return reduceDamageRatio; }
    void SetReduceDamageRatio(float percent) { reduceDamageRatio = percent; }
    void SetCallBack(callback func) { callback_func = std::move(func); }  // when the buff ends

    float reduceDamageRatio;                              // percent
    ReduceDamageType reduceType = ReduceDamageType::All;  // `SkillAttack` leaves default attacks alone
    callback callback_func;
};
