/*
 * Draws small scenes with DrawWorld and checks the result in one of three ways: by the order in
 * which Figurines report themselves, by the number of vertices, or by the pixels of a picture. A
 * frame has to be enclosed by BeginFrame and EndFrame, while StepWorld lets time pass between
 * frames. The tests share the world and the renderer, so each one that draws the world starts with
 * a new scene. Checks at several times count their steps from the previous check, not from the
 * start.
 */
#include "engine/view/DrawWorld.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Files.h"
#include "engine/pictures/Photo.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Visual.h"
#include "engine/view/Clearing.h"
#include "engine/view/Lightning.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"
#include "tests/support/Photograph.h"

namespace {
// Each Figurine appends its name, so this has to be cleared before a frame whose order is checked.
std::string drawn;

// Records the order in which objects are drawn.
class Figurine : public Visual {
public:
    void Draw(const Rect&, bool) override { drawn += Owner().Name + " "; }
};
COMPONENT(Figurine);
}  // namespace

TEST(DrawWorldTest, DrawsNearObjectsOverDistantOnes) {
    World::ReplaceScene("figurines");
    // The objects are added in an order that differs from the expected one, so drawing them in
    // order of creation would fail. A higher Y is farther away and is drawn first.
    for (auto [name, y] : {std::pair("near", -1.f), {"far", 2.f}, {"middle", 0.f}}) {
        Object& figurine = World::GetScene().AddChild(name);
        figurine.Position.Y = y;
        figurine.AddComponent<Figurine>();
    }
    drawn.clear();
    Renderer::BeginFrame();
    DrawWorld();
    Renderer::EndFrame();
    EXPECT_EQ(drawn, "far middle near ");
}

// A figure is in front of a plant if its feet are below the plant, even if its body or a jump is above.
TEST(DrawWorldTest, SortsFiguresByTheirFeet) {
    World::ReplaceScene("figures");
    Object& plant = World::GetScene().AddChild("plant");
    plant.AddComponent<Figurine>();
    Object& fighter = World::GetScene().AddChild("fighter");
    fighter.AddComponent<SortingGroup>();
    Object& body = fighter.AddChild("body");
    Puppet& puppet = body.AddComponent<Puppet>();
    puppet.puppet = Figure::Find("Hero/0");
    body.AddComponent<Figurine>();
    // The position of a fighter is its center, so its feet are half of this height below,
    // multiplied by its scale. With .4 of the height they are at -.1, in front of the plant at 0;
    // with .6 they are at +.1, behind it. With .9 and a scale of 2 they are at -.1 again, but
    // would be at +.4 if the scale were ignored.
    const float height = puppet.GetPreferredSize(0).Y / PixelsPerUnit;
    struct {
        float Center, Jump, Scale;
        const char* Drawn;
    } cases[] = {{height * .4f, 0, 1, "plant body "},
                 {height * .6f, 0, 1, "body plant "},
                 {height * .4f, 9, 1, "plant body "},
                 {height * .9f, 0, 2, "plant body "}};
    for (auto& testCase : cases) {
        fighter.Position.Y = testCase.Center;
        fighter.Scale = {testCase.Scale, testCase.Scale};
        // A jump moves only the body within the fighter, so it must not change the order.
        body.Position.Y = testCase.Jump;
        drawn.clear();
        Renderer::BeginFrame();
        DrawWorld();
        Renderer::EndFrame();
        EXPECT_EQ(drawn, testCase.Drawn) << testCase.Center << " " << testCase.Jump << " " << testCase.Scale;
    }
}

// Returns the number of vertices in a frame of the current scene. The tests compare it with the
// number for an empty scene to find out whether anything is visible.
static int CountVerticesOfWorld() {
    Renderer::BeginFrame();
    DrawWorld();
    Renderer::EndFrame();
    return Renderer::GetVertexCount();
}

// A shot can hit in its first step, before its muzzle flash was drawn.
TEST(DrawWorldTest, ParticlesCanRemainAfterTheirObject) {
    World::ReplaceScene("shots");
    const int emptyScene = CountVerticesOfWorld();
    for (bool remains : {true, false}) {
        Object& shot = World::GetScene().AddChild("shot");
        auto& flash = shot.AddComponent<Particles>();
        flash.particles = Effect::Find("Hit");
        flash.Remains = remains;
        flash.Play();
        // Destroyed before any step or frame, so the particles get their first chance to appear
        // after their object has been destroyed.
        shot.Destroy();
        StepWorld();
        EXPECT_EQ(CountVerticesOfWorld() > emptyScene, remains);
        for (int step = 0; step < 30; step++) StepWorld();
        // The next pass uses the same scene, so nothing may be left over from this one.
        EXPECT_EQ(CountVerticesOfWorld(), emptyScene);
    }
}

