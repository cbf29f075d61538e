#include <set>

#include "battle/map/SupportPlane.h"
#include "modes/pizza/BattleFoodGame.h"
#include "modes/pizza/EnemyBattleFood.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/pizza/ZoneBattleFood.h"
#include "panels/dialogs/UIWarning.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int minion = 81, big = 82;

class PizzaTest : public Sparring {
protected:
    PizzaTest() { Live::ZoneBF = {LevelBF::Medium}; }
    ~PizzaTest() override { Live::ZoneBF = {}; }

    EnemyBattleFood& SpawnCarrier(int id, Point from, float toX) {
        auto& enemy = dynamic_cast<EnemyBattleFood&>(Spawn(id, from));
        enemy.SetWalkRange(from.X, toX);
        return enemy;
    }

    // Creates lanes between x = -13 and 13 and between y = -7 and 7.
    static ZoneBattleFood& CreateLanes() {
        Object& object = World::GetScene().AddChild("zone");
        auto addChild = [&](Point position) {
            Object& child = object.AddChild("place");
            child.Position = position;
            return &child;
        };
        auto& zone = object.AddComponent<ZoneBattleFood>();
        zone.posLeft = addChild({-13, 0});
        zone.posRight = addChild({13, 0});
        zone.posTop = addChild({0, 7});
        zone.posBottom = addChild({0, -7});
        zone.supportPlane = Template::Find("Prefabs/SupportPlaneBF");
        return zone;
    }
};
}  // namespace

TEST_F(PizzaTest, EnemiesWalkThroughFightersAndDisappearWithoutLoot) {
    Camera::GetCurrent()->Size = 2;  // small view, because enemies disappear only outside of the screen
    auto disappearedBefore = On::DisappearEnemyBF.PostCount, killedBefore = On::DieEnemy.PostCount;
    EnemyBattleFood& enemy = SpawnCarrier(minion, {-3, 0}, 3);
    SpawnCarrier(minion, {3, 0}, -3);
    Pass(1);
    enemy.Freeze(1, ObjectTag::Hero);
    Pass(2);
    EXPECT_NEAR(enemy.Position().X, 0, .1);
    EXPECT_NEAR(enemy.Position().Y, 0, .001);
    Pass(2.2);
    EXPECT_EQ(On::DisappearEnemyBF.PostCount - disappearedBefore, 2);
    EXPECT_EQ(On::DieEnemy.PostCount, killedBefore);
    EXPECT_GE(skin->Took(Base::Enemy[minion].BodyDamage), 2);
    EXPECT_TRUE(rules->Dropped.empty());
}

TEST_F(PizzaTest, KilledEnemiesDropPizzaOnceAndOnlyLargeOnesAreAnnounced) {
    auto warningsBefore = On::WarningEnemy.PostCount;
    for (int id : {minion, big}) {
        EnemyBattleFood& enemy = SpawnCarrier(id, {-3, 5}, 3);
        enemy.Hit({.Value = 9999});
        enemy.Hit({.Value = 9999});
    }
    ASSERT_EQ(rules->Dropped.size(), 2);
    EXPECT_EQ(rules->Dropped[0].Type, LootType::Pizza);
    EXPECT_EQ(rules->Dropped[0].GetIdOrAmount(), 2);
    EXPECT_EQ(rules->Dropped[1].GetIdOrAmount(), 10);
    EXPECT_EQ(On::WarningEnemy.PostCount - warningsBefore, 1);
}

TEST_F(PizzaTest, ExplosionsPushEnemiesOnlyAlongTheirLane) {
    EnemyBattleFood& enemy = SpawnCarrier(minion, {-3, 7}, 13);
    enemy.ExplosionForce({.Form = {-2, 6}, .Value = tuning.ForceFireExplode});
    Pass(.2);
    EXPECT_LT(enemy.Position().X, -6);
    EXPECT_NEAR(enemy.Position().Y, 7, .001);
}

TEST_F(PizzaTest, EnemiesStayInsideTheLanesAndAreRemovedAtTheEnd) {
    hero->Position = {0, 30};
    ZoneBattleFood& zone = CreateLanes();
    On::SpawnEnemyBattleFood.Post();
    Pass(4.5);
    ASSERT_EQ(factory->GetLivingEnemies().size(), 4);
    for (Enemy* enemy : factory->GetLivingEnemies()) {
        EXPECT_NEAR(enemy->Position().Y, 7, .001);
        EXPECT_FLOAT_EQ(enemy->MaxHp, float(Base::Enemy[minion].Hp) * (1 + Live::ZoneBF.GetDifficultyConfig().HpBonus));
    }

    tuning.RatioBombBF = tuning.RatioShieldBF = 1;
    tuning.RatioIceBF = tuning.RatioShoeBF = tuning.RatioGiantizationBF = -1;
    factory->GetLivingEnemies()[0]->Hit({.Value = 9999});
    zone.EndGame();
    Pass(12);
    std::multiset<LootType> dropped;
    for (const LootData& loot : rules->Dropped) dropped.insert(loot.Type);
    EXPECT_EQ(dropped, (std::multiset{LootType::Pizza, LootType::Bomb, LootType::Shield}));
    EXPECT_TRUE(factory->GetLivingEnemies().empty());
    EXPECT_TRUE(All("Prefabs/ArkBF").empty());
}

TEST_F(PizzaTest, LandedCratesBreakAfterFourHits) {
    Ark& crate = *Pool::Spawn<Ark>(*Template::Find("Prefabs/ArkBF"), World::GetScene());
    crate.HiddenLoot = {LootType::Ice, tuning.TimeIceBF};
    crate.FallTo({4, 0}, 12, Ark::LandingResult::StaysClosed);
    auto findTargets = [&] { return FindAttackTargets(Shape::MakeCircle(crate.Owner().WorldPosition(), 1), nullptr); };
    Pass(.3);
    EXPECT_TRUE(findTargets().empty());
    Pass(2);
    for (int hit = 0; hit < 4; hit++) {
        EXPECT_TRUE(rules->Dropped.empty());
        ASSERT_EQ(findTargets().size(), 1);
        findTargets()[0]->Owner().FindComponentInParents<IHit>()->Hit({.Value = 9999});
    }
    ASSERT_EQ(rules->Dropped.size(), 1);
    EXPECT_EQ(rules->Dropped[0].Type, LootType::Ice);
}

TEST_F(PizzaTest, NuclearHitDamagesBothKindsOfEnemies) {
    tuning.PerDmgNuclear = 3;
    SpawnCarrier(minion, {-9, 5}, 13);
    SpawnCarrier(big, {9, -5}, -13);
    BattleFoodGame().ApplyNuclearExplosion({.Value = 10});
    ASSERT_EQ(factory->GetLivingEnemies().size(), 2);
    for (Enemy* enemy : factory->GetLivingEnemies()) EXPECT_FLOAT_EQ(enemy->MaxHp - enemy->Hp, 30);
}

TEST_F(PizzaTest, StarsRequireTheExactNumberOfPizzas) {
    for (auto [pizzas, stars] : {std::pair{74, 0}, {75, 1}, {149, 1}, {150, 2}, {284, 2}, {285, 3}, {900, 3}}) {
        Live::ZoneBF.Pizza = pizzas;
        EXPECT_EQ(Live::ZoneBF.GetEarnedStarCount(), stars) << pizzas;
    }
}
