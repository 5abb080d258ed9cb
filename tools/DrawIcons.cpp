// Puts icons together out of signs, and cuts champions' heads to shape: DrawIcons SOURCES FOLDER
//
// SOURCES holds the signs, the champions with their heads and skills, items, and the icons of players. What comes out
// are plain drawings and pictures below FOLDER, for the game reads neither references nor parameters.

#include <SDL_image.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <memory>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

using pugi::xml_attribute, pugi::xml_node;
namespace fs = std::filesystem;

// Add sets it on the group of a sign, from where the shapes inherit it unless they name a stroke
// of their own.
static constexpr const char* Outline = "#141B2E";

/// What lies behind a drawing, in a colour that is lit from the upper left.
struct Ground {
    int pixels, units;  // of a side, on the screen and in the drawing
    double corner = 0;  // radius; 0: nothing lies there
};
// Signs are drawn on a field of 64 units. A tile leaves 8 around it (8 + 64 + 8 = 80), a bare
// drawing 4 (4 + 64 + 4 = 72), so the same sign comes out larger without a ground.
static constexpr Ground Tile{96, 80, 10}, Bare{96, 72};

// Writes 1.5 as "1.5" and 7 as "7", without the trailing zeros of std::to_string. The stream keeps
// six significant digits, so whole numbers come out in full up to 999999; codes in file names pass
// through here too.
static std::string Text(double value) {
    std::ostringstream text;
    text << value;
    return text.str();
}

