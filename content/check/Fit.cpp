/*
 * Records a fault for each failed condition, reading the table's sheet only once, when its first
 * fault needs a line.
 */
#include "content/check/Fit.h"

namespace {
int LineOf(const Sheet& sheet, const std::vector<Place::Cell>& wanted) {
    auto isMeant = [&](const Sheet::Row& row) {
        return std::ranges::all_of(wanted, [&](const Place::Cell& cell) {
            int at = sheet.Find(cell.Column);
            return at >= 0 && row.Cells[at] == cell.Text;
        });
    };
    auto found = std::ranges::find_if(sheet.Rows, isMeant);
    // An empty `wanted` matches any row, so it is tested separately and gives 0, as does a search
    // without a match.
    return wanted.empty() || found == sheet.Rows.end() ? 0 : found->Line;
}
}  // namespace

void Fit::Need(bool right, const Place& at, const std::string& what) {
    if (right) return;
    const Sheet& sheet = SheetOf(at.Table);
    faults.push_back(sheet.Wrong(LineOf(sheet, at.Row), at.Column, what));
}

const Sheet& Fit::SheetOf(const std::string& table) {
    auto [known, fresh] = sheets.try_emplace(table);
    // The suffix is added only if the schema has such a table; otherwise variant B uses the plain
    // name.
    bool isB = variant == ContentVariant::B && schema.Find(table + "B");
    if (fresh) known->second.Read(folder, table + (isB ? "B" : ""), faults);
    return known->second;
}
