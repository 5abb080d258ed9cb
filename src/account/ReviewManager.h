#pragma once

#include "engine/base/Ref.h"

namespace engine {
class Object;
}

/// Decides when players may be asked to rate the game: after some good matches from level 10 on, and once more from
/// level 20 on.
class ReviewManager {
public:
    enum CheckType : int { Practice, PVP, Campaign };

    static constexpr int Fired = 99;  // a counter that has led to the question

    struct CheckInfo {
        int checkLevel = 0;  // 10, 20: counting since that level; 19, 29: over; 99: has rated the game
        int practice = 0, pvp = 0, campaign = 0;
    };

    static ReviewManager* Singletone();
    ReviewManager() { Load(); }

    bool CheckReview(CheckType type);  // after a match that wasn't lost; true when the question has become due
    void CancelReview();
    void ConfirmReview();  // opens the store's page
    bool OnClickBack();    // true: the question was open and counts as declined

    void Load();
    void Save() const;

    CheckInfo checkInfo;
    engine::Ref<engine::Object> popup;  // the question on the screen
    bool isAvailableReview = false;     // due and not answered yet

private:
    void ClosePopup();
};
