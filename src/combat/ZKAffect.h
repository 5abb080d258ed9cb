#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

class ZKUnitEntity;

/// Where every hit of a match is resolved.
class ZKAffect {
public:
    // What kind of hit it is, and what came of it.
    static constexpr uint32_t RESULT_NONE = 0;
    static constexpr uint32_t RESULT_PHYSICAL_DAMAGE = 1;
    static constexpr uint32_t RESULT_MAGICAL_DAMAGE = 2;
    static constexpr uint32_t RESULT_IGNORE_DEFENCE = 4;
    static constexpr uint32_t RESULT_IGNORE_CRITICAL = 8;
    static constexpr uint32_t RESULT_IGNORE_AVOIDANCE = 16;
    static constexpr uint32_t RESULT_DEFAULT_ATTACK = 32;
    static constexpr uint32_t RESULT_IGNORE_REFLECT = 64;
    static constexpr uint32_t RESULT_CRITICAL = 1024;
    static constexpr uint32_t RESULT_AVOIDED = 2048;
    static constexpr uint32_t RESULT_BLOCKED = 4096;
    static constexpr uint32_t RESULT_DIED = 8192;
    // Hits of skills and buffs: never critical, never avoided.
    static constexpr uint32_t PlainPhysical = RESULT_PHYSICAL_DAMAGE | RESULT_IGNORE_CRITICAL | RESULT_IGNORE_AVOIDANCE;
    static constexpr uint32_t PlainMagical = RESULT_MAGICAL_DAMAGE | RESULT_IGNORE_CRITICAL | RESULT_IGNORE_AVOIDANCE;

    enum class DamageType { Physical, Magical, IgnoreDefence, IgnoreCritical, IgnoreAvoidance };
    static uint32_t DamageTypeToResultType(DamageType type);

    /// Hears the outcome in place of the usual effects.
    using AffectCallback =
        std::function<void(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue, float finalDamage)>;

    /// `name` is for the trace log alone. The shooter may be null.
    static void ApplyAffect(std::string_view name, ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                            float damage, const AffectCallback& callback = {});

    static void ApplyActualInfluenceToUnit(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                           float damage);
    static void DisplayDamage(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue, float damage);

    // What is shown of a hit.
    static void DefaultEffectRoutine(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                     float damage);
    static void DefaultStoneSkinEffectRoutine(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                              float damage);
    static void DefaultCriticalEffectRoutine(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                             float damage);
    static void DefaultPhysicalEffectRoutine(ZKUnitEntity*, ZKUnitEntity*, uint32_t, float) {}
    static void DefaultMagicalEffectRoutine(ZKUnitEntity*, ZKUnitEntity*, uint32_t, float) {}
    static void DefaultAvoidedEffectRoutine(ZKUnitEntity*, ZKUnitEntity*, uint32_t, float) {}
    static void NoEffectRoutine(ZKUnitEntity*, ZKUnitEntity*, uint32_t, float) {}
};
