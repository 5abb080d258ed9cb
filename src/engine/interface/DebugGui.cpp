/*
 * Draws and operates controls in the very call that names them, so no control object outlives the
 * call. `Begin` has to come first in a frame: it clears the drawing, moves the last frame's lists
 * aside and reads the pointer. Each control then takes a rectangle from the innermost place on a
 * stack, compares it with the pointer, paints itself on top of the frame and answers its result.
 * Windows, scroll views and rows push a place and pop it again, so their begin and end calls must
 * pair up. The noted rectangles later tell whether the pointer belongs to these controls.
 */
#include "engine/interface/DebugGui.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Frame.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Widget.h"
#include "engine/scene/App.h"
#include "engine/system/Input.h"

namespace engine::gui {

namespace {

constexpr float Margin = 4, TitleHeight = 24;
constexpr Color Face{0.16f, 0.2f, 0.32f, 0.92f}, Lit{0.25f, 0.33f, 0.52f, 0.95f}, Pressed{0.35f, 0.47f, 0.75f, 1},
    Back{0.05f, 0.07f, 0.12f, 0.85f}, Edge{0.45f, 0.55f, 0.8f, 1};

/// Where controls without a rectangle of their own go: down a column, or along a row.
struct Place {
    Rect area;  // what is outside of it is neither drawn nor touched
    Vector2 next;
    bool row = false;
    float highest = 0;  // of the row
    int scroll = -1;    // the scroll view that it is, when its contents set its size
    float start = 0;    // where that one's contents begin
};

struct State {
    // A stack: the last one is where controls go now, the first one is the whole screen.
    std::vector<Place> places;
    std::vector<Rect> controls, before;  // of this frame and of the one before
    Color text{0.95f, 0.94f, 0.9f, 1};
    int boxFont = 16, buttonFont = 16, labelFont = 16;

