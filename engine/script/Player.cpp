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

// The app lives in a child process and really dies with it, by `quit`, `kill` or a crash. The next child goes on with
// the next command, and finds what the device would have kept.
namespace {
// What outlives the app beside its folder.
struct Device {
    size_t Next = 0;  // command
    int Lives = 0;    // of the app
    int Done = 0;     // of a command that goes on after the app has ended
    Clock::Snapshot Clocks;
    struct {
        char Name[20];
        double Number;
    } Notes[20] = {};
};

ScriptOptions options;
std::vector<ScriptLine> commands;
Device* device;
std::vector<std::string> errors, lines;  // of the log
bool aside = false;                      // the app runs only for what the player owns

[[noreturn]] void EndLife(int result) {
    std::fflush(nullptr);
    std::quick_exit(result);
}

constexpr int HandOver = 3;  // what a child ends with when the next one shall go on
[[noreturn]] void Die() {
    if (!aside) device->Clocks = Clock::TakeSnapshot();
    EndLife(HandOver);
}

void Step() {
    App::RunStep();
    Script::RecordEvents();
}

// "80", or what was noted as "$coins".
double NumberOf(const std::string& text) {
    double number;
    if (Value(text).ToNumber(number)) return number;
    for (auto& note : device->Notes)
        if (text.substr(1) == note.Name && *note.Name) return note.Number;
    throw ScriptError{"nothing was noted as " + text};
}

// "$coins+$prize+80" is that sum, and "Currency;Coin;$coins" holds one. "$4.99" is a price.
std::string Worth(const std::string& word) {
    size_t at = word.find('$');
    if (at == word.npos || !std::isalpha(word[at + 1])) return word;
    double sum = 0;
    std::istringstream parts(word.substr(at));
    for (std::string part; std::getline(parts, part, '+');) sum += NumberOf(part);
    return word.substr(0, at) + FormatNumber(sum, "0.####");
}

int Fail(const ScriptLine& at, const std::string& what) {
    std::string said;
    for (auto& word : at.Words) said += (said.empty() ? "" : " ") + word + (word[0] == '"' ? "\"" : "");
    std::fprintf(stderr, "%s: %s: %s\n", at.Place.c_str(), said.c_str(), what.c_str());
    if (!at.IncludedFrom.empty()) std::fprintf(stderr, "  used at %s\n", at.IncludedFrom.c_str());
    for (auto& error : errors) std::fprintf(stderr, "  the log told of an error: %s\n", error.c_str());
    return 1;
}

void Begin(const std::string& scene) {
    if (!App::Start(options.Folder, scene)) throw ScriptError{"there is no scene " + scene};
    Script::RunFor(2 * Time::Step);  // the scene comes in, then it starts
}

// Begins the app only for what the player owns: `set` and `give` work before `start`. No time passes meanwhile.
void BeginAside() {
    aside = true;
    device->Clocks = Clock::TakeSnapshot();
    Begin(options.FirstScene);
    const EventBase* loaded = EventBase::Find(options.LoadedEvent);
    Script::WaitUntil([&] { return ScriptResult{loaded->Posts > 0, ""}; }, 30);
}

// Ends it again, and lets the next life go on with this command.
[[noreturn]] void EndAside() {
    device->Next--;
    App::Quit();
    Die();
}

void Run(const ScriptLine& command) {
    std::vector<std::string> said;
    for (auto& word : command.Words) said.push_back(Worth(word));
    ScriptWords words(said);
    const ScriptCommand& known = Script::ReadCommand(words);
    bool isOwned = known.AvailableWhen == ScriptCommand::Owned;
    if (isOwned && !App::IsRunning()) BeginAside();
    if (!isOwned && aside && said[0] != "use") EndAside();
    if (known.AvailableWhen == ScriptCommand::InApp && !App::IsRunning()) throw ScriptError{"the app does not run"};
    known.Run(words);
    if (words.HasMore())
        throw ScriptError{"more was said than is understood: " + known.Usage + " (two blanks part commands)"};
}

// One life of the app, from where the last one ended.
int Live() {
    static const Hold listens = AddLogListener([](LogKind kind, const std::string& line) {
        if (IsError(kind)) errors.push_back(line);
        lines.push_back(line);
    });
    SetLogPrinting(false);
    if (!options.WindowTitle.empty() && !Window::Open(options.WindowTitle.c_str())) return 1;
    SeedRandom(options.Seed + uint64_t(device->Lives));
    Clock::RestoreSnapshot(device->Clocks);
    device->Lives++;
    if (options.OnAppStarted) options.OnAppStarted(options.Folder);
    for (size_t i = 0; i < device->Next; i++)
        if (commands[i].FindCommand().AvailableWhen == ScriptCommand::Lasting) Run(commands[i]);
    if (device->Done > 0) Begin(options.FirstScene);
    while (device->Next < commands.size()) {
        const ScriptLine& command = commands[device->Next++];
        try {
            Run(command);
            device->Done = 0;
        } catch (const ScriptError& fault) {
            return Fail(command, fault.Message);
        } catch (const std::exception& error) {
            return Fail(command, error.what());
        }
    }
    return 0;
}

int LiveAgainAndAgain() {
    void* shared = mmap(nullptr, sizeof(Device), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    device = new (shared) Device;
    Clock::StartSimulation(DateTime(2026, 1, 5, 8));
    device->Clocks = Clock::TakeSnapshot();
    for (;;) {
        pid_t app = fork();
        if (app == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // whoever stops the script stops the game
            EndLife(Live());
        }
        int status = 0;
        waitpid(app, &status, 0);
        if (!WIFEXITED(status) || WEXITSTATUS(status) > HandOver) return Fail(commands[device->Next - 1], "it crashed");
        if (WEXITSTATUS(status) != HandOver) return WEXITSTATUS(status);
    }
}
}  // namespace

int PlayScript(const ScriptOptions& with) {
    options = with;
    try {
        commands = ReadScript(options.File);
    } catch (const ScriptError& fault) {
        std::fprintf(stderr, "%s\n", fault.Message.c_str());
        return 1;
    }
    for (auto& command : commands) {
        try {
            command.FindCommand();
        } catch (const ScriptError& fault) {
            return Fail(command, fault.Message);
        }
    }

    bool fresh = options.Folder.empty();
    if (fresh) options.Folder = CreateTemporaryFolder();
    fs::create_directories(options.Folder);
    Script::Folder = options.Folder;
    int result = LiveAgainAndAgain();
    if (fresh) fs::remove_all(options.Folder);
    return result;
}

namespace Script {
void RunFor(double seconds) {
    for (long steps = std::lround(seconds * Time::StepsPerSecond); steps > 0; steps--) Step();
}

ScriptResult WaitUntil(const std::function<ScriptResult()>& condition, double timeout) {
    ScriptResult answer = condition();
    for (long steps = std::lround(timeout * Time::StepsPerSecond); steps > 0 && !answer.IsTrue; steps--) {
        Step();
        answer = condition();
    }
    return answer;
}

const std::vector<std::string>& GetErrors() { return errors; }

void RestartCommand(int completedSteps) {
    device->Done = completedSteps;
    device->Next--;
    Die();
}

int GetCompletedSteps() { return device->Done; }
}  // namespace Script

namespace {
void Note(ScriptWords& words) {
    std::string name = words.ReadText();
    std::vector<std::string> asked;
    while (words.HasMore()) asked.push_back(words.ReadText());
    asked.push_back("\"");  // nothing is expected
    ScriptWords question(asked);
    std::string found = Script::ReadCondition(question).Evaluate(question).Actual;
    size_t digit = found.find_first_of("0123456789");
    if (digit == found.npos) throw ScriptError{"there was no number but " + found};
    auto note = std::ranges::find_if(device->Notes, [&](auto& n) { return n.Name == name || !*n.Name; });
    if (note == std::end(device->Notes)) throw ScriptError{"there are too many notes"};
    name.copy(note->Name, sizeof note->Name - 1);
    note->Number = std::strtod(found.c_str() + digit, nullptr);
}
const ScriptCommand note(
    "note NAME CONDITION",
    "stores the number of a condition: note coins User.Currency.Coin   expect User.Currency.Coin = $coins+80", Note);

const ScriptCommand use(
    "use NAME", "runs tests/profiles/NAME.play, which prepares a player or contains frequent steps",
    [](ScriptWords& words) { words.ReadText(); },  // its commands stand before this one since the script was read
    ScriptCommand::Always);

const ScriptCommand seed(
    "seed NUMBER", "sets the seed of all random numbers",
    [](ScriptWords& words) { SeedRandom(uint64_t(words.ReadNumber()) + uint64_t(device->Lives)); },
    ScriptCommand::Lasting);

const ScriptCommand otherDevice(
    "device NAME", "continues on another device, which has its own profile",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app still runs"};
        options.Folder = Script::Folder + "/devices/" + words.ReadText();
    },
    ScriptCommand::Lasting);

const ScriptCommand profile(
    "profile FOLDER", "copies a profile, as made by --profile, to this device and the simulated servers",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app still runs"};
        fs::copy(words.ReadText(), options.Folder, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    },
    ScriptCommand::Always);

const ScriptCommand start(
    "start [SCENE]", "starts the app",
    [](ScriptWords& words) {
        if (App::IsRunning()) throw ScriptError{"the app runs already"};
        std::string scene = words.HasMore() ? words.ReadText() : options.FirstScene;
        if (scene != options.FirstScene && std::ranges::count(options.IndependentScenes, scene) == 0)
            throw ScriptError{"the app cannot begin with that scene: say `start`, and later `scene " + scene + "`"};
        Begin(scene);
    },
    ScriptCommand::Always);

const ScriptCommand quit("quit", "closes the app, as a player does", [](ScriptWords&) {
    App::Quit();
    Die();
});

const ScriptCommand killNow("kill", "ends the app at once, as a crash does", [](ScriptWords&) { Die(); });
const ScriptCommand killLater("kill write NUMBER", "ends the app during a write to its storage: 1 is the next write",
                              [](ScriptWords& words) {
                                  Preferences::SimulateCrashInWrite(int(words.ReadNumber()), Die);
                              });

const ScriptCondition loggedErrors("errors", "the log contains an error since `start`", [](ScriptWords&) {
    return ScriptResult{!errors.empty(), errors.empty() ? "none" : errors.front()};
});
const ScriptCondition errorCount("error count NUMBER", "the number of errors in the log since `start`",
                                 [](ScriptWords& words) { return words.ReadComparison()(double(errors.size())); });
const ScriptCondition logged(
    "logged TEXT", "a line of the log since `start` contains the text", [](ScriptWords& words) {
        std::string text = words.ReadText();
        bool found = std::ranges::any_of(lines, [&](auto& line) { return line.find(text) != line.npos; });
        return ScriptResult{found, lines.empty() ? "nothing" : "as the last line: " + lines.back()};
    });
}  // namespace
