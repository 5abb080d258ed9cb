/*
 * Checks how bone clips are read from XML and how they are played, faded, layered and stopped.
 * TestContent serves the files below in place of real ones, and the fixture hangs a small model
 * with an arm and a leg under a Clips component. A test starts clips, lets Run step the app, and
 * reads the arm's z turn. The clips turn the arm to different angles, so that one number tells
 * which clip is in force and how far a fade has come.
 */
#include "engine/scene/Clips.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/Scene.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

// Idle swings the arm to 40 and back, Run holds it at 80, and Attack, without a wrap, plays once
// up to 160. Die moves only the leg, which leaves the arm to whatever else applies.
constexpr char Hero[] = R"(<Clips>
    <Clip name="Idle" length="2" wrap="loop">
        <Bone name="Arm" turn="0:0,0,0; 1:0,0,40; 2:0,0,0"/>
    </Clip>
    <Clip name="Run" length="1" wrap="loop">
        <Bone name="Arm" turn="0:0,0,80"/>
        <Bone name="Leg" place="0:0,0,1"/>
    </Clip>
    <Clip name="Attack" length="0.5">
        <Bone name="Arm" turn="0:0,0,0; 0.5:0,0,160"/>
    </Clip>
    <Clip name="Die" length="1" wrap="hold">
        <Bone name="Leg" place="0:0,0,0; 1:0,-1,0"/>
    </Clip>
    <Clip name="Sway" length="1" wrap="backAndForth"/>
</Clips>)";

// Clips that are not named here come from Hero unchanged. A clip without a length alters Hero's,
// one with a length replaces it whole.
constexpr char Dancer[] = R"(<Clips like="Clips/Hero">
    <Clip name="Run">
        <Bone name="Arm" turn="0:0,0,30"/>
    </Clip>
    <Clip name="Attack" length="2"/>
    <Clip name="Twirl" length="3"/>
</Clips>)";

class ClipsTest : public testing::Test {
protected:
    // The arm sits a level deeper than the leg, so bones must be found by name throughout the
    // tree. The leg's own place of 5 shows whether a clip adds to the model's pose or overwrites
    // it.
    ClipsTest() {
        Object* model = Object::Make("Model");
        arm = Object::Make("Arm", Object::Make("Body", model));
        leg = Object::Make("Leg", model);
        leg->SetLocalPosition({5, 0, 0});
        clips = model->Add<Clips>();
        clips->SetFile("Clips/Hero");
    }

    // Rounds to whole frames of 0.05 s, so that a float error cannot cost a frame: 0.45 s are 9
    // frames.
    void Run(float seconds) { content.app.Run(static_cast<int>(std::lround(seconds * 20)), 0.05f); }
    float Arm() const { return arm->LocalEuler().z; }

    // Ring names itself as its base, which must not send the loader round for ever.
    TestContent content{
        {"Clips/Hero.xml", Hero}, {"Clips/Dancer.xml", Dancer}, {"Clips/Ring.xml", R"(<Clips like="Clips/Ring"/>)"}};
    Object *arm, *leg;
    Clips* clips;
};

TEST_F(ClipsTest, LengthsAreKnownWithoutAModel) {
    // File names are found whatever their case, clip names only as written.
    auto file = LoadClips("clips/hero");
    ASSERT_TRUE(file);
    EXPECT_FLOAT_EQ(file->Find("Attack")->length, 0.5f);
    EXPECT_EQ(file->Find("attack"), nullptr);
    EXPECT_EQ(LoadClips("Clips/Nobody"), nullptr);
    EXPECT_FLOAT_EQ(clips->Length("Idle"), 2);
    EXPECT_EQ(clips->Length("Fly"), 0);
    // Asking for a missing file or an unknown clip is answered with null or 0 and is not noted as
    // a problem.
    EXPECT_TRUE(TemplateProblems().empty());
}

