/*
 * Drives toggles, bars, input fields and choices through touches, text and keys, the way a player
 * does. Places are counted from the middle of the screen with y upwards, so a widget's position
 * under the root can be tapped as it is. Handlers note what they are told in a string, a list or a
 * counter. The strings are emptied when read, so an expectation on them covers only what happened
 * since the last reading.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InputField.h"
#include "support/Screen.h"

using namespace engine;

namespace {

struct ToggleTest : testing::Test, Screen {
    std::string heard;

    Toggle* Add(const std::string& name, int group, bool on = false) {
        // The children are counted before the new box joins them, so the toggles stand side by
        // side, 110 apart, starting at -300.
        auto* toggle = Box(name, {static_cast<float>(root->object->ChildCount()) * 110 - 300, 0})->Add<Toggle>();
        toggle->group = group;
        // Set quietly and before the handler is added, so the starting state is not heard.
        toggle->SetQuiet(on);
        toggle->change.Add([this](Toggle* self, bool now) { heard += self->object->name + (now ? "+" : "-"); });
        return toggle;
    }
    void Click(const Toggle* toggle) {
        const Vector3 place = toggle->object->LocalPosition();
        Tap({place.x, place.y});
    }
    std::string Take() { return std::exchange(heard, ""); }
};

struct ControlTest : testing::Test, Screen {};

}  // namespace

TEST_F(ToggleTest, AGroupHasAtMostOneOn) {
    // Two in group 9, one in group 10 that must not be touched by them, and two in group 0, which
    // means no group.
    Toggle *a = Add("A", 9, true), *b = Add("B", 9), *other = Add("C", 10, true), *single = Add("D", 0),
           *free = Add("E", 0);
    EXPECT_EQ(Toggle::ActiveOf(9), a);
    Click(b);
    EXPECT_EQ(Take(), "A-B+") << "those now off are told first";
    Click(b);
    EXPECT_EQ(Take(), "") << "a click leaves the active one on";
    EXPECT_EQ(Toggle::ActiveOf(9), b);
    b->object->SetVisible(false);
    // A hidden toggle is passed over here but stays on, as the "B-" below shows once it is set
    // off.
    EXPECT_EQ(Toggle::ActiveOf(9), nullptr) << "hidden";
    b->object->SetVisible(true);
    // Only a click refuses to switch off the active one. Code may leave a group with none on.
    b->Set(false);
    EXPECT_EQ(Take(), "B-");
    EXPECT_EQ(Toggle::ActiveOf(9), nullptr) << "none is on";
    Click(single);
    Click(free);
    Click(single);
    EXPECT_EQ(Take(), "D+E+D-") << "without a group any number";
    EXPECT_TRUE(other->On());

    // Quiet changes keep the rule of the group as well: switching b on takes a off without telling
    // either.
    a->SetQuiet(true);
    b->SetQuiet(true);
    EXPECT_FALSE(a->On());
    EXPECT_EQ(Take(), "");
    b->Set(true);
    EXPECT_EQ(Take(), "") << "nothing changed";
}

TEST_F(ToggleTest, AHandlerMaySwitchBack) {
    Toggle *easy = Add("Easy", 9, true), *hard = Add("Hard", 9);
    std::string rule = "easy";
    // Runs in the middle of the change that the click began, so switching Easy on from here nests
    // a second change in the first. Both toggles must end up consistent all the same.
    const auto follow = [&](Toggle*, bool) {
        const Toggle* active = Toggle::ActiveOf(9);
        if (active == hard)
            easy->Set(true);
        else if (active == easy)
            rule = "easy again";
    };
    easy->change.Add(follow);
    hard->change.Add(follow);
    Click(hard);
    EXPECT_TRUE(easy->On());
    EXPECT_FALSE(hard->On());
    EXPECT_EQ(rule, "easy again");
    // Only the first call is pinned down. The order of the nested ones is left open.
    EXPECT_EQ(Take().substr(0, 5), "Easy-");
}

TEST_F(ToggleTest, WhatAHandlerSetsOnItsOwnToggleIsNotToldAgain) {
    Toggle* last = Add("Last", 0, true);
    last->change.Add([&](Toggle*, bool now) {
        // Telling the toggle again from here would call this handler within itself.
        if (!now) last->Set(true);
    });
    Click(last);
    EXPECT_EQ(Take(), "Last-");
    EXPECT_TRUE(last->On());
}

TEST_F(ToggleTest, ADisabledButtonHoldsItAndTheMarkFollows) {
    Toggle* tab = Add("Tab", 0);
    tab->mark = Object::Make("Mark", tab->object);
    // The toggle is off already, yet the call must still bring the newly given mark in line.
    tab->SetQuiet(false);
    EXPECT_FALSE(tab->mark->Visible());
    // A button on the same object decides whether the toggle takes clicks at all.
    auto* button = tab->object->Add<Button>();
    button->usable = false;
    Click(tab);
    EXPECT_EQ(Take(), "");
    button->usable = true;
    Click(tab);
    EXPECT_EQ(Take(), "Tab+");
    EXPECT_TRUE(tab->mark->Visible());
}

TEST_F(ControlTest, ABarFillsItsSpriteAndASliderFollowsTheFinger) {
    Object* object = Box("Volume", {0, 0}, {200, 40});
    auto* bar = object->Add<Bar>();
    std::vector<float> told;
    bar->change.Add([&](Bar*, float value) { told.push_back(value); });
    bar->Set(0.5f);
    bar->Set(0.5f);
    bar->Set(std::nanf(""));
    bar->Set(7);
    // The second 0.5 changes nothing and is not told, what is not a number becomes 0, and 7 is cut
    // to 1.
    EXPECT_EQ(told, (std::vector<float>{0.5f, 0, 1}));
    EXPECT_EQ(object->Get<Sprite>()->fill, 1);
    bar->SetQuiet(0.25f);
    EXPECT_EQ(Touches::ObjectUnder(Pixel({0, 0})), nullptr) << "what is no slider leaves touches to others";
    bar->drag = true;
    Down({0, 0});
    EXPECT_NEAR(bar->Value(), 0.5f, 0.001f);
    // The finger is far above the bar, but one that went down on it keeps hold. Across the width
    // of 200 its place gives (50 + 100) / 200 = 0.75.
    Move({50, 300});
    EXPECT_NEAR(bar->Value(), 0.75f, 0.001f);
    Move({500, 0});
    Up();
    EXPECT_EQ(bar->Value(), 1);
    // Three from before and one each for the press and the two moves. Neither SetQuiet nor lifting
    // the finger adds any.
    EXPECT_EQ(told.size(), 6u);
}

TEST_F(ControlTest, TheThumbStandsWhereTheFillingEnds) {
    Object* object = Box("Track", {0, 0}, {200, 100});
    auto* bar = object->Add<Bar>();
    bar->thumb = Box("Thumb", {0, 0}, {20, 20}, object);
    bar->drag = true;
    // Each place lies a quarter of the way in from the side where the filling starts: 50 of 200
    // across, 25 of 100 down or up.
    for (const auto& [from, place] : {std::pair{FillFrom::Left, Vector2{-50, 0}},
                                      {FillFrom::Right, {50, 0}},
                                      {FillFrom::Top, {0, 25}},
                                      {FillFrom::Bottom, {0, -25}}}) {
        object->Get<Sprite>()->fillFrom = from;
        bar->SetQuiet(0);
        Tap(place);
        EXPECT_NEAR(bar->Value(), 0.25f, 0.001f);
        EXPECT_EQ(bar->thumb->LocalPosition(), (Vector3{place.x, place.y, 0}));
    }
}

TEST_F(ControlTest, AnInputFieldTakesWhatIsTyped) {
    Object* object = Box("Name", {0, 0}, {300, 50});
    auto* label = Object::Make("Label", object)->Add<Label>();
    auto* field = object->Add<InputField>();
    field->hint = "Your name";
    // Counted in letters, not bytes: "한글ab" fits, though it takes 8 bytes in UTF-8.
    field->longest = 4;
    std::string heard;
    field->select.Add([&](InputField*) { heard += "select "; });
    field->deselect.Add([&](InputField*) { heard += "deselect "; });
    field->submit.Add([&](InputField*) { heard += "submit "; });
    field->change.Add([&](InputField* self) {
        heard += self->Text() + " ";
        if (self->Text() == "#") self->Set("");
    });
    // Feeds the text and perhaps a key, lets a frame see the press and another the release, and
    // returns what was heard since the last call. Key::Count stands for no key.
    const auto type = [&](std::string_view text, Key key = Key::Count) {
        Input::FeedText(text);
        if (key != Key::Count) Input::FeedKey(key, true);
        Frame();
        if (key != Key::Count) Input::FeedKey(key, false);
        Frame();
        return std::exchange(heard, "");
    };
    Frame();
    EXPECT_EQ(label->text, "Your name");
    EXPECT_EQ(type("x"), "") << "nobody has selected it";
    Tap({0, 0});
    EXPECT_EQ(InputField::Selected(), field);
    // The "select" comes from the tap above, as nothing has been read since.
    EXPECT_EQ(type("한"), "select 한 ");
    EXPECT_EQ(type("글ab"), "한글ab ");
    EXPECT_EQ(type("c"), "") << "it is full";
    EXPECT_FALSE(Input::Down(Key::C));
    EXPECT_EQ(type("", Key::Home), "");
    // The caret stands before the first letter, so Delete takes the whole of 한, all three of its
    // bytes.
    EXPECT_EQ(type("", Key::Delete), "글ab ");
    EXPECT_EQ(type("", Key::End), "");
    EXPECT_EQ(type("", Key::Backspace), "글a ");
    EXPECT_EQ(label->text, "글a");
    // The field lets go before it submits, so a submit handler may select it again and have that
    // last.
    EXPECT_EQ(type("", Key::Enter), "deselect submit ");

    field->Set("");
    // A change made by code is told too. The lone space is the empty text and its separator.
    EXPECT_EQ(std::exchange(heard, ""), " ");
    field->SetQuiet("[b]");
    EXPECT_EQ(label->text, "[b]");
    EXPECT_FALSE(label->codes) << "it shows as typed";
    Tap({0, 0});
    EXPECT_EQ(type("", Key::Backspace), "select [b ");
    EXPECT_EQ(type("", Key::Backspace), "[ ");
    EXPECT_EQ(type("", Key::Backspace), " ");
    EXPECT_EQ(type("#"), "# ") << "what the handler sets is not told again";
    EXPECT_EQ(field->Text(), "");
    Tap({0, 300});
    // Tapping elsewhere ends the typing without a submit.
    EXPECT_EQ(std::exchange(heard, ""), "deselect ");
}

TEST_F(ControlTest, LinesThatAreTypedWithinOneFrameAreSentOneAfterTheOther) {
    Object* object = Box("Chat", {0, 0}, {300, 50});
    Object::Make("Label", object)->Add<Label>();
    auto* field = object->Add<InputField>();
    std::string sent;
    bool stays = true;
    // A chat box's way: send the line, empty the field, and stay selected or not, as the test
    // asks.
    field->submit.Add([&](InputField* self) {
        sent += self->Text() + "|";
        self->Set("");
        self->Select(stays);
    });
    // Everything is fed before a single frame runs, so the field must work through text and keys
    // in the order they came. Handled apart, the lines would run together.
    const auto type = [&](std::initializer_list<const char*> lines) {
        for (const char* line : lines) {
            Input::FeedText(line);
            for (const bool isDown : {true, false})
                Input::FeedKey(Key::Enter, isDown);
        }
        Input::FeedText("xy");
        Input::FeedKey(Key::Left, true);
        Input::FeedText("rest");
        Frame();
        return std::exchange(sent, "");
    };
    Tap({0, 0});
    EXPECT_EQ(type({"Hello", "How are you?"}), "Hello|How are you?|");
    // Left puts the caret between x and y, and "rest" goes in there.
    EXPECT_EQ(field->Text(), "xresty");
    field->Set("");
    stays = false;
    // The handler deselects after "Bye", so the rest of that frame's input must not reach the
    // field.
    EXPECT_EQ(type({"Bye", "lost"}), "Bye|");
    EXPECT_EQ(field->Text(), "") << "nobody types there any more";
}

// A selected field holds the keyboard. If it kept it beyond its end, the keys would stay taken for
// an object that is gone.
TEST_F(ControlTest, AnInputFieldThatIsDestroyedGivesTheKeysBack) {
    auto* field = Box("Chat", {0, 0}, {300, 50})->Add<InputField>();
    Tap({0, 0});
    ASSERT_TRUE(Input::KeyboardTaken());
    field->object->Destroy();  // as when a match begins while somebody types
    Frame();
    EXPECT_FALSE(Input::KeyboardTaken());
}

TEST_F(ControlTest, LettersShowWhileTheyAreBeingPutTogether) {
    Object* object = Box("Name", {0, 0}, {300, 50});
    auto* label = Object::Make("Label", object)->Add<Label>();
    auto* field = object->Add<InputField>();
    field->hint = "Your name";
    Tap({0, 0});
    for (const char* unfinished : {"ㅎ", "하", "한"}) {
        // Unfinished letters replace one another, take the place of the hint and push the caret
        // along, but Text() does not have them until they arrive by FeedText.
        Input::FeedComposing(unfinished);
        Frame();
        EXPECT_EQ(label->text, unfinished);
        EXPECT_NEAR(field->CaretPlace(), label->TextSize().x, 0.01f);
    }
    EXPECT_EQ(field->Text(), "");
    // The finished letter comes first and the empty composition after it. Counting both would show
    // it twice.
    Input::FeedText("한");
    Input::FeedComposing("");
    Frame();
    EXPECT_EQ(field->Text(), "한");
    Input::FeedKey(Key::Home, true);
    Input::FeedComposing("ㄱ");
    Frame();
    EXPECT_EQ(label->text, "ㄱ한") << "at the caret";
    Tap({0, 300});
    EXPECT_EQ(label->text, "한") << "what is unfinished goes with the keyboard";
}

TEST_F(ControlTest, ALongTextShowsWhereItIsTyped) {
    Object* object = Box("Chat", {0, 0}, {200, 50});
    auto* label = Object::Make("Label", object)->Add<Label>();
    auto* field = object->Add<InputField>();
    field->SetQuiet("The beginning, a long middle, and the end");
    // Unselected, the text shows from its beginning. Once selected, the caret at the end decides
    // which part is seen, and either part must fit the width of 200.
    EXPECT_TRUE(label->text.starts_with("The beg"));
    EXPECT_LE(label->TextSize().x, 200);
    field->Select(true);
    Frame();
    EXPECT_TRUE(label->text.ends_with("the end"));
    EXPECT_LE(label->TextSize().x, 200);
    EXPECT_NEAR(field->CaretPlace(), label->TextSize().x, 0.01f);
}

TEST_F(ControlTest, AChoiceOpensItsListAboveAllOthers) {
    Object* panel = Object::Make("Options", root->object);
    panel->Add<Panel>()->depth = 40;
    auto* choice = Box("Language", {0, 300}, {200, 50}, panel)->Add<Choice>();
    choice->entries = {"한국어", "English", "日本語"};
    choice->SetQuiet("English");
    int told = 0;
    choice->change.Add([&](Choice*) { ++told; });
    Tap({0, 300});
    // The field's lower edge is at 300 - 25, the middle of the first entry 28 below that, and
    // entries are 56 apart. Two further down is the third, at 135.
    Tap({0, 300 - 25 - 28 - 2 * 56});
    EXPECT_EQ(choice->Chosen(), "日本語");
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Touches::ObjectUnder(Pixel({0, 300}))->name, "Language") << "the list is closed";
    Tap({0, 300});
    // A tap beside the open list closes it and chooses nothing.
    Tap({-500, 0});
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Touches::ObjectUnder(Pixel({0, 300}))->name, "Language");
}
