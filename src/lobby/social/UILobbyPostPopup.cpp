/*
 * Shows the mailbox in two tabs, 0 for news and 1 for mails with the advert's row, and opens a
 * single mail in place of the list. The mails and unread counts live in the shared PostState,
 * whose Refresh this popup listens to; ReadPosts remembers what was opened. Clicking a row sets
 * openPost, and OnClickAccept takes it from there to claim the gifts. The server requests run as
 * coroutines that touch no member of the popup.
 */
#include "lobby/social/UILobbyPostPopup.h"

#include <algorithm>

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/PostData.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/social/UILobbyPostSlot.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"

using engine::ToText;

// Shared state: a change to its counts or list made here is seen by everything else that reads it.
static PostState& Box() {
    return *PostState::Singleton();
}

void UILobbyPostPopup::Loaded() {
    Box().Refresh.Listen(this, &UILobbyPostPopup::Refresh);
    postboxView = FindPart(object, "Board/Postbox");
    postTable = FindPart(postboxView, "View");
    postView = FindPart(object, "Board/Post");
    titleLabel = FindPart<engine::Label>(postView, "Title");
    msgLabel = FindPart<engine::Label>(postView, "Message");
    acceptLabel = FindPart<engine::Label>(postView, "Accept/Label");
    for (size_t i = 0; i < gifts.size(); ++i) {
        engine::Object* view = FindPart(postView, "Item" + ToText(i));
        gifts[i] = {view, FindPart<engine::Label>(view, "Label"), FindPart<UILobbyItemSlot>(view, "Slot")};
    }
}

// The second tab also counts as new while adverts are left to watch, even with no unread mail.
bool UILobbyPostPopup::HasNew(int tab) {
    if (tab == 0) return Box().noticeCount >= 1;
    return Box().postCount >= 1 || MyInfo::Singleton()->adPost < Prices::AdvertMails;
}
bool UILobbyPostPopup::checkNewPost() {
    return HasNew(0) || HasNew(1);
}

void UILobbyPostPopup::Open() {
    // Drops remembered ids that are not in tmpIds, so the stored list does not grow forever.
    // Without tmpIds nothing is forgotten.
    if (Box().tmpIds) ReadPosts::Keep(*Box().tmpIds);
    const bool wasOpen = IsOpen();
    UILobbyPopup::Open();
    // Changes the tab only on a fresh opening, when the current one has nothing new and the other
    // has. 1 - tabNum swaps 0 and 1. wasOpen is taken before the base class opens the popup.
    if (!wasOpen && !HasNew(tabNum) && HasNew(1 - tabNum)) ShowTab(1 - tabNum);
}

void UILobbyPostPopup::OnClickClose() {
    // Goes back to the list first, so that the next opening does not start on an old mail.
    ShowList(true);
    UILobbyPopup::OnClickClose();
}

void UILobbyPostPopup::ShowList(bool on) {
    ShowPart(postboxView, on);
    ShowPart(postView, !on);
}

void UILobbyPostPopup::OnChangeTab() {
    // With no active toggle the tab stays as it was; a name other than "Tab1" means 0.
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(6)) tabNum = chosen->object->name == "Tab1" ? 1 : 0;
    ShowList(true);
    Refresh();
}

// Only sets the toggle. tabNum is not touched here; OnChangeTab reads it from the active toggle.
void UILobbyPostPopup::ShowTab(int tab) {
    if (auto* chosen = FindPart<engine::Toggle>(this, "Board/Tab" + ToText(tab))) chosen->Set(true);
}

// Finds the row by the name Redraw gave it, so both must format the id alike. The rows hidden
// here, the advert's included, come back as their tab demands with the next Redraw.
engine::Object* UILobbyPostPopup::ShowFirst(const PostData& post) {
    if (!postTable || tabNum != post.tabType) return nullptr;
    const std::string name = ToText(post.id, "00");
    engine::Object* row = postTable->Find(name);
    if (!row || !row->Visible()) return nullptr;
    for (int above = 0; above < row->Place(); ++above)
        postTable->Child(above)->SetVisible(false);
    postTable->Get<engine::List>()->AskLayOut();
    return row;
}

// The list -----------------------------------------------------------------------------------------------------------

void UILobbyPostPopup::Redraw() {
    DrawCount(0, Box().noticeCount);
    DrawCount(1, Box().postCount);
    engine::Object* advert = postTable ? postTable->Child(0) : nullptr;
    if (!advert) return;
    const int watched = MyInfo::Singleton()->adPost;
    // Starts at 1 if the advert's row is visible and then counts the visible mails; 0 at the end
    // brings up "Empty".
    int shown = tabNum == 1 && watched < Prices::AdvertMails;
    advert->SetVisible(shown > 0);
    SetText(FindPart<engine::Label>(advert, "Title"), engine::Format(ZKLocalization::getString("PostAD"), watched));
    // Child 0 is the advert, so mails begin at 1. Existing rows are reused in list order and new
    // ones made only when they run out.
    int next = 1;
    for (const auto& post : Box().PostList) {
        engine::Object* row = postTable->Child(next++);
        if (!row) row = engine::Instantiate("Lobby/Slot_Post", postTable);
        if (!row) return;
        row->name = ToText(post->id, "00");
        auto* slot = row->Get<UILobbyPostSlot>();
        slot->Init(post);
        slot->SetCallback([this](const auto& chosen) { OnClickPost(chosen); });
        row->SetVisible(post->tabType == tabNum);
        shown += post->tabType == tabNum;
    }
    // Hides rows left from a longer list: with three mails and six children, next is 4, and
    // children 4 and 5 disappear.
    for (; next < postTable->ChildCount(); ++next)
        postTable->Child(next)->SetVisible(false);
    ShowPart(FindPart(postboxView, "Empty"), shown == 0);
    postTable->Get<engine::List>()->AskLayOut();
    postTable->Get<engine::ScrollList>()->ToStart();
}

