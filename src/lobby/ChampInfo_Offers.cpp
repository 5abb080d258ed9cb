// Levels and stars: the question, the command, and what is seen of it.

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

/// The next level is offered at once, up to the player's own. Each time the account is asked anew: its champions may
/// have been read again.
static engine::Task RaiseLevels(uint32_t id) {
    MyInfo& me = *MyInfo::Singleton();
    for (auto champ = me.getChamp(id); champ && champ->CanLevelUp(); champ = me.getChamp(id)) {
        // Both prices are read before the question. After the first wait champ isn't used again
        // until the loop has fetched it anew, since the object may have been replaced meanwhile.
        const int price = champ->reqCoinLevelUp(), priceOfAll = champ->reqCoinLevelUpMax();
        // A champion at level 4 is asked about 5; once the account holds it at 5, the next round
        // asks about 6.
        const std::string text = engine::Format(ZKLocalization::getString("msg28"), champ->level + 1, price);
        const int levels = co_await MessageBox::Ask("msg27", text, "", 0, 0, price, false, MessageBox::MB_LEVELUP);
        constexpr int one = 1, all = 2;
        // Any other answer ends the whole series, not just this round.
        if (levels != one && levels != all) co_return;
        if (!me.checkCoin(levels == all ? priceOfAll : price)) co_return;
        const auto command = levels == all ? Web().LevelUpMaxChamp(id) : Web().LevelUpChamp(id);
        const int result = co_await Locked(command);
        const bool isDone = result == WebServerRequest::Success;
        if (isDone) UILobbyInfoMsg::Popup("Popup02", 0);
        // Refreshed after a failure too, before the result decides whether to go on.
        UILobbyChampPopup::ShowLevel();
        // In the tutorial there is one round only, and the tutorial takes over whatever the result
        // was.
        if (TutorialManager::isPlayTutorial()) co_return TutorialManager::Singleton()->LevelUpChampResult();
        const UILobbyChampPopup* screen = LobbyManager::GetChampPanel();
        if (!isDone || !screen || !screen->IsOpen()) co_return;
    }
}

void ChampInfo::checkLevelUp() {
    if (!CanLevelUp()) return MessageBox::Create("msg27", "msg29", "", MessageBox::MB_OK, nullptr);
    // Hands over the id and not this object, because the task goes on after this call and looks
    // the champion up itself.
    LobbyManager::Run(RaiseLevels(id));
}

// The question is taken by value: the task outlives the caller's temporary string, and a reference
// to it would dangle after the first wait.
static engine::Task RaiseGrade(uint32_t id, std::string question, int price) {
    const int yes = co_await MessageBox::Ask("Champ", question, "", MessageBox::MB_OK);
    if (yes != 1 || !MyInfo::Singleton()->checkCoin(price)) co_return;
    const int result = co_await Locked(Web().UpgradeChamp(id));
    if (result == WebServerRequest::Success) co_await UILobbyChampPopup::ShowRise(id);
}

bool ChampInfo::checkUpgrade() {
    if (!CanRise(grade, stone)) {
        MessageBox::Create("Champ", "shop45", "", MessageBox::MB_OK, nullptr);
        return false;
    }
    // The account's own entry decides the wording: a champion that is missing there or has grade 0
    // is summoned, not raised.
    const auto own = MyInfo::Singleton()->getChamp(id);
    const char* question = own && own->grade > 0 ? "shop42" : "shop28";  // raise or summon
    const int price = reqCoinGradeUp();
    LobbyManager::Run(
        RaiseGrade(id, engine::Format(ZKLocalization::getString(question), engine::ToText(price, "N0")), price));
    // True means that the question has been put, not that the champion has risen.
    return true;
}
