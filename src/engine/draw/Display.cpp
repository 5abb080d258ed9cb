/*
 * Opens the window with its OpenGL ES context, feeds what SDL reports into Input and puts frames
 * on the screen. Open comes first and builds the shared `open` state, which the helpers use
 * unchecked; the public methods other than Open do nothing without it. PollEvents hands each event
 * to Take, which sorts it to the helpers for mouse and gamepad or straight to Input. DrawFrame
 * fills a Frame, lets the window's painter paint it and lowers or raises sharpness by the time
 * that took. Positions are turned here from SDL's top left origin to the engine's bottom left, in
 * pixels of the drawing.
 */
#include "engine/draw/Display.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Frame.h"
#include "engine/draw/GlContext.h"
#include "engine/draw/GlPainter.h"
#include "engine/draw/Sharpness.h"
#include "engine/interface/InputField.h"
#include "engine/scene/App.h"
#include "engine/system/Input.h"

namespace engine {
namespace {

struct OpenWindow {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_GameController* gamepad = nullptr;
    bool isReleaseLost = false;  // of the mouse, to another window
    Frame frame;
    Sharpness sharpness;
};
// Null while there is no window.
std::unique_ptr<OpenWindow> open;

struct KeyPair {
    SDL_Keycode from;
    Key to;
};
constexpr KeyPair Keys[] = {
    {SDLK_ESCAPE, Key::Escape},       {SDLK_AC_BACK, Key::Escape},      {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},      {SDLK_SPACE, Key::Space},         {SDLK_TAB, Key::Tab},
    {SDLK_BACKQUOTE, Key::BackQuote}, {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete},
    {SDLK_LEFT, Key::Left},           {SDLK_RIGHT, Key::Right},         {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},           {SDLK_HOME, Key::Home},           {SDLK_END, Key::End},
    {SDLK_LSHIFT, Key::Shift},        {SDLK_RSHIFT, Key::Shift},        {SDLK_LCTRL, Key::Control},
    {SDLK_RCTRL, Key::Control},
};

// Letters, digits and function keys are counted off from the first of their range, so the values
// of Key must run on in the same order as SDL's: SDLK_c is 2 after SDLK_a and becomes the second
// after Key::A. Key::Count stands for a key that is not used.
Key KeyOf(SDL_Keycode code) {
    auto within = [code](SDL_Keycode first, SDL_Keycode last) { return code >= first && code <= last; };
    auto shifted = [code](Key to, SDL_Keycode first) { return static_cast<Key>(static_cast<int>(to) + code - first); };
    if (within(SDLK_a, SDLK_z)) return shifted(Key::A, SDLK_a);
    if (within(SDLK_0, SDLK_9)) return shifted(Key::Num0, SDLK_0);
    if (within(SDLK_F1, SDLK_F12)) return shifted(Key::F1, SDLK_F1);
    for (const KeyPair& pair : Keys)
        if (pair.from == code) return pair.to;
    return Key::Count;
}

void TellSize() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(open->window, &width, &height);
    // An empty size is not passed on; the app keeps its last one, and the cameras divide by the
    // height.
    if (App* app = App::Current(); app && width > 0 && height > 0) app->SetSize(width, height);
}

// Takes shares of the window from 0 to 1, as SDL gives them for touches. In a drawing 800 high, y
// 0.25 becomes 600.
Vector2 FromShare(float x, float y) {  // SDL counts from the top left
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(open->window, &width, &height);
    return {x * static_cast<float>(width), (1 - y) * static_cast<float>(height)};
}

Vector2 FromWindow(int x, int y) {  // a window may count in larger units than pixels
    int width = 1, height = 1;
    SDL_GetWindowSize(open->window, &width, &height);
    // One is added to y for the lower edge of the row, so the lowest row comes out at 0: in a
    // window of 600 units, 599 gives share 1 and height 0. The row at the top stays just below the
    // upper edge.
    return FromShare(static_cast<float>(x) / static_cast<float>(std::max(width, 1)),
                     (static_cast<float>(y) + 1) / static_cast<float>(std::max(height, 1)));
}

void TakeMouse(const SDL_Event& event) {
    if (event.type == SDL_MOUSEWHEEL) {
        float turned = event.wheel.preciseY;
        // A flipped wheel, as with natural scrolling, reports the opposite sign; it is turned back
        // so that a direction means the same everywhere.
        Input::FeedWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -turned : turned);
        return;
    }
    if (event.type == SDL_MOUSEMOTION) {
        // SDL also reports touches as a mouse. These are dropped here and below, since fingers
        // come in as events of their own and would count twice.
        if (event.motion.which != SDL_TOUCH_MOUSEID) Input::FeedMouseMove(FromWindow(event.motion.x, event.motion.y));
        return;
    }
    if (event.button.which == SDL_TOUCH_MOUSEID) return;
    // Left is 0, right is 1, and any other button counts as 2.
    int button = event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
    // The position goes first, so that the press or release happens where the pointer is now.
    Input::FeedMouseMove(FromWindow(event.button.x, event.button.y));
    Input::FeedMouseButton(button, event.type == SDL_MOUSEBUTTONDOWN);
}

