/*
 * Checks how the answers of the web server change the account and the states of events, mails and
 * attendance. Each test calls a command on web, may compare what was asked, and lets server.Answer
 * deliver JSON to it; then the account and the states hold the result. Commands that return an
 * object fill it when the answer arrives, so it is looked at after that. Times in answers are the
 * server's and are kept in the time of the device.
 */
#include "account/ArenaInfo.h"
#include "account/ChampSkinManager.h"
#include "account/states/EventStates.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "match/DungeonManager.h"
#include "support/CommandsTest.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;

struct ProgressCommandsTest : CommandsTest {
    const Date now{2024, 5, 6, 20};  // two hours ahead of the server

    // The clock stands still at this time, so that dates can be compared exactly.
    ProgressCommandsTest() { engine::Clock::SetNow(now.ticks); }

    // Adds the same server time to every sign-in, 18:00, while the device shows 20:00. A test that
    // needs another time has to send its answer itself.
    int SignIn(Json::Entries members) {
        web.UserInfo();
        members.insert(members.begin(), {"servertime", "2024-05-06 18:00:00"});
        return server.Answer(Ok(std::move(members)));
    }
};

TEST_F(ProgressCommandsTest, SigningInBringsTheWholeAccount) {
    EXPECT_EQ(SignIn({{"loginkey", "k1"},
                      {"guid", "g"},
                      {"user", UserObject()},
                      {"mkrewad", 5},
                      {"chat", 3},
                      {"daily", *Json::Parse(R"({"coin": 2, "lcoin": 1, "glory": 4, "colosseum": 3})")},
                      {"champstone", *Json::Parse(R"({"cp1": 12, "cp21": "7"})")},
                      {"relic", Json::List({ItemObject(70, 1203), ItemObject(500, 1, 30), ItemObject(9, 1204)})},
                      {"champ", Json::List({ChampObject(1, 3, 70)})},
                      {"goblintime", "2024-05-06 19:00:00"}}),
              WebServerRequest::Success);
    EXPECT_EQ(web.deltaTime, TimeSpan::Of(0, 2, 0, 0));
    EXPECT_EQ(web.LoginKey, "k1");
    EXPECT_EQ(web.chatChannel, 3);
    EXPECT_EQ(me.coin, 1200);
    EXPECT_EQ(me.coinCounter, 3);
    EXPECT_EQ(me.gloryCount, 4);
    EXPECT_EQ(me.arena->count, 3);
    // 19:00 on the server is 21:00 here.
    EXPECT_EQ(me.goblinCloseTime, Date(2024, 5, 6, 21));
    EXPECT_EQ(me.chatBlock, now);
    // The stones of champion 21 come as text and count like numbers. A champion that the answer
    // does not mention, such as 2, has -1.
    EXPECT_EQ(me.getChamp(1)->stone, 12);
    EXPECT_EQ(me.getChamp(1)->getEquip(0)->code, 1203u);
    EXPECT_EQ(me.getChamp(2)->stone, -1);
    EXPECT_EQ(me.getChamp(21)->stone, 7);
    // The highest number in the list, not the one that stands last, which is 9.
    EXPECT_EQ(me.Inven->lastItem, 500u);

    // Without a list of items the account keeps those that it has; champions begin anew, in the same place.
    const auto shown = me.getChamp(1);
    SignIn({{"user", UserObject()}});
    EXPECT_EQ(me.getChamp(1), shown) << "a screen that is open goes on with him";
    EXPECT_EQ(me.Inven->items.size(), 3u);
    EXPECT_EQ(me.getChamp(1)->grade, 0);
    EXPECT_EQ(me.goblin, 0);
    // A list that is sent replaces all items, and lastItem goes down from 500 to 8 with it.
    SignIn({{"relic", Json::List({ItemObject(8, 1203)})}});
    EXPECT_EQ(me.Inven->lastItem, 8u);
    EXPECT_EQ(me.Inven->items.size(), 1u);
}

TEST_F(ProgressCommandsTest, SkinsBelongToTheAccount) {
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    // Three skins are known, so the list has three places whatever the account owns.
    skins.skinDic[1] = std::vector(3, std::make_shared<const ChampSkinData>());
    SignIn({{"skin", *Json::Parse(R"([{"champid": "1", "skinid": "2"}])")}});
    EXPECT_EQ(*skins.GetEnabledSkinList(1), (std::vector{true, false, true}));
    SignIn({});
    // The first skin is there without being sent. Skin 2 must go, or the next account would keep
    // it.
    EXPECT_EQ(*skins.GetEnabledSkinList(1), (std::vector{true, false, false}));
}

