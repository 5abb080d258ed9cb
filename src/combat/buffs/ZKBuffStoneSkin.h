#pragma once

#include <memory>

#include "combat/buffs/ModifierBuff.h"

class BodyLook;

/// Turns a unit's skin to stone. Only to be looked at.
class ZKBuffStoneSkin : public ModifierBuff {
public:
    ZKBuffStoneSkin();
    ~ZKBuffStoneSkin() override;

    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    std::unique_ptr<BodyLook> stone;  // while it lasts

protected:
    View Effect() const override { return {.effect = "Allen_StoneSkinFloor"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}"};
    }
};
