// How the units of a match are built and called to the field.

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKHeroAI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/RoomInfo.h"
#include "data/SkillInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKIDGenerator.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "match/Outside.h"
#include "match/ZKGameManager.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKFakeShadow.h"
#include "skills/ZKSkillNormalDefault.h"
#include "skills/ZKSkillRangeDefault.h"

using engine::Object;
using Define = ZKGameDataDefine;

// Compared with the champion's number in the user data, not with the unit code that ChampionCode
// makes of it. CreateChampion leaves the ZKFakeShadow component off this one.
static constexpr uint32_t ChampionWithoutShadow = 21;

namespace {

/// The data rows of a unit, and its number in the match. Without one of them it is not built.
struct Plan {
    // The number is drawn after both rows are found, so a failed lookup uses none up and `id`
    // stays INSTANCEID_INVALID.
    Plan(uint32_t code) : code(code) {
        const auto* tables = ResourceInfoManager::Singleton();
        feature = tables->infoTable_UnitFeature->Find(code);
        status = tables->infoTable_UnitStatus->Find(code);
        if (feature && status) id = ZKIDGenerator::Singleton()->GenerateID(status->typeInfo);
    }

    // The rows are tested first because IdFitsKind reads `status` without a check. The warning is
    // logged here, so callers just return null, before they have made an object.
    bool IsComplete() const {
        if (feature && status && IdFitsKind()) return true;
        engine::Log::Warning("Unit {0} can't be built: number {1}", ZKUniqueCodeInfo(code).ToStringSplit(), id);
        return false;
    }
    /// Numbers past a kind's range would be taken for another kind, and don't fit into turn events.
    bool IdFitsKind() const {
        // `typeInfo` is a set of bits and the first kind that matches decides, so the order of the
        // tests counts. A unit with none of these bits needs an instant number.
        if (status->typeInfo & Define::ENTITYTYPE_HERO) return ZKIDGenerator::IsHeroID(id);
        if (status->typeInfo & (Define::ENTITYTYPE_MINION | Define::ENTITYTYPE_NEUTRAL))
            return ZKIDGenerator::IsMinionID(id);
        if (status->typeInfo & Define::ENTITYTYPE_STRUCTURE)
            return ZKIDGenerator::IsMinionID(id) || ZKIDGenerator::IsNonStructureID(id);
        return ZKIDGenerator::IsInstantID(id);
    }

    uint32_t code;
    // The plan holds the rows while a unit is built, so references into them, such as
    // `plan.status->skillInfo`, stay valid until the builder returns.
    std::shared_ptr<const ZKResInfo_UnitFeature> feature;
    std::shared_ptr<const ZKResInfo_UnitStatus> status;
    int id = ZKIDGenerator::INSTANCEID_INVALID;
};

}  // namespace

// Building -----------------------------------------------------------------------------------------------------------

/// A missing model is an empty object.
static Object* PutModel(Object* unit, Object* model) {
    // The animation and skill components sit on the model, so there has to be one even if nothing
    // was loaded.
    if (!model) model = Object::Make({});
    model->name = ZKGlobalData::GAMEOBJECTNAME_ANIMATIONMODEL;
    model->SetParent(unit, false);
    // Local values are relative to the parent, so they are reset once the unit is the parent.
    model->SetLocalPosition({});
    model->SetLocalRotation({});
    model->Add<ZKComponent_Animation>()->animationObject = model;
    return model;
}

// Melee wins if the data has both. The object is made just when one of them exists, so no empty
// "NormalSkill" is left behind. Null means that the unit has no default attack.
static ZKSkillScriptBase* MakeDefaultAttack(Object* skills, const SkillInfo& info) {
    Object* object = info.defaultMelee || info.defaultRange ? Object::Make("NormalSkill", skills) : nullptr;
    if (info.defaultMelee) return object->Add<ZKSkillNormalDefault>()->InitWithData(skills, info);
    if (info.defaultRange) return object->Add<ZKSkillRangeDefault>()->InitWithData(skills, info);
    return nullptr;
}

// Returns a passive even when the data has none, with its fields as constructed. CreateChampion
// and ForgetLastLife rely on this and use `passiveSkill` without a null check.
static SkillPassiveDefault* MakePassive(Object* skills, const SkillInfo& info) {
    auto* passive = Object::Make("PassiveSkill", skills)->Add<SkillPassiveDefault>();
    if (!info.passiveSkill) return passive;
    passive->triggerType = info.passiveSkill->trigger;
    passive->effectType = info.passiveSkill->effect;
    passive->triggerConditionValue = info.passiveSkill->triggerConditionValue;
    passive->paramInt = info.passiveSkill->paramInt;
    passive->paramFloat = info.passiveSkill->paramFloat;
    return passive;
}

