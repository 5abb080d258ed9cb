#include "ai/BLUnitAI.h"

/// Chases the target and strikes it until it is lost.
const BTDesign BTChaseAndAttack{"AICollection/ChaseAndAttack", R"(
18 sequence
    0 StartLoop 7992
    17 while WhileLoop 7992 inverted
        16 sequence
            5 selector
                1 IsTargetAlive
                4 sequence
                    2 EndLoop 7992
                    3 BooleanFalse
            15 selector
                8 sequence
                    6 IsTargetOnAttackRange
                    7 NormalAttack
                14 parallel all Success
                    9 ChaseTarget inverted
                    10 SetTrueWhenTargetOnAttackRange inverted
                    13 sequence inverted
                        11 SetTrueWhenTargetIsDead
                        12 EndLoop 7992
)"};
