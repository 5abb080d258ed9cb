// What the match room shows.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "lobby/Fill.h"
#include "lobby/MatchRoom.h"
#include "lobby/champions/UILobbySkillInfo.h"
#include "lobby/modes/ChampPicker.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "tutorial/TutorialManager.h"
#include "ui/ScreenParts.h"

using engine::ToText;

// Finds the parts of the match room's screen and then draws the state of the game into them.
// Loaded has to run first, since it fills `slots` and the references that the other methods draw
// through. Redraw then sets which views are visible, and after that fills players, help text,
// champion list and info in turn, reading GameInfo, MyInfo and the fields of the room. Even slots
// are one side and odd slots the other, so `slot % 2` gives the side and `slot / 2` the row in it.
// Friends and chat lines have their own methods, outside Redraw.
void MatchRoom::Loaded() {
    RoomScreen::Enter();
    const engine::Object* room = FindPart(object, "Room");
    if (!room) return;
    for (int i = 0; i < RoomInfo::Slots; ++i) {
        engine::Object* place = FindPart(room, "Slot" + ToText(i));
        // A slot that the layout lacks is skipped and its entry keeps empty references, which is
        // why the drawing methods test portrait, icon and state before they use them.
        if (!place) continue;
        slots[static_cast<size_t>(i)] = {.place = place,
                                         .select = FindPart(place, "Select"),
                                         .kick = FindPart(place, "Kick"),
                                         .move = FindPart(place, "Move"),
                                         .portrait = FindPart<engine::Picture>(place, "Portrait"),
                                         .name = FindPart<engine::Label>(place, "Name"),
                                         .icon = FindPart<engine::Sprite>(place, "Icon"),
                                         .state = FindPart<engine::Sprite>(place, "State")};
        // Ties one button of the slot to a method that takes a slot number. `i` is captured by
        // value, so each handler keeps its own slot after the loop has moved on.
        const auto call = [this, i](engine::Button* button, void (MatchRoom::*operation)(int)) {
            if (button) button->click.Add(this, [this, i, operation](engine::Button*) { (this->*operation)(i); });
        };
        call(place->Get<engine::Button>(), &MatchRoom::OnClickSlot);
        call(FindPart<engine::Button>(place, "Kick"), &MatchRoom::OnClickKick);
        call(FindPart<engine::Button>(place, "Move"), &MatchRoom::OnClickMove);
    }
    champions = FindPart(room, "Champions");
    champTable = FindPart(room, "Champions/List");
    info = FindPart(room, "Info");
    chat = FindPart(room, "Chat");
    chatLines = FindPart(room, "Chat/Scroll/Lines");
    chatInput = FindPart<engine::InputField>(room, "Chat/Input");
    friends = FindPart(room, "Friends");
    friendTable = FindPart(room, "Friends/View/List");
    timer = FindPart(room, "Timer");
    timerFill = FindPart<engine::Sprite>(room, "Timer/Fill");
    timerLabel = FindPart<engine::Label>(room, "Timer/Label");
    help = FindPart(room, "Help");
    helpLabel = FindPart<engine::Label>(room, "Help/Label");
    exit = FindPart(room, "Exit");
    invite = FindPart(room, "Invite");
    rule = FindPart(room, "Rule");
    ruleLabel = FindPart<engine::Label>(room, "Rule/Label");
    ready = FindPart<engine::Button>(room, "Ready");
    readyLabel = FindPart<engine::Label>(room, "Ready/Label");
    title = FindPart<engine::Label>(room, "Title");
    if (chatInput) chatInput->hint = ZKLocalization::getString("ChatInput");
    // The place of the lines before anything has scrolled; AddLine hands it to ScrollToEnd.
    if (chatLines) chatTop = chatLines->LocalPosition();
}

void MatchRoom::Redraw() {
    const GameInfo& game = *GameInfo::Singleton();
    // Comes before all drawing, because sides, the owner's buttons and the title are derived from
    // `myslot`, and a member may have been moved since the last call.
    if (!IsSolo() && game.room) myslot = game.room->GetUserSlot(MyInfo::Singleton()->user->usn);
    // Has to run before ShowRoom: it switches `ready` off in every state but ChampSelect and hides
    // `rule`, and ShowRoom then turns them on again where arranging allows it. In the other order
    // the owner could never press ready while arranging.
    ShowViews();
    IsSolo() ? ShowComputers() : ShowRoom();
    ShowHelp();
    ShowChamps();
    ShowInfo();
}

