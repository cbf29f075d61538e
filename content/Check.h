#pragma once
#include <functional>
#include <map>
#include <set>

#include "content/Schema.h"

// Whether a thing that rows name outside the tables exists: a "scene", "template", "picture" or "term", and its name.
using AssetLookUp = std::function<bool(const std::string& kind, const std::string& name)>;

// Reads the tables of a folder and finds everything that is wrong with them. Leaves them loaded.
class ContentCheck {
public:
    explicit ContentCheck(const std::string& folder, AssetLookUp exists = {});

    // Every fault with its file, line and column.
    Faults Found;
    // What rows name and what does not exist yet: {"template Prefabs/Enemy/", {"3", "7"}}.
    std::map<std::string, std::set<std::string>> ToCome;
    // How many rows each table has, in the order of the schema.
    std::vector<std::pair<std::string, int>> Counts;

private:
    struct Cell;
    void CheckTable(const TableSpec& table);
    void CheckCell(const Cell& cell);
    void CheckReference(const Cell& cell, const std::string& column, const std::string& value);
    void CheckProducts();
    bool Knows(const std::string& table, const std::string& column, const std::string& value);

    AssetLookUp exists;
    Schema schema;
    std::map<std::string, Sheet> sheets;
    std::map<std::string, std::set<std::string>> values;   // of each column that others refer to
    std::set<std::string> missed;                          // rows that were found missing, each named once
    std::map<std::string, std::set<std::string>> sellers;  // the tables that name each product
};

// `--check-content [folder]`: prints every table with its rows, how hard each zone is, how fair each chest, and all
// that is wrong. 0: nothing is.
int CheckContent(const std::vector<std::string>& args, const AssetLookUp& exists = {});
