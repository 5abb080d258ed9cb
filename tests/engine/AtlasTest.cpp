/*
 * Checks the way of a picture from its file to the screen: reading and drawing it, packing it into
 * a shared page, and cutting it into vertices. The sources are small SVG drawings, border files
 * and texts kept in a TestContent. Sizes can be asked without drawing, while Atlas::Image() and
 * Atlas::Pack() place pixels on a page and note which parts of it still have to be sent.
 */
#include "engine/draw/Atlas.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/DrawList.h"
#include "engine/draw/Image.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

// The size is written with a unit and with a fraction on purpose: 40px by 20.4 must give 40 by 20.
constexpr const char* Board = R"(<?xml version="1.0"?>
<svg xmlns="http://www.w3.org/2000/svg" stroke-width="2" width="40px" height="20.4"><rect width="40" height="21" fill="#FF0000"/></svg>)";
// There is no width or height here, so the size has to come from the viewBox.
constexpr const char* Ball = R"(<svg viewBox="0 0 16 8"><circle cx="8" cy="4" r="3" fill="#00FF00"/></svg>)";

}  // namespace

TEST(Atlas, KnowsSizesWithoutDrawing) {
    TestContent content{{"Sprites/Ui_board.svg", Board},
                        {"Sprites/Ui_board.border", "4,5,6,7"},
                        {"Sprites/txt line_blue.svg", Ball},
                        {"Sprites/play_txt_02-KO.txt", "text=미니언\nfont=40\nwidth=3\ncolor=#FFFFFF"}};
    EXPECT_EQ(SpriteSize("Ui_board"), (Vector2{40, 20}));
    EXPECT_EQ(SpriteSize("txt line_blue"), (Vector2{16, 8}));
    const Vector2 words = SpriteSize("play_txt_02-KO");
    // A line of font size 40 is 48 high, and the outline of 3 adds 6, once on either side.
    EXPECT_EQ(words.y, 48 + 6);
    EXPECT_EQ(words.x, std::ceil(MeasureText("미니언", 40, 0, true).x + 6));
    EXPECT_EQ(SpriteSize("unknown"), Vector2());
    EXPECT_EQ(SpriteSize(""), Vector2());
    EXPECT_EQ(Atlas::Image("unknown").page, nullptr);
    const SpriteInfo* board = Atlas::Find("Ui_board");
    // Folds the four sides into one number with a digit for each, so "4,5,6,7" is read as left,
    // right, top, bottom.
    EXPECT_EQ(board->left * 1000 + board->right * 100 + board->top * 10 + board->bottom, 4567);
}

TEST(Atlas, PacksSideBySideAndForgetsOnRequest) {
    TestContent content{{"Sprites/Ui_board.svg", Board}, {"Sprites/dot.svg", Ball}};
    const AtlasImage board = Atlas::Image("Ui_board"), dot = Atlas::Image("dot"), fine = Atlas::Image("dot", 4);
    EXPECT_EQ(board.page, dot.page);
    // Reads the page at a share of the image's width and height. The half taken off turns an edge
    // coordinate into the index of the pixel whose centre lies there.
    const auto pixel = [](const AtlasImage& image, float x, float y) {
        const Texture& page = *image.page;
        const int column = RoundToInt((image.uv.x + image.uv.width * x) * static_cast<float>(page.width) - 0.5f);
        const int row = RoundToInt((image.uv.y + image.uv.height * y) * static_cast<float>(page.height) - 0.5f);
        return page.pixels[static_cast<size_t>(row * page.width + column)];
    };
    // Red is in the lowest byte and alpha in the highest, so this is opaque red.
    EXPECT_EQ(pixel(board, 0.1f, 0.1f), 0xff0000ffu);
    EXPECT_EQ(pixel(dot, 0.5f, 0.5f), 0xff00ff00u);
    // The left end of the drawing lies outside the circle and must stay transparent.
    EXPECT_EQ(pixel(dot, 0.05f, 0.5f) >> 24, 0u);
    EXPECT_FLOAT_EQ(fine.uv.width, dot.uv.width * 4) << "a vector drawing is drawn as large as it is shown";
    const unsigned version = Atlas::Version();
    // Dropping raises the version, and an image asked for afterwards is drawn again.
    Atlas::Drop();
    EXPECT_GT(Atlas::Version(), version);
    EXPECT_EQ(pixel(Atlas::Image("dot"), 0.5f, 0.5f), 0xff00ff00u);
}

