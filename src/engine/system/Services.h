#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// The services of a phone, as they answer on a desktop. Answers arrive on the main thread in a later frame. Each does
// what it is asked for unless the host's configuration says otherwise in its section "Services": `Purchase`, `Ads` and
// `SignIn` may be "failed" or "cancel". Tests change the `Set()` of a service, which is fresh for every application
// object.

namespace engine {

/// The store where things are bought with real money; here nothing is paid.
class Store {
public:
    struct Answers {
        /// "success", "cancel", "failed", or the whole JSON text; none: as configured.
        std::optional<std::string> purchase;
        std::vector<std::string> consumed;  // products, in order
    };
    static Answers& Set();

    static void Start() {}
    /// The answer tells "result", and after a success the receipt: as "receipt-data", and as "purchase" with its
    /// "signature".
    static void Purchase(const std::string& product, const std::string& payload,
                         std::function<void(const std::string&)> answer);
    static void Consume(const std::string& product);

    static constexpr const char* Signature = "desktop";
    /// What was bought with a receipt of this store; "" when it is none. A server that takes them asks.
    static std::string ProductOf(const std::string& receipt);
};

/// An ad that fills the screen for a moment: loaded, shown once, dropped. The player may close it; a reward is earned
/// by watching for a while. A desktop has none without a reward.
class Ad {
public:
    enum class Kind { FullScreen, Rewarded };
    struct Answers {                 // what is configured holds beside them
        bool loads = true;           // false: every load fails
        bool hasFullScreen = false;  // true: those without a reward are there too
        bool rewards = true;         // false: closed before the reward is earned
        bool isSeen = false;         // true: headless runs show it too, where it is over with the next frame otherwise
    };
    static Answers& Set();
    static void Start(const std::string& application);

    Ad(Kind kind, std::string unit);
    ~Ad();  // nothing is called any more; a board on screen goes
    Ad(const Ad&) = delete;

    std::function<void()> loaded, failed, earned, closed;

    void Load();
    bool IsLoaded() const;
    /// Nothing when it is not loaded. The words stand in place of a picture.
    void Show(const std::string& title = "", const std::string& text = "");

private:
    struct State;
    std::shared_ptr<State> state;
};

/// The service that knows the player and keeps boards and achievements.
class GameService {
public:
    struct Answers {
        bool signsIn = true;   // when nothing else is configured
        std::string playerId;  // empty: made from the device's id
    };
    static Answers& Set();

    static void SignIn(std::function<void(bool)> answer);
    static void SignOut();
    static bool SignedIn();
    static std::string PlayerId();  // empty when not signed in
    static void ShowLeaderboard();
    static void ShowAchievements();
    static void ReportScore(const std::string& board, int64_t score);
    static void ReportProgress(const std::string& achievement, float progress);  // 0 to 100
};

/// Counts what players do and receives messages pushed to the phone.
class Analytics {
public:
    struct Answers {
        std::string status = "available";
    };
    static Answers& Set();

    static void Check(std::function<void(const std::string& status)> answer);
    static void Start(int idleMinutes);  // collection is on from here
    static void Event(const std::string& name, const std::vector<std::pair<std::string, std::string>>& values = {});
    static void SetUser(const std::string& id);
    static void OnToken(std::function<void(const std::string& token)> call);
    static void OnMessage(std::function<void(const std::string& sender)> call);

    // What a phone's service would do by itself; on a desktop only tests do.
    static void GiveToken(const std::string& token);
    static void GiveMessage(const std::string& sender);
};

/// A message that the phone itself shows after a while, even when the game is closed; here a log line when it is due.
struct LocalNotification {
    int id = 0;  // a second one with the same id replaces the first
    int64_t seconds = 0;
    std::string title, text;
    bool sound = true, vibration = true, light = true;
};
void Schedule(LocalNotification notification);
void Unschedule(int id);  // it has become pointless

}  // namespace engine
