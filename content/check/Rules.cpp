#include "content/check/Rules.h"

#include <algorithm>
#include <map>

#include "content/database/CellValidation.h"

namespace {
double ParseNumber(const std::string& text) { return Value(text).ToNumber().value_or(0); }

// The column to check, and its sheet.
struct Column {
    const ColumnSpec& Spec;
    const Sheet& Source;
    size_t Index;
    FileErrors& Errors;

    int RowCount() const { return int(Source.Rows.size()); }
    const std::string& GetText(int row) const { return Source.Rows[row].Cells[Index]; }
    double GetNumber(int row) const { return ParseNumber(GetText(row)); }
    // Returns all numbers of a cell, which contains a list or a single number.
    std::vector<double> GetNumbers(int row) const {
        std::vector<double> numbers;
        for (const std::string& entry : Split(GetText(row), '|')) numbers.push_back(ParseNumber(entry));
        return numbers;
    }
    // Returns the text of another column in the same row, or nullptr if that column does not exist.
    const std::string* FindOtherText(int row, const std::string& otherColumn) const {
        return Source.FindText(Source.Rows[row], otherColumn);
    }
    void AddError(int row, const std::string& message) const {
        Errors.push_back(Source.MakeCellError(Source.Rows[row], Spec.Name, message));
    }
    bool Contains(const std::string& text) const {
        return std::ranges::any_of(Source.Rows, [&](const Sheet::Row& row) { return row.Cells[Index] == text; });
    }
    void RequireRow(const std::string& text) const {
        if (!Contains(text)) Errors.push_back(Source.MakeColumnError(Spec.Name, "there is no row " + text));
    }
    void RequireRows(int firstNumber, int lastNumber) const {
        for (int number = firstNumber; number <= lastNumber; number++) RequireRow(std::to_string(number));
    }
};

// Returns the texts that must be unique together: the text of the column, and the texts of `groupColumns`.
std::vector<std::string> GetUniqueKey(const Column& column, int row, const std::vector<std::string>& groupColumns) {
    std::vector<std::string> key{column.GetText(row)};
    for (const std::string& groupColumn : groupColumns) {
        const std::string* groupText = column.FindOtherText(row, groupColumn);
        if (groupText) key.push_back(*groupText);
    }
    return key;
}

// Checks that no text occurs twice. If `groupColumns` contains columns, such as "IdZone,IdLevel", compares only rows
// with equal texts in these columns.
void CheckUnique(const Column& column, const std::string& groupColumns) {
    std::map<std::vector<std::string>, int> firstLines;  // the line in which each key occurs first
    for (int row = 0; row < column.RowCount(); row++) {
        const std::string& text = column.GetText(row);
        if (text.empty()) continue;
        const std::vector<std::string> key = GetUniqueKey(column, row, Split(groupColumns, ','));
        const bool isDuplicate = firstLines.contains(key);
        if (isDuplicate)
            column.AddError(row, "\"" + text + "\" already exists in line " + std::to_string(firstLines[key]));
        else firstLines[key] = column.Source.Rows[row].Line;
    }
}
void CheckUniqueInTable(const Column& column) { CheckUnique(column, /*groupColumns=*/""); }

void CheckConsecutive(const Column& column, int firstNumber) {
    CheckUniqueInTable(column);
    column.RequireRows(firstNumber, firstNumber + column.RowCount() - 1);
}
void CheckConsecutiveFrom0(const Column& column, const std::string&) { CheckConsecutive(column, 0); }
void CheckConsecutiveFrom1(const Column& column, const std::string&) { CheckConsecutive(column, 1); }

void CheckRowIndex(const Column& column, const std::string&) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::string rowIndex = std::to_string(row);
        if (column.GetText(row) != rowIndex) column.AddError(row, "must be the row's position, " + rowIndex);
    }
}

void CheckRisingRows(const Column& column, const std::string&) {
    for (int row = 1; row < column.RowCount(); row++) {
        const bool isLower = column.GetNumber(row) < column.GetNumber(row - 1);
        if (isLower) column.AddError(row, "must not be lower than in the previous row");
    }
}

void CheckAscendingEntries(const Column& column, const std::string&) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::vector<double> entries = column.GetNumbers(row);
        const bool isAscending = std::ranges::adjacent_find(entries, std::greater_equal()) == entries.end();
        if (!isAscending) column.AddError(row, "each entry must be higher than the previous one");
    }
}
void CheckDescendingEntries(const Column& column, const std::string&) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::vector<double> entries = column.GetNumbers(row);
        const bool isDescending = std::ranges::adjacent_find(entries, std::less_equal()) == entries.end();
        if (!isDescending) column.AddError(row, "each entry must be lower than the previous one");
    }
}

// Separates the ends of a range, such as "0..99".
const std::string RangeSeparator = "..";

// Checks that all numbers are within `bounds`, such as "0..99" or "1..".
void CheckBounds(const Column& column, const std::string& bounds) {
    const size_t separatorIndex = bounds.find(RangeSeparator);
    const std::string maxText = bounds.substr(separatorIndex + RangeSeparator.size());
    const double min = ParseNumber(bounds.substr(0, separatorIndex));
    const double max = maxText.empty() ? HUGE_VAL : ParseNumber(maxText);
    auto isOutside = [&](double number) { return number < min || number > max; };
    for (int row = 0; row < column.RowCount(); row++)
        if (std::ranges::any_of(column.GetNumbers(row), isOutside)) column.AddError(row, "must be within " + bounds);
}

