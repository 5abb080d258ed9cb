/*
 * Feeds fingers, mouse and frames to a small screen and checks which object gets a touch and what
 * it hears in which order. The fixture's areas write their events to one string, and Take hands it
 * out and empties it, so an expectation covers what happened since the last Take. The first tests
 * follow a touch from press to release and click, then come handlers that change the screen while
 * they run. After them follow the order in which overlapping areas are chosen, and buttons with
 * their handlers, named operations and looks.
 */
#include <gtest/gtest.h>

#include "engine/interface/Controls.h"
#include "engine/interface/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "support/Screen.h"

using namespace engine;

namespace {

struct TouchTest : testing::Test, Screen {
    std::string heard;

    // Makes a widget of 100 by 50 around place, whose box the area uses as long as it has none of
    // its own. Without a parent it hangs where Box puts it.
    TouchArea* Area(const std::string& name, Vector2 place, int depth = 0, Object* parent = nullptr) {
        Object* object = Box(name, place, {100, 50}, parent);
        object->Get<Widget>()->depth = depth;
        auto* area = object->Add<TouchArea>();
        area->press.Add([this](TouchArea* self) { Hear(self, "press"); });
        // A canceled touch comes as a release as well, and Now().canceled is what tells the two
        // apart, so a handler that must not act on a cancel has to ask.
        area->release.Add([this](TouchArea* self) { Hear(self, Touches::Now().canceled ? "cancel" : "release"); });
        area->click.Add([this](TouchArea* self) { Hear(self, "click"); });
        return area;
    }
    void Hear(const Component* self, const std::string& what) {
        heard += (heard.empty() ? "" : " ") + self->object->name + "." + what;
    }
    std::string Take() { return std::exchange(heard, ""); }
    std::string Top(Vector2 place) {
        // Places in the tests are in interface units, while Touches works in pixels, hence the
        // conversion.
        const Object* object = Touches::ObjectUnder(Pixel(place));
        return object ? object->name : "";
    }
    Object* AddPanel(const std::string& name, int depth, const std::string& layer = "UI", Object* parent = nullptr) {
        Object* object = Object::Make(name, parent ? parent : root->object);
        object->SetLayer(layer);
        object->Add<Panel>()->depth = depth;
        return object;
    }
};

/// Offers operations to handlers by name.
class Receiver : public Component {
public:
    // The two operations differ in what they take: an object alone, or the button together with
    // its text. The test of named operations needs both shapes.
    void OnClickSlot(Object* object) { slot = object; }
    void OnClickOk(Button* button, std::string_view text) {
        clicked = button;
        said = text;
    }
    Object* slot = nullptr;
    Button* clicked = nullptr;
    std::string said;
};

}  // namespace

TEST_F(TouchTest, ReleaseFollowsThePressAndAClickEndsOverTheSameArea) {
    Area("A", {-200, 0});
    Area("B", {200, 0});
    Tap({-200, 0});
    EXPECT_EQ(Take(), "A.press A.release A.click");
    Tap({0, 0});
    EXPECT_EQ(Take(), "");

    // The release goes to A, where the press was, though the finger is over B by then. B hears
    // nothing, and A gets no click.
    Down({-200, 0});
    Move({200, 0});
    Up();
    EXPECT_EQ(Take(), "A.press A.release") << "the finger ended elsewhere";

    Down({-200, 0});
    // Moved by 30 and 20, the finger is still inside, since the area reaches 50 and 25 from its
    // centre.
    Move({-170, 20});
    Up();
    EXPECT_EQ(Take(), "A.press A.release A.click") << "a shaky finger";

    Down({-200, 0});
    Up(0, true);
    EXPECT_EQ(Take(), "A.press A.cancel");
}

TEST_F(TouchTest, EachFingerHasItsOwnAndTheMouseIsMinusOne) {
    Area("A", {-200, 0});
    Area("B", {200, 0})->press.Add([&](TouchArea*) { EXPECT_EQ(Touches::Now().touch, 1); });
    // 7 and 8 are the ids the fingers come with. Touches are numbered from 0 in the order they
    // went down, so finger 8 is touch 1.
    Down({-200, 0}, 7);
    Down({200, 0}, 8);
    EXPECT_EQ(Touches::Under(1)->object->name, "B");
    EXPECT_EQ(Touches::Under(2), nullptr);
    Vector2 position;
    EXPECT_TRUE(Touches::Find(1, position));
    EXPECT_EQ(position, Pixel({200, 0}));
    // The mouse isn't held yet, so there is no touch -1 to find.
    EXPECT_FALSE(Touches::Find(-1, position));
    Up(7);
    Up(8);
    EXPECT_EQ(Take(), "A.press B.press A.release A.click B.release B.click");

    Input::FeedMouseMove(Pixel({-200, 0}));
    Input::FeedMouseButton(0, true);
    Frame();
    EXPECT_EQ(Touches::Now().touch, -1);
    EXPECT_EQ(Touches::Under(-1)->object->name, "A");
    Input::FeedMouseButton(0, false);
    Frame();
    EXPECT_EQ(Take(), "A.press A.release A.click");

    Input::FeedMouseButton(0, true);
    Frame();
    // Losing the mouse ends its press as a cancel, without a click, and the button no longer
    // counts as held.
    Input::FeedMouseLost();
    Frame();
    EXPECT_EQ(Take(), "A.press A.cancel");
    EXPECT_FALSE(Input::MouseHeld());
}