TEST_F(ProgressCommandsTest, ABlockedPlayerGetsNoFurther) {
    // The block ends one second after the server's 18:00:00 and so still holds. Nothing else in
    // the answer may be taken over, neither the key nor the coins.
    EXPECT_EQ(SignIn({{"blocktime", "2024-05-06 18:00:01"}, {"loginkey", "k"}, {"user", UserObject()}}),
              WebServerRequest::Result::Block);
    EXPECT_EQ(me.loginBlock, now + TimeSpan::Of(0, 0, 0, 1));
    EXPECT_EQ(web.LoginKey, "");
    EXPECT_EQ(me.coin, 0);
    // A block that ended a second ago no longer counts. A time that cannot be read is an error and
    // lets nobody in.
    EXPECT_EQ(SignIn({{"blocktime", "2024-05-06 17:59:59"}, {"loginkey", "k"}}), WebServerRequest::Success);
    EXPECT_EQ(web.LoginKey, "k");
    EXPECT_EQ(SignIn({{"blocktime", "soon"}}), WebServerRequest::Result::Error);
}

TEST_F(ProgressCommandsTest, TheServersDayBeginsInTheMorning) {
    const struct {
        const char* time;
        // The day changes at 05:00. One second before, the reset is due at 20:00:01 here; at
        // 05:00:00 itself the next one is a whole day away.
        Date reset;  // of this device, whose clock shows 20:00 at that moment
    } cases[] = {{"2024-05-06 04:59:59", Date(2024, 5, 6, 20, 0, 1)}, {"2024-05-06 05:00:00", Date(2024, 5, 7, 20)}};
    for (const auto& [time, reset] : cases) {
        web.UserInfo();
        server.Answer(Ok({{"servertime", time}}));
        EXPECT_EQ(me.resetTime, reset) << time;
    }
}

TEST_F(ProgressCommandsTest, StepsOfQuestsCountWhateverTheServerSays) {
    web.QuestUpdate(4, 1);
    EXPECT_EQ(Asked(), R"({"mid":"4","cnt":"1"})");
    // Written without Ok, because the code is a refusal. The account must take over the coins and
    // the tickets all the same.
    const Json answer =
        Json::Object({{"code", 400}, {"user", UserObject()}, {"relic", ItemObject(5, ItemInfo::Ticket, 3)}});
    EXPECT_EQ(server.Answer(answer.Write()), 400);
    EXPECT_EQ(me.coin, 1200);
    EXPECT_TRUE(me.checkTicket(3));
}

TEST_F(ProgressCommandsTest, AttendanceIsDoneWhenTheServerSaysZero) {
    MonthlyState& month = *MonthlyState::Singleton();
    web.CheckinInfo();
    // ischeck 1 means that today's is still open, and vipcheck 0 that the other is done.
    server.Answer(Ok({{"check", 4}, {"overchk", 1}, {"lastday", 31}, {"champid", 9}, {"ischeck", 1}, {"vipcheck", 0}}));
    EXPECT_EQ(month.maxCnt, 31);
    EXPECT_FALSE(month.isCheck);
    EXPECT_TRUE(month.isVIPCheck);

    const struct {
        MonthlyState::CheckInType type;
        const char* asked;
        int vipcheck;
        // True while vipcheck is 0, except for the VIP attendance itself.
        bool isDouble;
    } cases[] = {{MonthlyState::Daily, R"({"type":"D"})", 0, true},
                 {MonthlyState::VIP, R"({"type":"V"})", 0, false},
                 {MonthlyState::Ruby, R"({"type":"R"})", 0, true},
                 {MonthlyState::Ruby, R"({"type":"R"})", 1, false}};
    for (const auto& each : cases) {
        web.Checkin(each.type);
        EXPECT_EQ(Asked(), each.asked);
        server.Answer(Ok({{"check", 5}, {"vipcheck", each.vipcheck}, {"relic", ItemObject(7, 1203)}}));
        EXPECT_EQ(month.DoubleCheckin, each.isDouble) << each.asked;
        EXPECT_TRUE(month.isCheck);
    }
    EXPECT_EQ(month.curCnt, 5);
    // All four answers bring item 7, which is stored by its number and therefore counts once.
    EXPECT_EQ(me.Inven->GetCount(1203), 1);
}

