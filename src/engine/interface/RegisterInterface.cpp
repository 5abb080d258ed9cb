/*
 * Makes the interface's components known under the names by which they and their values are
 * described, and teaches the value system to read and write anchors as text. RegisterInterface
 * runs both halves. Each base is described before the types that name it, and those add just their
 * own entries. Field gives an entry an explicit name, while Property goes through a getter and a
 * setter.
 */
#include "engine/base/Text.h"
#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widget.h"
#include "engine/scene/EnumNames.h"
#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Values.h"

namespace engine {

/// "share,offset": where on the screen or the other widget, and how many whole units from there.
template <>
const ValueType& ValueTypeOf<Anchor>() {
    // Built at the first call; later calls return the same object.
    static const ValueType type{
        .name = "anchor",
        .read =
            [](void* value, std::string_view text, ReadContext&) {
                size_t comma = text.find(',');
                // Filled apart from the target, so text that fails halfway leaves the old value
                // untouched. "0.5,-20" gives a share of 0.5 and an offset of -20.
                Anchor anchor{.set = true};
                if (comma == text.npos || !ReadFloat(text.substr(0, comma), anchor.share)) return false;
                if (!ReadInt(text.substr(comma + 1), anchor.offset)) return false;
                *static_cast<Anchor*>(value) = anchor;
                return true;
            },
        .write =
            [](const void* value) {
                auto& anchor = *static_cast<const Anchor*>(value);
                // An anchor that is not set becomes empty text and not "0,0", which would be a
                // real place.
                return anchor.set ? Format("{0},{1}", anchor.share, anchor.offset) : std::string();
            },
    };
    return type;
}

static void RegisterWidgets() {
    // The height goes through SetHeight and is not stored directly.
    Describe<Root>("Root").Property<&Root::DesignHeight, &Root::SetHeight>("height");
    Describe<Panel>("Panel").Fields<&Panel::depth, &Panel::alpha, &Panel::clip, &Panel::size, &Panel::offset>();
    Describe<Widget>("Widget")
        .Fields<&Widget::size, &Widget::color, &Widget::depth, &Widget::pivot, &Widget::left, &Widget::right,
                &Widget::top, &Widget::bottom, &Widget::anchorTo>();
    Describe<Blank>("Blank").Base<Widget>();
    Describe<Label>("Label")
        .Base<Widget>()
        .Fields<&Label::text, &Label::font, &Label::align, &Label::wrap, &Label::shrink, &Label::codes, &Label::bold,
                &Label::outline>();
    Describe<Sprite>("Sprite")
        .Base<Widget>()
        .Fields<&Sprite::sprite, &Sprite::fill, &Sprite::fillFrom, &Sprite::grey, &Sprite::spin>();
    Describe<Picture>("Picture").Base<Widget>().Fields<&Picture::picture, &Picture::part, &Picture::grey>();
    Describe<View>("View").Base<Widget>().Fields<&View::camera>();
}

static void RegisterControls() {
    Describe<TouchTarget>("TouchTarget")
        .Fields<&TouchTarget::area, &TouchTarget::areaCenter, &TouchTarget::areaEnabled>();
    // The inherited area fields get shorter names here. The three handler names are texts for
    // CallHandler: "Operation" is looked for from the control upwards, "Object.Operation" at the
    // named object.
    Describe<TouchArea>("TouchArea")
        .Base<TouchTarget>()
        .Field<&TouchArea::area>("size")
        .Field<&TouchArea::areaCenter>("center")
        .Field<&TouchArea::areaEnabled>("enabled")
        .Field<&TouchArea::pressName>("press")
        .Field<&TouchArea::releaseName>("release")
        .Field<&TouchArea::clickName>("click")
        .Fields<&TouchArea::bound>();
    // Here "enabled" means usable, whereas for a touch area it means areaEnabled, which decides
    // whether Topmost finds the control at all. The two switches are separate.
    Describe<Button>("Button")
        .Base<TouchTarget>()
        .Field<&Button::usable>("enabled")
        .Fields<&Button::normal, &Button::hover, &Button::pressed, &Button::disabled, &Button::grow>()
        .Field<&Button::pressName>("press")
        .Field<&Button::releaseName>("release")
        .Field<&Button::clickName>("click")
        .Fields<&Button::text, &Button::bound>();
    Describe<Toggle>("Toggle")
        .Base<TouchTarget>()
        .Fields<&Toggle::group>()
        .Field<&Toggle::usable>("enabled")
        .Fields<&Toggle::mark>()
        .Field<&Toggle::changeName>("change")
        .Fields<&Toggle::bound>()
        .Property<&Toggle::On, &Toggle::SetQuiet>("on");
    // The value goes through SetQuiet, the same way by which a scroll list moves its bar.
    Describe<Bar>("Bar")
        .Base<TouchTarget>()
        .Fields<&Bar::front, &Bar::thumb, &Bar::drag>()
        .Field<&Bar::changeName>("change")
        .Property<&Bar::Value, &Bar::SetQuiet>("value");
    // The described name is "Input", unlike the class name.
    Describe<InputField>("Input")
        .Base<TouchTarget>()
        .Fields<&InputField::hint, &InputField::longest, &InputField::label>()
        .Field<&InputField::selectName>("select")
        .Field<&InputField::deselectName>("deselect")
        .Field<&InputField::changeName>("change")
        .Field<&InputField::submitName>("submit")
        .Property<&InputField::Text, &InputField::SetQuiet>("text");
    Describe<Choice>("Choice")
        .Base<TouchTarget>()
        .Fields<&Choice::entries>()
        .Field<&Choice::changeName>("change")
        .Property<&Choice::Chosen, &Choice::SetQuiet>("chosen");

    // The order comes from List, which has no description of its own, so Grid and Table each list
    // it themselves.
    Describe<Grid>("Grid").Fields<&Grid::cell, &Grid::columns, &Grid::order>();
    Describe<Table>("Table").Fields<&Table::columns, &Table::spacing>().Fields<&Table::order>();
    // The start and the last shown bar value stay out: the list finds them itself while running.
    Describe<ScrollList>("ScrollList")
        .Base<TouchTarget>()
        .Fields<&ScrollList::window, &ScrollList::windowCenter, &ScrollList::axis, &ScrollList::drag,
                &ScrollList::bar>();
    // This is no touch target, so its object needs one beside it to be hit; the press then looks
    // here for the list to drag.
    Describe<DragList>("DragList").Fields<&DragList::drag, &DragList::list>();
}

void RegisterInterface() {
    RegisterWidgets();
    RegisterControls();
}

}  // namespace engine
