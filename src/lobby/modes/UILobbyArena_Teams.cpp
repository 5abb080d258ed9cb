// The arena's board with the two teams, and past fights.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/GameInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Date.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/modes/ChampPicker.h"
#include "lobby/modes/UILobbyArena.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Label;
using engine::Object;
using engine::ToText;

// A place in a formation holds champion + SkinFactor * skin: champion 12 in skin 2 is 12 + 2 *
// SkinFactor. 0 is a free place. This works as long as champion numbers stay below SkinFactor.
static constexpr int SkinFactor = ArenaInfo::SkinFactor;

static ArenaInfo& Info() {
    return *MyInfo::Singleton()->arena;
}
// Gives 0 for a free place. It also serves the searches below as a projection, so that a champion
// is found whatever skin he wears.
static uint32_t ChampIn(int value) {
    return static_cast<uint32_t>(value % SkinFactor);
}

bool UILobbyArena::IsOpenSlot(int slot) {
    // Slot 1 is the lowest bit: a mask of 5 opens slots 1 and 3. The test for 0, "none chosen",
    // also keeps the shift from going negative.
    return slot > 0 && (Info().slot & (1 << (slot - 1)));
}

// Count and power are derived from the team and have to follow it. This is for a team replaced as
// a whole; the taps below adjust the count themselves and leave the power to ShowTeam.
void UILobbyArena::Recount(int row) {
    const auto& team = Info().formation[static_cast<size_t>(row)];
    Info().formationCount[static_cast<size_t>(row)] =
        static_cast<int>(std::ranges::count_if(team, [](int value) { return value > 0; }));
    Info().setPower(row);
}

/// The team that this device has kept, without champions that aren't the player's any more or would stand on a closed
/// place.
void UILobbyArena::LoadAttack() {
    Info().loadFomation();
    auto& team = Info().formation[ArenaInfo::Attack];
    for (size_t i = 0; i < team.size(); ++i) {
        const auto twice = [&](int other) { return ChampIn(other) == ChampIn(team[i]); };
        // Only the places before this one are searched, so the first of two stays. They are
        // already cleaned: a 7 on a closed place 1 has become 0 by then, and a second 7 on an open
        // place 4 is kept. Skins don't matter.
        const bool isNew = std::none_of(team.begin(), team.begin() + static_cast<long>(i), twice);
        if (!IsOpenSlot(static_cast<int>(i) + 1) || !isNew || !ChampPicker::IsOwned(ChampIn(team[i]))) team[i] = 0;
    }
    Recount(ArenaInfo::Attack);
}

// Ways in and out ----------------------------------------------------------------------------------------------------

void UILobbyArena::Look(Mode next) {
    // Refresh and Row() go by the mode, so it is set first. Row() gives the attack team for Versus
    // as well as for EditAttack.
    mode = next;
    // Editing starts with place 2 chosen; in Versus no place is marked.
    selectSlot = next == Versus ? 0 : 2;
    Refresh();
}

void UILobbyArena::Edit(Mode next) {
    // Look has to come first: Row() depends on the mode it sets, and the copy would otherwise be
    // of the other team. Taps change the team in ArenaInfo directly, so this copy is the only way
    // back.
    Look(next);
    tempformation = Info().formation[static_cast<size_t>(Row())];
}

void UILobbyArena::OnClickSetFormation() {
    Edit(EditDefence);
    Entrance::Show(formationPopup, true);
}

void UILobbyArena::OnClickSetAttack() {
    Edit(EditAttack);
}

void UILobbyArena::OpenBattlePopup() {
    Look(Versus);
    Entrance::Show(formationPopup, true);
}

void UILobbyArena::Restore() {
    // Goes by the current mode, so it has to run before the mode changes, while the copy still
    // belongs to that row.
    Info().formation[static_cast<size_t>(Row())] = tempformation;
    Recount(Row());
}

void UILobbyArena::OnClickClosePopup() {
    // In Versus nothing is being edited, and the copy may still be an old defence, which would
    // land in the attack team.
    if (mode != Versus) Restore();
    // The attack team is edited from the Versus board, so closing leads back there; the other two
    // modes close the board.
    if (mode == EditAttack) return Look(Versus);
    Entrance::Show(formationPopup, false);
    Refresh();
}

