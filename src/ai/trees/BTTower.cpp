#include "ai/BLUnitAI.h"

/// A turret or citadel.
const BTDesign BTTower{"AICollection/Tower", R"(
36 selector
    21 sequence
        0 IsNearHeroAbused
        20 sequence
            1 SetAbusingHeroAsTarget
            8 selector
                4 sequence
                    2 IsTargetOnSightRange
                    3 IsTargetAlive
                7 sequence
                    5 FinishHelpingHero
                    6 BooleanFalse
            17 sequence
                9 StartLoop 9969
                16 while WhileLoop 9969
                    15 selector
                        13 sequence
                            10 IsTargetAlive
                            11 IsTargetOnAttackRange
                            12 NormalAttack
                        14 EndLoop 9969
            18 FinishHelpingHero
            19 BooleanFalse
    35 while WhileHeroNotAbused
        34 selector
            31 sequence
                22 CheckEnemyOnAttackRange_HeroLast
                23 StartLoop 9989
                30 while WhileLoop 9989
                    29 selector
                        27 sequence
                            24 IsTargetAlive
                            25 IsTargetOnAttackRange
                            26 NormalAttack
                        28 EndLoop 9989
            33 while WhileEnemyNotOnAttackRange_HeroLast
                32 AlwaysRunning
)"};
