// JSON, INI, ciphers and Base64.

#include <gtest/gtest.h>

#include <ctime>

#include "engine/base/Cipher.h"
#include "engine/base/Ini.h"
#include "engine/base/Json.h"

using engine::Ini;
using engine::Json;

TEST(Json, MembersKeepTheirOrderAndNumbersAreNoTexts) {
    Json body;
    body["usn"] = "12";
    body["code"] = 206;
    // Indexing an absent member makes it, here first "at" and then "x"; Add likewise turns a new
    // value into a list. The float is written as 0.1, not with the further digits that it has as a
    // double.
    body["at"]["x"] = 0.1f;
    body["at"]["list"].Add(true);
    body["at"]["list"].Add(nullptr);
    body["list"] = Json::List();
    body["list"].Add(-1);
    body["list"].Add("a\"\\\n가\x01");
    // Assigning to an existing name keeps its place, so usn still leads the text.
    body["usn"] = "13";
    const std::string text = body.Write();
    EXPECT_EQ(text, R"({"usn":"13","code":206,"at":{"x":0.1,"list":[true,null]},"list":[-1,"a\"\\\n가\u0001"]})");
    EXPECT_EQ(Json::Parse(text), body);
    EXPECT_TRUE(body["usn"].IsText());
    EXPECT_TRUE(body["code"].IsNumber());
}

TEST(Json, ReadsValuesWithFallbacks) {
    const Json answer = *Json::Parse(R"({"code":200,"big":9007199254740993,"r":2.5,"t":"7","b":true,"o":{"z":1,"a":2},
                                         "l":[{"x":1},{"x":2}],"code":201})");
    EXPECT_EQ(answer["code"].Integer(), 201);  // the last of equal names counts
    // This is 2^53 + 1, which a double can't hold, so whole numbers must not pass through one.
    EXPECT_EQ(answer["big"].Integer(), 9007199254740993);
    EXPECT_EQ(answer["r"].Integer(), 2);
    EXPECT_EQ(answer["r"].ToText(), "2.5");
    // Integer and Text don't convert between numbers and texts but return the fallback; ToText
    // writes either as text.
    EXPECT_EQ(answer["t"].Integer(-1), -1);
    EXPECT_EQ(answer["t"].ToText(), "7");
    EXPECT_EQ(answer["code"].Text(), "");
    // A missing member of a constant value reads as none, which can be indexed further. Find tells
    // absence by a null pointer instead.
    EXPECT_EQ(answer["missing"]["deeper"].Integer(-1), -1);
    EXPECT_EQ(answer.Find("missing"), nullptr);
    EXPECT_EQ(answer["o"].Members().front().name, "z");
    EXPECT_EQ(answer["l"].At(1)["x"].Integer(), 2);
    EXPECT_TRUE(answer["l"].At(2).IsNone());
    // Too large for 64 bits, so the result stops at the limit; a plain cast would be undefined.
    EXPECT_EQ(Json(1e300).Integer(), INT64_MAX);
}

TEST(Json, MembersStayWhereTheyAreWhileOthersAreAdded) {
    Json answer = Json::Object();
    // This reference must stay valid while a hundred members join and even after the whole object
    // is moved. Storage that relocates its members would leave it dangling.
    Json& list = answer["list"] = Json::List();
    for (int i = 0; i < 100; ++i)
        answer[std::to_string(i)] = i;
    list.Add("here");
    // Adds third, then second, then first. Each assignment copies from a member just made while
    // another joins, which again needs members that stay in place.
    answer["first"] = answer["second"] = answer["third"] = 3;
    const Json moved = std::move(answer);
    EXPECT_EQ(&moved["list"], &list);
    EXPECT_EQ(moved["list"].At(0).Text(), "here");
    EXPECT_EQ(moved["first"], Json(3));
    EXPECT_EQ(moved.Members().back().name, "first") << "the right side comes first";
}

