#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Makes a unit run about in fear.
class BuffHadesFear : public ModifierBuff {
public:
    BuffHadesFear() : ModifierBuff(ZKBuffDefine::Hades_Fear) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    float randTime = 0;  // when it picks its next goal

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Silence}}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffHadesFear\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : BuffHadesFear\nBuffID : {0}\n{1} > {2}"};
    }
};
