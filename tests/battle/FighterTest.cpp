#include <gtest/gtest.h>

#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Hero.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// A hero with simple stats that counts its deaths.
class Dummy : public Hero {
public:
    int Deaths = 0;
    Dummy() {
        row.Hp = 100;
        row.Dmg = 10;
        row.SpeedMove = 4;
        row.RateCrit = 0;
        Entity = &row;
    }

protected:
    void OnWake() override {
        Hero::OnWake();
        Listen(On::DieHero, &Dummy::OnDie);
    }

private:
    void OnDie(const HeroDieData& death) { Deaths += death.Victim == this; }
    HeroEntity row;
};
COMPONENT(Dummy, Hero);

class FighterTest : public testing::Test {
protected:
    FighterTest() {
        World::ReplaceScene("test");
        static bool loaded = [] {
            std::vector<FileError> errors;
            Template::Load(ParseMarkup("Test/Dummy  Dummy  Body radius=.3\n"
                                       "  content\n"
                                       "    sa      Puppet\n"
                                       "  clHit     Circle .4 layer=HitHero tag=Hero\n"
                                       "  freeze    hidden\n"
                                       "  stunEf    hidden\n",
                                       "test.txt", errors),
                           false, errors);
            for (auto& error : errors) ADD_FAILURE() << error.ToText();
            return true;
        }();
        (void)loaded;
        hero = Template::Find("Test/Dummy")->Instantiate(World::GetScene()).GetComponent<Dummy>();
        hero->Set();
        Pass(0);
    }
    void Pass(double seconds) {
        for (double end = Time::Now() + seconds; Time::Now() < end || seconds == 0; seconds = -1) StepWorld();
    }
    static DamageData MakeHit(float value) { return {.Agent = ObjectTag::Enemy, .Value = value}; }

    Dummy* hero;
};
}  // namespace

TEST_F(FighterTest, RestoresTheSpeedWhenSlowsEndInAnyOrder) {
    hero->AddSlow({.Agent = ObjectTag::Swamp, .Percent = .5f, .IsSwitch = true});
    hero->AddSlow({.Agent = ObjectTag::IceSlow, .Percent = .5f, .Duration = .5f});
    hero->AddSlow({.Agent = ObjectTag::IceSlow, .Percent = .9f, .Duration = 1});
    EXPECT_FLOAT_EQ(hero->SpeedMove, 1) << "a second slow of the same kind only extends the first";
    hero->RemoveSlow(ObjectTag::Swamp);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 2);
    Pass(.9);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 2);
    Pass(.2);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 4);
}

TEST_F(FighterTest, ShortSlowDoesNotEndTheSlowOfAnArea) {
    hero->AddSlow({.Agent = ObjectTag::IceSlow, .Percent = .2f, .Duration = .5f});
    hero->AddSlow({.Agent = ObjectTag::IceSlow, .Percent = .5f, .IsSwitch = true});
    Pass(1);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 2);
    hero->RemoveSlow(ObjectTag::IceSlow);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 4);
}

TEST_F(FighterTest, FrozenFightersIgnoreASecondFreeze) {
    hero->Freeze(.5f, ObjectTag::Enemy);
    hero->Freeze(9, ObjectTag::Enemy);
    EXPECT_FALSE(hero->CanAct());
    EXPECT_TRUE(hero->freeze->IsSelfActive());
    Pass(.6);
    EXPECT_TRUE(hero->CanAct());
    EXPECT_FALSE(hero->freeze->IsSelfActive());
}

TEST_F(FighterTest, HitsMakeTheHeroImmuneForAMoment) {
    hero->DmgNegate = 80;
    hero->Hit(MakeHit(20));
    EXPECT_FLOAT_EQ(hero->Hp, 90) << "armor blocks at most half of the damage";
    hero->Hit(MakeHit(20));
    EXPECT_FLOAT_EQ(hero->Hp, 90);
    Pass(Tuning().InvicibleTimeWhenHit + .4);
    DamageData ownHit = MakeHit(20);
    ownHit.Source = hero;
    hero->Hit(ownHit);
    EXPECT_FLOAT_EQ(hero->Hp, 90) << "heroes cannot damage themselves";
    hero->Hit(MakeHit(20));
    EXPECT_FLOAT_EQ(hero->Hp, 80);
}

TEST_F(FighterTest, HitsHurtVisiblyForAMoment) {
    hero->sa->puppet = Figure::Find("Fighter/0");
    hero->Hit(MakeHit(20));
    EXPECT_EQ(hero->sa->GetSkinPicture().Name(), "Hurt/0");
    Pass(.3);
    hero->ShowHurtFace();
    Pass(.3);
    EXPECT_EQ(hero->sa->GetSkinPicture().Name(), "Hurt/0") << "the end of the first pain does not end the second one";
    Pass(.6);
    EXPECT_EQ(hero->sa->GetSkinPicture().Name(), "Fighter/0");
}

TEST_F(FighterTest, BurningDealsDamageFiveTimes) {
    // Heroes receive reduced damage from the fire of other heroes.
    const float damage = hero->Dmg * Tuning().PerDmgBurn * Tuning().SubstractDmg;
    hero->Burn(1, nullptr);
    Pass(Tuning().TimeBurn - .05);
    EXPECT_TRUE(hero->IsBurning());
    EXPECT_FLOAT_EQ(hero->Hp, 100 - 5 * damage);
    Pass(.1);
    EXPECT_FALSE(hero->IsBurning());
    EXPECT_FLOAT_EQ(hero->Hp, 100 - 5 * damage);
}

TEST_F(FighterTest, DiesOnceAndIsFullyRestoredByARevival) {
    hero->Burn(1, nullptr);
    hero->Hit(MakeHit(500));
    hero->Hit(MakeHit(500));
    Pass(3);
    EXPECT_EQ(hero->Deaths, 1);
    EXPECT_EQ(hero->Hp, 0);
    EXPECT_FALSE(hero->SetStatus(HumanStatus::Idle));
    hero->Revive(0, .5f);
    Pass(.1);
    EXPECT_EQ(hero->Hp, 50);
    EXPECT_TRUE(hero->content->IsSelfActive());
    Pass(Tuning().TimeImmotalRevive - .15);
    EXPECT_TRUE(hero->Immune);
    Pass(.1);
    EXPECT_FALSE(hero->Immune);
}

TEST_F(FighterTest, RevivalDuringTheDeathAnimationStopsIt) {
    hero->Hit(MakeHit(500));
    hero->Revive(0, 1);
    Pass(3);
    EXPECT_TRUE(hero->content->IsSelfActive());
    EXPECT_EQ(hero->Status, HumanStatus::Idle);
    EXPECT_EQ(hero->sa->GetAnimationName(), "Idle");
}
