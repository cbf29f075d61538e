#include <set>

#include "battle/enemies/WarningStrip.h"
#include "battle/enemies/bosses/Boss.h"
#include "content/battle/Drop.h"
#include "engine/view/DrawWorld.h"
#include "save/Search.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int tuskerId = 20, visitorId = 21, pirateId = 22, bullId = 23, nerezaId = 24, jawId = 25, werewolfId = 26,
              spiderId = 27, reaperId = 32, frostId = 44, reindeerId = 45, countId = 46, marshalId = 47,
              snowbrowId = 51, unitId = 52, vozzId = 53;

class Bosses : public Sparring, public testing::WithParamInterface<int> {
protected:
    Bosses() : Sparring(GetParam()) {}

    // Creates a wall at the edge of the field.
    static void CreateWall(Point center, Vec size) {
        Object& wall = World::GetScene().AddChild("wall");
        wall.SetActive(false);
        wall.Position = center;
        auto& shape = wall.AddComponent<RectCollider>();
        shape.Size = size;
        shape.Layer = LayerInt::Bound;
        wall.SetActive(true);
    }
    static bool WaitForObject(const std::string& name, double seconds = 60) {
        return Within(seconds, [&] { return !All(name).empty(); });
    }

    std::vector<EnemyDieData> postedDeaths;
    Subscription deaths = On::DieEnemy.Listen([this](const EnemyDieData& death) { postedDeaths.push_back(death); });
};
}  // namespace

TEST_P(Bosses, OnlyKilledBossesPlayTheDeathEffect) {
    static const std::vector<FileError> errors = [] {
        std::vector<FileError> fileErrors;
        Template::Load(ParseMarkup("Test/Rules BossFall fallPrb=Enemy/BossFalls", "test.txt", fileErrors), false,
                       fileErrors);
        return fileErrors;
    }();
    ASSERT_TRUE(errors.empty()) << errors[0].ToText();
    Pool::Spawn(*Template::Find("Test/Rules"), World::GetScene());

    constexpr int walkerId = 0;
    Enemy &normalEnemy = Spawn(walkerId, {5, 0}), &despawnedBoss = Spawn(werewolfId, {9, 0}),
          &killedBoss = Spawn(bullId, {14, 0});
    Pass(1);
    normalEnemy.Die(nullptr);
    despawnedBoss.Despawn();
    EXPECT_TRUE(All("Enemy/BossFalls").empty());
    killedBoss.Die(nullptr);
    EXPECT_EQ(All("Enemy/BossFalls").size(), 1u);
}

TEST_P(Bosses, ABossKilledWhileDisappearingDropsCoinsButNoPumpkins) {
    Base::DropGGE.RestoreAndModifyRows(
        [](DropGGEEntity& zone) { zone = {.Zone = zone.Zone, .CoinDropChance = 1, .CoinMin = 5, .CoinMax = 5}; });
    rules->DropsLoot = true;
    enum { Nobody, Barrel, Hero };
    for (int attacker : {Nobody, Barrel, Hero}) {
        Enemy& boss = Spawn(reaperId, {5, 0});
        Pass(3);
        On::GrimReaperCooldown.Post(0);
        Pass(.1);
        Human* creditedFighter = attacker == Hero ? hero->GetComponent<Player>() : nullptr;
        if (attacker != Nobody) boss.Hit({.Value = boss.MaxHp * 2, .Source = creditedFighter});
        ASSERT_TRUE(Within(5, [&] { return postedDeaths.size() > size_t(attacker); }));
        EXPECT_EQ(std::ranges::count(rules->Dropped, LootData(CurrencyType::Coin, 5)), attacker);
    }
    EXPECT_EQ(std::ranges::count(rules->Dropped, LootType::Pumpkin, &LootData::Type), 0);
    Base::DropGGE.RestoreAndModifyRows([](DropGGEEntity&) {});
}

