#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int reflection = 19, santa = 44, reindeer = 45, sliceThief = 81, pizzaChef = 82, racer = 71;

// What the blow of a kind is worth. A mere touch does not count, nor does a dash.
float BlowOf(const Enemy& enemy) {
    static const std::map<int, float GameConfig::*> powers = {
        {3, &GameConfig::PerDmgSkillEnemyDog},
        {27, &GameConfig::EnemySpiderBoss_PerDmgBaseAttack},
        {37, &GameConfig::EnemySpiderBomb_ExplodeDmgMul},
        {38, &GameConfig::EnemySoccerBall_DmgSoccerBallMul},
        {39, &GameConfig::EnemyAccide_DmgMulAccidePerSecond},
        {41, &GameConfig::EnemyFrog_DmgJumpMul},
        {46, &GameConfig::EnemyDraculaBoss_BaseBloodBallDmgMul},
        {47, &GameConfig::EnemyCommanderBoss_Base_DmgBulletPerRay},
        {49, &GameConfig::EnemyCaptainSoldier_ExplosionDmgMul},
        {56, &GameConfig::EnemyHunter_DmgBulletMul},
        {149, &GameConfig::EnemyCaptainSoldier_ExplosionDmgMul},
    };
    int id = enemy.Entity->Id;
    if (id == santa) return Tuning().EnemySantaBoss_DamageBulletAttackBase;
    if (id == racer) return enemy.BodyDamage;
    auto power = powers.find(id);
    return enemy.Dmg * (power == powers.end() ? 1 : Tuning().*power->second);
}

class Blows : public Sparring, public testing::WithParamInterface<int> {
protected:
    Blows() : Sparring(GetParam()) {}
};
}  // namespace

TEST_P(Blows, EveryKindHurtsAHeroWhoStandsStillFromTheSideAndFromAbove) {
    for (const EnemyEntity& row : Base::Enemy) {
        if (row.Id == reindeer || row.Id == reflection) continue;   // one only runs; her lights are among the skills
        if (row.Id == sliceThief || row.Id == pizzaChef) continue;  // they keep to their lanes
        float distance = row.RangeAttack + 1;
        for (Point from : {Point{-distance, 0}, Point{0, distance}}) {
            skin->Blows.clear();
            Enemy& enemy = Spawn(row.Id, from);
            float blow = BlowOf(enemy);
            double patience = row.Id == racer ? 120 : 20;  // he takes any lane
            EXPECT_TRUE(Within(patience, [&] { return skin->Took(blow) > 0; }))
                << "enemy " << row.Id << (from.X < 0 ? " from the side" : " from above");
            Pool::Clear();  // with all that it has shot and left
        }
    }
}

