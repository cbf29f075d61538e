#include "engine/script/Player.h"

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <sstream>

#include "engine/App.h"
#include "engine/Window.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "engine/script/ScriptFile.h"

namespace fs = std::filesystem;

// The app runs in a child process, which ends at `quit`, `kill` or a crash. Then another child process continues with
// the next command. It can access only the data that a real device would have stored.
namespace {
// State in shared memory, which all child processes use.
struct DeviceState {
    size_t NextCommand = 0;  // index in `commands`
    int ProcessCount = 0;
    int CompletedSteps = 0;  // completed steps of a command that RestartAppAndRepeatCommand() continues
    Clock::Snapshot Clocks;
    struct {
        char Name[20];
        double Number;
    } Notes[20] = {};  // values saved by the command `note`; an empty name marks an unused entry
};

ScriptOptions options;
std::vector<ScriptLine> commands;
DeviceState* device;
std::vector<std::string> loggedErrors, logLines;
bool isTemporaryRun = false;  // whether the app runs only to give a command access to the player's records

[[noreturn]] void ExitProcess(int exitCode) {
    std::fflush(nullptr);
    std::quick_exit(exitCode);
}

constexpr int ContinueExitCode = 3;  // tells the parent process to continue the script in a new process
[[noreturn]] void ContinueInNewProcess() {
    if (!isTemporaryRun) device->Clocks = Clock::TakeSnapshot();
    ExitProcess(ContinueExitCode);
}

void RunStep() {
    App::RunMainLoopStep();
    Script::RecordPostedEvents();
}

// Parses a number, or returns the value of a note such as "$coins". Throws a ScriptError if the note does not exist.
double GetNumber(const std::string& text) {
    double number;
    if (Value(text).ToNumber(number)) return number;
    for (auto& note : device->Notes)
        if (text.substr(1) == note.Name && *note.Name) return note.Number;
    throw ScriptError{"there is no note " + text};
}

// Replaces notes at the end of a word with their value or their sum, for example in "$coins+$prize+80" or
// "Currency;Coin;$coins". Prices such as "$4.99" do not change.
std::string ReplaceNotes(const std::string& word) {
    size_t start = word.find('$');
    if (start == word.npos || !std::isalpha(word[start + 1])) return word;
    double sum = 0;
    std::istringstream summands(word.substr(start));
    for (std::string summand; std::getline(summands, summand, '+');) sum += GetNumber(summand);
    return word.substr(0, start) + FormatNumber(sum, "0.####");
}

// Prints an error and returns the exit code of the program.
int Fail(const ScriptLine& command, const std::string& message) {
    std::string text;
    for (auto& word : command.Words) text += (text.empty() ? "" : " ") + word + (word[0] == '"' ? "\"" : "");
    std::fprintf(stderr, "%s: %s: %s\n", command.Location.c_str(), text.c_str(), message.c_str());
    if (!command.IncludedFrom.empty()) std::fprintf(stderr, "  included from %s\n", command.IncludedFrom.c_str());
    for (auto& error : loggedErrors) std::fprintf(stderr, "  logged error: %s\n", error.c_str());
    return 1;
}

void StartApp(const std::string& scene) {
    if (!App::Start(options.Folder, scene)) throw ScriptError{"there is no scene " + scene};
    Script::SimulateGame(2 * Time::Step);  // the first step loads the scene, the second one starts it
}

// Starts the app for a command that needs the player's records, such as `set` before `start`. The clocks are restored
// afterwards.
void StartTemporaryRun() {
    constexpr double timeout = 30;
    isTemporaryRun = true;
    device->Clocks = Clock::TakeSnapshot();
    StartApp(options.FirstScene);
    const EventBase* loaded = EventBase::Find(options.LoadedEvent);
    Script::WaitUntil([&] { return ScriptResult{loaded->PostCount > 0, ""}; }, timeout);
}

// Quits the app. The next process repeats the current command.
[[noreturn]] void EndTemporaryRun() {
    device->NextCommand--;
    App::Quit();
    ContinueInNewProcess();
}

void RunCommand(const ScriptLine& line) {
    std::vector<std::string> text;
    for (auto& word : line.Words) text.push_back(ReplaceNotes(word));
    ScriptWords words(text);
    const ScriptCommand& command = Script::ReadCommand(words);
    bool needsRecords = command.AvailableWhen == ScriptCommand::NeedsRecords;
    bool needsApp = command.AvailableWhen == ScriptCommand::WhileRunning;
    if (needsRecords && !App::IsRunning()) StartTemporaryRun();
    if (!needsRecords && isTemporaryRun && text[0] != "use") EndTemporaryRun();
    if (needsApp && !App::IsRunning()) throw ScriptError{"the app is not running"};
    command.Run(words);
    if (words.HasMoreWords())
        throw ScriptError{"too many words; usage: " + command.Usage + " (separate commands with two spaces)"};
}

// Runs the script from the next command in a new process. Returns the exit code.
int RunProcess() {
    static const Hold logListener = AddLogListener([](LogKind kind, const std::string& line) {
        if (IsError(kind)) loggedErrors.push_back(line);
        logLines.push_back(line);
    });
    SetStderrLogging(false);
    if (!options.WindowTitle.empty() && !Window::Open(options.WindowTitle.c_str())) return 1;
    SeedRandomGenerators(options.Seed + uint64_t(device->ProcessCount));
    Clock::RestoreSnapshot(device->Clocks);
    device->ProcessCount++;
    if (options.OnAppStarted) options.OnAppStarted(options.Folder);
    // Repeat the previous commands whose effect has to outlast the app, such as `language`.
    for (size_t i = 0; i < device->NextCommand; i++)
        if (commands[i].GetCommand().AvailableWhen == ScriptCommand::RepeatedAfterRestart) RunCommand(commands[i]);
    if (device->CompletedSteps > 0) StartApp(options.FirstScene);
    while (device->NextCommand < commands.size()) {
        const ScriptLine& command = commands[device->NextCommand++];
        try {
            RunCommand(command);
            device->CompletedSteps = 0;
        } catch (const ScriptError& error) {
            return Fail(command, error.Message);
        } catch (const std::exception& error) {
            return Fail(command, error.what());
        }
    }
    return 0;
}

// Runs child processes one after the other until the script ends. Returns the exit code.
int RunAllProcesses() {
    void* sharedMemory = mmap(nullptr, sizeof(DeviceState), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    device = new (sharedMemory) DeviceState;
    Clock::StartSimulatedClocks(DateTime(2026, 1, 5, 8));
    device->Clocks = Clock::TakeSnapshot();
    for (;;) {
        pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // ends the child process if this process is killed
            ExitProcess(RunProcess());
        }
        int status = 0;
        waitpid(child, &status, 0);
        bool hasCrashed = !WIFEXITED(status) || WEXITSTATUS(status) > ContinueExitCode;
        if (hasCrashed) return Fail(commands[device->NextCommand - 1], "the game has crashed");
        if (WEXITSTATUS(status) != ContinueExitCode) return WEXITSTATUS(status);
    }
}
}  // namespace

