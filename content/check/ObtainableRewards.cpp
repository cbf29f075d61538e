#include "content/check/ObtainableRewards.h"

#include <set>

#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// Names that do not have to occur in any row.
const std::set<std::string> unobtainableNames = {
    "currency Stamina",     // nothing in the game is sold for this currency
    "currency MedalTitan",  // players get the reward of the same name instead of the currency
    "stat SpeedRotation",   // the stat would speed up blades, which exist only in few battles
    "stat Number",          // the stat has no effect
    "Cost Buy of Pet",      // all pets are sold for money or given by the calendar
    "Cost Shop of Pet",
};

// Returns the names of everything that players obtain from a cell's entry, such as "Currency;Coin;100".
std::vector<std::string> GetObtainableNames(const std::string& tableName, const std::string& columnType,
                                            const std::string& entry) {
    const std::vector<std::string> words = Split(entry, ';');
    if (words.empty()) return {};
    const std::string& typeName = words.front();
    const bool isReward = columnType == "loot" || columnType == "idle";
    const bool isCurrency = isReward && typeName == GetEnumName(LootType::Currency);
    if (isCurrency) return {"reward " + typeName, "currency " + words.at(1)};
    if (isReward) return {"reward " + typeName};
    if (columnType == "stat" || columnType == "stats") return {"stat " + typeName};
    if (columnType == "star") return {"star " + typeName};
    if (columnType == "receive") return {"Cost " + typeName + " of " + tableName};
    return {};
}

// Whether players can reach what the row describes.
bool IsAvailable(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.DisablesRowIfZero() && *sheet.FindText(row, column.Name) == "0";
    });
}

void AddObtainableNames(const TableSpec& table, const Sheet& sheet, std::set<std::string>& names) {
    for (const Sheet::Row& row : sheet.Rows) {
        if (!IsAvailable(table, sheet, row)) continue;
        for (const ColumnSpec& column : table.Columns) {
            const std::string& cellText = *sheet.FindText(row, column.Name);
            for (const std::string& entry : Split(cellText, '|'))
                for (const std::string& name : GetObtainableNames(table.Name, column.Kind, entry)) names.insert(name);
        }
    }
}

// Returns the names of all types that exist in the code.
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
    std::set<std::string> allowedNames = unobtainableNames;
    for (const TableSpec& table : schema.Tables()) {
        const bool isReplacedByVariantB = schema.FindTable(table.Name + "B");
        if (!isReplacedByVariantB) AddObtainableNames(table, sheets.at(table.Name), allowedNames);
    }
    for (const std::string& name : GetAllNames()) {
        if (allowedNames.contains(name)) continue;
        errors.push_back({.File = "assets/tables", .Message = "no row that players can reach contains the " + name});
    }
}
