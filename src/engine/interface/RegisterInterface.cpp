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
    static const ValueType type{
        .name = "anchor",
        .read =
            [](void* value, std::string_view text, ReadContext&) {
                size_t comma = text.find(',');
                Anchor anchor{.set = true};
                if (comma == text.npos || !ReadFloat(text.substr(0, comma), anchor.share)) return false;
                if (!ReadInt(text.substr(comma + 1), anchor.offset)) return false;
                *static_cast<Anchor*>(value) = anchor;
                return true;
            },
        .write =
            [](const void* value) {
                auto& anchor = *static_cast<const Anchor*>(value);
                return anchor.set ? Format("{0},{1}", anchor.share, anchor.offset) : std::string();
            },
    };
    return type;
}

static void RegisterWidgets() {
    Describe<Root>("Root").Property<&Root::Height, &Root::SetHeight>("height");
    Describe<Panel>("Panel")
        .Field<&Panel::depth>("depth")
        .Field<&Panel::alpha>("alpha")
        .Field<&Panel::clip>("clip")
        .Field<&Panel::size>("size")
        .Field<&Panel::offset>("offset");
    Describe<Widget>("Widget")
        .Field<&Widget::size>("size")
        .Field<&Widget::color>("color")
        .Field<&Widget::depth>("depth")
        .Field<&Widget::pivot>("pivot")
        .Field<&Widget::left>("left")
        .Field<&Widget::right>("right")
        .Field<&Widget::top>("top")
        .Field<&Widget::bottom>("bottom")
        .Field<&Widget::anchorTo>("anchorTo");
    Describe<Blank>("Blank").Base<Widget>();
    Describe<Label>("Label")
        .Base<Widget>()
        .Field<&Label::text>("text")
        .Field<&Label::font>("font")
        .Field<&Label::align>("align")
        .Field<&Label::wrap>("wrap")
        .Field<&Label::shrink>("shrink")
        .Field<&Label::codes>("codes")
        .Field<&Label::bold>("bold")
        .Field<&Label::outline>("outline");
    Describe<Sprite>("Sprite")
        .Base<Widget>()
        .Field<&Sprite::sprite>("sprite")
        .Field<&Sprite::fill>("fill")
        .Field<&Sprite::fillFrom>("fillFrom")
        .Field<&Sprite::grey>("grey")
        .Field<&Sprite::spin>("spin");
    Describe<Picture>("Picture")
        .Base<Widget>()
        .Field<&Picture::picture>("picture")
        .Field<&Picture::part>("part")
        .Field<&Picture::grey>("grey");
    Describe<View>("View").Base<Widget>().Field<&View::camera>("camera");
}

static void RegisterControls() {
    Describe<TouchTarget>("TouchTarget")
        .Field<&TouchTarget::area>("area")
        .Field<&TouchTarget::areaCenter>("areaCenter")
        .Field<&TouchTarget::areaEnabled>("areaEnabled");
    Describe<TouchArea>("TouchArea")
        .Base<TouchTarget>()
        .Field<&TouchArea::area>("size")
        .Field<&TouchArea::areaCenter>("center")
        .Field<&TouchArea::areaEnabled>("enabled")
        .Field<&TouchArea::pressName>("press")
        .Field<&TouchArea::releaseName>("release")
        .Field<&TouchArea::clickName>("click")
        .Field<&TouchArea::bound>("bound");
    Describe<Button>("Button")
        .Base<TouchTarget>()
        .Field<&Button::usable>("enabled")
        .Field<&Button::normal>("normal")
        .Field<&Button::hover>("hover")
        .Field<&Button::pressed>("pressed")
        .Field<&Button::disabled>("disabled")
        .Field<&Button::grow>("grow")
        .Field<&Button::pressName>("press")
        .Field<&Button::releaseName>("release")
        .Field<&Button::clickName>("click")
        .Field<&Button::text>("text")
        .Field<&Button::bound>("bound");
    Describe<Toggle>("Toggle")
        .Base<TouchTarget>()
        .Field<&Toggle::group>("group")
        .Field<&Toggle::usable>("enabled")
        .Field<&Toggle::mark>("mark")
        .Field<&Toggle::changeName>("change")
        .Field<&Toggle::bound>("bound")
        .Property<&Toggle::On, &Toggle::SetQuiet>("on");
    Describe<Bar>("Bar")
        .Base<TouchTarget>()
        .Field<&Bar::front>("front")
        .Field<&Bar::thumb>("thumb")
        .Field<&Bar::drag>("drag")
        .Field<&Bar::changeName>("change")
        .Property<&Bar::Value, &Bar::SetQuiet>("value");
    Describe<InputField>("Input")
        .Base<TouchTarget>()
        .Field<&InputField::hint>("hint")
        .Field<&InputField::longest>("longest")
        .Field<&InputField::label>("label")
        .Field<&InputField::selectName>("select")
        .Field<&InputField::deselectName>("deselect")
        .Field<&InputField::changeName>("change")
        .Field<&InputField::submitName>("submit")
        .Property<&InputField::Text, &InputField::SetQuiet>("text");
    Describe<Choice>("Choice")
        .Base<TouchTarget>()
        .Field<&Choice::entries>("entries")
        .Field<&Choice::changeName>("change")
        .Property<&Choice::Chosen, &Choice::SetQuiet>("chosen");

    Describe<Grid>("Grid").Field<&Grid::cell>("cell").Field<&Grid::columns>("columns").Field<&Grid::order>("order");
    Describe<Table>("Table").Field<&Table::columns>("columns").Field<&Table::spacing>("spacing").Field<&Table::order>(
        "order");
    Describe<ScrollList>("ScrollList")
        .Base<TouchTarget>()
        .Field<&ScrollList::window>("window")
        .Field<&ScrollList::windowCenter>("windowCenter")
        .Field<&ScrollList::axis>("axis")
        .Field<&ScrollList::drag>("drag")
        .Field<&ScrollList::bar>("bar");
    Describe<DragList>("DragList").Field<&DragList::drag>("drag").Field<&DragList::list>("list");
}

void RegisterInterface() {
    RegisterWidgets();
    RegisterControls();
}

}  // namespace engine
