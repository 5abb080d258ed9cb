/*
 * Switches a unit between life and death, hides it in bushes and makes it invincible. Hiding is
 * worked out anew for a whole bush whenever a unit enters or leaves, since one unit can change it
 * for all. Invincibility is a basis buff whose number the unit keeps in order to take it off
 * again.
 */
#include "combat/ZKComponent_BasisBuff.h"
#include "data/GameTerms.h"
#include "map/Component_Fog.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "match/BushZone.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

// Life ---------------------------------------------------------------------------------------------------------------

void ZKUnitEntity::ChangeAliveState(bool alive) {
    // The bit below is toggled, not set, so a repeated call with the same state would undo the
    // change.
    if (alive == IsAlive()) return;
    slots.selfTileUpdator->SetMarkAsWall(alive);
    typeCode ^= ZKGameDataDefine::ENTITYTYPE_ALIVE;

    // Sent after the wall mark and the type code have changed, so listeners find the new state.
    ZKEventManager::Singleton()->SendToSelf(this, alive ? ZKEventDefine::OnAlive : ZKEventDefine::OnDeath,
                                            {instanceID});
    if (alive) slots.fog->RestartRevealer();
}

// Bushes -------------------------------------------------------------------------------------------------------------

/// Units in a bush are hidden unless both teams stand in it. The newcomer is not listed yet, whoever leaves perhaps
/// still is.
static void HideInBush(int bushNum, ZKUnitEntity* newcomer) {
    const BushZone* bush = ZKGameWorld::Singleton()->GetBush(bushNum);
    std::array<bool, GameTerms::Max> present{};
    auto forEach = [&](auto&& call) {
        if (newcomer) call(*newcomer);
        if (!bush) return;
        for (ZKUnitEntity* unit : bush->IncludedUnits())
            if (unit->BushNumber() == bushNum) call(*unit);
    };
    // Needs a full pass of its own before any unit is set. Two blue units are hidden; a red one
    // enters, both sides are present and all three are shown; it leaves, and the blue ones are
    // hidden again.
    forEach([&](ZKUnitEntity& unit) { present[unit.forceCode] = true; });
    const bool isShared = present[GameTerms::Blue] && present[GameTerms::Red];
    forEach([&](ZKUnitEntity& unit) { unit.SetIsHideBush(!isShared); });
}

void ZKUnitEntity::EnterBush(int bushNum) {
    if (bushNumber == bushNum) return;
    bushNumber = bushNum;
    HideInBush(bushNum, this);
}

void ZKUnitEntity::ExitBush() {
    if (bushNumber == -1) return;
    isHideBush = false;
    // The number becomes -1 before the bush is walked, so the unit is passed over even if still
    // listed.
    HideInBush(std::exchange(bushNumber, -1), nullptr);
}

// Invincibility ------------------------------------------------------------------------------------------------------

void ZKUnitEntity::SetInvincible(bool on) {
    // Taking the old buff off first keeps repeated calls from stacking.
    slots.basisBuff->RemoveBuff(std::exchange(buffID_Invincible, -1));
    if (on) buffID_Invincible = slots.basisBuff->ApplyBasicBuff(ZKBasisBuffDefine::Invincible);
}

void ZKUnitEntity::ResetDestructable() {
    if (forceCode == GameTerms::Neutral) return;
    // A structure of tier 2 stays closed while the enemy's tier is 1 and opens at 2.
    const bool isOpen = EnemyInfo()->DestructableTier() >= destructableTier;
    if (isOpen || !slots.basisBuff->IsContainBuff(buffID_Invincible)) SetInvincible(!isOpen);
}
