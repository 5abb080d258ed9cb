#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

namespace engine {
class Button;
class Label;
class Panel;
class Sprite;
}  // namespace engine

/// The game's one dialog: a notice, a question, an offer, or a lock while something is awaited. A further request takes
/// over the open box; only that of a search for opponents comes back, until they are found or `EndSearch` is called.
class MessageBox : public engine::Component {
public:
    enum ButtonMode : int {
        MB_OK,
        MB_OK_CNT,  // picks a count
        MB_YESNO,
        MB_WAITING,      // for opponents
        MB_YESNO_COUNT,  // accepts a found game in time
        MB_ROOM,         // who has accepted
        MB_CLOSE_COUNT,  // closes itself after a second
        MB_BUY,
        MB_LOCK,
        MB_LOCKHIDDEN,
        MB_COIN_BUY,
        MB_LEVELUP,
    };
    static constexpr float TIME_COUNT = 20;  // seconds to accept a found game

    /// 1 for the main button or the first offer, 2 for the second offer, 0 for "NO" or when the time is up, -1 when the
    /// box was closed without an answer, 99 when nobody was found to play with.
    using MessageBoxDelegate = std::function<void(int buttonIndex)>;

    // Texts may be keys of the languages. Without a callback the one of an open notice stays, that of a question goes.
    static void Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode);
    static void Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                       MessageBoxDelegate del);
    static void Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                       std::string_view custom, MessageBoxDelegate del);  // `custom`: on the main button
    static void CreateRefusal(int code);                                  // the server has said no
    // Offers: `EnUp` is priced in rubies; `amount` of coins (`type` 1) or energy is what one gets.
    static void Create(std::string_view title, std::string_view description, std::string_view alert, int type,
                       int amount, int price, bool EnUp, ButtonMode mode, MessageBoxDelegate del);
    static void CreateBuyMessage(std::string_view title, std::string_view description, std::string_view alert, int type,
                                 int amount, int price, bool EnUp, ButtonMode mode);

    /// Asks with any of these, and gives the answer to who waits: `const int yes = co_await MessageBox::Ask(…);`. When
    /// the box goes without one, he ends where he waits.
    template <class... Question>
    static std::shared_ptr<engine::Reply<int>> Ask(Question&&... question) {
        auto reply = std::make_shared<engine::Reply<int>>();
        Create(std::forward<Question>(question)..., Tell(reply));
        return reply;
    }

    /// Asks whether to buy something: 1 for yes.
    static std::shared_ptr<engine::Reply<int>> AskToBuy(std::string_view title, std::string_view text, int price,
                                                        bool isInRubies = true);

    /// Keeps all touches away as long as it is there: `const MessageBox::Hold lock;` in the task that waits. A box that
    /// opens meanwhile is read first, then the lock comes back. No `Unlock` ends it.
    class Hold {
    public:
        explicit Hold(ButtonMode mode = MB_LOCK);
        ~Hold();
        Hold(const Hold&) = delete;
    };

    // Locks by hand. They don't nest: one `Unlock` ends any number of them.
    static void Lock();
    static void LockHidden();
    static void Unlock();  // closes a lock, nothing else
    static bool IsLock();
    static bool IsHeld();                                 // by a `Hold`, and nothing is being read
    static bool IsFree();                                 // a further one takes nobody's answer away
    static bool Close();                                  // false when none is open; a lock stays
    static bool OnClickBack();                            // likewise, but who has accepted a game waits for the others
    static void ShiftRight(bool on);                      // for boxes that open from now on, but for offers
    static void SetCloseButton(bool isShow);              // of the open box
    static void EndSearch();                              // nobody is told; nothing without one
    static MessageBox* Current() { return *messageBox; }  // null when none is open

    void Init(const std::string& title, const std::string& description, const std::string& alert, ButtonMode mode);
    void BuyInit(const std::string& title, const std::string& description, const std::string& alert, int type,
                 int amount, int price, bool byRube, ButtonMode mode);
    void setButton(std::string_view custom);

    void OnClickButton1() { Answer(0); }
    void OnClickButton2() { Answer(1); }
    void OnClickButton3() { Answer(1); }
    void OnClickCoinOne() { Answer(1); }
    void OnClickCoinLarge() { Answer(2); }
    void OnClickClose() { Answer(-1); }
    void OnClickPrev();
    void OnClickNext();
    void OnReleasePrev();
    void OnReleaseNext();
    void IncreaseCount();
    void DecreaseCount();

    void Loaded() override;
    void Frame() override;

    engine::Panel* Panel() const { return _panel; }

    // From the layout.
    engine::Ref<engine::Object> camera;
    std::array<engine::Ref<engine::Object>, 2> banner;             // of a title; of the search for opponents
    engine::Ref<engine::Label> titleLabel, descLabel, alertLabel;  // a layout may lack the first and the last
    engine::Ref<engine::Button> button1, button2, button3;         // "NO", the main one, the one with a price
    engine::Ref<engine::Sprite> waiting;                           // turns while something is awaited
    engine::Ref<engine::Label> waitTime;
    engine::Ref<engine::Sprite> counting;  // empties until the time is up
    engine::Ref<engine::Label> target;     // what is bought, with its icon
    engine::Ref<engine::Sprite> targetIcon;
    engine::Ref<engine::Object> blackPanel;  // darkens the screen behind the box
    engine::Ref<engine::Button> close;
    engine::Ref<engine::Object> panelRoom;                // the players of a found game,
    std::array<engine::Ref<engine::Sprite>, 6> iconUser;  // by their slots
    engine::Ref<engine::Object> BtnOne, BtnLarge;         // two offers,
    engine::Ref<engine::Label> CoinOne, CoinLarge;        // and what they give
    engine::Ref<engine::Object> cntArea;                  // picks a count,
    engine::Ref<engine::Label> curCnt;                    // shown here

    MessageBoxDelegate callBack;
    ButtonMode buttonMode = MB_OK;
    float endTime = 0;    // of the engine's ticks: when a found game is lost
    float CloseTime = 0;  // seconds that a box which closes itself has shown
    int curCount = 1, maxCount = 1;
    float waitBegan = 0;                            // on the engine's clock, which goes on while the box is covered
    float waitTimeRemain = 0, waitTiemCurrent = 0;  // seconds: expected, passed
    float countButtonPressedTime = 0;
    bool countButtonReleased = false;
    engine::TaskHandle oldCountProcess;

