#pragma once

#include <memory>

#include "engine/scene/Object.h"

class UILobbyFriendSlot;
struct Friend;

/// Tells on every screen of the lobby who calls the player into a room or wants to be his friend, one after the other.
/// It lies over the money, where no screen has anything of its own.
class UILobbyCallNotice : public engine::Component {
public:
    void Frame() override;

    engine::Ref<engine::Object> board;    // from the layout
    engine::Ref<UILobbyFriendSlot> slot;  // on it

private:
    void Ask();
    void Show(std::shared_ptr<Friend> next);
    std::shared_ptr<Friend> Next() const;

    std::shared_ptr<Friend> shown;
    float since = 0;          // he is shown; of the engine's ticks, like the next
    float asked = -Patience;  // the server, last

    static constexpr float Patience = 30;  // seconds for a wish that can wait in the list of friends
};

void RegisterUILobbyCallNotice();
