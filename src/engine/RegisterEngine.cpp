/*
 * Tells the reflection tables which kinds exist, which named fields, properties and operations
 * each one offers, and how two compound values are read from text. RegisterEngine runs five static
 * functions, each a run of Describe chains that bind a text key to a member or an accessor pair.
 * Where one key has to set two members at once, AddCustom adds a field with its own reading and
 * copying code. Every base is described before the kinds that name it, also across functions:
 * Renderer comes from RegisterRenderers, ahead of Particles and Trail in RegisterEffects.
 */
#include "engine/RegisterEngine.h"

#include "engine/Audio.h"
#include "engine/Camera.h"
#include "engine/Clips.h"
#include "engine/ContentFile.h"
#include "engine/Effects.h"
#include "engine/EnumNames.h"
#include "engine/Physics.h"
#include "engine/Renderer.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "engine/Values.h"
#include "engine/Widgets.h"

namespace engine {

// Values with a form of their own ------------------------------------------------------------------------------------

/// "share,offset": where on the screen or the other widget, and how many whole units from there.
template <>
const ValueType& ValueTypeOf<Anchor>() {
    // A function-local static is built on the first call and then shared, so the returned
    // reference stays valid for the whole run. The specialization has to stand ahead of any use of
    // ValueTypeOf<Anchor> in this file, or the language would not allow it.
    static const ValueType type{
        .name = "anchor",
        .read =
            [](void* value, std::string_view text, ReadContext&) {
                size_t comma = text.find(',');
                // The text is parsed into a local first, so a failed read leaves the caller's
                // anchor as it was. A good one is marked as set: "0.5,12" gives share 0.5 and
                // offset 12.
                Anchor anchor{.set = true};
                // The comma is checked before substr uses it, because npos + 1 wraps to 0 and the
                // whole text would be taken as the offset.
                if (comma == text.npos || !ReadFloat(text.substr(0, comma), anchor.share)) return false;
                if (!ReadInt(text.substr(comma + 1), anchor.offset)) return false;
                *static_cast<Anchor*>(value) = anchor;
                return true;
            },
        .write =
            [](const void* value) {
                auto& anchor = *static_cast<const Anchor*>(value);
                // An anchor that is not set is written as empty text. That does not read back,
                // since reading insists on a comma.
                return anchor.set ? Format("{0},{1}", anchor.share, anchor.offset) : std::string();
            },
    };
    return type;
}

/// "time:value": a vector, one number for all of it, or a colour.
template <>
const ValueType& ValueTypeOf<CurveKey>() {
    // Unlike the anchor, this type supplies a reader and no writer.
    static const ValueType type{
        .name = "key",
        .read =
            [](void* value, std::string_view text, ReadContext& context) {
                CurveKey key;
                std::string_view rest;
                // ReadKey takes the time and leaves in rest what follows it; the first character
                // of rest then decides which form the value has.
                if (!ReadKey(text, key.time, rest)) return false;
                // A colour is spread over both members, red, green and blue into the vector and
                // its alpha beside it, so one key type serves both colours and vectors.
                if (rest.starts_with('#')) {
                    Color color;
                    if (!ValueTypeOf<Color>().Read(&color, rest, context)) return false;
                    key.value = {color.r, color.g, color.b};
                    key.alpha = color.a;
                } else {
                    if (!ValueTypeOf<Vector3>().Read(&key.value, rest, context)) return false;
                    // Without a colour, alpha repeats x. A key with one number, such as "0.5:0.3",
                    // therefore carries 0.3 as its alpha too, while a full vector gives its first
                    // component.
                    key.alpha = key.value.x;
                }
                *static_cast<CurveKey*>(value) = key;
                // The key is stored just above, after every part has been read, so a false return
                // never leaves half a key behind.
                return true;
            },
    };
    return type;
}

/// A value that is read in a way of its own; `Set` answers whether the text makes sense.
template <class T, auto Set, auto Copy>
static void AddCustom(std::string name) {
    // Set and Copy are template arguments, not parameters, so the lambdas below can call them
    // without capturing anything. Each use thus gets functions of its own at compile time.
    Field field;
    field.name = std::move(name);
    // The field is declared as text, whatever members lie behind it; Set receives the raw string
    // and does the conversion itself.
    field.type = &ValueTypeOf<std::string>();
    field.set = [](void* self, std::string_view text, ReadContext& context) {
        return Set(*static_cast<T*>(self), text, context);
    };
    // Copy gets the two objects and not the Twins, so it suits plain values that can be taken over
    // as they are. It must carry over every member that Set may change.
    field.copy = [](void* self, const void* original, const Twins&) {
        Copy(*static_cast<T*>(self), *static_cast<const T*>(original));
    };
    // The entry joins the fields of T's own kind, next to those added by Describe.
    detail::AddEntry(KindOf<T>().fields, std::move(field));
}

// Kinds --------------------------------------------------------------------------------------------------------------

static void RegisterWorld() {
    // The volume flag and the center are described once here; the three shapes reach them through
    // Base and list just their own measures.
    Describe<Collider>("Collider").Field<&Collider::volume>("volume").Field<&Collider::center>("center");
    Describe<BoxCollider>("BoxCollider").Base<Collider>().Field<&BoxCollider::size>("size");
    Describe<SphereCollider>("SphereCollider").Base<Collider>().Field<&SphereCollider::radius>("radius");
    Describe<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .Field<&CapsuleCollider::radius>("radius")
        .Field<&CapsuleCollider::height>("height");
    // The file goes through File and SetFile rather than straight into a member. The key "auto" is
    // a C++ keyword, so the member behind it has to be called automatic, here and in Curve, Tween
    // and Sound.
    Describe<Clips>("Clips").Property<&Clips::File, &Clips::SetFile>("file").Field<&Clips::automatic>("auto");

    Describe<Camera>("Camera")
        .Field<&Camera::fov>("fov")
        .Field<&Camera::ortho>("ortho")
        .Field<&Camera::depth>("depth")
        .Field<&Camera::grey>("grey")
        .Field<&Camera::only>("only")
        .Field<&Camera::into>("into");
    // One key covers both the way of clearing and the background: "none" and "depth" name a way,
    // and any other text has to be a colour.
    AddCustom<Camera,
              [](Camera& camera, std::string_view text, ReadContext& context) {
                  camera.clear = text == "none" ? Clear::None : text == "depth" ? Clear::Depth : Clear::Color;
                  // The short circuit skips the colour reader for "none" and "depth", which then
                  // succeed and leave the background alone.
                  return camera.clear != Clear::Color || ValueTypeOf<Color>().Read(&camera.background, text, context);
              },
              [](Camera& camera, const Camera& original) {
                  // Both members are copied, since the single key stands for the pair.
                  camera.clear = original.clear;
                  camera.background = original.background;
              }>("clear");
    Describe<Light>("Light")
        .Field<&Light::color>("color")
        .Field<&Light::strength>("strength")
        .Field<&Light::shadows>("shadows");
}

static void RegisterRenderers() {
    // Renderer has no fields of its own and is described so that others can name it as their base.
    Describe<Renderer>("Renderer");
    Describe<Mesh>("Mesh")
        .Base<Renderer>()
        .Field<&Mesh::shape>("shape")
        .Field<&Mesh::size>("size")
        .Field<&Mesh::color>("color")
        .Field<&Mesh::texture>("texture")
        .Field<&Mesh::look>("look")
        .Field<&Mesh::outline>("outline")
        .Field<&Mesh::bevel>("bevel")
        .Field<&Mesh::sides>("sides")
        .Field<&Mesh::arc>("arc")
        .Field<&Mesh::band>("band");
    Describe<Skin>("Skin").Base<Renderer>().Field<&Skin::look>("look").Field<&Skin::still>("still");
    // The world flag tells Line::Collect whether points are world positions already or must go
    // through the object's ToWorldPoint. Start and end values are blended by index, not by
    // distance: of three points, the middle one gets share 0.5 wherever it lies.
    Describe<Line>("Line")
        .Base<Renderer>()
        .Field<&Line::points>("points")
        .Field<&Line::world>("world")
        .Field<&Line::startWidth>("startWidth")
        .Field<&Line::endWidth>("endWidth")
        .Field<&Line::startColor>("startColor")
        .Field<&Line::endColor>("endColor");
}

static void RegisterEffects() {
    Describe<Particles>("Particles")
        .Base<Renderer>()
        .Field<&Particles::burst>("burst")
        .Field<&Particles::rate>("rate")
        .Field<&Particles::length>("length")
        .Field<&Particles::loop>("loop")
        .Field<&Particles::shape>("shape")
        .Field<&Particles::radius>("radius")
        .Field<&Particles::life>("life")
        .Field<&Particles::speed>("speed")
        .Field<&Particles::pull>("pull")
        .Field<&Particles::spin>("spin")
        .Field<&Particles::size>("size")
        .Field<&Particles::color>("color")
        .Field<&Particles::texture>("texture")
        .Field<&Particles::look>("look")
        .Field<&Particles::local>("local")
        .Field<&Particles::stretch>("stretch");
    Describe<Curve>("Curve")
        .Field<&Curve::of>("of")
        .Field<&Curve::keys>("keys")
        .Field<&Curve::length>("length")
        .Field<&Curve::wrap>("wrap")
        .Field<&Curve::automatic>("auto");
    Describe<Trail>("Trail")
        .Base<Renderer>()
        .Field<&Trail::width>("width")
        .Field<&Trail::color>("color")
        .Field<&Trail::seconds>("seconds");
    // Case is nested in Trigger but goes by its short name, and is described before the kind that
    // holds the cases.
    Describe<Trigger::Case>("Case")
        .Field<&Trigger::Case::value>("value")
        .Field<&Trigger::Case::show>("show")
        .Field<&Trigger::Case::hide>("hide")
        .Field<&Trigger::Case::play>("play");
    // Operation registers a method under a name, where Field registers a data member.
    Describe<Trigger>("Trigger").Field<&Trigger::cases>("cases").Operation<&Trigger::OnCustomTriggerWithValue>(
        "OnCustomTriggerWithValue");
    Describe<Cover>("Cover").Field<&Cover::widget>("widget");

    Describe<Tween>("Tween")
        .Field<&Tween::kind>("kind")
        .Field<&Tween::to>("to")
        .Field<&Tween::seconds>("seconds")
        .Field<&Tween::delay>("delay")
        .Field<&Tween::curve>("curve")
        .Field<&Tween::wrap>("wrap")
        .Field<&Tween::automatic>("auto")
        .Field<&Tween::receiver>("receiver")
        .Field<&Tween::atEnd>("atEnd");
    // "from" needs custom code because its presence is recorded as well as its vector; "to" has no
    // such flag and is a plain field.
    AddCustom<Tween,
              [](Tween& tween, std::string_view text, ReadContext& context) {
                  // The assignment is intended: the result of the read is both kept in hasFrom and
                  // returned, so text that fails to parse also clears the flag.
                  return tween.hasFrom = ValueTypeOf<Vector3>().Read(&tween.from, text, context);
              },
              [](Tween& tween, const Tween& original) {
                  // The flag travels with the vector, so a copy of a tween without a start has
                  // none either.
                  tween.hasFrom = original.hasFrom;
                  tween.from = original.from;
              }>("from");
    Describe<Sound>("Sound")
        .Field<&Sound::clip>("clip")
        .Field<&Sound::volume>("volume")
        .Field<&Sound::pitch>("pitch")
        .Field<&Sound::loop>("loop")
        .Field<&Sound::automatic>("auto");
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
    // Blank adds nothing to Widget's fields, yet needs its own entry to exist as a kind.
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
    // The keys are shorter than the member names: "size", "center" and "enabled" stand for area,
    // areaCenter and areaEnabled. The string is what content must spell, so a member can be
    // renamed freely but a key cannot.
    Describe<TouchArea>("TouchArea")
        .Base<TouchTarget>()
        .Field<&TouchArea::area>("size")
        .Field<&TouchArea::areaCenter>("center")
        .Field<&TouchArea::areaEnabled>("enabled")
        .Field<&TouchArea::pressName>("press")
        .Field<&TouchArea::releaseName>("release")
        .Field<&TouchArea::clickName>("click")
        .Field<&TouchArea::bound>("bound");
    // Here "enabled" is bound to usable, not to areaEnabled as in TouchArea; Toggle does the same.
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
    // The state is written through SetQuiet, not into a member. Bar's value, the input's text and
    // the choice's chosen entry are handled alike.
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
    // The kind is called "Input" although the class is InputField; lookups by name must use the
    // former.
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

    // Grid, Table and DragList name no base, so the TouchTarget fields are not offered on them,
    // unlike on ScrollList.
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

// The five functions above are static, so this is the one way in from other files, and their kinds
// are not described until it has run.
void RegisterEngine() {
    RegisterWorld();
    RegisterRenderers();
    RegisterEffects();
    RegisterWidgets();
    RegisterControls();
}

}  // namespace engine
