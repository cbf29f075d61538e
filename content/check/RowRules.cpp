// The rules about the rows of a table: which values must exist, and which must not occur twice. The table at the end
// contains their names, and assets/tables/schema.txt explains them.
#include <algorithm>
#include <map>

#include "content/check/CheckedColumn.h"
#include "content/database/CellValidation.h"

namespace {
void RequireRow(const CheckedColumn& column, const std::string& text) {
    auto containsText = [&](const Sheet::Row& row) { return row.Cells[column.Index] == text; };
    if (std::ranges::none_of(column.Source.Rows, containsText)) column.AddColumnError("there is no row " + text);
}

void RequireRows(const CheckedColumn& column, int firstNumber, int lastNumber) {
    for (int number = firstNumber; number <= lastNumber; number++) RequireRow(column, std::to_string(number));
}

// Returns the texts that must be unique together: the text of the column, and the texts of `groupColumns`.
std::vector<std::string> GetUniqueKey(const CheckedColumn& column, int row,
                                      const std::vector<std::string>& groupColumns) {
    std::vector<std::string> key{column.GetText(row)};
    for (const std::string& groupColumn : groupColumns) {
        const std::string* groupText = column.FindOtherText(row, groupColumn);
        if (groupText) key.push_back(*groupText);
    }
    return key;
}

// Checks that no text occurs twice. If `groupColumns` contains columns, such as "IdZone,IdLevel", compares only rows
// with equal texts in these columns.
void CheckUnique(const CheckedColumn& column, const std::string& groupColumns) {
    const std::vector<std::string> columnsToCompare = Split(groupColumns, ',');
    std::map<std::vector<std::string>, int> firstLines;  // the line in which each key occurs first
    for (int row = 0; row < column.RowCount(); row++) {
        const std::string& text = column.GetText(row);
        if (text.empty()) continue;
        const int line = column.Source.Rows[row].Line;
        const auto [firstLine, isNew] = firstLines.try_emplace(GetUniqueKey(column, row, columnsToCompare), line);
        if (!isNew)
            column.AddError(row, "\"" + text + "\" already exists in line " + std::to_string(firstLine->second));
    }
}
void CheckUniqueInTable(const CheckedColumn& column) { CheckUnique(column, /*groupColumns=*/""); }

void CheckConsecutive(const CheckedColumn& column, int firstNumber) {
    CheckUniqueInTable(column);
    RequireRows(column, firstNumber, firstNumber + column.RowCount() - 1);
}
void CheckConsecutiveFrom0(const CheckedColumn& column, const std::string&) { CheckConsecutive(column, 0); }
void CheckConsecutiveFrom1(const CheckedColumn& column, const std::string&) { CheckConsecutive(column, 1); }

// Checks that there is exactly one row for each member of the column's enumeration.
void CheckRowForEachMember(const CheckedColumn& column, const std::string&) {
    CheckUniqueInTable(column);
    const std::string& columnType = column.Spec.Kind;
    const EnumNames* enumeration = FindEnumeration(columnType);
    if (!enumeration) return;  // FindCellError() reports the unknown type
    for (const EnumNames::EnumMember& member : enumeration->Members()) {
        const bool meansNone = member.Value < 0;
        if (!meansNone) RequireRow(column, FormatEnumMember(member, columnType));
    }
}

// Checks that the column contains all required texts. `requiredTexts` is a list of texts and ranges, such as
// "Silver,Royal" or "0..69,3110".
void CheckRequiredRows(const CheckedColumn& column, const std::string& requiredTexts) {
    for (const std::string& text : Split(requiredTexts, ',')) {
        const size_t separatorIndex = text.find(RangeSeparator);
        const bool isRange = separatorIndex != std::string::npos;
        if (isRange) {
            const double firstNumber = CheckedColumn::ParseNumber(text.substr(0, separatorIndex));
            const double lastNumber = CheckedColumn::ParseNumber(text.substr(separatorIndex + RangeSeparator.size()));
            RequireRows(column, int(firstNumber), int(lastNumber));
        } else {
            RequireRow(column, text);
        }
    }
}

// All rules have the same signature: the column, and the text after the rule's name. Some ignore the text.
const std::map<std::string, RowRule> rowRules = {
    {"unique", CheckUnique},          {"from0", CheckConsecutiveFrom0}, {"from1", CheckConsecutiveFrom1},
    {"every", CheckRowForEachMember}, {"has", CheckRequiredRows},
};
}  // namespace

RowRule FindRowRule(const std::string& ruleName) {
    const auto rule = rowRules.find(ruleName);
    return rule == rowRules.end() ? nullptr : rule->second;
}
