/*
 * Collects orders with the step they came at and turns them into Base64 text and back. Add stamps
 * an order with the updator's stepsDone, Write stores the gaps between steps, and Read sums them
 * up again. Orders have to stay in ascending steps: a negative gap would take five bytes, and
 * ReadNumber accepts at most four.
 */
#include "match/BattleRecord.h"

#include <utility>

#include "engine/base/Cipher.h"
#include "sim/ZKFixedUpdator.h"

void BattleRecord::Add(std::vector<uint8_t> order) {
    const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    orders.push_back({updator ? updator->stepsDone : 0, std::move(order)});
}

// As text ------------------------------------------------------------------------------------------------------------
// The number of all steps; then each order: the steps since the last one, its length and its bytes. Numbers are written
// in sevens of bits, the lowest ones first.

static void WriteNumber(std::string& text, int number) {
    // 300 becomes the bytes 172 and 2: its low seven bits, 44, with the mark 128 for more to come,
    // then the rest.
    auto left = static_cast<uint32_t>(number);
    for (; left >= 0x80; left >>= 7)
        text += static_cast<char>(left | 0x80);
    text += static_cast<char>(left);
}

std::string BattleRecord::Write() const {
    std::string text;
    WriteNumber(text, steps);
    int last = 0;
    for (const auto& [step, bytes] : orders) {
        // Steps 5, 5 and 12 are written as 5, 0 and 7.
        WriteNumber(text, step - std::exchange(last, step));
        WriteNumber(text, static_cast<int>(bytes.size()));
        text.append(bytes.begin(), bytes.end());
    }
    return engine::ToBase64(text);
}

static std::optional<int> ReadNumber(std::string_view& text) {
    constexpr int longest = 28;  // bits: it stays far below the highest number
    int number = 0;
    for (int shift = 0; shift < longest && !text.empty(); shift += 7) {
        const auto next = static_cast<uint8_t>(text.front());
        text.remove_prefix(1);
        number |= (next & 0x7f) << shift;
        if (next < 0x80) return number;
    }
    return std::nullopt;
}

std::optional<BattleRecord> BattleRecord::Read(std::string_view text) {
    const auto bytes = engine::FromBase64(text);
    // Text that cannot be decoded leaves an empty view, on which ReadNumber fails.
    std::string_view left = bytes ? *bytes : std::string_view();
    const auto steps = ReadNumber(left);
    if (!steps) return std::nullopt;
    BattleRecord record;
    record.steps = *steps;
    for (int step = 0; !left.empty();) {
        const auto passed = ReadNumber(left), size = ReadNumber(left);
        // An empty order is refused, since IsForComputer reads the first byte.
        if (!passed || !size || *size == 0 || static_cast<size_t>(*size) > left.size()) return std::nullopt;
        step += *passed;
        // Both summands were below 2^28, so the addition cannot overflow before this check.
        if (step > record.steps) return std::nullopt;
        record.orders.push_back({step, {left.begin(), left.begin() + *size}});
        left.remove_prefix(static_cast<size_t>(*size));
    }
    return record;
}
