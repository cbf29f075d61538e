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

// Converts the name of an enumeration's member. If the column accepts unknown names, they become the member 0.
Value ConvertMemberName(const ColumnSpec& column, const std::string& memberName, const EnumNames& enumeration) {
    const bool isKnown = enumeration.ParseMember(memberName).has_value();
    return isKnown || column.RejectsUnknownNames() ? Value(memberName) : Value(0);
}

std::optional<Value> FindFirstEntry(const std::string& cellText) {
    const std::vector<std::string> entries = Split(cellText, '|');
    if (entries.empty()) return std::nullopt;
    return Value(entries.front());
}

// Converts a cell to a value for a field of the type `fieldType`. Returns nullopt if the game needs the first entry of
// a list, but the list is empty.
std::optional<Value> ConvertCell(const ColumnSpec& column, const std::string& cellText, const ValueType& fieldType) {
    if (column.UsesOnlyFirstListEntry()) return FindFirstEntry(cellText);
    if (column.IsList || fieldType.IsList) return ConvertList(cellText);
    if (column.Kind == "flag") return Value(cellText == "1");
    if (column.Kind == "yes") return Value(cellText == "TRUE");
    if (column.Kind == "date") return Value(ConvertToIsoDate(cellText));
    return fieldType.Names ? ConvertMemberName(column, cellText, *fieldType.Names) : Value(cellText);
}
}  // namespace

void RowReader::AddColumnForField(const Field& field) {
    FieldColumn fieldColumn;
    const auto column = std::ranges::find(spec.Columns, field.Name, &ColumnSpec::Field);
    if (column != spec.Columns.end())
        fieldColumn = {.Column = &*column, .IndexInSheet = sheet.FindColumnIndex(column->Name)};
    if (!fieldColumn.IndexInSheet)
        errors.push_back(sheet.MakeColumnError(std::string(field.Name), "the column does not exist"));
    fieldColumns.push_back(fieldColumn);
}

// Sets a field from the cell of its column. If the cell is empty and the schema allows this, the field keeps its
// default value.
void RowReader::StoreCellInField(const Field& field, const FieldColumn& fieldColumn, const Sheet::Row& sheetRow) {
    if (!fieldColumn.IndexInSheet) return;
    const ColumnSpec& column = *fieldColumn.Column;
    const std::string& cellText = sheetRow.Cells[*fieldColumn.IndexInSheet];
    const bool keepsDefaultValue = cellText.empty() && column.MayBeEmpty;
    if (keepsDefaultValue) return;
    const std::optional<Value> value = ConvertCell(column, cellText, *field.Type);
    if (!value) {
        errors.push_back(sheet.MakeCellError(sheetRow, column.Name, "must not be empty"));
        return;
    }
    const bool isValid = field.SetValue(*value);
    if (!isValid && !column.IgnoresInvalidValues())
        errors.push_back(sheet.MakeCellError(sheetRow, column.Name, "\"" + cellText + "\" is no " + column.Kind));
}
