/*
 * Tells whether a target's tier is open to this side and hands named operations to its structures,
 * the citadel first and then the turrets; a null target or a missing citadel is passed over.
 */
#include "match/ZKGamePlay_TeamInfo.h"

#include "sim/ZKUnitEntity.h"

bool ZKGamePlay_TeamInfo::IsAbleToAttack(const ZKUnitEntity* target) const {
    return target && target->DestructableTier() <= destructableTier;
}

void ZKGamePlay_TeamInfo::SendMessageToCitadel(std::string_view methodName) {
    if (citadel) citadel->object->Send(methodName);
}
void ZKGamePlay_TeamInfo::SendMessageToTurret(std::string_view methodName) {
    for (const ZKUnitEntity* turret : contTurret)
        turret->object->Send(methodName);
}
void ZKGamePlay_TeamInfo::SendMessageToStructure(std::string_view methodName) {
    SendMessageToCitadel(methodName);
    SendMessageToTurret(methodName);
}
