#pragma once
#include <string>

// Returns the symbol of a currency, such as "zł" for the code PLN. Returns the code itself if the currency has no
// symbol.
std::string GetCurrencySymbol(const std::string& currencyCode);
