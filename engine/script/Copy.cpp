#include "engine/script/Copy.h"

#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
// The first character of the text that the child process returns.
constexpr char Success = '+', Failure = '!';

[[noreturn]] void RunChild(const std::function<std::string()>& action, int outputPipe) {
    Preferences::DisableWriting();
    std::string result;
    try {
        result = Success + action();
    } catch (const ScriptError& error) {
        result = Failure + error.Message;
    } catch (const std::exception& error) {
        result = Failure + std::string(error.what());
    }
    size_t written = 0;
    while (written < result.size()) {
        ssize_t count = write(outputPipe, result.data() + written, result.size() - written);
        if (count <= 0) break;
        written += size_t(count);
    }
    _exit(0);
}

std::string ReadAll(int pipe) {
    std::string text;
    char buffer[4096];
    ssize_t count = read(pipe, buffer, sizeof buffer);
    while (count > 0) {
        text.append(buffer, size_t(count));
        count = read(pipe, buffer, sizeof buffer);
    }
    return text;
}
}  // namespace

std::string Script::RunInFork(const std::function<std::string()>& action) {
    int pipes[2];
    if (pipe(pipes) != 0) throw ScriptError{"cannot create a pipe to a copy of the game"};
    auto [input, output] = pipes;
    pid_t child = fork();
    if (child == 0) RunChild(action, output);
    close(output);
    std::string result = ReadAll(input);
    close(input);
    int status = 0;
    waitpid(child, &status, 0);
    if (result.empty()) throw ScriptError{"the game has crashed"};
    if (result[0] == Failure) throw ScriptError{result.substr(1)};
    return result.substr(1);
}
