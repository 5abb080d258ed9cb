/*
 * Holds integer points with two and three coordinates that can be added, subtracted, compared and
 * used as keys in hashed containers. The arithmetic of both goes through ZKPointInt2::Wrap, and
 * the hash of the larger point builds on that of the smaller.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

/// A tile of the battlefield: column and row. Sums wrap around.
struct ZKPointInt2 {
    int32_t x = 0, y = 0;

    static const ZKPointInt2 ZERO, INVALID;  // the same value: `INVALID` only begins what a lookup then fills

    constexpr bool operator==(const ZKPointInt2&) const = default;
    constexpr ZKPointInt2 operator+(ZKPointInt2 b) const { return {Wrap(x, b.x, 1), Wrap(y, b.y, 1)}; }
    constexpr ZKPointInt2 operator-(ZKPointInt2 b) const { return {Wrap(x, b.x, -1u), Wrap(y, b.y, -1u)}; }

    // Calculates unsigned, where overflow is defined, and converts back. A sign of -1u subtracts:
    // 5 and 7 give 4294967294, which becomes -2.
    static constexpr int32_t Wrap(int32_t a, int32_t b, uint32_t sign) {
        return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b) * sign);
    }
};
// Defined here because the struct must be complete before constants of its own type can be built.
inline constexpr ZKPointInt2 ZKPointInt2::ZERO{}, ZKPointInt2::INVALID{};

/// A cell of the line-of-sight plates.
struct ZKPointInt3 {
    int32_t x = 0, y = 0, z = 0;

    static const ZKPointInt3 ZERO, INVALID;

    constexpr bool operator==(const ZKPointInt3&) const = default;
    constexpr ZKPointInt3 operator+(ZKPointInt3 b) const {
        return {ZKPointInt2::Wrap(x, b.x, 1), ZKPointInt2::Wrap(y, b.y, 1), ZKPointInt2::Wrap(z, b.z, 1)};
    }
    constexpr ZKPointInt3 operator-(ZKPointInt3 b) const {
        return {ZKPointInt2::Wrap(x, b.x, -1u), ZKPointInt2::Wrap(y, b.y, -1u), ZKPointInt2::Wrap(z, b.z, -1u)};
    }
};
inline constexpr ZKPointInt3 ZKPointInt3::ZERO{}, ZKPointInt3::INVALID{};

template <>
struct std::hash<ZKPointInt2> {
    size_t operator()(ZKPointInt2 p) const {
        // The casts keep a negative coordinate from spreading its sign into the upper 32 bits: a y
        // of -1 adds 4294967295.
        return static_cast<uint32_t>(p.x) * size_t{0x9E3779B97F4A7C15} + static_cast<uint32_t>(p.y);
    }
};
template <>
struct std::hash<ZKPointInt3> {
    size_t operator()(ZKPointInt3 p) const {
        return std::hash<ZKPointInt2>()({p.x, p.y}) * size_t{0x9E3779B97F4A7C15} + static_cast<uint32_t>(p.z);
    }
};
