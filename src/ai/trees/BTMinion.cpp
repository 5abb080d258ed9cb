#include "ai/BLUnitAI.h"

/// A minion on its lane.
const BTDesign BTMinion{"AICollection/Minion", R"(
44 selector
    6 sequence
        0 IsSelfAttackAvailable inverted
        5 parallel all Success
            3 sequence inverted
                1 PlayAnim "Stand"
                2 AlwaysRunning
            4 SetTrueWhenSelfAttackAvailable inverted
    22 sequence
        7 IsNearHeroAbused
        8 Printf "OurHeroBeenAbused"
        18 sequence
            9 SetAbusingHeroAsTarget
            14 selector
                10 IsTargetOnSightRange
                13 sequence
                    11 FinishHelpingHero
                    12 BooleanFalse
            17 parallel all Success
                15 tree ChaseAndAttackOnlyInSight inverted
                16 SetTrueWhenSelfAttackNotAvailable inverted
    29 sequence
        23 CheckEnemyOnSight_HeroLast
        24 RecordCurrentPosition
        28 parallel all Success
            25 tree ChaseAndAttackOnlyInSight inverted
            26 SetTrueWhenNearHeroBeenAbused inverted
            27 SetTrueWhenSelfAttackNotAvailable inverted
    36 sequence
        30 IsOnFinalPath inverted
        31 SuperChecker
        35 parallel all Success
            32 tree MoveListOfPath inverted
            33 SetTrueWhenNearHeroBeenAbused inverted
            34 SetTrueWhenEnemyOnSight_HeroLast inverted
    43 parallel all Success
        39 sequence inverted
            37 PlayAnim "Stand"
            38 AlwaysRunning
        40 SetTrueWhenNearHeroBeenAbused inverted
        41 SetTrueWhenEnemyOnSight_HeroLast inverted
        42 SetTrueWhenOnFinalPath inverted
)"};
