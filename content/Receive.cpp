#include "content/Receive.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, ReceiveData& result) {
    Tokens tokens(text);
    ReceiveData parsed;
    tokens.Read(0, parsed.Type);
    bool isValid = true;
    if (parsed.Type == ReceiveType::Buy) isValid = FromText(text, parsed.Price);
    if (parsed.Type == ReceiveType::Daily) isValid = tokens.Read(1, parsed.Day);
    if (parsed.Type == ReceiveType::Purchase) {
        parsed.Product = tokens[1];
        isValid = !parsed.Product.empty();
    }
    if (isValid) result = parsed;
    return isValid;
}

std::string ToText(const ReceiveData& source) {
    std::string text = GetEnumName(source.Type);
    if (source.Type == ReceiveType::Buy)
        text += ";" + GetEnumName(source.Price.Type) + ";" + std::to_string(source.Price.Value);
    if (source.Type == ReceiveType::Daily) text += ";" + std::to_string(source.Day);
    if (source.Type == ReceiveType::Purchase) text += ";" + source.Product;
    return text;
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
