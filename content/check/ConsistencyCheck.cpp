#include "content/check/ConsistencyCheck.h"

namespace {
int FindLine(const Sheet& sheet, const std::vector<ErrorLocation::Cell>& cells) {
    auto matches = [&](const Sheet::Row& row) {
        return std::ranges::all_of(cells, [&](const ErrorLocation::Cell& cell) {
            int column = sheet.FindColumnIndex(cell.Column);
            return column >= 0 && row.Cells[column] == cell.Text;
        });
    };
    auto found = std::ranges::find_if(sheet.Rows, matches);
    return cells.empty() || found == sheet.Rows.end() ? 0 : found->Line;
}
}  // namespace

void ConsistencyCheck::Expect(bool condition, const ErrorLocation& location, const std::string& errorMessage) {
    if (condition) return;
    const Sheet& sheet = GetSheet(location.Table);
    errors.push_back(sheet.MakeError(FindLine(sheet, location.Row), location.Column, errorMessage));
}

const Sheet& ConsistencyCheck::GetSheet(const std::string& tableName) {
    auto [entry, isNew] = sheets.try_emplace(tableName);
    bool usesVariantB = variant == ContentVariant::B && schema.FindTable(tableName + "B");
    if (isNew) entry->second.Load(folder, tableName + (usesVariantB ? "B" : ""), errors);
    return entry->second;
}
