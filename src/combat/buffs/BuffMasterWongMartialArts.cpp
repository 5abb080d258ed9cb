/*
 * Hangs five effects on the carrier's sockets when the visual part starts and disposes of them
 * when it ends.
 */
#include "combat/buffs/BuffMasterWongMartialArts.h"

void BuffMasterWongMartialArts::OnBuffVisualStart() {
    // Matched to meshEffect by index, so it needs as many entries; the first gets the body effect.
    static constexpr Socket sockets[] = {Socket::Skill5, Socket::Skill1, Socket::Skill2, Socket::Skill3,
                                         Socket::Skill4};
    for (size_t i = 0; i < meshEffect.size(); ++i)
        meshEffect[i] =
            HeldEffect::On(victim, Point(sockets[i]),
                           i == 0 ? "Hero_MasterWong_Skill1_Body" : "Hero_MasterWong_Skill1_Aurora", 0, true);
}

void BuffMasterWongMartialArts::OnBuffVisualEnd() {
    for (HeldEffect& effect : meshEffect)
        effect.Dispose();
}
