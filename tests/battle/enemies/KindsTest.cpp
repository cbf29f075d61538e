// Tests for individual kinds of enemies.
#include "battle/fight/Factory.h"
#include "tests/battle/enemies/EnemyField.h"

namespace {
class KindsTest : public EnemyField {};
}  // namespace

TEST_F(KindsTest, TheChefThrowsItsShieldAwayOnce) {
    Enemy& chef = Spawn(7, {9, 0});
    Pass(.5);
    float initialSpeed = chef.SpeedMove;
    // The first hit takes the health from 100 to 60, which is not yet low enough. The next one
    // takes it to 40 and makes the chef throw the shield.
    chef.Hit(MakeHit(40));
    EXPECT_FLOAT_EQ(chef.SpeedMove.Base, initialSpeed);
    chef.Hit(MakeHit(20));
    EXPECT_FALSE(chef.clHit->IsActive()) << "cannot be hit while it throws the shield away";
    Pass(1);
    EXPECT_GT(chef.SpeedMove, initialSpeed * 1.2f);
    // Another throw would switch clHit off again as it did above, so an active clHit shows that
    // the shield is thrown only once per life.
    chef.Hit(MakeHit(20));
    EXPECT_TRUE(chef.clHit->IsActive());
    // The hits add up to 40 + 20 + 20 + 20 = 100, the whole health, so the chef dies here and can
    // be reused by the next Spawn.
    chef.Hit(MakeHit(20));
    Pass(1.5);
    Enemy& next = Spawn(7, {9, 0});
    EXPECT_FLOAT_EQ(next.SpeedMove, next.SpeedMove.Base) << "a reused enemy has its shield again";
}

TEST_F(KindsTest, SomeEnemiesCauseDamageWhenTheyDie) {
    Target& target = MakeTarget();
    // Without walking and attack range the enemy stays at X = 1.3, so the damage comes from what
    // its death causes.
    row.SpeedMove = 0;
    row.RangeAttack = 0;
    // The expected damage is the total of all hits with row.Dmg = 10. The poison, for example,
    // makes four hits of 20. Id 0 is the counterexample that leaves nothing behind.
    struct {
        int Id;
        float Duration, ExpectedDamage;
        size_t HitCount;
    } cases[] = {
        {4, 1.5f, 20, 1},   // explodes
        {8, 5, 80, 4},      // leaves a cloud of poison
        {55, 1.5f, 8, 1},   // the first of six crystals flies at the target
        {60, 3.5f, 12, 1},  // leaves a bomb that explodes after three seconds
        {39, 5.5f, 40, 5},  // leaves a pool of acid
        {0, 4, 0, 0},
    };
    for (auto& testCase : cases)
        for (bool isDespawned : {false, true}) {
            target.HitTimes.clear();
            target.LostHealth = 0;
            Enemy& enemy = Spawn(testCase.Id, {1.3f, 0});
            Pass(.45);
            isDespawned ? enemy.Despawn() : enemy.Hit(MakeHit(500));
            EXPECT_EQ(target.LostHealth, 0) << testCase.Id;
            // The duration has to cover the whole effect, because only the records are cleared
            // before the next round, not the scene.
            Pass(testCase.Duration);
            EXPECT_FLOAT_EQ(target.LostHealth, testCase.ExpectedDamage)
                << testCase.Id << (isDespawned ? " was despawned" : "");
            EXPECT_EQ(target.HitTimes.size(), testCase.HitCount) << testCase.Id;
        }
}

