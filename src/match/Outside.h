#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

class ZKUnitEntity;

/// What lies around the battle: the screen, the servers, the player's account and his lessons. The rooms of the
/// simulation know none of them; what they have to tell or to ask goes through here.
class Outside {
public:
    // To the screen.
    static void AddStatusBar(ZKUnitEntity& unit);                                     // to one that is being built
    static engine::Vector3 PlaceForNumber(ZKUnitEntity& unit, engine::Vector2 size);  // that tells what a hit has cost
    static bool TakePlaceOfSign(ZKUnitEntity& unit, engine::Vector3& place);  // for this frame; false without a bar
    static void ChampionKilled(ZKUnitEntity* killer, ZKUnitEntity* victim, bool endsStreak);
    static void PlayerDied();  // nothing is aimed any more
    static void RecallBegins(const ZKUnitEntity& unit);
    static void RecallGoesOn(const ZKUnitEntity& unit, float timeLeft);  // seconds
    static void RecallEnds(const ZKUnitEntity& unit);                    // done or broken
    static void CameHome(const ZKUnitEntity& unit, engine::Vector3 place);

    // To and from the servers.
    static bool FirstTurnIsDue();  // told once
    static void SendTurnEvent(const std::vector<uint8_t>& bytes, int size);
    static void SendChecksum(int turn, int checksum);
    static void CaughtUp();  // with the turns that were missed
    static void RestoringEnded();
    static void ReportFault(const std::string& error, const std::string& trace);

    // From the account and its lessons.
    static void TakeOwnStars(ZKUnitEntity& champion, uint32_t id);  // level and equipment too; none when not owned
    static int PlayerLevel();
    static bool IsPractice();  // against weak opponents
};
