#include "account/RegisterAccount.h"

#include "account/ChampSkinManager.h"
#include "engine/scene/Values.h"

using engine::Describe;

void RegisterAccount() {
    using Skin = ChampSkinData;
    Describe<Skin>("ChampSkinData")
        .Fields<&Skin::code, &Skin::skinName, &Skin::prefabName, &Skin::illustName, &Skin::illustPos, &Skin::illustPos2,
                &Skin::illustPos3, &Skin::attackSound, &Skin::attackEffect, &Skin::hitSound, &Skin::hitEffect,
                &Skin::projectileName, &Skin::pCode, &Skin::googleCode, &Skin::naverCode, &Skin::tstoreCode,
                &Skin::appstoreCode>();
}
