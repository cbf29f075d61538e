/*
 * Defines the tables of the wheel of fortune: prizes, missions and packages, which are keyed by
 * Id, and ticket prices, which are keyed by Type.
 */
#include "content/events/Wheel.h"

namespace Base {
Table<int, WheelOfFortuneEntity> WheelOfFortuneTable{"WheelOfFortune", &WheelOfFortuneEntity::Id};
Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable{"WheelOfFortuneMission",
                                                                   &WheelOfFortuneMissionEntity::Id};
PackageTable WheelOfFortunePackageTable{"WheelOfFortunePackage", &PackageEntity::Id};
TicketPrices BonusCoinWheelConfigTable{"BonusTicketConfigWheel", &TicketPriceEntity::Type};
}  // namespace Base
