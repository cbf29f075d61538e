#include "content/check/Check.h"

#include <cstdio>

#include "content/Content.h"
#include "content/check/ConsistencyCheck.h"
#include "content/check/ObtainableRewards.h"
#include "content/check/Rules.h"
#include "content/database/CellValidation.h"

// An entry of a table cell, and its location.
struct ContentCheck::Cell {
    const TableSpec& Table;
    const ColumnSpec& Column;
    const Sheet& Source;
    int Line;
    std::string Text;
    bool IsReference;  // whether the entry refers to a column of another table
};

namespace {
// Returns the tables that a reference to the table `to` means. If both tables have two variants, the reference means
// the same variant. Otherwise, it means all variants of `to`.
std::vector<std::string> GetReferencedTables(const Schema& schema, const std::string& from, const std::string& to) {
    if (!schema.FindTable(to + "B") || schema.FindTable(from + "B")) return {to};
    bool isVariantB = from.ends_with('B') && schema.FindTable(from.substr(0, from.size() - 1));
    return isVariantB ? std::vector{to + "B"} : std::vector{to, to + "B"};
}
}  // namespace

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, Errors) {
    for (auto& table : schema.Tables()) {
        Sheet& sheet = sheets[table.Name];
        if (!sheet.Load(folder, table.Name, Errors))
            Errors.push_back(sheet.MakeError(0, "", "the file does not exist"));
        Counts.emplace_back(table.Name, sheet.Rows.size());
    }
    for (auto& table : schema.Tables()) CheckTable(table);
    CheckProducts();

    for (auto variant : {ContentVariant::A, ContentVariant::B}) {
        if (!Errors.empty()) return;  // tables with errors cannot be compared
        Errors = LoadContent(folder, variant);
        if (!Errors.empty()) return;
        ConsistencyCheck check(folder, schema, variant, Errors);
        CheckBattleTables(check);
        CheckProgressionTables(check);
        CheckStoreTables(check);
        CheckQuestTables(check);
        CheckArenaTables(check);
        CheckBossTables(check);
        CheckEventTables(check);
    }
    CheckAllRewardsObtainable(schema, sheets, Errors);
}

void ContentCheck::CheckTable(const TableSpec& table) {
    const Sheet& sheet = sheets[table.Name];
    if (sheet.Columns.empty()) return;
    CheckHeader(table, sheet);
    if (int(sheet.Rows.size()) < table.MinRows)
        Errors.push_back(sheet.MakeError(0, "", "needs " + std::to_string(table.MinRows) + " rows or more"));
    for (auto& column : table.Columns) CheckColumn(table, column, sheet);
}

void ContentCheck::CheckHeader(const TableSpec& table, const Sheet& sheet) {
    if (sheet.Columns[0] != "name")
        Errors.push_back(sheet.MakeError(sheet.HeaderLine, "", "its first column must be \"name\""));
    for (size_t i = 1; i < sheet.Columns.size(); i++) {
        const std::string& column = sheet.Columns[i];
        if (!table.FindColumn(column))
            Errors.push_back(sheet.MakeError(sheet.HeaderLine, column, "is not a column of this table"));
        if (sheet.FindColumnIndex(column) != int(i))
            Errors.push_back(sheet.MakeError(sheet.HeaderLine, column, "is duplicated"));
    }
}

void ContentCheck::CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet) {
    int columnIndex = sheet.FindColumnIndex(column.Name);
    if (columnIndex < 0) return Errors.push_back(sheet.MakeError(sheet.HeaderLine, column.Name, "is missing"));

    size_t maxEntries = column.EntryNames.empty() ? SIZE_MAX : EnumNames::Find(column.EntryNames)->Members().size();
    bool isReference = schema.FindTable(column.Kind.substr(0, column.Kind.find('.')));
    for (auto& row : sheet.Rows) {
        const std::string& text = row.Cells[columnIndex];
        std::vector<std::string> entries = column.IsList ? Split(text, '|') : std::vector{text};
        if (entries.size() > maxEntries)
            Errors.push_back(sheet.MakeError(row.Line, column.Name, "has more entries than " + column.EntryNames));
        for (auto& entry : entries) CheckCell({table, column, sheet, row.Line, entry, isReference});
    }
    CheckColumnRules(column, sheet, columnIndex, Errors);
}

