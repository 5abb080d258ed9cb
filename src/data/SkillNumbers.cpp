/*
 * Builds the text of figures for one skill out of a short pattern in its data. `SkillNumbers`
 * picks the skill and makes one lookup function per level, `Describe` takes the pattern apart and
 * fetches the translated words, and `Figures` asks each level for the fields that a place names.
 * The lookups refer to the `SkillInfo` without copying it, so they must not outlive the call.
 */
#include "data/SkillNumbers.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>

#include "data/SkillInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Object.h"

using engine::Kind;

static constexpr std::string_view Blank = "\u00A0";  // no line ends there

/// The text of a field by its name at one level; "" when there is none.
using Level = std::function<std::string(const std::string& name)>;

static std::string Written(const Kind* kind, const void* self, std::string_view name) {
    void* owner = const_cast<void*>(self);  // it is only read
    // An unknown kind, an unknown field or one without a place all end in "", which callers take
    // as "look elsewhere".
    const engine::Field* field = kind ? kind->FindField(name, owner) : nullptr;
    return field && field->place ? field->type->Write(field->place(owner)) : "";
}

static std::vector<Level> LevelsOf(const SkillInfo::SpecialSkillInfo& skill) {
    const Kind* kind = engine::Registry::Find(skill.skillType);
    // One fresh component serves all levels, and the lookups share its ownership; it is there only
    // to tell the defaults of the skill's class.
    const std::shared_ptr<engine::Component> fresh(kind && kind->makeComponent ? kind->makeComponent() : nullptr);
    std::vector<Level> levels;
    for (const SkillInfo::LevelInfo& level : skill.levelInfoList)
        levels.emplace_back([&level, kind, fresh](const std::string& name) {
            // The level's own property wins, then the default of the class, then the field of
            // `LevelInfo`. A class field thus hides a `LevelInfo` field of the same name unless it
            // is written as "".
            const auto& all = level.propertyInfoList;
            const auto own = std::ranges::find(all, name, &SkillInfo::LevelInfo::PropertyInfo::name);
            if (own != all.end()) return own->value;
            const std::string common = fresh ? Written(kind, kind->fromComponent(fresh.get()), name) : "";
            return common.empty() ? Written(engine::Registry::Find("LevelInfo"), &level, name) : common;
        });
    return levels;
}

static std::vector<Level> LevelsOf(const SkillInfo::PassiveInfo& passive) {
    return {[&passive](const std::string& name) {
        const std::vector<std::string> path = engine::Split(name, '.');
        const std::string text = Written(engine::Registry::Find("PassiveInfo"), &passive, path[0]);
        const std::vector<std::string> items = engine::Split(text, ';');
        // For "paramFloat.1" and a list written as "0.5;2" this picks "2"; without an index it is
        // the first item. An index past the end gives "".
        const auto item = path.size() > 1 ? static_cast<size_t>(engine::IntOr(path[1])) : 0;
        return item < items.size() ? items[item] : "";
    }};
}

/// "70 / 115 / 160 / 205", or one figure that holds for all levels.
static std::string Figures(const std::string& place, const std::vector<Level>& levels) {
    const bool isShare = place.ends_with('%');
    // `isShare` counts as 1 here and cuts off the "%".
    const std::vector<std::string> names = engine::Split(place.substr(0, place.size() - isShare), '+');
    std::vector<std::string> figures;
    for (const Level& level : levels) {
        double sum = 0;
        for (const std::string& name : names) {
            double value = 0;
            // An unreadable field shows the place itself, such as "{slowRate}", rather than a
            // wrong figure.
            if (!engine::ReadFloat(level(name), value)) return "{" + place + "}";
            sum += value;
        }
        // With a "%", -0.3 becomes "30".
        figures.push_back(engine::ToText(std::fabs(sum) * (isShare ? 100 : 1), "0.##"));  // the words tell the way
    }
    // `front` needs at least one level: a passive has exactly one, and `SkillNumbers` turns away
    // skills without any.
    if (std::ranges::count(figures, figures.front()) == std::ssize(figures)) return figures.front();
    std::string all;
    for (const std::string& figure : figures)
        all += all.empty() ? figure : engine::Format("{0}/{0}{1}", Blank, figure);
    return all;
}

static std::string Describe(const std::string& numbers, const std::vector<Level>& levels) {
    const std::string join(Blank);
    std::string text;
    for (const std::string& fact : engine::Split(numbers, ';')) {
        if (!text.empty()) text += join + "· ";
        for (const std::string& piece : engine::Split(fact, ',')) {
            std::vector<std::string> places = engine::Split(engine::Trim(piece), ' ');
            std::string words = ZKLocalization::getString("skillNumber" + places.front());
            // Ties a figure to the word before it and to the unit "s" behind it, so that no line
            // ends between them.
            words = engine::Replace(engine::Replace(words, " {", join + "{"), "} s", "}" + join + "s");
            // The key has served its purpose; now the first field stands at index 0 and fills {0}.
            places.erase(places.begin());
            for (std::string& place : places)
                place = Figures(place, levels);
            if (!text.empty() && !text.ends_with(' ')) text += ' ';
            text += engine::FormatAll(words, places);
        }
    }
    return text;
}

std::string SkillNumbers(const SkillInfo& skills, int index) {
    if (index == 0) {
        const auto& passive = skills.passiveSkill;
        return passive && !passive->numbers.empty() ? Describe(passive->numbers, LevelsOf(*passive)) : "";
    }
    // An index below 0 turns into a huge slot and is caught by the size check.
    const auto slot = static_cast<size_t>(index) - 1;
    if (slot >= skills.specialSkillList.size() || skills.specialSkillList[slot].levelInfoList.empty()) return "";
    const SkillInfo::SpecialSkillInfo& skill = skills.specialSkillList[slot];
    const std::vector<Level> levels = LevelsOf(skill);
    constexpr std::string_view costs = "Cost costMagicPoint; CoolTime coolTime";
    const std::vector<std::string> lines = engine::Split(skill.numbers, '|');
    // The reach goes in front of the costs, on the second line.
    const std::string reach = lines.size() > 1 ? lines[1] + "; " : "";
    return Describe(lines[0], levels) + "\n" + Describe(reach + std::string(costs), levels);
}
