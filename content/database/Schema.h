#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Markup.h"

using FileErrors = std::vector<FileError>;

// A column of a table, as described in assets/tables/schema.txt.
struct ColumnSpec {
    struct Rule {
        std::string Name, Argument;  // such as "has" and "0..69,3110"
    };
    std::string Name;
    std::string Field;  // name of the member that stores the column
    std::string Kind;   // such as "int", "loot", "MonsterRarity" or "Enemy.Id"
    bool MayBeEmpty = false;
    bool IsList = false;
    std::string EntryEnum;  // enumeration whose members correspond to the entries of the list
    std::vector<Rule> Rules;

    // Returns the number of members of the enumeration `EntryEnum`.
    size_t GetEntryEnumMemberCount() const;
    bool HasRule(std::string_view ruleName) const;
    bool AllowsEmptyList() const { return MayBeEmpty || HasRule("blank"); }
    // Whether the game reads only the first entry of the list.
    bool UsesOnlyFirstListEntry() const { return HasRule("first"); }
    // Whether unknown names are errors. Otherwise, the game uses the member with the value 0 instead.
    bool RejectsUnknownNames() const { return HasRule("strict"); }
    bool IgnoresInvalidValues() const { return HasRule("lenient"); }
    // Whether the value 0 disables the row, for example an item that players can buy 0 times.
    bool ZeroValueDisablesRow() const { return HasRule("opens"); }
};

struct TableSpec {
    std::string Name;
    int MinRows = 0;
    std::vector<ColumnSpec> Columns;

    bool CanBeEmpty() const { return MinRows == 0; }
    const ColumnSpec* FindColumn(std::string_view columnName) const;
};

// The schema of all tables, in the order of schema.txt.
class Schema {
public:
    // Reads schema.txt from a folder.
    Schema(const std::string& folder, FileErrors& errors);

    const std::vector<TableSpec>& Tables() const { return tables; }
    const TableSpec* FindTable(std::string_view tableName) const;

private:
    std::vector<TableSpec> tables;
};

// The unparsed content of a table's file.
struct Sheet {
    struct Row {
        int Line = 0;
        std::vector<std::string> Cells;  // one cell for each column
    };
    std::string File;
    int HeaderLine = 0;  // number of the line with the column names
    std::vector<std::string> Columns;
    std::vector<Row> Rows;

    // Reads the file `tableName`.tsv from a folder. Returns false if it does not exist.
    bool Load(const std::string& folder, const std::string& tableName, FileErrors& errors);
    // Returns the index of a column, or nullopt if it does not exist.
    std::optional<size_t> FindColumnIndex(std::string_view columnName) const;
    // Returns the text of a row's cell, or nullptr if the column does not exist.
    const std::string* FindText(const Row& row, std::string_view columnName) const;

    // These functions return an error with its location. An error of the whole table or of a column has the line of the
    // header.
    FileError MakeTableError(const std::string& message) const { return {File, HeaderLine, message}; }
    FileError MakeColumnError(const std::string& columnName, const std::string& message) const {
        return {File, HeaderLine, columnName + ": " + message};
    }
    FileError MakeRowError(const Row& row, const std::string& message) const { return {File, row.Line, message}; }
    FileError MakeCellError(const Row& row, const std::string& columnName, const std::string& message) const {
        return {File, row.Line, columnName + ": " + message};
    }

private:
    void AddLine(int lineNumber, std::vector<std::string> cells, FileErrors& errors);
};
