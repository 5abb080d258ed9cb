/*
 * Remembers which mails were opened and draws a mail's row in the list. The ids are kept in the
 * device's settings as one text separated by commas, which Init consults for the mark of a new
 * mail. A click only passes the mail on to the callback.
 */
#include "lobby/social/UILobbyPostSlot.h"

#include <algorithm>
#include <vector>

#include "account/PostData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/UILobbyItemSlot.h"

using engine::ToText;

// What has been read -------------------------------------------------------------------------------------------------

static constexpr const char* Stored = "readedPosts";

// Compares whole entries, so 1 is not found in "12".
static bool Holds(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

bool ReadPosts::Has(int id) {
    return Holds(engine::Split(engine::Settings::Text(Stored), ','), ToText(id));
}
// Does not look for duplicates; the mail popup asks Has first. After Keep the text ends in a
// comma, so "12," becomes "12,,15"; the empty entry matches no id.
void ReadPosts::Add(int id) {
    engine::Settings::SetText(Stored, engine::Settings::Text(Stored) + "," + ToText(id));
}
// With ",12,18" stored and ",12,15" given, "12," remains. Empty entries and "0" are dropped as
// well.
void ReadPosts::Keep(const std::string& ids) {
    const std::vector<std::string> there = engine::Split(ids, ',');
    std::string kept;
    for (const std::string& id : engine::Split(engine::Settings::Text(Stored), ','))
        if (!id.empty() && id != "0" && Holds(there, id)) kept += id + ",";
    engine::Settings::SetText(Stored, kept);
}

// The row ------------------------------------------------------------------------------------------------------------

static std::string Since(engine::Date date) {
    // Only the largest unit is shown: 26 hours read as 1 day. A date ahead of the device's clock
    // gives a negative age, which ends as 0 minutes.
    const engine::TimeSpan age = engine::Date::Now() - date;
    const auto text = [](int count, const char* unit) { return ToText(count) + ZKLocalization::getString(unit); };
    if (age.Days() >= 1) return text(age.Days(), "Postbox1");
    if (age.Hours() >= 1) return text(age.Hours(), "Postbox2");
    return text(std::max(age.Minutes(), 0), "Postbox3");
}

void UILobbyPostSlot::Init(std::shared_ptr<PostData> next) {
    constexpr float besideItem = 100, alone = 24;
    post = std::move(next);
    SetText(nameLabel, engine::Format(ZKLocalization::getString("PostSender"), post->sender));
    SetText(titleLabel, post->title);
    SetText(dateLabel, Since(post->date));
    // Reflects the moment of drawing, so the row must be drawn again after ReadPosts::Add.
    ShowPart(isNew, !ReadPosts::Has(post->id));
    const auto& gift = post->items.front();
    for (engine::Label* label : {nameLabel.Get(), titleLabel.Get()})
        if (label) {
            const engine::Vector3 place = label->object->LocalPosition();
            label->object->SetLocalPosition({gift ? besideItem : alone, place.y, place.z});
        }
    if (!itemSlot) return;
    itemSlot->object->SetVisible(gift != nullptr);
    if (gift) itemSlot->InitWithItemInfo(gift);
}

void UILobbyPostSlot::OnClick() {
    // Copies both the callback and the mail, because opening a mail can redraw the list, and Init
    // and SetCallback would then replace them during the call.
    if (const CallbackOnClick told = callbackOnClick) told(std::shared_ptr<PostData>(post));
}

void RegisterUILobbyPostSlot() {
    using Row = UILobbyPostSlot;
    engine::Describe<Row>("UILobbyPostSlot")
        .Fields<&Row::nameLabel, &Row::titleLabel, &Row::dateLabel, &Row::isNew, &Row::itemSlot>()
        .Operations<&Row::OnClick>();
}
