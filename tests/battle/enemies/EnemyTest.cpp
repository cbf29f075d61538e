// Tests for the behavior that all enemies share.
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

TEST_F(EnemyTest, AppearsWalksToTheTargetAndAttacks) {
    Target& target = MakeTarget();
    Enemy& enemy = Spawn(0, {4, 0});
    // The hit comes before any step has run, while the enemy is still appearing.
    enemy.Hit(MakeHit(50));
    EXPECT_EQ(enemy.Hp, 100) << "cannot be hurt before it has appeared";
    Pass(.3);
    EXPECT_EQ(enemy.Position(), Point(4, 0));
    Pass(1);
    // At a speed of 2, more than half a second of this second must go into walking to get from 4
    // to below 3.
    EXPECT_LT(enemy.Position().X, 3);
    EXPECT_FALSE(enemy.IsFacingRight());
    EXPECT_TRUE(target.HitTimes.empty());
    Pass(5);
    // The target is at 0 and RangeAttack is 1, so the enemy has to stop at about X = 1.
    EXPECT_NEAR(enemy.Position().X, 1, .05) << "stops within its attack range";
    ASSERT_GE(target.HitTimes.size(), 3u);
    EXPECT_NEAR(target.HitTimes[1] - target.HitTimes[0], row.DelayAttack, .02);
    // Each attack costs row.Dmg = 10. A single touch, which costs 3, would break this sum, so it
    // also shows that the enemy attacks from a distance.
    EXPECT_EQ(target.LostHealth, 10 * float(target.HitTimes.size()));
}

TEST_F(EnemyTest, CrowdsKeepSomeDistanceBetweenEnemies) {
    constexpr float enemyWidth = 1;  // width of an enemy
    std::vector<Enemy*> crowd;
    // Fills a grid of 10 columns and 12 rows with a spacing of 1. The integer division picks the
    // row: enemy 0 starts at (6, -6) and enemy 119 at (15, 5).
    for (int i = 0; i < 120; i++) crowd.push_back(&Spawn(0, {6 + float(i % 10), float(i / 10) - 6}));
    Pass(20);
    float averageDistance = 0;
    for (Enemy* enemy : crowd) {
        float nearest = 100;
        for (Enemy* other : crowd)
            if (other != enemy) nearest = std::min(nearest, Distance(enemy->Position(), other->Position()));
        // Adds up each enemy's distance to its nearest neighbor, already divided by the crowd
        // size, so the sum is the mean.
        averageDistance += nearest / float(crowd.size());
    }
    // The enemies start exactly 1 apart, so a mean above 1.2 is only reached if they push each
    // other away on their walk to the common target.
    EXPECT_GT(averageDistance, 1.2f * enemyWidth);
    auto isNear = [](Enemy* enemy) { return Distance(enemy->Position(), {0, 0}) < 1.5f; };
    EXPECT_GE(std::ranges::count_if(crowd, isNear), 3) << "some enemies reach the target";
}

TEST_F(EnemyTest, DamagesByTouchEveryHalfSecond) {
    Target& target = MakeTarget();
    // Without attack damage, the total of 9 below can only come from three touches with BodyDamage
    // = 3.
    row.Dmg = 0;
    Enemy& enemy = Spawn(0, {0, 0});
    Pass(.5);
    ASSERT_EQ(target.HitTimes.size(), 1u) << "immediately";
    Pass(1.1);
    ASSERT_EQ(target.HitTimes.size(), 3u);
    EXPECT_NEAR(target.HitTimes[2] - target.HitTimes[1], .5, .02);
    EXPECT_EQ(target.LostHealth, 9) << "each touch causes the same damage";
    target.Owner().Position = {9, 9};
    Pass(1);
    EXPECT_EQ(target.HitTimes.size(), 3u);
    // The touch starts anew when the target returns, so the next hit comes within .1 seconds
    // instead of after another half second.
    target.Owner().Position = {0, 0};
    Pass(.1);
    EXPECT_EQ(target.HitTimes.size(), 4u);
    enemy.Die(nullptr);
    Pass(1);
    EXPECT_EQ(target.HitTimes.size(), 4u) << "dead enemies cause no damage";
}