TEST_F(TouchTest, AButtonIsHeldAsLongAsAnyFingerIsOnIt) {
    auto* button = Box("Button", {0, 0})->Add<Button>();
    button->press.Add([&](Button*) { heard += "press"; });
    button->release.Add([&](Button*) { heard += "release"; });
    // Whichever finger leaves first, the second one down adds no press, and the release waits for
    // the last one up.
    for (const int leavesFirst : {0, 1}) {
        Down({0, 0}, 0);
        Down({20, 0}, 1);
        Up(leavesFirst);
        EXPECT_EQ(Take(), "press");
        Up(1 - leavesFirst);
        EXPECT_EQ(Take(), "release");
    }
}

TEST_F(TouchTest, WhatIsHiddenMeanwhileStillGetsItsRelease) {
    Object* a = Area("A", {0, 0})->object;
    // Hidden by its own press, the area still gets the release, so whatever the press began can be
    // ended, but no click.
    a->Get<TouchArea>()->press.Add([&](TouchArea*) { a->SetVisible(false); });
    Tap({0, 0});
    EXPECT_EQ(Take(), "A.press A.release");
    a->SetVisible(true);
    // The handler that hides the area is still registered and runs as well. After Destroy nobody
    // is left to get the release.
    a->Get<TouchArea>()->press.Add([&](TouchArea*) { a->Destroy(); });
    Tap({0, 0});
    EXPECT_EQ(Take(), "A.press");
}

TEST_F(TouchTest, AHandlerMayCloseItsScreenAndOpenAnother) {
    Object* first = AddPanel("First", 1);
    Object* second = nullptr;
    // The click destroys the panel that holds the very area being called, so the dispatch must not
    // rely on that area afterwards. Ok then appears under the same finger.
    Area("Close", {0, 0}, 0, first)->click.Add([&](TouchArea*) {
        first->Destroy();
        second = AddPanel("Second", 1);
        Area("Ok", {0, 0}, 0, second);
    });
    Tap({0, 0});
    EXPECT_EQ(Take(), "Close.press Close.release Close.click");
    Tap({0, 0});
    EXPECT_EQ(Take(), "") << "nobody has read it yet";
    // The new area answers again after this pause; no further tap comes in the meantime.
    Frame(0.3f);
    Tap({0, 0});
    EXPECT_EQ(Take(), "Ok.press Ok.release Ok.click");
}

TEST_F(TouchTest, ASecondTapDoesNotAnswerWhatTheFirstHasOpenedOverItsButton) {
    Object* opened = nullptr;
    Area("Buy", {0, 0})->click.Add([&](TouchArea*) { opened = Area("Ok", {0, 0}, 5)->object; });
    for (const int sharpness : {1, 3}) {  // the same finger covers more pixels
        // Distances must count in interface units: at threefold size 15 is still taken for a
        // repeated tap and 40 for one aimed at Ok.
        app.SetSize(1280 * sharpness, 720 * sharpness);
        Tap({0, 0});
        Take();
        Tap({15, 0});
        EXPECT_EQ(Take(), "") << "nobody has read it yet";
        Tap({40, 0});
        EXPECT_EQ(Take(), "Ok.press Ok.release Ok.click") << "meant for it";
        Frame(0.3f);
        Tap({0, 0});
        EXPECT_EQ(Take(), "Ok.press Ok.release Ok.click");
        // Ok lies above Buy, so the first tap of the next round would hit it if it stayed.
        opened->Destroy();
        Frame(0.3f);
    }
}

