#include "content/check/Rules.h"

#include <algorithm>
#include <map>

namespace {
double ParseNumber(const std::string& text) {
    double number = 0;
    Value(text).ToNumber(number);
    return number;
}

// The column to check, and its sheet.
struct Column {
    const ColumnSpec& Spec;
    const Sheet& Source;
    int Index;
    FileErrors& Errors;

    int Count() const { return int(Source.Rows.size()); }
    const std::string& Text(int row) const { return Source.Rows[row].Cells[Index]; }
    double Number(int row) const { return ParseNumber(Text(row)); }
    // Returns all numbers of a cell, which contains a list or a single number.
    std::vector<double> Numbers(int row) const {
        std::vector<double> numbers;
        for (auto& entry : Split(Text(row), '|')) numbers.push_back(ParseNumber(entry));
        return numbers;
    }
    void AddError(int row, const std::string& message) const {
        Errors.push_back(Source.MakeError(Source.Rows[row].Line, Spec.Name, message));
    }
    void AddMissingRow(const std::string& text) const {
        Errors.push_back(Source.MakeError(0, Spec.Name, "there is no row " + text));
    }
    bool Contains(const std::string& text) const {
        for (int i = 0; i < Count(); i++)
            if (Text(i) == text) return true;
        return false;
    }
};

// Checks that no text occurs twice. If `groupColumns` contains columns, such as "IdZone,IdLevel", compares only rows
// with equal texts in these columns.
void CheckUnique(const Column& column, const std::string& groupColumns) {
    std::map<std::vector<std::string>, int> firstLines;  // line of the first row with these texts
    for (int i = 0; i < column.Count(); i++) {
        if (column.Text(i).empty()) continue;
        std::vector<std::string> key{column.Text(i)};
        for (auto& groupColumn : Split(groupColumns, ',')) {
            int columnIndex = column.Source.FindColumnIndex(groupColumn);
            if (columnIndex >= 0) key.push_back(column.Source.Rows[i].Cells[columnIndex]);
        }
        auto [firstLine, isNew] = firstLines.emplace(std::move(key), column.Source.Rows[i].Line);
        if (!isNew)
            column.AddError(i,
                            "\"" + column.Text(i) + "\" already exists in line " + std::to_string(firstLine->second));
    }
}

void CheckConsecutive(const Column& column, int first) {
    CheckUnique(column, "");
    for (int i = 0; i < column.Count(); i++)
        if (!column.Contains(std::to_string(first + i))) column.AddMissingRow(std::to_string(first + i));
}
void CheckFrom0(const Column& column, const std::string&) { CheckConsecutive(column, 0); }
void CheckFrom1(const Column& column, const std::string&) { CheckConsecutive(column, 1); }

void CheckPosition(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++)
        if (column.Text(i) != std::to_string(i)) column.AddError(i, "must be the row's position, " + std::to_string(i));
}

void CheckRisingRows(const Column& column, const std::string&) {
    for (int i = 1; i < column.Count(); i++)
        if (column.Number(i) < column.Number(i - 1)) column.AddError(i, "must not be lower than in the previous row");
}

void CheckAscendingEntries(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++) {
        std::vector<double> entries = column.Numbers(i);
        if (std::ranges::adjacent_find(entries, std::greater_equal()) != entries.end())
            column.AddError(i, "each entry must be higher than the previous one");
    }
}
void CheckDescendingEntries(const Column& column, const std::string&) {
    for (int i = 0; i < column.Count(); i++) {
        std::vector<double> entries = column.Numbers(i);
        if (std::ranges::adjacent_find(entries, std::less_equal()) != entries.end())
            column.AddError(i, "each entry must be lower than the previous one");
    }
}

// Checks that all numbers are within `bounds`, such as "0..99" or "1..".
void CheckBounds(const Column& column, const std::string& bounds) {
    size_t separator = bounds.find("..");
    double min = ParseNumber(bounds.substr(0, separator));
    double max = bounds.ends_with("..") ? HUGE_VAL : ParseNumber(bounds.substr(separator + 2));
    auto isOutside = [&](double number) { return number < min || number > max; };
    for (int i = 0; i < column.Count(); i++)
        if (std::ranges::any_of(column.Numbers(i), isOutside)) column.AddError(i, "must be within " + bounds);
}

