// The table `tasks` lists everything that the program can do, except for the commands about servers.
#include "app/Tasks.h"

#include <cstdio>
#include <cstdlib>

#include "app/Assets.h"
#include "app/GameFolder.h"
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
    // An empty argument gives the same result as a missing one, so the callers cannot tell them
    // apart.
    return options.Arguments.empty() ? "" : options.Arguments.front();
}

int CheckContent(const Options& options) {
    const std::string tableFolder = GetFirstArgument(options);
    // Only a folder that the user typed goes through ResolveCommandLinePath(); the default is
    // passed on as it stands.
    return RunAssetCheckCommand(tableFolder.empty() ? "assets/tables" : ResolveCommandLinePath(tableFolder));
}

int DrawContactSheets(const Options& options) {
    LoadAssets();
    return RunObjectGalleryCommand(GetFirstArgument(options));
}

int MeasureAbilities(const Options& options) {
    SetStderrLogging(false);
    return RunAbilityTestCommand(options.Arguments);
}

int SimulateCampaign(const Options& options) {
    SetStderrLogging(false);
    return RunCampaignTestCommand(options.Arguments);
}

int RunBenchmarks(const Options& options) {
    SetStderrLogging(false);
    return Benchmark::RunAll(GetFirstArgument(options));
}

// Declared ahead because the table needs this function's address, while its body loops over the
// table.
int PrintHelp(const Options&);

// The order here is also the order in the help. An entry without limits accepts no arguments, and
// one with only a maximum makes them optional. Every entry must set Run and Help, because they
// would otherwise be null pointers, which Find()'s caller or PrintHelp() would then use.
const ProgramTask tasks[] = {
    {.Run = RunGameInWindow, .Help = "plays the game in a window, with mouse, touch, or W, A, S, D and Escape"},
    {.Option = "--script",
     .Arguments = "FILE",
     .MinArguments = 1,
     .MaxArguments = 1,
     .Run = RunTestScript,
     .Help = "runs a test script without a window, as fast as possible"},
    {.Option = "--check-content",
     .Arguments = "[TABLES]",
     .MaxArguments = 1,
     .Run = CheckContent,
     .Help = "checks all content files for errors"},
    {.Option = "--gallery",
     .Arguments = "[WORD]",
     .MaxArguments = 1,
     .Run = DrawContactSheets,
     .Help = "draws all objects of the game on contact sheets in build/gallery; WORD selects some of them"},
    {.Option = "--abilities",
     .Arguments = "[KIND ...]",
     .MaxArguments = ProgramTask::Unlimited,
     .Run = MeasureAbilities,
     .Help = "prints what each ability does in ten seconds, and draws it"},
    {.Option = "--campaign",
     .Arguments = "[ZONE ...]",
     .MaxArguments = ProgramTask::Unlimited,
     .Run = SimulateCampaign,
     .Help = "simulates zones with a typical hero and prints the results; options: seeds=N from=N cores=N behind=N "
             "hero=N straight items levels, and `heroes` to compare all heroes"},
    {.Option = "--bench",
     .Arguments = "[WORD]",
     .MaxArguments = 1,
     .Run = RunBenchmarks,
     .Help = "runs the benchmarks and checks their limits; WORD selects some of them"},
    {.Option = "--help", .Run = PrintHelp, .Help = "prints this help"},
};

int PrintHelp(const Options&) {
    for (const ProgramTask& task : tasks) {
        // The entry for playing the game yields just a space here, which the padding turns into an
        // empty column. The longest usage, "--check-content [TABLES]", has 24 characters and fits
        // into the 26; a longer one would not be cut, but would push its help text to the right.
        const std::string usage = task.Option + " " + task.Arguments;
        std::printf("./play %-26s %s\n", usage.c_str(), task.Help);
    }
    // Usage already ends with a line break, so the one in the format leaves an empty line after
    // it. The temporary string of GetCommandHelp() lives until printf() returns.
    std::printf("%s\n%s\n%s", ServerCommands::Usage, Options::Help, Script::GetCommandHelp().c_str());
    return EXIT_SUCCESS;
}
}  // namespace

// The result points into the static table, so it stays valid and the caller must not delete it.
const ProgramTask* ProgramTask::Find(const Options& options) {
    const size_t argumentCount = options.Arguments.size();
    for (const ProgramTask& task : tasks) {
        // Both limits are inclusive: without arguments, --script fails because 0 < 1, while
        // --bench passes with its range of 0 to 1. Unlimited is the largest size_t, so the upper
        // comparison then holds for any count.
        const bool hasValidArguments = argumentCount >= task.MinArguments && argumentCount <= task.MaxArguments;
        if (task.Option == options.Task && hasValidArguments) return &task;
    }
    return nullptr;
}
