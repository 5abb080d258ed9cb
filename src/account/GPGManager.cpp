/*
 * Passes sign-in, scores and achievements on to the phone's game service. Login keeps one
 * callback, which LoginCallBack uses up when the answer comes. The methods of GPGManager that act
 * on the service ask isLogin first and do nothing when nobody is signed in, so a caller needn't
 * check.
 */
#include "account/GPGManager.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/system/Services.h"

using engine::GameService;

// Signing in ----------------------------------------------------------------------------------------------------------

void GameServiceLogin::Login(Completion done) {
    callback = std::move(done);
    engine::Log::Debug("Signing in to the game service");
    // In this case the callback runs before Login returns, so the caller must be ready for the
    // answer when it calls.
    if (GameService::SignedIn()) return LoginCallBack(true);
    // The lambda holds this, so the object has to live until the service has answered.
    GameService::SignIn([this](bool isDone) { LoginCallBack(isDone); });
}

void GameServiceLogin::LoginCallBack(bool isDone) {
    engine::Log::Debug("Signed in to the game service: {0}", isDone);
    // The member is emptied before the callback runs. The callback may therefore call Login again
    // without losing its new one, and an answer that comes when nothing waits has no effect.
    if (const Completion done = std::exchange(callback, nullptr)) done(isDone ? GetID() : "");
}

std::string GameServiceLogin::GetID() const {
    return GameService::PlayerId();
}

// What it keeps -------------------------------------------------------------------------------------------------------

GPGManager* GPGManager::Singleton() {
    static engine::Single<GPGManager> manager;
    return &*manager;
}
GameCenterManager* GameCenterManager::Singleton() {
    static engine::Single<GameCenterManager> manager;
    return &*manager;
}

bool GPGManager::isLogin() const {
    return GameService::SignedIn();
}
void GPGManager::Logout() {
    if (isLogin()) GameService::SignOut();
}

void GPGManager::OpenLeaderBoard() const {
    if (isLogin()) GameService::ShowLeaderboard();
}
void GPGManager::RecordLeaderBoard(const std::string& board, int score) const {
    if (isLogin()) GameService::ReportScore(board, score);
}
void GPGManager::OpenAchivement() const {
    if (isLogin()) GameService::ShowAchievements();
}
void GPGManager::RecordAchivement(const std::string& achievement, float progress) const {
    if (isLogin()) GameService::ReportProgress(achievement, progress);
}
