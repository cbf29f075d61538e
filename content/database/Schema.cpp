// Reads assets/tables/schema.txt, which describes the columns of all tables. Example of a table with at least 3 rows:
//     Potion rows=3
//         Id    int unique
//         Price int within=1..99
#include "content/database/Schema.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Fields.h"

namespace {
template <class List>
auto FindNamed(const List& list, std::string_view name) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& item) { return item.Name == name; });
    return found == list.end() ? nullptr : &*found;
}

// Parses a type such as "Enemy.Id?[]" or "float[RarityEquipment]", and stores it in the column. If the closing bracket
// is missing, returns false and does not change the column.
bool ParseColumnType(std::string typeText, ColumnSpec& column) {
    const size_t openingBracket = typeText.find('[');
    const bool isList = openingBracket != std::string::npos;
    if (isList && !typeText.ends_with(']')) return false;
    column.IsList = isList;
    if (isList) {
        column.EntryEnum = typeText.substr(openingBracket + 1, typeText.size() - openingBracket - 2);
        typeText.resize(openingBracket);
    }
    column.MayBeEmpty = typeText.ends_with('?');
    if (column.MayBeEmpty) typeText.pop_back();
    column.Kind = typeText;
    return true;
}

// Adds rules with an argument, such as within=0..99. The argument `field` is no rule: it names the column's field.
void ReadArguments(const MarkupWord& word, ColumnSpec& column) {
    for (const auto& [name, value] : word.Arguments) {
        if (name == "field") column.Field = value;
        else column.Rules.push_back({.Name = name, .Argument = value});
    }
}

// Reads a line such as "Price int within=1..99 unique". The first word after the name is the type. An argument always
// belongs to the word before it, so `within=1..99` belongs to the type, although it is a rule like `unique`.
ColumnSpec ReadColumn(const MarkupLine& line, FileErrors& errors) {
    ColumnSpec column{.Name = line.Name, .Field = line.Name};
    if (line.Words.empty()) {
        errors.push_back(line.MakeError(line.Name + " needs a type"));
        return column;
    }
    const MarkupWord& type = line.Words.front();
    if (!ParseColumnType(type.Text, column)) errors.push_back(line.MakeError(type.Text + " is no type"));
    ReadArguments(type, column);
    for (const MarkupWord& rule : line.Words | std::views::drop(1)) {
        column.Rules.push_back({.Name = rule.Text});
        ReadArguments(rule, column);
    }
    return column;
}

// Returns the names of all tables that a block of the schema describes. In a line such as "Potion Elixir rows=3", these
// are all words. In "Potion rows=3", the argument belongs to an empty word, which is no name.
std::vector<std::string> ReadTableNames(const MarkupLine& line) {
    std::vector<std::string> names{line.Name};
    for (const MarkupWord& word : line.Words) {
        if (!word.Text.empty()) names.push_back(word.Text);
    }
    return names;
}
}  // namespace

size_t ColumnSpec::GetEntryEnumMemberCount() const {
    const EnumNames* enumeration = EnumNames::Find(EntryEnum);
    return enumeration ? enumeration->Members().size() : 0;
}
bool ColumnSpec::HasRule(std::string_view ruleName) const { return FindNamed(Rules, ruleName) != nullptr; }
const ColumnSpec* TableSpec::FindColumn(std::string_view columnName) const { return FindNamed(Columns, columnName); }
const TableSpec* Schema::FindTable(std::string_view tableName) const { return FindNamed(tables, tableName); }

Schema::Schema(const std::string& folder, FileErrors& errors) {
    for (const MarkupLine& line : LoadMarkup(folder + "/schema.txt", errors)) {
        TableSpec table;
        const std::string* minRows = line.FindArgument("rows");
        const bool isValid = !minRows || ReadValue(Value(*minRows), table.MinRows);
        if (!isValid) errors.push_back(line.MakeError(*minRows + " is no number of rows"));
        for (const MarkupLine& columnLine : line.Children) table.Columns.push_back(ReadColumn(columnLine, errors));
        for (const std::string& tableName : ReadTableNames(line)) {
            table.Name = tableName;
            tables.push_back(table);
        }
    }
}
