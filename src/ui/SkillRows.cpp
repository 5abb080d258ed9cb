/*
 * Fills the rows of a skill list and fits each board to its text. The text is set before it is
 * measured, and the table is asked to lay out last, when the heights have changed.
 */
#include "ui/SkillRows.h"

#include <algorithm>

#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "ui/ScreenParts.h"

using engine::Label;

static void FillRow(const engine::Object* row, uint32_t champ, int index) {
    constexpr float margin = 10;
    if (auto* icon = FindPart<engine::Picture>(row, "Icon"))
        icon->texture = ZKHeroDataDefine::HeroSkillIcon(champ, index);
    SetText(FindPart<Label>(row, "Label - Name"), ZKHeroDataDefine::HeroSkillName(champ, index));
    auto* text = FindPart<Label>(row, "Label - Desc");
    SetText(text, ZKHeroDataDefine::HeroSkillDesc(champ, index));
    const auto* icon = row->Find("Icon");
    auto* board = row->Get<engine::Sprite>();
    if (!text || !icon || !board) return;
    text->size.y = text->TextSize().y;
    // Places below the row's origin have a negative y: a text 60 high at -40 needs 60 + 40 + 10 =
    // 110, an icon at -45 needs 90, so the board becomes 110 high.
    board->size.y = std::max(text->size.y - text->object->LocalPosition().y + margin, -2 * icon->LocalPosition().y);
}

void FillSkillRows(const engine::Object* list, uint32_t champ) {
    constexpr int skills = 5;  // the passive first
    if (!list) return;
    for (int i = 0; i < skills; ++i)
        if (const engine::Object* row = FindPart(list, "Slot" + engine::ToText(i))) FillRow(row, champ, i);
    if (auto* scroll = list->Get<engine::ScrollList>()) scroll->ToStart();
    if (auto* table = list->Get<engine::Table>()) table->AskLayOut();
}