TEST_F(ProgressCommandsTest, MailsCountUntilTheyAreRead) {
    PostState& box = *PostState::Singleton();
    const auto posts = [](std::vector<int> ids) {
        Json list = Json::List();
        for (const int id : ids)
            list.Add(Json::Object({{"idx", id}, {"reward", "I:301:1,R:0:20,C:0:5,E:0:1,I:302:1,I:303:1"}}));
        return list;
    };
    // 12 and 15 have been read, and the second 15 changes nothing. Of the notices 12 and 13 one is
    // left, of the mails 15 to 17 two.
    engine::Settings::SetText("readedPosts", "12,15,15");
    web.PostboxList();
    server.Answer(Ok({{"alert", posts({12, 13})}, {"postbox", posts({15, 16, 17})}}));
    EXPECT_EQ(box.noticeCount, 1);
    EXPECT_EQ(box.postCount, 2);
    EXPECT_EQ(box.tmpIds, ",12,13,15,16,17");
    ASSERT_EQ(box.PostList.size(), 5u);
    EXPECT_EQ(box.PostList[1]->tabType, PostData::Notice);
    EXPECT_EQ(box.PostList[2]->tabType, PostData::Mail);
    EXPECT_EQ(box.PostList[2]->items[4]->code, 302u) << "five gifts are shown";

    web.PostboxList();
    server.Answer(Ok());
    EXPECT_TRUE(box.PostList.empty());
    EXPECT_EQ(box.tmpIds, "") << "none, but told";
}

TEST_F(ProgressCommandsTest, MailsTellWhatTheirScrollHasCalled) {
    const struct {
        // Item code 1 is no equipment, so the search passes over it although it stands last.
        // Without any equipment nothing was called.
        Json relics;
        uint32_t called;
    } cases[] = {{Json::List({ItemObject(41, 302), ItemObject(42, 1, 9)}), 302},  // the last piece of equipment
                 {Json::List({ItemObject(43, 1, 9)}), 0}};
    for (const auto& each : cases) {
        const auto taken = web.PostboxAccept(8);
        server.Answer(Ok({{"relic", each.relics}}));
        EXPECT_EQ(taken->items.empty() ? 0 : taken->items.front()->code, each.called);
    }
    // Items 41, 42 and 43 all reach the account, including those that are not shown as called.
    EXPECT_EQ(me.Inven->items.size(), 3u);

    web.PostAD();
    server.Answer(Ok({{"daily", Json::Object({{"adpost", 2}})}}));
    EXPECT_EQ(me.adPost, 2);
}

TEST_F(ProgressCommandsTest, RewardsOfEventsAndDaysAreKept) {
    EventState& events = *EventState::Singleton();
    Hearer<> redrawn(events.UpdateData);
    // The second answer has to replace the list and not add to it, yet each one must redraw the
    // screen.
    for (int times = 0; times < 2; ++times) {
        web.UserEventList();
        server.Answer(R"({"code": 200, "event": [{"id": 3, "reward": [{"goal": 5}, {"reward": "0"}]}]})");
    }
    ASSERT_EQ(events.EventList.size(), 1u);
    // A goal without a reward field reads as true, and the text "0" as false.
    EXPECT_TRUE(events.EventList[0]->rewardList[0].reward);
    EXPECT_FALSE(events.EventList[0]->rewardList[1].reward);
    EXPECT_EQ(redrawn.told.size(), 2u);

    web.UserEventReward(3, 5);
    EXPECT_EQ(Asked(), R"({"id":"3","goal":"5"})");
    // Champions and items may come as a single object or as a list. The item below comes alone,
    // and the sign-in sent its champions as a list.
    server.Answer(Ok({{"champ", ChampObject(4, 2)}, {"relic", Json::List({ItemObject(1, 301), ItemObject(2, 302)})}}));
    EXPECT_EQ(me.getChamp(4)->grade, 2);
    EXPECT_EQ(me.Inven->items.size(), 2u);

    const auto given = web.UserCheckin7();
    server.Answer(Ok({{"relic", ItemObject(3, 303)}, {"ischeckin", 1}}));
    EXPECT_EQ(given->items.front()->code, 303u);
    EXPECT_EQ(me.ischeckin, 1);
}
