/*
 * Describes the effect components and the tween to the content reader: their names, their base and
 * the fields that content may set. Keys of curves get a reader of their own, as their text joins a
 * time with a value. A new field has to be listed in `RegisterEffects` to be known under its type
 * there.
 */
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
                // Filled apart from `value` and copied at the end, so a text that fails halfway
                // leaves the old key as it was.
                CurveKey key;
                std::string_view rest;
                if (!ReadKey(text, key.time, rest)) return false;
                if (rest.starts_with('#')) {
                    Color color;
                    if (!ValueTypeOf<Color>().Read(&color, rest, context)) return false;
                    // The colour shares the vector's place: red, green and blue become x, y and z,
                    // and opacity goes to `alpha`.
                    key.value = {color.r, color.g, color.b};
                    key.alpha = color.a;
                } else {
                    if (!ValueTypeOf<Vector3>().Read(&key.value, rest, context)) return false;
                    // One number can thus drive opacity as well: "0.5:0.2" gives alpha 0.2. Of a
                    // vector 2, 3, 4 alpha takes the 2.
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
        .Fields<&Particles::delay, &Particles::burst, &Particles::rate, &Particles::length, &Particles::loop,
                &Particles::shape, &Particles::radius, &Particles::life, &Particles::speed, &Particles::pull,
                &Particles::spin, &Particles::size, &Particles::color, &Particles::texture, &Particles::look,
                &Particles::local, &Particles::stretch, &Particles::nearer>();
    // `auto` is a C++ keyword and cannot name a member, so the name for content is given by hand.
    Describe<Curve>("Curve").Fields<&Curve::of, &Curve::keys, &Curve::length, &Curve::wrap>().Field<&Curve::automatic>(
        "auto");
    Describe<Trail>("Trail").Base<Renderer>().Fields<&Trail::width, &Trail::color, &Trail::seconds>();
    Describe<Trigger::Case>("Case")
        .Fields<&Trigger::Case::value, &Trigger::Case::show, &Trigger::Case::hide, &Trigger::Case::play>();
    Describe<Trigger>("Trigger").Fields<&Trigger::cases>().Operations<&Trigger::OnCustomTriggerWithValue>();
    Describe<Tint>("Tint").Fields<&Tint::color>();
    Describe<Cover>("Cover").Fields<&Cover::widget>();

    Describe<Tween>("Tween")
        .Fields<&Tween::kind, &Tween::to, &Tween::seconds, &Tween::delay, &Tween::curve, &Tween::wrap>()
        .Field<&Tween::automatic>("auto")
        .Fields<&Tween::receiver, &Tween::atEnd>();
    // `from` is read by a function since the tween must also know whether it was given. A failed
    // read leaves `hasFrom` false, and a copy takes over both values.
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
