#include "lobby/RegisterLobby.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Values.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Describe;

void RegisterLobby() {
    Describe<CampaignResult>("CampaignResult");
    Describe<ArenaResult>("ArenaResult");
    Describe<UILobbyInfoMsg>("UILobbyInfoMsg")
        .Fields<&UILobbyInfoMsg::msg, &UILobbyInfoMsg::bg>()
        .Operations<&UILobbyInfoMsg::Dispose>();
}
