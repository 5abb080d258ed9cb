#pragma once

#include <map>

class ZKUnitEntity;

/// Tells the player's ears what his eyes may miss: that his champion is nearly dead, has fallen or is back, and that a
/// structure of his side is attacked out of his sight.
class DangerSounds {
public:
    void Frame(const ZKUnitEntity& hero);

private:
    float life = 1;  // of the champion, a share
    float heroQuietUntil = 0, towersQuietUntil = 0;
    std::map<const ZKUnitEntity*, float> lives;  // of the structures
};
