#pragma once

#include "engine/scene/Object.h"

/// Decides which lesson runs; every scene has its own.
class TutorialManager : public engine::Component {
public:
    enum class TutorialType {
        Tutorial0,  // none
        Tutorial1,
        Tutorial2,
        Tutorial3,
        Tutorial4,
        Tutorial5,
        Tutorial6,
        Tutorial7,
        Tutorial8,
        Tutorial9,
        Tutorial9_1,
        Tutorial10,
        Tutorial11,
        Tutorial12,
        Tutorial13,
        Tutorial14,
        Tutorial15,
        Tutorial16,
        Count,
    };

    static TutorialManager* Singleton() {
        if (!*current) *current = engine::Object::Make("TutorialManager")->Add<TutorialManager>();
        return *current;
    }
    static bool& isPlayTutorial() { return *playing; }  // outlives scenes

    bool CheckValidTutorial(int) { return false; }  // a lesson waits at that place: 0 lobby, 1 battle, 2 match room
    void Initialize() {}
    void StartTutorial() {}
    void FinishStage() {}  // the lesson's battle is over
    void CloseResultPopup() {}  // what a battle has brought was seen
    void DragSkill() {}    // the player has dragged a skill from its button

    bool IsPracticeMode() const {  // a battle against weak opponents
        return currentTutorial == TutorialType::Tutorial8 || currentTutorial == TutorialType::Tutorial15;
    }

    TutorialType currentTutorial = TutorialType::Tutorial0;  // the latest that was started

private:
    static inline engine::Single<engine::Ref<TutorialManager>> current;
    static inline engine::Single<bool> playing;
};
