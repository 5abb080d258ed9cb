/*
 * Sends a ping as an order of the own champion when the button is tapped. The subject is the
 * teammate in the portrait that holds the camera's focus, or the own champion when there is none.
 * The buttons share one time stamp, so a ping from one makes the others wait too.
 */
#include "hud/battle/UIButtonPing.h"

#include "data/GameTerms.h"
#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/input/PlayerOrder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"

static constexpr float pauseSeconds = 2;  // seconds between two pings

void UIButtonPing::FirstFrame() {
    const GameTerms* game = GameTerms::Current();
    // Upo is left out on the Bridge map, while Warning and Help stay there.
    const bool noSuperMinions = type == Upo && game->map == GameTerms::Bridge;
    // Compares by the order of Mode's values: Challenge and whatever is declared before it have no
    // ping buttons.
    if (game->mode <= GameTerms::Mode::Challenge || noSuperMinions) object->SetVisible(false);
}

void UIButtonPing::OnClick() {
    ZKUnitEntity* hero = BattleButton::OwnHero();
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const float now = engine::Clock::TickTime();
    // A refused tap doesn't renew the wait, as the time is stored after this test. After a ping at
    // 10.0, a tap at 11.5 is dropped and one at 12.0 goes through.
    if (!hero || !world || now - lastPing() < pauseSeconds) return;
    lastPing() = now;

    const std::vector<ZKUnitEntity*>& team = world->TeamInfo()->contHero;
    const int focus = UIButton_Player::GetFocus();
    // Signed on purpose: an empty team gives -1, so no focus passes the range test below. With
    // three champions last is 2, and a focus of -1 or 3 falls back to the own champion.
    const int last = static_cast<int>(team.size()) - 1;
    const ZKUnitEntity* subject = focus >= 0 && focus <= last ? team[static_cast<size_t>(focus)] : hero;
    PlayerOrder order(*hero, ZKTurnEventDefine::Ping, subject);
    order.slot = static_cast<uint8_t>(type);
    order.Give();
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<UIButtonPing::TYPE> {
    // A new TYPE needs a row here and a picture in UIButton_Player::Ping, which uses the value as
    // an index.
    static constexpr std::pair<std::string_view, UIButtonPing::TYPE> all[] = {
        {"Warning", UIButtonPing::Warning}, {"Help", UIButtonPing::Help}, {"Upo", UIButtonPing::Upo}};
};

void RegisterUIButtonPing() {
    engine::Describe<UIButtonPing>("UIButtonPing").Fields<&UIButtonPing::type>().Operations<&UIButtonPing::OnClick>();
}