    Vector2 pointer;  // pixels from the top left
    bool down = false, held = false, up = false;
    Rect pressed{-1, -1, 0, 0};    // the control that got the press
    std::map<int, Vector2> moved;  // how far windows were dragged
    // What stood in the scroll views without a size of their own, in this frame and in the one before.
    std::vector<float> heights, heightsBefore;
};
Single<State> state;

// Without an app the size falls back to 1280 by 720.
float ScreenHeight() {
    return App::Current() ? static_cast<float>(App::Current()->Height()) : 720;
}
float ScreenWidth() {
    return App::Current() ? static_cast<float>(App::Current()->Width()) : 1280;
}

// A control has no identity but its rectangle, so the comparison is exact: one whose rectangle
// changes while it is held loses the press.
bool Same(const Rect& a, const Rect& b) {
    return a.x == b.x && a.y == b.y && a.width == b.width && a.height == b.height;
}

// Makes the screen's place on first use in a frame. The reference doesn't survive a push or pop on
// the stack.
Place& Here() {
    if (state->places.empty())
        state->places.push_back({{0, 0, ScreenWidth(), ScreenHeight()}, {Margin, Margin}, false, 0});
    return state->places.back();
}

/// Goes back to the area around this one.
void Leave() {
    // The lowest place stays, so one leave too many does no more than nothing.
    if (state->places.size() > 1) state->places.pop_back();
}

/// The next free place of that size.
Rect Take(float width, float height) {
    // In a column at y 4, a control 27.2 high moves the next one to 35.2. In a row only x
    // advances, and the greatest height is kept for `EndRow`.
    Place& place = Here();
    const Rect rect{place.next.x, place.next.y, width, height};
    if (place.row) {
        place.next.x += width + Margin;
        place.highest = std::max(place.highest, height);
    } else {
        place.next.y += height + Margin;
    }
    return rect;
}

// Nothing is cut at the edge here: a control that sticks out by more than a pixel is left out
// whole.
bool InArea(const Rect& rect) {
    const Rect& area = Here().area;
    return rect.x >= area.x - 1 && rect.y >= area.y - 1 && rect.x + rect.width <= area.x + area.width + 1 &&
           rect.y + rect.height <= area.y + area.height + 1;
}

void Paint(const Rect& rect, Color color) {
    // Drawing counts y from the bottom and names the lower edge, hence both the top and the height
    // are subtracted.
    Frame::OnTop().AddBox({}, {rect.x, ScreenHeight() - rect.y - rect.height, rect.width, rect.height}, color);
}

Vector2 Measure(std::string_view text, int font) {
    return LayOutText(text, {.font = static_cast<float>(font), .codes = false, .align = -1}).size;
}

void Write(const Rect& rect, std::string_view text, int font, bool centered) {
    const TextLayout layout = LayOutText(text, {.font = static_cast<float>(font), .codes = false, .align = -1});
    // Centered text too wide for its rectangle begins at the left margin and runs out on the
    // right.
    const float x = centered ? rect.x + std::max((rect.width - layout.size.x) / 2, Margin) : rect.x;
    const float y = rect.y + (rect.height - layout.size.y) / 2;
    Frame::OnTop().AddText(layout, {}, {x, ScreenHeight() - y}, state->text);
}

/// Notes a control that takes the pointer; true when it was pressed and let go over it.
bool Touched(const Rect& rect, Color& face) {
    if (!InArea(rect)) return false;
    state->controls.push_back(rect);
    const bool over = rect.Contains(state->pointer);
    // Where controls overlap, the one called later takes the press over, which matches its being
    // painted on top.
    if (state->down && over) state->pressed = rect;
    const bool mine = Same(state->pressed, rect);
    face = mine && over && state->held ? Pressed : over ? Lit : Face;
    // Both ends count: a press that began elsewhere, or is let go elsewhere, is no click.
    return mine && over && state->up;
}

float AutoWidth(std::string_view text, int font, float width) {
    return width > 0 ? width : Measure(text, font).x + 16;
}
// A font of 16 gives 27.2.
float RowHeight(int font) {
    return static_cast<float>(font) * 1.2f + 8;
}

}  // namespace

void Begin() {
    Frame::OnTop().Clear();
    state->places.clear();
    std::swap(state->before, state->controls);
    state->controls.clear();
    std::swap(state->heightsBefore, state->heights);
    state->heights.clear();
    // `up` still holds the last frame's value here. The press has to outlive the frame of its
    // release, because `Touched` compares with it then, so it is forgotten one frame later and
    // before `up` is read anew.
    if (state->up) state->pressed = {-1, -1, 0, 0};

    const Input::Pressing pointer = Input::Primary();
    state->down = pointer.down;
    state->held = pointer.held;
    state->up = pointer.up;
    state->pointer = {pointer.position.x, ScreenHeight() - pointer.position.y};
}

bool Covers(Vector2 screen) {
    // Asking must not create the state when no control was ever used.
    if (!state.Made()) return false;
    const Vector2 point{screen.x, ScreenHeight() - screen.y};
    return std::any_of(state->controls.begin(), state->controls.end(),
                       [&](const Rect& control) { return control.Contains(point); });
}

bool HasPointer() {
    if (!state.Made()) return false;
    const auto over = [](const Rect& control) { return control.Contains(state->pointer); };
    // A held control keeps the pointer even when it has slid off. Both lists are searched, since
    // this frame's is empty until the controls have been called again.
    return state->pressed.x >= 0 || std::any_of(state->controls.begin(), state->controls.end(), over) ||
           std::any_of(state->before.begin(), state->before.end(), over);
}

void Label(std::string_view text) {
    const Vector2 size = Measure(text, state->labelFont);
    Label(Take(size.x, std::max(size.y, RowHeight(state->labelFont) - 8)), text);
}
void Label(const Rect& place, std::string_view text) {
    if (InArea(place)) Write(place, text, state->labelFont, false);
}

bool Button(std::string_view text, float width) {
    return Button(Take(AutoWidth(text, state->buttonFont, width), RowHeight(state->buttonFont)), text);
}
bool Button(const Rect& place, std::string_view text) {
    Color face = Face;
    const bool clicked = Touched(place, face);
    // `Touched` comes first as it picks the face, but it is false both for untouched and for out
    // of the area; only the latter skips the painting.
    if (!InArea(place)) return false;
    Paint(place, face);
    Write(place, text, state->buttonFont, true);
    return clicked;
}

bool Toggle(bool on, std::string_view text) {
    const float height = RowHeight(state->buttonFont);
    return Toggle(Take(Measure(text, state->buttonFont).x + height + 8, height), on, text);
}
bool Toggle(const Rect& place, bool on, std::string_view text) {
    Color face = Face;
    // Flipped before painting, so the mark shows the new state at once. The caller has to keep the
    // answer and pass it next time.
    if (Touched(place, face)) on = !on;
    if (!InArea(place)) return on;
    // A row 27.2 high gets a box of 18, starting 3 from the left and 4.6 from the top.
    const float box = std::min(place.height, 24.0f) - 6;
    const Rect mark{place.x + 3, place.y + (place.height - box) / 2, box, box};
    Paint(mark, face);
    if (on) Paint({mark.x + 4, mark.y + 4, box - 8, box - 8}, Edge);
    Write({mark.x + box + 6, place.y, place.width - box, place.height}, text, state->buttonFont, false);
    return on;
}

float Slider(float value, float low, float high, float width) {
    return Slider(Take(width > 0 ? width : 160, RowHeight(state->buttonFont)), value, low, high);
}
float Slider(const Rect& place, float value, float low, float high) {
    Color face = Face;
    Touched(place, face);
    if (!InArea(place)) return value;
    constexpr float knob = 12;
    const float way = std::max(place.width - knob, 1.0f);
    // The press alone decides, so the value follows the pointer even outside the rectangle. At
    // width 160 the knob has 148 to go, and a pointer 80 from the left gives (80 - 6) / 148 = 0.5.
    if (state->held && Same(state->pressed, place))
        value = low + (high - low) * Clamp01((state->pointer.x - place.x - knob / 2) / way);
    // An empty range would divide by zero; its knob stays at the left.
    const float share = high != low ? Clamp01((value - low) / (high - low)) : 0;
    Paint({place.x, place.y + place.height / 2 - 3, place.width, 6}, Back);
    Paint({place.x + way * share, place.y + 3, knob, place.height - 6}, face == Face ? Edge : face);
    return value;
}

void Box(const Rect& place, std::string_view title) {
    if (!InArea(place)) return;
    Paint(place, Back);
    if (!title.empty()) Write({place.x, place.y, place.width, TitleHeight}, title, state->boxFont, true);
}

Rect Window(int id, const Rect& place, std::string_view title, const std::function<void()>& content) {
    // The title moves the window; whoever keeps what comes back finds it there in the next frame.
    const Rect bar{place.x, place.y, place.width, TitleHeight};
    Color face = Face;
    // Tested before the window's own place is pushed, so the title is judged by the area around
    // the window.
    Touched(bar, face);
    Box(place, "");
    Paint(bar, face);
    Write(bar, title, state->boxFont, true);

    Rect next = place;
    const bool drags = state->held && Same(state->pressed, bar);
    Vector2& grip = state->moved[id];
    // The pointer's distance from the corner when pressed: a window at 100 gripped at 110 keeps
    // 10, and with the pointer at 130 it goes to 120.
    if (drags && state->down) grip = state->pointer - Vector2{place.x, place.y};
    if (drags && !state->down) {
        next.x = state->pointer.x - grip.x;
        next.y = state->pointer.y - grip.y;
        // The press moves along with the title; otherwise its rectangle wouldn't match in the next
        // frame and the drag would end.
        state->pressed = {next.x, next.y, bar.width, bar.height};
    }
    Here();
    const Rect inside{place.x, place.y + TitleHeight, place.width, place.height - TitleHeight};
    state->places.push_back({inside, {inside.x + Margin, inside.y + Margin}, false, 0});
    content();
    Leave();
    state->controls.push_back(place);  // touches don't fall through its ground
    return next;
}

Vector2 BeginScroll(Vector2 position, float width, float height) {
    const Rect view = Take(width, height);
    // Views are known by their order of calls, so a view finds its last height only if the order
    // stays the same from frame to frame.
    const size_t number = state->heights.size();
    state->heights.push_back(0);
    // With no height from the last frame yet, a large one keeps the given position from being
    // clamped to 0.
    const float inside = number < state->heightsBefore.size() ? state->heightsBefore[number] : 100000;
    position = BeginScroll(view, position, {0, 0, width, inside});
    Here().scroll = static_cast<int>(number);
    Here().start = Here().next.y - Margin;
    return position;
}
Vector2 BeginScroll(const Rect& view, Vector2 position, const Rect& content) {
    if (view.Contains(state->pointer)) position.y -= Input::Wheel() * 400;
    position.x = Clamp(position.x, 0.0f, std::max(0.0f, content.width - view.width));
    // Contents of 500 in a view of 200 scroll from 0 to 300; shorter contents stay at 0.
    position.y = Clamp(position.y, 0.0f, std::max(0.0f, content.height - view.height));
    Paint(view, Back);
    // Makes sure that the screen's place lies below, for `Leave` to go back to.
    Here();
    state->places.push_back({view, {view.x + Margin - position.x, view.y + Margin - position.y}, false, 0});
    return position;
}
void EndScroll() {
    const Place& view = Here();
    // Counts everything that took a place, also what was scrolled out of sight, with the margins
    // above and below.
    if (view.scroll >= 0) state->heights[static_cast<size_t>(view.scroll)] = view.next.y - view.start;
    Leave();
}

void BeginRow() {
    // A copy, so the row starts at the column's next place while the column itself stays put until
    // `EndRow`.
    Place row = Here();
    row.row = true;
    row.highest = 0;
    state->places.push_back(row);
}
void EndRow() {
    // Copied because `Leave` removes it from the stack. The column then moves on by the highest
    // control: with 27.2 and 40 in the row, by 44.
    const Place row = Here();
    Leave();
    Take(row.next.x - Here().next.x, row.highest);
}

// Stays in force over later frames too, since `Begin` doesn't reset it.
void SetTextColor(Color color) {
    state->text = color;
}

void SetFontSize(int box, int button, int label) {
    state->boxFont = box;
    state->buttonFont = button;
    state->labelFont = label;
}

}  // namespace engine::gui
