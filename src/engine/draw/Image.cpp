/*
 * Reads SVG, PNG and JPG pictures into pixels, and tells their size, from the file's head where it
 * can. Bytes come from Resources; SvgSize decides whether they are a drawing, which is rendered at
 * the wanted scale, or a picture, which is decoded and then halved. Both ways meet in FromSurface,
 * which gives rows from bottom to top with red in the lowest byte and opacity in the highest. The
 * pixel steps rely on that layout.
 */
#include "engine/draw/Image.h"

#include <SDL_image.h>

#include <cmath>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"

namespace engine {

namespace {

std::optional<std::string> ReadFile(std::string_view path) {
    return Resources::Bytes(path, {"svg", "png", "jpg"});
}

/// Where the value of an attribute lies in an element, without its quotes; false when it isn't there.
bool FindAttribute(std::string_view element, std::string_view name, size_t& from, size_t& length) {
    // A name counts only after white space, so "width" isn't found inside "stroke-width", and only
    // with = and a quote right behind it. In ' width="24"' the name is at 1, the value from 8 to
    // 10. Whichever quote opens the value must close it. The results hold only when true is
    // returned.
    for (size_t at = element.find(name); at != element.npos; at = element.find(name, at + 1)) {
        from = at + name.size() + 2;
        if (at == 0 || !isspace(static_cast<unsigned char>(element[at - 1]))) continue;
        if (from > element.size() || element[from - 2] != '=') continue;
        const size_t end = element.find(element[from - 1], from);
        length = end - from;
        return end != element.npos;
    }
    return false;
}

std::string_view SvgAttribute(std::string_view svg, std::string_view name) {
    const size_t begin = svg.find("<svg");
    if (begin == svg.npos) return {};
    const std::string_view element = svg.substr(begin, svg.find('>', begin) - begin);
    size_t from = 0, length = 0;
    return FindAttribute(element, name, from, length) ? element.substr(from, length) : std::string_view();
}

// Nothing means that the file isn't an SVG; a size of 0 means that it is one without a usable
// size, which ReadImage reports as an error. Units are cut off, so "24px" is 24. If width or
// height isn't above 0, both come from the viewBox: "0 0 32 16" gives 32 by 16.
std::optional<Vector2> SvgSize(std::string_view file) {
    if (Trim(file.substr(0, 100)).substr(0, 1) != "<") return {};  // PNG and JPG begin otherwise
    const auto number = [](std::string_view text) {
        return FloatOr(text.substr(0, text.find_first_not_of("0123456789.")));
    };
    Vector2 size{number(SvgAttribute(file, "width")), number(SvgAttribute(file, "height"))};
    if (size.x <= 0 || size.y <= 0) {
        const std::vector<std::string> box = Split(Replace(SvgAttribute(file, "viewBox"), ",", " "), ' ');
        if (box.size() == 4) size = {FloatOr(box[2]), FloatOr(box[3])};
    }
    return Vector2{std::round(size.x), std::round(size.y)};
}

/// The library takes the plain numbers of gradients for pixels; as shares of the shape they have to be percentages.
std::string WithPercentages(std::string svg) {
    for (const std::string_view tag : {"<linearGradient", "<radialGradient"})
        for (size_t begin = svg.find(tag); begin != svg.npos; begin = svg.find(tag, begin + 1)) {
            // Works on a copy of the tag and puts it back at the same place, so begin stays right
            // for the next search although the text grows.
            std::string element = svg.substr(begin, svg.find('>', begin) - begin);
            const size_t before = element.size();
            // These gradients are given in the drawing's own units, not as shares.
            if (element.find("userSpaceOnUse") != element.npos) continue;
            for (const std::string_view name : {"x1", "y1", "x2", "y2", "cx", "cy", "r", "fx", "fy"}) {
                // Searched anew for each name, because an earlier replacement shifts what follows
                // it. "0.25" becomes "25%".
                size_t from = 0, length = 0;
                if (!FindAttribute(element, name, from, length)) continue;
                const std::string share = element.substr(from, length);
                if (!share.ends_with('%')) element.replace(from, length, ToText(FloatOr(share) * 100) + "%");
            }
            svg.replace(begin, before, element);
        }
    return svg;
}

/// Gives transparent pixels beside visible ones their colour, or smoothing would draw a dark rim.
void SpreadColors(Image& image) {
    // Neighbours are read from an unchanged copy; otherwise colours just filled in could be taken
    // up again and smear across the picture.
    const std::vector<uint32_t> from = image.pixels;
    const auto at = [&](int x, int y) { return from[static_cast<size_t>(y * image.width + x)]; };
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            if (at(x, y) >> 24) continue;
            uint32_t r = 0, g = 0, b = 0, count = 0;
            for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, image.height - 1); ++ny)
                for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, image.width - 1); ++nx) {
                    const uint32_t near = at(nx, ny);
                    if (near >> 24) r += near & 255, g += near >> 8 & 255, b += near >> 16 & 255, ++count;
                }
            // Opacity stays 0, so the pixel remains unseen. Without visible neighbours there is
            // nothing to divide by, and it is left alone.
            if (count)
                image.pixels[static_cast<size_t>(y * image.width + x)] = r / count | g / count << 8 | b / count << 16;
        }
}

