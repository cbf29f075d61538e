#include "content/database/Table.h"

#include "content/database/CellValidation.h"

std::vector<TableLoader>& TableLoader::GetAll() {
    static std::vector<TableLoader> all;
    return all;
}

namespace {
const ColumnSpec* FindByField(const TableSpec& spec, std::string_view field) {
    for (auto& column : spec.Columns)
        if (column.Field == field) return &column;
    return nullptr;
}

// Converts a cell to a value for the row's member.
Value ConvertCell(const ColumnSpec& column, const std::string& cell, const ValueType& type) {
    if (column.HasRule("first")) return Value(Split(cell, '|').front());
    if (type.IsList || column.IsList) {
        Value::List list;
        for (auto& entry : Split(cell, '|')) list.push_back(Value(entry));
        return Value(std::move(list));
    }
    if (column.Kind == "flag") return Value(cell == "1");
    if (column.Kind == "yes") return Value(cell == "TRUE");
    if (column.Kind == "date") return Value(ConvertToIsoDate(cell));
    if (type.Names && !type.Names->Parse(cell) && !column.HasRule("strict")) return Value(0);
    return Value(cell);
}
}  // namespace

void RowReader::ReadField(const Field& field, const Sheet::Row& sheetRow) {
    if (nextField == sources.size()) {
        auto* column = FindByField(spec, field.Name);
        int columnIndex = column ? sheet.FindColumnIndex(column->Name) : -1;
        if (columnIndex < 0) errors.push_back(sheet.MakeError(0, std::string(field.Name), "the column does not exist"));
        sources.push_back({column, columnIndex});
    }
    auto [column, columnIndex] = sources[nextField];
    nextField++;
    if (columnIndex < 0) return;
    const std::string& text = sheetRow.Cells[columnIndex];
    if (text.empty() && column->MayBeEmpty) return;
    if (text.empty() && column->HasRule("first")) return AddError(sheetRow, column->Name, "must not be empty");
    bool isValid = field.SetValue(ConvertCell(*column, text, *field.Type));
    if (!isValid && !column->HasRule("lenient"))
        AddError(sheetRow, column->Name, "\"" + text + "\" is no " + column->Kind);
}
