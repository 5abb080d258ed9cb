#include "hud/RegisterHud.h"

#include "engine/scene/Values.h"
#include "hud/battle/Aggr.h"
#include "hud/battle/Graduation.h"
#include "hud/battle/UIButtonAttack.h"
#include "hud/battle/UIButtonAuto.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIButtonPassive.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/UIPanelButton.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/battle/ZKUIButton_TownPortal.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/battle/ZKWorldToScreenSync.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKAreaSkillTouch.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKCameraShaker.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKDirectionSkillTouch.h"
#include "hud/input/ZKFlareCurtainTouch.h"
#include "hud/input/ZKSingleTargetSkillTouch.h"
#include "hud/input/ZKSkillUIManager.h"
#include "hud/input/ZKTouchMaster.h"

template <>
struct engine::EnumNames<UIButtonPing::TYPE> {
    static constexpr std::pair<std::string_view, UIButtonPing::TYPE> all[] = {
        {"Warning", UIButtonPing::Warning}, {"Help", UIButtonPing::Help}, {"Upo", UIButtonPing::Upo}};
};
template <>
struct engine::EnumNames<UIButtonAttack::Type> {
    static constexpr std::pair<std::string_view, UIButtonAttack::Type> all[] = {
        {"Attack", UIButtonAttack::Attack}, {"ChangeTarget", UIButtonAttack::ChangeTarget}};
};

using engine::Describe;

/// Touches on the battlefield, the camera and aiming.
static void DescribeTouches() {
    Describe<ZKCameraManager>("ZKCameraManager");
    Describe<ZKCameraShaker>("ZKCameraShaker");
    Describe<ZKTouchMaster>("ZKTouchMaster");
    Describe<ZKClickLandAndMove>("ZKClickLandAndMove")
        .Fields<&ZKClickLandAndMove::pointerObject, &ZKClickLandAndMove::targetSelectedMark>();

    Describe<ZKSkillUIManager>("ZKSkillUIManager").Fields<&ZKSkillUIManager::templates>();
    Describe<ZKAreaSkillTouch>("ZKAreaSkillTouch").Fields<&ZKAreaSkillTouch::area, &ZKAreaSkillTouch::range>();
    Describe<ZKSingleTargetSkillTouch>("ZKSingleTargetSkillTouch").Fields<&ZKSingleTargetSkillTouch::range>();
    Describe<ZKDirectionSkillTouch>("ZKDirectionSkillTouch").Fields<&ZKDirectionSkillTouch::shape>();
    Describe<ZKFanShapedSkillTouch>("ZKFanShapedSkillTouch").Base<ZKDirectionSkillTouch>();
    Describe<ZKQuadrangleSkillTouch>("ZKQuadrangleSkillTouch").Base<ZKDirectionSkillTouch>();
    Describe<ZKFlareCurtainTouch>("ZKFlareCurtainTouch")
        .Fields<&ZKFlareCurtainTouch::arrow, &ZKFlareCurtainTouch::range, &ZKFlareCurtainTouch::lengthBar>();
}

/// What players press: skills, commands, portraits, pad.
static void DescribeButtons() {
    Describe<UIJoystick>("UIJoystick").Fields<&UIJoystick::joystickSprite, &UIJoystick::baseSprite>();
    Describe<UIButtonAttack>("UIButtonAttack").Fields<&UIButtonAttack::type>().Operations<&UIButtonAttack::OnClick>();
    Describe<UIButtonAuto>("UIButtonAuto").Fields<&UIButtonAuto::isAuto>().Operations<&UIButtonAuto::OnClick>();
    Describe<UIButtonFeature>("UIButtonFeature").Operations<&UIButtonFeature::OnClick>();
    Describe<ZKUIButton_TownPortal>("ZKUIButton_TownPortal").Operations<&ZKUIButton_TownPortal::OnClick>();
    Describe<UIButtonPing>("UIButtonPing").Fields<&UIButtonPing::type>().Operations<&UIButtonPing::OnClick>();
    Describe<UIButton_Player>("UIButton_Player")
        .Fields<&UIButton_Player::slot, &UIButton_Player::portrait, &UIButton_Player::blow, &UIButton_Player::arrow,
                &UIButton_Player::timer, &UIButton_Player::level, &UIButton_Player::hp, &UIButton_Player::exp,
                &UIButton_Player::ping>()
        .Operations<&UIButton_Player::OnClick>();
    Describe<UIButtonSkill>("UIButtonSkill").Fields<&UIButtonSkill::slot>().Operations<&UIButtonSkill::OnUpgrade>();
    Describe<UIButtonPassive>("UIButtonPassive")
        .Fields<&UIButtonPassive::InfoView>()
        .Operations<&UIButtonPassive::OnClick>();
}

/// The battle screen with its map, score, bars and banners.
static void DescribeScreen() {
    Describe<UIPanelButton>("UIPanelButton").Fields<&UIPanelButton::panel>().Operations<&UIPanelButton::OnClick>();
    Describe<ZKUILabel_PlayMessage>("ZKUILabel_PlayMessage")
        .Fields<&ZKUILabel_PlayMessage::objGuideLine, &ZKUILabel_PlayMessage::objMessageText,
                &ZKUILabel_PlayMessage::objLeftFrame, &ZKUILabel_PlayMessage::objRightFrame>();
}

/// Boxes over the match: upgrades, votes, options.
static void DescribeBoxes() {
    Describe<UIFeaturePopup>("UIFeaturePopup")
        .Operations<&UIFeaturePopup::OnClickList1, &UIFeaturePopup::OnClickList2, &UIFeaturePopup::OnClickList3,
                    &UIFeaturePopup::OnClickList4, &UIFeaturePopup::OnClickList5, &UIFeaturePopup::OnClickReset,
                    &UIFeaturePopup::OnClickClose>();
    Describe<UIVotePopup>("UIVotePopup")
        .Fields<&UIVotePopup::timerLabel, &UIVotePopup::miniVoteTimer, &UIVotePopup::voteSpr, &UIVotePopup::miniVoteSpr,
                &UIVotePopup::miniVoteObject, &UIVotePopup::voteFrameSprite>()
        .Operations<&UIVotePopup::OnClickYes, &UIVotePopup::OnClickNo, &UIVotePopup::OnClickMini>();
    Describe<UIOptionPopup>("UIOptionPopup")
        .Fields<&UIOptionPopup::music, &UIOptionPopup::effect, &UIOptionPopup::vpad, &UIOptionPopup::surrender,
                &UIOptionPopup::timer, &UIOptionPopup::console>()
        .Operations<&UIOptionPopup::OnClick, &UIOptionPopup::OnClickClose, &UIOptionPopup::OnClickEffect,
                    &UIOptionPopup::OnClickMusic, &UIOptionPopup::OnChangeValue, &UIOptionPopup::OnClickSurrender>();
}

/// What stands above units.
static void DescribeBars() {
    Describe<ZKWorldUI_StatusBar>("ZKWorldUI_StatusBar")
        .Fields<&ZKWorldUI_StatusBar::slider_Life, &ZKWorldUI_StatusBar::slider_Magic,
                &ZKWorldUI_StatusBar::slider_Experience, &ZKWorldUI_StatusBar::levelLabel>();
    Describe<Graduation>("Graduation").Fields<&Graduation::lifeBar, &Graduation::grid, &Graduation::gradations>();
    Describe<Aggr>("Aggr");
    Describe<ZKWorldToScreenSync>("ZKWorldToScreenSync");
}

void RegisterHud() {
    DescribeTouches();
    DescribeButtons();
    DescribeScreen();
    DescribeBoxes();
    DescribeBars();
}
