/*
 * Swaps the unit's look for stone while the visual part of the buff runs.
 */
#include "combat/buffs/ZKBuffStoneSkin.h"

#include "skills/BodyLook.h"

ZKBuffStoneSkin::ZKBuffStoneSkin() : ModifierBuff(ZKBuffDefine::Effect_StoneSkin) {}
// Defined here because destroying the unique_ptr needs the complete BodyLook, which the header
// only declares.
ZKBuffStoneSkin::~ZKBuffStoneSkin() = default;

void ZKBuffStoneSkin::OnBuffVisualStart() {
    ModifierBuff::OnBuffVisualStart();
    stone = std::make_unique<BodyLook>(victim, "Custom/Stone");
}

void ZKBuffStoneSkin::OnBuffVisualEnd() {
    stone = nullptr;
    ModifierBuff::OnBuffVisualEnd();
}
