#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>

#include "account/ChampInfo.h"

/// The player's arena: rank, formations and the opponents on offer. A formation has nine places, each with a champion's
/// id + 1000 x the number of its skin; 0 is an empty one.
class ArenaInfo {
public:
    using Formation = std::array<int, 9>;

    struct Opponent {
        std::shared_ptr<ChampInfo> getChamp(uint32_t champion) {
            auto& record = champs[champion];
            if (!record) record = std::make_shared<ChampInfo>(champion);
            return record;
        }

        uint32_t usn = 0;  // 0: none
        std::string name;
        Formation formation{};
        std::map<uint32_t, std::shared_ptr<ChampInfo>> champs;
    };

    Opponent& getOpponent() { return opponents[static_cast<size_t>(index)]; }

    int rank = 0, recode = 0;              // now, and the best one so far
    std::array<Formation, 2> formation{};  // defence, attack
    std::array<Opponent, 3> opponents;
    int index = 0;  // of the chosen one
};
