#include "data/RegisterData.h"

#include "data/AssetBundlePatchList.h"
#include "data/FeatureInfo.h"
#include "data/LocalText.h"
#include "data/MessageBox.h"
#include "data/MissionInfo.h"
#include "data/UnitStatus.h"
#include "data/ZKSoundContainer.h"
#include "engine/Values.h"
#include "engine/Widgets.h"

using engine::Describe;

namespace engine {

template <>
struct EnumNames<UnitStatus::Type> {
    using Type = UnitStatus::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Hero", Type::Hero},         {"Minion", Type::Minion},   {"Neutral", Type::Neutral},
        {"Merchant", Type::Merchant}, {"Crystal", Type::Crystal}, {"Monster", Type::Monster},
        {"Nexus", Type::Nexus},       {"Tower", Type::Tower}};
};

template <>
struct EnumNames<MissionInfo::Type> {
    using Type = MissionInfo::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Practice", Type::Practice}, {"Campaign", Type::Campaign}, {"PvP", Type::PvP}, {"Custom", Type::Custom}};
};

template <>
struct EnumNames<FeatureInfo::FeatureType> {
    using Type = FeatureInfo::FeatureType;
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

template <>
struct EnumNames<ZKSkillScriptDefine::SkillPassiveTrigger> {
    using Trigger = ZKSkillScriptDefine::SkillPassiveTrigger;
    static constexpr std::pair<std::string_view, Trigger> all[] = {{"Invalid", Trigger::Invalid},
                                                                   {"ChangedStatus", Trigger::ChangedStatus},
                                                                   {"CoolTime", Trigger::CoolTime},
                                                                   {"AfterNormalAttack", Trigger::AfterNormalAttack},
                                                                   {"CountNormalAttack", Trigger::CountNormalAttack},
                                                                   {"AfterSkill", Trigger::AfterSkill},
                                                                   {"Custom", Trigger::Custom},
                                                                   {"Death", Trigger::Death},
                                                                   {"Alive", Trigger::Alive},
                                                                   {"CountSkillAttack", Trigger::CountSkillAttack},
                                                                   {"LevelUP", Trigger::LevelUP}};
};

template <>
struct EnumNames<ZKSkillScriptDefine::SkillPassiveEffect> {
    using Effect = ZKSkillScriptDefine::SkillPassiveEffect;
    static constexpr std::pair<std::string_view, Effect> all[] = {{"Invalid", Effect::Invalid},
                                                                  {"ChangeStatus", Effect::ChangeStatus},
                                                                  {"DefToAD", Effect::DefToAD},
                                                                  {"BuffToTarget", Effect::BuffToTarget},
                                                                  {"BuffToRandomTarget", Effect::BuffToRandomTarget},
                                                                  {"BuffToMe", Effect::BuffToMe},
                                                                  {"Custom", Effect::Custom}};
};

}  // namespace engine

static void DescribePatchList() {
    using List = AssetBundlePatchList;
    using Info = List::PatchInfo;
    Describe<Info>("PatchInfo")
        .Field<&Info::name>("name")
        .Field<&Info::version>("version")
        .Field<&Info::crc>("crc")
        .Field<&Info::size>("size");
    Describe<List>("AssetBundlePatchList")
        .Field<&List::patchVersion>("patchVersion")
        .Field<&List::bundleVersion>("bundleVersion")
        .Field<&List::platform>("platform")
        .Field<&List::patchList>("patchList");
}

static void DescribeSkills() {
    using Melee = SkillInfo::DefaultMeleeInfo;
    Describe<Melee>("DefaultMeleeInfo")
        .Field<&Melee::totalProcessTime>("totalProcessTime")
        .Field<&Melee::areaRad>("areaRad")
        .Field<&Melee::distance>("distance")
        .Field<&Melee::animationName>("animationName")
        .Field<&Melee::attackSound>("attackSound")
        .Field<&Melee::hitSound>("hitSound")
        .Field<&Melee::hitEffect>("hitEffect")
        .Field<&Melee::attackEffect>("attackEffect")
        .Field<&Melee::damageHitTime>("damageHitTime");
    using Range = SkillInfo::DefaultRangeInfo;
    Describe<Range>("DefaultRangeInfo")
        .Field<&Range::totalProcessTime>("totalProcessTime")
        .Field<&Range::areaRad>("areaRad")
        .Field<&Range::distance>("distance")
        .Field<&Range::animationName>("animationName")
        .Field<&Range::firingSound>("firingSound")
        .Field<&Range::hitSound>("hitSound")
        .Field<&Range::firingEffect>("firingEffect")
        .Field<&Range::hitEffect>("hitEffect")
        .Field<&Range::projectileName>("projectileName")
        .Field<&Range::projectileLifeTime>("projectileLifeTime")
        .Field<&Range::speed>("speed")
        .Field<&Range::fireTime>("fireTime")
        .Field<&Range::rad>("rad")
        .Field<&Range::isLookAtTarget>("isLookAtTarget");
    using Passive = SkillInfo::PassiveInfo;
    Describe<Passive>("PassiveInfo")
        .Field<&Passive::trigger>("trigger")
        .Field<&Passive::effect>("effect")
        .Field<&Passive::triggerConditionValue>("triggerConditionValue")
        .Field<&Passive::paramInt>("paramInt")
        .Field<&Passive::paramFloat>("paramFloat");
    using Level = SkillInfo::LevelInfo;
    using Property = Level::PropertyInfo;
    Describe<Property>("PropertyInfo").Field<&Property::name>("name").Field<&Property::value>("value");
    Describe<Level>("LevelInfo")
        .Field<&Level::requiredUnitLevel>("requiredUnitLevel")
        .Field<&Level::duration>("duration")
        .Field<&Level::costMagicPoint>("costMagicPoint")
        .Field<&Level::range>("range")
        .Field<&Level::coolTime>("coolTime")
        .Field<&Level::propertyInfoList>("propertyInfoList");
    using Special = SkillInfo::SpecialSkillInfo;
    Describe<Special>("SpecialSkillInfo")
        .Field<&Special::skillType>("skillType")
        .Field<&Special::levelInfoList>("levelInfoList");
    Describe<SkillInfo>("SkillInfo")
        .Field<&SkillInfo::defaultMelee>("defaultMelee")
        .Field<&SkillInfo::defaultRange>("defaultRange")
        .Field<&SkillInfo::passiveSkill>("passiveSkill")
        .Field<&SkillInfo::specialSkillList>("specialSkillList");
}