TEST(Atlas, OnlyWhatIsNewGoesToTheGraphicsCard) {
    const TestContent content{};
    const std::vector<uint32_t> white(300 * 300, 0xffffffff);
    const auto pack = [&white](int size) { return Atlas::Pack(white.data(), size, size).page; };
    const Texture* page = pack(10);
    pack(300);
    pack(40);
    // Forgets what the first three packs noted, so that just the next three are counted.
    page->toSend.clear();
    for (const int size : {10, 40, 10})
        EXPECT_EQ(pack(size), page);
    // The three packs make two parts because the two small squares lie side by side and share one.
    ASSERT_EQ(page->toSend.size(), 2u) << "neighbours go together";
    int pixels = 0;
    for (const Texture::Part& part : page->toSend)
        pixels += part.width * part.height;
    // Each square takes a margin of one pixel on every side: 10 becomes 12 and 40 becomes 42.
    EXPECT_EQ(pixels, 2 * 12 * 12 + 42 * 42) << "without what lies between them";
}

TEST(Atlas, ABorderKeepsItsSize) {
    TestContent content{{"Sprites/Ui_board.svg", Board}, {"Sprites/Ui_board.border", "5"}};
    DrawList list;
    const Rect area{0, 0, 400, 200};
    list.AddSprite("Ui_board", {}, area, area, {});
    // Borders cut the sprite into nine pieces of four vertices each.
    ASSERT_EQ(list.vertices.size(), 9 * 4u);
    // The third vertex is the inner corner of the first piece. The vertices run round a piece, so
    // the last one of all is the lower left corner of the last piece, at 400 - 5 = 395.
    EXPECT_EQ(list.vertices[2].position, (Vector3{5, 5, 0}));
    EXPECT_EQ(list.vertices.back().position, (Vector3{395, 200, 0}));
    list.Clear();
    // Two sides of 5 do not fit into a width of 6, so each shrinks to 3. The height has room, and
    // its borders stay 5.
    list.AddSprite("Ui_board", {}, {0, 0, 6, 200}, area, {});  // too narrow for both sides
    EXPECT_EQ(list.vertices[2].position, (Vector3{3, 5, 0}));
}

// Gradient a counts from 0 to 1 across its shape, gradient b in the units of the drawing up to 64.
// Both span the whole height, so the two halves must look alike.
TEST(Atlas, GradientsCountInSharesOfTheirShape) {
    TestContent content{{"a.svg", R"svg(<svg width="8" height="64">
<linearGradient id="a" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#000"/><stop offset="1" stop-color="#F00"/></linearGradient>
<linearGradient id="b" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="64"><stop offset="0" stop-color="#000"/><stop offset="1" stop-color="#F00"/></linearGradient>
<rect width="4" height="64" fill="url(#a)"/><rect x="4" width="4" height="64" fill="url(#b)"/></svg>)svg"}};
    const Image image = ReadImage("a");
    ASSERT_EQ(image.height, 64);
    // Row 32 is the middle of the 64, where red, the lowest byte, is about half of 255. Column 2
    // lies in the left rectangle and column 6 in the right one.
    for (const size_t column : {2, 6})
        EXPECT_NEAR(image.pixels[32 * 8 + column] & 255, 128, 8) << column;
}

TEST(Atlas, BrokenPicturesAreEmpty) {
    TestContent content{{"Icon/a.png", "no picture"},
                        {"Icon/b.svg", "<svg"},
                        {"Icon/c.jpg", ""},
                        {"Icon/cut.svg", "<svg width='9' height='9'><linearGradient x1="}};
    // The files are no PNG, an unfinished tag and an empty JPEG; Icon/d does not exist at all.
    for (const char* path : {"Icon/a", "Icon/b", "Icon/c", "Icon/d"}) {
        EXPECT_FALSE(ReadImage(path)) << path;
        EXPECT_EQ(Atlas::Picture(path).page, nullptr) << path;
    }
    // This one breaks off later, after the svg element with its size is complete, and still gives
    // an image.
    EXPECT_TRUE(ReadImage("Icon/cut"));
}