TEST_F(TouchTest, ASecondTapDoesNotPressAButtonThatIsForSomethingElseSinceTheFirst) {
    // The button stays the same object but now stands for something else. Renew makes it wait like
    // one that has just appeared.
    Area("Sell", {0, 0})->click.Add([](TouchArea*) { Touches::Renew(); });
    Tap({0, 0});
    Take();
    // A tap 30 aside is refused as well, though it still lies on the button, which reaches 50 to
    // either side.
    for (const float aside : {0, 30}) {
        Tap({aside, 0});
        EXPECT_EQ(Take(), "") << "the next one wasn't chosen";
    }
    Frame(0.3f);
    // Both presses are accepted before anything is sold. The first release clicks and renews, so
    // the second finger gets its release but no click.
    Down({-30, 0}, 0);
    Down({30, 0}, 1);
    Up(0);
    Up(1);
    EXPECT_EQ(Take(), "Sell.press Sell.press Sell.release Sell.click Sell.release") << "two fingers sell one, too";
    Frame(0.3f);
    Tap({0, 0});
    EXPECT_EQ(Take(), "Sell.press Sell.release Sell.click");
}

// What decides, from strongest to weakest: the layer of the panel, the depth of the panel, the
// depth of the widget within its panel and, among equals, which was made later. So depth 100 in a
// panel at -5 loses to depth 3 in the root, and -100 in a panel at 2 wins.
TEST_F(TouchTest, TheTopmostInDrawingOrderTakesTheTouch) {
    Area("Low", {0, 0});
    EXPECT_EQ(Top({0, 0}), "Low");
    Area("Later", {0, 0});
    EXPECT_EQ(Top({0, 0}), "Later");
    Area("Deep", {0, 0}, -1);
    EXPECT_EQ(Top({0, 0}), "Later");
    Area("High", {0, 0}, 3);
    EXPECT_EQ(Top({0, 0}), "High");
    Object* behind = AddPanel("Behind", -5);
    Area("InBehind", {0, 0}, 100, behind);
    EXPECT_EQ(Top({0, 0}), "High");
    Object* front = AddPanel("Front", 2);
    Area("InFront", {0, 0}, -100, front);
    EXPECT_EQ(Top({0, 0}), "InFront");
    Object* box = AddPanel("Box", -9, "UIMessageBox", behind);
    TouchArea* inBox = Area("InBox", {0, 0}, 0, box);
    EXPECT_EQ(Top({0, 0}), "InBox") << "the layer of a panel counts wherever it hangs";
    // This panel holds no area, so it takes no touch, whatever its place in the order.
    AddPanel("Loading", 50, "Loading");
    EXPECT_EQ(Top({0, 0}), "InBox");

    inBox->areaEnabled = false;
    EXPECT_EQ(Top({0, 0}), "InFront");
    front->Get<Panel>()->SetEnabled(false);
    EXPECT_EQ(Top({0, 0}), "High");
    front->Get<Panel>()->SetEnabled(true);
    // Alpha 0 doesn't keep a touch away, unlike a disabled panel or a hidden object.
    SetAlpha(front, 0);
    EXPECT_EQ(Top({0, 0}), "InFront") << "what is clear is still there";
    front->SetVisible(false);
    EXPECT_EQ(Top({0, 0}), "High");

    // Lifted above everything, then put back.
    Object* low = root->object->Find("Low");
    // A widget belongs to the panel it hangs under now. InBox is still disabled, which leaves Low
    // as the one to answer in the message box, and moving it back must restore the old order.
    low->SetParent(box);
    EXPECT_EQ(Top({0, 0}), "Low");
    low->SetParent(root->object);
    EXPECT_EQ(Top({0, 0}), "High");
}

TEST_F(TouchTest, AreasHaveTheirOwnBoxOrThatOfTheWidget) {
    TouchArea* area = Area("A", {100, 0});
    EXPECT_EQ(Top({149, 0}), "A");
    EXPECT_EQ(Top({151, 0}), "");
    // An own box replaces that of the widget. Its centre is relative to the object, so it spans 0
    // to 200 across and 40 to 60 in height, and the widget's middle no longer answers.
    area->area = {200, 20};
    area->areaCenter = {0, 50};
    EXPECT_EQ(Top({190, 55}), "A");
    EXPECT_EQ(Top({100, 0}), "");
    // Scaling shrinks the centre offset as well as the size: the box now spans 50 to 150 and 20 to
    // 30, so 190 is outside and 140 inside.
    area->object->SetLocalScale({0.5f, 0.5f, 1});
    EXPECT_EQ(Top({190, 25}), "");
    EXPECT_EQ(Top({140, 25}), "A");
    // A scale of zero leaves nothing to hit, and looking for it must not fail.
    area->object->SetLocalScale({0, 0, 0});
    EXPECT_EQ(Top({100, 0}), "");

    Object* bar = Object::Make("StatusBar");  // in the world: takes no touch
    bar->Add<Panel>();
    bar->Add<TouchArea>()->area = {1000, 1000};
    EXPECT_EQ(Top({0, 0}), "");
}