static void DescribeUnits() {
    using Feature = AIFeature::FeatureData;
    Describe<Feature>("FeatureData")
        .Field<&Feature::level>("level")
        .Field<&Feature::slot>("slot")
        .Field<&Feature::feature>("feature");
    Describe<AIFeature>("AIFeature").Field<&AIFeature::featureList>("featureList");
    using State = UnitStatus::state;
    Describe<State>("state")
        .Field<&State::Health>("Health")
        .Field<&State::HealthRegen>("HealthRegen")
        .Field<&State::Mana>("Mana")
        .Field<&State::ManaRegen>("ManaRegen")
        .Field<&State::AttackDamage>("AttackDamage")
        .Field<&State::Armor>("Armor")
        .Field<&State::MagicResist>("MagicResist")
        .Field<&State::AttackSpeed>("AttackSpeed")
        .Field<&State::MovementSpeed>("MovementSpeed")
        .Field<&State::Range>("Range")
        .Field<&State::Sight>("Sight")
        .Field<&State::Exp>("Exp");
    using AI = ZKResInfo_UnitFeature::AI;
    Describe<AI>("AI")
        .Field<&AI::isAttackOnSpotted>("isAttackOnSpotted")
        .Field<&AI::isSiegeMode>("isSiegeMode")
        .Field<&AI::isFaceTargetDuringAttack>("isFaceTargetDuringAttack")
        .Field<&AI::customAIName>("customAIName");
    using Art = ZKResInfo_UnitFeature::Art;
    Describe<Art>("Art")
        .Field<&Art::projectileImpact_Y>("projectileImpact_Y")
        .Field<&Art::posProjectileLaunch>("posProjectileLaunch")
        .Field<&Art::modelScale>("modelScale")
        .Field<&Art::shadowScale>("shadowScale")
        .Field<&Art::indicatorScale>("indicatorScale")
        .Field<&Art::statusInfoUIHeight>("statusInfoUIHeight")
        .Field<&Art::affectedInfoUIHeight>("affectedInfoUIHeight");
    Describe<UnitStatus>("UnitStatus")
        .Field<&UnitStatus::type>("type")
        .Field<&UnitStatus::name>("name")
        .Field<&UnitStatus::code>("code")
        .Field<&UnitStatus::maxLevel>("maxLevel")
        .Field<&UnitStatus::rewardExp>("rewardExp")
        .Field<&UnitStatus::rewardGold>("rewardGold")
        .Field<&UnitStatus::status>("status")
        .Field<&UnitStatus::lvupStatus>("lvupStatus")
        .Field<&UnitStatus::gradeHP>("gradeHP")
        .Field<&UnitStatus::gradeAD>("gradeAD")
        .Field<&UnitStatus::gradeAP>("gradeAP")
        .Field<&UnitStatus::levelHP>("levelHP")
        .Field<&UnitStatus::levelAD>("levelAD")
        .Field<&UnitStatus::levelAP>("levelAP")
        .Field<&UnitStatus::formCode>("formCode")
        .Field<&UnitStatus::linkedPrefabID>("linkedPrefabID")
        .Field<&UnitStatus::ai>("ai")
        .Field<&UnitStatus::art>("art")
        .Field<&UnitStatus::skillInfo>("skillInfo")
        .Field<&UnitStatus::aiFeature>("aiFeature");
}

