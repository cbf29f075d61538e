// The benchmark of a battle on a phone's screen. A test script plays the battle in a new process of the game.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/App.h"
#include "engine/base/Bench.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/script/Script.h"

namespace {
void PrintSlowFrame(ScriptWords& words) {
    constexpr int stepsPerFrame = 4;  // skips most frames, because drawing them is slow without a graphics card
    const size_t frameCount = 1 + size_t(words.ReadNextNumber() * Time::StepsPerSecond / stepsPerFrame);
    Renderer::SetOffscreenSize(1080, 1920);
    App::DrawFrame();  // renders the pictures that are visible at the start
    std::vector<double> durations(frameCount);
    for (double& duration : durations) {
        Script::SimulateGame(stepsPerFrame * Time::Step);
        duration = MeasureCpuMilliseconds([] { App::DrawFrame(); });
    }
    std::ranges::sort(durations);
    std::printf("%.1f\n", durations[frameCount * 98 / 100]);
}
const ScriptCommand measureFrames("measure frames SECONDS",
                                  "prints within how many milliseconds 98 of 100 frames are drawn", PrintSlowFrame);

// Plays a script that prints a number, and returns this number.
double PlayAndReadNumber(const std::string& script) {
    const std::string folder = CreateTemporaryFolder(), scriptFile = folder + "/battle.play";
    WriteFile(scriptFile, script);
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    FILE* output = popen(("'" + program + "' --script '" + scriptFile + "'").c_str(), "r");
    double number = 0;
    const bool hasNumber = output && std::fscanf(output, "%lf", &number) == 1;
    if (output) pclose(output);
    std::filesystem::remove_all(folder);
    if (!hasNumber) throw std::runtime_error("the battle cannot be played");
    return number;
}

const Benchmark phoneBattle("98 of 100 frames in a minute of a battle on a phone", 20, "ms", [] {
    return PlayAndReadNumber(
        "seed 5   use usual 12   use to-menu   tap btnStart   use first-card   autopilot on\n"
        "run 1   measure frames 60");
});
}  // namespace
