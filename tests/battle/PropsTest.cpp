/*
 * Plays through what happens to props when they are hit, lit, blown up, walked around or stood
 * behind. Put spawns a template from the pool, and Walker spawns a small fighter with a body for
 * the tests that need somebody to move or to be slowed. The tests trigger props directly through
 * IHit and IBreak or indirectly through bullets, blasts and colliders, then step the world and
 * look at the outcome. Since Put leaves the position alone, a prop stands at the origin unless a
 * test moves it.
 */
#include <gtest/gtest.h>

#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Detour.h"
#include "battle/fight/Human.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/Step.h"
#include "engine/screen/Image.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "tests/support/Templates.h"

namespace {
class PropsTest : public testing::Test {
protected:
    PropsTest() {
        LoadBattleTemplates();
        World::ReplaceScene("test");
    }
    static Object& Put(const std::string& name) { return Pool::Spawn(*Template::Find(name), World::GetScene()); }
    // Somebody with a body, who can be slowed.
    static Human& Walker(Point where) {
        // A static local is initialized once, so the template is loaded by the first call and
        // shared by all later tests in the process.
        static const std::vector<FileError> faults = [] {
            std::vector<FileError> found;
            auto text = "Test/Wader  Human  Body radius=.35 layer=Enemy\n  clHit  Circle .4 layer=HitEnemy tag=Enemy\n";
            Template::Load(ParseMarkup(text, "test.txt", found), false, found);
            return found;
        }();
        Object& walker = Put("Test/Wader");
        walker.Position = where;
        return *walker.Get<Human>();
    }
};
}  // namespace

TEST_F(PropsTest, AFenceTakesItsHitsAndOneCharge) {
    Object& fence = Put("Map/Fence");
    for (int hit = 0; hit < Tuning().LifeFence; hit++) {
        // A step passes before each query, and the query comes before the hit. The fence must
        // therefore still block after LifeFence - 1 hits.
        StepWorld();
        EXPECT_TRUE(Physics::IsBlocked({}, Obstacles));
        fence.Get<IHit>()->Hit({});
    }
    EXPECT_FALSE(Physics::IsBlocked({}, Obstacles));
    // A charge breaks a fresh fence at the first blow, without any hits before it.
    Put("Map/Fence").Get<IBreak>()->OnBreak({});
    EXPECT_FALSE(Physics::IsBlocked({}, Obstacles));
}

TEST_F(PropsTest, ABarrelThatGoesOffOpensTheBoxesBesideIt) {
    Object &beside = Put("Prefabs/Box"), &away = Put("Prefabs/Box");
    beside.Position = {1.5f, 0};
    away.Position = {6, 0};
    World::GetScene().AddChild("player").Add<Player>().Dmg.Base = 10;
    Put("Prefabs/Petro").Get<IBreak>()->OnBreak({});
    constexpr int burns = 5 * 60;  // steps at the most
    // Stops as soon as the box beside the barrel is open, or after 300 steps if that never
    // happens.
    for (int i = 0; i < burns && beside.IsSelfActive(); i++) StepWorld();
    EXPECT_FALSE(beside.IsSelfActive());
    EXPECT_TRUE(away.IsSelfActive());
}

TEST_F(PropsTest, ABurningBarrelStaysWhereItWasLitThoughThePlayerRuns) {
    auto& player = World::GetScene().AddChild("player").Add<Player>();
    Object& barrel = Put("Prefabs/Petro");
    barrel.Get<IBreak>()->OnBreak({});
    // The player is lit up with distance only after the barrel burns: 5 units more than
    // DistanceTeleBox lie between them.
    player.Owner().Position = {Tuning().DistanceTeleBox + 5, 0};
    for (int i = 0; i < 60; i++) StepWorld();
    EXPECT_TRUE(barrel.IsSelfActive());
    EXPECT_EQ(barrel.Position, Point());
}

TEST_F(PropsTest, ThePlaceOfABrokenFenceIsTakenByOneThatLooksNew) {
    Object& fence = Put("Map/Fence");
    fence.Get<IHit>()->Hit({});
    StepWorld();
    Object& picture = *fence.Find("content");
    EXPECT_GT(picture.Get<Image>()->Flash.A, 0);
    fence.Get<IBreak>()->OnBreak({});
    // Both names must mean the same object, or the picture checked below would not be that of the
    // new fence.
    ASSERT_EQ(&Put("Map/Fence"), &fence);
    EXPECT_EQ(picture.Get<Image>()->Flash.A, 0);
    EXPECT_EQ(picture.Rotation, 0);
}

TEST_F(PropsTest, WhatHeroesShootAndBlowUpOpensBoxes) {
    Object &shot = Put("Prefabs/Box"), &blownUp = Put("Prefabs/Box"), &away = Put("Prefabs/Box");
    blownUp.Position = {0, 5};
    away.Position = {0, -5};
    Strike strike{.Damage = {.Value = 1}};
    // The bullet starts 2 units to the left of the first box and flies to the right. The boxes at
    // y = 5 and y = -5 are out of its way.
    Bullet::Spawn(*Template::Find("Ability/Bullet"), {-2, 0}, strike, 1, 1).Fly(0, 10);
    // The blast is 1 unit beside the second box and more than 5 units from the first, so each box
    // is opened by its own cause.
    SpawnBlast(*Template::Find("Ability/Bang"), {1, 5}, strike, 1);
    for (int i = 0; i < 60; i++) StepWorld();
    EXPECT_FALSE(shot.IsSelfActive());
    EXPECT_FALSE(blownUp.IsSelfActive());
    EXPECT_TRUE(away.IsSelfActive());
}

