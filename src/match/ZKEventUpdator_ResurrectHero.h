#pragma once

#include "match/ZKEventUpdatorBase.h"

class ZKUIEvent_GamePlay;

/// Brings a dead champion back to its base after a wait.
/// Parameters: the champion, the wait in seconds, and whether it is the local player's.
class ZKEventUpdator_ResurrectHero : public ZKEventUpdatorBase {
public:
    ZKEventUpdator_ResurrectHero() : ZKEventUpdatorBase(Type::ResurrectHero) {}

    void Initialize(const Parameters& parameters) override;
    void Activate() override;
    void Deactivate() override;
    void Process() override;
    void Resurrect();

    ZKUnitEntity* target = nullptr;
    float time_WaitForResurrect = 0;
    float time_StartWaiting = 0;  // on its own clock
    bool isMyCharacter = false;

private:
    float TimeLeft() const { return time_StartWaiting + time_WaitForResurrect - currElapsedTime; }
    ZKUIEvent_GamePlay* Screen() const;  // that shows the countdown; null for other champions
};
