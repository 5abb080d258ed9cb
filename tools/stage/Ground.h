#pragma once

#include <functional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "stage/Shapes.h"

/// What the battlefield's tiles are: open, where units walk; high, which also stops the eye; or deep: water, chasms.
/// Open and high ones are land.
class Ground {
public:
    enum Kind : char { Open, High, Deep, Land };

    // The match's tiles. Scenery goes on beyond them, as far as the camera may see.
    static constexpr int Columns = 250, Rows = 100, Beyond = 28;
    static constexpr float Tile = 0.75f;
    static constexpr float HalfWidth = (Columns / 2 + Beyond) * Tile, HalfDepth = (Rows / 2 + Beyond) * Tile;

    struct Rectangle {
        Point center;
        float width, depth;
    };

    explicit Ground(pugi::xml_node drawing);

    bool HasTiles() const { return mapCode >= 0; }  // else units walk on the free disc around the origin

    static Kind KindNamed(const std::string& name);
    static Point CenterOf(int column, int row);
    Kind KindAt(Point p) const;  // never just `Land`
    bool HasBridge(Point p) const { return Sample(toBridged, p) < 0; }
    float Inside(Kind kind, Point p) const;     // how far inside of that kind; below 0 outside
    Point WayInside(Kind kind, Point p) const;  // where it gets deeper, length 1

    /// Covers the tiles that are wanted, and no other, with few rectangles, each within a square of `most` tiles.
    static void Cover(const std::function<bool(Point)>& wanted, int most, int beyond,
                      const std::function<void(Rectangle)>& take);
    void WriteTiles(const std::string& path) const;

private:
    void Add(pugi::xml_node from, bool turned);
    float Sample(const std::vector<float>& field, Point p) const;

    int mapCode;
    std::vector<Band> open, deep, islands, bridges;
    std::vector<float> toOpen, toDeep, toBridged;  // from the centre of each tile
};

/// The band that an element describes by `points`, which may name a `Line`, and `width`.
Band BandOf(pugi::xml_node element, bool turned);
