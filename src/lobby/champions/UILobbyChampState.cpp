#include "lobby/champions/UILobbyChampState.h"

void UILobbyChampState::Loaded() {}
void UILobbyChampState::Redraw() {}
