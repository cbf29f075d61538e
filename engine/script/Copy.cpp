#include "engine/script/Copy.h"

#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/Preferences.h"
#include "engine/script/Script.h"

namespace {
constexpr char Told = '+', Failed = '!';  // what an answer begins with

[[noreturn]] void Live(const std::function<std::string()>& deed, int to) {
    Preferences::DisableWriting();
    std::string answer;
    try {
        answer = Told + deed();
    } catch (const ScriptError& fault) {
        answer = Failed + fault.Message;
    } catch (const std::exception& error) {
        answer = Failed + std::string(error.what());
    }
    for (size_t sent = 0; sent < answer.size();) {
        ssize_t now = write(to, answer.data() + sent, answer.size() - sent);
        if (now <= 0) break;
        sent += size_t(now);
    }
    _exit(0);
}

std::string ReadAll(int from) {
    std::string all;
    char part[4096];
    for (ssize_t count; (count = read(from, part, sizeof part)) > 0;) all.append(part, size_t(count));
    return all;
}
}  // namespace

std::string Script::RunInFork(const std::function<std::string()>& action) {
    int ends[2];
    if (pipe(ends) != 0) throw ScriptError{"there is no pipe to a copy of the game"};
    pid_t copy = fork();
    if (copy == 0) Live(action, ends[1]);
    close(ends[1]);
    std::string answer = ReadAll(ends[0]);
    close(ends[0]);
    int status = 0;
    waitpid(copy, &status, 0);
    if (answer.empty()) throw ScriptError{"it crashed"};
    if (answer[0] == Failed) throw ScriptError{answer.substr(1)};
    return answer.substr(1);
}