/// What belongs to arranging a room, and what to choosing champions.
void MatchRoom::ShowViews() {
    const bool isArranging = IsArranging(), isMatching = state == State::Matching;
    ShowPart(champions, !isArranging);
    ShowPart(timer, !isArranging && !IsSolo());
    ShowPart(chat, isArranging && !isFriendView);
    ShowPart(friends, isArranging && isFriendView);
    ShowPart(exit, (state == State::TeamSelect || IsSolo()) && !TutorialManager::isPlayTutorial());
    ShowPart(invite, state == State::TeamSelect);
    // Hidden by default; ShowArranging shows it when the members form two sides.
    ShowPart(rule, false);
    SetText(title, ZKLocalization::getString(!isArranging ? "room_choose" : myslot > 0 ? "room_guest" : "room_title"));
    SetText(readyLabel, ZKLocalization::getString(isMatching ? "Match20" : "Match7"));
    // Alone, the choice is kept in `champs[0]`. With others it takes both the local choice and a
    // hero entered for the own user.
    const bool hasChamp =
        IsSolo() ? GameInfo::Singleton()->champs[0] != 0 : selectChamp && MyInfo::Singleton()->user->hero;
    // Once the state is Ready the button is off, so a choice is not confirmed twice.
    if (ready) ready->usable = state == State::ChampSelect && hasChamp;
}

void MatchRoom::ShowHelp() {
    const bool isMatching = state == State::Matching, isPvE = GameInfo::Singleton()->mode == GameInfo::Mode::PvE;
    const auto& room = GameInfo::Singleton()->room;
    const bool isAlone = state == State::TeamSelect && room && room->userCount() < 2;
    // The first case that holds wins, so moving a member hides the hint for the friend list. With
    // no case left the text is null, and the whole help part is hidden.
    const char* text = moveUser       ? "Match18"
                       : isFriendView ? "Match19"
                       : isAlone      ? "room_alone"
                       : !isMatching  ? nullptr
                       : isPvE        ? "room_third"
                                      : "Match17";
    ShowPart(help, text);
    if (text) SetText(helpLabel, ZKLocalization::getString(text));
    // Follows the state alone, whichever text was picked above.
    if (help) ShowPart(FindPart(help, "Matching"), isMatching);
}

// Players ------------------------------------------------------------------------------------------------------------

void MatchRoom::ShowChampion(int slot, uint32_t champ, int skin) {
    constexpr float width = 0.292f, height = 0.2875f;  // of the illustration
    const Slot& place = slots[static_cast<size_t>(slot)];
    if (!place.portrait) return;
    // Champion 0 stands for no choice: the portrait is hidden and no illustration is looked up.
    place.portrait->object->SetVisible(champ != 0);
    if (champ == 0) return;
    place.portrait->texture = ZKHeroDataDefine::HeroIllust(champ, skin);
    // Only the corner of the cut comes from the skin's data, the size being the same for all.
    // Without data for the skin the portrait keeps the part it had before.
    if (const auto data = ChampSkinManager::Singleton()->GetSkinData(champ, skin))
        place.portrait->part = {data->illustPos.x, data->illustPos.y, width, height};
}

void MatchRoom::ShowComputer(int slot, uint32_t champ, int skin) {
    const Slot& place = slots[static_cast<size_t>(slot)];
    ShowChampion(slot, champ, skin);
    // A computer without a champion yet is plain "AI" with the unknown-user sprite; with one, the
    // champion's name goes in front and the sprite is hidden.
    SetText(place.name, champ ? ZKHeroDataDefine::HeroName(champ) + " AI" : "AI");
    if (place.icon) place.icon->sprite = "AI";
    if (place.state) {
        place.state->sprite = "ui_icon_unknownuser";
        ShowPart(place.state->object, champ == 0);
    }
}

