#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

// Test scripts play the game like a person and check the result. Each part of the game defines its own commands and
// conditions:
//
//     static const ScriptCommand hurt("hurt AMOUNT", "reduces the hero's health", [](ScriptWords& words) {
//         GetPlayer().TakeDamage(words.ReadNextNumber());
//     });
//     static const ScriptCondition hp("hp >= NUMBER", "the hero has this much health", [](ScriptWords& words) {
//         return words.ReadComparison().Check(GetPlayer().Hp);
//     });

// The result of a condition, with the actual value for error messages.
struct ScriptResult {
    bool IsTrue;
    std::string Actual;
};

// Thrown by commands and conditions. Ends the script.
struct ScriptError {
    std::string Message;
    bool IsTemporary = false;  // whether `until` continues to wait, for example for a button that does not exist yet
};

// Reads the words after a command. All Read functions throw a ScriptError if the next word is missing or invalid.
class ScriptWords {
public:
    // Words in quotes must contain their opening quotation mark, but not the closing one.
    explicit ScriptWords(std::vector<std::string> words) : words(std::move(words)) {}

    bool HasMoreWords() const { return index < words.size(); }
    std::string ReadNextText();
    // Reads a text that the player sees. "@KEY;ARGUMENT;..." returns the translation of KEY in the current language.
    std::string ReadNextTranslatedText();
    double ReadNextNumber();
    // Skips the next word if it is `word`. Returns false if the next word is different or missing.
    bool TrySkipWord(std::string_view word);
    // Whether the next word is in quotes.
    bool IsNextWordQuoted() const { return HasMoreWords() && words[index].starts_with('"'); }

    // An operator and an expected value, such as `>= 100` or `!= Silver`.
    struct Comparison {
        std::string Operator, Expected;
        // Compare an actual value with the expected value.
        ScriptResult Check(const std::string& actual) const;
        ScriptResult Check(double actual) const;
    };
    // Reads an operator and an expected value. If the operator is missing, uses `=`. A condition must call this
    // function before it throws a temporary ScriptError. The command `until` catches this error and then reads its
    // timeout, so the timeout must be the next word.
    //
    // Example: `until hp >= 100 30` waits for up to 30 seconds.
    Comparison ReadComparison();

private:
    std::vector<std::string> words;
    size_t index = 0;
};

// A command of test scripts. Its name consists of the lower-case words at the start of `usage`: "dump record NAME"
// defines `dump record`.
struct ScriptCommand {
    enum Availability {
        WhileRunning,  // only while the app is running
        NeedsRecords,  // needs the player's records; starts the app temporarily if it is not running
        Always,        // at any time, also before `start` and after `quit`
        // Available at any time. The command is repeated each time the app restarts, because its effect must outlast
        // the app.
        RepeatedAfterRestart
    };
    ScriptCommand(std::string usage, std::string help, std::function<void(ScriptWords&)> run,
                  Availability availability = WhileRunning);

    const std::string Usage, Help;
    const std::function<void(ScriptWords&)> Run;
    const Availability AvailableWhen;
};

// A condition for `expect` and `until`. The word `no` before it inverts the result.
struct ScriptCondition {
    ScriptCondition(std::string usage, std::string help, std::function<ScriptResult(ScriptWords&)> evaluate);

    const std::string Usage, Help;
    const std::function<ScriptResult(ScriptWords&)> Evaluate;
};

namespace Script {
// Makes the script command `shot` do nothing. Scripts with many screenshots then run several times as fast.
inline bool SkipsScreenshots = false;
// The folder for data that all simulated devices of a test script share, such as the data of the simulated servers.
// Empty if no script is running.
inline std::string Folder;

// Read the name of a command or condition. Throw a ScriptError if it is unknown.
const ScriptCommand& ReadCommand(ScriptWords& words);
const ScriptCondition& ReadCondition(ScriptWords& words);
// Returns the usage of all commands and conditions.
std::string GetCommandHelp();

// Simulates the game for this duration.
void SimulateGame(double seconds);
// Simulates time until the condition is true, or for `timeout` seconds. Returns the last result of the condition.
ScriptResult WaitUntil(const std::function<ScriptResult()>& condition, double timeout);

// Returns the errors that were logged since the app started.
const std::vector<std::string>& GetLoggedErrors();
// Ends this process, starts the app in a new process, and runs the current command there again. Long commands use this
// function to continue after the app has quit. `completedSteps` must be at least 1.
[[noreturn]] void ContinueCommandInNewProcess(int completedSteps);
// Returns the number that the previous process passed to ContinueCommandInNewProcess(). Returns 0 if the current
// command has not been continued in a new process.
int GetStepsCompletedBeforeRestart();

// Records which events were posted in this step, for `dump events`.
void RecordPostedEvents();

// Steers with the joystick until the next call. `direction` points to the right and up, and {0, 0} releases the
// joystick. Returns false if there is no joystick.
bool MoveJoystick(Vec direction);
// Taps the object with this name without simulating any time. Returns false and scrolls the object into view if it
// cannot be pressed yet.
bool PressObject(const std::string& objectName);
}  // namespace Script
