/*
 * Runs the board that holds the chat and the friends: its movement, the regular questions to the
 * server and the chat itself. Loaded hooks the popup to ChattingState, through which channel
 * changes, new lines and the search for opponents reach it. Each frame then asks for news of the
 * side that is chosen. Two values steer most of this: isOpen tells whether the board is slid out,
 * and lastChat is both the newest line seen and, at -1, the sign that no channel has been entered.
 * SetChannel ends that state, and until then neither typed lines are sent nor new ones asked for.
 */
#include "lobby/social/UILobbyChattingPopup.h"

#include <algorithm>

#include "account/ChatRules.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/ServerValues.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Phone.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "net/WSRequest.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::Label;
using engine::ToText;
using engine::Widget;

static std::string Local(const std::string& key) {
    return ZKLocalization::getString(key);
}

void UILobbyChattingPopup::Loaded() {
    ChattingState& state = *ChattingState::Singleton();
    using Popup = UILobbyChattingPopup;
    state.Refresh.Listen(this, &Popup::Refresh);
    state.Matching.Listen(this, &Popup::Matching);
    state.SetChannel.Listen(this, &Popup::SetChannel);
    state.UpdateChat.Listen(this, &Popup::UpdateChat);
    state.SendBroadcast.Listen(this, &Popup::SendBroadcast);

    slider = FindPart(object, "Side/Slider");
    menuTab = {FindPart<engine::Sprite>(slider, "Tab1"), FindPart<engine::Sprite>(slider, "Tab2")};
    friendBand = FindPart<Label>(slider, "Tab2/Badge/Label");
    frame = FindPart(slider, "Frame");
    titleLabel = FindPart<Label>(frame, "Title");
    chatObj = FindPart(frame, "Chat");
    chatView = FindPart<engine::ScrollList>(chatObj, "View/List");
    chatList = FindPart<Label>(chatObj, "View/List/Text");
    channelTab = FindPart<Label>(chatObj, "Channel/Label");
    inputChannel = FindPart<engine::InputField>(chatObj, "Number");
    inputChat = FindPart<engine::InputField>(chatObj, "Input");
    // Taken before anything has scrolled, because ScrollToLast needs the list's first position
    // later.
    if (chatView) chatStart = chatView->object->LocalPosition();
    friendObj = FindPart(frame, "Friends");
    listView = FindPart<engine::ScrollList>(friendObj, "View/List");
    friendTable = FindPart(friendObj, "View/List");
    msgLabel = FindPart<Label>(friendObj, "View/Empty");
    findObj = FindPart(friendObj, "Find");
    inputFind = FindPart<engine::InputField>(findObj, "Input");
    for (int i = 0; i < 3; ++i)
        bandLabel[static_cast<size_t>(i)] = FindPart<Label>(friendObj, "Tab" + ToText(i + 1) + "/Count/Label");
    Slide(true);
    // The first question goes out right below, so the clock starts now and UpdateChannel does not
    // ask again at once.
    updatedTime = engine::Clock::TickTime();
    Quietly(Web().ChattingEnter());
}

// The board ----------------------------------------------------------------------------------------------------------

/// The board goes to where it belongs now: over the screen's left side, or out of view but for its handles.
void UILobbyChattingPopup::Slide(bool atOnce) {
    constexpr float frameSize = 640, overlap = 3, seconds = 0.3f;
    if (!slider) return;
    const auto* root = object->GetAbove<engine::Root>();
    const float edge = root ? engine::Device::SafeArea().x * root->UnitsPerPixel() : 0;
    // Without a safe edge the slider stands at 640 / 2 - 3 = 317 when open and at -320 when
    // closed. The edge comes in pixels and is turned into the layout's units first.
    const engine::Vector3 place{edge + (isOpen ? frameSize / 2 - overlap : -frameSize / 2), 0, 0};
    if (isOpen) ShowPart(frame, true);
    auto* way =
        engine::Tween::Run(slider, engine::TweenKind::Position, place, atOnce ? 0 : seconds, 0, engine::Ease::Out);
    // The board may have been opened again while it was moving out, so isOpen is looked at when
    // the move ends and not when it begins.
    way->whenDone = [self = engine::Ref<UILobbyChattingPopup>(this)] {
        if (self && !self->isOpen) ShowPart(self->frame, false);
    };
    if (!atOnce) return;
    // Place and visibility are set by hand here, so that nothing depends on the tween still
    // running or on its whenDone.
    way->Stop();
    slider->SetLocalPosition(place);
    ShowPart(frame, isOpen);
}