TEST_P(Bosses, HitsAppearOnTheHerosSideButNotUnderTheHero) {
    constexpr double timeBetweenHits = .35;
    Enemy& boss = Spawn(bullId, {9, 0});
    Pass(3);
    for (const Vec toHero : {Vec{2, 0}, Vec{-3, .5f}, Vec{0, -2.5f}, Vec{0, 3}, Vec{8, 1}}) {
        Pass(timeBetweenHits);
        hero->Position = boss.Position() + toHero;
        boss.Hit({.Value = 1, .Source = hero->GetComponent<Player>()});
        const Point hit = boss.spark->Owner().WorldPosition();
        const Vec toHit = hit - boss.Position();
        EXPECT_GT(toHit.X * toHero.X + toHit.Y * toHero.Y, 0) << toHero.X << " " << toHero.Y;
        EXPECT_GT(Distance(hit, hero->Position), 1.2f) << toHero.X << " " << toHero.Y;
    }
}

TEST_P(Bosses, PanickingBossesAreNotPushedByTheHero) {
    Enemy& boss = Spawn(reaperId, {5, 0});
    Pass(3);
    On::GrimReaperCooldown.Post(tuning.Halloween_PanicTime);
    Point position = boss.Position();
    hero->Position = position + Vec{.2f, 0};
    Pass(1);
    EXPECT_EQ(boss.Position(), position);
}

// Some bosses count the announcement as part of their first cooldowns. These bosses and the reaper have a slightly
// random speed.
TEST_P(Bosses, SomeBossesStartSkillsRightAfterTheAnnouncement) {
    struct {
        int Id;
        bool StartsSkillAtOnce, HasRandomSpeed;
    } cases[] = {{tuskerId, false, false},   {visitorId, false, false}, {pirateId, false, false},
                 {bullId, false, false},     {nerezaId, false, false},  {jawId, false, false},
                 {werewolfId, false, false}, {reaperId, false, true},   {frostId, false, false},
                 {countId, true, true},      {marshalId, true, true},   {snowbrowId, true, true},
                 {unitId, true, true},       {vozzId, true, true}};
    constexpr double announcementDuration = 30, minFirstCooldown = 3;
    static const std::set<std::string> usualAnimations = {"Idle", "Move", "Attack"};
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {0, 8});
        EXPECT_NEAR(std::abs(boss.SpeedMove - boss.Entity->SpeedMove), testCase.HasRandomSpeed ? .1f : 0, .001f)
            << testCase.Id;
        On::SpawnBoss.Post(boss);
        Pass(announcementDuration);
        On::HideAlert.Post(boss);
        StepWorld();
        bool startsSkill =
            Within(minFirstCooldown - .1, [&] { return !usualAnimations.contains(boss.sa->GetAnimationName()); });
        EXPECT_EQ(startsSkill, testCase.StartsSkillAtOnce) << testCase.Id;
        Pool::Clear();
    }
}

// Decoys attract event bosses, but skills of these bosses target the hero.
TEST_P(Bosses, SkillsOfEventBossesIgnoreDecoys) {
    const Point decoyPosition{12, 0};
    Object& decoy = World::GetScene().AddChild("decoy");
    decoy.Position = decoyPosition;
    hero->GetComponent<Player>()->AddDecoy(decoy);
    struct {
        int Id;
        const char* TemplateName;
        float MaxOffset;  // maximum distance to the hero's position
    } cases[] = {
        {reaperId, "Enemy/AlertPosition", .1f}, {reaperId, "Reaper/Mark", 6.1f}, {frostId, "Frost/Gift", 5.1f}};
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {6, 3});
        Pass(5);
        On::HideAlert.Post(boss);
        ASSERT_TRUE(WaitForObject(testCase.TemplateName)) << testCase.TemplateName;
        for (Object* object : All(testCase.TemplateName))
            EXPECT_LT(std::abs(object->WorldPosition().X - hero->Position.X), testCase.MaxOffset)
                << testCase.TemplateName;
        Pool::Clear();
    }

    Enemy& boss = Spawn(frostId, {6, 3});
    Pass(5);
    On::HideAlert.Post(boss);
    ASSERT_TRUE(WaitForObject("Frost/Snowball"));
    Object& snowball = *All("Frost/Snowball").front();
    float angleError =
        std::remainder(snowball.Rotation - (hero->Position - snowball.WorldPosition()).AngleDegrees(), 360.f);
    EXPECT_LT(std::abs(angleError), 40) << "the snowballs fly in a fan";
}

