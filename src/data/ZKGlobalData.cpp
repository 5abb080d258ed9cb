/*
 * Gives access to the one process-wide object and does the conversions around it: versions,
 * opposing sides, unique codes of forms and missions, champion order, the data bundle's address
 * and random placement. `GetMyEnemyForce` and `ConvertGameModeToMission` depend on the current
 * `GameTerms`, the bundle's address on members that must be filled beforehand. `GetChampSort`
 * stores its result in the object.
 */
#include "data/ZKGlobalData.h"

#include <utility>

#include "data/GameTerms.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/system/Phone.h"

ZKGlobalData* ZKGlobalData::Singleton() {
    static engine::Single<ZKGlobalData> data;
    return &*data;
}

/// "1.37" as its two numbers.
static std::pair<int, int> Version(std::string_view text) {
    auto parts = engine::Split(text, '.');
    // A missing second part counts as 0 and further parts are ignored: "2" gives {2, 0}, "1.37.5"
    // gives {1, 37}.
    return {engine::IntOr(parts[0]), parts.size() > 1 ? engine::IntOr(parts[1]) : 0};
}

bool ZKGlobalData::checkVersion(std::string_view value) const {
    // Pairs compare by the first number, then the second: 1.37 satisfies 1.9, since 37 > 9, but
    // not 2.0.
    return Version(ZKBuildOptionDefine::version) >= Version(value);
}

GameTerms::Team ZKGlobalData::GetEnemyForce(GameTerms::Team team) {
    return team == GameTerms::Blue ? GameTerms::Red : team == GameTerms::Red ? GameTerms::Blue : GameTerms::Neutral;
}

GameTerms::Team ZKGlobalData::GetMyEnemyForce() {
    return GetEnemyForce(GameTerms::Current()->team);
}

uint32_t ZKGlobalData::ConvertBasicEntityFromForm(ZKGameDataDefine::EntityForm form) {
    using Define = ZKGameDataDefine;
    // The three parts of each form's unique code. Forms that exist for both sides differ only in
    // the low part: 0 for blue, 1 for red.
    static constexpr struct {
        Define::EntityForm form;
        int8_t high;
        uint8_t middle;
        uint16_t low;
    } Codes[] = {
        {Define::Structure_Citadel_Blue, 15, 1, 0},
        {Define::Structure_Citadel_Red, 15, 1, 1},
        {Define::Structure_Turret_Blue, 15, 2, 0},
        {Define::Structure_Turret_Red, 15, 2, 1},
        {Define::Minion_Sorcerer_Blue, 8, 7, 0},
        {Define::Minion_Sorcerer_Red, 8, 7, 1},
        {Define::Minion_Piker_Blue, 8, 11, 0},
        {Define::Minion_Piker_Red, 8, 11, 1},
        {Define::MightyMinion_BlewMaster_Blue, 8, 12, 0},
        {Define::MightyMinion_BlewMaster_Red, 8, 12, 1},
        {Define::SuperMinion_Upo_Blue, 8, 200, 0},
        {Define::SuperMinion_Upo_Red, 8, 200, 1},
        {Define::Neutral_Elemental, 9, 1, 0},
        {Define::Neutral_Imp, 9, 2, 0},
        {Define::Neutral_ImpKing, 9, 3, 0},
        {Define::Neutral_RedDevil, 9, 4, 0},
        {Define::Neutral_SoulEnt, 9, 5, 0},
        {Define::HeroItemSeller, 9, 254, 1},
        {Define::Entking, 9, 254, 2},
    };
    for (const auto& each : Codes)
        if (each.form == form) return ZKUniqueCodeInfo::MakeUniqueCode(each.high, each.middle, each.low);
    return ZKUniqueCodeInfo::INVALID_CODE;
}

uint32_t ZKGlobalData::ConvertGameModeToMission() {
    const GameTerms& game = *GameTerms::Current();
    if (!game.isLaneMatch() || game.mode == GameTerms::Mode::None) return 0;
    // Every mode other than `NormalMatch` that gets this far counts as PvP; the map supplies the
    // low part of the code.
    uint8_t middle = game.mode == GameTerms::Mode::NormalMatch ? ZKUniqueCodeDefine::MiddleCode_Mission_Skirmish
                                                               : ZKUniqueCodeDefine::MiddleCode_Mission_PvP;
    return ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Mission, middle, game.map);
}

const std::vector<uint32_t>& ZKGlobalData::GetChampSort() {
    // A list once built is kept, so `maxChamp` must be set before the first call; a later change
    // shows only after the list is cleared. With `maxChamp` 0 the list stays empty and the next
    // call tries again.
    if (!champListSort.empty()) return champListSort;
    // Numbers above 20 come first and run downwards, then 1 to 20 upwards: a `maxChamp` of 23
    // gives 23, 22, 21, 1, 2 and so on to 20.
    for (int champ = maxChamp; champ > 20; --champ)
        champListSort.push_back(champ);
    for (int champ = 1; champ <= maxChamp && champ <= 20; ++champ)
        champListSort.push_back(champ);
    return champListSort;
}

std::string_view ZKGlobalData::GetFileAddNameAboutPlatform(std::string_view platform) {
    if (platform == "iOS") return ASSETBUNDLE_PLATFORMNAME_IOS;
    if (platform == "Android") return ASSETBUNDLE_PLATFORMNAME_ANDROID;
    return ASSETBUNDLE_PLATFORMNAME_WINDOWS;
}

std::string ZKGlobalData::GetGameDataURL() const {
    // With `newestDataVersion` 5 on Android the path is "/vrw/data/5/XMLAsset_Android.bundle".
    return engine::Format("http://{0}/vrw/data/{1}/{2}{3}.bundle", ChattingServerIP, newestDataVersion,
                          GAMEDATA_ASSETBUNDLE_NAME, GetFileAddNameAboutPlatform(engine::Device::Platform()));
}

engine::Vector3 ZKGlobalData::MakeRandomPosition(engine::Vector3 center, float jitter) {
    // With debug lines on, each use leaves an error line, so a call from the simulation shows up
    // in the log.
    if (engine::Log::DebugLines()) engine::Log::Error("Random");
    const auto near = [jitter](float middle) {
        constexpr float parts = 1000;
        // Draws whole thousandths: `middle` 2 and `jitter` 0.5 give the bounds 1500 and 2500, thus
        // a result from 1.5 to about 2.5. As x and z are drawn separately, the area is a square,
        // not a circle.
        const int low = engine::ToInt((middle - jitter) * parts), high = engine::ToInt((middle + jitter) * parts);
        return static_cast<float>(engine::Random::Range(low, high)) / parts;
    };
    return {near(center.x), 0, near(center.z)};
}

engine::Quaternion ZKGlobalData::MakeRandomRotationAxisY(int min, int max) {
    if (engine::Log::DebugLines()) engine::Log::Error("Random");
    return engine::Quaternion::FromEuler({0, static_cast<float>(engine::Random::Range(min, max)), 0});
}
