/*
 * Encrypts and checks texts, and tests chat and names against word lists. Verify runs Decrypt,
 * then compares the digest at the front of the plain text with one made from the rest. The word
 * lists are shared by both filter methods and loaded by whichever needs them first.
 */
#include <algorithm>

#include "data/DataKey.h"
#include "data/ZKResourceInfoDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Cipher.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

static constexpr size_t DigestLength = 32;

/// Words that chat messages and names must not hold.
struct WordFilters {
    std::vector<std::string> chat, names;
};
static engine::Single<WordFilters> filters;

std::string ZKUtility::GetMD5String(std::string_view source) {
    return engine::Md5(source);
}

std::optional<std::string> ZKUtility::Decrypt(std::string_view toDecrypt) {
    auto bytes = engine::FromBase64(toDecrypt);
    return bytes ? engine::DecryptAes256Ecb(*bytes, DataKey()) : std::nullopt;
}

std::string ZKUtility::Encrypt(std::string_view toEncrypt) {
    return engine::ToBase64(engine::EncryptAes256Ecb(toEncrypt, DataKey()).value_or(""));
}

// The plain text is 32 characters of digest, then the body: 40 characters leave a body of 8. No
// value means that decryption failed; an empty one stands for empty input, a text too short, a
// digest that differs or an empty body.
std::optional<std::string> ZKUtility::Verify(std::string_view cipher) {
    if (cipher.empty()) {
        engine::Log::Error("Cipher is IsNullOrEmpty");
        return "";
    }
    auto plain = Decrypt(cipher);
    if (!plain) return std::nullopt;
    if (plain->empty()) engine::Log::Error("Decrypt is IsNullOrEmpty");
    if (plain->size() < DigestLength) return "";
    std::string body = plain->substr(DigestLength);
    plain->resize(DigestLength);
    return *plain == GetMD5String(body) ? body : "";
}

static std::vector<std::string> LoadWords(std::string_view name) {
    std::vector<std::string> words = engine::Lines(ZKResourceInfoDefine::ReadText(name).value_or(""));
    // An empty word is found in every text, so a blank line in the list would make all messages
    // dirty.
    std::erase(words, "");
    return words;
}

void ZKUtility::LoadFilterString() {
    filters->chat = LoadWords("Filters");
    filters->names = LoadWords("Filters_nickname");
}

// Words listed for names count here too, while ChatFilter replaces only those for chat.
bool ZKUtility::ContainsDirtyWord(std::string_view msg) {
    if (!filters.Made()) LoadFilterString();
    auto isIn = [msg](const std::string& word) { return msg.find(word) != msg.npos; };
    return std::any_of(filters->chat.begin(), filters->chat.end(), isIn) ||
           std::any_of(filters->names.begin(), filters->names.end(), isIn);
}

std::string ZKUtility::ChatFilter(std::string_view message) {
    if (!filters.Made()) LoadFilterString();
    std::string text(message);
    for (const std::string& word : filters->chat)
        text = engine::Replace(text, word, "***");
    return std::string(engine::TrimTyped(text));
}

int ZKUtility::NameWidth(std::string_view name) {
    // Four letters that count double and two digits make 10.
    int width = 0;
    for (size_t at = 0; at < name.size();)
        width += engine::IsOtherLetter(engine::NextChar(name, at)) ? 2 : 1;
    return width;
}
