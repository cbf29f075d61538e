#include "content/Receive.h"

#include "content/database/Tokens.h"

namespace {
// Reads the words after the type, such as "Diamond;300" in "Buy;Diamond;300". Returns false if they are invalid.
bool ReadDetails(const Tokens& words, ReceiveData& source) {
    switch (source.Type) {
        case ReceiveType::Buy:
            return words.Read(1, source.Price.Type) && words.Read(2, source.Price.Value);
        case ReceiveType::Daily:
            return words.Read(1, source.Day);
        case ReceiveType::Purchase:
            source.Product = words[1];
            return !source.Product.empty();
        default:
            return true;
    }
}
}  // namespace

bool FromText(std::string_view text, ReceiveData& result) {
    const Tokens words(text);
    ReceiveData source;
    const bool isValid = words.Read(0, source.Type) && ReadDetails(words, source);
    if (isValid) result = source;
    return isValid;
}

std::string ToText(const ReceiveData& source) {
    const std::string typeName = GetEnumName(source.Type);
    switch (source.Type) {
        case ReceiveType::Buy:
            return typeName + ";" + GetEnumName(source.Price.Type) + ";" + std::to_string(source.Price.Value);
        case ReceiveType::Daily:
            return typeName + ";" + std::to_string(source.Day);
        case ReceiveType::Purchase:
            return typeName + ";" + source.Product;
        default:
            return typeName;
    }
}

bool FromText(std::string_view text, std::optional<ReceiveData>& result) {
    if (text.empty()) {
        result.reset();
        return true;
    }
    ReceiveData parsed;
    if (!FromText(text, parsed)) return false;
    result = parsed;
    return true;
}

std::string ToText(const std::optional<ReceiveData>& source) { return source ? ToText(*source) : ""; }
