#include "RegisterRooms.h"

#include "data/RegisterData.h"

// One line for each room, in the order of the layers.
void RegisterRooms() {
    RegisterData();
}
