#pragma once

#include <cstdint>

#include "engine/interface/Widgets.h"

/// The place behind the lobby: shows a champion of the player on his round base.
class LobbyTerrace : public engine::Component {
public:
    void FirstFrame() override;
    void Frame() override;

    void ShowChampion();  // the one last played, else the strongest; does nothing when he stands there already
    void Greet();         // he is tapped
    static uint32_t OwnChampion();

    // From the layout.
    engine::Ref<engine::Object> base;      // he stands on it
    engine::Ref<engine::Label> nameLabel;  // a scene may lack it

private:
    engine::Ref<engine::Object> figure;
    engine::Vector3 namePlace;  // in a window that is wider than high
    uint32_t shown = 0;
    int skin = 0;
    float rest = 6;  // seconds until he moves by himself
};

void RegisterLobbyTerrace();