TEST_P(Blows, WhoStandsStillInASwarmIsHurtEverySecond) {
    for (int id : {0, 9, 17, 34}) {
        for (int i = 0; i < 60; i++) Spawn(id, Point{} + Direction::FromDegrees(float(i) * 6) * float(4 + i % 3));
        Pass(6);
        skin->Blows.clear();
        Pass(6);
        EXPECT_GE(skin->Blows.size(), 6u) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, WhoBitesOrBreathesFireSoonStepsOffTheHero) {
    constexpr int walker = 0, fireBreather = 14;
    for (int id : {walker, fireBreather}) {
        Enemy& enemy = Spawn(id, {1, 0});
        Pass(3);
        hero->Position = enemy.Position() + Vec{.2f, 0};
        Pass(1);
        EXPECT_GT(Distance(enemy.Position(), hero->Position), .65f) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, WhoHatchesBehindABossFindsTheWayRound) {
    constexpr int spider = 27, spiderling = 37;
    Spawn(spider, {4, 0}).RangeAttack = 9;  // she stays there
    Pass(1);
    Enemy& young = Spawn(spiderling, {6.2f, 0});
    float blow = young.Dmg * tuning.EnemySpiderBomb_ExplodeDmgMul;
    EXPECT_TRUE(Within(6, [&] { return skin->Took(blow) > 0; }));
}

TEST_P(Blows, ABossTouchesWhomHeBites) {
    for (const EnemyEntity& row : Base::Enemy) {
        constexpr float farthestBite = 2;
        if (row.Rarity != MonsterRarity::Boss || row.RangeAttack > farthestBite) continue;
        skin->Blows.clear();
        Enemy& boss = Spawn(row.Id, {4, 0});
        EXPECT_TRUE(Within(10, [&] { return skin->Took(boss.BodyDamage) >= 4; })) << row.Id;
        Pool::Clear();
    }
}

TEST_P(Blows, TheGroundBurstsWhereTheHeroIsNotWhereTheyLook) {
    tuning.PerDmgSkillEnemyAthlete = tuning.EnemyPolarBear_AttackDmgMul = tuning.EnemyBaseBall_AttackDmgMul = 7;
    for (int id : {15, 115, 43, 143, 54, 154}) {
        skin->Blows.clear();
        Enemy& enemy = Spawn(id, {0, 2});
        EXPECT_TRUE(Within(12, [&] { return skin->Took(enemy.Dmg * 7) > 0; })) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, TheGroundBurstsOnTheSideToWhichTheHeroHasRun) {
    tuning.EnemyPolarBear_AttackDmgMul = tuning.EnemyBaseBall_AttackDmgMul = 7;
    for (int id : {43, 143, 54, 154}) {
        skin->Blows.clear();
        hero->Position = {};
        Enemy& enemy = Spawn(id, {2, 0});
        ASSERT_TRUE(Begins(enemy, "Attack", 9)) << id;
        hero->Position.X = 2 * enemy.Position().X;
        EXPECT_TRUE(Within(.8, [&] { return skin->Took(enemy.Dmg * 7) > 0; })) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, TheFirstCrystalFliesAtAHeroWhoHasWalkedOn) {
    constexpr int crystal = 55;
    Enemy& carrier = Spawn(crystal, {6, 0});
    ASSERT_TRUE(Within(3, [&] { return carrier.IsFighting(); }));
    carrier.Die(hero->Get<Player>());
    skin->Blows.clear();
    hero->SetWorldPosition(carrier.Position() +
                           Direction::FromDegrees(150) * 4);  // between two of the ways as they were
    EXPECT_TRUE(Within(5, [&] { return !skin->Blows.empty(); }));
}

TEST_P(Blows, TheMarkOfAThrowStaysUntilItLands) {
    constexpr double unfolding = .25;
    for (int id : {11, 39, 49}) {
        skin->Blows.clear();
        Spawn(id, {4, 0});
        ASSERT_TRUE(Within(9, [] { return !All("Enemy/AlertPosition").empty(); })) << id;
        ASSERT_TRUE(Within(9, [] { return All("Enemy/AlertPosition").empty(); })) << id;
        EXPECT_TRUE(Within(unfolding, [&] { return !skin->Blows.empty(); })) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, WolvesAndBoarsDashAndNoIceStopsThem) {
    for (int id : {29, 57, 129, 157}) {
        skin->Blows.clear();
        Enemy& enemy = Spawn(id, {14, 0});
        ASSERT_TRUE(Within(6, [&] { return enemy.IsFighting(); }));
        Pass(tuning.StartSkillEnemyWolf + .05);
        bool isElite = enemy.Entity->Rarity == MonsterRarity::Elite;  // it shows the way first
        EXPECT_EQ(enemy.sa->GetMove(), isElite ? "Anticipation" : "Dash") << id;
        if (isElite) EXPECT_TRUE(Begins(enemy, "Dash", 1.1));
        enemy.Freeze(2, ObjectTag::Hero);
        EXPECT_FALSE(enemy.IsFrozen());
        Pass(tuning.TimeDashEnemyWolf);
        EXPECT_EQ(skin->Took(enemy.Dmg * tuning.PerDmgSkillEnemyWolf), 1) << id;
        Pool::Clear();
    }
}

TEST_P(Blows, TheThiefCatchesUpNearerThanOthers) {
    Enemy& thief = Spawn(10, {9, 0});
    for (int i = 0; i < 8; i++) {
        ASSERT_TRUE(Within(1, [&] { return thief.IsFighting(); }));
        hero->Position.X += 40;
        ASSERT_TRUE(Within(1, [&] { return !thief.IsFighting(); }));
        EXPECT_LE(Distance(thief.Position(), hero->Position), tuning.RadiusSpawnEnemyThef.Y);
    }
}

TEST_P(Blows, TheThiefStopsRunningWhereHeCannotGetThrough) {
    Point pen{6, 0};
    for (int side = 0; side < 4; side++) {
        Object& wall = Pool::Spawn(*Template::Find("Map/Wall"), World::GetScene());
        wall.Position = pen + Direction::FromDegrees(90 * float(side)) * 1.3f;
        wall.Rotation = 90 * float(side + 1);
    }
    Enemy& thief = Spawn(10, pen);
    Pass(.5);
    thief.Hit({.Agent = ObjectTag::Hero, .Value = thief.MaxHp * .6f});
    ASSERT_TRUE(Within(2, [] { return !All("effRun").empty(); }));
    EXPECT_TRUE(Within(6, [] { return All("effRun").empty(); }));
}

TEST_P(Blows, NotEvenABlastThatHitsAllReachesAMinerUnderTheGround) {
    Enemy& miner = Spawn(12, {5, 0});
    ASSERT_TRUE(Begins(miner, "Hide"));
    Pass(1);
    miner.Hit({.Agent = ObjectTag::SpecialNuclear, .Value = 9999});
    EXPECT_EQ(miner.Hp, miner.MaxHp);
}

TEST_P(Blows, WhereEnemiesCallNobodyTheDeadLeaveNoChildren) {
    for (bool calls : {true, false}) {
        rules->AllowsSummoning = calls;
        Enemy& doll = Spawn(13, {5, 0});
        Pass(.5);
        doll.Hit({.Value = 9999});
        EXPECT_EQ(factory->GetLivingEnemies().size(), calls ? 1u : 0u);
        Pool::Clear();
    }
}

TEST_P(Blows, PoisonStaysAsLongAsItsNumberSays) {
    constexpr int doctor = 8;
    tuning.TimeToDestroyPoison = 7;
    Spawn(doctor, {3, 0}).Die(nullptr);
    ASSERT_TRUE(Within(3, [] { return !All("Enemy/Poison").empty(); }));
    Pass(6.5);
    EXPECT_FALSE(All("Enemy/Poison").empty());
    Pass(1);
    EXPECT_TRUE(All("Enemy/Poison").empty());
}

INSTANTIATE_TEST_SUITE_P(, Blows, firstSeed, testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Long, Blows, otherSeeds, testing::PrintToStringParamName());
