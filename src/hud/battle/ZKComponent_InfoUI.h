#pragma once

#include "engine/base/Ref.h"
#include "sim/ZKComponentBase.h"

class ZKWorldUI_StatusBar;

/// Keeps the unit's status bar above its head. Presentation only.
class ZKComponent_InfoUI : public ZKComponentBase {
public:
    void SetType() override { type = INFO_UI; }
    bool Initialize() override;
    void Reset() override;
    void Frame() override;
    void LateFrame() override { SyncToTopSocket(); }

    bool LoadStatusBar();
    void BecomeBoss();  // his bar is large and has his name
    void UpdateVisibility();
    void SyncToTopSocket();
    /// Beside the bar's left end, above the signs that have taken theirs in this frame.
    bool TakePlaceOfSign(engine::Vector3& place);

    engine::Ref<ZKWorldUI_StatusBar> statusBar;
    engine::Ref<engine::Object> statusBarObject;
    engine::Vector2 lengthScale{0.0105f, 0.0105f};

private:
    bool isBoss = false;
    int signs = 0;  // in this frame
};
