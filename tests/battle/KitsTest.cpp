// The heroes' own abilities.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "tests/battle/School.h"

namespace {
class KitsTest : public School {
protected:
    Pupil& Rival(Point where, float health = 100) {
        auto& rival = *Template::Find("Test/Pupil")->Instantiate(World::GetScene()).Get<Pupil>();
        rival.Set();
        rival.MaxHp = rival.Hp = health;
        rival.Owner().Position = where;
        return rival;
    }
};
}  // namespace

// What he has begun goes on while the battle stands still, and the next time is counted from the first splash.
TEST_F(KitsTest, PaintComesInItsOwnRhythm) {
    const GameConfig& t = Tuning();
    Opponent& last = Other({1.7f, 2.5f});  // only one of the last splashes gets there
    Learn(AbilityType::BlueSpace);
    Pass(1.3);
    EXPECT_EQ(last.Felt(), "");
    Hold pause = BattleRules::S().PauseRoutines();
    Pass(2);
    EXPECT_EQ(last.Felt(), "10 x1");
    pause.Release();
    Pass(14);
    auto& times = last.Times(10);
    ASSERT_EQ(times.size(), 3u);
    EXPECT_NEAR(times[2] - times[1], t.DelayShot * float(t.ExplodeCount * 2) + .1 + 5, .05);
}

TEST_F(KitsTest, FirsFlyOnAndBurstWhenTheirTimeIsUp) {
    Opponent& passed = Other({1.5f, 0});
    Opponent& beyond = Other({Tuning().SantaClaus_BulletSpeed * Tuning().SantaClaus_BulletDestroyTime + 1.5f, 0});
    Learn(AbilityType::ChristmasTree, "Icy");
    Pass(4.5);
    EXPECT_EQ(passed.Felt(), "10 x2");
    EXPECT_EQ(beyond.Felt(), "10 x2, freeze");
}

TEST_F(KitsTest, TheGiantWaveComesWithTheSixth) {
    Opponent& far = Other({4, 30});  // no other wave gets there
    Other({-3, 0});
    Learn(AbilityType::TidalWaves, "Ultimate");
    Pass(9.5);  // two waves, every four and a half seconds
    EXPECT_EQ(far.Felt(), "");
    Pass(2.5);
    EXPECT_EQ(far.Felt(), "30 x1, stun");
}

TEST_F(KitsTest, ARayThatHoldsSomebodySlowsAsSoonAsThatIsPicked) {
    Pupil& other = Rival({3, 0});
    Learn(AbilityType::IronmanLazer);
    Pass(1);
    EXPECT_LT(other.Hp, 100);
    Evolve(hero->Picks, AbilityType::IronmanLazer, "Slowing");
    Pass(.3);
    EXPECT_FLOAT_EQ(other.SpeedMove, 2);
}

TEST_F(KitsTest, ARayThatGrowsHotterGrowsWider) {
    auto width = [this](const char* branch) {
        Begin();
        Rival({3, 0}, 1e6f);
        Learn(AbilityType::IronmanLazer, branch);
        Pass(2.5);
        return World::GetScene().Find("Ray")->Scale.Y;
    };
    EXPECT_FLOAT_EQ(width("Growing"), width("") * Tuning().IronmanMaxScaleEvolution1);
}

TEST_F(KitsTest, LightsThatWaitedWhenSheFellHurtAgainAfterwards) {
    Learn(AbilityType::SelenaWisp, "Returning");
    Pass(5);
    hero->Die(nullptr);
    hero->Revive(0, 1);
    Opponent& other = Other({-2.5f, 4.3f});
    Pass(4.7);
    EXPECT_EQ(other.Felt(), "25 x1");
}

TEST_F(KitsTest, CirclesOfBellsComeAfterTheRowAndAfterTheGreatBell) {
    Opponent& other = Other({1.5f, 0});
    Learn(AbilityType::AngelJudgment, "Matrix Ultimate");
    Pass(16);
    auto &row = other.Times(12), &circle = other.Times(15), &great = other.Times(20);
    ASSERT_EQ(circle.size(), 4u);
    ASSERT_EQ(great.size(), 2u) << "the bell and its circle, with the fourth row";
    // The small circle does not fall, and so strikes a tenth of a second sooner than a bell would.
    EXPECT_NEAR(circle.back() - row.back(), .2, .05);
    EXPECT_NEAR(great[1] - great[0], .4, .05);
}

