#include "ai/BLUnitAI.h"

/// A champion that the computer plays.
const BTDesign BTHero{"AICollection/Hero", R"(
52 selector
    5 sequence
        0 IsCurrentUnitCloseToBase
        3 sequence
            1 DoHeroNeedToBuyItem
            2 BuyItemRelatedToHeroType
        4 BooleanFalse
    10 sequence
        6 DidGoneTooFar
        7 SetRetreatPosition
        8 MoveToDestination
        9 ClearRetreatPoint
    14 sequence
        11 InDangerByTower
        12 SetBaseAsDestination
        13 EscapeTowerRange
    22 sequence
        15 IsHPBelow40
        16 SetBaseAsDestination
        19 selector
            17 MoveToBase
            18 TryTownPortal
        20 WaitForHPToBeFull
        21 PathIndexToZero
    29 sequence
        23 IsSelfAttackAvailable inverted
        28 parallel all Success
            26 sequence inverted
                24 PlayAnim "Stand"
                25 AlwaysRunning
            27 SetTrueWhenSelfAttackAvailable inverted
    38 sequence
        30 CheckEnemyOnSight_All
        31 RecordCurrentPosition
        37 parallel all Success
            32 tree ChaseAndAttackOnlyInSightHero
            33 SetTrueWhenHPBelow40 inverted
            34 SetTrueWhenGoneTooFar inverted
            35 SetTrueWhenSelfAttackNotAvailable inverted
            36 SetTrueWhenAttackByTower inverted
    45 sequence
        39 IsOnFinalPath inverted
        44 parallel all Success
            40 tree MoveListOfPath inverted
            41 SetTrueWhenEnemyOnSight_HeroLast inverted
            42 SetTrueWhenHPBelow40 inverted
            43 SetTrueWhenAttackByTower inverted
    51 parallel all Success
        48 sequence inverted
            46 PlayAnim "Stand"
            47 AlwaysRunning
        49 SetTrueWhenEnemyOnSight_HeroLast inverted
        50 SetTrueWhenOnFinalPath inverted
)"};
