/*
 * Calls the registration of each room one after another, from the data at the bottom up to the
 * lobby and the tutorial; it keeps nothing itself.
 */
#include "RegisterRooms.h"

#include "account/RegisterAccount.h"
#include "data/RegisterData.h"
#include "hud/RegisterHud.h"
#include "lobby/RegisterLobby.h"
#include "map/RegisterMap.h"
#include "match/RegisterMatch.h"
#include "sim/RegisterSim.h"
#include "skills/RegisterSkills.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/RegisterUi.h"

// One line for each room, in the order of the layers.
void RegisterRooms() {
    // A new room gets its line here, behind the rooms it builds on.
    RegisterData();
    RegisterUi();
    RegisterSim();
    RegisterMap();
    RegisterSkills();
    RegisterMatch();
    RegisterHud();
    RegisterAccount();
    RegisterLobby();
    RegisterTutorial();
}
