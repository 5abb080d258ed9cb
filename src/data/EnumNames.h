/*
 * Links the members of enumerations to their names, both ways, through one table per type. Each
 * specialization of EnumNames supplies an array of name and value pairs; NameOf searches it by
 * value and FromName by name, so both directions rest on the same rows. Some tables are written
 * out by hand, others are built by including a .def list under a macro that turns its entries into
 * rows. Another enumeration needs only its own specialization in namespace engine, as
 * FeatureInfo.cpp does; the two functions stay as they are.
 */
#pragma once

#include <string_view>
#include <utility>

#include "data/GameTerms.h"
#include "data/ZKBuffDefine.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKEventDefine.h"
#include "data/ZKGameDataDefine.h"
#include "data/ZKResourceInfoDefine.h"

// Enumerations whose members data or log lines name.

namespace engine {

// Only declared, so that NameOf or FromName for an enumeration without a table fails to compile
// instead of finding nothing.
template <class E>
struct EnumNames;

template <>
struct EnumNames<ZKGameDataDefine::EntityForm> {
    // An entry FORM(Name, 7) becomes the row {"Name", EntityForm::Name}; the number is dropped
    // because the enumeration supplies it. FORM is undefined right after, so that another place
    // can include the list with a different meaning.
    static constexpr std::pair<std::string_view, ZKGameDataDefine::EntityForm> all[] = {
#define FORM(name, value) {#name, ZKGameDataDefine::EntityForm::name},
#include "data/EntityForms.def"
#undef FORM
    };
};

template <>
struct EnumNames<ZKGameDataDefine::SocketBoneType> {
    using Socket = ZKGameDataDefine::SocketBoneType;
    // Written by hand: a socket left out here still compiles, but NameOf gives "" for it and
    // FromName doesn't find it.
    static constexpr std::pair<std::string_view, Socket> all[] = {{"Center", Socket::Center},
                                                                  {"HittedEffect", Socket::HittedEffect},
                                                                  {"Top", Socket::Top},
                                                                  {"AttackEffect", Socket::AttackEffect},
                                                                  {"AttackEffectLeft", Socket::AttackEffectLeft},
                                                                  {"AttackEffectRight", Socket::AttackEffectRight},
                                                                  {"WeaponEdgeRightEnd", Socket::WeaponEdgeRightEnd},
                                                                  {"Weapon", Socket::Weapon},
                                                                  {"Weapon1", Socket::Weapon1},
                                                                  {"Weapon2", Socket::Weapon2},
                                                                  {"Weapon3", Socket::Weapon3},
                                                                  {"Skill1", Socket::Skill1},
                                                                  {"Skill2", Socket::Skill2},
                                                                  {"Skill3", Socket::Skill3},
                                                                  {"Skill4", Socket::Skill4},
                                                                  {"Skill5", Socket::Skill5},
                                                                  {"Skill6", Socket::Skill6},
                                                                  {"Skill7", Socket::Skill7},
                                                                  {"Skill8", Socket::Skill8},
                                                                  {"Skill9", Socket::Skill9},
                                                                  {"Skill10", Socket::Skill10}};
};

template <>
struct EnumNames<ZKBuffDefine::Code> {
    // Invalid has its own row ahead of those from BuffCodes.def. Traces print these names through
    // NameOf(buffCode).
    static constexpr std::pair<std::string_view, ZKBuffDefine::Code> all[] = {
        {"Invalid", ZKBuffDefine::Code::Invalid},
#define CODE(name, value) {#name, ZKBuffDefine::Code::name},
#include "data/BuffCodes.def"
#undef CODE
    };
};

template <>
struct EnumNames<ZKEventDefine::Type> {
    // Built like the forms: an event added to EventTypes.def gets its name without a change here.
    static constexpr std::pair<std::string_view, ZKEventDefine::Type> all[] = {
#define EVENT(name, value) {#name, ZKEventDefine::Type::name},
#include "data/EventTypes.def"
#undef EVENT
    };
};

template <>
struct EnumNames<GameTerms::Mode> {
    using Mode = GameTerms::Mode;
    // None is a row like the others, so the text "None" is read as a mode and doesn't count as a
    // failure.
    static constexpr std::pair<std::string_view, Mode> all[] = {
        {"Campaign", Mode::Campaign},   {"Arena", Mode::Arena},
        {"Challenge", Mode::Challenge}, {"NormalMatch", Mode::NormalMatch},
        {"RankMatch", Mode::RankMatch}, {"PvE", Mode::PvE},
        {"Custom", Mode::Custom},       {"None", Mode::None}};
};

template <>
struct EnumNames<GameTerms::Team> {
    // Max can be named too, so FromName accepts "Max" as well as the sides.
    static constexpr std::pair<std::string_view, GameTerms::Team> all[] = {
        {"Neutral", GameTerms::Neutral}, {"Blue", GameTerms::Blue}, {"Red", GameTerms::Red}, {"Max", GameTerms::Max}};
};

template <>
struct EnumNames<ZKBuildOptionDefine::Production> {
    using Build = ZKBuildOptionDefine;
    static constexpr std::pair<std::string_view, Build::Production> all[] = {
        {"Publish", Build::Publish}, {"Demo", Build::Demo}, {"DeveloperTest", Build::DeveloperTest}};
};

template <>
struct EnumNames<ZKInAppPurchaseEvent::Market> {
    using Event = ZKInAppPurchaseEvent;
    static constexpr std::pair<std::string_view, Event::Market> all[] = {
        {"Invalid", Event::Invalid}, {"Test", Event::Test},     {"Demo", Event::Demo},
        {"Apple", Event::Apple},     {"Google", Event::Google}, {"TStore", Event::TStore},
        {"KT", Event::KT},           {"LGT", Event::LGT},       {"Naver", Event::Naver}};
};

template <>
struct EnumNames<ZKLocalization::Locale> {
    using Texts = ZKLocalization;
    // Text has to spell Japanease exactly as here, since FromName compares letter by letter.
    static constexpr std::pair<std::string_view, Texts::Locale> all[] = {
        {"System", Texts::System},   {"Korean", Texts::Korean},       {"English", Texts::English},
        {"Chinese", Texts::Chinese}, {"ChineseTW", Texts::ChineseTW}, {"Japanease", Texts::Japanease}};
};

template <>
struct EnumNames<ZKResourceInfoDefine::Type> {
    using Type = ZKResourceInfoDefine::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Invalid", Type::Invalid},         {"GlobalSettings", Type::GlobalSettings},
        {"CachePrefab", Type::CachePrefab}, {"TerrainMap", Type::TerrainMap},
        {"Action", Type::Action},           {"Sound", Type::Sound},
        {"UnitFeature", Type::UnitFeature}, {"UnitStatus", Type::UnitStatus},
        {"Mission", Type::Mission}};
};

}  // namespace engine

/// The member's name; of a value without one "".
template <class E>
std::string_view NameOf(E value) {
    // Takes the rows in order, so of two names with one value the first is returned. The view
    // points at a string literal and stays valid for the whole run.
    for (const auto& [name, each] : engine::EnumNames<E>::all)
        if (each == value) return name;
    return {};
}

/// The member of that name, in its exact letters. False, and `value` as it was, when there is none.
template <class E>
bool FromName(std::string_view name, E& value) {
    // The comma stores the member first and then returns true. For a team, "blue" is not "Blue"
    // and finds nothing.
    for (const auto& [each, member] : engine::EnumNames<E>::all)
        if (each == name) return value = member, true;
    return false;
}
