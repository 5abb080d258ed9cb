#include "ai/BLUnitAI.h"

/// Chases the target and strikes it while it is in sight.
const BTDesign BTChaseAndAttackOnlyInSight{"AICollection/ChaseAndAttackOnlyInSight", R"(
23 sequence inverted
    0 StartLoop 7992
    22 while WhileLoop 7992
        21 sequence
            7 selector
                3 sequence
                    1 IsTargetAlive
                    2 IsTargetOnSightRange
                6 sequence
                    4 EndLoop 7992
                    5 BooleanFalse
            20 selector
                10 sequence
                    8 IsTargetOnAttackRange
                    9 NormalAttack
                19 parallel all Success
                    11 ChaseTarget inverted
                    12 SetTrueWhenTargetOnAttackRange inverted
                    15 sequence inverted
                        13 SetTrueWhenTargetIsDead
                        14 EndLoop 7992
                    18 sequence inverted
                        16 SetTrueWhenTargetOutOfSightRange
                        17 EndLoop 7992
)"};
