#pragma once

#include <functional>

#include "engine/base/Ref.h"

/// A word to the screen that shows something: heard at once while there is one, lost without it.
template <class... Values>
class Signal {
public:
    /// The latest listener is the only one. `chat.Refresh.Listen(this, &UILobbyChattingPopup::Refresh);`
    template <class Screen, class Owner, class... Taken>
    void Listen(Screen* screen, void (Owner::*operation)(Taken...)) {
        heard = [there = engine::Ref<Screen>(screen), operation](Values... values) {
            if (Screen* listener = there) (listener->*operation)(values...);
        };
    }
    void operator()(Values... values) const {
        if (heard) heard(values...);
    }

private:
    std::function<void(Values...)> heard;
};

/// What answers leave for one screen of the lobby, kept whether the screen is there or not. Named after the screen.
template <class State>
struct ScreenState {
    static State* Singleton() {
        static engine::Single<State> state;
        return &*state;
    }

    Signal<> Refresh;  // draw it anew
};
