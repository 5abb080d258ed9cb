/*
 * Shows a player's profile from the Master in UserInfoState. Open fills it with the little that is
 * already known and then asks the server for the rest; the state's Refresh signal has the popup
 * drawn again. The own profile takes name, level and experience from MyInfo instead and offers a
 * new icon and name, while another player's offers the friend button. Friend requests and renaming
 * run as tasks that go on once the server has answered.
 */
#include "lobby/social/UILobbyUserInfoPopup.h"

#include <algorithm>
#include <cmath>

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/Nickname.h"
#include "account/Prices.h"
#include "account/states/SocialStates.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyUserIconPopup.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Label;
using engine::ToText;

// A reference to the shared state, so assignments through it change the profile that the popup
// draws.
static Master& Profile() {
    return UserInfoState::Singleton()->master;
}

static std::string WithName(const std::string& key) {
    return engine::Format(ZKLocalization::getString(key), engine::PlainText(Profile().nickname));
}

void UILobbyUserInfoPopup::Loaded() {
    UserInfoState::Singleton()->Refresh.Listen(this, &UILobbyUserInfoPopup::Refresh);

    engine::Object* board = FindPart(object, "Board");
    userIcon = FindPart<engine::Sprite>(board, "Icon");
    userName = FindPart<Label>(board, "Name");
    userExp = FindPart<engine::Bar>(board, "Exp");
    userExpLabel = FindPart<Label>(board, "Exp/Label");
    userVip = FindPart<Label>(board, "Vip/Label");
    userVExp = FindPart<engine::Bar>(board, "VExp");
    userVExpLabel = FindPart<Label>(board, "VExp/Label");
    friendBtn = FindPart<engine::Button>(board, "Friend");
    changeNickNameBtn = FindPart(board, "ChangeName");
    for (size_t i = 0; i < Places; ++i) {
        const engine::Object* column = FindPart(board, "Places/" + ToText(i));
        // The line in column i leads to column i + 1, so with five places column 4 gets none.
        places[i] = {FindPart(column, "Point"), i + 1 < Places ? FindPart<engine::Sprite>(column, "Line") : nullptr,
                     FindPart<Label>(column, "Point/Label")};
    }
    // Three to a group: slots 0 to 2 are the normal matches, 3 to 5 the ranked ones, and slot 4 is
    // "Champions1/1".
    for (size_t i = 0; i < Champions; ++i)
        champions[i] = FindPart(board, "Champions" + ToText(i / 3) + "/" + ToText(i % 3));

    nickNamePopup = FindPart(object, "NickName");
    const engine::Object* nameBoard = FindPart(nickNamePopup, "Board");
    fieldNickName = FindPart<engine::InputField>(nameBoard, "TextField");
    textFieldInfo = {FindPart(nameBoard, "TextField/Info1"), FindPart(nameBoard, "TextField/Info2")};
}

void UILobbyUserInfoPopup::Open(const std::shared_ptr<Friend>& user) {
    const UserInfo& me = *MyInfo::Singleton()->user;
    Master& master = Profile() = Master();  // nothing stays of the player who was looked at before
    // Enough to draw a heading until MasterInfo answers. The usn has to be set before the popup
    // opens, since IsOwn compares it to choose between the two views.
    master.usn = user ? user->usn : me.usn;
    master.nickname = user ? user->nickname : me.nickname;
    master.icon = user ? user->icon : me.icon;
    master.level = user ? user->level : me.level;
    UILobbyPopup::Open();
    Locked(Web().MasterInfo(master.usn));
}

bool UILobbyUserInfoPopup::IsOwn() const {
    // Goes by the number and not by how the popup was opened, so a Friend with the own usn also
    // gets the own view.
    return Profile().usn == MyInfo::Singleton()->user->usn;
}

// Drawing ------------------------------------------------------------------------------------------------------------

