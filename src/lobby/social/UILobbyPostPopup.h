#pragma once

#include <array>
#include <memory>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class UILobbyItemSlot;
struct PostData;

/// The player's mail: news, and gifts to be taken.
class UILobbyPostPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Open() override;
    void OnClickClose() override;

    static bool checkNewPost();  // something waits

    void OnClickPost(const std::shared_ptr<PostData>& post);
    void OnClickAccept();
    void OnClickAD();
    void OnChangeTab();
    void ShowTab(int tab);
    engine::Object* ShowFirst(const PostData& post);  // its row, with nothing above it; null until it is there

private:
    struct Gift {
        engine::Ref<engine::Object> itemView;
        engine::Ref<engine::Label> itemLabel;
        engine::Ref<UILobbyItemSlot> itemSlot;
    };

    void Redraw() override;
    static engine::Task Accept(std::shared_ptr<PostData> post);
    static engine::Task WatchAdvert();
    static bool HasNew(int tab);
    void DrawCount(int tab, int count) const;
    void ShowList(bool on);  // or the open mail

    engine::Ref<engine::Object> postTable;  // its first child is the advert's row
    engine::Ref<engine::Object> postboxView, postView;
    engine::Ref<engine::Label> titleLabel, msgLabel, acceptLabel;
    std::array<Gift, 5> gifts;
    std::shared_ptr<PostData> openPost;
    int tabNum = 0;
};

void RegisterUILobbyPostPopup();
