#pragma once
#include <string>
#include <string_view>
#include <vector>

// The text that the game attaches to an order. The store returns it with the payment, on each of the player's devices,
// so that any of them knows the buyer and the promised reward. Stores allow only short texts.
struct OrderText {
    std::string Id;  // unique
    // The hero ID or amount of the first reward, as the player saw it, if it can change before the payment: the
    // banner's hero, the content of the piggy bank, or doubled diamonds. Otherwise 0.
    int Shown = 0;
    std::vector<std::string> Identities;  // sign-in identities of the buyer's account; empty for a guest
};
// Returns false if the text is not an order of this game.
bool FromText(std::string_view text, OrderText& result);
std::string ToText(const OrderText& order);
