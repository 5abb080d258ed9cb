/*
 * Chooses a lesson from the place and the account's progress, runs its script on the popup and
 * goes on to the lesson that follows. StartAt asks CheckValidTutorial, which leaves its choice in
 * checkList; StartTutorial copies that to currentTutorial and starts TutorialProcess, and
 * CompleteTutorial either stops or starts the next lesson the same way. The static flag behind
 * isPlayTutorial tells other code that a lesson runs. Events of the game come in through the
 * report methods, and Tell passes them to the popup if the current lesson is one that listens.
 */
#include "tutorial/TutorialManager.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/TutorialStep.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Log.h"
#include "net/WebServerRequest.h"
#include "tutorial/UITutorialPopup.h"

using engine::Task;
using Popup = UITutorialPopup;
using Lesson = TutorialManager::TutorialType;

struct LessonScript {
    Lesson lesson;
    Task (Popup::*script)();
    Lesson next = Lesson::Tutorial0;  // follows at once
    int progress = -1;                // the account's, when it follows; -1: as it is
};

// Each progress written here is the one for which CheckValidTutorial picks the same next lesson in
// the lobby: after Tutorial4 the account stands at CoinBook, whose row there is Tutorial5. A
// player who leaves between the two goes on where he was, so both tables must change together.
static constexpr LessonScript scripts[] = {
    {Lesson::Tutorial1, &Popup::Tutorial1, Lesson::Tutorial2},
    {Lesson::Tutorial2, &Popup::Tutorial2},
    {Lesson::Tutorial3, &Popup::Tutorial3},
    {Lesson::Tutorial4, &Popup::Tutorial4, Lesson::Tutorial5, TutorialStep::CoinBook},
    {Lesson::Tutorial5, &Popup::Tutorial5, Lesson::Tutorial6, TutorialStep::RubyBook},
    {Lesson::Tutorial6, &Popup::Tutorial6},
    {Lesson::Tutorial7, &Popup::Tutorial7},
    {Lesson::Tutorial8, &Popup::Tutorial8},
    {Lesson::Tutorial9, &Popup::Tutorial9},
    {Lesson::Tutorial9_1, &Popup::Tutorial9_1},
    {Lesson::Tutorial10, &Popup::Tutorial10, Lesson::Tutorial11, TutorialStep::Equipment},
    {Lesson::Tutorial11, &Popup::Tutorial11, Lesson::Tutorial12, TutorialStep::Level},
    {Lesson::Tutorial12, &Popup::Tutorial12, Lesson::Tutorial13, TutorialStep::Quest},
    {Lesson::Tutorial13, &Popup::Tutorial13},
};

// Null for a lesson without a script, such as Tutorial0, Tutorial14 or Tutorial15; callers have to
// check.
static const LessonScript* ScriptOf(Lesson lesson) {
    const auto* found = std::ranges::find(scripts, lesson, &LessonScript::lesson);
    return found == std::end(scripts) ? nullptr : found;
}

// Which lesson -------------------------------------------------------------------------------------------------------

TutorialManager* TutorialManager::Singleton() {
    if (!*current) *current = engine::Object::Make("TutorialManager")->Add<TutorialManager>();
    return *current;
}

// The first row that fits place, progress and kind of battle wins and goes to checkList. With
// progress at RubyBook a lane battle gives Tutorial8, while a campaign battle fits no row, returns
// false and leaves checkList alone.
bool TutorialManager::CheckValidTutorial(int mode) {
    enum Battles { Any, Campaign, Lanes };
    static constexpr struct {
        int place, progress;
        Lesson lesson;
        Battles battles = Any;
    } starts[] = {
        {Lobby, TutorialStep::None, Lesson::Tutorial1},
        {Lobby, TutorialStep::FirstChampion, Lesson::Tutorial2},
        {Lobby, TutorialStep::FirstBattle, Lesson::Tutorial4},
        {Lobby, TutorialStep::CoinBook, Lesson::Tutorial5},
        {Lobby, TutorialStep::RubyBook, Lesson::Tutorial6},
        {Lobby, TutorialStep::Practice, Lesson::Tutorial9},
        {Lobby, TutorialStep::Campaign, Lesson::Tutorial10},
        {Lobby, TutorialStep::Equipment, Lesson::Tutorial11},
        {Lobby, TutorialStep::Level, Lesson::Tutorial12},
        {Lobby, TutorialStep::Quest, Lesson::Tutorial13},
        {Battle, TutorialStep::FirstChampion, Lesson::Tutorial3, Campaign},
        {Battle, TutorialStep::RubyBook, Lesson::Tutorial8, Lanes},
        {Battle, TutorialStep::Practice, Lesson::Tutorial9_1, Campaign},
        {Battle, TutorialStep::Quest, Lesson::Tutorial15, Lanes},
        {MatchRoom, TutorialStep::RubyBook, Lesson::Tutorial7},
        {MatchRoom, TutorialStep::Quest, Lesson::Tutorial14},
    };
    const int progress = MyInfo::Singleton()->tutorial;
    if (progress >= TutorialStep::Done || (mode == Battle && !ZKBuildOptionDefine::useTutorial)) return false;
    // Read for the lobby and the match room too, so GameTerms::Current() must not be null there
    // either.
    const Battles here = GameTerms::Current()->mode == GameTerms::Mode::Campaign ? Campaign : Lanes;
    for (const auto& each : starts) {
        if (each.place != mode || each.progress != progress) continue;
        if (each.battles != Any && each.battles != here) continue;
        checkList = each.lesson;
        return true;
    }
    return mode == Lobby;
}

