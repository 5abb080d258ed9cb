#include "ai/BLUnitAI.h"

/// Goes on against the player's target while it is an enemy and alive.
const BTDesign BTChaseAndAttackBackUp{"AICollection/ChaseAndAttackBackUp", R"(
33 sequence
    0 StartLoop 7992
    32 while WhileLoop 7992
        31 sequence
            5 selector
                1 IsTargetEnemy
                4 sequence
                    2 EndLoop 7992
                    3 BooleanFalse
            10 selector
                6 IsTargetAlive
                9 sequence
                    7 EndLoop 7992
                    8 BooleanFalse
            30 selector
                25 sequence
                    11 IsTargetOnAttackRange
                    24 selector
                        22 sequence
                            12 BooleanFalse
                        23 NormalAttack
                29 parallel all Success
                    26 ChaseTarget inverted
                    27 SetTrueWhenTargetOnAttackRange inverted
                    28 SetTrueWhenTargetIsDead inverted
)"};
