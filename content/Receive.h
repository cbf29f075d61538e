#pragma once
#include "content/Loot.h"

ENUM(ReceiveType, Shop, Buy, Daily, Purchase)

// How a hero or a pet is obtained: "Shop", "Buy;Diamond;300", "Daily;7", "Purchase;" and a store product.
struct ReceiveData {
    ReceiveType Type = ReceiveType::Shop;
    CurrencyData Price;   // Buy
    int Day = 0;          // Daily
    std::string Product;  // Purchase
    bool operator==(const ReceiveData&) const = default;
};
bool FromText(std::string_view text, ReceiveData& result);
std::string ToText(const ReceiveData& value);

// The same where nobody has to obtain it: an empty text.
bool FromText(std::string_view text, std::optional<ReceiveData>& result);
std::string ToText(const std::optional<ReceiveData>& value);