TEST_P(Bosses, PlantedScythesDamageTheHeroEverySecond) {
    auto& scythe = *Pool::Spawn<Overlap>(*Template::Find("Reaper/Planted"), World::GetScene());
    scythe.Damage.Value = 1;
    scythe.Ray();
    Pass(2.9);
    EXPECT_EQ(skin->Took(1), 3);
}

TEST_P(Bosses, BossesLeftBehindTeleportBeforeUsingSkills) {
    for (int id : {unitId, vozzId, spiderId}) {
        Enemy& boss = Spawn(id, hero->Position + Vec{5, 0});
        Pass(1);
        boss.Freeze(20, ObjectTag::Hero);  // long enough for all first cooldowns
        hero->Position.X += 60;
        Pass(21);  // a frozen attack continues first
        EXPECT_LT(Distance(boss.Position(), hero->Position), 20) << id;
        Pool::Clear();
    }
}

TEST_P(Bosses, AFrozenChargeContinuesAfterwards) {
    Enemy& boss = Spawn(bullId, {0, 10});
    boss.SpeedMove.Base = 0;
    ASSERT_TRUE(WaitForAnimation(boss, "Move_Fast"));
    boss.Freeze(2, ObjectTag::Hero);
    Point frozenPosition = boss.Position();
    Pass(1.6);
    ASSERT_TRUE(boss.IsFrozen());
    EXPECT_LT(Distance(boss.Position(), frozenPosition), .1f);
    Pass(2);
    EXPECT_EQ(skin->Took(boss.Dmg * tuning.PerDmgSkill1EnemyBullBoss), 1);
}

TEST_P(Bosses, ADiagonalChargeEndsAtTheEdgeOfTheFieldAndStuns) {
    CreateWall({-3, 0}, {1, 100});
    Enemy& boss = Spawn(bullId, {3, 6});
    boss.SpeedMove.Base = 0;
    ASSERT_TRUE(WaitForAnimation(boss, "Move_Fast"));
    EXPECT_TRUE(WaitForAnimation(boss, "Stun", 1.6));
    EXPECT_GT(boss.Position().X, -2.5f);
}

TEST_P(Bosses, BatsFlyStraightOverWalls) {
    Pool::Spawn(*Template::Find("Map/Wall"), World::GetScene()).Position = {0, 4};
    Spawn(countId, {0, 8}).SpeedMove.Base = 0;
    ASSERT_TRUE(WaitForObject("Enemy/FlyingBat"));
    std::map<Object*, float> positions;
    for (Object* bat : All("Enemy/FlyingBat")) positions[bat] = bat->Position.X;
    Pass(1.8);
    for (auto [bat, x] : positions) {
        EXPECT_NEAR(bat->Position.X, x, .01f);
        EXPECT_LT(bat->Position.Y, 3);
    }
}

TEST_P(Bosses, FreezingTheSaucerStopsNeitherItsLightNorItsTimer) {
    Enemy& boss = Spawn(visitorId, {0, -5});
    ASSERT_TRUE(WaitForAnimation(boss, "Skill1"));
    double startTime = Time::Now();
    ASSERT_TRUE(Within(3, [&] { return skin->Took(boss.Dmg * tuning.PerDmgSkill1EnemyUFO) > 0; }))
        << "the light also reaches a hero above the saucer";
    boss.Freeze(20, ObjectTag::Hero);
    Point frozenPosition = boss.Position();
    hero->Position.Y += 5;
    ASSERT_TRUE(Within(9, [] { return All("ray").empty(); }));
    EXPECT_NEAR(Time::Now() - startTime, tuning.ExitSkill1EnemyUFO, .1);
    EXPECT_EQ(boss.Position(), frozenPosition);
}

TEST_P(Bosses, RotatingRaysReachTheHeroLast) {
    Enemy& boss = Spawn(visitorId, {5, 0});
    tuning.PerDmgSkill2EnemyUFO = 7;
    tuning.ExitSkill1EnemyUFO = 0;  // prevents the skill that moves the boss
    for (int cast = 0; cast < 3; cast++) {
        ASSERT_TRUE(WaitForAnimation(boss, "Skill2"));
        skin->Hits.clear();
        Pass(tuning.ExitXraySkill2EnemyUFO - .5);
        EXPECT_EQ(skin->Took(boss.Dmg * 7), 0) << cast;
        Pass(.6);
        EXPECT_EQ(skin->Took(boss.Dmg * 7), 1) << cast;
    }
}

