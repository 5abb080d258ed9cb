/*
 * Tells the player in a multiplayer match when others leave, drop away or return, and when the
 * match stands still. FollowPlayers queues a line for each change of presence, and Frame shows the
 * lines one after another. A standstill takes precedence and leaves the queue waiting until it is
 * over.
 */
#include "hud/battle/UIConnectionNotice.h"

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "ui/ScreenParts.h"

/// Seconds for which the match has stood still for want of a turn.
static float Standstill() {
    const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    const bool isPlaying = GameTerms::Current()->room->state == RoomInfo::GamePlay &&
                           ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GamePlaying;
    if (!isPlaying || !updator || !updator->IsWaiting() || updator->CurrentTurn() < 0) return 0;
    return engine::Clock::Time() - updator->lastTurnTime;
}

UIConnectionNotice::Presence UIConnectionNotice::Of(const UserInfo& user) {
    // Gone is tested first, so it wins over isAway.
    return user.state == UserInfo::None ? Presence::Gone : user.isAway ? Presence::Away : Presence::There;
}

void UIConnectionNotice::FollowPlayers() {
    // Indexed by the value of Presence, so the order must match that enum.
    static constexpr const char* texts[] = {"play_back", "play_away", "play_gone"};
    for (size_t slot = 0; slot < presences.size(); ++slot) {
        const RoomInfo::User user = GameTerms::Current()->room->GetUser(static_cast<int>(slot));
        if (!user || user == MyInfo::Singleton()->user) continue;
        const Presence now = Of(*user);
        // Stores the new presence and compares the old one in a single step, so a change is
        // announced once, not in each frame.
        if (std::exchange(presences[slot], now) != now)
            lines.push_back(engine::Format(ZKLocalization::getString(texts[static_cast<size_t>(now)]), user->nickname));
    }
}

void UIConnectionNotice::Frame() {
    constexpr float longestGap = 1.5f, shown = 4;  // seconds; shorter gaps are hardly seen
    if (!GameTerms::Current()->isMultiPlay() || !GameTerms::Current()->room) return;
    FollowPlayers();
    // Show also resets timeLeft, so a line that the wait notice replaces doesn't return; the next
    // one in the queue follows as soon as the match runs again.
    if (const float wait = Standstill(); wait > longestGap)
        return Show(engine::Format(ZKLocalization::getString("play_wait"), engine::ToInt(wait)));
    timeLeft -= engine::Clock::FrameTime();
    if (timeLeft > 0) return;
    // With an empty queue this clears the text and hides the plate.
    Show(lines.empty() ? "" : lines.front());
    if (lines.empty()) return;
    lines.pop_front();
    // Has to follow Show, which sets timeLeft to 0; the other way round, the line would be gone in
    // the next frame.
    timeLeft = shown;
}

void UIConnectionNotice::Show(const std::string& line) {
    timeLeft = 0;
    SetText(text, line);
    ShowPart(plate, !line.empty());
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIConnectionNotice() {
    engine::Describe<UIConnectionNotice>("UIConnectionNotice")
        .Fields<&UIConnectionNotice::plate, &UIConnectionNotice::text>();
}
