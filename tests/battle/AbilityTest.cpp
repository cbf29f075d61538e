// Tests the behavior that all abilities share, and the first action of each ability.
#include <SDL_mixer.h>

#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/AutoDestroyObject.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Files.h"
#include "engine/base/RandomStream.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "tests/battle/AbilityFixture.h"

using namespace std::string_literals;

namespace {
class AbilityTest : public AbilityFixture {};
}  // namespace

TEST_F(AbilityTest, LevelsAddOrReplaceValuesAndTheLastOneRepeats) {
    AbilityAtrData attributes({{AbilityUp::Dmg, 1}, {AbilityUp::Cooldown, 4}, {AbilityUp::Number, 2}});
    for (int i = 0; i < 3; i++)
        attributes.UpLevel({.LevelUp = {{AbilityUp::Number, 1.9f}, {AbilityUp::Cooldown, .5f}}});
    EXPECT_EQ(attributes.Number, 3) << "fractions are dropped";
    EXPECT_FLOAT_EQ(attributes.Cooldown, 3) << "each level shortens the cooldown";
    attributes.UpLevel({.LevelUp = {{AbilityUp::Dmg, .2f}}, .Replace = true});
    EXPECT_FLOAT_EQ(attributes.Dmg, .2f);
}

TEST_F(AbilityTest, ActsRepeatedlyWithItsCurrentDamage) {
    AbilityEntity row{.Type = AbilityType::IceBomb,
                      .Delay = .5f,
                      .Base = {{AbilityUp::Dmg, 2}, {AbilityUp::Cooldown, 1}},
                      .LevelUp = {{AbilityUp::Dmg, 1}},
                      .Cooldown = {-.5f}};
    abilities->AddOrLevelUpAbility(row);
    auto& cycle = *static_cast<TestCycle*>(abilities->FindAbility(AbilityType::IceBomb));
    Pass(.4);
    EXPECT_TRUE(cycle.Damages.empty());
    Pass(.2);
    abilities->AddOrLevelUpAbility(row);
    Pass(1.1);
    EXPECT_EQ(cycle.Damages, (std::vector<float>{20, 30})) << "a second level does not start a second cycle";

    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), .5f);
    abilities->CooldownReduction = .9f;
    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), Tuning().AbilityCooldownCapacity) << "the cooldown has a minimum";
    hero->IsTitan = true;
    Pass(3);
    EXPECT_EQ(cycle.Damages.size(), 2u) << "titans do not use this ability";
}

TEST_F(AbilityTest, LearnsAbilitiesThatWerePicked) {
    int bomb = int(AbilityType::Bomb);
    auto level = [&] {
        return abilities->FindAbility(AbilityType::Bomb) ? abilities->FindAbility(AbilityType::Bomb)->Attributes.Level
                                                         : 0;
    };
    hero->LearntAbilities.AcceptAbility(bomb);
    Pass(.1);
    EXPECT_EQ(level(), 1);
    hero->LearntAbilities.AddCurrentLevelsAsBonus();
    hero->LearntAbilities.AcceptAbility(bomb);
    for (int i = 0; i < 5; i++) abilities->ApplyLearntAbilities();
    EXPECT_EQ(level(), 3) << "repeated calls add no levels";
    hero->SetHp(0);
    hero->LearntAbilities.AcceptAbility(bomb);
    Pass(1);
    EXPECT_EQ(level(), 3);
    EXPECT_EQ(hero->LearntAbilities.GetLevelWithBonus(bomb), 4)
        << "cards already count the level that was picked after the death";
    hero->SetHp(1);
    Pass(.1);
    EXPECT_EQ(level(), 4) << "learned after the revival";
    hero->LearntAbilities.MergeSkillAbilityUtilmateAbility(int(AbilityType::AirBomb), Base::Ability[bomb]);
    Pass(.1);
    EXPECT_EQ(level(), 0) << "merged into an ultimate";
    hero->LearntAbilities.AcceptAbility(bomb);
    Pass(.1);
    EXPECT_EQ(level(), 1) << "learned again from level 1";
}