int PlayScript(const ScriptOptions& scriptOptions) {
    options = scriptOptions;
    try {
        commands = ReadScriptFile(options.File);
    } catch (const ScriptError& error) {
        std::fprintf(stderr, "%s\n", error.Message.c_str());
        return 1;
    }
    // Find unknown commands before running any.
    for (auto& command : commands) {
        try {
            command.GetCommand();
        } catch (const ScriptError& error) {
            return Fail(command, error.Message);
        }
    }

    bool isTemporaryFolder = options.Folder.empty();
    if (isTemporaryFolder) options.Folder = CreateTemporaryFolder();
    fs::create_directories(options.Folder);
    Script::Folder = options.Folder;
    int exitCode = RunAllProcesses();
    if (isTemporaryFolder) fs::remove_all(options.Folder);
    return exitCode;
}

namespace Script {
void SimulateGame(double seconds) {
    for (long steps = std::lround(seconds * Time::StepsPerSecond); steps > 0; steps--) RunStep();
}

ScriptResult WaitUntil(const std::function<ScriptResult()>& condition, double timeout) {
    ScriptResult result = condition();
    for (long steps = std::lround(timeout * Time::StepsPerSecond); steps > 0 && !result.IsTrue; steps--) {
        RunStep();
        result = condition();
    }
    return result;
}

const std::vector<std::string>& GetLoggedErrors() { return loggedErrors; }

void RestartAppAndRepeatCommand(int completedSteps) {
    device->CompletedSteps = completedSteps;
    device->NextCommand--;
    ContinueInNewProcess();
}

int GetCompletedSteps() { return device->CompletedSteps; }
}  // namespace Script

