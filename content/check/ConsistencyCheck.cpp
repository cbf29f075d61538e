/*
 * Turns failed relation checks into errors that point to a line of a table file. The loaded
 * content is not used for this: on the first error in a table, its sheet is read from the folder
 * and kept, then searched for the row that the location describes.
 */
#include "content/check/ConsistencyCheck.h"

namespace {
// Cells are compared as exact text, and a column that the sheet lacks counts as no match.
bool ContainsAllCells(const Sheet& sheet, const Sheet::Row& row, const std::vector<ErrorLocation::Cell>& cells) {
    return std::ranges::all_of(cells, [&](const ErrorLocation::Cell& cell) {
        const std::string* text = sheet.FindText(row, cell.Column);
        return text && *text == cell.Text;
    });
}

// Returns the line of the first row with these cells, or the header's line if there is no such row.
int GetErrorLine(const Sheet& sheet, const std::vector<ErrorLocation::Cell>& cells) {
    // Without this test, an empty list would match every row, and the error would point to the
    // first row instead of the header.
    if (cells.empty()) return sheet.HeaderLine;
    for (const Sheet::Row& row : sheet.Rows)
        if (ContainsAllCells(sheet, row, cells)) return row.Line;
    return sheet.HeaderLine;
}
}  // namespace

void ConsistencyCheck::Expect(bool condition, const ErrorLocation& location, const std::string& errorMessage) {
    if (!condition) AddError(location, errorMessage);
}

void ConsistencyCheck::AddError(const ErrorLocation& location, const std::string& errorMessage) {
    const Sheet& sheet = GetSheet(location.Table);
    const bool concernsColumn = !location.Column.empty();
    errors.push_back({.File = sheet.File,
                      .Line = GetErrorLine(sheet, location.Row),
                      .Message = concernsColumn ? location.Column + ": " + errorMessage : errorMessage});
}

const Sheet& ConsistencyCheck::GetSheet(const std::string& tableName) {
    auto [entry, isNew] = sheets.try_emplace(tableName);
    Sheet& sheet = entry->second;
    // Loading only on the first request also keeps errors from reading the file from being added
    // again.
    if (isNew) sheet.Load(folder, GetTableName(tableName, schema, variant), errors);
    return sheet;
}
