/*
 * Throws damaged input at the answer readers and at the deciphering and parsing of texts, and
 * expects nothing worse than a refusal. For the readers, one large answer is built with the
 * members of many commands, its values are collected as replacements, and a newly damaged copy
 * goes to the readers in every round. The second test damages bytes instead of values. Both draw
 * from the same dice, so their throws depend on what ran before in the process. A minimum of
 * accepted input at the end keeps the tests from passing because everything was refused.
 */
#include <random>

#include "net/ZKSecurityAES.h"
#include "net/web/Answers.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"

using engine::Json;

namespace {

// The seed is fixed, so the same tests in the same order get the same throws. One more or one less
// call of Below shifts all later throws, and with them the numbers that the tests compare at their
// end.
std::mt19937 dice(5);  // goes on when the test is repeated

// Gives 0 to end - 1. The end must not be 0, as that would divide by zero.
size_t Below(size_t end) {
    return dice() % end;
}

/// Everything that answers hold.
Json SoundAnswer() {
    // The result of Parse is used unchecked, so this text has to stay valid JSON. The members
    // "champ" and "relic" are left out here because their form depends on the command; the test
    // puts them in.
    Json answer = *Json::Parse(R"({
        "web": "a", "chat": 3, "client": "1.0", "patch": 3, "usn": 12, "nickname": "Ann", "iconid": 3, "key": "k",
        "ip": "127.0.0.1:9", "notice": "Hi", "sgp": 1, "servercode": 2, "reward": "I:301:1,CS:3:5,C:0:10,R:0:2",
        "notices": [{"id": 1, "type": "N", "content": "News"}], "friends": [{"usn": 8, "lv": 3, "time": "2024-05-06 18:00:00"}],
        "friend": {"usn": 9, "champ": 3}, "invite": [{"usn": 8, "idx": 4, "ip": "h:1", "map": 2}], "idx": 7,
        "msgs": [{"idx": 8, "usn": 1, "msg": "hi"}], "NRank": [{"usn": 8, "rank": 1, "cnt": 10, "win": 4}], "PRank": [{"usn": 9}],
        "myNRank": {"rank": 3, "cnt": 0}, "rchamps": [{"champid": 3, "kda": 1.5}], "champs": [{"champid": 4}], "rank": "1,2,3,4,5",
        "servertime": "2024-05-06 18:00:00", "blocktime": "", "chatblock": "", "loginkey": "l", "guid": "g", "goblintime": "",
        "mkey": 2, "mkrewad": 1, "daily": {"energy": 1, "coin": 1, "lcoin": 0, "glory": 2, "cave": 2, "colosseum": 3, "adpost": 1},
        "mission": [0, 1, 2, 3, 0, 0, 1, 5, 6, 7, 8, 9], "maxstg": 20, "skin": [{"champid": 3, "skinid": "1"}],
        "campaign": [{"stgid": 3, "normal": 3, "elite": 1, "rest": 2, "init": 0}], "ischeckin": 0, "champstone": {"cp1": 4, "cp3": 5},
        "quest": [{"id": 101}, {"id": 202}], "check": 3, "overchk": 1, "lastday": 28, "vipcheck": 0, "ischeck": 0,
        "alert": [{"idx": 1, "title": "t", "msg": "m"}], "grade1": "3,4", "data": 15000, "rest": 3, "spot": 4, "cpid": 5,
        "postbox": [{"idx": 2, "title": "t", "reward": "I:301:1,R:0:5", "starttime": "2024-05-06 18:00:00"}],
        "event": [{"id": 3, "title": "e", "data": 4, "starttime": "2024-05-06", "reward": [{"goal": 1, "item": "C:0:5"}]}],
        "gameid": "g-1", "others": ["Bob", "Eve"], "lvup": "Y", "exp": 5, "coin": 6, "boostexp": 1, "boostcoin": 1, "es": 3,
        "drop": "1,2,3,4", "complete": "2024-05-06 18:00:00", "grade": 2, "open": 3, "garchar": [1, 301], "piece": ["3:5"],
        "slot": "2:3,5:7,8:11", "colosseum": [{"usn": 5, "rank": 4, "fp": 100, "slot": "2:3"}], "top50": [{"usn": 5, "rank": 1}],
        "myrank": {"rank": 9, "fp": 10}, "history": [{"usn": 5, "result": 1, "time": "2024-05-06 18:00:00"}], "shopkind": "N",
        "time": 4, "refresh": 1, "shop": {"showtime": "2024-05-06 18:00:00", "buy": 3, "item1": "C:1:1:R:1", "item2": "I:301:1:C:9",
        "item3": "C:1:1:R:1", "item4": "C:1:1:R:1", "item5": "C:1:1:R:1", "item6": "C:1:1:R:1"}, "mp": 1, "ses": 1, "smp": 1,
        "extractcnt": 2, "gmid": 4})");
    answer["user"] = UserObject();
    answer["relics"] = Json::List({ItemObject(2, 301), ItemObject(3, 1, 50)});
    answer["oldChamp"] = ChampObject(4, 1);
    return answer;
}

