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
#include "tests/support/Branches.h"
#include "tests/support/Templates.h"

namespace {
// A hero with picks of his own and more health than a test takes.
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
COMPONENT(Rival, Hero)

class ManyHeroesTest : public testing::Test {
protected:
    ManyHeroesTest() {
        LoadBattleTemplates();
        static const std::vector<FileError> faults = [] {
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
        for (auto& f : faults) ADD_FAILURE() << f.ToText();
        Begin();
    }
    static void Begin() {
        World::ReplaceScene("rivals");
        Object& battle = World::GetScene().AddChild("battle");
        battle.Add<Camera>();
        battle.Add<Pickups>();
    }
    static Rival& Enter(Point where) {
        auto& rival = *Template::Find("Test/Rival")->Instantiate(World::GetScene()).Get<Rival>();
        rival.Owner().Position = where;
        rival.Set();
        return rival;
    }
    static void Learn(Hero& hero, AbilityType kind, const std::string& branches = "") {
        hero.Picks.AcceptAbility(int(kind));
        Evolve(hero.Picks, kind, branches);
        hero.Get<ApplyAbility>()->LearnNewPicks();
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }
    static std::vector<Bullet*> ShotsOf(const Hero& hero) {
        auto shots = World::GetScene().FindAllInChildren<Bullet>();
        std::erase_if(shots, [&](Bullet* shot) { return !shot->IsActive() || shot->Source.Get() != &hero; });
        return shots;
    }
    static std::vector<Bullet*> FirstShotsOf(const Hero& hero) {
        for (int i = 0; i < 600 && ShotsOf(hero).empty(); i++) StepWorld();
        return ShotsOf(hero);
    }
    // The names of all that is in the scene and switched on.
    static std::vector<std::string> Left() {
        std::vector<std::string> names;
        for (auto& o : World::GetScene().Children())
            if (o->IsSelfActive()) names.push_back(o->Name);
        return names;
    }
};
}  // namespace

TEST_F(ManyHeroesTest, EachThrowsWithHisOwnBranches) {
    Rival &plain = Enter({-20, 0}), &evolved = Enter({20, 0});
    Learn(plain, AbilityType::BatmanBoomerang);
    Learn(evolved, AbilityType::BatmanBoomerang, "More");
    EXPECT_EQ(FirstShotsOf(plain).size(), Tuning().BatmanBoomerangNumber);
    EXPECT_EQ(FirstShotsOf(evolved).size(), Tuning().BatmanBoomerangNumberEvolve2);
}

TEST_F(ManyHeroesTest, EachAimsHisOwnWay) {
    Rival &up = Enter({-5, 0}), &down = Enter({5, 0});
    up.Heading = Direction::FromDegrees(90);
    down.Heading = Direction::FromDegrees(-90);
    for (Rival* rival : {&up, &down}) Learn(*rival, AbilityType::MegaPunch);
    for (Rival* rival : {&up, &down}) {
        auto fists = FirstShotsOf(*rival);
        ASSERT_EQ(fists.size(), 1);
        EXPECT_NEAR(fists[0]->Owner().Rotation, rival->Heading.AngleDegrees(),
                    Tuning().Tournament_MaxOffsetRandomAngleAbility);
    }
}

TEST_F(ManyHeroesTest, WhoIsDestroyedInMidThrowTakesHisLettersAlong) {
    Rival &gone = Enter({-20, 0}), &stays = Enter({20, 0});
    for (Rival* rival : {&gone, &stays}) Learn(*rival, AbilityType::BatmanBoomerang);
    Ref<Bullet> letter = FirstShotsOf(gone).at(0);
    Pass(.3);
    gone.Owner().Destroy();
    Pass(.1);
    EXPECT_FALSE(letter);
    EXPECT_FALSE(ShotsOf(stays).empty());
}

TEST_F(ManyHeroesTest, NothingStaysOfAHeroWhoIsDestroyed) {
    for (auto& ability : Base::Ability) {
        if (ability.Style != AbilityStyle::Attack) continue;
        if (ability.Type == AbilityType::Provision) continue;  // crates are for anybody
        Begin();
        Rival &gone = Enter({0, 0}), &other = Enter({2, 0});
        for (int step = 0; step <= AbilityModel::Ultimate; step++) gone.Picks.AcceptEvolution(ability.Index, step);
        Learn(gone, ability.Type);
        Pass(ability.Delay + 1.2);
        gone.Owner().Destroy();
        other.Owner().Destroy();
        for (int i = 0; i < 20 && Left().size() > 1; i++) Pass(1);
        EXPECT_EQ(Left(), std::vector<std::string>{"battle"}) << NameOf(ability.Type);
    }
}

TEST_F(ManyHeroesTest, WhoeverComesFirstPicksItUp) {
    Rival &far = Enter({9, 0}), &near = Enter({0, 0});
    for (Rival* rival : {&far, &near}) rival->SetHp(1);
    Drops::Spawn({LootType::Hp, .5f}, {0, 0});
    Pass(.6);
    near.Owner().Position = Pickups::S()->GetAll().at(0)->Owner().WorldPosition();
    Pass(1);
    EXPECT_GT(near.Hp, 1);
    EXPECT_EQ(far.Hp, 1);
}

TEST_F(ManyHeroesTest, AnOrbThatAMagnetCatchesInTheAirFliesStraightToHim) {
    Rival& hero = Enter({0, 0});
    Drops::Spawn(LootData(LootType::Exp1), {4, 0});
    Pass(.1);
    Pickups::S()->AttractOrbs(hero);
    Object& orb = Pickups::S()->GetAll().at(0)->Owner();
    float longestStep = 0;
    for (int step = 0; step < 60 && orb.IsSelfActive(); step++) {
        Point before = orb.WorldPosition();
        StepWorld();
        if (orb.IsSelfActive()) longestStep = std::max(longestStep, Distance(before, orb.WorldPosition()));
    }
    EXPECT_FALSE(orb.IsSelfActive());
    EXPECT_LT(longestStep, .5f);
}

TEST_F(ManyHeroesTest, TheLastBurnTakesAShareAndLetsNoOtherIn) {
    Rival& hero = Enter({0, 0});
    hero.BurnTime(5);
    hero.Burn(1000, nullptr);
    Pass(1);
    EXPECT_FLOAT_EQ(hero.Hp, hero.MaxHp * .85f);
    hero.RemoveBurn();
    Pass(1);
    EXPECT_FLOAT_EQ(hero.Hp, hero.MaxHp * .85f);
}

TEST_F(ManyHeroesTest, FiveFifthsOfTheLastBurnFellWhomNobodyHasHurt) {
    Rival& hero = Enter({0, 0});
    for (float health : {100.f, 103.f, 700.835f}) {  // of the last two, rounding leaves something
        hero.Set();
        hero.Hp = hero.MaxHp = health;
        hero.BurnTime(20);
        Pass(4 * .45 + .1);
        EXPECT_EQ(hero.Hp, 0) << health;
    }
}

TEST_F(ManyHeroesTest, ATitanKeepsOnlyHisOwnAbilityAndGivesAllBack) {
    const TitanConfigEntity& config = Base::TitanConfig();
    Rival &titan = Enter({0, 0}), &other = Enter({30, 0});
    Learn(titan, AbilityType::BatmanBoomerang, "More");
    Learn(titan, AbilityType::ShieldCaptain);
    titan.BecomeTitan();
    EXPECT_FLOAT_EQ(titan.Hp, other.MaxHp * (1 + config.GiantHpMul));
    EXPECT_FLOAT_EQ(titan.Dmg, other.Dmg * (1 + config.GiantDmgMul));
    EXPECT_EQ(Physics::FindColliders(Shape::Circle({0, 0}, 1), LayerInt::HitEnemy).size(), 1);
    FirstShotsOf(titan);
    Pass(1);
    ASSERT_EQ(ShotsOf(titan).size(), Tuning().BatmanBoomerangNumber) << "no branch, and no shields";
    EXPECT_FLOAT_EQ(ShotsOf(titan)[0]->Owner().Scale.X, 1 + config.GiantAbilitySizeMul);

    titan.Hit({.Agent = ObjectTag::Hero, .Value = 1e9f, .Source = &other});
    EXPECT_FALSE(titan.IsTitan);
    EXPECT_EQ(other.Streak, 1);
    titan.ResetForRound();
    EXPECT_FLOAT_EQ(titan.Hp, other.Hp);
    EXPECT_FLOAT_EQ(titan.Dmg, other.Dmg);
    EXPECT_EQ(Physics::FindColliders(Shape::Circle({0, 0}, 1), LayerInt::HitHero).size(), 1);
}
