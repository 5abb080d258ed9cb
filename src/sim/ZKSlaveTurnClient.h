#pragma once

class CTCTurnData;

/// Exchanges an online match's turns with the game server.
class ZKSlaveTurnClient {
public:
    void SendTurnEvent(CTCTurnData&) {}
};
