#pragma once
#include <functional>
#include <map>
#include <stdexcept>
#include <vector>

#include "content/database/Schema.h"
#include "engine/base/Fields.h"

// Converts the rows of a sheet to objects.
class RowReader {
public:
    RowReader(const Sheet& sheet, const TableSpec& spec, FileErrors& errors)
        : sheet(sheet), spec(spec), errors(errors) {}

    template <class Row>
    Row ReadRow(const Sheet::Row& sheetRow) {
        Row row;
        const bool isFirstRow = fieldColumns.empty();
        if (isFirstRow) row.ForEachField([&](const Field& field) { AddColumnForField(field); });
        auto fieldColumn = fieldColumns.begin();
        row.ForEachField([&](const Field& field) { StoreCellInField(field, *fieldColumn++, sheetRow); });
        return row;
    }
    void AddRowError(const Sheet::Row& row, const std::string& message) {
        errors.push_back(sheet.MakeRowError(row, message));
    }
    const std::vector<Sheet::Row>& Rows() const { return sheet.Rows; }

private:
    // The column that contains the values of a field.
    struct FieldColumn {
        const ColumnSpec* Column = nullptr;
        std::optional<size_t> IndexInSheet;  // nullopt if the sheet has no such column
    };
    void AddColumnForField(const Field& field);
    void StoreCellInField(const Field& field, const FieldColumn& fieldColumn, const Sheet::Row& sheetRow);

    const Sheet& sheet;
    const TableSpec& spec;
    FileErrors& errors;
    std::vector<FieldColumn> fieldColumns;  // the column of each field, in the order of the fields
};

// Loads a table of the game. All tables register their loader when the program starts.
struct TableLoader {
    std::string Name;
    std::function<void(RowReader&)> Load;

    static std::vector<TableLoader>& GetAll();
    static void Register(std::string tableName, std::function<void(RowReader&)> loadRows) {
        GetAll().push_back({tableName, loadRows});
    }
};

// A table whose rows are accessed by index, in the order of its file.
template <class Row>
class ListTable {
public:
    explicit ListTable(const char* name) {
        TableLoader::Register(name, [this](RowReader& reader) {
            rows.clear();
            for (auto& cells : reader.Rows()) rows.push_back(reader.ReadRow<Row>(cells));
        });
    }
    ListTable(const ListTable&) = delete;

    const Row& operator[](int index) const { return rows.at(index); }
    int size() const { return int(rows.size()); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::vector<Row> rows;
};

// A list of rows that are found by key. Iterates in the order in which the rows were added.
template <class Key, class Row>
class Rows {
public:
    // Returns the row with this key. Throws if it does not exist.
    const Row& operator[](const Key& key) const {
        if (auto* row = Find(key)) return *row;
        throw std::out_of_range(name + " has no row " + MakeValue(key).ToText());
    }
    // Returns the row with this key, or nullptr if it does not exist.
    const Row* Find(const Key& key) const {
        auto found = index.find(key);
        return found == index.end() ? nullptr : &rows[found->second];
    }
    int size() const { return int(rows.size()); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
    // Returns the name of the table's file, without its extension and variant.
    const std::string& GetName() const { return name; }

    // Resets all rows to their original values, and then calls `modifyRow` for each of them.
    template <class RowModifier>
    void RestoreAndModifyRows(RowModifier modifyRow) {
        if (originals.empty()) originals = rows;
        rows = originals;
        for (auto& row : rows) modifyRow(row);
    }
    // Returns the row with this key. If it does not exist, adds `newRow` first.
    Row& GetOrAdd(const Key& key, Row newRow) {
        auto [found, isNew] = index.emplace(key, rows.size());
        if (isNew) rows.push_back(std::move(newRow));
        return rows[found->second];
    }

protected:
    std::string name = "the list";
    std::vector<Row> rows;
    std::vector<Row> originals;  // empty until RestoreAndModifyRows() is called
    std::map<Key, size_t> index;
};

enum class DuplicateKeys { AreErrors, AreIgnored };

// A table whose rows have a unique key.
template <class Key, class Row>
class Table : public Rows<Key, Row> {
public:
    // Creates a table whose key is a member of the row.
    template <class R>
    Table(const char* table, Key R::*key, DuplicateKeys duplicates = DuplicateKeys::AreErrors) {
        RegisterLoader(table, [=, this](RowReader& reader) {
            for (auto& cells : reader.Rows()) {
                Row row = reader.ReadRow<Row>(cells);
                Key rowKey = row.*key;
                if (this->Find(rowKey) && duplicates == DuplicateKeys::AreErrors)
                    reader.AddRowError(cells, "its key is duplicated");
                this->GetOrAdd(rowKey, std::move(row));
            }
        });
    }
    // Creates a table where each row combines several lines of the file. `add` adds a line to its row.
    template <class Part>
    Table(const char* table, void (*add)(Rows<Key, Row>& to, Part&& part)) {
        RegisterLoader(table, [=, this](RowReader& reader) {
            for (auto& cells : reader.Rows()) add(*this, reader.ReadRow<Part>(cells));
        });
    }
    Table(const Table&) = delete;

private:
    template <class RowLoader>
    void RegisterLoader(const char* tableName, RowLoader loadRows) {
        this->name = tableName;
        TableLoader::Register(tableName, [=, this](RowReader& reader) {
            this->rows.clear();
            this->originals.clear();
            this->index.clear();
            loadRows(reader);
        });
    }
};
