/*
 * Plays the same recorded match on two phones, one after the other, and demands the same state
 * after each step. A Phone prepares the account and room, loads the scene and feeds it recorded
 * turns while a watcher on the world notes the units. The first keeps pace with the server, while
 * the second, on the other side, returns late and catches up from stored turns. Both work on the
 * same singletons, so they cannot exist at once.
 */
#include <gtest/gtest.h>

#include <map>
#include <string>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectContainer.h"
#include "support/RecordedTurns.h"

namespace {

constexpr int lastTurn = 330;  // after the first potions have come
// At six steps a turn, as the failure message below counts them, this is 1980.
constexpr size_t steps = lastTurn * ZKFixedUpdator::stepsPerTurn;

/// One player's phone in a match of six on the bridge, with all that belongs to a match.
class Phone {
public:
    explicit Phone(size_t slot) {
        RegisterRooms();
        TrialMatch{.map = GameTerms::Bridge}.Open();
        // Opening the trial match comes first, since the mode, side and room below are then set
        // over what it prepared.
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        GameTerms& game = *GameTerms::Current();
        game.mode = GameTerms::Mode::RankMatch;
        // Even slots are Blue and odd ones Red, so slot 0 plays hero 1 for Blue and slot 3 hero 4
        // for Red.
        game.team = slot % 2 ? GameTerms::Red : GameTerms::Blue;
        game.room = std::make_unique<RoomInfo>();
        game.room->gameid = 4711;
        for (const uint32_t hero : {1, 2, 3, 4, 5, 17}) {
            game.room->userList.push_back(std::make_shared<UserInfo>(100 + hero, "Player"));
            game.room->userList.back()->hero = hero;
        }
        // Shares the room's own object, so `slot` must be below six.
        MyInfo::Singleton()->user = game.room->userList[slot];
    }

    /// Loads the match and runs it to the last turn, with the server `ahead` turns before the player.
    const std::vector<std::vector<float>>& Play(const RecordedTurns& turns, int next, int ahead, float frame) {
        // Gives loading at most 100 frames, ten seconds of play time. If it never finishes, the
        // history stays empty and the caller sees the wrong size.
        for (int i = 0; i < 100 && !ZKSlaveTurnClient::Singleton(); ++i)
            app.Frame(0.1f);
        if (!ZKSlaveTurnClient::Singleton()) return history;
        ZKGameWorld::Singleton()->watchUpdate.push_back([this](float) {
            history.push_back(State());
            // Taken at exactly this step, because a long frame may run further steps before the
            // loop below looks at the history again.
            if (history.size() == steps) seen = Effects();
        });
        // Turns before `next` arrive in one piece, as for a returning player: with 305 these are
        // the turns up to 304. The rest are relayed as the match goes on.
        if (next > 0) turns.RelayStored(next - 1);
        while (history.size() < steps) {
            turns.RelayUpTo(ZKFixedUpdator::Singleton()->CurrentTurn() + ahead, next);
            app.Frame(frame);
        }
        return history;
    }

    std::map<std::string, int> seen;  // how many effects of each name there were after the last step

private:
    static std::map<std::string, int> Effects() {
        std::map<std::string, int> count;
        for (const auto& [name, pool] : ZKMeshEffectContainer::Singleton()->createdListByName)
            for (const auto& effect : pool)
                if (effect->inUse) ++count[name];
        return count;
    }
    // Four numbers a unit, in the order of the world's list, so a different order of units counts
    // as a difference too. The cast is unchecked and relies on each listed entity being a unit.
    static std::vector<float> State() {
        std::vector<float> state;
        for (const ZKEntityObject* entity : ZKGameWorld::Singleton()->EntityManager()->contEntityList) {
            const auto& unit = static_cast<const ZKUnitEntity&>(*entity);
            state.insert(state.end(), {unit.position.x, unit.position.z, unit.LifePoint(), unit.MagicPoint()});
        }
        return state;
    }

    engine::App app{{.headless = true}};
    std::vector<std::vector<float>> history;  // after each step
};

}  // namespace

TEST(OnlineMatch, IsTheSameOnThePhonesOfBothSidesAndForWhoReturns) {
    const RecordedTurns turns(lastTurn);
    std::vector<std::vector<float>> ofBlue;
    std::map<std::string, int> seenByBlue;
    {
        // The block ends this phone before the next one is built on the same singletons.
        Phone early(0);
        ofBlue = early.Play(turns, 0, 1, 1 / 60.0f);
        seenByBlue = early.seen;
    }
    ASSERT_EQ(ofBlue.size(), steps);
    // Two phones on which nothing moved would agree as well, so the last step must differ from the
    // one before.
    EXPECT_NE(ofBlue.back(), ofBlue[ofBlue.size() - 2]) << "nothing happens";

    Phone late(3);
    // Has to be set before Play loads the scene, and must have been cleared by the time the match
    // has caught up.
    ZKGlobalData::Singleton()->isRejoining = true;
    const auto& ofRed = late.Play(turns, 305, 8, 0.09f);
    EXPECT_FALSE(ZKGlobalData::Singleton()->isRejoining);
    // Floats are compared exactly, and the first difference stops the test, as later ones would
    // only follow from it. Step 1000 is reported as turn 166, step 4.
    for (size_t step = 0; step < ofBlue.size(); ++step)
        ASSERT_EQ(ofRed[step], ofBlue[step]) << "turn " << step / 6 << ", step " << step % 6;
    // Short effects may differ for a player who caught up, so just those that last are compared. A
    // missing name counts as 0 and fails the first check.
    for (const char* lasting :
         {"TurretLight_Blue", "TurretLight_Red", "SupplyItemPotion", "Global_TownPortal", "Hero_Miho_Passive"}) {
        EXPECT_GT(seenByBlue[lasting], 0) << lasting;
        EXPECT_EQ(late.seen[lasting], seenByBlue[lasting]) << lasting;
    }
}
