/*
 * Tells until when a player is kept from play or chat. BlockedUntil holds the list and the time of
 * its reading in statics, and has ReadBlocks read the table again once that time is `fresh` old or
 * more.
 */
#include "server/Blocks.h"

#include <algorithm>
#include <string>
#include <vector>

#include "data/JsonRows.h"
#include "data/ServerValues.h"

using engine::Date;

namespace {

struct Block {
    uint32_t usn;
    Blocked what;
    Date until;
};

}  // namespace

/// A table with a fault lifts no block: the list from before it stays.
static void ReadBlocks(std::vector<Block>& blocks) {
    const Date forEver(9999, 12, 31);
    std::vector<Block> read;
    const bool isWhole = ReadJsonRows("BlockData", "block", [&](RequiredValues& row) {
        const std::string what = row.Text("what");
        if (what != "play" && what != "chat") row.Blame("what");
        const Block block{row.Uint("usn"), what == "play" ? Blocked::Play : Blocked::Chat, row.Time("until", forEver)};
        if (row.fault.empty()) read.push_back(block);
    });
    // An empty list has nothing worth keeping, so then the sound rows of a faulty table are taken.
    if (isWhole || blocks.empty()) blocks = std::move(read);
}

Date BlockedUntil(uint32_t usn, Blocked what, Date now) {
    constexpr auto fresh = engine::TimeSpan::Of(0, 0, 0, 10);
    static std::vector<Block> blocks;
    static Date readAt{};
    // A clock that was set back also leads to a new reading.
    if (readAt.Never() || now < readAt || now >= readAt + fresh) {
        ReadBlocks(blocks);
        readAt = now;
    }
    Date until{};
    for (const Block& block : blocks)
        if (block.usn == usn && block.what == what) until = std::max(until, block.until);
    return until;
}
