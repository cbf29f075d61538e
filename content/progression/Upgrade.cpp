/*
 * Defines the upgrade price tables: plain lists for heroes, rows keyed by Level for pets.
 */
#include "content/progression/Upgrade.h"

namespace Base {
ListTable<UpgradeHeroEntity> UpgradeHero{"UpgradeHero"};
ListTable<HeroUpgradeCurrencyEntity> HeroUpgradeCurrency{"UpgradeHeroCurrency"};
Table<int, UpgradePetEntity> UpgradePet{"UpgradePet", &UpgradePetEntity::Level};
}  // namespace Base
