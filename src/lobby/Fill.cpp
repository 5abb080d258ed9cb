/*
 * Small helpers that fill parts of the lobby's screens: prices, text from elsewhere, names, scroll
 * positions and times. A price label gets a component that keeps its colour in step with what the
 * player owns; the other helpers do their work once per call.
 */
#include "lobby/Fill.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"

// Everything that is neither coin nor ruby is taken for energy.
static int Owned(ItemInfo::Code money) {
    const MyInfo& me = *MyInfo::Singleton();
    return money == ItemInfo::Coin ? me.coin : money == ItemInfo::Ruby ? me.ruby : me.energy;
}

namespace {

/// Colours the price beside it: red for as long as the player has too little.
class Price : public engine::Component {
public:
    void Frame() override {
        static constexpr engine::Color dear{1, 0.35f, 0.3f, 1}, fine{0.957f, 0.937f, 0.894f, 1};
        Get<engine::Label>()->color = Owned(money) < price ? dear : fine;
    }
    ItemInfo::Code money{};
    int price = 0;
};

}  // namespace

void SetPrice(const engine::Object* button, ItemInfo::Code money, int price) {
    if (auto* icon = FindPart<engine::Sprite>(button, "Icon"))
        icon->sprite = money == ItemInfo::Coin   ? "Ui_icon_Coin"
                       : money == ItemInfo::Ruby ? "Ui_icon_Ruby"
                                                 : "Ui_icon_Energy";
    if (auto* label = FindPart<engine::Label>(button, "Label")) {
        label->text = engine::ToText(price, "N0");
        auto* tag = label->Get<Price>();
        // A label that has been priced before keeps its one tag, which just gets new values.
        // Calling Frame below sets the colour at once, without waiting for the next frame.
        if (!tag) tag = label->object->Add<Price>();
        tag->money = money;
        tag->price = price;
        tag->Frame();
    }
}

void SetForeignText(engine::Label* label, std::string_view text) {
    if (!label) return;
    label->codes = false;
    label->text = text;
    // Each break or tab becomes one space, so the length stays the same.
    std::ranges::replace_if(
        label->text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; }, ' ');
}

void CutName(engine::InputField* field) {
    if (!field) return;
    std::string name = field->Text();
    // The limit is a width, not a number of characters, so one character goes at a time and the
    // rest is measured again.
    while (ZKUtility::NameWidth(name) > ZKUtility::LongestName)
        name = engine::FirstChars(name, engine::CharCount(name) - 1);
    if (name != field->Text()) field->SetQuiet(name);
}

void ScrollToEnd(engine::ScrollList* list, engine::Vector3 start) {
    constexpr float margin = 14;  // below the last line
    if (!list) return;
    // The rows are laid out first, because the height measured below has to include lines just
    // added.
    if (auto* rows = list->Get<engine::List>()) rows->LayOut();
    // Extents are half sizes: 100 gives a height of 200, and in a window of 150 that leaves 50, so
    // the list moves 64 from start.
    const float more = 2 * list->Content().extents.y - list->window.y;
    if (more + margin > 0) list->Spring(start + engine::Vector3{0, more + margin, 0});
}

std::string TimeLeft(engine::TimeSpan left) {
    // A time already past shows as 0:00:00. Hours don't wrap into days: 3725 seconds give 1:02:05
    // and 90000 give 25:00:00.
    const int64_t seconds = std::max<int64_t>(0, static_cast<int64_t>(left.TotalSeconds()));
    return engine::Format("{0}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