void CheckNotAboveOtherColumn(const Column& column, const std::string& otherColumn) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::string* maxText = column.FindOtherText(row, otherColumn);
        const bool isAbove = maxText && column.GetNumber(row) > ParseNumber(*maxText);
        if (isAbove) column.AddError(row, "is more than " + otherColumn);
    }
}

void CheckNotEmpty(const Column& column) {
    for (int row = 0; row < column.RowCount(); row++)
        if (column.GetText(row).empty()) column.AddError(row, "must not be empty");
}

size_t CountEntries(const std::string& listText) { return Split(listText, '|').size(); }

void CheckEntryCountOfOtherColumn(const Column& column, const std::string& otherColumn) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::string* otherText = column.FindOtherText(row, otherColumn);
        const bool hasTooFewEntries = otherText && CountEntries(column.GetText(row)) < CountEntries(*otherText);
        if (hasTooFewEntries) column.AddError(row, "has fewer entries than " + otherColumn);
    }
}

void CheckEntryForEachMember(const Column& column, const std::string&) {
    const size_t memberCount = column.Spec.GetEntryEnumMemberCount();
    for (int row = 0; row < column.RowCount(); row++) {
        const bool lacksEntries = CountEntries(column.GetText(row)) < memberCount;
        if (lacksEntries) column.AddError(row, "needs an entry for each " + column.Spec.EntryEnum);
    }
}

// Checks that there is exactly one row for each member of the column's enumeration.
void CheckRowForEachMember(const Column& column, const std::string&) {
    CheckUniqueInTable(column);
    const std::string& columnType = column.Spec.Kind;
    const EnumNames* enumeration = FindEnumeration(columnType);
    if (!enumeration) return;  // FindCellError() reports the unknown type
    for (const EnumNames::EnumMember& member : enumeration->Members()) {
        const bool meansNone = member.Value < 0;
        if (!meansNone) column.RequireRow(FormatEnumMember(member, columnType));
    }
}

// Checks that the column contains all required texts. `requiredTexts` is a list of texts and ranges, such as
// "Silver,Royal" or "0..69,3110".
void CheckRequiredRows(const Column& column, const std::string& requiredTexts) {
    for (const std::string& text : Split(requiredTexts, ',')) {
        const size_t separatorIndex = text.find(RangeSeparator);
        const bool isRange = separatorIndex != std::string::npos;
        if (isRange) {
            const int firstNumber = std::stoi(text.substr(0, separatorIndex));
            const int lastNumber = std::stoi(text.substr(separatorIndex + RangeSeparator.size()));
            column.RequireRows(firstNumber, lastNumber);
        } else {
            column.RequireRow(text);
        }
    }
}

bool ContainsNumbers(const ColumnSpec& column) {
    return column.Kind == "int" || column.Kind == "long" || column.Kind == "float" || column.Kind == "double";
}

void CheckDefaultRules(const Column& column) {
    const std::string notNegative = "0" + RangeSeparator;
    const bool hasOwnBounds = column.Spec.HasRule("within");
    if (ContainsNumbers(column.Spec) && !hasOwnBounds) CheckBounds(column, notNegative);
    if (column.Spec.IsList && !column.Spec.AllowsEmptyList()) CheckNotEmpty(column);
}

// Used for rules that only tell the loader how to read a column.
void SkipCheck(const Column&, const std::string&) {}

using RuleCheck = void (*)(const Column& column, const std::string& ruleArgument);
const std::map<std::string, RuleCheck> ruleChecks = {
    {"unique", CheckUnique},
    {"from0", CheckConsecutiveFrom0},
    {"from1", CheckConsecutiveFrom1},
    {"row", CheckRowIndex},
    {"rising", CheckRisingRows},
    {"blank", SkipCheck},
    {"like", CheckEntryCountOfOtherColumn},
    {"every", CheckRowForEachMember},
    {"has", CheckRequiredRows},
    {"ascends", CheckAscendingEntries},
    {"descends", CheckDescendingEntries},
    {"within", CheckBounds},
    {"upto", CheckNotAboveOtherColumn},
    {"whole", CheckEntryForEachMember},
    {"strict", SkipCheck},
    {"first", SkipCheck},
    {"lenient", SkipCheck},
    {"opens", SkipCheck},
};

void CheckRule(const Column& column, const ColumnSpec::Rule& rule) {
    const auto ruleCheck = ruleChecks.find(rule.Name);
    if (ruleCheck != ruleChecks.end()) ruleCheck->second(column, rule.Argument);
    else
        column.Errors.push_back(
            column.Source.MakeColumnError(column.Spec.Name, "the schema contains an unknown rule: " + rule.Name));
}
}  // namespace

bool RefersToAsset(const ColumnSpec::Rule& rule) {
    return rule.Name == "scene" || rule.Name == "template" || rule.Name == "picture" || rule.Name == "figure" ||
           rule.Name == "enemy" || rule.Name == "term";
}

void CheckColumnRules(const ColumnSpec& spec, const Sheet& sheet, size_t columnIndex, FileErrors& errors) {
    const Column column{.Spec = spec, .Source = sheet, .Index = columnIndex, .Errors = errors};
    for (const ColumnSpec::Rule& rule : spec.Rules) {
        const bool isCheckedWithAssets = RefersToAsset(rule);
        if (!isCheckedWithAssets) CheckRule(column, rule);
    }
    CheckDefaultRules(column);
}
