/*
 * Answers who sits where in a room and how the two teams stand, all of it worked out from
 * `userList`. A side is not read from the user but follows from whether his slot number is even or
 * odd, so moving someone can change his team. Null slots are passed over by the searches, and the
 * bounds check in `GetUser` lets the team queries run on an empty list.
 */
#include "data/RoomInfo.h"

#include <algorithm>

#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "engine/base/Log.h"

using User = RoomInfo::User;

/// Blue has the even slots, everybody else the odd ones.
static int FirstSlot(GameTerms::Team team) {
    return team == GameTerms::Blue ? 0 : 1;
}

bool RoomInfo::IsPlayableTeamForce(GameTerms::Team team) {
    if (team == GameTerms::Blue || team == GameTerms::Red) return true;
    if (engine::Log::DebugLines()) engine::Log::Error("Invalid force Code! : {0}", NameOf(team));
    return false;
}

int RoomInfo::userCount() const {
    return static_cast<int>(std::count_if(userList.begin(), userList.end(), [](const User& user) { return !!user; }));
}

void RoomInfo::RemoveUser(uint32_t usn) {
    // `GetUserSlot` answers 0 for a stranger too, so without `FindUser` first his removal would
    // empty slot 0. The slot is set to null, not erased, because erasing would shift the later
    // users to the other team.
    if (FindUser(usn)) userList[static_cast<size_t>(GetUserSlot(usn))] = nullptr;
}

void RoomInfo::SwapUser(int a, int b) {
    // A free slot can be swapped as well, which moves a user there; between slots 0 and 3 he
    // changes sides.
    const auto isSlot = [this](int slot) { return slot >= 0 && slot < GetUserLength(); };
    if (isSlot(a) && isSlot(b)) std::swap(userList[static_cast<size_t>(a)], userList[static_cast<size_t>(b)]);
}

void RoomInfo::Reset() {
    for (const User& user : userList)
        if (user) user->play = 0;
}

int RoomInfo::GetUserSlot(uint32_t usn) const {
    const auto place =
        std::find_if(userList.begin(), userList.end(), [usn](const User& user) { return user && user->usn == usn; });
    return usn == 0 || place == userList.end() ? 0 : static_cast<int>(place - userList.begin());
}

User RoomInfo::FindUser(uint32_t usn) const {
    for (const User& user : userList)
        if (user && user->usn == usn) return user;
    return nullptr;
}

User RoomInfo::GetUser(int slot) const {
    return slot >= 0 && slot < GetUserLength() ? userList[static_cast<size_t>(slot)] : nullptr;
}

User RoomInfo::GetUser(GameTerms::Team team, int index) const {
    // Only taken slots count `index` down: with 0 and 4 taken and 2 free, index 1 of Blue is slot
    // 4.
    for (int slot = FirstSlot(team); slot < GetUserLength(); slot += 2)
        if (GetUser(slot) && index-- == 0) return GetUser(slot);
    return nullptr;
}

int RoomInfo::TeamListLength(GameTerms::Team team) const {
    if (!IsPlayableTeamForce(team)) return 0;
    int count = 0;
    // Indexes have no gaps, so the first null marks the end.
    while (GetUser(team, count))
        ++count;
    return count;
}

int RoomInfo::Voters(GameTerms::Team side) const {
    int there = 0;
    for (int slot = FirstSlot(side); slot < GetUserLength(); slot += 2)
        there += GetUser(slot) && GetUser(slot)->IsThere();
    return there;
}

bool RoomInfo::CheckForTeamPlayerAllRetired(GameTerms::Team& gone) const {
    gone = GameTerms::Neutral;
    if (userList.empty()) return false;
    bool isPresent[GameTerms::Max] = {};
    // A user whose state is `None` holds a slot but counts as absent.
    for (int slot = 0; slot < GetUserLength(); ++slot)
        if (const User user = GetUser(slot); user && user->state != UserInfo::None)
            isPresent[slot % 2 ? GameTerms::Red : GameTerms::Blue] = true;
    if (isPresent[GameTerms::Blue] && isPresent[GameTerms::Red]) return false;
    // Reached when at least one side is empty; with nobody on either, Red is named.
    gone = isPresent[GameTerms::Red] ? GameTerms::Blue : GameTerms::Red;
    return true;
}