void MatchRoom::ShowComputers() {
    const GameInfo& game = *GameInfo::Singleton();
    const UserInfo& me = *MyInfo::Singleton()->user;
    for (int i = 0; i < RoomInfo::Slots; ++i) {
        const Slot& place = slots[static_cast<size_t>(i)];
        // Slots alternate between the sides, so two neighbours share a row: slot 4 shows
        // `champs[2]` and slot 5 shows `enemy[2]`.
        const auto row = static_cast<size_t>(i / 2);
        // `players()` counts one side. With 2 players the rows 0 and 1 are visible, which are the
        // slots 0 to 3.
        ShowPart(place.place, i / 2 < game.players());
        if (i % 2)
            ShowComputer(i, game.enemy[row]);
        else
            ShowComputer(i, game.champs[row], game.skins[row]);
        ShowPart(place.select, i == 0 && state == State::ChampSelect);
    }
    // The loop has labelled slot 0 as a computer too, so the player's own name and icon must be
    // written after it.
    SetForeignText(slots[0].name, me.nickname);
    if (slots[0].icon) slots[0].icon->sprite = ToText(me.icon);
}

void MatchRoom::ShowRoom() {
    const GameInfo& game = *GameInfo::Singleton();
    if (!game.room) return;
    for (int i = 0; i < RoomInfo::Slots; ++i) {
        const Slot& place = slots[static_cast<size_t>(i)];
        const auto user = game.room->GetUser(i);
        // Slot 0 is the owner himself, who can neither kick nor move himself.
        const bool isOwners = state == State::TeamSelect && myslot == 0 && i > 0;
        // Computers fill only the free odd slots of a PvE game, up to its number of players, and
        // only once the arranging is over.
        const bool isComputer =
            !user && game.mode == GameInfo::Mode::PvE && i % 2 && i / 2 < game.players() && !IsArranging();
        // While arranging, empty places stay visible too, so that they can be the target of a
        // move.
        ShowPart(place.place, user || isComputer || IsArranging());
        // During a move each slot but the owner's offers Select, and the kick and move buttons
        // give way to it.
        ShowPart(place.select, isOwners && moveUser);
        ShowPart(place.kick, isOwners && user && !moveUser);
        ShowPart(place.move, isOwners && user && !moveUser && game.mode != GameInfo::Mode::PvE);
        if (user)
            ShowMember(i, *user);
        else if (isComputer)
            ShowComputer(i, game.enemy[static_cast<size_t>(i / 2)]);
        else
            ShowEmpty(i);
    }
    if (state == State::TeamSelect) ShowArranging();
    // ShowViews has switched the button off for this state; while matching, only the owner gets it
    // back.
    if (state == State::Matching && ready) ready->usable = myslot == 0;
}

void MatchRoom::ShowMember(int slot, const UserInfo& user) {
    const Slot& place = slots[static_cast<size_t>(slot)];
    // Before the own slot is known, `myslot` is -1 and `-1 % 2` is -1 in C++, which equals neither
    // 0 nor 1, so nobody counts as the own side.
    const bool isOwnSide = slot % 2 == myslot % 2;
    const bool isFriend = GameInfo::Singleton()->mode == GameInfo::Mode::Custom;  // they have met before
    const bool isKnown = isOwnSide || isFriend || IsArranging();
    const bool isReady = user.state == UserInfo::Ready;
    // The opponents' choice is treated as none, so their champions stay hidden from the player.
    const uint32_t champ = isOwnSide && !IsArranging() ? user.hero : 0;
    ShowChampion(slot, champ, user.skin);
    // Opponents found by matching get a number in place of their name: for a player in slot 2, the
    // member in slot 3 is "Player2", from 3 / 2 + 1.
    SetForeignText(place.name, isKnown ? user.nickname : "Player" + ToText(slot / 2 + 1));
    if (place.icon) place.icon->sprite = ToText(user.icon);
    if (!place.state) return;
    // The sprite covers the place where no champion is shown, and marks readiness even beside a
    // portrait.
    ShowPart(place.state->object, champ == 0 || isReady);
    place.state->sprite = !isReady   ? "ui_icon_unknownuser"
                          : slot % 2 ? "ui_icon_unknownuser_ready_red"
                                     : "ui_icon_unknownuser_ready_blue";
}

