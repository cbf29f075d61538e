#include "save/store/OrderText.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, OrderText& result) {
    constexpr size_t firstIdentityIndex = 2;
    const Tokens tokens(text);
    OrderText order{.Id = tokens[0]};
    const bool hasShownReward = tokens.Read(1, order.ShownReward);
    if (!hasShownReward) return false;
    for (size_t i = firstIdentityIndex; !tokens[i].empty(); i++) order.Identities.push_back(tokens[i]);
    result = order;
    return true;
}

std::string ToText(const OrderText& order) {
    std::string text = order.Id + ";" + std::to_string(order.ShownReward);
    for (const std::string& identity : order.Identities) text += ";" + identity;
    return text;
}
