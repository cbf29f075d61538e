// What all enemies do.
#include "battle/enemies/KillLoot.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/run/Zone.h"
#include "tests/battle/enemies/EnemyField.h"

namespace {
class EnemyTest : public EnemyField {};
}  // namespace

TEST_F(EnemyTest, ItAppearsWalksUpAndBites) {
    Target& target = MakeTarget();
    Enemy& enemy = Spawn(0, {4, 0});
    enemy.Hit(Blow(50));
    EXPECT_EQ(enemy.Hp, 100) << "nobody can hurt it before it has appeared";
    Pass(.3);
    EXPECT_EQ(enemy.Position(), Point(4, 0));
    Pass(1);
    EXPECT_LT(enemy.Position().X, 3);
    EXPECT_FALSE(enemy.IsFacingRight());
    EXPECT_TRUE(target.When.empty());
    Pass(5);
    EXPECT_NEAR(enemy.Position().X, 1, .05) << "it stops where it can reach him";
    ASSERT_GE(target.When.size(), 3u);
    EXPECT_NEAR(target.When[1] - target.When[0], row.DelayAttack, .02);
    EXPECT_EQ(target.Lost, 10 * float(target.When.size()));
}

TEST_F(EnemyTest, ACrowdLeavesEverybodyRoom) {
    constexpr float figure = 1;  // the width of a picture
    std::vector<Enemy*> crowd;
    for (int i = 0; i < 120; i++) crowd.push_back(&Spawn(0, {6 + float(i % 10), float(i / 10) - 6}));
    Pass(20);
    float room = 0;
    for (Enemy* one : crowd) {
        float nearest = 100;
        for (Enemy* other : crowd)
            if (other != one) nearest = std::min(nearest, Distance(one->Position(), other->Position()));
        room += nearest / float(crowd.size());
    }
    EXPECT_GT(room, 1.2f * figure);
    auto isNear = [](Enemy* one) { return Distance(one->Position(), {0, 0}) < 1.5f; };
    EXPECT_GE(std::ranges::count_if(crowd, isNear), 3) << "and still they come";
}

TEST_F(EnemyTest, WhoeverTouchesItIsHurtEveryHalfSecond) {
    Target& target = MakeTarget();
    row.Dmg = 0;
    Enemy& enemy = Spawn(0, {0, 0});
    Pass(.5);
    ASSERT_EQ(target.When.size(), 1u) << "at once";
    Pass(1.1);
    ASSERT_EQ(target.When.size(), 3u);
    EXPECT_NEAR(target.When[2] - target.When[1], .5, .02);
    EXPECT_EQ(target.Lost, 9) << "a touch never grows weaker";
    target.Owner().Position = {9, 9};
    Pass(1);
    EXPECT_EQ(target.When.size(), 3u);
    target.Owner().Position = {0, 0};
    Pass(.1);
    EXPECT_EQ(target.When.size(), 4u);
    enemy.Die(nullptr);
    Pass(1);
    EXPECT_EQ(target.When.size(), 4u) << "the dead hurt nobody";
}

TEST_F(EnemyTest, WhoFallsByItsTouchIsNotHurtWhereverHeStandsUp) {
    Target& target = MakeTarget();
    target.FallsAtOnce = true;
    row.Dmg = 0;
    Spawn(0, {0, 0});
    Pass(.5);
    ASSERT_EQ(target.When.size(), 1u);
    target.Owner().Position = {9, 9};
    target.FallsAtOnce = false;
    target.Owner().FindInChildren<Circle>()->SetEnabled(true);
    Pass(2);
    EXPECT_EQ(target.When.size(), 1u);
}

