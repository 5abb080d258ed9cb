#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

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

/// Lays out whatever asked for it, then ties anchors: stage 10 of the frame, before drawing.
void LayOutInterface();

}  // namespace engine
