/*
 * Keeps a table of texts by key and answers look-ups from it. The first look-up loads the table
 * through Texts and LoadLanguage, which settles the locale, reads the file named after it and
 * passes the text to Load. Look-ups for a reader of another language use separate tables, so the
 * player's own stays as it is. SetLanguage stores the choice and loads at once.
 */
#include "data/ZKLocalization.h"

#include <algorithm>
#include <map>

#include "data/EnumNames.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKResourceInfoDefine.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/draw/Font.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"

// Indexed by Locale; System has no code of its own.
static constexpr const char* Codes[] = {"", "KO", "EN", "CN", "TW", "JA"};
static constexpr const char* StoredLanguage = "SystemLanguage";

static ZKLocalization::Locale DeviceLocale() {
    std::string device = engine::Host::Locale();
    if (device == "ko_KR") return ZKLocalization::Korean;
    if (device == "zh_CN") return ZKLocalization::Chinese;
    if (device == "zh_TW") return ZKLocalization::ChineseTW;
    return ZKLocalization::English;
}

ZKLocalization::ZKLocalization() : locale(ZKBuildOptionDefine::locale) {}

ZKLocalization* ZKLocalization::Singleton() {
    static engine::Single<ZKLocalization> texts;
    return &*texts;
}

/// The table, loaded when it is empty. A file that could not be loaded is not tried again for the same language.
static const std::unordered_map<std::string, std::string>& Texts() {
    auto& all = *ZKLocalization::Singleton();
    if (all.LangData.empty() && !all.hasFailed) ZKLocalization::LoadLanguage();
    return all.LangData;
}

std::string ZKLocalization::getString(const std::string& key) {
    if (key.empty()) return key;
    auto found = Texts().find(key);
    return found == Texts().end() ? key : found->second;
}

std::string ZKLocalization::getString(const std::string& key, int place) {
    const auto endings = engine::Split(getString(key), '|');
    const auto last = static_cast<size_t>(place / 10 % 10 == 1 ? 0 : place % 10);
    // With "th|st|nd|rd", 22 gives "nd", 12 gives "th" because of its tens digit, and 7 gives "th"
    // because the list has no eighth ending.
    return endings[last < endings.size() ? last : 0];
}

std::string ZKLocalization::getString(const std::string& key, std::string_view localeCode) {
    static engine::Single<std::map<Locale, ZKLocalization>> languages;
    // The search starts at Korean so that an empty code does not match System.
    const auto* code = std::find(Codes + Korean, std::end(Codes), localeCode);
    const Locale locale = code == std::end(Codes) ? English : Locale(code - Codes);
    const auto [language, isNew] = languages->try_emplace(locale);
    // Each language is read once; if its file is not found, its table stays empty and look-ups
    // return the key.
    if (isNew) language->second.Load(ZKResourceInfoDefine::ReadText(NameOf(locale)).value_or(""));
    const auto& texts = language->second.LangData;
    const auto found = texts.find(key);
    return found == texts.end() ? key : found->second;
}

bool ZKLocalization::Contains(const std::string& key) {
    return !key.empty() && Texts().contains(key);
}

void ZKLocalization::SetLanguage(Locale next) {
    if (next == Singleton()->locale) return;
    Singleton()->locale = next;
    engine::Settings::SetInt(StoredLanguage, next);
    LoadLanguage();
}

void ZKLocalization::LoadLanguage() {
    auto& self = *Singleton();
    // A locale set by the build or by SetLanguage wins; only System is resolved here, before
    // LocaleCode and NameOf use it.
    if (self.locale == System) {
        int stored = engine::Settings::Int(StoredLanguage);  // 0, also for a value that is no language: none chosen
        self.locale = stored > System && stored <= Japanease ? Locale(stored) : DeviceLocale();
    }
    engine::Fonts::SetHanzi(LocaleCode());
    const std::string_view name = NameOf(self.locale);
    const std::optional<std::string> text = ZKResourceInfoDefine::ReadText(name);
    if (text) {
        self.Load(*text);
    } else {
        engine::Log::Warning("can't find {0}.txt file from local.", name);
    }
    // After a failed read the former texts stay, so this is true only when there are none at all.
    self.hasFailed = self.LangData.empty();
}

void ZKLocalization::Load(std::string_view text) {
    LangData.clear();
    for (const std::string& line : engine::Lines(text)) {
        if (line.starts_with("//")) continue;
        std::string pieces[2];  // what follows a second "=" is dropped
        int count = 0;
        for (std::string& piece : engine::Split(line, '='))
            if (!piece.empty() && count < 2) pieces[count++] = engine::Trim(piece);
        // A key that comes twice keeps its last text. "A=b=c" gives "b" under "A", and a line of
        // "A=" gives an empty text.
        if (count > 0) LangData[pieces[0]] = engine::Replace(pieces[1], "\\n", "\n");
    }
}

ZKLocalization::Locale ZKLocalization::CurrentLocale() {
    return Singleton()->locale;
}
std::string ZKLocalization::LocaleCode() {
    return Codes[CurrentLocale()];
}
std::string ZKLocalization::LocaleString() {
    return "-" + LocaleCode();
}
std::vector<std::string> ZKLocalization::LocaleKeyString() {
    // The end is exclusive: KO, EN, CN and TW, without JA.
    return {Codes + Korean, Codes + ChineseTW + 1};
}
std::vector<std::string> ZKLocalization::LocaleString(const std::string& key) {
    std::vector<std::string> names = LocaleKeyString();
    for (std::string& name : names)
        name = key + "-" + name;
    return names;
}
