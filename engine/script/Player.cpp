#include "engine/script/Player.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <sstream>

#include "engine/App.h"
#include "engine/Chance.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/script/Script.h"

// The app lives in a child process and really dies with it, by `quit`, `kill` or a crash. The next child goes on with
// the next command, and finds what the device would have kept.
namespace {
struct Command {
    int Line;
    std::vector<std::string> Words;
};

// What outlives the app beside its files.
struct Device {
    size_t Next = 0;  // command
    int Lives = 0;    // of the app
    Clock::Reading Clocks;
};

ScriptOptions options;
std::vector<Command> commands;
Device* device;
std::vector<std::string> errors;

constexpr int HandOver = 3;  // what a child ends with when the next one shall go on
[[noreturn]] void Die() {
    device->Clocks = Clock::Read();
    std::fflush(nullptr);
    _exit(HandOver);
}

// Two blanks or more part the commands of a line; # begins a comment.
void Parse(const std::string& line, int number) {
    size_t at = 0;
    for (size_t last = 0;; last = at) {
        at = std::min(line.find_first_not_of(" \t\r", at), line.size());
        if (at == line.size() || line[at] == '#') return;
        if (last == 0 || at - last > 1) commands.push_back({number});
        bool quoted = line[at] == '"';
        size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", at + 1), line.size());
        commands.back().Words.push_back(line.substr(at + quoted, end - at - quoted));
        at = std::min(end + quoted, line.size());
    }
}

void Run(ScriptWords words) {
    const ScriptCommand& command = Script::ReadCommand(words);
    if (command.Works == ScriptCommand::InApp && !App::IsRunning()) throw ScriptFault{"the app does not run"};
    command.Run(words);
    if (words.More()) throw ScriptFault{"nothing is known about " + words.Text() + "; it is: " + command.Usage};
}

// One life of the app, from where the last one ended.
int Live() {
    OnLogLine([](LogKind kind, const std::string& line) {
        if (kind == LogKind::Error) errors.push_back(line);
    });
    SeedChance(options.Seed + uint64_t(device->Lives));
    Clock::GoOn(device->Clocks);
    device->Lives++;
    for (size_t i = 0; i < device->Next; i++) {
        ScriptWords words(commands[i].Words);
        if (Script::ReadCommand(words).Works == ScriptCommand::Lasting) Run(ScriptWords(commands[i].Words));
    }
    while (device->Next < commands.size()) {
        const Command& command = commands[device->Next++];
        try {
            Run(ScriptWords(command.Words));
        } catch (const ScriptFault& fault) {
            std::string said;
            for (auto& word : command.Words) said += (said.empty() ? "" : " ") + word;
            std::fprintf(stderr, "%s:%d: %s: %s\n", options.File.c_str(), command.Line, said.c_str(),
                         fault.What.c_str());
            return 1;
        }
    }
    return 0;
}
}  // namespace

int PlayScript(const ScriptOptions& with) {
    options = with;
    auto text = ReadFile(options.File);
    if (!text) return std::fprintf(stderr, "%s: this file cannot be read\n", options.File.c_str()), 1;
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); number++) Parse(line, number);

    void* shared = mmap(nullptr, sizeof(Device), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    device = new (shared) Device;
    Clock::Simulate(DateTime(2026, 1, 5, 8));
    device->Clocks = Clock::Read();
    for (;;) {
        pid_t app = fork();
        if (app == 0) {
            int result = Live();
            std::fflush(nullptr);
            _exit(result);
        }
        int status = 0;
        waitpid(app, &status, 0);
        if (WIFEXITED(status) && WEXITSTATUS(status) == HandOver) continue;
        if (WIFEXITED(status) && WEXITSTATUS(status) <= 1) return WEXITSTATUS(status);
        std::fprintf(stderr, "%s:%d: the game crashed\n", options.File.c_str(), commands[device->Next - 1].Line);
        return 1;
    }
}

// ---- the app's life ----------------------------------------------------------------------------------------

static const ScriptCommand seed(
    "seed NUMBER", "makes chance go the same way each time",
    [](ScriptWords& words) { SeedChance(uint64_t(words.Number()) + uint64_t(device->Lives)); }, ScriptCommand::Lasting);

static const ScriptCommand start(
    "start [SCENE]", "begins the app",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptFault{"the app runs already"};
        std::string scene = words.More() ? words.Text() : options.FirstScene;
        if (!App::Begin(scene)) throw ScriptFault{"there is no scene " + scene};
        App::Step();
    },
    ScriptCommand::Always);

static const ScriptCommand quit("quit", "ends the app as a player does", [](ScriptWords&) {
    App::Quit();
    Die();
});

static const ScriptCommand kill_("kill", "ends the app at once, as a crash does", [](ScriptWords&) { Die(); });

static const ScriptQuestion errors_("errors", "the log told of an error since `start`", [](ScriptWords&) {
    return ScriptAnswer{!errors.empty(), errors.empty() ? "none" : errors.front()};
});
