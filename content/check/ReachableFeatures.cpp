// Finds features that the code supports, but players cannot reach, because no row of the tables uses them. For example,
// players can only get runes if a row contains a reward such as "Currency;Rune;5".
//
// A feature is a text such as "currency Rune", which also appears in the error message.
#include "content/check/ReachableFeatures.h"

#include <set>

#include "content/Content.h"
#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// Features that players are not meant to reach.
const std::set<std::string> IntentionallyUnreachable = {
    "currency Stamina",     // nothing in the game is sold for this currency
    "currency MedalTitan",  // players get the reward of the same name instead of the currency
    "stat SpeedRotation",   // the stat would speed up blades, which exist only in few battles
    "stat Number",          // the stat has no effect
    "Cost Buy of Pet",      // players buy pets for money, or get them from the login calendar
    "Cost Shop of Pet",
};

// Returns the feature for a way to get a hero or a pet. The column Cost of their tables contains these ways.
std::string GetWayToObtain(const std::string& way, const std::string& table) { return "Cost " + way + " of " + table; }

// Returns the features that an entry of a table cell uses. For example, the entry "Currency;Coin;100" in a column of
// the type "loot" uses the features "reward Currency" and "currency Coin".
std::vector<std::string> GetFeaturesOfEntry(const std::string& entry, const std::string& columnType,
                                            const std::string& table) {
    const std::vector<std::string> words = Split(entry, ';');
    if (words.empty()) return {};
    const std::string& type = words[0];
    if (columnType == "stat" || columnType == "stats") return {"stat " + type};
    if (columnType == "star") return {"star " + type};
    if (columnType == "receive") return {GetWayToObtain(type, table)};
    const bool isReward = columnType == "loot" || columnType == "idle";
    if (!isReward) return {};
    std::vector<std::string> features{"reward " + type};
    const bool isCurrency = type == GetEnumName(LootType::Currency) && words.size() > 1;
    if (isCurrency) features.push_back("currency " + words[1]);
    return features;
}

// Whether the row is enabled. In some columns, the value 0 disables the row. For example, players cannot buy an item if
// its purchase limit is 0.
bool IsEnabled(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.ZeroValueDisablesRow() && *sheet.FindText(row, column.Name) == "0";
    });
}

void AddFeaturesOfRow(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row,
                      std::set<std::string>& features) {
    for (const ColumnSpec& column : table.Columns) {
        const std::string& cellText = *sheet.FindText(row, column.Name);
        for (const std::string& entry : Split(cellText, '|'))
            for (const std::string& feature : GetFeaturesOfEntry(entry, column.Kind, table.Name))
                features.insert(feature);
    }
}

void AddFeaturesOfTable(const TableSpec& table, const Sheet& sheet, std::set<std::string>& features) {
    for (const Sheet::Row& row : sheet.Rows)
        if (IsEnabled(table, sheet, row)) AddFeaturesOfRow(table, sheet, row, features);
}

// Whether the game uses this table by default. If a table has a variant B, only an A/B test uses the original table.
bool IsUsedByDefault(const TableSpec& table, const Schema& schema) {
    return GetTableName(table.Name, schema, AbTestVariant::B) == table.Name;
}

// Returns all features that the code supports.
std::vector<std::string> GetAllFeatures() {
    std::vector<std::string> features;
    for (LootType type : GetEnumValues<LootType>())
        if (CanBeReward(type)) features.push_back("reward " + GetEnumName(type));
    for (CurrencyType type : GetEnumValues<CurrencyType>()) features.push_back("currency " + GetEnumName(type));
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) features.push_back("stat " + GetEnumName(type));
    for (StarType type : GetEnumValues<StarType>()) features.push_back("star " + GetEnumName(type));
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType way : GetEnumValues<ReceiveType>())
            features.push_back(GetWayToObtain(GetEnumName(way), table));
    return features;
}
}  // namespace

void ReportUnreachableFeatures(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<std::string> reachableFeatures;
    for (const TableSpec& table : schema.Tables())
        if (IsUsedByDefault(table, schema)) AddFeaturesOfTable(table, sheets.at(table.Name), reachableFeatures);
    for (const std::string& feature : GetAllFeatures()) {
        const bool isReachable = reachableFeatures.contains(feature);
        if (isReachable || IntentionallyUnreachable.contains(feature)) continue;
        errors.push_back({.File = "assets/tables", .Message = "no row that players can reach contains the " + feature});
    }
}
