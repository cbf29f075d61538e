// Benchmarks of the start. Each one plays a test script in a new process of the game.
#include <cstdlib>
#include <filesystem>

#include "engine/base/Bench.h"
#include "engine/base/Files.h"

namespace {
void PlayScript(const std::string& program, const std::string& script) {
    const std::string folder = CreateTemporaryFolder();
    const std::string scriptFile = folder + "/start.play";
    WriteFile(scriptFile, script);
    const std::string command = "'" + program + "' --script '" + scriptFile + "'";
    const int exitStatus = std::system(command.c_str());
    std::filesystem::remove_all(folder);
    if (exitStatus != 0) throw std::runtime_error("the game does not start");
}

const Benchmark firstScene("starting the game until its first scene", 1000, [] {
    const std::string thisProgram = std::filesystem::read_symlink("/proc/self/exe");
    PlayScript(thisProgram, "start");
});

// Includes the time in which ./play checks for outdated files, but not the minimum duration of the loading panel.
const Benchmark firstFrame("from ./play to the first playable frame", 1500, [] {
    PlayScript("./play", R"(
        start
        until panel btnTap2Play 9   tap btnTap2Play
        until event RunGame 9       run .3   shot bench/first.png
    )");
});
}  // namespace
