/*
 * Checks the bars that float over units: the values they draw, who sees them, how they overlap and
 * which kind a unit gets. A bar is made from its prefab and given an owner, and needs a frame
 * before it can set itself up; after that UpdateVisibility settles its alpha, and steps of the
 * match bring changed values into the sliders. ChampionBars::MoveApart is tested without any
 * scene, on plain places whose lift it changes. The last test judges no picture but writes some
 * for a person to look at.
 */
#include "engine/draw/Shot.h"
#include "engine/interface/Widgets.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "combat/ZKComponent_Combat.h"
#include "data/ResourceInfoManager.h"
#include "data/UserInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/scene/Scene.h"
#include "hud/PlayedMatch.h"
#include "hud/battle/Aggr.h"
#include "hud/battle/ChampionBars.h"
#include "hud/battle/Graduation.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKWorldToScreenSync.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "support/TestWorld.h"

namespace {

struct StatusBarTest : testing::Test {
    // Declared before the hero, whose initializer already needs the match.
    TestWorld match;
    ZKUnitEntity* hero = match.Player({0, 0, 1.5f});

    // The name completes the prefab's path, so it must be one of the kinds with a StatusBar_
    // prefab, such as MyHero or EnemyUnit.
    ZKWorldUI_StatusBar* Make(const std::string& name) {
        RegisterRooms();
        return engine::Instantiate("Base/UI/Prefabs/Game_Play/StatusBar_" + name)->Get<ZKWorldUI_StatusBar>();
    }
    void Frame() { match.app.Frame(0.02f); }
};

}  // namespace

TEST_F(StatusBarTest, FollowsTheValuesOfItsUnit) {
    ZKWorldUI_StatusBar* bar = Make("MyHero");
    ZKComponent_Combat& combat = *hero->Combat();
    combat.SetCurrentLifePointMax(600);
    combat.SetCurrentLifePoint(600);
    bar->SetOwner(hero);
    // SetOwner alone is not enough: until a frame has run, Initialize refuses and returns false.
    EXPECT_FALSE(bar->Initialize(hero)) << "before its first frame";
    Frame();
    bar->UpdateVisibility();
    ASSERT_TRUE(bar->initialized);
    EXPECT_EQ(bar->slider_Life->Value(), 1);
    EXPECT_EQ(bar->levelLabel->text, "1");
    EXPECT_EQ(bar->graduation->storedHP, static_cast<int>(combat.CurrentLifePointMax()));

    // Read back from the unit, so the checks below depend on the maximum in force, not on the 600
    // set above.
    const float most = combat.CurrentLifePointMax();
    // Returns the life that the bar last drew, which lags behind the real one when the change is
    // too small to draw.
    const auto redraw = [&](float life) {
        combat.SetCurrentLifePoint(life);
        match.Step();
        return bar->prevSavedLifePoint;
    };
    // Otherwise life regained during a step would blur the tiny differences tested next.
    combat.SetCurrentRegenerateLife(0);
    EXPECT_EQ(redraw(most - 0.0005f), most) << "too little to be drawn";
    EXPECT_NE(redraw(most - 0.01f), most);
    redraw(most / 2);
    EXPECT_FLOAT_EQ(bar->slider_Life->Value(), 0.5f);
    // Life stays at half of the old maximum, which is a quarter of the doubled one.
    combat.SetCurrentLifePointMax(most * 2);
    match.Step();
    EXPECT_FLOAT_EQ(bar->slider_Life->Value(), 0.25f) << "the maximum counts too";
    // A unit without magic gives 0 of 0; a plain division would yield NaN, which equals nothing,
    // so the check for 0 would fail.
    combat.SetCurrentMagicPointMax(0);
    combat.SetCurrentMagicPoint(0);
    match.Step();
    EXPECT_EQ(bar->slider_Magic->Value(), 0);
}

TEST_F(StatusBarTest, ChampionsLieOverMinionsAndTheOwnOneOverAll) {
    const auto depth = [this](ZKUnitEntity* unit, const char* kind) {
        // All units stand at the same spot, so the depths differ by rank and not by place.
        unit->object->SetPosition({0, 0, -50});
        ZKWorldUI_StatusBar* bar = Make(kind);
        bar->SetOwner(unit);
        Frame();
        bar->UpdateVisibility();
        // Not every kind of bar has such a frame, hence the test for null first.
        EXPECT_EQ(bar->ownFrame && bar->ownFrame->Visible(), unit == hero);
        return bar->mainPanel->depth;
    };
    const int own = depth(hero, "MyHero"), ally = depth(match.Hero(GameTerms::Current()->team), "MyHero");
    const int enemy = depth(match.Hero(GameTerms::Red), "EnemyHero"),
              minion = depth(match.Minion(GameTerms::Red), "EnemyUnit");
    // Ranks have to lie more than 10000 apart, so that no difference in position can lift a
    // minion's bar over a champion's.
    constexpr int field = 100 * 100;  // the nearer of two equals is on top, but no other one
    EXPECT_GT(own, enemy + field);
    EXPECT_GT(enemy, ally + field);
    EXPECT_GT(ally, minion + field);
}

