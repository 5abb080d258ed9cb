// What the game server tells of the room that the player is in.

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "net/NetworkManager.h"
#include "net/RoomScreen.h"
#include "net/game/Packets.h"

using Event = NetworkManager::GS_Event;

// Empties all slots, so it has to come before the `AddUser` calls of a room; a later call drops
// everybody entered so far.
void RoomInfo::SetInfo(const RoomData& data) {
    masterUsn = static_cast<uint32_t>(data.m_lCreatorUSN);
    isMaster = masterUsn == MyInfo::Singleton()->user->usn;
    maxUserCount = data.m_iMaxPlayerCnt;
    userList.assign(Slots, nullptr);
    sync = true;
}

// Shared by entering and by a later choice, so both fill the same fields.
static void Choose(UserInfo& user, const HeroData& champ) {
    user.hero = static_cast<uint32_t>(champ.hero);
    user.skin = champ.skin;
    user.cGrade = champ.grade;
    user.cLevel = champ.level;
    user.status = champ.status;
}

/// The player's own entry is his own record.
static RoomInfo::User RecordOf(int slot, const UserData& data) {
    const RoomInfo::User own = MyInfo::Singleton()->user;
    if (data.usn == own->usn) {
        // Even slots are blue and odd ones red: slot 3 gives 3 % 2 = 1, red. Only the player's own
        // slot decides the current team.
        GameTerms::Current()->team = slot % 2 == 0 ? GameTerms::Blue : GameTerms::Red;
        return own;
    }
    auto user = std::make_shared<UserInfo>(data.usn, data.name);
    user->level = data.level;
    user->icon = data.icon;
    // In a match that is being rejoined, the others count as fully loaded from the start.
    if (ZKGlobalData::Singleton()->isRejoining) user->loading = 100;
    return user;
}

// Gives null for a slot outside the room, and then changes nothing.
RoomInfo::User RoomInfo::AddUser(int slot, const UserData& data, const HeroData& champ) {
    if (slot < 0 || slot >= GetUserLength()) return nullptr;
    User& place = userList[static_cast<size_t>(slot)];
    const User user = RecordOf(slot, data);
    user->levelInRoom = data.level;
    Choose(*user, champ);
    // The entry in the slot is kept for the same `usn`, and goes back to playing. Anybody else
    // replaces it and starts as invited.
    if (place && place->usn == user->usn) {  // came back
        place->state = UserInfo::GamePlay;
        place->isAway = false;
    } else {
        user->state = UserInfo::Invited;
        place = user;
    }
    if (RoomScreen* screen = RoomScreen::Current())
        screen->AddMessage(engine::Format(ZKLocalization::getString("Match24"), user->nickname));
    return user;
}

// A choice without status was refused: the user keeps his hero and only `SelectFail` is raised. An
// unknown `usn` is passed over without an event.
void RoomInfo::selectChamp(uint32_t usn, const HeroData& champ) {
    if (!champ.status) return NetworkManager::Singleton()->setEvent(Event::SelectFail);
    const User user = FindUser(usn);
    if (!user) return;
    Choose(*user, champ);
    NetworkManager::Singleton()->setEvent(Event::UpdateRoom);
}

// The state changes before the event is raised, so a screen that gets `UpdateRoom` finds him
// ready.
void RoomInfo::readyUser(uint32_t usn) {
    const User user = FindUser(usn);
    if (!user) return;
    user->state = UserInfo::Ready;
    NetworkManager::Singleton()->setEvent(Event::UpdateRoom);
}
