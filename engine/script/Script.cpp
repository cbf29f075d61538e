// The commands and conditions of test scripts. Each of them is a global object, which registers itself by the name in
// its usage. So the help always shows the name that works.
#include "engine/script/Script.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {
// Returns all commands or all conditions by name.
template <class T>
std::map<std::string, const T*>& GetRegistry() {
    static std::map<std::string, const T*> registry;
    return registry;
}

// Returns the name of a command or condition, which is the first word of its usage and all lower-case words after it:
//
//     "wanted NUMBER"         wanted
//     "dump record NAME"      dump record
//     "RECORD.FIELD NUMBER"   RECORD.FIELD
std::string GetNameInUsage(const std::string& usage) {
    auto isLowerCase = [](const std::string& word) {
        return std::ranges::all_of(word, [](char letter) { return letter >= 'a' && letter <= 'z'; });
    };
    std::istringstream words(usage);
    std::string name, word;
    words >> name;
    while (words >> word && isLowerCase(word)) name += " " + word;
    return name;
}

// Runs before main(), so a duplicate name ends the game at its next start, and the developer notices it at once.
template <class T>
void Register(const T& entry) {
    const std::string name = GetNameInUsage(entry.Usage);
    const bool isNew = GetRegistry<T>().try_emplace(name, &entry).second;
    if (!isNew) throw std::logic_error("test scripts have two commands or two conditions called " + name);
}

template <class T>
const T* Find(const std::string& name) {
    const auto entry = GetRegistry<T>().find(name);
    return entry == GetRegistry<T>().end() ? nullptr : entry->second;
}

// Reads the name of a command or condition. Returns nullptr and reads nothing if there is no such name. A name of two
// words has priority, so that `finish zone` is not read as `finish`.
template <class T>
const T* TryToReadName(ScriptWords& words) {
    ScriptWords afterFirstWord = words;
    const std::string firstWord = afterFirstWord.ReadNextText();
    if (afterFirstWord.HasMoreWords()) {
        ScriptWords afterSecondWord = afterFirstWord;
        if (const T* entry = Find<T>(firstWord + " " + afterSecondWord.ReadNextText())) {
            words = afterSecondWord;
            return entry;
        }
    }
    const T* entry = Find<T>(firstWord);
    if (entry) words = afterFirstWord;
    return entry;
}

template <class T>
std::string GetHelp() {
    constexpr int helpColumn = 40, minDistance = 2;
    std::string text;
    for (auto& [name, entry] : GetRegistry<T>()) {
        const int spaces = std::max<int>(minDistance, helpColumn - int(entry->Usage.size()));
        text += "  " + entry->Usage + std::string(spaces, ' ') + entry->Help + "\n";
    }
    return text;
}
}  // namespace

ScriptCommand::ScriptCommand(std::string usage, std::string help, std::function<void(ScriptWords&)> run,
                             Availability availability)
    : Usage(std::move(usage)), Help(std::move(help)), Run(std::move(run)), AvailableWhen(availability) {
    Register(*this);
}
ScriptCondition::ScriptCondition(std::string usage, std::string help,
                                 std::function<ScriptResult(ScriptWords&)> evaluate)
    : Usage(std::move(usage)), Help(std::move(help)), Evaluate(std::move(evaluate)) {
    Register(*this);
}

namespace Script {
const ScriptCommand& ReadCommand(ScriptWords& words) {
    if (const auto* command = TryToReadName<ScriptCommand>(words)) return *command;
    throw ScriptError{"there is no command " + words.ReadNextText()};
}

const ScriptCondition& ReadCondition(ScriptWords& words) {
    if (const auto* condition = TryToReadName<ScriptCondition>(words)) return *condition;
    const std::string unknownName = ScriptWords(words).ReadNextText();
    // A stored value, such as User.Currency.Coin, is a condition without a name of its own. All of them have a common
    // condition, which reads this word itself.
    const bool isStoredValue = unknownName.find('.') != unknownName.npos;
    const auto* storedValue = Find<ScriptCondition>("RECORD.FIELD");
    if (isStoredValue && storedValue) return *storedValue;
    throw ScriptError{"there is no condition " + unknownName};
}

std::string GetCommandHelp() {
    const std::string commandTitle = "Commands of test scripts, separated by two or more spaces:\n";
    const std::string conditionTitle =
        "Conditions for `expect` and `until`. `no` negates a condition. "
        "NUMBER and TEXT may follow an operator such as >= or !=:\n";
    return commandTitle + GetHelp<ScriptCommand>() + "\n" + conditionTitle + GetHelp<ScriptCondition>();
}
}  // namespace Script
