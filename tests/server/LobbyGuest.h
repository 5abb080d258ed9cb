#pragma once

#include <cstdlib>

#include "Guest.h"
#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"

/// A player in the lobby: the game's own commands and readers, and the server that answers them.
struct LobbyGuest : testing::Test {
    LobbyGuest() {
        RegisterRooms();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
        client.web.USN = guest.usn;
        client.web.UserInfo();
        EXPECT_EQ(Talk(), 200);
        account = *server.database.Find<Account>(engine::IntOr(guest.usn));
    }

    static std::string NameOf(int command) {
        return std::string(WebServerRequest::NameOf(static_cast<WebServerRequest::Code>(command)));
    }

    /// Carries over what the client has to say, with all that follows from it. What the first one's screen is told.
    int Talk() {
        int result = 0;
        for (int talks = 0; !client.web.requestList.empty(); ++talks) {
            const auto packet = client.web.requestList.front();
            answer = guest.Ask(NameOf(packet->command), packet->request.Members());
            const int code = client.Give(answer);
            if (talks == 0)
                result = code;
            else
                EXPECT_EQ(code, 200) << NameOf(packet->command);
        }
        return result;
    }
    /// Makes the account what it is here, on both sides.
    void Become() {
        server.database.Save(account);
        client.web.UserInfo();
        EXPECT_EQ(Talk(), 200);
    }

    /// The lobby with its screens.
    LobbyManager& Enter() {
        engine::LoadScene("Lobby2020");
        Run(1);
        return Greeted();
    }
    /// The wheel, which greets whoever has a free turn, and the events are put away.
    static LobbyManager& Greeted() {
        LobbyManager& lobby = *LobbyManager::Singleton();
        lobby.luckyPopup->object->SetVisible(false);
        lobby.eventPopup->object->SetVisible(false);
        lobby.eventPopup->first = false;
        return lobby;
    }
    /// The server answers within a frame, with `refusal` in place of success if it isn't 0.
    void Run(float seconds) {
        for (float left = seconds; left > 0.001f; left -= 0.05f) {
            if (const auto& waiting = client.web.requestList; !waiting.empty() && waiting.front()->state == 0) {
                const auto packet = waiting.front();
                packet->response = refusal ? engine::Json::Object({{"code", refusal}})
                                           : guest.Ask(NameOf(packet->command), packet->request.Members());
                packet->state = 1;
            }
            app.Frame(0.05f);
        }
    }
    void Click(const std::string& path) {
        EXPECT_TRUE(PressPart(LobbyManager::Singleton()->object->Find(path))) << path;
        Run(0.4f);
    }
    /// Looks for faults in what is shown. SHOTS=folder keeps a picture.
    static void Look(const std::string& name) {
        EXPECT_EQ(LayoutFaults(LobbyManager::Singleton()->object), "") << name;
        if (const char* folder = std::getenv("SHOTS"))
            engine::Shot(std::string(folder) + "/" + name + ".png", 1280, 720);
    }

    int refusal = 0;
    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    WebServerStand client;
    engine::Json answer;  // the latest one
    Account account;
};
