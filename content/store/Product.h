#pragma once
#include "content/database/Table.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)

// A product that the store sells for money.
struct ProductEntity {
    std::string Id;
    ProductType Type = ProductType::Consumable;
    float Price = 0;    // price in US dollars; used until the store returns its own price
    std::string Table;  // name of the table with the product's goods; empty = defined in code
    FIELDS(Id, Type, Price, Table)
};

namespace Base {
extern Table<std::string, ProductEntity> Product;
}