void UILobbyArena::OnClickSave() {
    if (mode != EditDefence) {
        // The attack team is kept without asking the server, and it may be empty: OnClickBattle
        // checks that later.
        Info().saveFomation();
        return Look(Versus);
    }
    if (Info().formationCount[ArenaInfo::Defence] == 0)
        return MessageBox::Create("Notice", "Arena20", "", MessageBox::MB_OK);
    // The board closes without waiting for the server. If saving fails, SaveDefence puts the old
    // team back.
    LobbyManager::Run(SaveDefence());
    Entrance::Show(formationPopup, false);
    Refresh();
}

engine::Task UILobbyArena::SaveDefence() {
    const int result = co_await Locked(Web().ArenaSetfomation());
    if (result == WebServerRequest::Success) co_return;
    // Restore picks the row by the mode, which may have changed during the wait.
    mode = EditDefence;
    Restore();  // others still meet the old one
    Refresh();
}

void UILobbyArena::OnClickBattle() {
    if (Info().formationCount[ArenaInfo::Attack] == 0)
        return MessageBox::Create("Notice", "Arena28", "", MessageBox::MB_OK);
    LobbyManager::Run(Fight());
}

engine::Task UILobbyArena::Fight() {
    const int result = co_await Locked(Web().ArenaStart());
    // A request that succeeds can still bring a refusal: a GameID that starts with '-' is a reason
    // and not a game. "-1" has its own message, the other negative ones share one.
    if (result != WebServerRequest::Success) co_return;
    const std::string& game = Web().GameID;
    if (!game.starts_with('-')) co_return GameStart();
    MessageBox::Create("Notice", game == "-1" ? "Arena29" : "Arena30", "", MessageBox::MB_OK);
}

void UILobbyArena::GameStart() {
    // Mode and team are set before the scene is loaded, so that it finds them in place.
    GameInfo::Singleton()->mode = GameInfo::Mode::Arena;
    GameInfo::Singleton()->team = GameInfo::Blue;
    engine::LoadScene("Arena");
}

// Places and champions -----------------------------------------------------------------------------------------------

void UILobbyArena::OnClickSlot(int slot) {
    if (mode == Versus) return;
    // A tap on a closed place is an offer to buy it.
    if (!IsOpenSlot(slot)) return LobbyManager::Run(BuySlot(slot));
    int& place = Info().formation[static_cast<size_t>(Row())][static_cast<size_t>(slot - 1)];
    int& count = Info().formationCount[static_cast<size_t>(Row())];
    // An occupied place is freed and stays chosen for the next champion. With a full team a free
    // place can't be chosen, so somebody has to leave first.
    if (place > 0) {
        place = 0;
        --count;
    } else if (count >= ArenaInfo::TeamSize) {
        return ChampPicker::TellFull();
    }
    selectSlot = slot;
    Refresh();
}

engine::Task UILobbyArena::BuySlot(int slot) {
    const int price = Prices::ArenaSlot;
    const int yes = co_await MessageBox::AskToBuy("Notice", "Arena26", price);
    // The rubies are checked after the answer, since the question may have stood for a while.
    if (yes != 1 || !MyInfo::Singleton()->checkRuby(price)) co_return;
    const int result = co_await Locked(Web().ArenaSlotBuy(slot));
    if (result != WebServerRequest::Success) co_return;
    UILobbyInfoMsg::Popup("Arena27", 0);
    // Versus marks no place, so the new one is chosen only while a team is being edited.
    if (mode != Versus) selectSlot = slot;
    Refresh();
}

