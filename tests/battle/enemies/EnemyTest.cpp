#include "battle/enemies/Enemy.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/enemies/KillLoot.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/Content.h"
#include "content/seasonal/Christmas.h"
#include "engine/Step.h"
#include "engine/base/Chance.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/run/Zone.h"
#include "tests/support/Templates.h"

namespace {
// Stands at the origin, where enemies go while nobody plays, and notes when it was hit.
class Target : public Component, public IHit {
public:
    std::vector<double> When;
    float Lost = 0;
    bool FallsAtOnce = false;  // and can't be touched from then on
    void Hit(DamageData damage) override {
        When.push_back(Time::Now());
        Lost += damage.Value;
        if (FallsAtOnce) Owner().GetBelow<Circle>()->SetEnabled(false);
    }
};

// Notes what falls to the ground.
struct Notes : BattleRules {
    std::map<LootType, int> Dropped;
    void Drop(const LootData& loot, Point, const Hop&) override { Dropped[loot.Type]++; }
};

class EnemyTest : public testing::Test {
protected:
    EnemyTest() {
        World::ReplaceScene("test");
        SeedChance(7);
        LoadBattleTemplates();
        static const bool loaded = [] {
            std::vector<Fault> faults = LoadContent("assets/tables");
            for (auto& f : faults) ADD_FAILURE() << f.ToText();
            return true;
        }();
        (void)loaded;
        row.Hp = 100;
        row.Dmg = 10;
        row.SpeedMove = 2;
        row.BodyDamage = 3;
        row.RangeAttack = 1;
        row.DelayAttack = 1;
        row.Exp = 5;
        deaths = On::DieEnemy.Listen([this](const EnemyDieData& d) { died.push_back(d); });
    }
    Enemy& Spawn(int id, Point where) {
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/" + std::to_string(id)), World::Scene());
        row.Id = id;
        enemy.Entity = &row;
        enemy.Owner().SetWorldPosition(where);
        enemy.Set();
        return enemy;
    }
    Target& MakeTarget(ObjectTag tag = ObjectTag::Hero) {
        Object& o = World::Scene().AddChild("target");
        auto& body = o.AddChild("hit").Add<Circle>();
        body.Radius = .35f;  // a hero's
        body.Layer = LayerInt::HitHero;
        body.Tag = tag;
        return o.Add<Target>();
    }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }
    static DamageData Blow(float value) { return {.Agent = ObjectTag::Hero, .Value = value}; }

    EnemyEntity row;
    std::vector<EnemyDieData> died;
    Subscription deaths{On::DieEnemy, {}};
};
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
    EXPECT_FALSE(enemy.LooksRight());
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
    target.Owner().GetBelow<Circle>()->SetEnabled(true);
    Pass(2);
    EXPECT_EQ(target.When.size(), 1u);
}

TEST_F(EnemyTest, EachKillIsToldOnce) {
    Enemy& enemy = Spawn(0, {4, 0});
    Pass(.5);
    enemy.Burn({ObjectTag::Hero});
    enemy.Hit(Blow(500));
    enemy.Hit(Blow(500));
    enemy.Die(nullptr);
    enemy.Leave();
    Pass(.3);
    ASSERT_EQ(died.size(), 1u);
    EXPECT_EQ(died[0].Who, &enemy);
    EXPECT_EQ(died[0].Position, enemy.Position()) << "it walks no further";
    EXPECT_TRUE(enemy.Owner().IsActive()) << "while it falls";
    Pass(1);
    EXPECT_FALSE(enemy.Owner().IsActive());

    Enemy& next = Spawn(0, {4, 0});
    EXPECT_EQ(&next, &enemy) << "the pool lends the same one again";
    Pass(.5);
    EXPECT_EQ(next.Hp, 100);
    EXPECT_TRUE(next.IsFighting() && !next.IsBurning());
    next.Leave();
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
    enemy.Freeze({ObjectTag::Hero, 1});
    Pass(.9);
    EXPECT_TRUE(target.When.empty());
    Pass(.4);
    EXPECT_EQ(target.When.size(), 1u) << "then it goes on where it was";
    enemy.Owner().Position = {5, 0};
    enemy.ExplosionForce({.Value = 20});
    enemy.Stun({ObjectTag::Hero, 1});  // ends the push too
    Point at = enemy.Position();
    Pass(.9);
    EXPECT_EQ(enemy.Position(), at);
    Pass(.5);
    EXPECT_NE(enemy.Position(), at);
}

