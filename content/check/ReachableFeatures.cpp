// Finds features that the code supports, but players cannot reach, because no row of the tables uses them. For example,
// players can only get runes if a row contains a reward such as "Currency;Rune;5".
//
// A feature is a text such as "currency Rune", which also appears in the error message. Two functions return features:
// GetAllFeatures() those that the code supports, and GetFeaturesOfEntry() those that a table cell uses.
#include "content/check/ReachableFeatures.h"

#include <set>

#include "content/Content.h"
#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// The kinds of features. Each feature starts with one of them.
const std::string RewardPrefix = "reward ", CurrencyPrefix = "currency ", StatPrefix = "stat ", StarPrefix = "star ";

// Features that players are not meant to reach.
const std::set<std::string> IntentionallyUnreachable = {
    CurrencyPrefix + "Stamina",     // nothing in the game is sold for this currency
    CurrencyPrefix + "MedalTitan",  // players get the reward of the same name instead of the currency
    StatPrefix + "SpeedRotation",   // the stat would speed up blades, which exist only in few battles
    StatPrefix + "Number",          // the stat has no effect
    "Cost Buy of Pet",              // players buy pets for money, or get them from the login calendar
    "Cost Shop of Pet",
};

// Returns the feature for a way to get a hero or a pet. The column Cost of their tables contains these ways.
std::string GetWayToObtain(const std::string& way, const std::string& table) { return "Cost " + way + " of " + table; }

// Returns the features that an entry of a table cell uses. schema.txt defines the column types. For example, the entry
// "Currency;Coin;100" in a column of the type "loot" uses the features "reward Currency" and "currency Coin".
std::vector<std::string> GetFeaturesOfEntry(const std::string& entry, const std::string& columnType,
                                            const std::string& table) {
    const std::vector<std::string> words = Split(entry, ';');
    if (words.empty()) return {};
    const std::string& type = words[0];
    if (columnType == "stat" || columnType == "stats") return {StatPrefix + type};
    if (columnType == "star") return {StarPrefix + type};
    if (columnType == "receive") return {GetWayToObtain(type, table)};
    const bool isReward = columnType == "loot" || columnType == "idle";
    if (!isReward) return {};
    std::vector<std::string> features{RewardPrefix + type};
    const bool isCurrency = type == GetEnumName(LootType::Currency) && words.size() > 1;
    if (isCurrency) features.push_back(CurrencyPrefix + words[1]);
    return features;
}

// Returns the text of a cell. The column exists, because the check continues only if all tables could be loaded.
const std::string& GetText(const Sheet& sheet, const Sheet::Row& row, const ColumnSpec& column) {
    return *sheet.FindText(row, column.Name);
}

// Whether the row is enabled. In some columns, the value 0 disables the row. For example, players cannot buy an item if
// its purchase limit is 0.
bool IsEnabled(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.ZeroValueDisablesRow() && GetText(sheet, row, column) == "0";
    });
}

void AddFeaturesOfRow(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row,
                      std::set<std::string>& features) {
    for (const ColumnSpec& column : table.Columns) {
        for (const std::string& entry : Split(GetText(sheet, row, column), '|'))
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
        if (CanBeReward(type)) features.push_back(RewardPrefix + GetEnumName(type));
    for (CurrencyType type : GetEnumValues<CurrencyType>()) features.push_back(CurrencyPrefix + GetEnumName(type));
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) features.push_back(StatPrefix + GetEnumName(type));
    for (StarType type : GetEnumValues<StarType>()) features.push_back(StarPrefix + GetEnumName(type));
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
