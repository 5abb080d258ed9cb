#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/App.h"
#include "engine/scene/Object.h"

namespace engine {

class Camera;
class DrawList;
class Panel;
class Texture;
class Toggle;
struct Drawing;
struct TextLayout;

/// A list of handlers, run in order: the layout's first, then those added by code. Handlers may be added and removed
/// while the list runs; a handler whose owner is gone is passed over.
template <class... A>
class Handlers {
public:
    using Call = std::function<void(A...)>;

    int Add(Call call) {  // answers a handle for `Remove`
        entries.push_back({++last, std::make_shared<Call>(std::move(call)), {}, false});
        return last;
    }
    int Add(Referable* owner, Call call) {
        entries.push_back({++last, std::make_shared<Call>(std::move(call)), owner, true});
        return last;
    }
    void Remove(int handle) {
        for (size_t i = 0; i < entries.size(); ++i)
            if (entries[i].handle == handle) return void(entries.erase(entries.begin() + static_cast<long>(i)));
    }
    void Clear() { entries.clear(); }
    bool Empty() const { return entries.empty(); }

    void Run(A... args) {
        const auto now = entries;
        for (const Entry& entry : now) {
            bool still = false;
            for (const Entry& e : entries)
                still |= e.handle == entry.handle;
            if (still && (!entry.owned || entry.owner)) Guarded([&] { (*entry.call)(args...); });
        }
    }

private:
    struct Entry {
        int handle;
        std::shared_ptr<Call> call;
        Ref<Referable> owner;
        bool owned;
    };
    std::vector<Entry> entries;
    int last = 0;
};

// Where things are drawn ---------------------------------------------------------------------------------------------

/// The top of an interface: its origin is the centre of the screen, its height is given, its width follows the
/// screen's shape. Objects below it are measured in interface units.
class Root : public Component {
public:
    static constexpr unsigned Roles = RoleRoot;
    Root();
    ~Root() override;
    void Loaded() override;

    float Height() const { return height; }
    void SetHeight(float units);
    float Width() const;
    float UnitsPerPixel() const;
    static const std::vector<Root*>& All();  // the shown ones, in scene order

private:
    float height = 720;
};

/// Groups widgets: panels are drawn by layer ("UI", "Loading", "UIMessageBox"), then depth, wherever they hang.
class Panel : public Component {
public:
    static constexpr unsigned Roles = RolePanel;
    Panel();
    ~Panel() override;
    static const std::vector<Panel*>& All();  // hidden ones too; gaps are null

    int depth = 0;
    float alpha = 1;       // multiplies into everything below
    bool clip = false;     // nothing is drawn or hit outside `size`
    Vector2 size, offset;  // of the clipping window, around the object's place plus offset
};

/// One side of a widget, tied to a share of the same axis of the screen or of another widget.
struct Anchor {
    bool set = false;
    float share = 0;  // 0 left or bottom, 1 right or top
    int offset = 0;   // interface units
};

/// Base of everything that is drawn in an interface. Values may be written at any time and show in the same frame.
class Widget : public Component {
public:
    static constexpr unsigned Roles = RoleWidget;

    Vector2 size{100, 100};
    Color color;    // its alpha multiplies into everything below
    int depth = 0;  // inside the panel
    Vector2 pivot{0.5f, 0.5f};
    Anchor left, right, top, bottom;
    Ref<Object> anchorTo;  // none: the screen
    float shade = 1;       // a control darkens what cannot be used

