#pragma once
#include "content/Loot.h"

ENUM(ReceiveType, Shop, Buy, Daily, Purchase)

// How players can get a hero or a pet: "Shop", "Buy;Diamond;300", "Daily;7", or "Purchase;" followed by the ID of a
// store product.
struct ReceiveData {
    ReceiveType Type = ReceiveType::Shop;
    CurrencyData Price;   // for Buy
    int Day = 0;          // for Daily
    std::string Product;  // for Purchase
    bool operator==(const ReceiveData&) const = default;
};
bool FromText(std::string_view text, ReceiveData& result);
std::string ToText(const ReceiveData& value);

// An empty text means that all players own the hero or pet from the start.
bool FromText(std::string_view text, std::optional<ReceiveData>& result);
std::string ToText(const std::optional<ReceiveData>& value);