TEST_P(Bosses, NerezaAppearsBesideAHeroAtTheTopOfTheField) {
    CreateWall({0, 51.5f}, {200, 100});
    CreateWall({59, 0}, {100, 100});
    CreateWall({-59, 0}, {100, 100});
    for (float x : {0.f, 6.f, -6.f}) {
        hero->Position = {x, 0};
        Enemy& boss = Spawn(nerezaId, {0, -5});
        ASSERT_TRUE(WaitForAnimation(boss, "Spawn_Skill2"));
        EXPECT_GT(Distance(boss.Position(), hero->Position), 3) << x;
        EXPECT_LT(std::abs(boss.Position().X), 9) << x;
        Pool::Clear();
    }
}

TEST_P(Bosses, WarningStripsReachADistantHero) {
    Spawn(werewolfId, {5, 0});
    ASSERT_TRUE(WaitForObject("Enemy/AlertSkill"));
    hero->Position.X -= 50;
    StepWorld();
    const auto& strip = *All("Enemy/AlertSkill")[0]->GetComponent<WarningStrip>();
    EXPECT_LT(strip.GetWorldShape().GetBounds().X, hero->Position.X);
}

TEST_P(Bosses, WispsFlyOutwardFromTheirLastPositionAndNerezaCannotBeFrozen) {
    Enemy& boss = Spawn(nerezaId, {5, 0});
    ASSERT_TRUE(WaitForObject("Mirror/Light"));
    boss.Freeze(2, ObjectTag::Hero);
    boss.Stun(2);
    EXPECT_TRUE(boss.CanAct());
    hero->Position.X -= 100;  // out of reach of the wisps
    Point lastPosition;
    ASSERT_TRUE(Within(9, [&] {
        auto lights = All("Mirror/Light");
        if (!lights.empty()) lastPosition = lights[0]->WorldPosition();
        return lights.empty();
    }));
    auto wisps = All("Mirror/Wisp");
    ASSERT_EQ(int(wisps.size()), tuning.NumberWispBossSelena);
    EXPECT_LT(Distance(wisps[0]->WorldPosition(), lastPosition), .5f);
    Pass(tuning.TimeFlyWispBossSelena - .2);
    EXPECT_FALSE(All("Mirror/Wisp").empty());
    Pass(.3);
    EXPECT_TRUE(All("Mirror/Wisp").empty());
}

TEST_P(Bosses, TheMirrorExplodesAtTheEdgeOfTheField) {
    CreateWall({0, 7}, {100, 1});
    CreateWall({0, -1.5f}, {100, 1});
    Enemy& boss = Spawn(nerezaId, {5, 0});
    ASSERT_TRUE(WaitForObject("Mirror/Hurled"));
    EXPECT_LT(boss.Position().Y, 6);
    ASSERT_TRUE(WaitForObject("Mirror/Shattered", 1));
    Pass(.1);
    EXPECT_TRUE(All("Mirror/Hurled").empty());
    EXPECT_EQ(skin->Took(boss.Dmg * tuning.PerDmgSkill2SelenaBoss), 2)
        << "one hit by the mirror and one by the explosion";
}

TEST_P(Bosses, ThePirateFinishesItsAnimationWhileTheFirstCannonballsAreMarked) {
    Enemy& boss = Spawn(pirateId, {3, 0});
    ASSERT_TRUE(WaitForAnimation(boss, "Skill2"));
    ASSERT_TRUE(WaitForObject("Pirate/Ball", .4));
    Pass(.1);
    EXPECT_EQ(boss.sa->GetAnimationName(), "Skill2");
    EXPECT_TRUE(WaitForAnimation(boss, "Skill2_Loop", .2));
}

