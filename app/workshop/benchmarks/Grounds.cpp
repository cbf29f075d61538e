// Benchmarks of the ground, which the game paints in small tiles shortly before they become visible.
#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "battle/map/GroundPlan.h"
#include "engine/base/Bench.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/GroundPainter.h"
#include "engine/world/World.h"

namespace {
// Moves the camera at the speed of a fast hero.
const Benchmark newGround("99 of 100 frames while the hero walks over new ground", 16, "ms", [] {
    constexpr int frameCount = 300, enemyCount = 10;
    constexpr float heroSpeed = 6;  // world units per second
    StartCrowdedTestBattle(enemyCount);
    SimulateSteps(2 * Time::StepsPerSecond);
    MeasureMedianFrameTime();  // paints the ground that is visible at the start
    std::vector<double> frameTimes;
    for (int i = 0; i < frameCount; i++) {
        Camera::GetCurrent()->Owner().Position += Vec{0, heroSpeed * Time::Step};
        frameTimes.push_back(MeasureFrameTime());
    }
    std::ranges::sort(frameTimes);
    return frameTimes[frameCount * 99 / 100];
});

void PaintTile(const GroundTheme& theme, const Rect& tile) {
    const Vec toScreen{-tile.X * PixelsPerUnit, tile.MaxY() * PixelsPerUnit};
    Renderer::TransformScope transform(Transform::Create(Point() + toScreen));
    PaintGround(theme, tile);
}

// Returns the average time for painting a new tile, in milliseconds.
double MeasureTile(const GroundTheme& theme) {
    constexpr int tileCount = 30;
    constexpr float tileSize = 1.6f;  // world units, on a phone
    auto paintTiles = [&] {
        for (int i = 0; i < tileCount; i++) PaintTile(theme, {i * tileSize, -i * tileSize, tileSize, tileSize});
    };
    Renderer::BeginFrame();
    paintTiles();  // renders the pictures on the ground, so that only the painting is measured
    const double duration = MeasureCpuMilliseconds(paintTiles);
    Renderer::EndFrame();
    return duration / tileCount;
}

const Benchmark tile("painting a tile of the most detailed ground", 1, "ms", [] {
    StartTestBattle();
    SetGroundObjectFinder(FindPropsOnGround);
    double longestDuration = 0;
    std::vector<FileError> errors;
    for (const MarkupLine& place : LoadMarkup("assets/places.txt", errors))
        longestDuration = std::max(longestDuration, MeasureTile(*GroundTheme::Find(place.Name)));
    return longestDuration;
});
}  // namespace