void UILobbyArena::OnClickChamp(engine::Button* card) {
    const uint32_t champion = ChampPicker::ChampOf(card);
    // With no place chosen selectSlot is 0, which IsOpenSlot refuses, so the tap does nothing.
    if (!IsOpenSlot(selectSlot) || mode == Versus || !ChampPicker::IsOwned(champion)) return;
    auto& team = Info().formation[static_cast<size_t>(Row())];
    int& place = team[static_cast<size_t>(selectSlot - 1)];
    int& count = Info().formationCount[static_cast<size_t>(Row())];
    // A second tap on the champion of the chosen place takes him out. This has to come before the
    // search below, which would find him here and stop.
    if (ChampIn(place) == champion) {
        place = 0;
        --count;
        return Refresh();
    }
    if (std::ranges::find(team, champion, ChampIn) != team.end()) return;  // he stands elsewhere
    // Only a free place makes the team larger. On an occupied one the new champion replaces the
    // old, so that works with a full team too and leaves the count alone.
    if (place == 0 && count >= ArenaInfo::TeamSize) return ChampPicker::TellFull();
    if (place == 0) ++count;
    // The skin is the one selected at this moment and is stored with the champion.
    place = static_cast<int>(champion) + SkinFactor * ChampSkinManager::Singleton()->GetSelectedSkin(champion);
    Refresh();
}

// What it shows ------------------------------------------------------------------------------------------------------

void UILobbyArena::InitFormation() {
    ShowTeam();
    const bool isVersus = mode == Versus;
    for (const auto& part : {teamView, settingButton, battleButton})
        ShowPart(part, isVersus);
    for (const auto& part : {champView, saveButton})
        ShowPart(part, !isVersus);
    // Versus shows the player's attack team, so this part is visible there as well as in
    // EditAttack.
    ShowPart(Attack, mode != EditDefence);
    ShowPart(Defence, mode == EditDefence);
    SetText(titleLabel, ZKLocalization::getString(isVersus ? "Arena19" : mode == EditAttack ? "Arena07" : "Arena06"));
    SetText(blueLabel, ZKLocalization::getString(mode == EditDefence ? "Arena15" : "Arena17"));
    // The cards are hidden in Versus, so they aren't filled there.
    if (isVersus) return ShowRival();
    const auto& team = Info().formation[static_cast<size_t>(Row())];
    // The team here holds skins along with champions, so the check can't be a plain comparison of
    // numbers; ChampIn strips the skin first.
    ChampPicker::ShowCards(
        champTable, [&team](uint32_t champion) { return std::ranges::find(team, champion, ChampIn) != team.end(); });
}

void UILobbyArena::ShowTeam() {
    const auto& team = Info().formation[static_cast<size_t>(Row())];
    for (int slot = 1; slot <= static_cast<int>(team.size()); ++slot) {
        const Object* place = FindPart(formationPopup, "Board/Blue/" + ToText(slot));
        const bool isOpen = IsOpenSlot(slot);
        const int value = team[static_cast<size_t>(slot - 1)];
        ShowPart(FindPart(place, "Lock"), !isOpen);
        ShowPart(FindPart(place, "Champ"), isOpen && value > 0);
        ShowPart(FindPart(place, "Check"), slot == selectSlot);
        // Level and grade come from the player's own record and not from the formation, which
        // holds only champion and skin.
        if (value > 0) ChampPicker::ShowOwn(FindPart(place, "Champ"), ChampIn(value));
    }
    // Taps change only the team and the count, so the power is brought up to date here, just
    // before it is shown.
    Info().setPower(Row());
    SetText(bluePower, ToText(Info().power[static_cast<size_t>(Row())], "N0"));
}

void UILobbyArena::ShowRival() {
    ArenaInfo::Opponent& rival = Info().getOpponent();
    for (size_t i = 0; i < rival.formation.size(); ++i) {
        Object* champ = FindPart(formationPopup, "Board/Rival/Red/" + ToText(i + 1) + "/Champ");
        const uint32_t id = ChampIn(rival.formation[i]);
        ShowPart(champ, id > 0);
        // Level and grade are the rival's; ShowOwn would show those of the player's own champion.
        if (id > 0) ChampPicker::ShowChamp(champ, id, rival.getChamp(id)->level, rival.getChamp(id)->grade);
    }
    SetText(redPower, ToText(rival.power, "N0"));
    SetForeignText(FindPart<Label>(teamView, "Caption"), "Lv." + ToText(rival.level) + " " + rival.name);
}