TEST_P(Bosses, WebsAreDrawnOverTheHero) {
    Object& container = World::GetScene().AddChild("shelf");
    container.SetActive(false);
    Object& playerPrefab = Template::Find("Prefabs/Player")->Instantiate(container);
    Spawn(spiderId, {5, 0});
    ASSERT_TRUE(WaitForObject("Silk/Caught"));
    EXPECT_GT(All("Silk/Caught")[0]->GetComponent<SortingGroup>()->Order,
              playerPrefab.GetComponent<SortingGroup>()->Order);
    On::DieHero.Post({});
    EXPECT_TRUE(All("Silk/Caught").empty());
}

TEST_P(Bosses, PoisonShotsStopAtTheHero) {
    tuning.EnemySpiderBoss_StartSkill1 = 100;
    Enemy& boss = Spawn(spiderId, {5, 0});
    ASSERT_TRUE(WaitForAnimation(boss, "Skill3_End"));
    double firstLanding = Time::Now();
    hero->Position = boss.Position() + Vec{5, 0};
    ASSERT_TRUE(WaitForObject("Silk/Spit"));
    hero->Position.X -= 2;
    ASSERT_TRUE(WaitForObject("Silk/Poison", 1));
    EXPECT_LT(All("Silk/Poison")[0]->WorldPosition().X, hero->Position.X);
    EXPECT_TRUE(All("Silk/Spit").empty());
    ASSERT_TRUE(WaitForAnimation(boss, "Skill3_End"));
    EXPECT_NEAR(Time::Now() - firstLanding, tuning.EnemySpiderBoss_StartSkill3, .6)
        << "time between the first two leaps";
}

TEST_P(Bosses, TheBossUnitNoughtNineReturnsToItsSpawnPositionToFireItsBeams) {
    Point spawnPosition{0, 8};
    Enemy& boss = Spawn(unitId, spawnPosition);
    ASSERT_TRUE(WaitForObject("Unit/Beams"));
    EXPECT_LT(Distance(boss.Position(), spawnPosition), .11f);
}

TEST_P(Bosses, TheBossUnitNoughtNineStaysCloseToAHeroWhoIsFarFromItsSpawnPosition) {
    Enemy& boss = Spawn(unitId, {0, 18});
    ASSERT_TRUE(WaitForObject("Unit/Beams"));
    constexpr float beamLength = 6;
    EXPECT_LT(Distance(boss.Position(), hero->Position), beamLength);
}

TEST_P(Bosses, MarkedAttacksAreCancelledWhenTheBossDiesOrPanics) {
    struct {
        int Id;
        std::string MarkerName, AttackName;
        bool BossPanics;
    } cases[] = {
        {vozzId, "Storm/Hammer", "Storm/Slam", false},
        {vozzId, "Storm/Mark", "Storm/Strike", false},
        {reaperId, "Reaper/Mark", "Reaper/Planted", false},
        {reaperId, "Reaper/Mark", "Reaper/Planted", true},
    };
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {5, 0});
        ASSERT_TRUE(WaitForObject(testCase.MarkerName));
        if (testCase.BossPanics) On::GrimReaperCooldown.Post(tuning.Halloween_PanicTime);
        else boss.Die(nullptr);
        EXPECT_TRUE(All(testCase.MarkerName).empty()) << testCase.MarkerName;
        EXPECT_FALSE(WaitForObject(testCase.AttackName, 4)) << testCase.MarkerName;
        Pool::Clear();
    }
}

TEST_P(Bosses, AFallingHammerStrikesEvenIfTheBossDies) {
    Enemy& vozz = Spawn(vozzId, {5, 0});
    ASSERT_TRUE(WaitForObject("Storm/Hammer"));
    const auto& hammer = *All("Storm/Hammer")[0]->GetComponent<TNT>();
    ASSERT_TRUE(Within(4, [&] { return hammer.IsBoltFalling(); }));
    const float damage = vozz.Dmg * tuning.EnemyThorBoss_Skill2_DmgHammerMul;
    vozz.Die(nullptr);
    Pass(1);
    EXPECT_EQ(skin->Took(damage), 1);
}