    Rect LocalRect() const;  // around the object's place, in its own units
    void UpdateAnchors();    // at once, not only before drawing
    virtual Vector2 NaturalSize() const { return size; }
    virtual Rect DrawnRect() const { return LocalRect(); }  // what it covers, which may be more or less
    void TakeNaturalSize() { size = NaturalSize(); }
    virtual void Draw(DrawList&, const Drawing&) const {}

private:
    bool tying = false;
};

/// A widget that draws nothing: carries alpha, a size or an anchor.
class Blank : public Widget {};

/// The box around all visible widgets of a tree, the object's own included, in that object's units. Switched-off ones
/// don't count; of a scroll list its window does.
Bounds WidgetBounds(const Object* tree);

/// Multiplies into everything below. An object without panel or widget gets an invisible widget.
void SetAlpha(Object* object, float alpha);
float GetAlpha(const Object* object);

enum class Align { Left, Center, Right };

/// Text with colour codes: "[RRGGBB]" until "[-]", "[b]" to the end.
class Label : public Widget {
public:
    std::string text;
    float font = 24;
    Align align = Align::Center;
    float wrap = 0;       // width at which lines break; 0: none
    bool shrink = false;  // to fit the widget's size
    bool codes = true;
    bool bold = false;
    Color outline{0, 0, 0, 0};

    Vector2 TextSize() const;  // of the laid-out text
    Vector2 NaturalSize() const override { return TextSize(); }
    Rect DrawnRect() const override;  // lines stand at the side that `align` names, and around the pivot's height
    void Draw(DrawList& into, const Drawing& how) const override;
    const TextLayout& Layout() const;  // kept until something changes
    /// The size to draw letters in, in pixels a unit: calm while the label grows or shrinks. `resting`: without that.
    float Pixels(float now, float resting) const;

private:
    struct Laid;
    mutable std::shared_ptr<Laid> laid;
};

enum class FillFrom { Left, Right, Top, Bottom, Round };

/// A picture from the atlas, by name. An empty or unknown name draws nothing; "white" is a plain box.
class Sprite : public Widget {
public:
    std::string sprite;
    float fill = 1;  // 0 to 1
    FillFrom fillFrom = FillFrom::Left;
    bool grey = false;
    float spin = 0;  // degrees a second
    Vector2 NaturalSize() const override;
    void Draw(DrawList& into, const Drawing& how) const override;
};

/// A picture of its own: from a file by path, or a texture made by code.
class Picture : public Widget {
public:
    std::string picture;
    std::shared_ptr<Texture> texture;  // when set it is drawn instead
    Rect part{0, 0, 1, 1};             // in fractions from the bottom left
    bool grey = false;
    Vector2 NaturalSize() const override;
    void Draw(DrawList& into, const Drawing& how) const override;
};

/// Shows what a camera sees that is tied to it.
class View : public Widget {
public:
    Ref<Camera> camera;
    void Draw(DrawList& into, const Drawing& how) const override;
};

// What can be touched ------------------------------------------------------------------------------------------------

/// What a control knows of the touch that it is being told about.
struct Notification {
    int touch = 0;     // -1: the mouse
    Vector2 position;  // pixels from the bottom left
    bool canceled = false;
    Component* control = nullptr;
    Vector3 worldPoint;
};

/// Base of all that takes touches: a box around its widget, or of its own size. Several on one object are one area and
/// are all told.
class TouchTarget : public Component {
public:
    static constexpr unsigned Roles = RoleTouch;
    TouchTarget();
    ~TouchTarget() override;

    Vector2 area;  // 0,0: as large as the widget of its object
    Vector2 areaCenter;
    bool areaEnabled = true;  // off: touches go to what is below

    virtual void OnPress(const Notification&) {}
    virtual void OnRelease(const Notification&) {}
    virtual void OnClick(const Notification&) {}
    virtual void OnDrag(const Notification&, Vector2 units) { (void)units; }
    virtual void OnHover(bool on) { (void)on; }  // by the mouse
    virtual Rect TouchRect() const;              // in its object's units
    virtual void UpdateLook() {}                 // before every drawing
};

/// A touchable box that does nothing by itself: blocks what is below, or hands on its notifications.
class TouchArea : public TouchTarget {
public:
    void OnPress(const Notification&) override;
    void OnRelease(const Notification&) override;
    void OnClick(const Notification&) override;
    Handlers<TouchArea*> press, release, click;
    std::string pressName, releaseName, clickName;
    Ref<Object> bound;
};

/// Calls the operation that a layout names: "OnClickX" on the nearest object upward that offers it,
/// "LobbyManager.OnClickX" on the object of that name. A missing one is a log line.
void CallHandler(Component* control, const std::string& handler, Object* bound = nullptr, std::string_view text = {});

class Button : public TouchTarget {
public:
    void OnPress(const Notification&) override;
    void OnRelease(const Notification&) override;
    void OnClick(const Notification&) override;
    void OnHover(bool on) override { hovered = on; }
    void Hidden() override;
    void Advance(float seconds);
    void UpdateLook() override;
    static constexpr bool Animates = true;

