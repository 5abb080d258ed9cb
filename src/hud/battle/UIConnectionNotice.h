#pragma once

#include <array>
#include <deque>
#include <string>

#include "engine/interface/Widgets.h"

struct UserInfo;

/// Tells what becomes of the players' lines in an online match: that the own one keeps it waiting, and for how long;
/// who has left, and who is back.
class UIConnectionNotice : public engine::Component {
public:
    void Frame() override;

    // From the layout.
    engine::Ref<engine::Object> plate;
    engine::Ref<engine::Label> text;

private:
    enum class Presence { There, Away, Gone };
    static Presence Of(const UserInfo& user);
    void FollowPlayers();
    void Show(const std::string& line);  // empty: nothing

    std::array<Presence, 6> presences{};  // by slot
    std::deque<std::string> lines;        // that haven't been shown yet
    float timeLeft = 0;                   // seconds that the present one stays
};

void RegisterUIConnectionNotice();
