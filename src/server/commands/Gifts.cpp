// Attendance, mail and events.

#include <algorithm>

#include "account/Attendance.h"
#include "account/PostData.h"
#include "account/Prices.h"
#include "data/ItemManager.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "server/Career.h"
#include "server/Diary.h"
#include "server/Events.h"
#include "server/Goods.h"
#include "server/Mail.h"

using engine::Date;
using engine::Json;

// The month ----------------------------------------------------------------------------------------------------------

static int DaysOfMonth(Date day) {
    // The length is the gap between the first of this month and the first of the next, so leap
    // years need no case of their own: for February 2028 it is 1 March less 1 February, 29 days.
    // December has to step into January of the next year, as there is no month 13.
    const Date first(day.Year(), day.Month(), 1);
    const Date next = day.Month() == 12 ? Date(day.Year() + 1, 1, 1) : Date(day.Year(), day.Month() + 1, 1);
    return (next - first).Days();
}

// Year times 12 plus month numbers the months without a break, so the champion moves on by one
// each month, over the turn of the year too. With 40 champions, March 2027 gives 24327 % 40 + 1 =
// 8 and April gives 9. The remainder starts at 0 and ids at 1, hence the last + 1; the max keeps
// an empty table from dividing by zero.
static int ChampionOfMonth(Date day) {
    return (day.Year() * 12 + day.Month()) % std::max(ZKGlobalData::Singleton()->maxChamp, 1) + 1;
}

// Attend calls this again once it has changed the diary, so the client gets the new counts in the
// same form as from TellAttendance.
static void TellMonth(Command& command, const Diary& diary) {
    command.answer["check"] = diary.attended;
    command.answer["overchk"] = diary.madeUp;
    command.answer["vipcheck"] = diary.monthTwice == diary.day ? 0 : 1;  // 0: done
}

// Only reads: looking at the calendar uses up nothing. Whether today is done is told by comparing
// the stored date with the diary's day, so no flag has to be reset at midnight.
static void TellAttendance(Command& command) {
    const Diary diary = Diary::Today(command);
    TellMonth(command, diary);
    command.answer["lastday"] = DaysOfMonth(diary.day);
    command.answer["champid"] = ChampionOfMonth(diary.day);
    command.answer["ischeck"] = diary.month == diary.day ? 0 : 1;  // 0: done
}

// `day` counts from 0, as Attend passes the number of days attended before it raises it. A day for
// which the table has no gift is refused. A champion is given at level 1, whatever level the
// table's entry carries.
static ItemInfo GiftOfDay(const Diary& diary, int day) {
    auto gift = Attendance::GiftOf(day, ChampionOfMonth(diary.day));
    if (!gift) throw Refusal{};
    if (gift->type == ItemInfo::Champ) gift->level = 1;
    return *gift;
}

/// A day from some VIP level on pays twice: at once, or later for who reaches the level on the same day.
static void Attend(Command& command) {
    // The type chooses the way: "D" is today's check-in, "R" makes up a missed day for rubies, and
    // "V" fetches the second gift of the latest day. All three share the checks and the saving
    // below.
    const std::string type = command.Text("type");
    Goods goods(command);
    // The price depends on how many days have been made up before this one, so it is asked for
    // before madeUp rises.
    if (type == "R") goods.PayRubies(Prices::MissedCheckin(Diary::Today(command).madeUp));
    // Read only now, after the payment: the whole diary is saved below, and a copy taken earlier
    // would overwrite whatever paying had written to it.
    Diary diary = Diary::Today(command);
    const Attendance month{diary.month == diary.day, diary.attended, diary.day.Day(), diary.monthTwice == diary.day};
    if (!month.Allows(type, command.account.vip)) throw Refusal{};

    const bool isAgain = type == "V";
    // `attended` is a count and days start at 0. With 5 days attended, a check-in pays day 5 and
    // makes the count 6; a "V" after it pays 6 - 1 = 5, the same day again, and leaves the count
    // alone.
    const int day = isAgain ? diary.attended - 1 : diary.attended;
    const bool isTwice = Attendance::IsTwice(day, command.account.vip);
    const ItemInfo gift = GiftOfDay(diary, day);
    if (!isAgain) ++diary.attended;
    if (type == "R") ++diary.madeUp;
    // Only "D" uses up today's check-in; a day made up with "R" leaves it open.
    if (type == "D") diary.month = diary.day;
    // An empty date makes TellMonth report the second gift as not yet paid.
    diary.monthTwice = isTwice ? diary.day : Date();  // of the latest one, which "V" would pay again
    command.database.Save(diary);
    TellMonth(command, diary);
    // Two gifts at once if the VIP level is already high enough. "V" gives one, since the first
    // was handed out at the check-in.
    for (int times = isTwice && !isAgain ? 2 : 1; times > 0; --times)
        goods.Give(gift);
    goods.TellOne();
}

