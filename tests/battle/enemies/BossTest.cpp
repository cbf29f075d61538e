#include <set>

#include "battle/enemies/bosses/Boss.h"
#include "content/battle/Drop.h"
#include "engine/view/DrawWorld.h"
#include "save/Search.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int tusker = 20, visitor = 21, pirate = 22, bull = 23, nereza = 24, jaw = 25, werewolf = 26, spider = 27,
              reaper = 32, frost = 44, reindeer = 45, count = 46, marshal = 47, snowbrow = 51, unit = 52, vozz = 53;

class Bosses : public Sparring, public testing::WithParamInterface<int> {
protected:
    Bosses() : Sparring(GetParam()) {}

    // The edge of the field, as a wall whose middle is there.
    static void Wall(Point middle, Vec size) {
        Object& wall = World::GetScene().AddChild("wall");
        wall.SetActive(false);
        wall.Position = middle;
        auto& shape = wall.Add<RectCollider>();
        shape.Size = size;
        shape.Layer = LayerInt::Bound;
        wall.SetActive(true);
    }
    static bool Comes(const std::string& name, double seconds = 60) {
        return Within(seconds, [&] { return !All(name).empty(); });
    }

    std::vector<EnemyDieData> died;
    Subscription deaths = On::DieEnemy.Listen([this](const EnemyDieData& death) { died.push_back(death); });
};
}  // namespace

TEST_P(Bosses, OnlyWhoIsBeatenBursts) {
    static const std::vector<FileError> faults = [] {
        std::vector<FileError> found;
        Template::Load(ParseMarkup("Test/Rules BossFall fallPrb=Enemy/BossFalls", "test.txt", found), false, found);
        return found;
    }();
    ASSERT_TRUE(faults.empty()) << faults[0].ToText();
    Pool::Spawn(*Template::Find("Test/Rules"), World::GetScene());

    constexpr int walker = 0;
    Enemy &ordinary = Spawn(walker, {5, 0}), &fled = Spawn(werewolf, {9, 0}), &beaten = Spawn(bull, {14, 0});
    Pass(1);
    ordinary.Die(nullptr);
    fled.Despawn();
    EXPECT_TRUE(All("Enemy/BossFalls").empty());
    beaten.Die(nullptr);
    EXPECT_EQ(All("Enemy/BossFalls").size(), 1u);
}

TEST_P(Bosses, WhoIsStruckDownAsHeVanishesLeavesHisMoneyButNoPumpkins) {
    Base::DropGGE.ModifyOriginals(
        [](DropGGEEntity& zone) { zone = {.Zone = zone.Zone, .CoinDropChance = 1, .CoinMin = 5, .CoinMax = 5}; });
    rules->DropsLoot = true;
    enum { Nobody, Barrel, Hero };
    for (int striker : {Nobody, Barrel, Hero}) {
        Enemy& boss = Spawn(reaper, {5, 0});
        Pass(3);
        On::GrimReaperCooldown.Post(0);
        Pass(.1);
        Human* credited = striker == Hero ? hero->Get<Player>() : nullptr;
        if (striker != Nobody) boss.Hit({.Value = boss.MaxHp * 2, .Source = credited});
        ASSERT_TRUE(Within(5, [&] { return died.size() > size_t(striker); }));
        EXPECT_EQ(std::ranges::count(rules->Dropped, LootData(CurrencyType::Coin, 5)), striker);
    }
    EXPECT_EQ(std::ranges::count(rules->Dropped, LootType::Pumpkin, &LootData::Type), 0);
    Base::DropGGE.ModifyOriginals([](DropGGEEntity&) {});
}

TEST_P(Bosses, WhoStandsByHisOwnMoveIsNotPushedAlong) {
    Enemy& boss = Spawn(reaper, {5, 0});
    Pass(3);
    On::GrimReaperCooldown.Post(tuning.Halloween_PanicTime);
    Point stands = boss.Position();
    hero->Position = stands + Vec{.2f, 0};
    Pass(1);
    EXPECT_EQ(boss.Position(), stands);
}

