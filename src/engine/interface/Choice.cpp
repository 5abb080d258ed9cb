/*
 * Shows the chosen entry in a label and, on a click, opens a list of all entries to pick from.
 * Open builds the list from plain interface objects under the root and AddRow gives each entry a
 * button, which closes the list and hands its entry to Set. Set tells the handlers about a real
 * change, SetQuiet doesn't.
 */
#include "engine/interface/Choice.h"

#include <algorithm>

#include "engine/draw/DrawList.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/ScrollList.h"

namespace engine {

constexpr float rowHeight = 56;
constexpr Color paper{0.08f, 0.11f, 0.18f, 0.96f}, marked{0.18f, 0.23f, 0.36f, 1}, letters{0.957f, 0.937f, 0.894f, 1};

void Choice::Loaded() {
    Show();
}

void Choice::Hidden() {
    // The list hangs under the root and not under this object, so it has to be closed separately.
    CloseList();
}

void Choice::OnClick(const Notification&) {
    if (!CloseList()) Open();
}

void Choice::Set(const std::string& entry) {
    const std::string before = chosen;
    SetQuiet(entry);
    // Before loading, the entry is just stored and Loaded shows it later. A handler that calls Set
    // again still changes the entry and label, but starts no second round of calls.
    if (chosen == before || !HasLoaded() || telling) return;
    telling = true;
    CallHandler(this, changeName, nullptr, chosen);
    change.Run(this);
    telling = false;
}

void Choice::SetQuiet(const std::string& entry) {
    chosen = entry;
    if (HasLoaded()) Show();
}

void Choice::Show() {
    if (auto* label = object->GetBelow<Label>()) label->text = chosen;
}

bool Choice::CloseList() {
    if (!list) return false;
    list->Destroy();
    return true;
}

static int DepthAbove(const std::string& layer) {
    // One more than the deepest active panel of the layer, and at least 0.
    int depth = 0;
    for (const Panel* each : Panel::All())
        if (each && each->Active() && each->object->Layer() == layer) depth = std::max(depth, each->depth + 1);
    return depth;
}

static Object* AddBox(const std::string& name, Object* parent, Vector2 size, Color color) {
    Object* made = Object::Make(name, parent);
    auto* sprite = made->Add<Sprite>();
    sprite->sprite = "white";
    sprite->size = size;
    sprite->color = color;
    return made;
}

/// The list hangs under the root, in a panel of its own above all others of the layer. A touch beside it closes it.
void Choice::Open() {
    const Surroundings around = SurroundingsOf(object);
    if (!around.root || entries.empty()) return;
    const std::string layer = around.panel ? around.panel->object->Layer() : around.root->object->Layer();
    const int depth = DepthAbove(layer);
    const float screen = around.root->Height();
    Object* all = Object::Make(object->name + " list", around.root->object);
    all->SetLayer(layer);
    all->Add<Panel>()->depth = depth;
    list = all;
    Object* aside = AddBox("Aside", all, {around.root->Width(), screen}, {0, 0, 0, 0});
    aside->Add<TouchArea>()->click.Add(this, [this](TouchArea*) { CloseList(); });

    const Rect own = TouchRect();
    // Brings the corners of the own touch area into the root's coordinates, where y runs from
    // -screen / 2 to screen / 2.
    const Matrix toRoot = around.root->object->ToWorld().Inverse() * object->ToWorld();
    const Vector3 low = toRoot.Point({own.x, own.y, 0}),
                  high = toRoot.Point({own.x + own.width, own.y + own.height, 0});
    const float width = high.x - low.x, wanted = static_cast<float>(entries.size()) * rowHeight;
    const float below = low.y + screen / 2, above = screen / 2 - high.y;
    // Opens downwards if all rows fit there or there is at least as much room as above. With a
    // screen of 800, low.y -300 and high.y -250, there are 100 below and 650 above: one row (56)
    // goes down, ten (560) go up, and twenty (1120) go up cut to 650, to be scrolled.
    const bool down = below >= std::min(wanted, above);
    const float height = std::min(wanted, std::max(down ? below : above, rowHeight));
    Object* sheet = AddBox("Sheet", all, {width, height}, paper);
    sheet->SetLocalPosition({(low.x + high.x) / 2, down ? low.y - height / 2 : high.y + height / 2, 0});
    Object* rows = Object::Make("Rows", sheet);
    // Puts the origin at the centre of the first row; `windowCenter` shifts back by the same
    // amount, so the window still covers the sheet.
    rows->SetLocalPosition({0, (height - rowHeight) / 2, 0});
    auto* scroll = rows->Add<ScrollList>();
    scroll->window = {width, height};
    scroll->windowCenter = {0, (rowHeight - height) / 2};
    for (const std::string& entry : entries)
        AddRow(rows, entry, width);
}

void Choice::AddRow(Object* rows, const std::string& entry, float width) {
    Object* row = AddBox(entry, rows, {width, rowHeight}, entry == chosen ? marked : paper);
    row->SetLocalPosition({0, -static_cast<float>(row->Place()) * rowHeight, 0});
    row->Add<DragList>();
    // The handler keeps its own copy of the entry, so later changes to `entries` don't alter what
    // a row stands for.
    row->Add<Button>()->click.Add(this, [this, entry](Button*) {
        CloseList();
        Set(entry);
    });
    auto* label = Object::Make("Label", row)->Add<Label>();
    label->text = entry;
    if (const auto* own = object->GetBelow<Label>()) label->font = own->font;
    label->color = letters;
    label->depth = 1;
    label->shrink = true;
    label->size = {width - 16, rowHeight};
}

}  // namespace engine
