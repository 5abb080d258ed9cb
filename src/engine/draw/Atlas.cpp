/*
 * Finds sprites and pictures by name, draws them at first use and packs them onto shared texture
 * pages. Take looks a name up once and remembers its size, border or words, even when there is
 * nothing to find. Draw then makes a version for the wanted scale, and Pack copies the pixels into
 * a page and sends that part to the texture. Everything lives in one `atlas` object. An AtlasImage
 * holds a bare pointer to a page's texture, so pages are given up only together, in Drop, and
 * Version tells holders that what they kept is stale.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/draw/Font.h"
#include "engine/draw/Image.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Values.h"

namespace engine {

namespace {

// The rim counts towards `largest`, so a picture 1022 pixels wide still shares a page and one of
// 1023 does not.
constexpr int pageSize = 2048, largest = 1024;           // pixels; what is larger gets its own page
constexpr size_t mostPixels = size_t{48} * 1024 * 1024;  // on all pages together
constexpr std::string_view plainBox = "white";
// Step n is drawn at 2^(n/2) times its own size: -6 gives an eighth, 0 the size itself, 4 four
// times as large.
constexpr int smallestStep = -6, largestStep = 4;  // sizes that a picture is drawn in: powers of the root of 2

/// Words that are drawn once and then used like any sprite.
struct WordSprite {
    std::string text;
    // `width` is that of the outline, in unscaled pixels; 0 means no outline.
    float font = 32, width = 0;
    Color color, bottom, outline{0.05f, 0.07f, 0.12f, 1};
    bool bold = true;

    // The outline sticks out on both sides, hence twice its width. Rounded up, so that the sprite
    // has whole pixels and nothing is cut off.
    Vector2 Size() const {
        const Vector2 size = MeasureText(text, font, 0, bold);
        return {std::ceil(size.x + 2 * width), std::ceil(size.y + 2 * width)};
    }
    engine::Image Draw(float scale) const;
};

// No `info` means that the name was looked up and nothing was found. In `images` an empty slot has
// not been drawn yet, while an AtlasImage without a page was tried and failed, and is not tried
// again before the next Drop.
struct Entry {
    std::optional<SpriteInfo> info;
    std::unique_ptr<WordSprite> words;
    std::array<std::optional<AtlasImage>, largestStep - smallestStep + 1> images;
};

// Being transparent, together with equal_to<>, lets find take a string_view without building a
// string for each lookup.
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
using Entries = std::unordered_map<std::string, Entry, TextHash, std::equal_to<>>;

/// A page that is filled in rows of pictures of about the same height.
struct Page {
    // Held by pointer, so that the texture stays where it is when `pages` grows; AtlasImage points
    // straight at it.
    std::shared_ptr<Texture> texture;
    struct Row {
        int y, height, x;
    };
    std::vector<Row> rows;
    int top = 0;

    // Takes the lowest row that is high enough but not wastefully so: a picture 30 high goes into
    // rows from 30 to 42. Without one it opens a new row of exactly its height at `top`. When that
    // does not fit either it answers false and the page is unchanged.
    bool Place(int width, int height, int& x, int& y) {
        Row* best = nullptr;
        for (Row& row : rows)
            if (row.height >= height && row.height <= height + height / 3 + 2 && row.x + width <= texture->width &&
                (!best || row.height < best->height))
                best = &row;
        if (!best) {
            if (top + height > texture->height || width > texture->width) return false;
            best = &rows.emplace_back(Row{top, height, 0});
            top += height;
        }
        x = best->x;
        y = best->y;
        best->x += width;
        return true;
    }
};

struct Pages {
    // Kept apart, because the same name means a file in the sprite folder in one and a full path
    // in the other.
    Entries sprites, pictures;
    std::vector<Page> pages;
    size_t pixels = 0;
    unsigned version = 1;
    std::optional<AtlasImage> white;

    // The page's memory is reserved in full here, so that growing it in Pack does not move it, and
    // it counts towards the limit from the start. The reference holds until the next page is
    // added.
    Page& Add(int width, int height) {
        auto texture = std::make_shared<Texture>();
        texture->name = "atlas";
        texture->width = width;
        texture->height = height;
        texture->pixels.reserve(static_cast<size_t>(width) * height);  // rows come when they are used
        pixels += texture->pixels.capacity();
        return pages.emplace_back(Page{std::move(texture), {}, 0});
    }
};
Single<Pages> atlas;

void ReadBorder(std::string_view path, SpriteInfo& info) {
    const std::optional<std::string> file = Resources::Bytes(path, {"border"});
    if (!file) return;
    std::vector<float> numbers;
    for (const std::string& each : Split(*file, ','))
        numbers.push_back(FloatOr(Trim(each)));
    // With fewer than four numbers the first one serves all edges: "6" and "6,8" both give 6 all
    // round.
    const bool one = numbers.size() < 4;
    info.left = numbers[0];
    info.right = numbers[one ? 0 : 1];
    info.top = numbers[one ? 0 : 2];
    info.bottom = numbers[one ? 0 : 3];
}

// Reads "name=value" lines in any order and passes over lines without an equals sign. Only the
// first equals sign divides, so the text itself may contain more. Null means that there is no such
// file.
std::unique_ptr<WordSprite> ReadWords(std::string_view path) {
    const std::optional<std::string> file = Resources::Text(path);
    if (!file) return nullptr;
    auto words = std::make_unique<WordSprite>();
    bool hasBottom = false;
    for (const std::string& line : Split(*file, '\n')) {
        const size_t equals = line.find('=');
        if (equals == line.npos) continue;
        const std::string_view name = Trim(std::string_view(line).substr(0, equals));
        const std::string_view value = Trim(std::string_view(line).substr(equals + 1));
        const auto read = [&](auto& field) {
            ReadContext context;
            ValueTypeOf<std::remove_reference_t<decltype(field)>>().read(&field, value, context);
        };
        // Several "text" lines become several lines of the sprite.
        if (name == "text") words->text += (words->text.empty() ? "" : "\n") + std::string(value);
        if (name == "font") read(words->font);
        if (name == "width") read(words->width);
        if (name == "color") read(words->color);
        if (name == "bottom") read(words->bottom), hasBottom = true;
        if (name == "outline") read(words->outline);
        if (name == "bold") read(words->bold);
    }
    // After the loop, because "color" may stand anywhere in the file. Equal colours mean no
    // gradient.
    if (!hasBottom) words->bottom = words->color;
    return words;
}

/// Lays a colour over a pixel.
void Blend(uint32_t& pixel, Color color, float cover) {
    // Colours are stored unmultiplied, so the mix is divided by the joint opacity. White at half
    // cover over an empty pixel gives over 0.5, under 0 and all 0.5, thus full white at half
    // opacity and not grey.
    const float over = color.a * cover, under = static_cast<float>(pixel >> 24) / 255 * (1 - over), all = over + under;
    // Nothing above and nothing below; going on would divide by zero.
    if (all <= 0) return;
    const auto mix = [&](float top, int shift) {
        return (top * over + static_cast<float>(pixel >> shift & 255) / 255 * under) / all;
    };
    pixel = ToRgba({mix(color.r, 0), mix(color.g, 8), mix(color.b, 16), all});
}

// Draws the words at the wanted scale instead of stretching them, so that they stay sharp. The
// outline of the whole text goes first and the letters over it, otherwise the outline of one
// letter would cover its neighbour.
engine::Image WordSprite::Draw(float scale) const {
    const TextLayout layout = LayOutText(text, {.font = font * scale, .bold = bold});
    const Vector2 size = Size();
    engine::Image image{std::max(RoundToInt(size.x * scale), 1), std::max(RoundToInt(size.y * scale), 1), {}};
    image.pixels.resize(static_cast<size_t>(image.width) * image.height);
    // The gradient runs from `bottom` on the base line to `color` at this height: 70 pixels up for
    // a font of 100.
    const float capitals = font * scale * 0.7f;
    for (const bool isOutline : {true, false}) {
        if (isOutline && width <= 0) continue;
        for (const TextGlyph& each : layout.glyphs) {
            Rect place;
            const std::vector<uint8_t> cover =
                Fonts::Draw(each.glyph, font * scale, isOutline ? width * scale : 0, place);
            // Moved by the outline's width, to leave room for it at the left edge.
            const int left = RoundToInt(each.pen.x + width * scale + place.x);
            // The image counts rows from the bottom, so the pen's height is added to the top edge.
            const int base = RoundToInt(static_cast<float>(image.height) + each.pen.y - width * scale);
            const int glyphWidth = static_cast<int>(place.width), rows = static_cast<int>(place.height);
            for (int row = 0; row < rows; ++row) {
                // The glyph's rows come from the top: row 0 is its highest, and the last one lies
                // at place.y.
                const int height = static_cast<int>(place.y) + rows - 1 - row;  // above the base line
                const Color fill =
                    each.colored ? each.color : Lerp(bottom, color, static_cast<float>(height) / capitals);
                const int y = base + height;
                if (y < 0 || y >= image.height) continue;
                // Cut to the image on both sides: with left at -3 the first three columns are
                // skipped.
                for (int x = std::max(-left, 0); x < std::min(glyphWidth, image.width - left); ++x)
                    Blend(image.pixels[static_cast<size_t>(y * image.width + left + x)], isOutline ? outline : fill,
                          static_cast<float>(cover[static_cast<size_t>(row * glyphWidth + x)]) / 255);
            }
        }
    }
    return image;
}

// The entry is made before anything is looked for, so an unknown name costs the search for files
// only once. Entries are not erased, and an unordered_map does not move them, so the reference
// stays good when others are added.
Entry& Take(Entries& entries, std::string_view folder, std::string_view name) {
    const auto found = entries.find(name);
    if (found != entries.end()) return found->second;
    Entry& entry = entries[std::string(name)];
    if (name.empty()) return entry;
    if (!folder.empty() && name == plainBox) {
        entry.info = SpriteInfo{.size = {8, 8}};
        return entry;
    }
    const std::string path = std::string(folder).append(name);
    const Vector2 size = ImageSize(path);
    if (size.x > 0) {
        entry.info = SpriteInfo{.size = size};
        // An image wins over a word file of the same name. Words are looked for among sprites
        // only, not for pictures given by path.
        ReadBorder(path, *entry.info);
    } else if (!folder.empty() && (entry.words = ReadWords(path))) {
        entry.info = SpriteInfo{.size = entry.words->Size()};
    }
    return entry;
}

AtlasImage Draw(Entry& entry, std::string_view folder, std::string_view name, float scale) {
    if (!entry.info) return {};
    // The logarithm needs a scale above zero.
    const int step = scale > 0 ? ToInt(std::ceil(2 * std::log2(scale) - 0.3f)) : smallestStep;
    const int fit = Clamp(step, smallestStep, largestStep);
    std::optional<AtlasImage>& image = entry.images[static_cast<size_t>(fit - smallestStep)];
    if (!image) {
        const float drawn = std::exp2(static_cast<float>(fit) / 2);
        const Image pixels =
            entry.words ? entry.words->Draw(drawn) : ReadImage(std::string(folder).append(name), drawn);
        image = pixels ? Atlas::Pack(pixels.pixels.data(), pixels.width, pixels.height) : AtlasImage{};
    }
    return *image;
}

constexpr std::string_view spriteFolder = "Sprites/";

}  // namespace

// The pointer stays valid after Drop too, which clears the images but keeps what is known of them.
const SpriteInfo* Atlas::Find(std::string_view sprite) {
    const Entry& entry = Take(atlas->sprites, spriteFolder, sprite);
    return entry.info ? &*entry.info : nullptr;
}

AtlasImage Atlas::Image(std::string_view sprite, float scale) {
    // The box has a size in its entry but no picture to read, so it is shown by the white spot.
    if (sprite == plainBox) return White();
    return Draw(Take(atlas->sprites, spriteFolder, sprite), spriteFolder, sprite, scale);
}

const SpriteInfo* Atlas::FindPicture(std::string_view path) {
    const Entry& entry = Take(atlas->pictures, "", path);
    return entry.info ? &*entry.info : nullptr;
}

AtlasImage Atlas::Picture(std::string_view path, float scale) {
    return Draw(Take(atlas->pictures, "", path), "", path, scale);
}

// Packed at first use, and again after each Drop.
AtlasImage Atlas::White() {
    if (!atlas->white) {
        const std::array<uint32_t, 4> spot{0xffffffff, 0xffffffff, 0xffffffff, 0xffffffff};
        atlas->white = Pack(spot.data(), 2, 2);
    }
    return *atlas->white;
}

AtlasImage Atlas::Pack(const uint32_t* pixels, int width, int height) {
    // Every picture has a rim that repeats its edge, so that smoothing takes nothing from its neighbours.
    const int outerWidth = width + 2, outerHeight = height + 2;
    int x = 0, y = 0;
    Page* page = nullptr;
    if (outerWidth > largest || outerHeight > largest) {
        page = &atlas->Add(outerWidth, outerHeight);
        // Marks the page as full, so that its rows are counted as used below and Place finds no
        // room on it later.
        page->top = outerHeight;
    } else {
        for (Page& each : atlas->pages)
            if (each.Place(outerWidth, outerHeight, x, y)) {
                page = &each;
                break;
            }
        if (!page) {
            page = &atlas->Add(pageSize, pageSize);
            // This finds room for certain: the picture with its rim is at most 1024 on a side and
            // the page is new.
            page->Place(outerWidth, outerHeight, x, y);
        }
    }
    Texture& texture = *page->texture;
    // The pixels grow only up to the highest row in use, and must reach there before they are
    // written.
    const size_t used = static_cast<size_t>(page->top) * texture.width;
    if (texture.pixels.size() < used) texture.pixels.resize(used);
    for (int row = 0; row < outerHeight; ++row) {
        // The clamp repeats the first row below the picture and the last one above it. The picture
        // needs at least one pixel each way.
        const uint32_t* from = pixels + static_cast<size_t>(Clamp(row - 1, 0, height - 1)) * width;
        uint32_t* to = texture.pixels.data() + static_cast<size_t>(y + row) * texture.width + x;
        to[0] = from[0];
        std::copy_n(from, width, to + 1);
        to[width + 1] = from[width - 1];
    }
    texture.SendPart({x, y, outerWidth, outerHeight});
    // The place given back leaves out the rim: a picture 30 wide at x 0 of a shared page starts at
    // 1/2048 and is 30/2048 wide.
    const float pageWidth = static_cast<float>(texture.width), pageHeight = static_cast<float>(texture.height);
    return {&texture,
            {static_cast<float>(x + 1) / pageWidth, static_cast<float>(y + 1) / pageHeight,
             static_cast<float>(width) / pageWidth, static_cast<float>(height) / pageHeight}};
}

bool Atlas::Tidy() {
    // A shared page has 4 Mi pixels, so twelve of them just reach the limit of 48 Mi and the
    // thirteenth goes over it.
    const bool isFull = atlas->pixels > mostPixels;
    if (isFull) Drop();
    return isFull;
}

// Sizes, borders and words stay; only the drawn images go, and they are packed again when next
// asked for. An AtlasImage from before must not be used afterwards, as its texture may be gone.
void Atlas::Drop() {
    for (Entries* entries : {&atlas->sprites, &atlas->pictures})
        for (auto& [name, entry] : *entries)
            entry.images = {};
    atlas->white.reset();
    atlas->pages.clear();
    atlas->pixels = 0;
    ++atlas->version;
}

unsigned Atlas::Version() {
    return atlas->version;
}

Vector2 SpriteSize(std::string_view name) {
    const SpriteInfo* info = Atlas::Find(name);
    return info ? info->size : Vector2();
}

}  // namespace engine
