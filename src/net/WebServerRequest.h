#pragma once

#include <array>
#include <deque>
#include <string>

/// The client of the web server's commands: asks one after another and keeps the answers until they are taken.
class WebServerRequest {
public:
    enum Code : int {
        wait = -2,
        error = -1,
        none = 0,
        game_finish = 55,
        game_campaign_finish = 59,
        game_colosseum_finish = 65,
        game_chmode_finish = 71,
    };
    static constexpr int Success = 200;

    int isResponse() const { return queue.empty() ? none : queue.front(); }  // the command that has been answered
    int ReceivePacket();                                                     // takes the answer: what the server said

    // Results of matches.
    void GameFinish();
    void DungeonFinish() { queue.push_back(game_campaign_finish); }
    void ChallengeModeFinish(const std::array<int, 5>& /*alive*/) { queue.push_back(game_chmode_finish); }
    /// 1 won; whole seconds; who of either side is alive.
    void ArenaFinish(int /*result*/, int /*playTime*/, const std::string& /*blue*/, const std::string& /*red*/) {
        queue.push_back(game_colosseum_finish);
    }

    void ErrorLog(const std::string& /*error*/, const std::string& /*trace*/) {}  // tells the server of a fault here

    std::string GameID;  // of the last game that the server let start

private:
    std::deque<Code> queue;
};
