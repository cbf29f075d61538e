// The start of the program. `tasks` lists everything that the program can do.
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
// Returns the first argument of the task, or an empty string if there is none.
std::string GetFirstArgument(const Options& options) {
    return options.Arguments.empty() ? "" : options.Arguments.front();
}

int CheckEverything(const Options& options) {
    const std::string tableFolder = GetFirstArgument(options);
    return RunAssetCheckCommand(tableFolder.empty() ? "assets/tables" : ResolveCommandLinePath(tableFolder));
}

int DrawGallery(const Options& options) {
    LoadAssets();
    return RunObjectGalleryCommand(GetFirstArgument(options));
}

int PrintAbilities(const Options& options) {
    SetStderrLogging(false);
    return RunAbilityTestCommand(options.Arguments);
}

int PrintCampaign(const Options& options) {
    SetStderrLogging(false);
    return RunCampaignTestCommand(options.Arguments);
}

int PrintBenchmarks(const Options& options) {
    SetStderrLogging(false);
    return Benchmark::RunAll(GetFirstArgument(options));
}

int PrintHelp(const Options&);

// A task that the program can run.
struct TaskDefinition {
    std::string Name;                   // the option that selects the task; empty for the default task
    std::string Arguments;              // names of the arguments, as shown in the help
    size_t MinArguments, MaxArguments;  // number of arguments
    int (*Run)(const Options&);
    const char* Help;
};
constexpr size_t Unlimited = SIZE_MAX;
const TaskDefinition tasks[] = {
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
    for (const TaskDefinition& task : tasks) {
        const std::string usage = task.Name + " " + task.Arguments;
        std::printf("./play %-26s %s\n", usage.c_str(), task.Help);
    }
    std::printf("%s\n%s\n%s", ServerCommands::Usage, Options::Help, Script::GetCommandHelp().c_str());
    return EXIT_SUCCESS;
}

// Returns the selected task, or nullptr if there is no such task or the number of its arguments is wrong.
const TaskDefinition* FindTask(const Options& options) {
    const size_t argumentCount = options.Arguments.size();
    for (const TaskDefinition& task : tasks) {
        const bool hasValidArguments = argumentCount >= task.MinArguments && argumentCount <= task.MaxArguments;
        if (task.Name == options.Task && hasValidArguments) return &task;
    }
    return nullptr;
}

void HideNewFilesFromOtherUsers() { umask(S_IRWXG | S_IRWXO); }

int RunTask(const TaskDefinition& task, const Options& options) {
    // Saved games contain secrets. All other files, such as the screenshots of test scripts, are for all system users.
    const bool usesSavedGame = options.Task.empty() || !options.ProfileFolder.empty();
    if (usesSavedGame) HideNewFilesFromOtherUsers();
    return task.Run(options);
}

int RunServerCommand(const std::vector<std::string>& arguments) {
    HideNewFilesFromOtherUsers();  // the server's database contains secrets
    return ServerCommands::RunServerCommand(arguments, GetDefaultProfileFolder());
}

int Run(const std::vector<std::string>& arguments) {
    if (!ChangeToGameFolder()) {
        std::fprintf(stderr, "The folder `assets` is neither in the current folder nor next to the folder `build`.\n");
        return EXIT_FAILURE;
    }
    if (ServerCommands::IsServerCommand(arguments)) return RunServerCommand(arguments);
    Options options;
    const TaskDefinition* task = options.Parse(arguments) ? FindTask(options) : nullptr;
    if (!task) {
        std::fprintf(stderr, "Unknown option, or wrong number of arguments. See ./play --help.\n");
        return EXIT_FAILURE;
    }
    return RunTask(*task, options);
}

// Ends the program without joining its worker threads, which may still wait for a server.
[[noreturn]] void ExitWithoutWaitingForThreads(int exitCode) {
    std::fflush(nullptr);
    std::quick_exit(exitCode);
}
}  // namespace

int main(int count, char** arguments) {
    int exitCode = EXIT_FAILURE;
    try {
        exitCode = Run({arguments + 1, arguments + count});
    } catch (const std::filesystem::filesystem_error& error) {
        // Prints only the message, because this is no fault of the program. For example, the folder for screenshots is
        // read-only.
        std::fprintf(stderr, "%s\n", error.what());
    }
    ExitWithoutWaitingForThreads(exitCode);
}
