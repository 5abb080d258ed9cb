#pragma once

/// The commands of players that travel with the turns of a match.
struct ZKTurnEventDefine {
    static constexpr int INVALID_TURN = -1;

    enum TurnEvent : int {
        Invalid = -1,
        DoingNothing,
        TranlateToDestination,
        MoveToDestination,
        StopMoving,
        AttackToDestination,
        AttackTarget,
        UseSkillOnSelf,
        UseSkillOnTarget,
        UseSkillOnGround,
        UseSkillToDirection,
        SkillUpButtonPressed,
        TownPortalButtonPressed,
        ForceKill,
        GameEndedDueToVote,
        UpgradeFeature,
        ResetFeature,
        Ping,
    };
};
