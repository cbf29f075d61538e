#include "content/Receive.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, ReceiveData& result) {
    const Tokens tokens(text);
    ReceiveData source;
    tokens.Read(0, source.Type);
    bool isValid = true;
    switch (source.Type) {
        case ReceiveType::Shop:
            break;
        case ReceiveType::Buy:
            isValid = FromText(text, source.Price);
            break;
        case ReceiveType::Daily:
            isValid = tokens.Read(1, source.Day);
            break;
        case ReceiveType::Purchase:
            source.Product = tokens[1];
            isValid = !source.Product.empty();
            break;
    }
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