// After a long entrance some are ready at once. The same ones, and the reaper, differ a little from their kind.
TEST_P(Bosses, EachHasHisPaceAndHisPatience) {
    struct {
        int Id;
        bool IsReady, HasOwnPace;
    } cases[] = {{tusker, false, false}, {visitor, false, false}, {pirate, false, false},   {bull, false, false},
                 {nereza, false, false}, {jaw, false, false},     {werewolf, false, false}, {reaper, false, true},
                 {frost, false, false},  {count, true, true},     {marshal, true, true},    {snowbrow, true, true},
                 {unit, true, true},     {vozz, true, true}};
    constexpr double entrance = 30, soonest = 5;
    static const std::set<std::string> usual = {"Idle", "Move", "Attack"};
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {0, 8});
        EXPECT_NEAR(std::abs(boss.SpeedMove - boss.Entity->SpeedMove), c.HasOwnPace ? .1f : 0, .001f) << c.Id;
        On::SpawnBoss.Post(boss);
        Pass(entrance);
        On::HideAlert.Post(boss);
        StepWorld();
        bool begins = Within(soonest - .1, [&] { return !usual.contains(boss.sa->GetMove()); });
        EXPECT_EQ(begins, c.IsReady) << c.Id;
        Pool::Clear();
    }
}

// Decoys mislead their walk and their blow. What is meant for the hero himself finds him.
TEST_P(Bosses, DecoysStandInForTheHeroInNoSkillOfAHoliday) {
    const Point there{12, 0};
    Object& decoy = World::GetScene().AddChild("decoy");
    decoy.Position = there;
    hero->Get<Player>()->AddDecoy(decoy);
    struct {
        int Id;
        const char* What;
        float Aside;  // of the hero, at the most
    } cases[] = {{reaper, "Enemy/AlertPosition", .1f}, {reaper, "Reaper/Mark", 6.1f}, {frost, "Frost/Gift", 5.1f}};
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {6, 3});
        Pass(5);
        On::HideAlert.Post(boss);
        ASSERT_TRUE(Comes(c.What)) << c.What;
        for (Object* one : All(c.What))
            EXPECT_LT(std::abs(one->WorldPosition().X - hero->Position.X), c.Aside) << c.What;
        Pool::Clear();
    }

    Enemy& boss = Spawn(frost, {6, 3});
    Pass(5);
    On::HideAlert.Post(boss);
    ASSERT_TRUE(Comes("Frost/Snowball"));
    Object& ball = *All("Frost/Snowball").front();
    float astray = std::remainder(ball.Rotation - (hero->Position - ball.WorldPosition()).AngleDegrees(), 360.f);
    EXPECT_LT(std::abs(astray), 40) << "some fly beside each other";
}

TEST_P(Bosses, WhoStaysInAScytheIsCutOnceASecond) {
    auto& scythe = *Pool::Spawn<Overlap>(*Template::Find("Reaper/Planted"), World::GetScene());
    scythe.Damage.Value = 1;
    scythe.Ray();
    Pass(2.9);
    EXPECT_EQ(skin->Took(1), 3);
}

TEST_P(Bosses, WhoWasLeftFarBehindCatchesUpBeforeHeDoesAnythingElse) {
    for (int id : {unit, vozz, spider}) {
        Enemy& boss = Spawn(id, hero->Position + Vec{5, 0});
        Pass(1);
        boss.Freeze(20, ObjectTag::Hero);  // by then his skills are ready
        hero->Position.X += 60;
        Pass(20.5);
        EXPECT_LT(Distance(boss.Position(), hero->Position), 20) << id;
        Pool::Clear();
    }
}

TEST_P(Bosses, IceHoldsAChargeUpAndDoesNotSwallowIt) {
    Enemy& boss = Spawn(bull, {0, 10});
    boss.SpeedMove.Base = 0;
    ASSERT_TRUE(Begins(boss, "Move_Fast"));
    boss.Freeze(2, ObjectTag::Hero);
    Point caught = boss.Position();
    Pass(1.6);
    ASSERT_TRUE(boss.IsFrozen());
    EXPECT_LT(Distance(boss.Position(), caught), .1f);
    Pass(2);
    EXPECT_EQ(skin->Took(boss.Dmg * tuning.PerDmgSkill1EnemyBullBoss), 1);
}

TEST_P(Bosses, AChargeEndsAtTheEdgeEvenAslantAndStuns) {
    Wall({-3, 0}, {1, 100});
    Enemy& boss = Spawn(bull, {3, 6});
    boss.SpeedMove.Base = 0;
    ASSERT_TRUE(Begins(boss, "Move_Fast"));
    EXPECT_TRUE(Begins(boss, "Stun", 1.6));
    EXPECT_GT(boss.Position().X, -2.5f);
}

