#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/GameTerms.h"
#include "data/ZKGameDataDefine.h"
#include "engine/base/Math.h"

namespace engine {
class Bundle;
}

/// What the whole process needs between scenes and what belongs to no account or match.
class ZKGlobalData {
public:
    enum class GameState { NotPlaying, GamePlaying, GameEnd };

    static constexpr const char* GAMEOBJECTNAME_ENTITY = "Entity";
    static constexpr const char* GAMEOBJECTNAME_ANIMATIONMODEL = "AnimationModel";
    static constexpr const char* GAMEOBJECTNAME_MYCHARACTER = "MyCharacter";
    static constexpr const char* GAMEOBJECTNAME_ENEMYPLAYER = "EnemyPlayer";
    static constexpr const char* GAMEOBJECTNAME_VIRTUALPAD = "UIVirtualPad_Body";
    static constexpr const char* GAMEOBJECTNAME_UIGAGE_HP = "UIGage_HP";
    static constexpr const char* GAMEOBJECTNAME_UIGAGE_MP = "UIGage_MP";

    static constexpr const char* GAMEDATA_ASSETBUNDLE_NAME = "XMLAsset";
    static constexpr const char* ASSETBUNDLE_PLATFORMNAME_WINDOWS = "_Windows";
    static constexpr const char* ASSETBUNDLE_PLATFORMNAME_IOS = "_IOS";
    static constexpr const char* ASSETBUNDLE_PLATFORMNAME_ANDROID = "_Android";

    // Stored settings that tell which online match was running.
    static constexpr const char* PREFKEY_GAMEROOM = "GameRoom";  // 1 when there is a record
    static constexpr const char* PREFKEY_GAMEROOM_USN = "GameRoom_USN";
    static constexpr const char* PREFKEY_GAMEROOM_ADRESS = "GameRoom_Address";
    static constexpr const char* PREFKEY_GAMEROOM_PORT = "GameRoom_Port";
    static constexpr const char* PREFKEY_GAMEROOM_CODE = "GameRoom_Code";
    static constexpr const char* PREFKEY_GAMEROOM_CHANNEL = "GameRoom_Channel";
    static constexpr const char* PREFKEY_GAMEROOM_ROOM = "GameRoom_Room";
    static constexpr const char* PREFKEY_GAMEROOM_ROOMTIME = "GameRoom_RoomTime";
    static constexpr const char* PREFKEY_GAMEROOM_GAMEID = "GameRoom_GameID";
    static constexpr const char* PREFKEY_GAMEROOM_LOGID = "GameRoom_LOGID";
    static constexpr const char* PREFKEY_GAMEROOM_MODE = "GameRoom_Mode";
    static constexpr const char* PREFKEY_GAMEROOM_RULE = "GameRoom_Rule";
    static constexpr const char* PREFKEY_GAMEROOM_MAP = "GameRoom_Map";
    static constexpr const char* PREFKEY_GAMEROOM_MATCH = "GameRoom_Match";

    // Where this build finds its servers: section "Servers" of the configuration.
    static std::string WEBSERVER_URL();                    // host that is asked before the version check names others
    static void SetWebServer(const std::string& address);  // in place of the configured one, until the game ends
    static std::string PATCH_URL();                        // ends in "/bundle/"
    static std::string FACEBOOK_URL();                     // the game's page

    static ZKGlobalData* Singleton();

    bool Initialize() { return true; }
    bool checkVersion(std::string_view value) const;  // whether this build satisfies the server's version
    int Patch() const { return patch; }
    void SetPatch(int next) { patch = next; }
    bool checkPatch(int wanted) const { return patch >= wanted; }

    void SaveRoomInfo();  // writes the record of a running online match
    bool LoadRoomInfo();  // sets game and session up to come back to it; false when this player has none
    void SaveGameTime();
    void DeleteRoomInfo();

    static GameTerms::Team GetEnemyForce(GameTerms::Team team);
    static GameTerms::Team GetMyEnemyForce();
    static uint32_t ConvertBasicEntityFromForm(ZKGameDataDefine::EntityForm form);  // unique code; 0 for other forms
    static uint32_t ConvertGameModeToMission();
    const std::vector<uint32_t>& GetChampSort();  // champions in the order of display

    static std::string_view GetFileAddNameAboutPlatform(std::string_view platform);  // "_Android"
    std::string GetGameDataURL() const;
    void UnloadAllAssetBundle() {}

    // For what only looks random: never in a match's simulation.
    static engine::Vector3 MakeRandomPosition(engine::Vector3 center, float jitter);  // on the ground
    static engine::Quaternion MakeRandomRotationAxisY(int min = 0, int max = 360);    // whole degrees below `max`

    std::string LoginServerIP, UserServerIP, DownloadServerIP, ChattingServerIP;  // hosts of the web server's roles
    int patch = 0;
    int newestDataVersion = -1;
    std::shared_ptr<engine::Bundle> dataScriptAssetBundle, effectAssetBundle, championAssetBundle, monsterAssetBundle,
        illustAssetBundle, soundAssetBundle, dungeonAssetBundle, uisceneAssetBundle;
    bool isStartedFromIntro = false;  // else a match loads the data tables itself
    GameState gameState = GameState::NotPlaying;
    bool isRejoining = false;  // catching up on past turns: nothing is shown or heard
    std::shared_ptr<const ZKGameDataDefine> gameData = std::make_shared<ZKGameDataDefine>();  // all 0 until loaded
    int maxChamp = 0;  // champions have the numbers 1 to this
    std::vector<uint32_t> champListSort;
};
