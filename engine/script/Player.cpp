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

// The app runs in a child process, which ends at `quit`, `kill` or a crash. After `quit` and `kill`, another child
// process continues with the next command. The new process can access only the data that a real device would have
// stored.
namespace {
// A number that the command `note` has stored. The words of later commands can contain the name, such as "$coins".
struct Variable {
    char Name[20] = "";  // empty = unused entry
    double Number = 0;
};

// State in shared memory, which outlasts the child processes.
struct SharedState {
    size_t NextCommand = 0;  // index in `commands`
    int ProcessCount = 0;
    int CompletedSteps = 0;  // completed steps of a command that ContinueCommandInNewProcess() repeats
    Clock::Snapshot Clocks;
    Variable Variables[20];
};

ScriptOptions options;
std::vector<ScriptLine> commands;
SharedState* shared;
std::vector<std::string> loggedErrors, logLines;
bool isRunningOnlyForSavedGame = false;  // whether the app runs only to give commands access to the saved game

[[noreturn]] void ExitProcess(int exitCode) {
    std::fflush(nullptr);
    std::quick_exit(exitCode);
}

constexpr int ContinueExitCode = 3;  // tells the parent process to continue the script in a new process
[[noreturn]] void ContinueInNewProcess() {
    if (!isRunningOnlyForSavedGame) shared->Clocks = Clock::TakeSnapshot();
    ExitProcess(ContinueExitCode);
}

void RunStep() {
    App::RunMainLoopStep();
    Script::RecordPostedEvents();
}

// Parses a number, or returns the value of a variable such as "$coins". Throws a ScriptError if the variable does not
// exist.
double GetNumber(const std::string& text) {
    if (const std::optional<double> number = Value(text).ToNumber()) return *number;
    const std::string variableName = text.substr(1);
    for (const Variable& variable : shared->Variables)
        if (variable.Name == variableName && !variableName.empty()) return variable.Number;
    throw ScriptError{"there is no note " + text};
}

// Replaces a variable at the end of a word with its value. Also adds numbers and further variables. For example, if
// $coins is 20, "Currency;Coin;$coins+80" becomes "Currency;Coin;100". Prices such as "$4.99" do not change.
std::string ReplaceVariables(const std::string& word) {
    const size_t firstVariable = word.find('$');
    const bool hasVariables = firstVariable != word.npos && std::isalpha(word[firstVariable + 1]);
    if (!hasVariables) return word;
    double sum = 0;
    std::istringstream summands(word.substr(firstVariable));
    for (std::string summand; std::getline(summands, summand, '+');) sum += GetNumber(summand);
    return word.substr(0, firstVariable) + FormatNumber(sum, "0.####");
}

void PrintError(const ScriptLine& command, const std::string& message) {
    std::string text;
    for (auto& word : command.Words) text += (text.empty() ? "" : " ") + word + (word[0] == '"' ? "\"" : "");
    std::fprintf(stderr, "%s: %s: %s\n", command.Location.c_str(), text.c_str(), message.c_str());
    if (!command.IncludedFrom.empty()) std::fprintf(stderr, "  included from %s\n", command.IncludedFrom.c_str());
    for (auto& error : loggedErrors) std::fprintf(stderr, "  logged error: %s\n", error.c_str());
}

void StartApp(const std::string& scene) {
    if (!App::Start(options.Folder, scene)) throw ScriptError{"there is no scene " + scene};
    Script::SimulateGame(2 * Time::Step);  // the first step loads the scene, the second one starts it
}

// Runs the app until it has loaded the saved game. The simulated clocks do not include this time, because the next
// process restores their current values.
void LoadSavedGameWithApp() {
    constexpr double timeout = 30;
    isRunningOnlyForSavedGame = true;
    shared->Clocks = Clock::TakeSnapshot();
    StartApp(options.FirstScene);
    const EventBase* loaded = EventBase::Find(options.LoadedEvent);
    Script::WaitUntil([&] { return ScriptResult{loaded->PostCount > 0, ""}; }, timeout);
}

// Quits the app and repeats the current command in a new process, which does not start the app.
[[noreturn]] void CloseSavedGameAndRepeatCommand() {
    shared->NextCommand--;
    App::Quit();
    ContinueInNewProcess();
}

// Starts the app if it is not running and a command such as `set` needs the saved game, because only the app can load
// the saved game. Quits this app before the next command that does not need the saved game.
void LoadOrCloseSavedGame(const ScriptLine& line, const ScriptCommand& command) {
    const bool needsSavedGame = command.AvailableWhen == ScriptCommand::NeedsRecords;
    const bool mustLoad = needsSavedGame && !App::IsRunning();
    const bool mustClose = isRunningOnlyForSavedGame && !needsSavedGame && !line.IsInclude();
    if (mustLoad) LoadSavedGameWithApp();
    else if (mustClose) CloseSavedGameAndRepeatCommand();
}

void RunCommand(const ScriptLine& line) {
    std::vector<std::string> wordsWithValues;
    for (const std::string& word : line.Words) wordsWithValues.push_back(ReplaceVariables(word));
    ScriptWords words(wordsWithValues);
    const ScriptCommand& command = Script::ReadCommand(words);
    LoadOrCloseSavedGame(line, command);

    const bool needsApp = command.AvailableWhen == ScriptCommand::WhileRunning;
    if (needsApp && !App::IsRunning()) throw ScriptError{"the app is not running"};
    command.Run(words);
    if (words.HasMoreWords())
        throw ScriptError{"too many words; usage: " + command.Usage + " (separate commands with two spaces)"};
}

// Returns false and prints the error if the command fails.
bool TryToRunCommand(const ScriptLine& command) {
    try {
        RunCommand(command);
        return true;
    } catch (const ScriptError& error) {
        PrintError(command, error.Message);
    } catch (const std::exception& error) {
        PrintError(command, error.what());
    }
    return false;
}

// Repeats the previous commands whose effect has to outlast the app, such as `language`.
void RepeatCommandsAfterRestart() {
    for (size_t i = 0; i < shared->NextCommand; i++) {
        const bool isRepeated = commands[i].GetCommand().AvailableWhen == ScriptCommand::RepeatedAfterRestart;
        if (isRepeated) RunCommand(commands[i]);
    }
}

void CaptureLog() {
    static const ScopedHold logListener = AddLogListener([](LogKind kind, const std::string& line) {
        if (IsError(kind)) loggedErrors.push_back(line);
        logLines.push_back(line);
    });
    SetStderrLogging(false);
}

// Prepares this new process for the game: its log, window, random numbers and clocks. Returns false if the window
// cannot be opened.
bool PrepareProcess() {
    CaptureLog();
    const bool hasWindow = !options.WindowTitle.empty();
    if (hasWindow && !Window::Open(options.WindowTitle.c_str())) return false;
    SeedRandomGenerators(options.Seed + uint64_t(shared->ProcessCount));
    Clock::RestoreSnapshot(shared->Clocks);
    shared->ProcessCount++;
    if (options.OnAppStarted) options.OnAppStarted(options.Folder);
    return true;
}

// Runs the script from `NextCommand` on. Returns false if a command fails.
bool RunRemainingCommands() {
    while (shared->NextCommand < commands.size()) {
        const ScriptLine& command = commands[shared->NextCommand];
        shared->NextCommand++;
        if (!TryToRunCommand(command)) return false;
        shared->CompletedSteps = 0;
    }
    return true;
}

[[noreturn]] void RunScriptAndExit() {
    if (!PrepareProcess()) ExitProcess(EXIT_FAILURE);
    RepeatCommandsAfterRestart();
    const bool wasCommandInterrupted = shared->CompletedSteps > 0;
    if (wasCommandInterrupted) StartApp(options.FirstScene);
    const bool hasSucceeded = RunRemainingCommands();
    ExitProcess(hasSucceeded ? EXIT_SUCCESS : EXIT_FAILURE);
}

// Why a child process has ended.
enum class ProcessEnd { ScriptSucceeded, ScriptFailed, AppEnded, Crash };

ProcessEnd GetProcessEnd(int waitStatus) {
    if (!WIFEXITED(waitStatus)) return ProcessEnd::Crash;
    switch (WEXITSTATUS(waitStatus)) {
        case EXIT_SUCCESS:
            return ProcessEnd::ScriptSucceeded;
        case EXIT_FAILURE:
            return ProcessEnd::ScriptFailed;
        case ContinueExitCode:
            return ProcessEnd::AppEnded;
        default:
            return ProcessEnd::Crash;
    }
}

// Continues the script in a child process and waits until this process ends.
ProcessEnd RunChildProcess() {
    const pid_t child = fork();
    if (child == -1) throw std::runtime_error("cannot start a process for the game");
    const bool isChild = child == 0;
    if (isChild) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);  // ends the child process if this process is killed
        RunScriptAndExit();
    }
    int status = 0;
    waitpid(child, &status, 0);
    return GetProcessEnd(status);
}

