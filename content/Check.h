#pragma once
#include <map>

#include "content/Schema.h"

// All tables of a folder as their files hold them, and everything that is wrong with them.
class ContentCheck {
public:
    explicit ContentCheck(const std::string& folder);

    const Faults& Found() const { return faults; }
    const std::map<std::string, Sheet>& Sheets() const { return sheets; }
    const Schema& Tables() const { return schema; }

private:
    void CheckColumns(const TableSpec& table, const Sheet& sheet);
    void CheckCells(const TableSpec& table, const Sheet& sheet, const ColumnSpec& column, int cell);
    std::string WrongReference(const std::string& from, const std::string& kind, const std::string& text);

    Faults faults;
    Schema schema;
    std::map<std::string, Sheet> sheets;
    std::map<std::string, std::map<std::string, int>> values;  // of each column that others refer to
};

// `--check-content [folder]`: prints the tables with their row counts and whatever is wrong. 0: nothing is.
int CheckContent(const std::vector<std::string>& args);