void MatchRoom::ShowEmpty(int slot) {
    const Slot& place = slots[static_cast<size_t>(slot)];
    // The slot's widgets are reused from one redraw to the next, so whatever the last member or
    // computer left has to be cleared.
    ShowChampion(slot, 0, 0);
    SetText(place.name, "");
    if (place.icon) place.icon->sprite = "";
    if (place.state) ShowPart(place.state->object, false);
}

/// What the owner can do with the room as it is.
void MatchRoom::ShowArranging() {
    const GameInfo& game = *GameInfo::Singleton();
    // The room is used without a test here, because ShowRoom, the caller, has already returned if
    // there is none.
    const int members = game.room->userCount();
    const bool isPvE = game.mode == GameInfo::Mode::PvE;
    // Somebody on the red side means that the members play against each other, which changes the
    // label of `ready` and offers the rule.
    const bool hasOpponents = !isPvE && game.room->TeamListLength(GameInfo::Red) > 0;
    // The owner can go on only with at least one other member and with no move pending.
    if (ready) ready->usable = myslot == 0 && members > 1 && !moveUser;
    SetText(readyLabel, ZKLocalization::getString(isPvE ? "Match27" : hasOpponents ? "Match6" : "Match5"));
    ShowPart(rule, hasOpponents && myslot == 0);
    SetText(ruleLabel, ZKLocalization::getString(isRank ? "room_ranked" : "RankNormal"));
}

// Champions ----------------------------------------------------------------------------------------------------------

void MatchRoom::MakeChamps() {
    FillRows(champTable, "Lobby/ChampSlot", ZKGlobalData::Singleton()->GetChampSort(),
             [](engine::Object* slot, uint32_t id) {
                 const bool isOwned = ChampPicker::IsOwned(id);
                 // The name carries the champion's id: ShowChamps reads it back from there, so it
                 // must stay a plain number.
                 slot->name = ToText(id);
                 ChampPicker::ShowOwn(slot, id);
                 // Champions not owned stay in the list, but grey and without level and grade.
                 if (auto* portrait = FindPart<engine::Picture>(slot, "Portrait")) portrait->grey = !isOwned;
                 ShowPart(FindPart(slot, "level"), isOwned);
                 ShowPart(FindPart(slot, "grade"), isOwned);
             });
}

/// Whether somebody of the own side has that champion.
uint32_t MatchRoom::TeamMate(uint32_t champ, bool& isOwn) const {
    const GameInfo& game = *GameInfo::Singleton();
    // Alone, only the player's own choice counts; champions of the computers on his side do not
    // block any.
    isOwn = IsSolo() && game.champs[0] == champ;
    // Without an own slot the loop would start at -1 and ask the room for a slot that does not
    // exist.
    if (IsSolo() || !game.room || myslot < 0) return isOwn;
    // Steps through one side only: with `myslot` 3 it starts at 1 and goes on to 3, 5 and so on.
    // The same champion on the other side is no obstacle.
    for (int slot = myslot % 2; slot < RoomInfo::Slots; slot += 2) {
        const auto user = game.room->GetUser(slot);
        if (!user || user->hero != champ) continue;
        isOwn = slot == myslot;
        return true;
    }
    return false;
}

void MatchRoom::ShowChamps() {
    if (!champTable) return;
    for (engine::Object* slot : champTable->Children()) {
        const auto id = static_cast<uint32_t>(std::atoi(slot->name.c_str()));
        bool isOwn = false;
        const bool isTaken = TeamMate(id, isOwn);
        if (auto* check = FindPart<engine::Sprite>(slot, "check")) {
            check->sprite = isOwn ? "icon_check_green" : "icon_check_red";
            ShowPart(check->object, isTaken);
        }
        // The player's own choice counts as taken as well, so tapping it again does nothing.
        if (auto* button = slot->Get<engine::Button>()) button->usable = !isTaken;
    }
}

