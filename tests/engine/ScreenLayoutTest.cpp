/*
 * Loads a small options screen from markup held in memory and checks it as a player would find it.
 * The markup goes into the test content, `Instantiate` builds it under a UI root, and one frame
 * passes before anything is read. The controls call methods of the screen component by name, and
 * their calls pile up in one string, so both the order and the silence while loading can be
 * compared. A copy of the used screen is examined last.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

/// A screen whose controls report to it.
class OptionScreen : public Component {
public:
    // A sign after the name keeps direction and order in one string: "Easy-Hard+" means Easy went
    // off before Hard came on.
    void OnChange(Toggle* toggle, bool on) { heard += toggle->object->name + (on ? "+" : "-"); }
    void OnVolume(float value) { heard += ToText(value); }
    void OnClick(std::string_view text) { heard += text; }
    std::string heard;
};

constexpr const char* Options = R"(<Panel name="Options" depth="3" alpha="0.5">
  <OptionScreen/>
  <Sprite name="Frame" sprite="white" size="600,400" left="0,16" top="1,-16" color="#141B2EE0">
    <Label name="Title" text="Options" font="34" align="left" wrap="300" outline="#000000" pivot="0,1"/>
    <Sprite name="Ok" pos="100,-100" size="180,42" sprite="white" depth="2">
      <Button click="OnClick" text="ok" grow="true" pressed="white"/>
    </Sprite>
    <Sprite name="Easy" size="60,60" enabled="false">
      <Toggle group="9" on="true" change="OnChange" mark="Mark"/>
      <Blank name="Mark"/>
    </Sprite>
    <Sprite name="Hard" size="60,60"><Toggle group="9" change="OnChange"/></Sprite>
    <Blank name="Volume" size="200,20">
      <Bar front="Fill" drag="true" value="0.5" change="OnVolume"/>
      <Sprite name="Fill" sprite="white" fillFrom="right" size="200,20"/>
    </Blank>
    <Blank name="Name" size="200,40"><Input text="Tao" hint="Name" longest="12"/><Label name="Text"/></Blank>
    <Blank name="Language" size="200,40"><Choice entries="KO;EN" chosen="EN"/><Label name="Text"/></Blank>
    <ScrollList name="View" window="200,300" windowCenter="0,-100" axis="vertical">
      <Table name="Table" columns="2" spacing="3,0" order="name">
        <Picture name="b" picture="Icon/1" part="0,0,0.5,1" size="40,40"><DragList/></Picture>
        <Blank name="a" size="20,40"/>
      </Table>
    </ScrollList>
    <Tween kind="alpha" from="0" to="1" seconds="0.5" curve="out"/>
  </Sprite>
</Panel>)";

}  // namespace

TEST(ScreenLayout, ControlsReportToTheirScreenButNotWhileTheyLoad) {
    TestContent content{{"Lobby/Options.xml", Options}};
    // The markup names its handlers as text, so the type and its three methods are registered
    // before `Instantiate` reads them.
    Describe<OptionScreen>("OptionScreen")
        .Operations<&OptionScreen::OnChange, &OptionScreen::OnVolume, &OptionScreen::OnClick>();
    std::string problems;
    Log::SetHook([&](const LogEntry& entry) { problems += entry.text + "\n"; });
    Object* root = Object::Make("UI Root");
    root->Add<Root>();
    Object* options = Instantiate("Lobby/Options", root);
    ASSERT_NE(options, nullptr);
    content.app.Frame(0.02f);
    EXPECT_EQ(problems, "");
    auto* screen = options->Get<OptionScreen>();
    EXPECT_EQ(screen->heard, "");

    const Object* frame = options->Find("Frame");
    // The origin is the middle of a 1280 by 720 screen and a position is the sprite's centre. The
    // left edge is at -640 + 16, half the width of 600 makes -324; the top is at 360 - 16, less
    // half of 400 makes 144.
    EXPECT_EQ(frame->LocalPosition(), (Vector3{-640 + 16 + 300, 360 - 16 - 200, 0}));
    EXPECT_FALSE(frame->Find("Easy")->Get<Sprite>()->Enabled());
    EXPECT_EQ(Toggle::ActiveOf(9), frame->Find("Easy")->Get<Toggle>());
    EXPECT_EQ(frame->Find("Volume/Fill")->Get<Sprite>()->fill, 0.5f);
    EXPECT_EQ(frame->Find("Name/Text")->Get<Label>()->text, "Tao");
    EXPECT_EQ(frame->Find("Language/Text")->Get<Label>()->text, "EN");
    // "b" comes first in the markup but is sorted behind "a": a's width of 20, a gap of 3 on both
    // sides of it and one before b, then half of b's 40 make 49.
    EXPECT_EQ(frame->Find("View/Table/b")->LocalPosition().x, 20 + 3 * 3 + 20);

    frame->Find("Hard")->Get<Toggle>()->Set(true);
    frame->Find("Volume")->Get<Bar>()->Set(0.25f);
    frame->Find("Ok")->Get<Button>()->OnClick({});
    // Both toggles share group 9, so setting Hard turns Easy off, and that is reported first.
    EXPECT_EQ(screen->heard, "Easy-Hard+0.25ok");

    Object* copy = Copy(options);
    // The copy takes the present state, Hard on, though the markup had Easy on. What the first
    // screen heard does not come along.
    EXPECT_TRUE(copy->Find("Frame/Hard")->Get<Toggle>()->On());
    EXPECT_EQ(copy->Get<OptionScreen>()->heard, "");
}
