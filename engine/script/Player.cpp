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
// A number that the command `note` has saved.
struct Note {
    char Name[20] = "";  // empty = unused entry
    double Number = 0;
};

// State in shared memory, which all child processes use.
struct DeviceState {
    size_t NextCommand = 0;  // index in `commands`
    int ProcessCount = 0;
    int CompletedSteps = 0;  // completed steps of a command that RestartAppAndRepeatCommand() continues
    Clock::Snapshot Clocks;
    Note Notes[20];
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
    const std::string noteName = text.substr(1);
    for (const Note& note : device->Notes)
        if (note.Name == noteName && !noteName.empty()) return note.Number;
    throw ScriptError{"there is no note " + text};
}

// Replaces notes at the end of a word with their value or their sum, for example in "$coins+$prize+80" or
// "Currency;Coin;$coins". Prices such as "$4.99" do not change.
std::string ReplaceNotes(const std::string& word) {
    const size_t firstNote = word.find('$');
    const bool hasNotes = firstNote != word.npos && std::isalpha(word[firstNote + 1]);
    if (!hasNotes) return word;
    double sum = 0;
    std::istringstream summands(word.substr(firstNote));
    for (std::string summand; std::getline(summands, summand, '+');) sum += GetNumber(summand);
    return word.substr(0, firstNote) + FormatNumber(sum, "0.####");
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

// Starts the app for a command that needs the player's records. The next command that does not need them ends it.
void StartOrEndTemporaryRun(const ScriptLine& line, const ScriptCommand& command) {
    const bool needsRecords = command.AvailableWhen == ScriptCommand::NeedsRecords;
    const bool canRunAnywhere = needsRecords || line.IsInclude();
    if (needsRecords && !App::IsRunning()) StartTemporaryRun();
    if (isTemporaryRun && !canRunAnywhere) EndTemporaryRun();
}

void RunCommand(const ScriptLine& line) {
    std::vector<std::string> wordsWithoutNotes;
    for (const std::string& word : line.Words) wordsWithoutNotes.push_back(ReplaceNotes(word));
    ScriptWords words(wordsWithoutNotes);
    const ScriptCommand& command = Script::ReadCommand(words);
    StartOrEndTemporaryRun(line, command);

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
void RepeatLastingCommands() {
    for (size_t i = 0; i < device->NextCommand; i++) {
        const bool isLasting = commands[i].GetCommand().AvailableWhen == ScriptCommand::RepeatedAfterRestart;
        if (isLasting) RunCommand(commands[i]);
    }
}

void CaptureLog() {
    static const Hold logListener = AddLogListener([](LogKind kind, const std::string& line) {
        if (IsError(kind)) loggedErrors.push_back(line);
        logLines.push_back(line);
    });
    SetStderrLogging(false);
}

// Runs the script from the next command in a new process. Returns the exit code.
int RunProcess() {
    CaptureLog();
    const bool hasWindow = !options.WindowTitle.empty();
    if (hasWindow && !Window::Open(options.WindowTitle.c_str())) return EXIT_FAILURE;
    SeedRandomGenerators(options.Seed + uint64_t(device->ProcessCount));
    Clock::RestoreSnapshot(device->Clocks);
    device->ProcessCount++;
    if (options.OnAppStarted) options.OnAppStarted(options.Folder);
    RepeatLastingCommands();

    const bool continuesCommand = device->CompletedSteps > 0;
    if (continuesCommand) StartApp(options.FirstScene);
    while (device->NextCommand < commands.size()) {
        const ScriptLine& command = commands[device->NextCommand];
        device->NextCommand++;
        if (!TryToRunCommand(command)) return EXIT_FAILURE;
        device->CompletedSteps = 0;
    }
    return EXIT_SUCCESS;
}

// Runs a child process until it ends. Returns its exit code, or nullopt if it has crashed.
std::optional<int> RunChildProcess() {
    const pid_t child = fork();
    const bool isChild = child == 0;
    if (isChild) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);  // ends the child process if this process is killed
        ExitProcess(RunProcess());
    }
    int status = 0;
    waitpid(child, &status, 0);
    const bool hasCrashed = !WIFEXITED(status) || WEXITSTATUS(status) > ContinueExitCode;
    if (hasCrashed) return {};
    return WEXITSTATUS(status);
}

// Runs child processes one after the other until the script ends. Returns the exit code.
int RunAllProcesses() {
    void* sharedMemory = mmap(nullptr, sizeof(DeviceState), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    device = new (sharedMemory) DeviceState;
    Clock::StartSimulatedClocks(DateTime(2026, 1, 5, 8));
    device->Clocks = Clock::TakeSnapshot();

    std::optional<int> exitCode = ContinueExitCode;
    while (exitCode == ContinueExitCode) exitCode = RunChildProcess();
    if (exitCode) return *exitCode;
    const ScriptLine& crashedCommand = commands[device->NextCommand - 1];
    PrintError(crashedCommand, "the game has crashed");
    return EXIT_FAILURE;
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
    const int exitCode = RunAllProcesses();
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

void RestartAppAndRepeatCommand(int completedSteps) {
    device->CompletedSteps = completedSteps;
    device->NextCommand--;
    ContinueInNewProcess();
}

int GetCompletedSteps() { return device->CompletedSteps; }
}  // namespace Script

namespace {
// Reads a condition without its expected value. Returns the number in its actual value.
double ReadActualNumber(ScriptWords& words) {
    std::vector<std::string> conditionWords;
    while (words.HasMoreWords()) conditionWords.push_back(words.ReadText());
    const std::string emptyExpectedValue = "\"";
    conditionWords.push_back(emptyExpectedValue);

    ScriptWords condition(conditionWords);
    const std::string actual = Script::ReadCondition(condition).Evaluate(condition).Actual;
    const size_t firstDigit = actual.find_first_of("0123456789");
    if (firstDigit == actual.npos) throw ScriptError{"expected a number, found " + actual};
    return std::strtod(actual.c_str() + firstDigit, nullptr);
}

void AddNote(ScriptWords& words) {
    const std::string name = words.ReadText();
    const double number = ReadActualNumber(words);
    const auto isSameOrUnused = [&](const Note& note) { return note.Name == name || !*note.Name; };
    Note* note = std::ranges::find_if(device->Notes, isSameOrUnused);
    if (note == std::end(device->Notes)) throw ScriptError{"there are too many notes"};
    name.copy(note->Name, sizeof note->Name - 1);
    note->Number = number;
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
