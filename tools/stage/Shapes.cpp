/*
 * Parses and writes lists of numbers, measures bands and keeps track of taken places. A band's
 * points are bent once, on construction, into short straight pieces, which the distance, length
 * and position queries then walk. The box around them is computed only there, so changing the line
 * later would leave it stale. Crowds sort places into a grid, so that a query looks only at nearby
 * cells.
 */
#include "stage/Shapes.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

// Stops at the first thing that isn't a number: "1,2;x,3" gives 1 and 2.
std::vector<float> ReadNumbers(std::string text) {
    std::replace_if(
        text.begin(), text.end(), [](char c) { return c == ',' || c == ';'; }, ' ');
    std::istringstream in(text);
    std::vector<float> numbers;
    for (float number; in >> number;)
        numbers.push_back(number);
    return numbers;
}

// Rounds to thousandths; adding 0.0f turns a negative zero into a plain 0.
std::string WriteNumbers(std::initializer_list<float> numbers) {
    std::ostringstream out;
    for (const float number : numbers)
        out << (out.tellp() ? "," : "") << std::round(number * 1000) / 1000 + 0.0f;
    return out.str();
}

// Bands

Band::Band(const std::string& points, float width, bool turned) : reach(width / 2) {
    const std::vector<float> numbers = ReadNumbers(points);
    std::vector<Point> bends;
    // A leftover odd number is ignored.
    for (size_t i = 0; i + 1 < numbers.size(); i += 2)
        bends.push_back(Point{numbers[i], numbers[i + 1]} * (turned ? -1.0f : 1.0f));
    if (bends.empty()) throw std::runtime_error("\"" + points + "\" is neither a line nor points");
    constexpr int steps = 8;
    const auto last = static_cast<int>(bends.size()) - 1;
    // Beyond either end the end point is repeated, so the first and last stretches have four
    // points too.
    const auto at = [&](int i) { return bends[static_cast<size_t>(std::clamp(i, 0, last))]; };
    for (int i = 0; i < last; ++i)
        for (int step = 0; step < steps; ++step) {
            const float t = static_cast<float>(step) / steps;
            const Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
            const Point bent = (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t);
            // A Catmull-Rom curve: t = 0 gives exactly b, so the line passes through every given
            // point.
            line.push_back((b * 2 + (c - a) * t + bent) * 0.5f);
        }
    line.push_back(bends.back());
    low = high = line[0];
    for (const Point p : line) {
        low = {std::min(low.x, p.x), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.z, p.z)};
    }
}

float Band::Distance(Point p) const {
    const float outside =
        Point{std::max({low.x - p.x, p.x - high.x, 0.0f}), std::max({low.z - p.z, p.z - high.z, 0.0f})}.Length();
    constexpr float far = 12;  // nobody asks more exactly
    // A lower bound, not the true distance: 20 outside the box with a reach of 2 gives 18.
    if (outside - reach > far) return outside - reach;
    float least = (p - line[0]).Length();
    for (size_t i = 1; i < line.size(); ++i) {
        const Point from = p - line[i - 1], way = line[i] - line[i - 1];
        // The floor avoids dividing by zero where two points coincide.
        const float share = (from.x * way.x + from.z * way.z) / std::max(way.x * way.x + way.z * way.z, 1e-6f);
        least = std::min(least, (from - way * std::clamp(share, 0.0f, 1.0f)).Length());
    }
    return least - reach;
}

float Band::Length() const {
    float length = 0;
    for (size_t i = 1; i < line.size(); ++i)
        length += (line[i] - line[i - 1]).Length();
    return length;
}

std::pair<Point, Point> Band::Along(float far) const {
    for (size_t i = 1; i < line.size(); ++i) {
        const Point way = line[i] - line[i - 1];
        const float length = way.Length();
        // With pieces of 3 and 4, far = 5 ends halfway along the second. Beyond the end, the last
        // piece is extended straight.
        if (far <= length || i + 1 == line.size()) return {line[i - 1] + way * (far / length), way * (1 / length)};
        far -= length;
    }
    return {line[0], {0, 1}};
}

// Crowds

size_t Crowd::CellOf(float x, float z) {
    const auto cell = [](float at) {
        // Zero falls in cell 32; places beyond the grid share its edge cells.
        return static_cast<size_t>(std::clamp(static_cast<int>(at / Cell + Side / 2.0f), 0, Side - 1));
    };
    return cell(z) * Side + cell(x);
}

void Crowd::Add(Point p, float room) {
    cells[CellOf(p.x, p.z)].push_back({p, room});
}

bool Crowd::HasRoom(Point p, float room) const {
    // Finds neighbours whose own room is up to half a cell; wider ones could be missed.
    const float reach = room + Cell / 2;
    size_t seen = Side * Side;  // the outermost cells come up more than once
    for (float z = p.z - reach; z < p.z + reach + Cell; z += Cell)
        for (float x = p.x - reach; x < p.x + reach + Cell; x += Cell) {
            const size_t cell = CellOf(x, z);
            if (cell == seen) continue;
            seen = cell;
            for (const Member& member : cells[cell])
                if ((member.place - p).Length() < member.room + room) return false;
        }
    return true;
}