    bool usable = true;                             // "enabled" in data: a disabled button still covers what is below
    std::string normal, hover, pressed, disabled;   // sprite names; empty: the normal one, darker when disabled
    bool grow = false;                              // to 1.05 in 0.1 s while pressed, and back
    std::string pressName, releaseName, clickName;  // "press", "release", "click" in layouts
    std::string text;                               // handed to a handler that takes a text
    Ref<Object> bound;                              // handed to the handlers in place of the button
    Handlers<Button*> press, release, click;        // run after the layout's handler

private:
    bool isPressed = false, hovered = false;
    float grown = 0;            // 0 to 1
    Vector3 restingScale;       // while it isn't 0
    std::string restingSprite;  // while another one stands in its place
    bool replaced = false;
};

/// On or off; in a group at most one is on.
class Toggle : public TouchTarget {
public:
    Toggle();
    ~Toggle() override;
    void Loaded() override;
    void OnClick(const Notification&) override;

    bool On() const { return on; }
    void Set(bool next);                 // told when it differs from the present state
    void SetQuiet(bool next);            // shown without telling
    static Toggle* ActiveOf(int group);  // the shown one that is on; null when none is

    int group = 0;  // 0: none
    bool usable = true;
    Ref<Object> mark;  // shown while on
    std::string changeName;
    Ref<Object> bound;
    Handlers<Toggle*, bool> change;

private:
    void Show(bool next);
    void Tell();
    std::vector<Ref<Toggle>> Change(bool next);  // answers all that changed, those now off first
    bool on = false, telling = false;
};

/// A share of something, shown by a sprite that it fills; a slider when it can be dragged.
class Bar : public TouchTarget {
public:
    void Loaded() override;
    void OnPress(const Notification&) override;
    void OnDrag(const Notification&, Vector2 units) override;

    float Value() const { return value; }
    void Set(float next);  // 0 to 1, not-a-number: 0; told when it differs
    void SetQuiet(float next);

    Ref<Object> front;  // its sprite is filled; none: the own object's
    Ref<Object> thumb;
    bool drag = false;
    std::string changeName;
    Handlers<Bar*, float> change;

private:
    void Show();
    void Follow(const Notification&);
    float value = 0;
    bool telling = false;
};

/// A line of text that the player types.
class InputField : public TouchTarget {  // "Input" in layouts
public:
    void Loaded() override;
    void OnClick(const Notification&) override;
    void Frame() override;
    void Hidden() override;
    void UpdateLook() override;

    const std::string& Text() const { return text; }
    void Set(std::string next);
    void SetQuiet(std::string next);
    void Select(bool on);
    static InputField* Selected();

    std::string hint;
    int longest = 0;    // characters; 0: any
    Ref<Object> label;  // none: the first label in the tree
    Label* TextLabel() const;
    float CaretPlace() const;  // how far into the label's text, in units
    std::string selectName, deselectName, changeName, submitName;
    Handlers<InputField*> select, deselect, change, submit;

private:
    void Type();
    void Tell(Handlers<InputField*>& handlers, const std::string& name);
    const std::string& ShownText() const;  // with what the system's input method is still putting together
    size_t ShownCaret() const;
    size_t Fitting(size_t from, float room) const;
    std::string text, laidOut;  // `laidOut`: as the label last got it
    mutable std::string composed;
    size_t caret = 0, shownFrom = 0;  // bytes
    bool telling = false;
};

/// One entry out of a list that opens over everything in its layer.
class Choice : public TouchTarget {
public:
    void Loaded() override;
    void OnClick(const Notification&) override;
    void Hidden() override;

