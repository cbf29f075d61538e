// Commands and conditions with which test scripts check the journal.
#include "engine/script/Script.h"
#include "services/analytics/Journal.h"

namespace {
// Converts a line of the journal to a readable text, such as "Analytics ad_impression value=0.02". Test scripts search
// for words in this text. Returns damaged lines unchanged.
std::string GetReadableLine(const std::string& line) {
    std::string ignoredError;
    const Value entry = ParseJson(line, ignoredError);
    // Valid JSON that is not an object is returned unchanged too.
    if (!entry.AsMap()) return line;
    std::string readableLine;
    for (const auto& [name, value] : *entry.AsMap()) {
        // These two appear without their names: {"to":"Ads","what":"show
        // rewarded","placement":"shop"} becomes "Ads show rewarded placement=shop".
        const bool isServiceOrEvent = name == "to" || name == "what";
        if (!readableLine.empty()) readableLine += " ";
        if (!isServiceOrEvent) readableLine += name + "=";
        readableLine += value.ToText();
    }
    return readableLine;
}

bool ContainsText(const std::string& line, const std::string& text) {
    return GetReadableLine(line).find(text) != std::string::npos;
}

// Walks through the journal once and moves on to the next text whenever a line contains the
// current one. Other lines may lie between the matches. With the lines "Ads load rewarded" and
// "Ads show rewarded", the texts `load` and `show` are found, but `show` and `load` fail with: no
// "load" in this order.
ScriptResult ContainsTextsInOrder(ScriptWords& words) {
    std::vector<std::string> expectedTexts;
    while (words.HasMoreWords()) expectedTexts.push_back(words.ReadNextText());

    auto nextExpected = expectedTexts.begin();
    for (const std::string& line : Journal::ReadLines()) {
        if (nextExpected == expectedTexts.end()) break;
        // A line matches at most one text, so two texts need two lines even if one line contains
        // both.
        if (ContainsText(line, *nextExpected)) ++nextExpected;
    }
    if (nextExpected == expectedTexts.end()) return {.IsTrue = true, .Actual = "all texts"};
    // Names the first text that was not found; the check above ensures that there is one.
    return {.IsTrue = false, .Actual = "no \"" + *nextExpected + "\" in this order"};
}

// Counts lines, not occurrences: a line that contains the text twice counts once.
ScriptResult CountLinesWithText(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    const auto comparison = words.ReadComparison();
    auto containsText = [&](const std::string& line) { return ContainsText(line, text); };
    const auto lineCount = std::ranges::count_if(Journal::ReadLines(), containsText);
    return comparison.Check(double(lineCount));
}

const ScriptCondition journal("journal TEXT …", "lines of the journal contain these texts, in this order",
                              ContainsTextsInOrder);
const ScriptCondition reports("reports TEXT = NUMBER", "the number of lines in the journal that contain the text",
                              CountLinesWithText);
// Prints the lines in the form that the conditions search, so their texts can be copied from this
// output.
const ScriptCommand dump("dump journal", "prints the calls of all simulated services", [](ScriptWords&) {
    for (const std::string& line : Journal::ReadLines()) std::puts(GetReadableLine(line).c_str());
});
}  // namespace
