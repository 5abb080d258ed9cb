/*
 * Paints one frame into an offscreen target, reads its pixels back and saves them as a picture.
 * Shot checks the size and the painter first; then FillAt collects the frame and PaintOffscreen
 * renders it. Shot copies the rows into an SDL surface, which SDL_image encodes. A failed save is
 * logged and gives false.
 */
#include "engine/draw/Shot.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_image.h>

#include <memory>

#include "engine/base/Log.h"
#include "engine/draw/Frame.h"
#include "engine/draw/GlContext.h"
#include "engine/draw/GlPainter.h"
#include "engine/draw/Offscreen.h"
#include "engine/interface/Lists.h"
#include "engine/scene/App.h"

namespace engine {

/// Into memory of the graphics card, read back once.
static std::vector<uint32_t> PaintOffscreen(GlPainter& painter, const Frame& frame) {
    const Offscreen place(frame.width, frame.height);
    painter.Paint(frame, place.Target());
    std::vector<uint32_t> pixels(static_cast<size_t>(frame.width) * static_cast<size_t>(frame.height));
    // glReadPixels takes from whichever framebuffer is bound, so the target is bound here
    // explicitly.
    glBindFramebuffer(GL_FRAMEBUFFER, place.Target());
    glReadPixels(0, 0, frame.width, frame.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

/// Interfaces fit themselves to the screen, so it has the picture's size for that moment.
static void FillAt(Frame& frame, int width, int height) {
    App* app = App::Current();
    // Without an app both sizes are equal, so `other` stays false and `fit` never touches the null
    // pointer.
    int before[] = {app ? app->Width() : width, app ? app->Height() : height};
    bool other = before[0] != width || before[1] != height;
    auto fit = [app](int newWidth, int newHeight) {
        app->SetSize(newWidth, newHeight);
        LayOutInterface();
    };
    if (other) fit(width, height);
    frame.Fill(width, height);
    if (other) fit(before[0], before[1]);
}

bool Shot(const std::string& file, int width, int height) {
    GlPainter* painter = width > 0 && height > 0 ? Painter() : nullptr;
    if (!painter) return false;
    Frame frame;
    FillAt(frame, width, height);
    std::vector<uint32_t> pixels = PaintOffscreen(*painter, frame);
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(
        SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24), SDL_FreeSurface);
    if (!picture) return false;
    for (int row = 0; row < height; ++row) {  // opacity means nothing on a screen
        // A surface's rows may be padded, so each starts by the pitch and not by three bytes times
        // the width.
        auto* to = static_cast<uint8_t*>(picture->pixels) + row * picture->pitch;
        // OpenGL's rows begin at the bottom and the surface's at the top: with a height of 720,
        // row 0 takes row 719.
        const uint32_t* from = &pixels[static_cast<size_t>(height - 1 - row) * static_cast<size_t>(width)];
        for (int x = 0; x < width; ++x)
            for (int shift : {0, 8, 16})
                *to++ = static_cast<uint8_t>(from[x] >> shift);
    }
    constexpr int quality = 90;
    const bool isJpg = file.ends_with(".jpg");
    const int result =
        isJpg ? IMG_SaveJPG(picture.get(), file.c_str(), quality) : IMG_SavePNG(picture.get(), file.c_str());
    if (result == 0) return true;
    Log::Error("The picture {0} cannot be written: {1}", file, IMG_GetError());
    return false;
}

}  // namespace engine
