/*
 * Fills the registered tables from .tsv files, choosing between a base table and its "B" version
 * where the schema lists one. The schema is read first, because both the table name and the
 * handling of the rows depend on it. Problems are collected in one list instead of stopping at the
 * first, so one run can report errors from several tables.
 */
#include "content/Content.h"

#include "content/database/Table.h"
#include "content/database/Tokens.h"

namespace {
void LoadRows(const TableLoader& loader, const Sheet& sheet, const TableSpec& spec, FileErrors& errors) {
    if (sheet.Rows.empty() && !spec.CanBeEmpty()) errors.push_back(sheet.MakeTableError("has no rows"));
    RowReader reader(sheet, spec, errors);
    try {
        // An std::invalid_argument ends only this table. It becomes an error of the sheet, and
        // LoadContent goes on with the next loader.
        loader.Load(reader);
    } catch (const std::invalid_argument& exception) {
        errors.push_back(sheet.MakeTableError(exception.what()));
    }
}

// Loads the rows of a table from the file `tableName`.tsv. Adds all errors to `errors`.
void LoadTable(const TableLoader& loader, const std::string& tableName, const std::string& folder, const Schema& schema,
               FileErrors& errors) {
    const std::string file = folder + "/" + tableName + ".tsv";
    const TableSpec* spec = schema.FindTable(tableName);
    Sheet sheet;
    if (!spec) errors.push_back({.File = file, .Message = "is not listed in the schema"});
    else if (!sheet.Load(folder, tableName, errors)) errors.push_back({.File = file, .Message = "does not exist"});
    else LoadRows(loader, sheet, *spec, errors);
}
}  // namespace

AbTestVariant GetContentVariant(const std::string& abTestGroup) {
    constexpr int groupOfVariantA = 1;
    int group = 0;
    Tokens(abTestGroup).Read(0, group);  // remains 0 if the text is not a number
    return group == groupOfVariantA ? AbTestVariant::A : AbTestVariant::B;
}

std::string GetTableName(const std::string& baseName, const Schema& schema, AbTestVariant variant) {
    const std::string nameOfVariantB = baseName + "B";
    // The schema decides, not the folder. If it lists "EnemyB" but the file is missing, LoadTable
    // reports an error and does not fall back to "Enemy".
    const bool usesVariantB = variant == AbTestVariant::B && schema.FindTable(nameOfVariantB);
    return usesVariantB ? nameOfVariantB : baseName;
}

FileErrors LoadContent(const std::string& folder, AbTestVariant variant) {
    FileErrors errors;
    const Schema schema(folder, errors);
    for (const TableLoader& loader : TableLoader::GetAll())
        LoadTable(loader, GetTableName(loader.Name, schema, variant), folder, schema, errors);
    return errors;
}
