// The commands and conditions of test scripts. Each of them is a global object, which registers itself by its name. The
// name consists of the lower-case words at the start of its usage: "dump record NAME" defines `dump record`. So the
// help always shows the name that works.
#include "engine/script/Script.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {
// Returns all commands or all conditions by name.
template <class T>
std::map<std::string, const T*>& GetRegistry() {
    static std::map<std::string, const T*> registry;
    return registry;
}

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

// Reads a name of at most `wordCount` words. Returns nullptr and reads nothing if there is no such name.
template <class T>
const T* TryToReadWords(ScriptWords& words, int wordCount) {
    ScriptWords remainingWords = words;
    std::string name = remainingWords.ReadNextText();
    for (int i = 1; i < wordCount && remainingWords.HasMoreWords(); i++) name += " " + remainingWords.ReadNextText();
    auto entry = GetRegistry<T>().find(name);
    if (entry == GetRegistry<T>().end()) return nullptr;
    words = remainingWords;
    return entry->second;
}

// Reads the longest possible name, so that `finish zone` is not read as `finish`. Returns nullptr and reads nothing if
// there is no such name.
template <class T>
const T* TryToReadName(ScriptWords& words) {
    const T* entry = TryToReadWords<T>(words, 2);
    return entry ? entry : TryToReadWords<T>(words, 1);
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
    // The condition `RECORD.FIELD NUMBER` has no lower-case words at its start, so its name is empty. It reads the
    // field itself, such as User.Currency.Coin.
    constexpr const char* recordFieldName = "";
    const auto recordField = GetRegistry<ScriptCondition>().find(recordFieldName);
    const bool isRecordField = unknownName.find('.') != unknownName.npos;
    if (isRecordField && recordField != GetRegistry<ScriptCondition>().end()) return *recordField->second;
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
