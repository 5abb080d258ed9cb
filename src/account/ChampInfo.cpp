#include "account/ChampInfo.h"

#include "data/ZKHeroDataDefine.h"

ChampInfo::ChampInfo(uint32_t champid) : id(champid) {
    SetOriginalStatus();
}

std::string ChampInfo::name() const {
    return ZKHeroDataDefine::HeroName(id);
}

void ChampInfo::SetOriginalStatus() {
    *finalStatus = *originalStatus + *statusItems;
}
