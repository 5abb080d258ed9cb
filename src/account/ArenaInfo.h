#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "account/ChampInfo.h"
#include "engine/base/Date.h"

/// The player's arena: rank, formations, the opponents on offer and past fights. A formation has nine places, each with
/// a champion's id + `SkinFactor` x the number of his skin; 0 is an empty one. As text it reads "2:2003,5:11".
class ArenaInfo {
public:
    using Formation = std::array<int, 9>;
    static constexpr int TeamSize = 5;  // champions in a formation
    static constexpr int SkinFactor = 1000;
    static constexpr int Defence = 0, Attack = 1;

    struct Opponent {
        Opponent();
        ~Opponent();

        std::shared_ptr<ChampInfo> getChamp(uint32_t champion) {
            auto& record = champs[champion];
            if (!record) record = std::make_shared<ChampInfo>(champion);
            return record;
        }
        std::string getFormation() const;
        void setFormation(const std::string& team);
        void setPower();

        uint32_t usn = 0;  // 0: none
        int icon = 0, level = 0;
        std::string name;
        int power = 0, rank = 0;
        Formation formation{};
        std::map<uint32_t, std::shared_ptr<ChampInfo>> champs;
        std::shared_ptr<InvenInfo> Inven;  // what they wear
    };

    /// A past fight. Row 0 of the arrays is the player's side.
    struct History {
        int type = 0, result = 0, rank = 0;
        std::array<std::array<int, 5>, 2> team{}, alive{};
        std::array<int, 2> power{};
        int icon = 0, level = 0;
        std::string name;
        int playtime = 0;
        engine::Date time;
    };

    Opponent& getOpponent() { return opponents[static_cast<size_t>(index)]; }
    const Opponent& getOpponent() const { return opponents[static_cast<size_t>(index)]; }

    std::string getFormation(int type) const;
    void setFormation(int type, const std::string& team);
    void setPower(int type);
    void saveFomation() const;  // the attack, on this device
    void loadFomation();
    void Update(const engine::Json& info);  // the opponents
    void UpdateHistory(const engine::Json& data);

    int rank = 0, recode = 0;  // now, and the best one so far
    std::array<int, 2> power{};
    int count = 0;                         // fights left today
    int slot = 0;                          // bits: places that are open
    std::array<Formation, 2> formation{};  // defence, attack
    std::array<int, 2> formationCount{};   // champions in them
    std::array<Opponent, 3> opponents;
    std::vector<History> historyList;
    int index = 0;  // of the chosen opponent
};
