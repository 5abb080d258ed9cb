#include "hud/battle/DangerSounds.h"

#include <utility>

#include "engine/base/Clock.h"
#include "hud/battle/BattleButton.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKUnitEntity.h"
#include "ui/ZKSoundContainer.h"

void DangerSounds::Frame(const ZKUnitEntity& hero) {
    constexpr float low = 0.35f, heroPause = 8, towerPause = 15;  // seconds
    const float now = engine::Clock::Time(),
                before = std::exchange(life, BattleButton::Share(hero.LifePoint(), hero.LifePointMax()));
    if (hero.IsDead()) life = 0;
    if (life == 0 && before > 0) ZKSoundContainer::PlaySound("Sign_Fallen");
    if (life > 0 && before == 0) ZKSoundContainer::PlaySound("Sign_Back");
    if (life > 0 && life < low && before >= low && now > heroQuietUntil) {
        ZKSoundContainer::PlaySound("Sign_Danger");
        heroQuietUntil = now + heroPause;
    }
    const ZKGamePlay_TeamInfo* team = hero.TeamInfo();
    if (!team) return;
    const auto watch = [&](ZKUnitEntity* structure) {
        if (!structure) return;
        const float left = structure->LifePoint();
        const auto [place, isNew] = lives.try_emplace(structure, left);
        if (std::exchange(place->second, left) <= left) return;
        if (now > towersQuietUntil && !structure->VisibleToCamera()) ZKSoundContainer::PlaySound("Sign_Tower");
        towersQuietUntil = now + towerPause;
    };
    for (ZKUnitEntity* turret : team->contTurret)
        watch(turret);
    watch(team->citadel);
}
