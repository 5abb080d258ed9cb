#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class Camera;
class DrawList;
class Texture;
struct Drawing;
struct TextLayout;

/// The top of an interface: its origin is the centre of the screen, its height is given, its width follows the
/// screen's shape. Objects below it are measured in interface units.
class Root : public Component {
public:
    static constexpr unsigned Roles = RoleRoot;
    Root();
    ~Root() override;
    void Loaded() override;

    float Height() const;  // what is seen of it: more in a window that is narrower than 4:3, where all becomes smaller
    float DesignHeight() const { return height; }
    void SetHeight(float units);
    void Fit();  // to the window, before drawing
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
    float alpha = 1;        // multiplies into everything below
    bool clip = false;      // nothing is drawn or hit outside `size`
    Vector2 size, offset;   // of the clipping window, around the object's place plus offset
    bool touchable = true;  // off: touches go to what is below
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

}  // namespace engine
