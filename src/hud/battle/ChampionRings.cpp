#include "hud/battle/ChampionRings.h"

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/GameTerms.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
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

/// The one that the player leads. In the arena there is none.
static const ZKUnitEntity* OwnHero() {
    return GameTerms::Current()->mode == GameTerms::Mode::Arena ? nullptr : ZKScene_GamePlay::OwnHero();
}

static void Show(engine::Object* ring, const ZKUnitEntity* unit) {
    if (!ring) return;
    ring->SetVisible(unit);
    if (!unit) return;
    constexpr float height = 0.05f;  // that of the light below whoever is slow, which grows with him as well
    const engine::Vector3 place = unit->object->Position();
    ring->SetPosition({place.x, height * unit->indicatorScale, place.z});
    ring->SetLocalScale(engine::One * unit->indicatorScale);
}

/// A double has one too, or its ring would betray who is real.
void ChampionRings::ShowSide(const ZKGamePlay_TeamInfo* side, const Ring& model, std::vector<Ring>& rings,
                             const ZKUnitEntity* victim) {
    size_t used = 0;
    for (const ZKUnitEntity* unit : side->ourUnitList) {
        if (!unit->IsHero() && !unit->isClone) continue;
        if (used == rings.size()) rings.emplace_back(engine::Copy(model, object));
        Show(rings[used++], IsSeen(unit) && unit != OwnHero() && unit != victim ? unit : nullptr);
    }
}

void ChampionRings::LateFrame() {
    const ZKUnitEntity* hero = OwnHero();
    const ZKUnitEntity* victim = hero ? AttackedBy(*hero) : nullptr;
    Show(own, IsSeen(hero) ? hero : nullptr);
    Show(attacked, victim);
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world || !ally || !enemy) return;
    ShowSide(world->TeamInfo(), ally, allies, victim);
    ShowSide(world->EnemyInfo(), enemy, enemies, victim);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterChampionRings() {
    engine::Describe<ChampionRings>("ChampionRings")
        .Fields<&ChampionRings::own, &ChampionRings::ally, &ChampionRings::enemy, &ChampionRings::attacked>();
}