void UILobbyUserInfoPopup::Redraw() {
    const bool isOwn = IsOwn();
    // Has to come before DrawOwn, which hides the VIP bar again at the highest level.
    for (engine::Component* part :
         {static_cast<engine::Component*>(userExp.Get()), static_cast<engine::Component*>(userVExp.Get())})
        if (part) part->object->SetVisible(isOwn);
    if (userVip) userVip->object->Parent()->SetVisible(isOwn);
    if (friendBtn) friendBtn->object->SetVisible(!isOwn);
    ShowPart(changeNickNameBtn, isOwn);
    isOwn ? DrawOwn() : DrawOther();
    DrawPlaces();
    for (int slot = 0; slot < static_cast<int>(Champions); ++slot)
        DrawChampion(slot);
    for (int group = 0; group < 2; ++group) {
        engine::Object* list = FindPart(object, "Board/Champions" + ToText(group));
        const auto first = Profile().champ.begin() + 3 * group;
        if (list) ShowPart(list->Find("Empty"), std::all_of(first, first + 3, [](uint32_t champ) { return !champ; }));
        ShowPart(list, group == tab);
    }
}

// A whole of 0 is taken as having no further level: the bar is full and the label reads "Max".
// Otherwise 250 of 500 gives 0.5 and "250 / 500".
static void ShowShare(engine::Bar* bar, Label* label, int value, int whole) {
    if (bar) bar->SetQuiet(whole ? static_cast<float>(value) / static_cast<float>(whole) : 1);
    SetText(label, whole ? ToText(value, "N0") + " / " + ToText(whole, "N0") : "Max");
}

void UILobbyUserInfoPopup::DrawOwn() {
    const MyInfo& me = *MyInfo::Singleton();
    if (userIcon) userIcon->sprite = ToText(me.user->icon);
    SetForeignText(userName, "Lv." + ToText(me.user->level) + " " + me.user->nickname);
    ShowShare(userExp, userExpLabel, me.exp, me.nexp);
    SetText(userVip, ToText(me.vip));
    if (userVExp) userVExp->object->SetVisible(me.vip < UILobbyVIPPopup::HighestLevel);
    ShowShare(userVExp, userVExpLabel, me.vexp, me.getVipBenefit(MyInfo::Exp));
    // Written into the profile before DrawPlaces reads it; a rank below 1 is no place and leaves
    // the entry alone.
    if (me.rank[0].rank >= 1) Profile().rank.back() = me.rank[0].rank;  // newer than what the profile tells
}

void UILobbyUserInfoPopup::DrawOther() {
    const Master& master = Profile();
    if (userIcon) userIcon->sprite = ToText(master.icon);
    SetForeignText(userName, "Lv." + ToText(master.level) + " " + master.nickname);
    // Kept for OnClickFriend, which picks between Befriend and Unfriend by it.
    isFriend = MyInfo::Singleton()->Friends->IsFriend(master.usn);
    if (!friendBtn) return;
    friendBtn->object->Get<engine::Sprite>()->sprite = isFriend ? "Ui_button_red" : "Ui_button_green";
    SetText(FindPart<Label>(friendBtn, "Label"), ZKLocalization::getString(isFriend ? "Friend7" : "Friend6"));
}