/// SDL hears of no release in another window, and takes the next press for the same one.
void FindPress() {
    const auto isLeft = [](Uint32 buttons) { return (buttons & SDL_BUTTON_LMASK) != 0; };
    if (!isLeft(SDL_GetMouseState(nullptr, nullptr))) return void(open->isReleaseLost = false);
    const bool isHeld = isLeft(SDL_GetGlobalMouseState(nullptr, nullptr));
    if (!isHeld && !SDL_GetKeyboardFocus()) open->isReleaseLost = true;
    if (isHeld && SDL_GetMouseFocus() && std::exchange(open->isReleaseLost, false)) Input::FeedMouseButton(0, true);
}

void TakeGamepad(const SDL_Event& event) {
    // The first gamepad is used; others are left alone while it is open.
    if (event.type == SDL_CONTROLLERDEVICEADDED && !open->gamepad)
        open->gamepad = SDL_GameControllerOpen(event.cdevice.which);
    if (!open->gamepad) return;
    // The event may be about another gamepad, so ours is asked whether it is still there.
    if (event.type == SDL_CONTROLLERDEVICEREMOVED && !SDL_GameControllerGetAttached(open->gamepad)) {
        SDL_GameControllerClose(open->gamepad);
        open->gamepad = nullptr;
        // Otherwise the last position of the stick would stay in force with nobody holding it.
        return Input::FeedGamepad(0, 0);
    }
    auto axis = [](SDL_GameControllerAxis which) {
        float value = static_cast<float>(SDL_GameControllerGetAxis(open->gamepad, which)) / 32767;
        return value > -0.2f && value < 0.2f ? 0 : value;  // sticks rarely come back to the middle
    };
    // SDL counts the stick's y downwards. Both axes are read afresh, whichever of them the event
    // was about.
    Input::FeedGamepad(axis(SDL_CONTROLLER_AXIS_LEFTX), -axis(SDL_CONTROLLER_AXIS_LEFTY));
}

void Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            if (App* app = App::Current()) app->Quit();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::FeedMouseLost();
            // For any window event, which covers resizing as well as a move to a screen with
            // another pixel density.
            TellSize();
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // Keys without a counterpart are dropped.
            if (Key key = KeyOf(event.key.keysym.sym); key != Key::Count)
                Input::FeedKey(key, event.type == SDL_KEYDOWN);
            break;
        case SDL_TEXTINPUT:
            Input::FeedText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            Input::FeedComposing(event.edit.text);
            break;
        case SDL_TEXTEDITING_EXT:
            // The long form comes in memory that belongs to the receiver. It is freed only after
            // Input has been given the text.
            Input::FeedComposing(event.editExt.text ? event.editExt.text : "");
            SDL_free(event.editExt.text);
            break;
        case SDL_FINGERDOWN:
            Input::FeedTouchDown(event.tfinger.fingerId, FromShare(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERMOTION:
            Input::FeedTouchMove(event.tfinger.fingerId, FromShare(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERUP:
            Input::FeedTouchUp(event.tfinger.fingerId);
            break;
        case SDL_MOUSEWHEEL:
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            TakeMouse(event);
            break;
        case SDL_CONTROLLERDEVICEADDED:
        case SDL_CONTROLLERDEVICEREMOVED:
        case SDL_CONTROLLERAXISMOTION:
            TakeGamepad(event);
            break;
        default:
            break;
    }
}

}  // namespace

/// SDL makes do with pictures that nobody sees; that is only right for whoever asks for it by SDL_VIDEODRIVER.
static bool HasScreen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    // No driver means that the video part was not started.
    if (!driver) return false;
    std::string_view name = driver;
    return SDL_getenv("SDL_VIDEODRIVER") || (name != "offscreen" && name != "dummy" && name != "evdev");
}

