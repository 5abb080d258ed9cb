#pragma once

#include <chrono>
#include <ctime>
#include <map>
#include <memory>
#include <string>
#include <utility>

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

    /// Something that is done for an address, until this object ends.
    class Work {
    public:
        Work(Share& share, std::string address) : share(share), address(std::move(address)) {}
        ~Work();
        Work(const Work&) = delete;

    private:
        Share& share;
        const std::string address;
        const std::clock_t begin = std::clock();  // of this program alone: nobody pays for what else the machine does
    };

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

struct Allowances {
    Allowance logLines{20};
    Allowance newcomers{1'000};  // a whole school may come at once, but nobody fills the database
    Allowance chatLines{600};    // or drowns what the others say
};
