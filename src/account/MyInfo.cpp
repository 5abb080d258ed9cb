#include "account/MyInfo.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Ref.h"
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

void MyInfo::SetPlaySoundBGM(bool on) {
    DeviceOptions::Singleton()->SetMusic(on);
    ZKSoundContainer::PlayBGM(on);
}
void MyInfo::SetPlaySoundFX(bool on) {
    DeviceOptions::Singleton()->SetEffects(on);
    soundVolumn_FX = on ? 1 : 0;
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
