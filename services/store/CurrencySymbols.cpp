// The symbols of currencies, such as "€" for EUR. Several currencies can share a symbol.
#include "services/store/CurrencySymbols.h"

#include <map>
#include <vector>

namespace {
// One row of the table: a symbol and all currencies that share it.
struct CurrencySymbol {
    std::string Text;
    std::vector<std::string> CurrencyCodes;
};

// Each code occurs in only one row, because a later row would replace the symbol of an earlier
// one. A currency without a row, such as CHF, is shown by its code.
const std::vector<CurrencySymbol> currencySymbols = {
    {"$", {"USD", "ARS", "AUD", "BBD", "BMD", "BND", "BSD", "BZD", "CAD", "CLP", "COP", "CUP", "DOP", "FJD", "GYD",
           "HKD", "JMD", "KYD", "LRD", "MXN", "NAD", "NZD", "SBD", "SGD", "SRD", "TTD", "TWD", "UYU", "XCD"}},
    {"£", {"GBP", "FKP", "GIP", "SHP", "SSP", "SYP"}},
    {"¥", {"JPY", "CNY"}},
    {"€", {"EUR"}},
    {"₫", {"VND"}},
    {"₩", {"KRW"}},
    {"₹", {"INR"}},
    {"฿", {"THB"}},
    {"₺", {"TRY"}},
    {"₽", {"RUB"}},
    {"₴", {"UAH"}},
    {"₪", {"ILS"}},
    {"₱", {"PHP"}},
    {"₦", {"NGN"}},
    {"₸", {"KZT"}},
    {"₼", {"AZN"}},
    {"₾", {"GEL"}},
    {"₮", {"MNT"}},
    {"₭", {"LAK"}},
    {"₲", {"PYG"}},
    {"₡", {"CRC"}},
    {"R$", {"BRL"}},
    {"C$", {"NIO"}},
    {"T$", {"TOP"}},
    {"E£", {"EGP"}},
    {"L£", {"LBP"}},
    {"GH₵", {"GHS"}},
    {"zł", {"PLN"}},
    {"Kč", {"CZK"}},
    {"Ft", {"HUF"}},
    {"lei", {"RON"}},
    {"kr", {"DKK", "ISK", "NOK", "SEK"}},
    {"Rp", {"IDR"}},
    {"RM", {"MYR"}},
    {"Rs", {"LKR", "MUR", "NPR", "PKR"}},
    {"S/", {"PEN"}},
    {"Bs", {"BOB"}},
    {"KM", {"BAM"}},
    {"Kz", {"AOA"}},
    {"Ar", {"MGA"}},
    {"ZK", {"ZMW"}},
    {"RF", {"RWF"}},
    {"FG", {"GNF"}},
    {"CF", {"KMF"}},
    {"Db", {"STN"}},
    {"FCFA", {"XAF"}},
    {"F CFA", {"XOF"}},
    {"K", {"MMK"}},
    {"L", {"HNL"}},
    {"P", {"BWP"}},
    {"Q", {"GTQ"}},
    {"R", {"ZAR"}},
};

// Inverts the table for lookups by code. For example, the row of "kr" becomes four entries: DKK,
// ISK, NOK and SEK.
std::map<std::string, std::string> GetSymbolsByCode() {
    std::map<std::string, std::string> symbolsByCode;
    for (const CurrencySymbol& symbol : currencySymbols)
        for (const std::string& code : symbol.CurrencyCodes) symbolsByCode[code] = symbol.Text;
    return symbolsByCode;
}
}  // namespace

std::string GetCurrencySymbol(const std::string& currencyCode) {
    // Built once, during the first call. That call must come after currencySymbols has been
    // initialized, so do not call this function from the initializer of a global variable in
    // another file.
    static const std::map<std::string, std::string> symbolsByCode = GetSymbolsByCode();
    // The comparison is exact: "EUR" results in "€", but "eur" is not found and comes back
    // unchanged.
    const auto found = symbolsByCode.find(currencyCode);
    const bool hasSymbol = found != symbolsByCode.end();
    return hasSymbol ? found->second : currencyCode;
}