    const std::string& Chosen() const { return chosen; }
    void Set(const std::string& entry);
    void SetQuiet(const std::string& entry);

    std::vector<std::string> entries;
    std::string changeName;
    Handlers<Choice*> change;

private:
    void Show();
    void Open();
    void Close();
    void AddRow(Object* rows, const std::string& entry, float width);
    std::string chosen;
    Ref<Object> list;
    bool telling = false;
};

// Lists --------------------------------------------------------------------------------------------------------------

enum class ListOrder { Child, Name };

/// Base of what places its shown children by their local x and y; z and scale stay. A child that was lifted out and put
/// back finds its place among the others again.
class List : public Component {
public:
    void Shown() override;                 // lays out when it is first shown
    virtual void LayOut() = 0;             // at once
    void AskLayOut();                      // once, before drawing
    std::vector<Object*> Ordered() const;  // shown children in the list's order

    ListOrder order = ListOrder::Child;

protected:
    std::vector<Object*> Arranged();  // the same after lifted ones went back

private:
    friend void LayOutInterface();
    std::vector<Ref<Object>> places;
    bool laidOut = false, asked = false;
};

/// Cells of one size, from the top left to the right and down; the first child stands at the grid's own place.
class Grid : public List {
public:
    void LayOut() override;

    Vector2 cell{100, 100};
    int columns = 0;  // 0: one row
};

/// Rows as high and columns as wide as their contents; their top left corner is the table's own place.
class Table : public List {
public:
    void LayOut() override;

    int columns = 1;
    Vector2 spacing;  // free room on every side of each child
};

/// Orders names as lists show them: "_" before digits before letters, letters in any case, the shorter first.
bool NameBefore(std::string_view a, std::string_view b);

enum class Axis { Horizontal, Vertical, Both };

/// A window onto longer content. Its offset is its own local position; the window stays where the layout put it.
class ScrollList : public TouchTarget {
public:
    static constexpr unsigned Roles = RoleTouch | RoleScrollList;
    void Loaded() override;
    void Drag(Vector2 units);  // by a finger that touches it or one of its children
    void EndDrag();
    void Turn(float wheel);
    void UpdateLook() override;
    Rect TouchRect() const override { return Window(); }

    void ToStart();
    void Spring(Vector3 offset, float strength = 13);  // 13 is soft, 1000 at once
    void StopSpring();
    Bounds Content() const;  // of the shown children, in the list's own units
    Rect Window() const;     // in the list's own units, where it now stands
    void KeepInside(bool atOnce = false);

    Vector2 window{400, 400}, windowCenter;  // the centre counts from where the layout put the list
    Axis axis = Axis::Vertical;
    bool drag = true;
    Ref<Bar> bar;

private:
    struct Range {
        float low = 0, high = 0;
    };
    void Ranges(Range& x, Range& y) const;  // of the way from the start, in the parent's units
    Vector3 start;
    float barShown = -1;
};

/// Lets a child of a scroll list drag it.
class DragList : public Component {
public:
    bool drag = true;
    Ref<ScrollList> list;  // none: the nearest above
};

/// Everything about fingers and the interface that the game asks.
class Touches {
public:
    static const Notification& Now();  // inside a notification
    static Camera* LastCamera();       // of the last notification; before the first, the first interface camera
    static bool Find(int touch, Vector2& position);  // false when it has gone; -1: the mouse while it is pressed
    static Component* Under(int touch);              // the control under that finger, -1: the mouse; null when none
    static Object* ObjectUnder(Vector2 screen);      // topmost touchable object at a screen point
    static void Dispatch();                          // stage 4 of the frame
};

/// Lays out whatever asked for it, then ties anchors: stage 10 of the frame, before drawing.
void LayOutInterface();

}  // namespace engine
