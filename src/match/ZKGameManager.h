#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "match/ZKRandomGenerator.h"

class ZKSceneBase;

/// The app root: lives from the first scene to the end of the run. Starts the services, holds the simulation's random
/// numbers, loads templates and leads from one part of the game to another.
class ZKGameManager : public engine::Component {
public:
    struct DebugMessage {
        std::string message, stackTrace;
        int level = 0;
    };

    static ZKGameManager* Singleton();

    void Initialize();
    void InitSDK();

    // The simulation's random numbers: one draw each, where one is due.
    void InitializeRandomNumber(int seedNumber) { randomGenerator = ZKRandomGenerator(seedNumber); }
    int RandomInt(int min, int max);  // in [min, max)
    float RandomPercent();            // 0 to 99.999
    float RandomFloat();              // in [0, 1)

    engine::Object* LoadPrefab(int prefabID);  // a new instance, or null
    engine::Object* LoadChampPrefab(uint32_t champID, int skinID);
    static std::string GetPrefabName(const std::string& path);

    void ReturnToLobby(bool show);  // with an advert before it
    void Restart();
    void Quit();

    void TrackingLogin();
    void TrackingLevelUp();
    void TrackingSetUser();

    void Loaded() override;
    void Frame() override;

    engine::Ref<ZKSceneBase> currScene;                    // the scene controller that registered last
    std::map<int, std::string> contCachePrefab;            // template paths by code
    std::map<uint32_t, std::string> contChampCachePrefab;  // by skin code
    ZKRandomGenerator randomGenerator{0};
    std::vector<DebugMessage> debugMsgList;
    bool isInitAnalytics = false;
    std::string token;
};
