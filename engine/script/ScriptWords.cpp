// Reads what follows the name of a command in a test script: texts, numbers and comparisons.
#include "engine/script/Script.h"

#include <map>
#include <sstream>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"
#include "engine/pictures/TaggedText.h"

namespace {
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
    return JoinLines(RemoveTags(FormatText(Tr(key), arguments)));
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
    const bool isQuoted = word.starts_with('"');
    return isQuoted ? word.substr(1) : word;
}

std::string ScriptWords::ReadNextTranslatedText() {
    const std::string text = ReadNextText();
    const bool isKey = text.starts_with('@');
    return isKey ? TranslateKeyWithArguments(text.substr(1)) : text;
}

double ScriptWords::ReadNextNumber() {
    double number = 0;
    const std::string word = ReadNextText();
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
