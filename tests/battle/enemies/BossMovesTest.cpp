// The leap of the first boss, and the charges of the bull.
#include "battle/fight/Factory.h"
#include "tests/battle/enemies/EnemyField.h"

namespace {
class BossMovesTest : public EnemyField {};
}  // namespace

TEST_F(BossMovesTest, HalfDeadTheBossLeapsOntoTheHero) {
    Target& target = MakeTarget();
    row.Rarity = MonsterRarity::Boss;
    row.BodyDamage = 0;
    Enemy& boss = Spawn(20, {6, 0});
    Pass(.5);
    boss.Hit(Blow(50));
    Pass(.6);
    EXPECT_FALSE(boss.clHit->IsActive()) << "in the air nobody reaches him";
    EXPECT_EQ(target.Lost, 0);
    target.Owner().Position = {0, 9};  // who steps aside is safe
    Pass(1.2);
    EXPECT_TRUE(boss.clHit->IsActive());
    EXPECT_LT(Distance(boss.Position(), {0, 0}), 1.5f);
    EXPECT_EQ(target.Lost, 0);
}

TEST_F(BossMovesTest, WhoDiesInTheAirStaysDead) {
    Target& target = MakeTarget();
    Enemy& boss = Spawn(20, {6, 0});
    Pass(.5);
    boss.Hit(Blow(50));
    Pass(.6);
    boss.Die(nullptr);
    Point at = boss.Position();
    Pass(.3);
    EXPECT_EQ(boss.Position(), at);
    Pass(3);
    EXPECT_FALSE(boss.Owner().IsActive());
    EXPECT_EQ(target.Lost, 0);
    EXPECT_EQ(Routines::GetCount(), 0) << "nothing of him goes on, his marker neither";
}

TEST_F(BossMovesTest, TheBullRunsDownAllInHisWay) {
    Target& target = MakeTarget();
    row.Rarity = MonsterRarity::Boss;
    row.SpeedMove = row.BodyDamage = 0;
    Enemy& bull = Spawn(23, {6, 0});
    const GameConfig& t = Tuning();
    float blow = row.Dmg * t.PerDmgSkill1EnemyBullBoss, first = float(t.StartSkill1EnemyBullBoss);
    auto goTo = [&](Point where) {
        target.Owner().Position = where;
        Pass(.1);
    };
    goTo(bull.Position());
    EXPECT_EQ(target.Lost, 0) << "before his first charge nobody needs to fear his horns";
    goTo({0, 0});
    Pass(first + t.TimeAnticipationBullBoss0);
    EXPECT_GT(bull.Position().X, 5.8f) << "he aims";
    Pass(t.TimeAnticipationBullBoss1 + 2);
    EXPECT_LT(bull.Position().X, -5);
    EXPECT_EQ(target.Lost, blow) << "once, however long he is in the way";
    goTo(bull.Position());
    EXPECT_EQ(target.Lost, 2 * blow) << "and from then on";

    // What stands in his way stops and stuns him.
    goTo({0, 0});
    Point from = bull.Position();
    World::GetScene().AddChild("rock").Add<Circle>().Layer = LayerInt::Object;
    Pass(t.CooldownSkill1EnemyBullBoss + t.TimeAnticipationBullBoss0 + t.TimeAnticipationBullBoss1);
    EXPECT_EQ(bull.sa->GetMove(), "Stun");
    EXPECT_LT(bull.Position().X, 0);
    EXPECT_GT(bull.Position().X, from.X);
}

TEST_F(BossMovesTest, HalfDeadTheBullBurnsTheGroundBehindHim) {
    Target& target = MakeTarget();
    row.BodyDamage = row.RangeAttack = 0;
    row.SpeedMove = 1;
    Enemy& bull = Spawn(23, {0, 9});
    Pass(1);
    bull.Hit(Blow(50));
    Pass(2);
    EXPECT_FLOAT_EQ(bull.SpeedMove, bull.SpeedMove.Base * (1 + Tuning().PerSpeedIncreaseSkill3));
    target.Owner().Position = bull.Position() + Vec{0, -1.6f};
    Pass(1.5);
    EXPECT_GE(target.Lost, 2 * row.Dmg * Tuning().PerDmgSkill3EnemyBullBoss) << "and again while he stands in it";
}

TEST_F(BossMovesTest, TheBossCallsNoMoreThanHeMay) {
    Object& home = World::GetScene().AddChild("factory");
    auto& factory = home.Add<Factory>();
    factory.posEnemy = &home;
    row.SpeedMove = 0;
    Spawn(20, {6, 0});
    size_t most = 0;
    for (int i = 0; i < 40; i++) {
        Pass(1);
        most = std::max(most, factory.GetLivingEnemies().size());
    }
    EXPECT_EQ(most, size_t(Tuning().MaxSpawnSkill2EnemyBigBoss)) << "ten, and then only five more";
    factory.Clear();
    for (int step = 0; step < 100 && factory.GetLivingEnemies().empty(); step++) Pass(.1);
    EXPECT_EQ(factory.GetLivingEnemies().size(), size_t(Tuning().AmountSpawnSkill2EnemyBigBoss))
        << "whom he lost he replaces";
}
