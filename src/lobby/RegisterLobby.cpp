#include "lobby/RegisterLobby.h"

#include "engine/Values.h"
#include "engine/Widgets.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "lobby/UILobbyInfoMsg.h"

using engine::Describe;

void RegisterLobby() {
    Describe<CampaignResult>("CampaignResult");
    Describe<ArenaResult>("ArenaResult");
    Describe<UILobbyInfoMsg>("UILobbyInfoMsg")
        .Field<&UILobbyInfoMsg::msg>("msg")
        .Field<&UILobbyInfoMsg::bg>("bg")
        .Operation<&UILobbyInfoMsg::Dispose>("Dispose");
}
