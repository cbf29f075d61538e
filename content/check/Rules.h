#pragma once
#include "content/database/Schema.h"

// Checks a column with the rules of the schema. Unless a rule allows it, numbers must not be negative, and lists must
// not be empty. `columnIndex` is the column's index in the sheet.
void CheckColumnRules(const ColumnSpec& spec, const Sheet& sheet, size_t columnIndex, FileErrors& errors);
// Whether the rule refers to an asset, such as template=Prefabs/Enemy/.
bool RefersToAsset(const ColumnSpec::Rule& rule);
