#include "RegisterRooms.h"

// One line for each room, in the order of the layers.
void RegisterRooms() {}
