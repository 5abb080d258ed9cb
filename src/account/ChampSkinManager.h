#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
class Json;
}

/// One skin of a champion.
struct ChampSkinData {
    uint32_t code = 0;  // unique code; the middle byte is the champion
    std::string skinName;
    std::string prefabName;                                         // template of the model
    std::string illustName;                                         // picture
    engine::Vector2 illustPos, illustPos2, illustPos3, illustPos4;  // where the part shown begins, by kind of frame
    std::vector<std::string> attackSound, attackEffect, hitSound, hitEffect;
    std::string projectileName;
    int pCode = 0;  // product
    std::string googleCode, naverCode, tstoreCode, appstoreCode;
};

/// All skins, those that the account owns, and the one chosen for each champion. A skin's number is its place in the
/// champion's list; everybody owns skin 0.
class ChampSkinManager {
public:
    using Skin = std::shared_ptr<const ChampSkinData>;

    static ChampSkinManager* Singleton();  // first asked for when the account is known
    ChampSkinManager();

    void LoadData();
    void BeginAccount();  // forgets what the one before owned and chose
    void InitEnabledSkin();
    void LoadSelectedSkin();

    Skin GetSkinData(uint32_t champID, int skinID) const;          // null outside
    const std::vector<Skin>* GetSkinList(uint32_t champID) const;  // null without one
    const std::vector<bool>* GetEnabledSkinList(uint32_t champID) const;
    /// The server's object: one champion's owned skins. Nothing changes when something is wrong; `fault` then names it.
    bool SetSkin(const engine::Json& info, std::string* fault = nullptr);
    void SetSelectedSkin(uint32_t champID, int skin);
    int GetSelectedSkin(uint32_t champID) const;

    std::map<uint32_t, std::vector<Skin>> skinDic;
    std::map<uint32_t, std::vector<bool>> skinInfoDic;
    std::map<uint32_t, int> selectSkinDic;
};

void RegisterChampSkinManager();