/// Half the size, each pixel the mean of four, weighed by opacity.
Image Halve(const Image& image) {
    Image half{std::max(image.width / 2, 1), std::max(image.height / 2, 1), {}};
    half.pixels.resize(static_cast<size_t>(half.width) * half.height);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            uint32_t sum[3] = {}, cover = 0;
            for (int i = 0; i < 4; ++i) {
                // The limits matter for pictures one pixel wide or high, where the only column or
                // row is read twice.
                const int fromX = std::min(x * 2 + i % 2, image.width - 1),
                          fromY = std::min(y * 2 + i / 2, image.height - 1);
                const uint32_t pixel = image.pixels[static_cast<size_t>(fromY * image.width + fromX)], a = pixel >> 24;
                for (int c = 0; c < 3; ++c)
                    sum[c] += (pixel >> 8 * c & 255) * a;
                cover += a;
            }
            // One opaque red pixel among three clear ones gives opacity 255 / 4 = 63 but still the
            // full red of 255, as colour is divided by the summed opacity and not by four.
            uint32_t pixel = cover / 4 << 24;
            for (int c = 0; cover && c < 3; ++c)
                pixel |= sum[c] / cover << 8 * c;
            half.pixels[static_cast<size_t>(y * half.width + x)] = pixel;
        }
    return half;
}

// Takes over the surface and frees it. Null, from a failed load, gives an empty image.
Image FromSurface(SDL_Surface* surface) {
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> source(surface, SDL_FreeSurface);
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> plain(
        surface ? SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!plain) return {};
    Image image{plain->w, plain->h, std::vector<uint32_t>(static_cast<size_t>(plain->w) * plain->h)};
    // Copied row by row since the surface may pad its rows. The top row goes last: with a height
    // of 3, row 0 lands in row 2.
    for (int y = 0; y < image.height; ++y)
        std::copy_n(reinterpret_cast<const uint32_t*>(static_cast<const char*>(plain->pixels) + y * plain->pitch),
                    image.width, image.pixels.begin() + static_cast<long>(image.height - 1 - y) * image.width);
    return image;
}

}  // namespace

// Scale must be above 0, as doubling has to lift it past 0.5 to end the halving. A drawing gets
// the exact size; other pictures are only halved, never enlarged, and stay at least as large as
// asked: 0.25 halves twice, 0.3 once.
Image ReadImage(std::string_view path, float scale) {
    const std::optional<std::string> file = ReadFile(path);
    if (!file) return {};
    const std::optional<Vector2> drawing = SvgSize(*file);
    Image image;
    if (file->empty() || (drawing && (drawing->x <= 0 || drawing->y <= 0))) {
        // SDL hasn't failed here, so the message below would otherwise carry an old reason or
        // none.
        SDL_SetError("it is empty");
    } else if (drawing) {
        // Has to live until the stream is closed, which reads this memory without copying it.
        const std::string svg = WithPercentages(*file);
        SDL_RWops* stream = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
        image = FromSurface(IMG_LoadSizedSVG_RW(stream, std::max(RoundToInt(drawing->x * scale), 1),
                                                std::max(RoundToInt(drawing->y * scale), 1)));
        // The SVG loader leaves the stream open, while IMG_Load_RW below closes its own because of
        // the 1.
        SDL_RWclose(stream);
    } else {
        image = FromSurface(IMG_Load_RW(SDL_RWFromConstMem(file->data(), static_cast<int>(file->size())), 1));
        for (; image && scale <= 0.5f; scale *= 2)
            image = Halve(image);
    }
    if (!image) Log::Error("The picture {0} can't be read: {1}", path, SDL_GetError());
    const bool isOpaque = file->starts_with("\xFF\xD8");  // a JPG
    // Comes after the halving, which turns fully clear pixels black. A JPG has no opacity, so the
    // work is spared.
    if (!isOpaque) SpreadColors(image);
    return image;
}

/// The size that a JPG tells before its picture; 0,0 when it doesn't.
static Vector2 JpgSize(std::string_view file) {
    const auto number = [file](size_t at) {
        return static_cast<size_t>(static_cast<uint8_t>(file[at])) << 8 | static_cast<uint8_t>(file[at + 1]);
    };
    if (file.size() < 4 || number(0) != 0xFFD8) return {};
    // Walks from part to part: two bytes of marker, then a length that counts itself but not the
    // marker. A part at 2 with length 16 leads to 20. The check for nine bytes covers the furthest
    // read, at + 8.
    for (size_t at = 2; at + 9 <= file.size() && number(at) >= 0xFFC0; at += 2 + number(at + 2)) {
        const size_t part = number(at);
        // These three markers lie in the same range but don't start a frame, so they hold no size.
        const bool isFrame = part <= 0xFFCF && part != 0xFFC4 && part != 0xFFC8 && part != 0xFFCC;
        if (isFrame) return {static_cast<float>(number(at + 7)), static_cast<float>(number(at + 5))};
    }
    return {};
}

Vector2 ImageSize(std::string_view path) {
    const std::optional<std::string> file = ReadFile(path);
    if (!file) return {};
    if (const auto size = SvgSize(*file)) return *size;
    const auto byte = [&](size_t at) { return static_cast<float>(static_cast<uint8_t>((*file)[at])); };
    // PNG keeps width in bytes 16 to 19 and height in 20 to 23, highest first. The lower two of
    // each are read, enough up to 65535: 2 and 128 make 640.
    if (file->size() > 24 && file->compare(1, 3, "PNG") == 0)
        return {byte(18) * 256 + byte(19), byte(22) * 256 + byte(23)};
    if (const Vector2 size = JpgSize(*file); size.x > 0) return size;
    // The slow way, decoding everything, is left for files whose head gave no size.
    const Image image = ReadImage(path);
    return {static_cast<float>(image.width), static_cast<float>(image.height)};
}

}  // namespace engine
