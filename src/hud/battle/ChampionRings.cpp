#include "hud/battle/ChampionRings.h"

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/GameInfo.h"
#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

static bool IsSeen(const ZKUnitEntity* unit) {
    return unit && unit->IsAlive() && unit->isUIVisible;
}

/// Between two blows he still attacks; with another order at hand he doesn't.
ZKUnitEntity* ChampionRings::AttackedBy(const ZKUnitEntity& hero) {
    constexpr float longest = 1.5f;
    const ZKUnitBaseAI* agent = hero.AI() ? hero.AI()->UnitAI() : nullptr;
    if (!agent || hero.IsDead()) return nullptr;
    const auto* player = dynamic_cast<const ZKPlayerControlAI*>(agent);
    if (player && player->currentActiveCommand == ZKPlayerControlAI::Command::Move) return nullptr;
    const ZKSkillScriptBase* attack = hero.Skill() ? hero.Skill()->normalAttack : nullptr;
    const bool strikes = (attack && attack->IsSkillProcessing()) || hero.PathAISystem()->IsFollowTarget();
    pause = strikes ? 0 : pause + engine::Clock::FrameTime();
    if (strikes) victim = agent->onTargetUnit;
    return pause < longest && IsSeen(victim) && hero.IsEnemy(victim) ? victim.Get() : nullptr;
}

static void Show(engine::Object* ring, const ZKUnitEntity* unit) {
    if (!ring) return;
    ring->SetVisible(unit);
    if (!unit) return;
    constexpr float height = 0.05f;
    const engine::Vector3 place = unit->object->Position();
    ring->SetPosition({place.x, height, place.z});
    ring->SetLocalScale(engine::One * unit->indicatorScale);
}

void ChampionRings::LateFrame() {
    const bool isSteered = GameInfo::Singleton()->mode != GameInfo::Mode::Arena;
    const ZKUnitEntity* hero = isSteered ? ZKScene_GamePlay::OwnHero() : nullptr;
    Show(own, IsSeen(hero) ? hero : nullptr);
    Show(attacked, hero ? AttackedBy(*hero) : nullptr);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterChampionRings() {
    engine::Describe<ChampionRings>("ChampionRings").Fields<&ChampionRings::own, &ChampionRings::attacked>();
}
