#include "app/workshop/campaign/CampaignTrial.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Format.h"

namespace {
constexpr const char* WithItems = "set RemoteConfig.Configs.ab_difficulty 1\n";
constexpr const char* Script = R"(seed {0}   use usual {1} {2} {3}
start   autopilot {4}   measure run   expect no errors
)";
}  // namespace

std::vector<LevelReport> CampaignTrial::Run() const {
    namespace fs = std::filesystem;
    std::string folder = CreateTemporaryFolder(), file = folder + "/trial.play";
    std::string script = Format(Script, Seed, Zone, ZonesBehind, Hero, WalksStraight ? "straight" : "on");
    // The variant must be set before the hero is created, because it changes the hero's income.
    WriteFile(file, (HasItems ? WithItems : "") + script);
    std::string command = Format("/proc/{0}/exe --script '{1}' {2}", getpid(), file, RendersFrames ? "" : "--blind");

    std::vector<LevelReport> levels;
    FILE* game = popen(command.c_str(), "r");
    char line[200];
    while (game && std::fgets(line, sizeof line, game)) {
        auto level = LevelReport::Parse(line);
        if (level) levels.push_back(*level);
    }
    if (!game || pclose(game) != 0) levels.clear();
    fs::remove_all(folder);
    return levels;
}
