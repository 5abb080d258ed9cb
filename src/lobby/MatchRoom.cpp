/*
 * Runs the room before a match, from choosing sides and champions to loading the match. state
 * decides what buttons and events may do: a custom room begins in TeamSelect, may search in
 * Matching and reaches ChampSelect by the server's Countdown, while other rooms begin in
 * ChampSelect; Ready follows. Online, Frame steps the timer and polls the server's events, and
 * slot 0 is the owner. Solo play leaves the game server out and writes its choices straight into
 * GameInfo. Both kinds lead to EnterMatch or to Exit.
 */
#include "lobby/MatchRoom.h"

#include <algorithm>
#include <set>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/modes/MatchingDialogue.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "match/ZKGameManager.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "net/game/Packets.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::ToText;
using Event = NetworkManager::GS_Event;
using Mode = GameInfo::Mode;

static constexpr float TimeToChoose = 30;  // seconds
static constexpr engine::Color LineOfGame{0.361f, 0.898f, 0.839f, 1};

static GameServerRequest& RoomServer() {
    return *NetworkManager::Singleton()->gameServer;
}
// Uses the room unchecked, so it is for online play only.
static RoomInfo& OnlineRoom() {
    return *GameInfo::Singleton()->room;
}

bool MatchRoom::IsSolo() const {
    return GameInfo::Singleton()->mode == Mode::NormalMatch;
}

void MatchRoom::FirstFrame() {
    GameInfo& game = *GameInfo::Singleton();
    state = game.isCustom ? State::TeamSelect : State::ChampSelect;
    if (IsSolo()) {
        // The opponents are drawn at once; team-mates wait until StartSolo, when the player's own
        // champion is known. The two sides are drawn separately, so a champion can stand on both.
        game.champs.fill(0);
        DrawComputers(game.enemy.data(), game.players(), {});
    }
    MakeChamps();
    ShowFriends();
    if (state == State::ChampSelect) {
        endTime = engine::Clock::TickTime() + TimeToChoose;
    } else {
        AddMessage(engine::Format(ZKLocalization::getString("Match24"), MyInfo::Singleton()->user->nickname));
        engine::Start(this, HearAnswers());
    }
    TutorialManager::StartAt(TutorialManager::MatchRoom);
    ZKSoundContainer::PlayBGM("BGM_Main");
}

void MatchRoom::Frame() {
    if (!IsSolo()) {
        StepTimer();
        FollowGameServer();
        FollowInvited();
    }
    if (engine::Input::Down(engine::Key::Escape)) OnClickBack();
    Web().TakeAnswer();
    LobbyScreen::Frame();
}

// Champions ----------------------------------------------------------------------------------------------------------

/// Champions for players of the computer, each another one.
void MatchRoom::DrawComputers(uint32_t* first, int count, std::vector<bool> taken) {
    const int last = ZKGlobalData::Singleton()->maxChamp;
    // taken is indexed by champion number from 1 to last, hence one place more. At most last - 1
    // are drawn, which leaves room for one taken beforehand: with last 5 and 3 taken, four draws
    // use 1, 2, 4 and 5. Callers must not mark more, as the inner loop ends only when it finds a
    // free number.
    taken.resize(static_cast<size_t>(last) + 1);
    for (int i = 0; i < std::min(count, last - 1); ++i) {
        int champ;
        do
            champ = engine::Random::Range(1, last + 1);
        while (taken[static_cast<size_t>(champ)]);
        taken[static_cast<size_t>(champ)] = true;
        first[i] = static_cast<uint32_t>(champ);
    }
}

void MatchRoom::OnClickChamp(engine::Button* button) {
    Choose(static_cast<uint32_t>(std::atoi(button->object->name.c_str())));
}

void MatchRoom::Choose(uint32_t id) {
    if (state != State::ChampSelect) return;
    const auto champ = MyInfo::Singleton()->getChamp(id);
    if (!champ) return;
    // A champion the player doesn't own can be looked at but not chosen. Online only a request
    // goes out; on SelectFail, Forget takes the choice back. Solo play fills the first slot
    // itself.
    shownChamp = id;
    Refresh();
    if (champ->grade == 0) return;
    selectChamp = id;
    if (!IsSolo()) return RoomServer().SendChangeChamp(*champ);
    GameInfo& game = *GameInfo::Singleton();
    game.champs[0] = id;
    game.skins[0] = ChampSkinManager::Singleton()->GetSelectedSkin(id);
    game.icons[0] = MyInfo::Singleton()->user->icon;
    MyInfo::Singleton()->user->hero = id;
}