/// One gift for each of the first seven days that a player comes.
static void AttendFirstDays(Command& command) {
    // checkin7 is both the number of gifts already taken and the index of the next. It rises only
    // when a gift is taken, so days on which the player stays away lose him nothing.
    Diary diary = Diary::Today(command);
    const ItemInfo* gift = ItemManager::Singleton()->GetSevenDaysItem(command.account.checkin7);
    // No gift is found once the row of days is through. The date in `week` stops a second gift on
    // the same day.
    if (!gift || diary.week == diary.day) throw Refusal{};
    diary.week = diary.day;
    ++command.account.checkin7;
    command.database.Save(diary);
    Goods goods(command);
    goods.Give(*gift);
    goods.TellOne();
    command.answer["ischeckin"] = 1;
}

// Mail ---------------------------------------------------------------------------------------------------------------

static constexpr const char* News = "news";  // an occasion

namespace {

/// The texts of one occasion in one language.
struct MailText {
    // ReadMailTexts fills these by position, so their order must stay in step with it.
    std::string occasion, language, title, message, sender, reward;
};

}  // namespace

// The order of the rows is kept and matters: Deliver remembers only how many texts a player has
// had. New ones for everybody belong at the end, or players would get an old one again and miss
// the new.
static std::vector<MailText> ReadMailTexts() {
    std::vector<MailText> texts;
    ReadJsonRows("MailData", "mail", [&](RequiredValues& row) {
        texts.push_back({row.Text("occasion"), row.Text("lang"), row.Text("title"), row.Text("msg"), row.Text("sender"),
                         row.Text("reward")});
    });
    return texts;
}

/// The texts in that language, else in English.
static std::vector<MailText> TextsOf(const std::string& occasion, const std::string& language) {
    // Read once, at the first call; changed data is seen only after a restart.
    static const std::vector<MailText> all = ReadMailTexts();
    std::vector<MailText> found;
    // The first language with any text for the occasion wins as a whole. If it has two texts where
    // English has three, the player gets those two and no English one.
    for (const char* one : {language.c_str(), "EN"}) {
        std::copy_if(all.begin(), all.end(), std::back_inserter(found),
                     [&](const MailText& text) { return text.occasion == occasion && text.language == one; });
        if (!found.empty()) break;
    }
    return found;
}

// The reward is passed separately because it may differ from the one in the text: match gifts work
// out theirs, while Deliver and the lesson pass the text's own.
static void Send(Command& command, const MailText& text, const std::string& reward) {
    Mail mail{.usn = command.account.usn,
              .title = text.title,
              .message = text.message,
              .sender = text.sender,
              .reward = reward,
              .time = command.now,
              .isNews = text.occasion == News};
    command.database.Save(mail);
}

void Mail::Send(Command& command, const std::string& occasion, const std::string& reward) {
    // One mail goes out for each text of the occasion, all with the same reward; an occasion
    // without texts sends nothing. The leading :: is needed, as inside a member of Mail the plain
    // name finds Mail::Send and not the function above.
    for (const MailText& text : TextsOf(occasion, Diary::Today(command).language))
        ::Send(command, text, reward);
}

