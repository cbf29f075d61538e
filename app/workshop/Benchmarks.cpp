// Benchmarks of the whole game. Each folder has its own benchmarks for its parts.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "engine/Step.h"
#include "engine/base/Bench.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/world/Scene.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"
#include "save/DatasaveManager.h"
#include "ui/progression/gear/UIElvolve.h"

namespace {
using Time::StepsPerSecond;

void Steps(int count) {
    while (count-- > 0) StepWorld();
}

// Starts a battle with `enemies` enemies and waits until they crowd around the hero.
void BeginPressing(int enemies) {
    StartCrowdedTestBattle(enemies);
    Steps(2 * StepsPerSecond);
}

// Returns the average duration of a step with `enemies` enemies, in milliseconds.
double StepWith(int enemies) {
    BeginPressing(enemies);
    return MeasureCpuMilliseconds([] { Steps(300); }) / 300;
}
const Benchmark crowd("a step with 300 enemies, 100 shots and 300 orbs", .3, "ms", [] { return StepWith(300); });
const Benchmark swarm("a step with 1000, 333 and 1000", 1.3, "ms", [] { return StepWith(1000); });
const Benchmark picture("a picture with 300, 100 and 300", 12, "ms", [] {
    BeginPressing(300);
    return MeasureMedianFrameTime();
});

void OpenMenu() {
    Scenes::Load("Menu");
    Steps(2);  // the first step creates the scene, the second one starts it
    if (Scenes::GetCurrent() != "Menu") throw std::runtime_error("the menu does not open");
    Screens::GetVisibleBoxes();
}
const Benchmark menu("opening the menu with all its screens", 300, OpenMenu, StartTestBattle);

// Opens the menu for a player who has collected chests for two years and never fused anything.
void OpenMenuWithFullBag() {
    constexpr int pieces = 10'000;
    StartTestBattle();
    for (int i = 0; i < pieces; i++)
        Save::Equipment.Create(Base::Equipment[i % Base::Equipment.size()].Id, RarityEquipment::Common, 0, false);
    OpenMenu();
}
const Benchmark smith("the smith opens, and fuses all of 10,000 pieces", 100, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds([] {
        GetPanel<UIElvolve>().Show();
        Steps(1);
        GetPanel<UIElvolve>().OnClickAutoFuse();
        Steps(1);
    });
});

const Benchmark looking("the menu looks at records that have changed, with 10,000 pieces", 16, "ms", [] {
    OpenMenuWithFullBag();
    return MeasureCpuMilliseconds([] { On::RecordsChanged.Post(); });
});

void Play(const std::string& game, const char* script) {
    std::string folder = CreateTemporaryFolder(), file = folder + "/start.play";
    WriteFile(file, script);
    int result = std::system((game + " --script " + file).c_str());
    std::filesystem::remove_all(folder);
    if (result != 0) throw std::runtime_error("the game does not start");
}
const Benchmark start("the game's start, to its first scene", 1000,
                      [] { Play(std::filesystem::read_symlink("/proc/self/exe"), "start"); });
// Includes the check for outdated files in ./play, but not the minimum duration of the loading panel.
const Benchmark firstPicture("from ./play to the first playable picture", 1500, [] {
    Play("./play",
         "start   until panel btnTap2Play 9   tap btnTap2Play   until event RunGame 9   run .3   shot bench/first.png");
});

double Megabytes() {
    long pages = 0;
    std::ifstream("/proc/self/statm") >> pages >> pages;
    return double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
double MemoryOfCrowd() {
    StartCrowdedTestBattle(300);
    Steps(10 * StepsPerSecond);
    return Megabytes();
}
const Benchmark memory("memory with 300 enemies, 100 shots and 300 orbs", 250, "MB", MemoryOfCrowd);
const Benchmark growth("more memory after ten minutes with them", 2, "MB", [] {
    double before = MemoryOfCrowd();
    Steps(600 * StepsPerSecond);
    return Megabytes() - before;
});
}  // namespace
