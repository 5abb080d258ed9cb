#pragma once

class ZKUnitEntity;
namespace engine {
class Object;
class Picture;
}  // namespace engine

/// What the buttons of the battle screen share.
struct BattleButton {
    static ZKUnitEntity* OwnHero();  // the local player's; null until the match has it
    static engine::Object* OfSkill(int slot);
    static void ShowFace(engine::Picture& portrait, const ZKUnitEntity& hero);  // in the look that he wears
    static float Share(float value, float most) { return most > 0 ? value / most : 0; }
    static float ExperienceShare(const ZKUnitEntity& unit);  // of the way to its next level; the highest one is full
    static void ShowTouch(engine::Object* button);           // lights up on a button that has done something
    static void ShowNoTarget(engine::Object* button);        // it needs a target, and there is none
};
