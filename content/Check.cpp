/*
 * Loads the sheet of each table in the schema and checks its columns, cells and references against
 * that schema. Problems don't stop the run: they collect in one list of faults, which is printed
 * at the end and decides the exit code. Control narrows from table to column to cell, and a cell
 * that names a row elsewhere is looked up in the sheets already loaded. All sheets must therefore
 * be read before the first check.
 */
#include "content/Check.h"

#include <cstdio>

#include "content/Kinds.h"
#include "content/Rules.h"

namespace {
// A table of which there are two has a twin, X and XB; either reads only its own kind.
std::vector<std::string> ReadableFrom(const Schema& schema, const std::string& from, const std::string& table) {
    // With tables X, XB, Y and YB, a reference to X leads from Y to X and from YB to XB. A table
    // without a twin gets both, and the value must then exist in each.
    if (!schema.Find(table + "B")) return {table};
    if (schema.Find(from + "B")) return {table};
    bool isTwin = from.ends_with('B') && schema.Find(from.substr(0, from.size() - 1));
    return isTwin ? std::vector{table + "B"} : std::vector{table, table + "B"};
}
}  // namespace

ContentCheck::ContentCheck(const std::string& folder) : schema(folder, faults) {
    for (auto& table : schema.Tables()) {
        Sheet sheet;
        if (sheet.Read(folder, table.Name, faults)) sheets[table.Name] = std::move(sheet);
        else faults.push_back(sheet.Wrong(0, "", "there is no such file"));
    }
    // A cell may refer to a table later in the schema, so this can't be merged into the loop
    // above. Tables that failed to load are skipped here, as they already have their fault.
    for (auto& table : schema.Tables())
        if (auto sheet = sheets.find(table.Name); sheet != sheets.end()) CheckColumns(table, sheet->second);
}

void ContentCheck::CheckColumns(const TableSpec& table, const Sheet& sheet) {
    if (sheet.Columns.empty() || sheet.Columns[0] != "name")
        faults.push_back(sheet.Wrong(0, "", "its first column must be \"name\""));
    for (size_t i = 1; i < sheet.Columns.size(); i++)
        if (!table.Find(sheet.Columns[i]))
            faults.push_back(sheet.Wrong(0, sheet.Columns[i], "no table has such a column"));
    if (int(sheet.Rows.size()) < table.LeastRows)
        faults.push_back(sheet.Wrong(0, "", "needs " + std::to_string(table.LeastRows) + " rows or more"));
    for (auto& column : table.Columns) {
        int cell = sheet.Find(column.Name);
        if (cell < 0) faults.push_back(sheet.Wrong(0, column.Name, "is missing"));
        else CheckCells(table, sheet, column, cell);
    }
}

void ContentCheck::CheckCells(const TableSpec& table, const Sheet& sheet, const ColumnSpec& column, int cell) {
    // A list with a member enumeration may be shorter than it, but not longer.
    size_t most = column.Members.empty() ? SIZE_MAX : FindEnumeration(column.Members)->Members().size();
    for (auto& row : sheet.Rows) {
        // The checks below return an empty text when the entry is fine, so that adds no fault.
        auto refuse = [&](const std::string& what) {
            if (!what.empty()) faults.push_back(sheet.Wrong(row.Line, column.Name, what));
        };
        const std::string& text = row.Cells[cell];
        std::vector<std::string> entries = column.IsList ? SplitText(text, '|') : std::vector{text};
        if (entries.size() > most) refuse("has more entries than " + column.Members + " has members");
        for (auto& entry : entries) {
            // A kind without a dot is looked up whole, since `substr` then takes the full text.
            bool refers = schema.Find(column.Kind.substr(0, column.Kind.find('.')));
            // "-1" means no reference only in optional columns that refer to a table; elsewhere it
            // is checked as a value.
            if (column.MayBeEmpty && (entry.empty() || (refers && entry == "-1"))) continue;
            refuse(refers ? WrongReference(table.Name, column.Kind, entry) : WrongWith(column.Kind, entry));
        }
    }
    for (auto& rule : column.Rules) CheckRule(rule, column, sheet, cell, faults);
}

// `kind` is "Table.Column".
std::string ContentCheck::WrongReference(const std::string& from, const std::string& kind, const std::string& text) {
    size_t dot = kind.find('.');
    for (auto& table : ReadableFrom(schema, from, kind.substr(0, dot))) {
        // Filled at the first reference to a column and kept under a key like "X.Id", so later
        // lookups don't scan the rows again. For a table that wasn't loaded it stays empty, and
        // each reference to it becomes a fault.
        auto& known = values[table + kind.substr(dot)];
        auto sheet = sheets.find(table);
        if (known.empty() && sheet != sheets.end())
            for (auto& row : sheet->second.Rows) known[row.Cells[sheet->second.Find(kind.substr(dot + 1))]]++;
        if (!known.count(text)) return table + " has no row \"" + text + "\"";
    }
    return "";
}

int CheckContent(const std::vector<std::string>& args) {
    ContentCheck check(args.empty() ? "assets/tables" : args[0]);
    for (auto& table : check.Tables().Tables())
        if (auto sheet = check.Sheets().find(table.Name); sheet != check.Sheets().end())
            std::printf("%-28s %5zu rows\n", table.Name.c_str(), sheet->second.Rows.size());
    for (auto& fault : check.Found()) std::printf("%s\n", fault.ToText().c_str());
    std::printf("%zu faults\n", check.Found().size());
    return check.Found().empty() ? 0 : 1;
}
