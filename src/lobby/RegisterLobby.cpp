#include "lobby/RegisterLobby.h"

#include "engine/scene/Values.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "ui/UILobbyInfoMsg.h"

void RegisterLobby() {
    engine::Describe<CampaignResult>("CampaignResult");
    engine::Describe<ArenaResult>("ArenaResult");
    RegisterUILobbyInfoMsg();
}
