#include "content/check/Check.h"

#include <cstdio>

#include "content/Content.h"
#include "content/check/Fit.h"
#include "content/check/Reach.h"
#include "content/check/Rules.h"
#include "content/database/Kinds.h"

// An entry of a cell, and where it stands.
struct ContentCheck::Cell {
    const TableSpec& Table;
    const ColumnSpec& Column;
    const Sheet& In;
    int Line;
    std::string Text;
    bool Refers;  // to a column of another table
};

namespace {
// A reference to X from a table that exists twice means the X of the same variant; from any other table, both.
std::vector<std::string> TablesMeant(const Schema& schema, const std::string& from, const std::string& to) {
    if (!schema.Find(to + "B") || schema.Find(from + "B")) return {to};
    bool fromB = from.ends_with('B') && schema.Find(from.substr(0, from.size() - 1));
    return fromB ? std::vector{to + "B"} : std::vector{to, to + "B"};
}
}  // namespace

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, Found) {
    for (auto& table : schema.Tables()) {
        Sheet& sheet = sheets[table.Name];
        if (!sheet.Read(folder, table.Name, Found)) Found.push_back(sheet.Wrong(0, "", "there is no such file"));
        Counts.emplace_back(table.Name, sheet.Rows.size());
    }
    for (auto& table : schema.Tables()) CheckTable(table);
    CheckProducts();

    for (auto variant : {ContentVariant::A, ContentVariant::B}) {
        if (!Found.empty()) return;  // what does not load cannot fit
        Found = LoadContent(folder, variant);
        if (!Found.empty()) return;
        Fit fit(folder, schema, variant, Found);
        FitBattle(fit);
        FitProgression(fit);
        FitStore(fit);
        FitQuests(fit);
        FitArena(fit);
        FitBosses(fit);
        FitEvents(fit);
    }
    CheckReach(schema, sheets, Found);
}

void ContentCheck::CheckTable(const TableSpec& table) {
    const Sheet& sheet = sheets[table.Name];
    if (sheet.Columns.empty()) return;
    CheckHead(table, sheet);
    if (int(sheet.Rows.size()) < table.LeastRows)
        Found.push_back(sheet.Wrong(0, "", "needs " + std::to_string(table.LeastRows) + " rows or more"));
    for (auto& column : table.Columns) CheckColumn(table, column, sheet);
}

void ContentCheck::CheckHead(const TableSpec& table, const Sheet& sheet) {
    if (sheet.Columns[0] != "name") Found.push_back(sheet.Wrong(sheet.Head, "", "its first column must be \"name\""));
    for (size_t i = 1; i < sheet.Columns.size(); i++) {
        const std::string& column = sheet.Columns[i];
        if (!table.Find(column)) Found.push_back(sheet.Wrong(sheet.Head, column, "is no column of this table"));
        if (sheet.Find(column) != int(i)) Found.push_back(sheet.Wrong(sheet.Head, column, "stands there twice"));
    }
}

void ContentCheck::CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet) {
    int at = sheet.Find(column.Name);
    if (at < 0) return Found.push_back(sheet.Wrong(sheet.Head, column.Name, "is missing"));

    size_t most = column.Members.empty() ? SIZE_MAX : EnumNames::Find(column.Members)->Members().size();
    bool refers = schema.Find(column.Kind.substr(0, column.Kind.find('.')));
    for (auto& row : sheet.Rows) {
        const std::string& text = row.Cells[at];
        std::vector<std::string> entries = column.IsList ? Split(text, '|') : std::vector{text};
        if (entries.size() > most)
            Found.push_back(sheet.Wrong(row.Line, column.Name, "has more entries than " + column.Members));
        for (auto& entry : entries) CheckCell({table, column, sheet, row.Line, entry, refers});
    }
    CheckRules(column, sheet, at, Found);
}

void ContentCheck::CheckCell(const Cell& cell) {
    const std::string& kind = cell.Column.Kind;
    if (cell.Column.MayBeEmpty && (cell.Text.empty() || cell.Text == "-1")) return;
    if (cell.Refers) {
        CheckReference(cell, kind, cell.Text);
    } else if (std::string wrong = WrongWith(kind, cell.Text); !wrong.empty()) {
        Found.push_back(cell.In.Wrong(cell.Line, cell.Column.Name, wrong));
    } else if (auto [column, value] = ReferenceIn(kind, cell.Text); !column.empty()) {
        CheckReference(cell, column, value);
    }
    for (auto& rule : cell.Column.Rules)
        if (IsAssetRule(rule)) Needs.push_back({rule.Name, rule.Argument + cell.Text, cell.In.File, cell.Line});
}

// `column` is "Table.Column".
void ContentCheck::CheckReference(const Cell& cell, const std::string& column, const std::string& value) {
    if (cell.Column.MayBeEmpty && value == "-1") return;
    if (column == "Product.Id") sellers[value].insert(cell.Table.Name);
    size_t dot = column.find('.');
    for (auto& table : TablesMeant(schema, cell.Table.Name, column.substr(0, dot)))
        if (!Knows(table, column.substr(dot + 1), value) && missed.insert(table + column + value).second)
            Found.push_back(cell.In.Wrong(cell.Line, cell.Column.Name, table + " has no \"" + value + "\""));
}

bool ContentCheck::Knows(const std::string& table, const std::string& column, const std::string& value) {
    auto [known, fresh] = values.try_emplace(table + "." + column);
    const Sheet& sheet = sheets[table];
    if (int at = sheet.Find(column); fresh && at >= 0)
        for (auto& row : sheet.Rows) known->second.insert(row.Cells[at]);
    return known->second.count(value);
}

// Each product is sold by the table that it names, and by no other.
void ContentCheck::CheckProducts() {
    const Sheet& products = sheets["Product"];
    int id = products.Find("Id"), table = products.Find("Table");
    if (id < 0 || table < 0) return;
    for (auto& row : products.Rows) {
        auto& named = sellers[row.Cells[id]];
        const std::string& seller = row.Cells[table];
        if (!seller.empty() && !named.count(seller))
            Found.push_back(products.Wrong(row.Line, "Table", "no row of " + seller + " sells " + row.Cells[id]));
        for (auto& other : named)
            if (other != seller) Found.push_back(products.Wrong(row.Line, "Table", other + " sells it too"));
    }
}

int CheckContent(const std::string& folder, const std::function<Faults(std::vector<Need>)>& findMore) {
    ContentCheck check(folder);
    for (auto& [table, rows] : check.Counts) std::printf("%-28s %5d rows\n", table.c_str(), rows);
    if (findMore)
        for (auto& fault : findMore(check.Needs)) check.Found.push_back(fault);

    std::printf("\n%zu tables, %zu faults\n", check.Counts.size(), check.Found.size());
    for (auto& fault : check.Found) std::printf("%s\n", fault.ToText().c_str());
    return check.Found.empty() ? 0 : 1;
}
