#pragma once

#include <array>
#include <string>
#include <tuple>
#include <vector>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ScreenState.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/App.h"
#include "support/AccountObjects.h"
#include "support/WebServerStand.h"

/// A signed-in player who owns nothing yet of 21 champions.
struct CommandsTest : testing::Test {
    static constexpr uint32_t Champions = 21;

    engine::App app{{.headless = true}};
    WebServerStand server;
    WebServerRequest& web = server.web;
    MyInfo& me = SignedIn();

    static MyInfo& SignedIn() {
        RegisterRooms();
        ZKGlobalData::Singleton()->maxChamp = Champions;
        MyInfo& me = *MyInfo::Singleton();
        for (uint32_t id = 1; id <= Champions; ++id)
            me.setChamp(std::make_shared<ChampInfo>(id));
        return me;
    }

    /// An answer that agrees, with these members beside its code.
    static std::string Ok(engine::Json::Entries members = {}) {
        members.insert(members.begin(), {"code", WebServerRequest::Success});
        return engine::Json::Object(std::move(members)).Write();
    }
    /// What the newest command says, without the player's number.
    std::string Asked() const {
        engine::Json message = server.Sent();
        message.Remove("usn");
        return message.Write();
    }
};

/// Hears what a screen would be told.
template <class... Values>
struct Hearer : engine::Referable {
    explicit Hearer(Signal<Values...>& signal) { signal.Listen(this, &Hearer::Hear); }
    void Hear(Values... values) { told.emplace_back(values...); }

    std::vector<std::tuple<std::decay_t<Values>...>> told;
};
