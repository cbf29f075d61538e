#include "content/database/Table.h"

#include "content/database/CellValidation.h"

std::vector<TableLoader>& TableLoader::GetAll() {
    static std::vector<TableLoader> all;
    return all;
}

namespace {
Value ConvertList(const std::string& cellText) {
    Value::List list;
    for (const std::string& entry : Split(cellText, '|')) list.push_back(Value(entry));
    return Value(std::move(list));
}

// Converts a cell to a value for a field of the type `fieldType`.
Value ConvertCell(const ColumnSpec& column, const std::string& cellText, const ValueType& fieldType) {
    if (column.UsesOnlyFirstEntry()) return Value(Split(cellText, '|').front());
    if (column.IsList || fieldType.IsList) return ConvertList(cellText);
    if (column.Kind == "flag") return Value(cellText == "1");
    if (column.Kind == "yes") return Value(cellText == "TRUE");
    if (column.Kind == "date") return Value(ConvertToIsoDate(cellText));
    const bool isUnknownName = fieldType.Names && !fieldType.Names->Parse(cellText);
    constexpr int defaultMember = 0;
    if (isUnknownName && !column.RejectsUnknownNames()) return Value(defaultMember);
    return Value(cellText);
}
}  // namespace

RowReader::FieldSource RowReader::FindSource(const Field& field) const {
    const auto column = std::ranges::find(spec.Columns, field.Name, &ColumnSpec::Field);
    if (column == spec.Columns.end()) return {};
    return {.Column = &*column, .ColumnIndex = sheet.FindColumnIndex(column->Name)};
}

// Sets a field from the cell of its column. If the cell may be empty, the field keeps its default value.
void RowReader::ReadField(const Field& field, const Sheet::Row& sheetRow) {
    const bool isFirstRow = nextField == sources.size();
    if (isFirstRow) {
        sources.push_back(FindSource(field));
        if (!sources.back().ColumnIndex)
            errors.push_back(sheet.MakeColumnError(std::string(field.Name), "the column does not exist"));
    }
    const auto [column, columnIndex] = sources[nextField];
    nextField++;
    if (!columnIndex) return;

    const std::string& cellText = sheetRow.Cells[*columnIndex];
    if (cellText.empty() && column->MayBeEmpty) return;
    if (cellText.empty() && column->UsesOnlyFirstEntry()) {
        errors.push_back(sheet.MakeCellError(sheetRow, column->Name, "must not be empty"));
        return;
    }
    const bool isValid = field.SetValue(ConvertCell(*column, cellText, *field.Type));
    if (!isValid && !column->IgnoresInvalidValues())
        errors.push_back(sheet.MakeCellError(sheetRow, column->Name, "\"" + cellText + "\" is no " + column->Kind));
}