TEST_F(EnemyTest, TouchDamageEndsWhenTheTargetIsDisabled) {
    Target& target = MakeTarget();
    target.IsDisabledByHit = true;
    row.Dmg = 0;
    Spawn(0, {0, 0});
    Pass(.5);
    ASSERT_EQ(target.HitTimes.size(), 1u);
    // The target leaves before its collider is enabled again. At a speed of 2 the enemy cannot
    // cover the distance of almost 13 in two seconds, so another hit could only come from the old
    // touch.
    target.Owner().Position = {9, 9};
    target.IsDisabledByHit = false;
    target.Owner().FindComponentInChildren<Circle>()->SetEnabled(true);
    Pass(2);
    EXPECT_EQ(target.HitTimes.size(), 1u);
}

TEST_F(EnemyTest, PostsEachKillOnce) {
    Enemy& enemy = Spawn(0, {4, 0});
    Pass(.5);
    // Leaves the enemy burning when it dies, so that the check of the reused object below can show
    // that the fire was cleared.
    enemy.Burn(1, nullptr);
    // This hit exceeds the 100 health and kills. The three calls after it try to end the same life
    // again and must not post another death.
    enemy.Hit(MakeHit(500));
    enemy.Hit(MakeHit(500));
    enemy.Die(nullptr);
    enemy.Despawn();
    Pass(.3);
    ASSERT_EQ(postedDeaths.size(), 1u);
    EXPECT_EQ(postedDeaths[0].Victim, &enemy);
    EXPECT_EQ(postedDeaths[0].Position, enemy.Position()) << "dead enemies do not move";
    EXPECT_TRUE(enemy.Owner().IsActive()) << "active until the death animation ends";
    Pass(1);
    EXPECT_FALSE(enemy.Owner().IsActive());

    Enemy& next = Spawn(0, {4, 0});
    EXPECT_EQ(&next, &enemy) << "the pool reuses the object";
    Pass(.5);
    EXPECT_EQ(next.Hp, 100);
    EXPECT_TRUE(next.IsFighting() && !next.IsBurning());
    next.Despawn();
    Pass(1);
    EXPECT_EQ(postedDeaths.size(), 1u) << "despawned enemies are not posted";
}

TEST_F(EnemyTest, IgnoresOtherHitsForAMomentAfterAFlame) {
    Enemy& enemy = Spawn(0, {4, 0});
    Pass(.5);
    DamageData flame = MakeHit(10);
    flame.IsFlame = true;
    enemy.Hit(flame);
    Pass(.2);
    // Only .2 seconds have passed since the first flame, so neither of these two hits counts and
    // the health stays at 100 - 10 = 90. After .5 seconds a flame hurts again.
    enemy.Hit(flame);
    enemy.Hit(MakeHit(10));
    EXPECT_EQ(enemy.Hp, 90) << "other hits are ignored as well";
    Pass(.3);
    enemy.Hit(flame);
    EXPECT_EQ(enemy.Hp, 80);
}

TEST_F(EnemyTest, DoesNotActWhileFrozenOrStunned) {
    Target& target = MakeTarget();
    Enemy& enemy = Spawn(0, {.9f, 0});
    Pass(.45);  // the attack has started
    enemy.Freeze(1, ObjectTag::Hero);
    // The freeze lasts one second from here, so no hit may land in the first .9 seconds. The next
    // wait ends 1.3 seconds after the freeze began, which leaves .3 seconds to finish the attack.
    Pass(.9);
    EXPECT_TRUE(target.HitTimes.empty());
    Pass(.4);
    EXPECT_EQ(target.HitTimes.size(), 1u) << "the attack continues after the freeze";
    enemy.Owner().Position = {5, 0};
    // Starts a push just before the stun. If the stun did not end it, the enemy would slide and
    // the comparison of positions below would fail.
    enemy.ExplosionForce({.Value = 20});
    enemy.Stun(1);  // also ends the push
    Point position = enemy.Position();
    Pass(.9);
    EXPECT_EQ(enemy.Position(), position);
    Pass(.5);
    EXPECT_NE(enemy.Position(), position);
}

