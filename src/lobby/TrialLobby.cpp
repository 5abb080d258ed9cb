/*
 * Fills the account from a file and opens a chosen screen, in place of the sign-in and the server.
 * Both steps succeed with nothing to do when their setting is empty.
 */
#include "lobby/TrialLobby.h"

#include <fstream>
#include <sstream>

#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "lobby/LobbyManager.h"
#include "net/web/Answers.h"

bool TrialLobby::TakeAccount() const {
    if (account.empty()) return true;
    std::ifstream file(account);
    std::stringstream text;
    text << file.rdbuf();
    const auto answer = engine::Json::Parse(text.str());
    if (!answer) return false;
    try {
        // The file goes through the reader for real answers, as if the server had reported
        // success.
        return FindAnswerReader(WebServerRequest::user_info_get)(*answer, WebServerRequest::Success) ==
               WebServerRequest::Success;
    } catch (const BadAnswer& fault) {
        engine::Log::Error("{0}: {1}", account, fault.what());
        return false;
    }
}

bool TrialLobby::OpenPanel() const {
    LobbyManager* lobby = LobbyManager::Singleton();
    if (lobby) ZKGlobalData::Singleton()->isStartedFromIntro = true;  // matches lead back here
    if (panel.empty()) return true;
    // Without a lobby this is false before OpenScreen is reached.
    return lobby && lobby->OpenScreen(panel);
}
