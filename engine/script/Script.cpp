// The commands and conditions of test scripts. Static objects register them, and scripts find them by name.
#include "engine/script/Script.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {
// The name of the condition "RECORD.FIELD NUMBER". Its usage starts with a placeholder instead of a name.
constexpr const char* RecordFieldCondition = "";

// Returns all commands or all conditions by name.
template <class T>
std::map<std::string, const T*>& GetRegistry() {
    static std::map<std::string, const T*> registry;
    return registry;
}

// Returns the name in a usage text. It consists of the lower-case words before the first placeholder: "dump record" in
// "dump record NAME".
std::string GetNameInUsage(const std::string& usage) {
    const size_t placeholder = usage.find_first_not_of("abcdefghijklmnopqrstuvwxyz ");
    if (placeholder == std::string::npos) return usage;
    const std::string name = usage.substr(0, placeholder);
    return name.substr(0, name.rfind(' '));
}

template <class T>
void Register(const T& entry) {
    const std::string name = GetNameInUsage(entry.Usage);
    const bool isNew = GetRegistry<T>().try_emplace(name, &entry).second;
    if (!isNew) throw std::logic_error("test scripts have two commands or two conditions called " + name);
}

// Reads the name of a command or condition, which consists of at most `wordCount` words. Returns nullptr and reads
// nothing if there is no such name.
template <class T>
const T* TryToReadName(ScriptWords& words, int wordCount) {
    ScriptWords remainingWords = words;
    std::string name = remainingWords.ReadNextText();
    for (int i = 1; i < wordCount && remainingWords.HasMoreWords(); i++) name += " " + remainingWords.ReadNextText();
    auto entry = GetRegistry<T>().find(name);
    if (entry == GetRegistry<T>().end()) return nullptr;
    words = remainingWords;
    return entry->second;
}

// Reads one or two words and returns the command or condition with this name. `kind` is "command" or "condition", for
// the error message.
template <class T>
const T& ReadRegistered(const std::string& kind, ScriptWords& words) {
    if (const T* entry = TryToReadName<T>(words, 2)) return *entry;
    if (const T* entry = TryToReadName<T>(words, 1)) return *entry;

    const std::string unknownName = ScriptWords(words).ReadNextText();
    const bool isRecordField = unknownName.find('.') != unknownName.npos;  // such as User.Currency.Coin
    const auto recordFieldCondition = GetRegistry<T>().find(RecordFieldCondition);
    if (isRecordField && recordFieldCondition != GetRegistry<T>().end()) return *recordFieldCondition->second;
    throw ScriptError{"there is no " + kind + " " + unknownName};
}

template <class T>
void AppendHelp(const char* title, std::string& text) {
    constexpr int helpColumn = 40, minDistance = 2;
    text += title;
    for (auto& [name, entry] : GetRegistry<T>()) {
        int spaces = std::max<int>(minDistance, helpColumn - int(entry->Usage.size()));
        text += "  " + entry->Usage + std::string(spaces, ' ') + entry->Help + "\n";
    }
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
const ScriptCommand& ReadCommand(ScriptWords& words) { return ReadRegistered<ScriptCommand>("command", words); }
const ScriptCondition& ReadCondition(ScriptWords& words) { return ReadRegistered<ScriptCondition>("condition", words); }

std::string GetCommandHelp() {
    std::string text;
    AppendHelp<ScriptCommand>("Commands of test scripts, separated by two or more spaces:\n", text);
    AppendHelp<ScriptCondition>(
        "\nConditions for `expect` and `until`. `no` negates a condition. NUMBER and TEXT may follow an operator such "
        "as >= or !=:\n",
        text);
    return text;
}
}  // namespace Script
