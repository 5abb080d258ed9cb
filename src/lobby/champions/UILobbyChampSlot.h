#pragma once

#include <memory>

#include "engine/interface/Widgets.h"

class ChampInfo;

/// A champion's card, in the collection and when he has just been won.
class UILobbyChampSlot : public engine::Component {
public:
    static UILobbyChampSlot* GetInstance(engine::Object* parent = nullptr);
    void Frame() override;

    void Init(std::shared_ptr<ChampInfo> next);            // with what the account holds of him
    void InitWithReward(std::shared_ptr<ChampInfo> next);  // picture, name and stars alone
    bool SlotActivate() const { return _slotActivate; }
    void SetSlotActivate(bool isOwned);

    void OnClick();
    void OnClickGradeUp();

    // From the layout.
    engine::Ref<engine::Label> nameLabel, levelLabel;
    engine::Ref<engine::Picture> portrait;
    engine::Ref<engine::Object> grade, gauage, gradeUpButton;

    std::shared_ptr<ChampInfo> champ;

private:
    void TurnOver();
    void ShowPicture();
    void ShowStones(bool isOwned);

    bool _slotActivate = false;
    bool isPictureDue = false;
};

void RegisterUILobbyChampSlot();
