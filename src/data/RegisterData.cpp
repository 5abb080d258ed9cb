#include "data/RegisterData.h"

#include "data/AssetBundlePatchList.h"
#include "data/FeatureInfo.h"
#include "data/LocalText.h"
#include "data/MissionInfo.h"
#include "data/UnitStatus.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Values.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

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
    Describe<Info>("PatchInfo").Fields<&Info::name, &Info::version, &Info::crc, &Info::size>();
    Describe<List>("AssetBundlePatchList")
        .Fields<&List::patchVersion, &List::bundleVersion, &List::platform, &List::patchList>();
}

static void DescribeSkills() {
    using Melee = SkillInfo::DefaultMeleeInfo;
    Describe<Melee>("DefaultMeleeInfo")
        .Fields<&Melee::totalProcessTime, &Melee::areaRad, &Melee::distance, &Melee::animationName, &Melee::attackSound,
                &Melee::hitSound, &Melee::hitEffect, &Melee::attackEffect, &Melee::damageHitTime>();
    using Range = SkillInfo::DefaultRangeInfo;
    Describe<Range>("DefaultRangeInfo")
        .Fields<&Range::totalProcessTime, &Range::areaRad, &Range::distance, &Range::animationName, &Range::firingSound,
                &Range::hitSound, &Range::firingEffect, &Range::hitEffect, &Range::projectileName,
                &Range::projectileLifeTime, &Range::speed, &Range::fireTime, &Range::rad, &Range::isLookAtTarget>();
    using Passive = SkillInfo::PassiveInfo;
    Describe<Passive>("PassiveInfo")
        .Fields<&Passive::trigger, &Passive::effect, &Passive::triggerConditionValue, &Passive::paramInt,
                &Passive::paramFloat>();
    using Level = SkillInfo::LevelInfo;
    using Property = Level::PropertyInfo;
    Describe<Property>("PropertyInfo").Fields<&Property::name, &Property::value>();
    Describe<Level>("LevelInfo")
        .Fields<&Level::requiredUnitLevel, &Level::duration, &Level::costMagicPoint, &Level::range, &Level::coolTime,
                &Level::propertyInfoList>();
    using Special = SkillInfo::SpecialSkillInfo;
    Describe<Special>("SpecialSkillInfo").Fields<&Special::skillType, &Special::levelInfoList>();
    Describe<SkillInfo>("SkillInfo")
        .Fields<&SkillInfo::defaultMelee, &SkillInfo::defaultRange, &SkillInfo::passiveSkill,
                &SkillInfo::specialSkillList>();
}

static void DescribeUnits() {
    using Feature = AIFeature::FeatureData;
    Describe<Feature>("FeatureData").Fields<&Feature::level, &Feature::slot, &Feature::feature>();
    Describe<AIFeature>("AIFeature").Fields<&AIFeature::featureList>();
    using State = UnitStatus::state;
    Describe<State>("state")
        .Fields<&State::Health, &State::HealthRegen, &State::Mana, &State::ManaRegen, &State::AttackDamage,
                &State::Armor, &State::MagicResist, &State::AttackSpeed, &State::MovementSpeed, &State::Range,
                &State::Sight, &State::Exp>();
    using AI = ZKResInfo_UnitFeature::AI;
    Describe<AI>("AI")
        .Fields<&AI::isAttackOnSpotted, &AI::isSiegeMode, &AI::isFaceTargetDuringAttack, &AI::customAIName>();
    using Art = ZKResInfo_UnitFeature::Art;
    Describe<Art>("Art")
        .Fields<&Art::projectileImpact_Y, &Art::posProjectileLaunch, &Art::modelScale, &Art::shadowScale,
                &Art::indicatorScale, &Art::statusInfoUIHeight, &Art::affectedInfoUIHeight>();
    Describe<UnitStatus>("UnitStatus")
        .Fields<&UnitStatus::type, &UnitStatus::name, &UnitStatus::code, &UnitStatus::maxLevel, &UnitStatus::rewardExp,
                &UnitStatus::rewardGold, &UnitStatus::status, &UnitStatus::lvupStatus, &UnitStatus::gradeHP,
                &UnitStatus::gradeAD, &UnitStatus::gradeAP, &UnitStatus::levelHP, &UnitStatus::levelAD,
                &UnitStatus::levelAP, &UnitStatus::formCode, &UnitStatus::linkedPrefabID, &UnitStatus::ai,
                &UnitStatus::art, &UnitStatus::skillInfo, &UnitStatus::aiFeature>();
}

