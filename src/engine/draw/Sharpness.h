#pragma once

namespace engine {

/// How carefully worlds are drawn: less while frames take too long, fully again when they have been quick for a while.
/// Where that turns out too much, the next try waits longer.
class Sharpness {
public:
    static constexpr int Levels = 5;  // 0 is the best

    bool Took(float seconds);  // a frame; true when the level has changed
    int Level() const { return level; }

private:
    static constexpr float FirstWait = 8, LongestWait = 240;  // seconds

    bool Change(int by);

    int level = 0, slowFrames = 0;
    bool isTrial = false;               // it has just become sharper
    float quick = 0, wait = FirstWait;  // seconds without trouble, and how many the next try needs
};

}  // namespace engine