TEST_F(EnemyTest, TeleportsCloseToThePlayerIfLeftBehind) {
    auto& player = World::GetScene().AddChild("player").AddComponent<Player>();
    // The enemy still relates to a player whose component is disabled: the distance below is
    // measured from its position.
    player.SetEnabled(false);
    Enemy& enemy = Spawn(0, {15, 0});
    Pass(1);
    EXPECT_GT(enemy.Position().X, 12);
    // The enemy is still beyond X = 12, so this jump puts more than 22 units between the two.
    player.Owner().Position = {-10, 0};
    Pass(.05);
    float distance = Distance(enemy.Position(), player.Position());
    Vec range = Tuning().RadiusSpawnEnemyWhenTeleport;
    EXPECT_TRUE(distance >= range.X - .01f && distance <= range.Y) << distance;
    // After the teleport the enemy has to appear again, and it does not fight until that is over.
    EXPECT_FALSE(enemy.IsFighting());
    Pass(.5);
    EXPECT_TRUE(enemy.IsFighting());
}

TEST_F(EnemyTest, StopsWhileABossIsAnnounced) {
    Enemy& walker = Spawn(0, {4, 0});
    Pass(1);
    Enemy& boss = Spawn(1, {0, 4});
    On::SpawnBoss.Post(boss);
    Point position = walker.Position();
    // Read after SpawnBoss was posted, so the one additional alert has to come during the next
    // second and not within the Post call itself.
    long previousPosts = On::ShowAlert.PostCount;
    Pass(1);
    EXPECT_EQ(On::ShowAlert.PostCount, previousPosts + 1);
    EXPECT_EQ(walker.Position(), position);
    EXPECT_FALSE(boss.IsFighting());
    On::HideAlert.Post(boss);
    Pass(.1);
    EXPECT_NE(walker.Position(), position);
    EXPECT_TRUE(boss.IsFighting());
}

TEST_F(EnemyTest, DropsLootOnlyWhenKilled) {
    auto& dropCounter = World::GetScene().AddChild("rules").AddComponent<DropCounter>();
    Live::Zone.SetZone(0);
    Live::Zone.SetLevel(0);
    auto kill = [&](int count, bool despawns = false) {
        for (int i = 0; i < count; i++) {
            Enemy& enemy = Spawn(0, {9, 0});
            // Enemies ignore hits until they have appeared, so a kill without this wait would do
            // nothing.
            Pass(.45);
            despawns ? enemy.Despawn() : enemy.Hit(MakeHit(500));
        }
    };
    row.Rarity = MonsterRarity::Elite;
    kill(50);
    // An orb can have one of three types, so only their sum shows that each of the 50 kills
    // dropped exactly one.
    int orbs =
        dropCounter.Dropped[LootType::Exp1] + dropCounter.Dropped[LootType::Exp2] + dropCounter.Dropped[LootType::Exp3];
    EXPECT_EQ(orbs, 50);
    EXPECT_EQ(dropCounter.Dropped[LootType::Magnet], 50);
    EXPECT_GT(dropCounter.Dropped[LootType::Currency], 0);
    EXPECT_EQ(postedDeaths.back().Exp, 5);

    Live::Zone.SetLevel(4);  // a level whose mission is to kill the boss
    dropCounter.Dropped.clear();
    kill(5);
    // Uses count because reading with [] would add an entry of zero to the map.
    EXPECT_EQ(dropCounter.Dropped.count(LootType::Exp1), 0u);
    EXPECT_EQ(postedDeaths.back().Exp, 0);
    dropCounter.Dropped.clear();
    kill(20, true);
    // Compares the whole map, so a drop of any other type fails as well. The map was cleared just
    // before, which also removes entries that were only read.
    EXPECT_EQ(dropCounter.Dropped, (std::map<LootType, int>{{LootType::Magnet, 20}})) << "elites always drop a magnet";
    // Live::Zone does not belong to the fixture, so the level is put back for the tests that
    // follow.
    Live::Zone.SetLevel(0);
}

