#pragma once
#include <string>

// What stands before a price in that currency, by its code of three letters: "zł" for PLN. Those without a sign of
// their own are known by their code.
std::string GetCurrencySymbol(const std::string& currencyCode);
