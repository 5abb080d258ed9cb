#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// The texts of the game in the player's language, by key.
class ZKLocalization {
public:
    enum Locale : int { System, Korean, English, Chinese, ChineseTW, Japanease };

    static ZKLocalization* Singleton();

    static std::string getString(const std::string& key);  // the key itself when there is no such text
    /// The same text for somebody who reads another language: "KO"; English when there is no such language.
    static std::string getString(const std::string& key, std::string_view localeCode);
    /// What follows a place in a ranking, where it depends on the last digit: "th|st|nd|rd".
    static std::string getString(const std::string& key, int place);
    static bool Contains(const std::string& key);
    static void SetLanguage(Locale next);
    static void LoadLanguage();
    void Load(std::string_view text);

    static Locale CurrentLocale();
    static std::string LocaleCode();    // "KO", "EN", "CN", "TW", "JA"
    static std::string LocaleString();  // "-KO": ends the names of localised pictures
    static std::vector<std::string> LocaleKeyString();
    static std::vector<std::string> LocaleString(const std::string& key);

    std::unordered_map<std::string, std::string> LangData;
    Locale locale;
    bool hasFailed = false;  // no texts were found: they are not looked for at every look-up

    ZKLocalization();
};
