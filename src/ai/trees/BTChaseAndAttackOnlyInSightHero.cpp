#include "ai/BLUnitAI.h"

/// The same for champions, who try a skill before each blow.
const BTDesign BTChaseAndAttackOnlyInSightHero{"AICollection/ChaseAndAttackOnlyInSightHero", R"(
30 sequence
    0 StartLoop 7992
    29 while WhileLoop 7992
        28 sequence
            7 selector
                3 sequence
                    1 IsTargetAlive
                    2 IsTargetOnSightRange
                6 sequence
                    4 EndLoop 7992
                    5 BooleanFalse
            27 selector
                17 sequence
                    8 IsTargetOnAttackRange
                    14 selector
                        12 sequence
                            9 UseSkillIfItsPossible
                            10 InitializeAttackCounter
                            11 PickSkillPattern
                        13 BooleanTrue
                    15 NormalAttack
                    16 IncrementAttackCounter
                26 parallel all Success
                    18 ChaseTarget inverted
                    19 SetTrueWhenTargetOnAttackRange inverted
                    22 sequence inverted
                        20 SetTrueWhenTargetIsDead
                        21 EndLoop 7992
                    25 sequence inverted
                        23 SetTrueWhenTargetOutOfSightRange
                        24 EndLoop 7992
)"};