/// Mails and news for everybody are put into the box when it is opened.
static void Deliver(Command& command) {
    Diary diary = Diary::Today(command);
    // Each occasion is paired with the field of the diary that counts its delivered texts, so one
    // loop serves both.
    for (const auto& [occasion, known] : {std::pair{News, &Diary::news}, {"everybody", &Diary::mails}}) {
        const std::vector<MailText> texts = TextsOf(occasion, diary.language);
        const auto count = static_cast<int>(texts.size());
        // A language with fewer texts than he has already had brings nothing and does not lower
        // the count, so switching languages does not bring old mails back.
        if (diary.*known >= count) continue;
        // Goes on where the last delivery stopped: with 2 known of 5 texts, those at index 2, 3
        // and 4 are sent and the count becomes 5.
        for (auto text = texts.begin() + diary.*known; text != texts.end(); ++text)
            Send(command, *text, text->reward);
        diary.*known = count;
        command.database.Save(diary);
    }
}

// Newest first. Mails beyond the hundredth stay in the table and move up as newer ones are taken.
static Json ListMails(Command& command, bool areNews) {
    Json list = Json::List();
    for (const Mail& mail : command.database.All<Mail>("WHERE usn = ? AND isNews = ? ORDER BY id DESC LIMIT 100",
                                                       command.account.usn, areNews))
        list.Add(Json::Object({{"idx", mail.id},
                               {"title", mail.title},
                               {"msg", mail.message},
                               {"sender", mail.sender},
                               {"reward", mail.reward},
                               {"starttime", mail.time.ToText()}}));
    return list;
}

// The lists come last, so that any mail added by the steps before is already in this answer.
static void TellMails(Command& command) {
    PaySeason(command);
    Deliver(command);
    const auto hasLesson = [&command] {
        return command.database.Number("SELECT COUNT(*) FROM mails WHERE usn = ? AND title LIKE ?", command.account.usn,
                                       PostData::LessonMark + std::string("%")) > 0;
    };
    // The check for a lesson in the box keeps each opening from adding another. Once it is taken,
    // it is TakeMail that moves the tutorial on.
    if (command.account.tutorial == TutorialStep::Quest && !hasLesson())
        for (const MailText& text : TextsOf("lesson", Diary::Today(command).language))
            Send(command, text, text.reward);
    command.answer["alert"] = ListMails(command, true);
    command.answer["postbox"] = ListMails(command, false);
}

/// The latest one of all stays as nobody's, or the next one would get its number: clients remember what they have read.
static void Remove(Database& database, const Mail& mail) {
    // With mails 8 and 9 in the table, taking 9 only hands it to usn 0, as 9 is the highest
    // number. When 10 has come and 8 is taken, both 8 and 9 are deleted.
    database.Run("UPDATE mails SET usn = 0 WHERE id = ?", mail.id);
    database.Run("DELETE FROM mails WHERE usn = 0 AND id < (SELECT MAX(id) FROM mails)");
}

static void TakeMail(Command& command) {
    const auto mail = command.database.Find<Mail>(command.Int("postbox"));
    // The number comes from the client, so the owner is compared as well. This also turns down a
    // mail that Remove has already given to nobody.
    if (!mail || mail->usn != command.account.usn) throw Refusal{};
    constexpr int most = 1000;  // each look at the account lists them all
    // Checked before the mail is removed: a player who holds too much finds it still in his box
    // when he has made room.
    if (Goods(command).Held() >= most) throw Refusal{};
    Remove(command.database, *mail);
    if (mail->title.starts_with(PostData::LessonMark))
        command.account.Learn(TutorialStep::Mail);  // else it would come again
    Goods goods(command);
    goods.Give(mail->reward);
    goods.Tell();
}

static void RewardAdvert(Command& command) {
    // The count is of adverts already rewarded: with a limit of 5, the fifth passes as 4 < 5 and
    // the sixth is refused.
    if (command.account.advertMails >= Prices::AdvertMails) throw Refusal{};
    ++command.account.advertMails;
    command.account.ruby += Prices::AdvertMail;
    command.answer["daily"] = Json::Object({{"adpost", command.account.advertMails}});
    Goods(command).TellOne();
}

