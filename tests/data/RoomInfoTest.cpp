/*
 * Checks how a room counts and finds the players of a team and how it reports a team that has
 * left, with rooms written as strings of one character per slot.
 */
#include "data/GameTerms.h"
#include "data/RoomInfo.h"

#include <gtest/gtest.h>

/// A room with players in those slots; a capital letter stands for one who plays, a small one for one who has left.
static RoomInfo Room(const std::string& slots) {
    RoomInfo room;
    for (char slot : slots) {
        // A blank becomes an empty slot. It isn't a capital either, so the line below doesn't
        // dereference the null entry.
        room.userList.push_back(slot == ' ' ? nullptr : std::make_shared<UserInfo>(slot, "Player"));
        if (slot >= 'A' && slot <= 'Z') room.userList.back()->state = UserInfo::GamePlay;
    }
    return room;
}

TEST(RoomInfo, CountsTheMembersOfATeamWithoutGaps) {
    // A, a gap and B are Blue; C, a gap and D are Red. GetUser counts past the gap, so player 1 of
    // Blue is B from slot 2.
    const RoomInfo room = Room("A BC D");
    EXPECT_EQ(room.TeamListLength(GameTerms::Blue), 2);
    EXPECT_EQ(room.TeamListLength(GameTerms::Red), 2);
    EXPECT_EQ(room.TeamListLength(GameTerms::Neutral), 0);
    EXPECT_EQ(room.GetUser(GameTerms::Blue, 1)->usn, 'B');
    EXPECT_EQ(room.GetUser(GameTerms::Red, 0)->usn, 'C');
    EXPECT_EQ(room.GetUser(GameTerms::Red, 2), nullptr);
    EXPECT_EQ(RoomInfo().GetUser(GameTerms::Blue, 0), nullptr);
}

TEST(RoomInfo, NoticesWhenAWholeTeamHasLeft) {
    const struct {
        const char* slots;
        bool isGone;
        GameTerms::Team gone;
    } Rooms[] = {{"AbCD  ", false, GameTerms::Neutral},
                 {"Ab d  ", true, GameTerms::Red},
                 {"aB D  ", true, GameTerms::Blue},
                 {"", false, GameTerms::Neutral}};
    for (const auto& each : Rooms) {
        // Starts at a value that no row expects, so Neutral has to be written even when no team is
        // gone.
        GameTerms::Team gone = GameTerms::Max;
        EXPECT_EQ(Room(each.slots).CheckForTeamPlayerAllRetired(gone), each.isGone) << each.slots;
        EXPECT_EQ(gone, each.gone) << each.slots;
    }
}