TEST_F(ClipsTest, AFileMayChangeTheClipsOfAnother) {
    auto file = LoadClips("Clips/Dancer");
    ASSERT_TRUE(file);
    // Hero's five and Twirl.
    EXPECT_EQ(file->clips.size(), 6u);
    const ClipData& run = *file->Find("Run");
    EXPECT_TRUE(run.length == 1 && run.wrap == Wrap::Loop);
    ASSERT_EQ(run.tracks.size(), 2u);  // the leg's as it was
    // The arm's changed track stands behind the leg's, though Hero has the arm first.
    EXPECT_EQ(run.tracks[1].turn[0].value.z, 30);
    EXPECT_TRUE(file->Find("Attack")->tracks.empty());  // one with a length is new
    EXPECT_TRUE(TemplateProblems().empty());
    EXPECT_TRUE(LoadClips("Clips/Ring")->clips.empty());
    EXPECT_FALSE(TemplateProblems().empty());
}

TEST_F(ClipsTest, PlayMovesTheBonesOnTopOfTheModel) {
    clips->Play("Run");
    Run(0.1f);
    EXPECT_NEAR(Arm(), 80, 0.5f);
    // The model's (5, 0, 0) plus the clip's (0, 0, 1).
    EXPECT_TRUE((leg->LocalPosition() == Vector3{5, 0, 1}));
    clips->Play();  // the first one, which leaves the leg as the model has it
    Run(0.5f);
    // Idle is halfway to its key of 40 at one second.
    EXPECT_NEAR(Arm(), 20, 0.5f);
    EXPECT_TRUE((leg->LocalPosition() == Vector3{5, 0, 0}));
    // An unknown name leaves alone what is playing.
    clips->Play("Fly");
    EXPECT_TRUE(clips->Playing("Idle"));
}

TEST_F(ClipsTest, CrossFadeMayBeAskedForEveryStep) {
    clips->Play("Run");
    Run(0.5f);
    float before = 80;
    for (int step = 0; step < 6; ++step) {  // 0.3 s
        // Asking again must neither rewind Idle nor begin the fade anew. After six frames Idle
        // stands at 0.3 s with full weight, and the arm at 0.3 * 40 = 12.
        clips->CrossFade("Idle");
        Run(0.05f);
        EXPECT_LT(Arm(), before);
        before = Arm();
    }
    EXPECT_FALSE(clips->Playing("Run"));
    EXPECT_NEAR(clips->State("Idle")->time, 0.3f, 0.001f);
    EXPECT_FLOAT_EQ(clips->State("Idle")->weight, 1);
    EXPECT_NEAR(Arm(), 12, 0.5f);

    clips->CrossFade("Run");  // the last call wins
    clips->CrossFade("Idle");
    Run(0.4f);
    EXPECT_FALSE(clips->Playing("Run"));
    // Idle went on from 0.3 through both calls: 0.3 + 0.4.
    EXPECT_NEAR(clips->State("Idle")->time, 0.7f, 0.001f);
}

TEST_F(ClipsTest, WhatPlaysOnceGivesWayToLowerLayers) {
    clips->Play("Idle");
    clips->State("Attack")->layer = 1;
    clips->CrossFade("Attack", 0.1f);
    Run(0.45f);
    // 160 * 0.45 / 0.5 = 144, with nothing mixed in from Idle, which stands at 18 by now.
    EXPECT_NEAR(Arm(), 144, 0.5f);  // covers the lower layer
    Run(0.1f);
    EXPECT_FALSE(clips->Playing("Attack"));
    // Attack ended at 0.5 s, but its pose fades out rather than snapping to the layer below. Idle
    // alone never goes above 40.
    EXPECT_GT(Arm(), 40);  // still on its way down
    Run(0.2f);
    // Idle ran on underneath all the while: 0.75 * 40 = 30.
    EXPECT_NEAR(Arm(), 30, 0.5f);

    // Unlike a clip that is still running, one that has ended is rewound by CrossFade.
    clips->CrossFade("Attack");  // begins anew
    EXPECT_EQ(clips->State("Attack")->time, 0);
    EXPECT_TRUE(clips->Playing("Attack"));
}

