#include "battle/enemies/DangerSign.h"
#include "engine/view/DrawWorld.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int cloneId = 19, santaId = 44, reindeerId = 45, sliceThiefId = 81, pizzaChefId = 82, racerId = 71;

// Returns the damage of an enemy's usual attack, without touches and charges.
float GetAttackDamage(const Enemy& enemy) {
    static const std::map<int, float GameConfig::*> damageFactors = {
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
    if (id == santaId) return Tuning().EnemySantaBoss_DamageBulletAttackBase;
    if (id == racerId) return enemy.BodyDamage;
    auto damageFactor = damageFactors.find(id);
    return enemy.Dmg * (damageFactor == damageFactors.end() ? 1 : Tuning().*damageFactor->second);
}

class EnemyAttacks : public Sparring, public testing::WithParamInterface<int> {
protected:
    EnemyAttacks() : Sparring(GetParam()) {}
};
}  // namespace

TEST_P(EnemyAttacks, AllEnemiesHitAStandingHeroFromTheSideAndFromAbove) {
    for (const EnemyEntity& row : Base::Enemy) {
        // The reindeer does not attack, and BossSkillsTest covers the clone.
        if (row.Id == reindeerId || row.Id == cloneId) continue;
        if (row.Id == sliceThiefId || row.Id == pizzaChefId) continue;  // these enemies only move on lanes
        float distance = row.RangeAttack + 1;
        for (Point position : {Point{-distance, 0}, Point{0, distance}}) {
            skin->Hits.clear();
            Enemy& enemy = Spawn(row.Id, position);
            float damage = GetAttackDamage(enemy);
            double timeout = row.Id == racerId ? 120 : 20;  // seconds; the racer drives on random lanes
            EXPECT_TRUE(Within(timeout, [&] { return skin->Took(damage) > 0; }))
                << "enemy " << row.Id << (position.X < 0 ? " from the side" : " from above");
            Pool::Clear();  // also removes all shots and other remains
        }
    }
}

