#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string_view>

#include "data/ZKBuffDefine.h"

class ZKComponent_Buff;
class ZKEventObject;
class ZKUnitEntity;

/// What a buff shows and plays in place of a default attack's own; empty names change nothing.
struct DefaultAttackLook {
    std::string_view projectile{}, hitEffect{}, hitSound{};
};

/// How a unit walks while it carries a buff.
struct WalkLook {
    std::string_view clip{};  // in place of "Run"; empty changes nothing
    bool goesOn = false;      // its unit doesn't take the idle pose where it stops
};

/// A timed buff: lives on one unit for a while and does something there. Hooks may end or replace buffs, their own one
/// too, so whoever calls one holds the buff.
class ZKBuffBase : public std::enable_shared_from_this<ZKBuffBase> {
public:
    explicit ZKBuffBase(ZKBuffDefine::Code code) : buffCode(code) {}
    virtual ~ZKBuffBase() = default;

    virtual void Reset() {}
    virtual void OnEvent(ZKEventObject& event);  // ends the buff when its unit dies
    // All six run inside the simulation step on every client.
    virtual void OnBuffAffectStart() {}
    virtual void OnBuffAffectProcess() {}
    virtual void OnBuffAffectEnd() {}
    virtual void OnBuffVisualStart() {}
    virtual void OnBuffVisualProcess() {}
    virtual void OnBuffVisualEnd() {}

    // What it has to do with the attacks of its unit.
    virtual bool EndsWithAttack() const { return false; }      // as soon as it begins an attack or a skill
    virtual void OnDefaultAttack(ZKUnitEntity* /*target*/) {}  // a default attack has hit
    virtual DefaultAttackLook LookOfAttack() const { return {}; }

    /// What becomes of the damage of a hit, past defence and shields. `result` are bits of `ZKAffect`.
    virtual float OnHit(const ZKUnitEntity* /*shooter*/, uint32_t /*result*/, float damage) { return damage; }

    virtual WalkLook LookOfWalk() const { return {}; }

    void Initialize(ZKComponent_Buff* parent, int8_t level, ZKUnitEntity* shooter, ZKUnitEntity* victim);
    void StartBuffing();
    void StopBuffing();
    void Update(float deltaTime);

    float RemainingTime() const { return totalDuration - elapsedTime; }  // infinite for an endless buff
    // For trace lines; "EmptyEntity" when there is none.
    std::string_view ShooterName() const { return NameOfUnit(shooter); }
    std::string_view TargetName() const { return NameOfUnit(victim); }
    static std::string_view NameOfUnit(const ZKUnitEntity* unit);

    ZKComponent_Buff* parent = nullptr;
    ZKBuffDefine::Code buffCode;
    int8_t level = 0;
    ZKUnitEntity* shooter = nullptr;  // who applied it; may be null
    ZKUnitEntity* victim = nullptr;   // who carries it
    bool isActive = false;
    float totalDuration = std::numeric_limits<float>::infinity();  // seconds
    float elapsedTime = 0;                                         // never reset
    bool isForced = false;                                         // may be put on a structure
};