TEST_P(Bosses, TheCountsBatsFlyStraightOverAWall) {
    Pool::Spawn(*Template::Find("Map/Wall"), World::GetScene()).Position = {0, 4};
    Spawn(count, {0, 8}).SpeedMove.Base = 0;
    ASSERT_TRUE(Comes("Enemy/FlyingBat"));
    std::map<Object*, float> lanes;
    for (Object* bat : All("Enemy/FlyingBat")) lanes[bat] = bat->Position.X;
    Pass(1.8);
    for (auto [bat, lane] : lanes) {
        EXPECT_NEAR(bat->Position.X, lane, .01f);
        EXPECT_LT(bat->Position.Y, 3);
    }
}

TEST_P(Bosses, IceStopsTheSaucerButNeitherItsLightNorItsClock) {
    Enemy& boss = Spawn(visitor, {0, -5});
    ASSERT_TRUE(Begins(boss, "Skill1"));
    double began = Time::Now();
    ASSERT_TRUE(Within(3, [&] { return skin->Took(boss.Dmg * tuning.PerDmgSkill1EnemyUFO) > 0; })) << "from below too";
    boss.Freeze(20, ObjectTag::Hero);
    Point at = boss.Position();
    hero->Position.Y += 5;
    ASSERT_TRUE(Within(9, [] { return All("ray").empty(); }));
    EXPECT_NEAR(Time::Now() - began, tuning.ExitSkill1EnemyUFO, .1);
    EXPECT_EQ(boss.Position(), at);
}

TEST_P(Bosses, EachRayComesToTheHeroLast) {
    Enemy& boss = Spawn(visitor, {5, 0});
    tuning.PerDmgSkill2EnemyUFO = 7;
    tuning.ExitSkill1EnemyUFO = 0;  // it stays where it is
    for (int cast = 0; cast < 3; cast++) {
        ASSERT_TRUE(Begins(boss, "Skill2"));
        skin->Blows.clear();
        Pass(tuning.ExitXraySkill2EnemyUFO - .5);
        EXPECT_EQ(skin->Took(boss.Dmg * 7), 0) << cast;
        Pass(.6);
        EXPECT_EQ(skin->Took(boss.Dmg * 7), 1) << cast;
    }
}

TEST_P(Bosses, SheSeeksAPlaceBesideWhoeverStandsAtTheTopOfTheField) {
    Wall({0, 51.5f}, {200, 100});
    Wall({59, 0}, {100, 100});
    Wall({-59, 0}, {100, 100});
    for (float x : {0.f, 6.f, -6.f}) {
        hero->Position = {x, 0};
        Enemy& boss = Spawn(nereza, {0, -5});
        ASSERT_TRUE(Begins(boss, "Spawn_Skill2"));
        EXPECT_GT(Distance(boss.Position(), hero->Position), 3) << x;
        EXPECT_LT(std::abs(boss.Position().X), 9) << x;
        Pool::Clear();
    }
}

TEST_P(Bosses, TheStripReachesAHeroWhoIsFarAway) {
    Spawn(werewolf, {5, 0});
    ASSERT_TRUE(Comes("band"));
    hero->Position.X -= 50;
    StepWorld();
    EXPECT_LT(All("band")[0]->ToWorld({1, 0}).X, hero->Position.X);
}

TEST_P(Bosses, HerLightsFlyOutwardFromWhereTheyTurnedAndNoIceHoldsHer) {
    Enemy& boss = Spawn(nereza, {5, 0});
    ASSERT_TRUE(Comes("Mirror/Light"));
    boss.Freeze(2, ObjectTag::Hero);
    boss.Stun(2);
    EXPECT_TRUE(boss.CanAct());
    hero->Position.X -= 100;  // out of their way
    Point last;
    ASSERT_TRUE(Within(9, [&] {
        auto lights = All("Mirror/Light");
        if (!lights.empty()) last = lights[0]->WorldPosition();
        return lights.empty();
    }));
    auto flying = All("Mirror/Wisp");
    ASSERT_EQ(int(flying.size()), tuning.NumberWispBossSelena);
    EXPECT_LT(Distance(flying[0]->WorldPosition(), last), .5f);
    Pass(tuning.TimeFlyWispBossSelena - .2);
    EXPECT_FALSE(All("Mirror/Wisp").empty());
    Pass(.3);
    EXPECT_TRUE(All("Mirror/Wisp").empty());
}

