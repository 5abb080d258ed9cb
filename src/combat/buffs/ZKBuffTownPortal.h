/*
 * Holds the clock and the hooks of a recall, which completes only if the unit is neither hit nor
 * killed and doesn't attack while it waits.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Brings a hero home after five seconds, unless something hits him.
class ZKBuffTownPortal : public ModifierBuff {
public:
    static constexpr float PORTAL_WAITING_TIME = 5;

    ZKBuffTownPortal() : ModifierBuff(ZKBuffDefine::TownPortalBuff) {}

    // Striking gives up the recall, just as being struck does in OnEvent.
    bool EndsWithAttack() const override { return true; }
    void OnEvent(ZKEventObject& event) override;
    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;
    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;
    void OnTownPortalInterrupt();

    // Ends slightly below zero, since GoHome waits for a negative value.
    float currentLeftOverTime = PORTAL_WAITING_TIME;  // seconds

private:
    void GoHome();
};