void TutorialManager::StartAt(Place place) {
    if (MyInfo::Singleton()->tutorial >= TutorialStep::Done || !ZKBuildOptionDefine::useTutorial) return;
    TutorialManager* tutorial = Singleton();
    if (!tutorial->CheckValidTutorial(place)) return;
    tutorial->Initialize();
    tutorial->StartTutorial();
}

// Its course ---------------------------------------------------------------------------------------------------------

void TutorialManager::StartTutorial() {
    uiPopup = Popup::OpenPopup();
    if (!uiPopup) return;
    currentTutorial = checkList;
    // Set only after the popup is known to exist, since without one no process would run to clear
    // the flag again.
    isPlayTutorial() = true;
    engine::Start(this, TutorialProcess());
}

Task TutorialManager::TutorialProcess() {
    const LessonScript* lesson = ScriptOf(currentTutorial);
    // A lesson without a script counts as through and completes at once. currentTutorial still
    // names it afterwards, which is how Tutorial15 can hear of FinishStage and count as practice.
    bool isThrough = true;
    if (lesson) {
        uiPopup->step = 0;
        uiPopup->Expect();
        try {
            co_await (uiPopup.Get()->*lesson->script)();
        } catch (const LessonOver& over) {
            engine::Log::Warning("lesson {0} ends early: {1}", static_cast<int>(currentTutorial), over.why);
            // The lesson isn't completed, so neither progress nor checkList moves on, and the next
            // visit can choose it again.
            isThrough = false;
        }
        // Runs after both endings, because a script that broke off hasn't put the popup back
        // itself. The popup may be gone by now.
        if (uiPopup) uiPopup->Rest();
    }
    if (isThrough)
        CompleteTutorial(currentTutorial);
    else
        isPlayTutorial() = false;
}

void TutorialManager::CompleteTutorial(TutorialType type) {
    checkList = type;
    isPlayTutorial() = false;
    const LessonScript* ended = ScriptOf(currentTutorial);
    if (!ended || ended->next == Lesson::Tutorial0) return;
    if (ended->progress >= 0) MyInfo::Singleton()->tutorial = ended->progress;
    checkList = ended->next;
    StartTutorial();
}

void TutorialManager::Destroyed() {
    // When another manager has become current the flag is that one's and must not be touched.
    if (*current == nullptr || *current == this) isPlayTutorial() = false;  // a lesson ends with its scene
}

// Reports ------------------------------------------------------------------------------------------------------------

void TutorialManager::Tell(std::initializer_list<TutorialType> lessons, Report report) {
    if (uiPopup && std::ranges::find(lessons, currentTutorial) != lessons.end()) (uiPopup.Get()->*report)();
}

void TutorialManager::FinishStage() {
    Tell({Lesson::Tutorial3, Lesson::Tutorial8, Lesson::Tutorial9_1, Lesson::Tutorial15}, &Popup::FinishStage);
}
void TutorialManager::GacharResult() {
    Tell({Lesson::Tutorial4, Lesson::Tutorial5}, &Popup::GacharResult);
}
void TutorialManager::EquipItem() {
    Tell({Lesson::Tutorial10}, &Popup::EquipSucceeded);
}
void TutorialManager::LevelUpChampResult() {
    Tell({Lesson::Tutorial11}, &Popup::LevelUpChampResult);
}
void TutorialManager::ExtractResult() {
    Tell({Lesson::Tutorial11}, &Popup::ExtractResult);
}
void TutorialManager::UpgradeItemResult() {
    Tell({Lesson::Tutorial12}, &Popup::UpgradeItemResult);
}
void TutorialManager::CloseResultPopup() {
    Tell({Lesson::Tutorial12}, &Popup::CloseResultPopup);
}
void TutorialManager::AcceptMailResult() {
    Tell({Lesson::Tutorial13}, &Popup::AcceptMailResult);
}
void TutorialManager::UpgradeChamp() {
    Tell({Lesson::Tutorial9}, &Popup::UpgradeChamp);
}
void TutorialManager::DragSkill() {
    // Not tied to a lesson, and so reaches the popup during a tip as well, since WatchMatch sets
    // uiPopup too.
    if (uiPopup) uiPopup->DragSkill();
}

int TutorialManager::GetPopupStep() const {
    return uiPopup ? uiPopup->Step() : 0;
}
bool TutorialManager::IsTouchBlock() const {
    return uiPopup && uiPopup->IsTouchBlock();
}