TEST_F(KindsTest, ShotsAndThrownObjectsCanBeAvoided) {
    Target& target = MakeTarget();
    row.SpeedMove = row.BodyDamage = 0;
    row.RangeAttack = 6;
    // A delay this long leaves time for just one attack per enemy.
    row.DelayAttack = 100;
    const GameConfig& t = Tuning();
    // The expected damage is a multiple of row.Dmg. For the acid, five hits with the same
    // multiplier add up.
    struct {
        int Id;
        float Seconds, ExpectedDamage;
        size_t HitCount = 1;
    } cases[] = {
        {5, 1, 1},                                             // a bullet
        {61, 1.5f, 1},                                         // a slower bullet
        {56, 1.5f, t.EnemyHunter_DmgBulletMul},                // one of four arrows
        {38, 1.5f, t.EnemySoccerBall_DmgSoccerBallMul},        // a ball
        {34, 1.5f, t.EnemyVest_PerDmgCase},                    // a case
        {11, 2.5f, 1},                                         // a grenade
        {49, 2.5f, t.EnemyCaptainSoldier_ExplosionDmgMul},     // a rocket
        {39, 12, 5 * t.EnemyAccide_DmgMulAccidePerSecond, 5},  // a flask that leaves acid for five seconds
    };
    for (auto& testCase : cases)
        for (bool stays : {true, false}) {
            target.HitTimes.clear();
            target.LostHealth = 0;
            target.Owner().Position = {0, 0};
            Enemy& enemy = Spawn(testCase.Id, {3, 0});
            Pass(.65);  // the shot is in the air
            // The target leaves after the shot was fired. No damage may follow, so shots have to
            // keep the aim they were fired with.
            if (!stays) target.Owner().Position = {0, 9};
            Pass(testCase.Seconds);
            EXPECT_FLOAT_EQ(target.LostHealth, stays ? testCase.ExpectedDamage * row.Dmg : 0) << testCase.Id;
            EXPECT_EQ(target.HitTimes.size(), stays ? testCase.HitCount : 0) << testCase.Id;
            enemy.Despawn();
            // Gives leftovers such as the five seconds of acid time to end before the target
            // returns to the origin.
            Pass(6);
        }
}

TEST_F(KindsTest, TheFireBreatherAttacksOnlySideways) {
    Target& target = MakeTarget();
    row.BodyDamage = 0;
    row.RangeAttack = 3.2f;
    row.DelayAttack = 5;
    // The target is 3 away, within the range of 3.2, but straight below. The second enemy has the
    // same distance to the side and does attack.
    Enemy& enemy = Spawn(14, {0, 3});
    Pass(.6);
    EXPECT_LT(enemy.Position().Y, 2.9f) << "keeps walking although the target is in range";
    EXPECT_TRUE(target.HitTimes.empty());
    enemy.Despawn();
    Pass(1);
    Enemy& next = Spawn(14, {3, 0});
    Pass(1.2);
    EXPECT_TRUE(target.HitTimes.empty()) << "a warning comes first";
    Pass(5);
    EXPECT_EQ(target.HitTimes.size(), 10u);
    Pass(1.2);
    // With a delay of 5 seconds, the next attack is due around now. Death must end it, so no hit
    // may arrive in the two seconds that follow.
    next.Die(nullptr);
    target.HitTimes.clear();
    Pass(2);
    EXPECT_TRUE(target.HitTimes.empty());
}

TEST_F(KindsTest, TheThiefDropsLootAndRunsAway) {
    auto& dropCounter = World::GetScene().AddChild("rules").AddComponent<DropCounter>();
    dropCounter.DropsLoot = false;  // the thief still drops what it carries
    // Adds up all types, since only the number of drops matters here.
    auto countDrops = [&] {
        int sum = 0;
        for (auto& [type, count] : dropCounter.Dropped) sum += count;
        return sum;
    };
    row.Hp = 1000;
    row.SpeedMove = 0;
    Enemy& thief = Spawn(10, {9, 0});
    Pass(.5);
    thief.Hit(MakeHit(300));
    EXPECT_EQ(countDrops(), 0);
    // Takes the health from 700 to 400 and causes the first drop. The later hit of 400 is exactly
    // deadly and causes the second.
    thief.Hit(MakeHit(300));
    EXPECT_EQ(countDrops(), 1);
    EXPECT_FALSE(thief.clHit->IsActive()) << "cannot be hit during the alarm animation";
    Pass(1);
    EXPECT_TRUE(thief.clHit->IsActive());
    // Checks the status and not the position, because row.SpeedMove is 0 and the thief cannot get
    // away from its place.
    EXPECT_EQ(thief.Status, HumanStatus::Move) << "runs away";
    thief.Hit(MakeHit(400));
    EXPECT_EQ(countDrops(), 2) << "the deadly hit also causes a drop";
    Pass(1);

    Spawn(10, {9, 0});
    // Counted before the wait because the first thief's death is already in the list.
    size_t kills = postedDeaths.size();
    Pass(Tuning().ExitEnemyTheft + .1);
    ASSERT_EQ(postedDeaths.size(), kills + 1) << "the thief escapes after a while";
    // An escape is posted as a death without an agent, and it adds no drop to the two from before.
    EXPECT_FALSE(postedDeaths.back().Agent);
    EXPECT_EQ(countDrops(), 2);
}

