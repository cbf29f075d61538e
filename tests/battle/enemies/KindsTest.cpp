// What makes one kind of enemy different from another.
#include "battle/fight/Factory.h"
#include "tests/battle/enemies/EnemyField.h"

namespace {
class KindsTest : public EnemyField {};
}  // namespace

TEST_F(KindsTest, TheCookThrowsHisShieldAwayOnce) {
    Enemy& cook = Spawn(7, {9, 0});
    Pass(.5);
    float slow = cook.SpeedMove;
    cook.Hit(Blow(40));
    EXPECT_FLOAT_EQ(cook.SpeedMove.Base, slow);
    cook.Hit(Blow(20));
    EXPECT_FALSE(cook.clHit->IsActive()) << "nobody can hit him while he rages";
    Pass(1);
    EXPECT_GT(cook.SpeedMove, slow * 1.2f);
    cook.Hit(Blow(20));
    EXPECT_TRUE(cook.clHit->IsActive());
    cook.Hit(Blow(20));
    Pass(1.5);
    Enemy& next = Spawn(7, {9, 0});
    EXPECT_FLOAT_EQ(next.SpeedMove, next.SpeedMove.Base) << "the pool gives him his shield back";
}

TEST_F(KindsTest, DangerousDeaths) {
    Target& target = MakeTarget();
    row.SpeedMove = 0;
    row.RangeAttack = 0;
    struct {
        int Id;
        float Alone, Hurt;
        size_t Blows;
    } cases[] = {
        {4, 1.5f, 20, 1},   // explodes
        {8, 5, 80, 4},      // leaves a cloud
        {55, 1.5f, 8, 1},   // of six crystals the first flies at him
        {60, 3.5f, 12, 1},  // a bomb goes off after three seconds
        {39, 5.5f, 40, 5},  // leaves a pool of acid
        {0, 4, 0, 0},
    };
    for (auto& c : cases)
        for (bool isCleared : {false, true}) {
            target.When.clear();
            target.Lost = 0;
            Enemy& enemy = Spawn(c.Id, {1.3f, 0});
            Pass(.45);
            isCleared ? enemy.Despawn() : enemy.Hit(Blow(500));
            EXPECT_EQ(target.Lost, 0) << c.Id;
            Pass(c.Alone);
            EXPECT_FLOAT_EQ(target.Lost, c.Hurt) << c.Id << (isCleared ? " was cleared away" : "");
            EXPECT_EQ(target.When.size(), c.Blows) << c.Id;
        }
}

TEST_F(KindsTest, WhatIsShotAndThrownCanBeEscaped) {
    Target& target = MakeTarget();
    row.SpeedMove = row.BodyDamage = 0;
    row.RangeAttack = 6;
    row.DelayAttack = 100;
    const GameConfig& t = Tuning();
    struct {
        int Id;
        float Seconds, Hurt;
        size_t Blows = 1;
    } cases[] = {
        {5, 1, 1},                                             // a bullet
        {61, 1.5f, 1},                                         // a slower one
        {56, 1.5f, t.EnemyHunter_DmgBulletMul},                // one of four arrows
        {38, 1.5f, t.EnemySoccerBall_DmgSoccerBallMul},        // a ball
        {34, 1.5f, t.EnemyVest_PerDmgCase},                    // a case
        {11, 2.5f, 1},                                         // a grenade
        {49, 2.5f, t.EnemyCaptainSoldier_ExplosionDmgMul},     // a rocket
        {39, 12, 5 * t.EnemyAccide_DmgMulAccidePerSecond, 5},  // acid, for five seconds
    };
    for (auto& c : cases)
        for (bool stays : {true, false}) {
            target.When.clear();
            target.Lost = 0;
            target.Owner().Position = {0, 0};
            Enemy& enemy = Spawn(c.Id, {3, 0});
            Pass(.65);  // the shot is on its way
            if (!stays) target.Owner().Position = {0, 9};
            Pass(c.Seconds);
            EXPECT_FLOAT_EQ(target.Lost, stays ? c.Hurt * row.Dmg : 0) << c.Id;
            EXPECT_EQ(target.When.size(), stays ? c.Blows : 0) << c.Id;
            enemy.Despawn();
            Pass(6);
        }
}