void UILobbyPostPopup::DrawCount(int tab, int count) const {
    engine::Object* mark = FindPart(object, "Board/Tab" + ToText(tab) + "/Count");
    ShowPart(mark, count > 0);
    SetText(FindPart<engine::Label>(mark, "Label"), ToText(count));
}

// A mail -------------------------------------------------------------------------------------------------------------

void UILobbyPostPopup::OnClickPost(const std::shared_ptr<PostData>& post) {
    openPost = post;
    ShowList(false);
    SetText(titleLabel, post->title);
    SetText(msgLabel, post->text);
    // The first item decides whether a mail has a gift; OnClickAccept and the row in the list go
    // by the same rule.
    SetText(acceptLabel, ZKLocalization::getString(post->items.front() ? "post_take" : "OK"));
    for (size_t i = 0; i < gifts.size(); ++i) {
        // The mail must have an entry for each of the five views; a null entry hides its view.
        const auto& item = post->items[i];
        ShowPart(gifts[i].itemView, item != nullptr);
        if (!item) continue;
        SetText(gifts[i].itemLabel, item->name());
        if (gifts[i].itemSlot) gifts[i].itemSlot->InitWithItemInfo(item);
    }
    // Leaves before the counts, so that opening a mail again does not lower them twice.
    if (ReadPosts::Has(post->id)) return;
    ReadPosts::Add(post->id);
    int& unread = post->tabType == PostData::Mail ? Box().postCount : Box().noticeCount;
    unread = std::max(unread - 1, 0);
    Refresh();
}

void UILobbyPostPopup::OnClickAccept() {
    // Empties openPost at once, so a second press finds nothing to send. A mail without a gift
    // just returns to the list and no request is made.
    const auto post = std::exchange(openPost, nullptr);
    ShowList(true);
    if (post && post->items.front()) LobbyManager::Run(Accept(post));
}

static void RefreshAll() {
    Box().Refresh();
    ChampPopupState::Singleton()->Refresh();
    RefreshCollection();
}

engine::Task UILobbyPostPopup::Accept(std::shared_ptr<PostData> post) {
    const auto taken = Web().PostboxAccept(post->id);
    const int result = co_await Locked(taken);
    // Runs whatever the result was, before a failure ends the coroutine.
    RefreshAll();
    if (result != WebServerRequest::Success) co_return;
    // Compares the tab as well as the id, so an entry of the other tab with an equal id stays.
    const auto isTaken = [&post](const auto& each) { return each->id == post->id && each->tabType == post->tabType; };
    std::erase_if(Box().PostList, isTaken);  // which may have been read anew meanwhile
    const std::function<void()> seen = [] {
        if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->AcceptMailResult();
    };
    LobbyManager& lobby = *LobbyManager::Singleton();
    // A summon shows what the server's reply contains, since the result is not in the mail itself.
    // An empty reply falls through to the ordinary reward popup with the mail's own items.
    if (post->IsSummonPost() && !taken->items.empty()) co_return lobby.ShowSummonEffect(taken->items.front(), seen);
    const std::vector<std::shared_ptr<ItemInfo>> items(post->items.begin(), post->items.end());
    lobby.ShowRewardPopup(items, seen);
}

void UILobbyPostPopup::OnClickAD() {
    if (MyInfo::Singleton()->adPost < Prices::AdvertMails) LobbyManager::Run(WatchAdvert());
}

engine::Task UILobbyPostPopup::WatchAdvert() {
    // The server is asked only after the advert was earned; breaking it off ends here without a
    // request.
    const bool isEarned = co_await AdmobManager::Singleton()->Watch("Post");
    if (!isEarned) co_return;
    const int result = co_await Locked(Web().PostAD());
    RefreshAll();
    if (result != WebServerRequest::Success) co_return;
    const auto rubies = std::make_shared<ItemInfo>();
    // The reward shown is built here from the price table, not from the reply: an AdvertMail of 5
    // would give "R:0:5".
    rubies->update("R:0:" + ToText(Prices::AdvertMail));
    LobbyManager::Singleton()->ShowRewardPopup(rubies, nullptr);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyPostPopup() {
    using Popup = UILobbyPostPopup;
    engine::Describe<Popup>("UILobbyPostPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickAccept, &Popup::OnClickAD, &Popup::OnChangeTab>();
}
