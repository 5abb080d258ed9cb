#include "account/MyInfo.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Ref.h"
#include "engine/system/Settings.h"
#include "ui/ZKSoundContainer.h"

static engine::Single<MyInfo> account;

MyInfo* MyInfo::Singleton() {
    return &*account;
}

void MyInfo::Dispose() {
    account.Drop();
}

MyInfo::MyInfo() {
    Initialize();
}
MyInfo::~MyInfo() = default;

void MyInfo::Initialize() {
    LoadOptionData();
    user = std::make_shared<UserInfo>();
    champs.assign(ZKGlobalData::Singleton()->maxChamp, nullptr);
    purchaseDic = {};
    rank = {};
    freeGacharTime = {};
}

void MyInfo::LoadOptionData() {
    auto load = [](const char* key, bool& option) {
        if (engine::Settings::Has(key)) option = engine::Settings::Int(key) != 0;
    };
    load(PREFERENCEKEY_SOUND_BGM, playSound_BGM);
    load(PREFERENCEKEY_SOUND_FX, playSound_FX);
    load(PREFERENCEKEY_VIRTUALPAD, virtualPad);
}

static void Store(const char* key, bool& option, bool on) {
    option = on;
    engine::Settings::SetInt(key, on ? 1 : 0);
}

void MyInfo::SetPlaySoundBGM(bool on) {
    Store(PREFERENCEKEY_SOUND_BGM, playSound_BGM, on);
    ZKSoundContainer::PlayBGM(on);
}
void MyInfo::SetPlaySoundFX(bool on) {
    Store(PREFERENCEKEY_SOUND_FX, playSound_FX, on);
    soundVolumn_FX = on ? 1 : 0;
}
void MyInfo::SetVirtualPad(bool on) {
    Store(PREFERENCEKEY_VIRTUALPAD, virtualPad, on);
}

std::shared_ptr<ChampInfo> MyInfo::getChamp(uint32_t champid) const {
    return champid > 0 && champid <= champs.size() ? champs[champid - 1] : nullptr;
}

void MyInfo::setChamp(std::shared_ptr<ChampInfo> champ) {
    if (champ->id > 0 && champ->id <= champs.size()) champs[champ->id - 1] = std::move(champ);
}

int MyInfo::ChampCount() const {
    return static_cast<int>(
        std::count_if(champs.begin(), champs.end(), [](const auto& champ) { return champ && champ->grade > 0; }));
}

int MyInfo::getChampCountByStar(int star) const {
    return static_cast<int>(std::count_if(champs.begin(), champs.end(),
                                          [star](const auto& champ) { return champ && champ->grade == star; }));
}
