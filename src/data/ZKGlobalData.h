#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/GameInfo.h"
#include "data/ZKGameDataDefine.h"
#include "engine/Math.h"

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

    static ZKGlobalData* Singleton();

    bool Initialize() { return true; }
    bool checkVersion(std::string_view value) const;  // whether this build satisfies the server's version
    int Patch() const { return patch; }
    void SetPatch(int next) { patch = next; }
    bool checkPatch(int wanted) const { return patch >= wanted; }

    bool LoadRoomInfo() { return false; }
    void SaveRoomInfo();  // the record of a running online match
    void SaveGameTime();
    void DeleteRoomInfo();

    static GameInfo::Team GetEnemyForce(GameInfo::Team team);
    static GameInfo::Team GetMyEnemyForce();
    static uint32_t ConvertBasicEntityFromForm(ZKGameDataDefine::EntityForm form);  // unique code; 0 for other forms
    static uint32_t ConvertGameModeToMission();
    const std::vector<uint32_t>& GetChampSort();  // champions in the order of display

    std::string LoginServerIP, UserServerIP, DownloadServerIP, ChattingServerIP;  // hosts of the web server's roles
    int patch = 0;
    int newestDataVersion = -1;
    bool isStartedFromIntro = false;  // else a match loads the data tables itself
    GameState gameState = GameState::NotPlaying;
    bool isRejoining = false;  // catching up on past turns: nothing is shown or heard
    std::shared_ptr<const ZKGameDataDefine> gameData = std::make_shared<ZKGameDataDefine>();  // all 0 until loaded
    int maxChamp = 0;  // champions have the numbers 1 to this
    std::vector<uint32_t> champListSort;
};