// Events -------------------------------------------------------------------------------------------------------------

namespace {

// One row for each goal, with the length of the event repeated in it. Rows of the same event must
// stand next to each other, because TellEvents compares a row only with the event it added last.
struct EventGoal {
    int event, days;  // from a player's first day on
    int goal, price;  // in rubies
    std::string items;
};

// The first three fields are the key, so a player has one row for each goal. The day stays outside
// it: a daily goal taken again renews the day in the same row.
struct TakenGoal {
    static constexpr const char* Table = "eventgoals";
    static constexpr int Keys = 3;
    void Fields(Columns& row) {
        row("usn", usn);
        row("event", event);
        row("goal", goal);
        row("day", day);
    }

    uint32_t usn = 0;
    int event = 0, goal = 0;
    Date day{};
};

}  // namespace

// Loaded at the first use and kept, so references and iterators into it stay valid.
static const std::vector<EventGoal>& EventGoals() {
    static const std::vector<EventGoal> goals = [] {
        std::vector<EventGoal> rows;
        ReadJsonRows("EventData", "event", [&](RequiredValues& row) {
            rows.push_back({row.Int("id"), row.Int("days"), row.Int("goal"), row.Int("rubycost"), row.Text("item")});
        });
        return rows;
    }();
    return goals;
}

// The result is in the unit of the event's goals: 1 or 0 for a first payment, a sum for the
// others, a level for VIP. An event unknown here stays at 0 and never reaches a goal above that.
static int EventProgress(const Command& command, const Diary& diary, int event) {
    if (event == EventData::FirstPay) return diary.moneySpent > 0 ? 1 : 0;
    if (event == EventData::PayTotal) return diary.moneySpent;
    if (event == EventData::DailyPay) return diary.rubiesBought;
    if (event == EventData::UseRuby) return diary.rubiesSpent;
    return event == EventData::VipSet ? command.account.vip : 0;
}

// Each player has his own end: an account created on 1 May with a goal of 7 days runs out on 8
// May.
static Date EndOf(const Command& command, const EventGoal& goal) {
    return command.account.created + engine::TimeSpan::Of(goal.days, 0, 0, 0);
}

// On as long as one of its goals is. The moment of the end itself no longer counts, just as in
// TellEvents and RewardEvent.
bool IsEventOn(const Command& command, int event) {
    return std::ranges::any_of(
        EventGoals(), [&](const EventGoal& goal) { return goal.event == event && EndOf(command, goal) > command.now; });
}

/// The gifts for a day's purchases come back every morning.
static bool IsTaken(const Command& command, const Diary& diary, int event, int goal) {
    const auto taken = command.database.Find<TakenGoal>(command.account.usn, event, goal);
    // A daily goal taken on Monday is open again on Tuesday, as the stored day no longer matches;
    // any other stays taken for good.
    return taken && (event != EventData::DailyPay || taken->day == diary.day);
}

static void TellEvents(Command& command) {
    const Diary diary = Diary::Today(command);
    std::vector<Json> events;
    for (const EventGoal& goal : EventGoals()) {
        if (EndOf(command, goal) <= command.now) continue;
        // A new entry is begun when the event changes. Its end is taken from the first of its
        // goals that is still running.
        if (events.empty() || events.back()["id"].Integer() != goal.event)
            events.push_back(Json::Object({{"id", goal.event},
                                           {"title", ""},
                                           {"data", EventProgress(command, diary, goal.event)},
                                           {"starttime", command.account.created.ToText()},
                                           {"endtime", EndOf(command, goal).ToText()},
                                           {"reward", Json::List()}}));
        if (goal.items.empty()) continue;  // an event without goals
        const bool isTaken = IsTaken(command, diary, goal.event, goal.goal);
        events.back()["reward"].Add(Json::Object(
            {{"goal", goal.goal}, {"rubycost", goal.price}, {"reward", isTaken ? "1" : "0"}, {"item", goal.items}}));
    }
    command.answer["event"] = Json::List(std::move(events));
}

