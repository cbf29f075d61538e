// What planes bring, and what lies on the ground.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/Breakable.h"
#include "battle/map/Drops.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "tests/battle/School.h"

namespace {
// What planes bring is told to the rules of the battle.
class Sky : public BattleRules {
public:
    std::vector<LootData> Found;
    std::vector<float> Blasts;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Found.push_back(loot); }
    void ApplyNuclearHit(DamageData damage) override { Blasts.push_back(damage.Value); }
};

class SuppliesTest : public School {};
}  // namespace

TEST_F(SuppliesTest, SuppliesComeDownAndAreFoundByTheHeroWhoWalksIntoThem) {
    auto& sky = World::GetScene().AddChild("rules").Add<Sky>();
    World::GetScene().AddChild("player").Add<Player>();
    Learn(AbilityType::Provision, "Shoes IceCream");
    auto beEverywhere = [](Object& who) -> Object& {
        auto& feet = who.AddChild("feet").Add<Circle>();
        feet.Radius = 20;
        feet.Layer = LayerInt::HitEnemy;  // a titan is on that side too
        return feet.Owner();
    };
    beEverywhere(Other({}).Owner());
    Object& feet = beEverywhere(hero->Owner());
    Pass(4.5);
    EXPECT_TRUE(sky.Found.empty()) << "nobody reaches them in the air";
    feet.SetActive(false);
    Pass(3.5);
    EXPECT_TRUE(sky.Found.empty()) << "they are not for enemies";
    feet.SetActive(true);
    Pass(.1);
    EXPECT_EQ(sky.Found.size(), 4u);
    EXPECT_EQ(std::ranges::count(sky.Found, LootData(LootType::Shoe, Tuning().PerSpeedShoeProvisionEl)), 1);
    EXPECT_EQ(std::ranges::count(sky.Found, LootData(LootType::Ice, Tuning().TimeIceProvisionEl)), 1);
}

TEST_F(SuppliesTest, NothingIsFoundThatWouldNotCount) {
    const Breakable::Content finds{.Coin = 10, .Hp = .1f, .Diamond = 1, .Weights = {1, 1, 1, 1}};
    auto& rules = World::GetScene().AddChild("rules").Add<BattleRules>();
    auto kinds = [&] {
        std::set<std::string> found;
        for (int i = 0; i < 500; i++) {
            LootData find = finds.DrawLoot();
            found.insert(find.Currency() ? "money" : NameOf(find.Type));
        }
        return found;
    };
    EXPECT_EQ(kinds(), (std::set<std::string>{"Hp", "Magnet", "money"}));
    rules.DropsLoot = false;
    EXPECT_EQ(kinds(), (std::set<std::string>{"Hp", "money"})) << "there are no orbs";
    rules.GrantsMoney = false;
    EXPECT_EQ(kinds(), std::set<std::string>{"Hp"});
}

TEST_F(SuppliesTest, EveryThirdBomberEndsWithAGreatBlast) {
    auto& sky = World::GetScene().AddChild("rules").Add<Sky>();
    Evolve(hero->Picks, AbilityType::AirBomb, "Ultimate");
    AbilityEntity row = *Base::Ability.Find(int(AbilityType::AirBomb));
    row.Base = {{AbilityUp::Dmg, 2}, {AbilityUp::Number, 5}, {AbilityUp::Cooldown, 4}};
    row.Cooldown = {};
    long strikes = On::AirBombEvent.Posts, calm = On::StopNuclear.Posts;
    school->AddLevel(row);
    Pass(1 + 4 * 5 + 3.5);
    EXPECT_EQ(On::AirBombEvent.Posts, strikes + 30);
    EXPECT_EQ(sky.Blasts, (std::vector<float>{20, 20}));
    EXPECT_EQ(On::StopNuclear.Posts, calm + 1) << "the dust of the second has not settled";
}

TEST_F(SuppliesTest, TheHeartOfAKillHopsOnTheSpot) {
    struct Ground : BattleRules {
        void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override {
            Drops::Spawn(loot, origin, motion);
        }
    };
    World::GetScene().AddChild("rules").Add<Ground>();
    Learn(AbilityType::Emergency).Attributes.Rate = 1;
    On::KillEnemy.Post({.Agent = hero, .Position = {20, 30}});
    Pass(1);
    auto* heart = World::Find<Pickup>();
    ASSERT_TRUE(heart);
    EXPECT_LT(Distance(heart->Owner().WorldPosition(), {20, 30.35f}), .001f);
}

TEST_F(SuppliesTest, WhatSpoilsIsGoneWhenNobodyHasTakenIt) {
    auto& health = *Pool::Spawn<Pickup>(*Template::Find("Prefabs/Item/Hp"), World::GetScene());
    health.DisappearAfter(1);
    Ref<Pickup> lying(health);
    Pass(.9);
    EXPECT_TRUE(lying);
    Pass(.5);
    EXPECT_FALSE(lying);
}