namespace {

// The places keep their lift from one call of MoveApart to the next, so a test can follow the same
// bars over many frames.
struct Crowd {
    std::vector<ChampionBars::Place> bars;

    /// The least height between two bars that stand over each other.
    float Closest() const {
        // Also the result when no two bars are less than 100 apart sideways, so a lone bar passes
        // any check for distance.
        float least = 1000;
        for (const auto& a : bars)
            for (const auto& b : bars)
                if (&a != &b && std::abs(a.at.x - b.at.x) < 100)
                    least = std::min(least, std::abs(a.at.y + a.lift - b.at.y - b.lift));
        return least;
    }
};

}  // namespace

TEST(ChampionBars, MakeWayForEachOther) {
    constexpr float height = 22;
    // The first two overlap at the same height and share the way, about 11 up for one and 11 down
    // for the other; the third is far to the side and stays.
    Crowd crowd{{{{0, 0}}, {{10, 0}}, {{300, 0}}}};
    ChampionBars::MoveApart(crowd.bars);
    EXPECT_NEAR(crowd.Closest(), height, 0.1f);
    EXPECT_NEAR(crowd.bars[0].lift, -crowd.bars[1].lift, 0.1f);
    EXPECT_EQ(crowd.bars[2].lift, 0) << "nobody is there";
    EXPECT_EQ(crowd.bars[0].nameShows, 0) << "a bar lies over it";
    EXPECT_EQ(crowd.bars[1].nameShows, 1);

    // At 80 the second bar is still close enough sideways to count as crossing, but it leaves the
    // name of the own bar free.
    crowd = {{{{0, 0}, 0, true}, {{80, 8}}}};
    ChampionBars::MoveApart(crowd.bars);
    EXPECT_EQ(crowd.bars[0].nameShows, 1) << "the other bar is beside it";

    // With the own bar fixed, the other five have to find room around it. In such a crowd a gap of
    // 19.8, nine tenths of the height, is enough.
    crowd = {{{{0, 0}}, {{0, 3}, 0, true}, {{20, 5}}, {{-30, 10}}, {{5, -5}}, {{40, 0}}}};
    ChampionBars::MoveApart(crowd.bars);
    EXPECT_EQ(crowd.bars[1].lift, 0) << "the own one stays";
    EXPECT_GT(crowd.Closest(), height * 0.9f);

    // The boss starts below the bar at 3 and has to end above it, so his rank outweighs the order
    // of the heights.
    crowd = {{{{0, 0}, 0, false, 1, true}, {{50, 3}}, {{0, -3}, 0, true}}};
    ChampionBars::MoveApart(crowd.bars);
    const auto top = [&crowd](int bar) { return crowd.bars[bar].at.y + crowd.bars[bar].lift; };
    EXPECT_GT(top(0), std::max(top(1), top(2)) + height * 0.9f) << "a boss is over all around him";
}

TEST(ChampionBars, NeverTremble) {
    Crowd crowd{{{{0, 0}}, {{0, 0}}}};
    int changes = 0;
    bool wasAbove = true;
    for (int frame = 0; frame < 400; ++frame) {  // one walks down past the other, with unsteady steps
        // The bar sinks by 0.3 a frame but jumps by 2 to either side. From frame 194 to 207 its
        // raw height therefore changes sign again and again, while the drawn order may swap just
        // once.
        crowd.bars[0].at.y = 60 - static_cast<float>(frame) * 0.3f + (frame % 2 ? 2.0f : -2.0f);
        ChampionBars::MoveApart(crowd.bars);
        const bool isAbove = crowd.bars[0].at.y + crowd.bars[0].lift > crowd.bars[1].at.y + crowd.bars[1].lift;
        changes += isAbove != wasAbove;
        wasAbove = isAbove;
        // Holds in the very frame of the swap too, so the bars may not slide through each other
        // over several frames.
        EXPECT_GT(crowd.Closest(), 21);
    }
    EXPECT_EQ(changes, 1);
}

TEST_F(StatusBarTest, ShowsOnlyWhomThePlayerSees) {
    ZKWorldUI_StatusBar* bar = Make("EnemyUnit");
    bar->SetOwner(hero);
    Frame();
    // Visibility is worked out anew before the alpha is read, so a change to the unit shows
    // without another frame.
    const auto alpha = [&] {
        bar->UpdateVisibility();
        return bar->mainPanel->alpha;
    };
    hero->isUIVisible = true;
    EXPECT_EQ(alpha(), 0) << "no camera";
    // The bar needs the camera to find its place on the screen; until there is one it stays hidden
    // even for a visible unit.
    engine::Object* camera = engine::Object::Make("Camera");
    camera->SetTag("MainCamera");
    camera->Add<engine::Camera>();
    match.Step(6);
    EXPECT_EQ(alpha(), 1);
    hero->isUIVisible = false;
    EXPECT_EQ(alpha(), 0);
    hero->isUIVisible = true;
    // isUIVisible is still true here, so it is the death alone that hides the bar.
    hero->ChangeAliveState(false);
    EXPECT_EQ(alpha(), 0);

    // The mark got its owner through the bar and stays transparent.
    const auto* mark = bar->object->Find("Aggro")->Get<Aggr>();
    EXPECT_EQ(mark->owner, hero);
    EXPECT_EQ(mark->Get<engine::Label>()->color.a, 0);
}

