// Finds features that the code supports, but players cannot reach, because no row of the tables uses them.
#include "content/check/ReachableFeatures.h"

#include <set>

#include "content/Content.h"
#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// Kinds of features, as they appear in error messages.
const std::string RewardKind = "reward", CurrencyKind = "currency", StatKind = "stat", StarKind = "star",
                  CostKind = "Cost";

// Something that the code supports and that table rows can use, such as the currency Coin or the stat Hp.
struct Feature {
    std::string Kind, Name;
    auto operator<=>(const Feature&) const = default;

    std::string ToText() const { return Kind + " " + Name; }
};

// Returns a feature that represents a way to get heroes or pets. `costType` is the name of a ReceiveType, and `table`
// is "Hero" or "Pet".
// Example: the feature "Cost Buy of Hero" is in use if players can buy at least one hero with diamonds.
Feature MakeCostFeature(const std::string& costType, const std::string& table) {
    return {.Kind = CostKind, .Name = costType + " of " + table};
}

// Features that the code supports although no row uses them.
const std::set<Feature> knownUnreachableFeatures = {
    {CurrencyKind, "Stamina"},     // nothing in the game is sold for this currency
    {CurrencyKind, "MedalTitan"},  // players get the reward of the same name instead of the currency
    {StatKind, "SpeedRotation"},   // the stat would speed up blades, which exist only in few battles
    {StatKind, "Number"},          // the stat has no effect
    // Players buy pets for money, or get them from the login calendar.
    MakeCostFeature("Buy", "Pet"),
    MakeCostFeature("Shop", "Pet"),
};

// Returns the features that an entry of a table cell uses. For example, "Currency;Coin;100" in a column for rewards
// uses the reward type Currency and the currency Coin.
std::vector<Feature> GetEntryFeatures(const std::string& table, const std::string& columnType,
                                      const std::string& entry) {
    const std::vector<std::string> words = Split(entry, ';');
    if (words.empty()) return {};
    const std::string& type = words.front();
    if (columnType == "loot" || columnType == "idle") {
        const bool isCurrency = type == GetEnumName(LootType::Currency);
        if (isCurrency) return {{RewardKind, type}, {CurrencyKind, words.at(1)}};
        return {{RewardKind, type}};
    }
    if (columnType == "stat" || columnType == "stats") return {{StatKind, type}};
    if (columnType == "star") return {{StarKind, type}};
    if (columnType == "receive") return {MakeCostFeature(type, table)};
    return {};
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
        if (CanBeReward(type)) features.push_back({RewardKind, GetEnumName(type)});
    for (CurrencyType type : GetEnumValues<CurrencyType>()) features.push_back({CurrencyKind, GetEnumName(type)});
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) features.push_back({StatKind, GetEnumName(type)});
    for (StarType type : GetEnumValues<StarType>()) features.push_back({StarKind, GetEnumName(type)});
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType costType : GetEnumValues<ReceiveType>())
            features.push_back(MakeCostFeature(GetEnumName(costType), table));
    return features;
}
}  // namespace

void ReportUnusedGameFeatures(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<Feature> reachableFeatures;
    for (const TableSpec& table : schema.Tables())
        if (IsUsedByDefault(table, schema)) AddFeaturesOfTable(table, sheets.at(table.Name), reachableFeatures);
    for (const Feature& feature : GetAllFeatures()) {
        const bool isMissing = !reachableFeatures.contains(feature) && !knownUnreachableFeatures.contains(feature);
        if (isMissing)
            errors.push_back(
                {.File = "assets/tables", .Message = "no row that players can reach contains the " + feature.ToText()});
    }
}
