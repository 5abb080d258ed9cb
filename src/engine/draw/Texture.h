#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// A number that nothing else in the run has; a copy gets its own. The graphics card's copies are found by it.
struct Identity {
    Identity();
    Identity(const Identity&) : Identity() {}
    Identity& operator=(const Identity&) { return *this; }
    uint64_t value;
    std::shared_ptr<const uint64_t> life;  // ends with its owner
};

/// A picture in memory, from a file or filled by code. Lives without a graphics context; drawn when there is one.
class Texture {
public:
    static std::shared_ptr<Texture> Load(const std::string& path);  // null when there is no such picture
    static std::shared_ptr<Texture> Make(int width, int height);    // four 8-bit channels, edges clamped

    int width = 0, height = 0;
    std::string name;
    std::vector<uint32_t> pixels;  // rows from the bottom; empty for a picture that only the graphics card holds
    /// In pixels from the bottom left.
    struct Part {
        int x = 0, y = 0, width = 0, height = 0;
    };
    void Send() { SendPart({0, 0, width, height}); }  // what was written to `pixels` shows from now on
    void SendPart(const Part& part);                  // the same when only some of them changed
    void Fill(Color color);
    unsigned version = 0;
    mutable std::vector<Part> toSend;  // what the graphics card lacks; whoever hands it over empties it
    mutable bool wasSent = false;      // once, to any card
    bool repeat = false;
    bool levels = false;  // smaller levels for being seen from afar; pictures from files have them
    const Identity identity;
};

}  // namespace engine
