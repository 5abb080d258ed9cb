#pragma once

#include "Guest.h"
#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "engine/scene/App.h"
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

    /// Carries over what the client has to say, with all that follows from it. What the first one's screen is told.
    int Talk() {
        static constexpr const char* names[] = {
            "",
#define COMMAND(name) #name,
#include "net/WebCommands.def"
#undef COMMAND
        };
        int result = 0;
        for (int talks = 0; !client.web.requestList.empty(); ++talks) {
            const auto packet = client.web.requestList.front();
            answer = guest.Ask(names[packet->command], packet->request.Members());
            const int code = client.Give(answer);
            if (talks == 0)
                result = code;
            else
                EXPECT_EQ(code, 200) << names[packet->command];
        }
        return result;
    }
    /// Makes the account what it is here, on both sides.
    void Become() {
        server.database.Save(account);
        client.web.UserInfo();
        EXPECT_EQ(Talk(), 200);
    }

    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    WebServerStand client;
    engine::Json answer;  // the latest one
    Account account;
};