TEST_F(TouchTest, ADisabledButtonCoversWhatIsBelow) {
    Area("Below", {0, 0});
    auto* button = Box("Button", {0, 0})->Add<Button>();
    int clicks = 0;
    button->click.Add([&](Button*) { ++clicks; });
    Tap({0, 0});
    button->usable = false;
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
    // Stands for both taps: the button keeps the touch from Below whether it is usable or not.
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchTest, HandlersRunInOrderAndMayChangeTheList) {
    auto* button = Box("Button", {0, 0})->Add<Button>();
    auto* other = Object::Make("Other")->Add<Receiver>();
    int own = 0, last = 0;
    // Add returns the id that Remove takes. The handler captures own and last by reference because
    // both get their values after it is made.
    own = button->click.Add([&](Button*) {
        heard += "1";
        button->click.Remove(own);
        button->click.Remove(last);
        button->click.Add([&](Button*) { heard += "new"; });
    });
    // Bound to a component, this handler is dropped when that component's object is destroyed,
    // which happens before the first tap.
    button->click.Add(other, [&](Button*) { heard += "gone"; });
    button->click.Add([&](Button*) { heard += "2"; });
    last = button->click.Add([&](Button*) { heard += "3"; });
    other->object->Destroy();
    Tap({0, 0});
    // Removing takes effect within the running call, so 3 is skipped, while a handler added
    // meanwhile waits for the next tap and then runs at the end.
    EXPECT_EQ(Take(), "12");
    Tap({0, 0});
    EXPECT_EQ(Take(), "2new");
}

TEST_F(TouchTest, LayoutsCallTheNearestThatOffersTheOperation) {
    Describe<Receiver>("TestReceiver").Operations<&Receiver::OnClickSlot, &Receiver::OnClickOk>();
    // Both receivers offer both operations, so the results below show which one was chosen, not
    // which one was able to answer.
    auto* far = AddPanel("LobbyManager", 0)->Add<Receiver>();
    auto* near = AddPanel("Popup", 0, "UI", far->object)->Add<Receiver>();
    auto* button = Box("Ok", {0, 0}, {100, 50}, near->object)->Add<Button>();
    button->clickName = "OnClickOk";
    button->text = "7";
    Tap({0, 0});
    EXPECT_EQ(near->clicked, button);
    EXPECT_EQ(near->said, "7");
    EXPECT_EQ(far->clicked, nullptr);

    // A name in front of the dot picks the object, so the nearer Popup is passed over. The
    // operation gets the button's own object until bound names another.
    button->clickName = "LobbyManager.OnClickSlot";
    Tap({0, 0});
    EXPECT_EQ(far->slot, button->object);
    button->bound = near->object;
    Tap({0, 0});
    EXPECT_EQ(far->slot, near->object);
    button->clickName = "OnClickNobody";
    // An operation nobody offers must leave the tap without effect, not fail.
    Tap({0, 0});
}

TEST_F(TouchTest, AButtonShowsItsState) {
    auto* button = Box("Button", {0, 0})->Add<Button>();
    auto* sprite = button->object->Get<Sprite>();
    sprite->sprite = "frame_blue";
    button->pressed = "frame_pressed";
    Down({0, 0});
    EXPECT_EQ(sprite->sprite, "frame_pressed");
    Up();
    EXPECT_EQ(sprite->sprite, "frame_blue");
    // Without a normal sprite set, the button keeps whatever sprite others have given it. With no
    // disabled sprite either, it shows that it is unusable by a darker shade.
    sprite->sprite = "frame_red";
    button->usable = false;
    Frame();
    EXPECT_EQ(sprite->sprite, "frame_red");
    EXPECT_LT(sprite->shade, 1);
    button->disabled = "frame_off";
    // Once disabled and normal are set they win over the present sprite, and the shade goes back
    // to 1 because the picture itself shows the state.
    button->normal = "frame_on";
    Frame();
    EXPECT_EQ(sprite->sprite, "frame_off");
    EXPECT_EQ(sprite->shade, 1);
    button->usable = true;
    Frame();
    EXPECT_EQ(sprite->sprite, "frame_on");
}

TEST_F(TouchTest, AButtonGrowsWhilePressed) {
    auto* button = Box("Card", {0, 0})->Add<Button>();
    button->grow = true;
    Down({0, 0});
    // Five frames of 0.02 s make 0.1 s, enough to reach the full size exactly in either direction.
    app.Run(5, 0.02f);
    EXPECT_EQ(button->object->LocalScale().x, 1.05f);
    Up();
    app.Run(5, 0.02f);
    EXPECT_EQ(button->object->LocalScale().x, 1);
    Down({0, 0});
    // Hiding resets the size at once, without a frame, so the button doesn't come back enlarged.
    button->object->SetVisible(false);
    EXPECT_EQ(button->object->LocalScale().x, 1);
}
