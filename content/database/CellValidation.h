#pragma once
#include "engine/base/Fields.h"

// Checks a cell's text for a column type such as "int", "loot" or "MonsterRarity". Returns an error message, or
// nullopt if the cell is valid.
std::optional<std::string> FindCellError(const std::string& columnType, const std::string& cellText);

// A value that a column of another table must contain.
struct CellReference {
    std::string Table, Column, Value;
};
// Returns the cell that a valid text refers to. For example, the reward "Hero;3" refers to the value "3" in the column
// Id of the table Hero. Returns nullopt if the text contains no reference.
std::optional<CellReference> ParseCellReference(const std::string& columnType, const std::string& cellText);

// Returns the enumeration of a column type such as "HeroType" or "HeroType.number", or nullptr if there is none.
const EnumNames* FindEnumeration(const std::string& columnType);
// Returns the text for an enumeration's member in a column of this type. The text is the member's name, or its number
// if the column type ends with ".number".
std::string FormatEnumMember(const EnumNames::EnumMember& member, const std::string& columnType);

// Converts a date such as "31/12/2026" to "2026-12-31". Returns an empty string if the date is invalid.
std::string ConvertToIsoDate(const std::string& date);
