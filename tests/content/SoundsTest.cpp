/*
 * Checks the sound files that ship with the game, each test under a headless App. The first test
 * decodes every wav listed below Base/Sound into loudness values and judges its peak, start,
 * length and ending, then asks for the length of six music tracks. The second loads the unit table
 * and asks whether the sounds named by the default attacks exist.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"
#include "engine/system/Audio.h"

using engine::Resources;

namespace {

/// The louder side of each moment of a short sound, 0 to 1.
std::vector<float> Moments(const std::string& path) {
    // A plain PCM wav begins with a 44-byte header, and the 16-bit samples follow it. A file
    // shorter than that yields no samples, and the min below keeps the copy's start inside the
    // string.
    constexpr size_t head = 44;
    const std::string file = Resources::Bytes(path, {"wav"}).value_or("");
    std::vector<int16_t> samples(file.size() < head ? 0 : (file.size() - head) / 2);
    std::memcpy(samples.data(), file.data() + std::min(head, file.size()), samples.size() * 2);
    // Byte 22 holds the low byte of the channel count. With 2 channels, samples 0 and 1 both fall
    // into moment 0, and the louder one stays.
    const auto channels = static_cast<size_t>(file.size() < head ? 1 : file[22]);
    std::vector<float> moments(samples.size() / channels);
    for (size_t i = 0; i < moments.size() * channels; ++i)
        moments[i / channels] = std::max(moments[i / channels], std::abs(static_cast<float>(samples[i])) / 32768);
    return moments;
}

}  // namespace

TEST(Sounds, AreClean) {
    engine::App app{{.headless = true}};
    const std::vector<std::string> all = Resources::List("Base/Sound", {"wav"});
    EXPECT_GT(all.size(), 150u);
    for (const std::string& path : all) {
        const std::vector<float> moments = Moments(path);
        const float peak = moments.empty() ? 0 : *std::ranges::max_element(moments);
        EXPECT_GT(peak, 0.15f) << path << " is hardly heard";
        EXPECT_LT(peak, 0.9f) << path << " is distorted";
        const auto begins = std::ranges::find_if(moments, [peak](float moment) { return moment > peak / 20; });
        // The limit is 4410 moments, a tenth of a second at 44,100 moments per second.
        EXPECT_LT(begins - moments.begin(), 44100 / 10) << path << " begins late";
        const float length = engine::SoundLength(path);
        EXPECT_TRUE(length > 0.08f && length < 7) << path << ": " << length << " s";
        // A sound without moments counts as a jump of 1 and fails.
        EXPECT_LT(moments.empty() ? 1 : std::abs(moments.back() - moments.front()), 0.2f) << path << " clicks";
    }
    for (const char* music : {"BGM_Main", "BGM_PVP", "BGM_Final", "BGM_Campaign", "BGM_Boss", "BGM_Arena"})
        EXPECT_GT(engine::SoundLength(std::string("Base/Sound/BGM/") + music), 45) << music;
}

TEST(Sounds, ExistForEveryAttack) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    tables->StartLoadResourceInfo();
    int count = 0;
    const auto expect = [&count](const std::vector<std::string>& names) {
        for (const std::string& name : names) {
            ++count;
            EXPECT_TRUE(engine::SoundExists("Base/Sound/" + name)) << name;
        }
    };
    for (const auto& [code, unit] : tables->infoTable_UnitStatus->contResourceInfo) {
        if (!unit->skillInfo) continue;
        if (const auto& melee = unit->skillInfo->defaultMelee) expect(melee->attackSound), expect(melee->hitSound);
        if (const auto& range = unit->skillInfo->defaultRange) expect(range->firingSound), expect(range->hitSound);
    }
    // Without this count an empty table would pass, since the loop would check nothing.
    EXPECT_GT(count, 60);
}
