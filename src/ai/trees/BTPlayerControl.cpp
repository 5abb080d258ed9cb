#include "ai/BLUnitAI.h"

/// Carries out what the player orders.
const BTDesign BTPlayerControl{"AICollection/PlayerControl", R"(
57 selector
    0 SetTrueWhenSpecialSkillIsNotInProcess inverted
    56 sequence
        3 selector
            1 IsNewCommandAcquired inverted
            2 ApplyNewCommand
        55 parallel all Success
            52 selector inverted
                7 sequence
                    4 IsCommandMove
                    5 MoveToDestination
                    6 CleanCommand
                25 sequence
                    8 IsCommandChaseTargetToAttack
                    9 SetIndicatorOnTarget
                    10 tree ChaseAndAttack
                    11 tree ChaseAndAttackBackUp
                    24 selector
                        22 sequence
                            12 StartLoop 3612
                            20 while WhileLoop 3612
                                19 selector
                                    17 sequence
                                        13 CheckEnemyOnAttackRange_All
                                        14 IsTargetAlive
                                        15 SetIndicatorOnTarget
                                        16 tree ChaseAndAttackOnlyInSight
                                    18 EndLoop 3612
                            21 CleanCommand
                        23 CleanCommand
                34 sequence
                    26 IsCommandSkillAreaMove
                    31 selector
                        27 IsAreaSkillOnRange
                        30 parallel all Success inverted
                            28 MoveToDestination inverted
                            29 SetTrueWhenAreaSkillOnRange inverted
                    32 ReportBackSkillOnRange
                    33 CleanCommand
                43 sequence
                    35 IsCommandSkillChase
                    40 selector
                        36 IsTargetSkillOnRange
                        39 parallel all Success inverted
                            37 ChaseTarget inverted
                            38 SetTrueWhenTargetSkillOnRange inverted
                    41 ReportBackSkillOnRange
                    42 CleanCommand
                47 sequence
                    44 IsCommandTownPortal
                    45 UseTownPortal
                    46 CleanCommand
                51 sequence
                    48 PlayAnim "Stand"
                    49 Printf "RestingNow"
                    50 AlwaysRunning
            53 SetTrueWhenNewCommandReceive inverted
            54 SetTrueWhenSpecialSkillIsInProcess inverted
)"};