TEST_P(Bosses, HerMirrorStaysInTheFieldAndBurstsAtItsEdge) {
    Wall({0, 7}, {100, 1});
    Wall({0, -1.5f}, {100, 1});
    Enemy& boss = Spawn(nereza, {5, 0});
    ASSERT_TRUE(Comes("Mirror/Hurled"));
    EXPECT_LT(boss.Position().Y, 6);
    ASSERT_TRUE(Comes("Mirror/Shattered", 1));
    Pass(.1);
    EXPECT_TRUE(All("Mirror/Hurled").empty());
    EXPECT_EQ(skin->Took(boss.Dmg * tuning.PerDmgSkill2SelenaBoss), 2) << "it meets him, and he stands where it bursts";
}

TEST_P(Bosses, ThePirateEndsHisSwingWhileTheFirstBallsAreMarked) {
    Enemy& boss = Spawn(pirate, {3, 0});
    ASSERT_TRUE(Begins(boss, "Skill2"));
    ASSERT_TRUE(Comes("Pirate/Ball", .4));
    Pass(.1);
    EXPECT_EQ(boss.sa->GetMove(), "Skill2");
    EXPECT_TRUE(Begins(boss, "Skill2_Loop", .2));
}

TEST_P(Bosses, HerWebIsSeenOverTheHeroWhomItCatches) {
    Object& shelf = World::GetScene().AddChild("shelf");
    shelf.SetActive(false);
    Object& real = Template::Find("Prefabs/Player")->Instantiate(shelf);
    Spawn(spider, {5, 0});
    ASSERT_TRUE(Comes("Silk/Caught"));
    EXPECT_GT(All("Silk/Caught")[0]->Get<SortingGroup>()->Order, real.Get<SortingGroup>()->Order);
}

TEST_P(Bosses, PoisonEndsAtWhoeverIsInItsWay) {
    tuning.EnemySpiderBoss_StartSkill1 = 100;
    Enemy& boss = Spawn(spider, {5, 0});
    ASSERT_TRUE(Begins(boss, "Skill3_End"));
    double landed = Time::Now();
    hero->Position = boss.Position() + Vec{5, 0};
    ASSERT_TRUE(Comes("Silk/Spit"));
    hero->Position.X -= 2;
    ASSERT_TRUE(Comes("Silk/Poison", 1));
    EXPECT_LT(All("Silk/Poison")[0]->WorldPosition().X, hero->Position.X);
    EXPECT_TRUE(All("Silk/Spit").empty());
    ASSERT_TRUE(Begins(boss, "Skill3_End"));
    EXPECT_NEAR(Time::Now() - landed, tuning.EnemySpiderBoss_StartSkill3, .6) << "her second leap";
}

TEST_P(Bosses, TheUnitWalksAllTheWayHomeForItsBeams) {
    Point home{0, 8};
    Enemy& boss = Spawn(unit, home);
    ASSERT_TRUE(Comes("Unit/Beams"));
    EXPECT_LT(Distance(boss.Position(), home), .11f);
}

TEST_P(Bosses, TheUnitStaysWithWhoeverHasLeftItsHomeBehind) {
    Enemy& boss = Spawn(unit, {0, 18});
    ASSERT_TRUE(Comes("Unit/Beams"));
    constexpr float beam = 6;
    EXPECT_LT(Distance(boss.Position(), hero->Position), beam);
}

TEST_P(Bosses, WhatWasOnlyMarkedNeverComesWithoutThem) {
    struct {
        int Id;
        std::string Mark, Then;
        bool Panics;
    } cases[] = {
        {vozz, "Storm/Hammer", "Storm/Slam", false},
        {vozz, "Storm/Mark", "Storm/Strike", false},
        {reaper, "Reaper/Mark", "Reaper/Planted", false},
        {reaper, "Reaper/Mark", "Reaper/Planted", true},
    };
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {5, 0});
        ASSERT_TRUE(Comes(c.Mark));
        if (c.Panics) On::GrimReaperCooldown.Post(tuning.Halloween_PanicTime);
        else boss.Die(nullptr);
        EXPECT_TRUE(All(c.Mark).empty()) << c.Mark;
        EXPECT_FALSE(Comes(c.Then, 4)) << c.Mark;
        Pool::Clear();
    }
}

