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

    EnemyBattleFood& Send(int id, Point from, float toX) {
        auto& enemy = dynamic_cast<EnemyBattleFood&>(Spawn(id, from));
        enemy.SetMove(from.X, toX);
        return enemy;
    }

    // Creates lanes between x = -13 and 13 and between y = -7 and 7.
    static ZoneBattleFood& Lanes() {
        Object& object = World::GetScene().AddChild("zone");
        auto place = [&](Point where) {
            Object& child = object.AddChild("place");
            child.Position = where;
            return &child;
        };
        auto& zone = object.Add<ZoneBattleFood>();
        zone.posLeft = place({-13, 0});
        zone.posRight = place({13, 0});
        zone.posTop = place({0, 7});
        zone.posBottom = place({0, -7});
        zone.supportPlane = Template::Find("Prefabs/SupportPlaneBF");
        return zone;
    }
};
}  // namespace

TEST_F(PizzaTest, ThievesWalkThroughEachOtherAndTheHeroAndLeaveNothing) {
    Camera::S()->Size = 2;  // enemies disappear only outside of the screen
    auto gone = On::DisappearEnemyBF.Posts, killed = On::DieEnemy.Posts;
    EnemyBattleFood& thief = Send(minion, {-3, 0}, 3);
    Send(minion, {3, 0}, -3);
    Pass(1);
    thief.Freeze(1, ObjectTag::Hero);
    Pass(2);
    EXPECT_NEAR(thief.Position().X, 0, .1);
    EXPECT_NEAR(thief.Position().Y, 0, .001);
    Pass(2.2);
    EXPECT_EQ(On::DisappearEnemyBF.Posts - gone, 2);
    EXPECT_EQ(On::DieEnemy.Posts, killed);
    EXPECT_GE(skin->Took(Base::Enemy[minion].BodyDamage), 2);
    EXPECT_TRUE(rules->Dropped.empty());
}

TEST_F(PizzaTest, AKillDropsItsLoadOnceAndOnlyTheBigOneIsAnnounced) {
    auto warned = On::WarningEnemy.Posts;
    for (int id : {minion, big}) {
        EnemyBattleFood& thief = Send(id, {-3, 5}, 3);
        thief.Hit({.Value = 9999});
        thief.Hit({.Value = 9999});
    }
    ASSERT_EQ(rules->Dropped.size(), 2);
    EXPECT_EQ(rules->Dropped[0].Type, LootType::Pizza);
    EXPECT_EQ(rules->Dropped[0].Number(), 2);
    EXPECT_EQ(rules->Dropped[1].Number(), 10);
    EXPECT_EQ(On::WarningEnemy.Posts - warned, 1);
}

TEST_F(PizzaTest, ABlastThrowsAThiefBackButNotOffTheStreet) {
    EnemyBattleFood& thief = Send(minion, {-3, 7}, 13);
    thief.ExplosionForce({.Form = {-2, 6}, .Value = tuning.ForceFireExplode});
    Pass(.2);
    EXPECT_LT(thief.Position().X, -6);
    EXPECT_NEAR(thief.Position().Y, 7, .001);
}

TEST_F(PizzaTest, StreamsKeepToTheStreetAndEndQuietly) {
    hero->Position = {0, 30};
    ZoneBattleFood& zone = Lanes();
    On::SpawnEnemyBattleFood.Post();
    Pass(4.5);
    ASSERT_EQ(factory->GetLivingEnemies().size(), 4);
    for (Enemy* thief : factory->GetLivingEnemies()) {
        EXPECT_NEAR(thief->Position().Y, 7, .001);
        EXPECT_FLOAT_EQ(thief->MaxHp, float(Base::Enemy[minion].Hp) * (1 + Live::ZoneBF.GetEntity().HpBonus));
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

TEST_F(PizzaTest, ACrateBreaksAtTheFourthHitAfterItHasLanded) {
    Ark& crate = *Pool::Spawn<Ark>(*Template::Find("Prefabs/ArkBF"), World::GetScene());
    crate.HiddenLoot = {LootType::Ice, tuning.TimeIceBF};
    crate.FallTo({4, 0}, 12, false);
    auto reached = [&] { return FindAttackTargets(Shape::Circle(crate.Owner().WorldPosition(), 1), nullptr); };
    Pass(.3);
    EXPECT_TRUE(reached().empty());
    Pass(2);
    for (int hit = 0; hit < 4; hit++) {
        EXPECT_TRUE(rules->Dropped.empty());
        ASSERT_EQ(reached().size(), 1);
        reached()[0]->Owner().FindInParents<IHit>()->Hit({.Value = 9999});
    }
    ASSERT_EQ(rules->Dropped.size(), 1);
    EXPECT_EQ(rules->Dropped[0].Type, LootType::Ice);
}

TEST_F(PizzaTest, TheNukeHitsBothKindsOfThieves) {
    tuning.PerDmgNuclear = 3;
    Send(minion, {-9, 5}, 13);
    Send(big, {9, -5}, -13);
    BattleFoodGame().ApplyNuclearHit({.Value = 10});
    ASSERT_EQ(factory->GetLivingEnemies().size(), 2);
    for (Enemy* thief : factory->GetLivingEnemies()) EXPECT_FLOAT_EQ(thief->MaxHp - thief->Hp, 30);
}

TEST_F(PizzaTest, StarsLightExactlyAtTheirMilestones) {
    for (auto [pizzas, stars] : {std::pair{74, 0}, {75, 1}, {149, 1}, {150, 2}, {284, 2}, {285, 3}, {900, 3}}) {
        Live::ZoneBF.Pizza = pizzas;
        EXPECT_EQ(Live::ZoneBF.GetStarCount(), stars) << pizzas;
    }
}
