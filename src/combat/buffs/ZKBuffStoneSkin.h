#pragma once

#include <memory>

#include "combat/buffs/ModifierBuff.h"

namespace engine {
class Renderer;
class Texture;
}  // namespace engine

/// Turns a unit's skin to stone. Only to be looked at.
class ZKBuffStoneSkin : public ModifierBuff {
public:
    ZKBuffStoneSkin() : ModifierBuff(ZKBuffDefine::Effect_StoneSkin) {}

    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    // The stone look of body and hair; without them only the ground changes.
    std::shared_ptr<engine::Texture> changingBodyTex, changingHairTex;
    std::shared_ptr<engine::Texture> originBodyTex, originHairTex;
    engine::Ref<engine::Renderer> originRenderer;
    HeldEffect floorEffect;

protected:
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : ZKBuffStoneSkin\nBuffID : {0}\n{1} > {2}"};
    }

private:
    void Wear(const std::shared_ptr<engine::Texture>& body, const std::shared_ptr<engine::Texture>& hair) const;
};
