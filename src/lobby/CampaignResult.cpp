#include "lobby/CampaignResult.h"

#include "lobby/ResultPlate.h"

engine::Task CampaignResult::ShowResultCampaign(int clear) {
    return ShowResultPlate(object, clear != 0);
}
