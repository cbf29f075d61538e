#include <gtest/gtest.h>

#include "battle/abilities/ApplyAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/BattleRules.h"
#include "battle/map/Drops.h"
#include "battle/map/Pickup.h"
#include "content/Content.h"
#include "content/bosses/Titan.h"
#include "engine/Step.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "save/Tuning.h"
#include "tests/support/AddEvolutions.h"
#include "tests/support/Templates.h"

namespace {
// A hero with fixed stats. It has more health than it loses in a test.
class Rival : public Hero {
public:
    Rival() {
        row.Hp = 100'000;
        row.Dmg = 10;
        row.SpeedMove = 4;
        row.RateCrit = 0;
        Entity = &row;
    }

private:
    HeroEntity row;
};
COMPONENT(Rival, Hero);

class ManyHeroesTest : public testing::Test {
protected:
    ManyHeroesTest() {
        LoadBattleTemplates();
        static const std::vector<FileError> errors = [] {
            std::vector<FileError> found = LoadContent("assets/tables");
            Template::Load(ParseMarkup("Test/Rival  Rival ApplyAbility Body radius=.3 layer=Hero\n"
                                       "  posWisp\n"
                                       "  giantation\n"
                                       "    content\n"
                                       "      sa Puppet\n"
                                       "  clHit Circle .4 layer=HitHero tag=Hero\n",
                                       "test.txt", found),
                           false, found);
            return found;
        }();
        for (auto& error : errors) ADD_FAILURE() << error.ToText();
        Begin();
    }
    static void Begin() {
        World::ReplaceScene("rivals");
        Object& battle = World::GetScene().AddChild("battle");
        battle.AddComponent<Camera>();
        battle.AddComponent<Pickups>();
    }
    static Rival& AddRival(Point position) {
        auto& rival = *Template::Find("Test/Rival")->Instantiate(World::GetScene()).GetComponent<Rival>();
        rival.Owner().Position = position;
        rival.Set();
        return rival;
    }
    static void Learn(Hero& hero, AbilityType type, const std::string& branches = "") {
        hero.LearntAbilities.AcceptAbility(int(type));
        AddEvolutions(hero.LearntAbilities, type, branches);
        hero.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }
    static std::vector<Bullet*> GetShots(const Hero& hero) {
        auto shots = World::GetScene().FindComponentsInChildren<Bullet>();
        std::erase_if(shots, [&](Bullet* shot) { return !shot->IsActive() || shot->Source.Get() != &hero; });
        return shots;
    }
    static std::vector<Bullet*> WaitForShots(const Hero& hero) {
        for (int i = 0; i < 600 && GetShots(hero).empty(); i++) StepWorld();
        return GetShots(hero);
    }
    // Returns the names of all active objects in the scene.
    static std::vector<std::string> GetActiveObjects() {
        std::vector<std::string> names;
        for (auto& o : World::GetScene().Children())
            if (o->IsSelfActive()) names.push_back(o->Name);
        return names;
    }
};
}  // namespace

TEST_F(ManyHeroesTest, HeroesUseTheirOwnBranches) {
    Rival &plain = AddRival({-20, 0}), &evolved = AddRival({20, 0});
    Learn(plain, AbilityType::BatmanBoomerang);
    Learn(evolved, AbilityType::BatmanBoomerang, "More");
    EXPECT_EQ(WaitForShots(plain).size(), Tuning().BatmanBoomerangNumber);
    EXPECT_EQ(WaitForShots(evolved).size(), Tuning().BatmanBoomerangNumberEvolve2);
}

TEST_F(ManyHeroesTest, HeroesAimInTheirOwnDirection) {
    Rival &up = AddRival({-5, 0}), &down = AddRival({5, 0});
    up.Heading = Direction::FromDegrees(90);
    down.Heading = Direction::FromDegrees(-90);
    for (Rival* rival : {&up, &down}) Learn(*rival, AbilityType::MegaPunch);
    for (Rival* rival : {&up, &down}) {
        auto fists = WaitForShots(*rival);
        ASSERT_EQ(fists.size(), 1);
        EXPECT_NEAR(fists[0]->Owner().Rotation, rival->Heading.AngleDegrees(),
                    Tuning().Tournament_MaxOffsetRandomAngleAbility);
    }
}

TEST_F(ManyHeroesTest, DestroyedHeroesRemoveTheirProjectiles) {
    Rival &gone = AddRival({-20, 0}), &remaining = AddRival({20, 0});
    for (Rival* rival : {&gone, &remaining}) Learn(*rival, AbilityType::BatmanBoomerang);
    Ref<Bullet> letter = WaitForShots(gone).at(0);
    Pass(.3);
    gone.Owner().Destroy();
    Pass(.1);
    EXPECT_FALSE(letter);
    EXPECT_FALSE(GetShots(remaining).empty());
}

