#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "RegisterRooms.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "net/WSRequest.h"
#include "net/web/Answers.h"
#include "server/referee/Battle.h"
#include "server/referee/Replay.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKSlaveTurnClient.h"
#include "support/RestlessPlayer.h"

/// How a battle went: each turn, and what its client had to say in the end.
struct WatchedBattle {
    engine::Json report{};
    std::vector<int> sums{};

    /// For a restless player, whose battle the server has begun with that answer. He has played another one before.
    static WatchedBattle ByPlayer(const Battle& battle, uint32_t seed, const Battle::Answer& start,
                                  const Battle& before) {
        constexpr int longest = 200'000;  // frames
        engine::App app({.headless = true});
        RegisterRooms();
        Web().carrier = [](const std::shared_ptr<WSRequest>&) {};
        before.Open();
        for (int frame = 0; frame < longest && !FindReport(); ++frame)
            TrialMatch::Advance();
        Web().requestList.clear();
        const engine::Ref<ZKScene_GamePlay> last = ZKScene_GamePlay::Singleton();
        battle.Open();
        if (start.first) FindAnswerReader(start.first)(start.second, WebServerRequest::Success);
        WatchedBattle seen;
        RestlessPlayer player(seed);
        bool isWatched = false;
        for (int frame = 0; frame < longest && !FindReport(); ++frame) {
            const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
            if (!isWatched && match && match != last.Get() && match->GameWorld()) {
                match->GameWorld()->watchUpdate.push_back([&](float) { seen.Note(); });
                isWatched = true;
            }
            player.Frame();
        }
        if (const engine::Json* report = FindReport()) seen.report = *report;
        return seen;
    }
    static WatchedBattle ByReferee(const Battle& battle, const std::string& record) {
        WatchedBattle seen;
        seen.report = PlayAgain(battle, record, [&](float) { seen.Note(); });
        return seen;
    }

    std::string Record() const { return report[WebServerRequest::RecordMember].Text(); }

    /// Without what belongs to the message and not to the battle.
    engine::Json End() const {
        engine::Json end = report;
        for (const char* member : {"usn", "number", "command", "loginkey", "record", "tutorial", "gameid", "iconid"})
            end.Remove(member);
        return end;
    }
    /// The first turn in which the other one differs; -1: it has gone the same way to the same end.
    int FirstDifference(const WatchedBattle& other) const {
        size_t turn = 0;
        while (turn < std::min(sums.size(), other.sums.size()) && sums[turn] == other.sums[turn])
            ++turn;
        const bool isSame = turn == std::min(sums.size(), other.sums.size()) && !report.IsNone();
        return isSame && End() == other.End() ? -1 : static_cast<int>(turn);
    }

private:
    void Note() {
        if (ZKFixedUpdator::Singleton()->CurrentStep() == 0) sums.push_back(ZKSlaveTurnClient::CheckSum());
    }
};
