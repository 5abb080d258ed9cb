/*
 * Checks two things that move with time: the pages of the tip panel and the model that a finger
 * turns. Both tests advance the clock by hand, so the seconds they pass decide which state they
 * meet.
 */
#include "engine/draw/Camera.h"
#include "engine/system/Input.h"
#include "lobby/LobbyStand.h"
#include "lobby/champions/ModelViewControll.h"
#include "lobby/modes/UILobbyTipPanel.h"

TEST(TipPanel, PagesTurnInARing) {
    LobbyStand stand;
    LobbyManager& lobby = stand.Enter();
    lobby.OnClickTip();
    UILobbyTipPanel& panel = *lobby.tipPanel;
    ASSERT_GT(panel.maxPage, 2);
    panel.OnClickPrev();
    panel.OnClickNext();  // the page is still turning
    // The turn takes between 0.4 and 0.6 seconds. Until then curPage keeps the old page, and the
    // click on next during the turn is dropped: otherwise the ring would be back at 0 instead of
    // at maxPage - 1.
    stand.Run(0.4f);
    EXPECT_EQ(panel.curPage, 0);
    LobbyStand::Keep("TipTurning");
    stand.Run(0.2f);
    EXPECT_EQ(panel.curPage, panel.maxPage - 1);
    panel.OnClickNext();
    stand.Run(0.6f);
    EXPECT_EQ(panel.curPage, 0);
    panel.OnClickNext();
    lobby.OnClickBack();
    EXPECT_TRUE(lobby.mainPanel->IsOpen());
    lobby.OnClickTip();
    stand.Run(1);
    EXPECT_EQ(panel.curPage, 0) << "the turn has ended with the panel";
    EXPECT_FALSE(panel.autoPage);
}

TEST(ModelView, TurnsWithTheFingerAndFramesItsChampion) {
    LobbyStand stand;
    engine::Object* root = engine::Object::Make("View");
    engine::Object* model = engine::Object::Make("Model", root);
    auto* camera = engine::Object::Make("Camera", root)->Add<engine::Camera>();
    auto* view = root->Add<ModelViewControll>();
    view->speed = 10;
    // Ten units more of size widen the view by 0.1: 14 gives 1.85 and 4 gives 1.75.
    view->CameraUpdate(14);
    EXPECT_FLOAT_EQ(camera->ortho, 1.85f);
    view->CameraUpdate(4);
    EXPECT_FLOAT_EQ(camera->ortho, 1.75f);
    EXPECT_EQ(camera->object->LocalPosition(), view->defaultPos);
    EXPECT_NEAR(model->Forward().z, -1, 0.001f);

    const float before = model->Euler().y;
    engine::Input::FeedMouseMove({300, 300});
    engine::Input::FeedMouseButton(0, true);
    stand.app.Frame(0.1f);
    // 20 to the left within a frame of 0.1 seconds at speed 10 turns the model by 20 degrees.
    engine::Input::FeedMouseMove({280, 300});
    stand.app.Frame(0.1f);
    EXPECT_NEAR(model->Euler().y, before + 20, 0.01f);
    engine::Input::FeedMouseButton(0, false);
    stand.app.Frame(0.1f);
    engine::Input::FeedMouseMove({100, 300});
    stand.app.Frame(0.1f);
    EXPECT_NEAR(model->Euler().y, before + 20, 0.01f);
}
