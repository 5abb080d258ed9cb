#pragma once

#include "engine/Math.h"
#include "engine/Task.h"

class ZKUnitEntity;

// What skills do to units over several steps: tasks for `ZKFixedUpdator::StartCoroutine`.

/// Slides a unit along a straight way, up to the first wall or structure, at a speed in units a second.
engine::Task PushUnit(ZKUnitEntity* unit, engine::Vector3 way, float distance, float speed);

/// Throws a unit up with a speed in units a second. It comes down where it is by then.
engine::Task ThrowUnitUp(ZKUnitEntity* unit, float upSpeed);

/// Stuns a unit without a buff, so that no other stun cuts it short. Stars over its head only if wanted.
engine::Task StunUnit(ZKUnitEntity* unit, float seconds, bool showsStars);

/// The idle clip in place of whatever the unit does.
void PlayIdle(const ZKUnitEntity* unit);