void CheckNotAbove(const Column& column, const std::string& other) {
    int otherIndex = column.Source.FindColumnIndex(other);
    if (otherIndex < 0) return;
    for (int i = 0; i < column.Count(); i++)
        if (column.Number(i) > ParseNumber(column.Source.Rows[i].Cells[otherIndex]))
            column.AddError(i, "is more than " + other);
}

void CheckNotEmpty(const Column& column) {
    for (int i = 0; i < column.Count(); i++)
        if (column.Text(i).empty()) column.AddError(i, "must not be empty");
}

void CheckEntryCount(const Column& column, const std::string& other) {
    int otherIndex = column.Source.FindColumnIndex(other);
    if (otherIndex < 0) return;
    for (int i = 0; i < column.Count(); i++) {
        size_t minEntries = Split(column.Source.Rows[i].Cells[otherIndex], '|').size();
        if (Split(column.Text(i), '|').size() < minEntries) column.AddError(i, "has fewer entries than " + other);
    }
}

void CheckEntryForEachMember(const Column& column, const std::string&) {
    size_t members = EnumNames::Find(column.Spec.EntryNames)->Members().size();
    for (int i = 0; i < column.Count(); i++)
        if (column.Numbers(i).size() < members) column.AddError(i, "needs an entry for each " + column.Spec.EntryNames);
}

void CheckRowForEachMember(const Column& column, const std::string&) {
    CheckUnique(column, "");
    size_t suffix = column.Spec.Kind.find(".number");
    bool containsNumbers = suffix != std::string::npos;
    auto* names = EnumNames::Find(column.Spec.Kind.substr(0, suffix));
    for (auto& member : names->Members()) {
        if (member.Value < 0) continue;
        std::string text = containsNumbers ? std::to_string(member.Value) : member.Name;
        if (!column.Contains(text)) column.AddMissingRow(text);
    }
}

// Checks that the column contains all required texts. `requiredTexts` is a list of texts and ranges, such as
// "Silver,Royal" or "0..69,3110".
void CheckRequiredRows(const Column& column, const std::string& requiredTexts) {
    for (auto& text : Split(requiredTexts, ',')) {
        size_t separator = text.find("..");
        if (separator == text.npos) {
            if (!column.Contains(text)) column.AddMissingRow(text);
            continue;
        }
        int first = std::stoi(text), last = std::stoi(text.substr(separator + 2));
        for (int number = first; number <= last; number++)
            if (!column.Contains(std::to_string(number))) column.AddMissingRow(std::to_string(number));
    }
}

bool IsNumber(const std::string& kind) {
    return kind == "int" || kind == "long" || kind == "float" || kind == "double";
}

// Used for rules that only tell the loader how to read a column.
void SkipCheck(const Column&, const std::string&) {}

const std::map<std::string, void (*)(const Column&, const std::string&)> rules = {
    {"unique", CheckUnique},
    {"from0", CheckFrom0},
    {"from1", CheckFrom1},
    {"row", CheckPosition},
    {"rising", CheckRisingRows},
    {"blank", SkipCheck},
    {"like", CheckEntryCount},
    {"every", CheckRowForEachMember},
    {"has", CheckRequiredRows},
    {"ascends", CheckAscendingEntries},
    {"descends", CheckDescendingEntries},
    {"within", CheckBounds},
    {"upto", CheckNotAbove},
    {"whole", CheckEntryForEachMember},
    {"strict", SkipCheck},
    {"first", SkipCheck},
    {"lenient", SkipCheck},
    {"opens", SkipCheck},
};
}  // namespace

bool RefersToAsset(const ColumnSpec::Rule& rule) {
    return rule.Name == "scene" || rule.Name == "template" || rule.Name == "picture" || rule.Name == "figure" ||
           rule.Name == "enemy" || rule.Name == "term";
}

void CheckColumnRules(const ColumnSpec& column, const Sheet& sheet, int columnIndex, FileErrors& errors) {
    const Column checkedColumn{column, sheet, columnIndex, errors};
    for (auto& rule : column.Rules) {
        if (RefersToAsset(rule)) continue;
        auto found = rules.find(rule.Name);
        if (found != rules.end()) found->second(checkedColumn, rule.Argument);
        else errors.push_back(sheet.MakeError(0, column.Name, "the schema contains an unknown rule: " + rule.Name));
    }
    if (IsNumber(column.Kind) && !column.HasRule("within")) CheckBounds(checkedColumn, "0..");
    if (column.IsList && !column.MayBeEmpty && !column.HasRule("blank")) CheckNotEmpty(checkedColumn);
}