TEST(DrawWorldTest, TrailsRemainForAMomentAfterTheirObject) {
    World::ReplaceScene("shots");
    const int emptyScene = CountVerticesOfWorld();
    for (float remains : {.5f, 0.f}) {
        Object& shot = World::GetScene().AddChild("shot");
        shot.AddComponent<Trail>().Remains = remains;
        for (int step = 0; step < 10; step++) {
            shot.Position.X += .4f;
            StepWorld();
        }
        shot.Destroy();
        StepWorld();
        EXPECT_EQ(CountVerticesOfWorld() > emptyScene, remains > 0);
        // Together with the step above, these are 31 steps, just more than the .5 s for which the
        // longer trail remains.
        for (int step = 0; step < 30; step++) StepWorld();
        EXPECT_EQ(CountVerticesOfWorld(), emptyScene);
    }
    Object& lastShot = World::GetScene().AddChild("shot");
    lastShot.AddComponent<Trail>();
    // Two steps at different places give the trail a length. The shot still exists when the scene
    // is replaced.
    for (float x : {1.f, 2.f}) {
        lastShot.Position.X = x;
        StepWorld();
    }
    World::ReplaceScene("menu");
    EXPECT_EQ(CountVerticesOfWorld(), emptyScene) << "trails do not reach the next scene";
}

TEST(DrawWorldTest, OnlyShotsThatHitShowAHit) {
    World::ReplaceScene("shots");
    const int emptyScene = CountVerticesOfWorld();
    for (bool hasHit : {true, false}) {
        Object& shot = World::GetScene().AddChild("shot");
        auto& trail = shot.AddComponent<Trail>();
        for (int step = 0; step < 10; step++) {
            shot.Position.X += .4f;
            StepWorld();
        }
        trail.HasHit = hasHit;
        shot.Destroy();
        // A trail without a hit has disappeared after two thirds of Remains, while a hit can still
        // be seen. With .3 s, this would be 12 steps. The hit of the first pass must have gone by
        // the check of the second one, which expects an empty scene.
        const int stepsUntilTrailHasGone = int(trail.Remains * .67f / Time::Step);
        for (int step = 0; step < stepsUntilTrailHasGone; step++) StepWorld();
        EXPECT_EQ(CountVerticesOfWorld() > emptyScene, hasHit);
    }
}

TEST(DrawWorldTest, DrawsRibbonsAfterTheRendererWasClosed) {
    auto shot = [](float width) {
        std::string file = testing::TempDir() + "beam.png";
        Renderer::BeginFrame();
        DrawRibbon(std::vector<Point>{{100, 500}, {900, 500}}, {width, width}, {});
        // The screenshot has to be saved before the frame ends, and is read at once because the
        // next call overwrites the file.
        EXPECT_TRUE(Renderer::SaveScreenshot(file));
        Renderer::EndFrame();
        return ReadFile(file).value_or("");
    };
    // A ribbon without width gives the picture of an empty frame for comparison.
    std::string none = shot(0);
    // EXPECT_NE would print the bytes of both pictures if it failed.
    EXPECT_TRUE(shot(40) != none);
    Renderer::ShutDown();
    // The next frame after ShutDown has to set up again whatever the ribbon needs.
    EXPECT_TRUE(shot(40) != none);
}

TEST(DrawWorldTest, AttacksAreInvisibleInTheCenterOfAClearing) {
    World::ReplaceScene("clearing");
    constexpr float bossPosition = -4.5f;
    World::GetScene().AddChild("hero").AddComponent<Clearing>();
    Object& boss = World::GetScene().AddChild("boss");
    boss.Position.X = bossPosition;
    boss.AddComponent<Clearing>().KeepsTraces = true;
    Object& attack = World::GetScene().AddChild("attack");
    auto& sorting = attack.AddComponent<SortingGroup>();
    auto& beam = attack.AddComponent<Line>();
    beam.To = {.4f, 0};
    const auto drawScene = [] {
        const std::string file = testing::TempDir() + "clearing.png";
        Renderer::BeginFrame();
        DrawWorld();
        EXPECT_TRUE(Renderer::SaveScreenshot(file));
        Renderer::EndFrame();
        return ReadFile(file).value_or("");
    };
    attack.SetActive(false);
    // The clearings are part of this picture too, so a difference can only come from the attack.
    const std::string emptyScene = drawScene();
    attack.SetActive(true);
    // At 0, the hero's clearing hides attacks in the air and on the ground unless they do not
    // fade; 4 is far enough away. The boss keeps traces, so its clearing hides an attack in the
    // air but not one on the ground.
    struct {
        float Position;
        int Order;  // negative = on the ground
        bool FadesInClearing, IsVisible;
    } cases[] = {{0, 1, true, false}, {0, -2, true, false},           {4, 1, true, true},
                 {0, 1, false, true}, {bossPosition, 1, true, false}, {bossPosition, -2, true, true}};
    for (auto& testCase : cases) {
        attack.Position.X = testCase.Position;
        sorting.Order = testCase.Order;
        beam.FadesInClearing = testCase.FadesInClearing;
        EXPECT_EQ(drawScene() != emptyScene, testCase.IsVisible)
            << testCase.Position << " " << testCase.Order << " " << testCase.FadesInClearing;
    }
}

