#pragma once
#include <functional>
#include <map>
#include <set>

#include "content/check/AssetReference.h"
#include "content/database/Schema.h"

// Reads the tables of a folder and finds everything that is wrong with them. Leaves them loaded.
class ContentCheck {
public:
    explicit ContentCheck(const std::string& folder);

    // Every fault with its file, line and column.
    FileErrors Errors;
    // What rows name outside the tables.
    std::vector<AssetReference> AssetReferences;
    // How many rows each table has, in the order of the schema.
    std::vector<std::pair<std::string, int>> Counts;

private:
    struct Cell;
    void CheckTable(const TableSpec& table);
    void CheckHeader(const TableSpec& table, const Sheet& sheet);
    void CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet);
    void CheckCell(const Cell& cell);
    void CheckReference(const Cell& cell, const std::string& column, const std::string& value);
    void CheckProducts();
    bool HasValue(const std::string& table, const std::string& column, const std::string& value);

    Schema schema;
    std::map<std::string, Sheet> sheets;
    std::map<std::string, std::set<std::string>> values;   // of each column that others refer to
    std::set<std::string> missed;                          // rows that were found missing, each named once
    std::map<std::string, std::set<std::string>> sellers;  // the tables that name each product
};

// Prints every table of a folder with its rows, and all that is wrong;
// `findMoreErrors` is told what the rows need and adds faults of its own. 0: nothing is wrong.
int CheckContent(const std::string& folder,
                 const std::function<FileErrors(std::vector<AssetReference>)>& findMoreErrors = {});
