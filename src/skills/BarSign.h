#pragma once

#include "engine/scene/Object.h"

/// Keeps a small sign at the left end of the bar above whoever its effect follows, wherever that bar has made way to.
class BarSign : public engine::Component {
public:
    static constexpr int Order = 30;  // after the bars

    void LateFrame() override;

    engine::Ref<engine::Object> sign;  // from the template
};

void RegisterBarSign();
