#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/base/Task.h"

class ZKUnitEntity;

namespace engine {
class Clips;
}

// What many skills do with units. The tasks are for `ZKFixedUpdator::StartCoroutine`, or parts of others.

/// The point on the floor below: a unit that is thrown up is above it.
constexpr engine::Vector3 OnGround(engine::Vector3 point) {
    return {point.x, 0, point.z};
}

/// Whether a unit has outlived a hit that a throw or a stun follows: without life it falls only in the next step.
bool Survives(const ZKUnitEntity* victim);

/// Slides a unit along a straight way, up to the first wall or structure, at a speed in units a second.
engine::Task PushUnit(ZKUnitEntity* unit, engine::Vector3 way, float distance, float speed);

/// Throws a unit up with a speed in units a second. It comes down where it is by then, and is stunned until it does if
/// that is wanted.
engine::Task ThrowUnitUp(ZKUnitEntity* unit, float upSpeed, bool stuns = false);

/// A local of every sequence that carries its unit through walls: however the sequence ends, the unit comes to rest on
/// open ground.
class RestsOnOpenGround {
public:
    explicit RestsOnOpenGround(ZKUnitEntity* unit);
    RestsOnOpenGround(const RestsOnOpenGround&) = delete;
    ~RestsOnOpenGround();

private:
    engine::Ref<ZKUnitEntity> unit;  // none when the match has ended
};

/// Stuns a unit without a buff, so that no other stun cuts it short. Stars over its head only if wanted.
engine::Task StunUnit(ZKUnitEntity* unit, float seconds, bool showsStars);

/// Keeps a unit from its default attacks, whatever else does so meanwhile.
engine::Task SilenceUnit(ZKUnitEntity* unit, float seconds);

/// Puts a unit of a kind on the field to fight for the summoner's side, like a minion: one that has died before if
/// there is any. In a wall it appears beside it. Null when it cannot be built.
ZKUnitEntity* SummonUnit(const ZKUnitEntity& summoner, uint32_t entityCode, engine::Vector3 position, int level);

/// For `MakesSenseNow` of a heal: the unit lives and lacks a good part of its life.
bool NeedsHealing(const ZKUnitEntity* unit);

/// A turret of the other side that reaches the point, or would from a little nearer; null for none.
ZKUnitEntity* EnemyTurretNear(const ZKUnitEntity& unit, engine::Vector3 point, float margin = 0);

/// The clips of the unit's model; null without any.
engine::Clips* ClipsOf(const ZKUnitEntity* unit);

/// The idle clip in place of whatever the unit does.
void PlayIdle(const ZKUnitEntity* unit);
