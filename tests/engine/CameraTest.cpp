#include "engine/view/Camera.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/pictures/Draw.h"
#include "engine/world/World.h"

TEST(Camera, FollowsTheMiddleOfItsTargetsInsideItsBounds) {
    World::ReplaceScene("camera");
    auto& camera = World::Scene().AddChild("camera").Add<Camera>();
    camera.Size = 9.6f;
    Object& hero = World::Scene().AddChild("hero");
    Object& boss = World::Scene().AddChild("boss");
    hero.Position = {4, 0};
    boss.Position = {4, 9};
    camera.Follow(hero);
    StepWorld();
    EXPECT_EQ(camera.Owner().Position, hero.Position) << "it begins at its target";

    camera.Follow(boss, {1, 2});
    for (int i = 0; i < 120; i++) StepWorld();
    EXPECT_NEAR(camera.Owner().Position.Y, 6, .01);
    EXPECT_NEAR(camera.Seen().W, 10.8, .001);
    EXPECT_NEAR(camera.OnScreen().Out(Point{4, 6}).Y, 960, 1);
    EXPECT_NEAR(camera.OnScreen().In({0, 0}).X, 4 - 5.4, .001) << "the upper left corner";
    EXPECT_NEAR(camera.OnScreen().In({0, 0}).Y, 6 + 9.6, .05);

    camera.Targets.pop_back();
    camera.Bounds = {-7, -20, 14, 40};
    for (int i = 0; i < 120; i++) StepWorld();
    EXPECT_NEAR(camera.Owner().Position.X, 1.6, .001) << "as far as the bounds let it";
    EXPECT_NEAR(camera.Owner().Position.Y, 0, .01);

    boss.Position = {-3, 5};
    camera.Visit(boss, .1f, .1f, .2f);
    for (int i = 0; i < 12; i++) StepWorld();
    EXPECT_EQ(camera.Owner().Position, boss.Position) << "where the bounds would not let it";
    for (int i = 0; i < 30; i++) StepWorld();
    EXPECT_NEAR(camera.Owner().Position.X, 1.6, .001);
}

// Who comes from beyond the border of a phone must not appear in the middle of a monitor.
TEST(Camera, AFairOneShowsAsMuchOfTheWorldInAWideWindow) {
    World::ReplaceScene("camera");
    auto& camera = World::Scene().AddChild("camera").Add<Camera>();
    camera.Size = 16;
    camera.Fair = true;
    Vec phone = camera.Seen().Size();
    EXPECT_NEAR(phone.Y, 32, .001);
    Draw::SetPixels(1440, 1920);
    EXPECT_NEAR(camera.Seen().Size().Y, phone.Y, .001) << "a tablet shows no less above and below";
    Draw::SetPixels(1920, 1080);
    Vec monitor = camera.Seen().Size();
    float zoom = camera.OnScreen().Zoom();
    Draw::SetPixels(1080, 1920);
    EXPECT_NEAR(monitor.X, phone.Y, .01) << "the same, lying on its side";
    EXPECT_NEAR(monitor.Y, phone.X, .01);
    EXPECT_GT(zoom, camera.OnScreen().Zoom());
}
