// What is told to a player in his first matches on each map, when it first matters.

#include <algorithm>
#include <functional>
#include <span>

#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

namespace {

using Form = ZKGameDataDefine::EntityForm;

struct Situation {
    const ZKUnitEntity& hero;
    const ZKUnitEntity* target;  // none: null

    bool Aims(Form form) const { return target && target->formCode == form; }
    // A dead hero isn't weak, however low his life. Of 1000 points 290 counts as weak and 310
    // doesn't.
    bool IsWeak() const { return hero.IsAlive() && hero.LifePoint() < 0.3f * hero.LifePointMax(); }
    bool HasDrunk() const { return hero.Combat()->usedSupplyItemCount > 0; }
};

// One entry of the tables below. The constructor turns either enum into a plain number, so both
// maps share this type; `holds` is a plain function pointer, so the lambdas can't capture and must
// find all they need in the Situation.
struct Occasion {
    template <class Tip>
    constexpr Occasion(Tip tip, bool (*holds)(const Situation&), bool isUrgent = false)
        : tip(static_cast<int>(tip)), holds(holds), isUrgent(isUrgent) {}
    int tip;
    bool (*holds)(const Situation&);
    bool isUrgent;  // doesn't wait until the last tip has sunk in, and is wrong as soon as it no longer holds
};

using Bridge = TutorialManager::DivineBridgeTip;
// The order is the priority: when several hold in the same frame WatchMatch takes the last. The
// numbers behind the names are bit positions in what the device stores, so renumbering them would
// mix up tips already told.
constexpr Occasion bridge[] = {
    {Bridge::MinionTarget, [](const Situation& now) { return now.target && now.target->IsMinion(); }},
    {Bridge::Reawrd, [](const Situation& now) { return now.hero.experience >= 1; }},
    {Bridge::LevelUp, [](const Situation& now) { return now.hero.level >= 2; }},
    {Bridge::UseSkill, [](const Situation& now) { return now.hero.Skill()->IsSkillInProcess(); }},
    {Bridge::ChampTarget, [](const Situation& now) { return now.target && now.target->IsHero(); }},
    {Bridge::FirstKill, [](const Situation& now) { return now.hero.Achievement()->KillCount >= 1; }},
    {Bridge::TowerTarget, [](const Situation& now) { return now.target && now.target->IsStructure(); }},
    {Bridge::LowHP, [](const Situation& now) { return now.IsWeak(); }, true},
    {Bridge::GetItem, [](const Situation& now) { return now.HasDrunk(); }},
};

using Arena = TutorialManager::DivineArenaTip;
constexpr Occasion arena[] = {
    {Arena::Bush, [](const Situation& now) { return now.hero.IsHideBush(); }},
    {Arena::ImpTarget,
     [](const Situation& now) { return now.Aims(Form::Neutral_Imp) || now.Aims(Form::Neutral_ImpKing); }},
    {Arena::ElementalTarget, [](const Situation& now) { return now.Aims(Form::Neutral_Elemental); }},
    {Arena::RedDevilTarget, [](const Situation& now) { return now.Aims(Form::Neutral_RedDevil); }},
    {Arena::UpoTarget, [](const Situation& now) { return now.Aims(Form::Neutral_SoulEnt); }},
    {Arena::LowHP, [](const Situation& now) { return now.IsWeak(); }, true},
    {Arena::GetItem, [](const Situation& now) { return now.HasDrunk(); }},
};

// Indexed by mode, like keyTip and TipProgress; the order has to be the same in each.
constexpr std::span<const Occasion> occasions[] = {bridge, arena};
// The Complete bit alone: 1 << 10 = 1024 for the bridge, 1 << 8 = 256 for the arena. IsCompleteTip
// looks at nothing else.
constexpr int allTold[] = {1 << static_cast<int>(Bridge::Complete), 1 << static_cast<int>(Arena::Complete)};

/// A player who has something open, aims a skill or leaves his champion to the computer is told nothing now.
bool CanListen(const ZKUnitEntity& hero) {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    return world && world->isGamePlayStarted && !ZKGlobalData::Singleton()->isRejoining && hero.PlayerAgent() &&
           !hero.Skill()->IsSkillUIActive() && !(screen && screen->IsCovered()) && !MessageBox::Current();
}

}  // namespace

// What this device knows ---------------------------------------------------------------------------------------------

void TutorialManager::LoadTip(int mode) {
    TipProgress(mode) = engine::Settings::Int(keyTip[mode]);
}
void TutorialManager::SaveTip(int mode) {
    engine::Settings::SetInt(keyTip[mode], TipProgress(mode));
}
bool TutorialManager::IsCompleteTip(int mode) {
    return (engine::Settings::Int(keyTip[mode]) & allTold[mode]) != 0;
}

// During a match -----------------------------------------------------------------------------------------------------

void TutorialManager::StartTips() {
    const int mode = GameTerms::Current()->map == GameTerms::Bridge ? 0 : 1;
    if (!ZKBuildOptionDefine::useTutorial || isPlayTutorial() || IsCompleteTip(mode)) return;
    Singleton()->WatchFor(mode);
}

void TutorialManager::WatchFor(int mode) {
    // One watcher at a time. The stored bits are loaded before the new one starts, because SaveTip
    // writes the whole number and would otherwise wipe earlier tips.
    watcher.Stop();
    LoadTip(mode);
    watcher = engine::Start(this, WatchMatch(mode));
}

engine::Task TutorialManager::WatchMatch(int mode) {
    constexpr float pause = 8;  // seconds between two tips
    // Starts at 0, so the first tip needn't wait; it is set to 8 when a tip ends and counted down
    // frame by frame. An ordinary tip can follow 8 seconds later, an urgent one in between.
    float rest = 0;
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    int& told = TipProgress(mode);
    const auto isOpen = [&](const Occasion& each) { return (told & BitOf(each.tip)) == 0; };
    while (hero && std::ranges::any_of(occasions[mode], isOpen)) {
        const Occasion* found = nullptr;
        if (CanListen(*hero)) {
            const Situation now{*hero, ZKGameWorld::Singleton()->Target};
            for (const Occasion& each : occasions[mode])
                if (isOpen(each) && (rest <= 0 || each.isUrgent) && each.holds(now))
                    found = &each;  // the last one matters most
        }
        if (found) {
            uiPopup = UITutorialPopup::OpenPopup();
            // Not marked as told yet, so a later match can try again.
            if (!uiPopup) co_return;
            if (found->isUrgent) ZKSoundContainer::PlaySound("Sign_Danger");
            // Stored before it is shown: a match that ends in the middle of a tip doesn't bring it
            // again.
            told |= BitOf(found->tip);
            SaveTip(mode);
            // Stays true for an ordinary tip. An urgent one is judged afresh with a null target,
            // so its occasion may look at the hero only; one that needs a target would turn false
            // at once.
            const std::function<bool()> holds = [hero, found] {
                return !found->isUrgent || found->holds({*hero, nullptr});
            };
            co_await uiPopup->InstanceTip(mode, found->tip, holds);
            rest = pause;
        }
        co_await engine::NextFrame{};
        rest -= engine::Clock::FrameTime();
    }
    // Without a hero the loop never ran and nothing was told, so Complete must not be stored; it
    // would end the tips for this map on this device.
    if (!hero) co_return;
    told |= allTold[mode];
    SaveTip(mode);
}
