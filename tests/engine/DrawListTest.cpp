/*
 * Checks the list of vertices and commands that the interface is drawn from: order, colours,
 * cutting, anchors, texts and the panels that stand in the world. The fixture puts widgets under
 * the root, clears and fills the list, and reads the result back without drawing. Order recognizes
 * each box by its red part, Extent measures what the vertices cover. The list only grows until it
 * is cleared, so a clear belongs before each new filling.
 */
#include "engine/draw/Mesh.h"
#include "engine/draw/Line.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Controls.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/draw/Atlas.h"
#include "engine/draw/Effects.h"
#include "support/Screen.h"

using namespace engine;

namespace {

struct DrawListTest : testing::Test, Screen {
    DrawList list;

    /// A plain box that is told apart by its red part: `mark` of 100.
    Sprite* Mark(int mark, Object* parent, int depth = 0) {
        auto* sprite = Box(std::to_string(mark), {0, 0}, {100, 50}, parent)->Get<Sprite>();
        sprite->sprite = "white";
        sprite->color = {static_cast<float>(mark) / 100, 0, 0, 1};
        sprite->depth = depth;
        return sprite;
    }
    Object* AddPanel(int depth, const std::string& layer = "UI") {
        Object* object = Object::Make("Panel", root->object);
        object->SetLayer(layer);
        object->Add<Panel>()->depth = depth;
        return object;
    }
    /// The marks in drawing order, effects as 0.
    std::vector<int> Order(std::span<Renderer* const> loose = {}) {
        list.Clear();
        list.AddInterface(loose);
        std::vector<int> order;
        for (const DrawCommand& command : list.commands) {
            if (command.kind == DrawCommand::Effect) order.push_back(0);
            // A box has four vertices, so one of each four is read. Red is the lowest byte: mark
            // 20 is stored as 51, and 51 / 2.55 gives 20 again.
            for (int i = 0; i < command.count; i += 4)
                order.push_back(RoundToInt(
                    static_cast<float>(list.vertices[static_cast<size_t>(command.first + i)].color & 255) / 2.55f));
        }
        return order;
    }
    /// The box around everything in the list, in interface units.
    Rect Extent() {
        list.Clear();
        list.AddInterface();
        if (list.vertices.empty()) return {};
        const auto [left, right] = std::minmax_element(list.vertices.begin(), list.vertices.end(),
                                                       [](auto& a, auto& b) { return a.position.x < b.position.x; });
        const auto [low, high] = std::minmax_element(list.vertices.begin(), list.vertices.end(),
                                                     [](auto& a, auto& b) { return a.position.y < b.position.y; });
        // The root is 720 units high, and its upper and lower edges lie at 1 and -1, so one unit
        // of position is 360 of the interface, across as well as up.
        return {left->position.x * 360, low->position.y * 360, (right->position.x - left->position.x) * 360,
                (high->position.y - low->position.y) * 360};
    }
    void ExpectExtent(Rect rect) {
        const Rect now = Extent();
        EXPECT_NEAR(now.x, rect.x, 0.01f);
        EXPECT_NEAR(now.y, rect.y, 0.01f);
        EXPECT_NEAR(now.width, rect.width, 0.01f);
        EXPECT_NEAR(now.height, rect.height, 0.01f);
    }
};

}  // namespace

TEST_F(DrawListTest, LayerPanelDepthAndTreeDecide) {
    Object *box = AddPanel(-5, "UIMessageBox"), *loading = AddPanel(90, "Loading"), *high = AddPanel(3),
           *low = AddPanel(-3);
    Mark(1, box);
    Mark(2, loading);
    Mark(3, high, -9);
    Mark(4, high, -10);
    Mark(5, low, 100);
    Mark(6, root->object, 1);
    Mark(7, root->object);
    Mark(8, root->object);
    // The layer decides first, so 1 comes last despite its panel's -5. Then the panel's depth,
    // which puts 5 first despite its own 100, then the widget's own depth, and at last the order
    // in the tree, as with 7 and 8.
    EXPECT_EQ(Order(), (std::vector<int>{5, 7, 8, 6, 4, 3, 2, 1}));

    high->Get<Panel>()->SetEnabled(false);
    root->object->Find("7")->SetVisible(false);
    root->object->Find("8")->Get<Widget>()->SetEnabled(false);
    SetAlpha(low, 0);
    // A panel that is off, a hidden object, a widget that is off and an alpha of 0 each keep their
    // boxes out of the list.
    EXPECT_EQ(Order(), (std::vector<int>{6, 2, 1}));
}

