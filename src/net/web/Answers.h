#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Json.h"
#include "net/Web.h"

class ChampInfo;
class ItemInfo;

/// Reads the answer of one command into the account and the records of screens. `code` is what the server says, 200 for
/// success; the result goes to the screen that asked. Throws `BadAnswer` when the answer makes no sense.
using AnswerReader = int (*)(const engine::Json& answer, int code);

struct AnswerRow {
    WebServerRequest::Code command;
    AnswerReader read;
};

struct BadAnswer : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Null for commands whose answer nobody reads.
AnswerReader FindAnswerReader(WebServerRequest::Code command);

// One table for each file of commands.
std::span<const AnswerRow> AccountAnswers();
std::span<const AnswerRow> SocialAnswers();
std::span<const AnswerRow> ArenaAnswers();
std::span<const AnswerRow> ProgressAnswers();
std::span<const AnswerRow> GameAnswers();
std::span<const AnswerRow> ShopAnswers();
std::span<const AnswerRow> PurchaseAnswers();

/// Most readers: what a command changes when the server agrees. A refusal changes nothing.
template <void (*Take)(const engine::Json& answer)>
int OnSuccess(const engine::Json& answer, int code) {
    if (code == WebServerRequest::Success) Take(answer);
    return code;
}

/// Adds what the player has done in the battle that he ends: he has fought alone, and the server plays it again.
engine::Json::Entries WithRecord(engine::Json::Entries members);

// What many answers carry, each read by its one rule. A member that is absent changes nothing; a damaged one throws.

const char* Market();              // of this build, as the web server names it
const engine::Json& Asked();       // what the command that is answered has said
WebServerRequest::Gains& Gains();  // what its screen will show

void TakeUser(const engine::Json& answer);                         // "user": the account
void TakePurchasesOfToday(const engine::Json& daily);              // energy and coins bought for rubies
void TakeStones(const engine::Json& answer);                       // "champstone": soul stones of all champions
std::shared_ptr<ChampInfo> TakeChamp(const engine::Json& record);  // a champion's record; gives him, null without one
std::shared_ptr<ItemInfo> ReadItem(const engine::Json& record);    // gives it to nobody
void TakeSkin(const engine::Json& record);                         // the skins that a champion has
std::shared_ptr<ItemInfo> TakeItem(const engine::Json& record);    // into the inventory; null without one
std::vector<std::shared_ptr<ItemInfo>> TakeItems(const engine::Json& list);
std::vector<std::shared_ptr<ItemInfo>> ReadRewards(const std::string& text);  // "I:301:1,R:0:20"; none for ""
/// "goblinstages": how many the goblin has seen since his last visit. He comes to players who play the campaign a lot.
void CountStages(const engine::Json& answer, int stages);
/// "matchgifts": how many of the day's have been paid. An answer without them changes nothing.
void TakeMatchGifts(const engine::Json& answer);
/// A time of the server on this device's clock.
std::optional<engine::Date> ReadTime(const engine::Json& answer, std::string_view name);
engine::Date RequireTime(const engine::Json& answer, std::string_view name);  // throws without one