TEST_F(KindsTest, TheFireBreatherMustStandBesideHim) {
    Target& target = MakeTarget();
    row.BodyDamage = 0;
    row.RangeAttack = 3.2f;
    row.DelayAttack = 5;
    Enemy& enemy = Spawn(14, {0, 3});
    Pass(.6);
    EXPECT_LT(enemy.Position().Y, 2.9f) << "he goes on though he could reach him";
    EXPECT_TRUE(target.When.empty());
    enemy.Despawn();
    Pass(1);
    Enemy& next = Spawn(14, {3, 0});
    Pass(5.35);
    EXPECT_EQ(target.When.size(), 10u);
    Pass(.4);
    next.Die(nullptr);
    target.When.clear();
    Pass(2);
    EXPECT_TRUE(target.When.empty());
}

TEST_F(KindsTest, TheThiefLosesSomethingAndRuns) {
    auto& notes = World::GetScene().AddChild("rules").Add<Notes>();
    notes.DropsLoot = false;  // but for what he has stolen
    auto lost = [&] {
        int sum = 0;
        for (auto& [type, count] : notes.Dropped) sum += count;
        return sum;
    };
    row.Hp = 1000;
    row.SpeedMove = 0;
    Enemy& thief = Spawn(10, {9, 0});
    Pass(.5);
    thief.Hit(Blow(300));
    EXPECT_EQ(lost(), 0);
    thief.Hit(Blow(300));
    EXPECT_EQ(lost(), 1);
    EXPECT_FALSE(thief.clHit->IsActive()) << "he raises the alarm";
    Pass(1);
    EXPECT_TRUE(thief.clHit->IsActive());
    EXPECT_EQ(thief.Status, HumanStatus::Move) << "away from the hero";
    thief.Hit(Blow(400));
    EXPECT_EQ(lost(), 2) << "the last blow counts too";
    Pass(1);

    Spawn(10, {9, 0});
    size_t kills = died.size();
    Pass(Tuning().ExitEnemyTheft + .1);
    ASSERT_EQ(died.size(), kills + 1) << "who lets him be sees him no more";
    EXPECT_FALSE(died.back().Agent);
    EXPECT_EQ(lost(), 2);
}

TEST_F(KindsTest, TheMinerComesOutOfTheGround) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.SpeedMove = row.BodyDamage = row.RangeAttack = 0;
    Enemy& miner = Spawn(12, {9, 0});
    for (int life = 0; life < 2; life++) {
        Pass(t.TimeAlertSkill1EnemyMiner - .1);
        miner.Hit(Blow(500));
        EXPECT_FALSE(miner.content->IsActive());
        Pass(.6);
        EXPECT_TRUE(miner.IsFighting() && miner.content->IsActive());
        Vec range = t.RadiusSkill1EnemyMiner;
        float distance = miner.Position().ToVec().Length();
        EXPECT_TRUE(distance > range.X - .1f && distance < range.Y + .1f) << distance;
        Pass(t.CooldownSkill1EnemyMiner + t.TimeDownSkill1EnemyMiner + .4);
    }
    miner.Die(nullptr);
    Pass(.1);
    EXPECT_FALSE(miner.Owner().IsActive()) << "nobody sees him fall";
    EXPECT_EQ(Routines::GetCount(), 0);
    EXPECT_LE(target.When.size(), 2u);
}

TEST_F(KindsTest, TheGroundBurstsUnderTheirBlows) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.BodyDamage = row.SpeedMove = 0;
    row.DelayAttack = 100;
    struct {
        int Id;
        Point From;
        float Seconds, Hurt;
        size_t Blows;
    } cases[] = {
        {15, {.9f, 0}, float(t.StartSkill1EnemyAthlete) + 2, 1 + t.PerDmgSkillEnemyAthlete, 2},
        // Each blow of the bat hurts beside what it hits; then come three.
        {54, {.9f, 0}, t.EnemyBaseBall_DelaySkillOnStart + 3.2f, 1 + 4 * t.EnemyBaseBall_AttackDmgMul, 5},
        {40, {9, 9}, t.EnemyWrestler_StartSkill1 + 1.5f, t.EnemyWrestler_DmgMulSkill1, 1},
        {41, {.5f, 0}, t.EnemyFrog_CooldownJump + 1, t.EnemyFrog_DmgJumpMul, 1},
        {37, {.9f, 0}, 2, t.EnemySpiderBomb_ExplodeDmgMul, 1},
    };
    for (auto& c : cases) {
        target.When.clear();
        target.Lost = 0;
        Enemy& enemy = Spawn(c.Id, c.From);
        Pass(c.Seconds);
        EXPECT_FLOAT_EQ(target.Lost, c.Hurt * row.Dmg) << c.Id;
        enemy.Despawn();
        Pass(2);
    }
}