TEST_F(DrawListTest, EffectsFollowWhatTheyCoverOrTheirPanel) {
    Object *panel = AddPanel(1), *other = AddPanel(2);
    Sprite* covered = Mark(1, panel);
    Mark(2, panel);
    Mark(3, other);
    auto* effect = Object::Make("Effect", panel)->Add<Line>();
    // Without a Cover an effect comes after all widgets of its panel but before the next panel.
    // With one it follows directly on the widget it covers.
    EXPECT_EQ(Order(), (std::vector<int>{1, 2, 0, 3}));
    effect->object->Add<Cover>()->widget = covered->object;
    EXPECT_EQ(Order(), (std::vector<int>{1, 0, 2, 3}));
    effect->object->Destroy();

    Object* outside = Object::Make("Touch");
    outside->SetLayer("UI");
    // An effect outside the root's tree is not found by walking it, so it is handed over. Without
    // a Cover it goes on top.
    Renderer* loose[] = {outside->Add<Line>()};
    EXPECT_EQ(Order(loose), (std::vector<int>{1, 2, 3, 0}));
    outside->Add<Cover>()->widget = covered->object;
    EXPECT_EQ(Order(loose), (std::vector<int>{1, 0, 2, 3}));
}

TEST_F(DrawListTest, AlphaMultipliesAndShadesDarken) {
    Object* panel = AddPanel(0);
    SetAlpha(panel, 0.5f);
    Sprite* outer = Mark(100, panel);
    outer->color.a = 0.5f;
    Mark(50, outer->object);
    outer->object->Add<Button>()->usable = false;
    Frame();
    list.Clear();
    list.AddInterface();
    ASSERT_EQ(list.vertices.size(), 8u);
    // Alpha is the panel's 0.5 times the sprite's own 0.5. The unusable button halves the red of
    // 1.
    EXPECT_EQ(list.vertices[0].color, ToRgba({0.5f, 0, 0, 0.25f})) << "disabled";
    // The inner box takes on the outer one's alpha but not its shade: 0.5 is the red it was made
    // with.
    EXPECT_EQ(list.vertices[4].color, ToRgba({0.5f, 0, 0, 0.25f}));
    EXPECT_EQ(list.commands.size(), 1u) << "one page, one call";
}

TEST_F(DrawListTest, SpritesFillAndWindowsCut) {
    Sprite* sprite = Mark(1, root->object);
    sprite->size = {200, 100};
    ExpectExtent({-100, -50, 200, 100});
    const struct {
        FillFrom from;
        Rect rect;
    } cases[] = {
        {FillFrom::Left, {-100, -50, 50, 100}}, {FillFrom::Right, {50, -50, 50, 100}},
        {FillFrom::Top, {-100, 25, 200, 25}},   {FillFrom::Bottom, {-100, -50, 200, 25}},
        {FillFrom::Round, {-100, 0, 100, 50}},  // the quarter before the top
    };
    for (const auto& each : cases) {
        sprite->fill = 0.25f;
        sprite->fillFrom = each.from;
        ExpectExtent(each.rect);
    }
    sprite->fill = 0;
    // An empty filling adds no vertices at all, not a box without width.
    EXPECT_TRUE(Order().empty());

    sprite->fill = 1;
    auto* list = Object::Make("List", root->object)->Add<ScrollList>();
    list->window = {60, 40};
    sprite->object->SetParent(list->object);
    ExpectExtent({-30, -20, 60, 40});
    // Turned by 45 degrees the sprite still covers the whole window, so the cut must give the same
    // box from slanted edges.
    sprite->object->SetLocalEuler({0, 0, 45});
    ExpectExtent({-30, -20, 60, 40});
    sprite->object->SetLocalEuler({0, 0, 0});
    // Moving the list slides its content while the window stays: the sprite now begins at -100 +
    // 110 = 10, and the window ends at 30.
    list->object->SetLocalPosition({110, 0, 0});
    ExpectExtent({10, -20, 20, 40});
    list->object->SetLocalPosition({500, 0, 0});
    EXPECT_TRUE(Order().empty());
}