TEST_F(EnemyTest, EachKillIsToldOnce) {
    Enemy& enemy = Spawn(0, {4, 0});
    Pass(.5);
    enemy.Burn(1, nullptr);
    enemy.Hit(Blow(500));
    enemy.Hit(Blow(500));
    enemy.Die(nullptr);
    enemy.Despawn();
    Pass(.3);
    ASSERT_EQ(died.size(), 1u);
    EXPECT_EQ(died[0].Victim, &enemy);
    EXPECT_EQ(died[0].Position, enemy.Position()) << "it walks no further";
    EXPECT_TRUE(enemy.Owner().IsActive()) << "while it falls";
    Pass(1);
    EXPECT_FALSE(enemy.Owner().IsActive());

    Enemy& next = Spawn(0, {4, 0});
    EXPECT_EQ(&next, &enemy) << "the pool lends the same one again";
    Pass(.5);
    EXPECT_EQ(next.Hp, 100);
    EXPECT_TRUE(next.IsFighting() && !next.IsBurning());
    next.Despawn();
    Pass(1);
    EXPECT_EQ(died.size(), 1u) << "who leaves is not counted";
}

TEST_F(EnemyTest, FlamesCountOnceInAWhile) {
    Enemy& enemy = Spawn(0, {4, 0});
    Pass(.5);
    DamageData flame = Blow(10);
    flame.IsFlame = true;
    enemy.Hit(flame);
    Pass(.2);
    enemy.Hit(flame);
    enemy.Hit(Blow(10));
    EXPECT_EQ(enemy.Hp, 90) << "and keep everything else away";
    Pass(.3);
    enemy.Hit(flame);
    EXPECT_EQ(enemy.Hp, 80);
}

TEST_F(EnemyTest, FrozenAndStunnedItDoesNothing) {
    Target& target = MakeTarget();
    Enemy& enemy = Spawn(0, {.9f, 0});
    Pass(.45);  // its bite has begun
    enemy.Freeze(1, ObjectTag::Hero);
    Pass(.9);
    EXPECT_TRUE(target.When.empty());
    Pass(.4);
    EXPECT_EQ(target.When.size(), 1u) << "then it goes on where it was";
    enemy.Owner().Position = {5, 0};
    enemy.ExplosionForce({.Value = 20});
    enemy.Stun(1);  // ends the push too
    Point at = enemy.Position();
    Pass(.9);
    EXPECT_EQ(enemy.Position(), at);
    Pass(.5);
    EXPECT_NE(enemy.Position(), at);
}

TEST_F(EnemyTest, WhoIsLeftBehindAppearsAgainBesideThePlayer) {
    auto& player = World::GetScene().AddChild("player").Add<Player>();
    player.SetEnabled(false);
    Enemy& enemy = Spawn(0, {15, 0});
    Pass(1);
    EXPECT_GT(enemy.Position().X, 12);
    player.Owner().Position = {-10, 0};
    Pass(.05);
    float distance = Distance(enemy.Position(), player.Position());
    Vec range = Tuning().RadiusSpawnEnemyWhenTeleport;
    EXPECT_TRUE(distance >= range.X - .01f && distance <= range.Y) << distance;
    EXPECT_FALSE(enemy.IsFighting());
    Pass(.5);
    EXPECT_TRUE(enemy.IsFighting());
}

TEST_F(EnemyTest, OthersHoldStillWhileABossIsAnnounced) {
    Enemy& walker = Spawn(0, {4, 0});
    Pass(1);
    Enemy& boss = Spawn(1, {0, 4});
    On::SpawnBoss.Post(boss);
    Point at = walker.Position();
    long told = On::ShowAlert.Posts;
    Pass(1);
    EXPECT_EQ(On::ShowAlert.Posts, told + 1);
    EXPECT_EQ(walker.Position(), at);
    EXPECT_FALSE(boss.IsFighting());
    On::HideAlert.Post(boss);
    Pass(.1);
    EXPECT_NE(walker.Position(), at);
    EXPECT_TRUE(boss.IsFighting());
}

