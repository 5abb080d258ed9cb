#pragma once

#include "engine/interface/Widgets.h"

class SkillPassiveDefault;

/// Shows the champion's passive skill and opens a panel that describes all five of its skills.
class UIButtonPassive : public engine::Component {
public:
    void Loaded() override;
    void Frame() override;
    void OnClick();
    bool Initialize();  // false until the match has its champion, and for one without such a passive

    // From the layout.
    engine::Ref<engine::Object> InfoView;
    engine::Ref<engine::Sprite> sprForeground;

    engine::Ref<engine::Object> foregroundObject;
    engine::Ref<SkillPassiveDefault> skillData;
    bool isInitialize = false;
};

void RegisterUIButtonPassive();
