#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/interface/Widgets.h"

class UILobbyItemSlot;
struct PostData;

/// A mail in its list.
class UILobbyPostSlot : public engine::Component {
public:
    using CallbackOnClick = std::function<void(const std::shared_ptr<PostData>&)>;

    void Init(std::shared_ptr<PostData> next);
    void SetCallback(CallbackOnClick next) { callbackOnClick = std::move(next); }
    void OnClick();

    // From the layout.
    engine::Ref<engine::Label> nameLabel, titleLabel, dateLabel;
    engine::Ref<engine::Object> isNew;
    engine::Ref<UILobbyItemSlot> itemSlot;

private:
    std::shared_ptr<PostData> post;
    CallbackOnClick callbackOnClick;
};

/// The mails that were opened on this device.
struct ReadPosts {
    static bool Has(int id);
    static void Add(int id);
    static void Keep(const std::string& ids);  // forgets all but ",12,15"
};

void RegisterUILobbyPostSlot();
