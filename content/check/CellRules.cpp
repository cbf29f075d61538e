// The rules that each cell of a column must follow, such as within=0..99. The table at the end contains their names,
// and assets/tables/schema.txt explains them.
#include <algorithm>
#include <map>

#include "content/check/CheckedColumn.h"

namespace {
using CellError = std::optional<std::string>;

// Callers build the message before the call, even for a valid cell, so building it must work in
// both cases.
CellError GetErrorIf(bool isWrong, const std::string& message) { return isWrong ? CellError(message) : std::nullopt; }

size_t CountEntries(const std::string& listText) { return Split(listText, '|').size(); }

// Rows count from 0, and the comparison is by text: in row 3 only "3" passes, while "03" or "3.0"
// is an error.
CellError CheckRowIndex(const CheckedColumn& column, int row, const std::string&) {
    const std::string rowIndex = std::to_string(row);
    return GetErrorIf(column.GetText(row) != rowIndex, "must be the row's position, " + rowIndex);
}

// Equal neighbours pass. The first row has nothing to compare with, and testing `row > 0` first
// keeps the code from reading row -1.
CellError CheckNotBelowPreviousRow(const CheckedColumn& column, int row, const std::string&) {
    const bool isLower = row > 0 && column.GetNumber(row) < column.GetNumber(row - 1);
    return GetErrorIf(isLower, "must not be lower than in the previous row");
}

// Checks that all numbers are within `bounds`, such as "0..99" or "1..".
CellError CheckBounds(const CheckedColumn& column, int row, const std::string& bounds) {
    // The argument must contain the separator. In "0..99" it is found at index 1, so the minimum
    // is the text before it, "0", and the maximum starts at index 3, "99".
    const size_t separatorIndex = bounds.find(RangeSeparator);
    const std::string maxText = bounds.substr(separatorIndex + RangeSeparator.size());
    const double min = CheckedColumn::ParseNumber(bounds.substr(0, separatorIndex));
    // An open end such as "1.." leaves no text for the maximum, so infinity takes its place and
    // only the minimum limits the numbers.
    const double max = maxText.empty() ? HUGE_VAL : CheckedColumn::ParseNumber(maxText);
    // Both ends belong to the range: with "0..99", 0 and 99 pass and 100 fails.
    auto isOutside = [&](double number) { return number < min || number > max; };
    return GetErrorIf(std::ranges::any_of(column.GetNumbers(row), isOutside), "must be within " + bounds);
}

CellError CheckNotAboveOtherColumn(const CheckedColumn& column, int row, const std::string& otherColumn) {
    // The limit comes from the same row. If the other column does not exist, the pointer is null
    // and the cell passes; equal numbers pass too.
    const std::string* maxText = column.FindOtherText(row, otherColumn);
    const bool isAbove = maxText && column.GetNumber(row) > CheckedColumn::ParseNumber(*maxText);
    return GetErrorIf(isAbove, "is more than " + otherColumn);
}

CellError CheckAscendingEntries(const CheckedColumn& column, int row, const std::string&) {
    const std::vector<double> entries = column.GetNumbers(row);
    // Searches for the first neighbours where the left is greater than or equal to the right.
    // 1|3|3 fails at the pair 3, 3, while a single entry has no pair and passes.
    const bool isAscending = std::ranges::adjacent_find(entries, std::greater_equal()) == entries.end();
    return GetErrorIf(!isAscending, "each entry must be higher than the previous one");
}

CellError CheckDescendingEntries(const CheckedColumn& column, int row, const std::string&) {
    const std::vector<double> entries = column.GetNumbers(row);
    // Mirrors the ascending check, so equal neighbours fail here as well: 5|2|2 is an error.
    const bool isDescending = std::ranges::adjacent_find(entries, std::less_equal()) == entries.end();
    return GetErrorIf(!isDescending, "each entry must be lower than the previous one");
}

CellError CheckNotFewerEntriesThanOtherColumn(const CheckedColumn& column, int row, const std::string& otherColumn) {
    const std::string* otherText = column.FindOtherText(row, otherColumn);
    // Only a shortage is an error: 2 entries against 3 fail, 4 against 3 pass.
    const bool hasTooFewEntries = otherText && CountEntries(column.GetText(row)) < CountEntries(*otherText);
    return GetErrorIf(hasTooFewEntries, "has fewer entries than " + otherColumn);
}

CellError CheckEntryForEachMember(const CheckedColumn& column, int row, const std::string&) {
    // Covers only missing entries; ContentCheck::CheckCell reports surplus ones.
    const bool lacksEntries = CountEntries(column.GetText(row)) < column.Spec.GetEntryEnumMemberCount();
    return GetErrorIf(lacksEntries, "needs an entry for each " + column.Spec.EntryEnum);
}

const std::map<std::string, CellRule> cellRules = {
    {"row", CheckRowIndex},
    {"rising", CheckNotBelowPreviousRow},
    {"within", CheckBounds},
    {"upto", CheckNotAboveOtherColumn},
    {"ascends", CheckAscendingEntries},
    {"descends", CheckDescendingEntries},
    {"like", CheckNotFewerEntriesThanOtherColumn},
    {"whole", CheckEntryForEachMember},
};
}  // namespace

// An unknown name gives nullptr, so the result must be tested before it is called.
CellRule FindCellRule(const std::string& ruleName) {
    const auto rule = cellRules.find(ruleName);
    return rule == cellRules.end() ? nullptr : rule->second;
}
