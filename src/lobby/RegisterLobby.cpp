#include "lobby/RegisterLobby.h"

#include "engine/Values.h"
#include "engine/Widgets.h"
#include "lobby/UILobbyInfoMsg.h"

using engine::Describe;

void RegisterLobby() {
    Describe<UILobbyInfoMsg>("UILobbyInfoMsg")
        .Field<&UILobbyInfoMsg::msg>("msg")
        .Field<&UILobbyInfoMsg::bg>("bg")
        .Operation<&UILobbyInfoMsg::Dispose>("Dispose");
}
