#include "match/Loading.h"

#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "match/TrialMatch.h"

TEST(LoadingTest, EveryPlayerIsOnTheScreen) {
    for (const auto& [width, height] : {std::pair{1600, 720}, {1024, 768}}) {
        engine::App app({.headless = true, .width = width, .height = height});
        RegisterRooms();
        TrialMatch{}.Open();
        app.Frame(0);
        const engine::Object* top = engine::FindObject("LoadingRoot");
        ASSERT_TRUE(top);
        const auto* loading = top->Get<Loading>();
        const float side = top->Get<engine::Root>()->Width() / 2;
        app.Frame(0);
        ASSERT_EQ(loading->UserPanel.size(), 6u);
        for (const auto& panel : loading->UserPanel) {
            const float scale = loading->Players->LocalScale().x;
            const float end = std::abs(panel->LocalPosition().x) + panel->Get<engine::Widget>()->size.x / 2;
            EXPECT_LT(end * scale, side) << width << ": " << panel->name;
        }
    }
}
