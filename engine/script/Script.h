#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

// Play scripts: a text that plays the game as a person would, and says what must be seen. Each room adds the words that
// belong to it, beside the thing they are about:
//
//     static const ScriptCommand hurt("hurt AMOUNT", "takes health from the hero", [](ScriptWords& words) {
//         Player::S().TakeDamage(words.ReadNumber());
//     });
//     static const ScriptCondition hp("hp >= NUMBER", "the hero has so much health", [](ScriptWords& words) {
//         auto compare = words.ReadComparison();
//         return compare(Player::S().Hp);
//     });

// What is so, and what was there to see.
struct ScriptResult {
    bool IsTrue;
    std::string Actual;
};

// What cannot be done, or is not as expected. Ends the script.
struct ScriptError {
    std::string Message;
    bool MayChange = false;  // `until` waits for it
};

// The words behind a command, read from left to right. One that is missing or does not fit ends the script.
class ScriptWords {
public:
    // Quoted ones begin with their quotes.
    explicit ScriptWords(std::vector<std::string> words) : words(std::move(words)) {}

    bool HasMore() const { return at < words.size(); }
    std::string ReadText();
    // Reads a text that the player sees. "@KEY;ARGUMENT;..." is the game's text with that key, in the current language.
    std::string ShownText();
    double ReadNumber();
    // Takes the next word if it is this one.
    bool SkipWord(std::string_view word);
    // Whether the next word stands in quotes.
    bool IsQuoted() const { return HasMore() && words[at].starts_with('"'); }

    // Reads `>= 100`, `!= Silver` or a plain value. A question reads all its words before it looks for anything.
    struct Comparison {
        std::string Operator, Expected;
        ScriptResult operator()(const std::string& found) const;
        ScriptResult operator()(double found) const;
    };
    Comparison ReadComparison();

private:
    std::vector<std::string> words;
    size_t at = 0;
};

// Something to do. Its name is the small words that the usage begins with: "dump record NAME" is `dump record`.
struct ScriptCommand {
    enum When {
        InApp,   // needs the app to run
        Owned,   // needs what the player owns; the app is begun for it if it does not run
        Always,  // also before `start` and after `quit`
        Lasting  // sets the world around the app, which stays so when the app ends and begins again
    };
    ScriptCommand(std::string usage, std::string help, std::function<void(ScriptWords&)> run, When when = InApp);

    const std::string Usage, Help;
    const std::function<void(ScriptWords&)> Run;
    const When AvailableWhen;
};

// Something that `expect` demands now and `until` waits for; `no` before it turns it round.
struct ScriptCondition {
    ScriptCondition(std::string usage, std::string help, std::function<ScriptResult(ScriptWords&)> evaluate);

    const std::string Usage, Help;
    const std::function<ScriptResult(ScriptWords&)> Evaluate;
};

namespace Script {
// `shot` takes no pictures: with many of them a play is several times as quick.
inline bool SkipsScreenshots = false;
// What the world around all devices of a script keeps lies here; empty where no script plays.
inline std::string Folder;

// Takes the name of a command or question from the words.
const ScriptCommand& ReadCommand(ScriptWords& words);
const ScriptCondition& ReadCondition(ScriptWords& words);
// All commands and questions with their usage.
std::string GetHelp();

// Removes color tags like <color=#FFF115> from a text.
std::string WithoutTags(std::string text);

// Lets some seconds pass, for the app and for the world around it.
void RunFor(double seconds);
// Lets time pass until the answer is yes, or for so many seconds. Returns the last answer.
ScriptResult WaitUntil(const std::function<ScriptResult()>& condition, double timeout);

// The errors that the log has told of since the app began.
const std::vector<std::string>& GetErrors();
// For a long command under which the app has ended: begins the app again, and then the command, which learns by
// GetCompletedSteps how far it had come (1 or more).
[[noreturn]] void RestartCommand(int completedSteps);
int GetCompletedSteps();

// Remembers what was posted in this step.
void RecordEvents();

// Keeps a thumb on the joystick, pulled to the right and up; lifts it for {0, 0}. False: there is no joystick now.
bool Steer(Vec direction);
// Presses what has that name if a finger can reach it at this moment. False: it cannot.
bool Press(const std::string& name);
}  // namespace Script
