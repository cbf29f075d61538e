#pragma once
#include <string>

// Checks a cell's text for a column type such as "int", "loot" or "MonsterRarity". Returns an error message, or an
// empty text if the cell is valid.
std::string FindCellError(const std::string& columnType, const std::string& cellText);
// Returns the column and the value that a valid text refers to. For example, "Hero;3" refers to {"Hero.Id", "3"}.
// Returns two empty texts if the text contains no reference.
std::pair<std::string, std::string> FindReferencedCell(const std::string& columnType, const std::string& cellText);
// Converts a date such as "31/12/2026" to "2026-12-31". Returns an empty text if the date is invalid.
std::string ConvertToIsoDate(const std::string& date);
