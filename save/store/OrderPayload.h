#pragma once
#include <string>
#include <string_view>
#include <vector>

// The text that the game attaches to an order. The store returns it with the payment on any of the player's devices. It
// identifies the buyer and the promised reward. Stores limit its length.
struct OrderPayload {
    std::string Id;  // unique ID of the order
    // Hero ID or amount of the first reward, as the player saw it when ordering. 0 if the reward cannot change before
    // the payment.
    int ShownReward = 0;
    std::vector<std::string> Identities;  // sign-in identities of the buyer's account; empty for a guest
};
// Parses an order text. Returns false if the game has not created it.
bool FromText(std::string_view text, OrderPayload& result);
std::string ToText(const OrderPayload& order);