TEST_F(EnemyTest, AKillLeavesLootAndALeaverDoesNot) {
    auto& notes = World::GetScene().AddChild("rules").Add<Notes>();
    Live::Zone.SetZone(0);
    Live::Zone.SetLevel(0);
    auto kill = [&](int count, bool quietly = false) {
        for (int i = 0; i < count; i++) {
            Enemy& enemy = Spawn(0, {9, 0});
            Pass(.45);
            quietly ? enemy.Despawn() : enemy.Hit(Blow(500));
        }
    };
    row.Rarity = MonsterRarity::Elite;
    kill(50);
    int orbs = notes.Dropped[LootType::Exp1] + notes.Dropped[LootType::Exp2] + notes.Dropped[LootType::Exp3];
    EXPECT_EQ(orbs, 50);
    EXPECT_EQ(notes.Dropped[LootType::Magnet], 50);
    EXPECT_GT(notes.Dropped[LootType::Currency], 0);
    EXPECT_EQ(died.back().Exp, 5);

    Live::Zone.SetLevel(4);  // where only the boss counts
    notes.Dropped.clear();
    kill(5);
    EXPECT_EQ(notes.Dropped.count(LootType::Exp1), 0u);
    EXPECT_EQ(died.back().Exp, 0);
    notes.Dropped.clear();
    kill(20, true);
    EXPECT_EQ(notes.Dropped, (std::map<LootType, int>{{LootType::Magnet, 20}})) << "an elite always leaves his magnet";
    Live::Zone.SetLevel(0);
}

TEST_F(EnemyTest, AnEventsRunStaysWhatItBeganAsWhateverIsCelebratedMeanwhile) {
    auto& notes = World::GetScene().AddChild("rules").Add<Notes>();
    Live::Zone.SetZone(Constant::ChristmasZoneId);
    Live::Zone.SetDifficulty(Difficulty::Hard);
    for (bool isChristmas : {true, false}) {
        Save::Christmas.ChristmasEnable = isChristmas;
        Save::Halloween.HalloweenEnable = !isChristmas;
        notes.Dropped.clear();
        for (int i = 0; i < 300; i++) {
            Enemy& enemy = Spawn(0, {9, 0});
            EXPECT_FLOAT_EQ(enemy.MaxHp, row.Hp * (1 + Base::ChristmasMode[Difficulty::Hard].HpBonus));
            DropKillLoot(enemy);
            enemy.Despawn();
        }
        EXPECT_GT(notes.Dropped[LootType::ChristmasBox], 0);
    }
    Save::Halloween.HalloweenEnable = false;
    Live::Zone.Clear();
    Live::Zone.SetZone(0);
    EXPECT_FLOAT_EQ(Spawn(0, {9, 0}).MaxHp, row.Hp);
}

TEST_F(EnemyTest, BarrelsSetEachOtherOff) {
    Target& target = MakeTarget();
    auto& player = World::GetScene().AddChild("player").Add<Player>();
    player.SetEnabled(false);
    player.Dmg.Base = 10;
    const GameConfig& t = Tuning();
    auto put = [](float x) {
        Object& barrel = Pool::Spawn(*Template::Find("Prefabs/Petro"), World::GetScene());
        barrel.Position = {x, 0};
        return &barrel;
    };
    Object *first = put(2), *second = put(4);
    Pass(.1);
    for (int i = 0; i < t.LifePetro; i++) {
        Pass(t.DelayPetro + .5);
        EXPECT_TRUE(first->IsActive()) << i;
        first->Get<IHit>()->Hit(Blow(1));
    }
    Pass(t.DelayPetro - .1);
    EXPECT_EQ(target.Lost, 0);
    Pass(.4);
    EXPECT_FALSE(first->IsActive());
    EXPECT_FALSE(second->IsActive()) << "at once";
    EXPECT_FLOAT_EQ(target.Lost, 10 * t.PerDmgPetro2Hero) << "it is the player's own strength that hurts him";
}
