#pragma once

#include <deque>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "engine/interface/Widgets.h"

class ZKUnitEntity;

/// The banner that announces kills, waves and fallen towers, one after another: a line, a picture of the words in the
/// player's language, up to two icons beside it, and a voice.
class ZKUILabel_PlayMessage : public engine::Component {
public:
    enum class Type {
        Start,
        SpawnMinion,
        SpawnSuperMinion,
        AwakeEntking,
        TowerDestroyed,
        ChampionKill,
        Thwarted,
        Custom
    };

    static constexpr const char* GUIDE_LINE_BLUE = "txt line_blue";
    static constexpr const char* GUIDE_LINE_RED = "txt line_red";
    static constexpr const char* GUIDE_LINE_PURPLE = "txt line_purple";
    static constexpr const char* TOWER_BLUE = "tower_blue";
    static constexpr const char* TOWER_RED = "tower_red";

    /// One banner. Parts without a name stay hidden.
    struct PlayMessageQueue {
        Type typeCode = Type::Custom;
        GameTerms::Team team = GameTerms::Neutral;   // that earned it
        std::string guideLineName, messageTextName;  // sprites
        std::string leftFrameName, rightFrameName;   // icons: a champion's, or a sprite of a tower
        std::string soundName;
        float displayTime = 1.5f;  // seconds
    };

    void Frame() override;

    /// Units by kind: the tower's killer, or a champion's killer and the victim; else none.
    void PlayMessage(Type type, const std::vector<ZKUnitEntity*>& units = {});
    static void Announce(Type type, const std::vector<ZKUnitEntity*>& units = {});  // in the match that is on screen

    void PlayMessageText(int, float, const std::string&, const std::vector<std::string>&) {}
    void SetTextOnScreen(const std::string&, float = 0) {}
    void SetNoticeScreen(const std::string&) {}

    // From the layout. Of the frames the first object carries the frame, the second the icon.
    engine::Ref<engine::Object> objGuideLine, objMessageText;
    std::vector<engine::Ref<engine::Object>> objLeftFrame, objRightFrame;

    engine::Ref<engine::Sprite> sprGuideLine, sprMessageText, sprLeftFrame, sprRightFrame;
    engine::Ref<engine::Picture> texLeftFrame, texRightFrame;
    std::deque<PlayMessageQueue> reservedPlayMessage;
    float remainDisplayTime = 0;  // seconds
    bool isShowMessage = false;
    bool Initialized = false;

private:
    void Initialize();
    void Show(const PlayMessageQueue& message);
    void ShowFrame(engine::Sprite* frame, engine::Picture* icon, const std::string& name, GameTerms::Team side,
                   int way) const;  // -1 to the left, 1 to the right
    void SetColor(engine::Color color);
    void HideAll();
};

void RegisterZKUILabel_PlayMessage();
