#include "engine/base/Math.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>

namespace engine {

// Trigonometry -------------------------------------------------------------------------------------------------------

float Sin(float radians) {
    return static_cast<float>(std::sin(static_cast<double>(radians)));
}
float Cos(float radians) {
    return static_cast<float>(std::cos(static_cast<double>(radians)));
}
float Acos(float x) {
    return static_cast<float>(std::acos(static_cast<double>(Clamp(x, -1.0f, 1.0f))));
}
float Atan2(float y, float x) {
    return static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
}

int RoundToInt(float v) {
    return ToInt(std::nearbyint(static_cast<double>(v)));
}
int ToInt(float v) {
    return ToInt(static_cast<double>(v));
}
int ToInt(double v) {
    using Limits = std::numeric_limits<int>;
    if (std::isnan(v)) return 0;
    if (v <= Limits::min()) return Limits::min();
    if (v >= Limits::max()) return Limits::max();
    return static_cast<int>(v);
}

// Vectors ------------------------------------------------------------------------------------------------------------

float Vector3::Length() const {
    return std::sqrt(SqrLength());
}

Vector3 Vector3::Normalized() const {
    float length = Length();
    return length > 0.00001f ? *this / length : Zero;
}

float Distance(Vector3 a, Vector3 b) {
    return (a - b).Length();
}

Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * Clamp01(t);
}

Vector3 Slerp(Vector3 a, Vector3 b, float t) {
    t = Clamp01(t);
    float lengthA = a.Length(), lengthB = b.Length();
    Vector3 from = a.Normalized(), to = b.Normalized();
    float cosine = Clamp(Dot(from, to), -1.0f, 1.0f);
    bool sameWay = cosine > 0.9999f, opposite = cosine < -0.9999f;
    if (from.SqrLength() == 0 || to.SqrLength() == 0 || sameWay || opposite) return Lerp(a, b, t);
    float angle = Acos(cosine);
    Vector3 across = (to - from * cosine).Normalized();
    Vector3 direction = from * Cos(angle * t) + across * Sin(angle * t);
    return direction * Lerp(lengthA, lengthB, t);
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float most) {
    Vector3 way = to - from;
    float length = way.Length();
    if (length <= most || length == 0) return to;
    return from + way / length * most;
}

// Rotations ----------------------------------------------------------------------------------------------------------

static float Dot(Quaternion a, Quaternion b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

static Quaternion Normalized(Quaternion q) {
    float length = std::sqrt(Dot(q, q));
    if (length < 1e-12f) return {};
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

/// The rotation whose axes are these three unit vectors.
static Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    float trace = right.x + up.y + forward.z;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    }
    if (right.x > up.y && right.x > forward.z) {
        float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
        return {s / 4, (right.y + up.x) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
    }
    if (up.y > forward.z) {
        float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
        return {(right.y + up.x) / s, s / 4, (up.z + forward.y) / s, (forward.x - right.z) / s};
    }
    float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
    return {(forward.x + right.z) / s, (up.z + forward.y) / s, s / 4, (right.y - up.x) / s};
}

Quaternion Quaternion::operator*(Quaternion b) const {
    return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
            w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
}

Vector3 Quaternion::operator*(Vector3 v) const {
    Vector3 axis{x, y, z};
    Vector3 twice = Cross(axis, v) * 2;
    return v + twice * w + Cross(axis, twice);
}

Vector3 Quaternion::Euler() const {
    float sineX = 2 * (w * x - y * z);
    float forwardX = 2 * (x * z + w * y), forwardZ = 1 - 2 * (x * x + y * y);
    float cosineX = std::sqrt(forwardX * forwardX + forwardZ * forwardZ);
    Vector3 turn{Atan2(sineX, cosineX), 0, 0};
    if (cosineX > 0.0003f) {
        turn.y = Atan2(forwardX, forwardZ);
        turn.z = Atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z));
    } else {  // straight up or down: the turns about y and z are one
        turn.y = Atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    }
    auto degrees = [](float radians) {
        float d = radians * RadiansToDegrees;
        if (d < -0.0001f) return d + 360;
        return d <= 0 ? 0.0f : d;  // a rounding error below 0 is not a full turn
    };
    return {degrees(turn.x), degrees(turn.y), degrees(turn.z)};
}

bool Quaternion::operator==(Quaternion b) const {
    if (Dot(*this, b) < 0) b = {-b.x, -b.y, -b.z, -b.w};
    Quaternion d{x - b.x, y - b.y, z - b.z, w - b.w};
    return Dot(d, d) < 1e-10f;
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    return About(engine::Up, degrees.y) * About(engine::Right, degrees.x) * About(engine::Forward, degrees.z);
}

