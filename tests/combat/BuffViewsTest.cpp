/*
 * Checks what buffs make visible: which mesh effects appear at which socket, who sees a hidden
 * unit, and which look its body wears. The fixture gives a hero one bone per listed socket and an
 * effect container; buffs are applied to the hero, and Shown then reads back the places of the
 * running effects. Expected places come from the same PlaceOf that positioned the bones. Where the
 * end of an effect matters, the application also runs for a while to give it time to stop.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "combat/BuffMaker.h"
#include "combat/FightWorld.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffAddAttackDamage.h"
#include "combat/buffs/BuffBlueEffect.h"
#include "combat/buffs/BuffChangeView.h"
#include "combat/buffs/BuffHealingZone.h"
#include "combat/buffs/BuffRedEffect.h"
#include "combat/buffs/BuffReduceSkillCoolTime.h"
#include "combat/buffs/BuffSkadiFreeze.h"
#include "combat/buffs/BuffStun.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "combat/buffs/ZKBuffHide.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "combat/buffs/ZKBuffParalyze.h"
#include "combat/buffs/ZKBuffSilenceTarget.h"
#include "combat/buffs/ZKBuffStoneSkin.h"
#include "engine/draw/Renderer.h"
#include "skills/BodyLook.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_SocketBone.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/heroes/Chiyou.h"
#include "skills/heroes/Hel.h"
#include "skills/heroes/Isis.h"
#include "skills/heroes/MasterWong.h"
#include "skills/heroes/Medusa.h"
#include "skills/heroes/MiHo.h"
#include "skills/heroes/Poseidon.h"
#include "skills/heroes/Robin.h"
#include "skills/heroes/SunWuKong.h"
#include "skills/heroes/WhiteRabbit.h"

using engine::Object;
using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

namespace {

/// A unit whose sockets lie apart, and the effects that the game ships.
struct BuffViews : testing::Test {
    static constexpr Socket sockets[] = {Socket::Center, Socket::Top,    Socket::Weapon1, Socket::Skill1,
                                         Socket::Skill2, Socket::Skill3, Socket::Skill4,  Socket::Skill5};

    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    ZKMeshEffectContainer* effects = Object::Make("Effects")->Add<ZKMeshEffectContainer>();

    BuffViews() {
        for (Socket socket : sockets) {
            Object* bone = Object::Make("Bone", hero->object);
            bone->SetPosition(PlaceOf(socket));
            hero->SocketBone()->contSocketBone[socket] = bone;
        }
    }
    // The height is the socket's value plus 1, so that a socket of value 0 still lies apart from
    // the origin, which stands for effects without a socket.
    static Vector3 PlaceOf(Socket socket) {
        return socket == Socket::Invalid ? engine::Zero : Vector3{0, static_cast<float>(socket) + 1, 0};
    }
    /// Where the effects of that name are shown.
    std::vector<Vector3> Shown(const std::string& name) const {
        std::vector<Vector3> places;
        // An effect that has ended stays in the list, so being listed says nothing; inUse tells
        // whether it is running. An effect shown twice gives two places.
        for (const auto& effect : effects->createdListByName[name])
            if (effect->inUse) places.push_back(effect->meshEffect->Position());
        return places;
    }
    template <class T, class... A>
    std::shared_ptr<T> Put(A... arguments) {
        auto buff = std::make_shared<T>(arguments...);
        hero->Buff()->ApplyBuff(buff, 1, hero);
        return buff;
    }
};

// addSpeed is a field set after construction, so MakerOf can't serve these rows. It has to be
// negative, since a gain in speed shows no effect.
template <class T>
std::shared_ptr<ZKBuffBase> Slow() {
    auto buff = std::make_shared<T>();
    buff->addSpeed = -20;
    return buff;
}

}  // namespace

TEST_F(BuffViews, ShowTheirEffectsFromStartToEnd) {
    const struct {
        const char* effect;
        Socket socket;
        std::function<std::shared_ptr<ZKBuffBase>()> make;
    } cases[] = {
        {"DebuffStun", Socket::Top, MakerOf<BuffStun>()},
        {"Hero_Skadi_Special_Ice", Socket::Invalid, MakerOf<BuffSkadiFreeze>()},
        {"DebuffBlind", Socket::Top, MakerOf<BuffChangeView>(0.5f)},
        {"SlowEffect", Socket::Invalid, Slow<ZKBuffAttackSpeed>},
        {"DebuffSlow", Socket::Invalid, Slow<ZKBuffMoveSpeed>},
        {"SlowEffect", Socket::Invalid, MakerOf<ZKBuffSilenceTarget>()},
        {"Spell_Curse", Socket::Invalid, MakerOf<ZKBuffParalyze>()},
        {"HIdeSmoke", Socket::Invalid, MakerOf<ZKBuffHide>()},
        {"Allen_StoneSkinFloor", Socket::Invalid, MakerOf<ZKBuffStoneSkin>()},
        {"Hero_Agni_PassiveDebuff", Socket::Center, MakerOf<ZKBuffBaseBurns>(0.01f)},
        {"Hero_Robin_Skill1_Poison", Socket::Center, MakerOf<BuffRobinPoison>(BuffRobinPoison::BuffType::Poison2)},
        {"Hero_Meidusa_Hit_2", Socket::Center, MakerOf<BuffMedusaIgenition>(1)},
        {"Hero_Max_Passive", Socket::Weapon1, MakerOf<BuffAddAttackDamage>(3.0f, ZKAffect::DamageType::Magical)},
        {"Hero_Miho_Passive", Socket::Top, MakerOf<BuffMiHoPearl>()},
        {"Hero_Rabbit_Passive", Socket::Top, MakerOf<BuffWhiteRabbitJockerCard>()},
        {"Hero_Poseidon_Passive", Socket::Top, MakerOf<BuffPoseidonPowerOfWater>()},
        {"Hero_Hel_Passive", Socket::Top, MakerOf<BuffHelSign>()},
        {"Hero_Chiwoo_LightningClub", Socket::Weapon1, MakerOf<ZKBuffChiwooLightningClub>()},
        {"RedBuffEffect", Socket::Invalid, MakerOf<BuffRedEffect>()},
        {"BlueBuffEffect", Socket::Invalid, MakerOf<BuffBlueEffect>()},
        {"Hero_Chiwoo_StormPower", Socket::Invalid, MakerOf<ZKBuffChiwooStormPower>()},
        {"Hero_Isis_Skill2_Shield", Socket::Center, MakerOf<BuffIsisStarlightShield>()},
        {"Hero_MasterWong_Passive", Socket::Invalid, MakerOf<BuffMasterWongEndurance>()},
        {"Hero_MasterWong_Skill1_Body", Socket::Skill5, MakerOf<BuffMasterWongMartialArts>()},
        {"Hero_Miho_Skill3_Fire", Socket::Invalid, MakerOf<BuffMiHoFireAround>(5.0f)},
        {"Hero_Sunwukong_Skill2", Socket::Invalid, MakerOf<ZKBuffSunWuKongSkill2>(5.0f)},
        {"Hero_Isis_Passive", Socket::Center, MakerOf<BuffReduceSkillCoolTime>(60.0f)},
        {"HealingZoneSpeedBuff", Socket::Invalid, MakerOf<BuffHealingZone>()},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.effect);
        // The buff is made only when its row runs, and kept for the code that removal needs.
        const auto buff = each.make();
        hero->Buff()->ApplyBuff(buff, 1, hero);
        // Comparing whole lists checks three things at once: the effect runs, it runs once, and it
        // sits at the expected socket.
        EXPECT_EQ(Shown(each.effect), std::vector{PlaceOf(each.socket)});
        hero->Buff()->RemoveBuff(buff->buffCode);
        // 8 frames of 0.2 seconds give the effect 1.6 seconds to end. It must be gone before the
        // next row, or the second row with SlowEffect would find two places.
        world.app.Run(8, 0.2f);
        EXPECT_TRUE(Shown(each.effect).empty());
    }
}

TEST_F(BuffViews, NothingIsShownOfAHaste) {
    const auto haste = std::make_shared<ZKBuffMoveSpeed>();
    haste->addSpeed = 20;
    hero->Buff()->ApplyBuff(haste, 1, hero);
    // addSpeed keeps its initial value here, which must not count as a slow.
    Put<ZKBuffAttackSpeed>();
    EXPECT_TRUE(effects->createdListByName.empty());
}

TEST_F(BuffViews, CreatorsMayBringTheirOwnEffect) {
    const auto slow = std::make_shared<ZKBuffMoveSpeed>();
    slow->addSpeed = -40;
    slow->customEffectName = "Hero_Miho_Skill2_Hit";
    hero->Buff()->ApplyBuff(slow, 1, hero);
    EXPECT_TRUE(Shown("DebuffSlow").empty());

    const auto stun = std::make_shared<BuffStun>();
    // Here the creator hands over a ready effect instead of a name. The buff must start it and,
    // once removed, end it.
    stun->customEffect = ZKMeshEffectContainer::GetMeshEffect("Boss_GolemMeth_Skill1_Buff");
    ASSERT_NE(stun->customEffect, nullptr);
    hero->Buff()->ApplyBuff(stun, 1, hero);
    EXPECT_TRUE(stun->customEffect->inUse);
    EXPECT_TRUE(Shown("DebuffStun").empty());
    hero->Buff()->RemoveBuff(ZKBuffDefine::Stun);
    world.app.Run(8, 0.2f);
    EXPECT_FALSE(stun->customEffect->inUse);
}

TEST_F(BuffViews, AnEffectThatHasEndedBelongsToItsNextUser) {
    Put<ZKBuffSilenceTarget>();  // its effect ends by itself after 15 seconds
    ZKMeshEffectWrapper* effect = effects->createdListByName["SlowEffect"][0].get();
    world.app.Run(90, 0.2f);
    EXPECT_FALSE(effect->inUse);
    // Plays the part of another user who takes the free wrapper, 18 seconds after the buff started
    // it. Removing the old buff must now leave the effect alone.
    effect->StartEffect();
    hero->Buff()->RemoveBuff(ZKBuffDefine::Silence);
    // 1.6 seconds are enough for a wrongful stop to show, yet too short for the restarted effect
    // to run out by itself.
    world.app.Run(8, 0.2f);
    EXPECT_TRUE(effect->inUse);
}

TEST_F(BuffViews, TheHiddenAreSeenByTheirOwnSideOnly) {
    ZKUnitEntity* enemy = world.Hero(GameTerms::Red);
    for (ZKUnitEntity* unit : {hero, enemy}) {
        const bool isOwn = unit == hero;
        // These parts must exist before the buff: the checks follow ApplyBuff without a frame in
        // between, so its start has to find them.
        Object* model = Object::Make("AnimationModel", unit->object);
        const Object* body = Object::Make("Object034", model);
        const Object* hidden = Object::Make("Object035", model);
        const Object* plate = Object::Make("SelectedPlate", unit->object);
        unit->Buff()->ApplyBuff(std::make_shared<ZKBuffHide>(), 1, unit);
        // Object034 vanishes on both units. Object035 is shown in its place on the hero, while of
        // the enemy neither model part nor plate remains.
        EXPECT_FALSE(body->Shown());
        EXPECT_EQ(hidden->Shown(), isOwn);
        EXPECT_EQ(plate->Shown(), isOwn);
        unit->Buff()->RemoveBuff(ZKBuffDefine::Hide);
        EXPECT_TRUE(body->Shown() && plate->Shown());
        EXPECT_FALSE(hidden->Shown());
    }
}

TEST_F(BuffViews, TheBodyGetsItsOwnLookBackAfterTheLastChange) {
    auto* renderer = Object::Make("Model", hero->object)->Add<engine::Renderer>();
    engine::Material& skin = *renderer->FirstMaterial();
    auto* body = hero->object->Add<ZKComponent_Animation>();
    ASSERT_TRUE(body->Initialize());
    const std::string own = skin.look;

    Put<ZKBuffChiwooStormPower>();
    EXPECT_EQ(skin.look, "Custom/ChiwooRim");
    {
        // Looks lie over one another and the latest wins: smoke covers the storm's rim, then stone
        // covers smoke.
        BodyLook smoke(hero, "Transparent/Diffuse", 0.3f);
        EXPECT_EQ(skin.look, "Transparent/Diffuse");
        EXPECT_EQ(skin.GetColor("_Color").a, 0.3f);
        BodyLook stone(hero, "Custom/Stone");
        // The storm's look is the lowest of three, so taking it out must leave the stone on top
        // untouched.
        hero->Buff()->RemoveBuff(ZKBuffDefine::Chiwoo_StormPower);
        body->SetSeleted();  // marks its outline alone
        EXPECT_EQ(skin.look, "Custom/Stone");
        // Stone was given no alpha, so it is opaque and doesn't inherit the 0.3 of the smoke.
        EXPECT_EQ(skin.GetColor("_Color").a, 1);
    }
    // Stone and then smoke were destroyed at the end of the block. The storm beneath them is
    // already gone, so Custom/ChiwooRim must not come back.
    EXPECT_EQ(skin.look, own);
    EXPECT_EQ(skin.GetColor("_Color").a, 1);

    // A second round shows that the body's own look is still known after the first was undone.
    Put<ZKBuffStoneSkin>();
    EXPECT_EQ(skin.look, "Custom/Stone");
    hero->Buff()->RemoveBuff(ZKBuffDefine::Effect_StoneSkin);
    EXPECT_EQ(skin.look, own);
}