void MatchRoom::Forget() {
    selectChamp = shownChamp = 0;
    Refresh();
}

/// A player who hasn't chosen in time gets any champion of his that no team-mate has.
void MatchRoom::PickAny() {
    std::vector<uint32_t> free;
    for (const auto& champ : MyInfo::Singleton()->champs) {
        bool isOwn = false;
        if (champ && champ->grade > 0 && !TeamMate(champ->id, isOwn)) free.push_back(champ->id);
    }
    // Goes through Choose, so the server is asked as if he had tapped. With nobody free no request
    // goes out, and StepTimer tries again in the next frame.
    if (!free.empty()) Choose(free[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(free.size())))]);
}

// The way into the match ---------------------------------------------------------------------------------------------

void MatchRoom::StepTimer() {
    constexpr float grace = 10;  // seconds for those who are picked for
    if (state != State::ChampSelect && state != State::Ready) return;
    // Runs from 30 down past 0. At 12.7 the label reads 12, at 8.7 a red 8; below 0 a missing
    // champion is picked and the player made ready, and at -10 the room is given up.
    const float left = endTime - engine::Clock::TickTime();
    if (timerFill) timerFill->fill = std::max(0.0f, left / TimeToChoose);
    if (left >= 0) return SetText(timerLabel, engine::Format(left > 9 ? "{0}" : "[FF4646]{0}", static_cast<int>(left)));
    if (left <= -grace) {
        // In this state the timer no longer runs, so the disconnect is raised once.
        // FollowGameServer takes it from there and tells the player.
        state = State::Exit;
        return NetworkManager::Singleton()->setEvent(Event::Disconnect);
    }
    if (selectChamp == 0) PickAny();
    const auto me = OnlineRoom().GetUser(myslot);
    // The hero in the room's data counts, not the local choice, so this waits until the room knows
    // it. OnReady may be called every frame, because it does nothing once state is Ready.
    if (me && me->hero) OnReady();
}

void MatchRoom::FollowGameServer() {
    NetworkManager& network = *NetworkManager::Singleton();
    if (network.isEvent(Event::UpdateRoom)) Refresh();
    if (network.isEvent(Event::Disconnect)) {
        network.Disconnect();
        engine::Start(this, TellAndLeave("Match15"));
    }
    if (network.isEvent(Event::SelectFail)) Forget();
    if (network.isEvent(Event::MatchingConfirm)) joining = engine::Start(this, MatchingDialogue::AskToPlay(nullptr));
    if (network.isEvent(Event::ReMatching)) EndQuestion();
    if (network.isEvent(Event::Countdown)) {
        EndQuestion();
        Countdown();
    }
    if (network.isEvent(Event::MatchingFail)) {
        Matching(false);
        EndQuestion();
    }
}

/// An answer in the same moment is too late.
void MatchRoom::EndQuestion() {
    // Stopped before its box closes, so that the task can't take the closing for an answer.
    joining.Stop();
    MessageBox::Close();
}

void MatchRoom::StartMatch(WebServerRequest::Answer answer) {
    engine::Start(this, EnterMatch(answer));
}

engine::Task MatchRoom::EnterMatch(WebServerRequest::Answer answer) {
    const int result = co_await answer;
    starting = nullptr;
    if (result == WebServerRequest::Success) {
        RoomScreen::Leave();
        co_return engine::LoadScene("Loading");
    }
    // Online the state stays Ready, and StepTimer still ends the room ten seconds after the time
    // has run out.
    if (IsSolo()) state = State::ChampSelect;  // to try again
    Refresh();
    MessageBox::CreateRefusal(result);
}

void MatchRoom::OnReady() {
    // One button with three meanings: begin in a custom room, call off a search as its owner, or
    // confirm the champion. In other states, and for members during a search, it does nothing.
    if (state == State::TeamSelect) return StartRoom();
    if (state == State::Matching && myslot == 0) {
        RoomServer().SendGameMatching(false);
        return RoomServer().SendGameEvent(Msg_GameCustom::Cancel, 0);
    }
    if (state != State::ChampSelect || MyInfo::Singleton()->user->hero == 0) return;
    IsSolo() ? StartSolo() : StartOnline();
}

