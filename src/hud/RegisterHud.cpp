/*
 * Registers the components of the battle screen and its controls with the engine by name. Some are
 * described right here with their type and a text; for the others it calls the register function
 * that belongs to the class. It runs straight through, without conditions or a result, and does
 * not remember that it has run, so calling it just once is up to the caller.
 */
#include "hud/RegisterHud.h"

#include "engine/scene/Values.h"
#include "hud/battle/Aggr.h"
#include "hud/battle/ChampionBars.h"
#include "hud/battle/ChampionRings.h"
#include "hud/battle/Graduation.h"
#include "hud/battle/HitNumbers.h"
#include "hud/battle/UIButtonAttack.h"
#include "hud/battle/UIButtonAuto.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIButtonPassive.h"
#include "hud/battle/UIButtonPing.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/UIConnectionNotice.h"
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

void RegisterHud() {
    // Type and text are given separately and the compiler does not compare them. Renaming the
    // class leaves the text as it was, and a misspelt text still builds.
    engine::Describe<ZKCameraManager>("ZKCameraManager");
    engine::Describe<ZKCameraShaker>("ZKCameraShaker");
    engine::Describe<ZKTouchMaster>("ZKTouchMaster");
    // A class with a register function of its own needs both its header above and a call in this
    // list; including the header alone registers nothing.
    RegisterZKClickLandAndMove();
    RegisterZKSkillUIManager();
    RegisterZKAreaSkillTouch();
    RegisterZKSingleTargetSkillTouch();
    RegisterZKDirectionSkillTouch();
    RegisterZKFlareCurtainTouch();
    RegisterUIJoystick();
    RegisterChampionBars();
    RegisterChampionRings();
    RegisterHitNumbers();
    RegisterUIButtonAttack();
    RegisterUIButtonAuto();
    RegisterUIButtonFeature();
    RegisterZKUIButton_TownPortal();
    RegisterUIButtonPing();
    RegisterUIButton_Player();
    RegisterUIButtonSkill();
    RegisterUIButtonPassive();
    RegisterUIConnectionNotice();
    RegisterUIPanelButton();
    RegisterZKUILabel_PlayMessage();
    RegisterUIFeaturePopup();
    RegisterUIVotePopup();
    RegisterUIOptionPopup();
    RegisterZKWorldUI_StatusBar();
    RegisterGraduation();
    // `Aggr` is defined whole in its header and has no register function, so it is described here,
    // by name alone and without mentioning its fields.
    engine::Describe<Aggr>("Aggr");
    engine::Describe<ZKWorldToScreenSync>("ZKWorldToScreenSync");
}
