/*
 * Sets up a headless lobby for tests: the constructor prepares language, account and calendar,
 * Enter loads the scene, and Run lets time pass in frames. Enter comes before anything that needs
 * the LobbyManager.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "RegisterRooms.h"
#include "account/states/EventStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/BuildFolders.h"
#include "engine/draw/Shot.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/TrialLobby.h"
#include "match/TrialMatch.h"

/// The lobby with an account of level 20.
struct LobbyStand {
    explicit LobbyStand(ZKLocalization::Locale language = ZKLocalization::English) {
        RegisterRooms();
        ZKLocalization::SetLanguage(language);
        // The trial match prepares an account first, and the stored one is then taken over it.
        TrialMatch().PrepareAccount();
        EXPECT_TRUE(TrialLobby{.account = Account()}.TakeAccount());
        MonthlyState& month = *MonthlyState::Singleton();
        month.maxCnt = 31;
        month.curCnt = 11;
        month.monthlyChamp = 3;
        month.isCheck = true;
    }
    static std::string Account() {
        return std::string(engine::BuiltContentFolder()) + "/../tests/accounts/Level20.json";
    }
    LobbyManager& Enter() {
        engine::LoadScene("Lobby2020");
        app.Frame(0);
        app.Frame(0.02f);
        return *LobbyManager::Singleton();
    }
    void Run(float seconds) {
        // Steps of 0.05, so 0.1 gives two frames and 0.12 three. The small limit keeps a rounding
        // rest from adding a frame.
        for (float left = seconds; left > 0.001f; left -= 0.05f)
            app.Frame(0.05f);
    }

    /// A picture of what is shown, for looking at: SHOTS names the folder.
    static void Keep(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) engine::Shot(std::string(folder) + "/" + name + ".png");
    }

    engine::App app{{.headless = true}};
};
