/*
 * Draws one row about another player and turns its buttons into actions. Init stores the player
 * and the type, then DrawPlace fills a ranking row and DrawButtons the other kinds. The same type
 * later decides which action a click reports. Init drops the callback, so SetCallback has to
 * follow it or clicks do nothing.
 */
#include "lobby/social/UILobbyFriendSlot.h"

#include "account/FriendInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "net/WebServerRequest.h"

using engine::ToText;

// The player must not be null, as his icon, level and name are read at once.
void UILobbyFriendSlot::Init(std::shared_ptr<::Friend> next, Type kind) {
    type = kind;
    player = std::move(next);
    callbackOnClick = nullptr;
    if (userIcon) userIcon->sprite = ToText(player->icon);
    SetForeignText(nameLabel, "Lv." + ToText(player->level) + " " + player->nickname);
    type == Rank || type == RankArena ? DrawPlace() : DrawButtons();
}

/// What an invitation leads to: "Bridge against players".
static std::string GameText(const GameInvite& game) {
    // Mode 0 is worded as PVP, every other mode as PVE.
    return ZKLocalization::getString("Map" + ToText(game.map)) + " " +
           ZKLocalization::getString(game.mode != 0 ? "FriendInvitePVE" : "FriendInvitePVP");
}

/// What the other one wants of the player.
std::string UILobbyFriendSlot::WishText() const {
    // Invite is settled before the cast because its text needs no game. For the other types a
    // player who is no GameInvite yields an empty text, which makes Say place the name alone.
    if (type == Invite) return ZKLocalization::getString("FriendInvite");
    const auto* game = dynamic_cast<const GameInvite*>(player.get());
    if (!game) return "";
    return type == Call ? engine::Format(ZKLocalization::getString("FriendCall"), GameText(*game)) : GameText(*game);
}

void UILobbyFriendSlot::DrawButtons() {
    // Indexed by Type, so the entries must keep the order of that enum, and a new type needs its
    // own entry. The two empty ones hold null pointers; Init sends rankings to DrawPlace, so they
    // are not read.
    static constexpr struct {
        const char *text, *sprite;
    } right[] = {{"FriendView", "Ui_button_blue"},
                 {"DECLINE", "Ui_button_red"},
                 {"FriendJoin", "Ui_button_green"},
                 {"FriendView", "Ui_button_blue"},
                 {"Invite", "Ui_button_blue"},
                 {},
                 {},  // rankings
                 {"DECLINE", "Ui_button_red"}};
    // Only these two types show the left button, and so leave less room for the labels.
    const bool isAsking = type == Invite || type == Call;
    Say(WishText());
    if (leftButton) {
        leftButton->object->SetVisible(isAsking);
        SetText(FindPart<engine::Label>(leftButton, "Label"),
                ZKLocalization::getString(type == Call ? "FriendJoin" : "ACCEPT"));
    }
    if (!rightButton) return;
    rightButton->usable = true;
    rightButton->object->Get<engine::Sprite>()->sprite = right[type].sprite;
    SetText(FindPart<engine::Label>(rightButton, "Label"), ZKLocalization::getString(right[type].text));
    constexpr float button = 132, edge = 10;
    const auto* row = object->Get<engine::Widget>();
    // The labels end before the buttons. In a row 700 wide with a label at x 100, one button
    // leaves 700 - 100 - 10 - 132 = 458, two leave 326.
    for (engine::Label* label : {nameLabel.Get(), msgLabel.Get()})
        if (label && row)
            label->size.x = row->size.x - label->object->LocalPosition().x - edge - button * (isAsking ? 2 : 1);
}

// Also moves the name: its y is -26 with a text and -38 without. Nothing changes if either label
// is missing.
void UILobbyFriendSlot::Say(const std::string& text) {
    if (!nameLabel || !msgLabel) return;
    msgLabel->text = text;
    const engine::Vector3 place = nameLabel->object->LocalPosition();  // alone it stands in the middle
    nameLabel->object->SetLocalPosition({place.x, text.empty() ? -38.0f : -26.0f, place.z});
}

void UILobbyFriendSlot::DrawPlace() {
    int place = 0;
    uint32_t champ = 0;
    std::string score;
    // The player's real class chooses the score and the place, while type only decides about the
    // button. The leading :: is needed because Rank and RankArena are also enumerators of this
    // class. A player of neither class keeps place 0 and an empty score.
    if (const auto* entry = dynamic_cast<const ::Rank*>(player.get())) {
        place = entry->rank;
        score =
            engine::Format(ZKLocalization::getString("Rank33"), ToText(entry->win, "N0"), ToText(entry->lose, "N0"));
        champ = entry->champ;
        if (champIcon && champ) champIcon->texture = ZKHeroDataDefine::HeroPortrait(champ);
    } else if (const auto* fighter = dynamic_cast<const ::RankArena*>(player.get())) {
        place = fighter->rank;
        score = ZKLocalization::getString("Arena03") + " " + ToText(fighter->power, "N0");
    }
    if (champIcon) champIcon->object->SetVisible(champ != 0);
    if (userIcon) userIcon->object->SetVisible(champ == 0);  // else his champion stands in its place
    // Arena rows have no right button, in step with OnClickDeny, which ignores them.
    if (rightButton) rightButton->object->SetVisible(type == Rank);
    // Second place gets "ui_icon_rank2"; from the fourth on, and for 0, the sprite name is empty.
    if (mark) mark->sprite = place >= 1 && place <= 3 ? "ui_icon_rank" + ToText(place) : "";
    SetText(rank, ToText(place));
    SetText(point, score);
}

// Success with done 1 reads "Friend1". A failure is looked up by its own number, such as
// "Friend404", and falls back to "Friend400" when there is no such text.
std::string UILobbyFriendSlot::WordFor(int result, int done, const std::string& nickname) {
    const std::string key = "Friend" + ToText(result == WebServerRequest::Success ? done : result);
    const std::string word = ZKLocalization::getString(ZKLocalization::Contains(key) ? key : "Friend400");
    return engine::Format(word, engine::PlainText(nickname));
}

// Buttons ------------------------------------------------------------------------------------------------------------

void UILobbyFriendSlot::OnClickAccept() {
    // Call and Invite share this button, but joining a game and accepting a friend are different
    // actions for the callback.
    if (callbackOnClick) callbackOnClick(player, type == Call ? Join : Accept);
}

void UILobbyFriendSlot::OnClickDeny() {
    if (!callbackOnClick || type == RankArena) return;
    const CallbackOnClick told = callbackOnClick;  // the row may be drawn anew by it
    const bool isAsking = type == Invite || type == Call;
    // Passes a copy of the pointer, because Init may replace the member while the callback still
    // uses its argument. Invite and Call report Decline, Game reports Join, and the remaining
    // types Show.
    told(std::shared_ptr<::Friend>(player), isAsking ? Decline : type == Game ? Join : Show);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyFriendSlot() {
    using Row = UILobbyFriendSlot;
    engine::Describe<Row>("UILobbyFriendSlot")
        .Fields<&Row::nameLabel, &Row::msgLabel, &Row::userIcon, &Row::leftButton, &Row::rightButton, &Row::champIcon,
                &Row::mark, &Row::rank, &Row::point>()
        .Operations<&Row::OnClickAccept, &Row::OnClickDeny>();
}
