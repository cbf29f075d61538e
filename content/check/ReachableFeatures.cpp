// Finds features that the code supports, but players cannot reach, because no row of the tables uses them. For example,
// players can only get runes if a row contains a reward such as "Currency;Rune;5".
#include "content/check/ReachableFeatures.h"

#include <set>

#include "content/Content.h"
#include "content/Receive.h"
#include "content/Stats.h"

namespace {
enum class FeatureKind { Reward, Currency, Stat, StarBonus, WayToObtain };

// The kind of feature that a column contains, by the column's type. Columns of other types contain no features.
const std::map<std::string, FeatureKind> FeatureKindByColumnType = {
    {"loot", FeatureKind::Reward}, {"idle", FeatureKind::Reward},    {"stat", FeatureKind::Stat},
    {"stats", FeatureKind::Stat},  {"star", FeatureKind::StarBonus}, {"receive", FeatureKind::WayToObtain}};

// Something that the code supports and that table rows can use.
struct Feature {
    FeatureKind Kind;
    std::string Name;        // name of the enumerator, such as "Coin" for a currency, or "Buy" for a way to obtain
    std::string Table = "";  // only for ways to obtain: "Hero" or "Pet"
    auto operator<=>(const Feature&) const = default;

    // Returns the description for an error message, such as "currency Coin" or "Cost Buy of Hero".
    std::string ToText() const {
        switch (Kind) {
            case FeatureKind::Reward:
                return "reward " + Name;
            case FeatureKind::Currency:
                return "currency " + Name;
            case FeatureKind::Stat:
                return "stat " + Name;
            case FeatureKind::StarBonus:
                return "star " + Name;
            case FeatureKind::WayToObtain:
                return "Cost " + Name + " of " + Table;  // Cost is the name of the column
        }
        return Name;
    }
};

// Features that players are not meant to reach.
const std::set<Feature> IntentionallyUnreachable = {
    {FeatureKind::Currency, "Stamina"},     // nothing in the game is sold for this currency
    {FeatureKind::Currency, "MedalTitan"},  // players get the reward of the same name instead of the currency
    {FeatureKind::Stat, "SpeedRotation"},   // the stat would speed up blades, which exist only in few battles
    {FeatureKind::Stat, "Number"},          // the stat has no effect
    // Players buy pets for money, or get them from the login calendar.
    {FeatureKind::WayToObtain, "Buy", "Pet"},
    {FeatureKind::WayToObtain, "Shop", "Pet"},
};

// Returns the features that an entry of a table cell uses. For example, "Currency;Coin;100" in a column for rewards
// uses the reward type Currency and the currency Coin.
std::vector<Feature> GetEntryFeatures(const std::string& table, const std::string& columnType,
                                      const std::string& entry) {
    const std::vector<std::string> words = Split(entry, ';');
    const auto kind = FeatureKindByColumnType.find(columnType);
    if (words.empty() || kind == FeatureKindByColumnType.end()) return {};
    const std::string& type = words.front();
    if (kind->second == FeatureKind::WayToObtain) return {{kind->second, type, table}};
    std::vector<Feature> features = {{kind->second, type}};
    const bool isCurrency = kind->second == FeatureKind::Reward && type == GetEnumName(LootType::Currency);
    if (isCurrency) features.push_back({FeatureKind::Currency, words.at(1)});
    return features;
}

// Whether the row is enabled. In some columns, the value 0 disables the row. For example, players cannot buy an item if
// its purchase limit is 0.
bool IsEnabled(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.ZeroValueDisablesRow() && *sheet.FindText(row, column.Name) == "0";
    });
}

void AddFeaturesOfRow(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row, std::set<Feature>& features) {
    for (const ColumnSpec& column : table.Columns) {
        const std::string& cellText = *sheet.FindText(row, column.Name);
        for (const std::string& entry : Split(cellText, '|'))
            for (const Feature& feature : GetEntryFeatures(table.Name, column.Kind, entry)) features.insert(feature);
    }
}

void AddFeaturesOfTable(const TableSpec& table, const Sheet& sheet, std::set<Feature>& features) {
    for (const Sheet::Row& row : sheet.Rows)
        if (IsEnabled(table, sheet, row)) AddFeaturesOfRow(table, sheet, row, features);
}

// Whether the game uses this table by default. If a table has a variant B, only an A/B test uses the original table.
bool IsUsedByDefault(const TableSpec& table, const Schema& schema) {
    return GetTableName(table.Name, schema, AbTestVariant::B) == table.Name;
}

std::vector<Feature> GetAllFeatures() {
    std::vector<Feature> features;
    for (LootType type : GetEnumValues<LootType>())
        if (CanBeReward(type)) features.push_back({FeatureKind::Reward, GetEnumName(type)});
    for (CurrencyType type : GetEnumValues<CurrencyType>())
        features.push_back({FeatureKind::Currency, GetEnumName(type)});
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) features.push_back({FeatureKind::Stat, GetEnumName(type)});
    for (StarType type : GetEnumValues<StarType>()) features.push_back({FeatureKind::StarBonus, GetEnumName(type)});
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType type : GetEnumValues<ReceiveType>())
            features.push_back({FeatureKind::WayToObtain, GetEnumName(type), table});
    return features;
}
}  // namespace

void ReportUnreachableFeatures(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<Feature> reachableFeatures;
    for (const TableSpec& table : schema.Tables())
        if (IsUsedByDefault(table, schema)) AddFeaturesOfTable(table, sheets.at(table.Name), reachableFeatures);
    for (const Feature& feature : GetAllFeatures()) {
        const bool isReachable = reachableFeatures.contains(feature);
        if (isReachable || IntentionallyUnreachable.contains(feature)) continue;
        errors.push_back(
            {.File = "assets/tables", .Message = "no row that players can reach contains the " + feature.ToText()});
    }
}
