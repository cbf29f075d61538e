#pragma once
#include "content/database/Table.h"

ENUM(PackageTag, None = -1, Hot, Best)

// A pack of diamonds that is sold for money. The first row is a reward for watching an ad.
struct GemEntity {
    int Id = 0;  // also the name of its picture
    int Quantity = 0;
    PackageTag Tag = PackageTag::None;
    std::string Product;
    FIELDS(Id, Quantity, Tag, Product)
};

// A pack of coins that is sold for diamonds. The first row is a reward for watching an ad.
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
