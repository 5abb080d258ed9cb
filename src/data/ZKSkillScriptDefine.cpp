/*
 * Decides from the kind of skill and the points earned whether a level may be reached.
 */
#include "data/ZKSkillScriptDefine.h"

bool ZKSkillScriptDefine::CheckSkillUpIsAvailable(SkillLevelUpRestrictionType restriction, int totalSkillPoint,
                                                  int level) {
    switch (restriction) {
        case SkillLevelUpRestrictionType::RegularSkill:
            // Level 4 needs at least 6 points, lower levels none.
            return level <= 3 || (level == 4 && totalSkillPoint > 5);
        case SkillLevelUpRestrictionType::FinalSkill:
            // With 5 points level 1 is refused, with 6 it is allowed; level 3 is refused at any
            // number.
            return (level == 1 && totalSkillPoint > 5) || (level == 2 && totalSkillPoint >= 12);
        default:
            return false;
    }
}
