/*
 * Feeds refused and damaged answers to the readers of four groups of commands and checks that they
 * leave no harm. The readers are called directly with a `Json` value, without a request or a
 * server. One test gives a refusal and looks for changes, the other replaces one member at a time
 * by a wrong value and looks at the lock of the `MessageBox`.
 */
#include <algorithm>

#include "match/DungeonManager.h"
#include "net/web/Answers.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

using engine::Json;

/// Every answer of the groups here is read under a lock that a screen has taken.
struct DamagedAnswersTest : CommandsTest {
    Screen screen{app};

    // A result of 1 counts as won, so that readers for finished stages and challenges also go
    // through the part that deals with rewards.
    DamagedAnswersTest() { DungeonManager::Singleton()->SetResult(1); }

    // Collects the rows of all four tables, so a command added to one of them is covered without a
    // change here.
    static std::vector<AnswerRow> Rows() {
        std::vector<AnswerRow> rows;
        for (const auto group : {ArenaAnswers, ProgressAnswers, GameAnswers, ShopAnswers})
            std::ranges::copy(group(), std::back_inserter(rows));
        return rows;
    }
};

TEST_F(DamagedAnswersTest, ARefusalChangesNothing) {
    const Json answer = Json::Object({{"code", 400}, {"user", UserObject()}});
    for (const AnswerRow& row : Rows()) {
        // Set back for each row, because the one exception, `user_mission_update`, does read the
        // user from a refused answer and changes the coins.
        me.coin = 0;
        EXPECT_EQ(row.read(answer, 400), 400) << int{row.command};
        EXPECT_EQ(me.coin != 0, row.command == WebServerRequest::user_mission_update) << int{row.command};
    }
}

TEST_F(DamagedAnswersTest, NoneOfThemKeepsALockOrBreaksAnything) {
    // The other members have to be sound, or a reader could give up on them before it reaches the
    // damaged one.
    const Json sound = *Json::Parse(R"({"servertime": "2024-05-06 18:00:00", "lvup": "N", "garchar": [1, 4021],
        "piece": ["3:5"], "drop": "1,2,3,4", "complete": "2024-05-06 18:00:00", "shopkind": "G", "time": 4,
        "shop": {"showtime": "2024-05-06 18:00:00", "item1": "C:1:1:R:1", "item2": "C:1:1:R:1", "item3": "C:1:1:R:1",
                 "item4": "C:1:1:R:1", "item5": "C:1:1:R:1", "item6": "C:1:1:R:1"}})");
    // Null, wrong kinds, text with gaps, a negative number, one too large for an integer, mixed
    // lists, and objects with keys or grades that are out of place. With 12 values for each of 31
    // members, a row is read 372 times.
    const Json values[] = {Json(),
                           "x",
                           "5:3,7,,:",
                           -1,
                           1e300,
                           Json::List({1, "2", Json()}),
                           Json::List({"99:1"}),
                           Json::Object(),
                           ItemObject(1, 301),
                           Json::List({ItemObject(2, 301), ChampObject(3, 2), Json::Object()}),
                           ChampObject(4000, 9),
                           Json::List({ChampObject(3, 99, 2)})};
    const char* members[] = {"user",    "relic",   "relics",    "champ",  "champstone", "oldChamp",   "skin",
                             "mission", "quest",   "alert",     "event",  "postbox",    "campaign",   "maxstg",
                             "garchar", "piece",   "shop",      "time",   "daily",      "drop",       "blocktime",
                             "slot",    "history", "top50",     "myrank", "colosseum",  "servertime", "others",
                             "gameid",  "es",      "goblintime"};
    for (const AnswerRow& row : Rows())
        for (const char* member : members) {
            // A fresh copy for each member undoes the damage done to the one before, so there is
            // only one fault at a time.
            Json answer = sound;
            for (const Json& value : values) {
                answer[member] = value;
                // A reader may give up with `BadAnswer`; an exception of another type isn't caught
                // here and fails the test. The lock has to be gone in either case, also when the
                // reader was left halfway.
                try {
                    row.read(answer, WebServerRequest::Success);
                } catch (const BadAnswer&) {
                }
                EXPECT_FALSE(MessageBox::IsLock()) << int{row.command} << member;
                // Readers can queue further commands, which would pile up over the many rounds.
                web.requestList.clear();
            }
        }
}
