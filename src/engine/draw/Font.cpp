/*
 * Finds a glyph for a character in a chain of font faces, measures it, and draws it with FreeType
 * into an atlas. Glyph returns a number that holds the face's slot above bit 24 and the index in
 * that face below it; Advance, Draw and Image take it apart again. One store keeps the opened
 * faces and the results, so each lookup costs its work once. A change of Hanzi forms drops the
 * characters, and a new atlas version drops the images.
 */
#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <array>
#include <filesystem>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/draw/Atlas.h"

namespace engine {

namespace {

/// A face of a font file: those of Hangul, Hanzi and kana share one file.
struct FaceSource {
    const char* file;
    int index;
};

// Two of each, the bold one second. The one for Hanzi is found by country.
enum FaceSlot { Latin, Japanese = 2, Korean = 4, Mainland = 6, Taiwanese = 8, Rest = 10, SlotCount = 12 };

// The order must match FaceSlot, with the bold face right after its regular one, because Glyph
// adds bold to the slot.
constexpr FaceSource faceSources[SlotCount] = {
    {"NotoSans-Regular.ttf", 0},    {"NotoSans-Bold.ttf", 0},       {"NotoSansCJK-Regular.ttc", 0},
    {"NotoSansCJK-Bold.ttc", 0},    {"NotoSansCJK-Regular.ttc", 1}, {"NotoSansCJK-Bold.ttc", 1},
    {"NotoSansCJK-Regular.ttc", 2}, {"NotoSansCJK-Bold.ttc", 2},    {"NotoSansCJK-Regular.ttc", 3},
    {"NotoSansCJK-Bold.ttc", 3},    {"DejaVuSans.ttf", 0},          {"DejaVuSans-Bold.ttf", 0},
};

/// The file of that name below the system's folders for fonts; "" when it is not installed.
std::string FindFontFile(std::string_view name) {
    for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
        // With an error code, a folder that is missing or can't be read ends its own search
        // without an exception, and the next folder is tried.
        std::error_code error;
        for (auto each = std::filesystem::recursive_directory_iterator(folder, error); !error && each != end(each);
             each.increment(error))
            if (each->path().filename() == name) return each->path().string();
    }
    return {};
}

struct ImageKey {
    uint32_t glyph = 0, pixels = 0, outline = 0;  // sizes in 1/64

    bool operator==(const ImageKey&) const = default;
};
struct ImageKeyHash {
    size_t operator()(const ImageKey& key) const {
        // Collisions only cost time, since equality compares all three fields.
        return (key.glyph * 0x9E3779B97F4A7C15ull) ^ (uint64_t{key.pixels} << 32 | key.outline) * 0xC2B2AE3D27D4EB4Full;
    }
};

class FaceStore {
public:
    FaceStore() { FT_Init_FreeType(&library); }
    ~FaceStore() {
        // The stroker goes before the library it came from. The faces need no call of their own:
        // FreeType closes them with the library.
        if (stroker) FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
    }

    FT_Face Take(int slot) {
        Opened& face = faces[static_cast<size_t>(slot)];
        if (!face.tried) {
            // Set before the attempt, so a missing font is searched for and logged once. Later
            // calls return null, which callers must check.
            face.tried = true;
            const std::string file = FindFontFile(faceSources[slot].file);
            if (file.empty() || FT_New_Face(library, file.c_str(), faceSources[slot].index, &face.face))
                Log::Error("The font {0} is missing, its letters can't be drawn", faceSources[slot].file);
        }
        return face.face;
    }

