/*
 * Converts arena formations between text and arrays of nine places, rates their strength, and
 * copies the server's opponents and past fights into the records. Text comes in through
 * `ReadPlaces` and `ReadFormation` and goes out through `Write`; the player and his opponents
 * share these and `Power`, and differ in where a champion is looked up. Setting a formation also
 * refreshes its power. The attack is kept in the settings under a key with the user's `usn`, so
 * the user has to be known before saving or loading.
 */
#include "account/ArenaInfo.h"

#include <algorithm>

#include "account/ChampSkinManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "data/ServerValues.h"
#include "engine/base/Text.h"
#include "engine/system/Settings.h"

using engine::Json;
using engine::ToText;

static constexpr int SkinFactor = ArenaInfo::SkinFactor;

// Formations ----------------------------------------------------------------------------------------------------------

/// The places of a team and the champions who stand there: "2:2003,5:11".
static std::vector<std::pair<int, int>> ReadPlaces(const std::string& team) {
    std::vector<std::pair<int, int>> places;
    for (const std::string& entry : engine::Split(team, ',')) {
        // An entry without a colon, with a part that isn't a number or with a champion below 1 is
        // skipped alone; the others keep their order.
        const size_t colon = entry.find(':');
        int place = 0, champion = 0;
        if (colon != std::string::npos && engine::ReadInt(entry.substr(0, colon), place) &&
            engine::ReadInt(entry.substr(colon + 1), champion) && champion > 0)
            places.emplace_back(place, champion);
    }
    return places;
}

static ArenaInfo::Formation ReadFormation(const std::string& team) {
    ArenaInfo::Formation formation{};
    int free = ArenaInfo::TeamSize;
    for (const auto& [place, champion] : ReadPlaces(team)) {
        if (place < 1 || place > static_cast<int>(formation.size())) continue;
        int& there = formation[place - 1];
        // Only an empty place costs one of the five; naming a place again replaces its champion
        // for free. "1:2,1:3,2:4" leaves 3 on place 1, 4 on place 2 and three to go. A sixth new
        // place ends the reading.
        if (!there && free-- <= 0) break;
        there = champion;
    }
    return formation;
}

static std::string Write(const ArenaInfo::Formation& formation) {
    // Empty places are left out, so an empty formation gives an empty text. Skins stay in the
    // numbers.
    std::string team;
    for (size_t i = 0; i < formation.size(); ++i)
        if (formation[i] > 0) team += engine::Format("{0}{1}:{2}", team.empty() ? "" : ",", i + 1, formation[i]);
    return team;
}

template <class Find>
static int Power(const ArenaInfo::Formation& formation, Find find) {
    float sum = 0;
    for (const int value : formation) {
        // The remainder drops the skin: 2003 looks up champion 3. One who isn't found adds
        // nothing.
        const std::shared_ptr<ChampInfo> champ = value ? find(static_cast<uint32_t>(value % SkinFactor)) : nullptr;
        if (!champ) continue;
        ZKStatusData& stats = *champ->finalStatus;
        // Life and magic count a tenth: 500 life weighs as much as 50 physical damage.
        sum += stats.LifeReal() / 10;
        sum += stats.MagicReal() / 10;
        sum += stats.PhysicalDamageReal();
        sum += stats.MagicalDamageReal();
        sum += stats.PhysicalDefenceReal();
        sum += stats.MagicalDefenceReal();
    }
    return engine::ToInt(sum);
}

std::string ArenaInfo::getFormation(int type) const {
    return Write(formation[static_cast<size_t>(type)]);
}

void ArenaInfo::setFormation(int type, const std::string& team) {
    Formation& row = formation[static_cast<size_t>(type)] = ReadFormation(team);
    // Works on the stored row itself. Champion 3 with skin 2 chosen becomes 2003; a saved 2003 has
    // no choice under that number and stays, as long as ids are below 1000.
    for (int& value : row)  // whoever brings his skin along keeps it
        if (value) value += SkinFactor * ChampSkinManager::Singleton()->GetSelectedSkin(static_cast<uint32_t>(value));
    formationCount[static_cast<size_t>(type)] = static_cast<int>(row.size() - std::count(row.begin(), row.end(), 0));
    setPower(type);
}