TEST_F(AbilityTest, PassiveAbilitiesChangeTheHeroesValues) {
    auto learnAbility = [&](AbilityType type, AbilityUp attribute, float value, int levels = 1) {
        static std::vector<std::unique_ptr<AbilityEntity>> rows;
        auto& row = *rows.emplace_back(
            new AbilityEntity{.Type = type, .Base = {{attribute, value}}, .LevelUp = {{attribute, value}}});
        while (levels-- > 0) abilities->AddOrLevelUpAbility(row);
    };
    learnAbility(AbilityType::IncreaseDmgHero, AbilityUp::Dmg, .1f, 2);
    EXPECT_FLOAT_EQ(hero->Dmg, 12.1f) << "each level multiplies the current value";
    hero->SetHp(50);
    learnAbility(AbilityType::IncreaseMaxHpHero, AbilityUp::Hp, .2f);
    EXPECT_FLOAT_EQ(hero->MaxHp, 110);
    EXPECT_FLOAT_EQ(hero->Hp, 55);
    ScopedHold slow = hero->SpeedMove.AddTemporarily(3);
    learnAbility(AbilityType::IncreasePlayerSpeed, AbilityUp::Speed, .25f, 2);
    slow.Release();
    EXPECT_FLOAT_EQ(hero->SpeedMove, 6) << "based on the base speed, without temporary boosts";
    learnAbility(AbilityType::DamageReduction, AbilityUp::DmgReduction, 1.5f);
    hero->Hit({.Agent = ObjectTag::Enemy, .Value = 100});
    EXPECT_FLOAT_EQ(hero->Hp, 45) << "at least a tenth of the damage remains";
}

TEST_F(AbilityTest, ARenewedShieldDoesNotStrikeMoreOften) {
    hero->shieldPrb = Template::Find("Hero/Shield");
    RecordingTarget& other = AddTarget({1, 0});
    for (int i = 0; i < 3; i++) hero->CreateShield(1, 5, true);
    Pass(.9);
    EXPECT_EQ(other.GetEffects(), "10 x2") << "two strikes in 0.9 seconds";
}

TEST_F(AbilityTest, AShieldWithoutDamageReplacesOneWithDamage) {
    hero->shieldPrb = Template::Find("Hero/Shield");
    RecordingTarget& other = AddTarget({1, 0});
    hero->CreateShield(1, 5, true);
    Pass(.1);
    hero->CreateShield(1, 5, false);
    Pass(2);
    EXPECT_EQ(other.GetEffects(), "10 x1");
    hero->CreateShield(1, 5, true);
    Pass(.1);
    EXPECT_EQ(other.GetEffects(), "10 x2");
}