TEST_P(Bosses, SomeAttacksContinueAfterTheBossHasDied) {
    struct {
        int Id;
        std::string TemplateName;
        bool ContinuesAfterDeath;  // false if the object belongs to the boss
    } cases[] = {
        {unitId, "Boss/Beam", true},        {unitId, "Unit/Laser", true},      {visitorId, "Visitor/Ray", true},
        {jawId, "Jaw/Flame", true},         {reaperId, "Reaper/Scythe", true}, {nerezaId, "Mirror/Light", false},
        {nerezaId, "Mirror/Hurled", false}, {nerezaId, "Mirror/Wisp", false},  {vozzId, "skill3_CircleThunder", false},
    };
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {5, 0});
        ASSERT_TRUE(WaitForObject(testCase.TemplateName)) << testCase.TemplateName;
        boss.Die(nullptr);
        Pass(.5);
        EXPECT_EQ(!All(testCase.TemplateName).empty(), testCase.ContinuesAfterDeath) << testCase.TemplateName;
        EXPECT_TRUE(Within(5, [&] { return All(testCase.TemplateName).empty(); }))
            << testCase.TemplateName << " is never released";
        Pool::Clear();
    }
}

// A burst continues after the boss has died, except for the usual attack of the marshal.
TEST_P(Bosses, BurstsContinueAfterTheBossHasDied) {
    struct {
        int Id;
        std::string Animation, ShotName;
        int ShotCount;
    } cases[] = {
        {marshalId, "Skill1", "Brass/Shot",
         tuning.EnemyCommanderBoss_Skill1_NumberRay * tuning.EnemyCommanderBoss_Base_AmountBulletPerRay},
        {marshalId, "Attack", "Brass/Shot", 1},
        {frostId, "Skill3", "Frost/Snowball",
         tuning.EnemySantaBoss_NumberRaySkill3 * tuning.EnemySantaBoss_NumberBulletAttackBase},
    };
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {5, 0});
        ASSERT_TRUE(WaitForAnimation(boss, testCase.Animation));
        // Waits until the shots of an earlier attack are gone.
        Within(5, [&] { return All(testCase.ShotName).empty(); });
        ASSERT_TRUE(WaitForObject(testCase.ShotName, 2)) << testCase.ShotName;
        hero->Position.Y += 100;  // out of reach of the shots
        boss.Die(nullptr);
        Pass(1.5);
        EXPECT_EQ(int(All(testCase.ShotName).size()), testCase.ShotCount) << testCase.Animation;
        Pool::Clear();
    }
}

TEST_P(Bosses, RocketsAndLightningAlsoStrikeOutsideOfTheField) {
    constexpr float halfHeight = 1.5f;
    CreateWall({0, 50 + halfHeight}, {200, 100});
    CreateWall({0, -50 - halfHeight}, {200, 100});
    for (auto [id, markerName] : {std::pair(unitId, "Unit/Mark"), std::pair(vozzId, "Storm/Mark")}) {
        Spawn(id, {5, 0});
        EXPECT_TRUE(Within(60, [&] {
            return std::ranges::any_of(All(markerName),
                                       [](Object* object) { return std::abs(object->WorldPosition().Y) > halfHeight; });
        })) << markerName;
        Pool::Clear();
    }
}

TEST_P(Bosses, LeapingBossesCanBeHitAgainWhenTheyLand) {
    struct {
        int Id;
        std::string JumpAnimation, LandAnimation;
    } cases[] = {{tuskerId, "Skill3_Start", "Skill3_End"},
                 {jawId, "Skill1_Start", "Skill1_End"},
                 {spiderId, "Skill3_Start", "Skill3_End"},
                 {snowbrowId, "Skill1_Start", "Skill1_End"}};
    for (auto& testCase : cases) {
        Enemy& boss = Spawn(testCase.Id, {5, 0});
        boss.SetHp(boss.MaxHp * .45f);
        ASSERT_TRUE(WaitForAnimation(boss, testCase.JumpAnimation));
        Pass(.5);
        float previousHp = boss.Hp;
        boss.Hit({.Value = 1});
        EXPECT_EQ(boss.Hp, previousHp) << testCase.Id << " is in the air";
        ASSERT_TRUE(WaitForAnimation(boss, testCase.LandAnimation));
        boss.Hit({.Value = 1});
        EXPECT_LT(boss.Hp, previousHp) << testCase.Id;
        Pool::Clear();
    }
}

