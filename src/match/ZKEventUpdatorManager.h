#pragma once

/// The processes of a match that take their time: minion waves, respawns, supply items.
class ZKEventUpdatorManager {
public:
    void UpdateStep(float) {}
};