// `slot` must lie inside the list, which PutSkills sees to. The type names the object and also
// picks the script. Null, for a type that AddSkill makes nothing of, leaves the slot empty.
static ZKSkillScriptBase* MakeSpecial(Object* skills, const std::shared_ptr<const SkillInfo>& info, size_t slot) {
    const SkillInfo::SpecialSkillInfo& data = info->specialSkillList[slot];
    ZKSkillScriptBase* skill = AddSkill(Object::Make(data.skillType, skills), data.skillType);
    // `data` points into the list inside `info`, so it is valid only while `info` lives. That is
    // why the two are handed over together.
    if (skill) skill->SetSkillInfoData({info, &data});
    return skill;
}

/// Skills sit beside the model, the component that runs them on it.
static void PutSkills(Object* unit, Object* model, const std::shared_ptr<const SkillInfo>& info, size_t slots) {
    Object* skills = Object::Make("Skills", unit);
    auto* component = model->Add<ZKComponent_Skill>();
    component->normalAttack = MakeDefaultAttack(skills, *info);
    component->passiveSkill = MakePassive(skills, *info);
    // Slots start as null and are filled as far as the data goes. With 4 slots and 3 rows, 0 to 2
    // are filled and 3 stays null. With 4 slots and 5 rows, the last row is ignored.
    component->specialAttack.assign(slots, nullptr);
    for (size_t i = 0; i < std::min(slots, info->specialSkillList.size()); ++i)
        component->specialAttack[i] = MakeSpecial(skills, info, i);
}

/// What units of all kinds have in common.
static void Fill(ZKUnitEntity& unit, const Plan& plan, GameTerms::Team force, const std::string& name) {
    // Both builders call this before Initialize. The name ends in the match number, so units of
    // one kind can be told apart in logs: "Wolf" with number 7 becomes "Wolf_7".
    unit.entityCode = plan.code;
    // These are the bits of the data row alone. Whether a player or the computer plays a champion
    // is added later by GenerateUserHero or GenerateAIHero.
    unit.typeCode = plan.status->typeInfo;
    unit.instanceID = plan.id;
    unit.object->name = name + "_" + std::to_string(plan.id);
    unit.formCode = plan.feature->formCode;
    unit.forceCode = force;
    unit.experience = 0;
    unit.level = 1;
    unit.compensation_Experience = plan.status->compensationExperience;
    unit.compensation_Money = plan.status->compensationMoney;
}

static uint32_t ChampionCode(uint32_t champion) {
    // The code has room for one byte. Without this test the cast would cut 257 down to 1 and build
    // champion 1 instead.
    if (champion > 0xFF) return ZKUniqueCodeInfo::INVALID_CODE;
    return ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, static_cast<uint8_t>(champion), 0);
}

/// Champions of one kind that fight each other look alike but for this.
static void TellApart(ZKUnitEntity& champion) {
    // Needs the champion's side and code, so it runs after Fill. The twin that was built earlier
    // may have had no double until now, so both are marked.
    for (const auto& side : champion.GetEnemyList())
        for (ZKUnitEntity* other : side)
            if (other->entityCode == champion.entityCode)
                for (const ZKUnitEntity* twin : {&champion, other})
                    twin->AnimComponent()->ShowSide();
}

// Builds the champion without adding it to the entity manager or activating it, which the two
// Generate methods do. `user` must not be null.
ZKUnitEntity* ZKGameWorld::CreateChampion(User user, GameTerms::Team force) {
    const Plan plan(ChampionCode(user->hero));
    if (!plan.IsComplete()) return nullptr;

    Object* object = Object::Make({});
    auto* unit = object->Add<ZKUnitEntity>();
    unit->skin = user->skin;
    ZKGameManager* root = ZKGameManager::Singleton();
    Object* model = PutModel(object, root ? root->LoadChampPrefab(user->hero, user->skin) : nullptr);
    // One branch makes a temporary, so the whole expression yields one, and the reference keeps it
    // alive to the end of the method. Empty data gives a champion without attacks but with its
    // skill component, which the lines below use unchecked.
    const auto& skillInfo = plan.status->skillInfo ? plan.status->skillInfo : std::make_shared<const SkillInfo>();
    PutSkills(object, model, skillInfo, Define::SKILL_ACTIVE_KIND_MAX);
    if (!unit->Skill()->normalAttack) engine::Log::Debug("Default skill data not found - CreateChampion");

    entityManager->PutEntityTransform(object);
    Fill(*unit, plan, force, "Hero_" + user->nickname);
    unit->linkedUserData = user;
    object->Add<ZKComponent_Inventory>();
    if (user->hero != ChampionWithoutShadow) object->Add<ZKFakeShadow>()->CreateShadow();
    // The status bar and Initialize come after Fill and the linked user, so whatever they read of
    // the unit is in place.
    Outside::AddStatusBar(*unit);
    unit->Initialize();
    unit->Skill()->passiveSkill->OnLevelUp();
    TellApart(*unit);
    return unit;
}

