/*
 * Shows one of four named lights and hides the others, so each call replaces what the last one
 * showed.
 */
#include "lobby/shop/GacharEffect.h"

#include "engine/scene/Values.h"
#include "ui/ScreenParts.h"

void GacharEffect::Init(int type) {
    static constexpr const char* names[] = {"MagicBookB_Effect", "MagicBookB_Open", "MagicBookA_Effect",
                                            "MagicBookA_Open"};
    // Types 0 and 1 have their own pair, later books share the second: 6 gives 2 and 7 gives 3. -1
    // stays -1, which matches no entry and hides all four.
    const int shown = type < 2 ? type : 2 + (type & 1);
    for (int i = 0; i < 4; ++i)
        ShowPart(FindPart(object, names[i]), i == shown);
}

void RegisterGacharEffect() {
    engine::Describe<GacharEffect>("GacharEffect");
}