// Splits at any white space; an empty text gives an empty list.
static std::vector<std::string> Words(const char* text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

/// A drawing that is being put together.
class Drawing {
public:
    Drawing(xml_node signs, xml_node colors, const Ground& ground) : signs(signs) {
        // The root is made here and not in the initializer list, because the document is declared
        // after it and doesn't exist before the body runs.
        root = document.append_child("svg");
        Set(root, "xmlns", "http://www.w3.org/2000/svg");
        for (const char* side : {"width", "height"})
            Set(root, side, Text(ground.pixels));
        const std::string size = Text(ground.units);
        Set(root, "viewBox", "0 0 " + size + " " + size);

        // Without a ground the colours are never read, so DrawItems may pass an empty node for
        // them.
        if (ground.corner == 0) return;
        xml_node light = root.append_child("defs").append_child("radialGradient");
        for (const auto& [name, value] : {std::pair{"id", "light"}, {"cx", "0.25"}, {"cy", "0.2"}, {"r", "1"}})
            Set(light, name, value);
        for (const auto& [offset, color] : {std::pair{"0", "light"}, {"1", "dark"}}) {
            xml_node stop = light.append_child("stop");
            Set(stop, "offset", offset);
            Set(stop, "stop-color", colors.attribute(color).value());
        }

        // SVG paints in the order of the document, so the ground has to be there before the first
        // Add.
        xml_node shape = root.append_child("rect");
        Set(shape, "fill", "url(#light)");
        Set(shape, "width", size);
        Set(shape, "height", size);
        Set(shape, "rx", Text(ground.corner));
    }

    // The outline is measured in units of the drawing: 3 on a tile of 96 pixels and 80 units are
    // 3.6 pixels. Without colours, a "$1" directly in the source is an error; signs used in it
    // still have their own.
    void Add(xml_node source, const std::string& transform, double outline, const char* colors = "") {
        xml_node group = root.append_child("g");
        Set(group, "transform", transform);
        Set(group, "stroke", Outline);
        Set(group, "stroke-width", Text(outline));
        Set(group, "stroke-linejoin", "round");
        Set(group, "stroke-linecap", "round");
        Copy(source, group, Words(colors));
    }

    void Save(const fs::path& file) const {
        fs::create_directories(file.parent_path());
        if (!document.save_file(file.c_str(), "", pugi::format_raw | pugi::format_no_declaration))
            throw std::runtime_error("cannot write " + file.string());
    }

private:
    static void Set(xml_node node, const char* name, const std::string& value) {
        // Appends and doesn't replace, so a name may be set only once on a node.
        node.append_attribute(name) = value.c_str();
    }

    /// "$2" is the second of the colours.
    static std::string Filled(const char* value, const std::vector<std::string>& colors) {
        if (*value != '$') return value;
        // "$2" gives index 1. Only one digit is read, and "$" alone or "$0" wraps around to a huge
        // index, which the next line refuses.
        const auto index = static_cast<size_t>(value[1] - '1');
        if (index >= colors.size()) throw std::runtime_error("a sign lacks the colour " + std::string(value));
        return colors[index];
    }

    // Elements in lower case are SVG and are copied with all they contain; a capital letter calls
    // for a sign of that name. Text and comments have no name and are left out. Copy and AddSign
    // call each other, so signs can be made of signs, but none may contain itself, not even
    // through others.
    void Copy(xml_node from, xml_node to, const std::vector<std::string>& colors) {
        for (xml_node each : from.children()) {
            const std::string name = each.name();
            if (!name.empty() && std::isupper(static_cast<unsigned char>(name[0]))) {
                AddSign(each, to);
            } else if (!name.empty()) {
                xml_node shape = to.append_child(name.c_str());
                for (xml_attribute attribute : each.attributes())
                    Set(shape, attribute.name(), Filled(attribute.value(), colors));
                Copy(each, shape, colors);
            }
        }
    }

    // Puts the content of a sign in place of its use; whatever stands inside the using element is
    // ignored. SVG applies the last transform first: the sign is scaled around its centre (32,
    // 32), then turned around it, then moved. With a scale of 0.5 and "10 0" for the place, its
    // corner (0, 0) goes to (16, 16) and then to (26, 16).
    void AddSign(xml_node use, xml_node to) {
        const xml_node sign = signs.child(use.name());
        if (!sign) throw std::runtime_error(std::string("there is no sign ") + use.name());
        std::string transform;
        if (xml_attribute at = use.attribute("at")) transform += std::string("translate(") + at.value() + ") ";
        if (xml_attribute turn = use.attribute("turn")) transform += std::string("rotate(") + turn.value() + " 32 32) ";
        if (xml_attribute scale = use.attribute("scale"))
            transform += std::string("translate(32 32) scale(") + scale.value() + ") translate(-32 -32)";
        if (!transform.empty()) {
            // Only the local handle moves on to the new group; the caller goes on adding to its
            // own node.
            to = to.append_child("g");
            Set(to, "transform", transform);
        }
        // Colours given at the use replace the whole list of the sign, not single entries: who
        // gives one colour to a sign that needs "$2" gets an error. Colours of the surrounding
        // sign are not passed on.
        const xml_attribute own = use.attribute("colors");
        Copy(sign, to, Words((own ? own : sign.attribute("colors")).value()));
    }

    // Handles into documents: the signs belong to the one in main, which must outlive the drawing,
    // and the root to the one below.
    xml_node signs, root;
    pugi::xml_document document;
};

static void DrawTile(xml_node signs, xml_node colors, xml_node source, const fs::path& file) {
    Drawing icon(signs, colors, Tile);
    icon.Add(source, "translate(8 8)", 3);
    icon.Save(file);
}

/// Rounds the corners of a head off; a corner of half its size makes a disc.
static void CutHead(const fs::path& head, float corner, const fs::path& file) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    const Surface read(IMG_Load(head.c_str()), SDL_FreeSurface);
    if (!read) throw std::runtime_error(IMG_GetError());
    // In this format the bytes are red, green, blue and alpha on every platform, so the fourth one
    // of a pixel is its alpha.
    const Surface cut(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    // Taken from the width but used for both directions, so a head has to be square.
    const float half = static_cast<float>(cut->w) / 2;
    for (int y = 0; y < cut->h; ++y) {
        auto* row = static_cast<Uint8*>(cut->pixels) + static_cast<ptrdiff_t>(y) * cut->pitch;
        for (int x = 0; x < cut->w; ++x) {
            // How far the middle of a pixel reaches into the zone of a corner, 0 along the
            // straight part of a side. With a width of 160 and a corner of 19, pixel 0 gives 79.5
            // - 80 + 19 = 18.5, and pixel 80 gives 0.
            const auto beyond = [&](int at) {
                return std::max(std::abs(static_cast<float>(at) + 0.5f - half) - half + corner, 0.0f);
            };
            // The half makes the edge soft over one pixel: exactly on the arc the result is 0.5,
            // hence an alpha of 127. In the example, pixel (0, 0) gets 19 - 26.2 + 0.5, which is
            // below 0 and clear, while (0, 80) gets 1 and stays solid.
            const float inside = corner - std::hypot(beyond(x), beyond(y)) + 0.5f;
            row[x * 4 + 3] = static_cast<Uint8>(std::clamp(inside, 0.0f, 1.0f) * 255);
        }
    }
    if (IMG_SavePNG(cut.get(), file.c_str()) != 0) throw std::runtime_error(IMG_GetError());
}

// Everything is named by the number: champion 7 has Portrait/7.jpg, CircleIcon/cb_07.png,
// Sprites/107.png and skills from SkillIcon/70.svg on.
static void DrawChampion(xml_node signs, xml_node champion, const fs::path& head, const fs::path& folder) {
    const int number = champion.attribute("number").as_int();
    const fs::path portrait = folder / "Portrait" / (Text(number) + ".jpg"),
                   disc = folder / "CircleIcon" / ((number < 10 ? "cb_0" : "cb_") + Text(number) + ".png"),
                   player = folder / "Sprites" / (Text(100 + number) + ".png");
    // Each path is a copy, so the new extension doesn't touch the names used below. The folders
    // are made here because neither copy_file nor CutHead makes them.
    for (fs::path file : {portrait, disc, player}) {
        fs::create_directories(file.parent_path());
        fs::remove(file.replace_extension("svg"));  // from earlier builds; the game would take it first
    }
    if (fs::exists(head)) {  // a new champion's is taken by the game that is being built
        fs::copy_file(head, portrait, fs::copy_options::overwrite_existing);
        // A disc if the head is 160 pixels wide, since 80 is then half its size.
        CutHead(head, 80, disc);
        CutHead(head, 19, player);
    }
    // Ten numbers for each champion: an eleventh skill of champion 7 would take 80, the first one
    // of champion 8.
    int skill = number * 10;
    for (xml_node source : champion.children("Skill"))
        DrawTile(signs, champion, source, folder / "SkillIcon" / (Text(skill++) + ".svg"));
}

/// Items lie on frames of their own. Equipment has one drawing for all its grades, each in the colours of its material.
static void DrawItems(xml_node signs, xml_node items, const fs::path& folder) {
    const auto draw = [&](xml_node source, int code, const char* colors) {
        Drawing icon(signs, {}, Bare);
        icon.Add(source, "translate(4 4)", 3, colors);
        icon.Save(folder / "ItemIcon" / (Text(code) + ".svg"));
    };
    for (xml_node icon : items.children("Icon"))
        draw(icon, icon.attribute("code").as_int(), icon.attribute("colors").value());
    // Every piece is drawn once for each grade, and the two codes are added: piece 2000 and grade
    // 3 make 2003.svg. The sums have to differ, or one drawing overwrites another.
    for (xml_node piece : items.children("Piece"))
        for (xml_node grade : items.children("Grade"))
            draw(piece, piece.attribute("code").as_int() + grade.attribute("code").as_int(),
                 grade.attribute("colors").value());
}

// One source may hold a champion, items and players together. What it lacks is an empty node
// without children, so the loops for it do nothing.
static void DrawFile(xml_node signs, const fs::path& source, const fs::path& folder) {
    pugi::xml_document file;
    if (const auto result = file.load_file(source.c_str()); !result) throw std::runtime_error(result.description());
    // The head lies beside the source under the same name: Agni.xml goes with Agni.jpg.
    if (const xml_node champion = file.child("Champion"))
        DrawChampion(signs, champion, fs::path(source).replace_extension("jpg"), folder);
    DrawItems(signs, file.child("Items"), folder);
    // The icon is passed twice, since it holds the shapes and also the light and dark colours of
    // its tile.
    for (xml_node icon : file.child("Players").children("Icon"))
        DrawTile(signs, icon, icon, folder / "Sprites" / (std::string(icon.attribute("name").value()) + ".svg"));
}

int main(int count, char** arguments) {
    if (count != 3) return 2;
    const fs::path sources = arguments[1];
    pugi::xml_document signs;
    signs.load_file((sources / "Signs.xml").c_str());
    // The folder is read in no particular order, which is why the signs are loaded before. The
    // first source that fails ends the run with 1; drawings made until then stay.
    for (const auto& entry : fs::directory_iterator(sources)) {
        if (entry.path().extension() != ".xml") continue;
        try {
            DrawFile(signs.child("Signs"), entry.path(), arguments[2]);
        } catch (const std::exception& error) {
            std::cerr << entry.path().string() << ": " << error.what() << "\n";
            return 1;
        }
    }
}
