#pragma once

#include <memory>

#include "engine/scene/Object.h"

class ChampInfo;

/// Shows one champion of the account.
class UILobbyChampPopup : public engine::Component {
public:
    std::shared_ptr<ChampInfo> champ;
};
