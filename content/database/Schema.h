#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Markup.h"

using FileErrors = std::vector<FileError>;

// One column of a table, as assets/tables/schema.txt describes it.
struct ColumnSpec {
    struct Rule {
        std::string Name, Argument;  // has=0..69,3110
    };
    std::string Name;
    std::string Field;  // the member that the row's record keeps it in
    std::string Kind;   // "int", "loot", "MonsterRarity", "Enemy.Id"
    bool MayBeEmpty = false;
    bool IsList = false;
    std::string Members;  // the enumeration that numbers the list's entries
    std::vector<Rule> Rules;

    bool HasRule(std::string_view name) const;
};

struct TableSpec {
    std::string Name;
    int LeastRows = 0;
    std::vector<ColumnSpec> Columns;

    const ColumnSpec* Find(std::string_view column) const;
};

// All tables in the order of the schema.
class Schema {
public:
    // Reads schema.txt in that folder.
    Schema(const std::string& folder, FileErrors& errors);

    const std::vector<TableSpec>& Tables() const { return tables; }
    const TableSpec* Find(std::string_view table) const;

private:
    std::vector<TableSpec> tables;
};

// A table as its file holds it: texts in rows and columns.
struct Sheet {
    struct Row {
        int Line = 0;
        std::vector<std::string> Cells;  // as many as there are columns
    };
    std::string File;
    int HeaderLine = 0;  // the line that names the columns
    std::vector<std::string> Columns;
    std::vector<Row> Rows;

    // Reads NAME.tsv in that folder; false if there is none.
    bool Load(const std::string& folder, const std::string& tableName, FileErrors& errors);
    // The column's position, or -1.
    int FindColumn(std::string_view column) const;
    // What is wrong with a cell; line 0 stands for the whole table, no column for the whole row.
    FileError MakeError(int line, const std::string& column, const std::string& message) const;
};
