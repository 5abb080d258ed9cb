/*
 * Plays sounds through ZKSoundContainer in a headless app and steps the time by hand, to check
 * when a player is busy, how loud it is and how music changes. PlaySound, PlayVoice and PlayBGM
 * hand out ZKSoundWrapper pointers; inUse says whether a wrapper is taken, and its source whether
 * it is playing. The fixture sets up a container and a main camera, and Pass then runs the frames
 * in which waits, fades and endings take place.
 */
#include "ui/ZKSoundContainer.h"

#include <gtest/gtest.h>

#include "data/DeviceOptions.h"
#include "engine/draw/Camera.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"

using engine::Vector3;

namespace {

struct SoundContainerTest : testing::Test {
    engine::App app{{.headless = true}};
    engine::Ref<ZKSoundContainer> container = engine::Object::Make("Sounds")->Add<ZKSoundContainer>();
    const float length = engine::SoundLength("Base/Sound/CoinSound");

    SoundContainerTest() {
        engine::Object* camera = engine::Object::Make("Camera");
        camera->SetTag("MainCamera");
        camera->Add<engine::Camera>();
    }
    // The extra frame makes up for the cut to int, so that the asked time has gone by: Pass(0.1f)
    // runs 3 frames, or 0.15 seconds.
    void Pass(float seconds) { app.Run(static_cast<int>(seconds / 0.05f) + 1, 0.05f); }
};

}  // namespace

TEST_F(SoundContainerTest, PlayersAreUsedAgain) {
    ZKSoundWrapper* first = ZKSoundContainer::PlaySound("CoinSound");
    ZKSoundWrapper* second = ZKSoundContainer::PlaySound("CoinSound");
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    EXPECT_TRUE(first->inUse);
    Pass(length + 0.1f);
    EXPECT_FALSE(first->inUse || second->inUse);
    EXPECT_EQ(ZKSoundContainer::PlaySound("CoinSound"), first);

    Pass(length / 2);  // stopped and played anew: the first use's end doesn't free the second
    first->Stop();
    EXPECT_EQ(ZKSoundContainer::PlaySound("CoinSound"), first);
    // Counted from the first start this is 1.2 lengths, past the end of that use, but only 0.7 of
    // the second one.
    Pass(length * 0.7f);
    EXPECT_TRUE(first->inUse);
    EXPECT_EQ(ZKSoundContainer::PlaySound("NoSuchSound"), nullptr);
    EXPECT_EQ(ZKSoundContainer::PlaySound(""), nullptr);
}

TEST_F(SoundContainerTest, ASoundCanWait) {
    ZKSoundWrapper* sound = ZKSoundContainer::GetSound("CoinSound");
    ASSERT_TRUE(sound);
    sound->StartSound(0.5f, 1);
    EXPECT_TRUE(sound->inUse);
    EXPECT_FALSE(sound->source->Playing());
    Pass(0.6f);
    EXPECT_TRUE(sound->source->Playing());
    Pass(1);
    EXPECT_FALSE(sound->inUse);

    sound->StartSound(0.5f, 1);
    sound->Stop();
    Pass(0.6f);
    EXPECT_FALSE(sound->source->Playing()) << "stopped before it began";
}

TEST_F(SoundContainerTest, DistanceTakesLoudness) {
    // The loudness reaches 0 at a distance of 20, but not in a straight line from the start: half
    // the way leaves two thirds of 0.7, not half.
    const std::pair<Vector3, float> cases[] = {{{0, 0, 0}, 0.7f}, {{10, 0, 0}, 0.4667f}, {{0, 0, 20}, 0}};
    for (const auto& [place, volume] : cases) {
        const ZKSoundWrapper* sound = ZKSoundContainer::PlaySound("CoinSound", place);
        ASSERT_TRUE(sound);
        EXPECT_NEAR(sound->Volumn(), volume, 0.001f) << place.x;
    }
    // So far away there is no wrapper at all, while at 20 there was one with volume 0. Callers
    // must be ready for null.
    EXPECT_EQ(ZKSoundContainer::PlaySound("CoinSound", Vector3{500, 0, 0}), nullptr);
    EXPECT_FLOAT_EQ(ZKSoundContainer::PlaySound("Monster_Meth_Skill")->Volumn(), 0.4f);
    EXPECT_FLOAT_EQ(ZKSoundContainer::PlayVoice("VC_Defeat")->Volumn(), 1);
}

