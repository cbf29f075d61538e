#include "content/check/ObtainableRewards.h"

#include <set>

#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// Something that players can obtain, such as the currency Coin or the stat Hp.
struct Item {
    std::string Kind, Name;
    auto operator<=>(const Item&) const = default;

    std::string ToText() const { return Kind + " " + Name; }
};

// A way to get heroes or pets, such as buying them for diamonds. `table` is "Hero" or "Pet".
Item MakeCostItem(const std::string& receiveType, const std::string& table) {
    return {.Kind = "Cost", .Name = receiveType + " of " + table};
}

// Items that exist in the code although players cannot obtain them.
const std::set<Item> unobtainableItems = {
    {"currency", "Stamina"},     // nothing in the game is sold for this currency
    {"currency", "MedalTitan"},  // players get the reward of the same name instead of the currency
    {"stat", "SpeedRotation"},   // the stat would speed up blades, which exist only in few battles
    {"stat", "Number"},          // the stat has no effect
    MakeCostItem("Buy", "Pet"),  // all pets are sold for money or given by the calendar
    MakeCostItem("Shop", "Pet"),
};

// Returns the items that players obtain from a cell's entry. For example, "Currency;Coin;100" contains the reward
// Currency and the currency Coin.
std::vector<Item> GetObtainableItems(const std::string& table, const std::string& columnType,
                                     const std::string& entry) {
    const std::vector<std::string> words = Split(entry, ';');
    if (words.empty()) return {};
    const std::string& type = words.front();
    const bool isReward = columnType == "loot" || columnType == "idle";
    const bool isCurrency = isReward && type == GetEnumName(LootType::Currency);
    if (isCurrency) return {{"reward", type}, {"currency", words.at(1)}};
    if (isReward) return {{"reward", type}};
    if (columnType == "stat" || columnType == "stats") return {{"stat", type}};
    if (columnType == "star") return {{"star", type}};
    if (columnType == "receive") return {MakeCostItem(type, table)};
    return {};
}

// Whether players can reach what the row describes.
bool IsAvailable(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.DisablesRowIfZero() && *sheet.FindText(row, column.Name) == "0";
    });
}

void AddObtainableItems(const TableSpec& table, const Sheet& sheet, std::set<Item>& items) {
    for (const Sheet::Row& row : sheet.Rows) {
        if (!IsAvailable(table, sheet, row)) continue;
        for (const ColumnSpec& column : table.Columns) {
            const std::string& cellText = *sheet.FindText(row, column.Name);
            for (const std::string& entry : Split(cellText, '|'))
                for (const Item& item : GetObtainableItems(table.Name, column.Kind, entry)) items.insert(item);
        }
    }
}

// Returns an item for each reward, currency, stat, star bonus and cost that the code declares.
std::vector<Item> GetDeclaredItems() {
    std::vector<Item> items;
    for (LootType type : GetEnumValues<LootType>())
        if (IsRewardType(type)) items.push_back({"reward", GetEnumName(type)});
    for (CurrencyType type : GetEnumValues<CurrencyType>()) items.push_back({"currency", GetEnumName(type)});
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) items.push_back({"stat", GetEnumName(type)});
    for (StarType type : GetEnumValues<StarType>()) items.push_back({"star", GetEnumName(type)});
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType type : GetEnumValues<ReceiveType>()) items.push_back(MakeCostItem(GetEnumName(type), table));
    return items;
}
}  // namespace

void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<Item> obtainableItems;
    for (const TableSpec& table : schema.Tables()) {
        const bool isReplacedByVariantB = schema.FindTable(table.Name + "B");
        if (!isReplacedByVariantB) AddObtainableItems(table, sheets.at(table.Name), obtainableItems);
    }
    for (const Item& item : GetDeclaredItems()) {
        const bool isMissing = !obtainableItems.contains(item) && !unobtainableItems.contains(item);
        if (isMissing)
            errors.push_back(
                {.File = "assets/tables", .Message = "no row that players can reach contains the " + item.ToText()});
    }
}
