/*
 * Loads the skins of the champions from a table and keeps track of which ones the player owns and
 * which he has chosen. A skin's number is its position in the champion's list in `skinDic`;
 * ownership and choice both refer to it. The table has to be loaded before `InitEnabledSkin`,
 * which takes the lengths of its lists from there. `SetSkin` adds skins that the server reports,
 * while choices live in the device's settings, by user.
 */
#include "account/ChampSkinManager.h"

#include "account/MyInfo.h"
#include "data/ServerValues.h"
#include "data/TableRecords.h"
#include "data/UserInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResourceInfoLoader.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Json.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"

static constexpr const char* FileName = "ChampSkinData";

namespace {

class Loader final : public ZKResInfoLoaderBase {
public:
    explicit Loader(ChampSkinManager& manager) : ZKResInfoLoaderBase(FileName), manager(manager) {}

private:
    bool ReadInto(ZKResourceInfoTableBase*, const std::string& document, std::string& error) const override {
        return ReadTableRecords<ChampSkinData>(document, error, [this](const ChampSkinData& skin) {
            // Skins are filed by the middle part of their code and appended as they are read, so
            // the order of the table fixes their numbers.
            manager.skinDic[ZKUniqueCodeInfo::GetMiddleCode(skin.code)].push_back(
                std::make_shared<ChampSkinData>(skin));
            return std::string();
        });
    }

    // A reference is enough, as the loader is a temporary inside `LoadData`.
    ChampSkinManager& manager;
};

template <class Value>
const Value* Find(const std::map<uint32_t, Value>& values, uint32_t champID) {
    // The result points into the map. Adding other champions leaves it valid, but clearing the
    // map, as `LoadData` does with `skinDic`, doesn't.
    const auto found = values.find(champID);
    return found == values.end() ? nullptr : &found->second;
}

std::string KeyOfChoice(uint32_t champID) {
    // User 42 and champion 3 give "42_skin3", so accounts on one device keep separate choices.
    return engine::Format("{0}_skin{1}", MyInfo::Singleton()->user->usn, champID);
}

}  // namespace

ChampSkinManager* ChampSkinManager::Singleton() {
    // The first call builds the manager and reads the user's choices, so `MyInfo` needs its user
    // by then.
    static engine::Single<ChampSkinManager> manager;
    return &*manager;
}

ChampSkinManager::ChampSkinManager() {
    LoadData();
    BeginAccount();
}

void ChampSkinManager::BeginAccount() {
    InitEnabledSkin();
    LoadSelectedSkin();
}

void ChampSkinManager::LoadData() {
    // The loader only appends, so without this a second load would list every skin twice.
    skinDic.clear();
    Loader(*this).Load(ZKResourceInfoDefine::Path(FileName));
}

static std::vector<bool> OnlyTheFirst(size_t count) {
    std::vector<bool> owned(count);
    // A champion without skins has no first entry to set; with three the result is true, false,
    // false.
    if (count) owned[0] = true;
    return owned;
}

void ChampSkinManager::InitEnabledSkin() {
    for (int champ = 1; champ <= ZKGlobalData::Singleton()->maxChamp; ++champ) {
        const auto id = static_cast<uint32_t>(champ);
        const auto* skins = GetSkinList(id);
        // Replaces the whole list, so skins won by an earlier account are gone until `SetSkin`
        // reports them again.
        skinInfoDic[id] = OnlyTheFirst(skins ? skins->size() : 0);
    }
}

void ChampSkinManager::LoadSelectedSkin() {
    for (int champ = 1; champ <= ZKGlobalData::Singleton()->maxChamp; ++champ) {
        const auto id = static_cast<uint32_t>(champ);
        selectSkinDic[id] = engine::Settings::Int(KeyOfChoice(id));
    }
}

ChampSkinManager::Skin ChampSkinManager::GetSkinData(uint32_t champID, int skinID) const {
    const auto* skins = GetSkinList(champID);
    // A number outside the list, negative or too high, gives null, as does a champion without
    // skins.
    return skins && skinID >= 0 && static_cast<size_t>(skinID) < skins->size() ? (*skins)[skinID] : nullptr;
}

const std::vector<ChampSkinManager::Skin>* ChampSkinManager::GetSkinList(uint32_t champID) const {
    return Find(skinDic, champID);
}

const std::vector<bool>* ChampSkinManager::GetEnabledSkinList(uint32_t champID) const {
    return Find(skinInfoDic, champID);
}

bool ChampSkinManager::SetSkin(const engine::Json& info, std::string* fault) {
    RequiredValues values(info);
    const uint32_t champ = values.Uint("champid");
    const auto* skins = GetSkinList(champ);
    if (!skins) values.Blame("champid");
    // Numbers gather here first, so one bad entry grants nothing: with three skins, "1,9" is
    // refused as a whole and skin 1 isn't added.
    std::vector<size_t> won;
    for (const std::string& text : engine::Split(values.Text("skinid"), ',')) {
        size_t skin = 0;
        if (skins && engine::ReadInt(text, skin) && skin < skins->size())
            won.push_back(skin);
        else
            values.Blame("skinid");
    }
    if (!values.fault.empty()) {
        if (fault) *fault = values.fault;
        return false;
    }
    // `skins` can't be null here, since a missing list was blamed above. An existing list is kept,
    // so skins are added to those he owns.
    std::vector<bool>& owned = skinInfoDic.try_emplace(champ, OnlyTheFirst(skins->size())).first->second;
    for (const size_t skin : won)
        owned[skin] = true;
    return true;
}

void ChampSkinManager::SetSelectedSkin(uint32_t champID, int skin) {
    // A champion without an entry counts as 0, so choosing 0 for him stores nothing, and an
    // unchanged choice isn't written again.
    if (GetSelectedSkin(champID) == skin) return;
    selectSkinDic[champID] = skin;
    engine::Settings::SetInt(KeyOfChoice(champID), skin);
}

int ChampSkinManager::GetSelectedSkin(uint32_t champID) const {
    const int* chosen = Find(selectSkinDic, champID);
    return chosen ? *chosen : 0;
}

std::shared_ptr<engine::Texture> ZKHeroDataDefine::HeroIllust(uint32_t champ, int skin) {
    auto data = ChampSkinManager::Singleton()->GetSkinData(champ, skin);
    // Table names are relative to "Illust/"; a skin that doesn't exist gives null without a load.
    return data ? engine::Texture::Load("Illust/" + data->illustName) : nullptr;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterChampSkinManager() {
    engine::Describe<ChampSkinData>("ChampSkinData")
        .Fields<&ChampSkinData::code, &ChampSkinData::skinName, &ChampSkinData::prefabName, &ChampSkinData::illustName,
                &ChampSkinData::illustPos, &ChampSkinData::illustPos2, &ChampSkinData::illustPos3,
                &ChampSkinData::illustPos4, &ChampSkinData::attackSound, &ChampSkinData::attackEffect,
                &ChampSkinData::hitSound, &ChampSkinData::hitEffect, &ChampSkinData::projectileName,
                &ChampSkinData::pCode, &ChampSkinData::googleCode, &ChampSkinData::naverCode,
                &ChampSkinData::tstoreCode, &ChampSkinData::appstoreCode>();
}