void MatchRoom::StartSolo() {
    GameInfo& game = *GameInfo::Singleton();
    if (game.champs[0] == 0) return;
    // Set before the request, so that a second tap doesn't start a second game. EnterMatch sets it
    // back on a refusal.
    state = State::Ready;
    std::vector<bool> taken(static_cast<size_t>(ZKGlobalData::Singleton()->maxChamp) + 1);
    taken[game.champs[0]] = true;
    DrawComputers(game.champs.data() + 1, game.players() - 1, taken);
    game.names[0] = MyInfo::Singleton()->user->nickname;
    // Slots 0 to 2 are the player's side and 3 to 5 the opponents, so i = 1 fills 1 and 4. Slot 0
    // keeps the player's own name and icon.
    for (size_t i = 0; i < 3; ++i) {  // the server may know better ones
        if (i > 0) game.names[i] = ZKHeroDataDefine::HeroName(game.champs[i]);
        game.names[i + 3] = ZKHeroDataDefine::HeroName(game.enemy[i]);
        if (i > 0) game.icons[i] = 0;  // the computer's
        game.icons[i + 3] = 0;
    }
    Refresh();
    StartMatch(Locked(Web().GameStart()));
}

void MatchRoom::StartOnline() {
    GameInfo& game = *GameInfo::Singleton();
    const auto me = OnlineRoom().GetUser(myslot);
    if (!me || me->hero == 0 || OnlineRoom().userCount() < 2) return;
    state = State::Ready;
    // Sides alternate by slot: 0, 2 and 4 are blue, 1, 3 and 5 red.
    game.team = myslot % 2 == 1 ? GameInfo::Red : GameInfo::Blue;
    Refresh();
    // Kept in a member because it has to last beyond this call; EnterMatch and TellAndLeave let it
    // go.
    starting = std::make_shared<MessageBox::Hold>(MessageBox::MB_LOCKHIDDEN);
    // The owner alone sends the head count, the others send 0. A custom match counts who is in the
    // room, PvE takes players() as it is, and the rest count both sides: with players() at 3, that
    // is 6.
    const int players = game.mode == Mode::Custom ? OnlineRoom().userCount()
                        : game.mode == Mode::PvE  ? game.players()
                                                  : 2 * game.players();
    RoomServer().SendGameReady(myslot == 0 ? players : 0);
}

// A room of friends --------------------------------------------------------------------------------------------------

/// The owner begins: a match among the members, or a search for opponents when they are all on one side.
void MatchRoom::StartRoom() {
    GameInfo& game = *GameInfo::Singleton();
    const int members = OnlineRoom().userCount();
    const bool isPvE = game.mode == Mode::PvE;
    if (myslot != 0 || moveUser || members < 2) return;
    // Three members on blue have nobody opposite and search for opponents; with one of them on red
    // they play each other. In PvE three start at once, while two search.
    if (isPvE ? members >= 3 : OnlineRoom().TeamListLength(GameInfo::Red) > 0) {
        RoomServer().SendRoomStart();
        return RoomServer().SendGameEvent(Msg_GameCustom::Countdown, !isPvE && isRank);
    }
    // The size of the search follows the number of members. Two members set it only on the Bridge
    // map; elsewhere match keeps the value it had.
    if (!isPvE && members == 3) game.match = GameInfo::Three;
    if (!isPvE && members == 2 && game.map == GameInfo::Bridge) game.match = GameInfo::Two;
    RoomServer().SendGameMatching(true);
    const auto wanted = static_cast<uint32_t>(RoomServer().roomInfo);
    std::vector<uint8_t> data;
    // Lowest byte first, whatever the machine's own order: 0x01020304 goes out as 04 03 02 01.
    for (int shift = 0; shift < 32; shift += 8)
        data.push_back(static_cast<uint8_t>(wanted >> shift));
    RoomServer().SendGameEvent(Msg_GameCustom::Matching, isPvE ? 0 : game.match, data);
}

void MatchRoom::Matching(bool on) {
    state = State::TeamSelect;  // in which lines of the game are written
    if (!on || GameInfo::Singleton()->mode != Mode::PvE)
        AddMessage(ZKLocalization::getString(on ? "Match22" : "Match23"));
    if (on) state = State::Matching;
    isFriendView = false;
    moveUser = 0;
    Refresh();
}

void MatchRoom::Countdown() {
    state = State::ChampSelect;
    endTime = engine::Clock::TickTime() + TimeToChoose;
    isFriendView = false;
    moveUser = 0;
    // Drops any earlier choice and redraws, so it comes after the fields above are set.
    Forget();
}

void MatchRoom::OnClickInvite() {
    isFriendView = !isFriendView;
    Refresh();
    if (isFriendView) engine::Start(this, AskForFriends());
}

