#include "battle/map/Scenery.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"
#include "battle/map/BlurSprites.h"
#include "battle/map/SeeThrough.h"
#include "engine/Step.h"
#include "engine/screen/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/GroundTheme.h"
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

// The heads of fighters behind an obstacle stay visible. Only objects that become transparent are higher.
TEST(Scenery, IsTooLowToHideFighters) {
    // World units above the object's position. Fighters touch obstacles with their waists, but can stand directly
    // behind plants.
    constexpr float maxObstacleHeight = 1.7f, maxPlantHeight = 1;
    LoadBattleTemplates();
    std::vector<FileError> errors;
    for (auto& line : LoadMarkup("assets/places.txt", errors)) {
        CreateScenery(*GroundPlan::Find(line.Name));
        for (auto& prop : World::GetScene().Find("scenery")->Children()) {
            const bool becomesTransparent =
                prop->GetComponent<BlurSprites>() || !prop->FindComponentsInChildren<SeeThrough>().empty();
            if (becomesTransparent) continue;
            const float maxHeight = prop->GetComponent<Collider>() ? maxObstacleHeight : maxPlantHeight;
            for (Image* image : prop->FindComponentsInChildren<Image>()) {
                const auto* sorting = image->Owner().GetComponent<SortingGroup>();
                const bool isOnGround = sorting && sorting->Order < 0;
                if (isOnGround || prop->GetComponent<SortingGroup>()->Order < 0) continue;
                const float halfHeight = image->Pic.Size().Y / PixelsPerUnit * image->Owner().WorldScale().Y / 2;
                const float top = image->Owner().WorldPosition().Y + halfHeight;
                EXPECT_LE(top - prop->WorldPosition().Y, maxHeight) << image->Pic.Name();
            }
        }
    }
}

// Props are reused in other places. The colors of several grounds must not add up.
TEST(Scenery, BlendsWithTheCurrentGround) {
    LoadBattleTemplates();
    std::map<std::string, std::string> blendedNames[2];  // names of pictures on each ground, by the original name
    const char* places[] = {"CrookedPath", "HuntersTrail"};
    for (int i = 0; i < 2; i++) {
        CreateScenery(*GroundPlan::Find(places[i]));
        for (Image* image : World::GetScene().Find("scenery")->FindComponentsInChildren<Image>()) {
            const std::string& name = image->Pic.Name();
            const size_t variant = name.find('@');
            ASSERT_NE(variant, name.npos) << name << " is not blended";
            EXPECT_EQ(variant, name.rfind('@')) << name << " is blended twice";
            blendedNames[i][name.substr(0, variant)] = name;
        }
    }
    ASSERT_TRUE(blendedNames[0].contains("Map/Oak") && blendedNames[1].contains("Map/Oak"));
    EXPECT_NE(blendedNames[0]["Map/Oak"], blendedNames[1]["Map/Oak"]);
}

// Yards, terraces and shadows are painted around the planned positions.
TEST(Scenery, GroundKnowsWhereLargeObjectsStand) {
    LoadBattleTemplates();
    for (const char* place : {"OldWindmill", "GullHarbour"}) {
        const GroundPlan& plan = *GroundPlan::Find(place);
        CreateScenery(plan);
        const std::vector<GroundObject> objects = FindPropsOnGround(*GroundTheme::Find(place), {-20, -20, 40, 40});
        std::vector<Point> positions;
        for (auto& prop : World::GetScene().Find("scenery")->Children())
            positions.push_back(prop->WorldPosition() + GroundPlan::FootOffset);
        EXPECT_GT(std::ranges::count_if(objects, &GroundObject::IsLarge), 3) << place;
        EXPECT_GT(std::ranges::count_if(objects, [](auto& object) { return !object.IsLarge; }), 5) << place;
        for (const GroundObject& object : objects) {
            EXPECT_EQ(std::ranges::count(positions, object.Position), 1) << place;
            if (plan.OnlyVertical) EXPECT_LT(std::fabs(object.Position.X), 9) << "in the water of " << place;
        }
    }
}
