// The start of the program. Tasks.cpp lists what the program can do, and ServerCommands.cpp the commands for people who
// run a server.
#include <sys/stat.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/GameFolder.h"
#include "app/Play.h"
#include "app/ServerCommands.h"
#include "app/Tasks.h"

namespace {
void HideNewFilesFromOtherUsers() { umask(S_IRWXG | S_IRWXO); }

int RunTask(const std::vector<std::string>& arguments) {
    Options options;
    const ProgramTask* task = options.Parse(arguments) ? ProgramTask::Find(options) : nullptr;
    if (!task) {
        std::fprintf(stderr, "Unknown option, or wrong number of arguments. See ./play --help.\n");
        return EXIT_FAILURE;
    }
    // Saved games contain secrets. All other files, such as the screenshots of test scripts, are for all system users.
    const bool usesSavedGame = options.Task.empty() || !options.ProfileFolder.empty();
    if (usesSavedGame) HideNewFilesFromOtherUsers();
    return task->Run(options);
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
    return ServerCommands::IsServerCommand(arguments) ? RunServerCommand(arguments) : RunTask(arguments);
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
