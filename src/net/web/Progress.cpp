// Progress outside of games: the account itself, quests, attendance, mail, events and the tutorial's step.

#include <algorithm>
#include <set>

#include "account/AchieveManager.h"
#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/PurchaseManager.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "account/states/EventStates.h"
#include "data/ServerValues.h"
#include "data/TutorialStep.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/system/Settings.h"
#include "match/DungeonManager.h"
#include "net/web/Answers.h"
#include "tutorial/TutorialManager.h"

using engine::Json;
using engine::ToText;

// Asks the server about the account, quests, attendance, mail, events and the tutorial, and takes
// its answers into the game's state. Each request method hands Ask a code and its JSON members,
// and the table in ProgressAnswers ties that code to the handler for the answer. Handlers keep no
// state of their own: they write to singletons such as MyInfo, QuestManager and PostState, largely
// through shared Take helpers, and some then refresh a screen's state. The sign-in answer is the
// largest; its handler sets the clock first, then the login key, and then the account piece by
// piece.
WebServerRequest::Answer WebServerRequest::UserInfo() {
    return Ask(user_info_get, {{"os", os},
                               {"nickname", MyInfo::Singleton()->user->nickname},
                               {"bundle", ZKBuildOptionDefine::bundle},
                               {"market", Market()},
                               {"lang", ZKLocalization::LocaleCode()}});
}
// Both numbers go out as text through ToText; TutorialChoice and TutorialStateUpdate pass theirs
// without it.
WebServerRequest::Answer WebServerRequest::QuestUpdate(int quest, int count) {
    return Ask(user_mission_update, {{"mid", ToText(quest)}, {"cnt", ToText(count)}});
}
// The members are built as a list first because the tutorial's step is added only while the
// tutorial runs.
WebServerRequest::Answer WebServerRequest::QuestReward(int quest) {
    Json::Entries members{{"mid", ToText(quest)}};
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", TutorialStep::Quest});
    return Ask(user_mission_reward, std::move(members));
}
WebServerRequest::Answer WebServerRequest::QuestKeyReward(int reward) {
    return Ask(user_mission_key_reward, {{"reward", ToText(reward)}});
}
WebServerRequest::Answer WebServerRequest::UserQuestList() {
    return Ask(user_quest_list);
}
WebServerRequest::Answer WebServerRequest::UserQuestReward(int quest) {
    return Ask(user_quest_reward, {{"id", ToText(quest)}});
}
WebServerRequest::Answer WebServerRequest::CheckinInfo() {
    return Ask(user_checkin_info);
}
// The type indexes the letters, so it must be 0, 1 or 2; 1 sends "V". CheckedIn reads the letter
// back from the request, so a change of letters has to be made there too.
WebServerRequest::Answer WebServerRequest::Checkin(int checkinType) {
    static constexpr const char* letters[] = {"D", "V", "R"};
    return Ask(user_checkin, {{"type", letters[checkinType]}});
}
WebServerRequest::Answer WebServerRequest::PostboxList() {
    return Ask(user_postbox_list);
}
// Adds the tutorial's step as QuestReward does. PostAccepted may leave an item in Gains for the
// caller.
WebServerRequest::GainsAnswer WebServerRequest::PostboxAccept(int post) {
    Json::Entries members{{"postbox", ToText(post)}};
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", TutorialStep::Mail});
    return Ask(user_postbox_accept, std::move(members));
}
WebServerRequest::Answer WebServerRequest::PostAD() {
    return Ask(user_postbox_ad);
}
// The step is sent without asking isPlayTutorial, unlike in QuestReward and PostboxAccept.
WebServerRequest::Answer WebServerRequest::TutorialChoice(uint32_t champID) {
    return Ask(user_tutorial_choice, {{"champid", champID}, {"tutorial", TutorialStep::FirstChampion}});
}
WebServerRequest::Answer WebServerRequest::TutorialStateUpdate(int state) {
    return Ask(user_tutorial_state_update, {{"state", state}});
}
WebServerRequest::Answer WebServerRequest::UserEventList() {
    return Ask(user_event_list, {{"market", Market()}});
}
WebServerRequest::Answer WebServerRequest::UserEventReward(int id, int goal) {
    return Ask(user_event_reward, {{"id", ToText(id)}, {"goal", ToText(goal)}});
}
WebServerRequest::GainsAnswer WebServerRequest::UserCheckin7() {
    return Ask(user_checkin7);
}

// The account at sign-in ----------------------------------------------------------------------------------------------

