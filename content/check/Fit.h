#pragma once
#include "content/Content.h"

// Where something is wrong: in a table, in one of its columns, or in the first row whose cells say so.
//
//     {"Quest"}    {"Gem", "Product"}    {"Zone", "Mission", {{"IdZone", 3}, {"IdLevel", 0}}}
struct Place {
    struct Cell {
        std::string Column, Text;
        template <class T>
        Cell(const char* column, const T& text) : Column(column), Text(WriteValue(text).ToText()) {}
    };
    std::string Table, Column;
    std::vector<Cell> Row;

    Place(const char* table, std::string column = "", std::vector<Cell> row = {})
        : Table(table), Column(std::move(column)), Row(std::move(row)) {}
};

// Whether the loaded tables fit together, where a single column cannot say so.
class Fit {
public:
    Fit(const std::string& folder, const Schema& schema, ContentVariant variant, Faults& faults)
        : folder(folder), schema(schema), variant(variant), faults(faults) {}

    // Notes what is wrong at that place, in the variant that is loaded, unless it is right.
    void Need(bool right, const Place& at, const std::string& what);

private:
    const Sheet& SheetOf(const std::string& table);

    std::string folder;
    const Schema& schema;
    ContentVariant variant;
    Faults& faults;
    std::map<std::string, Sheet> sheets;  // of the tables with faults
};

void FitBattle(Fit& fit);
void FitProgression(Fit& fit);
void FitStore(Fit& fit);
void FitQuests(Fit& fit);
void FitArena(Fit& fit);
void FitBosses(Fit& fit);
void FitEvents(Fit& fit);