// Creates the state in memory that all child processes share.
SharedState* CreateSharedState() {
    void* memory = mmap(nullptr, sizeof(SharedState), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("cannot allocate shared memory");
    return new (memory) SharedState;
}

void PrintCrash() {
    constexpr const char* message = "the game has crashed";
    const bool hasStartedCommand = shared->NextCommand > 0;
    if (hasStartedCommand) PrintError(commands[shared->NextCommand - 1], message);
    else std::fprintf(stderr, "%s before the first command\n", message);
}

// Runs child processes one after the other until the script ends. Returns the exit code.
int RunScriptInChildProcesses() {
    const DateTime defaultStartTime(2026, 1, 5, 8);
    shared = CreateSharedState();
    Clock::StartSimulatedClocks(defaultStartTime);
    shared->Clocks = Clock::TakeSnapshot();

    ProcessEnd end = RunChildProcess();
    while (end == ProcessEnd::AppEnded) end = RunChildProcess();
    if (end == ProcessEnd::Crash) PrintCrash();
    return end == ProcessEnd::ScriptSucceeded ? EXIT_SUCCESS : EXIT_FAILURE;
}

// Returns false and prints the error if the command does not exist.
bool CheckCommandName(const ScriptLine& command) {
    try {
        command.GetCommand();
        return true;
    } catch (const ScriptError& error) {
        PrintError(command, error.Message);
        return false;
    }
}

// Reads the script into `commands`. Returns false and prints the error if the script is invalid.
bool LoadCommands() {
    try {
        commands = ReadScriptFile(options.File);
    } catch (const ScriptError& error) {
        std::fprintf(stderr, "%s\n", error.Message.c_str());
        return false;
    }
    return std::ranges::all_of(commands, CheckCommandName);
}
}  // namespace

