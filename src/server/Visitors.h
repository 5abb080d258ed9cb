#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Date.h"

/// Who is at a door, by address. However many connections one of them opens, the others still come in.
class Visitors {
public:
    explicit Visitors(int most) : most(most) {}

    /// A place, until nobody holds it any more. None when that address has all that it may have.
    std::shared_ptr<void> Enter(const std::string& address);

private:
    const int most;  // of one address
    std::shared_ptr<std::map<std::string, int>> counts = std::make_shared<std::map<std::string, int>>();
};

/// How long each address may keep the server busy: for a fifth of the time, and for a moment at once.
class Share {
public:
    using Clock = std::chrono::steady_clock;

    Clock::duration Wait(const std::string& address, Clock::time_point now) const;  // 0: it is his turn
    void Count(const std::string& address, Clock::time_point now, Clock::duration work);

private:
    std::map<std::string, Clock::time_point> ends;  // when what has been done for him is a fifth of the time
};

/// What each address may do so many times an hour.
class Allowance {
public:
    explicit Allowance(int most) : most(most) {}

    bool Take(const std::string& address, engine::Date now);

private:
    const int most;
    engine::Date end{};  // of the hour
    std::map<std::string, int> taken{};
};