static void TakeClock(const Json& answer) {
    // An unreadable time throws before deltaTime or resetTime is touched, so the earlier clock
    // stays in place.
    const auto time = engine::Date::ReadAny(GetStringValue(answer, "servertime"));
    if (!time) throw BadAnswer("servertime");
    // Device time minus server time: a device at 12:05 with the server at 12:00 gives plus five
    // minutes, so a positive value means that the device is ahead.
    Web().deltaTime = engine::Date::Now() - *time;
    // The next new day is reckoned from the server's time and only then turned into the device's,
    // so a wrong device clock doesn't pick the wrong day.
    MyInfo::Singleton()->resetTime = ServerClock::ToDevice(ServerClock::Next(*time, ServerClock::NewDay));
}

// Without a daily object the counts stay as they were instead of falling to zero.
static void TakeCountsOfToday(const Json& daily) {
    if (!daily.IsObject()) return;
    TakePurchasesOfToday(daily);
    MyInfo& me = *MyInfo::Singleton();
    me.gloryCount = GetCountValue(daily, "glory");
    me.crytalCaveCount = GetCountValue(daily, "cave");
    me.arena->count = GetCountValue(daily, "colosseum");
    me.adPost = GetCountValue(daily, "adpost");
}

/// Nothing stays of what the server doesn't tell, but for items: without a list the account keeps those that it has.
/// Whatever is there before and after stays the same object, for an open screen may hold it.
static void TakeCollection(const Json& answer) {
    MyInfo& me = *MyInfo::Singleton();
    // The list gets one slot per champion, and the loop below numbers them from 1, so champion 5
    // sits at index 4.
    me.champs.resize(static_cast<size_t>(ZKGlobalData::Singleton()->maxChamp));
    uint32_t id = 0;
    for (auto& champ : me.champs) {
        // Every slot is reset before TakeStones and TakeChamp run below; reset later, it would
        // wipe what they took from this answer.
        ChampInfo fresh(++id);
        fresh.stone = -1;
        // Slots that resize has just added are null and need a new object; the others are
        // overwritten in place.
        if (champ)
            *champ = std::move(fresh);
        else
            champ = std::make_shared<ChampInfo>(std::move(fresh));
    }
    TakeStones(answer);
    // An empty list counts as no list: the items stay. Otherwise the listed items are taken first
    // and their keys gathered, so that the rest can be told apart.
    if (const auto& relics = GetObjectCollectionArrayValue(answer, "relic"); !relics.empty()) {
        std::set<uint32_t> keys;
        for (const auto& item : TakeItems(answer["relic"]))
            keys.insert(item->key);
        // Drops the items that the answer didn't list. With 3, 5 and 9 held and 5 and 9 listed, 3
        // goes.
        std::erase_if(me.Inven->items, [&](const auto& held) { return !keys.contains(held.first); });
        // The set is sorted, so its last element is the greatest key, whatever the order in the
        // answer.
        me.Inven->lastItem = *keys.rbegin();
    }
    for (const Json& champ : GetObjectCollectionArrayValue(answer, "champ"))
        TakeChamp(champ);
    ChampSkinManager::Singleton()->BeginAccount();
    for (const Json& skins : GetObjectCollectionArrayValue(answer, "skin"))
        TakeSkin(skins);
}

static void TakeProgress(const Json& answer) {
    // The answer gives no quest numbers; the position counts, starting at 1. The third element
    // belongs to quest 3, so the order of the array matters.
    int quest = 0;
    for (const Json& steps : answer["mission"].Elements())
        QuestManager::Singleton()->Set(++quest, CountOf(steps));
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.UpdateMaxStage(GetIntValue(answer, "maxstg"));
    for (const Json& stage : GetObjectCollectionArrayValue(answer, "campaign"))
        dungeons.UpdateCampaignInfo(stage);
}

/// The way back into a match ends with it. Servers that don't speak of matches leave it open.
static void TakeRunningMatch(const Json& answer) {
    // A negative number keeps the recorded room. Zero is compared like any other, so it drops a
    // room recorded under a different number.
    const int match = GetCountValue(answer, "match");
    const auto recorded = [](const char* key) { return engine::Settings::Int(key); };
    // Only a room recorded for this same user may be dropped; one left by another account on the
    // device stays.
    const bool isOwn = recorded(ZKGlobalData::PREFKEY_GAMEROOM_USN) == static_cast<int>(MyInfo::Singleton()->user->usn);
    // With 41 recorded for this user, an answer of 41 keeps the room, and 42 or 0 deletes it.
    if (match >= 0 && isOwn && recorded(ZKGlobalData::PREFKEY_GAMEROOM_LOGID) != match)
        ZKGlobalData::Singleton()->DeleteRoomInfo();
}