TEST_F(DrawListTest, AnchorsTieSides) {
    Sprite* sprite = Mark(1, root->object);
    sprite->size = {100, 60};
    // A tie is a share of the width or height and a distance from there: 0 and 16 mean 16 right of
    // the left edge.
    sprite->left = {true, 0, 16};
    sprite->bottom = {true, 0, 8};
    Frame();
    ExpectExtent({-640 + 16, -360 + 8, 100, 60});
    sprite->right = {true, 0.5f, -10};
    app.SetSize(960, 720);
    Frame();
    // Both sides are tied now, so the width of 100 gives way: from -480 + 16 to the middle less 10
    // makes 454.
    ExpectExtent({-480 + 16, -360 + 8, 480 - 26, 60});

    Sprite* badge = Mark(2, sprite->object);
    badge->size = {20, 20};
    // Shares now count along the sprite instead of the screen, so 1 is its right or upper edge.
    badge->anchorTo = sprite->object;
    badge->right = {true, 1, 4};
    badge->top = {true, 1, 0};
    Frame();
    // The badge's upper right corner, half its size of 20 from its middle.
    const Vector3 place = badge->object->ToWorld().Point({10, 10, 0}) * 360;
    EXPECT_NEAR(place.x, -10 + 4, 0.01f);
    EXPECT_NEAR(place.y, -360 + 8 + 60, 0.01f);
    root->SetHeight(960);
    Frame();
    // At a height of 960 a unit of position is 480, and the sprite's lower edge keeps its distance
    // of 8.
    EXPECT_NEAR((sprite->object->ToWorld().Point({0, -30, 0}) * 480).y, -480 + 8, 0.01f);
}

TEST_F(DrawListTest, TextsKeepTheirLayoutAndLettersTheirPlace) {
    auto* label = Object::Make("Label", root->object)->Add<Label>();
    label->text = "Level [FF0000]12";
    label->size = {300, 40};
    label->align = Align::Left;
    const Rect first = Extent();
    // Seven letters are drawn. The space and the colour code add no vertices.
    EXPECT_EQ(list.vertices.size(), 7 * 4u);
    EXPECT_NEAR(first.x, -150, 3);
    EXPECT_EQ(list.vertices.back().color, ToRgba({1, 0, 0, 1}));
    const auto* layout = &label->Layout();
    Frame();
    // The same address after a frame shows that the layout was kept, not made anew.
    EXPECT_EQ(&label->Layout(), layout);
    label->text = "";
    EXPECT_TRUE(Order().empty());

    label->text = "A text that is much too long for its place";
    label->shrink = true;
    // Without wrapping the letters shrink until the line fits the width. With it, the lines
    // together must fit the height.
    EXPECT_LE(label->TextSize().x, 300.1f);
    label->wrap = 300;
    EXPECT_LE(label->TextSize().y, 40.1f);

    label->size = {100, 80};
    label->text = "Championship";
    label->wrap = 100;
    EXPECT_LT(label->TextSize().y, 30) << "one line of smaller letters rather than half a word";
}

TEST_F(DrawListTest, StatusBarsStandInTheWorldByDepth) {
    Object* container = Object::Make("StatusBarContainer");
    for (const int depth : {-150, -250}) {
        Object* bar = Object::Make("Bar", container);
        bar->Add<Panel>()->depth = depth;
        // The depth of 5 puts this mark behind its sister in the order, so 16 is drawn before 15
        // and 26 before 25.
        Mark(-depth / 10, bar)->depth = 5;
        Mark(-depth / 10 + 1, bar);
    }
    // The bars do not hang under the root, so the interface leaves them out and AddWorldPanels
    // takes them.
    EXPECT_TRUE(Order().empty());
    list.AddWorldPanels();
    std::vector<uint32_t> reds;
    for (size_t i = 0; i < list.vertices.size(); i += 4)
        reds.push_back(list.vertices[i].color & 255);
    // Marks 26, 25, 16 and 15 times 2.55. The bar at -250 is finished before the one at -150
    // begins.
    EXPECT_EQ(reds, (std::vector<uint32_t>{66, 64, 41, 38})) << "one bar after the other";

    Object* eye = Object::Make("Camera");
    eye->SetTag("MainCamera");
    eye->Add<Camera>();
    // The camera is at the origin and looks along z, so this bar is behind it and only the other
    // one's two boxes remain.
    container->Child(0)->SetPosition({0, 0, -3});
    container->Child(1)->SetPosition({0, 0, 3});
    list.Clear();
    list.AddWorldPanels();
    EXPECT_EQ(list.vertices.size(), 2 * 4u) << "what is behind the camera would be letters of any size";
    // Half a unit ahead the view reaches only about 0.3 down, so a bar 9 below is far outside.
    container->Child(1)->SetPosition({0, -9, 0.5f});
    list.Clear();
    list.AddWorldPanels();
    EXPECT_TRUE(list.vertices.empty()) << "and what is below it hardly smaller ones";
}
