/*
 * Walks a bot through a pocket of three walls and compares the lengths of its ways and the places
 * where it stops. The walks build on each other, as each starts where the last one ended.
 */
#include "engine/physics/Agent.h"

#include <gtest/gtest.h>

#include "battle/fight/Layers.h"
#include "engine/Step.h"
#include "engine/world/World.h"

TEST(Agent, WalksAroundWallsToTheNearestReachablePosition) {
    World::ReplaceScene("agent");
    auto wall = [](Point at, Vec size) {
        Object& o = World::GetScene().AddChild("wall");
        o.Position = at;
        auto& block = o.AddComponent<RectCollider>();
        block.Size = size;
        block.Layer = LayerInt::Object;
    };
    wall({2, 0}, {1, 6});  // three walls that are open only to the left
    wall({0, 3}, {5, 1});
    wall({0, -3}, {5, 1});
    Object& bot = World::GetScene().AddChild("bot");
    bot.AddComponent<Body>().Radius = .35f;
    auto& agent = bot.AddComponent<Agent>();
    agent.Avoids = Obstacles;

    auto walk = [&](Point goal) {
        agent.WalkTo(goal);
        float length = 0;
        for (int i = 0; i < 900 && agent.IsWalking(); i++) {
            Point before = bot.Position;
            StepWorld();
            length += Distance(before, bot.Position);
        }
        return length;
    };
    EXPECT_NEAR(walk({-1, 0}), 1, .05) << "walks straight if nothing is in the way";
    float around = walk({5, 0});
    EXPECT_NEAR(Distance(bot.Position, {5, 0}), 0, .05);
    // From {-1, 0}, the way leaves through the opening on the left, rounds the corners near {-2.5,
    // 3.5} and {2.5, 3.5} and comes to about 14. The straight line through the wall would be 6.
    EXPECT_GT(around, 13);
    EXPECT_LT(around, 15) << "takes the shortest way";
    walk({2, 0});
    EXPECT_LT(Distance(bot.Position, {3, 0}), .8) << "stops beside a wall that contains the goal";
    EXPECT_TRUE(agent.CanStandAt(bot.Position));
}
