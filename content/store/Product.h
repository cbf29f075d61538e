#pragma once
#include "content/database/Table.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// What the store sells for money.
struct ProductEntity {
    std::string Id;
    ProductType Type = ProductType::Consumable;
    float Price = 0;    // US dollars, until the store names its own
    std::string Table;  // whose rows say what it brings; empty: the game itself does
    FIELDS(Id, Type, Price, Table)
};

namespace Base {
extern Table<std::string, ProductEntity> Product;
}
