/*
 * Holds what outlasts a single scene: service start-up, the template caches, the ways between
 * lobby, title and exit, and the log hook. Singleton finds or creates the object that carries it,
 * and Loaded registers the instance. Each frame it updates the network and, during a match, the
 * keyboard skills. The caches hold paths and not objects, so each load makes a new instance. Usage
 * events go out only after InitSDK has led to InitAnalytics.
 */
#include "match/ZKGameManager.h"

#include "account/AchieveManager.h"
#include "account/AdmobManager.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/PurchaseManager.h"
#include "account/QuestManager.h"
#include "data/EnumNames.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_CachePrefab.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Services.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "lobby/LobbyManager.h"
#include "match/DungeonManager.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "match/developer/Console.h"
#include "net/NetworkManager.h"
#include "ui/MessageBox.h"

using engine::Log;

static constexpr const char* ObjectName = "ZKGameManager";
static constexpr const char* LobbyScene = "Lobby2020";

static engine::Single<engine::Ref<ZKGameManager>> s_Instance;

ZKGameManager* ZKGameManager::Singleton() {
    if (*s_Instance) return *s_Instance;
    // A shown root with the right name is used before a new one is made, so an object placed in
    // the scene gets the component instead of a second object appearing beside it.
    for (engine::Object* root : engine::ShownRoots())
        if (root->name == ObjectName) return root->Add<ZKGameManager>();
    return engine::Object::Make(ObjectName)->Add<ZKGameManager>();
}

void ZKGameManager::Loaded() {
    *s_Instance = this;
    engine::Survive(object);
    object->Add<Console>();
}

void ZKGameManager::Frame() {
    NetworkManager::Singleton()->Update();
    // There is no match scene in the lobby or title, and the input may be absent, so both are
    // tested.
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (match && match->inputEvent) match->inputEvent->UpdateUseSkillByKeyboard();
}

// Start --------------------------------------------------------------------------------------------------------------

void ZKGameManager::Initialize() {
    PurchaseManager::Singleton()->Init();
    ResourceInfoManager::Singleton()->Initialize();
    engine::App::Current()->KeepAwake(true);
    // Replaces the generator, so the sequence starts over with a seed taken from the clock.
    InitializeRandomNumber(static_cast<int32_t>(engine::Clock::Now()));
}

void ZKGameManager::InitSDK() {
    if (ZKBuildOptionDefine::useTracking)
        engine::Analytics::Check([this](const std::string& status) {
            // Any other status leaves isInitAnalytics false, which keeps the tracking methods
            // silent.
            if (status == "available") return InitAnalytics();
            Log::Error("Analytics cannot be used: {0}", status);
        });
    // Adverts are set up whatever the tracking option or the outcome of the check.
    AdmobManager::Singleton()->Init();
}

void ZKGameManager::InitAnalytics() {
    constexpr int idleMinutes = 30;
    engine::Analytics::Start(idleMinutes);
    engine::Analytics::OnToken([this](const std::string& next) {
        token = next;
        Log::Debug("A new token for pushed messages has come");
    });
    engine::Analytics::OnMessage([](const std::string& sender) { Log::Debug("A message from {0}", sender); });
    // Set last, after both handlers are in place, because IsTracking lets events through from here
    // on.
    isInitAnalytics = true;
}

// Templates ----------------------------------------------------------------------------------------------------------

std::string ZKGameManager::GetPrefabName(const std::string& path) {
    // Both kinds of slash count: "A/B/Tree" gives "Tree". Without a slash the search returns npos,
    // and npos + 1 wraps to 0, so the whole name is returned.
    return path.substr(path.find_last_of("/\\") + 1);
}

static std::shared_ptr<const ZKResInfo_CachePrefab> FindTemplate(int code) {
    const auto& table = ResourceInfoManager::Singleton()->infoTable_CachePrefab;
    const auto row = table ? table->Find(code) : nullptr;
    if (!row) Log::Debug("Target resource information data is NULL! : {0}", code);
    return row;
}

void ZKGameManager::CachePrefab(const std::string& filePath, int id) {
    // Only paths with an existing template get into the cache. LoadPrefab relies on this to notice
    // a failure.
    if (!engine::TemplateExists(filePath)) return Log::Debug("Can't load prefab object! {0}", filePath);
    contCachePrefab[id] = filePath;
}

void ZKGameManager::AddCachePrefab(int prefabID) {
    if (const auto row = FindTemplate(prefabID)) CachePrefab(row->filePath, prefabID);
}

