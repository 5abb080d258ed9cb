/*
 * Plays whole matches and checks their sound, partly by mixing it into memory and measuring its
 * loudness, partly by asking the sound sources themselves. The loudness tests advance the match
 * and the mixer by the same sixtieth of a second, so that sound and play stay in step. Settings
 * are switched off one after another within one match, and the order matters: fights can be
 * measured alone only once the music is silent.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>

#include "account/MyInfo.h"
#include "engine/scene/Scene.h"
#include "engine/system/Mixer.h"
#include "hud/PlayedMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKGameWorld.h"
#include "ui/ZKSoundContainer.h"

namespace {

constexpr int FrameRate = 60;

/// What the loudspeakers play while the match goes on around a champion.
std::vector<float> Listen(PlayedMatch& match, const ZKUnitEntity& near, int seconds) {
    // Two floats per sample, left and right: at a rate of 48000, say, a frame is 800 pairs or 1600
    // floats, and Mix is told the number of pairs.
    std::vector<float> heard, frame(static_cast<size_t>(engine::Mixer::Rate / FrameRate * 2));
    for (int i = 0; i < seconds * FrameRate; ++i) {
        // Set anew before each frame because the unit walks about.
        engine::FindWithTag("GameCamera")->SetPosition(near.Position());
        match.app.Frame(1.0f / FrameRate);
        engine::Mixer::Mix(frame.data(), static_cast<int>(frame.size() / 2));
        heard.insert(heard.end(), frame.begin(), frame.end());
    }
    return heard;
}

// The root of the mean square; it needs at least one sample, as it divides by their number.
float Loudness(const std::vector<float>& heard) {
    double sum = 0;
    for (const float sample : heard)
        sum += sample * sample;
    return static_cast<float>(std::sqrt(sum / static_cast<double>(heard.size())));
}

}  // namespace

TEST(MatchSound, FightsAndMusicAreHeard) {
    engine::Mixer::Pretend();
    PlayedMatch match;
    const ZKUnitEntity& ally = *ZKGameWorld::Singleton()->TeamInfo()->contHero[1];
    match.Run(25);
    ASSERT_TRUE(*ZKSoundContainer::swBGM);
    EXPECT_GT(Loudness(Listen(match, ally, 10)), 0.02f);
    MyInfo::Singleton()->SetPlaySoundBGM(false);
    // This second is thrown away so that the end of the music isn't taken for a fight.
    Listen(match, ally, 1);
    float fight = 0;  // the loudest of a minute: between two waves there is nothing to hear
    for (int i = 0; i < 12 && fight <= 0.005f; ++i)
        fight = std::max(fight, Loudness(Listen(match, ally, 5)));
    EXPECT_GT(fight, 0.005f) << "only music was heard";
    MyInfo::Singleton()->SetPlaySoundFX(false);
    Listen(match, ally, 5);
    EXPECT_LT(Loudness(Listen(match, ally, 2)), 0.001f) << "everything is switched off";
}

TEST(MatchSound, TheOwnChampionIsNearerThanOthers) {
    PlayedMatch match;
    match.Run(1);
    ZKUnitEntity* ally = ZKGameWorld::Singleton()->TeamInfo()->contHero[1];
    // The hero comes twice, so the mark has to return after a sound of somebody else.
    for (ZKUnitEntity* unit : {match.hero, ally, match.hero}) {
        const ZKSoundWrapper* sound = ZKSoundContainer::PlaySound("CoinSound", unit);
        ASSERT_TRUE(sound);
        EXPECT_EQ(sound->source->isNear, unit == match.hero);
        sound = ZKSoundContainer::PlaySound("CoinSound", match.hero->Position(), unit);
        ASSERT_TRUE(sound);
        EXPECT_EQ(sound->source->isNear, unit == match.hero) << "also what he lays on the ground";
    }
}

TEST(MatchSound, MusicLastsUntilTheCitadelFalls) {
    PlayedMatch match;
    match.Run(3);
    // Keeps its own reference, so the source can still be asked after the container has let go of
    // the music.
    const engine::Ref<ZKSoundWrapper> music = *ZKSoundContainer::swBGM;
    ASSERT_TRUE(music);
    ZKGameWorldEvent::Die(ZKGameWorld::Singleton()->EnemyInfo()->citadel, match.hero);
    match.Run(1);
    EXPECT_TRUE(*ZKSoundContainer::swBGM) << "the camera is still on its way";
    match.Run(4);
    EXPECT_FALSE(music->source->Playing());
}

/// SHOTS=folder keeps three minutes of each map as raw 32-bit floats, for listening.
TEST(MatchSound, IsRecorded) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    for (const auto& [map, name] : {std::pair(GameTerms::Bridge, "Bridge"), std::pair(GameTerms::Arena, "Arena")}) {
        engine::Mixer::Pretend();
        PlayedMatch match({.map = map});
        TrialMatch::LeaveToComputer();
        const std::vector<float> all = Listen(match, *match.hero, 180);
        std::ofstream(std::string(folder) + "/" + name + ".f32", std::ios::binary)
            .write(reinterpret_cast<const char*>(all.data()), static_cast<long>(all.size() * sizeof(float)));
    }
}
