#include "content/Receive.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, ReceiveData& result) {
    Tokens tokens(text);
    ReceiveData read;
    tokens.Read(0, read.Type);
    bool fits = true;
    if (read.Type == ReceiveType::Buy) fits = FromText(text, read.Price);
    if (read.Type == ReceiveType::Daily) fits = tokens.Read(1, read.Day);
    if (read.Type == ReceiveType::Purchase) {
        read.Product = tokens[1];
        fits = !read.Product.empty();
    }
    if (fits) result = read;
    return fits;
}

std::string ToText(const ReceiveData& value) {
    std::string text = NameOf(value.Type);
    if (value.Type == ReceiveType::Buy)
        text += ";" + NameOf(value.Price.Type) + ";" + std::to_string(value.Price.Value);
    if (value.Type == ReceiveType::Daily) text += ";" + std::to_string(value.Day);
    if (value.Type == ReceiveType::Purchase) text += ";" + value.Product;
    return text;
}

bool FromText(std::string_view text, std::optional<ReceiveData>& result) {
    if (text.empty()) {
        result.reset();
        return true;
    }
    ReceiveData read;
    if (!FromText(text, read)) return false;
    result = read;
    return true;
}

std::string ToText(const std::optional<ReceiveData>& value) { return value ? ToText(*value) : ""; }
