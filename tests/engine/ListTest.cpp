/*
 * Checks how grids, tables and scroll lists order, place and move their children. The fixture
 * brings a screen with an app, boxes and a simulated pointer; a test builds objects below the
 * root, lays them out or runs frames, and compares local positions. Since y grows upwards, later
 * rows have a smaller y, and a list that is scrolled on has a larger one. The scrolling tests
 * build their list with Scroll, whose start is at y 75.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/interface/Controls.h"
#include "engine/interface/Lists.h"
#include "engine/interface/ScrollList.h"
#include "support/Screen.h"

using namespace engine;

namespace {

struct ListTest : testing::Test, Screen {
    static std::string Names(const std::vector<Object*>& objects) {
        std::string names;
        for (const Object* each : objects)
            names += each->name;
        return names;
    }
    static Vector3 At(const Object* list, const char* name) { return list->Find(name)->LocalPosition(); }

    /// A list whose window is 200 high, with rows of 50 whose first one touches the window's top.
    ScrollList* Scroll(int rows) {
        Object* object = Object::Make("List", root->object);
        // The window's centre is relative to this object, so 75 and -75 cancel out and the window
        // spans -100 to 100 on the screen. Row 0 has its centre at 75 and its top at 100; row 3
        // ends at -100. Each row after the fourth adds 50 to what can be scrolled.
        object->SetLocalPosition({0, 75, 0});
        auto* list = object->Add<ScrollList>();
        list->window = {300, 200};
        list->windowCenter = {0, -75};
        for (int i = 0; i < rows; ++i)
            Box(std::to_string(i), {0, static_cast<float>(-50 * i)}, {300, 50}, object);
        return list;
    }
};

}  // namespace

TEST_F(ListTest, OrdersNames) {
    // The underscore goes before digits and digits before letters, case is ignored, and characters
    // are compared one by one, so "10" stands before "9". The loops also try each name against
    // itself, which must give false.
    const char* sorted[] = {"", "_", "_a", "0", "1", "10", "9", "a", "A1", "ab", "B", "b0", "C0001", "c0002"};
    for (size_t i = 0; i < std::size(sorted); ++i)
        for (size_t k = 0; k < std::size(sorted); ++k)
            EXPECT_EQ(NameBefore(sorted[i], sorted[k]), i < k) << sorted[i] << " " << sorted[k];
    // Names that differ only in case count as equal, so neither is before the other.
    EXPECT_FALSE(NameBefore("Ab", "aB") || NameBefore("aB", "Ab"));
}

TEST_F(ListTest, AGridPlacesShownChildren) {
    Object* object = Object::Make("Grid", root->object);
    for (const char* name : {"b", "C", "_", "a", "x"})
        Box(name, {7, 7}, {10, 10}, object);
    object->Find("x")->SetVisible(false);
    object->Find("a")->SetLocalPosition({0, 0, 5});
    auto* grid = object->Add<Grid>();  // it is laid out when it is first shown
    // The fourth shown child has three cells of 100 before it, and its z of 5 is kept.
    EXPECT_EQ(At(object, "a"), (Vector3{300, 0, 5})) << "one row";
    grid->columns = 2;
    grid->cell = {50, 40};
    grid->order = ListOrder::Name;
    // Ordered follows the new order at once and leaves out the hidden x, while the positions wait
    // for the next frame.
    EXPECT_EQ(Names(grid->Ordered()), "_abC");
    grid->AskLayOut();
    EXPECT_EQ(At(object, "a").x, 300) << "asked for, not yet done";
    Frame();
    // With two columns of 50 and rows of 40, the third name begins the second row. The hidden x
    // stays at 7,7.
    EXPECT_EQ(At(object, "_"), (Vector3{0, 0, 0}));
    EXPECT_EQ(At(object, "a"), (Vector3{50, 0, 5}));
    EXPECT_EQ(At(object, "b"), (Vector3{0, -40, 0}));
    EXPECT_EQ(At(object, "C"), (Vector3{50, -40, 0}));
    EXPECT_EQ(At(object, "x"), (Vector3{7, 7, 0}));
}

TEST_F(ListTest, AChildThatWasLiftedOutFindsItsPlaceAgain) {
    Object* object = Object::Make("Table", root->object);
    for (const char* name : {"a", "b", "c", "d"})
        Box(name, {0, 0}, {10, 10}, object);
    auto* table = object->Add<Table>();
    Object *b = object->Find("b"), *a = object->Find("a");
    b->SetParent(root->object);
    b->SetParent(object);
    EXPECT_EQ(Names(table->Ordered()), "acdb");
    // b has come back as the last child; laying out returns it to its earlier place.
    table->LayOut();
    EXPECT_EQ(Names(table->Ordered()), "abcd");

    a->SetParent(root->object);
    b->SetParent(root->object);
    // The places of a and b have to outlast a layout without them. Meanwhile c is first, with its
    // centre at half its height of 10.
    table->LayOut();  // while they are away
    EXPECT_EQ(At(object, "c").y, -5);
    // New to the table, so it goes behind the known ones although it is added before b and a
    // return.
    Box("e", {0, 0}, {10, 10}, object);
    table->LayOut();
    b->SetParent(object);
    a->SetParent(object);
    table->LayOut();
    EXPECT_EQ(Names(table->Ordered()), "abcde");
}

TEST_F(ListTest, ATableHasRowsAsHighAsTheirContents) {
    Object* object = Object::Make("Table", root->object);
    Box("a", {0, 0}, {40, 20}, object);
    Object* b = Object::Make("b", object);
    Box("Icon", {100, 0}, {20, 60}, b);  // beside its own place
    // At half scale the icon is 10 wide and 30 high, and its centre lies 50 to the right of b.
    b->SetLocalScale({0.5f, 0.5f, 1});
    Object* c = Object::Make("c", object);
    auto* label = c->Add<Label>();
    label->text = "two\nlines";
    label->font = 20;
    auto* table = object->Add<Table>();
    table->columns = 2;
    table->spacing = {3, 1};
    table->LayOut();
    // The first column is as wide as the wider of a and the label below it, whose width is
    // measured because it depends on the font.
    const float width = std::max(40.0f, label->TextSize().x);
    EXPECT_EQ(At(object, "a"), (Vector3{3 + 20, -1 - 10, 0}));
    // Spacing counts on both sides of a cell: 3 + width + 3 ends the first column and 3 more begin
    // the second. Adding half the icon's width, 5, and taking off 50 puts the icon itself, not b's
    // origin, at the cell's edge.
    EXPECT_EQ(At(object, "b"), (Vector3{width + 6 + 3 + 5 - 50, -1 - 15, 0}));
    // The first row takes 1 + 30 + 1 = 32. The two lines of text are 48 high, so the centre lies
    // 24 below the spacing.
    EXPECT_EQ(At(object, "c"), (Vector3{3 + label->TextSize().x / 2, -32 - 1 - 24, 0}));
}

TEST_F(ListTest, AScrollListIsDraggedAndReturns) {
    ScrollList* list = Scroll(10);  // 300 more than the window shows
    const auto offset = [&] { return list->object->LocalPosition().y; };
    Down({0, 0});
    Move({0, 9});
    EXPECT_EQ(offset(), 75) << "too little for a drag";
    Move({0, 60});
    // Once it is a drag, the whole way from the press counts, including the first 9.
    EXPECT_FLOAT_EQ(offset(), 135);
    Move({80, 40});
    EXPECT_FLOAT_EQ(offset(), 115) << "along its axis only";
    // The window is given relative to the moving object: its lower edge starts at -75 - 100 and
    // sinks by the 40 that the list has risen.
    EXPECT_FLOAT_EQ(list->Window().y, -175 - 40) << "the window stays";
    Up();
    // After a second of frames the offset is unchanged: within its range the list does not glide
    // on.
    app.Run(50, 0.02f);
    EXPECT_FLOAT_EQ(offset(), 115);

    Down({0, 50});
    Move({0, -90});
    EXPECT_LT(offset(), 75) << "beyond the start";
    Up();
    app.Run(100, 0.02f);
    EXPECT_EQ(offset(), 75);

    list->object->SetLocalPosition({0, 900, 0});
    app.Run(100, 0.02f);
    EXPECT_EQ(offset(), 900) << "code may set any offset";
    // Ten rows are 500 high and the window 200, so the end lies 300 beyond the start. The call
    // moves the list there without a frame.
    list->KeepInside(true);
    EXPECT_EQ(offset(), 75 + 300);
    list->ToStart();
    EXPECT_EQ(offset(), 75);

    Input::FeedMouseMove(Pixel({0, 0}));
    Input::FeedWheel(-1);
    Frame();
    EXPECT_FLOAT_EQ(offset(), 75 + 60);
    list->drag = false;
    Down({0, 0});
    Move({0, 60});
    EXPECT_FLOAT_EQ(offset(), 75 + 60);
}

TEST_F(ListTest, AShortListStaysAtItsStart) {
    // Two rows fill 100 of the window's 200, so there is nothing to scroll to and the list returns
    // after the drag.
    ScrollList* list = Scroll(2);
    Down({0, 0});
    Move({0, 100});
    Up();
    app.Run(100, 0.02f);
    EXPECT_EQ(list->object->LocalPosition(), (Vector3{0, 75, 0}));
}

TEST_F(ListTest, AChildDragsTheListOnlyWithItsOwnSwitch) {
    ScrollList* list = Scroll(10);
    Object* row = list->object->Find("1");
    int clicks = 0;
    row->Add<Button>()->click.Add([&](Button*) { ++clicks; });
    // Begins at the start each time and presses on row 1, whose centre is at 75 - 50 = 25. The
    // result is how far the list has moved.
    const auto drag = [&](float units) {
        list->ToStart();
        Down({0, 25});
        Move({0, 25 + units});
        Up();
        return list->object->LocalPosition().y - 75;
    };
    EXPECT_EQ(drag(20), 0);
    EXPECT_EQ(clicks, 1) << "without a drag the finger may move";
    auto* handle = row->Add<DragList>();
    EXPECT_FLOAT_EQ(drag(20), 20);
    EXPECT_EQ(clicks, 1) << "the list took the drag";
    EXPECT_EQ(drag(8), 0);
    EXPECT_EQ(clicks, 2);
    // The distance that makes a drag is measured in units, so 8 of them remain a click on a larger
    // screen.
    app.SetSize(2560, 1440);
    EXPECT_EQ(drag(8), 0) << "the same finger covers more pixels";
    EXPECT_EQ(clicks, 3);
    handle->drag = false;
    EXPECT_EQ(drag(20), 0);
    EXPECT_EQ(clicks, 4);
}

TEST_F(ListTest, NothingIsHitOutsideTheWindow) {
    ScrollList* list = Scroll(10);
    for (Object* row : list->object->Children())
        row->Add<Button>();
    const auto top = [&](float y) {
        const Object* object = Touches::ObjectUnder(Pixel({0, y}));
        return object ? object->name : "";
    };
    EXPECT_EQ(top(75), "0");
    EXPECT_EQ(top(-75), "3");
    EXPECT_EQ(top(-125), "") << "row 4 is below the window";
    // Scrolled on by 100: row 2 is now at 75, and row 1 at 125 lies above the window's edge at
    // 100.
    list->object->SetLocalPosition({0, 175, 0});
    EXPECT_EQ(top(75), "2");
    EXPECT_EQ(top(125), "");
}

TEST_F(ListTest, ANewerSpringReplacesTheOlderAndADragEndsIt) {
    ScrollList* list = Scroll(10);
    list->Spring({0, 175, 0}, 13);
    Frame(0.1f);
    // The part of the way still left is exp(-strength * seconds): 100 * exp(-13 * 0.1) is about
    // 27, so y is near 148.
    EXPECT_NEAR(list->object->LocalPosition().y, 175 - 100 * std::exp(-1.3f), 0.01f);
    // So strong a spring covers the way in one frame, and it ends at the new target instead of
    // 175.
    list->Spring({0, 275, 0}, 1000);
    Frame(0.02f);
    EXPECT_EQ(list->object->LocalPosition().y, 275);
    list->Spring({0, 75, 0}, 13);
    // The drag has to end the spring, or the next frame would pull the list away from the finger.
    Down({0, 0});
    Move({0, 50});
    const float held = list->object->LocalPosition().y;
    Frame();
    EXPECT_EQ(list->object->LocalPosition().y, held);
}

TEST_F(ListTest, TheScrollBarShowsAndSetsTheOffset) {
    ScrollList* list = Scroll(10);
    auto* bar = Box("Scroll Bar", {300, 0})->Add<Bar>();
    list->bar = bar;
    list->object->SetLocalPosition({0, 75 + 150, 0});
    // 150 of the 300 that can be scrolled is half. The frame matches bar and list in both
    // directions: a moved list changes the bar, and a value set on the bar moves the list.
    Frame();
    EXPECT_FLOAT_EQ(bar->Value(), 0.5f);
    bar->Set(0);
    Frame();
    EXPECT_EQ(list->object->LocalPosition().y, 75);
    bar->Set(1);
    Frame();
    EXPECT_EQ(list->object->LocalPosition().y, 375);
}
