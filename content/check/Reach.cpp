#include "content/check/Reach.h"

#include <set>

#include "content/Receive.h"
#include "content/Stats.h"

namespace {
// What no row has to have, and why.
const std::set<std::string> spared = {
    "currency Stamina",     // nothing is paid with it
    "currency MedalTitan",  // neither with this: the reward of that name is
    "stat SpeedRotation",   // few battles have blades that gear could turn
    "stat Number",          // nothing counts it
    "Cost Buy of Pet",      // all pets are sold for money, or come with the calendar
    "Cost Shop of Pet",
};

// What a cell's text names with its first words.
void Note(const std::string& table, const std::string& kind, const std::string& text, std::set<std::string>& had) {
    std::vector<std::string> words = Split(text, ';');
    if (words.empty()) return;
    if (kind == "loot" || kind == "idle") {
        had.insert("reward " + words[0]);
        if (words[0] == NameOf(LootType::Currency)) had.insert("currency " + words.at(1));
    }
    if (kind == "stat" || kind == "stats") had.insert("stat " + words[0]);
    if (kind == "star") had.insert("star " + words[0]);
    if (kind == "receive") had.insert("Cost " + words[0] + " of " + table);
}

bool IsOpen(const TableSpec& table, const Sheet& sheet, const Sheet::Row& row) {
    return std::ranges::none_of(table.Columns, [&](const ColumnSpec& column) {
        return column.HasRule("opens") && row.Cells[sheet.FindColumn(column.Name)] == "0";
    });
}

std::vector<std::string> AllThereIs() {
    std::vector<std::string> all;
    for (LootType type : GetEnumValues<LootType>())
        if (IsReward(type)) all.push_back("reward " + NameOf(type));
    for (CurrencyType type : GetEnumValues<CurrencyType>()) all.push_back("currency " + NameOf(type));
    for (Stat type : GetEnumValues<Stat>())
        if (type != Stat::None) all.push_back("stat " + NameOf(type));
    for (StarType type : GetEnumValues<StarType>()) all.push_back("star " + NameOf(type));
    for (const char* table : {"Hero", "Pet"})
        for (ReceiveType type : GetEnumValues<ReceiveType>()) all.push_back("Cost " + NameOf(type) + " of " + table);
    return all;
}
}  // namespace

void CheckAllRewardsObtainable(const Schema& schema, const std::map<std::string, Sheet>& sheets, FileErrors& errors) {
    std::set<std::string> had = spared;
    for (const TableSpec& table : schema.Tables()) {
        if (schema.Find(table.Name + "B")) continue;  // that one is played
        const Sheet& sheet = sheets.at(table.Name);
        for (const Sheet::Row& row : sheet.Rows) {
            if (!IsOpen(table, sheet, row)) continue;
            for (const ColumnSpec& column : table.Columns)
                for (const std::string& text : Split(row.Cells[sheet.FindColumn(column.Name)], '|'))
                    Note(table.Name, column.Kind, text, had);
        }
    }
    for (const std::string& what : AllThereIs())
        if (!had.contains(what))
            errors.push_back({"assets/tables", 0, "no row that players can reach has the " + what});
}
