/*
 * Plays the end of an arena fight step by step: pose, plate and board are awaited in turn, then
 * the champions, the rank and the button for going on appear. The rank block sets the account's
 * arena values against those that the mission holds.
 */
#include "lobby/ArenaResult.h"

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "match/ZKGameMission_Arena.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Label;
using engine::ToText;

engine::Task ArenaResult::ShowResult(int clear) {
    return clear != 0 ? ShowVictory() : ShowDefeat();
}

engine::Task ArenaResult::ShowVictory() {
    isBack = false;
    for (const char* part : {"Board", "Board/ButtonNext"})
        ShowPart(Part(part), false);
    ZKMeshEffectContainer::DisposeAll();
    ZKSoundContainer::PlayFanfare("VC_Victory");
    co_await ShowVictoryPose();
    co_await ShowPlate("Win", 1.5f);
    co_await ShowBoard("Win", "Board");
    ShowPart(Part("Board/ChampList"), true);
    ShowChampList(Part("Board/ChampList"));
    ShowRank();
    ShowPart(Part("Board/ButtonNext"), true);
    isBack = true;
}

void ArenaResult::ShowRank() {
    const auto* mission = dynamic_cast<ZKGameMission_Arena*>(ZKGameWorld::Singleton()->Mission());
    const auto& arena = MyInfo::Singleton()->arena;
    engine::Object* block = Part("Board/Rank");
    // In another kind of mission, or without arena data, the block is left untouched.
    if (!mission || !arena || !block) return;
    block->SetVisible(true);
    SetText(FindPart<Label>(block, "Rank"),
            ToText(arena->rank, "N0") + ZKLocalization::getString("Arena01", arena->rank));
    // Lower is better, and 0 in the mission counts as no record yet: 95 against 120 is a best, and
    // so is 95 against 0.
    const bool isBest = mission->recode == 0 || arena->recode < mission->recode;
    for (const char* part : {"Rank/Best", "Help"})
        ShowPart(FindPart(block, part), isBest);
    auto* up = FindPart<Label>(block, "Up");
    if (!up) return;
    // Ranks improve downwards: from 150 to 120 shows 30. An equal or worse rank hides the label.
    up->object->SetVisible(arena->rank < mission->rank);
    up->text = ToText(mission->rank - arena->rank, "N0");
}
