/*
 * Keeps pictures in memory and notes which parts of them the graphics card still lacks. Load
 * shares one picture among all who ask for the same path, for as long as somebody holds it; Make
 * starts an empty one. Whoever writes to the pixels afterwards, be it through Fill, must call Send
 * or SendPart for the change to count.
 */
#include "engine/draw/Texture.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/draw/Image.h"
#include "engine/scene/App.h"

namespace engine {

Identity::Identity() {
    static uint64_t last = 0;
    value = ++last;
    life = std::make_shared<uint64_t>(value);
}

static Single<std::unordered_map<std::string, std::weak_ptr<Texture>>> loaded;

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
    // Upper and lower case make no difference. A path that couldn't be read leaves an empty entry,
    // so the next call tries again.
    auto& known = (*loaded)[Lower(path)];
    if (auto texture = known.lock()) return texture;
    if (App::Unseen()) return Make(0, 0);
    Image image = ReadImage(path);
    if (!image) return nullptr;
    auto texture = Make(0, 0);
    texture->width = image.width;
    texture->height = image.height;
    texture->pixels = std::move(image.pixels);
    texture->name = path;
    texture->levels = true;
    // Make has already noted a part of size zero; this one swallows it, so a single entry remains.
    texture->Send();
    known = texture;
    return texture;
}

std::shared_ptr<Texture> Texture::Make(int width, int height) {
    auto texture = std::make_shared<Texture>();
    texture->width = std::max(width, 0);
    texture->height = std::max(height, 0);
    texture->pixels.resize(static_cast<size_t>(texture->width) * static_cast<size_t>(texture->height));
    texture->Send();
    return texture;
}

static int64_t Area(const Texture::Part& part) {
    return int64_t{part.width} * part.height;
}

static Texture::Part Around(const Texture::Part& a, const Texture::Part& b) {
    const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

/// Neighbours go together, but not with all that lies between distant ones.
void Texture::SendPart(const Part& part) {
    constexpr size_t most = 64;        // calls cost time too
    constexpr int64_t between = 4096;  // pixels, likewise
    ++version;
    for (Part& each : toSend) {
        const Part both = Around(each, part);
        // Parts of 10x10 pixels at x 0 and x 100 need 110x10 = 1100 together, less than 200 +
        // 4096, and become one. With 64 entries the first takes in whatever comes, so the list
        // stops growing.
        if (Area(both) > Area(each) + Area(part) + between && toSend.size() < most) continue;
        each = both;
        return;
    }
    toSend.push_back(part);
}

void Texture::Fill(Color color) {
    std::fill(pixels.begin(), pixels.end(), ToRgba(color));
}

}  // namespace engine
