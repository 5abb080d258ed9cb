#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/RoomInfo.h"
#include "lobby/UILobbyPanel.h"
#include "net/RoomScreen.h"

/// The last screen before a match against the computer or with others: who plays where, and with which champion.
class MatchRoom : public LobbyScreen, public RoomScreen {
public:
    enum class State {
        TeamSelect,  // a room of friends is being arranged
        Matching,    // it looks for opponents
        ChampSelect,
        Ready,
        Exit,  // the time to choose has run out
    };

    static MatchRoom* Singleton() { return dynamic_cast<MatchRoom*>(RoomScreen::Current()); }

    void Loaded() override;
    void FirstFrame() override;
    void Frame() override;

    void OnReady();
    void OnExit();
    void OnClickBack();
    void OnClickSend();
    void OnClickInvite();
    void OnClickRule();
    void OnClickChamp(engine::Button* button);
    void OnClickSlot(int slot);
    void OnClickKick(int slot);
    void OnClickMove(int slot);

    // What members and the game server tell.
    void UpdateChat(int slot, const std::string& text) override;
    void AddMessage(const std::string& text) override;
    void HasLeft(const std::string& nickname) override;
    void Matching(bool on) override;
    void Countdown() override;
    void StartMatch(std::shared_ptr<engine::Reply<int>> answer) override;
    void KickOut(int slot) override;
    void DestroyRoom() override;

    State state = State::ChampSelect;
    uint32_t selectChamp = 0;  // 0: none
    int myslot = -1;           // 0 owns the room
    int moveUser = 0;          // the slot whose member is being moved; 0: none
    bool isRank = false;       // the owner's rule for a match among the members

private:
    struct Slot {
        engine::Ref<engine::Object> place, select, kick, move;
        engine::Ref<engine::Picture> portrait;
        engine::Ref<engine::Label> name;
        engine::Ref<engine::Sprite> icon, state;
    };
    struct Line {
        std::string text;
        engine::Color color;
    };

    // The screen.
    void Redraw() override;
    void MakeChamps();
    void ShowComputers();
    void ShowRoom();
    void ShowMember(int slot, const UserInfo& user);
    void ShowEmpty(int slot);
    void ShowHelp();
    void ShowArranging();
    void ShowChamps();
    void ShowInfo();
    void ShowChampion(int slot, uint32_t champ, int skin);
    void ShowComputer(int slot, uint32_t champ, int skin = 0);
    void ShowViews();
    void ShowFriends();
    void FollowInvited();
    void AddLine(const std::string& text, engine::Color color);
    uint32_t TeamMate(uint32_t champ, bool& isOwn) const;

    // The way into the match.
    bool IsSolo() const;
    bool IsArranging() const { return state == State::TeamSelect || state == State::Matching; }
    void Choose(uint32_t champ);
    void Forget();  // the choice
    void PickAny();
    void DrawComputers(uint32_t* first, int count, std::vector<bool> taken);
    void StepTimer();
    void FollowGameServer();
    void EndQuestion();
    engine::Task EnterMatch(std::shared_ptr<engine::Reply<int>> answer);
    void StartSolo();
    void StartOnline();
    void StartRoom();

    engine::Task Kick(int slot);
    engine::Task AskForFriends();
    void SendInvite(uint32_t usn, const std::string& nickname);
    engine::Task Call(uint32_t usn, std::string nickname);
    engine::Task HearAnswers();
    void MoveUserSlot(int slot);
    engine::Task AskToLeave(const char* question);
    engine::Task TellAndLeave(const char* text);
    void Exit();

    engine::TaskHandle joining;            // a game that was found: the player is asked
    std::shared_ptr<const void> starting;  // a `MessageBox::Hold` from "ready" on
    float endTime = 0;                     // of the engine's ticks: when everybody has to have chosen
    uint32_t shownChamp = 0;               // tapped last, perhaps not owned
    bool isFriendView = false;
    std::map<uint32_t, float> invited;  // friends, and up to which of the engine's ticks they can follow
    std::array<Slot, RoomInfo::Slots> slots;
    std::vector<Line> lines;  // the chat
    engine::Ref<engine::Object> champions, info, chat, friends, timer, help, exit, invite, rule;
    engine::Ref<engine::Object> champTable, chatLines, friendTable;
    engine::Ref<engine::Button> ready;
    engine::Ref<engine::Label> title, readyLabel, ruleLabel, timerLabel, helpLabel;
    engine::Ref<engine::Sprite> timerFill;
    engine::Ref<engine::InputField> chatInput;
    engine::Vector3 chatTop;
};

void RegisterMatchRoom();
