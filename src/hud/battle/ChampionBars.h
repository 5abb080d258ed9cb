#pragma once

#include <vector>

#include "engine/scene/Object.h"

class ZKWorldUI_StatusBar;

/// Moves the status bars of champions and bosses who stand close together apart, on the object that holds all bars. The
/// player's own one stays over his champion; the others make way up or down, and a name that a bar comes to cover
/// fades. A boss's is the highest of those who crowd around him.
class ChampionBars : public engine::Component {
public:
    static constexpr int Order = 20;  // after the camera and after the bars have followed their units

    /// A bar on the screen, in its own units.
    struct Place {
        engine::Vector2 at;  // over its champion
        float lift = 0;      // how far it is moved up from there
        bool stays = false;
        float nameShows = 1;  // share
        bool isBoss = false;
        float nameWidth = 60;
    };
    /// The lifts that keep all of them apart, from where they are now: who is above another one stays there until he
    /// would be half a bar below him.
    static void MoveApart(std::vector<Place>& places);

    void LateFrame() override;

private:
    std::vector<ZKWorldUI_StatusBar*> shown;
    std::vector<Place> places;
};

void RegisterChampionBars();