// The effects of each ability's first action on a target. The hero's damage is 10.
const struct {
    AbilityType Type;
    const char* Branches;
    Point Position;  // position of the target
    const char* Felt;
    float HeroSpeed = 0;  // speed of the hero to the right, in units per second
    float Seconds = 3.5f;
} firstActions[] = {
    {AbilityType::Lighting, "", {1.2f, 0}, "6 x2"},
    {AbilityType::Lighting, "Stunning", {1.2f, 0}, "6 x2, stun"},
    {AbilityType::Lighting, "Bursting", {1.2f, 0}, "3 x4"},
    {AbilityType::Lighting, "Ultimate", {1.2f, 0}, "6 x12"},
    {AbilityType::Electricity, "", {1.2f, 0}, "10 x1"},
    {AbilityType::Electricity, "Pushing Stunning Ultimate", {1.2f, 0}, "10 x3, push, stun"},
    {AbilityType::Meteorite, "", {3, 0}, "10 x1"},
    {AbilityType::Meteorite, "Icy", {3, 0}, "10 x1, freeze"},
    {AbilityType::Bomb, "", {8.5f, 0}, "6 x1", 4},
    {AbilityType::Bomb, "Icy Burning", {8.5f, 0}, "4.5 x1, burn, freeze", 4},
    {AbilityType::Rocket, "", {3, 0}, "10 x1"},
    {AbilityType::Rocket, "More Burning", {3, 0}, "10 x1, burn"},
    {AbilityType::FireExplode, "", {1.2f, 0}, "10 x1, push"},
    {AbilityType::FireExplode, "Twice Burning", {1.2f, 0}, "15 x1, 20 x1, burn, push"},
    {AbilityType::FireFoot, "", {3, 0}, "5 x1", 2},
    {AbilityType::Ice, "", {1.2f, 0}, "10 x1, freeze"},
    {AbilityType::Ice, "Pushing Ultimate", {1.2f, 0}, "5 x4, 10 x1, freeze, push"},
    {AbilityType::ThrowKnife, "", {3, 0}, "10 x2"},
    {AbilityType::ThrowKnife, "Icy", {3, 0}, "10 x2, freeze"},
    {AbilityType::ExplodeSword, "", {0, 5}, "10 x1"},
    {AbilityType::ExplodeSword, "Icy", {0, 5}, "10 x1, freeze"},
    {AbilityType::Xray, "", {3, 0}, "10 x3"},
    {AbilityType::Xray, "Pushing Ultimate", {3, 0}, "10 x4, push"},
    {AbilityType::Wisp, "Burning", {1.6f, 0}, "10 x3, burn"},
    {AbilityType::SubJutsu, "", {1.2f, 0}, ""},
    {AbilityType::SubJutsu, "Ultimate", {1.2f, 0}, "5 x13"},
    {AbilityType::ThorLightingRing, "", {1.2f, 0}, ""},
    {AbilityType::ThorLightingRing, "", {2.8f, 0}, "10 x12"},
    {AbilityType::ThorLightingRing, "Growing", {3.9f, 0}, "16.3 x1, 16.7 x1, 17.6 x1, 18.4 x1, 19.2 x1"},
    {AbilityType::ThorLightingRing, "Larger", {2.3f, 0}, ""},
    {AbilityType::ThorLightingRing, "SecondRing", {1.4f, 0}, "10 x12"},
    {AbilityType::ThorLightingRing, "Ultimate", {2.8f, 0}, "8 x1, 10 x12"},
    {AbilityType::AirBomb, "", {.2f, 5.2f}, "10 x1"},
    {AbilityType::AirBomb, "Mines", {.2f, 5.2f}, "4.5 x1, 10 x1"},
    {AbilityType::BlackHole, "", {.6f, -3}, "10 x10"},
    {AbilityType::GokuKamehameha, "", {3, 0}, "10 x7", 0, 6.2f},
    {AbilityType::GokuKamehameha, "Burning Slowing", {3, 0}, "10 x7, burn, slow", 0, 6.2f},
    {AbilityType::GokuKamehameha, "", {-3, 0}, "", 0, 6.2f},
    {AbilityType::GokuKamehameha, "Ultimate", {-3, 0}, "10 x7", 0, 6.2f},
    {AbilityType::SelenaWisp, "", {1.9f, -.85f}, "12 x8, 25 x1"},
    {AbilityType::SelenaWisp, "", {-2.5f, 4.3f}, "25 x1", 0, 8},
    {AbilityType::SelenaWisp, "Returning", {-2.5f, 4.3f}, "12 x1, 25 x1", 0, 8},
    {AbilityType::SelenaWisp, "Ultimate", {1.9f, -.85f}, "12 x16, 25 x1"},
    {AbilityType::WukongCyclone, "", {3.2f, 0}, "10 x12", 0, 6.5f},
    {AbilityType::WukongCyclone, "Burning Sparking", {1.5f, 0}, "2.5 x12, 10 x12, burn, stun", 0, 6.5f},
    {AbilityType::BatmanBoomerang, "", {6, 0}, "10 x1"},
    {AbilityType::BatmanBoomerang, "", {0, 3.5f}, "10 x2"},
    {AbilityType::BatmanBoomerang, "Fiery", {5, 2}, "10 x1, 67.5 x2"},
    {AbilityType::ChristmasTree, "", {5, 0}, "10 x2"},
    {AbilityType::ChristmasTree, "More", {5, 0}, "10 x4"},
    {AbilityType::GundamDrone, "Slowing", {1.5f, 0}, "2.4 x9, slow", 0, 1},
    {AbilityType::YasuoSlash, "", {1.5f, 0}, "10 x2"},
    {AbilityType::YasuoSlash, "Echoing", {-1.5f, 0}, "6 x2"},
    {AbilityType::YasuoSlash, "Tornado", {5, 0}, "0.8 x11, stun", 0, 10},
    {AbilityType::YasuoSlash, "Ultimate", {1.5f, 0}, "0.6 x20, 10 x2"},
    {AbilityType::YasuoSlash, "Ultimate", {1.5f, 0}, "0.6 x70, 10 x6", 0, 11},
    {AbilityType::AngelJudgment, "", {2, 0}, "12 x5"},
    {AbilityType::AngelJudgment, "More Matrix", {2, 0}, "12 x7, 15 x1"},
    {AbilityType::BlueSpace, "", {0, 3}, "10 x2"},
    {AbilityType::BlueSpace, "Icy Burning", {0, 3}, "10 x2, burn, freeze"},
    {AbilityType::TidalWaves, "", {9, 0}, "10 x2"},
    {AbilityType::ShotGun, "", {3, 0}, "10 x1"},
    {AbilityType::ShotGun, "Twice", {3, 0}, "10 x2"},
    {AbilityType::ShotGun, "Ultimate", {3, 0}, "10 x20"},
    {AbilityType::EnergyBlade, "", {3, 0}, "5 x1, 10 x1"},
    {AbilityType::EnergyBlade, "", {-3, 0}, "", 0, 13},
    {AbilityType::EnergyBlade, "Icy FourWays", {-3, 0}, "2.5 x1, 5 x2, 10 x1, freeze", 0, 13},
    {AbilityType::EnergyBlade, "Returning", {3, 0}, "2.5 x1, 5 x4, 10 x3", 0, 13},
    {AbilityType::EnergyBlade, "Ultimate", {-3, 0}, "10 x1, 54 x1", 0, 13},
    {AbilityType::MegaPunch, "", {2, 0}, "10 x1"},
    {AbilityType::MegaPunch, "Backwards Pushing", {-2, 0}, "10 x1, push"},
    {AbilityType::ShieldCaptain, "", {1, 0}, "10 x4", 0, 13},
    {AbilityType::ShieldCaptain, "Fiery Icy", {1, 0}, "10 x4, 32 x1, freeze", 0, 13},
    {AbilityType::ShieldCaptain, "Ultimate", {1, 0}, "10 x10", 0, 13},
    {AbilityType::StickWukong, "", {2, 0}, "10 x1"},
    {AbilityType::StickWukong, "BigBlow Fiery Icy", {4.5f, 0}, "10 x1, 15 x1, freeze"},
    {AbilityType::StickWukong, "Icy Ultimate", {-2, 0}, "freeze"},
    {AbilityType::ThorForce, "", {3, 0}, "10 x1", 0, 5.5f},
    {AbilityType::ThorForce, "Longer Stunning", {3, 0}, "10 x3, stun", 0, 5.5f},
    {AbilityType::BatShuriken, "", {-3, 0}, "10 x2"},
    {AbilityType::BatShuriken, "Exploding", {-3, 0}, "3.5 x2, 10 x2"},
};