TEST(Json, TheLatestValueOfANameCountsInThePlaceOfTheFirst) {
    std::string text = "{";
    // Every name from 0 to 99999 comes twice. So 99999 ends with 199999, and 5 gets 5, then
    // 100005, and at last -1 from the end of the text.
    for (int i = 0; i < 200'000; ++i)
        text += "\"" + std::to_string(i % 100'000) + "\":" + std::to_string(i) + ",";
    const std::clock_t begun = std::clock();  // of this process: others may be busy
    const Json read = *Json::Parse(text + "\"5\":-1}");
    // Comparing each name with all those before it would take about ten thousand million
    // comparisons and miss this limit.
    EXPECT_LT(std::clock() - begun, 3 * CLOCKS_PER_SEC) << "in proportion to its length";
    ASSERT_EQ(read.Size(), 100'000u);
    EXPECT_EQ(*std::next(read.Members().begin(), 5), (Json::Member{"5", -1}));
    EXPECT_EQ(read.Members().back(), (Json::Member{"99999", 199'999}));
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":{},"a":[]})")->Write(), R"({"a":[],"b":{}})");
}

TEST(Json, MalformedTextFails) {
    // Includes what lenient parsers accept: a comma before the end, single quotes, bare names, a
    // leading zero and a byte that isn't UTF-8.
    for (const std::string text :
         {"", "{", "{\"a\":}", "[1,]", "{\"a\":1}x", "nul", "'a'", "{a:1}", "\"\xff\"", "[01]"})
        EXPECT_FALSE(Json::Parse(text)) << text;
    // Nesting this deep must end as a failed parse and not exhaust the stack.
    EXPECT_FALSE(Json::Parse(std::string(100000, '[')));
    std::string error;
    EXPECT_FALSE(Json::Parse("[1 2]", &error));
    EXPECT_NE(error, "");
}

TEST(Ini, FindsKeysInAnyLetterCase) {
    const Ini ini(
        "\r\nstray=1\n [ Config ] ; text\r\n  Market = Google \n#Debug=true\n;x\nDEBUG=TRUE\nurl=a=b;c\nempty=\n"
        "market=Apple\n[Other]\nmarket=KT\nno sense");
    // Within a section the later of two equal keys counts, whatever their case, so Apple replaces
    // Google.
    EXPECT_EQ(ini.Get("config", "MARKET"), "Apple");
    EXPECT_EQ(ini.Get("Other", "Market"), "KT");
    // Keys before the first section belong to the section with the empty name.
    EXPECT_EQ(ini.Get("", "stray"), "1");
    // The first equals sign splits the line; later ones and the semicolon are part of the value.
    EXPECT_EQ(ini.Get("Config", "url"), "a=b;c");
    // A key without a value is still found, so the fallback isn't used.
    EXPECT_EQ(ini.Get("Config", "empty", "x"), "");
    EXPECT_EQ(ini.Get("Config", "missing", "x"), "x");
    EXPECT_EQ(ini.Find("Missing", "market"), nullptr);
    EXPECT_TRUE(ini.GetBool("Config", "Debug", false));
    EXPECT_TRUE(ini.GetBool("Config", "Market", true));  // no boolean
}

// Turns each pair of hex digits into a byte: "fbff00" gives 251, 255 and 0. The length must be
// even, as a lone last digit would become a byte of its own.
static std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

TEST(Cipher, Md5AndBase64MatchKnownValues) {
    EXPECT_EQ(engine::Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(engine::Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {Bytes("fbff00"), "+/8A"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(engine::ToBase64(bytes), text);
        EXPECT_EQ(engine::FromBase64(text), bytes);
    }
    EXPECT_EQ(engine::FromBase64(" Zm9v\r\nYmFy\n"), "foobar");
    // Refused are missing or misplaced padding, anything after the padding, and characters of
    // other alphabets such as the minus sign.
    for (const char* text : {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Zm9*", "Zm9-", "Zm9vYmF-", "{\"a\":1}x", "Z=g="})
        EXPECT_EQ(engine::FromBase64(text), std::nullopt) << text;
}

TEST(Cipher, AesMatchesKnownValues) {
    const std::string block = Bytes("6bc1bee22e409f96e93d7e117393172a");
    const std::string key256 = Bytes("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
    const std::string key128 = Bytes("2b7e151628aed2a6abf7158809cf4f3c");
    const std::string start = Bytes("000102030405060708090a0b0c0d0e0f");
    // Padding adds a second block to an input of exactly 16 bytes, so just the first one is
    // compared with the known value.
    EXPECT_EQ(engine::EncryptAes256Ecb(block, key256)->substr(0, 16), Bytes("f3eed1bdb5d2a03c064b5a7e3db181f8"));
    EXPECT_EQ(engine::EncryptAes128Cbc(block, key128, start)->substr(0, 16), Bytes("7649abac8119b246cee98e9b12e9197d"));

    for (size_t size : {0, 1, 15, 16, 17, 1000}) {
        const std::string text(size, 'x');
        const std::string ecb = *engine::EncryptAes256Ecb(text, key256);
        const std::string cbc = *engine::EncryptAes128Cbc(text, key128, start);
        // One to sixteen bytes of padding are added: sizes 0 and 15 give 16, while 16 and 17 give
        // 32.
        EXPECT_EQ(ecb.size(), size / 16 * 16 + 16);
        EXPECT_EQ(engine::DecryptAes256Ecb(ecb, key256), text);
        EXPECT_EQ(engine::DecryptAes128Cbc(cbc, key128, start), text);
    }
}

TEST(Cipher, BadInputIsAnError) {
    const std::string key(32, 'k'), half(16, 'k');
    const std::string good = *engine::EncryptAes256Ecb("some text that is longer", key);
    std::string wrongEnd = good;
    // In this mode a changed byte garbles its whole block when decrypted, here the one with the
    // padding.
    wrongEnd.back() ^= 1;
    EXPECT_EQ(engine::DecryptAes256Ecb(wrongEnd, key), std::nullopt);
    // The text has 24 bytes and fills two blocks. The first ends with the letter i, 105, which is
    // no padding length from 1 to 16.
    EXPECT_EQ(engine::DecryptAes256Ecb(good.substr(0, 16), key), std::nullopt);  // a whole block, but no padding
    EXPECT_EQ(engine::DecryptAes256Ecb(good.substr(0, 20), key), std::nullopt);
    // Even an empty text encrypts to 16 bytes, so no bytes at all can't be a result of encrypting.
    EXPECT_EQ(engine::DecryptAes256Ecb("", key), std::nullopt);
    EXPECT_EQ(engine::DecryptAes256Ecb(good, half), std::nullopt);
    EXPECT_EQ(engine::EncryptAes256Ecb("x", half), std::nullopt);
    EXPECT_EQ(engine::EncryptAes128Cbc("x", half, "short"), std::nullopt);
}
