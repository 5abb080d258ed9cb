/*
 * Sends the victim to one random goal after another while it plays its run clip, and holds it
 * still while it is stunned. Drive is switched on after the base class has started and off before
 * the base class ends, so the two stay nested.
 */
#include "combat/buffs/BuffHadesFear.h"

#include <cmath>

#include "engine/scene/Clips.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGameManager.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"

using engine::Vector3;

/// Toward +x and +z; a draw of 0 gives the direction of its axis, two of them the diagonal.
static Vector3 RandomWay() {
    ZKGameManager* game = ZKGameManager::Singleton();
    const float x = game->RandomFloat(), z = game->RandomFloat();
    if (x == 0 || z == 0) return Vector3{x == 0 ? 1.0f : 0.0f, 0, z == 0 ? 1.0f : 0.0f}.Normalized();
    // Inverting the draws makes the smaller one the larger component: 0.5 and 0.25 become 2 and 4,
    // which is about (0.45, 0, 0.89) once normalized. The line above keeps zeros out of the
    // division.
    return Vector3{1 / x, 0, 1 / z}.Normalized();
}

void BuffHadesFear::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    Drive(true);
    randTime = 0;
}

void BuffHadesFear::OnBuffAffectProcess() {
    if (IsCarrierStunned()) return victim->MoveControl()->Pause(true);  // not even fear moves it
    if (engine::Clips* clips = ClipsOf(victim)) clips->CrossFade("Run");
    // randTime is a point on the buff's own clock, not a countdown.
    if (elapsedTime < randTime) return;
    ZKGameManager* game = ZKGameManager::Singleton();
    const Vector3 way = RandomWay();
    const float distance = std::fmod(game->RandomFloat(), 1.0f) + 1;
    victim->PathAISystem()->GoForced(victim->Position() + way * distance);
    // A draw of 0.7 leaves 0.2 after fmod, so the next goal follows 0.7 seconds later.
    randTime = elapsedTime + std::fmod(game->RandomFloat(), 0.5f) + 0.5f;
}

void BuffHadesFear::OnBuffAffectEnd() {
    Drive(false);
    ModifierBuff::OnBuffAffectEnd();
}