// Returns an emitter of particles that neither move nor change their size.
static Emitter MakeStillEmitter(float life, float size) {
    Emitter emitter;
    emitter.Burst = 1;
    emitter.Life = {life};
    emitter.Speed = {0};
    emitter.Size = {size, size};
    emitter.Vary = {1};
    return emitter;
}

// Plays an effect in an empty scene, which must be replaced before the effect is deleted.
static void PlayInEmptyScene(const Effect& effect) {
    World::ReplaceScene(effect.Name);
    auto& particles = World::GetScene().AddChild("particles").AddComponent<Particles>();
    particles.particles = &effect;
    particles.Play();
}

TEST(DrawWorldTest, DrawsRoundRings) {
    constexpr float radius = 4;
    World::ReplaceScene("ring");
    Line& ring = World::GetScene().AddChild("ring").AddComponent<Line>();
    ring.Radius = radius;
    ring.Width = {.4f, .4f};
    const Bitmap seen = PhotographWorld();
    for (int degrees = 0; degrees < 360; degrees += 20) {
        // Without a camera in the scene, the origin is in the middle of the screen. The samples
        // are on the exact circle: a ring of only eight straight pieces would be about .3 units
        // inside it halfway between two corners.
        Point at =
            Point() + Renderer::GetScreenSize() / 2 + Direction::FromDegrees(float(degrees)) * radius * PixelsPerUnit;
        EXPECT_GT(seen.At(int(at.X), int(at.Y)).r, .5f) << degrees;
    }
}

TEST(DrawWorldTest, ParticlesOfARingShrinkAtTheEndWithoutFading) {
    constexpr float radius = 3;
    Emitter emitter = MakeStillEmitter(/*life=*/1, /*size=*/2);
    emitter.Pic = Picture::Find("Hit/Star");
    emitter.Burst = 4;
    emitter.Even = true;
    emitter.Around = {radius};
    emitter.Shrink = .5f;
    const Effect ring{.Name = "ring", .Emitters = {emitter}};
    PlayInEmptyScene(ring);
    // The steps add up to 20, 54 and 64, and a life of 1 s is 60 steps. The particles have their
    // full size at first, are small with a tenth of their life left, and have gone at the end.
    struct {
        int Steps, MinWidth, MaxWidth;  // widths in pixels
    } cases[] = {{20, 120, 200}, {34, 5, 60}, {10, 0, 0}};
    for (auto& testCase : cases) {
        for (int step = 0; step < testCase.Steps; step++) StepWorld();
        const Bitmap seen = PhotographWorld();
        for (float degrees : {0.f, 90.f, 180.f, 270.f}) {
            const Point center =
                Point() + Renderer::GetScreenSize() / 2 + Direction::FromDegrees(degrees) * radius * PixelsPerUnit;
            int width = 0;
            // Counts bright pixels in a row through the center of the particle. Faded ones would
            // not exceed .8, so a small but bright particle proves that it shrinks instead of
            // fading.
            for (int x = -100; x <= 100; x++) width += seen.At(int(center.X) + x, int(center.Y)).r > .8f;
            EXPECT_GE(width, testCase.MinWidth) << degrees;
            EXPECT_LE(width, testCase.MaxWidth) << degrees;
        }
    }
    World::ReplaceScene("end");  // the particles refer to the effect
}

