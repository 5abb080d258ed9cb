#pragma once

#include <string>
#include <vector>

#include "skills/SequenceSkill.h"
#include "skills/ZKMissileEntityCollector.h"
#include "skills/ZKRangeChecker.h"

class ZKMissileObject;

/// Base of the four special skills of a champion. Each says what it is and what a use does; its public numbers are
/// tuning values, set by name from the level data in the champion's table row. A class is named as the skill is:
///
///     class Agni_Skill1 : public HeroSkill {
///     public:
///         float apToDamageRatio = 0;
///
///     protected:
///         Nature Describe() const override { return {Aim::Unit, 0.43f, {"Hero_Agni_Skill1"}}; }
///         Task OnSkillSequence(Cast cast) override;
///     };
///
/// A champion's file also holds his passive and his own buffs, and ends with an operation that describes his skills and
/// his passive to the registry; `RegisterHeroSkills` calls it.
class HeroSkill : public SequenceSkill {
public:
    void OnCreate() override;
    void InfoCollectingStage() override;
    void CancelInfoCollect() override;
    void SkillPerfectlyPrepared() override;
    bool CustomConditionCheck() override;

protected:
    /// How the player says whom or where to.
    enum class Aim { Self, Unit, Area, FreeArea, Arrow, Fan, Rectangle };  // a free area has no wall in it

    struct Nature {
        Aim aim;
        float processTime = 0;               // seconds that a use keeps the champion from his other skills
        std::vector<std::string> effects{};  // made ready with the skill, one for each mention
        bool keepsRange = true;              // a target that is a structure or out of reach by now is refused
    };
    virtual Nature Describe() const = 0;

    /// How most sequences begin: a trace entry, a turn, and a clip over the idle pose. A turn by zero is none.
    void Begin(engine::Vector3 facing, const std::string& clip) const;
    void TraceUse() const;
    void HaltFeet() const;  // a player's champion walks on afterwards
    engine::Vector3 WayTo(const ZKUnitEntity* unit) const;
    engine::Vector3 WayTo(engine::Vector3 point) const;
    void TriggerPassive(ZKUnitEntity* victim) const;
    /// For `MakesSenseNow` of what takes long to come back: on lanes nobody spends it on minions.
    bool IsTargetWorthIt() const;
    /// The same for what carries its champion to the target: nobody lands under a turret.
    bool IsTargetInTheOpen() const;

    /// Shoots after a unit, from the champion's hand. The sequence waits and then gives the missile back:
    ///     ZKMissileObject* missile = Shoot(cast.target, 12, "Hero_Agni_Skill1");
    ///     while (IsFlying(missile)) co_await NextStep{};
    ///     if (Land(missile)) Hit(cast.target);
    /// It also arrives when its target dies. A receiver hears of the arrival instead, where nobody waits.
    ZKMissileObject* Shoot(ZKUnitEntity* victim, float speed, const std::string& effect,
                           ZKRangeChecker::CloseToTargetCallback receiver = {}) const;
    static bool IsFlying(const ZKMissileObject* missile);
    static bool IsChasing(const ZKMissileObject* missile);  // flies, and whom it follows has not hidden
    static bool Land(ZKMissileObject* missile);             // gives it back; whether it has reached somebody alive
    static void Dispose(ZKMissileObject* missile);

private:
    Aim aim = Aim::Self;
    bool keepsRange = false;
};

/// A skill whose missiles fly straight on and meet everybody on their way: one time for each time that he comes under
/// them.
class LineShotSkill : public HeroSkill, public ZKMissileEntityCollectorListener {
public:
    bool CheckCollectableCondition(ZKUnitEntity* unit) override;  // whom magic can hurt

protected:
    struct LineShot {
        engine::Vector3 start, way;  // the way is a direction
        float speed;                 // units a second
        float radius;                // how far to its sides it reaches
        float reach = 0;             // units; 0: until its time is over
        float seconds = 0;           // 0: until it has flown its reach
        std::string effect{};        // what is seen of it
        float tolerance = 0.25f;     // how near to its end it has arrived
    };
    /// The missile gives itself back at the end, unless a receiver does.
    ZKMissileObject* ShootAlong(const LineShot& shot, ZKRangeChecker::CloseToTargetCallback receiver = {});

    /// Units that a missile has just reached and that magic can hurt, neutral ones first.
    std::vector<ZKUnitEntity*> Entered(const ZKMissileEntityCollector& collector) const;
    /// One of them, better one of the other side than a neutral one; null for none.
    ZKUnitEntity* FirstEntered(const ZKMissileEntityCollector& collector) const;
};

/// A skill that a second use switches off. Only the first one costs mana, the cool time begins with the second, and
/// `toggleState` tells whether it is on. What ends it otherwise clears that, and begins the cool time if there is one.
template <class Kind>
class Toggled : public Kind {
public:
    bool StartSkillProcessing() override;

protected:
    using Cast = typename Kind::Cast;
    using Task = engine::Task;
    virtual Task SwitchOn(Cast cast) = 0;
    virtual Task SwitchOff(Cast cast) = 0;

    float endingTime = 0;  // seconds that switching off keeps the champion busy; `totalProcessTime` is for switching on

private:
    Task OnSkillSequence(Cast cast) override;
};
using ToggleSkill = Toggled<HeroSkill>;
