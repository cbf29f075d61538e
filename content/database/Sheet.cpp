#include "content/database/Schema.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/base/Files.h"

namespace {
std::string_view SkipByteOrderMark(std::string_view text) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // some editors write it at the start of a file
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    return text;
}
}  // namespace

bool Sheet::Load(const std::string& folder, const std::string& tableName, FileErrors& errors) {
    File = folder + "/" + tableName + ".tsv";
    const std::optional<std::string> text = ReadFile(File);
    if (!text) return false;
    int lineNumber = 0;
    for (const std::string& line : Split(SkipByteOrderMark(*text), '\n')) {
        lineNumber++;
        const bool hasCells = !line.empty() && !line.starts_with('#');
        if (hasCells) AddLine(lineNumber, Split(line, '\t'), errors);
    }
    return true;
}

// Adds the cells of a line as a row. The first line is different: it contains the names of the columns.
void Sheet::AddLine(int lineNumber, std::vector<std::string> cells, FileErrors& errors) {
    const bool isHeader = Columns.empty();
    if (isHeader) {
        HeaderLine = lineNumber;
        Columns = std::move(cells);
        return;
    }
    Row row{.Line = lineNumber, .Cells = std::move(cells)};
    if (row.Cells.size() > Columns.size()) errors.push_back(MakeRowError(row, "has more cells than columns"));
    row.Cells.resize(Columns.size());  // some editors remove tabs at the end of a line
    Rows.push_back(std::move(row));
}

std::optional<size_t> Sheet::FindColumnIndex(std::string_view columnName) const {
    const auto found = std::ranges::find(Columns, columnName);
    if (found == Columns.end()) return std::nullopt;
    return size_t(found - Columns.begin());
}

const std::string* Sheet::FindText(const Row& row, std::string_view columnName) const {
    const std::optional<size_t> columnIndex = FindColumnIndex(columnName);
    return columnIndex ? &row.Cells[*columnIndex] : nullptr;
}
