#pragma once

class ZKSkillScriptBase;
class ZKUnitEntity;
namespace engine {
class Object;
}

/// What the buttons of the battle screen share.
struct BattleButton {
    static ZKUnitEntity* OwnHero();  // the local player's; null until the match has it
    static engine::Object* OfSkill(int slot);
    /// Whom a tapped skill is used on. When there is no target, the marked next one becomes it; with the pad, where
    /// nobody can be tapped while a thumb walks, else the nearest. Only who stands there attacks him at once, too.
    /// Whoever is leaving, as with the pad held, means only those in reach.
    static ZKUnitEntity* TakeTarget(const ZKSkillScriptBase& skill, bool isLeaving = false);
    /// No structure, and for a blow nobody whom only skills find. Null for nobody.
    static ZKUnitEntity* NearestWithin(const ZKUnitEntity& hero, float reach, bool isForBlow = false);
    static float Share(float value, float most) { return most > 0 ? value / most : 0; }
    static float ExperienceShare(const ZKUnitEntity& unit);  // of the way to its next level; the highest one is full
    static void ShowTouch(engine::Object* button);           // lights up on a button that has done something
    static void ShowNoTarget(engine::Object* button);        // it needs a target, and there is none
};
