/*
 * Turns the bands of a drawing into fields of signed distances, one value for each tile's centre,
 * and answers from them what the ground is at a point. The constructor collects bands with Add and
 * fills the fields once; below 0 means inside. KindAt, Inside and WayInside read them through
 * Sample, which blends between centres, so edges run smoothly across tiles. Cover and WriteTiles
 * go back to whole tiles.
 */
#include "stage/Ground.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

using pugi::xml_node;

// 306 by 156 tiles, the size of each field.
constexpr int AllColumns = Ground::Columns + 2 * Ground::Beyond, AllRows = Ground::Rows + 2 * Ground::Beyond;

Band BandOf(xml_node element, bool turned) {
    std::string points = element.attribute("points").value();
    // Text that is no Line's name is taken as the points themselves.
    if (const xml_node line = element.root().first_child().find_child_by_attribute("Line", "name", points.c_str()))
        points = line.attribute("points").value();
    return {points, element.attribute("width").as_float(), turned};
}

/// How far a point is from the nearest band; corners where bands meet are rounded.
static float Distance(const std::vector<Band>& bands, Point p) {
    constexpr float soft = 2.5f;
    // Far from everything; this is also the answer when there are no bands.
    float least = 100;
    for (const Band& band : bands) {
        // Only distances less than 2.5 apart affect each other. Where both are 1, the result is 1
        // - 0.625 = 0.375, so the ground widens where bands meet; 1 and 2 give 0.775.
        const float next = band.Distance(p), corner = std::max(soft - std::abs(least - next), 0.0f) / soft;
        least = std::min(least, next) - corner * corner * soft / 4;
    }
    return least;
}

// Without a code this is -1, by which HasTiles knows a scene without lanes.
Ground::Ground(xml_node drawing) : mapCode(drawing.attribute("code").as_int(-1)) {
    Add(drawing, false);
    for (const xml_node half : drawing.children("Half"))
        for (const bool turned : {false, true})
            Add(half, turned);
    const float wave = drawing.attribute("wave").as_float();
    // Row by row, from the farthest row on: Sample computes its index from this very order.
    for (int row = -Beyond; row < Rows + Beyond; ++row)
        for (int column = -Beyond; column < Columns + Beyond; ++column) {
            const Point p = CenterOf(column, row);
            // Bends long edges; the same for both halves, and on every machine that builds the game.
            const double bends = std::cos(0.55 * p.x + 0.3 * p.z) + std::cos(0.35 * p.x - 0.8 * p.z);
            // Cosine is the same for p and -p, which keeps the halves alike. The sum stays within
            // -2 and 2, so a distance changes by at most twice the wave.
            const float bend = wave * static_cast<float>(bends);
            toOpen.push_back(Distance(open, p) + bend);
            // The greater of two distances is what both have in common, and a minus turns inside
            // out: deep, but not island.
            const float chasm = std::max(Distance(deep, p) + bend, -Distance(islands, p)),
                        bridge = Distance(bridges, p);
            // The same chasm is split in two: here without the bridges, below only what lies under
            // them. So a bridge is not deep for KindAt.
            toDeep.push_back(std::max(chasm, -bridge));
            toBridged.push_back(std::max(chasm, bridge));
        }
}

void Ground::Add(xml_node from, bool turned) {
    for (const xml_node element : from.children()) {
        const std::string name = element.name();
        if (name == "Way") open.push_back(BandOf(element, turned));
        if (name == "Deep") deep.push_back(BandOf(element, turned));
        if (name == "Island") islands.push_back(BandOf(element, turned));
        if (name == "Bridge") bridges.push_back(BandOf(element, turned));
    }
}

Ground::Kind Ground::KindNamed(const std::string& name) {
    for (const auto& [each, kind] : {std::pair{"open", Open}, {"high", High}, {"deep", Deep}, {"land", Land}})
        if (name == each) return kind;
    throw std::runtime_error("there is no ground \"" + name + "\"");
}

// The origin is a corner between four tiles: column 125 has its centre at x 0.375, and row 50 at z
// -0.375. Rows count towards smaller z.
Point Ground::CenterOf(int column, int row) {
    return {(static_cast<float>(column - Columns / 2) + 0.5f) * Tile,
            (static_cast<float>(Rows / 2 - row) - 0.5f) * Tile};
}