/// Somebody may have become a friend since the room was made.
engine::Task MatchRoom::AskForFriends() {
    const int result = co_await Web().FriendList();
    if (result == WebServerRequest::Success) ShowFriends();
}

void MatchRoom::SendInvite(uint32_t usn, const std::string& nickname) {
    AddMessage(engine::Format(ZKLocalization::getString("Match21"), MyInfo::Singleton()->user->nickname, nickname));
    // Holds the moment when the call lapses. A new call to the same friend overwrites it, which
    // lets HearAnswers tell the two apart.
    invited[usn] = engine::Clock::TickTime() + static_cast<float>(GameInvite::Life.TotalSeconds());
    engine::Start(this, Call(usn, nickname));
}

/// The server doesn't pass every call on: he may be no friend any more, or has been called too often.
engine::Task MatchRoom::Call(uint32_t usn, std::string nickname) {
    const int result = co_await Web().FriendGameInvite(usn);
    if (result == WebServerRequest::Success) co_return;
    invited.erase(usn);
    // The room may have moved on while the answer was awaited.
    if (IsArranging()) AddLine(engine::Format(ZKLocalization::getString("room_declined"), nickname), LineOfGame);
}

/// Friends who don't come are named, once for each call.
engine::Task MatchRoom::HearAnswers() {
    // The same refusal can come back with every poll, so calls already named are remembered. A
    // friend called at 100 and again at 200 has two different end times and can be named once for
    // each.
    std::set<std::pair<uint32_t, float>> told;  // and up to when they could have followed
    for (;;) {
        co_await engine::WaitForSeconds{5};
        if (!IsArranging() || invited.empty()) continue;
        const int result = co_await Web().GameInviteAnswers(RoomServer().room);
        if (result != WebServerRequest::Success || !IsArranging()) continue;
        const FriendInfo& friends = *MyInfo::Singleton()->Friends;
        for (const uint32_t usn : friends.declined) {
            const auto call = invited.find(usn);
            const auto player = friends.friendlist.find(usn);
            // insert comes last, so a call is marked as told only when its line is really written.
            if (call == invited.end() || player == friends.friendlist.end() || !told.insert(*call).second) continue;
            AddLine(engine::Format(ZKLocalization::getString("room_declined"), player->second->nickname), LineOfGame);
        }
    }
}

void MatchRoom::OnClickRule() {
    isRank = !isRank;
    RoomServer().SendGameEvent(Msg_GameCustom::Rule, isRank);
    Refresh();
}

void MatchRoom::OnClickSlot(int slot) {
    if (!IsSolo()) return MoveUserSlot(slot);
    if (slot != 0 || state != State::ChampSelect) return;
    GameInfo::Singleton()->champs[0] = 0;
    Forget();
}

void MatchRoom::OnClickMove(int slot) {
    moveUser = slot;
    Refresh();
}

void MatchRoom::MoveUserSlot(int slot) {
    // 0 in moveUser means that nobody is being moved. That works because the owner's slot 0 takes
    // no part in moves.
    if (moveUser == 0 || slot == 0) return;
    const int from = std::exchange(moveUser, 0);
    Refresh();
    if (slot == from) return;
    // An empty slot is sent as -1: moving a player from 2 to a free 3 sends 2, his number, 3 and
    // -1.
    const auto number = [](int at) {
        const auto user = OnlineRoom().GetUser(at);
        return user ? static_cast<int>(user->usn) : -1;
    };
    RoomServer().SendChangeTeamPos(from, number(from), slot, number(slot));
}

void MatchRoom::OnClickKick(int slot) {
    engine::Start(this, Kick(slot));
}

engine::Task MatchRoom::Kick(int slot) {
    const auto user = OnlineRoom().GetUser(slot);
    if (!user) co_return;
    // Copied before the question, because the slot may hold somebody else by the time it is
    // answered.
    const uint32_t usn = user->usn;
    const std::string question = engine::Format(ZKLocalization::getString("Match9"), engine::PlainText(user->nickname));
    const int yes = co_await MessageBox::Ask("Match8", question, "", MessageBox::MB_YESNO);
    if (yes != 1) co_return;
    const auto still = OnlineRoom().GetUser(slot);  // he may have left, or moved
    if (still && still->usn == usn) RoomServer().SendGameEvent(Msg_GameCustom::Kick, slot);
}

void MatchRoom::KickOut(int slot) {
    const auto user = OnlineRoom().GetUser(slot);
    if (!user) return;
    if (user->usn != MyInfo::Singleton()->user->usn)
        return AddMessage(engine::Format(ZKLocalization::getString("Match11"), user->nickname));
    RoomServer().SendGameLeave();
    engine::Start(this, TellAndLeave("Match10"));
}

