#pragma once
#include <string>
#include <string_view>
#include <vector>

// What the game writes on an order. The store gives it back with the payment, also to his other devices: so each of
// them knows for whom it is, and what he was shown. It is short, as stores have little room for it.
struct OrderText {
    std::string Id;  // no two are alike
    // The number of his first reward, where that may be another one by now: the hero, or what the piggy bank held, or
    // his doubled diamonds. Else 0.
    int Shown = 0;
    std::vector<std::string> Identities;  // of the linked account that has ordered it; none: a guest has
};
// False: it is no order of this game's.
bool FromText(std::string_view text, OrderText& result);
std::string ToText(const OrderText& order);