void ContentCheck::CheckCell(const Cell& cell) {
    const std::string& kind = cell.Column.Kind;
    if (cell.Column.MayBeEmpty && (cell.Text.empty() || cell.Text == "-1")) return;
    if (cell.IsReference) {
        CheckReference(cell, kind, cell.Text);
    } else if (std::string error = FindCellError(kind, cell.Text); !error.empty()) {
        Errors.push_back(cell.Source.MakeError(cell.Line, cell.Column.Name, error));
    } else if (auto [column, value] = FindReferencedCell(kind, cell.Text); !column.empty()) {
        CheckReference(cell, column, value);
    }
    for (auto& rule : cell.Column.Rules)
        if (RefersToAsset(rule))
            AssetReferences.push_back({rule.Name, rule.Argument + cell.Text, cell.Source.File, cell.Line});
}

// Checks that the referenced value exists. `column` has the form "Table.Column".
void ContentCheck::CheckReference(const Cell& cell, const std::string& columnName, const std::string& value) {
    if (cell.Column.MayBeEmpty && value == "-1") return;
    if (columnName == "Product.Id") sellers[value].insert(cell.Table.Name);
    size_t dot = columnName.find('.');
    for (auto& table : GetReferencedTables(schema, cell.Table.Name, columnName.substr(0, dot)))
        if (!HasValue(table, columnName.substr(dot + 1), value) &&
            reportedReferences.insert(table + columnName + value).second)
            Errors.push_back(cell.Source.MakeError(cell.Line, cell.Column.Name, table + " has no \"" + value + "\""));
}

bool ContentCheck::HasValue(const std::string& table, const std::string& column, const std::string& value) {
    auto [entry, isNew] = values.try_emplace(table + "." + column);
    const Sheet& sheet = sheets[table];
    if (int columnIndex = sheet.FindColumnIndex(column); isNew && columnIndex >= 0)
        for (auto& row : sheet.Rows) entry->second.insert(row.Cells[columnIndex]);
    return entry->second.count(value);
}

// Checks that each store product is sold by the table that its row names, and by no other table.
void ContentCheck::CheckProducts() {
    const Sheet& products = sheets["Product"];
    int idColumn = products.FindColumnIndex("Id"), tableColumn = products.FindColumnIndex("Table");
    if (idColumn < 0 || tableColumn < 0) return;
    for (auto& row : products.Rows) {
        const std::string& id = row.Cells[idColumn];
        const std::string& seller = row.Cells[tableColumn];
        auto& sellingTables = sellers[id];
        if (!seller.empty() && !sellingTables.count(seller))
            Errors.push_back(products.MakeError(row.Line, "Table", "no row of " + seller + " sells " + id));
        for (auto& other : sellingTables)
            if (other != seller) Errors.push_back(products.MakeError(row.Line, "Table", other + " sells it too"));
    }
}

int CheckContent(const std::string& folder,
                 const std::function<FileErrors(std::vector<AssetReference>)>& findMoreErrors) {
    ContentCheck check(folder);
    for (auto& [table, rows] : check.Counts) std::printf("%-28s %5d rows\n", table.c_str(), rows);
    if (findMoreErrors)
        for (auto& error : findMoreErrors(check.AssetReferences)) check.Errors.push_back(error);

    std::printf("\n%zu tables, %zu errors\n", check.Counts.size(), check.Errors.size());
    for (auto& error : check.Errors) std::printf("%s\n", error.ToText().c_str());
    return check.Errors.empty() ? 0 : 1;
}
