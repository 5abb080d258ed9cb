#pragma once

#include <functional>
#include <string>

/// Signs the player in to the phone's game service.
class GameServiceLogin {
public:
    /// With the player's id, or "" when he isn't signed in.
    using Completion = std::function<void(const std::string& id)>;

    void Login(Completion done);  // at once when he is signed in already; a newer call takes over from a waiting one
    std::string GetID() const;    // "" when not signed in

private:
    void LoginCallBack(bool isDone);

    Completion callback;
};

/// The game service of Android phones. Whoever isn't signed in there has no boards.
class GPGManager : public GameServiceLogin {
public:
    static constexpr const char* BoardOfWins = "ranked-wins";

    static GPGManager* Singleton();

    bool isLogin() const;
    void Logout();

    void OpenLeaderBoard() const;
    void RecordLeaderBoard(const std::string& board, int score) const;
    void OpenAchivement() const;
    void RecordAchivement(const std::string& achievement, float progress) const;  // 0 to 100
};

/// The game service of Apple's phones.
class GameCenterManager : public GameServiceLogin {
public:
    static GameCenterManager* Singleton();
};
