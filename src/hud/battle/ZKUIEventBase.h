#pragma once

#include <string>
#include <vector>

/// Controller of a scene's interface.
class ZKUIEventBase {
public:
    virtual ~ZKUIEventBase() = default;
    virtual void OnUIEvent(const std::string&, const std::vector<std::string>&) {}  // name, parameters
};
