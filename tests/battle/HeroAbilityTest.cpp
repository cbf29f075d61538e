#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/RandomStream.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "tests/battle/AbilityFixture.h"

// Tests for the abilities of individual heroes.
namespace {
class HeroAbilityTest : public AbilityFixture {
protected:
    LearningHero& AddRival(Point position, float health = 100) {
        auto& rival = *Template::Find("Test/LearningHero")->Instantiate(World::GetScene()).GetComponent<LearningHero>();
        rival.Set();
        rival.MaxHp = rival.Hp = health;
        rival.Owner().Position = position;
        return rival;
    }
};
}  // namespace

// Splashes that have started continue during a pause, and the cooldown starts with the first splash.
TEST_F(HeroAbilityTest, PaintCooldownStartsWithTheFirstSplash) {
    const GameConfig& t = Tuning();
    RecordingTarget& target = AddTarget({1.7f, 2.5f});  // only one of the last splashes reaches this target
    Learn(AbilityType::BlueSpace);
    Pass(1.3);
    EXPECT_EQ(target.GetEffects(), "");
    ScopedHold pause = BattleRules::GetCurrent().PauseRoutines();
    Pass(2);
    EXPECT_EQ(target.GetEffects(), "10 x1");
    pause.Release();
    Pass(14);
    auto& times = target.GetHitTimes(10);
    ASSERT_EQ(times.size(), 3u);
    EXPECT_NEAR(times[2] - times[1], t.DelayShot * float(t.ExplodeCount * 2) + .1 + 5, .05);
}

TEST_F(HeroAbilityTest, FlyingTreesDamageEnemiesInTheirPathAndExplodeOnLanding) {
    RecordingTarget& passedTarget = AddTarget({1.5f, 0});
    RecordingTarget& landingTarget =
        AddTarget({Tuning().SantaClaus_BulletSpeed * Tuning().SantaClaus_BulletDestroyTime + 1.5f, 0});
    Learn(AbilityType::ChristmasTree, "Icy");
    Pass(4.5);
    EXPECT_EQ(passedTarget.GetEffects(), "10 x2");
    EXPECT_EQ(landingTarget.GetEffects(), "10 x2, freeze");
}

TEST_F(HeroAbilityTest, EverySixthWaveIsFollowedByAGiantWave) {
    RecordingTarget& far = AddTarget({4, 30});  // out of reach of normal waves
    AddTarget({-3, 0});
    Learn(AbilityType::TidalWaves, "Ultimate");
    Pass(9.5);  // two waves every 4.5 seconds
    EXPECT_EQ(far.GetEffects(), "");
    Pass(2.5);
    EXPECT_EQ(far.GetEffects(), "30 x1, stun");
}

TEST_F(HeroAbilityTest, ActiveRaysUseNewBranchesAtOnce) {
    LearningHero& other = AddRival({3, 0});
    Learn(AbilityType::IronmanLazer);
    Pass(1);
    EXPECT_LT(other.Hp, 100);
    AddEvolutions(hero->LearntAbilities, AbilityType::IronmanLazer, "Slowing");
    Pass(.3);
    EXPECT_FLOAT_EQ(other.SpeedMove, 2);
}

TEST_F(HeroAbilityTest, GrowingRaysBecomeWider) {
    auto width = [this](const char* branch) {
        Begin();
        AddRival({3, 0}, 1e6f);
        Learn(AbilityType::IronmanLazer, branch);
        Pass(2.5);
        return World::GetScene().Find("Ray")->Scale.Y;
    };
    EXPECT_FLOAT_EQ(width("Growing"), width("") * Tuning().IronmanMaxScaleEvolution1);
}

TEST_F(HeroAbilityTest, PooledLightsDealDamageAfterARevival) {
    Learn(AbilityType::SelenaWisp, "Returning");
    Pass(5);
    hero->Die(nullptr);
    hero->Revive(0, 1);
    RecordingTarget& other = AddTarget({-2.5f, 4.3f});
    Pass(4.7);
    EXPECT_EQ(other.GetEffects(), "25 x1");
}

