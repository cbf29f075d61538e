#pragma once
#include <functional>
#include <map>
#include <set>

#include "content/Content.h"
#include "content/check/AssetReference.h"
#include "content/database/CellValidation.h"

// Checks all tables in a folder. The tables stay loaded after the check.
class ContentCheck {
public:
    explicit ContentCheck(const std::string& folder);

    // All errors, with file, line and column.
    FileErrors Errors;
    // The references from table cells to assets, such as templates, pictures and translated texts.
    std::vector<AssetReference> AssetReferences;
    // The number of rows in each table, in the order of the schema.
    std::vector<std::pair<std::string, int>> RowCounts;

private:
    struct TableCell;
    void LoadSheets(const std::string& folder);
    bool LoadAndCheckVariant(const std::string& folder, AbTestVariant variant);
    void CheckTable(const TableSpec& table);
    void CheckHeader(const TableSpec& table, const Sheet& sheet);
    void CheckColumn(const TableSpec& table, const ColumnSpec& column, const Sheet& sheet);
    void CheckCell(const TableCell& cell, const std::string& cellText);
    void CheckEntry(const TableCell& cell, const std::string& entry);
    void CheckEntryByColumnType(const TableCell& cell, const std::string& entry);
    void CheckReferencedCellExists(const TableCell& cell, const CellReference& reference);
    void RecordTableSellingProduct(const CellReference& reference, const std::string& tableName);
    void ReportMissingValue(const TableCell& cell, const CellReference& missing);
    void AddAssetReferences(const TableCell& cell, const std::string& entry);
    void CheckProducts();
    std::vector<std::string> FindSellingTableErrors(const std::string& productId, const std::string& allowedTableName);
    void CheckConsistency(const std::string& folder, AbTestVariant variant);
    bool HasValue(const std::string& tableName, const std::string& columnName, const std::string& value);
    void AddError(const TableCell& cell, const std::string& message);

    Schema schema;
    std::map<std::string, Sheet> sheets;
    std::map<std::string, std::set<std::string>> values;  // values of each column that other tables refer to
    std::set<std::string> reportedReferences;             // missing references that have already been reported
    std::map<std::string, std::set<std::string>> sellingTablesByProduct;  // names of the tables that sell each product
};

// Checks the assets to which the tables refer, and returns the errors.
using AssetErrorFinder = std::function<FileErrors(std::vector<AssetReference>)>;
inline FileErrors ReturnNoAssetErrors(std::vector<AssetReference>) { return {}; }

// Prints all tables of a folder with their number of rows, followed by all errors. Returns the program's exit code: 0
// if there are no errors, otherwise 1.
int RunTableCheckCommand(const std::string& folder, const AssetErrorFinder& findAssetErrors = ReturnNoAssetErrors);