// The order matters: hints before SDL starts, attributes before the window is made, the context
// before the painter. On failure whatever was begun is undone, and the answer is false.
bool Display::Open(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    // Longer compositions then arrive whole as SDL_TEXTEDITING_EXT, which Take handles beside the
    // short form.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    constexpr Uint32 parts = SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER;
    bool began = SDL_InitSubSystem(parts) == 0;
    if (!began || !HasScreen()) {
        Log::Error("There is no screen to play on. {0}", began ? "" : SDL_GetError());
        // Only a start that succeeded has to be balanced.
        if (began) SDL_QuitSubSystem(parts);
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    open = std::make_unique<OpenWindow>();
    open->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                    SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (open->window) open->context = SDL_GL_CreateContext(open->window);
    // Also reached when there is no window. The message is fetched before Close, whose own SDL
    // calls could replace it.
    if (!open->context) {
        Log::Error("There is no window with OpenGL ES 3.0: {0}", SDL_GetError());
        Close();
        return false;
    }
    SDL_GL_SetSwapInterval(0);  // the frame loop keeps the time
    // SDL may begin with text input switched on; it is to run only while a field takes the
    // keyboard, which PollEvents sees to.
    SDL_StopTextInput();
    SetWindowPainter(std::make_unique<GlPainter>());
    TellSize();
    return true;
}

// Also clears up after an Open that got only halfway, hence the checks. The painter goes first,
// while its context still exists, then the context before its window. A second call does nothing.
void Display::Close() {
    if (!open) return;
    SetWindowPainter(nullptr);
    if (open->gamepad) SDL_GameControllerClose(open->gamepad);
    if (open->context) SDL_GL_DeleteContext(open->context);
    if (open->window) SDL_DestroyWindow(open->window);
    open = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
}

/// The input method shows what it offers beside the field that is typed into.
static void PlaceInputMethod() {
    const InputField* field = InputField::Selected();
    const Camera* camera = Camera::Interface();
    if (!field || !camera) return;
    const Rect area = field->TouchRect();
    // Two opposite corners of the field are taken through its object and the interface camera to
    // pixels on the screen.
    const Vector3 low = camera->ToScreen(field->object->ToWorldPoint({area.x, area.y, 0}));
    const Vector3 high = camera->ToScreen(field->object->ToWorldPoint({area.x + area.width, area.y + area.height, 0}));
    int width = 0, height = 0, pixels = 1;
    SDL_GetWindowSize(open->window, &width, &height);
    SDL_GL_GetDrawableSize(open->window, nullptr, &pixels);
    // From pixels of the drawing to units of the window: 600 units over 1200 pixels give 0.5.
    const float scale = static_cast<float>(height) / static_cast<float>(std::max(pixels, 1));
    // SDL wants the top left corner counted downwards. In that window an upper edge at pixel 300
    // is 150 units up, so the rectangle starts at 450.
    const SDL_Rect place{ToInt(low.x * scale), height - ToInt(high.y * scale), ToInt((high.x - low.x) * scale),
                         ToInt((high.y - low.y) * scale)};
    SDL_SetTextInputRect(&place);
}

void Display::PollEvents() {
    if (!open) return;
    // Compared with SDL's actual state, so that text input is switched only when the wish changes.
    if (Input::KeyboardTaken() != static_cast<bool>(SDL_IsTextInputActive())) {
        if (Input::KeyboardTaken()) {
            // Placed before the start, so that the input method knows where to show itself from
            // the beginning.
            PlaceInputMethod();
            SDL_StartTextInput();
        } else
            SDL_StopTextInput();
    }
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Take(event);
    // After the queue is empty, because SDL's view of the buttons is brought up to date by the
    // events.
    FindPress();
}

void Display::DrawFrame() {
    App* app = App::Current();
    // No window, no app or no painter: the frame is passed over.
    GlPainter* painter = open && app ? Painter() : nullptr;
    if (!painter) return;
    open->frame.Fill(app->Width(), app->Height());
    // Filling the frame is left out of the measurement, as sharpness changes only the work of
    // painting. The swap is included, since a driver may put off drawing until then.
    Uint64 began = SDL_GetPerformanceCounter();
    painter->Paint(open->frame, 0);
    SDL_GL_SwapWindow(open->window);
    const double seconds =
        static_cast<double>(SDL_GetPerformanceCounter() - began) / static_cast<double>(SDL_GetPerformanceFrequency());
    // A smooth game is worth more than smooth edges.
    if (open->sharpness.Took(static_cast<float>(seconds))) painter->SetSharpness(open->sharpness.Level());
}

// Without a window the wish is not remembered, so it has to be made after Open.
void Display::KeepAwake(bool on) {
    if (!open) return;
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

}  // namespace engine
