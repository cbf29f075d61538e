#pragma once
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
    std::string EntryNames;  // enumeration whose members correspond to the entries of the list
    std::vector<Rule> Rules;

    bool HasRule(std::string_view ruleName) const;
};

struct TableSpec {
    std::string Name;
    int MinRows = 0;
    std::vector<ColumnSpec> Columns;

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
    // Returns the index of a column, or -1 if it does not exist.
    int FindColumnIndex(std::string_view columnName) const;
    // Creates an error for a cell. If `line` is 0, the error concerns the whole table. If `columnName` is empty, it
    // concerns the whole row.
    FileError MakeError(int line, const std::string& columnName, const std::string& message) const;
};
