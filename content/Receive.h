#pragma once
#include "content/Loot.h"

ENUM(ReceiveType, Shop, Buy, Daily, Purchase)

// How players can get a hero or a pet. The text format is "Shop", "Buy;Diamond;300" (for 300 diamonds), "Daily;7" (on
// day 7 of the calendar), or "Purchase;" followed by the ID of a store product.
struct ReceiveData {
    ReceiveType Type = ReceiveType::Shop;
    CurrencyData Price;   // only for the type Buy
    int Day = 0;          // only for the type Daily
    std::string Product;  // only for the type Purchase
    bool operator==(const ReceiveData&) const = default;
};
bool FromText(std::string_view text, ReceiveData& result);
std::string ToText(const ReceiveData& acquisitionMethod);

// Parses the way to get a hero or a pet. Returns nullopt in `result` for an empty string, which means that all players
// own the hero or pet from the start.
bool FromText(std::string_view text, std::optional<ReceiveData>& result);
std::string ToText(const std::optional<ReceiveData>& acquisitionMethod);
