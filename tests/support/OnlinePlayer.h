/*
 * Plays the client's side of an online match without a window, by driving the real managers frame
 * by frame. A test calls `SignIn`, then `Meet`, then `Load`, since each builds on the account,
 * room or match that the one before has set up. Every wait goes through `Until`, which runs frames
 * until a condition holds and throws when it doesn't in time. Failures arrive as exceptions that
 * name what was missing.
 */
#pragma once

#include <chrono>
#include <functional>
#include <stdexcept>
#include <string>
#include <thread>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Http.h"
#include "match/TrialMatch.h"
#include "net/GameServerRequest.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "sim/ZKSlaveTurnClient.h"

/// The game without a window, as a player of an online match has it: one for each process.
class OnlinePlayer {
public:
    using Event = NetworkManager::GS_Event;

    explicit OnlinePlayer(const std::string& folder) : app({.headless = true, .dataFolder = folder}) {
        RegisterRooms();
        engine::SetWebPatience(300);  // seconds: on a busy machine the referee takes his time
        TrialMatch().PrepareAccount();
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
    }
    virtual ~OnlinePlayer() = default;

    void SignIn(int port, const std::string& nickname) {
        ZKBuildOptionDefine::Config();
        const std::string address = "127.0.0.1:" + std::to_string(port);
        ZKGlobalData::SetWebServer(address);
        // The address is stored and the server met before the first request goes out.
        Require(HomeServer::Meet(address), "no server");
        MyInfo::Singleton()->loginPlatform = "guest";
        web.Version();
        Require(Answer() == 200, "another version");
        web.Login();
        // Any result but `Nickname` ends the sign-in here; a name is sent just when the server
        // asks for one.
        if (Answer() != WebServerRequest::Result::Nickname) return;
        web.Nickname(nickname);
        Require(Answer() == 200, "no nickname");
    }

    /// As the screens do it: the search, the offer, the champion. `line` is the port of the way to the game server.
    void Meet(int line, GameTerms::Mode mode = GameTerms::Mode::RankMatch, GameTerms::Match size = GameTerms::One,
              GameTerms::Map map = GameTerms::Bridge) {
        GameTerms& game = *GameTerms::Current();
        game.mode = mode;
        game.rule = mode == GameTerms::Mode::PvE ? GameTerms::Novice : GameTerms::Normal;
        game.map = map;
        game.match = size;
        game.mission = ZKGlobalData::ConvertGameModeToMission();
        web.GameLogin();
        Require(Answer() == 200, "no game server");
        // Set after the game login has been answered and before matching starts, so that the
        // connection takes the way the test chose.
        session.port = line;
        network.Matching();
        Await("an opponent", Event::MatchingConfirm);
        session.SendGameMatchPlay(true);
        Await("his yes", Event::Countdown);
        // New players have three, and a team takes each once.
        const int slot = game.room->GetUserSlot(MyInfo::Singleton()->user->usn);
        // Even slots are one team, odd ones the other. Slots 0, 2 and 4 give champions 2, 3 and 1;
        // slots 1, 3 and 5 give 3, 1 and 2. Nobody takes a champion twice within a team, and the
        // first two players differ.
        session.SendChangeChamp(
            *MyInfo::Singleton()->getChamp(static_cast<uint32_t>(1 + (slot / 2 + slot % 2 + 1) % 3)));
        // Readiness is sent after the choice has shown up in the user's data, not right after
        // asking for it.
        Until("a champion", [&] { return MyInfo::Singleton()->user->hero != 0; });
        session.SendGameReady(game.room->userCount());
        Require(Answer() == 200, "the match is not known");
    }

    void Load() {
        engine::LoadScene("Loading");
        // The scene needs frames to come up; the turn client's existence is the sign that it has.
        Until("a battlefield", [] { return ZKSlaveTurnClient::Singleton(); });
    }

protected:
    static void Require(bool holds, const std::string& what) {
        if (!holds) throw std::runtime_error(what);
    }
    /// Who waits for the server doesn't take the machine from it and its referee.
    virtual void Frame() {
        app.Frame(frame);
        std::this_thread::sleep_for(std::chrono::milliseconds(web.requestList.empty() ? 1 : 15));
    }
    void Until(const char* what, const std::function<bool()>& happens) {
        // Counted in frames: 15,000 of 0.02 s are 300 s of game time. With the pauses in `Frame`
        // that is at least 15 s of real time, or 225 s while a web request is pending.
        constexpr int patience = 15'000;
        for (int i = 0; i < patience; ++i) {
            // Tested before the frame, so a condition that holds already costs none.
            if (happens()) return;
            Frame();
        }
        throw std::runtime_error(std::string("in vain: ") + what);
    }
    void Await(const char* what, Event event) {
        Until(what, [&] { return network.isEvent(event); });
    }
    // Call it once after each request: it runs frames until a response is there, then takes it and
    // returns its result code.
    int Answer() {
        Until("an answer", [&] { return web.isResponse() > 0; });
        return web.ReceivePacket();
    }

    // Declared before the references below, so the engine exists when they are bound and outlives
    // them. `web` and `session` are reached through `network`, which must therefore stand above
    // them.
    engine::App app;
    float frame = 0.02f;  // seconds
    NetworkManager& network = *NetworkManager::Singleton();
    WebServerRequest& web = *network.webServer;
    GameServerRequest& session = *network.gameServer;
};