TEST_F(AbilityTest, FirstActionsHaveTheExpectedEffects) {
    std::vector<FileError> errors = LoadContent("assets/tables");
    for (auto& testCase : firstActions) {
        SeedRandomGenerators(7);
        Begin();
        RecordingTarget& other = AddTarget(testCase.Position);
        Learn(testCase.Type, testCase.Branches);
        for (int step = 0; float(step) < 60 * testCase.Seconds; step++) {
            hero->Owner().Position.X += testCase.HeroSpeed / 60;
            StepWorld();
        }
        EXPECT_EQ(other.GetEffects(), testCase.Felt) << GetEnumName(testCase.Type) << " " << testCase.Branches;
    }
}

TEST_F(AbilityTest, AttacksOpenBoxes) {
    for (auto& testCase : firstActions) {
        bool isAimed = testCase.Type == AbilityType::Lighting ||
                       testCase.Type == AbilityType::AirBomb;  // these abilities only strike at fighters
        if (isAimed || testCase.Felt == ""s || testCase.Felt == "freeze"s) continue;
        SeedRandomGenerators(7);
        Begin();
        Object& box = Pool::Spawn(*Template::Find("Prefabs/Box"), World::GetScene());
        box.Position = testCase.Position;
        AddTarget(testCase.Position);
        Learn(testCase.Type, testCase.Branches);
        for (int step = 0; float(step) < 60 * testCase.Seconds && box.IsSelfActive(); step++) {
            hero->Owner().Position.X += testCase.HeroSpeed / 60;
            StepWorld();
        }
        EXPECT_FALSE(box.IsSelfActive()) << GetEnumName(testCase.Type) << " " << testCase.Branches;
    }
}