TEST_F(EnemyTest, WhoIsLeftBehindAppearsAgainBesideThePlayer) {
    auto& player = World::Scene().AddChild("player").Add<Player>();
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
    auto& notes = World::Scene().AddChild("rules").Add<Notes>();
    Live::Zone.SetZone(0);
    Live::Zone.SetLevel(0);
    auto kill = [&](int count, bool quietly = false) {
        for (int i = 0; i < count; i++) {
            Enemy& enemy = Spawn(0, {9, 0});
            Pass(.45);
            quietly ? enemy.Leave() : enemy.Hit(Blow(500));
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
    auto& notes = World::Scene().AddChild("rules").Add<Notes>();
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
            enemy.Leave();
        }
        EXPECT_GT(notes.Dropped[LootType::ChristmasBox], 0);
    }
    Save::Halloween.HalloweenEnable = false;
    Live::Zone.Clear();
    Live::Zone.SetZone(0);
    EXPECT_FLOAT_EQ(Spawn(0, {9, 0}).MaxHp, row.Hp);
}

TEST_F(EnemyTest, TheCookThrowsHisShieldAwayOnce) {
    Enemy& cook = Spawn(7, {9, 0});
    Pass(.5);
    float slow = cook.SpeedMove;
    cook.Hit(Blow(40));
    EXPECT_FLOAT_EQ(cook.SpeedMove.Base, slow);
    cook.Hit(Blow(20));
    EXPECT_FALSE(cook.clHit->IsLive()) << "nobody can hit him while he rages";
    Pass(1);
    EXPECT_GT(cook.SpeedMove, slow * 1.2f);
    cook.Hit(Blow(20));
    EXPECT_TRUE(cook.clHit->IsLive());
    cook.Hit(Blow(20));
    Pass(1.5);
    Enemy& next = Spawn(7, {9, 0});
    EXPECT_FLOAT_EQ(next.SpeedMove, next.SpeedMove.Base) << "the pool gives him his shield back";
}

TEST_F(EnemyTest, DangerousDeaths) {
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
        {0, 4, 0, 0},
    };
    for (auto& c : cases) {
        target.When.clear();
        target.Lost = 0;
        Enemy& enemy = Spawn(c.Id, {1.3f, 0});
        Pass(.45);
        enemy.Hit(Blow(500));
        EXPECT_EQ(target.Lost, 0) << c.Id;
        Pass(c.Alone);
        EXPECT_FLOAT_EQ(target.Lost, c.Hurt) << c.Id;
        EXPECT_EQ(target.When.size(), c.Blows) << c.Id;

        target.Lost = 0;
        Enemy& cleared = Spawn(c.Id, {1.3f, 0});
        Pass(.45);
        cleared.Leave();
        Pass(c.Alone);
        EXPECT_EQ(target.Lost, 0) << c.Id << " goes without a fight";
    }
}

TEST_F(EnemyTest, WhatIsShotAndThrownCanBeEscaped) {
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
            enemy.Leave();
            Pass(6);
        }
}

TEST_F(EnemyTest, TheFireBreatherMustStandBesideHim) {
    Target& target = MakeTarget();
    row.BodyDamage = 0;
    row.RangeAttack = 3.2f;
    row.DelayAttack = 5;
    Enemy& enemy = Spawn(14, {0, 3});
    Pass(.6);
    EXPECT_LT(enemy.Position().Y, 2.9f) << "he goes on though he could reach him";
    EXPECT_TRUE(target.When.empty());
    enemy.Leave();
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

TEST_F(EnemyTest, TheThiefLosesSomethingAndRuns) {
    auto& notes = World::Scene().AddChild("rules").Add<Notes>();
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
    EXPECT_FALSE(thief.clHit->IsLive()) << "he raises the alarm";
    Pass(1);
    EXPECT_TRUE(thief.clHit->IsLive());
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

TEST_F(EnemyTest, TheMinerComesOutOfTheGround) {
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
        float distance = miner.Position().FromOrigin().Length();
        EXPECT_TRUE(distance > range.X - .1f && distance < range.Y + .1f) << distance;
        Pass(t.CooldownSkill1EnemyMiner + t.TimeDownSkill1EnemyMiner + .4);
    }
    miner.Die(nullptr);
    Pass(.1);
    EXPECT_FALSE(miner.Owner().IsActive()) << "nobody sees him fall";
    EXPECT_EQ(Routines::Count(), 0);
    EXPECT_LE(target.When.size(), 2u);
}

TEST_F(EnemyTest, TheGroundBurstsUnderTheirBlows) {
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
        enemy.Leave();
        Pass(2);
    }
}

