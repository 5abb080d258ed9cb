#include "lobby/CampaignResult.h"

#include "account/ReviewManager.h"
#include "lobby/ResultPlate.h"

engine::Task CampaignResult::ShowResultCampaign(int clear) {
    if (clear != 0) ReviewManager::Singletone()->CheckReview(ReviewManager::Campaign);
    return ShowResultPlate(object, clear != 0);
}
