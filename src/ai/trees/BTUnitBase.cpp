#include "ai/BLUnitAI.h"

/// The life of every unit: alive, stunned, dead, and alive again.
const BTDesign BTUnitBase{"AICollection/UnitBase", R"(
36 sequence
    0 IsGameActive
    35 while WhileGameActive
        34 selector
            24 sequence
                3 parallel any Success
                    1 IsUnitAlive
                    2 IsUnitActive
                4 IsUnitAliveAndActive
                5 OnUnitAliveProcess
                6 StartLoop 9911
                22 while WhileLoop 9911
                    21 selector
                        17 parallel all Success
                            12 selector inverted
                                9 sequence
                                    7 IsOnStun
                                    8 WaitForStunToHeal
                                11 while OnNotStunned
                                    10 ProcessUnitTree
                            13 SetFalseWhenNotAliveOrNotActive inverted
                            16 parallel all Failure
                                14 SetFalseWhenNotActive inverted
                                15 SetFalseWhenNotAlive inverted
                        20 sequence
                            18 EndLoop 9911
                            19 Printf "LoopEnded"
                23 BooleanFalse
            32 parallel all Success
                27 sequence inverted
                    25 PlayAnim "Die"
                    26 AlwaysRunning
                30 parallel any Failure
                    28 SetFalseWhenAlive inverted
                    29 SetFalseWhenActive inverted
                31 SetFalseWhenAliveAndActive inverted
            33 Printf "GettingAlive"
)"};
