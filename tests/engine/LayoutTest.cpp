/*
 * Builds one screen from an XML template that uses many of the engine's components and reads them
 * back, to see that the attributes reached them. The problems met while building have to be empty
 * before anything else is asked. After that, objects are found by name or path below the screen,
 * and at the end a message to the trigger shows its paths at work.
 */
#include <gtest/gtest.h>

#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "support/TestContent.h"

using namespace engine;

/// The engine's own components as authors write them.
TEST(Layout, ComponentsTakeTheirAttributes) {
    // Paths count from the object that holds them, with .. for the parent, while a leading slash
    // starts at the root. An element without a name, such as the Bar inside the Sprite, adds a
    // component to the object around it.
    TestContent content{{"Screen.xml", R"(
<Root name="Screen" height="800" layer="UI">
  <Camera name="Camera" tag="UICamera" ortho="1" depth="1" clear="depth"/>
  <Camera name="Stage" fov="45" clear="#102030" grey="true" only="../Info" into="../View"/>
  <View name="View" size="300,200"/>
  <Panel name="Info" depth="3" alpha="0.5" clip="true" size="400,300" offset="0,-20">
    <Label name="Title" text="[FF0000]Hi" font="30" align="left" wrap="200" shrink="true" bold="true" outline="#000000"
           codes="false" left="0,10" right="1,-10" anchorTo=".." depth="-2" color="#FFFFFF80" pivot="0,1"/>
    <Sprite name="Bar" sprite="Bar_front" fill="0.3" fillFrom="round" spin="90">
      <Bar value="0.4" drag="true" change="OnChange"/>
    </Sprite>
    <Picture name="Map" picture="Maps/1" part="0,0.5,1,0.5" grey="true"/>
    <Blank name="Tabs">
      <Toggle name="First" group="4" on="true" mark="Mark" enabled="false"><Blank name="Mark"/></Toggle>
      <Toggle name="Second" group="4" mark="Mark" change="OnTab"><Blank name="Mark"/></Toggle>
    </Blank>
    <Button name="Ok" enabled="false" normal="a" pressed="b" grow="true" click="OnOk" text="5" bound="../Map"/>
    <TouchArea name="Back" size="100,50" center="3,4" enabled="false" press="OnBack"/>
    <Input name="Name" text="Ann" longest="12" hint="Who?" submit="OnName"/>
    <Choice name="Language" entries="Korean;English" chosen="English"/>
    <ScrollList name="Rows" window="400,300" axis="horizontal" bar="../Bar">
      <Grid cell="80,90" columns="4" order="name"/>
      <DragList drag="false" list="."/>
    </ScrollList>
    <Table name="Prices" columns="2" spacing="5,6"/>
  </Panel>
  <Object name="Shine">
    <Particles burst="5" shape="cone" life="0.2,0.4" speed="3" size="0,1; 1,0" color="#FFFFFF; #FFFFFF00" local="true"/>
    <Curve of="color" keys="0:#FF0000; 1:#0000FF80" wrap="loop" auto="false"/>
    <Curve of="scale" keys="0:1; 0.5:1,2,1" length="2"/>
    <Trail width="0.2" seconds="1"/>
    <Cover widget="../Info/Map"/>
    <Tween kind="scale" from="0.5" to="1" seconds="0.2" curve="bounce" auto="true" receiver=".." atEnd="OnShown"/>
    <Tween kind="alpha" to="0"/>
  </Object>
  <Trigger name="Alert"><Case value="TwoButton" show="/Info/Ok; /Info/Map" hide="/Shine"/></Trigger>
</Root>)"}};
    Object* screen = Instantiate("Screen");
    std::string problems;
    // Joined into one text so that a failure shows all problems at once. The ASSERT below ends the
    // test, because the later lines follow pointers without checking them.
    for (const std::string& problem : TemplateProblems())
        problems += problem + "\n";
    ASSERT_EQ(problems, "");

    EXPECT_EQ(screen->Get<Root>()->Height(), 800);
    EXPECT_EQ(screen->Find("Camera")->Get<Camera>()->clear, Clear::Depth);
    auto* stage = screen->Find("Stage")->Get<Camera>();
    // Red is the lowest byte and alpha the highest, so #102030 becomes 0xFF302010; without a
    // written alpha the color is opaque.
    EXPECT_EQ(ToRgba(stage->background), 0xFF302010u);
    // View is written after Stage in the template, so a path may lead to an object that comes
    // later.
    EXPECT_EQ(stage->into, screen->Find("View")->Get<View>());

    Object* info = screen->Find("Info");
    auto* title = info->Find("Title")->Get<Label>();
    // The attribute "1,-10" is a share and an offset. A side that is not written stays unset.
    EXPECT_TRUE(title->right.set && !title->top.set);
    EXPECT_EQ(title->right.share, 1);
    EXPECT_EQ(title->right.offset, -10);
    EXPECT_EQ(title->anchorTo, info);
    // The bar's own 0.4 counts here, not the 0.3 that the sprite has as its fill.
    EXPECT_FLOAT_EQ(info->Find("Bar")->Get<Bar>()->Value(), 0.4f);
    EXPECT_EQ(info->Find("Map")->Get<Picture>()->part.y, 0.5f);
    // First is the active toggle of group 4 although it is not enabled. Second is off, so the Mark
    // below it is hidden.
    EXPECT_EQ(Toggle::ActiveOf(4), info->Find("Tabs/First")->Get<Toggle>());
    EXPECT_FALSE(info->Find("Tabs/Second/Mark")->Visible());
    // On a button the attribute enabled clears usable and leaves the component itself enabled; on
    // a TouchArea it clears areaEnabled.
    EXPECT_FALSE(info->Find("Ok")->Get<Button>()->usable);
    EXPECT_TRUE(info->Find("Ok")->Get<Button>()->Enabled());
    EXPECT_FALSE(info->Find("Back")->Get<TouchArea>()->areaEnabled);
    EXPECT_EQ(info->Find("Name")->Get<InputField>()->Text(), "Ann");
    EXPECT_EQ(info->Find("Language")->Get<Choice>()->Chosen(), "English");

    Object* shine = screen->Find("Shine");
    // They come in the order of the template: first the color curve, then the scale curve.
    auto curves = shine->GetAllBelow<Curve>();
    // The last two digits of #0000FF80 are the alpha, 0x80 or 128 of 255.
    EXPECT_FLOAT_EQ(curves[0]->keys[1].alpha, 128 / 255.0f);
    EXPECT_TRUE((curves[1]->keys[1].value == Vector3{1, 2, 1}));
    auto tweens = shine->GetAllBelow<Tween>();
    EXPECT_TRUE(tweens[0]->hasFrom && !tweens[1]->hasFrom);
    screen->Find("Alert")->Send("OnCustomTriggerWithValue", "TwoButton");
    EXPECT_FALSE(shine->Visible());
}