int PlayScript(const ScriptOptions& scriptOptions) {
    options = scriptOptions;
    if (!LoadCommands()) return EXIT_FAILURE;

    const bool isTemporaryFolder = options.Folder.empty();
    if (isTemporaryFolder) options.Folder = CreateTemporaryFolder();
    fs::create_directories(options.Folder);
    Script::Folder = options.Folder;
    const int exitCode = RunScriptInChildProcesses();
    if (isTemporaryFolder) fs::remove_all(options.Folder);
    return exitCode;
}

namespace Script {
void SimulateGame(double seconds) {
    const long stepCount = std::lround(seconds * Time::StepsPerSecond);
    for (long step = 0; step < stepCount; step++) RunStep();
}

ScriptResult WaitUntil(const std::function<ScriptResult()>& condition, double timeout) {
    const long maxSteps = std::lround(timeout * Time::StepsPerSecond);
    ScriptResult result = condition();
    for (long step = 0; step < maxSteps && !result.IsTrue; step++) {
        RunStep();
        result = condition();
    }
    return result;
}

const std::vector<std::string>& GetLoggedErrors() { return loggedErrors; }

void ContinueCommandInNewProcess(int completedSteps) {
    shared->CompletedSteps = completedSteps;
    shared->NextCommand--;
    ContinueInNewProcess();
}

int GetStepsCompletedBeforeRestart() { return shared->CompletedSteps; }
}  // namespace Script

