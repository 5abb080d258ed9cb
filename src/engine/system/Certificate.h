#pragma once

#include <string>

namespace engine {

/// A server's proof of who it is, signed by itself: its certificate, and the key that belongs to it, as PEM text.
struct Certificate {
    Certificate() = default;
    explicit Certificate(const std::string& host, int days = 1);  // such as "127.0.0.1" or "game.example"

    std::string text, key;
};

}  // namespace engine
