/*
 * Picks who plays together from a list of waiting parties. `FindMatch` tries the largest team size
 * first and adds suitable parties in waiting order; as soon as there are enough members, `Fill`
 * tries to seat them, and again after each further party until every place is taken.
 */
#include "server/games/Teams.h"

#include <algorithm>
#include <numeric>

/// Fills the teams from these parties; a party stays together.
static std::optional<Pairing> Fill(std::span<const Party> waiting, std::vector<size_t> parties, int size, int teams) {
    // The large ones first: what is left is filled by the small ones.
    std::stable_sort(parties.begin(), parties.end(),
                     [&](size_t a, size_t b) { return waiting[a].members > waiting[b].members; });
    Pairing pairing{.size = size};
    std::array<int, 2> places{size, teams == 2 ? size : 0};
    // A party that fits nowhere is passed over. With teams of three, 2, 2 and 2 leave a place in
    // each; two single players after them fill both, and the third pair goes on waiting.
    for (const size_t party : parties)
        for (size_t team = 0; team < places.size(); ++team) {
            if (places[team] < waiting[party].members) continue;
            places[team] -= waiting[party].members;
            pairing.teams[team].push_back(party);
            break;
        }
    return places[0] + places[1] == 0 ? std::optional(pairing) : std::nullopt;
}

std::optional<Pairing> FindMatch(std::span<const Party> waiting, int teams) {
    for (const int size : {3, 2, 1}) {
        std::vector<size_t> parties;
        int members = 0;
        for (size_t next = 0; next < waiting.size(); ++next) {
            if (!(waiting[next].sizes & 1 << (size - 1)) || waiting[next].members > size) continue;
            parties.push_back(next);
            members += waiting[next].members;
            if (members < size * teams) continue;
            if (auto pairing = Fill(waiting, parties, size, teams)) return pairing;
        }
    }
    return std::nullopt;
}
