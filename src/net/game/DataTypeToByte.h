#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

/// Goes through the values of a packet, little-endian: made from a received packet it reads them, otherwise it writes
/// them. So a record names its fields once, for client and server alike: `wire(usn, DataTypeToByte::Gap{1}, level);`
class DataTypeToByte {
public:
    /// Bytes without meaning: 0 when written, skipped when read.
    struct Gap {
        size_t size;
    };
    /// Text in a field of so many bytes, the rest of it 0. A longer one is cut between two characters.
    struct Ascii {
        std::string& text;
        size_t size;
    };
    struct Utf16 {
        std::string& text;
        size_t size;
    };

    DataTypeToByte() = default;  // writes
    explicit DataTypeToByte(std::span<const uint8_t> packet) : isReading(true), source(packet) {}

    template <class... Values>
    void operator()(Values&&... values) {
        (Value(values), ...);
    }
    void Value(std::integral auto& value) {
        auto bits = static_cast<uint64_t>(value);
        if (Number(bits, sizeof(value))) value = static_cast<std::remove_reference_t<decltype(value)>>(bits);
    }
    void Value(float& value);
    void Value(double& value);
    void Value(const Gap& gap);
    void Value(const Ascii& field);
    void Value(const Utf16& field);
    template <class T, size_t Count>
    void Value(std::array<T, Count>& values) {
        for (T& value : values)
            Value(value);
    }
    void Bytes(std::vector<uint8_t>& data, size_t size);  // shorter data is filled up with 0 when written

    bool IsReading() const { return isReading; }
    size_t Left() const { return source.size() - offset; }  // while reading
    /// A value would have reached beyond the end, or was no number at all. Nothing is read from there on.
    bool IsBroken() const { return isBroken; }
    void Break() { isBroken = true; }

    std::vector<uint8_t> byData;  // what has been written

private:
    bool Number(uint64_t& bits, size_t size);  // true when it has been read
    std::span<const uint8_t> Take(size_t size);

    bool isReading = false, isBroken = false;
    std::span<const uint8_t> source;
    size_t offset = 0;
};