TEST_P(Bosses, WhatTheyHaveLetLooseGoesOnWhileTheyFall) {
    struct {
        int Id;
        std::string Thing;
        bool GoesOn;  // or it is a part of whoever falls
    } cases[] = {
        {unit, "Boss/Beam", true},        {unit, "Unit/Laser", true},      {visitor, "Visitor/Ray", true},
        {jaw, "Jaw/Flame", true},         {reaper, "Reaper/Scythe", true}, {nereza, "Mirror/Light", false},
        {nereza, "Mirror/Hurled", false}, {nereza, "Mirror/Wisp", false},  {vozz, "skill3_CircleThunder", false},
    };
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {5, 0});
        ASSERT_TRUE(Comes(c.Thing)) << c.Thing;
        boss.Die(nullptr);
        Pass(.5);
        EXPECT_EQ(!All(c.Thing).empty(), c.GoesOn) << c.Thing;
        EXPECT_TRUE(Within(5, [&] { return All(c.Thing).empty(); })) << c.Thing << " stays for ever";
        Pool::Clear();
    }
}

// Each with all the shots of a burst, but for the marshal's usual one: he has to be there for that.
TEST_P(Bosses, AFanIsFiredToItsEnd) {
    struct {
        int Id;
        std::string Move, Shot;
        int Shots;
    } cases[] = {
        {marshal, "Skill1", "Brass/Shot",
         tuning.EnemyCommanderBoss_Skill1_NumberRay * tuning.EnemyCommanderBoss_Base_AmountBulletPerRay},
        {marshal, "Attack", "Brass/Shot", 1},
        {frost, "Skill3", "Frost/Snowball",
         tuning.EnemySantaBoss_NumberRaySkill3 * tuning.EnemySantaBoss_NumberBulletAttackBase},
    };
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {5, 0});
        ASSERT_TRUE(Begins(boss, c.Move));
        Within(5, [&] { return All(c.Shot).empty(); });  // of an earlier attack
        ASSERT_TRUE(Comes(c.Shot, 2)) << c.Shot;
        hero->Position.Y += 100;  // out of their way
        boss.Die(nullptr);
        Pass(1.5);
        EXPECT_EQ(int(All(c.Shot).size()), c.Shots) << c.Move;
        Pool::Clear();
    }
}

TEST_P(Bosses, RocketsAndLightningFallAnywhere) {
    constexpr float free = 1.5f;
    Wall({0, 50 + free}, {200, 100});
    Wall({0, -50 - free}, {200, 100});
    for (auto [id, mark] : {std::pair(unit, "Unit/Mark"), std::pair(vozz, "Storm/Mark")}) {
        Spawn(id, {5, 0});
        EXPECT_TRUE(Within(60, [&] {
            return std::ranges::any_of(All(mark), [](Object* o) { return std::abs(o->WorldPosition().Y) > free; });
        })) << mark;
        Pool::Clear();
    }
}

TEST_P(Bosses, WhoeverLeapsCanBeHitAsSoonAsHeComesDown) {
    struct {
        int Id;
        std::string Up, Down;
    } cases[] = {{tusker, "Skill3_Start", "Skill3_End"},
                 {jaw, "Skill1_Start", "Skill1_End"},
                 {spider, "Skill3_Start", "Skill3_End"},
                 {snowbrow, "Skill1_Start", "Skill1_End"}};
    for (auto& c : cases) {
        Enemy& boss = Spawn(c.Id, {5, 0});
        boss.SetHp(boss.MaxHp * .45f);
        ASSERT_TRUE(Begins(boss, c.Up));
        Pass(.5);
        float before = boss.Hp;
        boss.Hit({.Value = 1});
        EXPECT_EQ(boss.Hp, before) << c.Id << " is in the air";
        ASSERT_TRUE(Begins(boss, c.Down));
        boss.Hit({.Value = 1});
        EXPECT_LT(boss.Hp, before) << c.Id;
        Pool::Clear();
    }
}

TEST_P(Bosses, ALargerVisitorFiresLargerShots) {
    static_cast<Boss&>(Spawn(visitor, {5, 0})).scale = 3;
    ASSERT_TRUE(Comes("Visitor/Bolt"));
    EXPECT_EQ(All("Visitor/Bolt")[0]->Scale.X, 3);
}

TEST_P(Bosses, NoBiteKeepsTheHeroSafeFromTheHammer) {
    skin->Immunity = tuning.InvicibleTimeWhenHit;
    tuning.EnemyThorBoss_Skill2_DmgHammerMul = 5;
    Enemy& boss = Spawn(vozz, {3, 0});
    int hammers = 0;
    for (; hammers < 3; hammers++) {
        int bites = skin->Took(boss.Dmg);
        ASSERT_TRUE(Begins(boss, "Skill2"));
        EXPECT_GT(skin->Took(boss.Dmg), bites) << "between two of them he bites";
        Pass(1 + tuning.EnemyThorBoss_Skill2_WaitForHammer + 1);
    }
    EXPECT_EQ(skin->Took(boss.Dmg * 5), hammers);
}

