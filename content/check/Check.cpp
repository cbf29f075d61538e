#include "content/check/Check.h"

#include <cstdio>
#include <cstdlib>

#include "content/check/ConsistencyCheck.h"
#include "content/check/ObtainableRewards.h"
#include "content/check/Rules.h"
#include "content/database/CellValidation.h"

// An entry of a table cell, and its location.
struct ContentCheck::Cell {
    const TableSpec& Table;
    const ColumnSpec& Column;
    const Sheet& Source;
    const Sheet::Row& Row;
    std::string Text;
    bool IsReference;  // whether the entry refers to a column of another table
};

namespace {
// In optional cells, this text means "none".
const std::string NoValue = "-1";

// Returns the text before the dot of a column type such as "Enemy.Id". If this is the name of a table, the column
// refers to that table.
std::string GetTablePart(const std::string& columnType) { return columnType.substr(0, columnType.find('.')); }

std::string GetColumnPart(const std::string& columnType) { return columnType.substr(columnType.find('.') + 1); }

bool HasVariantB(const Schema& schema, const std::string& tableName) { return schema.FindTable(tableName + "B"); }

bool IsVariantB(const Schema& schema, const std::string& tableName) {
    return tableName.ends_with('B') && schema.FindTable(tableName.substr(0, tableName.size() - 1));
}

// Returns the tables that must contain a value to which `referringTable` refers. If both tables have a variant B, each
// variant refers to its own variant. For example, EnemyB refers to ZoneB. A table without variants refers to both
// variants of `referencedTable`.
std::vector<std::string> GetReferencedTables(const Schema& schema, const std::string& referringTable,
                                             const std::string& referencedTable) {
    if (!HasVariantB(schema, referencedTable) || HasVariantB(schema, referringTable)) return {referencedTable};
    if (IsVariantB(schema, referringTable)) return {referencedTable + "B"};
    return {referencedTable, referencedTable + "B"};
}

std::set<std::string> GetColumnValues(const Sheet& sheet, const std::string& columnName) {
    const std::optional<size_t> columnIndex = sheet.FindColumnIndex(columnName);
    if (!columnIndex) return {};
    std::set<std::string> values;
    for (const Sheet::Row& row : sheet.Rows) values.insert(row.Cells[*columnIndex]);
    return values;
}

bool HasTooManyEntries(const ColumnSpec& column, size_t entryCount) {
    const bool hasEntryForEachMember = !column.EntryNames.empty();
    return hasEntryForEachMember && entryCount > column.GetEntryNameCount();
}
}  // namespace

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, Errors) {
    LoadSheets(folder);
    for (const TableSpec& table : schema.Tables()) CheckTable(table);
    CheckProducts();
    const bool areVariantsLoaded =
        LoadAndCheckVariant(folder, ContentVariant::A) && LoadAndCheckVariant(folder, ContentVariant::B);
    if (areVariantsLoaded) CheckAllRewardsObtainable(schema, sheets, Errors);
}

void ContentCheck::LoadSheets(const std::string& folder) {
    for (const TableSpec& table : schema.Tables()) {
        Sheet& sheet = sheets[table.Name];
        const bool exists = sheet.Load(folder, table.Name, Errors);
        if (!exists) Errors.push_back(sheet.MakeTableError("the file does not exist"));
        Counts.emplace_back(table.Name, sheet.Rows.size());
    }
}

// Loads a variant of the tables, and checks the relations between them. Returns false if a previous check has found
// errors or the tables cannot be loaded, because tables with errors cannot be compared.
bool ContentCheck::LoadAndCheckVariant(const std::string& folder, ContentVariant variant) {
    if (Errors.empty()) Errors = LoadContent(folder, variant);
    const bool isLoaded = Errors.empty();
    if (isLoaded) CheckConsistency(folder, variant);
    return isLoaded;
}

// Checks relations between tables, which must have been loaded.
void ContentCheck::CheckConsistency(const std::string& folder, ContentVariant variant) {
    ConsistencyCheck check(folder, schema, variant, Errors);
    CheckBattleTables(check);
    CheckProgressionTables(check);
    CheckStoreTables(check);
    CheckQuestTables(check);
    CheckArenaTables(check);
    CheckBossTables(check);
    CheckEventTables(check);
}

void ContentCheck::CheckTable(const TableSpec& table) {
    const Sheet& sheet = sheets[table.Name];
    if (sheet.Columns.empty()) return;
    CheckHeader(table, sheet);
    if (int(sheet.Rows.size()) < table.MinRows)
        Errors.push_back(sheet.MakeTableError("needs " + std::to_string(table.MinRows) + " rows or more"));
    for (const ColumnSpec& column : table.Columns) CheckColumn(table, column, sheet);
}

void ContentCheck::CheckHeader(const TableSpec& table, const Sheet& sheet) {
    if (sheet.Columns.front() != "name") Errors.push_back(sheet.MakeTableError("its first column must be \"name\""));
    for (size_t i = 1; i < sheet.Columns.size(); i++) {
        const std::string& columnName = sheet.Columns[i];
        const bool isKnown = table.FindColumn(columnName);
        if (!isKnown) Errors.push_back(sheet.MakeColumnError(columnName, "is not a column of this table"));
        const bool isDuplicate = sheet.FindColumnIndex(columnName) != i;
        if (isDuplicate) Errors.push_back(sheet.MakeColumnError(columnName, "is duplicated"));
    }
}