TEST_F(EnemyTest, TheSprinterHasToCatchHisBreath) {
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

TEST_F(EnemyTest, SomeOnlyRunPast) {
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
    car.Leave();
    Pass(1);
    EXPECT_TRUE(target.When.empty());

    // The reindeer drops gifts for each tenth of its health, and keeps its wounds when it comes again.
    auto& notes = World::Scene().AddChild("rules").Add<Notes>();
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

TEST_F(EnemyTest, TheCrateIsFullOfFrogs) {
    Object& home = World::Scene().AddChild("factory");
    auto& factory = home.Add<Factory>();
    factory.posEnemy = &home;
    auto frogs = [&](auto end) {
        Enemy& crate = Spawn(36, {9, 0});
        Pass(.5);
        end(crate);
        return int(factory.Living().size());
    };
    EXPECT_EQ(frogs([](Enemy& crate) { crate.Leave(); }), 0);
    EXPECT_EQ(frogs([](Enemy& crate) { crate.Hit(Blow(500)); }), 0) << "a barrel's blast is nobody's";
    auto& opener = World::Scene().AddChild("opener").Add<Human>();
    EXPECT_EQ(frogs([&](Enemy& crate) { crate.Hit({.Value = 500, .Source = &opener}); }),
              Tuning().EnemyWoodBox_AmountSpawnEnemy);
}

TEST_F(EnemyTest, BarrelsSetEachOtherOff) {
    Target& target = MakeTarget();
    auto& player = World::Scene().AddChild("player").Add<Player>();
    player.SetEnabled(false);
    player.Dmg.Base = 10;
    const GameConfig& t = Tuning();
    auto put = [](float x) {
        Object& barrel = Pool::Spawn(*Template::Find("Prefabs/Petro"), World::Scene());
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

TEST_F(EnemyTest, TheDogBlowsItselfUpForNothing) {
    Target& target = MakeTarget();
    Spawn(3, {.9f, 0});
    Pass(2);
    ASSERT_EQ(died.size(), 1u);
    EXPECT_FALSE(died[0].Agent);
    EXPECT_EQ(target.Lost, 20);
}

TEST_F(EnemyTest, HalfDeadTheBossLeapsOntoTheHero) {
    Target& target = MakeTarget();
    row.Rarity = MonsterRarity::Boss;
    row.BodyDamage = 0;
    Enemy& boss = Spawn(20, {6, 0});
    Pass(.5);
    boss.Hit(Blow(50));
    Pass(.6);
    EXPECT_FALSE(boss.clHit->IsLive()) << "in the air nobody reaches him";
    EXPECT_EQ(target.Lost, 0);
    target.Owner().Position = {0, 9};  // who steps aside is safe
    Pass(1.2);
    EXPECT_TRUE(boss.clHit->IsLive());
    EXPECT_LT(Distance(boss.Position(), {0, 0}), 1.5f);
    EXPECT_EQ(target.Lost, 0);
}

TEST_F(EnemyTest, WhoDiesInTheAirStaysDead) {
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
    EXPECT_EQ(Routines::Count(), 0) << "nothing of him goes on, his marker neither";
}

TEST_F(EnemyTest, TheBullRunsDownAllInHisWay) {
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
    World::Scene().AddChild("rock").Add<Circle>().Layer = LayerInt::Object;
    Pass(t.CooldownSkill1EnemyBullBoss + t.TimeAnticipationBullBoss0 + t.TimeAnticipationBullBoss1);
    EXPECT_EQ(bull.sa->Move(), "Stun");
    EXPECT_LT(bull.Position().X, 0);
    EXPECT_GT(bull.Position().X, from.X);
}

TEST_F(EnemyTest, HalfDeadTheBullBurnsTheGroundBehindHim) {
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

TEST_F(EnemyTest, TheBossCallsNoMoreThanHeMay) {
    Object& home = World::Scene().AddChild("factory");
    auto& factory = home.Add<Factory>();
    factory.posEnemy = &home;
    row.SpeedMove = 0;
    Spawn(20, {6, 0});
    size_t most = 0;
    for (int i = 0; i < 40; i++) {
        Pass(1);
        most = std::max(most, factory.Living().size());
    }
    EXPECT_EQ(most, size_t(Tuning().MaxSpawnSkill2EnemyBigBoss)) << "ten, and then only five more";
    factory.Clear();
    for (int step = 0; step < 100 && factory.Living().empty(); step++) Pass(.1);
    EXPECT_EQ(factory.Living().size(), size_t(Tuning().AmountSpawnSkill2EnemyBigBoss)) << "whom he lost he replaces";
}
