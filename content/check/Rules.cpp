// Checks a column with the rules that follow its name in assets/tables/schema.txt. The first lines of that file explain
// all rules. For example, these lines require the levels 1, 2, 3 …, and chances from 0 to 100:
//     Level   int    from1
//     Chance  float  within=0..100
//
// There are four kinds of rules:
// - Rules for each cell, such as within, are in CellRules.cpp.
// - Rules about the rows of the table, such as from1, are in RowRules.cpp.
// - `readingRules` only tell the game how to read the column.
// - `assetRules` require that an asset exists. Check.cpp checks them when it knows all assets.
#include "content/check/Rules.h"

#include <set>

#include "content/check/CheckedColumn.h"

namespace {
const std::set<std::string> readingRules = {"blank", "strict", "first", "lenient", "opens"};
const std::set<std::string> assetRules = {"scene", "template", "picture", "figure", "enemy", "term"};

void CheckCells(const CheckedColumn& column, CellRule rule, const std::string& argument) {
    for (int row = 0; row < column.RowCount(); row++) {
        const std::optional<std::string> error = rule(column, row, argument);
        if (error) column.AddError(row, *error);
    }
}

void CheckRule(const CheckedColumn& column, const ColumnSpec::Rule& rule) {
    const bool isCheckedElsewhere = readingRules.contains(rule.Name) || assetRules.contains(rule.Name);
    if (isCheckedElsewhere) return;
    const CellRule cellRule = FindCellRule(rule.Name);
    const RowRule rowRule = FindRowRule(rule.Name);
    if (cellRule) CheckCells(column, cellRule, rule.Argument);
    else if (rowRule) rowRule(column, rule.Argument);
    else column.AddColumnError("the schema contains an unknown rule: " + rule.Name);
}

bool ContainsNumbers(const ColumnSpec& column) {
    return column.Kind == "int" || column.Kind == "long" || column.Kind == "float" || column.Kind == "double";
}

std::optional<std::string> CheckNotEmpty(const CheckedColumn& column, int row, const std::string&) {
    if (!column.GetText(row).empty()) return {};
    return "must not be empty";
}

// Unless the schema allows it, numbers must not be negative, and lists must not be empty.
void CheckDefaultRules(const CheckedColumn& column) {
    const std::string boundsRule = "within";
    const bool needsDefaultBounds = ContainsNumbers(column.Spec) && !column.Spec.HasRule(boundsRule);
    if (needsDefaultBounds) CheckCells(column, FindCellRule(boundsRule), "0..");
    if (column.Spec.IsList && !column.Spec.AllowsEmptyList()) CheckCells(column, CheckNotEmpty, "");
}
}  // namespace

bool RefersToAsset(const ColumnSpec::Rule& rule) { return assetRules.contains(rule.Name); }

void CheckColumnRules(const ColumnSpec& spec, const Sheet& sheet, size_t columnIndex, FileErrors& errors) {
    const CheckedColumn column{.Spec = spec, .Source = sheet, .Index = columnIndex, .Errors = errors};
    for (const ColumnSpec::Rule& rule : spec.Rules) CheckRule(column, rule);
    CheckDefaultRules(column);
}
