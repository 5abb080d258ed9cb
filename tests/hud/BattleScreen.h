#pragma once

#include "RegisterRooms.h"
#include "combat/FightWorld.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Template.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/Screen.h"

/// Counts what a button does with it.
struct ButtonProbeSkill : ZKSkillScriptBase {
    void OnCreate() override { useType = SkillUseType::AreaSelecting; }
    void InfoCollectingStage() override {
        isSkillUIOnCollectingStage = !isDirect && useType != SkillUseType::Self;
        ++(isSkillUIOnCollectingStage ? aims : casts);
    }
    void CancelInfoCollect() override { isSkillUIOnCollectingStage = false; }
    int aims = 0, casts = 0;
};

/// A match with the local player's champion, and a screen for parts of the battle interface.
struct BattleScreen {
    explicit BattleScreen(std::unique_ptr<ZKGameMissionBase> mission = nullptr)
        : match(std::move(mission)), hero(MakeHero()), scene(ZKScene_GamePlay::Singleton()) {
        RegisterRooms();
        scene->uiEvent = std::make_unique<ZKUIEvent_GamePlay>(*scene);
        engine::Object* eye = engine::Object::Make("Camera", screen.root->object);
        eye->SetTag("UICamera");
        eye->Add<engine::Camera>()->ortho = 1;
        skills = engine::Object::Make("AnimationModel", hero->object)->Add<ZKComponent_Skill>();
    }

    /// The champion's skill of that slot, learned.
    ButtonProbeSkill* Skill(int slot) {
        auto* skill = engine::Object::Make("Skill", hero->object)->Add<ButtonProbeSkill>();
        skill->currentSkillLevel = 1;
        skill->parent = skills;
        skill->slot = slot;
        skills->specialAttack[static_cast<size_t>(slot - 1)] = skill;
        return skill;
    }

    /// Makes a part from its template and shows it in the middle of the screen.
    template <class T>
    T* Open(const std::string& name) {
        engine::Object* part = engine::Instantiate("Base/UI/Prefabs/Battle/" + name, screen.root->object);
        part->SetVisible(true);
        screen.Frame();
        return part->Get<T>();
    }

    FightWorld match;
    Screen screen{match.app};
    ZKUnitEntity* hero;
    ZKScene_GamePlay* scene;
    ZKComponent_Skill* skills;

private:
    ZKUnitEntity* MakeHero() {
        match.heroes->status.SetMoveSpeed(0, 3);
        return match.Player();
    }
};
