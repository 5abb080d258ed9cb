#include "lobby/social/UILobbyPostPopup.h"

#include <algorithm>

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/PostData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/social/UILobbyPostSlot.h"
#include "lobby/states/EventStates.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;

static PostState& Box() {
    return *PostState::Singleton();
}

void UILobbyPostPopup::Loaded() {
    LobbyManager::Join(&LobbyManager::postPopup, this);
    Box().Refresh.Listen(this, &UILobbyPostPopup::Refresh);
    Box().PostRewardAccept.Listen(this, &UILobbyPostPopup::PostRewardAccept);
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

bool UILobbyPostPopup::checkNewPost() {
    return Box().noticeCount >= 1 || Box().postCount >= 1 || MyInfo::Singleton()->adPost < AdvertsADay;
}

void UILobbyPostPopup::Open() {
    if (Box().tmpIds) ReadPosts::Keep(*Box().tmpIds);
    UILobbyPopup::Open();
}

void UILobbyPostPopup::OnClickClose() {
    ShowList(true);
    UILobbyPopup::OnClickClose();
}

void UILobbyPostPopup::ShowList(bool on) {
    ShowPart(postboxView, on);
    ShowPart(postView, !on);
}

void UILobbyPostPopup::OnChangeTab() {
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(6)) tabNum = chosen->object->name == "Tab1" ? 1 : 0;
    ShowList(true);
    Refresh();
}

void UILobbyPostPopup::ShowTab(int tab) {
    if (auto* chosen = FindPart<engine::Toggle>(this, "Board/Tab" + ToText(tab))) chosen->Set(true);
}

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

void UILobbyPostPopup::PostRewardAccept() {
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->AcceptMailResult();
}

// The list -----------------------------------------------------------------------------------------------------------

void UILobbyPostPopup::Redraw() {
    DrawCount(0, Box().noticeCount);
    DrawCount(1, Box().postCount);
    engine::Object* advert = postTable ? postTable->Child(0) : nullptr;
    if (!advert) return;
    const int watched = MyInfo::Singleton()->adPost;
    int shown = tabNum == 1 && watched < AdvertsADay;
    advert->SetVisible(shown > 0);
    SetText(FindPart<engine::Label>(advert, "Title"), engine::Format(ZKLocalization::getString("PostAD"), watched));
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
    Box().CurrentPost = post;
    ShowList(false);
    SetText(titleLabel, post->title);
    SetText(msgLabel, post->text);
    SetText(acceptLabel, ZKLocalization::getString(post->items.front() ? "post_take" : "OK"));
    for (size_t i = 0; i < gifts.size(); ++i) {
        const auto& item = post->items[i];
        ShowPart(gifts[i].itemView, item != nullptr);
        if (!item) continue;
        SetText(gifts[i].itemLabel, item->name());
        if (gifts[i].itemSlot) gifts[i].itemSlot->InitWithItemInfo(item);
    }
    if (ReadPosts::Has(post->id)) return;
    ReadPosts::Add(post->id);
    int& unread = post->tabType == PostData::Mail ? Box().postCount : Box().noticeCount;
    unread = std::max(unread - 1, 0);
    Refresh();
}

void UILobbyPostPopup::OnClickAccept() {
    const auto post = Box().CurrentPost;
    ShowList(true);
    if (!post || !post->items.front()) return;
    MessageBox::Lock();
    NetworkManager::Singleton()->webServer->PostboxAccept(post->id);
}

void UILobbyPostPopup::OnClickAD() {
    if (MyInfo::Singleton()->adPost >= AdvertsADay) return;
    MessageBox::Lock();
    AdmobManager::Singleton()->ShowReward("Post", [](bool isEarned) {
        if (!isEarned) {
            MessageBox::Unlock();
            return UILobbyInfoMsg::Popup("post_noadvert", 0);
        }
        MessageBox::Lock();
        NetworkManager::Singleton()->webServer->PostAD();
    });
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyPostPopup() {
    using Popup = UILobbyPostPopup;
    engine::Describe<Popup>("UILobbyPostPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickAccept, &Popup::OnClickAD, &Popup::OnChangeTab>();
}
