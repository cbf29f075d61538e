#include "engine/script/Script.h"

#include <sstream>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/device/Translations.h"

namespace {
template <class T>
std::map<std::string, const T*>& Known() {
    static std::map<std::string, const T*> byName;
    return byName;
}
std::string NameIn(const std::string& usage) {
    size_t placeholder = usage.find_first_not_of("abcdefghijklmnopqrstuvwxyz ");
    std::string name = usage.substr(0, placeholder);
    size_t end = placeholder == std::string::npos ? name.size() : name.rfind(' ');
    return name.substr(0, end);
}

template <class T>
const T& Read(const char* sort, ScriptWords& words) {
    const ScriptWords whole = words;
    std::string first = words.ReadText();
    ScriptWords more = words;
    auto found = more.HasMore() ? Known<T>().find(first + " " + more.ReadText()) : Known<T>().end();
    if (found != Known<T>().end()) words = more;
    else found = Known<T>().find(first);
    if (found == Known<T>().end() && first.find('.') != first.npos) {  // User.Currency.Coin is asked for without a name
        found = Known<T>().find("");
        words = whole;
    }
    if (found == Known<T>().end()) throw ScriptError{std::string("there is no ") + sort + " " + first};
    return *found->second;
}

template <class T>
void AddHelp(const char* title, std::string& to) {
    to += title;
    for (auto& [name, known] : Known<T>())
        to += "  " + known->Usage + std::string(std::max<int>(2, 40 - int(known->Usage.size())), ' ') + known->Help +
              "\n";
}
}  // namespace

std::string ScriptWords::ReadText() {
    if (!HasMore()) throw ScriptError{"something is missing at the end of the line"};
    const std::string& word = words[at++];
    return word.substr(word.starts_with('"'));
}

std::string ScriptWords::ShownText() {
    std::string text = ReadText();
    if (!text.starts_with('@')) return text;
    std::istringstream parts(text.substr(1));
    std::string key, argument;
    std::getline(parts, key, ';');
    if (!Translations::GetLanguagesWithout(key).empty()) throw ScriptError{"there is no text with the key " + key};
    Value::List arguments;
    while (std::getline(parts, argument, ';')) arguments.emplace_back(argument);
    std::string shown = Script::WithoutTags(FormatText(Tr(key), arguments));
    std::ranges::replace(shown, '\n', ' ');
    return shown;
}

double ScriptWords::ReadNumber() {
    double number;
    std::string word = ReadText();
    if (!Value(word).ToNumber(number)) throw ScriptError{"expected a number; there was " + word};
    return number;
}

bool ScriptWords::SkipWord(std::string_view word) {
    bool found = HasMore() && words[at] == word;
    at += found;
    return found;
}

ScriptWords::Comparison ScriptWords::ReadComparison() {
    for (const char* sign : {">=", "<=", ">", "<", "!=", "="})
        if (SkipWord(sign)) return {sign, ShownText()};
    return {"=", ShownText()};
}

ScriptResult ScriptWords::Comparison::operator()(const std::string& found) const {
    double left, right;
    bool areNumbers = Value(found).ToNumber(left) && Value(Expected).ToNumber(right);
    std::string inOneLine = found;  // as scripts write it
    std::ranges::replace(inOneLine, '\n', ' ');
    auto order = areNumbers ? left <=> right : (inOneLine == Expected ? 0. : NAN) <=> 0.;  // texts are the same or not
    static const std::map<std::string, bool (*)(std::partial_ordering)> signs = {
        {"=", std::is_eq},    {"!=", std::is_neq}, {"<", std::is_lt},
        {"<=", std::is_lteq}, {">", std::is_gt},   {">=", std::is_gteq}};
    return {signs.at(Operator)(order), found};
}
ScriptResult ScriptWords::Comparison::operator()(double found) const { return (*this)(FormatNumber(found, "0.####")); }

ScriptCommand::ScriptCommand(std::string usage, std::string help, std::function<void(ScriptWords&)> run, When when)
    : Usage(std::move(usage)), Help(std::move(help)), Run(std::move(run)), AvailableWhen(when) {
    Known<ScriptCommand>()[NameIn(Usage)] = this;
}
ScriptCondition::ScriptCondition(std::string usage, std::string help,
                                 std::function<ScriptResult(ScriptWords&)> evaluate)
    : Usage(std::move(usage)), Help(std::move(help)), Evaluate(std::move(evaluate)) {
    Known<ScriptCondition>()[NameIn(Usage)] = this;
}

namespace Script {
const ScriptCommand& ReadCommand(ScriptWords& words) { return Read<ScriptCommand>("command", words); }
const ScriptCondition& ReadCondition(ScriptWords& words) { return Read<ScriptCondition>("question", words); }

std::string WithoutTags(std::string text) {
    for (size_t from = 0; (from = text.find('<', from)) != std::string::npos;) {
        size_t end = text.find('>', from);
        if (end == std::string::npos) break;
        text.erase(from, end + 1 - from);
    }
    return text;
}

std::string GetHelp() {
    std::string text;
    AddHelp<ScriptCommand>("Commands of play scripts, separated by two or more spaces:\n", text);
    AddHelp<ScriptCondition>(
        "\nConditions for `expect` and `until`. `no` negates a condition. NUMBER and TEXT may follow an operator such "
        "as >= or !=:\n",
        text);
    return text;
}
}  // namespace Script
