#pragma once

#include "combat/buffs/ModifierBuff.h"

/// What a hero gets in his own base: his mana at once, his life in five parts, and speed until he has left.
class BuffHealingZone : public ModifierBuff {
public:
    BuffHealingZone() : ModifierBuff(ZKBuffDefine::HealingZone) {}

    void NoSpeedBuff(bool b) { noSpeedBuff = b; }
    void StartMoveSpeedTime() { isMoveSpeed |= !noSpeedBuff; }  // the hero has left

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    int hpPerSec = 0;  // life each time
    int healCount = 0;
    float elapsedHealTime = 0, elapsedMoveSpeedTime = 0;  // seconds
    bool isMoveSpeed = false;                             // the speed's last seconds run
    bool noSpeedBuff = false;
    int speedBuff = -1;

protected:
    View Effect() const override {
        if (noSpeedBuff) return {};
        return {.effect = "HealingZoneSpeedBuff"};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffHealingZone\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : BuffHealingZone : {2}", 100};
    }

private:
    void Heal();
    static constexpr int Heals = 5;
    static constexpr float SpeedAfterLeaving = 2;  // seconds
};