void ContentCheck::CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet) {
    const std::optional<size_t> columnIndex = sheet.FindColumnIndex(column.Name);
    if (!columnIndex) {
        Errors.push_back(sheet.MakeColumnError(column.Name, "is missing"));
        return;
    }
    const std::string referencedTable = GetTablePart(column.Kind);
    const bool containsReferences = schema.FindTable(referencedTable);
    for (const Sheet::Row& row : sheet.Rows) {
        const std::string& cellText = row.Cells[*columnIndex];
        const std::vector<std::string> entries = column.IsList ? Split(cellText, '|') : std::vector{cellText};
        if (HasTooManyEntries(column, entries.size()))
            Errors.push_back(
                sheet.MakeCellError(row, column.Name, "has more entries than " + column.EntryNames + " has members"));
        for (const std::string& entry : entries)
            CheckEntry({.Table = table,
                        .Column = column,
                        .Source = sheet,
                        .Row = row,
                        .Text = entry,
                        .IsReference = containsReferences});
    }
    CheckColumnRules(column, sheet, *columnIndex, Errors);
}

void ContentCheck::CheckEntry(const Cell& cell) {
    const bool isEmpty = cell.Text.empty() || cell.Text == NoValue;
    if (isEmpty && cell.Column.MayBeEmpty) return;
    if (cell.IsReference) {
        const std::string& columnType = cell.Column.Kind;
        CheckReference(cell,
                       {.Table = GetTablePart(columnType), .Column = GetColumnPart(columnType), .Value = cell.Text});
    } else {
        CheckValue(cell);
    }
    AddAssetReferences(cell);
}

// Adds the assets to which an entry refers. A rule such as template=Prefabs/Enemy/ contains the start of their names.
void ContentCheck::AddAssetReferences(const Cell& cell) {
    for (const ColumnSpec::Rule& rule : cell.Column.Rules) {
        if (!RefersToAsset(rule)) continue;
        const std::string& namePrefix = rule.Argument;
        AssetReferences.push_back(
            {.Kind = rule.Name, .Name = namePrefix + cell.Text, .File = cell.Source.File, .Line = cell.Row.Line});
    }
}

void ContentCheck::CheckValue(const Cell& cell) {
    const std::string error = FindCellError(cell.Column.Kind, cell.Text);
    if (!error.empty()) {
        AddError(cell, error);
        return;
    }
    const std::optional<CellReference> reference = FindReferencedCell(cell.Column.Kind, cell.Text);
    if (reference) CheckReference(cell, *reference);
}

// Checks that the referenced value exists. Reports each missing value only once. If the value is a store product, also
// adds the table to the product's sellers.
void ContentCheck::CheckReference(const Cell& cell, const CellReference& reference) {
    if (cell.Column.MayBeEmpty && reference.Value == NoValue) return;
    const bool isProduct = reference.Table == "Product" && reference.Column == "Id";
    if (isProduct) sellersByProduct[reference.Value].insert(cell.Table.Name);
    for (const std::string& table : GetReferencedTables(schema, cell.Table.Name, reference.Table)) {
        if (HasValue(table, reference.Column, reference.Value)) continue;
        const std::string missingValue = table + "." + reference.Column + " " + reference.Value;
        const bool isFirstReport = reportedReferences.insert(missingValue).second;
        if (isFirstReport) AddError(cell, table + " has no \"" + reference.Value + "\"");
    }
}

bool ContentCheck::HasValue(const std::string& tableName, const std::string& columnName, const std::string& value) {
    auto [entry, isNew] = values.try_emplace(tableName + "." + columnName);
    std::set<std::string>& columnValues = entry->second;
    if (isNew) columnValues = GetColumnValues(sheets[tableName], columnName);
    return columnValues.contains(value);
}

void ContentCheck::AddError(const Cell& cell, const std::string& message) {
    Errors.push_back(cell.Source.MakeCellError(cell.Row, cell.Column.Name, message));
}

// Checks that each store product is sold by the table that its row names, and by no other table.
void ContentCheck::CheckProducts() {
    const Sheet& products = sheets["Product"];
    if (!products.FindColumnIndex("Id") || !products.FindColumnIndex("Table")) return;
    for (const Sheet::Row& product : products.Rows) CheckSellers(products, product);
}

void ContentCheck::CheckSellers(const Sheet& products, const Sheet::Row& product) {
    const std::string& productId = *products.FindText(product, "Id");
    const std::string& expectedSeller = *products.FindText(product, "Table");
    const std::set<std::string>& actualSellers = sellersByProduct[productId];
    if (!expectedSeller.empty() && !actualSellers.contains(expectedSeller))
        Errors.push_back(
            products.MakeCellError(product, "Table", "no row of " + expectedSeller + " sells " + productId));
    for (const std::string& seller : actualSellers)
        if (seller != expectedSeller)
            Errors.push_back(products.MakeCellError(product, "Table", seller + " must not sell " + productId));
}

int CheckContent(const std::string& folder,
                 const std::function<FileErrors(std::vector<AssetReference>)>& findMoreErrors) {
    ContentCheck check(folder);
    for (const auto& [tableName, rowCount] : check.Counts) std::printf("%-28s %5d rows\n", tableName.c_str(), rowCount);
    FileErrors errors = check.Errors;
    if (findMoreErrors)
        for (const FileError& error : findMoreErrors(check.AssetReferences)) errors.push_back(error);

    std::printf("\n%zu tables, %zu errors\n", check.Counts.size(), errors.size());
    for (const FileError& error : errors) std::printf("%s\n", error.ToText().c_str());
    return errors.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}
