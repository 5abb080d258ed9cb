// The spoils of a boss who has been beaten with three stars, without another fight.

#include <algorithm>
#include <utility>

#include "account/CampaignRules.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Object;
using engine::ToText;

// In elite this is the number of chances left and may be 0; on normal it is a fixed number.
int UILobbyCampaignMap::ManySweeps(const StageData& stage) const {
    return level == CampaignRules::Elite ? stage.restCount : CampaignRules::SweepsAtOnce;
}

// Fills the two sweep rows of the stage popup, one run and many runs, with their price. With 3
// elite chances left the second row asks for 3 tickets and three times the stage's energy; with
// none left both rows show dashes.
void UILobbyCampaignMap::ShowSweep(const StageData& stage) {
    const Object* sweep = FindPart(stageInfoPopup, "Sweep");
    const auto write = [sweep](const std::string& path, std::string text) {
        SetText(FindPart<engine::Label>(sweep, path), std::move(text));
    };
    write("Ticket/Label", ToText(MyInfo::Singleton()->Inven->GetCount(ItemInfo::Ticket)));
    const int many = ManySweeps(stage);
    const bool isOpen = many > 0;
    // The paths are names in the layout: the row called 10 may well stand for fewer runs, and its
    // count is put into the text.
    for (const auto& [place, count] : {std::pair{"1/", 1}, {"10/", many}}) {
        const std::string row = place;
        const char* word = !isOpen ? "NoSweep" : row == "1/" ? "SweepOne" : "SweepTen";
        write(row + "Label", engine::Format(ZKLocalization::getString(word), count));
        write(row + "TicketCount", isOpen ? ToText(count) : "--");
        write(row + "EnergyCount", isOpen ? ToText(count * EnergyOf(stage)) : "--");
    }
    // The locks are only drawn here; CanSweep checks the stars again when a button is pressed.
    const bool isLocked = !CampaignRules::IsMastered(stage, stage.clear[static_cast<size_t>(level)]);
    ShowPart(FindPart(sweep, "1/ButtonSweep1/Lock"), isLocked);
    ShowPart(FindPart(sweep, "10/ButtonSweep10/Lock"),
             isLocked || MyInfo::Singleton()->vip < CampaignRules::VipForMany(level));
}

void UILobbyCampaignMap::OnClickSweep1() {
    StartSweep(1);
}

void UILobbyCampaignMap::OnClickSweep10() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage) return;
    const int vip = CampaignRules::VipForMany(level);
    // Checked ahead of StartSweep, so that the message can name the VIP level that is needed.
    if (MyInfo::Singleton()->vip < vip)
        return MessageBox::Create("Notice", engine::Format(ZKLocalization::getString("help29"), vip), "",
                                  MessageBox::MB_OK);
    StartSweep(ManySweeps(*stage));
}

// Checks run in order of chances, stars, space, tickets and energy, and the first that fails ends
// it. Nothing is spent here. This method itself shows no message when space or energy is lacking;
// it just passes on false.
bool UILobbyCampaignMap::CanSweep(const StageData& stage, int level, int count) {
    const auto refuse = [](const char* why) {
        MessageBox::Create("Notice", why, "", MessageBox::MB_OK);
        return false;
    };
    MyInfo& me = *MyInfo::Singleton();
    const int stars = stage.clear[static_cast<size_t>(level)];
    const auto sweep = CampaignRules::CheckSweep(stage, level, stars, stage.restCount, count, me.vip);
    if (sweep == CampaignRules::Sweep::NoChances) return refuse("NoChances");
    // Whatever other reason the rules give for refusing is answered with the three-star message.
    if (sweep != CampaignRules::Sweep::Allowed) return refuse("Clear3Star");
    if (!me.isSpace()) return false;
    if (!me.checkTicket(count)) return refuse("shop5");
    // The price is for all runs together: 10 runs at 6 energy need 60.
    return me.checkEnergy(count * CampaignRules::Energy(stage, level));
}

void UILobbyCampaignMap::StartSweep(int cnt) {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (stage && CanSweep(*stage, level, cnt)) LobbyManager::Run(Sweep(cnt));
}

engine::Task UILobbyCampaignMap::Sweep(int count) {
    // The result only tells whether it worked; the spoils are read from DungeonManager's
    // sweepResultList afterwards.
    const int result = co_await Locked(Web().DungeonLoot(count));
    if (result == WebServerRequest::Success) OpenSweepResult();
}

// What it has brought ------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::OpenSweepResult() {
    // The panel may have been closed while the answer was on its way; the spoils then go to the
    // general reward board.
    if (!sweepResultPopup || !IsOpen()) return ShowSpoils();
    Entrance::Show(sweepResultPopup, true);
    engine::Start(this, SweepResultProcess());
}

void UILobbyCampaignMap::ShowSpoils() {
    std::vector<std::shared_ptr<ItemInfo>> spoils;
    // Puts the rewards of all runs into one list. Coins, experience and the champion stone, which
    // FillSweep shows for each run, are not part of it.
    for (const DungeonManager::SweepResult& run : DungeonManager::Singleton()->sweepResultList)
        for (const ItemInfo& reward : run.rewards)
            spoils.push_back(std::make_shared<ItemInfo>(reward));
    if (spoils.empty()) return UILobbyInfoMsg::Popup("campaign_nospoils", 0);
    if (LobbyManager* lobby = LobbyManager::Singleton()) lobby->ShowRewardPopup(spoils, {});
}