engine::Object* ZKGameManager::LoadPrefab(int prefabID) {
    if (!ZKResourceInfoDefine::IsCodePrefab(prefabID)) {
        Log::Debug("Load Error");
        return nullptr;
    }
    // A hit skips both the table lookup and the test for the template.
    if (const auto cached = contCachePrefab.find(prefabID); cached != contCachePrefab.end())
        return engine::Instantiate(cached->second);

    const auto row = FindTemplate(prefabID);
    if (!row) return nullptr;
    CachePrefab(row->filePath, prefabID);
    // CachePrefab returns nothing, so a code still absent from the map means that the template
    // could not be found. Null is returned here, and the game quits when the box is answered.
    if (!contCachePrefab.contains(prefabID)) {
        MessageBox::Create("Error", "Load fail.." + GetPrefabName(row->filePath), "", MessageBox::MB_OK,
                           [](int) { Singleton()->Quit(); });
        return nullptr;
    }
    return engine::Instantiate(row->filePath);
}

engine::Object* ZKGameManager::LoadChampPrefab(uint32_t champID, int skinID) {
    const ChampSkinManager::Skin skin = ChampSkinManager::Singleton()->GetSkinData(champID, skinID);
    if (!skin) {
        Log::Debug("Champion {0} has no skin {1}", champID, skinID);
        return nullptr;
    }
    // The key is the skin's code, so each skin has its own entry. RemoveAllCachePrefab does not
    // touch this map.
    if (const auto cached = contChampCachePrefab.find(skin->code); cached != contChampCachePrefab.end())
        return engine::Instantiate(cached->second);

    const std::string path = "Base/Character/Player/Prefabs/" + skin->prefabName;
    if (!engine::TemplateExists(path)) {
        Log::Debug("Can't load prefab object! {0}", skin->prefabName);
        return nullptr;
    }
    contChampCachePrefab[skin->code] = path;
    return engine::Instantiate(path);
}

// Ways ---------------------------------------------------------------------------------------------------------------

void ZKGameManager::ReturnToLobby(bool show) {
    GameInfo::Singleton()->Reset();
    if (!show) return ZKStageInitializer::Leave(LobbyScene);
    // The callback keeps a copy of this pointer, so the hold outlives this function and ends when
    // the callback is released.
    const auto lock = std::make_shared<MessageBox::Hold>();
    const std::string placement = "R_" + std::string(NameOf(GameInfo::Singleton()->mode));
    // The lobby follows whatever result the advert reports.
    AdmobManager::Singleton()->ShowFull(placement, [lock](bool) { ZKStageInitializer::Leave(LobbyScene); });
}

namespace {

/// Goes last with its scene, which still shows the account until then, and takes the account along.
class Farewell : public engine::Component {
public:
    void Destroyed() override {
        MyInfo::Dispose();
        DungeonManager::Dispose();
        QuestManager::Dispose();
        AchieveManager::Dispose();
    }
};

}  // namespace

void ZKGameManager::Restart() {
    if (LobbyManager* lobby = LobbyManager::Singleton()) lobby->Pause();
    // Made before the title is loaded, so that it belongs to the scene being left and is destroyed
    // with it.
    engine::Object::Make("Farewell")->Add<Farewell>();
    engine::LoadScene("Title");
}

void ZKGameManager::Quit() {
    engine::App::Current()->Quit();
}

// What players do ----------------------------------------------------------------------------------------------------

bool ZKGameManager::IsTracking() const {
    return ZKBuildOptionDefine::useTracking && isInitAnalytics;
}
void ZKGameManager::TrackingLogin() {
    if (IsTracking()) engine::Analytics::Event("login");
}
void ZKGameManager::TrackingLevelUp() {
    if (IsTracking())
        engine::Analytics::Event("level_up", {{"level", std::to_string(MyInfo::Singleton()->user->level)}});
}
void ZKGameManager::TrackingSetUser() {
    const std::string& nickname = MyInfo::Singleton()->user->nickname;
    // An account that has no nickname yet is not reported.
    if (IsTracking() && !nickname.empty()) engine::Analytics::SetUser(nickname);
}

// Log ----------------------------------------------------------------------------------------------------------------

void ZKGameManager::Shown() {
    // The hook keeps a pointer to this object, so Hidden has to remove it again.
    Log::SetHook([this](const engine::LogEntry& entry) { HandleProcess(entry); });
}
void ZKGameManager::Hidden() {
    Log::SetHook(nullptr);
}

void ZKGameManager::HandleProcess(const engine::LogEntry& entry) {
    if (ZKBuildOptionDefine::useDebugLog) debugMsgList.push_back({entry.text, entry.place, entry.level});
    const std::string text = entry.text + "\n" + entry.place;
    if (entry.level == engine::LogLevel::Error) Log::Error("Error!! : {0}", text);
    if (entry.level == engine::LogLevel::Exception) Log::Exception("Exception!! : " + text);
}
