#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// What an event sells for money, for watching an ad, or gives away.
struct PackageEntity {
    int Id = 0;  // also the key of the player's count
    int XValue = 0;
    int Limit = 0;
    std::vector<LootData> Reward;  // all together
    std::string Product;           // empty: not for money
    FIELDS(Id, XValue, Limit, Reward, Product)
};

// What the points of an event buy.
struct ShopItemEntity {
    int Id = 0;
    int Price = 0;
    int Limit = 0;
    LootData Reward;
    FIELDS(Id, Price, Limit, Reward)
};

using PackageTable = Table<int, PackageEntity>;
using ShopTable = Table<int, ShopItemEntity>;

// The first row that sells this store product, or nothing.
template <class Rows>
auto FindProductRow(const Rows& rows, std::string_view productId) -> decltype(&*rows.begin()) {
    if (productId.empty()) return nullptr;
    for (auto& row : rows)
        if (row.Product == productId) return &row;
    return nullptr;
}
