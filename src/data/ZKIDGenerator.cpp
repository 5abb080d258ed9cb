/*
 * Hands out instance numbers from three generators, each with its own counters and list of
 * returned numbers. GenerateID first asks ExtractWastedID for a returned number and only then
 * counts a fresh one, up to maxGenerateCount. Both walk Kinds and stop at the first kind whose bit
 * the type code has, so the order of that table matters. StartMatch resets two of the generators;
 * the one for presentation keeps counting.
 */
#include "data/ZKIDGenerator.h"

#include <algorithm>
#include <limits>

#include "data/ZKBitField.h"
#include "data/ZKGameDataDefine.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"

using Define = ZKGameDataDefine;
using Generator = ZKIDGenerator;

/// Numbers a kind of thing on its own, as many as it takes.
struct OwnGenerator : ZKIDGenerator {
    // Set in the constructor, so the limit also survives StartMatch, which assigns a newly built
    // object.
    OwnGenerator() { maxGenerateCount = std::numeric_limits<int>::max(); }
};

static engine::Single<ZKIDGenerator> match;
static engine::Single<OwnGenerator> basisBuffs, presentation;

ZKIDGenerator* ZKIDGenerator::Singleton() {
    return &*match;
}
ZKIDGenerator* ZKIDGenerator::BasisBuffs() {
    return &*basisBuffs;
}
ZKIDGenerator* ZKIDGenerator::Presentation() {
    return &*presentation;
}
void ZKIDGenerator::StartMatch() {
    *match = {};
    *basisBuffs = {};
}

/// The kinds in the order in which a type code is asked for them.
static constexpr struct {
    uint32_t bit;
    // Minions and neutral units share one counter: after minion 51 the next neutral one is 52.
    int Generator::*last;
    bool (*takesBack)(int id);  // structures take the numbers of minions, sounds those of effects; neutral ones none
} Kinds[] = {
    {Define::ENTITYTYPE_HERO, &Generator::allocatedLastID_Hero, Generator::IsHeroID},
    {Define::ENTITYTYPE_MINION, &Generator::allocatedLastID_Minion, Generator::IsMinionID},
    {Define::ENTITYTYPE_NEUTRAL, &Generator::allocatedLastID_Minion, nullptr},
    {Define::ENTITYTYPE_STRUCTURE, &Generator::allocatedLastID_Structure, Generator::IsMinionID},
    {Define::ENTITYTYPE_EFFECT, &Generator::allocatedLastID_Effect, Generator::IsEffectID},
    {Define::ENTITYTYPE_SOUND, &Generator::allocatedLastID_Sound, Generator::IsEffectID},
    {Define::ENTITYTYPE_AFFECT, &Generator::allocatedLastID_Affect, Generator::IsAffectID},
    {Define::ENTITYTYPE_UPDATOR, &Generator::allocatedLastID_Updator, Generator::IsUpdatorID},
    {Define::ENTITYTYPE_UI, &Generator::allocatedLastID_UI, Generator::IsUIID},
    {Define::ENTITYTYPE_MISSILE, &Generator::allocatedLastID_Missile, Generator::IsMissileID},
};

int ZKIDGenerator::GenerateID(uint32_t entityTypeCode) {
    int id;
    if (ExtractWastedID(entityTypeCode, id)) return id;
    if (currGeneratedCount >= maxGenerateCount) {
        engine::Log::Debug("No more to allocate ZKInstanceID!");
        return INSTANCEID_INVALID;
    }
    ++currGeneratedCount;
    for (const auto& kind : Kinds) {
        if (!ZKBitField::BitCheck(entityTypeCode, kind.bit)) continue;
        int& last = this->*kind.last;
        // The hero counter holds the next number and the others the last one: the first hero gets
        // 0, the first minion 51.
        return kind.bit == Define::ENTITYTYPE_HERO ? last++ : ++last;
    }
    return ++allocatedLastID_ETC;
}

bool ZKIDGenerator::ExtractWastedID(uint32_t entityTypeCode, int& id) {
    // Type code 0 stands for the numbers from 10,000,000 up; a code with bits that match no kind
    // reuses nothing.
    auto takesBack = entityTypeCode == 0 ? IsETCID : nullptr;
    for (const auto& kind : Kinds) {
        if (!ZKBitField::BitCheck(entityTypeCode, kind.bit)) continue;
        takesBack = kind.takesBack;
        break;
    }
    if (!takesBack) return false;
    // Searches from the back, so the number returned last is reused first.
    auto latest = std::find_if(contWastedID.rbegin(), contWastedID.rend(), takesBack);
    if (latest == contWastedID.rend()) return false;
    id = *latest;
    contWastedID.erase(std::find(contWastedID.begin(), contWastedID.end(), id));
    return true;
}
