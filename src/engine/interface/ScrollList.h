#pragma once

#include "engine/interface/Touches.h"

namespace engine {

class Bar;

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
    Bounds Content() const;                // of the shown children, in the list's own units
    Rect Window() const;                   // in the list's own units, where it now stands
    Vector3 Inside(Vector3 offset) const;  // the nearest one that leaves no gap
    void KeepInside(bool atOnce = false);
    void Reveal(const Object* part);  // moves at once until the window shows the whole part, or its beginning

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

}  // namespace engine
