#include "ai/BLUnitAI.h"

/// A monster that guards its camp.
const BTDesign BTMonster{"AICollection/Monster", R"(
28 selector
    6 sequence
        0 IsFarFromOriginalPosition
        1 SetDestinationAsRetreat
        4 parallel all Success inverted
            2 MoveToDestination inverted
            3 MonsterRecoverTenPercentOfHPPerSecond
        5 ClearHittedInfo
    13 sequence
        7 IsSelfAttackAvailable inverted
        12 parallel all Success
            10 sequence inverted
                8 PlayAnim "Stand"
                9 AlwaysRunning
            11 SetTrueWhenSelfAttackAvailable inverted
    21 sequence
        14 IsSomeOneHittedMe
        15 SetSomeOneAsTarget
        19 parallel all Success inverted
            16 tree ChaseAndAttack inverted
            17 SetTrueWhenFarFromOriginalPosition inverted
            18 SetTrueWhenSelfAttackNotAvailable inverted
        20 ClearHittedInfo
        30 selector
            29 WaitOneSecond
            31 sequence
                32 SetDestinationAsRetreat
                33 parallel all Success inverted
                    34 MoveToDestination inverted
                    35 MonsterRecoverTenPercentOfHPPerSecond
    27 parallel all Success
        24 sequence inverted
            22 PlayAnim "Stand"
            23 AlwaysRunning
        25 SetTrueWhenSomeOneHitMe inverted
        26 MonsterRecoverTenPercentOfHPPerSecond inverted
)"};