    // One stroker serves all calls and is set anew each time, so use it before asking for another
    // width.
    FT_Stroker Stroker(float width) {
        if (!stroker) FT_Stroker_New(library, &stroker);
        FT_Stroker_Set(stroker, static_cast<FT_Fixed>(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        return stroker;
    }

    int hanzi = Mainland;
    unsigned version = 0;
    std::array<std::unordered_map<char32_t, uint32_t>, 2> glyphs;  // by character; the bold ones second
    std::unordered_map<uint32_t, float> advances;
    std::unordered_map<ImageKey, GlyphImage, ImageKeyHash> images;
    unsigned imagesVersion = 0;

private:
    struct Opened {
        FT_Face face = nullptr;
        bool tried = false;
    };
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    std::array<Opened, SlotCount> faces;
};
Single<FaceStore> store;

constexpr int slotShift = 24;

FT_Face FaceOf(uint32_t glyph) {
    return store->Take(static_cast<int>(glyph >> slotShift));
}
FT_UInt IndexOf(uint32_t glyph) {
    return glyph & ((1u << slotShift) - 1);
}

}  // namespace

void Fonts::SetHanzi(std::string_view locale) {
    const int next = locale == "JA" ? Japanese : locale == "KO" ? Korean : locale == "TW" ? Taiwanese : Mainland;
    // Without a change the version stays, and laid out texts remain valid.
    if (next == store->hanzi) return;
    store->hanzi = next;
    ++store->version;
    // Advances and images can stay, because a glyph number names its face.
    for (auto& each : store->glyphs)
        each.clear();
}

unsigned Fonts::Version() {
    return store->version;
}

uint32_t Fonts::Glyph(char32_t character, bool bold) {
    auto& known = store->glyphs[bold];
    const auto found = known.find(character);
    if (found != known.end()) return found->second;

    uint32_t glyph = 0;  // the Latin face's sign for what is missing
    // The first face that has the character wins, so Latin letters don't change with the Hanzi
    // forms.
    for (int slot : {static_cast<int>(Latin), store->hanzi, static_cast<int>(Rest)}) {
        const FT_Face face = store->Take(slot + bold);
        const FT_UInt index = face ? FT_Get_Char_Index(face, character) : 0;
        if (!index) continue;
        glyph = static_cast<uint32_t>(slot + bold) << slotShift | index;
        break;
    }
    // Characters that no face has are remembered too, as 0.
    return known[character] = glyph;
}

float Fonts::Advance(uint32_t glyph) {
    const auto found = store->advances.find(glyph);
    if (found != store->advances.end()) return found->second;
    const FT_Face face = FaceOf(glyph);
    FT_Fixed units = 0;
    const bool known = face && !FT_Get_Advance(face, IndexOf(glyph), FT_LOAD_NO_SCALE, &units);
    // Font units over the em make a share that fits any size: 500 of 1000 gives 0.5, or 10 pixels
    // at size 20. The same 0.5 serves when the face or the advance can't be had.
    return store->advances[glyph] = known ? static_cast<float>(units) / static_cast<float>(face->units_per_EM) : 0.5f;
}

std::vector<uint8_t> Fonts::Draw(uint32_t glyph, float pixels, float outline, Rect& place) {
    place = {};
    const FT_Face face = FaceOf(glyph);
    // At 72 dots per inch a point is a pixel. FreeType returns 0 for success, so any other result
    // leaves with an empty place.
    if (!face || FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(pixels * 64), 72, 72)) return {};
    // Embedded bitmaps are refused because the stroker needs outlines.
    if (FT_Load_Glyph(face, IndexOf(glyph), FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape)) return {};
    // Keeps the outer border alone, which gives the whole letter grown by the outline; the old
    // shape is freed.
    if (outline > 0) FT_Glyph_StrokeBorder(&shape, store->Stroker(outline), false, true);

    std::vector<uint8_t> cover;
    if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const int width = static_cast<int>(drawn->bitmap.width), height = static_cast<int>(drawn->bitmap.rows);
        // FreeType gives the top row's height above the base line, the place wants the bottom: a
        // top of 10 and 12 rows give -2.
        place = {static_cast<float>(drawn->left), static_cast<float>(drawn->top - height), static_cast<float>(width),
                 static_cast<float>(height)};
        cover.reserve(static_cast<size_t>(width) * height);
        for (int y = 0; y < height; ++y) {
            // Rows may be padded, so they are stepped by pitch but copied by width.
            const uint8_t* row = drawn->bitmap.buffer + y * drawn->bitmap.pitch;
            cover.insert(cover.end(), row, row + width);
        }
    }
    // Frees the bitmap, or the outline if the conversion failed.
    FT_Done_Glyph(shape);
    return cover;
}

const GlyphImage& Fonts::Image(uint32_t glyph, float pixels, float outline) {
    // Cached pages and places belong to the old atlas. Clearing also ends the references handed
    // out before, so don't keep them across versions.
    if (store->imagesVersion != Atlas::Version()) {
        store->images.clear();
        store->imagesVersion = Atlas::Version();
    }
    // Draw cuts sizes to 1/64 in the same way, so sizes that share a key share the same picture.
    const ImageKey key{glyph, static_cast<uint32_t>(pixels * 64), static_cast<uint32_t>(outline * 64)};
    const auto [entry, isNew] = store->images.try_emplace(key);
    GlyphImage& image = entry->second;
    if (!isNew) return image;

    const std::vector<uint8_t> cover = Draw(glyph, pixels, outline, image.place);
    // The entry stays without a page, so blanks and failures are not drawn again.
    if (cover.empty()) return image;
    const int width = static_cast<int>(image.place.width), height = static_cast<int>(image.place.height);
    std::vector<uint32_t> white(cover.size());
    // Turns the rows over, as the atlas counts from the bottom: of 3 rows, row 0 goes to row 2.
    // The cover becomes the alpha of white, so 128 gives 0x80ffffff.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            white[static_cast<size_t>((height - 1 - y) * width + x)] =
                0xffffff | uint32_t{cover[static_cast<size_t>(y * width + x)]} << 24;
    const AtlasImage packed = Atlas::Pack(white.data(), width, height);
    image.page = packed.page;
    image.uv = packed.uv;
    return image;
}

}  // namespace engine
