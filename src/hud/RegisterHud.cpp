#include "hud/RegisterHud.h"

#include "engine/Values.h"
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
        .Field<&ZKClickLandAndMove::pointerObject>("pointerObject")
        .Field<&ZKClickLandAndMove::targetSelectedMark>("targetSelectedMark");

    Describe<ZKSkillUIManager>("ZKSkillUIManager").Field<&ZKSkillUIManager::templates>("templates");
    Describe<ZKAreaSkillTouch>("ZKAreaSkillTouch")
        .Field<&ZKAreaSkillTouch::area>("area")
        .Field<&ZKAreaSkillTouch::range>("range");
    Describe<ZKSingleTargetSkillTouch>("ZKSingleTargetSkillTouch").Field<&ZKSingleTargetSkillTouch::range>("range");
    Describe<ZKDirectionSkillTouch>("ZKDirectionSkillTouch").Field<&ZKDirectionSkillTouch::shape>("shape");
    Describe<ZKFanShapedSkillTouch>("ZKFanShapedSkillTouch").Base<ZKDirectionSkillTouch>();
    Describe<ZKQuadrangleSkillTouch>("ZKQuadrangleSkillTouch").Base<ZKDirectionSkillTouch>();
    Describe<ZKFlareCurtainTouch>("ZKFlareCurtainTouch")
        .Field<&ZKFlareCurtainTouch::arrow>("arrow")
        .Field<&ZKFlareCurtainTouch::range>("range")
        .Field<&ZKFlareCurtainTouch::lengthBar>("lengthBar");
}

/// What players press: skills, commands, portraits, pad.
static void DescribeButtons() {
    Describe<UIJoystick>("UIJoystick")
        .Field<&UIJoystick::joystickSprite>("joystickSprite")
        .Field<&UIJoystick::baseSprite>("baseSprite");
    Describe<UIButtonAttack>("UIButtonAttack")
        .Field<&UIButtonAttack::type>("type")
        .Operation<&UIButtonAttack::OnClick>("OnClick");
    Describe<UIButtonAuto>("UIButtonAuto")
        .Field<&UIButtonAuto::isAuto>("isAuto")
        .Operation<&UIButtonAuto::OnClick>("OnClick");
    Describe<UIButtonFeature>("UIButtonFeature").Operation<&UIButtonFeature::OnClick>("OnClick");
    Describe<ZKUIButton_TownPortal>("ZKUIButton_TownPortal").Operation<&ZKUIButton_TownPortal::OnClick>("OnClick");
    Describe<UIButtonPing>("UIButtonPing")
        .Field<&UIButtonPing::type>("type")
        .Operation<&UIButtonPing::OnClick>("OnClick");
    Describe<UIButton_Player>("UIButton_Player")
        .Field<&UIButton_Player::slot>("slot")
        .Field<&UIButton_Player::portrait>("portrait")
        .Field<&UIButton_Player::blow>("blow")
        .Field<&UIButton_Player::arrow>("arrow")
        .Field<&UIButton_Player::timer>("timer")
        .Field<&UIButton_Player::level>("level")
        .Field<&UIButton_Player::hp>("hp")
        .Field<&UIButton_Player::exp>("exp")
        .Field<&UIButton_Player::ping>("ping")
        .Operation<&UIButton_Player::OnClick>("OnClick");
    Describe<UIButtonSkill>("UIButtonSkill")
        .Field<&UIButtonSkill::slot>("slot")
        .Operation<&UIButtonSkill::OnUpgrade>("OnUpgrade");
    Describe<UIButtonPassive>("UIButtonPassive")
        .Field<&UIButtonPassive::InfoView>("InfoView")
        .Operation<&UIButtonPassive::OnClick>("OnClick");
}

/// The battle screen with its map, score, bars and banners.
static void DescribeScreen() {
    Describe<UIPanelButton>("UIPanelButton")
        .Field<&UIPanelButton::panel>("panel")
        .Operation<&UIPanelButton::OnClick>("OnClick");
    Describe<ZKUILabel_PlayMessage>("ZKUILabel_PlayMessage")
        .Field<&ZKUILabel_PlayMessage::objGuideLine>("objGuideLine")
        .Field<&ZKUILabel_PlayMessage::objMessageText>("objMessageText")
        .Field<&ZKUILabel_PlayMessage::objLeftFrame>("objLeftFrame")
        .Field<&ZKUILabel_PlayMessage::objRightFrame>("objRightFrame");
}

/// Boxes over the match: upgrades, votes, options.
static void DescribeBoxes() {
    Describe<UIFeaturePopup>("UIFeaturePopup")
        .Operation<&UIFeaturePopup::OnClickList1>("OnClickList1")
        .Operation<&UIFeaturePopup::OnClickList2>("OnClickList2")
        .Operation<&UIFeaturePopup::OnClickList3>("OnClickList3")
        .Operation<&UIFeaturePopup::OnClickList4>("OnClickList4")
        .Operation<&UIFeaturePopup::OnClickList5>("OnClickList5")
        .Operation<&UIFeaturePopup::OnClickReset>("OnClickReset")
        .Operation<&UIFeaturePopup::OnClickClose>("OnClickClose");
    Describe<UIVotePopup>("UIVotePopup")
        .Field<&UIVotePopup::timerLabel>("timerLabel")
        .Field<&UIVotePopup::miniVoteTimer>("miniVoteTimer")
        .Field<&UIVotePopup::voteSpr>("voteSpr")
        .Field<&UIVotePopup::miniVoteSpr>("miniVoteSpr")
        .Field<&UIVotePopup::miniVoteObject>("miniVoteObject")
        .Field<&UIVotePopup::voteFrameSprite>("voteFrameSprite")
        .Operation<&UIVotePopup::OnClickYes>("OnClickYes")
        .Operation<&UIVotePopup::OnClickNo>("OnClickNo")
        .Operation<&UIVotePopup::OnClickMini>("OnClickMini");
    Describe<UIOptionPopup>("UIOptionPopup")
        .Field<&UIOptionPopup::music>("music")
        .Field<&UIOptionPopup::effect>("effect")
        .Field<&UIOptionPopup::vpad>("vpad")
        .Field<&UIOptionPopup::surrender>("surrender")
        .Field<&UIOptionPopup::timer>("timer")
        .Field<&UIOptionPopup::console>("console")
        .Operation<&UIOptionPopup::OnClick>("OnClick")
        .Operation<&UIOptionPopup::OnClickClose>("OnClickClose")
        .Operation<&UIOptionPopup::OnClickEffect>("OnClickEffect")
        .Operation<&UIOptionPopup::OnClickMusic>("OnClickMusic")
        .Operation<&UIOptionPopup::OnChangeValue>("OnChangeValue")
        .Operation<&UIOptionPopup::OnClickSurrender>("OnClickSurrender");
}

/// What stands above units.
static void DescribeBars() {
    Describe<ZKWorldUI_StatusBar>("ZKWorldUI_StatusBar")
        .Field<&ZKWorldUI_StatusBar::slider_Life>("slider_Life")
        .Field<&ZKWorldUI_StatusBar::slider_Magic>("slider_Magic")
        .Field<&ZKWorldUI_StatusBar::slider_Experience>("slider_Experience")
        .Field<&ZKWorldUI_StatusBar::levelLabel>("levelLabel");
    Describe<Graduation>("Graduation")
        .Field<&Graduation::lifeBar>("lifeBar")
        .Field<&Graduation::grid>("grid")
        .Field<&Graduation::gradations>("gradations");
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
