#include "account/RegisterAccount.h"

#include "account/ChampSkinManager.h"
#include "engine/Values.h"

using engine::Describe;

void RegisterAccount() {
    using Skin = ChampSkinData;
    Describe<Skin>("ChampSkinData")
        .Field<&Skin::code>("code")
        .Field<&Skin::skinName>("skinName")
        .Field<&Skin::prefabName>("prefabName")
        .Field<&Skin::illustName>("illustName")
        .Field<&Skin::illustPos>("illustPos")
        .Field<&Skin::illustPos2>("illustPos2")
        .Field<&Skin::illustPos3>("illustPos3")
        .Field<&Skin::attackSound>("attackSound")
        .Field<&Skin::attackEffect>("attackEffect")
        .Field<&Skin::hitSound>("hitSound")
        .Field<&Skin::hitEffect>("hitEffect")
        .Field<&Skin::projectileName>("projectileName")
        .Field<&Skin::pCode>("pCode")
        .Field<&Skin::googleCode>("googleCode")
        .Field<&Skin::naverCode>("naverCode")
        .Field<&Skin::tstoreCode>("tstoreCode")
        .Field<&Skin::appstoreCode>("appstoreCode");
}