TEST_F(HeroAbilityTest, CirclesOfBellsStrikeAfterTheRowAndAfterTheLargeBell) {
    RecordingTarget& other = AddTarget({1.5f, 0});
    Learn(AbilityType::AngelJudgment, "Matrix Ultimate");
    Pass(16);
    auto &row = other.GetHitTimes(12), &smallCircle = other.GetHitTimes(15), &largeBell = other.GetHitTimes(20);
    ASSERT_EQ(smallCircle.size(), 4u);
    ASSERT_EQ(largeBell.size(), 2u) << "one large bell with its circle after the fourth row";
    // Each bell of the row strikes 0.2 seconds after it appears. The small circle of bells strikes 0.4 seconds after
    // the last bell of the row has appeared, so 0.2 seconds after its strike.
    EXPECT_NEAR(smallCircle.back() - row.back(), .2, .05);
    EXPECT_NEAR(largeBell[1] - largeBell[0], .4, .05);
}

// Some effects belong only to every third or fourth attack. Special intervals: -1 = every attack, 0 = no attack.
TEST_F(HeroAbilityTest, EffectsOfSomeAttacksHaveSpecialIntervals) {
    using enum AbilityType;
    const struct {
        AbilityType Type;
        std::string Branches, Interval;
        Point Target;
        std::string Never, Always;
    } rows[] = {
        {YasuoSlash, "Tornado", "attackCountSpawnTornado", {5, 0}, "", "0.8 x21, stun"},
        {AngelJudgment, "Ultimate", "ultimate_CountAttackToSpawnUltimate", {1, 0}, "12 x6", "12 x6, 20 x2"},
        {HulkForce, "Stunning", "evolution3_affectInJumpCount", {1, 0}, "10 x4", "10 x4, push, stun"},
        {HulkForce, "Aftershock", "evolution2_jumpCountSpawnAfterShock", {1, 0}, "10 x4", "7 x10, 10 x4"},
        {HulkForce, "Ultimate", "ultimate_affectInJumpCount", {1, 0}, "10 x4", "10 x4, 12 x8"},
        // The damage grows until the interval is over.
        {HulkForce, "Crescendo", "evolution1_maxJumpReset", {1, 0}, "14 x1, 18 x1, 22 x1, 26 x1", "14 x4"},
    };
    for (auto& row : rows) {
        auto getEffects = [&](int interval) {
            SeedRandomGenerators(7);
            Begin();
            RecordingTarget& target = AddTarget(row.Target);
            AbstractAbility& ability = Learn(row.Type, row.Branches);
            ability.Type().FindField(ability, row.Interval)->SetValue(Value(interval));
            for (int jump = 0; jump < 4; jump++) {
                Pass(1);
                hero->Status = HumanStatus::Move;
                hero->GetFigure()->EventReached("attack");  // the landing of a hero who walks in jumps
            }
            Pass(1);
            return target.GetEffects();
        };
        EXPECT_EQ(getEffects(0), row.Never) << row.Interval;
        EXPECT_EQ(getEffects(-1), row.Always) << row.Interval;
    }
}

TEST_F(HeroAbilityTest, ClonesDisappearAfterTheirLifetime) {
    Learn(AbilityType::WukongCyclone, "Ultimate");
    Pass(3.1);
    Ref<Object> clone = World::GetScene().Find("Echo");
    Pass(2.7);
    EXPECT_TRUE(clone);
    Pass(.4);
    EXPECT_FALSE(clone);
}

TEST_F(HeroAbilityTest, BladesAppearAsSoonAsTheUltimateIsPicked) {
    Learn(AbilityType::YasuoSlash);
    Pass(1);  // the first slashes are over, and the next ones have not started
    EXPECT_FALSE(World::GetScene().Find("Blades"));
    AddEvolutions(hero->LearntAbilities, AbilityType::YasuoSlash, "Ultimate");
    Pass(.1);
    EXPECT_TRUE(World::GetScene().Find("Blades"));
}

TEST_F(HeroAbilityTest, TitansPauseTheirContinuousUltimates) {
    for (auto [type, objectName] :
         {std::pair{AbilityType::WukongCyclone, "Echo"}, {AbilityType::YasuoSlash, "Blades"}}) {
        Begin();
        Learn(type, "Ultimate");
        Pass(3.2);
        EXPECT_TRUE(World::GetScene().Find(objectName)) << objectName;
        hero->IsTitan = true;
        Pass(4);
        EXPECT_FALSE(World::GetScene().Find(objectName)) << objectName;
        hero->IsTitan = false;
        Pass(5);
        EXPECT_TRUE(World::GetScene().Find(objectName)) << objectName;
    }
}

