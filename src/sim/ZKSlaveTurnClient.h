#pragma once

class CTCTurnData;

/// Exchanges an online match's turns with the game server.
class ZKSlaveTurnClient {
public:
    static ZKSlaveTurnClient* Singleton();  // of the current match; null outside and in single play

    ZKSlaveTurnClient();
    ~ZKSlaveTurnClient();

    void SendTurnEvent(CTCTurnData&) {}

    int currentTurn = -1;      // the one that started last
    int receivedTurnMax = -1;  // highest that the server has confirmed
    int restoreTurnMax = -1;   // highest of the stored ones so far, after a return into a running match
    int restoreTurnEnd = -1;   // last stored one
};
