// Equipping a champion and levelling him up.

#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/ItemRules.h"
#include "account/MyInfo.h"
#include "data/ItemInfo.h"
#include "data/TutorialStep.h"
#include "data/UserInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyItemInfoSlot.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"

// Leads the player through putting an armor on his main champion, then through raising that
// champion's level. Both lessons first look whether there is anything to do, and if not they mark
// their step as learned without a word. OpenMainChamp brings up the champion, then a loop has a
// button pressed, lets AnswerToQuestion wait for the outcome and reads the account again. Success
// is judged by what the account says, not by the press, so a refusal or a change of mind just
// leads to another round.
static constexpr int Tries = 4;  // of something that is refused, or that the player calls off

// Asked for anew at each use, so the loops below see the champion as the account has him now. It
// can be null, which WearsArmor and IsHisArmor allow for.
static std::shared_ptr<ChampInfo> MainChamp() {
    return MyInfo::Singleton()->getChamp(TutorialManager::GetMainChamp());
}

// Indexes both his equipment and the slots of the champion's panel, so the two must keep the same
// order.
static constexpr int ArmorPlace = 1;  // of what he wears
static bool WearsArmor() {
    return MainChamp() && MainChamp()->getEquip(ArmorPlace) != nullptr;
}
/// An armor that he can put on at once: nobody else wears it or is bound to it.
static bool IsHisArmor(const ItemInfo* item) {
    // FirstArmor and RowOfArmor share this test, so a row is shown only for a piece that would
    // also have started the lesson.
    const auto champion = MainChamp();
    return champion && item && !item->equiped && !item->IsStack() && item->parts() == ItemInfo::Armor &&
           ItemRules::CheckWear(item->code, item->bind, item->level, champion->id, champion->level) ==
               ItemRules::Wear::Allowed;
}
/// The first one in his bag, which may hold other finds before it; 0: there is none.
static uint32_t FirstArmor() {
    // Gives the item's code, not its key in the bag, since Tutorial10 builds the item's name from
    // it.
    for (const auto& [key, item] : MyInfo::Singleton()->Inven->items)
        if (IsHisArmor(item.get())) return item->code;
    return 0;
}
// Any fitting armor will do, even if it isn't the one that was named: the lesson only asks whether
// he wears one.
static engine::Object* RowOfArmor(const UILobbyItemListPopup& list) {
    for (engine::Object* row : list.itemTable->Get<engine::List>()->Ordered())
        if (const auto* slot = row->Get<UILobbyItemInfoSlot>(); slot && IsHisArmor(slot->item.get())) return row;
    return nullptr;
}

engine::Task UITutorialPopup::OpenMainChamp() {
    const LobbyManager& lobby = *LobbyManager::Singleton();
    UILobbyChamp* collection = lobby.champListPanel;
    // Both panels are tested, because the lessons use the champion's panel as soon as this
    // returns.
    if (!collection || !lobby.champPanel) GiveUp("no champions");
    co_await Focus(lobby.leftMenu, "TabButton1");
    // Touches are held off while the list scrolls, or the player could press a card that is moving
    // away.
    SetTouchBlock(true);
    co_await engine::WaitForSeconds{0.1f};
    collection->ScrollToChampion(TutorialManager::GetMainChamp());
    co_await engine::WaitForSeconds{0.5f};
    SetTouchBlock(false);
    // The card is fetched after the scrolling, not before it.
    co_await Focus(engine::Ref(collection->GetChampCardObject(TutorialManager::GetMainChamp())));
}

/// Waits for what a press has led to: a question, which can't be closed unanswered, and the command's answer.
engine::Task UITutorialPopup::AnswerToQuestion() {
    SetTouchBlock(true);
    co_await engine::WaitForSeconds{0.1f};
    // Only a box that is there and isn't locked loses its close button; a press that raised no
    // question goes straight on to the answer.
    if (MessageBox::Current() && !MessageBox::IsLock()) MessageBox::SetCloseButton(false);
    SetTouchBlock(false);
    co_await Answer();
    while (MessageBox::Current())  // a refusal is being read
        co_await engine::NextFrame{};
}

engine::Task UITutorialPopup::Tutorial10() {
    const LobbyManager& lobby = *LobbyManager::Singleton();
    const uint32_t armor = FirstArmor();
    if (armor == 0 || WearsArmor()) co_return Learned(TutorialStep::Equipment);
    // An armor with code 1203 is looked up as item1203.
    const std::string found = ZKLocalization::getString("item" + engine::ToText(armor));
    co_await Speech(801, found, Nickname());
    co_await Speech(802);
    HideSpeech();
    co_await OpenMainChamp();
    UILobbyItemListPopup* list = lobby.itemListPopup;
    UILobbyItemPopup* piece = lobby.itemPopup;
    if (!list || !piece) GiveUp("no items");
    co_await Focus(engine::Ref(lobby.champPanel->equipSlot[ArmorPlace]->object));
    // Only stores the search. The rows are gone through when it is called, by which time the list
    // has been opened.
    const Finder row = [list] { return RowOfArmor(*list); };
    co_await Focus(row);
    // Four presses are allowed, at tries 0 to 3. The armor is checked before each one, so a
    // success on the fourth still ends the loop in time.
    for (int tries = 0; !WearsArmor(); ++tries) {
        if (tries == Tries) GiveUp("nothing could be equipped");
        co_await Focus(piece->object, "Button");
        co_await AnswerToQuestion();
    }
    piece->OnClickClose();
    list->OnClickClose();
}

engine::Task UITutorialPopup::Tutorial11() {
    LobbyManager& lobby = *LobbyManager::Singleton();
    const auto champion = MainChamp();
    const MyInfo& me = *MyInfo::Singleton();
    // Having exactly the price is enough: with 500 coins and a price of 500 the lesson goes on.
    if (!champion || !champion->CanLevelUp() || champion->reqCoinLevelUp() > me.coin)
        co_return Learned(TutorialStep::Level);
    co_await Speech(803);
    co_await Speech(804);
    HideSpeech();
    UILobbyChampPopup* view = lobby.champPanel;
    // The panel may still be open from the lesson before. If there is none at all, OpenMainChamp
    // gives up, so view isn't null further down.
    if (!view || !view->IsOpen()) co_await OpenMainChamp();
    // Kept as a number, so the comparison holds whether the account changes the champion in place
    // or puts a new one there.
    const int before = champion->level;
    for (int tries = 0; MainChamp()->level == before; ++tries) {
        if (tries == Tries) GiveUp("no level could be gained");
        co_await Focus(view->levelUpBtn->object);
        co_await AnswerToQuestion();
    }
    co_await Speech(805);
    HideSpeech();
    lobby.OnClickHome();
}
