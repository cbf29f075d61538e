// What abilities share, and what each does first.
#include <SDL_mixer.h>

#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/AutoDestroyObject.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Files.h"
#include "engine/base/RandomStream.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "tests/battle/School.h"

using namespace std::string_literals;

namespace {
class AbilityTest : public School {};
}  // namespace

TEST_F(AbilityTest, StepsAddOrReplaceAndTheLastOneRepeats) {
    AbilityAtrData a({{AbilityUp::Dmg, 1}, {AbilityUp::Cooldown, 4}, {AbilityUp::Number, 2}});
    for (int i = 0; i < 3; i++) a.UpLevel({.LevelUp = {{AbilityUp::Number, 1.9f}, {AbilityUp::Cooldown, .5f}}});
    EXPECT_EQ(a.Number, 3) << "only whole ones";
    EXPECT_FLOAT_EQ(a.Cooldown, 3) << "sooner each time";
    a.UpLevel({.LevelUp = {{AbilityUp::Dmg, .2f}}, .Replace = true});
    EXPECT_FLOAT_EQ(a.Dmg, .2f);
}

TEST_F(AbilityTest, ActsAgainAndAgainWithWhatItIsWorthByThen) {
    AbilityEntity row{.Type = AbilityType::IceBomb,
                      .Delay = .5f,
                      .Base = {{AbilityUp::Dmg, 2}, {AbilityUp::Cooldown, 1}},
                      .LevelUp = {{AbilityUp::Dmg, 1}},
                      .Cooldown = {-.5f}};
    school->AddLevel(row);
    auto& cycle = *static_cast<TestCycle*>(school->Find(AbilityType::IceBomb));
    Pass(.4);
    EXPECT_TRUE(cycle.Damages.empty());
    Pass(.2);
    school->AddLevel(row);
    Pass(1.1);
    EXPECT_EQ(cycle.Damages, (std::vector<float>{20, 30})) << "one cycle however often it is learnt";

    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), .5f);
    school->CooldownReduction = .9f;
    EXPECT_FLOAT_EQ(cycle.GetCooldown({true}), Tuning().AbilityCooldownCapacity) << "there is a limit";
    hero->IsTitan = true;
    Pass(3);
    EXPECT_EQ(cycle.Damages.size(), 2u) << "a titan cannot do it";
}

TEST_F(AbilityTest, AHeroCanDoWhatHeHasPicked) {
    int bomb = int(AbilityType::Bomb);
    auto level = [&] {
        return school->Find(AbilityType::Bomb) ? school->Find(AbilityType::Bomb)->Attributes.Level : 0;
    };
    hero->Picks.AcceptAbility(bomb);
    Pass(.1);
    EXPECT_EQ(level(), 1);
    hero->Picks.AddHeadStart();
    hero->Picks.AcceptAbility(bomb);
    for (int i = 0; i < 5; i++) school->LearnNewPicks();
    EXPECT_EQ(level(), 3) << "however often he looks";
    hero->SetHp(0);
    hero->Picks.AcceptAbility(bomb);
    Pass(1);
    EXPECT_EQ(level(), 3);
    EXPECT_EQ(hero->Picks.GetEffectiveLevel(bomb), 4) << "his next card tells of the step after that";
    hero->SetHp(1);
    Pass(.1);
    EXPECT_EQ(level(), 4) << "he learns once he stands";
    hero->Picks.MergeSkillAbilityUtilmateAbility(int(AbilityType::AirBomb), Base::Ability[bomb]);
    Pass(.1);
    EXPECT_EQ(level(), 0) << "given up for an ultimate";
    hero->Picks.AcceptAbility(bomb);
    Pass(.1);
    EXPECT_EQ(level(), 1) << "and begun anew";
}

