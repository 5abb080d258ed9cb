/*
 * Loads the table of upgrades from its resource and answers lookups in its three tiers. Load finds
 * the text and lets a small Loader read it into a new FeatureInfo, which callers then share
 * read-only. The getters go through two checked At helpers, so an index out of range gives null
 * and never reaches the arrays. The end describes the types and the names of the upgrades to the
 * engine.
 */
#include "data/FeatureInfo.h"

#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Log.h"
#include "engine/base/XmlRecord.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Values.h"

static constexpr const char* FileName = "FeatureData";

namespace {

// Fits FeatureInfo to the common loader: the base class works on the text and calls ReadInto,
// which fills the object given here.
class Loader final : public ZKResInfoLoaderBase {
public:
    explicit Loader(FeatureInfo& info) : ZKResInfoLoaderBase(FileName), info(info) {}

private:
    // The table argument stays unused, because the record goes straight into info.
    bool ReadInto(ZKResourceInfoTableBase*, const std::string& document, std::string& error) const override {
        return engine::ReadRecord(document, info, &error);
    }

    // Only a reference: the FeatureInfo has to outlive the Loader, as it does in Load.
    FeatureInfo& info;
};

}  // namespace

std::shared_ptr<const FeatureInfo> FeatureInfo::Load(bool* isDamaged) {
    const std::string path = ZKResourceInfoDefine::Path(FileName);
    const std::optional<std::string> text = engine::Resources::Text(path);
    if (!text) {
        // A missing table is logged only when debug lines are on; isDamaged stays untouched, so
        // null without the flag means "not there".
        if (engine::Log::DebugLines()) engine::Log::Error("Cannot find " + path);
        return nullptr;
    }
    auto info = std::make_shared<FeatureInfo>();
    if (Loader(*info).LoadWithTextAsset(*text)) return info;
    // Is only ever set to true, so the caller has to start it at false. What was read so far is
    // dropped with info.
    if (isDamaged) *isDamaged = true;
    return nullptr;
}

// Valid indexes are 0 to 4; -1 or 5 gives null. The pointer leads into the table and holds only as
// long as the table lives.
static const FeatureInfo::Item* At(const FeatureInfo::Type& group, int i) {
    return i >= 0 && i < FeatureInfo::MAX_TYPE ? &group.item[i] : nullptr;
}
// Picks the group by the first choice, then the item within it: first 3 and i 1 give
// groups[3].item[1]. Either index out of range gives null.
static const FeatureInfo::Item* At(const std::array<FeatureInfo::Type, FeatureInfo::MAX_TYPE>& groups, int first,
                                   int i) {
    return first >= 0 && first < FeatureInfo::MAX_TYPE ? At(groups[first], i) : nullptr;
}

const FeatureInfo::Item* FeatureInfo::GetFirst(int i) const {
    return At(step1, i);
}
const FeatureInfo::Item* FeatureInfo::GetSecond(int firstIdx, int i) const {
    return At(step2, firstIdx, i);
}
const FeatureInfo::Item* FeatureInfo::GetThird(int firstIdx, int i) const {
    return At(step3, firstIdx, i);
}
// GetItem(2, 3, 1) is step2[3].item[1], while step 1 ignores firstIdx.
const FeatureInfo::Item* FeatureInfo::GetItem(int step, int firstIdx, int i) const {
    return step == 1 ? GetFirst(i) : step == 2 ? GetSecond(firstIdx, i) : GetThird(firstIdx, i);
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<FeatureInfo::FeatureType> {
    using Type = FeatureInfo::FeatureType;
    // Stands ahead of RegisterFeatureInfo, since a specialization has to be declared before its
    // first use. Names are matched by their exact letters, so data must write "AmorPenetration" as
    // it is here.
    static constexpr std::pair<std::string_view, Type> all[] = {{"AttackDamage", Type::AttackDamage},
                                                                {"AbilityPower", Type::AbilityPower},
                                                                {"HealthPoint", Type::HealthPoint},
                                                                {"ManaPoint", Type::ManaPoint},
                                                                {"MovementSpeed", Type::MovementSpeed},
                                                                {"CriticalHitRate", Type::CriticalHitRate},
                                                                {"AttackSpeed", Type::AttackSpeed},
                                                                {"HPSteal", Type::HPSteal},
                                                                {"AmorPenetration", Type::AmorPenetration},
                                                                {"SkillVampiric", Type::SkillVampiric},
                                                                {"CooldownReduction", Type::CooldownReduction},
                                                                {"MagicPenetration", Type::MagicPenetration},
                                                                {"HealthRegen", Type::HealthRegen},
                                                                {"Defense", Type::Defense},
                                                                {"MagicResist", Type::MagicResist},
                                                                {"ManaRegen", Type::ManaRegen}};
};

// Describes from the inside out: the item, the group that holds five of them, then the whole
// table.
void RegisterFeatureInfo() {
    engine::Describe<FeatureInfo::Item>("Item")
        .Fields<&FeatureInfo::Item::type, &FeatureInfo::Item::value, &FeatureInfo::Item::cost>();
    engine::Describe<FeatureInfo::Type>("Type").Fields<&FeatureInfo::Type::item>();
    engine::Describe<FeatureInfo>("FeatureInfo")
        .Fields<&FeatureInfo::step1, &FeatureInfo::step2, &FeatureInfo::step3>();
}
