/*
 * Ties a unit to the fog: gives it a revealer that lights cells for its own side, moves that
 * revealer along with the unit, and keeps for both sides whether they see the unit. Initialize
 * sets the revealer up but leaves it switched off; UpdateStep passes isActive on to it, so it
 * begins to count with the first step. Without a fog system no revealer is made and the unit
 * counts as seen by everybody.
 */
#include "map/Component_Fog.h"

#include "data/GameTerms.h"
#include "sim/ZKUnitEntity.h"

bool Component_Fog::Initialize() {
    if (FOWSystem::Singleton()) CreateRevealer();
    return true;
}

void Component_Fog::CreateRevealer() {
    using Define = ZKGameDataDefine;
    if (!revealer) revealer = FOWSystem::CreateRevealer();
    SetRevealForceMode(RevealForceMode::MyTeam);
    const bool isStructure = unitEntity->IsStructure();
    const bool isCitadel =
        unitEntity->formCode == Define::Structure_Citadel_Blue || unitEntity->formCode == Define::Structure_Citadel_Red;
    constexpr float heroSight = 13, towerSight = 20, otherSight = 5;
    // Heroes and citadels see 13 units far, other structures 20, everything else 5.
    range = unitEntity->IsHero() ? heroSight : !isStructure ? otherSight : isCitadel ? heroSight : towerSight;
    revealer->outer = range;
    revealer->inner = 1;
    // A structure's cells are worked out once and kept in the revealer's cachedBuffer; units that
    // move need new ones.
    revealer->los = isStructure ? FOWSystem::LOSChecks::OnlyOnce : FOWSystem::LOSChecks::Fast;
    revealer->renderState = isStructure ? FOWSystem::RenderState::OnlyDisplay : FOWSystem::RenderState::Normal;
    revealer->pos = unitEntity->Position();
    revealer->isActive = false;
    // Structures begin as seen by both sides, and OnlyDisplay keeps them so in UpdateStep.
    isVisible[0] = isVisible[1] = isStructure;
    isActive = true;
}

// The force is a set of bits. The first three modes replace it, while AddBlue and AddRed keep what
// is there: AddRed on a Blue unit's own force lights for both sides.
void Component_Fog::SetRevealForceMode(RevealForceMode mode) {
    if (!FOWSystem::Singleton() || !revealer) return;
    const GameTerms::Team team = unitEntity->ForceCode();
    switch (mode) {
        case RevealForceMode::MyTeam:
            revealer->force = team == GameTerms::Neutral ? FOWSystem::NotUsed
                              : team == GameTerms::Blue  ? FOWSystem::Blue
                                                         : FOWSystem::Red;
            return;
        case RevealForceMode::Always:
            revealer->force = FOWSystem::Blue | FOWSystem::Red;
            return;
        case RevealForceMode::Never:
            revealer->force = FOWSystem::NotUsed;
            return;
        case RevealForceMode::AddBlue:
            revealer->force |= FOWSystem::Blue;
            return;
        case RevealForceMode::AddRed:
            revealer->force |= FOWSystem::Red;
            return;
    }
}

// Also drops whatever Always, Never or the adding modes had set.
void Component_Fog::RestartRevealer() {
    if (!FOWSystem::Singleton()) return;
    isActive = true;
    SetRevealForceMode(RevealForceMode::MyTeam);
}

void Component_Fog::UpdateStep(float) {
    const FOWSystem* fog = FOWSystem::Singleton();
    if (!fog || !revealer) return;
    revealer->isActive = isActive;
    if (!isActive) {
        revealer->cachedBuffer.clear();  // it may begin again elsewhere
        return;
    }
    // Agents choose targets by what their side sees, so every client must light the same cells: the place in the
    // simulation counts, not the one that is drawn.
    revealer->pos = unitEntity->Position();
    revealer->outer = range;
    if (revealer->renderState == FOWSystem::RenderState::Normal)
        fog->IsVisible(unitEntity->Position(), isVisible[0], isVisible[1]);
    else
        isVisible[0] = isVisible[1] = true;
}

bool Component_Fog::IsVisible(GameTerms::Team force) const {
    if (!FOWSystem::Singleton()) return true;
    return force == GameTerms::Blue ? isVisible[0] : force == GameTerms::Red && isVisible[1];
}

bool Component_Fog::IsVisible(FOWSystem::RevealForce force) const {
    if (!FOWSystem::Singleton()) return true;
    // Answers for a single side; Blue and Red together give false.
    return force == FOWSystem::Blue ? isVisible[0] : force == FOWSystem::Red && isVisible[1];
}