/// The first channels speak one language each.
static constexpr const char* Tongues[] = {"", "KOR", "ENG", "CHI", "TAI"};

static bool HasTongue(int channel) {
    // Channel 0 counts as well; its empty tongue leads to the plain key "ChatWorld".
    return channel >= 0 && channel < static_cast<int>(std::size(Tongues));
}
static std::string NameOfChannel(int channel) {
    // Channel 2 takes the text of "ChatWorldENG", while channel 7 takes that of "ChatWorld"
    // followed by " 7".
    return HasTongue(channel) ? Local(std::string("ChatWorld") + Tongues[channel])
                              : Local("ChatWorld") + " " + ToText(channel);
}

bool UILobbyChattingPopup::Open(bool chat) {
    Entrance::Show(object, true);
    // Slides only when the board was in; changing between chat and friends leaves it where it is.
    if (!std::exchange(isOpen, true)) Slide(false);
    isChatView = chat;
    ShowPart(chatObj, chat);
    ShowPart(friendObj, !chat);
    Refresh();
    return isOpen;
}

void UILobbyChattingPopup::OnClickChatting() {
    constexpr int front = 4, back = -1;
    Open(true);
    if (menuTab[0]) menuTab[0]->depth = front;
    if (menuTab[1]) menuTab[1]->depth = back;
}

void UILobbyChattingPopup::OnClickFriend() {
    constexpr int front = 4, back = -1;
    Open(false);
    if (menuTab[0]) menuTab[0]->depth = back;
    if (menuTab[1]) menuTab[1]->depth = front;
}

/// Whether the box of a search can be answered beside the open chat.
static bool HasRoomForBox(const engine::Object& chat) {
    constexpr float narrowest = 1104;
    const auto* root = chat.GetAbove<engine::Root>();
    return !root || root->Width() >= narrowest;
}

void UILobbyChattingPopup::OnClickClose() {
    // On a screen too narrow for both, or without a box, the board does close during a search.
    if (isMatching && MessageBox::Current() && HasRoomForBox(*object)) return;  // the search goes on
    isMatching = false;
    if (std::exchange(isOpen, false)) Slide(false);
}

bool UILobbyChattingPopup::OnClickBack() {
    // With the board in, the press is left to others. With it out, the press counts as used even
    // if a running search keeps the board open.
    if (!IsOpen() || !isOpen) return false;
    OnClickClose();
    return true;
}

void UILobbyChattingPopup::Hidden() {
    Slide(true);  // nothing moves on when it comes back
}

void UILobbyChattingPopup::Matching(bool on) {
    LiftOverBoxes(object, on);
    if (on) {
        Entrance::Show(object, true);
        if (HasRoomForBox(*object)) OnClickChatting();
    }
    // Cleared before OnClickClose, which would otherwise leave the board open while the box of the
    // search is still there.
    isMatching = on;
    if (on) return;
    OnClickClose();
    const LobbyManager* lobby = LobbyManager::Singleton();
    if (lobby && lobby->curPanel != lobby->mainPanel) Entrance::Show(object, false);  // its place is there
}

// News ---------------------------------------------------------------------------------------------------------------

/// Whether it is time to ask again; then that time is now. More often while one looks at it.
bool UILobbyChattingPopup::IsDue(float& asked, float often, float seldom, WebServerRequest::Code command) {
    const float now = engine::Clock::TickTime();
    // `asked` moves only when the answer is yes, so a question held back by one on its way is
    // tried again in the next frame. With 10 and 20 seconds, a board that last asked 12 seconds
    // ago is due when slid out, but not when only its handles show.
    if (now - asked <= (isOpen ? often : seldom) || Web().IsOnItsWay(command)) return false;
    asked = now;
    return true;
}

