#pragma once
#include "content/Content.h"

// Where something is wrong: in a table, in one of its columns, or in the first row whose cells say so.
//
//     {"Quest"}    {"Gem", "Product"}    {"Zone", "Mission", {{"IdZone", 3}, {"IdLevel", 0}}}
struct ErrorLocation {
    struct Cell {
        std::string Column, Text;
        template <class T>
        Cell(const char* column, const T& text) : Column(column), Text(WriteValue(text).ToText()) {}
    };
    std::string Table, Column;
    std::vector<Cell> Row;

    ErrorLocation(const char* table, std::string column = "", std::vector<Cell> row = {})
        : Table(table), Column(std::move(column)), Row(std::move(row)) {}
};

// Whether the loaded tables fit together, where a single column cannot say so.
class ConsistencyCheck {
public:
    ConsistencyCheck(const std::string& folder, const Schema& schema, ContentVariant variant, FileErrors& errors)
        : folder(folder), schema(schema), variant(variant), faults(errors) {}

    // Notes what is wrong at that place, in the variant that is loaded, unless it is right.
    void Expect(bool condition, const ErrorLocation& location, const std::string& message);

private:
    const Sheet& GetSheet(const std::string& table);

    std::string folder;
    const Schema& schema;
    ContentVariant variant;
    FileErrors& faults;
    std::map<std::string, Sheet> sheets;  // of the tables with faults
};

void CheckBattleTables(ConsistencyCheck& fit);
void CheckProgressionTables(ConsistencyCheck& fit);
void CheckStoreTables(ConsistencyCheck& fit);
void CheckQuestTables(ConsistencyCheck& fit);
void CheckArenaTables(ConsistencyCheck& fit);
void CheckBossTables(ConsistencyCheck& fit);
void CheckEventTables(ConsistencyCheck& fit);
