#include "content/check/Check.h"

#include <cstdio>
#include <cstdlib>

#include "content/check/ConsistencyCheck.h"
#include "content/check/ReachableFeatures.h"
#include "content/check/Rules.h"
#include "content/database/CellValidation.h"

namespace {
// In optional cells, this text means "none".
const std::string NoValue = "-1";

// A column whose values another column must use.
struct ReferencedColumn {
    std::string Table, Column;
};

// Returns the column to which a column of the type `columnType` refers. Returns nullopt if the type is not a reference.
// Example: a column of the type "Enemy.Id" refers to the column Id of the table Enemy.
std::optional<ReferencedColumn> FindReferencedColumn(const Schema& schema, const std::string& columnType) {
    const size_t dotIndex = columnType.find('.');
    const std::string tableName = columnType.substr(0, dotIndex);
    if (!schema.FindTable(tableName)) return std::nullopt;
    return ReferencedColumn{.Table = tableName, .Column = columnType.substr(dotIndex + 1)};
}

bool HasVariantB(const Schema& schema, const std::string& tableName) { return schema.FindTable(tableName + "B"); }

bool IsVariantB(const Schema& schema, const std::string& tableName) {
    return tableName.ends_with('B') && schema.FindTable(tableName.substr(0, tableName.size() - 1));
}

// Returns the tables that must contain the values of a reference from `referringTable` to `referencedTable`. For
// example, Ability refers to Zone, and its variant AbilityB refers to ZoneB. A table without variants, such as
// OfflineReward, refers to both Zone and ZoneB.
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
    const bool hasEntryForEachMember = !column.EntryEnum.empty();
    return hasEntryForEachMember && entryCount > column.GetEntryEnumMemberCount();
}

void PrintRowCounts(const std::vector<std::pair<std::string, int>>& rowCounts) {
    for (const auto& [tableName, rowCount] : rowCounts) std::printf("%-28s %5d rows\n", tableName.c_str(), rowCount);
}

void PrintErrors(const FileErrors& errors, size_t tableCount) {
    std::printf("\n%zu tables, %zu errors\n", tableCount, errors.size());
    for (const FileError& error : errors) std::printf("%s\n", error.ToText().c_str());
}
}  // namespace

// A cell of a table, which contains one or more entries.
struct ContentCheck::TableCell {
    const TableSpec& Table;
    const ColumnSpec& Column;
    const std::optional<ReferencedColumn>& Reference;  // column that must contain the entries; nullopt = none
    const Sheet& Source;
    const Sheet::Row& Row;
};

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, Errors) {
    LoadSheets(folder);
    for (const TableSpec& table : schema.Tables()) CheckTable(table);
    CheckProducts();
    const bool areVariantsLoaded =
        LoadAndCheckVariant(folder, AbTestVariant::A) && LoadAndCheckVariant(folder, AbTestVariant::B);
    if (areVariantsLoaded) ReportUnreachableFeatures(schema, sheets, Errors);
}

void ContentCheck::LoadSheets(const std::string& folder) {
    for (const TableSpec& table : schema.Tables()) {
        Sheet& sheet = sheets[table.Name];
        const bool exists = sheet.Load(folder, table.Name, Errors);
        if (!exists) Errors.push_back(sheet.MakeTableError("the file does not exist"));
        RowCounts.emplace_back(table.Name, sheet.Rows.size());
    }
}

// Loads a variant of the tables, and checks the relations between them. Returns false if a previous check has found
// errors or the tables cannot be loaded, because tables with errors cannot be compared.
bool ContentCheck::LoadAndCheckVariant(const std::string& folder, AbTestVariant variant) {
    if (Errors.empty()) Errors = LoadContent(folder, variant);
    const bool isLoaded = Errors.empty();
    if (isLoaded) CheckConsistency(folder, variant);
    return isLoaded;
}

// Checks relations between tables, which must have been loaded.
void ContentCheck::CheckConsistency(const std::string& folder, AbTestVariant variant) {
    ConsistencyCheck check(folder, schema, variant, Errors);
    CheckBattleTables(check);
    CheckProgressionTables(check);
    CheckChestTables(check);
    CheckStoreTables(check);
    CheckDailyRewardTables(check);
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
    const std::optional<ReferencedColumn> reference = FindReferencedColumn(schema, column.Kind);
    for (const Sheet::Row& row : sheet.Rows) {
        const TableCell cell{.Table = table, .Column = column, .Reference = reference, .Source = sheet, .Row = row};
        CheckCell(cell, row.Cells[*columnIndex]);
    }
    CheckColumnRules(column, sheet, *columnIndex, Errors);
}

void ContentCheck::CheckCell(const TableCell& cell, const std::string& cellText) {
    const ColumnSpec& column = cell.Column;
    const std::vector<std::string> entries = column.IsList ? Split(cellText, '|') : std::vector{cellText};
    if (HasTooManyEntries(column, entries.size()))
        AddError(cell, "has more entries than " + column.EntryEnum + " has members");
    for (const std::string& entry : entries) CheckEntry(cell, entry);
}

