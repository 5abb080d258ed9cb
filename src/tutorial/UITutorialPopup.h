#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"
#include "lobby/UILobbySystemOpen.h"

class ZKUnitEntity;

/// Thrown inside a lesson that can't go on, such as when what it wants to show isn't there: the player is let go, and
/// the lesson comes again when its place is next entered.
struct LessonOver {
    std::string why;
};

/// Speaks to the player, lifts one thing above a block for all other touches, points a hand at it, and counts what he
/// does. Each lesson is one task in `stages/`, written in the words below, such as
///
///     engine::Task UITutorialPopup::Tutorial99() {
///         co_await Speech(9901, Nickname());
///         HideSpeech();
///         co_await Focus(LobbyManager::Singleton()->leftMenu, "TabButton1");  // until he has pressed it
///         co_await Answer();                                                  // to the command that this has sent
///     }
///
/// and stands in the table of `TutorialManager.cpp`.
class UITutorialPopup : public engine::Component {
public:
    // Words of the lessons ------------------------------------------------------------------------------------------

    /// The text "Tutorial<id>" with its places filled, until the player has read it.
    template <class... Text>
    engine::Task Speech(int id, const Text&... values) {
        std::vector<std::string> filled;
        (filled.push_back(values), ...);
        return SetSpeech(id, std::move(filled));
    }
    /// The same in the middle of a fight, where he still hammers on a button: no tap counts until he has paused, or two
    /// seconds are over. What he has opened there closes.
    engine::Task Interrupt(int id);
    void HideSpeech();
    void RaiseSpeech();  // until it is hidden: what it tells of lies below
    static std::string Nickname();

    /// Lifts a part of a screen and waits until its button is pressed, or another report comes. `hand`: a path below
    /// the part, whose button counts instead and where the hand stands. The part may still be on its way: what hasn't
    /// come after some seconds, or goes away without being pressed, ends the lesson.
    engine::Task Focus(engine::Ref<engine::Object> screen, std::string path, std::string hand = {});
    engine::Task Focus(engine::Ref<engine::Object> part);
    /// The same for a part that comes later, such as a row of a list: `find` answers null until then.
    using Finder = std::function<engine::Object*()>;
    engine::Task Focus(Finder find, std::string hand = {});

    /// Waits for the next report or advance, whatever it is. A wait for a condition:
    /// `while (!holds && step == before) co_await engine::NextFrame{};`
    engine::Task Advance();
    /// Waits for the report that the last `Focus`, `Answer` or `Expect` has led to; one that has already come counts.
    /// It is given up when none will come: no lock and no box has been open for a second, and `isComing` is false.
    engine::Task Answer();
    engine::Task Answer(std::function<bool()> isComing);
    void Expect() { seen = step; }  // reports count from now on
    bool HasReport() const { return step > seen; }

    static bool IsBusy(const ZKUnitEntity& hero);  // he is led by the pad, or strikes

    static void Learned(int progress);  // tells the server of a lesson that no other command ends

    /// Shows what a thumb is to do: pushes that part, again and again. `time`: in seconds since it began.
    void PointPush(const engine::Object* part, engine::Vector2 way, float time);
    engine::Task Blink(engine::Ref<engine::Object> part);  // for a second, in which it can be touched
    void SetTouchBlock(bool isShow);
    bool IsTouchBlock() const;
    [[noreturn]] static void GiveUp(const std::string& why);  // lets the player go

    // The lessons ---------------------------------------------------------------------------------------------------

    engine::Task Tutorial1();
    engine::Task Tutorial2();
    engine::Task Tutorial3();
    engine::Task Tutorial4();
    engine::Task Tutorial5();
    engine::Task Tutorial6();
    engine::Task Tutorial7();
    engine::Task Tutorial8();
    engine::Task Tutorial9();
    engine::Task Tutorial9_1();
    engine::Task Tutorial10();
    engine::Task Tutorial11();
    engine::Task Tutorial12();
    engine::Task Tutorial13();

    // Guides to what a new level has opened in the lobby ------------------------------------------------------------

    void StartSystemOpen(UILobbySystemOpen::OpenSystem title);  // nothing while another one runs
    /// The same for what no level opens, when he comes there first: one after the other.
    static void StartFirstVisit(std::vector<UILobbySystemOpen::OpenSystem> titles);
    static bool IsSystemOpen() { return Instance() && Instance()->isSystemOpen; }
    engine::Task OpenSystemEffect();

    // The popup -----------------------------------------------------------------------------------------------------