TEST_F(PropsTest, ASwampSlowsWhileOneStandsInIt) {
    Put("Map/Mud");
    Human& walker = Walker({});
    walker.SpeedMove.Base = 4;
    StepWorld();
    StepWorld();
    EXPECT_FLOAT_EQ(walker.SpeedMove, 4 * (1 - Tuning().SlowSwamp));
    walker.Owner().Position = {5, 0};
    StepWorld();
    // Leaving the swamp must bring back the full speed within a single step.
    EXPECT_FLOAT_EQ(walker.SpeedMove, 4);
}

TEST_F(PropsTest, NobodyGetsStuckBehindAnythingOrWalksThroughIt) {
    for (auto* name : {"Map/Wall", "Map/Fence", "Map/Oak", "Map/Rock", "Map/Windmill"}) {
        World::ReplaceScene("test");
        Put(name);
        Human& walker = Walker({0, 2});
        Point goal{0, -2};
        Detour detour;
        for (int step = 0; step < 300 && Distance(walker.Position(), goal) > .2f; step++) {
            // The detour only suggests a direction. The step of .04 units is made here, and .35 is
            // the walker's body radius.
            walker.Owner().Position +=
                detour.FindDirection(walker.Position(), Direction(goal - walker.Position()), .35f) * .04f;
            StepWorld();
            // Reaching the goal is not enough, since a walker could also get there through the
            // prop. An assertion stops at the first step inside it.
            ASSERT_FALSE(Physics::IsBlocked(walker.Position(), Obstacles)) << name;
        }
        EXPECT_LE(Distance(walker.Position(), goal), .2f) << name;
    }
}

// Between these two there is room for a walker, but not for a brute: he has to go round one of them.
TEST_F(PropsTest, WhoIsTooWideForAGapFindsAnotherWay) {
    for (float startX : {1.8f, 2.3f, 2.8f}) {
        World::ReplaceScene("test");
        Put("Map/Windmill");
        Put("Map/Wall").Position = {4.5f, 0};
        Human& walker = Walker({startX, 3});
        // The body and the detour have to use the same radius, otherwise the walker would plan a
        // way that does not fit his size.
        float radius = walker.Owner().Get<Body>()->Radius = .9f;
        Point goal{2.3f, -3};
        Detour detour;
        // The straight way is about 6 units or 150 steps, so 600 steps leave plenty for going
        // round.
        for (int step = 0; step < 600 && Distance(walker.Position(), goal) > .2f; step++) {
            Direction way(goal - walker.Position());
            walker.Owner().Position += detour.FindDirection(walker.Position(), way, radius) * .04f;
            StepWorld();
        }
        EXPECT_LE(Distance(walker.Position(), goal), .2f) << startX;
    }
}

TEST_F(PropsTest, NearTheHeroOneSeesWhoStandsBehindAMesa) {
    const Image& mesa = *Put("Map/Mesa").Find("content")->Get<Image>();
    Object& hero = World::GetScene().AddChild("hero");
    // The hero starts far in front of the mesa while the enemy is already behind it. The checks
    // below then change one position at a time.
    hero.Position = {0, -9};
    hero.Add<Circle>().Layer = LayerInt::HitHero;
    Human& enemy = Walker({0, 2});
    // Two steps pass before each reading, so that the moved colliders can affect the tint.
    auto isClear = [&] {
        StepWorld();
        StepWorld();
        return mesa.Tint.A < 1;
    };
    EXPECT_FALSE(isClear()) << "he is far away";
    hero.Position = {0, -2};
    EXPECT_TRUE(isClear());
    enemy.Owner().Position = {0, -4};
    // The hero is still near, so this shows that his presence alone does not make the mesa
    // transparent.
    EXPECT_FALSE(isClear()) << "nobody is behind it";
    enemy.Owner().Position = {0, 2};
    EXPECT_TRUE(isClear());
    hero.Position = {0, -9};
    // With the enemy still behind the mesa, moving the hero away must make it opaque again.
    EXPECT_FALSE(isClear());
}

TEST_F(PropsTest, AllThatCanBeDroppedHasALook) {
    using enum LootType;
    // Each type must lead to an item. The name in the message tells which one is missing, as the
    // loop goes on after a failure.
    for (LootType type : {Hp, Equipment, Star, Pizza, Bomb, Ice, Shoe, Giantization, Shield, Exp1, Exp2, Exp3, Magnet,
                          Pumpkin, ChristmasBox, BombSanta, MedalHeroMode})
        EXPECT_TRUE(Utils::GetItem(LootData(type))) << NameOf(type);
}