static void DescribeMissions() {
    using Turret = MissionInfo::TurretInfo;
    Describe<Turret>("TurretInfo")
        .Field<&Turret::tier>("tier")
        .Field<&Turret::code>("code")
        .Field<&Turret::posIndex>("posIndex");
    using Force = MissionInfo::ForceInfo;
    Describe<Force>("ForceInfo")
        .Field<&Force::oddWaveMinionCodeList>("oddWaveMinionCodeList")
        .Field<&Force::evenWaveMinionCodeList>("evenWaveMinionCodeList")
        .Field<&Force::turretInfoList>("turretInfoList");
    using Neutral = MissionInfo::NeutralUnitInfo;
    Describe<Neutral>("NeutralUnitInfo")
        .Field<&Neutral::code>("code")
        .Field<&Neutral::posIndex>("posIndex")
        .Field<&Neutral::respawnTime>("respawnTime")
        .Field<&Neutral::group>("group");
    Describe<MissionInfo>("MissionInfo")
        .Field<&MissionInfo::type>("type")
        .Field<&MissionInfo::name>("name")
        .Field<&MissionInfo::code>("code")
        .Field<&MissionInfo::mapCode>("mapCode")
        .Field<&MissionInfo::startMoney>("startMoney")
        .Field<&MissionInfo::entkingSpawnTime>("entkingSpawnTime")
        .Field<&MissionInfo::entkingRewpawnTime>("entkingRewpawnTime")
        .Field<&MissionInfo::minionSpawnTime>("minionSpawnTime")
        .Field<&MissionInfo::minionRespawnTime>("minionRespawnTime")
        .Field<&MissionInfo::forceInfo>("forceInfo")
        .Field<&MissionInfo::neutralUnitInfoList>("neutralUnitInfoList");
}

static void DescribeUpgrades() {
    using Item = FeatureInfo::Item;
    Describe<Item>("Item").Field<&Item::type>("type").Field<&Item::value>("value").Field<&Item::cost>("cost");
    Describe<FeatureInfo::Type>("Type").Field<&FeatureInfo::Type::item>("item");
    Describe<FeatureInfo>("FeatureInfo")
        .Field<&FeatureInfo::step1>("step1")
        .Field<&FeatureInfo::step2>("step2")
        .Field<&FeatureInfo::step3>("step3");
}

static void DescribeMessageBox() {
    Describe<MessageBox>("MessageBox")
        .Field<&MessageBox::camera>("camera")
        .Field<&MessageBox::banner>("banner")
        .Field<&MessageBox::titleLabel>("titleLabel")
        .Field<&MessageBox::descLabel>("descLabel")
        .Field<&MessageBox::alertLabel>("alertLabel")
        .Field<&MessageBox::button1>("button1")
        .Field<&MessageBox::button2>("button2")
        .Field<&MessageBox::button3>("button3")
        .Field<&MessageBox::waiting>("waiting")
        .Field<&MessageBox::waitTime>("waitTime")
        .Field<&MessageBox::counting>("counting")
        .Field<&MessageBox::target>("target")
        .Field<&MessageBox::targetIcon>("targetIcon")
        .Field<&MessageBox::blackPanel>("blackPanel")
        .Field<&MessageBox::close>("close")
        .Field<&MessageBox::panelRoom>("panelRoom")
        .Field<&MessageBox::iconUser>("iconUser")
        .Field<&MessageBox::BtnOne>("BtnOne")
        .Field<&MessageBox::BtnLarge>("BtnLarge")
        .Field<&MessageBox::CoinOne>("CoinOne")
        .Field<&MessageBox::CoinLarge>("CoinLarge")
        .Field<&MessageBox::cntArea>("cntArea")
        .Field<&MessageBox::curCnt>("curCnt")
        .Operation<&MessageBox::OnClickButton1>("OnClickButton1")
        .Operation<&MessageBox::OnClickButton2>("OnClickButton2")
        .Operation<&MessageBox::OnClickButton3>("OnClickButton3")
        .Operation<&MessageBox::OnClickCoinOne>("OnClickCoinOne")
        .Operation<&MessageBox::OnClickCoinLarge>("OnClickCoinLarge")
        .Operation<&MessageBox::OnClickClose>("OnClickClose")
        .Operation<&MessageBox::OnClickPrev>("OnClickPrev")
        .Operation<&MessageBox::OnReleasePrev>("OnReleasePrev")
        .Operation<&MessageBox::OnClickNext>("OnClickNext")
        .Operation<&MessageBox::OnReleaseNext>("OnReleaseNext");
}

void RegisterData() {
    Describe<LocalText>("LocalText");
    Describe<ZKSoundContainer>("ZKSoundContainer");
    Describe<TopDownAudioListener>("TopDownAudioListener").Field<&TopDownAudioListener::mainCamera>("mainCamera");
    Describe<ZKBackgroundSoundSystem>("ZKBackgroundSoundSystem").Field<&ZKBackgroundSoundSystem::BGMList>("BGMList");

    DescribeMessageBox();
    DescribePatchList();
    DescribeSkills();
    DescribeUnits();
    DescribeMissions();
    DescribeUpgrades();
}