TEST_F(SoundContainerTest, FollowsThePlayersSettings) {
    DeviceOptions::Singleton()->effects = DeviceOptions::Singleton()->music = false;
    const ZKSoundWrapper* sound = ZKSoundContainer::PlaySound("CoinSound");
    ASSERT_TRUE(sound);
    // With effects off the caller still gets a wrapper, but a free and silent one.
    EXPECT_FALSE(sound->inUse || sound->source->Playing());
    const ZKSoundWrapper* music = ZKSoundContainer::PlayBGM("BGM_Main");
    ASSERT_TRUE(music);
    EXPECT_FALSE(music->source->Playing());
    DeviceOptions::Singleton()->music = true;
    // The piece asked for while music was off is kept, and this call starts it in the same
    // wrapper.
    ZKSoundContainer::PlayBGM(true);
    EXPECT_TRUE(music->source->Playing());
    Pass(2);
    EXPECT_TRUE(music->inUse);
    ZKSoundContainer::PlayBGM(false);
    EXPECT_FALSE(music->source->Playing());
}

TEST_F(SoundContainerTest, OnePieceOfMusicGivesWayToTheNext) {
    const ZKSoundWrapper* calm = ZKSoundContainer::PlayBGM("BGM_Main");
    ASSERT_TRUE(calm);
    EXPECT_EQ(ZKSoundContainer::PlayBGM("BGM_Main"), calm) << "it goes on";
    const ZKSoundWrapper* battle = ZKSoundContainer::PlayBGM("BGM_PVP");
    Pass(0.5f);
    EXPECT_TRUE(calm->source->Playing() && battle->source->Playing());
    EXPECT_LT(calm->Volumn(), battle->Volumn());
    Pass(1.5f);
    EXPECT_FALSE(calm->source->Playing());
    EXPECT_TRUE(battle->source->Playing());
    EXPECT_EQ(ZKSoundContainer::PlayBGM("BGM_Main"), calm);
    EXPECT_EQ(calm->Volumn(), 1);
}

TEST_F(SoundContainerTest, MusicGoesOnInTheNextScene) {
    const ZKSoundWrapper* calm = ZKSoundContainer::PlayBGM("BGM_Main");
    ASSERT_TRUE(calm);
    const int start = calm->start;
    engine::LoadScene("AnimationTest");
    Pass(0.1f);
    // The old scene took its container along, yet the wrapper that calm points to must outlive it.
    ASSERT_FALSE(container);
    engine::Object::Make("Sounds")->Add<ZKSoundContainer>();
    EXPECT_TRUE(calm->source->Playing());
    EXPECT_EQ(ZKSoundContainer::PlayBGM("BGM_Main"), calm);
    EXPECT_EQ(calm->start, start) << "it began anew";
}

TEST_F(SoundContainerTest, TheLobbysMusicFollowsTheFanfare) {
    const ZKSoundWrapper* battle = ZKSoundContainer::PlayBGM("BGM_PVP");
    ASSERT_TRUE(battle);
    ZKSoundContainer::PlayFanfare("VC_Victory");
    Pass(2);
    // The fanfare ends the battle music, and swBGM holds null until the lobby's piece begins.
    EXPECT_FALSE(battle->source->Playing() || *ZKSoundContainer::swBGM);
    Pass(2);
    const ZKSoundWrapper* music = *ZKSoundContainer::swBGM;
    ASSERT_TRUE(music);
    EXPECT_EQ(music->soundType, "BGM/BGM_Main");
}

TEST_F(SoundContainerTest, TheNewestContainerPlays) {
    auto* next = engine::Object::Make("Next")->Add<ZKSoundContainer>();
    // The older container's end must not clear the singleton, which already belongs to the newer
    // one.
    container->object->Destroy();
    Pass(0.1f);
    EXPECT_EQ(ZKSoundContainer::Singleton(), next);
    next->object->Destroy();
    Pass(0.1f);
    EXPECT_EQ(ZKSoundContainer::PlaySound("CoinSound"), nullptr);
}
