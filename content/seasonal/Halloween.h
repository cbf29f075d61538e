/*
 * Declares the mission types, two events that carry one of them, and the tables for Halloween,
 * which Seasonal.cpp defines.
 */
#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "content/seasonal/Difficulty.h"
#include "content/store/Tickets.h"
#include "engine/base/Event.h"

ENUM(HalloweenMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayHalloween)
EVENT(ClickGoOnHalloweenMission, 102, HalloweenMissionType)
EVENT(ClickGoBattleOnHalloweenMission, 103, HalloweenMissionType)
using HalloweenMissionEntity = MissionRow<HalloweenMissionType>;

namespace Base {
extern Table<Difficulty, DifficultyEntity> HalloweenMode;
extern Table<int, HalloweenMissionEntity> HalloweenMission;
extern PassTable HalloweenPass;
// Its table name is "HalloweenExchange", without the "New" prefix. HalloweenExchangeTable is the
// one named "NewHalloweenExchange", so take care not to swap them.
extern PackageTable HalloweenPackageTable;
extern ShopTable HalloweenExchangeTable;  // items that are sold for pumpkins
extern TicketPrices BonusTicketHalloween;
}  // namespace Base
