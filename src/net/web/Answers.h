#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"
#include "net/WebServerRequest.h"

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

// What many answers carry, each read by its one rule. A member that is absent changes nothing; a damaged one throws.

WebServerRequest& Web();  // whose answer it is

void TakeUser(const engine::Json& answer);                         // "user": the account
void TakeStones(const engine::Json& answer);                       // "champstone": soul stones of all champions
std::shared_ptr<ChampInfo> TakeChamp(const engine::Json& record);  // a champion's record; gives him, null without one
std::shared_ptr<ItemInfo> TakeItem(const engine::Json& record);    // into the inventory; null without one
std::vector<std::shared_ptr<ItemInfo>> TakeItems(const engine::Json& list);
std::vector<std::shared_ptr<ItemInfo>> ReadRewards(const std::string& text);  // "I:301:1,R:0:20"; none for ""
