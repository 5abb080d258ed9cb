#include "engine/base/Text.h"
#include "engine/draw/Effects.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/EnumNames.h"
#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"

namespace engine {

/// "time:value": a vector, one number for all of it, or a colour.
template <>
const ValueType& ValueTypeOf<CurveKey>() {
    static const ValueType type{
        .name = "key",
        .read =
            [](void* value, std::string_view text, ReadContext& context) {
                CurveKey key;
                std::string_view rest;
                if (!ReadKey(text, key.time, rest)) return false;
                if (rest.starts_with('#')) {
                    Color color;
                    if (!ValueTypeOf<Color>().Read(&color, rest, context)) return false;
                    key.value = {color.r, color.g, color.b};
                    key.alpha = color.a;
                } else {
                    if (!ValueTypeOf<Vector3>().Read(&key.value, rest, context)) return false;
                    key.alpha = key.value.x;
                }
                *static_cast<CurveKey*>(value) = key;
                return true;
            },
    };
    return type;
}

void RegisterEffects() {
    Describe<Particles>("Particles")
        .Base<Renderer>()
        .Field<&Particles::delay>("delay")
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
        .Field<&Particles::stretch>("stretch")
        .Field<&Particles::nearer>("nearer");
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
    Describe<Trigger::Case>("Case")
        .Field<&Trigger::Case::value>("value")
        .Field<&Trigger::Case::show>("show")
        .Field<&Trigger::Case::hide>("hide")
        .Field<&Trigger::Case::play>("play");
    Describe<Trigger>("Trigger").Field<&Trigger::cases>("cases").Operation<&Trigger::OnCustomTriggerWithValue>(
        "OnCustomTriggerWithValue");
    Describe<Tint>("Tint").Field<&Tint::color>("color");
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
    AddCustom<Tween,
              [](Tween& tween, std::string_view text, ReadContext& context) {
                  return tween.hasFrom = ValueTypeOf<Vector3>().Read(&tween.from, text, context);
              },
              [](Tween& tween, const Tween& original) {
                  tween.hasFrom = original.hasFrom;
                  tween.from = original.from;
              }>("from");
}

}  // namespace engine
