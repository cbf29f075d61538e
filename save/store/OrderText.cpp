#include "save/store/OrderText.h"

#include "content/database/Tokens.h"

bool FromText(std::string_view text, OrderText& result) {
    const Tokens tokens(text);
    OrderText order{.Id = tokens[0]};
    if (!tokens.Read(1, order.ShownReward)) return false;
    for (size_t i = 2; !tokens[i].empty(); i++) order.Identities.push_back(tokens[i]);
    result = order;
    return true;
}

std::string ToText(const OrderText& order) {
    std::string text = order.Id + ";" + std::to_string(order.ShownReward);
    for (const std::string& identity : order.Identities) text += ";" + identity;
    return text;
}