namespace {
void AddNote(ScriptWords& words) {
    std::string name = words.ReadText();
    std::vector<std::string> conditionWords;
    while (words.HasMoreWords()) conditionWords.push_back(words.ReadText());
    conditionWords.push_back("\"");  // an empty expected value, because only the actual value matters
    ScriptWords condition(conditionWords);
    std::string actual = Script::ReadCondition(condition).Evaluate(condition).Actual;
    size_t firstDigit = actual.find_first_of("0123456789");
    if (firstDigit == actual.npos) throw ScriptError{"expected a number, found " + actual};
    auto note = std::ranges::find_if(device->Notes,
                                     [&](auto& candidate) { return candidate.Name == name || !*candidate.Name; });
    if (note == std::end(device->Notes)) throw ScriptError{"there are too many notes"};
    name.copy(note->Name, sizeof note->Name - 1);
    note->Number = std::strtod(actual.c_str() + firstDigit, nullptr);
}
const ScriptCommand note(
    "note NAME CONDITION",
    "stores the number of a condition: note coins User.Currency.Coin   expect User.Currency.Coin = $coins+80", AddNote);

const ScriptCommand use(
    "use NAME", "runs tests/profiles/NAME.play, which prepares a player or contains frequent steps",
    [](ScriptWords& words) { words.ReadText(); },  // ReadScriptFile() has already inserted the commands of the file
    ScriptCommand::Always);

const ScriptCommand seed(
    "seed NUMBER", "sets the seed of all random numbers",
    [](ScriptWords& words) { SeedRandomGenerators(uint64_t(words.ReadNumber()) + uint64_t(device->ProcessCount)); },
    ScriptCommand::RepeatedAfterRestart);

const ScriptCommand otherDevice(
    "device NAME", "continues on another device, which has its own profile",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is still running"};
        options.Folder = Script::Folder + "/devices/" + words.ReadText();
    },
    ScriptCommand::RepeatedAfterRestart);

const ScriptCommand profile(
    "profile FOLDER", "copies a profile, as made by --profile, to this device and the simulated servers",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is still running"};
        fs::copy(words.ReadText(), options.Folder, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    },
    ScriptCommand::Always);

const ScriptCommand start(
    "start [SCENE]", "starts the app",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is already running"};
        std::string scene = words.HasMoreWords() ? words.ReadText() : options.FirstScene;
        if (scene != options.FirstScene && std::ranges::count(options.IndependentScenes, scene) == 0)
            throw ScriptError{"the app cannot start with this scene; use `start`, and then `scene " + scene + "`"};
        StartApp(scene);
    },
    ScriptCommand::Always);

const ScriptCommand quit("quit", "closes the app, as a player does", [](ScriptWords&) {
    App::Quit();
    ContinueInNewProcess();
});

const ScriptCommand killNow("kill", "ends the app at once, as a crash does",
                            [](ScriptWords&) { ContinueInNewProcess(); });
const ScriptCommand killLater("kill write NUMBER", "ends the app during a write to its storage: 1 is the next write",
                              [](ScriptWords& words) {
                                  int number = int(words.ReadNumber());
                                  Preferences::SimulateCrashInWrite(number, ContinueInNewProcess);
                              });

const ScriptCondition hasErrors("errors", "the log contains an error since `start`", [](ScriptWords&) {
    return ScriptResult{!loggedErrors.empty(), loggedErrors.empty() ? "none" : loggedErrors.front()};
});
const ScriptCondition errorCount("error count NUMBER", "the number of errors in the log since `start`",
                                 [](ScriptWords& words) {
                                     return words.ReadComparison()(double(loggedErrors.size()));
                                 });
const ScriptCondition logged(
    "logged TEXT", "a line of the log since `start` contains the text", [](ScriptWords& words) {
        std::string text = words.ReadText();
        bool isLogged = std::ranges::any_of(logLines, [&](auto& line) { return line.find(text) != line.npos; });
        return ScriptResult{isLogged, logLines.empty() ? "an empty log" : "the last line " + logLines.back()};
    });
}  // namespace
