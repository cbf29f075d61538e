#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// After so many levels a hero needs his next star, as long as there is one.
constexpr int LevelsPerStar = 10;

// The price of a hero's star.
struct UpgradeHeroEntity {
    CurrencyData Currency;
    int Fragment = 0;  // copies of the hero
    FIELDS(Currency, Fragment)
};

// The coins for a hero's level.
struct HeroUpgradeCurrencyEntity {
    int Level = 0;
    int Value = 0;
    FIELDS(Level, Value)
};

// The price of reaching a pet's level.
struct UpgradePetEntity {
    int Level = 0;
    int Fragment = 0;
    CurrencyData Currency;
    FIELDS(Level, Fragment, Currency)
};

namespace Base {
extern ListTable<UpgradeHeroEntity> UpgradeHero;                  // by the star that the hero has
extern ListTable<HeroUpgradeCurrencyEntity> HeroUpgradeCurrency;  // by the level that the hero has
extern Table<int, UpgradePetEntity> UpgradePet;                   // by the level to reach
}  // namespace Base