TEST_F(AbilityTest, NumbersOfTheHeroChangeAsTheyShould) {
    auto learn = [&](AbilityType type, AbilityUp what, float value, int times = 1) {
        static std::vector<std::unique_ptr<AbilityEntity>> rows;
        auto& row =
            *rows.emplace_back(new AbilityEntity{.Type = type, .Base = {{what, value}}, .LevelUp = {{what, value}}});
        while (times-- > 0) school->AddLevel(row);
    };
    learn(AbilityType::IncreaseDmgHero, AbilityUp::Dmg, .1f, 2);
    EXPECT_FLOAT_EQ(hero->Dmg, 12.1f) << "each raises what there is";
    hero->SetHp(50);
    learn(AbilityType::IncreaseMaxHpHero, AbilityUp::Hp, .2f);
    EXPECT_FLOAT_EQ(hero->MaxHp, 110);
    EXPECT_FLOAT_EQ(hero->Hp, 55);
    Hold slow = hero->SpeedMove.Boost(3);
    learn(AbilityType::IncreasePlayerSpeed, AbilityUp::Speed, .25f, 2);
    slow.Release();
    EXPECT_FLOAT_EQ(hero->SpeedMove, 6) << "from his own speed, whatever boosts it just then";
    learn(AbilityType::DamageReduction, AbilityUp::DmgReduction, 1.5f);
    hero->Hit({.Agent = ObjectTag::Enemy, .Value = 100});
    EXPECT_FLOAT_EQ(hero->Hp, 45) << "a tenth always comes through";
}

TEST_F(AbilityTest, AShieldPutUpAgainStrikesNoMoreOften) {
    hero->shieldPrb = Template::Find("Hero/Shield");
    Opponent& other = Other({1, 0});
    for (int i = 0; i < 3; i++) hero->CreateShield(1, 5, true);
    Pass(.9);
    EXPECT_EQ(other.Felt(), "10 x2") << "each half second";
}

TEST_F(AbilityTest, APlainShieldThatTakesThePlaceOfAPricklyOneHurtsNobody) {
    hero->shieldPrb = Template::Find("Hero/Shield");
    Opponent& other = Other({1, 0});
    hero->CreateShield(1, 5, true);
    Pass(.1);
    hero->CreateShield(1, 5, false);
    Pass(2);
    EXPECT_EQ(other.Felt(), "10 x1");
    hero->CreateShield(1, 5, true);
    Pass(.1);
    EXPECT_EQ(other.Felt(), "10 x2");
}

