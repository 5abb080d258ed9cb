#pragma once

#include <memory>

struct WSRequest;

/// Carries one command to the web server and brings its answer back, whatever scene is open by then.
struct WWWRequest {
    static void Send(const std::shared_ptr<WSRequest>& packet);
};