TEST_P(Bosses, LeapingEnemiesHurtTheHeroOnceAndNotBeforeTheyLand) {
    constexpr int wrestlerId = 40;
    struct {
        int Id;
        std::string LandAnimation;
        float DamageFactor;
    } cases[] = {{tuskerId, "Skill3_End", tuning.PerDmgSkill3EnemyBigBoss},
                 {jawId, "Skill1_End", tuning.PerDmgSkill1EnemySuperBoss},
                 {snowbrowId, "Skill1_End", tuning.EnemyYetiBoss_Skill1_DmgExplodeJumpMul},
                 {wrestlerId, "Skill_End", tuning.EnemyWrestler_DmgMulSkill1}};
    for (auto& testCase : cases) {
        Enemy& enemy = Spawn(testCase.Id, {5, 0});
        enemy.SetHp(enemy.MaxHp * .45f);
        skin->Immunity = 0;
        ASSERT_TRUE(WaitForAnimation(enemy, testCase.LandAnimation));
        skin->Hits.clear();
        skin->Immunity = tuning.InvicibleTimeWhenHit;
        Pass(.5);
        EXPECT_EQ(skin->Hits, std::vector{float(enemy.Dmg) * testCase.DamageFactor}) << testCase.Id;
        Pool::Clear();
    }
}

TEST_P(Bosses, ALargerSaucerFiresLargerShots) {
    static_cast<Boss&>(Spawn(visitorId, {5, 0})).scale = 3;
    ASSERT_TRUE(WaitForObject("Visitor/Bolt"));
    EXPECT_EQ(All("Visitor/Bolt")[0]->Scale.X, 3);
}

TEST_P(Bosses, BitesDoNotMakeTheHeroImmuneToTheHammer) {
    skin->Immunity = tuning.InvicibleTimeWhenHit;
    tuning.EnemyThorBoss_Skill2_DmgHammerMul = 5;
    Enemy& boss = Spawn(vozzId, {3, 0});
    int hammerCount = 0;
    for (; hammerCount < 3; hammerCount++) {
        int biteCount = skin->Took(boss.Dmg);
        ASSERT_TRUE(WaitForAnimation(boss, "Skill2"));
        EXPECT_GT(skin->Took(boss.Dmg), biteCount) << "the boss bites between two hammers";
        Pass(1 + tuning.EnemyThorBoss_Skill2_WaitForHammer + 1);
    }
    EXPECT_EQ(skin->Took(boss.Dmg * 5), hammerCount);
}

TEST_P(Bosses, TheReaperDropsPumpkinsOneByOne) {
    Enemy& boss = Spawn(reaperId, {9, 0});
    Pass(.5);
    boss.Hit({.Value = boss.MaxHp / 4});
    EXPECT_EQ(rules->Dropped.size(), 1u);
    Pass(1);
    boss.Hit({.Value = boss.MaxHp / 100});
    Pass(1);
    ASSERT_EQ(int(rules->Dropped.size()), tuning.Halloween_PercentHealthGrimReaperDropNumber)
        << "one drop for the large hit, and none for the small one";
    rules->Dropped.clear();
    boss.Hit({.Value = boss.MaxHp});
    Pass(3);
    EXPECT_EQ(int(rules->Dropped.size()), tuning.Halloween_KillGrimReaperDropNumber);
}

TEST_P(Bosses, EscapesAreNotPostedAsKills) {
    struct {
        int Id;
        bool Escapes;
    } cases[] = {{reaperId, true}, {reaperId, false}, {frostId, true}, {reindeerId, true}, {reindeerId, false}};
    for (auto& testCase : cases) {
        postedDeaths.clear();
        rules->Dropped.clear();
        Enemy& enemy = Spawn(testCase.Id, {9, 0});
        Pass(.5);
        // This hit has no attacker, like the explosion of a barrel.
        if (!testCase.Escapes) enemy.Hit({.Value = enemy.MaxHp});
        for (int repetition = 0; repetition < 2; repetition++) {
            On::GrimReaperCooldown.Post(0);
            On::SantaBossCooldown.Post(0);
        }
        ASSERT_TRUE(Within(15, [&] { return !enemy.Owner().IsActive(); })) << testCase.Id;
        ASSERT_EQ(postedDeaths.size(), 1u) << testCase.Id;
        EXPECT_EQ(postedDeaths[0].WasKilled, !testCase.Escapes) << testCase.Id;
        EXPECT_EQ(rules->Dropped.empty(), testCase.Escapes) << testCase.Id;
    }
}

