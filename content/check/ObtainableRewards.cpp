#include "content/check/ObtainableRewards.h"

#include <set>

#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// Names that do not have to occur in any row.
const std::set<std::string> exceptions = {
    "currency Stamina",     // nothing in the game is sold for this currency
    "currency MedalTitan",  // players get the reward of the same name instead of the currency
    "stat SpeedRotation",   // the stat would speed up blades, which exist only in few battles
    "stat Number",          // the stat has no effect
    "Cost Buy of Pet",      // all pets are sold for money or given by the calendar
    "Cost Shop of Pet",
};

// Adds all names in a cell's text to the names that players can obtain.
void AddNames(const std::string& table, const std::string& kind, const std::string& text,
              std::set<std::string>& names) {
    std::vector<std::string> words = Split(text, ';');
    if (words.empty()) return;
    if (kind == "loot" || kind == "idle") {
        names.insert("reward " + words[0]);
        if (words[0] == GetEnumName(LootType::Currency)) names.insert("currency " + words.at(1));
    }
    if (kind == "stat" || kind == "stats") names.insert("stat " + words[0]);
    if (kind == "star") names.insert("star " + words[0]);
    if (kind == "receive") names.insert("Cost " + words[0] + " of " + table);
}

bool IsAvailable(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.HasRule("opens") && row.Cells[sheet.FindColumnIndex(column.Name)] == "0";
    });
}

std::vector<std::string> GetAllNames() {
    std::vector<std::string> allNames;
    for (LootType type : GetEnumValues<LootType>())
        if (IsRewardType(type)) allNames.push_back("reward " + GetEnumName(type));
    for (CurrencyType type : GetEnumValues<CurrencyType>()) allNames.push_back("currency " + GetEnumName(type));
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) allNames.push_back("stat " + GetEnumName(type));
    for (StarType type : GetEnumValues<StarType>()) allNames.push_back("star " + GetEnumName(type));
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType type : GetEnumValues<ReceiveType>())
            allNames.push_back("Cost " + GetEnumName(type) + " of " + table);
    return allNames;
}
}  // namespace

void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<std::string> names = exceptions;
    for (const TableSpec& table : schema.Tables()) {
        if (schema.FindTable(table.Name + "B"))
            continue;  // players use variant B of this table, which is a separate table
        const Sheet& sheet = sheets.at(table.Name);
        for (const Sheet::Row& row : sheet.Rows) {
            if (!IsAvailable(table, sheet, row)) continue;
            for (const ColumnSpec& column : table.Columns)
                for (const std::string& text : Split(row.Cells[sheet.FindColumnIndex(column.Name)], '|'))
                    AddNames(table.Name, column.Kind, text, names);
        }
    }
    for (const std::string& name : GetAllNames())
        if (!names.contains(name))
            errors.push_back({"assets/tables", 0, "no row that players can reach contains the " + name});
}
