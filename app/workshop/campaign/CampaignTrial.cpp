#include "app/workshop/campaign/CampaignTrial.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Format.h"

namespace {
std::string CreateScript(const CampaignTrial& trial) {
    // The game variant (with or without special items) must be selected before the command `use usual` prepares the
    // hero, because the hero's equipment depends on the rewards of the variant.
    const std::string variant = trial.HasItems ? "set RemoteConfig.Configs.ab_difficulty 1\n" : "";
    const char* autopilotMode = trial.WalksStraight ? "straight" : "on";
    return variant +
           Format("seed {0}   use usual {1} {2} {3}\n", trial.Seed, trial.Zone, trial.ZonesBehindTypicalHero,
                  trial.Hero) +
           Format("start   autopilot {0}   measure run   expect no errors\n", autopilotMode);
}

// Returns a path to this program that works in shell commands. `/proc/self/exe` would be the path of the shell.
std::string GetProgramPath() { return Format("/proc/{0}/exe", getpid()); }

// Runs the command and returns the level reports that it prints. Returns an empty list if the command fails.
std::vector<LevelReport> RunAndReadReports(const std::string& command) {
    FILE* output = popen(command.c_str(), "r");
    if (!output) return {};
    std::vector<LevelReport> reports;
    char line[200];
    while (std::fgets(line, sizeof line, output))
        if (auto report = LevelReport::Parse(line)) reports.push_back(*report);
    const int exitStatus = pclose(output);
    if (exitStatus != 0) return {};
    return reports;
}
}  // namespace

std::vector<LevelReport> CampaignTrial::Run() const {
    const std::string folder = CreateTemporaryFolder();
    const std::string scriptFile = folder + "/trial.play";
    WriteFile(scriptFile, CreateScript(*this));
    std::string command = GetProgramPath() + " --script '" + scriptFile + "'";
    if (!RendersFrames) command += " --blind";
    std::vector<LevelReport> levels = RunAndReadReports(command);
    std::filesystem::remove_all(folder);
    return levels;
}