static void RewardEvent(Command& command) {
    const int event = command.Int("id"), goal = command.Int("goal");
    const auto& goals = EventGoals();
    const auto row = std::find_if(goals.begin(), goals.end(),
                                  [&](const EventGoal& one) { return one.event == event && one.goal == goal; });
    // The client may ask for a goal that TellEvents no longer lists, so the end is checked here
    // too.
    if (row == goals.end() || EndOf(command, *row) <= command.now) throw Refusal{};
    const Diary diary = Diary::Today(command);
    // Progress is judged before the price is paid, so this payment cannot help to reach the goal.
    if (IsTaken(command, diary, event, goal) || EventProgress(command, diary, event) < goal) throw Refusal{};
    TakenGoal taken{.usn = command.account.usn, .event = event, .goal = goal, .day = diary.day};
    command.database.Save(taken);
    Goods goods(command);
    goods.PayRubies(row->price);
    goods.Give(row->items);
    goods.Tell();
}

// Coupons ------------------------------------------------------------------------------------------------------------

namespace {

struct Coupon {
    std::string code;    // in small letters
    std::string until;   // "2027-12-31", the last day; empty: for ever
    std::string reward;  // at most four things
};

// Player and code together are the key: a code works once for each player, but for any number of
// players.
struct UsedCoupon {
    static constexpr const char* Table = "usedcoupons";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("usn", usn);
        row("code", code);
    }

    uint32_t usn = 0;
    std::string code{};
};

}  // namespace

static const std::vector<Coupon>& Coupons() {
    static const std::vector<Coupon> coupons = [] {
        std::vector<Coupon> rows;
        ReadJsonRows("CouponData", "coupon", [&](RequiredValues& row) {
            // Lowered here and again in TakeCoupon; the comparison there is exact and needs both.
            rows.push_back({engine::Lower(row.Text("code")), row.Text("until"), row.Text("reward")});
        });
        return rows;
    }();
    return coupons;
}

static void TakeCoupon(Command& command) {
    const std::string code = engine::Lower(engine::TrimTyped(command.Text("coupon")));
    const auto coupon =
        std::find_if(Coupons().begin(), Coupons().end(), [&](const Coupon& one) { return one.code == code; });
    if (coupon == Coupons().end()) throw Refusal{};
    // Dates in this form sort as text just as they do in time. On "2027-12-31" the coupon still
    // works, on "2028-01-01" it is over. Months and days need their zeros: "2027-9-1" would count
    // as later than "2027-12-31".
    if (!coupon->until.empty() && command.now.ToText("yyyy-MM-dd") > coupon->until) throw Refusal{Refusal::CouponOver};
    UsedCoupon used{.usn = command.account.usn, .code = code};
    // Looked up after the date, so who has used a coupon that has since run out hears that it is
    // over.
    if (command.database.Find<UsedCoupon>(used.usn, code)) throw Refusal{Refusal::CouponUsed};
    command.database.Save(used);
    Goods goods(command);
    goods.Give(coupon->reward);
    goods.Tell();
    command.answer["reward"] = coupon->reward;
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> GiftCommands() {
    // Static, because the span only points to the rows and must outlive this call.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::user_checkin_info, TellAttendance},
        {WebServerRequest::user_checkin, Attend, OpenSystem::Attendance},
        {WebServerRequest::user_checkin7, AttendFirstDays, OpenSystem::Attendance7},
        {WebServerRequest::user_postbox_list, TellMails},
        {WebServerRequest::user_postbox_accept, TakeMail},
        {WebServerRequest::user_postbox_ad, RewardAdvert},
        {WebServerRequest::user_event_list, TellEvents},
        {WebServerRequest::user_event_reward, RewardEvent},
        {WebServerRequest::login_coupon, TakeCoupon},
    };
    return rows;
}
