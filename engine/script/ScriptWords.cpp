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
    const std::optional<double> actualNumber = Value(actual).ToNumber(), expectedNumber = Value(expected).ToNumber();
    if (actualNumber && expectedNumber) return *actualNumber <=> *expectedNumber;
    return JoinLines(actual) == expected ? std::partial_ordering::equivalent : std::partial_ordering::unordered;
}

bool IsOperatorTrue(const std::string& comparisonOperator, std::partial_ordering order) {
    if (comparisonOperator == "<") return order < 0;
    if (comparisonOperator == "<=") return order <= 0;
    if (comparisonOperator == ">") return order > 0;
    if (comparisonOperator == ">=") return order >= 0;
    if (comparisonOperator == "!=") return order != 0;
    return order == 0;  // ReadComparison() accepts only one other operator, which is "="
}
}  // namespace

// A word in quotes has only its opening quotation mark, which shows that the word is a text.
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
    const std::string word = ReadNextText();
    const std::optional<double> number = Value(word).ToNumber();
    if (!number) throw ScriptError{"expected a number, found " + word};
    return *number;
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

ScriptResult ScriptWords::Comparison::Check(const std::string& actual) const {
    return {IsOperatorTrue(Operator, Compare(actual, Expected)), actual};
}

// Compares the rounded number, because the error message shows only this number.
ScriptResult ScriptWords::Comparison::Check(double actual) const { return Check(FormatNumber(actual, "0.####")); }
