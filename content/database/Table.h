#pragma once
#include <functional>
#include <map>
#include <stdexcept>
#include <vector>

#include "content/database/Schema.h"
#include "engine/base/Fields.h"

// Fills the records of a table's rows from their cells.
class RowReader {
public:
    RowReader(const Sheet& sheet, const TableSpec& spec, FileErrors& errors)
        : sheet(sheet), spec(spec), faults(errors) {}

    template <class Row>
    Row ReadRow(const Sheet::Row& cells) {
        Row row;
        at = 0;
        row.ForEachField([&](const Field& f) { ReadField(f, cells); });
        return row;
    }
    // Adds a fault of this row.
    void AddError(const Sheet::Row& row, const std::string& column, const std::string& message) {
        faults.push_back(sheet.MakeError(row.Line, column, message));
    }
    const std::vector<Sheet::Row>& Rows() const { return sheet.Rows; }

private:
    struct Source {
        const ColumnSpec* Column;
        int Cell;
    };
    void ReadField(const Field& field, const Sheet::Row& cells);

    const Sheet& sheet;
    const TableSpec& spec;
    FileErrors& faults;
    std::vector<Source> sources;  // of the record's fields in their order
    size_t at = 0;
};

// Every table of the game announces itself here by its name.
struct TableLoader {
    std::string Name;
    std::function<void(RowReader&)> Load;

    static std::vector<TableLoader>& GetAll();
    static void Add(std::string name, std::function<void(RowReader&)> load) { GetAll().push_back({name, load}); }
};

// The rows of a table by position, in the order of its file.
template <class Row>
class ListTable {
public:
    explicit ListTable(const char* name) {
        TableLoader::Add(name, [this](RowReader& reader) {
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

// Rows by key; walking through them gives them in the order in which they came.
template <class Key, class Row>
class Rows {
public:
    // The row of that key, which must exist.
    const Row& operator[](const Key& key) const {
        if (auto* row = Find(key)) return *row;
        throw std::out_of_range(name + " has no row " + WriteValue(key).ToText());
    }
    // The row of that key, or nothing.
    const Row* Find(const Key& key) const {
        auto found = index.find(key);
        return found == index.end() ? nullptr : &rows[found->second];
    }
    int size() const { return int(rows.size()); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

    // Changes every row as it was read; what an earlier change has made of it is forgotten.
    template <class Change>
    void ModifyOriginals(Change change) {
        if (asRead.empty()) asRead = rows;
        rows = asRead;
        for (auto& row : rows) change(row);
    }
    // The row of that key, which is this one if there was none.
    Row& Add(const Key& key, Row row) {
        auto [found, added] = index.emplace(key, rows.size());
        if (added) rows.push_back(std::move(row));
        return rows[found->second];
    }

protected:
    std::string name = "the list";
    std::vector<Row> rows;
    std::vector<Row> asRead;  // nothing for a table that is never amended
    std::map<Key, size_t> index;
};

enum class DuplicateKeys { AreErrors, AreIgnored };

// A table whose rows have a key.
template <class Key, class Row>
class Table : public Rows<Key, Row> {
public:
    // The key is a member of the row.
    template <class R>
    Table(const char* table, Key R::*key, DuplicateKeys repeated = DuplicateKeys::AreErrors) {
        RegisterLoader(table, [=, this](RowReader& reader) {
            for (auto& cells : reader.Rows()) {
                Row row = reader.ReadRow<Row>(cells);
                Key k = row.*key;
                if (this->Find(k) && repeated == DuplicateKeys::AreErrors)
                    reader.AddError(cells, "", "its key stands there twice");
                this->Add(k, std::move(row));
            }
        });
    }
    // Several rows of the file make one of the table: `add` puts each where it belongs.
    template <class Part>
    Table(const char* table, void (*add)(Rows<Key, Row>& to, Part&& part)) {
        RegisterLoader(table, [=, this](RowReader& reader) {
            for (auto& cells : reader.Rows()) add(*this, reader.ReadRow<Part>(cells));
        });
    }
    Table(const Table&) = delete;

private:
    template <class Fill>
    void RegisterLoader(const char* table, Fill fill) {
        this->name = table;
        TableLoader::Add(table, [=, this](RowReader& reader) {
            this->rows.clear();
            this->asRead.clear();
            this->index.clear();
            fill(reader);
        });
    }
};
