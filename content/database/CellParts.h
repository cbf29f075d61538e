#pragma once
#include <optional>
#include <string>

// What is wrong with a text, such as "is no number". Contains nothing if the text is valid.
using CellError = std::optional<std::string>;
using CellValidator = CellError (*)(const std::string& text);

// Returns the check for a column type whose texts consist of several parts, such as "Currency;Coin;1000". Returns
// nullptr for all other types.
CellValidator FindPartsValidator(const std::string& columnType);
