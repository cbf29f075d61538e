#include "content/database/Schema.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/base/Files.h"

namespace {
template <class List>
auto FindNamed(const List& list, std::string_view name) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& item) { return item.Name == name; });
    return found == list.end() ? nullptr : &*found;
}

// Parses a type such as "Enemy.Id?[]" or "float[RarityEquipment]", and stores it in the column.
void ParseColumnType(std::string typeText, ColumnSpec& column) {
    const size_t openingBracket = typeText.find('[');
    column.IsList = openingBracket != std::string::npos;
    if (column.IsList) {
        const size_t closingBracket = typeText.size() - 1;
        column.EntryEnum = typeText.substr(openingBracket + 1, closingBracket - openingBracket - 1);
        typeText.resize(openingBracket);
    }
    column.MayBeEmpty = typeText.ends_with('?');
    if (column.MayBeEmpty) typeText.pop_back();
    column.Kind = typeText;
}

// Adds rules with an argument, such as within=0..99. The argument `field` is no rule: it names the column's field.
void ReadArguments(const MarkupWord& word, ColumnSpec& column) {
    for (const auto& [name, value] : word.Arguments) {
        if (name == "field") column.Field = value;
        else column.Rules.push_back({.Name = name, .Argument = value});
    }
}

// Reads a line such as "Price int unique within=1..99". The first word after the name is the type.
ColumnSpec ReadColumn(const MarkupLine& line) {
    ColumnSpec column{.Name = line.Name, .Field = line.Name};
    for (size_t i = 0; i < line.Words.size(); i++) {
        const MarkupWord& word = line.Words[i];
        const bool isType = i == 0;
        if (isType) ParseColumnType(word.Text, column);
        else column.Rules.push_back({.Name = word.Text});
        ReadArguments(word, column);
    }
    return column;
}

// Returns the names of all tables that a block of the schema describes.
std::vector<std::string> ReadTableNames(const MarkupLine& line) {
    std::vector<std::string> names{line.Name};
    for (const MarkupWord& word : line.Words) {
        const bool hasOnlyArguments = word.Text.empty();
        if (!hasOnlyArguments) names.push_back(word.Text);
    }
    return names;
}

std::string_view SkipByteOrderMark(std::string_view text) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // some editors write it at the start of a file
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    return text;
}
}  // namespace

size_t ColumnSpec::GetEntryEnumMemberCount() const { return EnumNames::Find(EntryEnum)->Members().size(); }
bool ColumnSpec::HasRule(std::string_view ruleName) const { return FindNamed(Rules, ruleName); }
const ColumnSpec* TableSpec::FindColumn(std::string_view columnName) const { return FindNamed(Columns, columnName); }
const TableSpec* Schema::FindTable(std::string_view tableName) const { return FindNamed(tables, tableName); }

Schema::Schema(const std::string& folder, FileErrors& errors) {
    for (const MarkupLine& line : LoadMarkup(folder + "/schema.txt", errors)) {
        TableSpec table;
        if (const std::string* minRows = line.FindArgument("rows")) table.MinRows = std::atoi(minRows->c_str());
        for (const MarkupLine& columnLine : line.Children) table.Columns.push_back(ReadColumn(columnLine));
        for (const std::string& tableName : ReadTableNames(line)) {
            table.Name = tableName;
            tables.push_back(table);
        }
    }
}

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
