/*
 * Keeps one of the player's champions standing on the base and has him move from time to time.
 * Every 20th frame ShowChampion asks OwnChampion whom to show; it writes name and stars each time
 * but reloads the figure only when champion or skin has changed. Greet, run by a tap or by the
 * countdown in rest, starts a move, and Frame returns the figure to Idle when nothing plays any
 * more. FirstFrame has to run before Frame, since it notes the label's place that Frame scales.
 */
#include "lobby/LobbyTerrace.h"

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Clock.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "match/ZKGameManager.h"

using engine::Clips;

uint32_t LobbyTerrace::OwnChampion() {
    const MyInfo& me = *MyInfo::Singleton();
    const auto last = me.getChamp(me.user->hero);
    if (last && last->grade > 0) return last->id;
    const ChampInfo* best = nullptr;
    // Level counts before stars: level 12 with 1 star gives 121 and beats level 11 with 5 stars,
    // 115. On a tie the earlier one stays.
    for (const auto& champ : me.champs)
        if (champ && champ->grade > 0 && (!best || champ->level * 10 + champ->grade > best->level * 10 + best->grade))
            best = champ.get();
    return best ? best->id : 0;
}

/// "Agni" and his stars.
static std::string NameOf(uint32_t champion) {
    // Needs a champion that the player has, as getChamp's answer is used unchecked.
    std::string text = ZKHeroDataDefine::HeroName(champion) + " [FFC94D]";
    for (int star = 0; star < MyInfo::Singleton()->getChamp(champion)->grade; ++star)
        text += "★";
    return text;
}

void LobbyTerrace::FirstFrame() {
    if (nameLabel) namePlace = nameLabel->object->LocalPosition();
    ShowChampion();
}

void LobbyTerrace::ShowChampion() {
    const uint32_t champion = OwnChampion();
    if (nameLabel) nameLabel->text = champion ? NameOf(champion) : "";
    const int look = champion ? ChampSkinManager::Singleton()->GetSelectedSkin(champion) : 0;
    if (!base || (champion == shown && look == skin)) return;
    if (figure) figure->Destroy();
    figure = champion ? ZKGameManager::Singleton()->LoadChampPrefab(champion, look) : nullptr;
    shown = champion;
    skin = look;
    if (!figure) return;
    figure->SetParent(base, false);
    figure->SetLocalPosition({});
    figure->SetLocalRotation({});
    if (auto* clips = figure->GetBelow<Clips>()) clips->Play("Idle");
    engine::Tween::RunFrom(figure, engine::TweenKind::Scale, {0.9f, 0.9f, 0.9f}, engine::One, 0.25f);
}

void LobbyTerrace::Greet() {
    static constexpr const char* moves[] = {"Skill2", "Skill3", "Skill1"};
    auto* clips = figure ? figure->GetBelow<Clips>() : nullptr;
    // A move under way is left to finish.
    if (!clips || !clips->Playing("Idle")) return;
    const char* move = moves[engine::Clock::FrameCount() % 3];
    if (clips->Length(move) > 0) clips->CrossFade(move, 0.15f);
}

void LobbyTerrace::Frame() {
    constexpr int pause = 20;  // frames until a new champion, skin or star is noticed
    if (engine::Clock::FrameCount() % pause == 0) ShowChampion();
    // Scaled from the noted place, not the present one, so the shift doesn't grow with each frame.
    // A root of twice its design height doubles the distance.
    if (const auto* root = nameLabel ? nameLabel->object->GetAbove<engine::Root>() : nullptr)
        nameLabel->object->SetLocalPosition(namePlace * (root->Height() / root->DesignHeight()));  // below his feet
    auto* clips = figure ? figure->GetBelow<Clips>() : nullptr;
    if (!clips) return;
    if (!clips->Playing()) clips->CrossFade("Idle", 0.25f);
    rest -= engine::Clock::FrameTime();
    if (rest > 0) return;
    rest = 14;
    Greet();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterLobbyTerrace() {
    engine::Describe<LobbyTerrace>("LobbyTerrace")
        .Fields<&LobbyTerrace::base, &LobbyTerrace::nameLabel>()
        .Operations<&LobbyTerrace::Greet>();
}
