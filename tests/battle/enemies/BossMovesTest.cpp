// Tests for the leap and the ground blasts of boss 20, and for the charge of boss 23, the bull.
#include "battle/fight/Factory.h"
#include "tests/battle/enemies/EnemyField.h"
#include "tests/support/PlayedSounds.h"

namespace {
class BossMovesTest : public EnemyField {};
}  // namespace

TEST_F(BossMovesTest, LeapsOntoTheTargetAtHalfHealth) {
    Target& target = MakeTarget();
    row.Rarity = MonsterRarity::Boss;
    row.BodyDamage = 0;
    Enemy& boss = Spawn(20, {6, 0});
    Pass(.5);
    boss.Hit(MakeHit(50));
    Pass(.6);
    EXPECT_FALSE(boss.clHit->IsActive()) << "cannot be hit in the air";
    EXPECT_EQ(target.LostHealth, 0);
    target.Owner().Position = {0, 9};  // outside of the landing area
    Pass(1.2);
    EXPECT_TRUE(boss.clHit->IsActive());
    EXPECT_LT(Distance(boss.Position(), {0, 0}), 1.5f);
    EXPECT_EQ(target.LostHealth, 0);
}

TEST_F(BossMovesTest, DeathInTheAirEndsTheLeap) {
    Target& target = MakeTarget();
    Enemy& boss = Spawn(20, {6, 0});
    Pass(.5);
    boss.Hit(MakeHit(50));
    Pass(.6);
    boss.Die(nullptr);
    Point position = boss.Position();
    Pass(.3);
    EXPECT_EQ(boss.Position(), position);
    Pass(3);
    EXPECT_FALSE(boss.Owner().IsActive());
    EXPECT_EQ(target.LostHealth, 0);
    EXPECT_EQ(Routines::GetActiveCount(), 0) << "no routine of the boss or its marker continues";
}

TEST_F(BossMovesTest, EachLineOfGroundBlastsHasOneSound) {
    const PlayedSounds sounds({"quake", "Explosion"});
    MakeTarget();
    row.SpeedMove = 0;
    Spawn(20, {3, 0});
    constexpr double attackDuration = 3;  // seconds; shorter than the cooldown
    Pass(Tuning().StartSkill1EnemyBigBoss + attackDuration);
    const auto lineCount = size_t(Tuning().MaxCountSkill1EnemyBigBoss);
    EXPECT_EQ(sounds.Take(), std::vector<std::string>(lineCount, "quake"));
}

TEST_F(BossMovesTest, TheBullDamagesTargetsOnItsWayOnce) {
    Target& target = MakeTarget();
    row.Rarity = MonsterRarity::Boss;
    row.SpeedMove = row.BodyDamage = 0;
    Enemy& bull = Spawn(23, {6, 0});
    const GameConfig& t = Tuning();
    float damage = row.Dmg * t.PerDmgSkill1EnemyBullBoss, firstDelay = float(t.StartSkill1EnemyBullBoss);
    auto moveTarget = [&](Point position) {
        target.Owner().Position = position;
        Pass(.1);
    };
    moveTarget(bull.Position());
    EXPECT_EQ(target.LostHealth, 0) << "no damage by touch before the first charge";
    moveTarget({0, 0});
    Pass(firstDelay + t.TimeAnticipationBullBoss0);
    EXPECT_GT(bull.Position().X, 5.8f) << "the bull is still aiming";
    Pass(t.TimeAnticipationBullBoss1 + 2);
    EXPECT_LT(bull.Position().X, -5);
    EXPECT_EQ(target.LostHealth, damage) << "one hit for each charge";
    moveTarget(bull.Position());
    EXPECT_EQ(target.LostHealth, 2 * damage) << "damage by touch after the first charge";

    // An obstacle stops and stuns the bull.
    moveTarget({0, 0});
    Point startPosition = bull.Position();
    World::GetScene().AddChild("rock").AddComponent<Circle>().Layer = LayerInt::Object;
    Pass(t.CooldownSkill1EnemyBullBoss + t.TimeAnticipationBullBoss0 + t.TimeAnticipationBullBoss1);
    EXPECT_EQ(bull.sa->GetAnimationName(), "Stun");
    EXPECT_LT(bull.Position().X, 0);
    EXPECT_GT(bull.Position().X, startPosition.X);
}

TEST_F(BossMovesTest, TheBullLeavesFlamesAtHalfHealth) {
    Target& target = MakeTarget();
    row.BodyDamage = row.RangeAttack = 0;
    row.SpeedMove = 1;
    Enemy& bull = Spawn(23, {0, 9});
    Pass(1);
    bull.Hit(MakeHit(50));
    Pass(2);
    EXPECT_FLOAT_EQ(bull.SpeedMove, bull.SpeedMove.Base * (1 + Tuning().PerSpeedIncreaseSkill3));
    target.Owner().Position = bull.Position() + Vec{0, -1.6f};
    Pass(1.5);
    EXPECT_GE(target.LostHealth, 2 * row.Dmg * Tuning().PerDmgSkill3EnemyBullBoss)
        << "the flames damage the target repeatedly";
}

TEST_F(BossMovesTest, TheNumberOfSummonedEnemiesIsLimited) {
    Object& parent = World::GetScene().AddChild("factory");
    auto& factory = parent.AddComponent<Factory>();
    factory.posEnemy = &parent;
    row.SpeedMove = 0;
    Spawn(20, {6, 0});
    size_t maxCount = 0;
    for (int i = 0; i < 40; i++) {
        Pass(1);
        maxCount = std::max(maxCount, factory.GetLivingEnemies().size());
    }
    EXPECT_EQ(maxCount, size_t(Tuning().MaxSpawnSkill2EnemyBigBoss)) << "ten enemies at first, then only five more";
    factory.Clear();
    for (int step = 0; step < 200 && factory.GetLivingEnemies().empty(); step++) Pass(.1);
    EXPECT_EQ(factory.GetLivingEnemies().size(), size_t(Tuning().AmountSpawnSkill2EnemyBigBoss))
        << "dead enemies are replaced";
}