// Returns the result for the request, which can differ from the server's code: a success turns
// into Block when the account is still blocked. Any other code passes through and changes nothing.
static int UserInfoReceived(const Json& answer, int code) {
    if (code != WebServerRequest::Success) return code;
    MyInfo& me = *MyInfo::Singleton();
    const engine::Date now = engine::Date::Now();
    // Has to stay ahead of the rest: it throws on a bad server time, and up to here nothing of the
    // account has changed.
    TakeClock(answer);
    // A block that still runs ends the sign-in before the login key, GUID and account are taken.
    // One that is over is noted in loginBlock, and the sign-in goes on.
    if (const auto end = ReadTime(answer, "blocktime")) {
        me.loginBlock = *end;
        if (*end > now) return WebServerRequest::Result::Block;
    }
    // Without a time the block ends now, which also clears one left from before.
    me.chatBlock = ReadTime(answer, "chatblock").value_or(now);
    Web().LoginKey = GetStringValue(answer, "loginkey");
    Web().GUID = GetStringValue(answer, "guid");
    TakeUser(answer);
    // The presence of the time alone decides whether goblin is 1 or 0. When it is missing, the old
    // closing time stays, so check goblin before using it.
    const auto goblinCloses = ReadTime(answer, "goblintime");
    me.goblin = goblinCloses ? 1 : 0;
    me.goblinCloseTime = goblinCloses.value_or(me.goblinCloseTime);
    CountStages(answer, 0);
    TakeMatchGifts(answer);
    me.mkey = GetIntValue(answer, "mkey");
    me.mkrewad = GetIntValue(answer, "mkrewad");
    TakeCountsOfToday(answer["daily"]);
    TakeCollection(answer);
    TakeProgress(answer);
    TakeRunningMatch(answer);
    me.ischeckin = GetIntValue(answer, "ischeckin");
    Web().chatChannel = GetIntValue(answer, "chat");
    // Comes last, once the login key, GUID and account of this answer are in place.
    PurchaseManager::Singleton()->SendReceipts();
    return code;
}

// Quests and achievements ---------------------------------------------------------------------------------------------

/// The account in the answer counts, whatever the server says to the quest's steps.
static int QuestUpdated(const Json& answer, int code) {
    TakeUser(answer);
    TakeItem(answer["relic"]);
    return code;
}

static void QuestRewarded(const Json& answer) {
    MyInfo& me = *MyInfo::Singleton();
    // Read before TakeUser overwrites it. Going from 9 to 10 then tells QuestManager of a level
    // gained; read afterwards, the two would always be equal.
    const int level = me.user->level;
    TakeUser(answer);
    TakeItem(answer["relic"]);
    TakeItems(answer["relic"]);  // or several
    QuestManager::Singleton()->Reward(GetIntValue(answer, "mission"), me.user->level > level);
    me.mkey = GetIntValue(answer, "key");
}

static void ChestOpened(const Json& answer) {
    TakeUser(answer);
    TakeItem(answer["relic"]);
    MyInfo::Singleton()->mkrewad = GetIntValue(answer, "mkreward");
}

static void AchievementsListed(const Json& answer) {
    const auto& open = GetObjectCollectionArrayValue(answer, "quest");
    // Reset only when there is something to open again; an empty or missing list leaves the
    // achievements as they are.
    if (!open.empty()) AchieveManager::Singleton()->Reset();
    for (const Json& achievement : open)
        AchieveManager::Singleton()->Open(GetIntValue(achievement, "id"));
    // Set even for an empty list, and before Refresh, so that whatever refreshes can see that the
    // answer has come.
    AchieveState::Singleton()->isTold = true;
    AchieveState::Singleton()->Refresh();
}

static void AchievementRewarded(const Json& answer) {
    TakeUser(answer);
    TakeStones(answer);
    TakeItem(answer["relic"]);
}

// Attendance ----------------------------------------------------------------------------------------------------------

static void DaysListed(const Json& answer) {
    MonthlyState& month = *MonthlyState::Singleton();
    month.curCnt = GetIntValue(answer, "check");
    month.overCnt = GetIntValue(answer, "overchk");
    month.maxCnt = GetIntValue(answer, "lastday");
    month.monthlyChamp = GetIntValue(answer, "champid");
    // The server's number is turned round: 0 gives true, the value that CheckedIn sets after a
    // check-in. The same goes for vipcheck.
    month.isCheck = GetIntValue(answer, "ischeck") == 0;
    month.isVIPCheck = GetIntValue(answer, "vipcheck") == 0;
    month.Refresh();
}

// Updates only what a check-in changes; maxCnt and monthlyChamp stay as DaysListed set them.
static void CheckedIn(const Json& answer) {
    MonthlyState& month = *MonthlyState::Singleton();
    month.curCnt = GetIntValue(answer, "check");
    month.overCnt = GetIntValue(answer, "overchk");
    month.isCheck = true;
    month.isVIPCheck = GetIntValue(answer, "vipcheck") == 0;
    // Depends on what was asked as well as on the answer: with vipcheck 0, a request of type "D"
    // gives true and one of type "V" gives false.
    month.DoubleCheckin = month.isVIPCheck && Asked()["type"].Text() != "V";
    TakeUser(answer);
    TakeChamp(answer["champ"]);
    TakeStones(answer);
    TakeItem(answer["relic"]);
}

