#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A package in an event's shop. It is sold for money, given for watching an ad, or free.
struct PackageEntity {
    int Id = 0;  // also the key of the purchase count in the player's record
    int XValue = 0;
    int Limit = 0;
    std::vector<LootData> Reward;  // all rewards are granted
    std::string Product;           // ID of the store product; empty = not sold for money
    FIELDS(Id, XValue, Limit, Reward, Product)
};

// An item that players buy with the points of an event.
struct ShopItemEntity {
    int Id = 0;
    int Price = 0;
    int Limit = 0;
    LootData Reward;
    FIELDS(Id, Price, Limit, Reward)
};

using PackageTable = Table<int, PackageEntity>;
using ShopTable = Table<int, ShopItemEntity>;

// Returns the first row that sells the store product, or nullptr if there is none.
template <class Rows>
auto FindProductRow(const Rows& rows, std::string_view productId) -> decltype(&*rows.begin()) {
    if (productId.empty()) return nullptr;
    for (auto& row : rows)
        if (row.Product == productId) return &row;
    return nullptr;
}
