/*
 * Converts the ways to get a hero or a pet between text and ReceiveData. The first word selects
 * the type, which decides what other words are read or written. The overloads for std::optional
 * handle the empty text and leave the rest to the plain ones. Parsing fills a local object first,
 * so a failure leaves `result` unchanged.
 */
#include "content/Receive.h"

#include "content/database/Tokens.h"

namespace {
// Indices of the words in a text such as "Buy;Diamond;300". The type determines the meaning of the details.
constexpr size_t typeIndex = 0, firstDetailIndex = 1, secondDetailIndex = 2;

// Reads the words after the type, such as "Diamond;300" in "Buy;Diamond;300". Returns false if they are invalid.
bool ReadDetails(const Tokens& typeAndDetails, ReceiveData& result) {
    // The caller must have set `result.Type` already, because it selects the details to read.
    switch (result.Type) {
        case ReceiveType::Buy:
            return typeAndDetails.Read(firstDetailIndex, result.Price.Type) &&
                   typeAndDetails.Read(secondDetailIndex, result.Price.Value);
        case ReceiveType::Daily:
            return typeAndDetails.Read(firstDetailIndex, result.Day);
        case ReceiveType::Purchase:
            result.Product = typeAndDetails[firstDetailIndex];
            return !result.Product.empty();
        // The type Shop has no details, so any further words are ignored.
        default:
            return true;
    }
}
}  // namespace

bool FromText(std::string_view text, ReceiveData& result) {
    const Tokens typeAndDetails(text);
    ReceiveData parsed;
    // The order matters: ReadDetails needs the type that the first Read stores in `parsed`, and &&
    // skips it if that fails.
    const bool isValid = typeAndDetails.Read(typeIndex, parsed.Type) && ReadDetails(typeAndDetails, parsed);
    if (isValid) result = parsed;
    return isValid;
}

std::string ToText(const ReceiveData& acquisitionMethod) {
    const std::string typeName = GetEnumName(acquisitionMethod.Type);
    switch (acquisitionMethod.Type) {
        case ReceiveType::Buy: {
            const CurrencyData& price = acquisitionMethod.Price;
            return typeName + ";" + GetEnumName(price.Type) + ";" + std::to_string(price.Value);
        }
        case ReceiveType::Daily:
            return typeName + ";" + std::to_string(acquisitionMethod.Day);
        case ReceiveType::Purchase:
            return typeName + ";" + acquisitionMethod.Product;
        default:
            return typeName;
    }
}

bool FromText(std::string_view text, std::optional<ReceiveData>& result) {
    if (text.empty()) {
        // `result` may still hold an earlier value, which must not survive an empty text.
        result.reset();
        return true;
    }
    ReceiveData parsed;
    if (!FromText(text, parsed)) return false;
    result = parsed;
    return true;
}

std::string ToText(const std::optional<ReceiveData>& acquisitionMethod) {
    // The empty text is the counterpart of the parser above, which turns it back into nullopt.
    return acquisitionMethod ? ToText(*acquisitionMethod) : "";
}
