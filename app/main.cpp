#include <sys/stat.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/Assets.h"
#include "app/GameFolder.h"
#include "app/Options.h"
#include "app/Play.h"
#include "app/ServerCommands.h"
#include "app/check/CheckAssets.h"
#include "app/workshop/ContactSheets.h"
#include "app/workshop/abilities/MeasureAbilities.h"
#include "app/workshop/campaign/Campaign.h"
#include "engine/base/Bench.h"
#include "engine/base/Log.h"
#include "engine/script/Script.h"

namespace {
// Returns the first argument of the task, or an empty text if there is none.
std::string GetFirstArgument(const Options& options) {
    return options.Arguments.empty() ? "" : options.Arguments.front();
}

int CheckEverything(const Options& options) {
    const std::string tableFolder = GetFirstArgument(options);
    return CheckAssets(tableFolder.empty() ? "assets/tables" : ResolveCommandLinePath(tableFolder));
}

int DrawGallery(const Options& options) {
    LoadAssets();
    return DrawContactSheets(GetFirstArgument(options));
}

int PrintAbilities(const Options& options) {
    SetStderrLogging(false);
    return MeasureAbilities(options.Arguments);
}

int PrintCampaign(const Options& options) {
    SetStderrLogging(false);
    return MeasureCampaign(options.Arguments);
}

int PrintBenchmarks(const Options& options) {
    SetStderrLogging(false);
    return Benchmark::RunAll(GetFirstArgument(options));
}

int PrintHelp(const Options&);

// A task that the program can run.
struct Job {
    std::string Task;
    std::string Arguments;              // names of the arguments, as shown in the help
    size_t MinArguments, MaxArguments;  // number of arguments
    int (*Run)(const Options&);
    const char* Help;
};
constexpr size_t Unlimited = SIZE_MAX;
const Job jobs[] = {
    {"", "", 0, 0, RunGameInWindow, "plays the game in a window, with mouse, touch, or W, A, S, D and Escape"},
    {"--script", "FILE", 1, 1, RunTestScript, "runs a test script without a window, as fast as possible"},
    {"--check-content", "[TABLES]", 0, 1, CheckEverything, "checks all content files for errors"},
    {"--gallery", "[WORD]", 0, 1, DrawGallery,
     "draws all objects of the game on contact sheets in build/gallery; WORD selects some of them"},
    {"--abilities", "[KIND ...]", 0, Unlimited, PrintAbilities,
     "prints what each ability does in ten seconds, and draws it"},
    {"--campaign", "[ZONE ...]", 0, Unlimited, PrintCampaign,
     "simulates zones with a typical hero and prints the results; options: seeds=N from=N cores=N behind=N hero=N "
     "straight items levels, and `heroes` to compare all heroes"},
    {"--bench", "[WORD]", 0, 1, PrintBenchmarks,
     "runs the benchmarks and checks their limits; WORD selects some of them"},
    {"--help", "", 0, 0, PrintHelp, "prints this help"},
};

int PrintHelp(const Options&) {
    for (const Job& job : jobs) {
        const std::string usage = job.Task + " " + job.Arguments;
        std::printf("./play %-26s %s\n", usage.c_str(), job.Help);
    }
    std::printf("%s\n%s\n%s", ServerCommands::Usage, Options::Help, Script::GetCommandHelp().c_str());
    return EXIT_SUCCESS;
}

// Returns the selected job, or nullptr if there is no such task or the number of its arguments is wrong.
const Job* FindJob(const Options& options) {
    const size_t argumentCount = options.Arguments.size();
    for (const Job& job : jobs) {
        const bool hasValidArguments = argumentCount >= job.MinArguments && argumentCount <= job.MaxArguments;
        if (job.Task == options.Task && hasValidArguments) return &job;
    }
    return nullptr;
}

// Makes all new files readable only for the current system user.
void ProtectNewFiles() { umask(S_IRWXG | S_IRWXO); }

int Run(const std::vector<std::string>& arguments) {
    if (!ChangeToGameDirectory()) {
        std::fprintf(stderr, "The folder `assets` is neither in the current folder nor next to the folder `build`.\n");
        return EXIT_FAILURE;
    }
    if (ServerCommands::IsServerCommand(arguments)) {
        ProtectNewFiles();
        return ServerCommands::RunServerCommand(arguments, GetDefaultProfileFolder());
    }
    Options options;
    const Job* job = options.Parse(arguments) ? FindJob(options) : nullptr;
    if (!job) {
        std::fprintf(stderr, "Unknown option, or wrong number of arguments. See ./play --help.\n");
        return EXIT_FAILURE;
    }
    // Screenshots of test scripts remain readable for all users.
    const bool usesSavedGame = options.Task.empty() || !options.ProfileFolder.empty();
    if (usesSavedGame) ProtectNewFiles();
    return job->Run(options);
}
}  // namespace

int main(int count, char** arguments) {
    int exitCode = EXIT_FAILURE;
    try {
        exitCode = Run({arguments + 1, arguments + count});
    } catch (const std::filesystem::filesystem_error& error) {
        // For example, the folder for screenshots can be read-only.
        std::fprintf(stderr, "%s\n", error.what());
    }
    std::fflush(nullptr);
    std::quick_exit(exitCode);  // exits without joining worker threads, which may still wait for a server
}