TEST(DrawWorldTest, ASlashAlwaysHasAWhiteEdgeAndColoredStreaksThatBecomeShorter) {
    Emitter emitter = MakeStillEmitter(/*life=*/.7f, /*size=*/6);
    emitter.Arc = 140;
    emitter.Thick = {1.3f};
    emitter.Color = {{0, .4f, 1}, {0, .4f, 1}};
    emitter.Streaks = {0, 0, 1};
    emitter.Shrink = .4f;
    const Effect effect{.Name = "slash", .Emitters = {emitter}};
    PlayInEmptyScene(effect);
    const auto countColoredPixelsAfter = [](int steps) {
        for (int step = 0; step < steps; step++) StepWorld();
        int whitePixels = 0, coloredPixels = 0;
        for (const Pixel& pixel : PhotographWorld().Pixels)
            if (pixel.b > .8f) (pixel.r > .8f ? whitePixels : coloredPixels)++;
        // The 1 lets the check pass when the slash has gone and both counts are 0.
        EXPECT_LT(whitePixels, coloredPixels + 1);
        // The white edge must be there exactly as long as the streaks are.
        EXPECT_EQ(whitePixels > 300, coloredPixels > 0);
        return coloredPixels;
    };
    // The variables are initialized from left to right, so these are the counts after 1 and 9
    // steps. The following ones are after 18, 37 and 45 steps, and a life of .7 s ends after 42.
    // The streaks shrink in the last .4 of it, from about step 25.
    const int first = countColoredPixelsAfter(1), full = countColoredPixelsAfter(8);
    EXPECT_GT(first, 5000);
    EXPECT_GT(full, 1.5f * float(first));
    EXPECT_GT(countColoredPixelsAfter(9), .9f * float(full));
    EXPECT_LT(countColoredPixelsAfter(19), .7f * float(full));
    EXPECT_EQ(countColoredPixelsAfter(8), 0);
    World::ReplaceScene("end");  // the particles refer to the effect
}

TEST(DrawWorldTest, LightningIsAnUnbrokenBoltUntilItDisappears) {
    World::ReplaceScene("lightning");
    auto& bolt = World::GetScene().AddChild("bolt").AddComponent<Lightning>();
    bolt.Life = 1;
    const int groundY = int(Renderer::GetScreenSize().Y / 2);
    const int height = int(bolt.From.Y * PixelsPerUnit);
    const auto findNarrowestWidthAfter = [&](int steps) {
        for (int step = 0; step < steps; step++) StepWorld();
        const Bitmap seen = PhotographWorld();
        int narrowestWidth = seen.W;
        // Y grows downwards in the picture, so the rows run from four fifths of the height down to
        // just above the ground. A single gap in the bolt makes the narrowest width 0.
        for (int y = groundY - height * 4 / 5; y < groundY - 10; y++) {  // without the point of the bolt
            int width = 0;
            for (int x = 0; x < seen.W; x++) width += seen.At(x, y).r > .8f;
            narrowestWidth = std::min(narrowestWidth, width);
        }
        return narrowestWidth;
    };
    // The checks are after 2, 56 and 64 steps, and the life of 1 s ends after 60.
    EXPECT_GE(findNarrowestWidthAfter(2), 20);
    EXPECT_GE(findNarrowestWidthAfter(54), 10);
    EXPECT_EQ(findNarrowestWidthAfter(8), 0);
}

// The stages of an explosion are different pictures, which follow each other at the same place.
TEST(DrawWorldTest, SingleParticlesOfAnEffectHaveTheSameRotation) {
    constexpr float life = .2f;
    constexpr int stepsPerStage = 12;
    Emitter first = MakeStillEmitter(life, /*size=*/6);
    first.Pic = Picture::Find("Muzzle/Gold");
    first.Spin = {.01f};  // a random rotation at the start
    Emitter second = first;
    // The second stage starts when the first one ends, after 12 steps.
    second.Delay = life;
    const Effect effect{.Name = "stages", .Emitters = {first, second}};
    PlayInEmptyScene(effect);
    const auto photographAfter = [](int steps) {
        for (int step = 0; step < steps; step++) StepWorld();
        return PhotographWorld();
    };
    // The pictures are taken after 6 and 18 steps, each in the middle of a stage. Both stages show
    // the same picture at the same age, so only a different rotation would change many pixels.
    const Bitmap firstStage = photographAfter(stepsPerStage / 2), secondStage = photographAfter(stepsPerStage);
    int visiblePixels = 0, changedPixels = 0;
    for (size_t i = 0; i < firstStage.Pixels.size(); i++) {
        visiblePixels += firstStage.Pixels[i].b > .5f;
        changedPixels += std::abs(firstStage.Pixels[i].b - secondStage.Pixels[i].b) > .2f;
    }
    // Makes sure that there is something to compare, as two empty pictures would be equal too.
    EXPECT_GT(visiblePixels, 10000);
    EXPECT_LT(changedPixels, 500);
    World::ReplaceScene("end");  // the particles refer to the effect
}
