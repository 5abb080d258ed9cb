#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/system/Services.h"

/// The phone's game service. Whoever isn't signed in there has no boards.
class GPGManager {
public:
    static constexpr const char* BoardOfWins = "ranked-wins";

    static GPGManager* Singleton() { return &*manager; }

    bool isLogin() const { return engine::GameService::SignedIn(); }
    void RecordLeaderBoard(const std::string& board, int score) const {
        if (isLogin()) engine::GameService::ReportScore(board, score);
    }

private:
    static inline engine::Single<GPGManager> manager;
};
