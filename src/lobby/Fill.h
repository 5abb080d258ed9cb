#pragma once

#include <string>
#include <string_view>

#include "data/ItemInfo.h"
#include "engine/base/Date.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "ui/ScreenParts.h"

// What many screens of the lobby show, filled in one way.

/// Has a row of the list for each record, made from a template once and used again, and lays the list out. An object
/// "Empty" beside the list shows while there are none.
template <class Records, class Fill>
void FillRows(engine::Object* list, const std::string& row, const Records& records, Fill fill) {
    if (!list) return;
    int count = 0;
    for (const auto& record : records) {
        engine::Object* place = list->Child(count);
        if (!place) place = engine::Instantiate(row, list);
        if (!place) return;
        place->SetVisible(true);
        fill(place, record);
        ++count;
    }
    for (int i = count; i < list->ChildCount(); ++i)
        list->Child(i)->SetVisible(false);
    if (list->Parent()) ShowPart(list->Parent()->Find("Empty"), count == 0);
    if (auto* order = list->Get<engine::List>()) order->AskLayOut();
}

/// A price on "Icon" and "Label" of the button that pays it; red when the player has too little.
void SetPrice(const engine::Object* button, ItemInfo::Code money, int price);

/// A text that another player wrote: one line, without colours.
void SetForeignText(engine::Label* label, std::string_view text);

/// Keeps a name that is being typed as short as names are: what is too wide loses its end.
void CutName(engine::InputField* field);

/// Glides to the end of a list that is longer than its window; `start` is where it stands at its beginning.
void ScrollToEnd(engine::ScrollList* list, engine::Vector3 start);

std::string TimeLeft(engine::TimeSpan left);  // "3:07:15"; nothing is less than none
