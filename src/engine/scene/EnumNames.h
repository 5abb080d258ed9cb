/*
 * Pairs the words used in data with the values of the engine's enumerations, as one specialization
 * of EnumNames for each type, with its pairs in a constant array. The words are part of the data
 * format, so renaming one changes what existing files must say. A specialization has to be seen
 * before code first uses EnumNames for that type, which is why Clips.cpp includes this before it
 * reads a clip's wrap.
 */
#pragma once

// How data writes the engine's enumerations. Only files that describe classes to the registry include this.

#include <string_view>
#include <utility>

#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"

namespace engine {

template <>
struct EnumNames<Wrap> {
    // AdvanceTime in Clips.cpp gives these their meaning: "once" ends the clip, "loop" begins
    // again, "hold" stays at the edge it reached, and "backAndForth" turns round. A clip that
    // names none plays once.
    static constexpr std::pair<std::string_view, Wrap> all[] = {
        {"once", Wrap::Once}, {"loop", Wrap::Loop}, {"hold", Wrap::Hold}, {"backAndForth", Wrap::BackAndForth}};
};

template <>
struct EnumNames<Align> {
    static constexpr std::pair<std::string_view, Align> all[] = {
        {"left", Align::Left}, {"center", Align::Center}, {"right", Align::Right}};
};

template <>
struct EnumNames<FillFrom> {
    static constexpr std::pair<std::string_view, FillFrom> all[] = {{"left", FillFrom::Left},
                                                                    {"right", FillFrom::Right},
                                                                    {"top", FillFrom::Top},
                                                                    {"bottom", FillFrom::Bottom},
                                                                    {"round", FillFrom::Round}};
};

template <>
struct EnumNames<ListOrder> {
    static constexpr std::pair<std::string_view, ListOrder> all[] = {{"child", ListOrder::Child},
                                                                     {"name", ListOrder::Name}};
};

template <>
struct EnumNames<Axis> {
    // "both" is a word of Ease too. Words need to differ only within one table, since the type
    // picks the table.
    static constexpr std::pair<std::string_view, Axis> all[] = {
        {"horizontal", Axis::Horizontal}, {"vertical", Axis::Vertical}, {"both", Axis::Both}};
};

template <>
struct EnumNames<EmitShape> {
    static constexpr std::pair<std::string_view, EmitShape> all[] = {
        {"point", EmitShape::Point}, {"sphere", EmitShape::Sphere}, {"disc", EmitShape::Disc},
        {"ring", EmitShape::Ring},   {"cone", EmitShape::Cone},     {"box", EmitShape::Box}};
};

template <>
struct EnumNames<CurveOf> {
    static constexpr std::pair<std::string_view, CurveOf> all[] = {
        {"scale", CurveOf::Scale}, {"position", CurveOf::Position}, {"turn", CurveOf::Turn},
        {"color", CurveOf::Color}, {"alpha", CurveOf::Alpha},       {"shift", CurveOf::Shift}};
};

template <>
struct EnumNames<TweenKind> {
    // These four words also stand in the table of CurveOf, where they give values of that other
    // type.
    static constexpr std::pair<std::string_view, TweenKind> all[] = {{"alpha", TweenKind::Alpha},
                                                                     {"scale", TweenKind::Scale},
                                                                     {"position", TweenKind::Position},
                                                                     {"turn", TweenKind::Turn}};
};

template <>
struct EnumNames<Ease> {
    static constexpr std::pair<std::string_view, Ease> all[] = {
        {"linear", Ease::Linear}, {"in", Ease::In}, {"out", Ease::Out}, {"both", Ease::Both}, {"bounce", Ease::Bounce}};
};

}  // namespace engine
