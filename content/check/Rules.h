#pragma once
#include "content/database/Schema.h"

// Checks what the schema's rules ask of a column; and where no rule says otherwise, that no number is below 0 and no
// list empty. `cell` is the column's position in the sheet.
void CheckRules(const ColumnSpec& column, const Sheet& sheet, int cell, FileErrors& errors);
// Whether the rule names something outside the tables: template=Prefabs/Enemy/
bool IsAssetRule(const ColumnSpec::Rule& rule);
