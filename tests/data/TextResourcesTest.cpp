/*
 * Checks the texts the game reads from outside its code: enciphered payloads, word lists, the
 * host's configuration and the language files. A TestContent stands in for the file tree, and
 * Options::Config() then reads the settings, so the content has to exist before that call. The
 * options are static and shared by all tests here; they return to their built-in values once the
 * content goes out of scope. The localization tests share a fixture that prepares both steps.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/draw/TextLayout.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKUtility.h"
#include "engine/interface/Widgets.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "support/TestContent.h"

using Options = ZKBuildOptionDefine;

// Puts the MD5 string of the payload in front of it and encrypts the two together, which is the
// layout Verify() checks before it hands the payload back.
static std::string Enciphered(const std::string& payload) {
    return ZKUtility::Encrypt(ZKUtility::GetMD5String(payload) + payload);
}

// Verify() has three outcomes: the payload if the digest fits, an empty string if the text
// deciphers but the digest does not fit or is cut short, and nullopt if it cannot be deciphered. A
// genuine empty payload therefore looks the same as a wrong digest.
TEST(EncipheredText, OpensOnlyWhatIsGenuine) {
    EXPECT_EQ(ZKUtility::Verify(Enciphered("<a>뜻</a>")), "<a>뜻</a>");
    EXPECT_EQ(ZKUtility::Verify(Enciphered("")), "");
    EXPECT_EQ(ZKUtility::Verify(ZKUtility::Encrypt(ZKUtility::GetMD5String("a") + "b")), "");
    EXPECT_EQ(ZKUtility::Verify(ZKUtility::Encrypt("short")), "");
    EXPECT_EQ(ZKUtility::Verify(""), "");
    for (const char* damaged : {"no base64!", "QUJD", "AAAAAAAAAAAAAAAAAAAAAA=="})
        EXPECT_EQ(ZKUtility::Verify(damaged), std::nullopt) << damaged;
}

TEST(WordFilters, MaskChatAndRefuseNames) {
    // The list mixes both kinds of line ending and has a blank line, which must not become an
    // empty word that matches everywhere.
    TestContent content{{"Config.txt", "[Config]\nEncrypt=false\n"},
                        {"Base/DataScript/Filters.txt", "ab\r\n\r\nBad\n**"},
                        {"Base/DataScript/Filters_nickname.txt", "Admin"}};
    Options::Config();
    // The outer spaces go and each "ab" ends as four asterisks, although "**" is itself a listed
    // word.
    EXPECT_EQ(ZKUtility::ChatFilter("  xabyab "), "x****y****");
    // "Admin" is listed for names alone, and "bad" differs from "Bad" in case, so chat keeps both.
    EXPECT_EQ(ZKUtility::ChatFilter("Admin bad"), "Admin bad");
    EXPECT_EQ(ZKUtility::ChatFilter("\u3000안녕 \u3000"), "안녕");
    for (const char* empty : {"", " \u3000 "})
        EXPECT_EQ(ZKUtility::ChatFilter(empty), "");
    // Names are held against both lists, and a listed word counts anywhere inside the name, but
    // case still matters.
    EXPECT_TRUE(ZKUtility::ContainsDirtyWord("xAdminx"));
    EXPECT_TRUE(ZKUtility::ContainsDirtyWord("TooBad"));
    EXPECT_FALSE(ZKUtility::ContainsDirtyWord("admin"));
}

TEST(BuildOptions, ComeFromTheHostAndFallBackByKey) {
    {
        TestContent content{};
        engine::Host::Set().configuration = "";
        Options::Config();
        EXPECT_EQ(Options::productionType, Options::Publish);
        EXPECT_EQ(Options::version, "1.37");
        EXPECT_TRUE(Options::useEncrypt && Options::useTracking && Options::useGameDataInApp);
        EXPECT_FALSE(Options::useDebugLog || Options::skipNotice);

        // Each bad value falls back alone: "Klingon" gives System and "0" is no word for false, so
        // encryption stays on. "TRUE" and "False" are taken whatever their case.
        engine::Host::Set().configuration =
            "[Config]\nProduction=Demo\nMarket=2\nLocale=Klingon\nVersion=2.0\nDebug=TRUE\nEncrypt=0\nInApp=False";
        Options::Config();
        EXPECT_EQ(Options::productionType, Options::Demo);
        EXPECT_EQ(Options::market, ZKInAppPurchaseEvent::Apple);
        EXPECT_EQ(Options::locale, ZKLocalization::System);
        EXPECT_EQ(Options::version, "2.0");
        EXPECT_TRUE(Options::useDebugLog && Options::useEncrypt);
        EXPECT_FALSE(Options::useGameDataInApp);
    }
    EXPECT_EQ(Options::productionType, Options::DeveloperTest) << "the next run begins with the built-in values";
    EXPECT_EQ(Options::version, "1.37");
}

// The content member is built before the constructor body, so Config() finds its files. No
// Japanese file exists, and the ja_JP device ends up with English texts.
struct LocalizationTest : testing::Test {
    TestContent content{{"Config.txt", "[Config]\nEncrypt=false\n"},
                        {"Base/DataScript/English.txt",
                         "// note = x\n // odd = 1\n hello = Hi \\n there = you\nempty\n\nhello2=a\nhello2=b"},
                        {"Base/DataScript/Korean.txt", "hello = 안녕"},
                        {"Base/DataScript/Encrypt/Chinese.txt", "damaged"}};
    LocalizationTest() {
        engine::Host::Set().locale = "ja_JP";
        Options::Config();
    }
};

TEST_F(LocalizationTest, ReadsTheFileOfTheDevicesLanguage) {
    // The line is cut at each "=" and the second piece is the value, so "= you" is lost. The
    // written backslash and n become a line feed.
    EXPECT_EQ(ZKLocalization::getString("hello"), "Hi \n there");
    // The space before the slashes keeps this line from being a comment; the key is trimmed
    // afterwards.
    EXPECT_EQ(ZKLocalization::getString("// odd"), "1");
    EXPECT_FALSE(ZKLocalization::Contains("// note"));
    // A line without "=" is a key with an empty text, whereas an unknown key comes back as itself.
    EXPECT_EQ(ZKLocalization::getString("empty"), "");
    EXPECT_EQ(ZKLocalization::getString("hello2"), "b");
    EXPECT_EQ(ZKLocalization::getString("unknown"), "unknown");
    EXPECT_EQ(ZKLocalization::LocaleString(), "-EN");
    EXPECT_EQ(ZKLocalization::LocaleString("play"),
              (std::vector<std::string>{"play-KO", "play-EN", "play-CN", "play-TW"}));
}

TEST_F(LocalizationTest, KeepsTheChosenLanguage) {
    ZKLocalization::getString("hello");
    // English is already in use after the first read, so choosing it again stores no setting.
    ZKLocalization::SetLanguage(ZKLocalization::English);
    EXPECT_FALSE(engine::Settings::Has("SystemLanguage"));
    ZKLocalization::SetLanguage(ZKLocalization::Korean);
    EXPECT_EQ(engine::Settings::Int("SystemLanguage"), 1);
    EXPECT_EQ(ZKLocalization::getString("hello"), "안녕");

    ZKLocalization::SetLanguage(ZKLocalization::Japanease);
    EXPECT_EQ(ZKLocalization::getString("hello"), "안녕") << "without a file the texts stay";
    // With encryption on, the file in the Encrypt folder counts, and its content does not pass the
    // check.
    Options::useEncrypt = true;
    ZKLocalization::SetLanguage(ZKLocalization::Chinese);
    EXPECT_EQ(ZKLocalization::getString("hello"), "안녕") << "nor is a damaged one taken";
}

// One Han code point is drawn differently by region. The label's text is set once, so Layout() has
// to notice the change of language by itself. After one of the two equal forms is removed, four
// different glyphs must remain.
TEST_F(LocalizationTest, HanziAreWrittenAsTheLanguageWritesThem) {
    engine::Label* label = engine::Object::Make("Label")->Add<engine::Label>();
    label->text = "骨";
    std::vector<uint32_t> forms;
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        ZKLocalization::SetLanguage(static_cast<ZKLocalization::Locale>(language));
        forms.push_back(label->Layout().glyphs.at(0).glyph);
    }
    EXPECT_EQ(forms[1], forms[2]) << "English texts have those of the mainland";
    forms.erase(forms.begin() + 1);
    EXPECT_EQ(std::set(forms.begin(), forms.end()).size(), 4u) << "also of a text that is shown already";
}
