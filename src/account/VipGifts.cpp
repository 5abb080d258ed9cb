/*
 * Works out which daily gifts a VIP player is due by comparing the end of each ruby package with a
 * given moment.
 */
#include "account/VipGifts.h"

#include "account/MyInfo.h"
#include "account/ServerClock.h"

VipGifts VipGifts::Own() {
    const MyInfo& me = *MyInfo::Singleton();
    return {me.vip, {me.dailyRubyTime1, me.dailyRubyTime2, me.dailyRubyTime3}};
}

size_t VipGifts::PackageOf(uint32_t product) {
    // A product other than 401 and 400 is not rejected but lands in place 2.
    return product == 401 ? 0 : product == 400 ? 1 : 2;
}

engine::Date VipGifts::EndOf(engine::Date lastDay) {
    return lastDay + engine::TimeSpan::Of(1, ServerClock::NewDay, 0, 0);
}

bool VipGifts::IsDue(int quest, engine::Date now) const {
    if (vip <= 0) return false;
    switch (quest) {
        case QuestData::DailyTicket:
            return true;
        case QuestData::DailyRuby1:
            // The comparison is strict, so a package that ends exactly at `now` gives nothing
            // more.
            return ends[0] > now;
        case QuestData::DailyRuby2:
            return ends[1] > now;
        case QuestData::DailyRuby3:
            return ends[2] > now;
        default:
            return false;
    }
}
