#pragma once

#include <functional>
#include <memory>
#include <string>

#include "account/FriendInfo.h"
#include "engine/interface/Widgets.h"

/// The one row that shows another player: as a friend, as somebody who asks for something, or with his place.
class UILobbyFriendSlot : public engine::Component {
public:
    enum Type : int { Friend, Invite, Game, Find, SendInvite, Rank, RankArena, Call };
    enum Action : int { Show, Accept, Decline, Join };
    using CallbackOnClick = std::function<void(const std::shared_ptr<::Friend>& player, int action)>;

    static constexpr const char *Row = "Lobby/Slot_Friend", *RankRow = "Lobby/Slot_Rank";  // templates

    /// What is said of a wish about another player: that it is `done`, one of the texts "Friend1", or why not.
    static std::string WordFor(int result, int done, const std::string& nickname);

    void Init(std::shared_ptr<::Friend> next, Type kind);  // forgets the callback
    uint32_t Usn() const { return player ? player->usn : 0; }
    void SetCallback(CallbackOnClick next) { callbackOnClick = std::move(next); }

    void Say(const std::string& text);  // below his name

    void OnClickAccept();  // the left button
    void OnClickDeny();    // the right one

    // From the layout; a row of a ranking has other ones.
    engine::Ref<engine::Label> nameLabel, msgLabel;
    engine::Ref<engine::Sprite> userIcon;
    engine::Ref<engine::Button> leftButton, rightButton;
    engine::Ref<engine::Picture> champIcon;
    engine::Ref<engine::Sprite> mark;  // a medal
    engine::Ref<engine::Label> rank, point;

private:
    std::string WishText() const;
    void DrawButtons();
    void DrawPlace();

    Type type = Friend;
    std::shared_ptr<::Friend> player;
    CallbackOnClick callbackOnClick;
};

void RegisterUILobbyFriendSlot();
