// Benchmarks of the whole game. Benchmarks of single parts are in the folders of these parts. Each benchmark has a
// limit. If it has a unit, its function returns the measured value. Otherwise, the duration of the function is
// measured, in milliseconds, and a second function can prepare the measurement.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "battle/map/GroundPlan.h"
#include "engine/Step.h"
#include "engine/base/Bench.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/view/GroundPainter.h"
#include "engine/world/Scene.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"
#include "ui/progression/gear/UIElvolve.h"

namespace {
using Time::StepsPerSecond;

void RunSteps(int count) {
    for (int i = 0; i < count; i++) StepWorld();
}

// Starts a battle with `enemyCount` enemies and waits until they crowd around the hero.
void StartCrowd(int enemyCount) {
    StartCrowdedTestBattle(enemyCount);
    RunSteps(2 * StepsPerSecond);
}

// Returns the average duration of a step with `enemyCount` enemies, in milliseconds.
double MeasureStep(int enemyCount) {
    StartCrowd(enemyCount);
    constexpr int stepCount = 300;
    return MeasureCpuMilliseconds([] { RunSteps(stepCount); }) / stepCount;
}
const Benchmark crowd("a step with 300 enemies, 100 shots and 300 orbs", .3, "ms", [] { return MeasureStep(300); });
const Benchmark swarm("a step with 1000 enemies, 333 shots and 1000 orbs", 1.3, "ms", [] { return MeasureStep(1000); });
const Benchmark frame("a frame with 300 enemies, 100 shots and 300 orbs", 12, "ms", [] {
    StartCrowd(300);
    return MeasureMedianFrameTime();
});

// Moves the camera at the speed of a fast hero. The game paints the ground shortly before it becomes visible.
const Benchmark newGround("99 of 100 frames while the hero walks over new ground", 16, "ms", [] {
    StartCrowd(10);
    MeasureMedianFrameTime();  // warms up: paints the ground that is visible at the start
    constexpr int frameCount = 300;
    constexpr float heroSpeed = 6;  // world units per second
    std::vector<double> frameTimes;
    for (int i = 0; i < frameCount; i++) {
        Camera::GetCurrent()->Owner().Position += Vec{0, heroSpeed * Time::Step};
        frameTimes.push_back(MeasureFrameTime());
    }
    std::ranges::sort(frameTimes);
    return frameTimes[frameCount * 99 / 100];
});

void OpenMenu() {
    Scenes::Load("Menu");
    RunSteps(2);  // the first step creates the scene, the second one starts it
    if (Scenes::GetCurrentSceneName() != "Menu") throw std::runtime_error("the menu does not open");
    Screens::GetVisibleUiBoxes();  // calculates the layout, which the first frame would do
}
const Benchmark openMenu("opening the menu", 300, OpenMenu, StartTestBattle);

// Opens the menu for a player who has collected two years of chests and never fused any equipment.
void OpenMenuWithFullBag() {
    constexpr int pieceCount = 10'000;
    StartTestBattle();
    for (int i = 0; i < pieceCount; i++)
        Save::Equipment.CreateEquipment(Base::Equipment[i % Base::Equipment.size()].Id, RarityEquipment::Common, 0,
                                        false);
    OpenMenu();
}
const Benchmark openSmith("opening the smith and fusing 10,000 pieces", 100, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds([] {
        GetPanel<UIElvolve>().Show();
        RunSteps(1);
        GetPanel<UIElvolve>().OnClickAutoFuse();
        RunSteps(1);
    });
});

const Benchmark updateMenu("updating the menu after a change of records, with 10,000 pieces", 16, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds([] { On::RecordsChanged.Post(); });
});

// Runs the script in another process of the game.
void RunGame(const std::string& program, const char* script) {
    const std::string folder = CreateTemporaryFolder();
    const std::string scriptFile = folder + "/start.play";
    WriteFile(scriptFile, script);
    const std::string command = program + " --script " + scriptFile;
    const int exitStatus = std::system(command.c_str());
    std::filesystem::remove_all(folder);
    if (exitStatus != 0) throw std::runtime_error("the game does not start");
}
const Benchmark startGame("starting the game until its first scene", 1000,
                          [] { RunGame(std::filesystem::read_symlink("/proc/self/exe"), "start"); });
// Includes the time in which ./play checks for outdated files, but not the minimum duration of the loading panel.
const Benchmark firstFrame("from ./play to the first playable frame", 1500, [] {
    RunGame(
        "./play",
        "start   until panel btnTap2Play 9   tap btnTap2Play   until event RunGame 9   run .3   shot bench/first.png");
});

double GetMemoryInMegabytes() {
    long totalPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> totalPages >> residentPages;
    constexpr double bytesPerMegabyte = 1e6;
    return double(residentPages) * double(sysconf(_SC_PAGESIZE)) / bytesPerMegabyte;
}
double MeasureCrowdMemory() {
    StartCrowdedTestBattle(300);
    RunSteps(10 * StepsPerSecond);
    return GetMemoryInMegabytes();
}
const Benchmark memory("memory with 300 enemies, 100 shots and 300 orbs", 250, "MB", MeasureCrowdMemory);
const Benchmark memoryGrowth("growth of this memory in ten minutes", 2, "MB", [] {
    const double initialMemory = MeasureCrowdMemory();
    RunSteps(600 * StepsPerSecond);
    return GetMemoryInMegabytes() - initialMemory;
});

// Returns the time for painting a new tile of this ground, in milliseconds.
double MeasureGroundPainting(const GroundTheme& theme) {
    constexpr int tileCount = 30;
    constexpr float tileSize = 1.6f;  // world units, on a phone
    auto paintTiles = [&] {
        for (int i = 0; i < tileCount; i++) {
            const Rect tile{i * tileSize, -i * tileSize, tileSize, tileSize};
            const Vec toScreen{-tile.X * PixelsPerUnit, tile.MaxY() * PixelsPerUnit};
            Renderer::TransformScope transform(Transform::Create(Point() + toScreen));
            PaintGround(theme, tile);
        }
    };
    Renderer::BeginFrame();
    paintTiles();  // renders all pictures
    const double duration = MeasureCpuMilliseconds(paintTiles);
    Renderer::EndFrame();
    return duration / tileCount;
}
// Runs after the measurements of the memory, because it loads the pictures of all places.
const Benchmark groundTile("painting a tile of the most detailed ground", 1, "ms", [] {
    StartTestBattle();
    SetGroundObjectFinder(FindPropsOnGround);
    double longestDuration = 0;
    std::vector<FileError> errors;
    for (const MarkupLine& place : LoadMarkup("assets/places.txt", errors))
        longestDuration = std::max(longestDuration, MeasureGroundPainting(*GroundTheme::Find(place.Name)));
    return longestDuration;
});
}  // namespace
