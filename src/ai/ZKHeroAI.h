#pragma once

#include "ai/ZKUnitBaseAI.h"

/// Plays a champion: tries skills, learns them, goes home when it is weak, and keeps away from turrets that hurt.
class ZKHeroAI : public ZKUnitBaseAI {
public:
    using ZKUnitBaseAI::ZKUnitBaseAI;
    const Action* FindAction(std::string_view name) const override;

    void UseUpAllFeaturePoint();  // takes the upgrades of the present level
    void UseUpAllSkillPoint();    // and learns its skills
    void SetAttackByTower() { attackByTower = true; }
    void SetRetrunComplete(bool b) { isReturnComplete = b; }
    bool UseSkill(uint32_t heroMidCode, int attacks);  // one random attempt; false before the first blow of a fight
    bool CheckAroundEnemy();                           // once a second

    int currentAILevel = 0;
    int attackCounter = 0;                  // blows since the last attempt
    bool attackByTower = false;             // a structure has hurt it
    float checkAroundEnemyTime = 0;         // seconds since it looked around
    float noEnemeyTime = 0;                 // seconds without an enemy on the way home
    bool isReturnComplete = false;          // its recall has brought it home
    bool isTownPortal = false;              // its recall runs
    ZKUnitEntity* opponentTower = nullptr;  // whose range it leaves

private:
    float LifeShare() const;
    Result IsHPBelow40(const BTParameters&);
    Result WhenHPBelow40(const BTParameters&);
    Result WaitForHPToBeFull(const BTParameters&);
    Result SetBaseAsDestination(const BTParameters&);
    Result MoveToBase(const BTParameters&);
    Result TryTownPortal(const BTParameters&);
    Result InDangerByTower(const BTParameters&);
    Result EscapeTowerRange(const BTParameters&);
    Result WhenAttackByTower(const BTParameters&);
    Result DoHeroNeedToBuyItem(const BTParameters&);
    Result Hook(const BTParameters&) { return Success; }
    Result BeginSkill(const BTParameters&);
    Result WaitForSkill(const BTParameters&);
    Result InitializeAttackCounter(const BTParameters&);
    Result IncrementAttackCounter(const BTParameters&);
};