// Biscuit searches the enemies in the order in which they appeared.
TEST_F(HeroAbilityTest, BallsSkipNormalEnemiesThatWereTheNearestDuringTheSearch) {
    auto countBalls = [this](std::initializer_list<float> distances, MonsterRarity rarity) {
        static EnemyEntity row;
        row.Hp = 1000;
        row.Rarity = rarity;
        Begin();
        Enemy* nearestEnemy = nullptr;  // is hit by each ball
        for (float distance : distances) {
            Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/1"), World::GetScene());
            enemy.Entity = &row;
            enemy.Owner().SetWorldPosition({distance, 0});
            enemy.Set();
            if (distance == 1) nearestEnemy = &enemy;
        }
        float delay = Learn(AbilityType::LightingBall).Entity->Delay;  // two balls
        Pass(delay + 1.5);
        return std::lround((nearestEnemy->MaxHp - nearestEnemy->Hp) / hero->Dmg);
    };
    EXPECT_EQ(countBalls({1, 2, 3}, MonsterRarity::Normal), 2);
    EXPECT_EQ(countBalls({3, 2, 1}, MonsterRarity::Normal), 1) << "the search excludes all three enemies";
    EXPECT_EQ(countBalls({3, 2, 1}, MonsterRarity::Elite), 2);
}

TEST_F(HeroAbilityTest, TitanAbilitiesHaveTheExpectedRange) {
    struct {
        AbilityType Type;
        std::vector<float> Hit, Missed;  // distances of the targets from the titan
    } const cases[] = {
        {AbilityType::WukongCyclone, {1, 3.4f}, {5}},
        {AbilityType::ThorLightingRing, {2.5f, 5.5f}, {1.5f, 7}},
    };
    for (auto& testCase : cases) {
        Begin();
        hero->IsTitan = true;
        std::map<float, RecordingTarget*> others;
        for (float distance : testCase.Hit) others[distance] = &AddTarget({distance, 0});
        for (float distance : testCase.Missed) others[distance] = &AddTarget({distance, 0});
        Learn(testCase.Type);
        Pass(5);
        for (float distance : testCase.Hit)
            EXPECT_NE(others[distance]->GetEffects(), "") << GetEnumName(testCase.Type) << " at " << distance;
        for (float distance : testCase.Missed)
            EXPECT_EQ(others[distance]->GetEffects(), "") << GetEnumName(testCase.Type) << " at " << distance;
    }
}

TEST_F(HeroAbilityTest, LightningBallsHitEnemiesOnTheirWay) {
    AddRival({4, 0});
    RecordingTarget& between = AddTarget({2, 0});
    Learn(AbilityType::LightingBall);
    Pass(1.5);
    EXPECT_EQ(between.GetEffects(), "10 x2");
}

TEST_F(HeroAbilityTest, LightningBallsBreakBoxesWithoutLosingAHit) {
    auto getDamageBehind = [this](bool hasBox) {
        Begin();
        LearningHero& target = AddRival({4, 0});
        Object& box = Pool::Spawn(*Template::Find("Prefabs/Box"), World::GetScene());
        box.Position = hasBox ? Point{2, 0} : Point{0, 9};
        Learn(AbilityType::LightingBall);
        Pass(1.5);
        EXPECT_NE(box.IsSelfActive(), hasBox);
        return target.MaxHp - target.Hp;
    };
    EXPECT_GT(getDamageBehind(false), 0);
    EXPECT_EQ(getDamageBehind(true), getDamageBehind(false));
}

// The second splash starts while the first is still flying through the enemies.
TEST_F(HeroAbilityTest, EachSplashOfPaintHasItsOwnLimitOfBolts) {
    constexpr float spacing = 1.3f;  // far enough that enemies do not push each other away
    for (float y = 3; y < 11; y += spacing) {
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/0"), World::GetScene());
        enemy.Entity = &Base::Enemy[0];
        enemy.HpBonus = 1000;
        enemy.Owner().SetWorldPosition({0, y});
        enemy.Set();
        enemy.SetEnabled(false);
    }
    Pass(2);  // until the enemies have appeared
    Learn(AbilityType::BlueSpace, "Ultimate");
    hero->LearntAbilities.AbilityMerged[int(AbilityType::Electricity)] = Base::Ability[int(AbilityType::Electricity)];
    Pass(1.1);
    auto bolts = std::ranges::count_if(World::GetScene().Children(), [](auto& o) { return o->Name == "Spark"; });
    EXPECT_EQ(bolts, Tuning().LimitLightingBlueSpace + 1);
}
