/*
 * Opens the screens of the lobby one after another and collects what is wrong with their layout,
 * in several languages and window shapes, and then with touches. Faults are gathered in a text
 * that is compared with an empty one at the end, so a single run names them all instead of
 * stopping at the first. A screen is hidden before the next is opened, since the checks of the
 * layout look at the whole lobby.
 */
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/draw/Shot.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Resources.h"
#include "lobby/LobbyStand.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"

using engine::Object;

namespace {

// 16:9, 4:3, 8:5 and 20:9. The height is the same in all of them, so the width alone is enough to
// tell the pictures apart by name.
constexpr struct { int width, height; } Shapes[] = {{1280, 720}, {960, 720}, {1152, 720}, {1600, 720}};

/// Every screen of the lobby's scene, by the name of its object, and every layout that lies beside them.
std::vector<Object*> Screens(const LobbyManager& lobby) {
    // Only direct children are looked at, and a child that has several of these components is
    // still listed once.
    std::vector<Object*> screens;
    for (Object* child : lobby.object->Children())
        if (child->Get<UILobbyPopup>() || child->Get<UILobbyPanel>() || child->Get<Entrance>())
            screens.push_back(child);
    return screens;
}

// A panel replaces the main panel, so it is left by going home; hiding its object alone wouldn't
// bring the main panel back. Other screens lie on top and can simply be hidden.
void Hide(LobbyManager& lobby, Object* screen) {
    if (screen->Get<UILobbyPanel>())
        lobby.OnClickHome();
    else
        screen->SetVisible(false);
}

}  // namespace

/// Opens every screen in five languages and four shapes of window. SHOTS=folder keeps pictures of all of them.
TEST(LobbyLayout, TextsFitAndNothingIsMissing) {
    // SCREEN=name limits the run to one screen, which helps while working on its layout.
    const char *folder = std::getenv("SHOTS"), *only = std::getenv("SCREEN");
    std::string missing, faults;
    // Counts through the enum, so a language is covered only if its value lies between these two.
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        LobbyStand stand(static_cast<ZKLocalization::Locale>(language));
        // Set before Enter, so that warnings from loading the scene are gathered too.
        engine::Log::SetHook([&missing](const engine::LogEntry& entry) {
            if (entry.level <= engine::LogLevel::Warning) missing += entry.text + "\n";
        });
        LobbyManager& lobby = stand.Enter();
        const std::string code = ZKLocalization::LocaleCode();
        for (Object* screen : Screens(lobby)) {
            if (only && screen->name != only) continue;
            EXPECT_TRUE(TrialLobby{.panel = screen->name}.OpenPanel()) << screen->name;
            for (const auto& shape : Shapes) {
                // The screen stays open while the window changes, so it has to arrange itself
                // anew; the quarter of a second gives it five frames for that.
                stand.app.SetSize(shape.width, shape.height);
                stand.Run(0.25f);
                const std::string name = screen->name + "-" + code + "-" + std::to_string(shape.width);
                if (const std::string found = LayoutFaults(lobby.object); !found.empty())
                    faults += name + ":\n" + found;
                if (!folder) continue;
                EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png", shape.width, shape.height));
            }
            Hide(lobby, screen);
        }
        // The hook holds a reference to a local text and must not outlive this test. Taking it off
        // here also keeps the teardown of the stand out of the result.
        engine::Log::SetHook({});
    }
    EXPECT_EQ(missing, "");
    EXPECT_EQ(faults, "");
}

TEST(LobbyLayout, WhatIsShownCanBePressedAndListsFollowTheFinger) {
    LobbyStand stand;
    LobbyManager& lobby = stand.Enter();
    stand.Run(0.4f);
    std::string faults;
    for (Object* screen : Screens(lobby)) {
        EXPECT_TRUE(TrialLobby{.panel = screen->name}.OpenPanel()) << screen->name;
        stand.Run(0.3f);
        // It may have come up by itself and would lie over the screen that is to be touched, but
        // it stays when it is the one being checked.
        if (screen->name != "CommonReward") lobby.object->Find("CommonReward")->SetVisible(false);  // a day's gift
        faults += TouchFaults(screen);
        Hide(lobby, screen);
    }
    EXPECT_EQ(faults, "");
}

TEST(LobbyLayout, AWindowThatIsHigherThanWideHoldsAll) {
    LobbyStand stand;
    LobbyManager& lobby = stand.Enter();
    stand.app.SetSize(540, 960);
    stand.Run(0.4f);
    // The main panel is checked first, before any screen has been opened over it.
    std::string faults = LayoutFaults(lobby.object);
    for (Object* screen : Screens(lobby)) {
        EXPECT_TRUE(TrialLobby{.panel = screen->name}.OpenPanel()) << screen->name;
        stand.Run(0.3f);
        if (const std::string found = LayoutFaults(lobby.object); !found.empty())
            faults += screen->name + ":\n" + found;
        Hide(lobby, screen);
    }
    EXPECT_EQ(faults, "");
    // After the last screen the main panel must still react to a press in this narrow window.
    EXPECT_TRUE(PressPart(lobby.mainPanel->object->Find("Menu3")));
    EXPECT_TRUE(lobby.campaignPanel->IsOpen());
}