TEST_F(StatusBarTest, NamesThePlayerOrElseTheChampion) {
    // Makes a new bar for each call, so the second name cannot be a leftover of the first.
    const auto name = [this] {
        ZKWorldUI_StatusBar* bar = Make("EnemyHero");
        bar->SetOwner(hero);
        Frame();
        bar->UpdateVisibility();
        const auto* label = bar->object->Find("ProgressBar/NickName")->Get<engine::Label>();
        // Codes within a player's name must appear as text and not act on the label.
        EXPECT_FALSE(label->codes) << "it shows as typed";
        return label->text;
    };
    hero->linkedUserData = nullptr;
    EXPECT_EQ(name(), ZKHeroDataDefine::HeroName(hero));
    hero->linkedUserData = std::make_shared<UserInfo>(7, "Mira");
    EXPECT_EQ(name(), "Mira");
}

TEST_F(StatusBarTest, EveryUnitHasTheOneOfItsKindAndSide) {
    RegisterRooms();
    // The loaded data has to be there before a unit gets its bar, because the component creates
    // the bar as soon as it is added.
    ResourceInfoManager::Singleton()->Initialize();
    ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    const auto bar = [](const ZKUnitEntity* unit) {
        return unit->object->Add<ZKComponent_InfoUI>()->statusBarObject->name;
    };
    for (const GameTerms::Team own : {GameTerms::Blue, GameTerms::Red}) {
        // Has to be set before the bars are made, since own and enemy are judged from it. The loop
        // plays both sides, so a fixed colour would fail in one round; the monster counts as an
        // enemy in both.
        GameTerms::Current()->team = own;
        const GameTerms::Team other = own == GameTerms::Blue ? GameTerms::Red : GameTerms::Blue;
        EXPECT_EQ(bar(match.Hero(own)), "StatusBar_MyHero");
        EXPECT_EQ(bar(match.Minion(own)), "StatusBar_MyUnit");
        EXPECT_EQ(bar(match.Hero(other)), "StatusBar_EnemyHero");
        EXPECT_EQ(bar(match.Minion(other)), "StatusBar_EnemyUnit");
        EXPECT_EQ(bar(match.Monster()), "StatusBar_EnemyUnit");
    }
}

TEST_F(StatusBarTest, PairsOfWorldAndInterfaceAreFoundByNumber) {
    auto* pairs = engine::Object::Make("Pairs")->Add<ZKWorldToScreenSync>();
    EXPECT_FALSE(pairs->Initialize());
    // Sync hands out the number by which the pair is found later, even after further pairs were
    // added.
    const int first = pairs->Sync(hero->object, pairs->object, {1, 2, 3});
    // Without LengthScale_Y the request is dropped whole, so the pair from Sync remains the only
    // one.
    pairs->SM_Sync({{"Src", hero->object}, {"Desc", pairs->object}, {"LengthScale_X", 2.0f}});
    EXPECT_EQ(pairs->pairTransforms.size(), 1u) << "a value was missing";
    pairs->SM_Sync({{"Src", hero->object}, {"Desc", pairs->object}, {"LengthScale_X", 2.0f}, {"LengthScale_Y", 4.0f}});
    ASSERT_TRUE(pairs->GetSyncObject(first));
    EXPECT_EQ(pairs->GetSyncObject(first)->Src, hero->object);
    // Just X and Y come with the message; Z is 0.
    EXPECT_EQ(pairs->pairTransforms.back().lengthScale, engine::Vector3(2, 4, 0));
    // An unknown number gives null, so callers have to check before they use the result.
    EXPECT_EQ(pairs->GetSyncObject(-7), nullptr);
}

/// Bars in a fight, for looking at: SHOTS=folder.
TEST(StatusBarSheet, IsDrawn) {
    const char* folder = std::getenv("SHOTS");
    // Without a folder the test counts as skipped, not as failed.
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    PlayedMatch match;
    const ZKUnitEntity* ally = ZKGameWorld::Singleton()->TeamInfo()->contHero[1];
    for (int shot = 1; shot <= 8; ++shot) {
        match.Run(20);
        // The camera jumps to the ally, and the short run afterwards lets the bars follow before
        // the picture is taken.
        engine::FindWithTag("GameCamera")->SetPosition(ally->Position());
        match.Run(0.3f);
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/Bars" + std::to_string(shot) + ".png"));
    }
}