TEST_P(EnemyAttacks, ACrowdHitsAStandingHeroEverySecond) {
    for (int id : {0, 9, 17, 34}) {
        for (int i = 0; i < 60; i++) Spawn(id, Point{} + Direction::FromDegrees(float(i) * 6) * float(4 + i % 3));
        Pass(6);
        skin->Hits.clear();
        Pass(6);
        EXPECT_GE(skin->Hits.size(), 6u) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, AttackingEnemiesStepBackFromTheHero) {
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

TEST_P(EnemyAttacks, SummonedEnemiesWalkAroundTheirBoss) {
    constexpr int spiderId = 27, spiderlingId = 37;
    Spawn(spiderId, {4, 0}).RangeAttack = 9;  // keeps the boss in its place
    Pass(1);
    Enemy& spiderling = Spawn(spiderlingId, {6.2f, 0});
    float damage = spiderling.Dmg * tuning.EnemySpiderBomb_ExplodeDmgMul;
    EXPECT_TRUE(Within(6, [&] { return skin->Took(damage) > 0; }));
}

TEST_P(EnemyAttacks, BitingBossesAlsoDamageTheHeroOnContact) {
    for (const EnemyEntity& row : Base::Enemy) {
        constexpr float maxBiteRange = 2;
        if (row.Rarity != MonsterRarity::Boss || row.RangeAttack > maxBiteRange) continue;
        skin->Hits.clear();
        Enemy& boss = Spawn(row.Id, {4, 0});
        EXPECT_TRUE(Within(10, [&] { return skin->Took(boss.BodyDamage) >= 4; })) << row.Id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, BlastsHitAHeroBelowTheEnemy) {
    tuning.PerDmgSkillEnemyAthlete = tuning.EnemyPolarBear_AttackDmgMul = tuning.EnemyBaseBall_AttackDmgMul = 7;
    for (int id : {15, 115, 43, 143, 54, 154}) {
        skin->Hits.clear();
        Enemy& enemy = Spawn(id, {0, 2});
        EXPECT_TRUE(Within(12, [&] { return skin->Took(enemy.Dmg * 7) > 0; })) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, BlastsHitAHeroWhoHasChangedSides) {
    tuning.EnemyPolarBear_AttackDmgMul = tuning.EnemyBaseBall_AttackDmgMul = 7;
    for (int id : {43, 143, 54, 154}) {
        skin->Hits.clear();
        hero->Position = {};
        Enemy& enemy = Spawn(id, {2, 0});
        ASSERT_TRUE(WaitForAnimation(enemy, "Attack", 9)) << id;
        hero->Position.X = 2 * enemy.Position().X;
        EXPECT_TRUE(Within(.8, [&] { return skin->Took(enemy.Dmg * 7) > 0; })) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, TheFirstCrystalFliesAtTheHerosCurrentPosition) {
    constexpr int crystal = 55;
    Enemy& carrier = Spawn(crystal, {6, 0});
    ASSERT_TRUE(Within(3, [&] { return carrier.IsFighting(); }));
    carrier.Die(hero->GetComponent<Player>());
    skin->Hits.clear();
    // All crystals would miss if they were aimed at the hero's old position.
    hero->SetWorldPosition(carrier.Position() + Direction::FromDegrees(150) * 4);
    EXPECT_TRUE(Within(5, [&] { return !skin->Hits.empty(); }));
}

TEST_P(EnemyAttacks, MarkersStayUntilTheThrownObjectLands) {
    constexpr double blastDelay = .25;
    for (int id : {11, 39, 49}) {
        skin->Hits.clear();
        Spawn(id, {4, 0});
        ASSERT_TRUE(Within(9, [] { return !All("Enemy/AlertPosition").empty(); })) << id;
        ASSERT_TRUE(Within(9, [] { return All("Enemy/AlertPosition").empty(); })) << id;
        EXPECT_TRUE(Within(blastDelay, [&] { return !skin->Hits.empty(); })) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, WolvesAndBoarsChargeAndCannotBeFrozen) {
    constexpr double warningDuration = 1;
    for (int id : {29, 35, 57, 129, 157}) {
        skin->Hits.clear();
        Enemy& enemy = Spawn(id, {10, 0});
        ASSERT_TRUE(Within(6, [&] { return enemy.IsFighting(); }));
        ASSERT_TRUE(WaitForAnimation(enemy, "Anticipation")) << id;
        Pass(warningDuration - .1);
        EXPECT_EQ(enemy.sa->GetAnimationName(), "Anticipation") << id;
        EXPECT_TRUE(WaitForAnimation(enemy, "Dash", .2)) << id;
        enemy.Freeze(2, ObjectTag::Hero);
        EXPECT_FALSE(enemy.IsFrozen());
        Pass(tuning.TimeDashEnemyWolf);
        EXPECT_EQ(skin->Took(enemy.Dmg * tuning.PerDmgSkillEnemyWolf), 1) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, ChargingAndBurningEnemiesStandOutUntilTheyDie) {
    for (int id : {3, 14, 29, 157}) {
        Enemy& enemy = Spawn(id, {1.5f, 0});
        const SortingGroup& sorting = *enemy.GetComponent<SortingGroup>();
        const float usualDepth = sorting.Depth;
        ASSERT_TRUE(Within(9, [] { return !All("Enemy/DangerSign").empty(); })) << id;
        EXPECT_LT(sorting.Depth, usualDepth) << id << " is in front of the crowd";
        enemy.Die(nullptr);
        EXPECT_TRUE(All("Enemy/DangerSign").empty()) << id;
        EXPECT_EQ(sorting.Depth, usualDepth) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, OnlyTheClosestAttackersOfAPackStandOut) {
    constexpr int wolf = 29, nearCount = 3, farCount = 4;
    auto spawnCircle = [&](int count, float radius) {
        std::vector<Enemy*> wolves;
        for (int i = 0; i < count; i++)
            wolves.push_back(&Spawn(wolf, Point{} + Direction::FromDegrees(radius * 20 + 90.f * float(i)) * radius));
        return wolves;
    };
    const std::vector<Enemy*> nearWolves = spawnCircle(nearCount, 3), farWolves = spawnCircle(farCount, 5.5f);
    ASSERT_TRUE(Within(9, [&] { return All("Enemy/DangerSign").size() == nearCount + farCount; }));
    auto standsOut = [](const Enemy* enemy) {
        const bool isInFront = enemy->GetComponent<SortingGroup>()->Depth < 0;
        EXPECT_NE(isInFront, IsDangerSignHidden(*enemy));
        return isInFront;
    };
    EXPECT_TRUE(std::ranges::all_of(nearWolves, standsOut));
    EXPECT_TRUE(std::ranges::none_of(farWolves, standsOut));

    nearWolves[0]->Die(nullptr);
    Pass(.05);
    EXPECT_EQ(std::ranges::count_if(farWolves, standsOut), 1) << "takes the place of the dead wolf";
}

TEST_P(EnemyAttacks, AnAttackerStandsOutForAWhileEvenIfCloserOnesFollow) {
    constexpr int farmer = 0;
    std::vector<Enemy*> attackers;
    for (const float distance : {7.f, 4.f, 4.5f, 3.5f}) attackers.push_back(&Spawn(farmer, {distance, 0}));
    Enemy& farthest = *attackers[0];
    std::vector<ScopedHold> signs;
    for (Enemy* attacker : attackers) {
        EXPECT_FALSE(IsDangerSignHidden(farthest)) << "with " << signs.size() << " signs";
        signs.push_back(ShowDangerSign(*attacker, /*isAlwaysUrgent=*/false));
        Pass(.05);
    }
    EXPECT_FALSE(IsDangerSignHidden(farthest)) << "would only flicker";
    Pass(.7);
    EXPECT_TRUE(IsDangerSignHidden(farthest));
}

TEST_P(EnemyAttacks, BlastsAreMarkedUntilTheyHit) {
    constexpr double blastDelay = .25;
    struct {
        int Id;
        bool IsCausedByDeath;
    } cases[] = {{3, false}, {37, false}, {41, false}, {4, true}, {8, true}, {60, true}};
    for (auto [id, isCausedByDeath] : cases) {
        Enemy& enemy = Spawn(id, {1, 0});
        ASSERT_TRUE(Within(6, [&] { return enemy.IsFighting(); })) << id;
        enemy.touch->SetEnabled(false);  // so that only the blast hits
        if (isCausedByDeath) enemy.Die(nullptr);
        ASSERT_TRUE(Within(6, [] { return !All("Enemy/AlertPosition").empty(); })) << id;
        skin->Hits.clear();
        ASSERT_TRUE(Within(6, [] { return All("Enemy/AlertPosition").empty(); })) << id;
        EXPECT_TRUE(skin->Hits.empty()) << id;
        EXPECT_TRUE(Within(blastDelay, [&] { return !skin->Hits.empty(); })) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, MarkersOfLivingBombsMoveWithThem) {
    for (int id : {3, 37}) {
        Enemy& bomb = Spawn(id, {1, 0});
        ASSERT_TRUE(Within(6, [] { return !All("Enemy/AlertPosition").empty(); })) << id;
        bomb.Owner().Position += Vec{0, .5f};  // pushed by the crowd
        StepWorld();
        EXPECT_LT(Distance(All("Enemy/AlertPosition")[0]->WorldPosition(), bomb.Position()), .1f) << id;
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, ThievesTeleportCloserToThePlayer) {
    Enemy& thief = Spawn(10, {9, 0});
    for (int i = 0; i < 8; i++) {
        ASSERT_TRUE(Within(1, [&] { return thief.IsFighting(); }));
        hero->Position.X += 40;
        ASSERT_TRUE(Within(1, [&] { return !thief.IsFighting(); }));
        EXPECT_LE(Distance(thief.Position(), hero->Position), tuning.RadiusSpawnEnemyThef.Y);
    }
}

TEST_P(EnemyAttacks, ThievesStopRunningAtWalls) {
    Point center{6, 0};
    for (int side = 0; side < 4; side++) {
        Object& wall = Pool::Spawn(*Template::Find("Map/Wall"), World::GetScene());
        wall.Position = center + Direction::FromDegrees(90 * float(side)) * 1.3f;
        wall.Rotation = 90 * float(side + 1);
    }
    Enemy& thief = Spawn(10, center);
    Pass(.5);
    thief.Hit({.Agent = ObjectTag::Hero, .Value = thief.MaxHp * .6f});
    ASSERT_TRUE(Within(2, [] { return !All("effRun").empty(); }));
    EXPECT_TRUE(Within(6, [] { return All("effRun").empty(); }));
}

TEST_P(EnemyAttacks, MinersUndergroundCannotBeHit) {
    Enemy& miner = Spawn(12, {5, 0});
    ASSERT_TRUE(WaitForAnimation(miner, "Hide"));
    Pass(1);
    miner.Hit({.Agent = ObjectTag::SpecialNuclear, .Value = 9999});
    EXPECT_EQ(miner.Hp, miner.MaxHp);
}

TEST_P(EnemyAttacks, CarriedEnemiesAreOnlyReleasedIfSummoningIsAllowed) {
    for (bool allowsSummoning : {true, false}) {
        rules->AllowsSummoning = allowsSummoning;
        Enemy& nestingDoll = Spawn(13, {5, 0});
        Pass(.5);
        nestingDoll.Hit({.Value = 9999});
        EXPECT_EQ(factory->GetLivingEnemies().size(), allowsSummoning ? 1u : 0u);
        Pool::Clear();
    }
}

TEST_P(EnemyAttacks, PoisonStaysForTheConfiguredTime) {
    constexpr int doctor = 8;
    tuning.TimeToDestroyPoison = 7;
    Spawn(doctor, {3, 0}).Die(nullptr);
    ASSERT_TRUE(Within(3, [] { return !All("Enemy/Poison").empty(); }));
    Pass(6.5);
    EXPECT_FALSE(All("Enemy/Poison").empty());
    Pass(1);
    EXPECT_TRUE(All("Enemy/Poison").empty());
}

INSTANTIATE_TEST_SUITE_P(, EnemyAttacks, firstSeed, testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Long, EnemyAttacks, otherSeeds, testing::PrintToStringParamName());
