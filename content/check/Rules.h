#pragma once
#include "content/database/Schema.h"

// Checks what the schema's rule asks of a column. `cell` is the column's position in the sheet.
void CheckRule(const ColumnSpec::Rule& rule, const ColumnSpec& column, const Sheet& sheet, int cell, Faults& faults);
// Whether the rule names something outside the tables: template=Prefabs/Enemy/
bool IsAssetRule(const ColumnSpec::Rule& rule);
