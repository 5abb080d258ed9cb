/*
 * Keeps a team as a row of fixed length, where 0 is a free place, and draws the player's champions
 * as cards to choose from. Tap and Read are the ways in, and both see to it that no champion
 * stands twice. ShowCards writes a champion's number into the name of his card, and ChampOf reads
 * it back from the card that was tapped. Read and Write turn the row into text and back, with the
 * free places kept where they are.
 */
#include "lobby/modes/ChampPicker.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "lobby/Fill.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;

// The team -----------------------------------------------------------------------------------------------------------

int ChampPicker::Count() const {
    return static_cast<int>(team.size() - static_cast<size_t>(std::ranges::count(team, 0u)));
}

bool ChampPicker::Has(uint32_t champion) const {
    // Without the test for 0 a free place would pass for a champion in the team.
    return champion && std::ranges::find(team, champion) != team.end();
}

bool ChampPicker::Tap(uint32_t champion) {
    // One search serves both ways: for the champion if he is in, else for the first 0. From 3,0,5
    // a tap on 5 gives 3,0,0, and one on 7 then gives 3,7,0; nobody moves up.
    const bool isIn = Has(champion);
    const auto place = std::ranges::find(team, isIn ? champion : 0);
    if (place == team.end()) return false;
    *place = isIn ? 0 : champion;
    return true;
}

void ChampPicker::TellFull() {
    UILobbyInfoMsg::Popup("team_full", 0);
}

bool ChampPicker::Read(const std::string& text) {
    std::vector<uint32_t> read;
    for (const std::string& number : engine::Split(text, ','))
        if (!engine::ReadInt(number, read.emplace_back())) return false;
    if (read.size() != team.size()) return false;
    // Has looks into the team itself, so the old one must be gone before the new one goes in, yet
    // only after the text has proved readable. "3,3,9,0,0" without owning 9 becomes 3,0,0,0,0.
    std::ranges::fill(team, 0);
    for (size_t i = 0; i < team.size(); ++i)
        if (IsOwned(read[i]) && !Has(read[i])) team[i] = read[i];
    return true;
}

std::string ChampPicker::Write() const {
    std::string text;
    for (const uint32_t champion : team)
        text += (text.empty() ? "" : ",") + ToText(champion);
    return text;
}

bool ChampPicker::IsOwned(uint32_t champion) {
    const auto record = MyInfo::Singleton()->getChamp(champion);
    // A record alone isn't enough: with grade 0 the champion isn't owned yet.
    return record && record->grade > 0;
}

// On the screen ------------------------------------------------------------------------------------------------------

void ChampPicker::ShowCards(engine::Object* list, const std::function<bool(uint32_t)>& isChosen) {
    std::vector<uint32_t> owned;
    std::ranges::copy_if(ZKGlobalData::Singleton()->GetChampSort(), std::back_inserter(owned), IsOwned);
    FillRows(list, "Lobby/ChampSlot", owned, [&isChosen](engine::Object* card, uint32_t champion) {
        card->name = ToText(champion);
        ShowOwn(card, champion);
        ShowPart(FindPart(card, "check"), isChosen(champion));
    });
}

void ChampPicker::ShowCards(engine::Object* list) const {
    ShowCards(list, [this](uint32_t champion) { return Has(champion); });
}

uint32_t ChampPicker::ChampOf(const engine::Button* card) {
    return card ? static_cast<uint32_t>(engine::IntOr(card->object->name)) : 0;
}

void ChampPicker::ShowChamp(const engine::Object* place, uint32_t champion, int level, int grade) {
    if (auto* portrait = FindPart<engine::Picture>(place, "Portrait"))
        portrait->texture = ZKHeroDataDefine::HeroPortrait(champion);
    SetText(FindPart<engine::Label>(place, "level"), "Lv." + ToText(level));
    SetText(FindPart<engine::Label>(place, "grade"), ToText(grade));
}

void ChampPicker::ShowOwn(const engine::Object* place, uint32_t champion) {
    // Without a record the place keeps what it showed before.
    if (const auto record = MyInfo::Singleton()->getChamp(champion))
        ShowChamp(place, champion, record->level, record->grade);
}
