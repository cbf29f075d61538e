#include "content/Receive.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, ReceiveData& to) {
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
    if (fits) to = read;
    return fits;
}

std::string ToText(const ReceiveData& r) {
    std::string text = NameOf(r.Type);
    if (r.Type == ReceiveType::Buy) text += ";" + NameOf(r.Price.Type) + ";" + std::to_string(r.Price.Value);
    if (r.Type == ReceiveType::Daily) text += ";" + std::to_string(r.Day);
    if (r.Type == ReceiveType::Purchase) text += ";" + r.Product;
    return text;
}

bool FromText(std::string_view text, std::optional<ReceiveData>& to) {
    if (text.empty()) {
        to.reset();
        return true;
    }
    ReceiveData read;
    if (!FromText(text, read)) return false;
    to = read;
    return true;
}

std::string ToText(const std::optional<ReceiveData>& r) { return r ? ToText(*r) : ""; }