TEST_F(KindsTest, TheMinerAppearsOutOfTheGroundCloseToTheTarget) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.SpeedMove = row.BodyDamage = row.RangeAttack = 0;
    Enemy& miner = Spawn(12, {9, 0});
    // The same miner goes through two rounds, which shows that it digs itself in again and comes
    // back.
    for (int life = 0; life < 2; life++) {
        Pass(t.TimeAlertSkill1EnemyMiner - .1);
        // This hit would be deadly, but the miner is still under the ground. That it fights after
        // the next wait shows that the hit was ignored.
        miner.Hit(MakeHit(500));
        EXPECT_FALSE(miner.content->IsActive());
        Pass(.6);
        EXPECT_TRUE(miner.IsFighting() && miner.content->IsActive());
        Vec range = t.RadiusSkill1EnemyMiner;
        float distance = miner.Position().ToVec().Length();
        // The target is at the origin, so the length of the miner's position is its distance to
        // the target.
        EXPECT_TRUE(distance > range.X - .1f && distance < range.Y + .1f) << distance;
        Pass(t.CooldownSkill1EnemyMiner + t.TimeDownSkill1EnemyMiner + .4);
    }
    miner.Die(nullptr);
    Pass(.1);
    EXPECT_FALSE(miner.Owner().IsActive()) << "released without a death animation";
    // The miner must not leave a routine of its skill running after it has been released.
    EXPECT_EQ(Routines::GetActiveCount(), 0);
    EXPECT_LE(target.HitTimes.size(), 2u);
}

TEST_F(KindsTest, SomeAttacksAlsoCauseBlasts) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.BodyDamage = row.SpeedMove = 0;
    // Allows a single usual attack, which is the 1 in the expected sums. The remaining terms come
    // from skills or blasts.
    row.DelayAttack = 100;
    struct {
        int Id;
        Point From;
        float Seconds, ExpectedDamage;
        size_t HitCount;
    } cases[] = {
        {15, {.9f, 0}, float(t.StartSkill1EnemyAthlete) + 2, 1 + t.PerDmgSkillEnemyAthlete, 2},
        // The usual attack hits directly and with a blast. The skill adds three more blasts.
        {54, {.9f, 0}, t.EnemyBaseBall_DelaySkillOnStart + 3.2f, 1 + 4 * t.EnemyBaseBall_AttackDmgMul, 5},
        {40, {9, 9}, t.EnemyWrestler_StartSkill1 + 1.5f, t.EnemyWrestler_DmgMulSkill1, 1},
        {41, {.5f, 0}, t.EnemyFrog_CooldownJump + 1, t.EnemyFrog_DmgJumpMul, 1},
        {37, {.9f, 0}, 2, t.EnemySpiderBomb_ExplodeDmgMul, 1},
    };
    for (auto& testCase : cases) {
        target.HitTimes.clear();
        target.LostHealth = 0;
        // Although row.SpeedMove is 0, the enemy that starts at (9, 9) still has to hit, so its
        // skill must carry it to the target.
        Enemy& enemy = Spawn(testCase.Id, testCase.From);
        Pass(testCase.Seconds);
        EXPECT_FLOAT_EQ(target.LostHealth, testCase.ExpectedDamage * row.Dmg) << testCase.Id;
        enemy.Despawn();
        Pass(2);
    }
}

TEST_F(KindsTest, TheSprinterRestsAfterEachSprint) {
    const GameConfig& t = Tuning();
    row.SpeedMove = .1f;
    Enemy& enemy = Spawn(59, {9, 0});
    // The waits in one round add up to exactly start + sprint + rest: -.1 + .2 - .2 + .1 = 0. The
    // second round therefore begins at the same point of the cycle.
    for (int round = 0; round < 2; round++) {
        Pass(t.EnemyAthlete2_StartSkill - .1);
        EXPECT_EQ(enemy.SpeedMove, enemy.SpeedMove.Base);
        Pass(.2);
        EXPECT_FLOAT_EQ(enemy.SpeedMove, enemy.SpeedMove.Base * (1 + t.EnemyAthlete2_SpeedMulSkill));
        Pass(t.EnemyAthlete2_DurationSkill);
        Point position = enemy.Position();
        // Stops .1 seconds before the rest ends, since the rest began .1 seconds before the
        // position was read.
        Pass(t.EnemyAthlete2_TimeStopBreathing - .2);
        EXPECT_EQ(enemy.Position(), position);
        Pass(.1);
    }
}

