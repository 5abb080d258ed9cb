/*
 * Plays a battle without a window and gathers the results of many battles into one table.
 * PlayApart forks, the child plays the battle through PlayHere and sends its Outcome back through
 * a pipe as raw bytes, so that type can hold only plain values. The caller files each result in
 * Outcomes under a kind. Printing comes last, once, since it reorders and thins out the collected
 * lists.
 */
#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "data/GameInfo.h"
#include "match/SquadBattle.h"
#include "match/ZKGameMission_Waves.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "server/referee/Battle.h"

struct Outcome {
    bool isWon = false;
    float life = 0;     // of the squad, the share that is left
    float seconds = 0;  // of match time
    float boss = 0;     // seconds that he stood; 0: none has come
};

/// Battles by their kinds.
class Outcomes {
public:
    void Add(const std::string& kind, const Outcome& outcome) { kinds[kind].push_back(outcome); }

    void Print() {
        std::printf("%-32s played  won  life left  seconds  boss stands\n", "battles");
        for (auto& [kind, all] : kinds) {
            // Rounded down to a whole percent: 2 won of 3 gives 200 / 3 = 66. A kind is there only
            // once a battle was added to it, so the list has at least one entry.
            const auto won = 100 * std::ranges::count(all, true, &Outcome::isWon) / std::ssize(all);
            std::printf("%-32s %6zu %3d%% %9.0f%% %8.0f", kind.c_str(), all.size(), static_cast<int>(won),
                        100 * Median(all, &Outcome::life), Median(all, &Outcome::seconds));
            // Has to follow the other columns: from here on the list holds only battles in which a
            // boss stood.
            std::erase_if(all, [](const Outcome& outcome) { return outcome.boss == 0; });
            std::printf(" %12.0f\n", all.empty() ? 0 : Median(all, &Outcome::boss));
        }
    }

private:
    // Sorts the caller's list and needs at least one entry. Of an even number it takes the upper
    // middle: of 4 values the third smallest.
    static double Median(std::vector<Outcome>& all, float Outcome::*value) {
        std::ranges::sort(all, {}, value);
        return static_cast<double>(all[all.size() / 2].*value);
    }

    std::map<std::string, std::vector<Outcome>> kinds;
};

/// The strongest monster of a boss's wave, once it is there.
inline const ZKUnitEntity* FindBoss() {
    const auto* mission = dynamic_cast<const ZKGameMission_Waves*>(SquadBattle::Mission());
    // Waves count from 0: of 5 waves only number 4, the last, passes.
    if (!mission || !mission->stage->isBoss || mission->wave + 1 < static_cast<int>(mission->stage->waveList.size()))
        return nullptr;
    const ZKUnitEntity* boss = nullptr;
    for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->GetTeamInfoByForce(GameInfo::Red)->ourUnitList)
        if (enemy->IsAlive() && (!boss || enemy->LifePointMax() > boss->LifePointMax())) boss = enemy;
    return boss;
}

/// The computer leads the player's own champion too, unless he is to stand still.
inline Outcome PlayHere(const Battle& battle, bool isLed) {
    const engine::App app({.headless = true, .unseen = true});
    RegisterRooms();
    battle.Open();
    SquadBattle::Enter();
    if (isLed) TrialMatch::LeaveToComputer();
    Outcome outcome;
    const ZKUnitEntity* boss = nullptr;
    const float start = ZKFixedUpdator::currentTime();
    outcome.isWon = SquadBattle::PlayOn([&] {
                        // Chosen once and then kept, even if a stronger monster comes later.
                        if (!boss) boss = FindBoss();
                        if (boss && boss->IsAlive()) outcome.boss += ZKFixedUpdator::TICKTIME_PER_TURN;
                    }) == ZKGameMissionBase::Status::Succeeded;
    outcome.seconds = ZKFixedUpdator::currentTime() - start;
    float whole = 0, left = 0;
    for (const ZKUnitEntity* hero : ZKGameWorld::Singleton()->GetTeamInfoByForce(GameInfo::Blue)->contHero) {
        // The dead count here but not in what is left: of three heroes with 1000 each, one dead,
        // one at 500 and one unhurt give 1500 / 3000 = 0.5.
        whole += hero->LifePointMax();
        if (hero->IsAlive()) left += hero->LifePoint();
    }
    outcome.life = left / whole;
    return outcome;
}

/// In a process of its own: whatever the battle changes stays there.
inline Outcome PlayApart(const Battle& battle, bool isLed = true) {
    int ends[2];
    if (pipe(ends) != 0) std::abort();
    // Otherwise the child would inherit unwritten text and could print it a second time.
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process == 0) {
        const Outcome outcome = PlayHere(battle, isLed);
        _exit(write(ends[1], &outcome, sizeof outcome) == sizeof outcome ? 0 : 1);
    }
    // With this end still open here, a child that died without writing would leave the read below
    // waiting for ever. Closed, the read comes back short and the program aborts.
    close(ends[1]);
    Outcome outcome;
    if (read(ends[0], &outcome, sizeof outcome) != sizeof outcome) std::abort();
    close(ends[0]);
    waitpid(process, nullptr, 0);
    return outcome;
}
