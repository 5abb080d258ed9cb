/*
 * Reads the game's settings from an XML document into one Settings object. The list of elements
 * ties each name to a small function that converts the content and stores it in one member. Once
 * the whole document has been read, the limits and squares that depend on those values are worked
 * out, and the result goes to ZKGlobalData instead of a table.
 */
#include <limits>

#include "data/ZKGameDataDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResourceInfoLoader.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

using Settings = ZKGameDataDefine::Settings;

namespace {

template <auto Member>
void ReadSetting(engine::XmlReader& reader, Settings& settings) {
    using Value = std::remove_reference_t<decltype(settings.*Member)>;
    // The type of the member decides how the content is parsed, so changing it also changes what
    // the document may contain.
    settings.*Member = reader.ContentAs<Value>();
}

/// Amounts are kept inside what a purse can hold.
template <auto Member>
void ReadMoney(engine::XmlReader& reader, Settings& settings) {
    constexpr int most = std::numeric_limits<int32_t>::max();
    // Parsed with 64 bits so that an amount too large for a purse can still be limited:
    // 3,000,000,000 becomes 2,147,483,647 and -5 becomes 0.
    settings.*Member = static_cast<int32_t>(ZKUtility::GetLimitedNumber<int64_t>(0, most, reader.ContentAs<int64_t>()));
}

/// Written with a fraction, which is cut off.
template <auto Member>
void ReadWhole(engine::XmlReader& reader, Settings& settings) {
    const float value = reader.ContentAs<float>();
    // Converting a float outside the range of int32_t is undefined, so it is checked first; 12.9
    // becomes 12. The upper bound is exclusive because 2147483647 has no exact float. NaN fails
    // the comparisons and is reported too.
    if (value >= -2147483648.0f && value < 2147483648.0f)
        settings.*Member = static_cast<int32_t>(value);
    else
        reader.Fail(engine::Format("{0} is out of range", value));
}

// A name must stand here once: the search stops at the first match, so a second entry would not be
// reached.
constexpr struct {
    const char* element;
    void (*read)(engine::XmlReader&, Settings&);
} elements[] = {
    {"ClientLevelMax", ReadSetting<&Settings::clientLevelMax>},
    {"Time_EnableRejoinIntoPrevGameRoom", ReadSetting<&Settings::time_enableRejoinIntoPrevGameRoom>},
    {"TapSenseRange_Land", ReadSetting<&Settings::tapSenseRangeLand>},
    {"TapSenseRange_Object", ReadSetting<&Settings::tapSenseRangeObject>},
    {"TapSenseRange_Screen", ReadSetting<&Settings::tapSenseRangeScreen>},
    {"CheckTapJitterTime_Land", ReadSetting<&Settings::checkTapJitterTimeLand>},
    {"CheckTapJitterTime_Object", ReadSetting<&Settings::checkTapJitterTimeObject>},
    {"CheckTapJitterTime_Screen", ReadSetting<&Settings::checkTapJitterTimeScreen>},
    {"CameraToTargetLengthMin", ReadSetting<&Settings::cameraToTargetLengthMin>},
    {"CameraToTargetLengthMax", ReadSetting<&Settings::cameraToTargetLengthMax>},
    {"CameraZoomSpeed", ReadSetting<&Settings::cameraZoomSpeed>},
    {"GameMoneyMax", ReadMoney<&Settings::gameMoneyMax>},
    {"GameCashMax", ReadMoney<&Settings::GAME_CASH_MAX>},
    {"InPlayMoneyMax", ReadMoney<&Settings::inPlayMoneyMax>},
    {"EnableGetExperienceLengthForChamp", ReadSetting<&Settings::enableGetExperienceLengthForChamp>},
    {"EnableGetExperienceLengthForMinion", ReadSetting<&Settings::enableGetExperienceLengthForMinion>},
    {"ChampRewardEXP", ReadWhole<&Settings::champRewardEXP>},
    {"ChampRewardGold", ReadWhole<&Settings::champRewardGold>},
    {"SpawnMinionSequencyInterval", ReadSetting<&Settings::spawnMinionSequencyInterval>},
    {"WaitTimeResurrectPerLevel", ReadSetting<&Settings::waitTime_ResurrectPerLevel>},
    {"WaitTimeResurrectMax", ReadSetting<&Settings::waitTime_ResurrectMax>},
    {"GainInPlayMoneyTimeInterval", ReadSetting<&Settings::gainInPlayMoneyTimeInterval>},
    {"GainInPlayMoneyPerTick", ReadSetting<&Settings::gainInPlayMoneyPerTick>},
    {"PlayTimeForEnablePlayResult", ReadSetting<&Settings::playTimeForEnablePlayResult>},
};

}  // namespace

/// The elements may stand at any depth, and the last one of a name counts. Nothing is published after a failure.
bool ZKResInfoLoader_GlobalSettings::ReadInto(ZKResourceInfoTableBase*, const std::string& document,
                                              std::string& error) const {
    Settings settings;
    engine::XmlReader reader(document);
    while (reader.Read())
        for (const auto& [element, read] : elements)
            if (reader.IsElement(element)) {
                read(reader, settings);
                break;
            }
    error = reader.Error();
    if (reader.Failed()) return false;
    settings.gainInPlayMoneyPerTick =
        ZKUtility::GetLimitedNumber<float>(0, 2147483648.0f, settings.gainInPlayMoneyPerTick);
    // Derived after the loop, since the element may come anywhere or be repeated. As a float,
    // 2,147,483,647 rounds to 2,147,483,648.
    settings.inPlayMoneyRealMax = static_cast<float>(settings.inPlayMoneyMax);
    const auto square = [](float length) { return length * length; };
    // Squared lengths can be compared with squared distances without a root: a length of 15 is
    // kept as 225.
    settings.enableGetExperienceLengthForChampSQR2 = square(settings.enableGetExperienceLengthForChamp);
    settings.enableGetExperienceLengthForMinionSQR2 = square(settings.enableGetExperienceLengthForMinion);
    // A new object replaces the old one whole, so no mixture of old and new values is published.
    ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
    return true;
}