TEST_F(KindsTest, CarAndReindeerOnlyRunPastTheHero) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.RangeAttack = 0;
    row.SpeedMove = 7;
    Enemy& car = Spawn(71, {0, 0});
    Pass(.45);
    Point startPosition = car.Position();
    // The car was spawned at the origin, so it has moved itself to a starting place far to one
    // side.
    EXPECT_GT(std::abs(startPosition.X), 14);
    Pass(1);
    EXPECT_LT(std::abs(car.Position().X), std::abs(startPosition.X) - 6);
    EXPECT_EQ(car.Position().Y, startPosition.Y);
    // At a speed of 7 the whole trip takes the distance divided by 7. One second has already
    // passed, so this wait ends .2 seconds after the trip.
    Pass(t.EnemyRacing_MaxDistanceMove / 7 - .8);
    EXPECT_FALSE(car.content->IsActive());
    Pass(t.EnemyRacing_DelayReSpawn + .6);
    EXPECT_TRUE(car.content->IsActive() && car.IsFighting());
    EXPECT_GT(std::abs(car.Position().X), 11);
    car.Despawn();
    Pass(1);
    EXPECT_TRUE(target.HitTimes.empty());

    // The reindeer drops gifts for each tenth of its health. After an escape, it keeps its remaining health.
    auto& dropCounter = World::GetScene().AddChild("rules").AddComponent<DropCounter>();
    dropCounter.DropsLoot = false;
    row.Hp = 1000;
    Enemy& reindeer = Spawn(45, {0, 0});
    Pass(.1);
    reindeer.Hit(MakeHit(60));
    EXPECT_EQ(dropCounter.Dropped[LootType::ChristmasBox], 0);
    // The damage is now 60 + 50 = 110 of 1000, which passes the first tenth and causes one set of
    // gifts.
    reindeer.Hit(MakeHit(50));
    EXPECT_EQ(dropCounter.Dropped[LootType::ChristmasBox], t.EnemyReindeer_AmountDropGift);
    // Waits up to 8 seconds for the escape, which already counts as dead while the object is still
    // active.
    for (int step = 0; step < 80 && !reindeer.IsDead(); step++) Pass(.1);
    reindeer.Hit(MakeHit(1));
    EXPECT_EQ(dropCounter.Dropped[LootType::ChristmasBox], t.EnemyReindeer_AmountDropGift)
        << "no drops after the escape has started";
    Pass(2);
    EXPECT_FALSE(reindeer.Owner().IsActive()) << "the reindeer has escaped";
    EXPECT_FALSE(postedDeaths.back().Agent);
    // A new reindeer starts with 1000 - 110 = 890, so the hit of 1 during the escape did not
    // count.
    EXPECT_EQ(Spawn(45, {0, 0}).Hp, 890);
}

TEST_F(KindsTest, TheCrateReleasesFrogsIfAFighterDestroysIt) {
    Object& parent = World::GetScene().AddChild("factory");
    auto& factory = parent.AddComponent<Factory>();
    factory.posEnemy = &parent;
    auto countFrogs = [&](auto endLife) {
        Enemy& crate = Spawn(36, {9, 0});
        Pass(.5);
        endLife(crate);
        // Counts without another step, so the frogs must be released within the deadly hit itself.
        // They stay in the factory, which is why the case that releases them comes last.
        return int(factory.GetLivingEnemies().size());
    };
    EXPECT_EQ(countFrogs([](Enemy& crate) { crate.Despawn(); }), 0);
    EXPECT_EQ(countFrogs([](Enemy& crate) { crate.Hit(MakeHit(500)); }), 0)
        << "a hit without an attacker releases nothing";
    auto& attacker = World::GetScene().AddChild("opener").AddComponent<Human>();
    EXPECT_EQ(countFrogs([&](Enemy& crate) { crate.Hit({.Value = 500, .Source = &attacker}); }),
              Tuning().EnemyWoodBox_AmountSpawnEnemy);
}

TEST_F(KindsTest, TheDogExplodesWithoutAReward) {
    Target& target = MakeTarget();
    Spawn(3, {.9f, 0});
    Pass(2);
    ASSERT_EQ(postedDeaths.size(), 1u);
    EXPECT_FALSE(postedDeaths[0].Agent);
    // Exactly twice row.Dmg, so neither a touch of 3 nor a usual attack of 10 was added to the
    // explosion.
    EXPECT_EQ(target.LostHealth, 20);
}
