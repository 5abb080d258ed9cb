#pragma once

#include <gtest/gtest.h>

#include <string_view>

#include "net/NetworkManager.h"
#include "net/WSRequest.h"

/// Answers commands in the web server's place; until then they wait.
struct WebServerStand {
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;

    WebServerStand() {
        web.carrier = [](const std::shared_ptr<WSRequest>&) {};
    }

    /// What the newest command says.
    const engine::Json& Sent() const { return web.requestList.back()->request; }
    /// To the oldest command that waits; gives what its screen is told. Reports of faults are let go.
    int Answer(std::string_view answer) {
        const auto response = engine::Json::Parse(answer);
        EXPECT_TRUE(response) << answer;
        return Give(response.value_or(engine::Json::Object()));
    }
    int Give(engine::Json answer) {
        const std::shared_ptr<WSRequest> packet = web.requestList.front();
        packet->response = std::move(answer);
        packet->state = 1;
        const int result = web.ReceivePacket();
        while (!web.requestList.empty() && web.requestList.front()->command == WebServerRequest::login_error)
            web.requestList.pop_front();
        return result;
    }
};