static void DescribeMissions() {
    using Turret = MissionInfo::TurretInfo;
    Describe<Turret>("TurretInfo").Fields<&Turret::tier, &Turret::code, &Turret::posIndex>();
    using Force = MissionInfo::ForceInfo;
    Describe<Force>("ForceInfo")
        .Fields<&Force::oddWaveMinionCodeList, &Force::evenWaveMinionCodeList, &Force::turretInfoList>();
    using Neutral = MissionInfo::NeutralUnitInfo;
    Describe<Neutral>("NeutralUnitInfo")
        .Fields<&Neutral::code, &Neutral::posIndex, &Neutral::respawnTime, &Neutral::group>();
    Describe<MissionInfo>("MissionInfo")
        .Fields<&MissionInfo::type, &MissionInfo::name, &MissionInfo::code, &MissionInfo::mapCode,
                &MissionInfo::startMoney, &MissionInfo::entkingSpawnTime, &MissionInfo::entkingRewpawnTime,
                &MissionInfo::minionSpawnTime, &MissionInfo::minionRespawnTime, &MissionInfo::forceInfo,
                &MissionInfo::neutralUnitInfoList>();
}

static void DescribeUpgrades() {
    using Item = FeatureInfo::Item;
    Describe<Item>("Item").Fields<&Item::type, &Item::value, &Item::cost>();
    Describe<FeatureInfo::Type>("Type").Fields<&FeatureInfo::Type::item>();
    Describe<FeatureInfo>("FeatureInfo").Fields<&FeatureInfo::step1, &FeatureInfo::step2, &FeatureInfo::step3>();
}

static void DescribeMessageBox() {
    Describe<MessageBox>("MessageBox")
        .Fields<&MessageBox::camera, &MessageBox::banner, &MessageBox::titleLabel, &MessageBox::descLabel,
                &MessageBox::alertLabel, &MessageBox::button1, &MessageBox::button2, &MessageBox::button3,
                &MessageBox::waiting, &MessageBox::waitTime, &MessageBox::counting, &MessageBox::target,
                &MessageBox::targetIcon, &MessageBox::blackPanel, &MessageBox::close, &MessageBox::panelRoom,
                &MessageBox::iconUser, &MessageBox::BtnOne, &MessageBox::BtnLarge, &MessageBox::CoinOne,
                &MessageBox::CoinLarge, &MessageBox::cntArea, &MessageBox::curCnt>()
        .Operations<&MessageBox::OnClickButton1, &MessageBox::OnClickButton2, &MessageBox::OnClickButton3,
                    &MessageBox::OnClickCoinOne, &MessageBox::OnClickCoinLarge, &MessageBox::OnClickClose,
                    &MessageBox::OnClickPrev, &MessageBox::OnReleasePrev, &MessageBox::OnClickNext,
                    &MessageBox::OnReleaseNext>();
}

void RegisterData() {
    Describe<LocalText>("LocalText");
    Describe<ZKSoundContainer>("ZKSoundContainer");
    Describe<TopDownAudioListener>("TopDownAudioListener").Fields<&TopDownAudioListener::mainCamera>();
    Describe<ZKBackgroundSoundSystem>("ZKBackgroundSoundSystem").Fields<&ZKBackgroundSoundSystem::BGMList>();

    DescribeMessageBox();
    DescribePatchList();
    DescribeSkills();
    DescribeUnits();
    DescribeMissions();
    DescribeUpgrades();
}