TEST_F(EnemyTest, EventRunsKeepTheirLootAndDifficultyAfterTheEvent) {
    auto& dropCounter = World::GetScene().AddChild("rules").AddComponent<DropCounter>();
    Live::Zone.SetZone(Constant::ChristmasZoneId);
    Live::Zone.SetDifficulty(Difficulty::Hard);
    // The second round switches the Christmas event off and Halloween on. Health and loot must
    // stay the same, because the zone of the run decides and not the current event.
    for (bool isChristmas : {true, false}) {
        Save::Christmas.ChristmasEnable = isChristmas;
        Save::Halloween.HalloweenEnable = !isChristmas;
        dropCounter.Dropped.clear();
        // The loot is random, so many attempts are needed before at least one box can be expected.
        for (int i = 0; i < 300; i++) {
            Enemy& enemy = Spawn(0, {9, 0});
            EXPECT_FLOAT_EQ(enemy.MaxHp, row.Hp * (1 + Base::ChristmasMode[Difficulty::Hard].HpBonus));
            DropRandomLoot(enemy);
            enemy.Despawn();
        }
        EXPECT_GT(dropCounter.Dropped[LootType::ChristmasBox], 0);
    }
    Save::Halloween.HalloweenEnable = false;
    Live::Zone.Clear();
    Live::Zone.SetZone(0);
    // Once the zone is cleared, an enemy must be back at its plain row.Hp, without the difficulty
    // bonus.
    EXPECT_FLOAT_EQ(Spawn(0, {9, 0}).MaxHp, row.Hp);
}

TEST_F(EnemyTest, BarrelsIgniteEachOther) {
    Target& target = MakeTarget();
    auto& player = World::GetScene().AddChild("player").AddComponent<Player>();
    player.SetEnabled(false);
    player.Dmg.Base = 10;
    const GameConfig& t = Tuning();
    auto spawnBarrel = [](float x) {
        Object& barrel = Pool::Spawn(*Template::Find("Prefabs/Petro"), World::GetScene());
        barrel.Position = {x, 0};
        return &barrel;
    };
    Object *first = spawnBarrel(2), *second = spawnBarrel(4);
    Pass(.1);
    for (int i = 0; i < t.LifePetro; i++) {
        // Waits longer than the fuse before each hit. The barrel is still there afterwards, so the
        // hits before the last one light nothing.
        Pass(t.DelayPetro + .5);
        EXPECT_TRUE(first->IsActive()) << i;
        first->GetComponent<IHit>()->Hit(MakeHit(1));
    }
    // The last hit of the loop has lit the fuse. Nothing may happen until .1 seconds before its
    // end, and the explosion must follow within the next .4 seconds.
    Pass(t.DelayPetro - .1);
    EXPECT_EQ(target.LostHealth, 0);
    Pass(.4);
    EXPECT_FALSE(first->IsActive());
    // The test never hits the second barrel, so only the first explosion can have set it off,
    // without a fuse of its own.
    EXPECT_FALSE(second->IsActive()) << "immediately";
    // The hits had a value of 1, but the blast uses the player's base damage of 10. A single share
    // is expected, so the second barrel at X = 4 does not reach the target.
    EXPECT_FLOAT_EQ(target.LostHealth, 10 * t.PerDmgPetro2Hero) << "the damage depends on the player's own damage";
}
