/*
 * Asks a player whose match broke off whether he wants back in, and carries out his answer.
 * Whether there is still a match is read from the PREFKEY_GAMEROOM setting, and how an attempt
 * went from the game server session's mode and isConnect. It all runs as one coroutine that waits
 * for a quiet lobby before a question and loops after a failed attempt.
 */
#include "lobby/WayBack.h"

#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

static bool IsLobbyQuiet() {
    return Web().requestList.empty() && !MessageBox::Current();
}
static bool IsIdle(const GameServerRequest& session) {
    return session.mode == GameServerRequest::Mode::None && !session.isConnect;
}
static bool HasWayEnded() {
    return NetworkManager::Singleton()->gameServer->mode != GameServerRequest::Mode::ReJoin;
}

engine::Task LeadBackIntoMatch() {
    constexpr const char *first = "lobby_rejoin", *again = "msg11";
    constexpr int yes = 1, closed = -1;
    NetworkManager& network = *NetworkManager::Singleton();
    co_await Quietly(Web().UserInfo());  // whether the match still runs, and what it has cost if it broke off
    // A session that is connected or in some mode is left alone.
    if (!engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM) && IsIdle(*network.gameServer))
        network.gameServer->Reset();
    for (const char* question = first;;) {
        co_await engine::WaitUntil(IsLobbyQuiet);
        // Looked up after the wait, since the room may have gone while other boxes were up.
        if (!engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM)) co_return;  // it is over
        const auto answer = MessageBox::Ask("Notice", question, "", MessageBox::MB_YESNO);
        const std::function<bool()> isOver = [answer] { return answer->Done(); };
        co_await engine::WaitUntil(isOver);
        if (answer->Cancelled() || answer->Result() == closed) continue;  // another box may have taken its place
        if (answer->Result() != yes) {
            if (question == first) ZKGlobalData::Singleton()->DeleteRoomInfo();  // else the next visit asks again
            network.gameServer->Reset();
            co_return;
        }
        if (!ZKGlobalData::Singleton()->LoadRoomInfo()) co_return;
        // Held to the end of this pass, so over the whole attempt, and released before the next
        // wait for a quiet lobby.
        const MessageBox::Hold lock;
        network.ReJoin();
        // Relies on ReJoin() having set the mode already; otherwise this wait would end at once.
        co_await engine::WaitUntil(HasWayEnded);
        if (network.gameServer->isConnect) co_return;  // the lobby follows him there
        question = again;
    }
}