void MatchRoom::DestroyRoom() {
    const bool isOwner = myslot == 0;
    RoomServer().SendGameLeave();
    // The owner has already agreed in AskToLeave and goes at once; the others are told first.
    if (isOwner) return Exit();
    engine::Start(this, TellAndLeave("Match16"));
}

// Chat ---------------------------------------------------------------------------------------------------------------

void MatchRoom::OnClickSend() {
    if (!chatInput || chatInput->Text().empty()) return;
    // Both are fetched before the input is emptied. A silenced player gets the reason as a line in
    // his own room, and nothing is sent.
    const std::string text = ZKUtility::ChatFilter(chatInput->Text()), silence = UILobbyChattingPopup::Silence();
    chatInput->Set("");
    chatInput->Select(true);  // for the next line
    if (!silence.empty()) return AddMessage(silence);
    RoomServer().SendGameEvent(Msg_GameCustom::Chat, myslot, engine::ToUtf16(text));
}

void MatchRoom::UpdateChat(int slot, const std::string& text) {
    static constexpr engine::Color own{1, 0.682f, 0, 1}, others{0.886f, 0.886f, 0.886f, 1};
    const auto user = OnlineRoom().GetUser(slot);
    if (user) AddLine(user->nickname + " : " + text, slot == myslot ? own : others);
}

void MatchRoom::AddMessage(const std::string& text) {
    if (state == State::TeamSelect) AddLine(text, LineOfGame);
}

/// Friends may leave while the room looks for opponents, too: the search ends with it.
void MatchRoom::HasLeft(const std::string& nickname) {
    if (IsArranging()) AddLine(engine::Format(ZKLocalization::getString("room_left"), nickname), LineOfGame);
}

// Leaving ------------------------------------------------------------------------------------------------------------

void MatchRoom::OnClickBack() {
    // Works from the top down: a lock or box, the skills, a move half done, and only then the room
    // itself. The step that takes the key ends the handling.
    if (MessageBox::IsLock() || MessageBox::OnClickBack()) return;
    if (auto* skills = FindPart<UILobbyPopup>(object, "Skills"); skills && skills->OnClickBack()) return;
    if (TutorialManager::isPlayTutorial()) return;
    if (moveUser == 0) return OnExit();
    moveUser = 0;
    Refresh();
}

void MatchRoom::OnExit() {
    if (!IsSolo() && state == State::Matching)
        return MessageBox::Create("Notice", "Match25", "", MessageBox::MB_OK, nullptr);
    // Once the choice of champions has begun, an online player can't leave by this way; in solo
    // play he can at any time.
    if (!IsSolo() && state != State::TeamSelect) return;
    engine::Start(this, AskToLeave(state == State::TeamSelect && myslot == 0 ? "Match14" : "Match13"));
}

engine::Task MatchRoom::AskToLeave(const char* question) {
    const int yes = co_await MessageBox::Ask("Notice", question, "", MessageBox::MB_YESNO);
    if (yes != 1) co_return;
    if (!IsSolo() && myslot == 0) {
        constexpr float patience = 3;  // seconds, for the server to close the room; the line may be dead
        // Held only through the wait. If DestroyRoom is called in that time, it leaves the room by
        // itself; if three seconds pass, or the line is down, Exit below does it.
        const MessageBox::Hold lock;
        RoomServer().SendGameEvent(Msg_GameCustom::Destroy, 0);
        if (RoomServer().isConnect) co_await engine::WaitForSeconds{patience};
    } else if (!IsSolo()) {
        RoomServer().SendGameLeave();
    }
    Exit();
}

engine::Task MatchRoom::TellAndLeave(const char* text) {
    // Lets go of the hold from StartOnline, so that it doesn't stand in the way of the box the
    // player has to answer.
    starting = nullptr;
    co_await MessageBox::Ask("Notice", text, "", MessageBox::MB_OK);
    Exit();
}

void MatchRoom::Exit() {
    if (!IsSolo()) NetworkManager::Singleton()->Disconnect();
    RoomScreen::Leave();
    ZKGameManager::Singleton()->ReturnToLobby(false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMatchRoom() {
    using Room = MatchRoom;
    engine::Describe<Room>("MatchRoom")
        .Operations<&Room::OnReady, &Room::OnExit, &Room::OnClickSend, &Room::OnClickInvite, &Room::OnClickRule,
                    &Room::OnClickChamp>();
}
