#pragma once

#include "ai/ZKUnitBaseAI.h"

/// Plays a champion: tries skills, learns them, goes home when it is weak, and keeps away from turrets that hurt.
class ZKHeroAI : public ZKUnitBaseAI {
public:
    using ZKUnitBaseAI::ZKUnitBaseAI;
    Handlers FindHandlers(int id) const override;

    void UseUpAllFeaturePoint();  // takes the upgrades of the present level
    void UseUpAllSkillPoint();    // and learns its skills
    void SetAttackByTower() { attackByTower = true; }
    void SetRetrunComplete(bool b) { isReturnComplete = b; }
    bool UseSkill(int attacks);  // one random attempt; false before the first blow of a fight
    bool CheckAroundEnemy();     // once a second

    int currentAILevel = 0;
    int attackCounter = 0;                  // blows since the last attempt
    bool attackByTower = false;             // a structure has hurt it
    float checkAroundEnemyTime = 0;         // seconds since it looked around
    float noEnemeyTime = 0;                 // seconds without an enemy on the way home
    bool isReturnComplete = false;          // its recall has brought it home
    bool isTownPortal = false;              // its recall runs
    ZKUnitEntity* opponentTower = nullptr;  // whose range it leaves

    Result TickEndLoopAction(BehaviourTree& sender);
    Result InitMoveToDestinationAction(BehaviourTree& sender);
    Result TickMoveToDestinationAction(BehaviourTree& sender);
    Result TickIsHPBelow40Action(BehaviourTree&);
    Result TickSetTrueWhenHPBelow40Action(BehaviourTree&);
    Result TickWaitForHPToBeFullAction(BehaviourTree&);
    Result TickSetBaseAsDestinationAction(BehaviourTree&);
    Result TickMoveToBaseAction(BehaviourTree&);
    Result TickTryTownPortalAction(BehaviourTree&);
    Result TickInDangerByTowerAction(BehaviourTree&);
    Result TickEscapeTowerRangeAction(BehaviourTree&);
    Result TickSetTrueWhenAttackByTowerAction(BehaviourTree&);
    Result TickSetTrueWhenOnFinalPathAction(BehaviourTree&);
    Result TickDoHeroNeedToBuyItemAction(BehaviourTree&);
    // Places for a shop and for patterns of skills; champions need neither.
    Result TickBuyItemRelatedToHeroTypeAction(BehaviourTree&) { return Success; }
    Result TickPickSkillPatternAction(BehaviourTree&) { return Success; }
    Result InitUseSkillIfItsPossibleAction(BehaviourTree&);
    Result TickUseSkillIfItsPossibleAction(BehaviourTree&);
    Result TickInitializeAttackCounterAction(BehaviourTree&);
    Result TickIncrementAttackCounterAction(BehaviourTree&);

private:
    float LifeShare() const;
    bool IsHome() const;
    const ZKUnitEntity* LoneTurretNear(engine::Vector3 point, float margin) const;
    const ZKUnitEntity* NearestOfWave() const;
    bool IsBarred() const;  // by such a turret on its lane
    bool MindsTurrets() const;
    bool Dares(const ZKUnitEntity& enemy) const override;

    bool meetsWave = false;  // it has turned round on its lane
};
