#pragma once

/// The rules of one match.
class ZKGameMissionBase {
public:
    virtual ~ZKGameMissionBase() = default;
    virtual void Process() {}  // once a step
};
