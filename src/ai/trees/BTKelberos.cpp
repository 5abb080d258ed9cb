#include "ai/BLUnitAI.h"

/// A super minion: strikes structures alone.
const BTDesign BTKelberos{"AICollection/Kelberos", R"(
26 selector
    6 sequence
        0 IsSelfAttackAvailable inverted
        5 parallel all Success
            3 sequence inverted
                1 PlayAnim "Stand"
                2 AlwaysRunning
            4 SetTrueWhenSelfAttackAvailable inverted
    14 sequence
        7 CheckEnemyOnSightStructure
        8 RecordCurrentPosition
        13 parallel all Success
            9 tree ChaseAndAttackOnlyInSight inverted
            10 SetTrueWhenNearHeroBeenAbused inverted
            11 SetTrueWhenGoneTooFar inverted
            12 SetTrueWhenSelfAttackNotAvailable inverted
    19 sequence
        15 IsOnFinalPath inverted
        18 parallel all Success
            16 tree MoveListOfPath
            17 SetTrueWhenEnemyOnSightStructure inverted
    25 parallel all Success
        22 sequence inverted
            20 PlayAnim "Stand"
            21 AlwaysRunning
        23 SetTrueWhenEnemyOnSight_HeroLast inverted
        24 SetTrueWhenOnFinalPath inverted
)"};