TEST_F(ClipsTest, ThePoseStaysWhereNothingRuns) {
    clips->Play("Attack");
    Run(1);
    EXPECT_FALSE(clips->Playing());
    EXPECT_NEAR(Arm(), 160, 0.5f);

    clips->Play("Run");
    Run(0.1f);
    clips->Stop();
    // Stop rewinds the clip, but the bones keep their last pose.
    EXPECT_EQ(clips->State("Run")->time, 0);
    Run(0.1f);
    EXPECT_NEAR(Arm(), 80, 0.5f);
    // Die has no track for the arm, which therefore goes from 80 back to the model's 0 and is
    // halfway after 0.1 of 0.2 s.
    clips->CrossFade("Die", 0.2f);  // starts from the pose that stayed
    Run(0.1f);
    EXPECT_NEAR(Arm(), 40, 0.5f);
}

TEST_F(ClipsTest, EveryWrapGoesItsWay) {
    struct Case {
        const char* clip;
        float speed, after, time;
        bool playing;
    };
    // All cases share one component, so Play has to rewind each time. Played backwards, Attack
    // begins at its end: 0.5 - 0.2 = 0.3. Run wraps round, 2.3 to 0.3, and Sway turns back at 1,
    // so that 1.3 gives 0.7 and 2.3 gives 0.3. Die stays at either end and still counts as
    // playing.
    const Case cases[] = {
        {"Attack", 1, 0.6f, 0.5f, false}, {"Attack", -1, 0.2f, 0.3f, true}, {"Attack", -1, 0.6f, 0, false},
        {"Run", 1, 2.3f, 0.3f, true},     {"Run", 2, 0.2f, 0.4f, true},     {"Run", -1, 0.3f, 0.7f, true},
        {"Die", 1, 5, 1, true},           {"Die", -1, 5, 0, true},          {"Sway", 1, 1.3f, 0.7f, true},
        {"Sway", 1, 2.3f, 0.3f, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.clip << " at speed " << c.speed << " after " << c.after);
        ClipState* state = clips->State(c.clip);
        state->speed = c.speed;
        clips->Play(c.clip);
        Run(c.after);
        EXPECT_NEAR(state->time, c.time, 0.001f);
        EXPECT_EQ(clips->Playing(c.clip), c.playing);
    }
}

TEST_F(ClipsTest, AutomaticOnesStartAnewWhenShown) {
    clips->automatic = true;
    clips->object->SetVisible(false);
    clips->object->SetVisible(true);
    Run(0.5f);
    EXPECT_NEAR(clips->State("Idle")->time, 0.5f, 0.001f);
    clips->object->SetVisible(false);
    clips->object->SetVisible(true);
    // Showing the object rewinds the clip at once, before any frame runs.
    EXPECT_EQ(clips->State("Idle")->time, 0);
}

TEST(ClipFiles, NameTheirMistakes) {
    TestContent content{{"Clips/Bad.xml", R"(<Clips>
<Clip name="A" length="long"/>
<Clip name="B" length="1" wrap="sometimes" speed="2"/>
<Clip name="C" length="1">
  <Bone name="Arm" turn="0:0,0,0; 1; 2:a"/>
</Clip>
<Clip name="C" length="1"/>
<Pose/>
</Clips>)"}};
    auto file = LoadClips("Clips/Bad");
    ASSERT_TRUE(file);
    EXPECT_EQ(file->Find("C")->tracks[0].turn.size(), 1u);
    std::string lines;
    // Keeps just the file and line before the first space, so the wording of the messages may
    // change freely.
    for (const std::string& problem : TemplateProblems())
        lines += problem.substr(0, problem.find(' ')) + " ";
    EXPECT_EQ(lines,
              "Clips/Bad.xml:2: Clips/Bad.xml:2: Clips/Bad.xml:3: Clips/Bad.xml:3: Clips/Bad.xml:5: Clips/Bad.xml:5: "
              "Clips/Bad.xml:7: Clips/Bad.xml:8: ");
}

}  // namespace