TEST_F(AbilityTest, ContinuousAttacksEndWhenTheHeroDies) {
    RecordingTarget& other = AddTarget({3, 0});
    Learn(AbilityType::GokuKamehameha);
    Pass(4.1);
    EXPECT_EQ(other.GetEffects(), "10 x3");
    hero->Die(nullptr);
    Pass(1.5);
    EXPECT_EQ(other.GetEffects(), "10 x3");
}

TEST_F(AbilityTest, FirefliesAreHiddenUntilADeadHeroRevives) {
    auto countActiveLights = [] {
        std::vector<Bullet*> bullets = World::GetScene().FindComponentsInChildren<Bullet>();
        return std::ranges::count_if(bullets, [](Bullet* light) { return light->Owner().IsActive(); });
    };
    Learn(AbilityType::Wisp);
    while (countActiveLights() == 0) StepWorld();
    hero->Die(nullptr);
    Pass(1);
    EXPECT_EQ(countActiveLights(), 0);
    hero->Revive(0, 1);
    Pass(.1);
    EXPECT_GT(countActiveLights(), 0);
}

TEST_F(AbilityTest, AnExtendedBeamKeepsItsDirection) {
    RecordingTarget &right = AddTarget({3, 0}), &left = AddTarget({-3, 0});
    abilities->DurationFactor = 2;
    Learn(AbilityType::GokuKamehameha);
    Pass(Tuning().GokuDelayKamehameha + Tuning().GokuKamehamehaDuration + .2);
    hero->Heading = Direction({-1, 0});
    Pass(1);
    EXPECT_EQ(right.GetEffects(), "10 x9");
    EXPECT_EQ(left.GetEffects(), "");
}

// Only shots and blades can be critical.
TEST_F(AbilityTest, BlastsAndFlamesAreNeverCritical) {
    using enum AbilityType;
    struct {
        AbilityType Type;
        const char* Branches;
        bool IsCritical;
    } cases[] = {{Lighting, "Bursting", false},
                 {Electricity, "", false},
                 {Meteorite, "Ultimate", false},
                 {FireExplode, "Ultimate", false},
                 {Ice, "Ultimate", false},
                 {Xray, "", false},
                 {Wisp, "", false},
                 {Xray, "Ultimate", true},
                 {Rocket, "", true},
                 {ThrowKnife, "", true}};
    for (auto& testCase : cases) {
        SeedRandomGenerators(7);
        Begin();
        hero->RateCrit = 100;
        hero->DmgCrit = 7770;
        RecordingTarget& other = AddTarget({1.6f, 0});
        Learn(testCase.Type, testCase.Branches);
        Pass(4);
        EXPECT_NE(other.GetEffects(), "") << GetEnumName(testCase.Type);
        EXPECT_EQ(other.GetEffects().find("777") != std::string::npos, testCase.IsCritical)
            << GetEnumName(testCase.Type) << other.GetEffects();
    }
}

TEST_F(AbilityTest, FlamesPauseWithTheBattle) {
    RecordingTarget& other = AddTarget({3, 0});
    hero->RateCrit = 100;
    Overlap& fire = SpawnFlames(*Template::Find("Ability/Wildfire"), {3, 0}, MakeStrike(*hero, 10), {.Duration = 9});
    Pass(fire.StrikeInterval + .2f);
    EXPECT_EQ(other.GetEffects(), "10 x2");
    ScopedHold pause = BattleRules::GetCurrent().PauseRoutines();
    Pass(2 * fire.StrikeInterval);
    EXPECT_EQ(other.GetEffects(), "10 x2");
}

