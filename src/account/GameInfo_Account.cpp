// What a game takes from the player's account.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"

// Clears the chosen hero, the last result and the first three champions of both sides; names,
// icons and skins stay.
void GameInfo::Reset() {
    MyInfo::Singleton()->user->hero = 0;
    result.Clear();
    std::fill_n(champs.begin(), 3, 0);
    std::fill_n(enemy.begin(), 3, 0);
}

GameInfo::Result& GameInfo::BeginResult() {
    // Clearing comes first, or it would wipe the values taken from the account below. The caller
    // gets a reference to the member, so whatever it adds lands in result.
    result.Clear();
    const MyInfo* account = MyInfo::Singleton();
    result.currentExp = account->exp;
    result.currentNExp = account->nexp;
    result.currentLevel = account->user->level;
    return result;
}

std::shared_ptr<ChampInfo> GameInfo::GetChamp(int team, int slot) const {
    const auto& side = team == 0 ? champs : enemy;
    if (slot < 0 || slot >= static_cast<int>(side.size())) return nullptr;
    if (side[slot] != 0) return std::make_shared<ChampInfo>(side[slot]);

    // A slot with 0 has no champion set, so one of those owned is drawn. The draw isn't stored:
    // asking again can give another champion. Null means that the account owns none.
    std::vector<std::shared_ptr<ChampInfo>> owned;
    for (int id = 1; id <= ZKGlobalData::Singleton()->maxChamp; ++id)
        if (auto champ = MyInfo::Singleton()->getChamp(id)) owned.push_back(std::move(champ));
    return owned.empty() ? nullptr : owned[engine::Random::Range(0, static_cast<int>(owned.size()))];
}

void GameInfo::SetOthers(const engine::Json& others) {
    if (!others.IsList()) return;
    names[0] = MyInfo::Singleton()->user->nickname;
    // Slot 0 is the player himself, so the others start at 1.
    size_t slot = 1;
    for (const engine::Json& other : others.Elements()) {
        if (slot == names.size()) return;
        std::string name = other.ToText();
        // A refused name uses up no slot: when the second of three is refused, the third goes to
        // slot 2.
        if (!nameCheck(name, static_cast<int>(slot))) continue;
        names[slot] = std::move(name);
        icons[slot] = engine::Random::Range(1, 12);
        skins[slot] = engine::Random::Range(0, 2);
        ++slot;
    }
}
