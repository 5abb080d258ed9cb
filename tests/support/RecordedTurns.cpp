/*
 * Makes up the commands of a match once, in the constructor, and keeps them as bytes by turn. The
 * relaying methods then feed them to the current turn client, which must exist by then, and change
 * nothing in the record.
 */
#include "support/RecordedTurns.h"

#include "match/ZKRandomGenerator.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKSlaveTurnClient.h"

RecordedTurns::RecordedTurns(int last) : last(last) {
    // The fixed seed makes each run alike. Adding, removing or moving a draw below changes all
    // commands after it.
    ZKRandomGenerator random(7);
    const auto any = [&](int end) { return static_cast<uint8_t>(random.Next(0, end)); };
    const auto point = [&](float width, float depth) {
        const auto x = static_cast<float>(random.Sample() - 0.5), z = static_cast<float>(random.Sample() - 0.5);
        return engine::Vector3{x * width, 0, z * depth};
    };
    for (int turn = 3; turn < last; turn += random.Next(1, 6)) {
        for (int i = random.Next(1, 4); i > 0; --i) {
            CTCTurnData command;
            command.SetEvent(static_cast<ZKTurnEventDefine::TurnEvent>(random.Next(1, 17)));
            command.sender = any(6);
            command.target = any(6);
            command.skill = any(6);
            command.slot = command.feature = any(5);
            command.destnation = point(20, 6);
            command.direction = point(1, 1);
            // Must come after the fields are set and before `byteData` is copied.
            command.ToBytes();
            events[turn].push_back(command.byteData);
        }
    }
}

void RecordedTurns::Relay(int turn) const {
    ZKSlaveTurnClient& client = *ZKSlaveTurnClient::Singleton();
    if (const auto found = events.find(turn); found != events.end())
        for (const auto& bytes : found->second)
            client.OnTurnEvent(turn, bytes);
    client.ConfirmTurn(turn);
}

void RecordedTurns::RelayUpTo(int turn, int& next) const {
    // `next` stays at the first turn not yet sent: from 3, a call for turn 5 relays 3, 4 and 5 and
    // leaves 6. Repeating the call sends nothing twice.
    for (; next <= turn && next <= last; ++next)
        Relay(next);
}

void RecordedTurns::RelayStored(int lastStored) const {
    ZKSlaveTurnClient& client = *ZKSlaveTurnClient::Singleton();
    // Tells the client where the restoring ends before the first stored turn arrives.
    client.restoreTurnEnd = lastStored;
    for (auto turn = events.begin(); turn != events.upper_bound(lastStored); ++turn)
        Relay(turn->first);
    // The last turn may have no events and so be missing from the loop. With events at 3 and 8 and
    // `lastStored` 10, turns 3, 8 and 10 are confirmed.
    client.ConfirmTurn(lastStored);
}