    static UITutorialPopup* Instance() { return *instance; }  // of this scene; null until it is first opened
    static UITutorialPopup* OpenPopup();                      // null without an interface to hang it under
    static void ClosePopup();
    void Open();
    void Close();
    void Rest();  // puts back and hides everything, whatever has been left in the middle

    void Loaded() override;
    void Frame() override;
    void LateFrame() override;
    int Step() const { return step; }
    void OnClickNext();  // a tap on the speech
    void OnClickNextButton() { ++step; }
    void AddClickNextEvent(engine::TouchTarget* button);
    void RemoveClickNextEvent();

    engine::Task SetSpeech(int id, std::vector<std::string> customParamas);
    engine::Task SetSpeechSO(UILobbySystemOpen::OpenSystem title, int id, std::vector<std::string> customParamas);
    engine::Task SetSpeech(std::string speechID, std::vector<std::string> customParamas);
    /// What is lifted stays in its place in the tree, so that its handlers are found; it is only drawn and touched
    /// above the others. At most one part is lifted at a time.
    void AddFollowBoard(engine::Object* part, bool isShow);
    void RemoveFollowBoard(bool isHide = true);
    /// `pointingPos`: 0 the hand stands on the part, else on the button.
    engine::Task FocusAndWait(engine::Ref<engine::Object> part, engine::Ref<engine::TouchTarget> button, int checkStep,
                              int pointingPos);
    /// The hand shows only while a finger can reach the part.
    void PointAt(const engine::Object* part);
    static bool CanBeTouched(const engine::Object* part);  // or, without a button, what it is a part of
    engine::Task warningBoardProcess();                    // for a second
    /// A tip of `TutorialManager` until it has been read. A match against the computer stands still meanwhile; another
    /// one goes on, so the tip stands at the side and leaves by itself, at once when it no longer holds.
    engine::Task InstanceTip(int type, int tip, std::function<bool()> holds);
    static bool CloseTip();  // by the back key; true when the match waits for it

    // Reports.
    void FinishStage() { ++step; }
    void EquipSucceeded() { ++step; }
    void LevelUpChampResult() { ++step; }
    void CloseResultPopup() { ++step; }
    void AcceptMailResult() { ++step; }
    void GacharResult() { ++step; }
    void UpgradeChamp() { ++step; }
    void ExtractResult() { ++step; }
    void UpgradeItemResult() { ++step; }
    void DragSkill() { dragSkill = true; }

    int step = 0;                   // counts the player's advances and the reports
    int tipStep = 0;                // of a tip during a match; from 1 on taps go there
    float lockTextWindowTime = 0;   // seconds in which taps on a text are ignored,
    float lockAfterTap = 0;         // and from such a tap on,
    float lockAtMost = 0;           // but no longer than this in all
    bool noSpeechBlind = false;     // speeches don't darken what is behind; they block touches instead
    bool hideLeaf = false;          // nobody is seen speaking
    bool followBoardSprite = true;  // the board darkens what is below the lifted part
    bool dragSkill = false;         // the player has dragged a skill from its button
    bool isSystemOpen = false;      // a guide to a new feature runs
    uint32_t selChamp = 0;          // the first champion; 0: not given yet
    float speechSpeed = 0.05f;      // seconds a letter

    engine::Ref<engine::Object> panelMain, panelSpeech, touchIcon, followBoard, pointing, touchBlock, warningBaord,
        tipCard, skillGuideArrow, tutorialCamera, openSystemEffect;
    engine::Ref<engine::Label> labelSpeech;

private:
    struct Lifted {
        engine::Ref<engine::Panel> panel;
        int depth;
        std::string layer;
        bool isAdded;  // it had none before
    };
    void ShowSpeech(const char* part, bool on);
    void SetTaps(bool on);  // on the speech
    void ShowTip(bool on);
    engine::Task OpenMainChamp();  // through the collection
    engine::Task AnswerToQuestion();
    engine::Task StartSystemOpenProcess(UILobbySystemOpen::OpenSystem title);
    engine::Task ShowFirstVisit(std::vector<UILobbySystemOpen::OpenSystem> titles);
    engine::Task SystemOpen(UILobbySystemOpen::OpenSystem title);

    std::string currentSpeech;
    size_t currentSpeechLength = 0;             // bytes that are shown
    int seen = 0;                               // the reports up to here have been answered
    engine::Ref<const engine::Object> pointed;  // by the hand
    engine::Ref<engine::Object> liftedPart;
    std::vector<Lifted> lifted;
    engine::Ref<engine::TouchTarget> oldClickButton;
    int clickNextEvent = 0;
    static inline engine::Single<engine::Ref<UITutorialPopup>> instance;
};

void RegisterTutorial();