private:
    struct Place {
        bool isRight = false;
        int holds = 0;                   // how many there are,
        ButtonMode held{};               // and what the latest one shows
        engine::Ref<MessageBox> search;  // below the open box
    };
    struct Offer {
        int price;
        std::string text;
    };
    static inline engine::Single<engine::Ref<MessageBox>> messageBox;
    static inline engine::Single<Place> place;
    static MessageBox* Open(ButtonMode mode);  // the open box, or a new one
    static void DropSearch();                  // the covered one
    static void ShowSearch();                  // likewise, once nothing lies over it
    static void ShowHold();                    // unless a box is being read

    static MessageBoxDelegate Tell(const std::shared_ptr<engine::Reply<int>>& reply);
    void Answer(int result);
    void Clear(const std::string& title, const std::string& description, const std::string& alert);
    void ForgetQuestion(bool asksAnother);
    void ShowMain(const char* text);
    void ShowPrice(int price, bool byRuby);
    void ShowQuestion();
    void ShowLock();
    void ShowOffers(const char* icon, int owned, const Offer& one, const Offer& large);
    void ShowWaitTime();
    void ShowRoom();
    void ShowCount();
    void PressCount(bool next);

    // What the lobby knows of an offer; it stands there.
    void ShowCoinPacks();
    void ShowLevels();
    static int MostToSell();
    static std::string Sell(int count);  // the question about it; none without an item
    engine::Task CountButtonProcess(bool next);

    engine::Ref<engine::Panel> _panel;
    engine::Ref<engine::Sprite> background;
    engine::Vector3 descPlace, buttonPlace, waitingPlace;  // as the layout has them
    engine::Vector2 buttonSize;
    bool isQuestion = false;  // the callback hears which answer was chosen
    bool isFresh = true;      // the key that has led to it doesn't answer it, too
};

void RegisterMessageBox();
