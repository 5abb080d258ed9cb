/*
 * Writes and reads binary fields through the same Value methods, with isReading choosing the
 * direction, so one description of a message serves both. Writing appends to byData; reading goes
 * through Take, which moves along source.
 */
#include "net/game/DataTypeToByte.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/base/Text.h"

// Once broken, it stays so: later calls give nothing and the offset stands still.
std::span<const uint8_t> DataTypeToByte::Take(size_t size) {
    if (size > Left()) isBroken = true;
    if (isBroken) return {};
    offset += size;
    return source.subspan(offset - size, size);
}

// Lowest byte first: 0x0102 in two bytes is 02 01. True only after a successful read; otherwise
// bits keeps its value.
bool DataTypeToByte::Number(uint64_t& bits, size_t size) {
    if (!isReading) {
        for (size_t i = 0; i < size; ++i)
            byData.push_back(static_cast<uint8_t>(bits >> 8 * i));
        return false;
    }
    const std::span<const uint8_t> bytes = Take(size);
    if (isBroken) return false;
    bits = 0;
    for (size_t i = 0; i < size; ++i)
        bits |= uint64_t{bytes[i]} << 8 * i;
    return true;
}

// NaN and infinity end in Break() in either direction, and a read one never reaches value.
void DataTypeToByte::Value(float& value) {
    auto bits = std::bit_cast<uint32_t>(value);
    Value(bits);
    if (!std::isfinite(std::bit_cast<float>(bits))) return Break();
    value = std::bit_cast<float>(bits);
}

void DataTypeToByte::Value(double& value) {
    auto bits = std::bit_cast<uint64_t>(value);
    Value(bits);
    if (!std::isfinite(std::bit_cast<double>(bits))) return Break();
    value = std::bit_cast<double>(bits);
}

void DataTypeToByte::Value(const Gap& gap) {
    if (isReading)
        Take(gap.size);
    else
        byData.resize(byData.size() + gap.size);
}

// Written data is cut or filled with zeros to exactly size bytes: three bytes in a field of eight
// get five zeros.
void DataTypeToByte::Bytes(std::vector<uint8_t>& data, size_t size) {
    if (isReading) {
        const std::span<const uint8_t> bytes = Take(size);
        data.assign(bytes.begin(), bytes.end());
    } else {
        const size_t end = byData.size() + size;
        byData.insert(byData.end(), data.begin(), data.begin() + static_cast<ptrdiff_t>(std::min(size, data.size())));
        byData.resize(end);
    }
}

/// The text without the zeros that fill its field.
static std::string Unfilled(std::string_view text) {
    return std::string(engine::Trim(text, '\0'));
}

void DataTypeToByte::Value(const Ascii& field) {
    std::vector<uint8_t> bytes(field.text.begin(), field.text.end());
    Bytes(bytes, field.size);
    if (isReading) field.text = Unfilled(std::string(bytes.begin(), bytes.end()));
}

void DataTypeToByte::Value(const Utf16& field) {
    std::vector<uint8_t> bytes = isReading ? std::vector<uint8_t>() : engine::ToUtf16(field.text);
    if (bytes.size() > field.size) {
        bytes.resize(field.size);
        // The last byte is the upper half of a unit, and D8 to DB there starts a surrogate pair.
        // "a😀" is 61 00 3D D8 00 DE; cut to four bytes it ends in D8, so only 61 00 stays and
        // Bytes fills the rest.
        const bool isHalfAPair = (bytes.back() & 0xFC) == 0xD8;
        if (isHalfAPair) bytes.resize(field.size - 2);
    }
    Bytes(bytes, field.size);
    if (isReading) field.text = Unfilled(engine::FromUtf16(bytes));
}
