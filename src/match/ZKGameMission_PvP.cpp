/*
 * Sets up both sides alike, heroes from the room and then a base, before adding the neutral
 * surroundings.
 */
#include "match/ZKGameMission_PvP.h"

#include "engine/base/Log.h"

bool ZKGameMission_PvP::Initialize() {
    ChangeStatus(Status::Activated);
    initialized = true;
    engine::Log::Debug("PVP_Mission_Initialize");
    for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red}) {
        CreateUserHero(force);
        CreateBase(force);
    }
    CreateSurroundings();
    return initialized;
}