static void AddSpoil(Object* items, std::shared_ptr<ItemInfo> item, bool hasToolTip) {
    constexpr float first = -180, width = 90;
    // Read before the new slot is added, so it is the slot's own index: the third one has index 2
    // and lands at -180 + 2 * 90 = 0.
    const auto place = static_cast<float>(items->ChildCount());
    UILobbyItemSlot* slot = UILobbyItemSlot::GetInstance(items);
    if (!slot) return;
    slot->object->SetLocalScale({0.5f, 0.5f, 1});
    slot->object->SetLocalPosition({first + place * width, 0, 0});
    slot->isToolTip = hasToolTip;
    slot->Init(std::move(item));
    if (Object* count = FindPart(slot->object, "Count")) count->SetLocalScale({1.5f, 1.5f, 1});  // still readable
}

static void FillSweep(Object* row, int number, const DungeonManager::SweepResult& run) {
    SetText(FindPart<engine::Label>(row, "Title/Label"), engine::Format(ZKLocalization::getString("Battle"), number));
    SetText(FindPart<engine::Label>(row, "DefaultReward/gold"), ToText(run.coin, "N0"));
    SetText(FindPart<engine::Label>(row, "DefaultReward/exp"), ToText(run.exp, "N0"));
    Object* items = FindPart(row, "Items");
    if (!items) return;
    for (const ItemInfo& reward : run.rewards)
        AddSpoil(items, std::make_shared<ItemInfo>(reward), true);
    // A code of 0 means that no stone was won. The stone is not among the rewards, so an item is
    // built for it here, without a tooltip.
    if (run.champCode != 0) {
        auto stone = std::make_shared<ItemInfo>();
        stone->type = ItemInfo::Stone;
        stone->code = static_cast<uint32_t>(run.champCode);
        stone->count = 1;
        AddSpoil(items, std::move(stone), false);
    }
    // Asked last, so that a stone alone also counts as a reward.
    ShowPart(FindPart(row, "NoReward"), items->ChildCount() == 0);
}

namespace {

/// While the spoils are laid out nothing else can be done; however that ends.
struct SweepLock {
    // Sets isSweepProgress, which makes ClosePanel swallow a single close, and stops dragging and
    // the OK button. The destructor undoes all three, on an early co_return as well.
    SweepLock(bool& flag, engine::ScrollList* list, engine::Button* ok) : flag(flag), list(list), ok(ok) { Set(true); }
    ~SweepLock() { Set(false); }
    void Set(bool on) {
        flag = on;
        if (list) list->drag = !on;
        if (ok) ok->usable = !on;
    }
    bool& flag;
    engine::Ref<engine::ScrollList> list;
    engine::Ref<engine::Button> ok;
};

}  // namespace

// Builds every row first, unseen, then reveals them one by one while the list follows. A row with
// three spoils takes 0.5 + 3 * 0.1 + 0.5 = 1.3 seconds.
engine::Task UILobbyCampaignMap::SweepResultProcess() {
    constexpr float rowHeight = 176, softness = 13, grown = 0.8f, small = 0.5f;
    auto* list = FindPart<engine::ScrollList>(sweepResultPopup, "List/ScrollView");
    engine::Ref<Object> table = FindPart(sweepResultPopup, "List/ScrollView/Table");
    if (!list || !table) co_return;
    const SweepLock lock(isSweepProgress, list, FindPart<engine::Button>(sweepResultPopup, "OKButton"));
    // Walks over a copy, because destroying a child may change the list it is in.
    for (Object* old : std::vector(table->Children()))
        old->Destroy();
    list->ToStart();
    int number = 0;
    for (const DungeonManager::SweepResult& run : DungeonManager::Singleton()->sweepResultList) {
        Object* row = engine::Instantiate("Lobby/SweepResultSlot", table);
        if (!row) co_return;
        FillSweep(row, ++number, run);
        // Transparent for now; all rows exist before the first is revealed, so the list has its
        // full length from the start.
        engine::SetAlpha(row, 0);
    }
    if (auto* rows = table->Get<engine::List>()) rows->AskLayOut();
    // The layout was only asked for, so a frame passes before the list is sent to its start again,
    // and another before its position is read as the base for scrolling.
    co_await engine::NextFrame{};
    list->ToStart();
    co_await engine::NextFrame{};

    const engine::Vector3 start = list->object->LocalPosition();
    for (int i = 0; i < table->ChildCount(); ++i) {
        Object* row = table->Child(i);
        engine::SetAlpha(row, 1);
        // How far the list must move for this row's lower edge to be in view. With a window 400
        // high, the first row gives 176 - 400, so 0; the third gives 528 - 400 = 128.
        const float below = std::max(static_cast<float>(i + 1) * rowHeight - list->window.y, 0.0f);
        list->Spring({start.x, start.y + below, 0}, softness);
        const Object* items = FindPart(row, "Items");
        const std::vector<Object*> spoils = items ? items->Children() : std::vector<Object*>();
        // Hidden before the pause, so the row appears empty and its spoils then pop up in turn.
        for (Object* spoil : spoils)
            spoil->SetVisible(false);
        co_await engine::WaitForSeconds{0.5f};
        for (Object* spoil : spoils) {
            spoil->SetVisible(true);
            // Shrinks from 0.8 to 0.5. The end value must match the scale AddSpoil gives, or the
            // slots would stay at another size.
            engine::Tween::RunFrom(spoil, engine::TweenKind::Scale, {grown, grown, 1}, {small, small, 1}, 0.2f);
            co_await engine::WaitForSeconds{0.1f};
        }
        co_await engine::WaitForSeconds{0.5f};
    }
}

void UILobbyCampaignMap::OnCliclCloseSweepResult() {
    // Reading the flag also clears it, so a level gained is announced only once.
    if (std::exchange(GameInfo::Singleton()->result.isLevelup, false)) UILevelUpPopup::Open();
    Entrance::Show(sweepResultPopup, false);
    OpenStageInfo();
}