void UILobbyChattingPopup::Frame() {
    UILobbyPopup::Frame();
    const LobbyManager* lobby = LobbyManager::Singleton();
    // A board that is slid out goes on asking above any panel; with only its handles showing, it
    // asks only while the main panel is open.
    const bool isLobbyHidden = !lobby || (!isOpen && lobby->mainPanel && !lobby->mainPanel->IsOpen());
    if (MessageBox::IsLock() || isLobbyHidden) return;
    isChatView ? UpdateChannel() : UpdateFriend();
}

void UILobbyChattingPopup::Redraw() {
    FriendInfo& friends = *MyInfo::Singleton()->Friends;
    const size_t waiting = friends.inviteList.size() + friends.OpenCalls().size();
    // The label's parent is hidden, so the whole badge goes when neither requests nor calls are
    // waiting.
    if (friendBand) friendBand->object->Parent()->SetVisible(waiting > 0);
    SetText(friendBand, ToText(waiting));
    SetText(titleLabel, Local(isChatView ? "Chatting" : "Friend"));
    // Until a channel has been entered, the name of channel 0 stands in for it.
    SetText(channelTab, NameOfChannel(lastChat < 0 ? 0 : ChattingState::Singleton()->channel));
    if (inputChat) inputChat->hint = Local("ChatInput");
    if (inputFind) inputFind->hint = Local("FriendInput");
    if (!isChatView) InitFriend();
}

// The chat -----------------------------------------------------------------------------------------------------------

void UILobbyChattingPopup::UpdateChannel() {
    const bool isIn = lastChat >= 0;
    // OnClickChannel has set lastChat to -1 too; entering now would cross the change that is still
    // on its way.
    if (!isIn && Web().IsOnItsWay(WebServerRequest::user_channel_change)) return;
    if (!IsDue(updatedTime, 10, 20, isIn ? WebServerRequest::chat_list : WebServerRequest::chat_enter)) return;
    Quietly(isIn ? Web().ChattingList(lastChat) : Web().ChattingEnter());
}

void UILobbyChattingPopup::SetChannel(int channel, int idx) {
    constexpr float longAgo = -1000;  // the lines are wanted at once
    ChattingState::Singleton()->channel = channel;
    // At least 0, because a negative number would mean that no channel has been entered.
    lastChat = std::max(idx, 0);
    SetText(channelTab, NameOfChannel(channel));
    // Channel 2 is welcomed with "ChatENG"; channels beyond the tongues share "Chat1".
    const std::string welcome = std::string("Chat") + (HasTongue(channel) ? Tongues[channel] : "1");
    AddMessage(engine::Format(Local(welcome), NameOfChannel(channel)));
    updatedTime = longAgo;
}

void UILobbyChattingPopup::OnClickChannel() {
    constexpr int16_t first = 1, last = ChatRules::LastChannel;
    if (!inputChannel) return;
    const bool isShown = inputChannel->object->Visible();
    // The first press brings up the field for the number, the second hides it and takes what was
    // typed.
    inputChannel->object->SetVisible(!isShown);
    if (!isShown) return inputChannel->Select(true);
    int16_t channel = first;
    engine::ReadInt(inputChannel->Text(), channel);
    // Typing 0 leads to channel 1, and a number that is too high to the last channel.
    channel = std::clamp(channel, first, last);
    inputChannel->SetQuiet(ToText(channel));
    if (channel == Web().chatChannel) return;
    // Stops sending and asking for lines until SetChannel reports the new channel. It stays
    // untouched above when the channel is the same, as no change would follow.
    lastChat = -1;
    Web().ChannelChange(channel);
}

void UILobbyChattingPopup::OnClickSend() {
    if (lastChat < 0 || !inputChat || inputChat->Text().empty()) return;
    const std::string text = inputChat->Text();
    inputChat->Set("");
    // This word opens the coupons and is never sent as a line.
    if (text == "#coupon") {
        if (auto* coupons = LobbyManager::GetCouponPopup()) coupons->Open();
        return;
    }
    inputChat->Select(true);  // for the next line
    // Silence is told on the player's own board alone; nothing goes to the server.
    if (const std::string silence = Silence(); !silence.empty()) return AddMessage(silence);
    if (const std::string decent = ZKUtility::ChatFilter(text); !decent.empty()) LobbyManager::Run(Say(decent));
}

