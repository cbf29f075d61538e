#include <gtest/gtest.h>

#include "battle/Hero.h"
#include "battle/abilities/ApplyAbility.h"
#include "content/Content.h"
#include "engine/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// A hero with round numbers who can learn.
class Pupil : public Hero {
public:
    Pupil() { Entity = &row; }

private:
    void GetData() override { MaxHp = Hp = 100, Dmg.Base = 10, SpeedMove.Base = 4, RateCrit = 0; }
    HeroEntity row;
};
COMPONENT(Pupil, Hero)

// Notes when it acts.
class TestCycle : public AbilityCycle {
public:
    std::vector<float> Damages;

private:
    Routine Act(Evolutions) override {
        Damages.push_back(GetBaseDmg());
        co_return;
    }
};
COMPONENT(TestCycle)

class AbilityTest : public testing::Test {
protected:
    AbilityTest() {
        World::ReplaceScene("abilities");
        static const bool loaded = [] {
            std::vector<Fault> faults = LoadContent("assets/tables");
            Template::Load(LoadMarkup("assets/templates/battle/abilities.txt", faults), false, faults);
            Template::Load(ParseMarkup("Test/Pupil  Pupil ApplyAbility\n"
                                       "  posWisp\n"
                                       "  content\n"
                                       "    sa Puppet\n"
                                       "  clHit Circle .4 layer=HitHero tag=Hero\n"
                                       "Prefabs/Apply/IceBomb  TestCycle\n",
                                       "test.txt", faults),
                           false, faults);
            for (auto& f : faults) ADD_FAILURE() << f.ToText();
            return true;
        }();
        (void)loaded;
        hero = Template::Find("Test/Pupil")->Make(World::Scene()).Get<Pupil>();
        hero->Set();
        school = hero->Get<ApplyAbility>();
    }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) World::Step();
    }

    Pupil* hero;
    ApplyAbility* school;
};
}  // namespace

TEST_F(AbilityTest, StepsAddOrReplaceAndTheLastOneRepeats) {
    AbilityAtrData a({{AbilityUp::Dmg, 1}, {AbilityUp::Cooldown, 4}, {AbilityUp::Number, 2}});
    std::vector<AbilityUpData> steps{{AbilityUp::Number, 1.9f}, {AbilityUp::Cooldown, .5f}};
    for (int i = 0; i < 3; i++) a.UpLevel(steps, false);
    EXPECT_EQ(a.Number, 3) << "only whole ones";
    EXPECT_FLOAT_EQ(a.Cooldown, 3) << "sooner each time";
    a.UpLevel({{AbilityUp::Dmg, .2f}}, true);
    EXPECT_FLOAT_EQ(a.Dmg, .2f);
}

TEST_F(AbilityTest, ActsAgainAndAgainWithWhatItIsWorthByThen) {
    AbilityEntity row{.Type = AbilityType::IceBomb,
                      .Delay = .5f,
                      .Base = {{AbilityUp::Dmg, 2}, {AbilityUp::Cooldown, 1}},
                      .LevelUp = {{AbilityUp::Dmg, 1}},
                      .Cooldown = {-.5f}};
    school->Learn(row);
    auto& cycle = *static_cast<TestCycle*>(school->Find(AbilityType::IceBomb));
    Pass(.4);
    EXPECT_TRUE(cycle.Damages.empty());
    Pass(.2);
    school->Learn(row);
    Pass(1.1);
    EXPECT_EQ(cycle.Damages, (std::vector<float>{20, 30})) << "one cycle however often it is learnt";

    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), .5f);
    school->CooldownReduction = .9f;
    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), Tuning().AbilityCooldownCapacity) << "there is a limit";
    {
        Hold pause = school->Paused.Take();
        Pass(3);
        EXPECT_EQ(cycle.Damages.size(), 2u);
    }
    On::MergeAbility.Post(row);
    EXPECT_TRUE(school->Find(AbilityType::IceBomb)) << "only the player merges";
}

TEST_F(AbilityTest, NumbersOfTheHeroChangeAsTheyShould) {
    auto learn = [&](AbilityType type, AbilityUp what, float value, int times = 1) {
        static std::vector<std::unique_ptr<AbilityEntity>> rows;
        auto& row =
            *rows.emplace_back(new AbilityEntity{.Type = type, .Base = {{what, value}}, .LevelUp = {{what, value}}});
        while (times-- > 0) school->Learn(row);
    };
    learn(AbilityType::IncreaseDmgHero, AbilityUp::Dmg, .1f, 2);
    EXPECT_FLOAT_EQ(hero->Dmg, 12.1f) << "each raises what there is";
    hero->SetHp(50);
    learn(AbilityType::IncreaseMaxHpHero, AbilityUp::Hp, .2f);
    EXPECT_FLOAT_EQ(hero->MaxHp, 110);
    EXPECT_FLOAT_EQ(hero->Hp, 55);
    Hold slow = hero->SpeedMove.Boost(3);
    learn(AbilityType::IncreasePlayerSpeed, AbilityUp::Speed, .25f, 2);
    slow.Release();
    EXPECT_FLOAT_EQ(hero->SpeedMove, 6) << "from his own speed, whatever boosts it just then";
    learn(AbilityType::DamageReduction, AbilityUp::DmgReduction, 1.5f);
    hero->Hit({.Agent = ObjectTag::Enemy, .Value = 100});
    EXPECT_FLOAT_EQ(hero->Hp, 45) << "a tenth always comes through";
}