TEST_P(Bosses, TheReaperShedsPumpkinsOneByOne) {
    Enemy& boss = Spawn(reaper, {9, 0});
    Pass(.5);
    boss.Hit({.Value = boss.MaxHp / 4});
    EXPECT_EQ(rules->Dropped.size(), 1u);
    Pass(1);
    boss.Hit({.Value = boss.MaxHp / 100});
    Pass(1);
    ASSERT_EQ(int(rules->Dropped.size()), tuning.Halloween_PercentHealthGrimReaperDropNumber)
        << "one batch for one hit, and the next for as great a loss";
    rules->Dropped.clear();
    boss.Hit({.Value = boss.MaxHp});
    Pass(3);
    EXPECT_EQ(int(rules->Dropped.size()), tuning.Halloween_KillGrimReaperDropNumber);
}

TEST_P(Bosses, WhoGetsAwayIsToldFromWhoIsKilled) {
    struct {
        int Id;
        bool Escapes;
    } cases[] = {{reaper, true}, {reaper, false}, {frost, true}, {reindeer, true}, {reindeer, false}};
    for (auto& c : cases) {
        died.clear();
        rules->Dropped.clear();
        Enemy& enemy = Spawn(c.Id, {9, 0});
        Pass(.5);
        if (!c.Escapes) enemy.Hit({.Value = enemy.MaxHp});  // as a barrel does, which is nobody
        for (int twice = 0; twice < 2; twice++) {
            On::GrimReaperCooldown.Post(0);
            On::SantaBossCooldown.Post(0);
        }
        ASSERT_TRUE(Within(15, [&] { return !enemy.Owner().IsActive(); })) << c.Id;
        ASSERT_EQ(died.size(), 1u) << c.Id;
        EXPECT_EQ(died[0].WasKilled, !c.Escapes) << c.Id;
        EXPECT_EQ(rules->Dropped.empty(), c.Escapes) << c.Id;
    }
}

TEST_P(Bosses, AGiftHoldsABombCoinsOrDiamonds) {
    Spawn(frost, {5, 0}).Dmg.Base = 1;
    ASSERT_TRUE(Comes("Frost/Gift"));
    Pass(3);
    auto gifts = All("Frost/Gift");
    ASSERT_EQ(int(gifts.size()), tuning.EnemySantaBoss_AmountGiftRewardSkill2);
    auto open = [&](int gift, std::vector<float> chances) {
        tuning.EnemySantaBoss_RarityBombAndCurrency = chances;
        gifts[gift]->Get<IBreak>()->OnBreak({});
        tuning.EnemySantaBoss_RarityBombAndCurrency = {0, 1, 0};  // whichever he touches meanwhile
    };
    open(0, {0, 1, 0});
    open(1, {0, 0, 1});
    ASSERT_EQ(rules->Dropped.size(), 2u);
    EXPECT_EQ(rules->Dropped[0].Currency()->Type, CurrencyType::Coin);
    EXPECT_EQ(rules->Dropped[1].Currency()->Type, CurrencyType::Diamond);
    float bomb = heroDmg * tuning.EnemySantaBoss_DamageGiftBombSkill2 * tuning.Bomb_BombRewardMul;
    constexpr float hop = .5f;
    hero->Position = gifts[2]->WorldPosition() + Vec{1, 0};  // he does not touch it, but stands too near
    open(2, {1, 0, 0});
    Pass(tuning.EnemySantaBoss_LiveTimeBombAutoExplode - .1);
    EXPECT_EQ(skin->Took(bomb), 0);
    Pass(.2);
    EXPECT_EQ(skin->Took(bomb), 1);
    hero->Position = gifts[3]->WorldPosition();
    open(3, {1, 0, 0});
    Pass(hop - .1);
    EXPECT_EQ(skin->Took(bomb), 1) << "it has yet to land";
    Pass(.2);
    EXPECT_EQ(skin->Took(bomb), 2) << "at a touch";
    Pass(tuning.EnemySantaBoss_LiveTimeGift - 4);
    EXPECT_TRUE(All("Frost/Gift").empty());
}

INSTANTIATE_TEST_SUITE_P(, Bosses, firstSeed, testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Long, Bosses, otherSeeds, testing::PrintToStringParamName());