// The target appears for a moment between two strikes of the attack.
TEST_F(AbilityTest, LongAttacksStrikeTargetsThatCrossThem) {
    struct {
        AbilityType Type;
        const char* Branches;
        float Delay;
        Point Position;
    } cases[] = {{AbilityType::GokuKamehameha, "", 3.2f, {3, 0}},
                 {AbilityType::ThorLightingRing, "", .85f, {2.8f, 0}},
                 {AbilityType::StickWukong, "Fiery", 1.5f, {2, 0}},
                 {AbilityType::BlackHole, "", 1.35f, {.6f, -3}}};
    for (auto& testCase : cases) {
        SeedRandomGenerators(7);
        Begin();
        Learn(testCase.Type, testCase.Branches);
        Pass(testCase.Delay);
        RecordingTarget& other = AddTarget(testCase.Position);
        Pass(.05);
        EXPECT_TRUE(other.GetEffects().ends_with(" x1")) << GetEnumName(testCase.Type) << ": " << other.GetEffects();
    }
}

TEST_F(AbilityTest, ActiveEffectsFollowTheHeroAndEndDuringAPause) {
    Learn(AbilityType::ThorLightingRing);
    Learn(AbilityType::GundamDrone);
    Learn(AbilityType::WukongCyclone, "Quick");
    Pass(3.1);
    EXPECT_GT(hero->SpeedMove, 4);
    ScopedHold pause = BattleRules::GetCurrent().PauseRoutines();
    hero->Owner().Position = {20, 0};
    Pass(.1);
    EXPECT_NEAR(World::GetScene().Find("arcs")->WorldPosition().X, 20, .1);
    Pass(4);
    EXPECT_FALSE(World::GetScene().Find("arcs"));
    EXPECT_NEAR(World::GetScene().Find("armed")->WorldPosition().X, 20, 3);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 4);
}

TEST_F(AbilityTest, RingsOfLightningAreVisibleAsSoonAsTheyHit) {
    Learn(AbilityType::ThorLightingRing);
    const Object* arcs = nullptr;
    for (int step = 0; step < 300 && !arcs; step++) {
        StepWorld();
        arcs = World::GetScene().Find("arcs");
    }
    ASSERT_TRUE(arcs);
    StepWorld();
    const float radius = arcs->Parent()->Scale.X;
    EXPECT_GT(radius, 1.5f) << "a smaller ring is hidden behind the hero";
}

TEST_F(AbilityTest, LargerFirefliesStayAtTheSameDistanceFromTheHero) {
    abilities->SizeBonus = .5f;
    RecordingTarget& other = AddTarget({1, 0});
    Learn(AbilityType::Wisp, "Larger");
    Pass(3.5);
    EXPECT_EQ(other.GetEffects(), "10 x3");
}

TEST_F(AbilityTest, FirefliesSpreadEveryEightSecondsDespiteADurationBonus) {
    auto areSpread = [&] {
        return std::ranges::any_of(hero->Owner().FindComponentsInChildren<Knife>(),
                                   [](Knife* ring) { return ring->Spiral > 0; });
    };
    for (float durationFactor : {1.f, 2.f}) {
        Begin();
        abilities->DurationFactor = durationFactor;
        float delay = Learn(AbilityType::Wisp, "Ultimate").Entity->Delay;
        for (int cycle = 0; cycle < 2; cycle++) {
            Pass(cycle == 0 ? delay + 4.8 : 4.8);
            EXPECT_FALSE(areSpread()) << durationFactor;
            Pass(.4);
            EXPECT_TRUE(areSpread()) << durationFactor;
            Pass(2.8);
        }
    }
}

TEST_F(AbilityTest, BranchesOfTheFirefliesDoNotChangeTheirUltimate) {
    auto getSizeAndSpeed = [this](const char* branches) {
        Begin();
        float delay = Learn(AbilityType::Wisp, branches).Entity->Delay;
        Pass(delay + 1);
        Object* light = World::GetScene().Find("Star");
        Object& firefly = light ? *light : *World::GetScene().Find("Light");
        return std::pair(firefly.Scale.X, firefly.FindComponentInParents<Knife>()->Speed);
    };
    EXPECT_EQ(getSizeAndSpeed("Larger Quick"), std::pair(Tuning().ScaleWisp, Tuning().IncreaseSpeedWisp));
    EXPECT_EQ(getSizeAndSpeed("Larger Quick Ultimate"), getSizeAndSpeed("Ultimate"));
}

