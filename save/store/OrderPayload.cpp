#include "save/store/OrderPayload.h"

#include "content/database/Tokens.h"

// The text has the form "ID;shown reward;identity;identity;…".
std::string ToText(const OrderPayload& order) {
    std::string text = order.Id + ";" + std::to_string(order.ShownReward);
    for (const std::string& identity : order.Identities) text += ";" + identity;
    return text;
}

bool FromText(std::string_view text, OrderPayload& result) {
    enum TokenIndex { Id, ShownReward, FirstIdentity };
    const Tokens tokens(text);
    OrderPayload order{.Id = tokens[Id]};
    if (!tokens.Read(ShownReward, order.ShownReward)) return false;
    for (size_t i = FirstIdentity; !tokens[i].empty(); i++) order.Identities.push_back(tokens[i]);
    result = order;
    return true;
}
