/*
 * Exercises map objects such as fences, barrels, boxes, swamps and windmills by spawning their
 * templates into a small scene and stepping the world. The fixture loads the templates and
 * replaces the scene before each test. A test then spawns objects through the pool, acts on them
 * through components such as IHit and IBreak, and reads the outcome from physics queries, activity
 * flags, positions or image tints. Much of this takes effect during StepWorld, so the number of
 * steps before a check is part of what is tested. The two walking tests replace the scene again
 * for each case, so that no earlier obstacle stands in the way.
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
class MapObjectTest : public testing::Test {
protected:
    MapObjectTest() {
        LoadBattleTemplates();
        World::ReplaceScene("test");
    }
    static Object& Spawn(const std::string& name) { return Pool::Spawn(*Template::Find(name), World::GetScene()); }
    // Creates a fighter with a body, which can be slowed.
    static Human& CreateFighter(Point position) {
        // The lambda runs on the first call in the process, so the template is loaded once
        // although every test builds a new fixture. Later calls only spawn from it.
        static const std::vector<FileError> errors = [] {
            std::vector<FileError> loadErrors;
            auto text = "Test/Wader  Human  Body radius=.35 layer=Enemy\n  clHit  Circle .4 layer=HitEnemy tag=Enemy\n";
            Template::Load(ParseMarkup(text, "test.txt", loadErrors), false, loadErrors);
            return loadErrors;
        }();
        Object& fighter = Spawn("Test/Wader");
        fighter.Position = position;
        return *fighter.GetComponent<Human>();
    }
};
}  // namespace

TEST_F(MapObjectTest, FencesBreakAfterSeveralHitsOrOneCharge) {
    // The fence keeps its default position at the origin, which is the point that the physics
    // queries below look at.
    Object& fence = Spawn("Map/Fence");
    for (int hit = 0; hit < Tuning().LifeFence; hit++) {
        StepWorld();
        // Checking before each hit shows that the fence survives all hits but the last. With a
        // LifeFence of 3, it must still block after two hits and be gone after the third.
        EXPECT_TRUE(Physics::HasColliderAt({}, Obstacles));
        fence.GetComponent<IHit>()->Hit({});
    }
    // No step lies between the last hit and this query, so a broken fence has to stop blocking at
    // once.
    EXPECT_FALSE(Physics::HasColliderAt({}, Obstacles));
    Spawn("Map/Fence").GetComponent<IBreak>()->OnBreak({});
    EXPECT_FALSE(Physics::HasColliderAt({}, Obstacles));
}

TEST_F(MapObjectTest, ExplodingBarrelsBreakNearbyBoxes) {
    Object &near = Spawn("Prefabs/Box"), &far = Spawn("Prefabs/Box");
    // The barrel explodes at the origin, so one box is 1.5 units away from it and the other is 6
    // units away.
    near.Position = {1.5f, 0};
    far.Position = {6, 0};
    World::GetScene().AddChild("player").AddComponent<Player>().Dmg.Base = 10;
    Spawn("Prefabs/Petro").GetComponent<IBreak>()->OnBreak({});
    constexpr int maxSteps = 5 * 60;  // maximum number of updates until the explosion
    // The loop ends with the step in which the near box breaks, so the usual run is shorter than
    // the limit of 300 steps. If the box never breaks, the limit ends the loop and the next check
    // fails.
    for (int i = 0; i < maxSteps && near.IsSelfActive(); i++) StepWorld();
    EXPECT_FALSE(near.IsSelfActive());
    EXPECT_TRUE(far.IsSelfActive());
}

TEST_F(MapObjectTest, BurningBarrelsDoNotFollowThePlayer) {
    auto& player = World::GetScene().AddChild("player").AddComponent<Player>();
    Object& barrel = Spawn("Prefabs/Petro");
    barrel.GetComponent<IBreak>()->OnBreak({});
    // The player moves away after the barrel was lit, to 5 units beyond DistanceTeleBox.
    player.Owner().Position = {Tuning().DistanceTeleBox + 5, 0};
    for (int i = 0; i < 60; i++) StepWorld();
    // The barrel must still be active here, otherwise the position check would say nothing about a
    // burning barrel.
    EXPECT_TRUE(barrel.IsSelfActive());
    EXPECT_EQ(barrel.Position, Point());
}

TEST_F(MapObjectTest, ReusedFencesShowNoHitAnimation) {
    Object& fence = Spawn("Map/Fence");
    fence.GetComponent<IHit>()->Hit({});
    StepWorld();
    // The picture belongs to the fence object, so this reference can be used again after the fence
    // has been broken and reused.
    Object& picture = *fence.Find("content");
    EXPECT_GT(picture.GetComponent<Image>()->Flash.A, 0);
    fence.GetComponent<IBreak>()->OnBreak({});
    // This has to stop the test on failure. If the pool returned another object, the checks below
    // would look at the picture of the old fence.
    ASSERT_EQ(&Spawn("Map/Fence"), &fence);
    EXPECT_EQ(picture.GetComponent<Image>()->Flash.A, 0);
    EXPECT_EQ(picture.Rotation, 0);
}

TEST_F(MapObjectTest, ProjectilesAndExplosionsBreakBoxes) {
    // The first box stays at the origin, in the path of the bullet that starts at x = -2. The
    // second is 1 unit away from the blast. The third is 5 units away from the bullet's line and
    // about 10 from the blast, so neither may break it.
    Object &shot = Spawn("Prefabs/Box"), &blownUp = Spawn("Prefabs/Box"), &far = Spawn("Prefabs/Box");
    blownUp.Position = {0, 5};
    far.Position = {0, -5};
    Strike strike{.Damage = {.Value = 1}};
    Bullet::Spawn(*Template::Find("Ability/Bullet"), {-2, 0}, strike, 1, 1).Fly(0, 10);
    SpawnBlast(*Template::Find("Ability/Bang"), {1, 5}, strike, 1);
    for (int i = 0; i < 60; i++) StepWorld();
    EXPECT_FALSE(shot.IsSelfActive());
    EXPECT_FALSE(blownUp.IsSelfActive());
    EXPECT_TRUE(far.IsSelfActive());
}

TEST_F(MapObjectTest, SwampsSlowFightersInside) {
    Spawn("Map/Mud");
    Human& fighter = CreateFighter({});
    fighter.SpeedMove.Base = 4;
    StepWorld();
    StepWorld();
    // Reading SpeedMove gives the speed with the slowdown applied, while Base stays 4. A SlowSwamp
    // of .25, for example, would give 4 * .75 = 3.
    EXPECT_FLOAT_EQ(fighter.SpeedMove, 4 * (1 - Tuning().SlowSwamp));
    fighter.Owner().Position = {5, 0};
    StepWorld();
    EXPECT_FLOAT_EQ(fighter.SpeedMove, 4);
}

TEST_F(MapObjectTest, FightersWalkAroundObstacles) {
    for (auto* name : {"Map/Wall", "Map/Fence", "Map/Oak", "Map/Rock", "Map/Windmill"}) {
        World::ReplaceScene("test");
        Spawn(name);
        Human& fighter = CreateFighter({0, 2});
        // The obstacle stands at the origin, exactly between the start and the destination, so a
        // straight walk would run into it.
        Point destination{0, -2};
        Detour detour;
        // The straight way takes about 95 steps of .04 units until the fighter is within .2 of the
        // destination. The limit of 300 leaves room for a detour, but not for getting stuck.
        for (int step = 0; step < 300 && Distance(fighter.Position(), destination) > .2f; step++) {
            // The test moves the fighter itself and takes only the direction from the detour. The
            // .35 matches the body radius in the template.
            fighter.Owner().Position +=
                detour.UpdateDirection(fighter.Position(), Direction(destination - fighter.Position()), .35f) * .04f;
            StepWorld();
            // Checked after every step, because a fighter who cut through the obstacle would still
            // reach the destination.
            ASSERT_FALSE(Physics::HasColliderAt(fighter.Position(), Obstacles)) << name;
        }
        EXPECT_LE(Distance(fighter.Position(), destination), .2f) << name;
    }
}

// The gap between these two obstacles is only wide enough for small enemies. Large enemies have to walk around them.
TEST_F(MapObjectTest, LargeFightersAvoidNarrowGaps) {
    for (float startX : {1.8f, 2.3f, 2.8f}) {
        World::ReplaceScene("test");
        Spawn("Map/Windmill");
        Spawn("Map/Wall").Position = {4.5f, 0};
        Human& fighter = CreateFighter({startX, 3});
        // Sets the radius of the body and keeps the same value for the detour, so that physics and
        // path finding agree on the fighter's size.
        float radius = fighter.Owner().GetComponent<Body>()->Radius = .9f;
        Point destination{2.3f, -3};
        Detour detour;
        // 600 steps of .04 units allow a way of 24 units, about four times the straight distance.
        for (int step = 0; step < 600 && Distance(fighter.Position(), destination) > .2f; step++) {
            Direction direction(destination - fighter.Position());
            fighter.Owner().Position += detour.UpdateDirection(fighter.Position(), direction, radius) * .04f;
            StepWorld();
        }
        EXPECT_LE(Distance(fighter.Position(), destination), .2f) << startX;
    }
}

TEST_F(MapObjectTest, HighObjectsBecomeTransparentOnlyInFrontOfThePlayersHero) {
    const Image& windmill = *Spawn("Map/Windmill").Find("content")->GetComponent<Image>();
    Object& player = World::GetScene().AddChild("player");
    player.AddComponent<Player>();
    constexpr Point behind{0, 1.2f}, inFront{0, -2};
    CreateFighter(behind);
    // Moves the player and lets a whole second pass before reading the alpha value, so that a
    // gradual change has time to show.
    auto isTransparentWithPlayerAt = [&](Point position) {
        player.Position = position;
        for (int step = 0; step < Time::StepsPerSecond; step++) StepWorld();
        return windmill.Tint.A < 1;
    };
    EXPECT_FALSE(isTransparentWithPlayerAt(inFront)) << "only an enemy is behind the windmill";
    EXPECT_TRUE(isTransparentWithPlayerAt(behind));
    // Going back to the front proves that the transparency ends again when the player leaves.
    EXPECT_FALSE(isTransparentWithPlayerAt(inFront));
}

TEST_F(MapObjectTest, GatesBecomeTransparentOnlyInFrontOfHeroes) {
    const Image& gate = *Spawn("Map/LampGate").Find("content")->GetComponent<Image>();
    constexpr Point behind{0, 2}, inFront{0, -4};
    Object& hero = World::GetScene().AddChild("hero");
    // This hero is a bare object with a circle on the HitHero layer and has no Player component,
    // so the gate has to react to the collider alone.
    hero.AddComponent<Circle>().Layer = LayerInt::HitHero;
    CreateFighter(behind);
    auto isTransparentWithHeroAt = [&](Point position) {
        hero.Position = position;
        StepWorld();
        StepWorld();
        return gate.Tint.A < 1;
    };
    EXPECT_FALSE(isTransparentWithHeroAt(inFront)) << "only an enemy is behind the gate";
    EXPECT_TRUE(isTransparentWithHeroAt(behind));
    EXPECT_FALSE(isTransparentWithHeroAt(inFront));
}

TEST_F(MapObjectTest, AllLootThatCanBeDroppedHasATemplate) {
    using enum LootType;
    // The list is written by hand, so a new type of loot is covered only after it has been added
    // here.
    for (LootType type : {Hp, Equipment, Star, Pizza, Bomb, Ice, Shoe, Giantization, Shield, Exp1, Exp2, Exp3, Magnet,
                          Pumpkin, ChristmasBox, BombSanta, MedalHeroMode})
        EXPECT_TRUE(Utils::GetItem(LootData(type))) << GetEnumName(type);
}
