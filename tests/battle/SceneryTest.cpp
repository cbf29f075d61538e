#include "battle/map/Scenery.h"

#include <gtest/gtest.h>

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"
#include "engine/Step.h"
#include "engine/screen/Image.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"

namespace {
// Creates the scenery around the start position.
void CreateScenery(const GroundPlan& plan) {
    LoadBattleTemplates();
    World::ReplaceScene("test");
    World::GetScene().AddChild("camera").AddComponent<Camera>();
    World::GetScene().AddChild("scenery").AddComponent<Scenery>().plan = &plan;
    StepWorld();
}
}  // namespace

TEST(Scenery, PlansAreMirroredBeyondTheirBorders) {
    GroundPlan plan;
    plan.Rows = {"..a", "b..", "..."};
    plan.TemplatesByLetter['a'] = plan.TemplatesByLetter['b'] = {};
    auto isAt = [&](char letter, int right, int up) {
        return plan.FindTemplatesAt(right, up) == &plan.TemplatesByLetter[letter];
    };
    EXPECT_TRUE(isAt('a', 1, 1));
    EXPECT_TRUE(isAt('b', -1, 0));
    EXPECT_TRUE(isAt('b', 3, 0)) << "beyond the eastern border";
    EXPECT_TRUE(isAt('a', 1, -3)) << "beyond the southern border";
    EXPECT_EQ(plan.FindTemplatesAt(0, 0), nullptr);
}

// All plans have a similar number of obstacles, because the amount of scenery must not change the difficulty of a zone.
TEST(Scenery, AllPlansLeaveRoomToFight) {
    LoadBattleTemplates();
    std::vector<FileError> errors;
    for (auto& line : LoadMarkup("assets/places.txt", errors)) {
        CreateScenery(*GroundPlan::Find(line.Name));
        EXPECT_FALSE(Physics::HasColliderAt({}, Obstacles)) << line.Name;
        EXPECT_TRUE(Physics::FindColliders(Shape::MakeCircle({}, 1.5f), Obstacles).empty()) << line.Name;
        size_t obstacles = Physics::FindColliders(Shape::MakeBox({}, {48, 48}), Obstacles).size();
        EXPECT_GE(obstacles, 20) << line.Name;
        EXPECT_LE(obstacles, 50) << line.Name;
    }
    errors.insert(errors.end(), GroundPlan::GetLoadErrors().begin(), GroundPlan::GetLoadErrors().end());
    for (auto& error : errors) ADD_FAILURE() << error.ToText();
}

// Fences flash when they are hit, and this would end the blending.
TEST(Scenery, BlendsWithTheGroundExceptForFences) {
    LoadBattleTemplates();
    CreateScenery(*GroundPlan::Find("OldWindmill"));
    int fences = 0, otherProps = 0;
    for (auto& prop : World::GetScene().Find("scenery")->Children()) {
        const bool isFence = prop->GetComponent<IBreak>();
        (isFence ? fences : otherProps)++;
        for (Image* image : prop->FindComponentsInChildren<Image>())
            EXPECT_EQ(image->Flash.A > 0, !isFence) << prop->Name;
    }
    EXPECT_GT(fences, 0);
    EXPECT_GT(otherProps, 0);
}