// Like CreateChampion, this leaves adding and activating to the caller. Repeated calls build new
// units, while GenerateNonPlayerCharacter looks for one to use again first.
ZKUnitEntity* ZKGameWorld::CreateNonPlayerCharacter(uint32_t entityCode, GameTerms::Team force) {
    const Plan plan(entityCode);
    if (!plan.IsComplete()) return nullptr;

    Object* object = Object::Make({});
    auto* unit = object->Add<ZKUnitEntity>();
    ZKGameManager* root = ZKGameManager::Singleton();
    Object* model = PutModel(object, root ? root->LoadPrefab(plan.feature->linkedPrefabID) : nullptr);
    // There are as many slots as rows, so none is cut off. A unit that gets no skills has no skill
    // component either, which is why ForgetLastLife tests Skill() first.
    const auto& info = plan.status->skillInfo;
    // Whoever has no default attack has no skills at all.
    if (info && (info->defaultMelee || info->defaultRange))
        PutSkills(object, model, info, info->specialSkillList.size());

    entityManager->PutEntityTransform(object);
    Fill(*unit, plan, force, plan.status->Name);
    auto* shadow = object->Add<ZKFakeShadow>();
    Outside::AddStatusBar(*unit);
    unit->Initialize();
    shadow->CreateShadow();
    return unit;
}

// Calling to the field -----------------------------------------------------------------------------------------------

static void SetStats(ZKUnitEntity& unit) {
    // Callers set the grade, level and equipment first, so that the recalculation finds them.
    unit.Combat()->SetUnitStatus(unit.level);
    unit.Combat()->RecalculateStatus(true);
}

/// The stars, level and equipment that a player's champion brings along.
static void TakeAccountOver(ZKUnitEntity& unit, const UserInfo& user) {
    // The comparisons rest on the order of the Mode enumerators. Modes before NormalMatch bring
    // nothing along, later ones take the values of the user data, and NormalMatch itself starts
    // from 1 and then asks for the player's own stars.
    const GameTerms::Mode mode = GameTerms::Current()->mode;
    if (mode < GameTerms::Mode::NormalMatch) return;
    if (mode > GameTerms::Mode::NormalMatch) {
        engine::Log::Debug("User : {0} Grade : {1} Level : {2}", user.nickname, user.cGrade, user.cLevel);
        unit.cGrade = user.cGrade;
        unit.cLevel = user.cLevel;
        // Without a status the inventory keeps the one it has.
        if (user.status) unit.Inventory()->itemStatus = user.status;
        return;
    }
    unit.cGrade = unit.cLevel = 1;
    Outside::TakeOwnStars(unit, user.hero);
}

ZKUnitEntity* ZKGameWorld::GenerateUserHero(User user, GameTerms::Team force) {
    ZKUnitEntity* hero = CreateChampion(user, force);
    if (!hero) {
        engine::Log::Debug("{0}의 영웅 {1}생성 실패", user->nickname, user->hero);
        return nullptr;
    }
    // Added to the bits of the row, so the hero bit stays set.
    hero->typeCode |= Define::ENTITYTYPE_PLAYER_CHARACTER;
    entityManager->AddEntity(hero->instanceID, hero);
    entityManager->ActivateEntity(hero);
    // The account comes before the stats, and the champion is set alive last, when its values and
    // its AI are ready.
    TakeAccountOver(*hero, *user);
    SetStats(*hero);
    hero->AI()->SetAIType(ZKComponent_AI::AIType::Player, false);
    hero->ChangeAliveState(true);
    return hero;
}

/// The level that computer's champions keep up with. In an online match every client must find the same.
static int OpponentLevel() {
    // Takes the highest level in the room and skips empty seats: 12, none and 30 give 30. In other
    // modes, without a room or when no level is above 0, PlayerLevel is used.
    int level = 0;
    const GameTerms* game = GameTerms::Current();
    if (game->mode == GameTerms::Mode::PvE && game->room)
        for (const auto& member : game->room->userList)
            if (member) level = std::max(level, member->levelInRoom);
    return level > 0 ? level : Outside::PlayerLevel();
}

