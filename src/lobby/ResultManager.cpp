/*
 * Fills the result screen once, on its first frame, from the result that GameInfo keeps of the
 * last match. InitGame chooses the pictures for the outcome, has InitUserInfo show the player's
 * own gains, and calls ShowUser for each slot with a champion. It then centres both teams and may
 * open the level-up popup. Widgets come from the layout and are tested before use, so a layout can
 * leave some out. Afterwards only the back key and the home button matter, and both end in the
 * lobby.
 */
#include "lobby/ResultManager.h"

#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/ReviewManager.h"
#include "data/GameInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/Gains.h"
#include "lobby/UILevelUpPopup.h"
#include "match/ZKGameManager.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::ToText;
using Mode = GameInfo::Mode;

void ResultManager::Loaded() {
    // Added on loading because FirstFrame already plays music through it.
    object->Add<ZKSoundContainer>();
}

void ResultManager::FirstFrame() {
    ZKSoundContainer::PlayBGM("BGM_Main");
    InitGame();
}

void ResultManager::Frame() {
    if (engine::Input::Down(engine::Key::Escape)) OnClickBack();
}

void ResultManager::OnClickHome() {
    ZKGameManager::Singleton()->ReturnToLobby(true);
}

void ResultManager::OnClickBack() {
    // A locked or open message box takes the key first, then the level-up popup; only an unused
    // key goes home.
    if (MessageBox::IsLock() || MessageBox::OnClickBack()) return;
    if (!UILevelUpPopup::OnClickBack()) OnClickHome();
}

// The screen ---------------------------------------------------------------------------------------------------------

/// "05:09", "1:05:09".
static std::string TimeText(int seconds) {
    // Hours appear only from 3600 seconds on. For 3909 seconds this gives "1:", then 65 minutes
    // modulo 60 is 05 and the rest 09; for 309 seconds it is just 05:09.
    const std::string hours = seconds >= 3600 ? ToText(seconds / 3600) + ":" : "";
    return engine::Format("{0}{1:00}:{2:00}", hours, seconds / 60 % 60, seconds % 60);
}

static void CountForReview() {
    const GameInfo& game = *GameInfo::Singleton();
    // Relies on the outcomes being ordered: everything below Draw is a defeat and isn't counted.
    if (game.result.victory < GameInfo::Result::Draw) return;
    if (game.mode == Mode::NormalMatch) ReviewManager::Singletone()->CheckReview(ReviewManager::Practice);
    if (game.mode == Mode::RankMatch) ReviewManager::Singletone()->CheckReview(ReviewManager::PVP);
}

void ResultManager::InitGame() {
    constexpr size_t half = 3;
    constexpr float step = 80;  // half a slot's room
    const GameInfo::Result& result = GameInfo::Singleton()->result;
    // Only a win or better gets the winning pictures, so a draw is shown with the other set.
    const bool isWon = result.victory >= GameInfo::Result::Win;
    if (plate) plate->sprite = isWon ? "result_win" : "result_lose";
    if (titleSprite) {
        titleSprite->sprite = (isWon ? "Ui_icon_victory" : "Ui_icon_defeat") + ZKLocalization::LocaleString();
        titleSprite->TakeNaturalSize();
    }
    // The player's own data first, then the scores; neither depends on the slots below.
    InitUserInfo();
    const std::string* scores[] = {&result.blueTeamScore, &result.redTeamScore};
    for (size_t side = 0; side < std::min(teamScore.size(), std::size(scores)); ++side)
        SetText(teamScore[side], *scores[side]);

    int count[2] = {};
    for (size_t slot = 0; slot < result.champId.size(); ++slot) {
        // A champion code of 0 marks an empty slot. It is neither shown nor counted, so the team
        // is centred by its real players.
        if (result.champId[slot] == 0) continue;
        ShowUser(slot);
        // Slots 0 to 2 fall to index 0 and 3 to 5 to index 1, so the result must not hold more
        // than six slots.
        ++count[slot / half];
    }
    // Each player after the first moves the panel left by half a slot: two give -80, three -160. A
    // panel with one player or none keeps its place from the layout.
    for (const auto& [panel, players] : {std::pair(BluePanel, count[0]), std::pair(RedPanel, count[1])})
        if (panel && players > 1) panel->SetLocalPosition({step - step * static_cast<float>(players), 0, 0});

    if (result.isLevelup) UILevelUpPopup::Open();
    CountForReview();
}

void ResultManager::InitUserInfo() {
    if (myIcon) myIcon->sprite = ToText(MyInfo::Singleton()->user->icon);
    SetText(myName, PlayerTitle());
    ShowExperience(curExp, nextExp, expPlus);
    if (extraExp) extraExp->Set(0);
    ShowCoins(coinLabel, coinPlus);
    SetText(timeLabel, TimeText(GameInfo::Singleton()->result.gameTime));
}

void ResultManager::ShowUser(size_t slot) {
    constexpr float width = 0.16f, height = 0.69f;  // of the illustration
    const GameInfo::Result& result = GameInfo::Singleton()->result;
    const uint32_t champion = result.champId[slot];
    // Each list is checked for itself, because the layout may give fewer labels of one kind than
    // there are slots.
    const auto set = [slot](const auto& labels, const std::string& text) {
        if (slot < labels.size()) SetText(labels[slot], text);
    };
    if (slot < champPortrait.size() && champPortrait[slot]) {
        engine::Picture& portrait = *champPortrait[slot];
        engine::Object* card = portrait.object->Parent();
        card->SetVisible(true);
        // Marks the player's own card; the other cards have the mark turned off.
        ShowPart(FindPart(card, "Own"), static_cast<int>(slot) == result.myChampSlot);
        portrait.texture = ZKHeroDataDefine::HeroIllust(champion, result.skin[slot]);
        // The skin says where the cut-out of the illustration begins, while its size is the same
        // for all. Without skin data the layout's cut-out stays.
        if (const auto skin = ChampSkinManager::Singleton()->GetSkinData(champion, result.skin[slot]))
            portrait.part = {skin->illustPos2.x, skin->illustPos2.y, width, height};
    }
    // Icon numbers start at 1; anything lower gets the picture for a computer player.
    if (slot < userIcon.size() && userIcon[slot])
        userIcon[slot]->sprite = result.userIcon[slot] < 1 ? "AI" : ToText(result.userIcon[slot]);
    set(champName, ZKHeroDataDefine::HeroName(champion));
    set(userName, result.userName[slot]);
    set(userScore, result.userScore[slot]);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterResultManager() {
    using Screen = ResultManager;
    // The layout fills these fields and calls OnClickHome by name, so renaming a member here must
    // be matched there.
    engine::Describe<Screen>("ResultManager")
        .Fields<&Screen::plate, &Screen::titleSprite, &Screen::myIcon, &Screen::myName, &Screen::expPlus,
                &Screen::coinPlus, &Screen::coinLabel, &Screen::timeLabel, &Screen::curExp, &Screen::nextExp,
                &Screen::extraExp, &Screen::teamScore, &Screen::champName, &Screen::userName, &Screen::userScore,
                &Screen::champPortrait, &Screen::userIcon, &Screen::BluePanel, &Screen::RedPanel>()
        .Operations<&Screen::OnClickHome>();
}
