#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Date.h"
#include "engine/base/Task.h"
#include "engine/scene/Object.h"

namespace engine {
class Ad;
}

/// Shows adverts: full-screen ones between the parts of the game, at least three minutes apart, and ones that the
/// player watches for a reward. Two of each kind are kept loaded and used in turn.
class AdmobManager : public engine::Component {
public:
    using Completion = std::function<void(bool)>;

    static AdmobManager* Singleton();

    void Init();     // once, at start-up
    void Request();  // loads them all; once

    /// `at` is the place, for the server. `done`, which may be none, hears false when there was nothing to show, else
    /// true: also when none is due.
    void ShowFull(const std::string& at, Completion done = nullptr);
    /// `done` hears whether the reward was earned.
    void ShowReward(const std::string& at, Completion done = nullptr);
    /// The same for tasks: `const bool isEarned = co_await adverts.Watch("Spin");` Everything is locked until then, and
    /// the player is told why there is no reward.
    std::shared_ptr<engine::Reply<bool>> Watch(const std::string& at);

    void Frame() override;

    bool isFirst = true;  // the lobby hasn't tried the run's first one yet

private:
    enum Type : int { Full, Reward };
    struct Slots {
        ~Slots();
        std::array<std::shared_ptr<engine::Ad>, 2> ads;  // null until requested
        int index = 0;                                   // the next one to be shown, or the one on the screen
        bool isShown = false;
    };

    void Load(Type type, int index);
    bool Show(Type type, const std::string& at, Completion& done);
    void Closed(Type type);
    void Answer(bool value);

    std::array<Slots, 2> slots;  // by type
    bool isRequested = false;
    engine::Date showTime;  // of the last one of either kind
    Type waiting = Full;    // whose end `callback` waits for
    Completion callback;
    Completion runCallback;  // is due in the next frame, with `value`
    bool value = false;
};
