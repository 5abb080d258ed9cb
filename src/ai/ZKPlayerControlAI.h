#pragma once

#include <functional>

#include "ai/ZKUnitBaseAI.h"

/// Carries out what the champion's player commands. The latest command before a tick wins.
class ZKPlayerControlAI : public ZKUnitBaseAI {
public:
    enum class Command { Invalid, Move, ChaseTarget, GoToSkillArea, ChaseSkillTarget, TownPortal };
    using OnSkillRange = std::function<void()>;  // a skill is in range now

    using ZKUnitBaseAI::ZKUnitBaseAI;
    const Action* FindAction(std::string_view name) const override;
    void OnUnitAliveProcess() override;

    void MoveCommand(engine::Vector3 destination);
    void MoveCommand(float x, float y, float z) { MoveCommand({x, y, z}); }
    void ChaseTargetCommand(ZKUnitEntity* target);
    void TownPortalCommand() { newCommand = Command::TownPortal; }
    // Orders of skills: come into range, then call back.
    void SkillAreaCommand(engine::Vector3 destination, float range, OnSkillRange callback);
    void SkillChaseCommand(ZKUnitEntity* target, float range, OnSkillRange callback);
    void PushCurrentCommand();  // goes on with it afterwards

    // The latest values that came with a command of their kind.
    engine::Vector3 commandDesValue;
    ZKUnitEntity* commandTargetValue = nullptr;
    float commandFloatValue = -1;
    OnSkillRange commandSkillDelegate;

    Command preservedCommand = Command::Invalid;      // to go on with after a skill
    Command newCommand = Command::Invalid;            // not taken up yet
    Command currentActiveCommand = Command::Invalid;  // being carried out
    float skillRange = 0;
    OnSkillRange skillDelegate;

private:
    bool IsAreaInRange() const;
    bool IsTargetInRange() const;
    void SelectTarget() const;
    template <Command command>
    Result Is(const BTParameters&) {
        return SuccessIf(currentActiveCommand == command);
    }
    Result IsNewCommandAcquired(const BTParameters&);
    Result WhenNewCommandReceive(const BTParameters&);
    Result ApplyNewCommand(const BTParameters&);
    Result IsCommandMove(const BTParameters&);
    Result IsTargetEnemy(const BTParameters&);
    Result SetIndicatorOnTarget(const BTParameters&);
    Result IsAreaSkillOnRange(const BTParameters&);
    Result WhenAreaSkillOnRange(const BTParameters&);
    Result IsTargetSkillOnRange(const BTParameters&);
    Result WhenTargetSkillOnRange(const BTParameters&);
    Result ReportBackSkillOnRange(const BTParameters&);
    Result CleanCommand(const BTParameters&);
};