// Past fights --------------------------------------------------------------------------------------------------------

static std::string TimeSince(engine::Date time) {
    // A time ahead of this device's clock would give a negative number, so it counts as just now.
    const auto seconds = std::max<int64_t>(0, static_cast<int64_t>((engine::Date::Now() - time).TotalSeconds()));
    // Largest first, because the search takes the first unit that fits: 7300 seconds reach 3600
    // and give 2 of "Postbox2", with the rest dropped.
    static constexpr struct {
        int seconds;
        const char* unit;
    } units[] = {{86400, "Postbox1"}, {3600, "Postbox2"}, {60, "Postbox3"}, {1, "Postbox4"}};
    const auto* unit = std::ranges::find_if(units, [seconds](const auto& each) { return seconds >= each.seconds; });
    // Below one second no unit fits, and the smallest is used to show 0.
    if (unit == std::end(units)) --unit;
    return ToText(seconds / unit->seconds) + ZKLocalization::getString(unit->unit);
}

static void ShowSide(const Object* side, int icon, int level, const std::string& name, int power,
                     const std::array<int, 5>& team, const std::array<int, 5>& alive) {
    if (auto* picture = FindPart<engine::Sprite>(side, "Icon")) picture->sprite = ToText(icon);
    SetForeignText(FindPart<Label>(side, "Name"), "Lv." + ToText(level) + " " + name);
    SetText(FindPart<Label>(side, "Point"),
            "[ffcb9c]" + ZKLocalization::getString("Arena03") + " " + ToText(power, "N0") + "[-]");
    for (size_t i = 0; i < team.size(); ++i) {
        auto* portrait = FindPart<engine::Picture>(side, "champ/" + ToText(i + 1) + "/Champ");
        if (!portrait) continue;
        portrait->object->SetVisible(team[i] > 0);
        if (team[i] > 0) portrait->texture = ZKHeroDataDefine::HeroPortrait(static_cast<uint32_t>(team[i]));
        // Whoever didn't survive the fight is grey.
        portrait->grey = alive[i] == 0;
    }
}

static void ShowFight(const Object* row, const ArenaInfo::History& fight) {
    static constexpr engine::Color red{1, 0, 0, 1}, green{0, 1, 0, 1};
    const bool isWon = fight.result >= 1;
    if (auto* mark = FindPart<engine::Sprite>(row, "Mark")) mark->grey = !isWon;
    SetText(FindPart<Label>(row, "Mark/Label"), ZKLocalization::getString(isWon ? "Win" : "Lose"));
    // The sign of the rank is told by the arrow alone: -12 shows "12" with a red arrow, 3 shows
    // "3" with a green one turned round, and 0 shows "-" without an arrow.
    SetText(FindPart<Label>(row, "Mark/Rank"), fight.rank ? ToText(std::abs(fight.rank), "N0") : "-");
    if (auto* arrow = FindPart<engine::Sprite>(row, "Mark/Rank/Sprite")) {
        arrow->object->SetVisible(fight.rank != 0);
        arrow->color = fight.rank < 0 ? red : green;
        arrow->object->SetLocalEuler({0, 0, fight.rank < 0 ? 0.0f : 180.0f});
    }
    if (Object* side = FindPart(row, "Attack")) side->SetLocalEuler({0, 0, fight.type == 0 ? 0.0f : 180.0f});
    SetText(FindPart<Label>(row, "Mark/Time"), TimeSince(fight.time));
    const UserInfo& own = *MyInfo::Singleton()->user;
    // In the arrays of a fight index 0 is the player and 1 the other. His icon, level and name are
    // those of today, while the other's are kept with the fight.
    ShowSide(FindPart(row, "My"), own.icon, own.level, own.nickname, fight.power[0], fight.team[0], fight.alive[0]);
    ShowSide(FindPart(row, "Other"), fight.icon, fight.level, fight.name, fight.power[1], fight.team[1],
             fight.alive[1]);
}

void UILobbyArena::InitHistory() {
    FillRows(historyTable, "Lobby/Slot_History", Info().historyList, ShowFight);
}