// A container goes in before its contents: {"a":[1]} gives the object, the list and the 1. A
// replacement can thus be a whole branch or a single value.
void Collect(const Json& value, std::vector<Json>& parts) {
    parts.push_back(value);
    for (const Json& each : value.Elements())
        Collect(each, parts);
    for (const Json::Member& each : value.Members())
        Collect(each.value, parts);
}

/// The same with some of it lost, repeated or in the wrong place.
Json Damaged(const Json& value, const std::vector<Json>& parts) {
    constexpr size_t rarely = 60;
    // A replacement is returned as it is and not damaged further. This can hit the root too, so an
    // answer may be a bare number or a list.
    if (Below(rarely) == 0) return parts[Below(parts.size())];
    if (value.IsList()) {
        std::vector<Json> elements;
        // In 59 of 60 cases an element is kept once. Otherwise there are 0 to 14 copies, which
        // covers both loss and repetition, and each copy is damaged on its own.
        for (const Json& each : value.Elements())
            for (size_t copies = Below(rarely) ? 1 : Below(15); copies > 0; --copies)
                elements.push_back(Damaged(each, parts));
        return Json::List(std::move(elements));
    }
    // Plain values change only by the replacement above.
    if (!value.IsObject()) return value;
    Json::Entries members;
    // One member in 60 is lost. Names are never changed or repeated.
    for (const Json::Member& each : value.Members())
        if (Below(rarely)) members.push_back({each.name, Damaged(each.value, parts)});
    return Json::Object(std::move(members));
}

struct RandomAnswersTest : CommandsTest {
    Screen screen{app};
};

}  // namespace

TEST_F(RandomAnswersTest, NoneEndsTheGame) {
    Json sound = SoundAnswer();
    // These are the awkward values: null, separators with nothing between them, a negative, a
    // fraction and the ends of the integer ranges. Collect then adds sound values, which do harm
    // by turning up in the wrong place.
    std::vector<Json> parts{Json(), "", "x", ":", ",,", -1, 0.5, INT64_MAX, INT32_MIN, Json::Object(), Json::List()};
    Collect(sound, parts);
    // Commands mean different things by these.
    const Json champs[] = {ChampObject(3, 2), Json::List({ChampObject(3, 2), ChampObject(21, 5)}),
                           Json::List({"3:4", "5:1"}), 3};
    const Json relics[] = {ItemObject(1, 301),
                           Json::List({ItemObject(1, 301), ItemObject(2, 302), ItemObject(9, 5, 3)})};
    int taken = 0;
    for (int i = 0; i < 100; ++i) {
        // Champion and relic are drawn anew in each round, so over the rounds a command meets the
        // form it expects as well as the others.
        sound["champ"] = champs[Below(std::size(champs))];
        sound["relic"] = relics[Below(std::size(relics))];
        const Json answer = Damaged(sound, parts);
        // The same damaged answer goes to one command after another, so a reader also works on the
        // state that the ones before it have left. Codes without a reader are skipped.
        for (int command = 1; command <= WebServerRequest::item_craft; ++command) {
            const AnswerReader read = FindAnswerReader(static_cast<WebServerRequest::Code>(command));
            // BadAnswer is the one exception a reader may throw; another one fails the test. One
            // call in eight gets code 400 in place of 200, to reach the paths of a refusal.
            try {
                if (read) taken += read(answer, Below(8) ? 200 : 400) == WebServerRequest::Success;
            } catch (const BadAnswer&) {
            }
            // Reading an answer can queue new commands, such as quest counts, which would pile up
            // over the rounds.
            web.requestList.clear();
        }
        // What the readers have stored must also survive a frame of the screen.
        screen.Frame();
    }
    // 2000 in 100 rounds is 20 successes a round.
    EXPECT_GT(taken, 2000);
}

TEST(RandomAnswers, DamagedTextsAreRefusedOrRead) {
    // Holds text of several bytes per character, an exponent, a null and escapes, so that damage
    // can fall into any of them.
    const std::string sound = R"({"code":200,"nickname":"가나","list":[1,-2.5e3,{"a":null}],"text":"\u00e9\n"})";
    int read = 0;
    for (int i = 0; i < 3'000; ++i) {
        std::string text = Below(2) ? ZKSecurityAES::Encrypt(sound, "key") : sound;
        // There are 0 to 3 damages. Erasing can use the text up, and Below must not be called with
        // 0, so the loop stops at an empty text.
        for (size_t damages = Below(4); damages > 0 && !text.empty(); --damages) {
            const size_t place = Below(text.size());
            // Two of three damages overwrite one byte; the others erase up to 39 bytes, and erase
            // stops by itself at the end of the text.
            if (Below(3))
                text[place] = static_cast<char>(dice());
            else
                text.erase(place, Below(40));
        }
        const auto plain = ZKSecurityAES::Decrypt(text, "key");
        // A text that cannot be deciphered is parsed as it stands, which is the way the plain half
        // takes.
        const auto answer = Json::Parse(plain.value_or(text));
        // Whatever was parsed is written out again, so a damaged value that got through has to be
        // writable too.
        if (answer) read += !answer->Write().empty();
    }
    // A quarter of 3000 is 750, which leaves some room for chance; damaged texts that still parse
    // add to it.
    EXPECT_GT(read, 700) << "a quarter of them is sound";
}
