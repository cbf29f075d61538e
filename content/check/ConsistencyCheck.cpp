#include "content/check/ConsistencyCheck.h"

namespace {
int LineOf(const Sheet& sheet, const std::vector<ErrorLocation::Cell>& wanted) {
    auto isMeant = [&](const Sheet::Row& row) {
        return std::ranges::all_of(wanted, [&](const ErrorLocation::Cell& cell) {
            int at = sheet.FindColumn(cell.Column);
            return at >= 0 && row.Cells[at] == cell.Text;
        });
    };
    auto found = std::ranges::find_if(sheet.Rows, isMeant);
    return wanted.empty() || found == sheet.Rows.end() ? 0 : found->Line;
}
}  // namespace

void ConsistencyCheck::Expect(bool condition, const ErrorLocation& location, const std::string& message) {
    if (condition) return;
    const Sheet& sheet = GetSheet(location.Table);
    faults.push_back(sheet.MakeError(LineOf(sheet, location.Row), location.Column, message));
}

const Sheet& ConsistencyCheck::GetSheet(const std::string& table) {
    auto [known, fresh] = sheets.try_emplace(table);
    bool isB = variant == ContentVariant::B && schema.Find(table + "B");
    if (fresh) known->second.Load(folder, table + (isB ? "B" : ""), faults);
    return known->second;
}
