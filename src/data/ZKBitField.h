/*
 * Pure helpers for bit flags, with signed and unsigned overloads; the result is returned and the
 * argument stays as it was.
 */
#pragma once

#include <cstdint>

/// Flags in a 32-bit word.
struct ZKBitField {
    // All bits of `value` must be set: 6 against 2 passes, 6 against 3 fails, and a `value` of 0
    // passes with any target.
    static constexpr bool BitCheck(uint32_t target, uint32_t value) { return (target & value) == value; }
    static constexpr bool BitCheck(int32_t target, int32_t value) { return (target & value) == value; }
    static constexpr uint32_t Add(uint32_t target, uint32_t value) { return target | value; }
    static constexpr int32_t Add(int32_t target, int32_t value) { return target | value; }
    static constexpr uint32_t Remove(uint32_t target, uint32_t value) { return target & ~value; }
    static constexpr int32_t Remove(int32_t target, int32_t value) { return target & ~value; }
    // Replaces the whole word; the old one is ignored.
    static constexpr uint32_t Set(uint32_t, uint32_t value) { return value; }
    static constexpr int32_t Set(int32_t, int32_t value) { return value; }
};
