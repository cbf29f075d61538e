#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/Breakable.h"
#include "battle/map/Drops.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "tests/battle/AbilityFixture.h"

// Tests for supply planes and for loot on the ground.
namespace {
// Battle rules that record dropped loot and nuclear explosions.
class RecordingRules : public BattleRules {
public:
    std::vector<LootData> Loot;
    std::vector<float> NuclearDamages;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Loot.push_back(loot); }
    void ApplyNuclearExplosion(DamageData damage) override { NuclearDamages.push_back(damage.Value); }
};

class SuppliesTest : public AbilityFixture {};
}  // namespace

TEST_F(SuppliesTest, HeroesOpenCratesAfterTheyHaveLanded) {
    auto& rules = World::GetScene().AddChild("rules").AddComponent<RecordingRules>();
    World::GetScene().AddChild("player").AddComponent<Player>();
    Learn(AbilityType::Provision, "Shoes IceCream");
    auto addLargeCollider = [](Object& who) -> Object& {
        auto& feet = who.AddChild("feet").AddComponent<Circle>();
        feet.Radius = 20;
        feet.Layer = LayerInt::HitEnemy;  // titans use this layer as well
        return feet.Owner();
    };
    addLargeCollider(AddTarget({}).Owner());
    Object& feet = addLargeCollider(hero->Owner());
    Pass(4.5);
    EXPECT_TRUE(rules.Loot.empty()) << "falling crates cannot be opened";
    feet.SetActive(false);
    Pass(3.5);
    EXPECT_TRUE(rules.Loot.empty()) << "enemies cannot open crates";
    feet.SetActive(true);
    Pass(.1);
    EXPECT_EQ(rules.Loot.size(), 4u);
    EXPECT_EQ(std::ranges::count(rules.Loot, LootData(LootType::Shoe, Tuning().PerSpeedShoeProvisionEl)), 1);
    EXPECT_EQ(std::ranges::count(rules.Loot, LootData(LootType::Ice, Tuning().TimeIceProvisionEl)), 1);
}

TEST_F(SuppliesTest, CratesContainOnlyUsefulLoot) {
    const Breakable::Content content{.Coin = 10, .Hp = .1f, .Diamond = 1, .Weights = {1, 1, 1, 1}};
    auto& rules = World::GetScene().AddChild("rules").AddComponent<BattleRules>();
    auto drawTypes = [&] {
        std::set<std::string> types;
        for (int i = 0; i < 500; i++) {
            LootData loot = content.PickRandomLoot();
            types.insert(loot.AsCurrency() ? "money" : GetEnumName(loot.Type));
        }
        return types;
    };
    EXPECT_EQ(drawTypes(), (std::set<std::string>{"Hp", "Magnet", "money"}));
    rules.DropsLoot = false;
    EXPECT_EQ(drawTypes(), (std::set<std::string>{"Hp", "money"})) << "magnets are useless without orbs";
    rules.GrantsMoney = false;
    EXPECT_EQ(drawTypes(), std::set<std::string>{"Hp"});
}

TEST_F(SuppliesTest, EveryThirdAirAttackEndsWithANuclearBomb) {
    auto& rules = World::GetScene().AddChild("rules").AddComponent<RecordingRules>();
    AddEvolutions(hero->LearntAbilities, AbilityType::AirBomb, "Ultimate");
    AbilityEntity row = *Base::Ability.Find(int(AbilityType::AirBomb));
    row.Base = {{AbilityUp::Dmg, 2}, {AbilityUp::Number, 5}, {AbilityUp::Cooldown, 4}};
    row.Cooldown = {};
    long bombsBefore = On::AirBombEvent.PostCount, endedBefore = On::StopNuclear.PostCount;
    abilities->AddOrLevelUpAbility(row);
    Pass(1 + 4 * 5 + 3.5);
    EXPECT_EQ(On::AirBombEvent.PostCount, bombsBefore + 30);
    EXPECT_EQ(rules.NuclearDamages, (std::vector<float>{20, 20}));
    EXPECT_EQ(On::StopNuclear.PostCount, endedBefore + 1) << "the second explosion has not ended yet";
}

TEST_F(SuppliesTest, HealthFromAKillLandsWhereItWasDropped) {
    struct Ground : BattleRules {
        void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override {
            Drops::SpawnLoot(loot, origin, motion);
        }
    };
    World::GetScene().AddChild("rules").AddComponent<Ground>();
    Learn(AbilityType::Emergency).Attributes.Rate = 1;
    On::KillEnemy.Post({.Agent = hero, .Position = {20, 30}});
    Pass(1);
    auto* pickup = World::Find<Pickup>();
    ASSERT_TRUE(pickup);
    EXPECT_LT(Distance(pickup->Owner().WorldPosition(), {20, 30.35f}), .001f);
}

TEST_F(SuppliesTest, PickupsDisappearAfterTheirLifetime) {
    auto& health = *Pool::Spawn<Pickup>(*Template::Find("Prefabs/Item/Hp"), World::GetScene());
    health.DisappearAfter(1);
    Ref<Pickup> pickup(health);
    Pass(.9);
    EXPECT_TRUE(pickup);
    Pass(.5);
    EXPECT_FALSE(pickup);
}
