#pragma once
#include "content/database/Table.h"

ENUM(PackageTag, None = -1, Hot, Best)

// A pack of diamonds. The first pack is a reward for watching an ad, and all others are sold for money.
struct GemEntity {
    int Id = 0;  // also the name of its picture
    int Quantity = 0;
    PackageTag Tag = PackageTag::None;
    std::string Product;
    FIELDS(Id, Quantity, Tag, Product)
};

// A pack of coins. The first pack is a reward for watching an ad, and all others are sold for diamonds.
struct GoldEntity {
    int Id = 0;  // also the name of its picture
    int Quantity = 0;
    PackageTag Tag = PackageTag::None;
    int Price = 0;
    FIELDS(Id, Quantity, Tag, Price)
};

namespace Base {
extern ListTable<GemEntity> Gem;
extern ListTable<GoldEntity> Gold;
}  // namespace Base