Quaternion Quaternion::About(Vector3 axis, float degrees) {
    Vector3 unit = axis.Normalized();
    if (unit.SqrLength() == 0) return {};
    float half = degrees * DegreesToRadians * 0.5f;
    Vector3 v = unit * Sin(half);
    return {v.x, v.y, v.z, Cos(half)};
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
    Vector3 a = from.Normalized(), b = to.Normalized();
    if (a.SqrLength() == 0 || b.SqrLength() == 0) return {};
    float cosine = engine::Dot(a, b);
    if (cosine > -0.999999f) {
        Vector3 axis = Cross(a, b);
        return engine::Normalized({axis.x, axis.y, axis.z, 1 + cosine});
    }
    // Half a turn, about the axis that keeps what stands upright.
    Vector3 axis = (engine::Up - a * a.y).Normalized();
    if (axis.SqrLength() < 0.5f) axis = engine::Right;
    return {axis.x, axis.y, axis.z, 0};
}

Quaternion Quaternion::Look(Vector3 direction, Quaternion otherwise) {
    Vector3 forward = direction.Normalized();
    if (forward.SqrLength() == 0) return otherwise;
    Vector3 right = Cross(engine::Up, forward).Normalized();
    if (right.SqrLength() == 0) return FromTo(engine::Forward, forward);
    return engine::Normalized(FromAxes(right, Cross(forward, right), forward));
}

Quaternion Quaternion::Look(Vector3 direction) {
    return Look(direction, {});
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    t = Clamp01(t);
    float cosine = Dot(a, b);
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float shareA = 1 - t, shareB = t;
    if (cosine < 0.9995f) {
        float angle = Acos(cosine), sine = Sin(angle);
        shareA = Sin(angle * (1 - t)) / sine;
        shareB = Sin(angle * t) / sine;
    }
    return Normalized({a.x * shareA + b.x * shareB, a.y * shareA + b.y * shareB, a.z * shareA + b.z * shareB,
                       a.w * shareA + b.w * shareB});
}

// Colours ------------------------------------------------------------------------------------------------------------

Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

uint32_t ToRgba(Color color) {
    auto byte = [](float v) { return static_cast<uint32_t>(RoundToInt(Clamp01(v) * 255)); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

// Matrices -----------------------------------------------------------------------------------------------------------

Matrix Matrix::operator*(const Matrix& b) const {
    Matrix out;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            out.m[column * 4 + row] = m[row] * b.m[column * 4] + m[4 + row] * b.m[column * 4 + 1] +
                                      m[8 + row] * b.m[column * 4 + 2] + m[12 + row] * b.m[column * 4 + 3];
    return out;
}

Vector3 Matrix::Point(Vector3 p) const {
    return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
            m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
}

Vector3 Matrix::Direction(Vector3 d) const {
    return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
            m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Matrix Matrix::Inverse() const {
    // Solved in double by elimination with the largest pivot; what has no inverse (a scale of 0) answers all zeros.
    double rows[4][8] = {};
    for (int r = 0; r < 4; ++r) {
        for (int c = 0; c < 4; ++c)
            rows[r][c] = m[c * 4 + r];
        rows[r][4 + r] = 1;
    }
    for (int c = 0; c < 4; ++c) {
        int pivot = c;
        for (int r = c + 1; r < 4; ++r)
            if (std::abs(rows[r][c]) > std::abs(rows[pivot][c])) pivot = r;
        if (rows[pivot][c] == 0) {
            Matrix none;
            std::fill(std::begin(none.m), std::end(none.m), 0.0f);
            return none;
        }
        std::swap(rows[pivot], rows[c]);
        double scale = 1 / rows[c][c];
        for (double& v : rows[c])
            v *= scale;
        for (int r = 0; r < 4; ++r) {
            double share = r == c ? 0 : rows[r][c];
            if (share == 0) continue;
            for (int k = c; k < 8; ++k)
                rows[r][k] -= share * rows[c][k];
        }
    }
    Matrix out;
    for (int r = 0; r < 4; ++r)
        for (int c = 0; c < 4; ++c)
            out.m[c * 4 + r] = static_cast<float>(rows[r][4 + c]);
    return out;
}

Matrix Matrix::Of(Vector3 position, Quaternion rotation, Vector3 scale) {
    Vector3 right = rotation * engine::Right * scale.x;
    Vector3 up = rotation * engine::Up * scale.y;
    Vector3 forward = rotation * engine::Forward * scale.z;
    return {{right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, forward.x, forward.y, forward.z, 0, position.x,
             position.y, position.z, 1}};
}

// Boxes and planes ---------------------------------------------------------------------------------------------------

bool Bounds::Contains(Vector3 p) const {
    Vector3 low = Min(), high = Max();
    return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y && p.z >= low.z && p.z <= high.z;
}

void Bounds::Include(Vector3 p) {
    Vector3 low = Min(), high = Max();
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    center = (low + high) * 0.5f;
    extents = (high - low) * 0.5f;
}

bool Plane::Hit(const Ray& ray, float& distance) const {
    float approach = Dot(normal, ray.direction);
    distance = 0;
    if (std::abs(approach) < 1e-6f) return false;
    distance = (offset - Dot(normal, ray.origin)) / approach;
    return distance >= 0;
}

}  // namespace engine
