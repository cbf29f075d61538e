#include "save/store/OrderText.h"

#include "content/database/Tokens.h"
#include "save/store/PurchaseProcess.h"

bool FromText(std::string_view text, OrderText& to) {
    const Tokens tokens(text);
    OrderText read{.Id = tokens[0]};
    if (!tokens.Read(1, read.Shown)) return false;
    if (!tokens[2].empty()) read.Along = ProductPrefix + tokens[2];
    for (size_t i = 3; !tokens[i].empty(); i++) read.Identities.push_back(tokens[i]);
    to = read;
    return true;
}

std::string ToText(const OrderText& order) {
    std::string text = order.Id + ";" + std::to_string(order.Shown) + ";";
    if (!order.Along.empty()) text += order.Along.substr(ProductPrefix.size());
    for (const std::string& identity : order.Identities) text += ";" + identity;
    return text;
}
