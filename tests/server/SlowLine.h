#pragma once

#include <memory>

/// Stands between clients and a server of this machine: everything arrives late, and never equally late.
class SlowLine {
public:
    /// Milliseconds of the way there and of the way back.
    SlowLine(int port, int least, int most);
    ~SlowLine();

    int Port() const;

private:
    struct State;
    std::unique_ptr<State> state;
};
