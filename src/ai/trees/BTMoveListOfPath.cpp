#include "ai/BLUnitAI.h"

/// Walks the lane, point by point, to its end.
const BTDesign BTMoveListOfPath{"AICollection/MoveListOfPath", R"(
12 sequence
    0 StartLoop 3737
    11 while WhileLoop 3737
        10 sequence
            8 selector
                1 IsOnFinalPath
                7 sequence
                    2 SetNextPathToFastestPath
                    3 SetNextPath
                    4 MoveToDestination
                    5 IncrementPathIndex
                    6 BooleanFalse
            9 EndLoop 3737
)"};
