#pragma once
#include "content/database/Table.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// A product that the store sells for money.
struct ProductEntity {
    std::string Id;
    ProductType Type = ProductType::Consumable;
    float Price = 0;    // US dollars; used until the store returns its own price
    std::string Table;  // table with the goods of the product; empty = defined in code
    FIELDS(Id, Type, Price, Table)
};

namespace Base {
extern Table<std::string, ProductEntity> Product;
}