float Ground::Sample(const std::vector<float>& field, Point p) const {
    // Half a tile off, as values belong to centres. The limit leaves a next column and row to
    // blend with: 304.999 uses 304 and 305, the last. Points outside get the value of the edge.
    const float x = std::clamp((p.x + HalfWidth) / Tile - 0.5f, 0.0f, AllColumns - 1.001f);
    const float y = std::clamp((HalfDepth - p.z) / Tile - 0.5f, 0.0f, AllRows - 1.001f);
    const auto column = static_cast<size_t>(x), row = static_cast<size_t>(y);
    const float shareX = x - static_cast<float>(column), shareY = y - static_cast<float>(row);
    const auto along = [&](size_t at) { return field[at] + (field[at + 1] - field[at]) * shareX; };
    const size_t at = row * AllColumns + column;
    return along(at) + (along(at + AllColumns) - along(at)) * shareY;
}

Ground::Kind Ground::KindAt(Point p) const {
    // Deep is asked first and wins where a way crosses a chasm.
    return Sample(toDeep, p) < 0 ? Deep : Sample(toOpen, p) < 0 ? Open : High;
}

float Ground::Inside(Kind kind, Point p) const {
    const float open = Sample(toOpen, p), deep = Sample(toDeep, p);
    // Signs are turned so that above 0 is inside; the smaller one is the nearer edge, so open
    // ground ends at a chasm too.
    return kind == Deep ? -deep : kind == Land ? deep : std::min(kind == Open ? -open : open, deep);
}

Point Ground::WayInside(Kind kind, Point p) const {
    constexpr float step = 0.2f;
    // Compares the depth 0.2 to either side of the point. Where it is level all around, the limit
    // below prevents a division by 0 and the answer is no direction at all.
    const Point slope{Inside(kind, p + Point{step, 0}) - Inside(kind, p - Point{step, 0}),
                      Inside(kind, p + Point{0, step}) - Inside(kind, p - Point{0, step})};
    return slope * (1 / std::max(slope.Length(), 1e-6f));
}

void Ground::Cover(const std::function<bool(Point)>& wanted, int most, int beyond,
                   const std::function<void(Rectangle)>& take) {
    const int columns = Columns + 2 * beyond, rows = Rows + 2 * beyond;
    std::vector<bool> left;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            left.push_back(wanted(CenterOf(column - beyond, row - beyond)));
    const auto at = [&](int column, int row) { return left[static_cast<size_t>(row * columns + column)]; };
    // The end of the square that a tile lies in: from 20 with squares of 16 it is 32.
    const auto endOf = [most](int from, int all) { return std::min(all, (from / most + 1) * most); };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            if (!at(column, row)) continue;
            int endColumn = column, endRow = row;
            // Grows to the right first, then downwards as long as whole rows are still left. The
            // tiles are then struck off, so that none is covered twice.
            while (endColumn < endOf(column, columns) && at(endColumn, row))
                ++endColumn;
            const auto isWhole = [&](int next) {
                for (int x = column; x < endColumn; ++x)
                    if (!at(x, next)) return false;
                return true;
            };
            while (endRow < endOf(row, rows) && isWhole(endRow))
                ++endRow;
            for (int y = row; y < endRow; ++y)
                for (int x = column; x < endColumn; ++x)
                    left[static_cast<size_t>(y * columns + x)] = false;
            const Point one = CenterOf(column - beyond, row - beyond),
                        other = CenterOf(endColumn - 1 - beyond, endRow - 1 - beyond);
            take({(one + other) * 0.5f, static_cast<float>(endColumn - column) * Tile,
                  static_cast<float>(endRow - row) * Tile});
        }
}

void Ground::WriteTiles(const std::string& path) const {
    std::ofstream out(path, std::ios::binary);
    out << "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Data>\n    <REFCode>" << mapCode
        << "</REFCode>\n    <TileInfo X=\"" << Columns << "\" Y=\"" << Rows << "\">\n";
    for (int row = 0; row < Rows; ++row) {
        out << "        <Row" << row << ">";
        // Only open tiles are 0, high and deep ones alike are 1; scenery beyond the match is not
        // written.
        for (int column = 0; column < Columns; ++column)
            out << (KindAt(CenterOf(column, row)) == Open ? '0' : '1');
        out << "</Row" << row << ">\n";
    }
    out << "    </TileInfo>\n</Data>\n";
    if (!out.flush()) throw std::runtime_error("cannot write " + path);
}
