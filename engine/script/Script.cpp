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

// Reads a name that consists of one or two words. `kind` is used in the error message.
template <class T>
const T& ReadRegistered(const char* kind, ScriptWords& words) {
    auto& registry = GetRegistry<T>();
    const ScriptWords start = words;
    std::string firstWord = words.ReadText();
    ScriptWords afterSecondWord = words;
    auto found =
        afterSecondWord.HasMoreWords() ? registry.find(firstWord + " " + afterSecondWord.ReadText()) : registry.end();
    if (found != registry.end()) words = afterSecondWord;
    else found = registry.find(firstWord);
    bool isRecordField = found == registry.end() && firstWord.find('.') != firstWord.npos;
    if (isRecordField) {  // a field such as User.Currency.Coin; the condition for fields has an empty name
        found = registry.find("");
        words = start;
    }
    if (found == registry.end()) throw ScriptError{std::string("there is no ") + kind + " " + firstWord};
    return *found->second;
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

std::string ScriptWords::ReadText() {
    if (!HasMoreWords()) throw ScriptError{"a word is missing at the end of the command"};
    const std::string& word = words[index++];
    return word.substr(word.starts_with('"'));
}

std::string ScriptWords::ReadTranslatedText() {
    std::string text = ReadText();
    if (!text.starts_with('@')) return text;
    std::istringstream parts(text.substr(1));
    std::string key, argument;
    std::getline(parts, key, ';');
    if (!Translations::GetLanguagesMissingTerm(key).empty()) throw ScriptError{"there is no text with the key " + key};
    Value::List arguments;
    while (std::getline(parts, argument, ';')) arguments.emplace_back(argument);
    std::string shownText = Script::RemoveTags(FormatText(Tr(key), arguments));
    std::ranges::replace(shownText, '\n', ' ');
    return shownText;
}

double ScriptWords::ReadNumber() {
    double number;
    std::string word = ReadText();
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
        if (TrySkipWord(symbol)) return {symbol, ReadTranslatedText()};
    return {"=", ReadTranslatedText()};
}

ScriptResult ScriptWords::Comparison::operator()(const std::string& actual) const {
    static const std::map<std::string, bool (*)(std::partial_ordering)> operators = {
        {"=", std::is_eq},    {"!=", std::is_neq}, {"<", std::is_lt},
        {"<=", std::is_lteq}, {">", std::is_gt},   {">=", std::is_gteq}};
    double actualNumber, expectedNumber;
    std::partial_ordering order = std::partial_ordering::unordered;
    if (Value(actual).ToNumber(actualNumber) && Value(Expected).ToNumber(expectedNumber)) {
        order = actualNumber <=> expectedNumber;
    } else {
        std::string singleLine = actual;  // scripts write a space instead of a line break
        std::ranges::replace(singleLine, '\n', ' ');
        if (singleLine == Expected) order = std::partial_ordering::equivalent;
    }
    return {operators.at(Operator)(order), actual};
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
    size_t start = text.find('<');
    while (start != std::string::npos) {
        size_t end = text.find('>', start);
        if (end == std::string::npos) break;
        text.erase(start, end + 1 - start);
        start = text.find('<', start);
    }
    return text;
}

std::string GetCommandHelp() {
    std::string text;
    AppendHelp<ScriptCommand>("Commands of play scripts, separated by two or more spaces:\n", text);
    AppendHelp<ScriptCondition>(
        "\nConditions for `expect` and `until`. `no` negates a condition. NUMBER and TEXT may follow an operator such "
        "as >= or !=:\n",
        text);
    return text;
}
}  // namespace Script
