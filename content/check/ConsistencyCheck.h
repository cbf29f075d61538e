#pragma once
#include "content/Content.h"

// The location of an error: a table, one of its columns, or the first row with the given cells.
//
//     {.Table = "Quest"}
//     {.Table = "Gem", .Column = "Product"}
//     {.Table = "Zone", .Column = "Mission", .Row = {{"IdZone", 3}, {"IdLevel", 0}}}
struct ErrorLocation {
    struct Cell {
        std::string Column, Text;
        template <class T>
        Cell(const char* column, const T& text) : Column(column), Text(MakeValue(text).ToText()) {}
    };
    std::string Table;
    std::string Column;     // empty = the whole row
    std::vector<Cell> Row;  // cells that identify the row; empty = the whole table or column
};

// Checks relations between tables and columns that the schema cannot describe.
class ConsistencyCheck {
public:
    ConsistencyCheck(const std::string& folder, const Schema& schema, AbTestVariant variant, FileErrors& errors)
        : folder(folder), schema(schema), variant(variant), errors(errors) {}

    // Adds an error at `location` if `condition` is false.
    void Expect(bool condition, const ErrorLocation& location, const std::string& errorMessage);
    void AddError(const ErrorLocation& location, const std::string& errorMessage);

private:
    const Sheet& GetSheet(const std::string& tableName);

    std::string folder;
    const Schema& schema;
    AbTestVariant variant;
    FileErrors& errors;
    std::map<std::string, Sheet> sheets;  // tables for which errors were reported
};

void CheckBattleTables(ConsistencyCheck& check);
void CheckProgressionTables(ConsistencyCheck& check);
void CheckChestTables(ConsistencyCheck& check);
void CheckStoreTables(ConsistencyCheck& check);
void CheckDailyRewardTables(ConsistencyCheck& check);
void CheckQuestTables(ConsistencyCheck& check);
void CheckArenaTables(ConsistencyCheck& check);
void CheckBossTables(ConsistencyCheck& check);
void CheckEventTables(ConsistencyCheck& check);