void ArenaInfo::setPower(int type) {
    const auto own = [](uint32_t champion) { return MyInfo::Singleton()->getChamp(champion); };
    power[static_cast<size_t>(type)] = Power(formation[static_cast<size_t>(type)], own);
}

static std::string KeyOfAttack() {
    return "AttackFomation" + ToText(MyInfo::Singleton()->user->usn);
}

void ArenaInfo::saveFomation() const {
    engine::Settings::SetText(KeyOfAttack(), getFormation(Attack));
}

void ArenaInfo::loadFomation() {
    // With nothing saved the current attack stays, rather than being emptied.
    if (engine::Settings::Has(KeyOfAttack())) setFormation(Attack, engine::Settings::Text(KeyOfAttack()));
}

// Opponents -----------------------------------------------------------------------------------------------------------

ArenaInfo::Opponent::Opponent() : Inven(std::make_shared<InvenInfo>()) {}
ArenaInfo::Opponent::~Opponent() = default;

std::string ArenaInfo::Opponent::getFormation() const {
    return Write(formation);
}

void ArenaInfo::Opponent::setFormation(const std::string& team) {
    formation = ReadFormation(team);
    setPower();
}

void ArenaInfo::Opponent::setPower() {
    // `getChamp` creates a record that it doesn't have, so a champion without data counts with the
    // stats of a new `ChampInfo`.
    power = Power(formation, [this](uint32_t champion) { return getChamp(champion); });
}

void ArenaInfo::Update(const Json& info) {
    for (size_t i = 0; i < opponents.size(); ++i) {
        Opponent& opponent = opponents[i];
        const Json& data = info.At(i);
        const uint32_t usn = GetUintValue(data, "usn");
        // The same player keeps the formation, champions and equipment gathered so far; only the
        // fields below are renewed.
        if (opponent.usn != usn) opponent = Opponent();  // nothing of another player stays
        if (usn == 0) continue;
        opponent.usn = usn;
        opponent.icon = GetIntValue(data, "iconid");
        opponent.level = GetIntValue(data, "lv");
        opponent.name = GetStringValue(data, "nickname");
        opponent.rank = GetIntValue(data, "rank");
        // The server's figure holds until `setFormation` or `setPower` works it out from the
        // champions.
        opponent.power = GetIntValue(data, "fp");
    }
}

// Past fights ---------------------------------------------------------------------------------------------------------

static void ReadSide(const Json& data, const std::string& prefix, std::array<int, 5>& team, std::array<int, 5>& alive) {
    // Place numbers and skins are dropped here and the row fills in the order of the text:
    // "2:2003,5:11" gives 3, 11, 0, 0, 0.
    const auto places = ReadPlaces(GetStringValue(data, prefix + "team"));
    for (size_t i = 0; i < std::min(places.size(), team.size()); ++i)
        team[i] = places[i].second % SkinFactor;
    const std::vector<std::string> survivors = engine::Split(GetStringValue(data, prefix + "survive"), ',');
    for (size_t i = 0; i < std::min(survivors.size(), alive.size()); ++i)
        alive[i] = engine::IntOr(survivors[i]);
}

void ArenaInfo::UpdateHistory(const Json& data) {
    // No data keeps the old list, while an empty list clears it.
    if (data.IsNone()) return;
    historyList.clear();
    for (const Json& fight : data.Elements()) {
        History& entry = historyList.emplace_back();
        entry.type = GetIntValue(fight, "type");
        entry.result = GetIntValue(fight, "result");
        entry.rank = GetIntValue(fight, "rank");
        entry.power = {GetIntValue(fight, "fp"), GetIntValue(fight, "targetfp")};
        ReadSide(fight, "", entry.team[0], entry.alive[0]);
        // The prefix makes the keys "targetteam" and "targetsurvive"; the player's own side has
        // none.
        ReadSide(fight, "target", entry.team[1], entry.alive[1]);
        entry.icon = GetIntValue(fight, "iconid");
        entry.level = GetIntValue(fight, "lv");
        entry.name = GetStringValue(fight, "nickname");
        entry.playtime = GetIntValue(fight, "playtime");
        // A time that can't be read becomes a default date, and the fight is listed all the same.
        entry.time = ServerClock::Read(GetStringValue(fight, "gtime")).value_or(engine::Date());
    }
}
