#pragma once

#include <memory>
#include <string>

#include "engine/base/Task.h"

/// What the match room shows of the room that the player is in. Without it the session with the game server goes on
/// alone.
class RoomScreen {
public:
    static RoomScreen* Current() { return current; }  // null while no match room is open

    virtual ~RoomScreen() { Leave(); }

    virtual void UpdateChat(int slot, const std::string& text) = 0;
    virtual void AddMessage(const std::string& text) = 0;  // a line of the game's own
    virtual void HasLeft(const std::string&) {}            // a member, of his own accord
    virtual void Matching(bool on) = 0;                    // the room looks for opponents
    virtual void Countdown() = 0;                          // champions are chosen
    /// Everybody is ready: the match begins when the web server agrees.
    virtual void StartMatch(std::shared_ptr<engine::Reply<int>>) {}
    virtual void KickOut(int slot) = 0;
    virtual void DestroyRoom() = 0;

protected:
    void Enter() { current = this; }  // from now on it is told
    void Leave() {
        if (current == this) current = nullptr;
    }

private:
    static inline RoomScreen* current = nullptr;
};
