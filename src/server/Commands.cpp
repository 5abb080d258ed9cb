/*
 * Gives handlers checked access to a client's message, and makes session and game keys. Int and
 * Text go through Member, so a missing member, or one that is neither text nor number, ends in a
 * thrown Refusal. BeginSession and ClientOf share the form of a login key: token, dot, secret.
 */
#include "server/Commands.h"

#include <algorithm>
#include <limits>
#include <random>

#include "account/ChampSkinManager.h"
#include "data/RegisterData.h"
#include "data/ResourceInfoManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "match/DungeonData.h"

static const engine::Json& Member(const Command& command, std::string_view name) {
    const engine::Json* member = command.message.Find(name);
    if (!member || !(member->IsText() || member->IsNumber())) throw Refusal{Refusal::BadMessage};
    return *member;
}

int Command::Int(std::string_view name) const {
    const engine::Json& member = Member(*this, name);
    int value = 0;
    const bool isFine = engine::ReadInt(member.ToText(), value) && value > std::numeric_limits<int>::min();
    if (!isFine) throw Refusal{Refusal::BadMessage};  // the lowest one has no number below it to count from
    return value;
}

std::string Command::Text(std::string_view name) const {
    return Member(*this, name).ToText();
}

/// Each element is looked up, and matches stand still until the answer is there.
const std::vector<engine::Json>& Command::List(std::string_view name) const {
    constexpr size_t longest = 50;
    const std::vector<engine::Json>& elements = message[name].Elements();
    if (elements.size() > longest) throw Refusal{Refusal::BadMessage};
    return elements;
}

int Command::Reported(std::string_view name) const {
    return engine::IntOr(report[name].ToText());
}

/// Whoever plays within this process, as when matches are measured, has no address and leaves no lines.
void Command::Note(const std::string& what) const {
    // The address is tested first, so an empty one never reaches Take.
    if (address.empty() || !allowances.logLines.Take(address, now)) return;
    std::string line = engine::Format("{0} Player {1} at {2} {3}", now.ToText(), account.usn, address, what);
    // Line breaks and other control characters become spaces, so a note stays on one line. Bytes
    // of UTF-8 letters, negative where char is signed, are left alone.
    std::replace_if(
        line.begin(), line.end(), [](char letter) { return letter >= 0 && letter < ' '; }, ' ');
    engine::Log::Write(engine::LogLevel::Log, line, std::source_location::current());
}

std::string Command::GameAddress() const {
    // A host without a port is kept whole, as substr then runs to the end.
    return host.substr(0, host.find(':')) + ":" + engine::ToText(gamePort);
}

std::string Command::BeginSession() {
    account.loginKey = signIn.token + "." + NewSecret(16);
    return account.loginKey;
}

std::string ClientOf(const std::string& loginKey) {
    // The key is cut at its first dot, so a token must not hold one itself.
    return loginKey.substr(0, loginKey.find('.'));
}

std::string NewSecret(int length) {
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    std::random_device random;
    // Both bounds are included: 62 letters give places 0 to 61.
    std::uniform_int_distribution<size_t> any(0, letters.size() - 1);
    std::string secret;
    while (length-- > 0)
        secret += letters[any(random)];
    return secret;
}

int NewGameKey() {
    std::random_device random;
    // From 1 to the largest int, so a key is never 0.
    return std::uniform_int_distribution<int>(1)(random);
}

void LoadRules() {
    RegisterData();
    RegisterDungeonData();
    RegisterChampSkinManager();
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    tables->StartLoadResourceInfo();
}
