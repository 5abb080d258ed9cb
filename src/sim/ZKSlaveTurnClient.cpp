#include "sim/ZKSlaveTurnClient.h"

static ZKSlaveTurnClient* current = nullptr;

ZKSlaveTurnClient* ZKSlaveTurnClient::Singleton() {
    return current;
}

ZKSlaveTurnClient::ZKSlaveTurnClient() {
    current = this;
}
ZKSlaveTurnClient::~ZKSlaveTurnClient() {
    if (current == this) current = nullptr;
}