/// Whoever writes too much, or has just been silenced, hears it.
engine::Task UILobbyChattingPopup::Say(std::string text) {
    // The coroutine has its own copy of the text, since the caller's string is gone before the
    // answer comes.
    const int result = co_await Quietly(Web().SendChatting(lastChat, text, false));
    if (result != WebServerRequest::Success) AddMessage(Local("refused"));
}

std::string UILobbyChattingPopup::Silence() {
    const engine::Date end = MyInfo::Singleton()->chatBlock;
    return end > engine::Date::Now() ? engine::Format(Local("msg50"), end.ToText()) : "";
}

void UILobbyChattingPopup::SendBroadcast(uint32_t champ, int level) {
    const std::string name = engine::PlainText(MyInfo::Singleton()->user->nickname);
    const std::string text =
        engine::Format(Local("ChatBroadcast" + ToText(level)), name, ZKHeroDataDefine::HeroName(champ));
    Quietly(Web().SendChatting(lastChat, text, true));
}

/// Lines that were there before make room for the new ones, which all stay. They begin at `old`.
static void MakeRoom(std::string& text, size_t old) {
    constexpr int most = 2000;  // characters
    size_t gone = 0;
    // Whole lines go from the front until at most 2000 characters are left or the old ones are
    // used up. The text must have a line break at `old`, or the search could find none and begin
    // again at 0. With "aa\nbb\ncc" and old = 5, `gone` can go to 3 and then to 6, and "cc" stays.
    while (gone < old && engine::CharCount(std::string_view(text).substr(gone)) > most)
        gone = text.find('\n', gone) + 1;
    text.erase(0, gone);
}

void UILobbyChattingPopup::UpdateChat(const engine::Json& rows) {
    if (!chatList || !rows.IsList()) return;
    // A reference, so the lines are added to the label's own text.
    std::string& text = chatList->text;
    const size_t old = text.size();
    const int before = lastChat;
    for (const engine::Json& row : rows.Elements()) {
        const int idx = GetIntValue(row, "idx");
        // Answers may overlap: with lastChat at 40, rows 39, 40 and 41 add only the last. This
        // counts on rows in rising order, as a lower one after a higher one is skipped.
        if (idx <= lastChat) continue;
        lastChat = idx;
        const uint32_t author = GetUintValue(row, "usn");
        const std::string said = GetStringValue(row, "msg");
        text += '\n';
        // A system line is added as it came, while a player's name and words go through PlainText
        // before they are set between the colour marks.
        if (author == ChatRules::System)
            text += said;
        else
            text +=
                engine::Format("{0}{1} : {2}[-]", author == MyInfo::Singleton()->user->usn ? "[FFAE00]" : "[E2E2E2]",
                               engine::PlainText(GetStringValue(row, "nickname")), engine::PlainText(said));
    }
    if (lastChat == before) return;  // nobody is torn from older lines
    MakeRoom(text, old);
    ScrollToLast();
}

void UILobbyChattingPopup::AddMessage(const std::string& msg) {
    if (!chatList) return;
    chatList->text += (chatList->text.empty() ? "" : "\n") + msg;
    ScrollToLast();
}

void UILobbyChattingPopup::ScrollToLast() {
    // The label takes the size of its new text first, so that the end is sought in the grown list.
    // Callers have made sure that chatList is there.
    chatList->TakeNaturalSize();
    ScrollToEnd(chatView, chatStart);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChattingPopup() {
    using Popup = UILobbyChattingPopup;
    engine::Describe<Popup>("UILobbyChattingPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickChatting, &Popup::OnClickFriend, &Popup::OnClickChannel, &Popup::OnClickSend,
                    &Popup::OnChangeFriendTab, &Popup::OnClickFind>();
}
