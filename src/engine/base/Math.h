#pragma once

#include <cstdint>

namespace engine {

constexpr float Pi = 3.14159274f;
constexpr float DegreesToRadians = 0.0174532924f;
constexpr float RadiansToDegrees = 57.29578f;

/// A point or direction on a plane; screen points count from the bottom left.
struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    constexpr Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    constexpr bool operator==(Vector2 b) const { return SqrLength(*this - b) < 1e-10f; }

    static constexpr float SqrLength(Vector2 v) { return v.x * v.x + v.y * v.y; }
};

/// A point or direction in the world: left-handed, y up, forward is +z, right is +x.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3 operator+(Vector3 b) const { return {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector3 operator-(Vector3 b) const { return {x - b.x, y - b.y, z - b.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    Vector3& operator*=(float f) { return *this = *this * f; }
    /// Equal means closer than 0.00001.
    constexpr bool operator==(Vector3 b) const { return (*this - b).SqrLength() < 1e-10f; }

    constexpr float SqrLength() const { return x * x + y * y + z * z; }
    float Length() const;
    Vector3 Normalized() const;  // zero when the length is at most 0.00001
};

constexpr Vector3 Zero{0, 0, 0}, One{1, 1, 1}, Up{0, 1, 0}, Forward{0, 0, 1}, Right{1, 0, 0};

constexpr Vector3 operator*(float f, Vector3 v) {
    return v * f;
}
constexpr Vector3 Scaled(Vector3 a, Vector3 b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}
constexpr float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
float Distance(Vector3 a, Vector3 b);
Vector3 Lerp(Vector3 a, Vector3 b, float t);   // t is clamped to 0..1
Vector3 Slerp(Vector3 a, Vector3 b, float t);  // direction and length apart; zero or opposite ones as Lerp
Vector3 MoveTowards(Vector3 from, Vector3 to, float most);

/// A rotation. Euler triples are degrees and turn about z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    Quaternion operator*(Quaternion b) const;  // first b, then this
    Vector3 operator*(Vector3 v) const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Vector3 Euler() const;  // each 0 to 360
    bool operator==(Quaternion b) const;

    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion About(Vector3 axis, float degrees);
    static Quaternion FromTo(Vector3 from, Vector3 to);
    /// Looks along a direction with the world's up; for a zero direction `otherwise` stays.
    static Quaternion Look(Vector3 direction, Quaternion otherwise);
    static Quaternion Look(Vector3 direction);
};
Quaternion Slerp(Quaternion a, Quaternion b, float t);  // the short way, t clamped

/// Red, green, blue and opacity, 0 to 1 each.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
};
Color Lerp(Color a, Color b, float t);
uint32_t ToRgba(Color color);  // bytes r, g, b, a in memory order on little-endian machines

/// A 4x4 matrix in column order, applied to column vectors.
struct Matrix {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    Matrix operator*(const Matrix& b) const;
    Vector3 Point(Vector3 p) const;      // with the translation, without the perspective division
    Vector3 Direction(Vector3 d) const;  // without the translation
    Matrix Inverse() const;

    static Matrix Of(Vector3 position, Quaternion rotation, Vector3 scale);
};

/// An axis-aligned box in the world; its edges count as inside.
struct Bounds {
    Vector3 center, extents;  // extents: half the size

    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    bool Contains(Vector3 p) const;
    void Include(Vector3 p);
};

/// An axis-aligned rectangle.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
};

struct Ray {
    Vector3 origin, direction;  // direction has length 1

    Vector3 At(float distance) const { return origin + direction * distance; }
};

/// The plane of all points p with Dot(normal, p) == offset.
struct Plane {
    Vector3 normal = Up;
    float offset = 0;

    /// Distance along the ray; false when the ray runs alongside or away.
    bool Hit(const Ray& ray, float& distance) const;
};

// Computed in double and rounded once, so that every client gets the same bits.
float Sin(float radians);
float Cos(float radians);
float Acos(float x);
float Atan2(float y, float x);

constexpr float Clamp(float v, float low, float high) {
    return v < low ? low : v > high ? high : v;
}
constexpr int Clamp(int v, int low, int high) {
    return v < low ? low : v > high ? high : v;
}
constexpr float Clamp01(float v) {
    return Clamp(v, 0.0f, 1.0f);
}
constexpr float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
int RoundToInt(float v);  // half to even; saturates, not-a-number gives 0
int ToInt(float v);       // toward zero; saturates, not-a-number gives 0
int ToInt(double v);

}  // namespace engine