void MatchRoom::ShowInfo() {
    const auto champ = MyInfo::Singleton()->getChamp(shownChamp);
    const bool isChoosing = state == State::ChampSelect || state == State::Ready;
    ShowPart(info, champ && isChoosing);
    if (!champ || !info) return;
    // Grade 0 means not owned; the champion's info is still shown, but without a level or stars.
    const bool isOwned = champ->grade > 0;
    SetText(FindPart<engine::Label>(info, "Name"), champ->name());
    SetText(FindPart<engine::Label>(info, "Level"),
            isOwned ? "Lv." + ToText(champ->level) : ZKLocalization::getString("[F6735E]미보유"));
    for (int i = 0; i < 5; ++i) {
        // Stars are numbered from 1 and skills from 0. A grade of 3 shows "Stars/1" to "Stars/3",
        // as `i` is below 3 for 0, 1 and 2.
        ShowPart(FindPart(info, "Stars/" + ToText(i + 1)), i < champ->grade);
        if (auto* icon = FindPart<UILobbySkillInfo>(info, "Skill" + ToText(i)))
            icon->SetSkill(champ->id, static_cast<uint32_t>(i));
    }
}

// Friends and chat ---------------------------------------------------------------------------------------------------

void MatchRoom::ShowFriends() {
    constexpr int levelOfMatches = 10;
    const MyInfo& me = *MyInfo::Singleton();
    std::vector<std::shared_ptr<Friend>> near;
    if (me.Friends)
        for (const auto& [usn, each] : me.Friends->friendlist)
            if (each->level >= levelOfMatches && each->server == me.gameServer &&
                ToText(each->bundle) == ZKBuildOptionDefine::bundle)
                near.push_back(each);
    // Lowest level first; friends of equal level keep the order in which the loop above met them.
    std::ranges::stable_sort(near, {}, [](const auto& each) { return each->level; });
    constexpr float width = 480;
    FillRows(friendTable, UILobbyFriendSlot::Row, near,
             [this](engine::Object* row, const std::shared_ptr<Friend>& each) {
                 row->Get<engine::Widget>()->size.x = width;
                 auto* slot = row->Get<UILobbyFriendSlot>();
                 slot->Init(each, UILobbyFriendSlot::SendInvite);
                 slot->SetCallback([this](const auto& called, int) { SendInvite(called->usn, called->nickname); });
             });
}

/// A friend can be invited again once the last call is old, or he has been here and left.
void MatchRoom::FollowInvited() {
    if (!friendTable || !GameInfo::Singleton()->room) return;
    for (auto* row : friendTable->GetAllBelow<UILobbyFriendSlot>()) {
        const uint32_t usn = row->Usn();
        const bool isHere = GameInfo::Singleton()->room->FindUser(usn) != nullptr;
        const auto call = invited.find(usn);
        // `second` is the last tick of the call: with 120 it still holds at 120 and is over just
        // after. A friend who has arrived ends it at once, so he can be called again as soon as he
        // leaves.
        const bool isOver = call != invited.end() && (isHere || call->second < engine::Clock::TickTime());
        if (isOver) invited.erase(call);
        // Looked up again after the erasing, so the button is free in the same pass in which the
        // call ran out.
        if (row->rightButton) row->rightButton->usable = !isHere && !invited.contains(usn);
        // A refusal is shown only as long as its call lasts, then the text is emptied.
        const bool hasDeclined = invited.contains(usn) && MyInfo::Singleton()->Friends->declined.contains(usn);
        row->Say(hasDeclined ? ZKLocalization::getString("FriendDeclined") : "");
    }
}

void MatchRoom::AddLine(const std::string& text, engine::Color color) {
    constexpr size_t most = 100;
    // Makes room before adding, so the chat never holds more than 100 lines; the oldest goes
    // first.
    if (lines.size() == most) lines.erase(lines.begin());
    lines.push_back({text, color});
    FillRows(chatLines, "Lobby/ChatLine", lines, [](engine::Object* row, const Line& line) {
        auto* label = row->Get<engine::Label>();
        SetForeignText(label, line.text);
        label->color = line.color;
        // Needs the text set above, since the size is taken from it.
        label->TakeNaturalSize();
    });
    // Scrolls only after the rows are filled, so that the end includes the new line.
    if (chatLines) ScrollToEnd(chatLines->Get<engine::ScrollList>(), chatTop);
}
