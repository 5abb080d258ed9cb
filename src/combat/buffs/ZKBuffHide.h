#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Hides a unit from the other side until it loses life.
class ZKBuffHide : public ModifierBuff {
public:
    ZKBuffHide() : ModifierBuff(ZKBuffDefine::Hide) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;
    void OnBuffVisualStart() override;

    float heroHp = 0;                                         // in the last step
    float increaseMoveSpeedRate = 0;                          // percent
    engine::Ref<engine::Object> selectedPlate, obj34, obj35;  // parts of the model: its body, and the one while hidden

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::Hide}, {Type::ChangeMoveSpeed, ValueType::AddPercent, increaseMoveSpeedRate}};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffHide\n{1} > {2}\nAddSpeed : {3}", "\nOnBuffAffectEnd : ZKBuffHide : {2}",
                increaseMoveSpeedRate};
    }
};