void ContentCheck::CheckEntry(const TableCell& cell, const std::string& entry) {
    const bool isEmpty = entry.empty() || entry == NoValue;
    if (isEmpty && cell.Column.MayBeEmpty) return;
    if (cell.Reference)
        CheckReferencedCellExists(cell,
                                  {.Table = cell.Reference->Table, .Column = cell.Reference->Column, .Value = entry});
    else CheckEntryByColumnType(cell, entry);
    AddAssetReferences(cell, entry);
}

// Adds the assets to which an entry refers.
// Example: with the rule template=Prefabs/Enemy/, the entry "12" refers to the template "Prefabs/Enemy/12".
void ContentCheck::AddAssetReferences(const TableCell& cell, const std::string& entry) {
    for (const ColumnSpec::Rule& rule : cell.Column.Rules) {
        if (!RefersToAsset(rule)) continue;
        const std::string& namePrefix = rule.Argument;
        AssetReferences.push_back(
            {.Kind = rule.Name, .Name = namePrefix + entry, .File = cell.Source.File, .Line = cell.Row.Line});
    }
}

void ContentCheck::CheckEntryByColumnType(const TableCell& cell, const std::string& entry) {
    const std::string error = FindCellError(cell.Column.Kind, entry);
    if (!error.empty()) {
        AddError(cell, error);
        return;
    }
    const std::optional<CellReference> reference = ParseCellReference(cell.Column.Kind, entry);
    if (reference) CheckReferencedCellExists(cell, *reference);
}

void ContentCheck::CheckReferencedCellExists(const TableCell& cell, const CellReference& reference) {
    if (cell.Column.MayBeEmpty && reference.Value == NoValue) return;
    RecordTableSellingProduct(reference, cell.Table.Name);
    for (const std::string& table : GetReferencedTables(schema, cell.Table.Name, reference.Table))
        if (!HasValue(table, reference.Column, reference.Value))
            ReportMissingValue(cell, {.Table = table, .Column = reference.Column, .Value = reference.Value});
}

// A table sells a store product if a cell of the table refers to the product. Stores the names of these tables for
// CheckProducts().
void ContentCheck::RecordTableSellingProduct(const CellReference& reference, const std::string& tableName) {
    const bool isProduct = reference.Table == "Product" && reference.Column == "Id";
    if (isProduct) sellingTablesByProduct[reference.Value].insert(tableName);
}

// Adds an error at the cell, unless another cell with the same missing value has already been reported.
void ContentCheck::ReportMissingValue(const TableCell& cell, const CellReference& missing) {
    const std::string location = missing.Table + "." + missing.Column + " " + missing.Value;
    const bool isFirstReport = reportedReferences.insert(location).second;
    if (isFirstReport) AddError(cell, missing.Table + " has no \"" + missing.Value + "\"");
}

bool ContentCheck::HasValue(const std::string& tableName, const std::string& columnName, const std::string& value) {
    auto [entry, isNew] = values.try_emplace(tableName + "." + columnName);
    std::set<std::string>& columnValues = entry->second;
    if (isNew) columnValues = GetColumnValues(sheets[tableName], columnName);
    return columnValues.contains(value);
}

void ContentCheck::AddError(const TableCell& cell, const std::string& message) {
    Errors.push_back(cell.Source.MakeCellError(cell.Row, cell.Column.Name, message));
}

// Checks the column Table of each store product. The table that has this name must refer to the product, and no other
// table may refer to the product.
void ContentCheck::CheckProducts() {
    const Sheet& products = sheets["Product"];
    const std::optional<size_t> idColumn = products.FindColumnIndex("Id");
    const std::optional<size_t> tableColumn = products.FindColumnIndex("Table");
    if (!idColumn || !tableColumn) return;
    for (const Sheet::Row& product : products.Rows)
        for (const std::string& error : FindSellingTableErrors(product.Cells[*idColumn], product.Cells[*tableColumn]))
            Errors.push_back(products.MakeCellError(product, "Table", error));
}

// Returns an error if the table `allowedTableName` does not refer to the product, and an error for each other table
// that refers to the product. If `allowedTableName` is empty, no table may refer to the product.
std::vector<std::string> ContentCheck::FindSellingTableErrors(const std::string& productId,
                                                              const std::string& allowedTableName) {
    std::vector<std::string> errors;
    const std::set<std::string>& sellingTables = sellingTablesByProduct[productId];
    const bool isMissing = !allowedTableName.empty() && !sellingTables.contains(allowedTableName);
    if (isMissing) errors.push_back("no row of " + allowedTableName + " sells " + productId);
    for (const std::string& table : sellingTables)
        if (table != allowedTableName) errors.push_back(table + " must not sell " + productId);
    return errors;
}

int RunTableCheckCommand(const std::string& folder, const AssetErrorFinder& findAssetErrors) {
    const ContentCheck check(folder);
    PrintRowCounts(check.RowCounts);
    FileErrors errors = check.Errors;
    for (const FileError& error : findAssetErrors(check.AssetReferences)) errors.push_back(error);
    PrintErrors(errors, check.RowCounts.size());
    return errors.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}
