#pragma once

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>
#include <vector>

#include "data/GameInfo.h"
#include "net/WSRequest.h"
#include "net/WWWRequest.h"
#include "server/Checksums.h"
#include "server/Server.h"
#include "support/OnlinePlayer.h"
#include "support/RestlessPlayer.h"
#include "support/WalkToCitadel.h"

/// A match of restless players, each with a process of his own, on a server that they have for themselves. None of them
/// tells the web server how it has ended, so that it keeps the match for the referee.
struct OnlineMatch {
    GameTerms::Mode mode = GameTerms::Mode::RankMatch;
    GameTerms::Map map = GameTerms::Bridge;
    int size = 1;  // players a team
    uint32_t seed = 1;
    std::string folder{};

    int Players() const { return mode == GameTerms::Mode::PvE ? size : 2 * size; }
    std::string FolderOf(int player) const { return folder + "/Player" + std::to_string(player); }

    /// False when somebody has failed. `arm` prepares the account of each.
    template <class Arm>
    bool Play(Arm arm) const {
        std::fflush(nullptr);
        const pid_t match = fork();
        if (match == 0) Run(arm);
        int status = 0;
        waitpid(match, &status, 0);
        return status == 0;
    }

    /// The side of `GameTerms` that has won, as that player has seen; -1 when he has seen no end.
    int WinnerFor(int player) const {
        int winner = -1;
        std::ifstream(FolderOf(player) + "/end") >> winner;
        return winner;
    }

private:
    class Member : public OnlinePlayer {
    public:
        using OnlinePlayer::OnlinePlayer;

        void Look() {
            web.UserInfo();
            Require(Answer() == 200, "no account");
        }
        void Play(const std::string& folder, uint32_t seed) {
            web.carrier = [](const std::shared_ptr<WSRequest>& packet) {
                if (packet->command != WebServerRequest::game_finish) WWWRequest::Send(packet);
            };
            Load();
            Checksums::Keep(folder);
            RestlessPlayer hands(seed);
            const GameInfo& game = *GameInfo::Singleton();
            for (int frames = 1; ZKGlobalData::Singleton()->gameState != ZKGlobalData::GameState::GameEnd; ++frames) {
                hands.Frame();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                if (game.team == GameTerms::Blue && frames % 8 == 0) WalkToCitadel();
            }
            const bool hasWon = game.result.victory == GameInfo::Result::Win;
            std::ofstream(folder + "/end") << (hasWon ? game.team : ZKGlobalData::GetEnemyForce(game.team));
            app.Run(5, 0.1f);
        }
    };

    void AwaitArmed(int player) const {
        while (!std::filesystem::exists(FolderOf(player) + "/armed"))
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }

    template <class Arm>
    [[noreturn]] void Run(Arm arm) const {
        constexpr int turnLength = 8;  // milliseconds: time flies
        Server server({.folder = folder + "/server", .port = 0, .turnLength = turnLength});
        std::vector<pid_t> members;
        for (int player = 0; player < Players(); ++player) {
            members.push_back(fork());
            if (members.back() != 0) continue;
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            const std::string own = FolderOf(player), name = "Player" + std::to_string(player);
            std::filesystem::create_directories(own);
            try {
                Member member(own);
                if (player > 0) AwaitArmed(player - 1);  // the database takes one after the other
                member.SignIn(server.Port(), name);
                arm(folder + "/server/accounts.db", name);
                member.Look();
                std::ofstream(own + "/armed");
                AwaitArmed(Players() - 1);
                constexpr GameTerms::Match sizes[] = {GameTerms::One, GameTerms::Two, GameTerms::Three};
                member.Meet(server.GamePort(), mode, sizes[size - 1], map);
                member.Play(own, seed * 10 + static_cast<uint32_t>(player));
            } catch (const std::exception& fault) {
                std::printf("      %s: %s\n", name.c_str(), fault.what());
                std::fflush(stdout);
                _exit(1);
            }
            _exit(0);
        }
        std::thread([&] { server.Run(); }).detach();
        bool isPlayed = true;
        for (const pid_t member : members) {
            int status = 0;
            waitpid(member, &status, 0);
            isPlayed = isPlayed && status == 0;
        }
        std::this_thread::sleep_for(std::chrono::seconds(1));  // the server notes that it is over
        _exit(isPlayed ? 0 : 1);                               // it still runs
    }
};
