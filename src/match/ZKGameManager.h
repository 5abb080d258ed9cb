#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "match/ZKRandomGenerator.h"

class ZKSceneBase;
namespace engine {
struct LogEntry;
enum class LogLevel;
}  // namespace engine

/// The app root: lives from the first scene to the end of the run. Starts the services, holds the simulation's random
/// numbers, loads templates and leads from one part of the game to another.
class ZKGameManager : public engine::Component {
public:
    /// A line of the log for the developers' console.
    struct DebugMessage {
        std::string message, stackTrace;
        engine::LogLevel type{};
    };

    static ZKGameManager* Singleton();

    void Initialize();  // by the title scene, also after a restart
    void InitSDK();     // once the phone's permissions are settled

    // The simulation's random numbers: one draw each, where one is due.
    void InitializeRandomNumber(int seedNumber) { randomGenerator = ZKRandomGenerator(seedNumber); }
    int RandomInt(int min, int max);  // in [min, max)
    float RandomPercent();            // 0 to 99.999
    float RandomFloat();              // in [0, 1]

    // A new instance with the template's name, or null.
    engine::Object* LoadPrefab(int prefabID);
    engine::Object* LoadChampPrefab(uint32_t champID, int skinID);
    static std::string GetPrefabName(const std::string& path);  // without folders
    void CachePrefab(const std::string& filePath, int id);
    void AddCachePrefab(int prefabID);
    void RemoveAllCachePrefab() { contCachePrefab.clear(); }

    void ReturnToLobby(bool show);  // with an advert before it
    void Restart();                 // at the title, with nothing left of the account
    void Quit();

    void TrackingLogin();
    void TrackingLevelUp();
    void TrackingSetUser();

    void HandleProcess(const engine::LogEntry& entry);

    void Loaded() override;
    void Shown() override;
    void Hidden() override;
    void Frame() override;

    engine::Ref<ZKSceneBase> currScene;                    // the scene controller that registered last
    std::map<int, std::string> contCachePrefab;            // template paths by code
    std::map<uint32_t, std::string> contChampCachePrefab;  // by skin code
    ZKRandomGenerator randomGenerator{0};
    std::vector<DebugMessage> debugMsgList;  // kept while debug lines are written
    bool isInitAnalytics = false;
    std::string token;  // for pushed messages

private:
    void InitAnalytics();
    bool IsTracking() const;
};