static void CheckedInOfSeven(const Json& answer) {
    // Gains is replaced only when TakeItem returns an item; otherwise it is left alone.
    if (auto item = TakeItem(answer["relic"])) Gains().items = {std::move(item)};
    TakeUser(answer);
    MyInfo::Singleton()->ischeckin = GetIntValue(answer, "ischeckin");
}

// Mail ----------------------------------------------------------------------------------------------------------------

static void PostsListed(const Json& answer) {
    PostState& box = *PostState::Singleton();
    // The box is rebuilt from the answer, so the list and the ids must be emptied before the two
    // calls of take below.
    box.PostList.clear();
    box.tmpIds = "";
    const std::vector<std::string> read = engine::Split(engine::Settings::Text("readedPosts"), ',');
    // Appends one list of the answer to the shared PostList and tmpIds and returns how many of its
    // posts are unread. With 7 stored as read, posts 7 and 12 return 1.
    const auto take = [&](const char* list, int tabType) {
        int unread = 0;
        for (const Json& record : GetObjectCollectionArrayValue(answer, list)) {
            const auto post = box.PostList.emplace_back(std::make_shared<PostData>(record, tabType));
            const std::string id = ToText(post->id);
            *box.tmpIds += "," + id;
            if (std::find(read.begin(), read.end(), id) == read.end()) ++unread;
        }
        return unread;
    };
    // Notices are taken first and therefore stand before the mail in PostList.
    box.noticeCount = take("alert", PostData::Notice);
    box.postCount = take("postbox", PostData::Mail);
    box.Refresh();
}

static void PostAccepted(const Json& answer) {
    TakeUser(answer);
    TakeStones(answer);
    // All items are taken, but Gains holds one at most: each unstacked piece of equipment replaces
    // the one before.
    for (const auto& item : TakeItems(answer["relic"]))
        if (item->type == ItemInfo::Equipment && !item->IsStack()) Gains().items = {item};  // what a scroll has called
}

static void PostAdRewarded(const Json& answer) {
    TakeUser(answer);
    // Only adPost is taken from the day's counts, and without a daily object it stays as it is.
    if (const Json& daily = answer["daily"]; daily.IsObject())
        MyInfo::Singleton()->adPost = GetCountValue(daily, "adpost");
}

// Events and the tutorial ---------------------------------------------------------------------------------------------

static void EventsListed(const Json& answer) {
    EventState& events = *EventState::Singleton();
    // The events are made anew for each answer, so an EventData held from an earlier list is no
    // longer the one in EventList.
    events.EventList.clear();
    for (const Json& event : GetObjectCollectionArrayValue(answer, "event"))
        events.EventList.push_back(std::make_shared<EventData>(event));
    events.UpdateData();
}

static void EventRewarded(const Json& answer) {
    TakeUser(answer);
    TakeChamp(answer["champ"]);
    TakeStones(answer);
    TakeItems(answer["relic"]);
}

static void FirstChampionChosen(const Json& answer) {
    TakeChamp(answer["champ"]);
}

// There is nothing to take from this answer; the empty handler gives its code a row in the table.
static void LessonNoted(const Json&) {}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> ProgressAnswers() {
    using enum WebServerRequest::Code;
    // Has to be static, as the returned span only points to it. UserInfoReceived and QuestUpdated
    // stand without OnSuccess because they look at the code themselves or work whatever it is.
    static constexpr AnswerRow rows[] = {
        {user_info_get, UserInfoReceived},
        {user_mission_update, QuestUpdated},
        {user_mission_reward, OnSuccess<QuestRewarded>},
        {user_mission_key_reward, OnSuccess<ChestOpened>},
        {user_quest_list, OnSuccess<AchievementsListed>},
        {user_quest_reward, OnSuccess<AchievementRewarded>},
        {user_checkin_info, OnSuccess<DaysListed>},
        {user_checkin, OnSuccess<CheckedIn>},
        {user_postbox_list, OnSuccess<PostsListed>},
        {user_postbox_accept, OnSuccess<PostAccepted>},
        {user_postbox_ad, OnSuccess<PostAdRewarded>},
        {user_tutorial_choice, OnSuccess<FirstChampionChosen>},
        {user_tutorial_state_update, OnSuccess<LessonNoted>},
        {user_event_list, OnSuccess<EventsListed>},
        {user_event_reward, OnSuccess<EventRewarded>},
        {user_checkin7, OnSuccess<CheckedInOfSeven>},
    };
    return rows;
}
