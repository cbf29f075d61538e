// Tests for the abilities of individual heroes.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "tests/battle/School.h"

namespace {
class KitsTest : public School {
protected:
    Pupil& AddRival(Point position, float health = 100) {
        auto& rival = *Template::Find("Test/Pupil")->Instantiate(World::GetScene()).Get<Pupil>();
        rival.Set();
        rival.MaxHp = rival.Hp = health;
        rival.Owner().Position = position;
        return rival;
    }
};
}  // namespace

// A series that has started continues during a pause, and the cooldown starts with the first splash.
TEST_F(KitsTest, PaintCooldownStartsWithTheFirstSplash) {
    const GameConfig& t = Tuning();
    Opponent& target = Other({1.7f, 2.5f});  // reached by only one of the last splashes
    Learn(AbilityType::BlueSpace);
    Pass(1.3);
    EXPECT_EQ(target.Felt(), "");
    Hold pause = BattleRules::S().PauseRoutines();
    Pass(2);
    EXPECT_EQ(target.Felt(), "10 x1");
    pause.Release();
    Pass(14);
    auto& times = target.Times(10);
    ASSERT_EQ(times.size(), 3u);
    EXPECT_NEAR(times[2] - times[1], t.DelayShot * float(t.ExplodeCount * 2) + .1 + 5, .05);
}

TEST_F(KitsTest, TreesHitEnemiesInFlightAndExplodeAtTheEnd) {
    Opponent& passedTarget = Other({1.5f, 0});
    Opponent& landingTarget =
        Other({Tuning().SantaClaus_BulletSpeed * Tuning().SantaClaus_BulletDestroyTime + 1.5f, 0});
    Learn(AbilityType::ChristmasTree, "Icy");
    Pass(4.5);
    EXPECT_EQ(passedTarget.Felt(), "10 x2");
    EXPECT_EQ(landingTarget.Felt(), "10 x2, freeze");
}

TEST_F(KitsTest, EverySixthWaveIsFollowedByAGiantWave) {
    Opponent& far = Other({4, 30});  // out of reach of normal waves
    Other({-3, 0});
    Learn(AbilityType::TidalWaves, "Ultimate");
    Pass(9.5);  // two waves every 4.5 seconds
    EXPECT_EQ(far.Felt(), "");
    Pass(2.5);
    EXPECT_EQ(far.Felt(), "30 x1, stun");
}

TEST_F(KitsTest, ActiveRaysUseNewBranchesAtOnce) {
    Pupil& other = AddRival({3, 0});
    Learn(AbilityType::IronmanLazer);
    Pass(1);
    EXPECT_LT(other.Hp, 100);
    Evolve(hero->Picks, AbilityType::IronmanLazer, "Slowing");
    Pass(.3);
    EXPECT_FLOAT_EQ(other.SpeedMove, 2);
}

TEST_F(KitsTest, GrowingRaysBecomeWider) {
    auto width = [this](const char* branch) {
        Begin();
        AddRival({3, 0}, 1e6f);
        Learn(AbilityType::IronmanLazer, branch);
        Pass(2.5);
        return World::GetScene().Find("Ray")->Scale.Y;
    };
    EXPECT_FLOAT_EQ(width("Growing"), width("") * Tuning().IronmanMaxScaleEvolution1);
}

TEST_F(KitsTest, PooledLightsDealDamageAfterARevival) {
    Learn(AbilityType::SelenaWisp, "Returning");
    Pass(5);
    hero->Die(nullptr);
    hero->Revive(0, 1);
    Opponent& other = Other({-2.5f, 4.3f});
    Pass(4.7);
    EXPECT_EQ(other.Felt(), "25 x1");
}

TEST_F(KitsTest, BellCirclesFollowTheRowAndTheLargeBell) {
    Opponent& other = Other({1.5f, 0});
    Learn(AbilityType::AngelJudgment, "Matrix Ultimate");
    Pass(16);
    auto &row = other.Times(12), &smallCircle = other.Times(15), &largeBell = other.Times(20);
    ASSERT_EQ(smallCircle.size(), 4u);
    ASSERT_EQ(largeBell.size(), 2u) << "one large bell with its circle after the fourth row";
    // The small circle does not fall, so it hits 0.1 seconds earlier than a bell.
    EXPECT_NEAR(smallCircle.back() - row.back(), .2, .05);
    EXPECT_NEAR(largeBell[1] - largeBell[0], .4, .05);
}

TEST_F(KitsTest, ClonesDisappearAfterTheirLifetime) {
    Learn(AbilityType::WukongCyclone, "Ultimate");
    Pass(3.1);
    Ref<Object> clone = World::GetScene().Find("Echo");
    Pass(2.7);
    EXPECT_TRUE(clone);
    Pass(.4);
    EXPECT_FALSE(clone);
}

TEST_F(KitsTest, TitansPauseTheirContinuousUltimates) {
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

TEST_F(KitsTest, TitanAbilitiesHaveTheExpectedRange) {
    struct {
        AbilityType Type;
        std::vector<float> Hit, Missed;  // distances from the titan
    } const cases[] = {
        {AbilityType::WukongCyclone, {1, 3.4f}, {5}},
        {AbilityType::ThorLightingRing, {2.5f, 5.5f}, {1.5f, 7}},
    };
    for (auto& testCase : cases) {
        Begin();
        hero->IsTitan = true;
        std::map<float, Opponent*> others;
        for (float distance : testCase.Hit) others[distance] = &Other({distance, 0});
        for (float distance : testCase.Missed) others[distance] = &Other({distance, 0});
        Learn(testCase.Type);
        Pass(5);
        for (float distance : testCase.Hit)
            EXPECT_NE(others[distance]->Felt(), "") << NameOf(testCase.Type) << " at " << distance;
        for (float distance : testCase.Missed)
            EXPECT_EQ(others[distance]->Felt(), "") << NameOf(testCase.Type) << " at " << distance;
    }
}

TEST_F(KitsTest, LightningBallsHitEnemiesOnTheirWay) {
    AddRival({4, 0});
    Opponent& between = Other({2, 0});
    Learn(AbilityType::LightingBall);
    Pass(1.5);
    EXPECT_EQ(between.Felt(), "10 x2");
}

TEST_F(KitsTest, LightningBallsBreakBoxesWithoutLosingAHit) {
    auto getDamageBehind = [this](bool hasBox) {
        Begin();
        Pupil& target = AddRival({4, 0});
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
TEST_F(KitsTest, EachSplashOfPaintHasItsOwnLimitOfBolts) {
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
    hero->Picks.AbilityMerged[int(AbilityType::Electricity)] = Base::Ability[int(AbilityType::Electricity)];
    Pass(1.1);
    auto bolts = std::ranges::count_if(World::GetScene().Children(), [](auto& o) { return o->Name == "Spark"; });
    EXPECT_EQ(bolts, Tuning().LimitLightingBlueSpace + 1);
}