ZKUnitEntity* ZKGameWorld::GenerateAIHero(User user, GameTerms::Team force) {
    ZKUnitEntity* hero = CreateChampion(user, force);
    if (!hero) return nullptr;
    hero->typeCode |= Define::ENTITYTYPE_NONPLAYER_CHARACTER;
    entityManager->AddEntity(hero->instanceID, hero);
    entityManager->ActivateEntity(hero);
    const GameTerms::Mode mode = GameTerms::Current()->mode;
    if (mode == GameTerms::Mode::NormalMatch || mode == GameTerms::Mode::PvE) {
        hero->cLevel = OpponentLevel();
        // Integer division gives one more star for every ten levels, up to five: level 9 gives 1,
        // level 10 gives 2, level 40 gives 5, and level 55 would give 6 but is held at 5.
        hero->cGrade = std::min(5, hero->cLevel / 10 + 1);
        SetStats(*hero);
    }
    hero->AI()->SetAIType(ZKComponent_AI::AIType::Hero, false);
    // The agent is asked for after the AI type is set, and it spends its points before the
    // champion is set alive.
    if (ZKHeroAI* agent = hero->AI()->HeroAI()) {
        agent->UseUpAllFeaturePoint();
        agent->UseUpAllSkillPoint();
    }
    hero->ChangeAliveState(true);
    return hero;
}

ZKUnitEntity* ZKGameWorld::GenerateNonPlayerCharacter(uint32_t entityCode, GameTerms::Team force) {
    // A unit of the same code and side that has left the field is used again, with its object and
    // number. The cast gives null for no find as well as for an entity that is no unit.
    auto* unit = dynamic_cast<ZKUnitEntity*>(entityManager->FindDeactivatedEntity(entityCode, force));
    if (!unit) {
        unit = CreateNonPlayerCharacter(entityCode, force);
        // A reused unit is in the manager already, so just a new one is added. If building failed,
        // the null goes through the overload below and comes back as null.
        if (unit) entityManager->AddEntity(unit->instanceID, unit);
    }
    return GenerateNonPlayerCharacter(unit);
}

/// Whoever comes to the field again begins anew: a rocketeer rises once more, a part of a wisp is a whole one.
static void ForgetLastLife(ZKUnitEntity& unit) {
    // Runs for new units too, before InitializeTypeCode picks the AI, so the agent may still be
    // missing.
    unit.object->SetLocalScale(engine::One);
    if (ZKUnitBaseAI* agent = unit.AI()->UnitAI()) agent->ForgetLastLife();
    const auto& row = unit.Combat()->linkedInfo;
    if (!unit.Skill() || !row || !row->skillInfo || !row->skillInfo->passiveSkill) return;
    SkillPassiveDefault& passive = *unit.Skill()->passiveSkill;
    // Of the passive's values just the trigger is put back from the row. The others keep what
    // MakePassive gave them.
    passive.triggerType = row->skillInfo->passiveSkill->trigger;
    passive.SetHasRevive(false);
}

// `target` should be in the entity manager already, since this activates it without adding it.
ZKUnitEntity* ZKGameWorld::GenerateNonPlayerCharacter(ZKUnitEntity* target) {
    if (!target) return nullptr;
    ForgetLastLife(*target);
    InitializeTypeCode(target);
    entityManager->ActivateEntity(target);
    target->ChangeAliveState(true);
    return target;
}

// Picks the AI by form code and leaves `typeCode` as it is. A form outside all ranges keeps the AI
// type it has.
void ZKGameWorld::InitializeTypeCode(ZKUnitEntity* unit) {
    using Type = ZKComponent_AI::AIType;
    // The ranges include both ends and rest on the order of the EntityForm enumerators, so a form
    // inserted between a first and a last one gets that row's AI.
    static constexpr struct {
        Define::EntityForm first, last;
        Type type;
    } Agents[] = {
        {Define::Structure_Citadel_Blue, Define::Structure_Turret_Red, Type::Tower},
        {Define::Minion_Sorcerer_Blue, Define::MightyMinion_BlewMaster_Red, Type::Minion},
        {Define::Monster, Define::Monster, Type::Minion},
        {Define::SuperMinion_Upo_Blue, Define::SuperMinion_Upo_Red, Type::Kelberos},
        {Define::Neutral_Elemental, Define::Neutral_SoulEnt, Type::Neutral},
    };
    for (const auto& agent : Agents)
        if (unit->formCode >= agent.first && unit->formCode <= agent.last) unit->AI()->SetAIType(agent.type, false);
}
