#include "lobby/WayBack.h"

#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

static constexpr int Yes = 1, Unanswered = -1;

/// Another box may take the question's place.
static std::shared_ptr<engine::Reply<int>> Ask(const char* question) {
    auto answer = std::make_shared<engine::Reply<int>>();
    const auto give = [answer](int given) {
        if (!answer->Done()) answer->Give(given);
    };
    const std::shared_ptr<void> box(nullptr, [give](void*) { give(Unanswered); });
    MessageBox::Create("Notice", question, "", MessageBox::MB_YESNO, [give, box](int given) { give(given); });
    return answer;
}

static bool IsLobbyQuiet() {
    return Web().requestList.empty() && !MessageBox::Current();
}
static bool HasWayEnded() {
    return NetworkManager::Singleton()->gameServer->mode != GameServerRequest::Mode::ReJoin;
}

engine::Task LeadBackIntoMatch() {
    constexpr const char *first = "lobby_rejoin", *again = "msg11";
    NetworkManager& network = *NetworkManager::Singleton();
    for (const char* question = first;;) {
        co_await engine::WaitUntil(IsLobbyQuiet);
        if (!engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM)) co_return;  // the server has refused him
        const int answer = co_await Ask(question);
        if (answer == Unanswered) continue;
        if (answer != Yes) {
            if (question == first) ZKGlobalData::Singleton()->DeleteRoomInfo();  // else the next visit asks again
            network.gameServer->Reset();
            co_return;
        }
        if (!ZKGlobalData::Singleton()->LoadRoomInfo()) co_return;
        const MessageBox::Hold lock;
        network.ReJoin();
        co_await engine::WaitUntil(HasWayEnded);
        if (network.gameServer->isConnect) co_return;  // the lobby follows him there
        question = again;
    }
}
