#include "battle/map/Scenery.h"

#include <gtest/gtest.h>

#include "battle/fight/Layers.h"
#include "engine/Step.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"

namespace {
// A place as it is around the hero's first step.
void PutUp(const GroundPlan& plan) {
    LoadBattleTemplates();
    World::ReplaceScene("test");
    World::GetScene().AddChild("camera").Add<Camera>();
    World::GetScene().AddChild("scenery").Add<Scenery>().plan = &plan;
    StepWorld();
}
}  // namespace

TEST(Scenery, APlanStandsAroundTheHeroAndGoesOnAsInAMirror) {
    GroundPlan plan;
    plan.Rows = {"..a", "b..", "..."};
    plan.Things['a'] = plan.Things['b'] = {};
    auto isThere = [&](char letter, int right, int up) { return plan.FindThingsAt(right, up) == &plan.Things[letter]; };
    EXPECT_TRUE(isThere('a', 1, 1));
    EXPECT_TRUE(isThere('b', -1, 0));
    EXPECT_TRUE(isThere('b', 3, 0)) << "beyond the eastern border";
    EXPECT_TRUE(isThere('a', 1, -3)) << "beyond the southern one";
    EXPECT_EQ(plan.FindThingsAt(0, 0), nullptr);
}

// Zones are as hard as their numbers say, whatever their place looks like: nowhere is much more or less in the way.
TEST(Scenery, EveryPlaceLeavesRoomToFight) {
    LoadBattleTemplates();
    std::vector<FileError> faults;
    for (auto& line : LoadMarkup("assets/places.txt", faults)) {
        PutUp(*GroundPlan::Find(line.Name));
        EXPECT_FALSE(Physics::IsBlocked({}, Obstacles)) << line.Name;
        EXPECT_TRUE(Physics::FindColliders(Shape::Circle({}, 1.5f), Obstacles).empty()) << line.Name;
        size_t things = Physics::FindColliders(Shape::Box({}, {48, 48}), Obstacles).size();
        EXPECT_GE(things, 20) << line.Name;
        EXPECT_LE(things, 50) << line.Name;
    }
    faults.insert(faults.end(), GroundPlan::GetErrors().begin(), GroundPlan::GetErrors().end());
    for (auto& fault : faults) ADD_FAILURE() << fault.ToText();
}
