#pragma once
#include "content/database/Schema.h"

// A column of a table, which the rules of the schema check.
struct CheckedColumn {
    const ColumnSpec& Spec;
    const Sheet& Source;
    size_t Index;  // of the column in the sheet
    FileErrors& Errors;

    static double ParseNumber(const std::string& text) { return Value(text).ToNumber().value_or(0); }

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
    void AddColumnError(const std::string& message) const {
        Errors.push_back(Source.MakeColumnError(Spec.Name, message));
    }
};

// Separates the ends of a range in the argument of a rule, such as "0..99".
inline const std::string RangeSeparator = "..";

// A rule that each cell must follow. Returns the error in the cell of a row, or nullopt if the cell is valid.
// `argument` is the text that follows the name of the rule in the schema, such as "0..99" in within=0..99.
using CellRule = std::optional<std::string> (*)(const CheckedColumn& column, int row, const std::string& argument);
// Returns nullptr if there is no rule for cells with this name.
CellRule FindCellRule(const std::string& ruleName);

// A rule about the rows of a table, for example that no value occurs twice. Adds all errors to the column.
using RowRule = void (*)(const CheckedColumn& column, const std::string& argument);
// Returns nullptr if there is no rule for rows with this name.
RowRule FindRowRule(const std::string& ruleName);
