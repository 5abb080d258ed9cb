#include "sim/ZKComponent_Achievement.h"

bool ZKComponent_Achievement::Initialize() {
    attacker = {};
    return true;
}