TEST_F(ManyHeroesTest, DestroyedHeroesLeaveNoObjectsBehind) {
    for (auto& ability : Base::Ability) {
        if (ability.Style != AbilityStyle::Attack) continue;
        if (ability.Type == AbilityType::Provision) continue;  // leaves crates behind, which every hero can collect
        Begin();
        Rival &gone = AddRival({0, 0}), &other = AddRival({2, 0});
        for (int step = 0; step <= AbilityModel::Ultimate; step++)
            gone.LearntAbilities.AcceptEvolution(ability.Index, step);
        Learn(gone, ability.Type);
        Pass(ability.Delay + 1.2);
        gone.Owner().Destroy();
        other.Owner().Destroy();
        for (int i = 0; i < 20 && GetActiveObjects().size() > 1; i++) Pass(1);
        EXPECT_EQ(GetActiveObjects(), std::vector<std::string>{"battle"}) << GetEnumName(ability.Type);
    }
}

TEST_F(ManyHeroesTest, TheNearestHeroCollectsAPickup) {
    Rival &far = AddRival({9, 0}), &near = AddRival({0, 0});
    for (Rival* rival : {&far, &near}) rival->SetHp(1);
    Drops::SpawnLoot({LootType::Hp, .5f}, {0, 0});
    Pass(.6);
    near.Owner().Position = Pickups::GetCurrent()->GetAll().at(0)->Owner().WorldPosition();
    Pass(1);
    EXPECT_GT(near.Hp, 1);
    EXPECT_EQ(far.Hp, 1);
}

TEST_F(ManyHeroesTest, MagnetsAttractOrbsThatHaveNotLanded) {
    Rival& hero = AddRival({0, 0});
    Drops::SpawnLoot(LootData(LootType::Exp1), {4, 0});
    Pass(.1);
    Pickups::GetCurrent()->AttractAllExpOrbs(hero);
    Object& orb = Pickups::GetCurrent()->GetAll().at(0)->Owner();
    float longestStep = 0;
    for (int step = 0; step < 60 && orb.IsSelfActive(); step++) {
        Point before = orb.WorldPosition();
        StepWorld();
        if (orb.IsSelfActive()) longestStep = std::max(longestStep, Distance(before, orb.WorldPosition()));
    }
    EXPECT_FALSE(orb.IsSelfActive());
    EXPECT_LT(longestStep, .5f);
}

TEST_F(ManyHeroesTest, FinalBurnDealsAShareOfHealthAndReplacesOtherBurns) {
    Rival& hero = AddRival({0, 0});
    hero.BurnTime(5);
    hero.Burn(1000, nullptr);
    Pass(1);
    EXPECT_FLOAT_EQ(hero.Hp, hero.MaxHp * .85f);
    hero.RemoveBurn();
    Pass(1);
    EXPECT_FLOAT_EQ(hero.Hp, hero.MaxHp * .85f);
}

TEST_F(ManyHeroesTest, FinalBurnKillsAHeroWithFullHealthDespiteRounding) {
    Rival& hero = AddRival({0, 0});
    for (float health : {100.f, 103.f, 700.835f}) {  // the last two values leave some health because of rounding
        hero.Set();
        hero.Hp = hero.MaxHp = health;
        hero.BurnTime(20);
        Pass(4 * .45 + .1);
        EXPECT_EQ(hero.Hp, 0) << health;
    }
}

TEST_F(ManyHeroesTest, TitansUseOnlyTheirHeroAbilityAndHaveNormalStatsInTheNextRound) {
    const TitanConfigEntity& config = Base::TitanConfig();
    Rival &titan = AddRival({0, 0}), &other = AddRival({30, 0});
    Learn(titan, AbilityType::BatmanBoomerang, "More");
    Learn(titan, AbilityType::ShieldCaptain);
    titan.BecomeTitan();
    EXPECT_FLOAT_EQ(titan.Hp, other.MaxHp * (1 + config.GiantHpMul));
    EXPECT_FLOAT_EQ(titan.Dmg, other.Dmg * (1 + config.GiantDmgMul));
    EXPECT_EQ(Physics::FindColliders(Shape::MakeCircle({0, 0}, 1), LayerInt::HitEnemy).size(), 1);
    WaitForShots(titan);
    Pass(1);
    ASSERT_EQ(GetShots(titan).size(), Tuning().BatmanBoomerangNumber)
        << "titans have neither branches nor other abilities";
    EXPECT_FLOAT_EQ(GetShots(titan)[0]->Owner().Scale.X, 1 + config.GiantAbilitySizeMul);

    titan.Hit({.Agent = ObjectTag::Hero, .Value = 1e9f, .Source = &other});
    EXPECT_FALSE(titan.IsTitan);
    EXPECT_EQ(other.Streak, 1);
    titan.ResetForRound();
    EXPECT_FLOAT_EQ(titan.Hp, other.Hp);
    EXPECT_FLOAT_EQ(titan.Dmg, other.Dmg);
    EXPECT_EQ(Physics::FindColliders(Shape::MakeCircle({0, 0}, 1), LayerInt::HitHero).size(), 1);
}