TEST_P(Bosses, GiftsContainCoinsOrDiamondsOrABomb) {
    Spawn(frostId, {5, 0}).Dmg.Base = 1;
    ASSERT_TRUE(WaitForObject("Frost/Gift"));
    Pass(3);
    auto gifts = All("Frost/Gift");
    ASSERT_EQ(int(gifts.size()), tuning.EnemySantaBoss_AmountGiftRewardSkill2);
    auto openGift = [&](int gift, std::vector<float> chances) {
        tuning.EnemySantaBoss_RarityBombAndCurrency = chances;
        gifts[gift]->GetComponent<IBreak>()->OnBreak({});
        tuning.EnemySantaBoss_RarityBombAndCurrency = {0, 1, 0};  // for gifts that the hero touches in the meantime
    };
    openGift(0, {0, 1, 0});
    openGift(1, {0, 0, 1});
    ASSERT_EQ(rules->Dropped.size(), 2u);
    EXPECT_EQ(rules->Dropped[0].AsCurrency()->Type, CurrencyType::Coin);
    EXPECT_EQ(rules->Dropped[1].AsCurrency()->Type, CurrencyType::Diamond);
    float bombDamage = heroDamage * tuning.EnemySantaBoss_DamageGiftBombSkill2 * tuning.Bomb_BombRewardMul;
    constexpr float fallDuration = .5f;
    hero->Position = gifts[2]->WorldPosition() + Vec{1, 0};  // within the explosion, but without touching the bomb
    openGift(2, {1, 0, 0});
    Pass(tuning.EnemySantaBoss_LiveTimeBombAutoExplode - .1);
    EXPECT_EQ(skin->Took(bombDamage), 0);
    Pass(.2);
    EXPECT_EQ(skin->Took(bombDamage), 1);
    hero->Position = gifts[3]->WorldPosition();
    openGift(3, {1, 0, 0});
    Pass(fallDuration - .1);
    EXPECT_EQ(skin->Took(bombDamage), 1) << "the bomb is still falling";
    Pass(.2);
    EXPECT_EQ(skin->Took(bombDamage), 2) << "explodes when it is touched";
    Pass(tuning.EnemySantaBoss_LiveTimeGift - 4);
    EXPECT_TRUE(All("Frost/Gift").empty());
}

TEST_P(Bosses, TheStormStrikesAtItsStartAndAfterEachInterval) {
    constexpr float never = 1000;
    tuning.EnemyThorBoss_Skill1_DelayStart = tuning.EnemyThorBoss_Skill2_DelayStart = never;
    Enemy& vozz = Spawn(vozzId, {3, 0});
    ASSERT_TRUE(WaitForAnimation(vozz, "Skill3_Loop"));
    const float damage = vozz.Dmg * tuning.EnemyThorBoss_Skill3_DmgThunderCircleMul;
    Within(10, [&] { return vozz.sa->GetAnimationName() != "Skill3_Loop"; });
    EXPECT_EQ(skin->Took(damage), 31) << "a strike every 0.2 seconds, from 0 to 6 seconds";
}

TEST_P(Bosses, AChargeOfRumblejawStartsWithAFlame) {
    constexpr int never = 1000;
    tuning.StartSkill1EnemySuperBoss = tuning.StartSkill2EnemySuperBoss = never;
    Enemy& rumblejaw = Spawn(jawId, {7, 0});
    for (int charge = 0; charge < 2; charge++) {
        ASSERT_TRUE(WaitForAnimation(rumblejaw, "Skill3_Loop"));
        EXPECT_TRUE(All("Enemy/Scorch").empty()) << "no flame while the boss aims";
        ASSERT_TRUE(WaitForAnimation(rumblejaw, "Skill3"));
        Pass(.04);
        EXPECT_EQ(All("Enemy/Scorch").size(), 1u);
        Pass(8);
    }
}

INSTANTIATE_TEST_SUITE_P(, Bosses, firstSeed, testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Long, Bosses, otherSeeds, testing::PrintToStringParamName());
