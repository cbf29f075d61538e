#include "content/database/Schema.h"

#include <algorithm>

#include "engine/base/Files.h"

namespace {
template <class List>
auto FindNamed(const List& list, std::string_view name) {
    auto found = std::find_if(list.begin(), list.end(), [&](auto& item) { return item.Name == name; });
    return found == list.end() ? nullptr : &*found;
}

ColumnSpec ReadColumn(const MarkupLine& line) {
    ColumnSpec column{.Name = line.Name, .Field = line.Name};
    // The first word is the column's type, such as "Enemy.Id?[]" or "float[RarityEquipment]".
    std::string kind = line.Words.empty() ? "" : line.Words[0].Text;
    size_t bracket = kind.find('[');
    if (bracket != kind.npos) {
        column.IsList = true;
        column.EntryNames = kind.substr(bracket + 1, kind.size() - bracket - 2);
        kind.resize(bracket);
    }
    column.MayBeEmpty = kind.ends_with('?');
    if (column.MayBeEmpty) kind.pop_back();
    column.Kind = kind;
    for (auto& word : line.Words) {
        bool isType = &word == &line.Words[0];
        if (!isType) column.Rules.push_back({word.Text, ""});
        for (auto& [name, value] : word.Arguments) {
            if (name == "field") column.Field = value;
            else column.Rules.push_back({name, value});
        }
    }
    return column;
}
}  // namespace

bool ColumnSpec::HasRule(std::string_view ruleName) const { return FindNamed(Rules, ruleName); }
const ColumnSpec* TableSpec::FindColumn(std::string_view columnName) const { return FindNamed(Columns, columnName); }
const TableSpec* Schema::FindTable(std::string_view tableName) const { return FindNamed(tables, tableName); }

Schema::Schema(const std::string& folder, FileErrors& errors) {
    for (auto& line : LoadMarkup(folder + "/schema.txt", errors)) {
        TableSpec table{.Name = line.Name};
        if (auto* rows = line.FindArgument("rows")) table.MinRows = std::atoi(rows->c_str());
        for (auto& column : line.Children) table.Columns.push_back(ReadColumn(column));
        tables.push_back(table);
        for (auto& word : line.Words) {
            if (word.Text.empty()) continue;  // this word only contains the argument "rows"
            table.Name = word.Text;
            tables.push_back(table);
        }
    }
}

bool Sheet::Load(const std::string& folder, const std::string& tableName, FileErrors& errors) {
    File = folder + "/" + tableName + ".tsv";
    auto text = ReadFile(File);
    if (!text) return false;
    std::string_view remaining = *text, byteOrderMark = "\xEF\xBB\xBF";  // some editors write a byte-order mark
    if (remaining.starts_with(byteOrderMark)) remaining.remove_prefix(byteOrderMark.size());
    int number = 0;
    for (auto& line : Split(remaining, '\n')) {
        number++;
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells = Split(line, '\t');
        if (Columns.empty()) {
            HeaderLine = number;
            Columns = std::move(cells);
            continue;
        }
        if (cells.size() > Columns.size()) errors.push_back(MakeError(number, "", "has more cells than columns"));
        cells.resize(Columns.size());  // some editors remove tabs at the end of a line
        Rows.push_back({number, std::move(cells)});
    }
    return true;
}

int Sheet::FindColumnIndex(std::string_view columnName) const {
    auto found = std::find(Columns.begin(), Columns.end(), columnName);
    return found == Columns.end() ? -1 : int(found - Columns.begin());
}

FileError Sheet::MakeError(int line, const std::string& columnName, const std::string& message) const {
    return {File, line ? line : HeaderLine, columnName.empty() ? message : columnName + ": " + message};
}
