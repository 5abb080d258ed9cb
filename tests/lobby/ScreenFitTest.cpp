/*
 * Checks the parts that fit the interface to the screen, namely notches, aspect ratio and scale,
 * and also a full-turn tween and the alert view. Each case builds a fresh FitStand with its own
 * root and widget, adds the component under test and runs at least one frame before looking at the
 * result.
 */
#include "ui/ScreenFit.h"

#include "engine/system/Phone.h"
#include "lobby/LobbyStand.h"
#include "support/ExpectNear.h"
#include "ui/TweenRotation360.h"
#include "ui/ZKUIAlertView.h"

using engine::Object;

namespace {

struct FitStand : LobbyStand {
    FitStand() {
        root = Object::Make("Root")->Add<engine::Root>();
        widget = Object::Make("Widget", root->object)->Add<engine::Blank>();
    }
    engine::Root* root;
    engine::Blank* widget;
};

}  // namespace

TEST(ScreenFit, SidesKeepAwayFromNotches) {
    // The safe area starts at 88 and ends at 88 + 1152 = 1240, which leaves 40 on the right. An
    // edge moves inwards by its own margin, so the right offset is negative. With width set, the
    // opposite edge takes the same offset, and the widget shifts without changing its width.
    static constexpr struct {
        bool left, right, width;
        int atLeft, atRight;
    } cases[] = {{true, false, true, 88, 88},
                 {true, false, false, 88, 0},
                 {false, true, false, 0, -40},
                 {false, true, true, -40, -40},
                 {false, false, true, 0, 0}};
    for (const auto& each : cases) {
        FitStand stand;
        engine::Device::SetSafeArea(engine::Rect{88, 0, 1280 - 88 - 40, 720});
        auto* area = stand.widget->object->Add<SafeArea>();
        area->left = each.left, area->right = each.right, area->width = each.width;
        stand.Run(0.05f);
        EXPECT_EQ(stand.widget->left.offset, each.atLeft);
        EXPECT_EQ(stand.widget->right.offset, each.atRight);
        // The safe area belongs to the device and not to the stand, so it is cleared for the tests
        // that follow.
        engine::Device::SetSafeArea({});
    }
}

TEST(ScreenFit, HeightAndSizeFollowTheShape) {
    // Without the second argument a width of 1280 is kept: 1280 / (4 / 3) = 960 and 1280 / (16 /
    // 9) = 720.
    EXPECT_EQ(UICameraSize::HeightFor(4.0f / 3, 0), 960);
    EXPECT_EQ(UICameraSize::HeightFor(16.0f / 9, 0), 720);
    EXPECT_EQ(UICameraSize::HeightFor(16.0f / 9, 1), 720);
    EXPECT_EQ(UICameraSize::HeightFor(4.0f / 3, 1), 962);
    // 1280 x 720 is 16:9 and keeps its scale, while 1440 x 720 is 2:1 and shrinks the widget to
    // 0.7.
    for (const auto& [width, scale] : {std::pair(1280, 1.0f), std::pair(1440, 0.7f)}) {
        FitStand stand;
        stand.app.SetSize(width, 720);
        stand.widget->object->Add<AutoWide>();
        stand.root->object->Add<UICameraSize>();
        stand.Run(0.05f);
        EXPECT_EQ(stand.widget->object->LocalScale().x, scale);
        EXPECT_EQ(stand.root->Height(), 720);
    }
}

TEST(ScreenFit, ATurnCanGoAllTheWayRound) {
    FitStand stand;
    auto* tween = stand.widget->object->Add<TweenRotation360>();
    // Both ends point the same way, as 450 - 360 = 90, so a blend along the shortest path would
    // stand still. Halfway the angle must be 90 + 180 = 270.
    tween->from = {0, 0, 90}, tween->to = {0, 0, 450};
    tween->seconds = 1;
    tween->Play();
    stand.Run(0.5f);
    EXPECT_NEAR(stand.widget->object->LocalEuler().z, 270, 0.5f);
    stand.Run(0.6f);
    EXPECT_NEAR(stand.widget->object->LocalEuler().z, 90, 0.5f);
}

TEST(AlertView, SpeaksOnlyWhenItIsComplete) {
    FitStand stand;
    Object* object = engine::Instantiate("Lobby/AlertView", stand.root->object);
    EXPECT_FALSE(ZKUIAlertView::GetAlertView());  // not set up yet
    stand.Run(0.05f);
    ZKUIAlertView* view = ZKUIAlertView::GetAlertView();
    ASSERT_TRUE(view);
    EXPECT_FALSE(object->Find("Board")->Visible());

    int chosen = 0;
    view->SetCallback({[&] { chosen = 1; }});
    view->SetButtonText({"Leave", "Stay"});
    // Three texts do not fit the two buttons; the label check below expects the earlier pair to
    // stay.
    view->SetButtonText({"one", "two", "three"});
    view->SetTitle(ZKUIAlertView::TitleType::Retire);
    view->SetMainText("The others go on without you.");
    view->SetVisible(true);
    view->SetInputBlockingField(true);
    view->SetInterfaceType(ZKUIAlertView::InputInterfaceType::TwoButton);
    stand.Run(0.05f);
    LobbyStand::Keep("AlertView");
    EXPECT_EQ(view->buttonLabelList[0]->text, "Leave");
    EXPECT_FALSE(view->bingbingIndicator->Visible());
    // The wait has to end with either button, even the second one, which has no callback.
    const engine::TaskHandle waiting = view->WaitForDispose();
    view->SecondBtnClicked();  // nothing hangs on it
    stand.Run(0.05f);
    EXPECT_FALSE(view->isVisible || waiting.Running());
    view->FirstBtnClicked();
    EXPECT_EQ(chosen, 1);

    // GetAlertView is expected to put the text back to scale 1, so a change made by one user does
    // not reach the next.
    view->mainTextLabel->object->SetLocalScale(engine::One * 3);
    EXPECT_EQ(ZKUIAlertView::GetAlertView()->mainTextLabel->object->LocalScale().x, 1);
    object->Destroy();
    stand.Run(0.05f);
    EXPECT_FALSE(ZKUIAlertView::GetAlertView());
}
