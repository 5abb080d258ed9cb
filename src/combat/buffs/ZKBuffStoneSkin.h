#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/BodyLook.h"

/// Turns a unit's skin to stone. Only to be looked at.
class ZKBuffStoneSkin : public ModifierBuff {
public:
    ZKBuffStoneSkin() : ModifierBuff(ZKBuffDefine::Effect_StoneSkin) {}

    void OnBuffVisualStart() override {
        ModifierBuff::OnBuffVisualStart();
        stone = BodyLook(victim, "Custom/Stone");
    }
    void OnBuffVisualEnd() override {
        stone.End();
        ModifierBuff::OnBuffVisualEnd();
    }

    BodyLook stone;

protected:
    View Effect() const override { return {.effect = "Allen_StoneSkinFloor"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}"};
    }
};
