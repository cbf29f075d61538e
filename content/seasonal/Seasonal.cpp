/*
 * Defines the tables that the seasonal headers declare as extern, so that each exists once in the
 * program. A keyed table gets its name and a pointer to the member that holds the key, while the
 * pass tables and the list table get only a name.
 */
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"
#include "content/seasonal/Halloween.h"
#include "content/seasonal/Pizza.h"

namespace Base {
// The only table here that sets how repeated keys are handled.
Table<EventModeID, EventModeEntity> EventMode{"EventMode", &EventModeEntity::Id, DuplicateKeys::AreIgnored};

Table<Difficulty, DifficultyEntity> HalloweenMode{"HalloweenMode", &DifficultyEntity::Difficulty};
Table<int, HalloweenMissionEntity> HalloweenMission{"HalloweenMission", &HalloweenMissionEntity::Id};
PassTable HalloweenPass{"HalloweenPass"};
PackageTable HalloweenPackageTable{"HalloweenExchange", &PackageEntity::Id};
ShopTable HalloweenExchangeTable{"NewHalloweenExchange", &ShopItemEntity::Id};
TicketPrices BonusTicketHalloween{"BonusTicketHalloweenConfig", &TicketPriceEntity::Type};

// The key member is inherited from DifficultyEntity; the pointer converts implicitly to one for
// the derived row type.
Table<Difficulty, TryDifficultyEntity> ChristmasMode{"ChristmasMode", &TryDifficultyEntity::Difficulty};
Table<int, ChristmasMissionEntity> ChristmasMission{"ChristmasMission", &ChristmasMissionEntity::Id};
PassTable ChristmasPass{"ChristmasPass"};
PackageTable ChristmasExchange{"ChristmasExchange", &PackageEntity::Id};

Table<int, ZoneBattleFoodEntity> ZoneBattleFood{"ZoneBattleFood", &ZoneBattleFoodEntity::Id};
Table<LevelBF, LevelBFEntity> LevelBattleFood{"LevelBattleFood", &LevelBFEntity::Level};
CountedPassTable MissionBattleFood{"MissionBattleFood"};
// The table name is spelled "PizzaMission", unlike the variable.
Table<int, PizzaMissonEntity> PizzaMissonTable{"PizzaMission", &PizzaMissonEntity::Id};
PackageTable PizzaPackageTable{"PizzaPackage", &PackageEntity::Id};
ShopTable PizzaExchangeTable{"PizzaExchange", &ShopItemEntity::Id};
ListTable<PizzaDropConfigEntity> PizzaDropConfigTable{"PizzaDropConfig"};
}  // namespace Base
