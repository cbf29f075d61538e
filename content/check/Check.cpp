#include "content/check/Check.h"

#include <cstdio>

#include "content/Content.h"
#include "content/check/ConsistencyCheck.h"
#include "content/check/Reach.h"
#include "content/check/Rules.h"
#include "content/database/Kinds.h"

// An entry of a cell, and where it stands.
struct ContentCheck::Cell {
    const TableSpec& Table;
    const ColumnSpec& Column;
    const Sheet& In;
    int Line;
    std::string Text;
    bool Refers;  // to a column of another table
};

namespace {
// A reference to X from a table that exists twice means the X of the same variant; from any other table, both.
std::vector<std::string> TablesMeant(const Schema& schema, const std::string& from, const std::string& to) {
    if (!schema.Find(to + "B") || schema.Find(from + "B")) return {to};
    bool fromB = from.ends_with('B') && schema.Find(from.substr(0, from.size() - 1));
    return fromB ? std::vector{to + "B"} : std::vector{to, to + "B"};
}
}  // namespace

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, Errors) {
    for (auto& table : schema.Tables()) {
        Sheet& sheet = sheets[table.Name];
        if (!sheet.Load(folder, table.Name, Errors)) Errors.push_back(sheet.MakeError(0, "", "there is no such file"));
        Counts.emplace_back(table.Name, sheet.Rows.size());
    }
    for (auto& table : schema.Tables()) CheckTable(table);
    CheckProducts();

    for (auto variant : {ContentVariant::A, ContentVariant::B}) {
        if (!Errors.empty()) return;  // what does not load cannot fit
        Errors = LoadContent(folder, variant);
        if (!Errors.empty()) return;
        ConsistencyCheck fit(folder, schema, variant, Errors);
        CheckBattleTables(fit);
        CheckProgressionTables(fit);
        CheckStoreTables(fit);
        CheckQuestTables(fit);
        CheckArenaTables(fit);
        CheckBossTables(fit);
        CheckEventTables(fit);
    }
    CheckAllRewardsObtainable(schema, sheets, Errors);
}

void ContentCheck::CheckTable(const TableSpec& table) {
    const Sheet& sheet = sheets[table.Name];
    if (sheet.Columns.empty()) return;
    CheckHeader(table, sheet);
    if (int(sheet.Rows.size()) < table.LeastRows)
        Errors.push_back(sheet.MakeError(0, "", "needs " + std::to_string(table.LeastRows) + " rows or more"));
    for (auto& column : table.Columns) CheckColumn(table, column, sheet);
}

void ContentCheck::CheckHeader(const TableSpec& table, const Sheet& sheet) {
    if (sheet.Columns[0] != "name")
        Errors.push_back(sheet.MakeError(sheet.HeaderLine, "", "its first column must be \"name\""));
    for (size_t i = 1; i < sheet.Columns.size(); i++) {
        const std::string& column = sheet.Columns[i];
        if (!table.Find(column))
            Errors.push_back(sheet.MakeError(sheet.HeaderLine, column, "is no column of this table"));
        if (sheet.FindColumn(column) != int(i))
            Errors.push_back(sheet.MakeError(sheet.HeaderLine, column, "stands there twice"));
    }
}

void ContentCheck::CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet) {
    int at = sheet.FindColumn(column.Name);
    if (at < 0) return Errors.push_back(sheet.MakeError(sheet.HeaderLine, column.Name, "is missing"));

    size_t most = column.Members.empty() ? SIZE_MAX : EnumNames::Find(column.Members)->Members().size();
    bool refers = schema.Find(column.Kind.substr(0, column.Kind.find('.')));
    for (auto& row : sheet.Rows) {
        const std::string& text = row.Cells[at];
        std::vector<std::string> entries = column.IsList ? Split(text, '|') : std::vector{text};
        if (entries.size() > most)
            Errors.push_back(sheet.MakeError(row.Line, column.Name, "has more entries than " + column.Members));
        for (auto& entry : entries) CheckCell({table, column, sheet, row.Line, entry, refers});
    }
    CheckRules(column, sheet, at, Errors);
}

void ContentCheck::CheckCell(const Cell& cell) {
    const std::string& kind = cell.Column.Kind;
    if (cell.Column.MayBeEmpty && (cell.Text.empty() || cell.Text == "-1")) return;
    if (cell.Refers) {
        CheckReference(cell, kind, cell.Text);
    } else if (std::string wrong = GetCellError(kind, cell.Text); !wrong.empty()) {
        Errors.push_back(cell.In.MakeError(cell.Line, cell.Column.Name, wrong));
    } else if (auto [column, value] = FindReference(kind, cell.Text); !column.empty()) {
        CheckReference(cell, column, value);
    }
    for (auto& rule : cell.Column.Rules)
        if (IsAssetRule(rule))
            AssetReferences.push_back({rule.Name, rule.Argument + cell.Text, cell.In.File, cell.Line});
}

// `column` is "Table.Column".
void ContentCheck::CheckReference(const Cell& cell, const std::string& column, const std::string& value) {
    if (cell.Column.MayBeEmpty && value == "-1") return;
    if (column == "Product.Id") sellers[value].insert(cell.Table.Name);
    size_t dot = column.find('.');
    for (auto& table : TablesMeant(schema, cell.Table.Name, column.substr(0, dot)))
        if (!HasValue(table, column.substr(dot + 1), value) && missed.insert(table + column + value).second)
            Errors.push_back(cell.In.MakeError(cell.Line, cell.Column.Name, table + " has no \"" + value + "\""));
}

bool ContentCheck::HasValue(const std::string& table, const std::string& column, const std::string& value) {
    auto [known, fresh] = values.try_emplace(table + "." + column);
    const Sheet& sheet = sheets[table];
    if (int at = sheet.FindColumn(column); fresh && at >= 0)
        for (auto& row : sheet.Rows) known->second.insert(row.Cells[at]);
    return known->second.count(value);
}

// Each product is sold by the table that it names, and by no other.
void ContentCheck::CheckProducts() {
    const Sheet& products = sheets["Product"];
    int id = products.FindColumn("Id"), table = products.FindColumn("Table");
    if (id < 0 || table < 0) return;
    for (auto& row : products.Rows) {
        auto& named = sellers[row.Cells[id]];
        const std::string& seller = row.Cells[table];
        if (!seller.empty() && !named.count(seller))
            Errors.push_back(products.MakeError(row.Line, "Table", "no row of " + seller + " sells " + row.Cells[id]));
        for (auto& other : named)
            if (other != seller) Errors.push_back(products.MakeError(row.Line, "Table", other + " sells it too"));
    }
}

int CheckContent(const std::string& folder,
                 const std::function<FileErrors(std::vector<AssetReference>)>& findMoreErrors) {
    ContentCheck check(folder);
    for (auto& [table, rows] : check.Counts) std::printf("%-28s %5d rows\n", table.c_str(), rows);
    if (findMoreErrors)
        for (auto& fault : findMoreErrors(check.AssetReferences)) check.Errors.push_back(fault);

    std::printf("\n%zu tables, %zu faults\n", check.Counts.size(), check.Errors.size());
    for (auto& fault : check.Errors) std::printf("%s\n", fault.ToText().c_str());
    return check.Errors.empty() ? 0 : 1;
}
