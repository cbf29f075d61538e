#include "engine/script/Script.h"

#include <sstream>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"

namespace {
// Returns all commands or all conditions by name. Static objects register themselves here.
template <class T>
std::map<std::string, const T*>& GetRegistry() {
    static std::map<std::string, const T*> registry;
    return registry;
}
// Returns the lower-case words at the start of a usage text.
std::string GetName(const std::string& usage) {
    size_t placeholder = usage.find_first_not_of("abcdefghijklmnopqrstuvwxyz ");
    if (placeholder == std::string::npos) return usage;
    std::string name = usage.substr(0, placeholder);
    return name.substr(0, name.rfind(' '));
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
    const auto conditionForFields = GetRegistry<T>().find("");
    if (isRecordField && conditionForFields != GetRegistry<T>().end()) return *conditionForFields->second;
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

std::string JoinLines(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    return text;
}

// Returns the text that the player sees for "KEY;ARGUMENT;...", in a single line.
std::string TranslateKeyWithArguments(const std::string& keyAndArguments) {
    std::istringstream parts(keyAndArguments);
    std::string key, argument;
    std::getline(parts, key, ';');
    if (!Translations::GetLanguagesMissingTerm(key).empty()) throw ScriptError{"there is no text with the key " + key};
    Value::List arguments;
    while (std::getline(parts, argument, ';')) arguments.emplace_back(argument);
    return JoinLines(Script::RemoveTags(FormatText(Tr(key), arguments)));
}

// Compares numbers by value. Different texts have no order.
std::partial_ordering Compare(const std::string& actual, const std::string& expected) {
    double actualNumber, expectedNumber;
    const bool areNumbers = Value(actual).ToNumber(actualNumber) && Value(expected).ToNumber(expectedNumber);
    if (areNumbers) return actualNumber <=> expectedNumber;
    return JoinLines(actual) == expected ? std::partial_ordering::equivalent : std::partial_ordering::unordered;
}
}  // namespace

std::string ScriptWords::ReadNextText() {
    if (!HasMoreWords()) throw ScriptError{"a word is missing at the end of the command"};
    const std::string& word = words[index++];
    return word.substr(word.starts_with('"'));
}

std::string ScriptWords::ReadNextTranslatedText() {
    const std::string text = ReadNextText();
    const bool isKey = text.starts_with('@');
    return isKey ? TranslateKeyWithArguments(text.substr(1)) : text;
}

double ScriptWords::ReadNextNumber() {
    double number;
    std::string word = ReadNextText();
    if (!Value(word).ToNumber(number)) throw ScriptError{"expected a number, found " + word};
    return number;
}

bool ScriptWords::TrySkipWord(std::string_view word) {
    bool isNext = HasMoreWords() && words[index] == word;
    if (isNext) index++;
    return isNext;
}

ScriptWords::Comparison ScriptWords::ReadComparison() {
    for (const char* symbol : {">=", "<=", ">", "<", "!=", "="})
        if (TrySkipWord(symbol)) return {symbol, ReadNextTranslatedText()};
    return {"=", ReadNextTranslatedText()};
}

ScriptResult ScriptWords::Comparison::operator()(const std::string& actual) const {
    static const std::map<std::string, bool (*)(std::partial_ordering)> operators = {
        {"=", std::is_eq},    {"!=", std::is_neq}, {"<", std::is_lt},
        {"<=", std::is_lteq}, {">", std::is_gt},   {">=", std::is_gteq}};
    const auto isExpectedOrder = operators.at(Operator);
    return {isExpectedOrder(Compare(actual, Expected)), actual};
}
ScriptResult ScriptWords::Comparison::operator()(double actual) const {
    return (*this)(FormatNumber(actual, "0.####"));
}

ScriptCommand::ScriptCommand(std::string usage, std::string help, std::function<void(ScriptWords&)> run,
                             Availability availability)
    : Usage(std::move(usage)), Help(std::move(help)), Run(std::move(run)), AvailableWhen(availability) {
    GetRegistry<ScriptCommand>()[GetName(Usage)] = this;
}
ScriptCondition::ScriptCondition(std::string usage, std::string help,
                                 std::function<ScriptResult(ScriptWords&)> evaluate)
    : Usage(std::move(usage)), Help(std::move(help)), Evaluate(std::move(evaluate)) {
    GetRegistry<ScriptCondition>()[GetName(Usage)] = this;
}

namespace Script {
const ScriptCommand& ReadCommand(ScriptWords& words) { return ReadRegistered<ScriptCommand>("command", words); }
const ScriptCondition& ReadCondition(ScriptWords& words) { return ReadRegistered<ScriptCondition>("condition", words); }

std::string RemoveTags(std::string text) {
    size_t tagStart = text.find('<');
    size_t tagEnd = text.find('>', tagStart);
    while (tagEnd != text.npos) {
        text.erase(tagStart, tagEnd + 1 - tagStart);
        tagStart = text.find('<', tagStart);
        tagEnd = text.find('>', tagStart);
    }
    return text;
}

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