TEST_F(KindsTest, TheSprinterHasToCatchHisBreath) {
    const GameConfig& t = Tuning();
    row.SpeedMove = .1f;
    Enemy& enemy = Spawn(59, {9, 0});
    for (int round = 0; round < 2; round++) {
        Pass(t.EnemyAthlete2_StartSkill - .1);
        EXPECT_EQ(enemy.SpeedMove, enemy.SpeedMove.Base);
        Pass(.2);
        EXPECT_FLOAT_EQ(enemy.SpeedMove, enemy.SpeedMove.Base * (1 + t.EnemyAthlete2_SpeedMulSkill));
        Pass(t.EnemyAthlete2_DurationSkill);
        Point at = enemy.Position();
        Pass(t.EnemyAthlete2_TimeStopBreathing - .2);
        EXPECT_EQ(enemy.Position(), at);
        Pass(.1);
    }
}

TEST_F(KindsTest, SomeOnlyRunPast) {
    Target& target = MakeTarget();
    const GameConfig& t = Tuning();
    row.RangeAttack = 0;
    row.SpeedMove = 7;
    Enemy& car = Spawn(71, {0, 0});
    Pass(.45);
    Point from = car.Position();
    EXPECT_GT(std::abs(from.X), 14);
    Pass(1);
    EXPECT_LT(std::abs(car.Position().X), std::abs(from.X) - 6);
    EXPECT_EQ(car.Position().Y, from.Y);
    Pass(t.EnemyRacing_MaxDistanceMove / 7 - .8);
    EXPECT_FALSE(car.content->IsActive());
    Pass(t.EnemyRacing_DelayReSpawn + .6);
    EXPECT_TRUE(car.content->IsActive() && car.IsFighting());
    EXPECT_GT(std::abs(car.Position().X), 11);
    car.Despawn();
    Pass(1);
    EXPECT_TRUE(target.When.empty());

    // The reindeer drops gifts for each tenth of its health, and keeps its wounds when it comes again.
    auto& notes = World::GetScene().AddChild("rules").Add<Notes>();
    notes.DropsLoot = false;
    row.Hp = 1000;
    Enemy& deer = Spawn(45, {0, 0});
    Pass(.1);
    deer.Hit(Blow(60));
    EXPECT_EQ(notes.Dropped[LootType::ChristmasBox], 0);
    deer.Hit(Blow(50));
    EXPECT_EQ(notes.Dropped[LootType::ChristmasBox], t.EnemyReindeer_AmountDropGift);
    for (int step = 0; step < 80 && !deer.IsDead(); step++) Pass(.1);
    deer.Hit(Blow(1));
    EXPECT_EQ(notes.Dropped[LootType::ChristmasBox], t.EnemyReindeer_AmountDropGift) << "too late, as it goes";
    Pass(2);
    EXPECT_FALSE(deer.Owner().IsActive()) << "it got away";
    EXPECT_FALSE(died.back().Agent);
    EXPECT_EQ(Spawn(45, {0, 0}).Hp, 890);
}

TEST_F(KindsTest, TheCrateIsFullOfFrogs) {
    Object& home = World::GetScene().AddChild("factory");
    auto& factory = home.Add<Factory>();
    factory.posEnemy = &home;
    auto frogs = [&](auto end) {
        Enemy& crate = Spawn(36, {9, 0});
        Pass(.5);
        end(crate);
        return int(factory.GetLivingEnemies().size());
    };
    EXPECT_EQ(frogs([](Enemy& crate) { crate.Despawn(); }), 0);
    EXPECT_EQ(frogs([](Enemy& crate) { crate.Hit(Blow(500)); }), 0) << "a barrel's blast is nobody's";
    auto& opener = World::GetScene().AddChild("opener").Add<Human>();
    EXPECT_EQ(frogs([&](Enemy& crate) { crate.Hit({.Value = 500, .Source = &opener}); }),
              Tuning().EnemyWoodBox_AmountSpawnEnemy);
}

TEST_F(KindsTest, TheDogBlowsItselfUpForNothing) {
    Target& target = MakeTarget();
    Spawn(3, {.9f, 0});
    Pass(2);
    ASSERT_EQ(died.size(), 1u);
    EXPECT_FALSE(died[0].Agent);
    EXPECT_EQ(target.Lost, 20);
}
