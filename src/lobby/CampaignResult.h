#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

/// The board at the end of a campaign or challenge stage, on the battle screen's object "Result".
class CampaignResult : public engine::Component {
public:
    engine::Task ShowResultCampaign(int clear);  // stars, 0 for a defeat; done when it has been seen
};