// Each ability's first act, by a hero whose damage is 10, against another one.
const struct {
    AbilityType Kind;
    const char* Branches;
    Point Where;  // the other one stands
    const char* Felt;
    float Walks = 0;  // the hero, in units a second to the right
    float Seconds = 3.5f;
} FirstActs[] = {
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

TEST_F(AbilityTest, AttacksDoWhatTheirNumbersSay) {
    std::vector<FileError> faults = LoadContent("assets/tables");
    for (auto& c : FirstActs) {
        SeedRandom(7);
        Begin();
        Opponent& other = Other(c.Where);
        Learn(c.Kind, c.Branches);
        for (int step = 0; float(step) < 60 * c.Seconds; step++) {
            hero->Owner().Position.X += c.Walks / 60;
            StepWorld();
        }
        EXPECT_EQ(other.Felt(), c.Felt) << NameOf(c.Kind) << " " << c.Branches;
    }
}

TEST_F(AbilityTest, WhateverHurtsOpensTheBoxThere) {
    for (auto& c : FirstActs) {
        bool isAimed = c.Kind == AbilityType::Lighting || c.Kind == AbilityType::AirBomb;  // and falls on nothing else
        if (isAimed || c.Felt == ""s || c.Felt == "freeze"s) continue;
        SeedRandom(7);
        Begin();
        Object& box = Pool::Spawn(*Template::Find("Prefabs/Box"), World::GetScene());
        box.Position = c.Where;
        Other(c.Where);
        Learn(c.Kind, c.Branches);
        for (int step = 0; float(step) < 60 * c.Seconds && box.IsSelfActive(); step++) {
            hero->Owner().Position.X += c.Walks / 60;
            StepWorld();
        }
        EXPECT_FALSE(box.IsSelfActive()) << NameOf(c.Kind) << " " << c.Branches;
    }
}

TEST_F(AbilityTest, WhatAHeroKeepsUpGoesOutWhenHeFalls) {
    Opponent& other = Other({3, 0});
    Learn(AbilityType::GokuKamehameha);
    Pass(4.1);
    EXPECT_EQ(other.Felt(), "10 x3");
    hero->Die(nullptr);
    Pass(1.5);
    EXPECT_EQ(other.Felt(), "10 x3");
}

TEST_F(AbilityTest, NothingTurnsAroundAHeroWhoHasFallenUntilHeStandsAgain) {
    auto lights = [] {
        std::vector<Bullet*> all = World::GetScene().FindAllInChildren<Bullet>();
        return std::ranges::count_if(all, [](Bullet* light) { return light->Owner().IsActive(); });
    };
    Learn(AbilityType::Wisp);
    while (lights() == 0) StepWorld();
    hero->Die(nullptr);
    Pass(1);
    EXPECT_EQ(lights(), 0);
    hero->Revive(0, 1);
    Pass(.1);
    EXPECT_GT(lights(), 0);
}

TEST_F(AbilityTest, ABeamMadeToLastStaysInTheEndWhereItWasPointed) {
    Opponent &right = Other({3, 0}), &left = Other({-3, 0});
    school->DurationFactor = 2;
    Learn(AbilityType::GokuKamehameha);
    Pass(Tuning().GokuDelayKamehameha + Tuning().GokuKamehamehaDuration + .2);
    hero->Heading = Direction({-1, 0});
    Pass(1);
    EXPECT_EQ(right.Felt(), "10 x9");
    EXPECT_EQ(left.Felt(), "");
}

// Only what he throws or swings himself can be critical.
TEST_F(AbilityTest, BlastsAndFlamesAreNeverCritical) {
    using enum AbilityType;
    struct {
        AbilityType Kind;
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
    for (auto& c : cases) {
        SeedRandom(7);
        Begin();
        hero->RateCrit = 100;
        hero->DmgCrit = 7770;
        Opponent& other = Other({1.6f, 0});
        Learn(c.Kind, c.Branches);
        Pass(4);
        EXPECT_NE(other.Felt(), "") << NameOf(c.Kind);
        EXPECT_EQ(other.Felt().find("777") != std::string::npos, c.IsCritical) << NameOf(c.Kind) << other.Felt();
    }
}

TEST_F(AbilityTest, FlamesRestWhileTheBattleDoes) {
    Opponent& other = Other({3, 0});
    hero->RateCrit = 100;
    Overlap& fire = SpawnFlames(*Template::Find("Ability/Wildfire"), {3, 0}, MakeStrike(*hero, 10), 1, 9);
    Pass(fire.Every + .2f);
    EXPECT_EQ(other.Felt(), "10 x2");
    Hold pause = BattleRules::S().PauseRoutines();
    Pass(2 * fire.Every);
    EXPECT_EQ(other.Felt(), "10 x2");
}

// Between two beats somebody steps into it for a moment.
TEST_F(AbilityTest, WhatLastsStrikesWhoeverCrossesIt) {
    struct {
        AbilityType Kind;
        const char* Branches;
        float When;
        Point Where;
    } cases[] = {{AbilityType::GokuKamehameha, "", 3.2f, {3, 0}},
                 {AbilityType::ThorLightingRing, "", .85f, {2.8f, 0}},
                 {AbilityType::StickWukong, "Fiery", 1.5f, {2, 0}},
                 {AbilityType::BlackHole, "", 1.35f, {.6f, -3}}};
    for (auto& c : cases) {
        SeedRandom(7);
        Begin();
        Learn(c.Kind, c.Branches);
        Pass(c.When);
        Opponent& other = Other(c.Where);
        Pass(.05);
        EXPECT_TRUE(other.Felt().ends_with(" x1")) << NameOf(c.Kind) << ": " << other.Felt();
    }
}

TEST_F(AbilityTest, WhatLastsGoesWithHimAndEndsThoughHeMayBeginNothingNew) {
    Learn(AbilityType::ThorLightingRing);
    Learn(AbilityType::GundamDrone);
    Learn(AbilityType::WukongCyclone, "Quick");
    Pass(3.1);
    EXPECT_GT(hero->SpeedMove, 4);
    Hold pause = BattleRules::S().PauseRoutines();
    hero->Owner().Position = {20, 0};
    Pass(.1);
    EXPECT_NEAR(World::GetScene().Find("arcs")->WorldPosition().X, 20, .1);
    Pass(4);
    EXPECT_FALSE(World::GetScene().Find("arcs"));
    EXPECT_NEAR(World::GetScene().Find("armed")->WorldPosition().X, 20, 3);
    EXPECT_FLOAT_EQ(hero->SpeedMove, 4);
}

TEST_F(AbilityTest, LargerFirefliesKeepTheirCircle) {
    school->SizeBonus = .5f;
    Opponent& other = Other({1, 0});
    Learn(AbilityType::Wisp, "Larger");
    Pass(3.5);
    EXPECT_EQ(other.Felt(), "10 x3");
}

TEST_F(AbilityTest, FirefliesGoOutEveryEightSecondsHoweverPatientHeIs) {
    auto areOut = [&] {
        return std::ranges::any_of(hero->Owner().FindAllInChildren<Knife>(),
                                   [](Knife* ring) { return ring->Spiral > 0; });
    };
    for (float patience : {1.f, 2.f}) {
        Begin();
        school->DurationFactor = patience;
        float begins = Learn(AbilityType::Wisp, "Ultimate").Entity->Delay;
        for (int turn = 0; turn < 2; turn++) {
            Pass(turn == 0 ? begins + 4.8 : 4.8);
            EXPECT_FALSE(areOut()) << patience;
            Pass(.4);
            EXPECT_TRUE(areOut()) << patience;
            Pass(2.8);
        }
    }
}

TEST_F(AbilityTest, BoltsThatBurstReachANeighbourAsAnUltimateToo) {
    for (const char* branches : {"Bursting", "Bursting Ultimate"}) {
        Begin();
        Other({5.8f, 0});
        Opponent& neighbour = Other({7, 0});  // too far to be aimed at
        Learn(AbilityType::Lighting, branches);
        Pass(2);
        EXPECT_NE(neighbour.Felt(), "") << branches;
    }
}

TEST_F(AbilityTest, WhatIsPickedWhileAnAbilityWaitsCountsAtOnce) {
    for (AbilityType kind : {AbilityType::Bomb, AbilityType::ThrowKnife}) {
        Begin();
        Learn(kind);
        Pass(2);  // he has neither walked nor seen anybody
        Evolve(hero->Picks, kind, "Icy");
        hero->Owner().Position = {4.1f, 0};
        Opponent& other = Other({4.5f, 0});
        Pass(1);
        EXPECT_TRUE(other.Felt().ends_with("freeze")) << NameOf(kind) << ": " << other.Felt();
    }
}

TEST_F(AbilityTest, AStrongGiantHitsHarderByAShareOfWhatHeHas) {
    for (float damage : {10.f, 3000.f}) {
        Begin();
        hero->giantation = &hero->Owner().AddChild("giantation");
        hero->Dmg.Base = damage;
        Learn(AbilityType::Giantization, "Strong");
        Pass(Base::Ability[int(AbilityType::Giantization)].Delay + .1);
        EXPECT_FLOAT_EQ(hero->Dmg, damage * (1 + Tuning().PerDmgIncreaseGiantization));
    }
}

// His scarecrow has half of what health he has left, and takes along who stands around it.
TEST_F(AbilityTest, DecoysDrawEnemiesUntilTheyFall) {
    Opponent& other = Other({1, 0});
    hero->SetHp(40);
    Learn(AbilityType::SubJutsu, "Exploding Icy");
    Pass(1.1);
    auto* decoy = hero->GetTargetFor(other).Get<IHit>();
    ASSERT_NE(decoy, static_cast<IHit*>(hero));
    EXPECT_TRUE(hero->Immune) << "while they look for him";
    decoy->Hit({.Agent = ObjectTag::Hero, .Value = 100, .Source = hero});
    decoy->Hit({.Agent = ObjectTag::Enemy, .Value = 19});
    EXPECT_NE(&hero->GetTargetFor(other), &hero->Owner());
    decoy->Hit({.Agent = ObjectTag::Enemy, .Value = 2});
    EXPECT_EQ(&hero->GetTargetFor(other), &hero->Owner());
    Pass(.3);
    EXPECT_EQ(other.Felt(), "15 x1, freeze");

    Pass(5);
    EXPECT_NE(&hero->GetTargetFor(other), &hero->Owner()) << "there is a new one";
    Pass(3);
    EXPECT_EQ(&hero->GetTargetFor(other), &hero->Owner()) << "none lasts for ever";
}

TEST_F(AbilityTest, AnAmuletTakesTheHitThatWakesIt) {
    Learn(AbilityType::Amulet);
    auto lose = [&](float damage) {
        float before = hero->Hp;
        hero->Hit({.Agent = ObjectTag::Enemy, .Value = damage, .IsDirect = false});
        return before - hero->Hp;
    };
    EXPECT_FLOAT_EQ(lose(20), 0);
    EXPECT_FLOAT_EQ(lose(30), 20) << "ten were left";
    EXPECT_FLOAT_EQ(lose(20), 20) << "it rests";
    Pass(5.1);
    EXPECT_FLOAT_EQ(lose(40), 10);
}

TEST_F(AbilityTest, BladesAreAddedAndTurnFaster) {
    AbilityEntity more{.Type = AbilityType::IncreaseNumberKnifeOut,
                       .Base = {{AbilityUp::Number, 1}},
                       .LevelUp = {{AbilityUp::Number, 2}}};
    for (int i = 0; i < 3; i++) school->AddLevel(more);
    EXPECT_EQ(hero->knifeOut->GetNet(), 4) << "two, then one each time";
    EXPECT_EQ(hero->knifeIn->GetNet(), 0);
}

TEST_F(AbilityTest, BladesThatStrikeNothingButBoxesAreSilent) {
    std::vector<FileError> faults;
    std::string folder = testing::TempDir() + "blades";
    WriteFile(folder + "/a.txt", "hit 'Hit' sine 440 9");
    Sound::Load(folder, faults);
    Sound::Open();
    constexpr int allChannels = -1;

    hero->knifeOut->SetNet(4);
    Opponent& box = Other({1, 0});
    box.Get<Collider>()->Tag = ObjectTag::Box;
    Pass(1);
    EXPECT_NE(box.Felt(), "");
    EXPECT_EQ(Mix_Playing(allChannels), 0);
    Other({-1, 0});
    Pass(1);
    EXPECT_GT(Mix_Playing(allChannels), 0) << "a fighter beside it";
    Sound::Close();
}

// Sets of gear change what an ability has learnt.
TEST_F(AbilityTest, GearMakesRocketsCriticalAndBeamsBurn) {
    struct {
        AbilityType Kind;
        void (*Improve)(AbilityAtrData&);
        const char* Felt;
    } cases[] = {
        {AbilityType::Rocket, [](AbilityAtrData& a) { a.FixCritRate = 100; }, "20 x1"},
        {AbilityType::Xray, [](AbilityAtrData& a) { a.BurnDmgMul = .5f; }, "10 x3, burn"},
    };
    for (auto& c : cases) {
        SeedRandom(7);
        Begin();
        hero->DmgCrit = 200;
        Opponent& other = Other({3, 0});
        c.Improve(Learn(c.Kind).Attributes);
        Pass(3);
        EXPECT_EQ(other.Felt(), c.Felt) << NameOf(c.Kind);
    }
}

TEST_F(AbilityTest, AGreatBlackHoleDrawsInTheLightOnesAndBursts) {
    SeedRandom(7);
    Opponent &light = Other({.6f, -1.5f}), &heavy = Other({-1, -3.7f});
    light.Owner().Add<Body>();
    heavy.Owner().Add<Body>().Mass = 99;
    Learn(AbilityType::BlackHole, "Ultimate");
    Pass(2);
    EXPECT_LT(light.Owner().Position.Y, -3);
    EXPECT_NEAR(heavy.Owner().Position.X, -1, .1);
    Pass(4);
    EXPECT_EQ(heavy.Felt(), "10 x18, 20 x1");
}

TEST_F(AbilityTest, AttacksAreSeenToGrowAndReachNoFarther) {
    auto rays = [] { return World::GetScene().FindInChildren<Overlap>()->Owner().Find("rays")->IsSelfActive(); };
    Opponent &near = Other({1, 0}), &far = Other({3, 0});
    AbilityAtrData* numbers = &Learn(AbilityType::Electricity).Attributes;
    Pass(1.3);
    EXPECT_FALSE(rays());
    numbers->Level = 3;  // and two branches
    Evolve(hero->Picks, AbilityType::Electricity, "Pushing Stunning");
    Pass(5.3);
    EXPECT_TRUE(rays());
    EXPECT_EQ(near.Felt(), "10 x2, push, stun");
    EXPECT_EQ(far.Felt(), "");
}

// The pool would bring the effect back without it.
TEST_F(AbilityTest, NoPartOfAnEffectGoesBeforeTheWhole) {
    Object& shelf = World::GetScene().AddChild("shelf");
    shelf.SetActive(false);
    for (const Template* whole : Template::GetAll()) {
        if (whole->IsScreen()) continue;
        Object& made = whole->Instantiate(shelf);
        for (auto* end : made.FindAllInChildren<AutoDestroyObject>())
            EXPECT_EQ(&end->Owner(), &made) << whole->Name << ", " << end->Owner().Name;
    }
}
