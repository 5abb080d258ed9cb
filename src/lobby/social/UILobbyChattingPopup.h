#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "net/WebServerRequest.h"

struct Friend;
struct GameInvite;

/// The lobby's chat and the player's friends, on a board that slides in from the left. It asks the server for news
/// while it is shown, also while only its two handles are.
class UILobbyChattingPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Frame() override;
    void Hidden() override;

    void Open() override { Open(true); }
    bool Open(bool chat);  // or the friends
    void OnClickChatting();
    void OnClickFriend();
    void OnClickClose() override;
    bool OnClickBack() override;
    bool IsSlidOut() const { return isOpen; }  // the board, not only its handles
    void Matching(bool on);                    // opponents are being looked for: one can chat meanwhile

    // The chat.
    void SetChannel(int channel, int idx);
    void UpdateChat(const engine::Json& rows);
    void AddMessage(const std::string& msg);
    void SendBroadcast(uint32_t champ, int level);
    void OnClickChannel();
    void OnClickSend();
    static std::string Silence();  // what the host has told a player who may not write; else nothing

    // Friends.
    void OnChangeFriendTab();
    void OnClickFind();
    void OnClickFriendAction(const std::shared_ptr<Friend>& player, int action);

private:
    enum List : int { Friends, Requests, Invitations, Found };

    void Redraw() override;
    void Slide(bool atOnce);
    bool IsDue(float& asked, float often, float seldom, WebServerRequest::Code command);
    void UpdateChannel();
    void ScrollToLast();

    void UpdateFriend();
    void InitFriend();
    void ShowCounts() const;
    static void Decline(GameInvite& invite);
    void Join(const std::shared_ptr<GameInvite>& invite);
    engine::Task Say(std::string text);
    engine::Task JoinInstead(std::shared_ptr<GameInvite> invite);
    static engine::Task Enter(std::shared_ptr<GameInvite> invite);
    static engine::Task Decide(std::shared_ptr<Friend> player, int action);

    // The board and its handles.
    engine::Ref<engine::Object> frame, slider, chatObj, friendObj;
    engine::Ref<engine::Label> titleLabel, friendBand;
    std::array<engine::Ref<engine::Sprite>, 2> menuTab;
    bool isOpen = false, isChatView = true, isMatching = false;

    // The chat.
    engine::Ref<engine::ScrollList> chatView;
    engine::Vector3 chatStart;  // where the list stands when it shows its beginning
    engine::Ref<engine::Label> chatList, channelTab;
    engine::Ref<engine::InputField> inputChannel, inputChat;
    int lastChat = -1;                        // the newest line; -1: not in a channel
    float updatedTime = 0, updatedTime2 = 0;  // of the last questions for lines and friends

    // Friends.
    engine::Ref<engine::ScrollList> listView;
    engine::Ref<engine::Object> friendTable, findObj;
    engine::Ref<engine::Label> msgLabel;
    std::array<engine::Ref<engine::Label>, 3> bandLabel;
    engine::Ref<engine::InputField> inputFind;
    int fTab = Friends;
};

void RegisterUILobbyChattingPopup();