TEST_F(AbilityTest, BurstingBoltsReachDistantEnemiesWithAndWithoutTheUltimate) {
    for (const char* branches : {"Bursting", "Bursting Ultimate"}) {
        Begin();
        AddTarget({5.8f, 0});
        RecordingTarget& distantTarget = AddTarget({7, 0});  // outside of the aiming range
        Learn(AbilityType::Lighting, branches);
        Pass(2);
        EXPECT_NE(distantTarget.GetEffects(), "") << branches;
    }
}

TEST_F(AbilityTest, NewEvolutionsChangeAnAbilityThatWaitsForATargetOrForMovement) {
    for (AbilityType type : {AbilityType::Bomb, AbilityType::ThrowKnife}) {
        Begin();
        Learn(type);
        Pass(2);  // The ability waits, because the hero has not moved and there is no target.
        AddEvolutions(hero->LearntAbilities, type, "Icy");
        hero->Owner().Position = {4.1f, 0};
        RecordingTarget& other = AddTarget({4.5f, 0});
        Pass(1);
        EXPECT_TRUE(other.GetEffects().ends_with("freeze")) << GetEnumName(type) << ": " << other.GetEffects();
    }
}

TEST_F(AbilityTest, StrongGiantsIncreaseTheirDamageByAPercentage) {
    for (float damage : {10.f, 3000.f}) {
        Begin();
        hero->giantation = &hero->Owner().AddChild("giantation");
        hero->Dmg.Base = damage;
        Learn(AbilityType::Giantization, "Strong");
        Pass(Base::Ability[int(AbilityType::Giantization)].Delay + .1);
        EXPECT_FLOAT_EQ(hero->Dmg, damage * (1 + Tuning().PerDmgIncreaseGiantization));
    }
}

// The decoy has half of the hero's remaining health and explodes when it is destroyed.
TEST_F(AbilityTest, DecoysAttractEnemiesUntilTheyAreDestroyed) {
    RecordingTarget& other = AddTarget({1, 0});
    hero->SetHp(40);
    Learn(AbilityType::SubJutsu, "Exploding Icy");
    Pass(1.1);
    auto* decoy = hero->GetTargetFor(other).GetComponent<IHit>();
    ASSERT_NE(decoy, static_cast<IHit*>(hero));
    EXPECT_TRUE(hero->Immune) << "immune for a moment after placing the decoy";
    decoy->Hit({.Agent = ObjectTag::Hero, .Value = 100, .Source = hero});
    decoy->Hit({.Agent = ObjectTag::Enemy, .Value = 19});
    EXPECT_NE(&hero->GetTargetFor(other), &hero->Owner());
    decoy->Hit({.Agent = ObjectTag::Enemy, .Value = 2});
    EXPECT_EQ(&hero->GetTargetFor(other), &hero->Owner());
    Pass(.3);
    EXPECT_EQ(other.GetEffects(), "15 x1, freeze");

    Pass(5);
    EXPECT_NE(&hero->GetTargetFor(other), &hero->Owner()) << "a new decoy was placed";
    Pass(3);
    EXPECT_EQ(&hero->GetTargetFor(other), &hero->Owner()) << "decoys disappear after a while";
}

TEST_F(AbilityTest, AnAmuletAbsorbsTheHitThatTriggersIt) {
    Learn(AbilityType::Amulet);
    auto getDamageTaken = [&](float damage) {
        float previousHp = hero->Hp;
        hero->Hit({.Agent = ObjectTag::Enemy, .Value = damage, .IsDirect = false});
        return previousHp - hero->Hp;
    };
    EXPECT_FLOAT_EQ(getDamageTaken(20), 0);
    EXPECT_FLOAT_EQ(getDamageTaken(30), 20) << "10 points of protection were left";
    EXPECT_FLOAT_EQ(getDamageTaken(20), 20) << "no protection during the cooldown";
    Pass(5.1);
    EXPECT_FLOAT_EQ(getDamageTaken(40), 10);
}

TEST_F(AbilityTest, EachLevelAddsBlades) {
    AbilityEntity addBlades{.Type = AbilityType::IncreaseNumberKnifeOut,
                            .Base = {{AbilityUp::Number, 1}},
                            .LevelUp = {{AbilityUp::Number, 2}}};
    for (int i = 0; i < 3; i++) abilities->AddOrLevelUpAbility(addBlades);
    EXPECT_EQ(hero->knifeOut->GetNet(), 4) << "two blades at level 1, then one more per level";
    EXPECT_EQ(hero->knifeIn->GetNet(), 0);
}