/// The better the place, the higher its point. Without a place it lies at the bottom.
void UILobbyUserInfoPopup::DrawPlaces() {
    constexpr float pitch = 98, height = 45, middle = 4, gap = 12;  // of the points; units
    constexpr int leastRange = 40, margin = 20;
    const auto& rank = Profile().rank;
    const bool hasAny = std::ranges::any_of(rank, [](int place) { return place >= 1; });
    ShowPart(FindPart(object, "Board/Places"), hasAny);
    ShowPart(FindPart(object, "Board/NoPlaces"), !hasAny);
    // The start values let the first place replace both; 0 stands for no place and is skipped.
    int low = 99999999, high = 0;
    for (const int each : rank)
        if (each != 0) low = std::min(low, each), high = std::max(high, each);
    // A narrow range is widened so that small changes don't look like leaps, and so that centre -
    // low can't be 0, as it would be with a single place. Places 100 and 110 give 80 to 130,
    // centre 105 and scale 1.8; their points lie at 13 and -5, a missing one at -41.
    if (high - low < leastRange) low -= margin, high += margin;
    const int centre = low + (high - low) / 2;
    const float scale = height / static_cast<float>(centre - low);
    float before = 0;
    for (size_t i = 0; i < Places; ++i) {
        const bool hasPlace = rank[i] >= 1;
        const float at = scale * static_cast<float>(centre - (hasPlace ? rank[i] : high)) + middle;
        if (places[i].rankPointer) places[i].rankPointer->SetLocalPosition({0, at, 0});
        SetText(places[i].rankOrder, hasPlace ? ToText(rank[i]) + ZKLocalization::getString("Rank12", rank[i]) : "");
        const float way = at - std::exchange(before, at);
        // A line belongs to the column before, and can be drawn only when the height of its far
        // end is known.
        if (i == 0 || !places[i - 1].rankLine) continue;
        engine::Sprite& line = *places[i - 1].rankLine;
        // The length of the slanting way less the gap, half of which stays free at either end
        // because the line sits midway. From 13 down to -5 the way is -18: length 87, tilt about
        // -10.4 degrees, middle at height 4.
        line.size = {std::trunc(std::sqrt(way * way + pitch * pitch) - gap), 4};
        line.object->SetLocalEuler({0, 0, std::atan2(way, pitch) * 57.29578f});
        line.object->SetLocalPosition({pitch / 2, at - way * 0.5f, 0});
    }
}

// Losses are worked out from the matches played: 20 played and 12 won reads as 12 and 8.
void UILobbyUserInfoPopup::DrawChampion(int slot) const {
    const Master& master = Profile();
    const auto i = static_cast<size_t>(slot);
    engine::Object* box = champions[i];
    ShowPart(box, master.champ[i] != 0);
    if (!box || master.champ[i] == 0) return;
    const auto set = [box](const char* part, std::string text) {
        SetText(FindPart<Label>(box, part), std::move(text));
    };
    // With no death the ratio of kills and assists to deaths has no value, so "Perfect" takes its
    // place; without a kill or an assist either, the stored kda is shown.
    const bool isPerfect = master.play[i] > 0 && master.death[i] == 0 && master.kill[i] + master.assist[i] > 0;
    if (auto* portrait = FindPart<engine::Picture>(box, "Portrait"))
        portrait->texture = ZKHeroDataDefine::HeroPortrait(master.champ[i]);
    set("Count", engine::Format(ZKLocalization::getString("Rank33"), master.win[i], master.play[i] - master.win[i]));
    set("Rate", engine::Format("{0} {1:0.0}%", ZKLocalization::getString("Rank11"), master.rate[i]));
    set("KDA", isPerfect ? "Perfect" : ToText(master.kda[i], "0.0"));
    set("Kill", ToText(master.kill[i], "0.#"));
    set("Death", ToText(master.death[i], "0.#"));
    set("Assist", ToText(master.assist[i], "0.#"));
    set("Gold", ToText(master.gold[i], "N0"));
    set("Level", "Lv." + ToText(master.lv[i]));
    set("Grade", ToText(master.grade[i]));
}

void UILobbyUserInfoPopup::OnChangeTab() {
    // If no toggle is active the tab stays as it is; any name but "Tab0" means the ranked list.
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(12)) tab = chosen->object->name == "Tab0" ? 0 : 1;
    Refresh();
}

// Friends ------------------------------------------------------------------------------------------------------------

void UILobbyUserInfoPopup::OnClickFriend() {
    LobbyManager::Run(isFriend ? Unfriend(Profile().usn) : Befriend());
}

engine::Task UILobbyUserInfoPopup::Befriend() {
    constexpr int asked = 4;
    // The result is put into words for the player whether or not the request went through.
    const int result = co_await Locked(Quietly(Web().FriendRequest(Profile().usn)));
    UILobbyInfoMsg::Popup(UILobbyFriendSlot::WordFor(result, asked, Profile().nickname), 0);
}

engine::Task UILobbyUserInfoPopup::Unfriend(uint32_t usn) {
    const std::string question = WithName("Friend5");
    const int yes = co_await MessageBox::Ask("Friend", question, "", MessageBox::MB_YESNO);
    if (yes != 1) co_return;
    // Uses the usn from the click and not the profile, which may show someone else by the time the
    // question is answered.
    const int result = co_await Locked(Web().FriendDelete(usn));
    if (result != WebServerRequest::Success) co_return;
    UILobbyInfoMsg::Popup(WithName("Friend0"), 0);
    Refresh();
}

