/*
 * Checks which part of the world a camera shows on a portrait screen of 1080 by 1920 pixels, and
 * in the last test in other windows. Each test makes a new scene and compares areas either right
 * after Follow, which has to take effect without a step, or after enough steps to complete a
 * movement. The scene and the screen size are global, so a test that changes the size has to set
 * it back.
 */
#include "engine/view/Camera.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/pictures/Renderer.h"
#include "engine/world/World.h"

namespace {
Camera& NewCamera() {
    World::ReplaceScene("camera");
    return World::GetScene().AddChild("camera").AddComponent<Camera>();
}

void RunSeconds(float seconds) {
    // A step is a 60th of a second, so .2f gives 12 steps.
    for (int i = 0; i < seconds * 60; i++) StepWorld();
}
}  // namespace

TEST(Camera, CentersItsTargetInTheUncoveredArea) {
    Camera& camera = NewCamera();
    camera.CoveredMargins = {.Top = 270, .Bottom = 600};
    Object& hero = World::GetScene().AddChild("hero");
    hero.Position = {4, 0};
    camera.Follow(hero);
    // The margins leave 1050 pixels uncovered, whose middle is 270 + 525 = 795 from the top.
    Point middle{540, 270 + (1920 - 270 - 600) / 2.f};
    EXPECT_LT(Distance(camera.GetWorldToScreenTransform().Apply(hero.Position), middle), 1) << "starts at its target";
    EXPECT_NEAR(camera.GetVisibleArea().W, 10.8, .001);
    EXPECT_NEAR(camera.GetUnobstructedArea().H, (1920 - 270 - 600) / 100.f, .001);
    EXPECT_LT(Distance(camera.GetUnobstructedArea().Center(), hero.Position), .01);

    hero.Position = {4, 30};
    RunSeconds(2);
    EXPECT_LT(Distance(camera.GetWorldToScreenTransform().Apply(hero.Position), middle), 1) << "follows its target";

    Object& boss = World::GetScene().AddChild("boss");
    boss.Position = {-3, 9};
    {
        // The hold must have a name to last until the end of this block. After that, the camera
        // returns to the hero.
        ScopedHold look = camera.FollowTemporarily(boss);
        RunSeconds(2);
        EXPECT_LT(Distance(camera.GetUnobstructedArea().Center(), boss.Position), .01);
    }
    RunSeconds(2);
    EXPECT_LT(Distance(camera.GetUnobstructedArea().Center(), hero.Position), .01);

    camera.FlyToAndBack(boss.WorldPosition(), {.FlyThere = .1f, .Stay = .2f, .FlyBack = .1f});
    // The stay lasts from .1 to .3 s, so the camera is at the boss now. The flight is over at .4
    // s, well before the next check at .7 s.
    RunSeconds(.2f);
    EXPECT_LT(Distance(camera.GetUnobstructedArea().Center(), boss.Position), .01);
    RunSeconds(.5f);
    EXPECT_LT(Distance(camera.GetUnobstructedArea().Center(), hero.Position), .01);
}

TEST(Camera, FitsSmallFieldsIntoTheUncoveredArea) {
    Camera& camera = NewCamera();
    camera.CoveredMargins = {.Top = 300, .Bottom = 300};
    camera.FieldBounds = {-4, -10, 8, 30};  // narrower than the screen but higher
    Object& hero = World::GetScene().AddChild("hero");
    hero.Position = {3.5f, 18};
    camera.Follow(hero);
    EXPECT_NEAR(camera.GetUnobstructedArea().Center().X, 0, .01);
    // The uncovered area is 13.2 high, so a view centered on the hero would reach 18 + 6.6 = 24.6.
    // It stops at 23, which is 3 beyond the end of the field at 20.
    EXPECT_NEAR(camera.GetUnobstructedArea().MaxY(), 23, .01) << "shows little beyond the edge";
    hero.Position.Y = 5;
    camera.Follow(hero);
    EXPECT_NEAR(camera.GetUnobstructedArea().Center().Y, 5, .01);

    camera.FieldBounds = {-5.3f, -10, 10.6f, 30};  // as wide as the screen
    hero.Position.X = 5;
    camera.Follow(hero);
    // A view centered on the field would end at 5.4, only .4 from the hero.
    EXPECT_GT(camera.GetVisibleArea().MaxX() - hero.Position.X, 1)
        << "the hero is at the edge of the field, not of the screen";
}

// Otherwise, enemies that spawn outside of a phone's screen would appear in the middle of a monitor.
TEST(Camera, ShowsTheSameAreaOnPhonesAndMonitorsIfItZoomsInWideWindows) {
    Camera& camera = NewCamera();
    camera.Size = 16;
    camera.ZoomsInWideWindow = true;
    Vec phone = camera.GetVisibleArea().Size();
    EXPECT_NEAR(phone.Y, 32, .001);
    Renderer::SetOffscreenSize(1440, 1920);
    EXPECT_NEAR(camera.GetVisibleArea().Size().Y, phone.Y, .001) << "a tablet shows the same height";
    Renderer::SetOffscreenSize(1920, 1080);
    Vec monitor = camera.GetVisibleArea().Size();
    float zoom = camera.GetWorldToScreenTransform().GetAverageScale();
    Renderer::SetOffscreenSize(1920, 1010);
    EXPECT_EQ(camera.GetViewport().X, 0) << "fills a maximised window in spite of its title bar";
    Renderer::SetOffscreenSize(2560, 1080);
    EXPECT_GT(camera.GetViewport().X, 0) << "a much wider window has dark borders";
    EXPECT_NEAR(camera.GetVisibleArea().W, monitor.X, .01);
    // Back to portrait format, both for the scale in the last check and for the tests that run
    // afterwards.
    Renderer::SetOffscreenSize(1080, 1920);
    EXPECT_NEAR(monitor.X, phone.Y, .01) << "the same area in landscape format";
    EXPECT_NEAR(monitor.Y, phone.X, .01);
    EXPECT_GT(zoom, camera.GetWorldToScreenTransform().GetAverageScale());
}
