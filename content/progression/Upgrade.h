#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// Number of levels after which a hero needs another star. Heroes with all stars have no such limit.
constexpr int LevelsPerStar = 10;

// The price of a hero's star.
struct UpgradeHeroEntity {
    CurrencyData Currency;
    int Fragment = 0;  // number of copies of the hero
    FIELDS(Currency, Fragment)
};

// The price of a hero's level, in coins.
struct HeroUpgradeCurrencyEntity {
    int Level = 0;
    int Value = 0;
    FIELDS(Level, Value)
};

// The price of a pet's level.
struct UpgradePetEntity {
    int Level = 0;
    int Fragment = 0;
    CurrencyData Currency;
    FIELDS(Level, Fragment, Currency)
};

namespace Base {
extern ListTable<UpgradeHeroEntity> UpgradeHero;                  // keyed by the hero's current number of stars
extern ListTable<HeroUpgradeCurrencyEntity> HeroUpgradeCurrency;  // keyed by the hero's current level
extern Table<int, UpgradePetEntity> UpgradePet;                   // keyed by the pet's next level
}  // namespace Base