// Icon and name ------------------------------------------------------------------------------------------------------

void UILobbyUserInfoPopup::OnClickUserIcon() {
    if (auto* icons = LobbyManager::GetUserIconPopup(); icons && IsOwn()) icons->Open();
}

void UILobbyUserInfoPopup::ShowHint(int hint) {
    for (int i = 0; i < 2; ++i)
        ShowPart(textFieldInfo[static_cast<size_t>(i)], i == hint);
}

void UILobbyUserInfoPopup::OnClickOpenChangeNickName() {
    const UserInfo& me = *MyInfo::Singleton()->user;
    // Worked out anew at each opening, as it depends on the current nickname, and kept for the
    // check in OnClickChangeNickName.
    changeNickNamePrice = Prices::Nickname(me.nickname, me.usn);
    Entrance::Show(nickNamePopup, true);
    if (fieldNickName) fieldNickName->SetQuiet("");
    ShowHint(0);
    SetPrice(FindPart(nickNamePopup, "Board/ChangeButton"), ItemInfo::Ruby, changeNickNamePrice);
}

void UILobbyUserInfoPopup::OnClickCloseChangeNickName() {
    Entrance::Show(nickNamePopup, false);
}

void UILobbyUserInfoPopup::OnDeselectNickNameField() {
    // Selecting the field has hidden the hint; it returns only if nothing was typed.
    if (fieldNickName->Text().empty()) ShowHint(0);
}

void UILobbyUserInfoPopup::OnChangeNickNameField() {
    CutName(fieldNickName);
}

void UILobbyUserInfoPopup::RefuseName(const char* why) {
    fieldNickName->SetQuiet("");
    ShowHint(1);
    if (textFieldInfo[1]) SetText(textFieldInfo[1]->Get<engine::Label>(), ZKLocalization::getString(why));
}

void UILobbyUserInfoPopup::OnClickChangeNickName() {
    // The checks that need no server come first: rubies, then an empty name, which is ignored
    // without a word, then the form. Only a name that passes them is sent.
    if (!MyInfo::Singleton()->checkRuby(changeNickNamePrice)) return;
    const std::string name(engine::TrimTyped(fieldNickName->Text()));
    if (name.empty()) return;
    if (!IsNickname(name)) return RefuseName("name_refused");
    LobbyManager::Run(ChangeNickName(name));
}

engine::Task UILobbyUserInfoPopup::ChangeNickName(std::string name) {
    const int result = co_await Locked(Quietly(Web().NicknameChange(name)));
    // Only a taken name gets its own message; any other failure reads as a refusal. The dialog
    // stays open for another try.
    if (result != WebServerRequest::Success)
        co_return RefuseName(result == WebServerRequest::NameTaken ? "name_taken" : "name_refused");
    OnClickCloseChangeNickName();
    UILobbyInfoMsg::Popup("ChangeNick07", 0);
    // The profile holds its own copy of the name, which a change in MyInfo doesn't reach.
    Profile().nickname = MyInfo::Singleton()->user->nickname;
    Refresh();
}

// --------------------------------------------------------------------------------------------------------------------

bool UILobbyUserInfoPopup::OnClickBack() {
    // Back closes the name dialog first, and the popup only when that isn't there.
    if (!Entrance::IsThere(nickNamePopup)) return UILobbyPopup::OnClickBack();
    OnClickCloseChangeNickName();
    return true;
}

void RegisterUILobbyUserInfoPopup() {
    using Popup = UILobbyUserInfoPopup;
    engine::Describe<Popup>("UILobbyUserInfoPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickFriend, &Popup::OnClickUserIcon, &Popup::OnChangeTab,
                    &Popup::OnClickOpenChangeNickName, &Popup::OnClickCloseChangeNickName,
                    &Popup::OnSelectNickNameField, &Popup::OnDeselectNickNameField, &Popup::OnChangeNickNameField,
                    &Popup::OnClickChangeNickName>();
}
