#pragma once

#include <cmath>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

/// A place on the battlefield seen from above.
struct Point {
    float x = 0, z = 0;

    Point operator+(Point b) const { return {x + b.x, z + b.z}; }
    Point operator-(Point b) const { return {x - b.x, z - b.z}; }
    Point operator*(float f) const { return {x * f, z * f}; }
    float Length() const { return std::sqrt(x * x + z * z); }  // the same on every machine
    Point Across() const { return {z, -x}; }                   // to the right of that way
};

constexpr float Round = 6.2831853f, Degrees = 57.29578f;

std::vector<float> ReadNumbers(std::string text);        // between "," and ";"
std::string WriteNumbers(std::initializer_list<float>);  // "1,0.25,3"

/// Chance that falls alike on every machine.
class Dice {
public:
    float Roll(float least, float most) {
        state = state * 1664525 + 1013904223;
        return least + (most - least) * static_cast<float>(state >> 8) / static_cast<float>(1 << 24);
    }
    size_t Choose(size_t count) { return static_cast<size_t>(Roll(0, static_cast<float>(count) - 0.01f)); }

private:
    uint32_t state = 7;
};

/// A band along a line that bends smoothly through its points; a disc when there is only one.
class Band {
public:
    Band(const std::string& points, float width, bool turned);  // turned about the origin

    float Distance(Point p) const;  // below 0 inside
    bool IsDisc() const { return line.size() == 1; }
    float Length() const;
    /// The point that far along the line.
    Point At(float far) const { return Along(far).first; }
    Point WayAt(float far) const { return Along(far).second; }

    std::vector<Point> line;
    float reach;  // half the width

private:
    std::pair<Point, Point> Along(float far) const;

    Point low, high;
};

/// Places that are taken, each with some room around it.
class Crowd {
public:
    void Add(Point p, float room = 0);
    bool HasRoom(Point p, float room) const;

private:
    struct Member {
        Point place;
        float room;
    };
    static constexpr int Side = 64;
    static constexpr float Cell = 4;  // twice the widest room
    static size_t CellOf(float x, float z);
    std::vector<Member> cells[Side * Side];
};
