// Runs an action in a copy of the game's process. Afterwards, the game continues as if the action had never
// happened.
#include "engine/script/Copy.h"

#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
// The child process sends a string to the process that created it. The string starts with one of these characters. The
// result of the action follows after `Success`, and an error message follows after `Failure`.
constexpr char Success = '+', Failure = '!';

// Runs the action. Returns `Success` and the result of the action, or `Failure` and the error message.
std::string GetOutcome(const std::function<std::string()>& action) {
    try {
        return Success + action();
    } catch (const ScriptError& error) {
        return Failure + error.Message;
    } catch (const std::exception& error) {
        return Failure + std::string(error.what());
    }
}

void WriteAll(int pipe, std::string_view text) {
    while (!text.empty()) {
        const ssize_t writtenBytes = write(pipe, text.data(), text.size());
        if (writtenBytes <= 0) return;
        text.remove_prefix(size_t(writtenBytes));
    }
}

[[noreturn]] void RunActionAndExit(const std::function<std::string()>& action, int outputPipe) {
    Preferences::DisableWriting();
    WriteAll(outputPipe, GetOutcome(action));
    _exit(EXIT_SUCCESS);
}

std::string ReadAll(int pipe) {
    std::string text;
    char buffer[4096];
    ssize_t readBytes = read(pipe, buffer, sizeof buffer);
    while (readBytes > 0) {
        text.append(buffer, size_t(readBytes));
        readBytes = read(pipe, buffer, sizeof buffer);
    }
    return text;
}

// Returns the result of the action. `outcome` is the string that the child process has sent. Throws a ScriptError if
// the action has failed or crashed.
std::string GetResult(const std::string& outcome) {
    if (outcome.empty()) throw ScriptError{"the game has crashed"};
    const std::string resultOrError = outcome.substr(1);
    if (outcome[0] == Failure) throw ScriptError{resultOrError};
    return resultOrError;
}
}  // namespace

std::string Script::RunInFork(const std::function<std::string()>& action) {
    int pipeEnds[2];
    if (pipe(pipeEnds) != 0) throw ScriptError{"cannot create a pipe to a copy of the game"};
    auto [readEnd, writeEnd] = pipeEnds;

    const pid_t childProcess = fork();
    if (childProcess == -1) {
        close(readEnd);
        close(writeEnd);
        throw ScriptError{"cannot create a copy of the game"};
    }
    const bool isChildProcess = childProcess == 0;
    if (isChildProcess) {
        close(readEnd);
        RunActionAndExit(action, writeEnd);
    }

    close(writeEnd);  // otherwise, ReadAll() would never reach the end
    const std::string outcome = ReadAll(readEnd);
    close(readEnd);
    waitpid(childProcess, nullptr, 0);
    return GetResult(outcome);
}