TEST_F(KitsTest, AnEchoStaysNoLongerThanItsTime) {
    Learn(AbilityType::WukongCyclone, "Ultimate");
    Pass(3.1);
    Ref<Object> echo = World::GetScene().Find("Echo");
    Pass(2.7);
    EXPECT_TRUE(echo);
    Pass(.4);
    EXPECT_FALSE(echo);
}

TEST_F(KitsTest, UltimatesThatRunBesideAKitRestWhileHeIsTheTitan) {
    for (auto [kind, thing] : {std::pair{AbilityType::WukongCyclone, "Echo"}, {AbilityType::YasuoSlash, "Blades"}}) {
        Begin();
        Learn(kind, "Ultimate");
        Pass(3.2);
        EXPECT_TRUE(World::GetScene().Find(thing)) << thing;
        hero->IsTitan = true;
        Pass(4);
        EXPECT_FALSE(World::GetScene().Find(thing)) << thing;
        hero->IsTitan = false;
        Pass(5);
        EXPECT_TRUE(World::GetScene().Find(thing)) << thing;
    }
}

TEST_F(KitsTest, ATitansOwnAbilityReachesWhoFightsHim) {
    struct {
        AbilityType Kind;
        std::vector<float> Struck, Spared;  // who stands so far away
    } const kits[] = {
        {AbilityType::WukongCyclone, {1, 3.4f}, {5}},
        {AbilityType::ThorLightingRing, {2.5f, 5.5f}, {1.5f, 7}},
    };
    for (auto& kit : kits) {
        Begin();
        hero->IsTitan = true;
        std::map<float, Opponent*> others;
        for (float away : kit.Struck) others[away] = &Other({away, 0});
        for (float away : kit.Spared) others[away] = &Other({away, 0});
        Learn(kit.Kind);
        Pass(5);
        for (float away : kit.Struck) EXPECT_NE(others[away]->Felt(), "") << NameOf(kit.Kind) << " at " << away;
        for (float away : kit.Spared) EXPECT_EQ(others[away]->Felt(), "") << NameOf(kit.Kind) << " at " << away;
    }
}

TEST_F(KitsTest, ABallHurtsWhoeverStandsInItsWay) {
    Rival({4, 0});
    Opponent& between = Other({2, 0});
    Learn(AbilityType::LightingBall);
    Pass(1.5);
    EXPECT_EQ(between.Felt(), "10 x2");
}

TEST_F(KitsTest, ABoxOnItsWayIsOpenedAndTakesNoBallFromWhomItWasMeantFor) {
    auto lostBehind = [this](bool hasBox) {
        Begin();
        Pupil& aimedAt = Rival({4, 0});
        Object& box = Pool::Spawn(*Template::Find("Prefabs/Box"), World::GetScene());
        box.Position = hasBox ? Point{2, 0} : Point{0, 9};
        Learn(AbilityType::LightingBall);
        Pass(1.5);
        EXPECT_NE(box.IsSelfActive(), hasBox);
        return aimedAt.MaxHp - aimedAt.Hp;
    };
    EXPECT_GT(lostBehind(false), 0);
    EXPECT_EQ(lostBehind(true), lostBehind(false));
}

// The second splash leaves while the first is still on its way through the row.
TEST_F(KitsTest, EachSplashOfPaintCallsItsOwnFewBolts) {
    constexpr float apart = 1.3f;  // nobody pushes another one out of the row
    for (float y = 3; y < 11; y += apart) {
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/0"), World::GetScene());
        enemy.Entity = &Base::Enemy[0];
        enemy.HpBonus = 1000;
        enemy.Owner().SetWorldPosition({0, y});
        enemy.Set();
        enemy.SetEnabled(false);
    }
    Pass(2);  // until they are there
    Learn(AbilityType::BlueSpace, "Ultimate");
    hero->Picks.AbilityMerged[int(AbilityType::Electricity)] = Base::Ability[int(AbilityType::Electricity)];
    Pass(1.1);
    auto bolts = std::ranges::count_if(World::GetScene().Children(), [](auto& o) { return o->Name == "Spark"; });
    EXPECT_EQ(bolts, Tuning().LimitLightingBlueSpace + 1);
}
