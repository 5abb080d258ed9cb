#pragma once

#include <string>
#include <vector>

#include "skills/ZKSkillScriptBase.h"

/// What melee and ranged default attacks share: they take as long as one attack of the unit, which paces them, and play
/// a clip stretched to that time.
class ZKSkillDefaultAttack : public ZKSkillScriptBase {
public:
    void OnCreate() override;
    bool Initialize() override;
    void SkillPerfectlyPrepared() override;

    std::vector<std::string> animationNames;

protected:
    bool RegisterObserver(ZKComponent_Combat* combat) override;
    void OnEventChangedCombatStatus(ZKComponent_Combat& combat);

    ZKSkillScriptBase* TakePlace(engine::Object* skills);  // under the unit's "Skills"
    bool Begin();                                          // all checks; opens the busy window
    int DrawClip() const;                                  // the match's random number; -1 without clips
    /// Waits until `delay` seconds into the attack. False when it was broken off.
    Task Wait(ZKUnitEntity* victim, float delay, bool& isBroken);
    void BreakOff(const std::string& clip);

    static const std::string& Any(const std::vector<std::string>& names);  // by the screen's own chance; "" if empty
    /// For the ears only: no two blows sound quite alike, and faster attacks a little higher.
    static float Pitch(float speed = 1);
    static void Cache(const std::vector<std::string>& effects);
};
