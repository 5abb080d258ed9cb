#pragma once

/// The missiles of a match, made once and used again.
class ZKMissileFactory {
public:
    void Initialize() {}
    void UpdateStep(float) {}
};