namespace {
// Returns the actual value of a condition. `words` contain the condition without an expected value.
std::string ReadActualValue(ScriptWords& words) {
    std::vector<std::string> conditionWords;
    while (words.HasMoreWords()) conditionWords.push_back(words.ReadNextText());
    // Conditions always read an expected value, so add an empty string in quotes. Words in quotes keep only their
    // opening quotation mark, see ScriptWords.
    const std::string emptyExpectedText = "\"";
    conditionWords.push_back(emptyExpectedText);
    ScriptWords condition(conditionWords);
    return Script::ReadCondition(condition).Evaluate(condition).Actual;
}

// Reads a condition without an expected value, such as `User.Currency.Coin`. Returns the number that this condition
// would compare.
double ReadActualNumber(ScriptWords& words) {
    const std::string actualValue = ReadActualValue(words);
    if (const std::optional<double> number = Value(actualValue).ToNumber()) return *number;
    const size_t firstDigit = actualValue.find_first_of("0123456789");
    if (firstDigit == actualValue.npos) throw ScriptError{"expected a number, found " + actualValue};
    return std::strtod(actualValue.c_str() + firstDigit, nullptr);
}

void SetVariable(ScriptWords& words) {
    const std::string name = words.ReadNextText();
    const double number = ReadActualNumber(words);
    const auto isSameOrUnused = [&](const Variable& variable) { return variable.Name == name || !*variable.Name; };
    Variable* variable = std::ranges::find_if(shared->Variables, isSameOrUnused);
    if (variable == std::end(shared->Variables)) throw ScriptError{"there are too many notes"};
    name.copy(variable->Name, sizeof variable->Name - 1);
    variable->Number = number;
}
const ScriptCommand note(
    "note NAME CONDITION",
    "stores the number of a condition: note coins User.Currency.Coin   expect User.Currency.Coin = $coins+80",
    SetVariable);

const ScriptCommand use(
    "use NAME", "runs tests/profiles/NAME.play, which prepares a player or contains frequent steps",
    [](ScriptWords& words) { words.ReadNextText(); },  // ReadScriptFile() has already inserted the commands of the file
    ScriptCommand::Always);

const ScriptCommand seed(
    "seed NUMBER", "sets the seed of all random numbers",
    [](ScriptWords& words) { SeedRandomGenerators(uint64_t(words.ReadNextNumber()) + uint64_t(shared->ProcessCount)); },
    ScriptCommand::RepeatedAfterRestart);

const ScriptCommand otherDevice(
    "device NAME", "continues on another device, which has its own profile",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is still running"};
        options.Folder = Script::Folder + "/devices/" + words.ReadNextText();
    },
    ScriptCommand::RepeatedAfterRestart);

const ScriptCommand profile(
    "profile FOLDER", "copies a profile, as made by --profile, to this device and the simulated servers",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is still running"};
        fs::copy(words.ReadNextText(), options.Folder,
                 fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    },
    ScriptCommand::Always);

const ScriptCommand start(
    "start [SCENE]", "starts the app",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app is already running"};
        std::string scene = words.HasMoreWords() ? words.ReadNextText() : options.FirstScene;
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
                                  int number = int(words.ReadNextNumber());
                                  Preferences::SimulateCrashInWrite(number, ContinueInNewProcess);
                              });

const ScriptCondition hasErrors("errors", "the log contains an error since `start`", [](ScriptWords&) {
    return ScriptResult{!loggedErrors.empty(), loggedErrors.empty() ? "none" : loggedErrors.front()};
});
const ScriptCondition errorCount("error count NUMBER", "the number of errors in the log since `start`",
                                 [](ScriptWords& words) {
                                     return words.ReadComparison().Check(double(loggedErrors.size()));
                                 });
const ScriptCondition logged(
    "logged TEXT", "a line of the log since `start` contains the text", [](ScriptWords& words) {
        std::string text = words.ReadNextText();
        bool isLogged = std::ranges::any_of(logLines, [&](auto& line) { return line.find(text) != line.npos; });
        return ScriptResult{isLogged, logLines.empty() ? "an empty log" : "the last line " + logLines.back()};
    });
}  // namespace