TEST_F(AbilityTest, BladesAreSilentIfTheyOnlyStrikeBoxes) {
    std::vector<FileError> errors;
    std::string folder = testing::TempDir() + "blades";
    WriteFile(folder + "/a.txt", "hit 'Hit' sine 440 9");
    Sound::LoadSoundDefinitions(folder, errors);
    Sound::OpenDevice();
    constexpr int allChannels = -1;

    hero->knifeOut->SetPartCount(4);
    RecordingTarget& box = AddTarget({1, 0});
    box.GetComponent<Collider>()->Tag = ObjectTag::Box;
    Pass(1);
    EXPECT_NE(box.GetEffects(), "");
    EXPECT_EQ(Mix_Playing(allChannels), 0);
    AddTarget({-1, 0});
    Pass(1);
    EXPECT_GT(Mix_Playing(allChannels), 0) << "also strikes a fighter";
    Sound::CloseDevice();
}

// Changes the same attributes as the equipment sets.
TEST_F(AbilityTest, EquipmentSetsMakeRocketsCriticalAndBeamsBurn) {
    struct {
        AbilityType Type;
        void (*Improve)(AbilityAtrData&);
        const char* Felt;
    } cases[] = {
        {AbilityType::Rocket, [](AbilityAtrData& attributes) { attributes.FixCritRate = 100; }, "20 x1"},
        {AbilityType::Xray, [](AbilityAtrData& attributes) { attributes.BurnDmgMul = .5f; }, "10 x3, burn"},
    };
    for (auto& testCase : cases) {
        SeedRandomGenerators(7);
        Begin();
        hero->DmgCrit = 200;
        RecordingTarget& other = AddTarget({3, 0});
        testCase.Improve(Learn(testCase.Type).Attributes);
        Pass(3);
        EXPECT_EQ(other.GetEffects(), testCase.Felt) << GetEnumName(testCase.Type);
    }
}

TEST_F(AbilityTest, AnUltimateBlackHolePullsInLightEnemiesAndExplodes) {
    SeedRandomGenerators(7);
    RecordingTarget &light = AddTarget({.6f, -1.5f}), &heavy = AddTarget({-1, -3.7f});
    light.Owner().AddComponent<Body>();
    heavy.Owner().AddComponent<Body>().Mass = 99;
    Learn(AbilityType::BlackHole, "Ultimate");
    Pass(2);
    EXPECT_LT(light.Owner().Position.Y, -3);
    EXPECT_NEAR(heavy.Owner().Position.X, -1, .1);
    Pass(4);
    EXPECT_EQ(heavy.GetEffects(), "10 x18, 20 x1");
}

TEST_F(AbilityTest, HigherLevelsLookStrongerWithoutMoreReach) {
    auto areRaysVisible = [] {
        return World::GetScene().FindComponentInChildren<Overlap>()->Owner().Find("rays")->IsSelfActive();
    };
    RecordingTarget &near = AddTarget({1, 0}), &far = AddTarget({3, 0});
    AbilityAtrData* attributes = &Learn(AbilityType::Electricity).Attributes;
    Pass(1.3);
    EXPECT_FALSE(areRaysVisible());
    attributes->Level = 3;  // two evolutions are added below
    AddEvolutions(hero->LearntAbilities, AbilityType::Electricity, "Pushing Stunning");
    Pass(5.3);
    EXPECT_TRUE(areRaysVisible());
    EXPECT_EQ(near.GetEffects(), "10 x2, push, stun");
    EXPECT_EQ(far.GetEffects(), "");
}

// If a part of an effect released itself, the pool would reuse the effect without this part.
TEST_F(AbilityTest, OnlyTheRootOfATemplateReleasesItself) {
    Object& container = World::GetScene().AddChild("shelf");
    container.SetActive(false);
    for (const Template* prefab : Template::GetAll()) {
        if (prefab->IsScreen()) continue;
        Object& instance = prefab->Instantiate(container);
        for (auto* component : instance.FindComponentsInChildren<AutoDestroyObject>())
            EXPECT_EQ(&component->Owner(), &instance) << prefab->Name << ", " << component->Owner().Name;
    }
}
