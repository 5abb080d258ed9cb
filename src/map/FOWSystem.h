#pragma once

/// What each team sees of the battlefield.
class FOWSystem {
public:
    static FOWSystem* Instance() { return nullptr; }  // null in a scene without fog

    void SetMyTeam() {}
    void LateUpdateStep(float) {}
};
