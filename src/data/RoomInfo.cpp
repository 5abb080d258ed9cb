#include "data/RoomInfo.h"

#include <algorithm>

#include "data/EnumNames.h"
#include "data/GameInfo.h"
#include "engine/base/Log.h"

using User = RoomInfo::User;

/// Blue has the even slots, everybody else the odd ones.
static int FirstSlot(GameInfo::Team team) {
    return team == GameInfo::Blue ? 0 : 1;
}

bool RoomInfo::IsPlayableTeamForce(GameInfo::Team team) {
    if (team == GameInfo::Blue || team == GameInfo::Red) return true;
    if (engine::Log::DebugLines()) engine::Log::Error("Invalid force Code! : {0}", NameOf(team));
    return false;
}

int RoomInfo::userCount() const {
    return static_cast<int>(std::count_if(userList.begin(), userList.end(), [](const User& user) { return !!user; }));
}

void RoomInfo::RemoveUser(uint32_t usn) {
    if (FindUser(usn)) userList[static_cast<size_t>(GetUserSlot(usn))] = nullptr;
}

void RoomInfo::SwapUser(int a, int b) {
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

User RoomInfo::GetUser(GameInfo::Team team, int index) const {
    for (int slot = FirstSlot(team); slot < GetUserLength(); slot += 2)
        if (GetUser(slot) && index-- == 0) return GetUser(slot);
    return nullptr;
}

int RoomInfo::TeamListLength(GameInfo::Team team) const {
    if (!IsPlayableTeamForce(team)) return 0;
    int count = 0;
    while (GetUser(team, count))
        ++count;
    return count;
}

bool RoomInfo::CheckForTeamPlayerAllRetired(GameInfo::Team& gone) const {
    gone = GameInfo::Neutral;
    if (userList.empty()) return false;
    bool isPresent[GameInfo::Max] = {};
    for (int slot = 0; slot < GetUserLength(); ++slot)
        if (const User user = GetUser(slot); user && user->state != UserInfo::None)
            isPresent[slot % 2 ? GameInfo::Red : GameInfo::Blue] = true;
    if (isPresent[GameInfo::Blue] && isPresent[GameInfo::Red]) return false;
    gone = isPresent[GameInfo::Red] ? GameInfo::Blue : GameInfo::Red;
    return true;
}
